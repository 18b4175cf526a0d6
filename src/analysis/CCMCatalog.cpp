/*
 * Turns colour correction settings into enum names, a matrix from the built-in table and a
 * brightness limit. Nothing here throws for an unknown setting: the answer is then an empty
 * string, an empty span or no value, and the caller has to check for it. HasSensor and FindMatrix
 * share Suits, so they agree on which matrices fit, but only FindMatrix looks at the colour
 * temperature as well.
 */
#include <analysis/CCMCatalog.h>

#include <analysis/ColorMatrixTable.h>

#include <algorithm>
#include <initializer_list>
#include <utility>

namespace Vexmora::CCMCatalog {

/// `names` are those of the values 0, 1, 2, …
static std::string NameAmong(int32_t value, const char* prefix, std::initializer_list<const char*> names)
{
    // With the names LINEAR and ADVANCED, value 1 gives CCM_TYPE_ADVANCED, while 2 and -1 give an
    // empty string.
    return value >= 0 && value < std::ssize(names) ? std::string(prefix) + names.begin()[value] : std::string();
}

std::string Name(CCMApplication value) { return NameAmong(value, "CCM_APPLICATION_", {"GENERIC", "MICROSCOPY"}); }

std::string Name(CCMType value) { return NameAmong(value, "CCM_TYPE_", {"LINEAR", "ADVANCED"}); }

std::string Name(CCMColorSpace value) { return NameAmong(value, "CCM_COLOR_SPACE_", {"OFF", "SRGB"}); }

std::string Name(CCMColorTemperature value)
{
    // Position decides the name: GENERAL is the fourteenth entry and so belongs to value 13. An
    // entry put in the middle would rename all that follow.
    return NameAmong(value, "CCM_COLOR_TEMP_",
                     {"INCANDESCENT_2765K", "TUNGSTEN_2800K", "WARM_FLUORESCENT_3000K", "HALOGEN_3188K", "COOL_FLUORESCENT_4000K",
                      "LED_4649K", "LED_H_AND_E_4649K", "FLUORESCENT_4665K", "SUNNY_5000K", "DAYLIGHT_5034K",
                      "DAYLIGHT_H_AND_E_5034K", "CLOUDY_6500K", "SHADE_8000K", "GENERAL"});
}

std::string Name(CCMSensor value)
{
    return NameAmong(value, "CCM_SENSOR_",
                     {"IMX226", "IMX249", "IMX250", "IMX252", "IMX253", "IMX255", "IMX264", "IMX265", "IMX267",
                      "IMX273", "IMX287", "IMX296", "IMX297", "IMX304", "IMX327", "IMX334", "IMX342", "IMX367",
                      "IMX387", "IMX392", "IMX420", "IMX421", "IMX422", "IMX425", "IMX428", "IMX429", "IMX430"});
}

/// Whether a matrix is for the settings' application, type and sensor. Whatever isn't microscopy is generic.
static bool Suits(const BuiltInMatrix& matrix, const CCMSettings& settings)
{
    const bool isMicroscopy = settings.Application == VEXMORA_CCM_APPLICATION_MICROSCOPY;
    // The sensor range includes both ends and relies on the order of the enum values.
    return (matrix.application == VEXMORA_CCM_APPLICATION_MICROSCOPY) == isMicroscopy && matrix.type == settings.Type &&
           settings.Sensor >= matrix.firstSensor && settings.Sensor <= matrix.lastSensor;
}

bool HasSensor(const CCMSettings& settings)
{
    // True doesn't promise that FindMatrix succeeds, since the table may lack the wanted colour
    // temperature for this sensor.
    return std::ranges::any_of(builtInMatrices, [&](const BuiltInMatrix& matrix) { return Suits(matrix, settings); });
}

std::span<const float> FindMatrix(const CCMSettings& settings)
{
    // The first fitting entry wins, so the order of the table matters if two entries fit. The span
    // refers to the table's own factors, and its length depends on the matrix type.
    for (const BuiltInMatrix& matrix : builtInMatrices)
        if (Suits(matrix, settings) && matrix.temperature == settings.ColorTemperature)
            return {matrix.factors, matrix.type == VEXMORA_CCM_TYPE_LINEAR ? linearFactors : advancedFactors};
    return {};
}

std::optional<float> FindBrightnessLimit(CCMColorTemperature temperature)
{
    // clang-format off
    constexpr std::pair<CCMColorTemperature, float> limits[] = {
        {VEXMORA_CCM_COLOR_TEMP_TUNGSTEN_2800K, 0.250942F},
        {VEXMORA_CCM_COLOR_TEMP_WARM_FLUORESCENT_3000K, 0.248962F},
        {VEXMORA_CCM_COLOR_TEMP_COOL_FLUORESCENT_4000K, 0.249653F},
        {VEXMORA_CCM_COLOR_TEMP_SUNNY_5000K, 0.252398F},
        {VEXMORA_CCM_COLOR_TEMP_CLOUDY_6500K, 0.252643F},
        {VEXMORA_CCM_COLOR_TEMP_SHADE_8000K, 0.252798F},
        {VEXMORA_CCM_COLOR_TEMP_GENERAL, 0.251233F},
    };
    // clang-format on
    for (const auto& [key, limit] : limits)
        if (key == temperature)
            return limit;
    // Temperatures must match exactly; nothing is interpolated. SUNNY_5000K gives 0.252398, but
    // HALOGEN_3188K has no entry and ends here.
    return std::nullopt;
}

} // namespace Vexmora::CCMCatalog

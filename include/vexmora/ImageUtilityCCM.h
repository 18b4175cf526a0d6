#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>

#include <cstdint>
#include <string>

namespace Vexmora {

enum CCMApplication : int32_t { VEXMORA_CCM_APPLICATION_GENERIC = 0, VEXMORA_CCM_APPLICATION_MICROSCOPY };

enum CCMType : int32_t {
    VEXMORA_CCM_TYPE_LINEAR = 0, ///< each new colour is a weighted sum of R, G and B
    VEXMORA_CCM_TYPE_ADVANCED    ///< of R, G, B, R·G, R·B, G·B, R², G² and B²
};

enum CCMColorSpace : int32_t {
    VEXMORA_CCM_COLOR_SPACE_OFF = 0, ///< the result stays proportional to the light
    VEXMORA_CCM_COLOR_SPACE_SRGB     ///< the result gets the sRGB transfer curve, for a screen
};

/// The light that the scene is lit with. "H_AND_E" is for specimens stained with haematoxylin and eosin.
enum CCMColorTemperature : int32_t {
    VEXMORA_CCM_COLOR_TEMP_INCANDESCENT_2765K = 0,
    VEXMORA_CCM_COLOR_TEMP_TUNGSTEN_2800K,
    VEXMORA_CCM_COLOR_TEMP_WARM_FLUORESCENT_3000K,
    VEXMORA_CCM_COLOR_TEMP_HALOGEN_3188K,
    VEXMORA_CCM_COLOR_TEMP_COOL_FLUORESCENT_4000K,
    VEXMORA_CCM_COLOR_TEMP_LED_4649K,
    VEXMORA_CCM_COLOR_TEMP_LED_H_AND_E_4649K,
    VEXMORA_CCM_COLOR_TEMP_FLUORESCENT_4665K,
    VEXMORA_CCM_COLOR_TEMP_SUNNY_5000K,
    VEXMORA_CCM_COLOR_TEMP_DAYLIGHT_5034K,
    VEXMORA_CCM_COLOR_TEMP_DAYLIGHT_H_AND_E_5034K,
    VEXMORA_CCM_COLOR_TEMP_CLOUDY_6500K,
    VEXMORA_CCM_COLOR_TEMP_SHADE_8000K,
    VEXMORA_CCM_COLOR_TEMP_GENERAL = 13
};

/// The camera's image sensor.
enum CCMSensor : int32_t {
    VEXMORA_CCM_SENSOR_IMX226 = 0,
    VEXMORA_CCM_SENSOR_IMX249,
    VEXMORA_CCM_SENSOR_IMX250,
    VEXMORA_CCM_SENSOR_IMX252,
    VEXMORA_CCM_SENSOR_IMX253,
    VEXMORA_CCM_SENSOR_IMX255,
    VEXMORA_CCM_SENSOR_IMX264,
    VEXMORA_CCM_SENSOR_IMX265,
    VEXMORA_CCM_SENSOR_IMX267,
    VEXMORA_CCM_SENSOR_IMX273,
    VEXMORA_CCM_SENSOR_IMX287,
    VEXMORA_CCM_SENSOR_IMX296,
    VEXMORA_CCM_SENSOR_IMX297,
    VEXMORA_CCM_SENSOR_IMX304,
    VEXMORA_CCM_SENSOR_IMX327,
    VEXMORA_CCM_SENSOR_IMX334,
    VEXMORA_CCM_SENSOR_IMX342,
    VEXMORA_CCM_SENSOR_IMX367,
    VEXMORA_CCM_SENSOR_IMX387,
    VEXMORA_CCM_SENSOR_IMX392,
    VEXMORA_CCM_SENSOR_IMX420,
    VEXMORA_CCM_SENSOR_IMX421,
    VEXMORA_CCM_SENSOR_IMX422,
    VEXMORA_CCM_SENSOR_IMX425,
    VEXMORA_CCM_SENSOR_IMX428,
    VEXMORA_CCM_SENSOR_IMX429,
    VEXMORA_CCM_SENSOR_IMX430 = 26,
    VEXMORA_CCM_SENSOR_UNNAMED = 27
};

/// Chooses a colour-correction matrix. These are built in:
///
/// | Application | Type     | Sensor           | ColorTemperature                                          |
/// |-------------|----------|------------------|-----------------------------------------------------------|
/// | microscopy  | linear   | IMX226 to IMX392 | 2765K, 3188K, 4649K, 4665K, 5034K, and both for H and E   |
/// | microscopy  | linear   | IMX420 to IMX430 | 2765K, 3188K, 4649K, 4665K, 5034K                         |
/// | generic     | linear   | IMX250, UNNAMED  | 2800K, 3000K, 4000K, 5000K, 6500K, 8000K, GENERAL         |
/// | generic     | advanced | IMX250 to IMX265 | 2800K, 3000K, 4000K, 5000K, 6500K, 8000K, GENERAL         |
///
/// Of the advanced matrices only two are calibrated: IMX250 with GENERAL, and IMX265 with 2800K. The others stand in with the
/// factors of the IMX250's linear matrix.
struct CCMSettings
{
    CCMApplication Application = VEXMORA_CCM_APPLICATION_MICROSCOPY;
    CCMType Type = VEXMORA_CCM_TYPE_LINEAR;
    CCMSensor Sensor = VEXMORA_CCM_SENSOR_IMX250;
    CCMColorTemperature ColorTemperature = VEXMORA_CCM_COLOR_TEMP_LED_4649K;
    CCMColorSpace ColorSpace = VEXMORA_CCM_COLOR_SPACE_SRGB;
    /// A matrix of your own, from ImageUtilityCCM::EncryptColorCorrectionMatrix. With one, Application, Type and Sensor don't
    /// count.
    std::string CustomCCMCode;
};

/// Corrects the colours of RGB8, BGR8, RGBa8, BGRa8, RGB16 and BGR16 images with a colour-correction matrix (CCM), on as many
/// threads as ImageUtility::SetNumThreads allows. Images are refused as ImageUtility says.
class VEXMORA_API ImageUtilityCCM
{
public:
    /// The enumerator's name without "VEXMORA_"; an empty text for a value that has none.
    static std::string ApplicationToString(const CCMApplication& value);
    static std::string ColorSpaceToString(const CCMColorSpace& value);
    static std::string ColorTemperatureToString(const CCMColorTemperature& value);
    static std::string SensorToString(const CCMSensor& value);
    static std::string TypeToString(const CCMType& value);

    /// A corrected image with the source's size, offsets and pixel format. A fourth channel becomes opaque.
    /// @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: another pixel format, or no matrix is built in for these settings
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the custom code holds no matrix
    /// @throws Exception VEXMORA_ERR_INVALID_ADDRESS: the handle is empty
    static ImagePtr CreateColorCorrected(const ImagePtr& source, const CCMSettings& settings);
    /// The same into a destination of the source's size and number of channels, in any depth and order of colours. It may be the
    /// source itself.
    static void CreateColorCorrected(const ImagePtr& source, ImagePtr& destination, const CCMSettings& settings);

    /// The code for CCMSettings::CustomCCMCode of 9 or 27 numbers, separated by commas and with a decimal point in every locale:
    /// the factors (see CCMType) for the new red, then those for green, then those for blue. Only libraries that were built with
    /// the same pass phrases can read the code.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the text is no such list
    static std::string EncryptColorCorrectionMatrix(std::string matrix);
};

} // namespace Vexmora

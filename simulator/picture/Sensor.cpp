/*
 * Turns places in an image into places on a wall of stations and the light found there into
 * samples. The constructor works exposure and colour settings into `m_response`, so that reading a
 * pixel costs only a look into that table. `ReadRow` then goes one of two ways: disparities become
 * plain numbers, while light passes the polariser, the colour filters and the response, in that
 * order. Both ways find their pixels through `SensorRow` and `SensorColumn`, which apply offset,
 * mirroring and step.
 */
#include <simulator/picture/Sensor.h>

#include <simulator/scene/Polarisation.h>
#include <simulator/scene/Stereo.h>

#include <algorithm>
#include <cmath>

namespace Simulator {
namespace {

using Scene::stationHeight;
using Scene::stationWidth;

/// The polarisers over a cell of 2 x 2 pixels, in degrees, by row and column.
constexpr float polariserAngles[2][2] = {{90, 45}, {135, 0}};

/// How much red, green and blue light passes the red, the green and the blue filter of a real sensor (IMX250) on a cloudy day.
constexpr float filters[3][3] = {
    {0.725F, 0.080F, 0.188F},
    {0.196F, 0.624F, 0.162F},
    {0.041F, 0.260F, 0.675F},
};

// Each sum is rounded and held within 0 to `fullLight`, as the result later serves as an index
// into `m_response`.
Scene::Light ThroughFilters(const Scene::Light& light)
{
    const auto pass = [&light](const float(&filter)[3]) {
        const float passed = filter[0] * light.red + filter[1] * light.green + filter[2] * light.blue;
        return uint16_t(std::clamp(std::lround(passed), 0L, long{Scene::fullLight}));
    };
    return {pass(filters[0]), pass(filters[1]), pass(filters[2])};
}

/// Sends a value from 0 to 1 through a table for bytes. What lies between two entries stays between them.
double LookUp(const std::string& table, double value)
{
    if (table.empty())
        return value;
    // With 256 entries, 0.5 gives position 127.5, the middle between entries 127 and 128. At 1
    // there is no entry above, so the last one serves twice.
    const double position = value * double(table.size() - 1);
    const auto below = size_t(position), above = std::min(below + 1, table.size() - 1);
    return std::lerp(uint8_t(table[below]), uint8_t(table[above]), position - double(below)) / 255;
}

} // namespace

Sensor::Sensor(const ImageSettings& settings, bool hasPolarisers)
    : m_settings(settings)
    , m_hasPolarisers(hasPolarisers)
{
    const double gains[] = {settings.red, 1, settings.blue};
    for (size_t channel = 0; channel < 3; ++channel) {
        for (size_t light = 0; light <= Scene::fullLight; ++light) {
            const double value = double(light) / Scene::fullLight * settings.brightness * gains[channel];
            // Limited to 1 before gamma, so that too much light saturates instead of asking for a
            // place beyond the table.
            const double seen = std::pow(std::min(value + settings.blackLevel, 1.), settings.gamma);
            m_response[channel][light] = uint16_t(std::lround(LookUp(settings.lookUpTable, seen) * 65535));
        }
    }
}

/// The four pixels of a polarising cell see the same point, so that edges don't pass for polarised light.
int Sensor::SensorRow(int y) const
{
    const int row = m_hasPolarisers ? y / 2 * 2 : y;
    // The offset counts image pixels and is scaled along with them: offset 10, row 5 and step 2
    // give sensor row 30.
    return (m_settings.offsetY + (m_settings.reverseY ? m_settings.height - 1 - row : row)) * m_settings.stepY;
}

// Mirrors within the length of the row being read, which for a belt row is more than the image
// width.
int Sensor::SensorColumn(int x, int rowLength) const
{
    const int column = m_hasPolarisers ? x / 2 * 2 : x;
    return (m_settings.offsetX + (m_settings.reverseX ? rowLength - 1 - column : column)) * m_settings.stepX;
}

bool Sensor::ShowsBelt(int y) const
{
    return m_settings.pattern == TestPattern::Off && Scene::belt.HoldsRow(SensorRow(y) % stationHeight);
}

void Sensor::ReadRow(int y, std::span<Sample> row) const
{
    if (m_settings.view == View::Disparity && m_settings.pattern == TestPattern::Off)
        ReadDisparities(y, row);
    else
        ReadLight(y, row);
}

void Sensor::ReadLight(int y, std::span<Sample> row) const
{
    const bool showsScene = m_settings.pattern == TestPattern::Off, showsBelt = ShowsBelt(y);
    const int stationRow = SensorRow(y) / stationHeight, sceneY = SensorRow(y) % stationHeight;
    const Scene::Plane<int>* shifted =
        showsScene && m_settings.view == View::SecondSensor ? &Scene::ColumnsOfFirstSensor() : nullptr;
    const Scene::Picture* picture = nullptr;
    int pictureColumn = 0;
    for (int x = 0, length = int(row.size()); x < length; ++x) {
        const int sensorX = SensorColumn(x, length);
        const int stationColumn = showsBelt ? 0 : sensorX / stationWidth; // the belt is the same at every station
        // Fetches a picture only when the row passes into another station, as `StationPicture`
        // takes a lock each time.
        if (!picture || stationColumn != pictureColumn) {
            picture = showsScene ? &Scene::StationPicture(stationColumn, stationRow) : &Scene::ColourBars();
            pictureColumn = stationColumn;
        }
        const int sceneX = shifted ? (*shifted)(sensorX % stationWidth, sceneY) : sensorX % stationWidth;
        Scene::Light light = (*picture)(sceneX, sceneY);
        // The angle follows the place in the image, not on the sensor, so mirroring leaves the
        // pattern of polarisers as it is.
        if (m_hasPolarisers && showsScene)
            light = Scene::ThroughPolariser(light, sceneX, sceneY, polariserAngles[y % 2][x % 2]);
        row[size_t(x)] = Respond(m_settings.hasCrosstalk ? ThroughFilters(light) : light);
    }
}

void Sensor::ReadDisparities(int y, std::span<Sample> row) const
{
    const Matching& matching = m_settings.matching;
    const Scene::Plane<float>& disparities = matching.isFlawless ? Scene::TrueDisparities() : Scene::MatchedDisparities();
    const int sceneY = SensorRow(y) % stationHeight;
    for (int x = 0, length = int(row.size()); x < length; ++x) {
        const float disparity = disparities(SensorColumn(x, length) % stationWidth, sceneY);
        // Disparity 40 at step 2 with offset 10 leaves 10, which a scale of 0.5 turns into the
        // value 20. Both ends of the range count as not found.
        const double beyondOffset = double(disparity) / m_settings.stepX - matching.offset;
        const bool isFound = disparity != Scene::noDisparity && beyondOffset > 0 && beyondOffset < matching.range;
        const uint16_t value = isFound ? uint16_t(std::lround(beyondOffset / matching.scale)) : matching.invalidValue;
        row[size_t(x)] = {value, value, value};
    }
}

Sample Sensor::Respond(const Scene::Light& light) const
{
    if (m_settings.hasColour)
        return {m_response[0][light.red], m_response[1][light.green], m_response[2][light.blue]};
    // The weights add up to 256, so three equal parts give the same level again and the index
    // stays within the table. The green table serves because its gain is 1, which keeps the colour
    // balance out of grey images.
    const uint16_t grey = m_response[1][(light.red * 77u + light.green * 150u + light.blue * 29u) >> 8];
    return {grey, grey, grey};
}

} // namespace Simulator

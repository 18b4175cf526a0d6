#pragma once

#include <simulator/picture/ImageSettings.h>
#include <simulator/picture/PixelLayout.h>
#include <simulator/scene/Pictures.h>

#include <array>

namespace Simulator {

/// Looks at the scene as a camera with these settings does, and answers the samples of its image row by row.
class Sensor
{
public:
    Sensor(const ImageSettings& settings, bool hasPolarisers);

    /// Whether a row of the image shows the belt. Such a row repeats after `BeltPeriod()` samples.
    bool ShowsBelt(int y) const;
    int BeltPeriod() const { return Scene::stationWidth / m_settings.stepX; }

    /// Fills the row, which may be longer than the image is wide.
    void ReadRow(int y, std::span<Sample> row) const;

private:
    int SensorRow(int y) const;
    int SensorColumn(int x, int rowLength) const;
    void ReadLight(int y, std::span<Sample> row) const;
    void ReadDisparities(int y, std::span<Sample> row) const;
    Sample Respond(const Scene::Light& light) const;

    ImageSettings m_settings;
    bool m_hasPolarisers;
    /// The sample for every level of red, green and blue light: exposure, gain, black level, gamma and balance in one table.
    std::array<std::array<uint16_t, Scene::fullLight + 1>, 3> m_response;
};

} // namespace Simulator

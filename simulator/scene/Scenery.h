#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Simulator {

/// Light on one pixel of the sensor: red, green and blue as 12-bit numbers.
struct Light
{
    uint16_t red = 0, green = 0, blue = 0;
};

/// What the cameras look at: a wall of inspection stations with test charts, each above a conveyor belt. The stations repeat with
/// their own numbers; the belt carries parts past all of them.
namespace Scenery {

constexpr int stationWidth = 640, stationHeight = 512;
constexpr int beltTop = 352, beltHeight = 112; ///< rows of a station that show the belt

class Picture
{
public:
    Picture(int width, int height)
        : m_width(width)
        , m_height(height)
        , m_pixels(static_cast<size_t>(width) * static_cast<size_t>(height))
    {}

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    Light* Row(int y) { return m_pixels.data() + static_cast<size_t>(y) * static_cast<size_t>(m_width); }
    const Light* Row(int y) const { return const_cast<Picture*>(this)->Row(y); }

private:
    int m_width, m_height;
    std::vector<Light> m_pixels;
};

/// One station; the numbers may be any, they repeat after some.
const Picture& Station(int column, int row);
/// A length of belt as wide as a station; its ends fit together.
const Picture& Belt();
/// Colour bars over a grey wedge, as wide as a station.
const Picture& ColourBars();

} // namespace Scenery
} // namespace Simulator

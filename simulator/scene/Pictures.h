#pragma once

#include <simulator/scene/Station.h>

#include <cstdint>

namespace Simulator::Scene {

/// Light on one pixel of the sensor: red, green and blue, each up to `fullLight`.
struct Light
{
    uint16_t red = 0, green = 0, blue = 0;
};
constexpr int fullLight = 4095;

using Picture = Plane<Light>;

/// The picture of one station of the wall. The stations repeat after four columns and four rows.
const Picture& StationPicture(int column, int row);
/// Colour bars over a grey wedge.
const Picture& ColourBars();

} // namespace Simulator::Scene

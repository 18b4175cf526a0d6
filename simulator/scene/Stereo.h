#pragma once

#include <simulator/scene/Station.h>

/// The scene as two sensors see it, the second to the right of the first. Every other camera stands where the first sensor does.
namespace Simulator::Scene {

constexpr double baseline = 0.06;       ///< metres between the two sensors
constexpr double focalLength = 800;     ///< in pixels of the sensor
constexpr int axisX = 320, axisY = 240; ///< the sensor's pixel on the optical axis

/// How many pixels further left the second sensor sees what the first sees at a pixel: `baseline * focalLength / depth`.
const Plane<float>& TrueDisparities();

/// The same as a matcher finds it: with holes beside edges, and a few speckles of wrong values.
const Plane<float>& MatchedDisparities();
constexpr float noDisparity = 0; ///< the value in holes

/// For each pixel of the second sensor, the column in which the first sensor sees the same thing.
const Plane<int>& ColumnsOfFirstSensor();

} // namespace Simulator::Scene

#pragma once

#include <simulator/features/Registers.h>

/// The settings that a camera finds itself: exposure time, gain, black level and white balance.
namespace Simulator::AutomaticFeatures {

/// The exposure time at which the scene looks right without any gain, in microseconds.
constexpr double usualExposure = 5000;

/// Whether a client has asked for any of them.
bool AreOn(const Registers& registers);

/// What the camera does about a frame: it puts right what is wrong. When nothing was, "Once" is done and becomes "Off".
/// Answers whether a setting has changed.
bool Adjust(Registers& registers);

} // namespace Simulator::AutomaticFeatures

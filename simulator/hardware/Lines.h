#pragma once

#include <simulator/features/Registers.h>

/// The pins of the camera's connector. Nothing is plugged in: inputs are low, and outputs give the signal that they are set to.
namespace Simulator::Lines {

/// `hasSignal` answers whether a signal of the camera, by its name in "LineSource", is high. The user's signals are known here:
/// `onSwitchedOn` hears the name of each that goes from low to high.
void Connect(Registers& registers, std::function<bool(std::string_view)> hasSignal,
             std::function<void(std::string_view)> onSwitchedOn);

} // namespace Simulator::Lines

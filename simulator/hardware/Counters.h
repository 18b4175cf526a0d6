#pragma once

#include <simulator/features/Registers.h>

/// The camera's counters. They count exposures; no other signal comes to a simulated camera.
namespace Simulator::Counters {

void Connect(Registers& registers);

/// Whether any counter counts exposures.
bool AreOn(const Registers& registers);

/// One exposure more. A counter stops when it is complete.
void Count(Registers& registers);

} // namespace Simulator::Counters

#pragma once

#include <simulator/features/Registers.h>

/// The table through which a camera sends its pixel values. "LUTValue" shows one entry of it, "LUTValueAll" the whole.
namespace Simulator::LookUpTable {

/// An entry for each value of eight bits. Pixels with more bits lie between two of them.
constexpr size_t size = 256;

/// Fills the table with its own indices, and keeps both views of it together.
void Connect(Registers& registers);

/// The entries; none while the table is off.
std::string Entries(const Registers& registers);

} // namespace Simulator::LookUpTable

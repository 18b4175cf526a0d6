#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Simulator {

// Numbers as bytes in either order.
void PutNumber(std::span<uint8_t> bytes, uint64_t value, bool bigEndian);
uint64_t GetNumber(std::span<const uint8_t> bytes, bool bigEndian);
std::string NumberBytes(uint64_t value, size_t size, bool bigEndian);

/// Hexadecimal digits, as few as possible.
std::string Hex(uint64_t value);

// Read what a person or a test has written. Bad texts raise Failure.
int64_t ParseInteger(std::string_view text); ///< decimal, or hexadecimal after "0x"
double ParseFloat(std::string_view text);
std::string ParseBytes(std::string_view text); ///< two hexadecimal digits each

/// The names of a text with blanks or line ends between them.
std::vector<std::string_view> SplitNames(std::string_view names);

} // namespace Simulator

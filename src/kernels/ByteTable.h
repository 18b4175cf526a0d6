#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace Vexmora::Kernels {

/// A new byte for every value of a byte.
using ByteTable = std::array<uint8_t, 256>;

/// Writes the table's entry for each of `count` bytes. `to` may be `from`.
void LookUp(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count);

} // namespace Vexmora::Kernels

#pragma once

#include <cstdint>

namespace Os {

/// Bytes that programs can still allocate without the computer having to swap; 0 when it can't be found out.
uint64_t AvailableMemory();

} // namespace Os

#pragma once

#include <cstdint>

namespace Os {

/// Bytes that programs can still allocate without the computer having to swap; all that it has when that can't be found out.
uint64_t AvailableMemory();

} // namespace Os

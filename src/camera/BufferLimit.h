#pragma once

#include <cstdint>

namespace Vexmora {

/// How many buffers of this size a camera may have when so many bytes of memory are free: the computer keeps some for itself.
constexpr uint64_t GetBufferLimit(uint64_t freeMemory, uint64_t bufferSize)
{
    const uint64_t usable = freeMemory < 3'000'000'000 ? freeMemory / 3 : freeMemory / 5 * 4;
    return usable / bufferSize;
}

} // namespace Vexmora

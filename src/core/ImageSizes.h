#pragma once

#include <cstdint>
#include <limits>

namespace Vexmora {

// The sides of an image come from a device, a file or a client, and may be any numbers. What can't be counted becomes a size that
// no buffer has, so that one comparison with the buffer refuses it.

inline constexpr uint64_t endlessSize = std::numeric_limits<uint64_t>::max();

/// The product, or endlessSize.
constexpr uint64_t MultiplySizes(uint64_t a, uint64_t b)
{
    uint64_t product = 0;
    return __builtin_mul_overflow(a, b, &product) ? endlessSize : product;
}

/// The whole bytes of a row without padding, or endlessSize. The last pixels of a packed row can end in the next one.
constexpr uint64_t GetRowStride(uint64_t width, uint64_t bitsPerPixel)
{
    const uint64_t bits = MultiplySizes(width, bitsPerPixel);
    return bits == endlessSize ? endlessSize : bits / 8;
}

/// The bytes of all rows, or endlessSize.
constexpr uint64_t GetPixelsSize(uint64_t width, uint64_t height, uint64_t bitsPerPixel)
{
    return MultiplySizes(GetRowStride(width, bitsPerPixel), height);
}

} // namespace Vexmora

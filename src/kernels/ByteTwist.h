#pragma once
// The linear colour matrix on samples of one byte, in hand-written vectors: the pixels go from memory to memory without being
// sorted into planes. The bytes are those of the plain loop in ColorCorrection.cpp.

#include <kernels/ByteTable.h>

namespace Vexmora::Kernels {

struct ByteTwist
{
    std::array<std::array<float, 3>, 3> matrix; ///< rows and columns in the order red, green, blue
    const ByteTable* curve;                     ///< what the results go through at last; may be null
    int channels;                               ///< 3 or 4; a fourth keeps the target's value
    bool isSourceRedFirst;
    bool isTargetRedFirst;
};

/// Corrects `count` pixels. `to` may be `from`.
using ByteTwistLoop = void (*)(const ByteTwist& twist, const uint8_t* from, uint8_t* to, size_t count);

/// Null on a processor without AVX2.
ByteTwistLoop FindByteTwistLoop();

} // namespace Vexmora::Kernels

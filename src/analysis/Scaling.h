#pragma once
// Nearest-neighbour scaling by whole numbers, from packed rows to packed rows.

#include <cstddef>
#include <cstdint>

namespace Vexmora {

struct Scaling
{
    const uint8_t* source;
    uint8_t* destination;
    size_t width; ///< of the source
    size_t height;
    size_t pixelSize; ///< bytes
    size_t step;      ///< at least 1
};

/// Every pixel becomes step x step pixels.
void ScaleImageUp(const Scaling& scaling);

/// Keeps the top left pixel of every whole block of step x step pixels.
void ScaleImageDown(const Scaling& scaling);

} // namespace Vexmora

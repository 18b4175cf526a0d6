/*
 * Enlarges or reduces packed pictures by a whole step, copying pixels without blending them. Both
 * entry points go to Scale, which handles a step of 1 itself and otherwise shares the rows out in
 * bands. For each band ScaleRows turns the pixel size into a template argument, and ScalePixelsOf
 * does the same for a step of 2. The loops use memcpy, so for steps above 1 the source and the
 * destination must not overlap.
 */
#include <analysis/Scaling.h>

#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <cstring>

namespace Vexmora {

namespace {

/// The loops for one size of pixels and one step, where 0 stands for any. With fixed numbers a pixel is moved by an instruction,
/// not by a call, and the compiler can make vectors.
template <size_t fixedSize, size_t fixedStep>
struct Loops
{
    static void Enlarge(Scaling scaling)
    {
        const size_t size = fixedSize ? fixedSize : scaling.pixelSize, step = fixedStep ? fixedStep : scaling.step;
        const size_t rowSize = scaling.width * step * size;
        for (size_t y = 0; y < scaling.height; ++y) {
            const uint8_t* from = scaling.source + y * scaling.width * size;
            uint8_t* to = scaling.destination + y * step * rowSize;
            for (size_t x = 0; x < scaling.width; ++x)
                for (size_t copy = 0; copy < step; ++copy)
                    std::memcpy(to + (x * step + copy) * size, from + x * size, size);
            // The first row of the block is complete by now, so the others are copied from it
            // whole.
            for (size_t copy = 1; copy < step; ++copy)
                std::memcpy(to + copy * rowSize, to, rowSize);
        }
    }

    static void Reduce(Scaling scaling)
    {
        const size_t size = fixedSize ? fixedSize : scaling.pixelSize, step = fixedStep ? fixedStep : scaling.step;
        // Rounds down, so that incomplete blocks give nothing: of 5 pixels in a row and a step of
        // 2, pixels 0 and 2 are kept.
        const size_t width = scaling.width / step;
        for (size_t y = 0; y < scaling.height / step; ++y) {
            const uint8_t* from = scaling.source + y * step * scaling.width * size;
            uint8_t* to = scaling.destination + y * width * size;
            for (size_t x = 0; x < width; ++x)
                std::memcpy(to + x * size, from + x * step * size, size);
        }
    }
};

template <size_t size>
void ScalePixelsOf(const Scaling& scaling, bool enlarges)
{
    if (scaling.step != 2)
        enlarges ? Loops<size, 0>::Enlarge(scaling) : Loops<size, 0>::Reduce(scaling);
    else if (enlarges)
        Kernels::ForThisProcessor<Loops<size, 2>::Enlarge>()(scaling);
    else
        Kernels::ForThisProcessor<Loops<size, 2>::Reduce>()(scaling);
}

void ScaleRows(const Scaling& scaling, bool enlarges)
{
    switch (scaling.pixelSize) {
    case 1:
        return ScalePixelsOf<1>(scaling, enlarges);
    case 2:
        return ScalePixelsOf<2>(scaling, enlarges);
    case 3:
        return ScalePixelsOf<3>(scaling, enlarges);
    case 4:
        return ScalePixelsOf<4>(scaling, enlarges);
    case 6:
        return ScalePixelsOf<6>(scaling, enlarges);
    // Other sizes work too: 0 makes the loops read the pixel size from `scaling`.
    default:
        return ScalePixelsOf<0>(scaling, enlarges);
    }
}

void Scale(const Scaling& scaling, bool enlarges)
{
    if (scaling.step == 1) { // the destination may be the source
        std::memmove(scaling.destination, scaling.source, scaling.width * scaling.height * scaling.pixelSize);
        return;
    }
    const size_t blockRows = enlarges ? 1 : scaling.step; // of the source, for as many of the destination as follow from them
    const size_t rowSize = scaling.width * scaling.pixelSize;
    // The destination bytes that one block makes. With 4 pixels of 3 bytes and a step of 2, a row
    // of 12 bytes grows to two rows of 24, so 48; reduced, two rows leave 2 pixels, so 6. Bands
    // start at multiples of this and write to separate parts.
    const size_t resultSize = enlarges ? rowSize * scaling.step * scaling.step : scaling.width / scaling.step * scaling.pixelSize;
    Kernels::ShareRows(int(scaling.height / blockRows), [&](int first, int end) {
        Scaling band = scaling;
        band.source += size_t(first) * blockRows * rowSize;
        band.destination += size_t(first) * resultSize;
        // Whole blocks only, so that no band splits one; rows left over at the bottom were dropped
        // by the division above.
        band.height = size_t(end - first) * blockRows;
        ScaleRows(band, enlarges);
    });
}

} // namespace

void ScaleImageUp(const Scaling& scaling) { Scale(scaling, true); }
void ScaleImageDown(const Scaling& scaling) { Scale(scaling, false); }

} // namespace Vexmora

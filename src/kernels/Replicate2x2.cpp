/*
 * Passes each row of a band, over the full width of the mosaic, to PaintCells, by way of the
 * function that ForThisProcessor returns.
 */
#include <kernels/Algorithms.h>
#include <kernels/Cells.h>
#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

template <class Sample>
void Rows(const Conversion<Sample>& conversion, int first, int end)
{
    // Row `end` is left out, so adjoining bands don't overlap.
    for (int y = first; y < end; ++y)
        PaintCells(conversion, y, 0, conversion.mosaic.width);
}

} // namespace

template <class Sample>
void Replicate2x2(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<Rows<Sample>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> Replicate2x2<std::uint8_t>;
template Algorithm<std::uint16_t> Replicate2x2<std::uint16_t>;

} // namespace Vexmora::Kernels

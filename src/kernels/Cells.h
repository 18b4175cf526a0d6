#pragma once
// Colours taken from the samples of a pixel's own 2x2 cell instead of being estimated.

#include <kernels/Pixels.h>

namespace Vexmora::Kernels {

/// Every pixel gets the red and the blue of its cell. Green sites keep their sample, the others get the mean of the two.
/// `row` holds red or blue in the columns of this `parity`, `partner` is the other row of the cells.
template <class Sample, int parity>
void ReplicateCells(const Sample* row, const Sample* partner, int columns, Colours<Sample>& colours)
{
#pragma omp simd
    for (int cell = 0; cell < columns / 2; ++cell) {
        const int x = 2 * cell;
        const auto own = Pair<Sample>::Load(row + x, parity), green = Pair<Sample>::Load(row + x, 1 - parity);
        const auto other = Pair<Sample>::Load(partner + x, 1 - parity);
        const auto mean = Mean(green, Pair<Sample>::Load(partner + x, parity));
        Pair<Sample>::Store(own, own, colours.own + x);
        Pair<Sample>::Store(parity == 0 ? mean : green, parity == 0 ? green : mean, colours.green + x);
        Pair<Sample>::Store(other, other, colours.other + x);
    }
}

/// Fills columns `first` to `end`, both even, of one row with the colours of their cells.
template <class Sample>
void PaintCells(const Conversion<Sample>& conversion, int y, int first, int end)
{
    const Mosaic<Sample>& mosaic = conversion.mosaic;
    PaintPieces(conversion, y, first, end, [&](int x, int count, Colours<Sample>& colours) {
        if (mosaic.ColourParity(y) == 0)
            ReplicateCells<Sample, 0>(mosaic.Row(y) + x, mosaic.Row(y ^ 1) + x, count, colours);
        else
            ReplicateCells<Sample, 1>(mosaic.Row(y) + x, mosaic.Row(y ^ 1) + x, count, colours);
    });
}

/// Fills rows with `Interpolate`; the outer `frame` of pixels, too near to the borders for that, gets the colours of its cells.
template <class Sample, int margin, Interpolator<Sample, margin> Interpolate, int frame>
void PaintFramedRows(const Conversion<Sample>& conversion, int first, int end)
{
    const int height = conversion.mosaic.height, width = conversion.mosaic.width;
    for (int y = first; y < end; ++y) {
        if (std::min(y, height - 1 - y) < frame || width <= 2 * frame) {
            PaintCells(conversion, y, 0, width);
        } else {
            PaintCells(conversion, y, 0, frame);
            Paint<Sample, margin, Interpolate>(conversion, y, frame, width - frame);
            PaintCells(conversion, y, width - frame, width);
        }
    }
}

} // namespace Vexmora::Kernels

#pragma once
// Colours taken from the nearest samples instead of being estimated.

#include "kernels/Pixels.h"

namespace Vexmora::Kernels {

/// Red and blue of a row and of a `partner` row beside it. Where a column holds green instead, they come from the column
/// `ownStep` away in the row and `otherStep` away in its partner.
template <class Sample>
void CopyColours(const Sample* row, int ownStep, const Sample* partner, int otherStep, const Sample* sites, int columns,
                 Colours<Sample>& colours)
{
#pragma omp simd
    for (int x = 0; x < columns; ++x) {
        colours.own[x] = Choose(sites[x], row[x], row[x + ownStep]);
        colours.other[x] = Choose(sites[x], partner[x + otherStep], partner[x]);
    }
}

/// Step from a red or blue sample to the other column of its 2x2 cell. From a green one it is the opposite.
template <class Near>
int StepInCell(const Near& near)
{
    return near.ColourParity() == 0 ? 1 : -1;
}

/// Every pixel gets the red and the blue of its 2x2 cell. Green sites keep their sample, the others get the mean of the two.
template <class Sample>
void ReplicateCells(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const Sample* row = near[0];
    const Sample* partner = near[near.Y() % 2 == 0 ? 1 : -1];
    const Sample* sites = near.ColourSites();
    const int columns = near.Columns();
    const int step = StepInCell(near);

    CopyColours(row, -step, partner, step, sites, columns, colours);
#pragma omp simd
    for (int x = 0; x < columns; ++x)
        colours.green[x] = Choose(sites[x], Mean(row[x + step], partner[x]), row[x]);
}

/// Fills a row of an image whose frame of 2x2 cells is too near to the borders for `Interpolate`.
template <class Sample, int margin, void (*Interpolate)(const Window<Sample, margin>&, Colours<Sample>&)>
void PaintFramed(const Conversion<Sample>& conversion, int y, int frame)
{
    const auto& [samples, height, width, tile] = conversion.mosaic;
    if (std::min(y, height - 1 - y) < frame || width <= 2 * frame) {
        Paint<Sample, 1, ReplicateCells<Sample>>(conversion, y, 0, width);
    } else {
        Paint<Sample, 1, ReplicateCells<Sample>>(conversion, y, 0, frame);
        Paint<Sample, margin, Interpolate>(conversion, y, frame, width - frame);
        Paint<Sample, 1, ReplicateCells<Sample>>(conversion, y, width - frame, width);
    }
}

} // namespace Vexmora::Kernels

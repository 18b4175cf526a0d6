/*
 * Estimates the two missing colours of a pixel as weighted sums over its 5x5 neighbourhood. Filter
 * computes the sums for both kinds of site in every column, and Choose keeps the ones that fit, so
 * the loop has no branch. GradientCorrectedLinear runs it in the copy made for this processor.
 */
#include <kernels/Algorithms.h>
#include <kernels/Cells.h>
#include <kernels/Processor.h>

#include <type_traits>

namespace Vexmora::Kernels {

namespace {

// The filters reach two samples to every side, which the window must provide as its margin.
constexpr int frame = 2;

/// Bilinear colours, corrected by how much the pixel's own colour bends there: fixed 5x5 filters, published by Malvar, He and
/// Cutler.
template <class Sample>
void Filter(const Window<Sample, frame>& near, Colours<Sample>& colours)
{
    using Sum = std::conditional_t<sizeof(Sample) == 1, std::int16_t, std::int32_t>; // no sum exceeds 28 samples
    const Sample *above2 = near[-2], *above = near[-1], *row = near[0], *below = near[1], *below2 = near[2];
    const Sample* sites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        const Sum centre = row[x];
        const Sum sides = row[x - 1] + row[x + 1], farSides = row[x - 2] + row[x + 2];
        const Sum ends = above[x] + below[x], farEnds = above2[x] + below2[x];
        const Sum diagonals = above[x - 1] + above[x + 1] + below[x - 1] + below[x + 1];

        // The weights add up to 8, but to 16 in otherAtColour, hence the 3 or 4 bits that Limit
        // drops. Where all samples are 100, otherAtColour is 1200 + 1600 - 1200 = 1600, and 1600
        // >> 4 is 100 again.
        const Sum greenAtColour = 4 * centre + 2 * (sides + ends) - farSides - farEnds;
        const Sum otherAtColour = 12 * centre + 4 * diagonals - 3 * (farSides + farEnds);
        const Sum ownAtGreen = 5 * centre + 4 * sides - diagonals - farSides + farEnds / 2;
        const Sum otherAtGreen = 5 * centre + 4 * ends - diagonals - farEnds + farSides / 2;

        // Near sharp edges a sum can be negative or too large for a sample, so Limit clamps it
        // before the shift.
        colours.own[x] = Choose(sites[x], row[x], Limit<Sample>(ownAtGreen, 3));
        colours.green[x] = Choose(sites[x], Limit<Sample>(greenAtColour, 3), row[x]);
        colours.other[x] = Choose(sites[x], Limit<Sample>(otherAtColour, 4), Limit<Sample>(otherAtGreen, 3));
    }
}

} // namespace

template <class Sample>
void GradientCorrectedLinear(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<PaintFramedRows<Sample, frame, Filter<Sample>, frame>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> GradientCorrectedLinear<std::uint8_t>;
template Algorithm<std::uint16_t> GradientCorrectedLinear<std::uint16_t>;

} // namespace Vexmora::Kernels

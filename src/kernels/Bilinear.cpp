#include <kernels/Algorithms.h>
#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

/// The mean of four samples, rounded down, as the mean of two pairs' means. Each of these three steps may round a half away;
/// when all three do, 1 is added to make up for it.
template <class Sample>
Sample MeanOfFour(Sample a, Sample b, Sample c, Sample d)
{
    const Sample ab = Mean(a, b), cd = Mean(c, d);
    return Sample(Mean(ab, cd) + ((a ^ b) & (c ^ d) & (ab ^ cd) & 1));
}

/// At the borders, corners excepted, only three greens surround a red or blue sample.
template <class Sample>
void AverageThreeGreens(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const int lastRow = near.Image().height - 1;
    const int lastColumn = near.Image().width - 1 - near.X();
    const auto average = [&](int x, Sample third) { colours.green[x] = Sample((near[-1][x] + near[0][x - 1] + third) / 3); };

    if (near.Y() == 0 || near.Y() == lastRow) {
        for (int x = near.ColourParity(); x < near.Columns(); x += 2)
            if (near.X() + x != 0 && x != lastColumn)
                average(x, near[0][x + 1]);
    } else {
        if (near.X() == 0 && near.ColourParity() == 0)
            average(0, near[1][0]);
        if (lastColumn < near.Columns() && lastColumn % 2 == near.ColourParity())
            average(lastColumn, near[1][lastColumn]);
    }
}

/// Every missing colour is the mean of its nearest samples. Beyond the borders the window repeats the neighbours on the other
/// side, and so the mean becomes that of the neighbours that exist.
template <class Sample, bool pairwise>
void Interpolate(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const Sample* above = near[-1];
    const Sample* row = near[0];
    const Sample* below = near[1];
    const Sample* sites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        const Sample vertical = Mean(above[x], below[x]);
        const Sample horizontal = Mean(row[x - 1], row[x + 1]);
        const Sample cross = pairwise ? Mean(vertical, horizontal) : MeanOfFour(above[x], below[x], row[x - 1], row[x + 1]);
        const Sample diagonal = MeanOfFour(above[x - 1], below[x - 1], above[x + 1], below[x + 1]);
        const Sample site = sites[x], centre = row[x]; // read once: for all the compiler knows, the stores change them
        colours.own[x] = Choose(site, centre, horizontal);
        colours.green[x] = Choose(site, cross, centre);
        colours.other[x] = Choose(site, diagonal, vertical);
    }
    AverageThreeGreens(near, colours);
}

} // namespace

template <class Sample>
void BilinearPairwise(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<PaintRows<Sample, 1, Interpolate<Sample, true>>>()(conversion, first, end);
}

/// Greens are averaged in pairs where the mosaic begins with red or blue, and all four at once where it begins with green.
template <class Sample>
void Bilinear(const Conversion<Sample>& conversion, int first, int end)
{
    if (conversion.mosaic.ColourParity(0) == 0)
        BilinearPairwise(conversion, first, end);
    else
        ForThisProcessor<PaintRows<Sample, 1, Interpolate<Sample, false>>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> Bilinear<std::uint8_t>;
template Algorithm<std::uint16_t> Bilinear<std::uint16_t>;
template Algorithm<std::uint8_t> BilinearPairwise<std::uint8_t>;
template Algorithm<std::uint16_t> BilinearPairwise<std::uint16_t>;

} // namespace Vexmora::Kernels

#include <kernels/Algorithms.h>
#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

template <class Sample>
Sample Distance(Sample a, Sample b)
{
    return std::max(a, b) - std::min(a, b);
}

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
template <class Sample>
int StepInCell(const Window<Sample, 1>& near)
{
    return near.ColourParity() == 0 ? 1 : -1;
}

/// Green of a red or blue sample is the mean of the two greens, left and right or above and below, that differ less.
template <class Sample>
void GreenAlongEdges(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const Sample* above = near[-1];
    const Sample* row = near[0];
    const Sample* below = near[1];
    const Sample* sites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        const Sample vertical = Mean(above[x], below[x]);
        const Sample horizontal = Mean(row[x - 1], row[x + 1]);
        const bool upright = Distance(above[x], below[x]) <= Distance(row[x - 1], row[x + 1]);
        const Sample along = Choose(upright ? std::numeric_limits<Sample>::max() : Sample{}, vertical, horizontal);
        colours.green[x] = Choose(sites[x], along, row[x]);
    }

    // The outer columns have no pair to the left and right.
    for (int x : {-near.X(), near.Image().width - 1 - near.X()})
        if (x >= 0 && x < near.Columns() && x % 2 == near.ColourParity())
            colours.green[x] = Mean(above[x], below[x]);
}

/// Green of a red or blue sample is the other sample of its row in the 2x2 cell.
template <class Sample>
void GreenOfCells(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const Sample* row = near[0];
    const Sample* sites = near.ColourSites();
    const int step = StepInCell(near);
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x)
        colours.green[x] = Choose(sites[x], row[x + step], row[x]);
}

/// Red and blue come from the nearest sample up and to the left, but not from one in the first or last row: where that would be
/// the source, and in the first row, the sample of the 2x2 cell takes its place.
template <class Sample>
void SenseEdges(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const int y = near.Y();
    const int last = near.Image().height - 1;
    const bool border = y == 0 || y == last;
    const int step = StepInCell(near);
    CopyColours(near[0], border ? -step : -1, near[y == 0 ? 1 : -1], y < 2 ? step : -1, near.ColourSites(), near.Columns(),
                colours);
    border ? GreenOfCells(near, colours) : GreenAlongEdges(near, colours);
}

} // namespace

template <class Sample>
void EdgeSensing(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<PaintRows<Sample, 1, SenseEdges<Sample>>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> EdgeSensing<std::uint8_t>;
template Algorithm<std::uint16_t> EdgeSensing<std::uint16_t>;

} // namespace Vexmora::Kernels

/*
 * Fills in the missing colours of a mosaic in two passes. MeasureDifferences estimates green at
 * red and blue samples and keeps sample minus green; FollowGreen gets green back by subtraction
 * and reckons the other colours from the mean differences nearby. Rows drives both strip by strip,
 * measuring one row ahead because FollowGreen needs the differences above and below. The
 * differences belong to one call, so calls for separate ranges of rows don't depend on each other.
 */
#include <kernels/Algorithms.h>
#include <kernels/Processor.h>
#include <kernels/Strips.h>

#include <cmath>

namespace Vexmora::Kernels {

namespace {

constexpr Mirror mirror = Mirror::EdgeRepeated;

template <class Sample>
using Neighbours = Window<Sample, 2, mirror>;

/// Narrower elements get rounded values, also for the greens from which the other colours are reckoned.
struct Rounding
{
    int half = 0;
    int mask = ~0;

    template <class Sample>
    int Limit(int value) const
    {
        // Half is added before clamping and masking: with half 128 and mask 0xFF00, 0x1280 becomes
        // 0x1300, while 0xFFF0 is held at 0xFFFF and gives 0xFF00.
        return std::clamp<int>(value + half, 0, std::numeric_limits<Sample>::max()) & mask;
    }
};

/// Finds each sample's difference from the green in its place. Green of a red or blue sample is a mean of what the four sides
/// suggest: the less the picture changes towards a side, the more it counts.
template <class Sample>
void MeasureDifferences(const Neighbours<Sample>& near, Rounding rounding, int* __restrict differences)
{
    const Sample *above2 = near[-2], *above = near[-1], *row = near[0], *below = near[1], *below2 = near[2];
    const Sample* sites = near.ColourSites();
    for (int x = 0; x < near.Columns(); ++x) {
        const float centre = row[x];
        const float north = above[x], south = below[x], west = row[x - 1], east = row[x + 1];
        const float upright = std::abs(north - south), level = std::abs(west - east);
        // The 1 keeps the divisor above zero in flat areas, where the weight is 1. With centre
        // 100, far 110 and across 4 it is 1/15.
        const auto weight = [&](float far, float across) { return 1 / (1 + (std::abs(centre - far) + across)); };
        // Adds half the change from the far sample to the centre: near 50, centre 100 and far 90
        // give 55.
        const auto estimate = [&](float near, float far) { return near + 0.5F * (centre - far); };

        const float toSouth = weight(below2[x], upright), toNorth = weight(above2[x], upright);
        const float toWest = weight(row[x - 2], level), toEast = weight(row[x + 2], level);
        const float sum = estimate(south, below2[x]) * toSouth + estimate(north, above2[x]) * toNorth +
                          estimate(west, row[x - 2]) * toWest + estimate(east, row[x + 2]) * toEast;
        const float green = sum / (toSouth + toNorth + toWest + toEast);
        // An estimate can fall below zero, so the half takes its sign before truncation; Limit
        // then raises it to 0.
        const int rounded = int(green + std::copysign(0.5F, green));
        differences[x] = row[x] - rounding.Limit<Sample>(sites[x] ? rounded : row[x]);
    }
}

/// The missing colours follow green: their differences from it are the means of those around.
template <class Sample>
void FollowGreen(const Neighbours<Sample>& near, Rounding rounding, const int* above, const int* differences, const int* below,
                 Colours<Sample>& colours)
{
    const Sample* row = near[0];
    const Sample* sites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        const int green = row[x] - differences[x];
        const int level = (2 * green + differences[x - 1] + differences[x + 1]) / 2;
        const int upright = (2 * green + above[x] + below[x]) / 2;
        const int diagonal = (4 * green + above[x - 1] + above[x + 1] + below[x - 1] + below[x + 1]) / 4;
        colours.own[x] = Sample(rounding.Limit<Sample>(sites[x] ? row[x] : level));
        // Needs no limiting: row minus difference is just what Limit gave in MeasureDifferences.
        colours.green[x] = Sample(green);
        colours.other[x] = Sample(rounding.Limit<Sample>(sites[x] ? diagonal : upright));
    }
}

template <class Sample>
void Rows(const Conversion<Sample>& conversion, int first, int end)
{
    const Mosaic<Sample>& mosaic = conversion.mosaic;
    const Pixels<Sample>& pixels = conversion.pixels;
    const Rounding rounding = pixels.AreNarrow() ? Rounding{128, 0xFF00} : Rounding{};
    LatestRows<int> differences;
    ForEachStrip(mosaic.width, 2, [&](const Strip& strip) {
        int next = std::max(first - 1, 0);
        for (int y = first; y < end; ++y) {
            // Each row is measured once per strip: with first at 8, y = 8 takes rows 7 to 9 and y
            // = 9 adds only row 10.
            for (; next <= std::min(y + 1, mosaic.height - 1); ++next) {
                int* row = differences[next];
                MeasureDifferences(Neighbours<Sample>(mosaic, next, strip.x, strip.columns), rounding, row);
                // FollowGreen reads one difference beyond either end, so both must be filled
                // before the row is used.
                row[-1] = row[1];
                row[strip.columns] = row[strip.columns - 1];
            }
            Colours<Sample> colours;
            FollowGreen(Neighbours<Sample>(mosaic, y, strip.x, strip.columns), rounding,
                        differences[Reflect<mirror>(y - 1, mosaic.height)], differences[y],
                        differences[Reflect<mirror>(y + 1, mosaic.height)], colours);
            pixels.Write(y, strip.x + strip.first, strip.end - strip.first, colours, mosaic.IsRedRow(y), strip.first);
        }
    });
}

} // namespace

template <class Sample>
void WeightedDirectional(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<Rows<Sample>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> WeightedDirectional<std::uint8_t>;
template Algorithm<std::uint16_t> WeightedDirectional<std::uint16_t>;

} // namespace Vexmora::Kernels

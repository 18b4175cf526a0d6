#include <kernels/Algorithms.h>
#include <kernels/Processor.h>
#include <kernels/Strips.h>

#include <type_traits>

namespace Vexmora::Kernels {

namespace {

constexpr int reach = 4; ///< rows and columns on each side that have a say in a pixel's colours

/// Green is estimated twice, along the row and along the column. For each red or blue sample the way is chosen along which the
/// colours' differences from green change less; along that way the third colour is found, too.
template <class Sample>
class Filter
{
public:
    explicit Filter(const Conversion<Sample>& conversion)
        : m_mosaic(conversion.mosaic)
        , m_pixels(conversion.pixels)
    {}

    /// Every step uses rows that the steps before it have finished, at most two rows further on.
    void Paint(const Strip& strip, int first, int end)
    {
        m_strip = strip;
        const int begin = std::max(first - reach, 0);
        const auto isNeeded = [&](int y) { return y >= begin && y < m_mosaic.height; };
        for (int y = begin; y < end + 6; ++y) {
            if (isNeeded(y))
                EstimateGreens(y);
            if (isNeeded(y - 2))
                MeasureGradients(y - 2);
            if (isNeeded(y - 4))
                ChooseGreens(y - 4);
            if (isNeeded(y - 5))
                FollowGreens(y - 5);
            if (y - 6 >= first)
                Finish(y - 6);
        }
    }

private:
    using Value = std::conditional_t<sizeof(Sample) == 1, std::int16_t, std::int32_t>; ///< sixteenths of a sample
    using Gradient = std::int16_t;                                                     ///< may have wrapped around
    enum Way : std::int16_t { Upright, Level, Both };

    Window<Sample, 2> Near(int y) const { return {m_mosaic, y, m_strip.x, m_strip.columns}; }
    bool IsBorder(int y) const { return y == 0 || y == m_mosaic.height - 1; }
    bool IsBesideBorder(int y) const { return y == 1 || y == m_mosaic.height - 2; }

    // Plain divisions and products would make vectors of twice the width.
    static Value Half(Value value) { return Value(value + (value < 0)) >> 1; }
    static Value Quarter(Value value) { return Value(value + (value < 0 ? 3 : 0)) >> 2; }
    static bool IsBelowHalf(Gradient value, Gradient whole) { return value < Gradient((whole >> 1) + (whole & 1)); }

    void EstimateGreens(int y)
    {
        const auto near = Near(y);
        const int columns = near.Columns();
        const Sample *above2 = near[-2], *above = near[-1], *row = near[0], *below = near[1], *below2 = near[2];
        const Sample* sites = near.ColourSites();
        Value *levelGreen = m_levelGreen[y], *uprightGreen = m_uprightGreen[y];
        Gradient *levelBend = m_levelBend[y], *uprightBend = m_uprightBend[y];
#pragma omp simd
        for (int x = 0; x < columns; ++x) {
            const Value isColour = std::make_signed_t<Sample>(sites[x]); // all bits set or none
            const Value level = (4 * (row[x - 2] + row[x + 2]) + 8 * (row[x] - row[x - 1] - row[x + 1])) & isColour;
            const Value upright = (4 * (above2[x] + below2[x]) + 8 * (row[x] - above[x] - below[x])) & isColour;
            levelGreen[x] = 16 * row[x] - level;
            uprightGreen[x] = 16 * row[x] - upright;
            levelBend[x] = Gradient(level);
            uprightBend[x] = Gradient(upright);
        }
        Extend(levelBend);
    }

    void MeasureGradients(int y)
    {
        Measure(m_levelBend[y], m_levelBend[y] + 2, m_levelGradient[y]);
        Measure(m_uprightBend[y], m_uprightBend[Opposite(y + 2)], m_uprightGradient[y]);
    }

    void Measure(const Gradient* from, const Gradient* to, Gradient* gradients)
    {
        const int columns = m_strip.columns;
#pragma omp simd
        for (int x = 0; x < columns; ++x)
            gradients[x] = std::max(from[x], to[x]) - std::min(from[x], to[x]);
        Extend(gradients);
    }

    /// A pixel reads values two rows or columns away. Where those lie beyond a border, it gets the values on its opposite side.
    int Opposite(int y) const { return y < 0 ? y + 4 : y >= m_mosaic.height ? y - 4 : y; }
    void Extend(Gradient* row) const
    {
        Gradient* end = row + m_strip.columns;
        row[-1] = row[3];
        end[0] = end[-4];
        end[1] = end[-3];
    }

    /// The outermost rows keep the estimate along the row, and so do the corners inside them; the outermost columns keep that
    /// along the column.
    void ChooseGreens(int y)
    {
        const int columns = m_strip.columns;
        Way* ways = m_ways[y];
        if (IsBorder(y))
            std::fill_n(ways, columns, Level);
        else if (IsBesideBorder(y))
            ChooseWays<true>(y, ways);
        else
            ChooseWays<false>(y, ways);
        ways[0] = ways[columns - 1] = Upright;

        const Sample* row = m_mosaic.Row(y) + m_strip.x;
        const Value *level = m_levelGreen[y], *upright = m_uprightGreen[y];
        Value *green = m_green[y], *difference = m_difference[y];
#pragma omp simd
        for (int x = 0; x < columns; ++x) {
            const Value mean = Half(level[x] + upright[x]);
            green[x] = ways[x] == Level ? level[x] : ways[x] == Upright ? upright[x] : mean;
        }
        if (IsBesideBorder(y))
            for (int x : {1, columns - 2})
                green[x] = level[x];
#pragma omp simd
        for (int x = 0; x < columns; ++x)
            difference[x] = 16 * row[x] - green[x];
        difference[-1] = difference[1];
        difference[columns] = difference[columns - 2];
    }

    /// Sums of 16 bits may wrap around, and then a very hard edge looks like none. Pictures have always been made that way.
    template <bool besideBorder>
    void ChooseWays(int y, Way* ways)
    {
        using Sum = std::conditional_t<besideBorder, std::int32_t, Gradient>;
        const int columns = m_strip.columns;
        const auto level = [&](int dy) { return m_levelGradient[Opposite(y + dy)]; };
        const auto upright = [&](int dy) { return m_uprightGradient[Opposite(y + dy)]; };
        const Gradient *level0 = level(-2), *level1 = level(-1), *level2 = level(0), *level3 = level(1), *level4 = level(2);
        const Gradient *upright0 = upright(-2), *upright1 = upright(-1), *upright2 = upright(0);
        Sum levels[pieceWidth], uprights[pieceWidth];
#pragma omp simd
        for (int x = 0; x < columns; ++x) {
            levels[x] = Sum(3 * (level2[x - 2] + level2[x]) + level1[x - 1] + level3[x - 1] + level0[x - 2] + level0[x] +
                            level4[x - 2] + level4[x]);
            uprights[x] = Sum(3 * (upright0[x] + upright2[x]) + upright1[x - 1] + upright1[x + 1] + upright0[x - 2] +
                              upright0[x + 2] + upright2[x - 2] + upright2[x + 2]);
        }

        const auto smaller = [&](int x) { return levels[x] < uprights[x] ? Level : Upright; };
        if (besideBorder) {
            for (int x = 2; x < columns - 2; ++x)
                ways[x] = smaller(x);
            ways[1] = ways[columns - 2] = Both;
        } else {
#pragma omp simd
            for (int x = 0; x < columns; ++x)
                ways[x] = IsBelowHalf(levels[x], uprights[x]) ? Level : IsBelowHalf(uprights[x], levels[x]) ? Upright : Both;
            for (int x : {1, columns - 2})
                ways[x] = smaller(x);
        }
    }

    /// Green samples get the differences of both other colours from those beside, above and below them.
    void FollowGreens(int y)
    {
        const int columns = m_strip.columns;
        const Value* row = m_difference[y];
        const Value* above = m_difference[Reflect<Mirror::InnerNeighbours>(y - 1, m_mosaic.height)];
        const Value* below = m_difference[Reflect<Mirror::InnerNeighbours>(y + 1, m_mosaic.height)];
        Value *own = m_own[y], *other = m_other[y];
#pragma omp simd
        for (int x = 0; x < columns; ++x) {
            own[x] = Half(row[x - 1] + row[x + 1]);
            other[x] = Half(above[x] + below[x]);
        }
        // At the borders a single one counts: that in the same 2x2 cell.
        if (IsBorder(y))
            for (int x = 0; x < columns; ++x)
                own[x] = row[x ^ 1];
        for (int x : {0, columns - 1})
            other[x] = m_difference[y ^ 1][x];
    }

    /// The third colour of a red or blue sample follows the row's own colour along the chosen way, at the borders green.
    void FindThirdColour(int y, Value* third)
    {
        const int columns = m_strip.columns;
        const Sample* row = m_mosaic.Row(y) + m_strip.x;
        const Way* ways = m_ways[y];
        const Value *green = m_green[y], *own = m_own[y], *other = m_other[y];
        if (IsBorder(y)) {
            const Value* inner = m_own[y == 0 ? 1 : y - 1];
            for (int x = 0; x < columns; ++x)
                third[x] = green[x] + inner[x];
        } else {
            const Value *ownAbove = m_own[y - 1], *otherAbove = m_other[y - 1];
            const Value *ownBelow = m_own[y + 1], *otherBelow = m_other[y + 1];
#pragma omp simd
            for (int x = 0; x < columns; ++x) {
                const Value level = other[x - 1] - own[x - 1] + other[x + 1] - own[x + 1];
                const Value upright = ownAbove[x] - otherAbove[x] + ownBelow[x] - otherBelow[x];
                third[x] = 16 * row[x] + (ways[x] == Level     ? Half(level)
                                          : ways[x] == Upright ? Half(upright)
                                                               : Quarter(level + upright));
            }
        }
        third[0] = green[0] + other[1];
        third[columns - 1] = green[columns - 1] + other[columns - 2];
    }

    void Finish(int y)
    {
        const auto near = Near(y);
        const int columns = near.Columns();
        const Sample *row = near[0], *sites = near.ColourSites();
        const Value *green = m_green[y], *own = m_own[y], *other = m_other[y];
        Value third[pieceWidth];
        FindThirdColour(y, third);
        std::fill(third + m_strip.columns, third + columns, Value{}); // the last vector is a whole one

        const auto limit = [](int value) { return Limit<Sample>(Value(value), 4); };
        Colours<Sample> colours;
#pragma omp simd
        for (int x = 0; x < columns; ++x) {
            colours.own[x] = Choose(sites[x], row[x], limit(16 * row[x] + own[x]));
            colours.green[x] = limit(green[x]);
            colours.other[x] = Choose(sites[x], limit(third[x]), limit(16 * row[x] + other[x]));
        }
        m_pixels.Write(y, m_strip.x + m_strip.first, m_strip.end - m_strip.first, colours, m_mosaic.IsRedRow(y), m_strip.first);
    }

    const Mosaic<Sample>& m_mosaic;
    const Pixels<Sample>& m_pixels;
    Strip m_strip{};
    LatestRows<Value> m_levelGreen, m_uprightGreen, m_green;
    LatestRows<Gradient> m_levelBend, m_uprightBend, m_levelGradient, m_uprightGradient;
    LatestRows<Way> m_ways;
    LatestRows<Value> m_difference;   ///< red or blue less green, at the samples of these colours
    LatestRows<Value> m_own, m_other; ///< the same at green samples, for the row's colour and for that of the rows beside
};

template <class Sample>
void Rows(const Conversion<Sample>& conversion, int first, int end)
{
    Filter<Sample> filter(conversion);
    ForEachStrip(conversion.mosaic.width, reach, [&](const Strip& strip) { filter.Paint(strip, first, end); });
}

} // namespace

template <class Sample>
void DirectionalFilter(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<Rows<Sample>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> DirectionalFilter<std::uint8_t>;
template Algorithm<std::uint16_t> DirectionalFilter<std::uint16_t>;

} // namespace Vexmora::Kernels

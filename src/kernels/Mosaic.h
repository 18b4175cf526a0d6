#pragma once
// How the demosaic algorithms see the image: a piece of one row at a time, with its neighbours.

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>
#include <type_traits>

namespace Vexmora::Kernels {

/// A Bayer mosaic in packed rows.
template <class Sample>
struct Mosaic
{
    const Sample* samples;
    int height;
    int width;
    int tile; ///< two bits: parity of the rows and parity of the columns that hold red

    const Sample* Row(int y) const { return samples + std::size_t(y) * width; }
    bool IsRedRow(int y) const { return (y & 1) == tile >> 1; }
    /// Parity of the columns where row y holds red or blue. Green lies between them.
    int ColourParity(int y) const { return (tile ^ (tile >> 1) ^ y) & 1; }
};

/// Rows are worked in pieces that stay in the first-level cache, and pieces in steps that every vector divides.
constexpr int pieceWidth = 512;
constexpr int vectorStep = 64;

/// What the image continues with beyond its last row and column. Beyond the first ones it is always InnerNeighbours.
enum class Mirror {
    InnerNeighbours, ///< …, n-2, n-1, n-2, …: each sample keeps the colour that belongs there
    EdgeRepeated     ///< …, n-2, n-1, n-1, n-2, …: a sample of another colour steps in
};

/// Maps a row or column index that lies up to `count` beyond the borders to the index within the image that stands for it.
template <Mirror mirror>
int Reflect(int i, int count)
{
    const int last = count - 1;
    const int firstBeyond = mirror == Mirror::EdgeRepeated ? last : last - 1;
    return i < 0 ? -i : i > last ? firstBeyond - (i - count) : i;
}

/// A piece of one row, which begins at an even column, and its neighbours, as many on each side as `margin` says, also beyond the
/// borders of the image. Loops run over `Columns()`, which may be more than the image has: what they read there is harmless and
/// means nothing.
template <class Sample, int margin, Mirror mirror = Mirror::InnerNeighbours>
class Window
{
public:
    Window(const Mosaic<Sample>& mosaic, int y, int x, int count)
        : m_mosaic(mosaic)
        , m_y(y)
        , m_x(x)
        , m_columns((count + vectorStep - 1) / vectorStep * vectorStep)
    {
        const bool inside = x >= margin && x + m_columns + margin <= mosaic.width;
        for (int dy = -margin; dy <= margin; ++dy) {
            const Sample* row = mosaic.Row(Reflect<mirror>(y + dy, mosaic.height));
            m_rows[dy + margin] = inside ? row + x : Extend(row, m_copies[dy + margin].data() + margin);
        }
    }

    /// The row `dy` below this one, from the first column on.
    const Sample* operator[](int dy) const { return m_rows[dy + margin]; }
    int Columns() const { return m_columns / vectorStep * vectorStep; } // shows the compiler that it is whole vectors

    /// All bits set where the row holds red or blue, none where it holds green.
    const Sample* ColourSites() const { return alternating.data() + ColourParity(); }
    int ColourParity() const { return m_mosaic.ColourParity(m_y); }

    int Y() const { return m_y; }
    int X() const { return m_x; }
    const Mosaic<Sample>& Image() const { return m_mosaic; }

private:
    static constexpr auto alternating = [] {
        std::array<Sample, pieceWidth + 1> sites{};
        for (int x = 0; x <= pieceWidth; x += 2)
            sites[x] = std::numeric_limits<Sample>::max();
        return sites;
    }();

    const Sample* Extend(const Sample* row, Sample* copy) const
    {
        const int width = m_mosaic.width;
        const int first = std::max(m_x - margin, 0);
        const int end = std::min(m_x + m_columns + margin, width);
        std::copy(row + first, row + end, copy + first - m_x);
        for (int x = m_x - margin; x < 0; ++x)
            copy[x - m_x] = row[Reflect<mirror>(x, width)];
        const int beyond = std::min(width + margin, m_x + m_columns + margin);
        for (int x = end; x < beyond; ++x)
            copy[x - m_x] = row[Reflect<mirror>(x, width)];
        std::fill(copy + beyond - m_x, copy + m_columns + margin, Sample{});
        return copy;
    }

    const Mosaic<Sample>& m_mosaic;
    int m_y;
    int m_x;
    int m_columns;
    std::array<const Sample*, 2 * margin + 1> m_rows;
    std::array<std::array<Sample, pieceWidth + 2 * margin>, 2 * margin + 1> m_copies;
};

/// The colours found for a piece of a row: that of the row's own red or blue samples, green, and that of the rows beside it.
template <class Sample>
struct Colours
{
    alignas(64) Sample own[pieceWidth];
    alignas(64) Sample green[pieceWidth];
    alignas(64) Sample other[pieceWidth];
};

/// Two neighbouring samples in one word: a single load or store, and vectors needn't be shuffled to take them apart.
template <class Sample>
struct Pair
{
    using Word = std::conditional_t<sizeof(Sample) == 1, std::uint16_t, std::uint32_t>;
    static constexpr int bits = 8 * sizeof(Sample);
    static_assert(std::endian::native == std::endian::little);

    static Word Load(const Sample* samples, int which)
    {
        Word both;
        std::memcpy(&both, samples, sizeof both);
        return which == 0 ? both & std::numeric_limits<Sample>::max() : both >> bits;
    }

    static void Store(Word first, Word second, Sample* samples)
    {
        const Word both = Word(first | second << bits);
        std::memcpy(samples, &both, sizeof both);
    }
};

/// Selects one of two values without a branch, so that loops can be vectorised: `sites` has all bits set or none.
template <class Sample>
Sample Choose(Sample sites, Sample yes, Sample no)
{
    return no ^ ((yes ^ no) & sites);
}

/// A value without its last `fraction` bits, rounded down and limited to what a sample can hold.
template <class Sample, class Value>
Sample Limit(Value value, int fraction)
{
    const Value most = Value(((Value(std::numeric_limits<Sample>::max()) + 1) << fraction) - 1);
    return Sample(std::clamp<Value>(value, 0, most) >> fraction); // in this order the vectors needn't be widened
}

/// The mean of two samples, rounded down, without more bits than a sample has.
template <class Sample>
Sample Mean(Sample a, Sample b)
{
    return Sample((a + b + 1) / 2) - Sample((a ^ b) & 1);
}

} // namespace Vexmora::Kernels

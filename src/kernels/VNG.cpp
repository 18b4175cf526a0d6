#include <kernels/Algorithms.h>
#include <kernels/Cells.h>
#include <kernels/Processor.h>

#include <cmath>

namespace Vexmora::Kernels {

namespace {

constexpr int margin = 2;
constexpr int frame = 4;

/// The types that hold a sum of samples, and such a sum times a weight.
template <class Sample>
struct Arithmetic;

template <>
struct Arithmetic<std::uint8_t>
{
    using Sum = std::int16_t;
    using Product = std::int32_t;

    static Product Half(Product n) { return n >> 1; }
    static Product Quarter(Product n) { return n >> 2; }

    /// Rounded towards zero. Single precision finds the 8 bits of the quotient or, because of what is added, one too many.
    static Product Quotient(Product dividend, Product divisor)
    {
        const Product size = std::abs(dividend);
        const Product estimate = Product(float(size) / float(divisor) + 0.001F);
        const Product quotient = estimate * divisor > size ? estimate - 1 : estimate;
        return dividend < 0 ? -quotient : quotient;
    }
};

/// Products of 16-bit samples have 45 bits: whole numbers that double precision holds and divides exactly.
template <>
struct Arithmetic<std::uint16_t>
{
    using Sum = std::int32_t;
    using Product = double;

    static Product Half(Product n) { return std::floor(n * 0.5); }
    static Product Quarter(Product n) { return std::floor(n * 0.25); }
    static Product Quotient(Product dividend, Product divisor) { return std::trunc(dividend / divisor); }
};

/// The samples around a piece, with the even and the odd columns apart: so the sites of one kind, green or coloured, lie side by
/// side, as vectors want them.
template <class Sample>
class Neighbourhood
{
public:
    using Sum = typename Arithmetic<Sample>::Sum;

    explicit Neighbourhood(const Window<Sample, margin>& near)
    {
        const int pairs = near.Columns() / 2 + margin;
        for (int dy = -margin; dy <= margin; ++dy) {
            const Sample* row = near[dy] - margin;
            Sum* even = m_rows[dy + margin][0];
            Sum* odd = m_rows[dy + margin][1];
#pragma omp simd
            for (int i = 0; i < pairs; ++i) {
                even[i] = row[2 * i];
                odd[i] = row[2 * i + 1];
            }
        }
    }

    /// The i-th sample in the even (0) or odd (1) columns.
    Sum At(int dy, int parity, int i) const { return m_rows[dy + margin][parity][i + margin / 2]; }

private:
    Sum m_rows[2 * margin + 1][2][pieceWidth / 2 + margin];
};

/// One site, and what lies around it.
template <class Sample>
struct Site
{
    using Sum = typename Arithmetic<Sample>::Sum;
    const Neighbourhood<Sample>& neighbourhood;
    int parity;
    int index;

    Sum operator()(int dy, int dx) const
    {
        const int column = parity + dx; // counted from the even column of this pair
        return neighbourhood.At(dy, column & 1, index + (column >> 1));
    }

    Sum Change(int dy1, int dx1, int dy2, int dx2) const
    {
        const Sum difference = (*this)(dy1, dx1) - (*this)(dy2, dx2);
        return std::abs(difference);
    }
};

/// How much the picture changes towards each side and corner.
template <class Sample>
struct Gradients
{
    using Sum = typename Arithmetic<Sample>::Sum;
    using Product = typename Arithmetic<Sample>::Product;
    static constexpr Product straight = 128, slanted = 181; // the way to a corner is longer by the root of two

    Sum north, south, east, west, northEast, southWest, southEast, northWest;

    template <class Pick>
    Product Extreme(Pick pick) const
    {
        return pick(straight * pick(pick(north, south), pick(east, west)),
                    slanted * pick(pick(northEast, southWest), pick(southEast, northWest)));
    }
};

template <bool isGreen, class Sample>
Gradients<Sample> MeasureGradients(const Site<Sample>& at)
{
    using Sum = typename Site<Sample>::Sum;
    const auto upright = [&](int dy) {
        const auto change = [&](int dx) { return at.Change(dy - 1, dx, dy + 1, dx); };
        return Sum(change(-1) + 2 * change(0) + change(1));
    };
    const auto level = [&](int dx) {
        const auto change = [&](int dy) { return at.Change(dy, dx - 1, dy, dx + 1); };
        return Sum(change(-1) + 2 * change(0) + change(1));
    };
    const auto rising = [&](int dy, int dx) { return at.Change(dy - 1, dx + 1, dy + 1, dx - 1); };
    const auto falling = [&](int dy, int dx) { return at.Change(dy - 1, dx - 1, dy + 1, dx + 1); };

    Gradients<Sample> to;
    to.north = upright(-1) + upright(0);
    to.south = upright(0) + upright(1);
    to.west = level(-1) + level(0);
    to.east = level(0) + level(1);
    if (isGreen) {
        to.northEast = rising(-1, 0) + rising(-1, 1) + rising(0, 0) + rising(0, 1);
        to.southWest = rising(0, -1) + rising(0, 0) + rising(1, -1) + rising(1, 0);
        to.southEast = falling(0, 0) + falling(0, 1) + falling(1, 0) + falling(1, 1);
        to.northWest = falling(-1, -1) + falling(-1, 0) + falling(0, -1) + falling(0, 0);
    } else { // The two diagonals use different samples; changing that would change the pictures.
        const Sum rise = rising(0, 0) + at.Change(-1, 0, 0, -1) + at.Change(0, 1, 1, 0);
        const Sum fall = falling(0, 0) + at.Change(0, -1, 0, 1);
        to.northEast = rise + rising(-1, 1) + at.Change(-2, 1, 1, 0) + at.Change(-1, 2, 0, 1);
        to.southWest = rise + rising(1, -1) + at.Change(2, -1, -1, 0) + at.Change(1, -2, 0, -1);
        to.southEast = fall + falling(1, 1) + at.Change(0, 1, -1, 0) + at.Change(2, 1, 1, 0) + at.Change(1, 2, 0, 1);
        to.northWest = fall + falling(-1, -1) + at.Change(0, -1, 1, 0) + at.Change(-2, -1, -1, 0) + at.Change(-1, -2, 0, -1);
    }
    return to;
}

/// The weighted sums over all directions, for the site's own colour and for the missing ones.
template <class Sample, bool isGreen>
class Votes
{
public:
    using Sum = typename Arithmetic<Sample>::Sum;
    using Product = typename Arithmetic<Sample>::Product;

    /// Adds the samples towards a side; (dy, dx) is one step in that direction.
    void Straight(const Site<Sample>& at, int dy, int dx, Product weight)
    {
        m_weights += weight;
        m_own += MeanOfTwo(at(0, 0) + at(2 * dy, 2 * dx), weight);
        const Product next = at(dy, dx) * weight;
        if (isGreen) {
            const Sum abreast = at(dx, dy) + at(-dx, -dy);
            const Product beyond = MeanOfFour(abreast + at(2 * dy + dx, 2 * dx + dy) + at(2 * dy - dx, 2 * dx - dy), weight);
            m_beside += dy == 0 ? next : beyond;
            m_other += dy == 0 ? beyond : next;
        } else {
            m_beside += next;
            m_other += MeanOfTwo(at(dy - dx, dx - dy) + at(dy + dx, dx + dy), weight);
        }
    }

    /// Adds the samples towards a corner.
    void Slanted(const Site<Sample>& at, int dy, int dx, Product weight)
    {
        m_weights += weight;
        const Sum sides = at(0, dx) + at(2 * dy, dx), ends = at(dy, 0) + at(dy, 2 * dx);
        const Product next = at(dy, dx) * weight;
        if (isGreen) {
            m_own += next;
            m_beside += MeanOfTwo(sides, weight);
            m_other += MeanOfTwo(ends, weight);
        } else {
            m_own += MeanOfTwo(at(0, 0) + at(2 * dy, 2 * dx), weight);
            m_beside += MeanOfFour(sides + ends, weight);
            m_other += next;
        }
    }

    /// The colour that the neighbours to the left and right have.
    Sum Beside(Sum own) const { return Estimate(own, m_beside); }
    /// The third colour.
    Sum Other(Sum own) const { return Estimate(own, m_other); }

private:
    static Product MeanOfTwo(Sum sum, Product weight) { return Arithmetic<Sample>::Half(sum * weight); }
    static Product MeanOfFour(Sum sum, Product weight) { return Arithmetic<Sample>::Quarter(sum * weight); }

    Sum Estimate(Sum own, Product sum) const
    {
        const Product estimate = own + Arithmetic<Sample>::Quotient(sum - m_own, m_weights);
        return Sum(std::min<Product>(std::max<Product>(estimate, 0), std::numeric_limits<Sample>::max()));
    }

    Product m_weights = 0;
    Product m_own = 0;
    Product m_beside = 0;
    Product m_other = 0;
};

template <class Sample>
struct Estimates
{
    typename Arithmetic<Sample>::Sum beside[pieceWidth / 2], other[pieceWidth / 2];
};

/// A direction counts the more the further its gradient lies below a threshold between the smallest and the largest.
template <class Sample, bool isGreen>
void Estimate(const Neighbourhood<Sample>& neighbourhood, int parity, int sites, Estimates<Sample>& __restrict estimates)
{
    using Product = typename Arithmetic<Sample>::Product;
    for (int i = 0; i < sites; ++i) {
        const Site<Sample> at{neighbourhood, parity, i};
        const Gradients<Sample> to = MeasureGradients<isGreen>(at);
        const Product smallest = to.Extreme([](auto a, auto b) { return std::min(a, b); });
        const Product largest = to.Extreme([](auto a, auto b) { return std::max(a, b); });
        const Product threshold = Arithmetic<Sample>::Half(largest + 2 * smallest);
        const Product flat = threshold == 0; // then one neighbour is as good as all
        const auto straight = [&](Product gradient) { return std::max<Product>(threshold - to.straight * gradient, 0); };
        const auto slanted = [&](Product gradient) { return std::max<Product>(threshold - to.slanted * gradient, 0); };

        Votes<Sample, isGreen> votes;
        votes.Straight(at, -1, 0, straight(to.north));
        votes.Straight(at, 1, 0, straight(to.south));
        votes.Straight(at, 0, 1, straight(to.east));
        votes.Straight(at, 0, -1, straight(to.west) + flat);
        votes.Slanted(at, -1, 1, slanted(to.northEast));
        votes.Slanted(at, 1, -1, slanted(to.southWest));
        votes.Slanted(at, 1, 1, slanted(to.southEast));
        votes.Slanted(at, -1, -1, slanted(to.northWest));
        estimates.beside[i] = votes.Beside(at(0, 0));
        estimates.other[i] = votes.Other(at(0, 0));
    }
}

template <class Sample>
void FollowGradients(const Window<Sample, margin>& near, Colours<Sample>& colours)
{
    const Neighbourhood<Sample> neighbourhood(near);
    const int sites = near.Columns() / 2;
    const int parity = near.ColourParity();
    Estimates<Sample> estimates[2];
    Estimate<Sample, false>(neighbourhood, parity, sites, estimates[parity]);
    Estimate<Sample, true>(neighbourhood, 1 - parity, sites, estimates[1 - parity]);

    const Estimates<Sample>&even = estimates[0], &odd = estimates[1];
    Sample beside[pieceWidth];
#pragma omp simd
    for (int i = 0; i < sites; ++i) {
        beside[2 * i] = Sample(even.beside[i]);
        beside[2 * i + 1] = Sample(odd.beside[i]);
        colours.other[2 * i] = Sample(even.other[i]);
        colours.other[2 * i + 1] = Sample(odd.other[i]);
    }
    const Sample* row = near[0];
    const Sample* colourSites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        colours.own[x] = Choose(colourSites[x], row[x], beside[x]);
        colours.green[x] = Choose(colourSites[x], beside[x], row[x]);
    }
}

} // namespace

template <class Sample>
void VNG(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<PaintFramedRows<Sample, margin, FollowGradients<Sample>, frame>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> VNG<std::uint8_t>;
template Algorithm<std::uint16_t> VNG<std::uint16_t>;

} // namespace Vexmora::Kernels

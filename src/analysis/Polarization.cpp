/*
 * Computes pictures from the 8-bit samples behind four polarisers. A Quadrants value, built by
 * InCells or InQuarters, says where these lie. The Find functions give Evaluate a formula for one
 * Cell; it picks the loop for the layout's step, and ShareRows hands that loop bands of rows.
 * SplitPolarQuadrants and Extract go through CopyQuadrant, which uses the same loop as a plain
 * copy. The only lasting state is the angle table, built at the first call of FindAngle and just
 * read afterwards.
 */
#include <analysis/Polarization.h>

#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Vexmora::Polarization {

namespace {

/// The samples behind the four polarisers of one place.
struct Cell
{
    // The order is that of Quadrants::starts, since EvaluateRows fills a cell by position.
    uint8_t i0, i45, i90, i135;

    int S0() const { return i0 + i90; }
    int S1() const { return i0 - i90; }
    int S2() const { return i45 - i135; }
};

template <size_t step, class Sample, class Formula>
void EvaluateRows(Quadrants quadrants, SampleSpan<Sample> result, size_t resultRowStep, Formula formula)
{
    const auto [at0, at45, at90, at135] = quadrants.starts;
    for (size_t y = 0; y < quadrants.rows; ++y) {
        const uint8_t* from = quadrants.pixels + y * quadrants.rowStep;
        const SampleSpan<Sample> to = result.Part(y * resultRowStep, quadrants.rowLength);
        for (size_t x = 0; x < to.Size(); ++x)
            to.Set(x, Sample(formula(
                          Cell{from[at0 + x * step], from[at45 + x * step], from[at90 + x * step], from[at135 + x * step]})));
    }
}

/// Calls `evaluate(quadrants, result)` for bands of rows.
template <class Sample, class Evaluate>
void ShareRows(const Quadrants& quadrants, SampleSpan<Sample> result, size_t resultRowStep, const Evaluate& evaluate)
{
    Kernels::ShareRows(int(quadrants.rows), [&](int first, int end) {
        Quadrants band = quadrants;
        // The starts count from `pixels`, so moving this one pointer takes all four quadrants to
        // the band's first row.
        band.pixels += size_t(first) * quadrants.rowStep;
        band.rows = size_t(end - first);
        const size_t start = size_t(first) * resultRowStep;
        evaluate(band, result.Part(start, result.Size() - start));
    });
}

// The step is a template argument, so that the compiler knows the distance between samples: 1 in
// quarters, 2 in cells.
template <class Sample, class Formula>
void Evaluate(const Quadrants& quadrants, SampleSpan<Sample> result, Formula formula)
{
    const auto evaluate = quadrants.step == 1 ? Kernels::ForThisProcessor<EvaluateRows<1, Sample, Formula>>()
                                              : Kernels::ForThisProcessor<EvaluateRows<2, Sample, Formula>>();
    ShareRows(quadrants, result, quadrants.rowLength,
              [&](const Quadrants& band, SampleSpan<Sample> to) { evaluate(band, to, quadrants.rowLength, formula); });
}

void CopyQuadrant(Quadrants quadrants, size_t quadrant, SampleSpan<uint8_t> result, size_t resultRowStep)
{
    constexpr auto first = [](Cell cell) { return cell.i0; };
    // With all four starts alike, i0 of a cell is the sample of the wanted quadrant. The loop
    // below has a step of 2, so the quadrants must lie in cells.
    quadrants.starts.fill(quadrants.starts[quadrant]);
    ShareRows(quadrants, result, resultRowStep, [&](const Quadrants& band, SampleSpan<uint8_t> to) {
        Kernels::ForThisProcessor<EvaluateRows<2, uint8_t, decltype(first)>>()(band, to, resultRowStep, first);
    });
}

/// The angle for every S1 and S2 that samples of 8 bits can give: an arc tangent takes many times as long as looking it up.
class AngleTable
{
public:
    AngleTable()
    {
        // Half the arc tangent lies between -π/2 and π/2; adding π where S2 is negative brings it
        // into the range from 0 up to π. For S1 = 0 and S2 = -255, -π/4 becomes 3π/4.
        for (int s2 = -255; s2 <= 255; ++s2)
            for (int s1 = -255; s1 <= 255; ++s1)
                m_angles[Index(s1, s2)] = 0.5F * std::atan2(float(s2), float(s1)) + (s2 < 0 ? std::numbers::pi_v<float> : 0);
    }

    float operator()(Cell cell) const { return m_angles[Index(cell.S1(), cell.S2())]; }

private:
    // Both differences run from -255 to 255, which makes 511 values: the lowest pair gives 0, the
    // highest 261120, the last element.
    static int Index(int s1, int s2) { return (s2 + 255) * 511 + s1 + 255; }

    float m_angles[511 * 511];
};

} // namespace

Quadrants Quadrants::InCells(const uint8_t* pixels, size_t width, size_t height)
{
    // A cell has i90 and i45 in its upper row, i135 and i0 in its lower one: for a width of 4 the
    // starts are 5, 1, 0 and 4. Halving leaves out an odd last column or row.
    return {pixels, {width + 1, 1, 0, width}, 2, 2 * width, width / 2, height / 2};
}

Quadrants Quadrants::InQuarters(const uint8_t* pixels, size_t width, size_t height, size_t channels)
{
    const size_t right = width / 2 * channels, bottom = height / 2 * width * channels;
    return {pixels, {bottom + right, right, 0, bottom}, 1, width * channels, right, height / 2};
}

void SplitPolarQuadrants(const Quadrants& quadrants, uint8_t* picture, size_t width, size_t height)
{
    const size_t size = width * height;
    // The copies below reach only whole cells, so an odd edge would keep what the buffer held
    // before.
    if (width % 2 != 0 || height % 2 != 0)
        std::fill_n(picture, size, 0);
    const std::array<size_t, 4> corners = Quadrants::InQuarters(picture, width, height, 1).starts;
    for (size_t quadrant = 0; quadrant < corners.size(); ++quadrant)
        CopyQuadrant(quadrants, quadrant, {picture + corners[quadrant], size - corners[quadrant]}, width);
}

void FindAngle(const Quadrants& quadrants, SampleSpan<float> result)
{
    static const AngleTable angles;
    Evaluate(quadrants, result, [table = &angles](Cell cell) { return (*table)(cell); });
}

void FindDegree(const Quadrants& quadrants, SampleSpan<float> result)
{
    Evaluate(quadrants, result, [](Cell cell) {
        // Where S0 is 0, S1 is too: dividing by 1 instead gives a degree of 1 if there is any S2, and else 0.
        const float s0 = float(std::max(cell.S0(), 1)), s1 = float(cell.S1()), s2 = float(cell.S2());
        // The root can exceed S0: i0 = i90 = 100, i45 = 255 and i135 = 0 give 255 / 200, which is
        // cut to 1.
        return std::min(std::sqrt(s2 * s2 + s1 * s1) / s0, 1.F);
    });
}

void FindStokesS0(const Quadrants& quadrants, SampleSpan<int16_t> result)
{
    Evaluate(quadrants, result, [](Cell cell) { return cell.S0(); });
}

void FindStokesS1(const Quadrants& quadrants, SampleSpan<int16_t> result)
{
    Evaluate(quadrants, result, [](Cell cell) { return cell.S1(); });
}

void FindStokesS2(const Quadrants& quadrants, SampleSpan<int16_t> result)
{
    Evaluate(quadrants, result, [](Cell cell) { return cell.S2(); });
}

void FindDarkest(const Quadrants& quadrants, SampleSpan<uint8_t> result)
{
    Evaluate(quadrants, result, [](Cell cell) { return std::min(std::min(cell.i0, cell.i45), std::min(cell.i90, cell.i135)); });
}

void Extract(const Quadrants& quadrants, size_t quadrant, SampleSpan<uint8_t> result)
{
    CopyQuadrant(quadrants, quadrant, result, quadrants.rowLength);
}

} // namespace Vexmora::Polarization

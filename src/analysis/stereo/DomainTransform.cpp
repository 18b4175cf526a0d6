// A pass along a line pulls every value towards the one before it, first forwards and then backwards. How much depends on the
// step in the guide's grey between the two: hardly at all across an edge.

#include <analysis/stereo/Filters.h>

#include <analysis/stereo/FloatDisparities.h>
#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <array>
#include <numbers>

namespace Vexmora::Stereo {

namespace {

/// The neighbour's share in a value, by their difference in grey.
using Shares = std::array<float, 256>;

/// Every iteration reaches half as far as the one before; together they reach as far as the spatial sigma says.
Shares ComputeShares(Sigmas sigmas, int iteration, int iterations)
{
    // Beyond this count a float shows no difference in the quotient, while its two terms would overflow.
    const int counted = std::min(iterations, 32);
    const float halved = std::ldexp(1.0F, counted - 1 - iteration);
    const float twoToTheAll = std::ldexp(1.0F, counted);
    const float sigma = std::numbers::sqrt3_v<float> * sigmas.spatial * halved / std::sqrt(twoToTheAll * twoToTheAll - 1);
    Shares shares;
    for (size_t difference = 0; difference < shares.size(); ++difference) {
        const float distance = 1 + sigmas.spatial / sigmas.range * float(difference);
        const float exponent = std::clamp(-(std::numbers::sqrt2_v<float> * distance / sigma), -50.0F, 50.0F);
        shares[difference] = float(std::exp(double(exponent))); // the last bit of expf depends on the processor
    }
    return shares;
}

struct Pass
{
    const FloatDisparities& values;
    Plane<const uint8_t> guide;
    const Shares& shares;

    float Pull(float value, int grey, float neighbour, int neighboursGrey) const
    {
        const float share = shares[size_t(std::abs(grey - neighboursGrey))];
        return share * neighbour + (1 - share) * value;
    }
};

/// Each value waits for the one before it, so the processor is given several rows to work on meanwhile.
template <int count>
void SmoothRowsTogether(const Pass pass, int firstRow)
{
    const ptrdiff_t width = pass.guide.width;
    const auto greyStride = ptrdiff_t(pass.guide.stride);
    const auto sweep = [&](int start, int step) {
        float* values = pass.values.Row(firstRow) + start;
        const uint8_t* greys = pass.guide.Address(start, firstRow);
        float previous[count];
        for (int row = 0; row < count; ++row)
            previous[row] = values[row * width];
        for (ptrdiff_t done = 1; done < width; ++done) {
            values += step;
            greys += step;
            for (int row = 0; row < count; ++row) {
                const uint8_t* const grey = greys + row * greyStride;
                previous[row] = values[row * width] = pass.Pull(values[row * width], *grey, previous[row], grey[-step]);
            }
        }
    };
    sweep(0, 1);
    sweep(pass.guide.width - 1, -1);
}

void SmoothRows(const Pass& pass, int first, int end)
{
    constexpr int together = 4;
    for (; end - first >= together; first += together)
        SmoothRowsTogether<together>(pass, first);
    for (; first < end; ++first)
        SmoothRowsTogether<1>(pass, first);
}

void SmoothColumns(const Pass pass, int first, int end)
{
    const auto pullRow = [&](int y, int neighbour) {
        float* const values = pass.values.Row(y);
        const float* const neighbours = pass.values.Row(neighbour);
#pragma omp simd
        for (int x = first; x < end; ++x)
            values[x] = pass.Pull(values[x], pass.guide.At(x, y), neighbours[x], pass.guide.At(x, neighbour));
    };
    for (int y = 1; y < pass.guide.height; ++y)
        pullRow(y, y - 1);
    for (int y = pass.guide.height - 2; y >= 0; --y)
        pullRow(y, y + 1);
}

void WriteBack(const FloatDisparities& values, Plane<uint16_t> disparity, int first, int end)
{
    for (int y = first; y < end; ++y) {
        const float* const row = values.Row(y);
        for (int x = 0; x < disparity.width; ++x)
            disparity.Set(x, y, FloatDisparities::ToRaw(row[x]));
    }
}

} // namespace

void SmoothByDomainTransform(Plane<uint16_t> disparity, Plane<const uint8_t> guide, Sigmas sigmas, int iterations)
{
    const FloatDisparities values(disparity);
    const auto smoothColumns = Kernels::ForThisProcessor<SmoothColumns>();
    for (int iteration = 0; iteration < iterations; ++iteration) {
        const Shares shares = ComputeShares(sigmas, iteration, iterations);
        const Pass pass{values, guide, shares};
        Kernels::ShareRows(guide.height, [&](int first, int end) { SmoothRows(pass, first, end); });
        Kernels::ShareRows(guide.width, [&](int first, int end) { smoothColumns(pass, first, end); });
    }
    const auto writeBack = Kernels::ForThisProcessor<WriteBack>();
    Kernels::ShareRows(disparity.height, [&](int first, int end) { writeBack(values, disparity, first, end); });
}

} // namespace Vexmora::Stereo

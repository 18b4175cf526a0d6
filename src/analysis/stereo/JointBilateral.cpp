#include <analysis/stereo/Filters.h>

#include <analysis/stereo/FloatDisparities.h>
#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <array>
#include <vector>

namespace Vexmora::Stereo {

namespace {

/// 1 at the centre, also for a sigma whose square is too small for a float.
float Gaussian(double squaredDistance, float sigma)
{
    return squaredDistance == 0 ? 1 : float(std::exp(squaredDistance * (-0.5 / double(sigma * sigma))));
}

/// The pixels around a centre and how much each of them counts.
struct Disc
{
    struct Neighbour
    {
        int dx, dy;
        float weight;
    };

    Disc(int radius, Sigmas sigmas)
        : radius(radius)
    {
        for (size_t difference = 0; difference < greyWeights.size(); ++difference)
            greyWeights[difference] = Gaussian(double(difference * difference), sigmas.range);
        for (int dy = -radius; dy <= radius; ++dy)
            for (int dx = -radius; dx <= radius; ++dx)
                if (const double squared = double(dx) * dx + double(dy) * dy; squared <= double(radius) * radius)
                    neighbours.push_back({dx, dy, Gaussian(squared, sigmas.spatial)});
    }

    int radius;
    std::vector<Neighbour> neighbours;  ///< row by row, the centre among them
    std::array<float, 256> greyWeights; ///< by the difference from the centre's grey
};

/// A row is worked in pieces whose sums stay in the first-level cache.
constexpr int pieceWidth = 512;

/// One neighbour after the other is added to all pixels of the piece, which makes vectors without changing any pixel's sum.
void SmoothPiece(const Disc& disc, const FloatDisparities& values, Plane<const uint8_t> guide, int left, int count, int y,
                 Plane<uint16_t> result)
{
    float weights[pieceWidth] = {};
    float sums[pieceWidth] = {};
    const uint8_t* const centres = guide.Address(left, y);
    for (const auto [dx, dy, nearness] : disc.neighbours) {
        const uint8_t* const greys = guide.Address(left + dx, y + dy);
        const float* const neighbours = values.Row(y + dy) + left + dx;
        for (int i = 0; i < count; ++i) {
            const float weight = disc.greyWeights[size_t(std::abs(centres[i] - greys[i]))] * nearness;
            weights[i] += weight;
            sums[i] += weight * neighbours[i];
        }
    }
    for (int i = 0; i < count; ++i)
        result.Set(left + i, y, FloatDisparities::ToRaw(sums[i] / weights[i]));
}

} // namespace

void SmoothBilaterally(Plane<uint16_t> disparity, Plane<const uint8_t> guide, Sigmas sigmas, int kernelSize)
{
    sigmas = {sigmas.spatial > 0 ? sigmas.spatial : 1, sigmas.range > 0 ? sigmas.range : 1};
    const double radius = std::max(kernelSize > 0 ? std::floor(kernelSize / 2.0) : std::round(1.5 * sigmas.spatial), 1.0);
    if (2 * radius + 1 > std::min(disparity.width, disparity.height))
        return;

    const Disc disc(int(radius), sigmas);
    const FloatDisparities values(disparity);
    const int right = disparity.width - disc.radius;
    const auto smoothPiece = Kernels::ForThisProcessor<SmoothPiece>();
    Kernels::ShareRows(disparity.height - 2 * disc.radius, [&](int first, int end) {
        for (int y = disc.radius + first; y < disc.radius + end; ++y)
            for (int left = disc.radius, count = 0; left < right; left += count) {
                count = std::min(right - left, pieceWidth);
                smoothPiece(disc, values, guide, left, count, y, disparity);
            }
    });
}

} // namespace Vexmora::Stereo

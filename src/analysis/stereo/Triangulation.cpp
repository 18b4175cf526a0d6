/*
 * Turns raw disparities into depths in millimetres and finds the nearest and farthest of them. The
 * rows are shared out; for each row one kernel computes depths into an int buffer, and a second
 * stores them and widens the range of its share. The ranges of the shares are merged under a mutex
 * at the end.
 */
#include <analysis/stereo/Triangulation.h>

#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <mutex>
#include <vector>

namespace Vexmora::Stereo {

namespace {

constexpr int sampleValues = 0x10000;
constexpr int noDepth = -1;

void ComputeRow(Plane<const uint16_t> disparity, int y, Triangulation camera, float farthestMetres, int* __restrict depths)
{
    for (int x = 0; x < disparity.width; ++x) {
        const uint16_t raw = disparity.At(x, y);
        const float z = camera.Z(raw);
        const float millimetres = z * 1000;
        // A divisor of zero makes z infinite or NaN, which fails these comparisons, so the
        // conversion to int stays in range. 1.2345 m becomes 1234, while 70 m is too far for a
        // sample.
        const bool fits = camera.IsValid(raw) && z >= 0 && z <= farthestMetres && millimetres < sampleValues;
        depths[x] = fits ? int(millimetres) : noDepth;
    }
}

/// Stores a row and widens the range, whose ends are the wrong way round as long as there was no depth.
void StoreRow(const int* depths, uint16_t fill, Plane<uint16_t> plane, int y, DepthRange& range)
{
    unsigned nearest = range.nearest; // as an unsigned number, noDepth is farther than all
    int farthest = range.farthest;
    for (int x = 0; x < plane.width; ++x) {
        nearest = std::min(nearest, unsigned(depths[x]));
        farthest = std::max(farthest, depths[x]);
    }
    // Without any depth the ends are still 65535 and 0, so the casts lose nothing.
    range = {uint16_t(nearest), uint16_t(farthest)};
    for (int x = 0; x < plane.width; ++x)
        plane.Set(x, y, depths[x] == noDepth ? fill : uint16_t(depths[x]));
}

} // namespace

std::optional<DepthRange> ComputeDepths(Plane<const uint16_t> disparity, const Triangulation& camera, float farthestMetres,
                                        uint16_t fill, Plane<uint16_t> depth)
{
    const auto computeRow = Kernels::ForThisProcessor<ComputeRow>();
    const auto storeRow = Kernels::ForThisProcessor<StoreRow>();
    DepthRange range = {sampleValues - 1, 0};
    std::mutex merging;
    Kernels::ShareRows(depth.height, [&](int first, int end) {
        // A whole row is read into this buffer before any of it is stored, which lets both planes
        // be the same.
        std::vector<int> depths(size_t(depth.width));
        DepthRange found = {sampleValues - 1, 0};
        for (int y = first; y < end; ++y) {
            computeRow(disparity, y, camera, farthestMetres, depths.data());
            storeRow(depths.data(), fill, depth, y, found);
        }
        const std::lock_guard lock(merging);
        range = {std::min(range.nearest, found.nearest), std::max(range.farthest, found.farthest)};
    });
    // A lone depth of 0 gives {0, 0} and counts; the untouched {65535, 0} gives nothing.
    return range.nearest <= range.farthest ? std::optional(range) : std::nullopt;
}

} // namespace Vexmora::Stereo

#include <analysis/stereo/Triangulation.h>

#include <kernels/Processor.h>

#include <algorithm>

namespace Vexmora::Stereo {

namespace {

constexpr int sampleValues = 0x10000;

/// Smallest and largest depth so far. Before the first depth they are the wrong way round.
struct Extremes
{
    int smallest = sampleValues;
    int largest = -1;
};

void ComputeAll(Plane<const uint16_t> disparity, Triangulation camera, float farthestMetres, uint16_t fill, Plane<uint16_t> depth,
                Extremes& found)
{
    auto [smallest, largest] = found;
    for (int y = 0; y < depth.height; ++y) {
        for (int x = 0; x < depth.width; ++x) {
            const uint16_t raw = disparity.At(x, y);
            const float z = camera.Z(raw);
            const bool fits = camera.IsValid(raw) && z >= 0 && z <= farthestMetres && z * 1000 < sampleValues;
            const int millimetres = int(fits ? z * 1000 : -1);
            depth.Set(x, y, millimetres < 0 ? fill : uint16_t(millimetres));
            smallest = std::min(smallest, millimetres < 0 ? sampleValues : millimetres);
            largest = std::max(largest, millimetres);
        }
    }
    found = {smallest, largest};
}

} // namespace

std::optional<DepthRange> ComputeDepths(Plane<const uint16_t> disparity, const Triangulation& camera, float farthestMetres,
                                        uint16_t fill, Plane<uint16_t> depth)
{
    Extremes found;
    Kernels::ForThisProcessor<ComputeAll>()(disparity, camera, farthestMetres, fill, depth, found);
    if (found.smallest > found.largest)
        return std::nullopt;
    return DepthRange{uint16_t(found.smallest), uint16_t(found.largest)};
}

} // namespace Vexmora::Stereo

#pragma once
// What is done to disparity images. The planes of one call have the same width and height.

#include <analysis/stereo/Plane.h>

namespace Vexmora::Stereo {

/// The length of the 3 x 3 Sobel gradient, at most 255. The picture continues with its border pixels.
void ComputeGradient(Plane<const uint8_t> grey, Plane<uint8_t> gradient);

struct HoleSearch
{
    float invalidValue; ///< of holes
    float threshold;    ///< a larger gradient is an edge
    int maximumDistance;
};

/// Gives holes the mean of the nearest values in eight directions, each weighted by its nearness. No search crosses an edge.
void FillHoles(Plane<uint16_t> disparity, Plane<const uint8_t> gradient, const HoleSearch& search);

/// How far smoothing reaches.
struct Sigmas
{
    float spatial; ///< in pixels
    float range;   ///< in grey levels of the guide
};

/// The recursive form of the domain transform (Gastal and Oliveira, 2011).
void SmoothByDomainTransform(Plane<uint16_t> disparity, Plane<const uint8_t> guide, Sigmas sigmas, int iterations);

/// The joint bilateral filter over a disc. Pixels whose disc doesn't fit into the plane stay as they are.
void SmoothBilaterally(Plane<uint16_t> disparity, Plane<const uint8_t> guide, Sigmas sigmas, int kernelSize);

/// Overwrites patches of at most `maximumSize` pixels. Neighbours in a row or column belong to one patch when they differ by at
/// most `maximumDifference` and neither holds `newValue`. When memory runs out, nothing is changed. For 8 and 16 bits.
template <class Sample>
void RemoveSpeckles(Plane<Sample> disparity, int maximumSize, Sample maximumDifference, Sample newValue);

} // namespace Vexmora::Stereo

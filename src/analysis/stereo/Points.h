#pragma once

#include <analysis/stereo/Triangulation.h>
#include <vexmora/PixelFormat.h>

#include <span>
#include <vector>

namespace Vexmora::Stereo {

/// The bits per pixel of a picture that points can take their colours from; nothing for other pixel formats.
std::optional<unsigned> ColourBitsPerPixel(PixelFormatEnums format);

/// The pixels of such a picture, with nothing between its rows.
struct Picture
{
    PixelFormatEnums format;
    std::span<const uint8_t> bytes;
};

/// The points that `selection` asks for, row by row. Its region starts inside the disparities, and not beyond its own end; the
/// picture has their size.
std::vector<Stereo3DPoint> ComputePoints(Plane<const uint16_t> disparity, const Picture& picture, const Triangulation& camera,
                                         const PointCloudParameters& selection);

} // namespace Vexmora::Stereo

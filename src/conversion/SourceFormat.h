#pragma once

#include <kernels/RowKernels.h>
#include <vexmora/Image.h>

namespace Vexmora {

/// What conversions need to know of the pixel formats that come in families.
struct SourceFormat
{
    enum class Kind {
        Other,
        Mono,
        PolarizedMono,
        Plane, ///< one colour of a mosaic, as an image of its own
        Bayer,
        PolarizedBayer,
        Colour,   ///< three words a pixel
        JpegPlane ///< a Plane, compressed
    };

    Kind kind = Kind::Other;
    int depth = 0; ///< significant bits of a sample
    Kernels::Packing packing = Kernels::Packing::Words;
    /// Of a mosaic: the 8-bit format with its tile. Of a compressed plane: the plane.
    PixelFormatEnums plain = UNKNOWN_PIXELFORMAT;

    static SourceFormat Of(PixelFormatEnums format);

    bool IsGrey() const { return kind == Kind::Mono || kind == Kind::PolarizedMono || kind == Kind::Plane; }
    bool IsMosaic() const { return kind == Kind::Bayer || kind == Kind::PolarizedBayer; }
    bool IsPacked() const { return packing != Kernels::Packing::Words; }
    /// False for the "Packed" formats of GigE Vision.
    bool HasPfncLayout() const { return packing != Kernels::Packing::Pairs; }
    Kernels::Samples GetSamples() const { return {depth, packing, kind == Kind::Colour ? 3 : 1}; }
};

/// Whether an image is one for the lossless decoder.
bool IsLosslessCompressed(const IImage& image);

} // namespace Vexmora

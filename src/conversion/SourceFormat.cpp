/*
 * Describes pixel formats by kind, depth and packing, so that conversions can work by family and
 * not by single format. SourceFormat::Of searches two constant tables: one of Bayer families with
 * four tiles each, then one of single formats. Both are read only, so lookups share no changing
 * state.
 */
#include <conversion/SourceFormat.h>

#include <image/ImagePtrInternal.h>

#include <algorithm>

namespace Vexmora {

namespace {

using enum SourceFormat::Kind;
using enum Kernels::Packing;

struct Entry
{
    PixelFormatEnums format;
    SourceFormat description;
};

// Fields left out keep the defaults of SourceFormat: Words for the packing and UNKNOWN_PIXELFORMAT
// for the plain format. 8-bit colours such as RGB8 have no entry, so they are described as Other
// with depth 0.
constexpr Entry singleFormats[] = {
    {PixelFormat_Mono8, {Mono, 8}},
    {PixelFormat_Mono10, {Mono, 10}},
    {PixelFormat_Mono10Packed, {Mono, 10, Pairs}},
    {PixelFormat_Mono10p, {Mono, 10, BitStream}},
    {PixelFormat_Mono12, {Mono, 12}},
    {PixelFormat_Mono12Packed, {Mono, 12, Pairs}},
    {PixelFormat_Mono12p, {Mono, 12, BitStream}},
    {PixelFormat_Mono14, {Mono, 14}},
    {PixelFormat_Mono16, {Mono, 16}},
    {PixelFormat_Polarized8, {PolarizedMono, 8}},
    {PixelFormat_Polarized10p, {PolarizedMono, 10, BitStream}},
    {PixelFormat_Polarized12p, {PolarizedMono, 12, BitStream}},
    {PixelFormat_Polarized16, {PolarizedMono, 16}},
    {PixelFormat_BayerRGPolarized8, {PolarizedBayer, 8, Words, PixelFormat_BayerRG8}},
    {PixelFormat_BayerRGPolarized10p, {PolarizedBayer, 10, BitStream, PixelFormat_BayerRG8}},
    {PixelFormat_BayerRGPolarized12p, {PolarizedBayer, 12, BitStream, PixelFormat_BayerRG8}},
    {PixelFormat_BayerRGPolarized16, {PolarizedBayer, 16, Words, PixelFormat_BayerRG8}},
    {PixelFormat_R12, {Plane, 12}},
    {PixelFormat_G12, {Plane, 12}},
    {PixelFormat_B12, {Plane, 12}},
    {PixelFormat_GR12, {Plane, 12}},
    {PixelFormat_GB12, {Plane, 12}},
    {PixelFormat_R12_Jpeg, {JpegPlane, 12, Words, PixelFormat_R12}},
    {PixelFormat_GR12_Jpeg, {JpegPlane, 12, Words, PixelFormat_GR12}},
    {PixelFormat_GB12_Jpeg, {JpegPlane, 12, Words, PixelFormat_GB12}},
    {PixelFormat_B12_Jpeg, {JpegPlane, 12, Words, PixelFormat_B12}},
    {PixelFormat_RGB10, {Colour, 10}},
    {PixelFormat_BGR10, {Colour, 10}},
    {PixelFormat_RGB12, {Colour, 12}},
    {PixelFormat_BGR12, {Colour, 12}},
    {PixelFormat_RGB14, {Colour, 14}},
    {PixelFormat_RGB16, {Colour, 16}},
    {PixelFormat_BGR16, {Colour, 16}},
};

struct BayerFamily
{
    int depth;
    Kernels::Packing packing;
    std::array<PixelFormatEnums, 4> tiles;
};

// Each row must list its tiles in the same order, GR, RG, GB, BG, and the 8-bit row must stay
// first: Of uses the position in a row as an index into row 0.
constexpr BayerFamily bayerFamilies[] = {
    {8, Words, {PixelFormat_BayerGR8, PixelFormat_BayerRG8, PixelFormat_BayerGB8, PixelFormat_BayerBG8}},
    {10, Words, {PixelFormat_BayerGR10, PixelFormat_BayerRG10, PixelFormat_BayerGB10, PixelFormat_BayerBG10}},
    {10,
     Pairs,
     {PixelFormat_BayerGR10Packed, PixelFormat_BayerRG10Packed, PixelFormat_BayerGB10Packed, PixelFormat_BayerBG10Packed}},
    {10, BitStream, {PixelFormat_BayerGR10p, PixelFormat_BayerRG10p, PixelFormat_BayerGB10p, PixelFormat_BayerBG10p}},
    {12, Words, {PixelFormat_BayerGR12, PixelFormat_BayerRG12, PixelFormat_BayerGB12, PixelFormat_BayerBG12}},
    {12,
     Pairs,
     {PixelFormat_BayerGR12Packed, PixelFormat_BayerRG12Packed, PixelFormat_BayerGB12Packed, PixelFormat_BayerBG12Packed}},
    {12, BitStream, {PixelFormat_BayerGR12p, PixelFormat_BayerRG12p, PixelFormat_BayerGB12p, PixelFormat_BayerBG12p}},
    {16, Words, {PixelFormat_BayerGR16, PixelFormat_BayerRG16, PixelFormat_BayerGB16, PixelFormat_BayerBG16}},
};

} // namespace

SourceFormat SourceFormat::Of(PixelFormatEnums format)
{
    // BayerGB12p, for example, is found at position 2 of the 12-bit BitStream row. The result is
    // Bayer, 12, BitStream, and BayerGB8 from position 2 of the first row.
    for (const BayerFamily& family : bayerFamilies)
        for (size_t tile = 0; tile < family.tiles.size(); ++tile)
            if (family.tiles[tile] == format)
                return {Bayer, family.depth, family.packing, bayerFamilies[0].tiles[tile]};
    const Entry* found = std::ranges::find(singleFormats, format, &Entry::format);
    // An unlisted format isn't an error: it gives the default description, whose kind is Other.
    return found == std::end(singleFormats) ? SourceFormat() : found->description;
}

// JPEG images count as compressed too, so they have to be ruled out separately.
bool IsLosslessCompressed(const IImage& image) { return image.IsCompressed() && !ImageInternal::GetImpl(image).IsJpeg(); }

} // namespace Vexmora

// The members that read one sample a pixel as grey.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

namespace Vexmora {

using namespace Kernels;

// The first flag decides before the second is looked at. Without the PFNC layout the result is
// Pairs whatever `packed` says, so (false, false) gives Pairs too; (true, true) gives BitStream
// and (true, false) gives Words.
static Packing ToPacking(bool pfncLayout, bool packed)
{
    return !pfncLayout ? Packing::Pairs : packed ? Packing::BitStream : Packing::Words;
}

/// Writes samples as 8- or 16-bit mono or Bayer, or as grey in 8-bit colours. Other layouts are left alone.
static void Unpack(const Site& site, const Image* source, Image* destination, Samples samples, PixelFormatEnums layout)
{
    const SourceFormat target = SourceFormat::Of(layout);
    // Polarized formats and single colour planes don't count as one-channel targets here. For
    // those, and for Mono or Bayer of another depth such as Mono12, no branch is taken: Transform
    // isn't called and no error is raised.
    const bool hasOneChannel = target.kind == SourceFormat::Kind::Mono || target.kind == SourceFormat::Kind::Bayer;
    if (const std::optional<ColourLayout> colours = ColourLayout::Of(layout))
        Transform(site, source, destination, ToBytes(samples) | ArrangeBytes(1, colours->channels));
    else if (hasOneChannel && target.depth == 8)
        Transform(site, source, destination, ToBytes(samples));
    else if (hasOneChannel && target.depth == 16)
        Transform(site, source, destination, ToWords(samples));
}

void ImageConverter::ConvertMono10Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                         bool packed)
{
    // The depth is fixed at 10 and the packing comes from the flags alone; the format of the
    // source image isn't consulted.
    Unpack(inConverter.At("ConvertMono10Helper"), source, destination, {10, ToPacking(pfncLayout, packed)}, layout);
}

void ImageConverter::ConvertMono12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                         bool packed)
{
    const Site site = inConverter.At("ConvertMono12Helper");
    const SourceFormat format = Describe(source);
    // Three-channel sources reach this member too. For a 16-bit target they are unpacked to words
    // with their own depth and packing, then reduced to grey. Sources of 12 bits take the
    // truncating kernel, all other depths the plain one.
    if (format.kind == SourceFormat::Kind::Colour && SourceFormat::Of(layout).depth == 16)
        return Transform(site, source, destination,
                         ToWords(format.GetSamples()) | (format.depth == 12 ? TruncatedGreyOfWords() : GreyOfWords()));
    // For unpacked mosaics and planes the source's format overrules the flags. BayerRG12 with both
    // flags false would be read as Pairs by ToPacking, but its samples are whole words, so Words
    // is passed instead.
    const bool hasWords =
        (format.kind == SourceFormat::Kind::Bayer || format.kind == SourceFormat::Kind::Plane) && !format.IsPacked();
    Unpack(site, source, destination, {12, hasWords ? Packing::Words : ToPacking(pfncLayout, packed)}, layout);
}

void ImageConverter::ConvertMono14ToBGRU(const Image* source, Image* destination)
{
    // The layout is read from the destination itself, so its pixel format must be set beforehand
    // and the pointer must not be null. Unpack then chooses the kernels by that format.
    Unpack(inConverter.At("ConvertMono14ToBGRU"), source, destination, {14}, destination->GetPixelFormat());
}

void ImageConverter::ConvertMono14ToMono16(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono14ToMono16"), source, destination, ToWords({14}));
}

void ImageConverter::ConvertMono16ToMono8(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono16ToMono8"), source, destination, ToBytes({UnlessDisparity(source, 16)}));
}

void ImageConverter::ConvertMono8ToBGR(const Image* source, Image* destination)
{
    // No channel order is given because red, green and blue all get the same grey sample: BGR and
    // RGB would hold the same bytes.
    Transform(inConverter.At("ConvertMono8ToBGR"), source, destination, ArrangeBytes(1, 3));
}

void ImageConverter::ConvertMono8ToBGRU(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono8ToBGRU"), source, destination, ArrangeBytes(1, 4));
}

void ImageConverter::ConvertMono16ToBGR(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono16ToBGR"), source, destination,
              ToBytes({UnlessDisparity(source, 16)}) | ArrangeBytes(1, 3));
}

void ImageConverterIpp::ConvertMono16ToBGR(const Image* source, Image* destination)
{
    Transform(inConverterIpp.At("ConvertMono16ToBGR"), source, destination,
              ToBytes({UnlessDisparity(source, GetWordDepth(source))}) | ArrangeBytes(1, 3));
}

void ImageConverter::ConvertMono16ToBGRU(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono16ToBGRU"), source, destination,
              ToBytes({UnlessDisparity(source, 16)}) | ArrangeBytes(1, 4));
}

void ImageConverterIpp::ConvertMono16ToBGRU(const Image* source, Image* destination)
{
    Transform(inConverterIpp.At("ConvertMono16ToBGRU"), source, destination,
              ToBytes({GetWordDepth(source)}) | ArrangeBytes(1, 4));
}

void ImageConverter::ConvertMono16ToBGR16(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertMono16ToBGR16"), source, destination, ArrangeWords(1));
}

void ImageConverterIpp::ConvertMono16ToBGR16(const Image* source, Image* destination)
{
    // The words pass through ToWords with the depth found for this source before they are spread
    // over the channels. The portable member leaves out that step and arranges the words as they
    // are.
    Transform(inConverterIpp.At("ConvertMono16ToBGR16"), source, destination, ToWords({GetWordDepth(source)}) | ArrangeWords(1));
}

} // namespace Vexmora

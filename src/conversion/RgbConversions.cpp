// The members that read red, green and blue in this order.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

namespace Vexmora {

using namespace Kernels;

// Shared by the members below that narrow RGB16 to bytes. The packing isn't named, so it keeps the
// default of Samples.
static constexpr Samples rgb16{.depth = 16, .channels = 3};

// Both formats have three bytes a pixel and differ only in which end red is at, so exchanging the
// first and third channel is the whole conversion.
void ImageConverter::ConvertRGB8ToBGR(const Image* source, Image* destination) { Swap_C1C3_3Channel_8bit(source, destination); }

void ImageConverter::ConvertRGB8ToBGRU(const Image* source, Image* destination)
{
    // Three channels are read and four written. Reversed puts blue first, as BGRU needs; without
    // it the result would be RGBU.
    Transform(inConverter.At("ConvertRGB8ToBGRU"), source, destination, ArrangeBytes(3, 4, Order::Reversed));
}

void ImageConverter::ConvertRGB8ToRGBU(const Image* source, Image* destination) { AddAlphaChannel_8bit(source, destination); }

void ImageConverter::ConvertRGB8ToRGB16(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertRGB8ToRGB16"), source, destination, Widen(3));
}

void ImageConverter::ConvertRGB8ToMono8(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertRGB8ToMono8"), source, destination, TruncatedGreyOfBytes());
}

void ImageConverter::ConvertRGB16ToRGB(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertRGB16ToRGB"), source, destination, ToBytes(rgb16));
}

void ImageConverter::ConvertRGB16ToBGR(const Image* source, Image* destination)
{
    // ToBytes has to come first, because ArrangeBytes moves single bytes and would tear 16-bit
    // samples apart.
    Transform(inConverter.At("ConvertRGB16ToBGR"), source, destination, ToBytes(rgb16) | ArrangeBytes(3, 3, Order::Reversed));
}

void ImageConverter::ConvertRGB16ToBGRU(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertRGB16ToBGRU"), source, destination, ToBytes(rgb16) | ArrangeBytes(3, 4, Order::Reversed));
}

void ImageConverter::ConvertRGB16ToRGBU(const Image* source, Image* destination)
{
    Transform(inConverter.At("ConvertRGB16ToRGBU"), source, destination, ToBytes(rgb16) | ArrangeBytes(3, 4));
}

/// RGB12 has no packed form, so the flags say nothing.
void ImageConverter::ConvertRGB12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool /*pfncLayout*/,
                                        bool /*packed*/)
{
    // A layout that ColourLayout doesn't know leaves the destination as it was, without an error.
    // For the others the samples are narrowed from 12 bits to bytes and then put in the order and
    // channel count of the layout.
    if (const std::optional<ColourLayout> colours = ColourLayout::Of(layout))
        Transform(inConverter.At("ConvertRGB12Helper"), source, destination,
                  ToBytes({.depth = 12, .channels = 3}) | ArrangeBytes(3, colours->channels, colours->fromRedFirst));
}

} // namespace Vexmora

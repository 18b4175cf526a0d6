// The members that read luma and chroma.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

#include <core/ErrorMessages.h>

namespace Vexmora {

using namespace Kernels;

// The portable converter: luma over the whole range, and YCbCr in the byte order of YUV

static void ConvertFullRangeYuv(const Site& site, const Image* source, Image* destination, YuvLayout groups,
                                PixelFormatEnums layout)
{
    // FromFullRangeYuv yields three bytes a pixel with red first, which is already RGB8, so that
    // layout needs no second step. Other known layouts are arranged from those bytes. An unknown
    // layout does nothing and leaves the destination as it was.
    if (layout == PixelFormat_RGB8)
        Transform(site, source, destination, FromFullRangeYuv(groups));
    else if (const std::optional<ColourLayout> colours = ColourLayout::Of(layout))
        Transform(site, source, destination,
                  FromFullRangeYuv(groups) | ArrangeBytes(3, colours->channels, colours->fromRedFirst));
}

void ImageConverter::ConvertYUV411Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // In UYYVYY, four pixels take six bytes: four luma samples share one U and one V.
    ConvertFullRangeYuv(inConverter.At("ConvertYUV411Helper"), source, destination, YuvLayout::UYYVYY, layout);
}

void ImageConverter::ConvertYUV411ToRGBHelper(const Image* source, Image* destination)
{
    // This calls the common function directly and not ConvertYUV411Helper, so a failure is
    // reported under this member's own name. The other members with a fixed layout do the same.
    ConvertFullRangeYuv(inConverter.At("ConvertYUV411ToRGBHelper"), source, destination, YuvLayout::UYYVYY, PixelFormat_RGB8);
}

void ImageConverter::ConvertYUV411ToRGBUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV411ToRGBUHelper"), source, destination, YuvLayout::UYYVYY, PixelFormat_RGBa8);
}

void ImageConverter::ConvertYUV411ToBGRHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV411ToBGRHelper"), source, destination, YuvLayout::UYYVYY, PixelFormat_BGR8);
}

void ImageConverter::ConvertYUV411ToBGRUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV411ToBGRUHelper"), source, destination, YuvLayout::UYYVYY, PixelFormat_BGRa8);
}

void ImageConverter::ConvertYUV422Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // In UYVY, two pixels take four bytes and share one U and one V.
    ConvertFullRangeYuv(inConverter.At("ConvertYUV422Helper"), source, destination, YuvLayout::UYVY, layout);
}

void ImageConverter::ConvertYUV422ToRGBHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV422ToRGBHelper"), source, destination, YuvLayout::UYVY, PixelFormat_RGB8);
}

void ImageConverter::ConvertYUV422ToRGBUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV422ToRGBUHelper"), source, destination, YuvLayout::UYVY, PixelFormat_RGBa8);
}

void ImageConverter::ConvertYUV422ToBGRHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV422ToBGRHelper"), source, destination, YuvLayout::UYVY, PixelFormat_BGR8);
}

void ImageConverter::ConvertYUV422ToBGRUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV422ToBGRUHelper"), source, destination, YuvLayout::UYVY, PixelFormat_BGRa8);
}

void ImageConverter::ConvertYUV444Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // Every pixel has its own chroma here, three bytes in the order U, Y, V.
    ConvertFullRangeYuv(inConverter.At("ConvertYUV444Helper"), source, destination, YuvLayout::UYV, layout);
}

void ImageConverter::ConvertYUV444ToRGBHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV444ToRGBHelper"), source, destination, YuvLayout::UYV, PixelFormat_RGB8);
}

void ImageConverter::ConvertYUV444ToRGBUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV444ToRGBUHelper"), source, destination, YuvLayout::UYV, PixelFormat_RGBa8);
}

void ImageConverter::ConvertYUV444ToBGRHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV444ToBGRHelper"), source, destination, YuvLayout::UYV, PixelFormat_BGR8);
}

void ImageConverter::ConvertYUV444ToBGRUHelper(const Image* source, Image* destination)
{
    ConvertFullRangeYuv(inConverter.At("ConvertYUV444ToBGRUHelper"), source, destination, YuvLayout::UYV, PixelFormat_BGRa8);
}

void ImageConverter::ConvertYUV422ToRGB16(const Image* source, Image* destination)
{
    // The colours are computed in 8 bits and widened afterwards, so the 16-bit result has no finer
    // steps than RGB8 would have.
    Transform(inConverter.At("ConvertYUV422ToRGB16"), source, destination, FromFullRangeYuv(YuvLayout::UYVY) | Widen(3));
}

void ImageConverter::ConvertYUV411ToBGR(const Image* source, Image* destination)
{
    // The failure site is that of the helper, since this member has none of its own.
    // ImageConverterIpp has its own version with the video range.
    ConvertYUV411ToBGRHelper(source, destination);
}

void ImageConverter::ConvertYUV411ToBGRU(const Image* source, Image* destination)
{
    ConvertYUV411ToBGRUHelper(source, destination);
}

void ImageConverter::ConvertYCbCr411Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // YCbCr goes through the YUV code unchanged, so it is read as UYYVYY. The ImageConverterIpp
    // member of this name reads YYUYYV, so the same bytes give different colours in the two
    // converters.
    ConvertYUV411Helper(source, destination, layout);
}

void ImageConverter::ConvertYCbCr422Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    ConvertYUV422Helper(source, destination, layout);
}

void ImageConverter::ConvertYCbCr8Helper(const Image*, Image*, PixelFormatEnums layout)
{
    // The portable converter refuses this format for every layout. The images aren't looked at;
    // the message is built from the format and the layout alone.
    RefuseConversion(inConverter.At("ConvertYCbCr8Helper"), PixelFormat_YCbCr8, layout);
}

// Both converters

void ImageConverter::ConvertYUV422ToRGB(const Image* source, Image* destination)
{
    // The call goes to the helper and not to ConvertFullRangeYuv, because each converter has a
    // helper of its own with its own luma range and its own refusals. Calling the function
    // directly would tie this member to the full range.
    ConvertYUV422Helper(source, destination, PixelFormat_RGB8);
}

void ImageConverter::ConvertYUV444ToRGB(const Image* source, Image* destination)
{
    ConvertYUV444Helper(source, destination, PixelFormat_RGB8);
}

void ImageConverter::ConvertYUV444ToRGBU(const Image* source, Image* destination)
{
    ConvertYUV444Helper(source, destination, PixelFormat_RGBa8);
}

void ImageConverter::ConvertYCbCr422ToRGB(const Image* source, Image* destination)
{
    ConvertYCbCr422Helper(source, destination, PixelFormat_RGB8);
}

void ImageConverter::ConvertYCbCr8ToRGB(const Image* source, Image* destination)
{
    // With the portable helper this ends in a refusal; only the helper of ImageConverterIpp reads
    // YCbCr8.
    ConvertYCbCr8Helper(source, destination, PixelFormat_RGB8);
}

// The library's converter: the luma range of video

static const char* const unknownStatus = "ippStsUnknownStatusCodeErr: Unknown status code.";

void ImageConverterIpp::ConvertVideoYuv(const Site& site, const Image* source, Image* destination, YuvLayout groups,
                                        PixelFormatEnums layout)
{
    const std::optional<ColourLayout> colours = ColourLayout::Of(layout);
    // An unknown layout returns before the images are checked, so it raises no error even when one
    // of them is missing.
    if (!colours)
        return;
    // This must come before the width checks, which already read from the source.
    RequireImages(site, source, destination);
    const bool is411 = groups == YuvLayout::UYYVYY || groups == YuvLayout::YYUYYV;
    const bool is422 = groups == YuvLayout::UYVY || groups == YuvLayout::YUYV;
    // 4:1:1 needs whole groups of four pixels: a width of 8 passes and 6 is refused. For 4:2:2
    // only a width of 1 is refused, so odd widths from 3 on go through. The 4:4:4 layouts, UYV and
    // YUV, have no limit here.
    if ((is411 && source->GetWidth() % 4 != 0) || (is422 && source->GetWidth() == 1))
        RefuseConversion(site, source, destination, VEXMORA_ERR_IM_NOT_SUPPORTED);
    // One kernel converts and arranges at once, as it is given the channel count and the order.
    // That is why RGB8 needs no case of its own, unlike in ConvertFullRangeYuv.
    Transform(site, source, destination, FromVideoYuv(groups, colours->channels, colours->fromRedFirst));
}

void ImageConverterIpp::ConvertYUV411ToBGR(const Image* source, Image* destination)
{
    ConvertVideoYuv(inConverterIpp.At("ConvertYUV411ToBGR"), source, destination, YuvLayout::UYYVYY, PixelFormat_BGR8);
}

void ImageConverterIpp::ConvertYUV411ToBGRU(const Image* source, Image* destination)
{
    ConvertVideoYuv(inConverterIpp.At("ConvertYUV411ToBGRU"), source, destination, YuvLayout::UYYVYY, PixelFormat_BGRa8);
}

void ImageConverterIpp::ConvertYUV422Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const Site site = inConverterIpp.At("ConvertYUV422Helper");
    // RGBa8 is refused before the images are looked at, with the error of a failed library call
    // although none is made. The other layouts, BGRa8 among them, go on to the conversion.
    if (layout == PixelFormat_RGBa8)
        Raise(site, VEXMORA_ERR_IM_CONVERT, ErrorMessages::IppCallFailedWithStatus("convert image", unknownStatus));
    ConvertVideoYuv(site, source, destination, YuvLayout::UYVY, layout);
}

void ImageConverterIpp::ConvertYUV444Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // No layout is refused here, so RGBa8 works for 4:4:4 although it doesn't for 4:2:2.
    ConvertVideoYuv(inConverterIpp.At("ConvertYUV444Helper"), source, destination, YuvLayout::UYV, layout);
}

void ImageConverterIpp::ConvertYCbCr411Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const Site site = inConverterIpp.At("ConvertYCbCr411Helper");
    // Only the layouts with red first are refused. BGR8 and BGRa8 go on and are read as YYUYYV,
    // where luma comes before chroma.
    if (layout == PixelFormat_RGB8 || layout == PixelFormat_RGBa8)
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED,
              "Unsupported image conversion from YCbCr image with 4:1:1 sampling to RGB format.");
    ConvertVideoYuv(site, source, destination, YuvLayout::YYUYYV, layout);
}

void ImageConverterIpp::ConvertYCbCr422Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const Site site = inConverterIpp.At("ConvertYCbCr422Helper");
    // As in ConvertYUV422Helper, RGBa8 is refused while RGB8 passes, but the code is
    // VEXMORA_ERR_IM_NOT_SUPPORTED and not VEXMORA_ERR_IM_CONVERT. Callers that tell errors apart
    // by code see two different ones.
    if (layout == PixelFormat_RGBa8)
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED,
              ErrorMessages::IppCallFailedWithStatus("convert planar YCbCr image with 4:2:2 sampling to RGBA format",
                                                     unknownStatus));
    ConvertVideoYuv(site, source, destination, YuvLayout::YUYV, layout);
}

void ImageConverterIpp::ConvertYCbCr8Helper(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // YUV has luma first in each pixel, whereas the UYV of ConvertYUV444Helper has it in the
    // middle.
    ConvertVideoYuv(inConverterIpp.At("ConvertYCbCr8Helper"), source, destination, YuvLayout::YUV, layout);
}

} // namespace Vexmora

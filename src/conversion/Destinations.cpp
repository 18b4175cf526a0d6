// The members that fill one format each: they choose the member that reads the source.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

#include <algorithm>

namespace Vexmora {

using namespace Kernels;

using Kind = SourceFormat::Kind;

// Routes that destinations share

/// For sources with one sample of 10 or 12 bits a pixel.
void ImageConverter::UnpackAsGrey(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // Depth 10 is the one tested, so any other depth lands in the 12-bit member. Callers have to
    // take 8, 14 and 16 bits out first, as RouteGrey does with its earlier branches.
    const SourceFormat format = Describe(source);
    (format.depth == 10 ? ConvertMono10Helper : ConvertMono12Helper)(source, destination, layout, format.HasPfncLayout(),
                                                                     format.IsPacked());
}

// Picks between the BGR and BGRU members. A layout other than these two counts as three channels,
// so words per sample have to be routed without it, as RouteToColourWords does.
static bool HasAlpha(PixelFormatEnums layout) { return layout == PixelFormat_BGRa8 || layout == PixelFormat_RGBa8; }

/// To colours of 8 bits.
bool ImageConverter::RouteGrey(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const SourceFormat format = Describe(source);
    // Packed Mono isn't unpacked to RGBa8, though it is to BGRa8. With false returned here,
    // RouteMosaic turns the source down too, since it isn't Kind::Bayer, and ConvertToRGBU ends in
    // a refusal.
    if (!format.IsGrey() || (layout == PixelFormat_RGBa8 && format.kind == Kind::Mono && format.IsPacked()))
        return false;
    // The order of these tests matters. A Plane goes to the 16-bit members whatever depth above 8
    // it reports, so it must be caught before the test for 14. The last branch is meant for what
    // is left, 10 and 12 bits.
    if (format.depth == 8)
        HasAlpha(layout) ? ConvertMono8ToBGRU(source, destination) : ConvertMono8ToBGR(source, destination);
    else if (format.depth == 16 || format.kind == Kind::Plane)
        HasAlpha(layout) ? ConvertMono16ToBGRU(source, destination) : ConvertMono16ToBGR(source, destination);
    else if (format.depth == 14)
        ConvertMono14ToBGRU(source, destination);
    else
        UnpackAsGrey(source, destination, layout);
    // True says only that a member took the source. The members return nothing, so their failures
    // reach the caller as exceptions; false lets it try the next route or refuse.
    return true;
}

/// To colours of 8 bits.
bool ImageConverter::RouteMosaic(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const SourceFormat format = Describe(source);
    // BGRa8 takes whatever IsMosaic accepts, the other layouts Kind::Bayer alone. A mosaic of
    // another kind can therefore have a way to BGRa8 and none to BGR8, RGB8 or RGBa8.
    if (!(layout == PixelFormat_BGRa8 ? format.IsMosaic() : format.kind == Kind::Bayer))
        return false;
    const bool pfncLayout = format.HasPfncLayout(), packed = format.IsPacked();
    // The layout settles just the number of channels here: RGB8 goes to the same BGR members as
    // BGR8, and these take the order of colours from the destination. Depths other than 8, 10 and
    // 12 fall to the 16-bit members, which need neither flag.
    if (format.depth == 8)
        HasAlpha(layout) ? ConvertBayerImageToBGRU(source, destination) : ConvertBayerImageToBGR(source, destination);
    else if (format.depth == 10)
        HasAlpha(layout) ? ConvertBayer10ToBGRU(source, destination, pfncLayout, packed)
                         : ConvertBayer10ToBGR(source, destination, pfncLayout, packed);
    else if (format.depth == 12)
        HasAlpha(layout) ? ConvertBayer12ToBGRU(source, destination, pfncLayout, packed)
                         : ConvertBayer12ToBGR(source, destination, pfncLayout, packed);
    else
        HasAlpha(layout) ? ConvertBayer16ImageToBGRU(source, destination) : ConvertBayer16ImageToBGR(source, destination);
    return true;
}

/// The sources whose members write colours of 8 bits in any order.
bool ImageConverter::RouteToColourBytes(const Image* source, Image* destination, PixelFormatEnums layout)
{
    const PixelFormatEnums format = source->GetPixelFormat();
    // The JPEG members aren't handed the layout, so the destination must have its final format
    // before this call. Convert sees to that by running Prepare before Fill.
    if (format == PixelFormat_JPEGMono8)
        ConvertJPEGMono8Helper(source, destination);
    else if (format == PixelFormat_JPEGColor8)
        ConvertJPEGColor8Helper(source, destination);
    else if (Describe(source).kind == Kind::JpegPlane)
        ConvertJPEGMono16Helper(source, destination);
    else
        return RouteGrey(source, destination, layout) || RouteMosaic(source, destination, layout);
    return true;
}

/// To BGR8 and BGRa8.
bool ImageConverter::RouteToBlueFirst(const Image* source, Image* destination, PixelFormatEnums layout)
{
    // Formats with luma and chroma are listed here and not in RouteToColourBytes, because
    // ConvertToRGB and ConvertToRGBU share that route but choose their own members for them.
    switch (source->GetPixelFormat()) {
    case PixelFormat_YUV411Packed:
    case PixelFormat_YUV411_8_UYYVYY:
        HasAlpha(layout) ? ConvertYUV411ToBGRU(source, destination) : ConvertYUV411ToBGR(source, destination);
        return true;
    case PixelFormat_YUV422Packed:
    case PixelFormat_YUV422_8:
        ConvertYUV422Helper(source, destination, layout);
        return true;
    case PixelFormat_YUV444Packed:
    case PixelFormat_YUV8_UYV:
        ConvertYUV444Helper(source, destination, layout);
        return true;
    case PixelFormat_YCbCr8:
        ConvertYCbCr8Helper(source, destination, layout);
        return true;
    case PixelFormat_YCbCr411_8:
        ConvertYCbCr411Helper(source, destination, layout);
        return true;
    case PixelFormat_YCbCr422_8:
        ConvertYCbCr422Helper(source, destination, layout);
        return true;
    case PixelFormat_RGB12:
        // The flags say that the samples have the PFNC layout and take a word each, so nothing is
        // unpacked.
        ConvertRGB12Helper(source, destination, layout, true, false);
        return true;
    default:
        return RouteToColourBytes(source, destination, layout);
    }
}

/// To BGR16 and RGB16.
bool ImageConverter::RouteToColourWords(const Image* source, Image* destination)
{
    // ConvertToBGR16 and ConvertToRGB16 both come through here, and no layout tells them apart.
    // The mosaic members get PixelFormat_BGR16 either way, for its depth; red and blue find their
    // places by the destination's own format.
    const SourceFormat format = Describe(source);
    // Grey that is packed, or has 8 or 14 bits, finds no member further down either, as those are
    // for JPEG planes and mosaics. It leaves with false and is refused.
    if (format.IsGrey() && !format.IsPacked() && format.depth != 8 && format.depth != 14)
        ConvertMono16ToBGR16(source, destination);
    else if (format.kind == Kind::JpegPlane)
        ConvertJPEGMono16Helper(source, destination);
    else if (format.kind != Kind::Bayer || format.depth == 8)
        return false;
    else if (format.depth == 10)
        ConvertBayer10Helper(source, destination, PixelFormat_BGR16, format.HasPfncLayout(), format.IsPacked());
    else if (format.depth == 12)
        ConvertBayer12Helper(source, destination, PixelFormat_BGR16, format.HasPfncLayout(), format.IsPacked());
    else
        ConvertBayer16ImageToBGR16(source, destination);
    return true;
}

// Both converters

void ImageConverter::ConvertToBGR(const Image* source, Image* destination)
{
    // The source must not be null: its format is read before a member can test the images. Convert
    // has called RequireImages by then; a direct caller has to make sure itself.
    switch (source->GetPixelFormat()) {
    case PixelFormat_BGR8:
        // Convert copies an uncompressed image of equal format with DeepCopy and doesn't come this
        // far, so this case serves direct calls.
        return CopyImageData(source, destination);
    case PixelFormat_BGRa8:
        return ConvertBGRUToBGR(source, destination);
    case PixelFormat_RGB8:
        return ConvertRGB8ToBGR(source, destination);
    case PixelFormat_BGR16:
        return ConvertBGR16ToBGR(source, destination);
    default:
        // This member isn't virtual, so a refusal names ImageConverter even when an
        // ImageConverterIpp is at work. The virtual members called on the way still run as that
        // class's overrides.
        if (!RouteToBlueFirst(source, destination, PixelFormat_BGR8))
            RefuseConversion(inConverter.At("ConvertToBGR"), source, destination);
    }
}

void ImageConverter::ConvertToBGRU(const Image* source, Image* destination)
{
    switch (source->GetPixelFormat()) {
    case PixelFormat_BGR8:
        return ConvertBGRToBGRU(source, destination);
    case PixelFormat_BGRa8:
        return CopyImageData(source, destination);
    case PixelFormat_RGB8:
        return ConvertRGB8ToBGRU(source, destination);
    default:
        if (!RouteToBlueFirst(source, destination, PixelFormat_BGRa8))
            RefuseConversion(inConverter.At("ConvertToBGRU"), source, destination);
    }
}

void ImageConverter::ConvertToBGR16(const Image* source, Image* destination)
{
    if (!RouteToColourWords(source, destination))
        RefuseConversion(inConverter.At("ConvertToBGR16"), source, destination);
}

void ImageConverter::ConvertToRGB16(const Image* source, Image* destination)
{
    if (!RouteToColourWords(source, destination))
        RefuseConversion(inConverter.At("ConvertToRGB16"), source, destination);
}

void ImageConverter::CopyImageData(const Image* source, Image* destination)
{
    // Has to come first, because Impl dereferences both pointers.
    RequireImages(inConverter.At("CopyImageData"), source, destination);
    const ImageImpl& from = Impl(source);
    const std::span<uint8_t> target = Impl(destination).Pixels();
    // The length is the smaller of the destination's pixels and what the source's buffer holds
    // after its data offset. With 600 bytes to fill, a buffer of 500 and an offset of 20, 480
    // bytes are copied and the last 120 stay as they were. The pixels must not overlap, since
    // std::ranges::copy can't start writing inside its own input.
    std::ranges::copy(from.Pixels(std::min<uint64_t>(target.size(), from.GetBufferSize() - from.GetDataOffset())),
                      target.begin());
}

// The portable converter

void ImageConverter::ConvertToMono8(const Image* source, Image* destination)
{
    // FindDestinationMember hands out this member for any converter. A call through a member
    // pointer is still virtual, so with an ImageConverterIpp it reaches the override and not this
    // refusal.
    RefuseConversion(inConverter.At("ConvertToMono8"), source, destination);
}

void ImageConverter::ConvertToMono16(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertToMono16"), source, destination);
}

void ImageConverter::ConvertToRGB(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertToRGB"), source, destination);
}

void ImageConverter::ConvertToRGBU(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertToRGBU"), source, destination);
}

void ImageConverter::PerformDeepCopy(const Image* source, Image* destination)
{
    // ConvertToBGR and ConvertToBGRU copy equal formats with CopyImageData, so the portable
    // converter can do without this member.
    RefuseConversion(inConverter.At("PerformDeepCopy"), source, destination);
}

// The library's converter

/// The grey of the source's RGB8 form, which is made only where there is no shorter way to the same bytes.
void ImageConverterIpp::ConvertToMono8(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertToMono8");
    const SourceFormat format = Describe(source);
    if (format.kind == Kind::JpegPlane)
        return ConvertJPEGMono16Helper(source, destination);
    if (format.IsGrey() && format.depth == 8)
        return Transform(site, source, destination, Copy(1));
    // UnlessDisparity turns the depth of a disparity image into 14. Taken as 16 bits, its largest
    // value, 16383 of 65535, would come out at about a quarter of full brightness.
    if (format.IsGrey() && (format.depth == 16 || format.kind == Kind::Plane))
        return Transform(site, source, destination, ToBytes({UnlessDisparity(source, format.depth)}));
    if (format.IsGrey())
        return Transform(site, source, destination, ToBytes(format.GetSamples()));

    // ColourLayout::Of doesn't know the name RGB8Packed, so it is replaced by RGB8. Otherwise such
    // an image would miss the direct way and go through the scratch image.
    const PixelFormatEnums colours = source->GetPixelFormat();
    if (const auto layout = ColourLayout::Of(colours == PixelFormat_RGB8Packed ? PixelFormat_RGB8 : colours))
        return Transform(site, source, destination, GreyOfBytes(layout->channels, layout->fromRedFirst));
    // The destination isn't written until the RGB8 form is complete, so a source that ConvertToRGB
    // refuses throws before a pixel changes.
    const std::shared_ptr<Image> rgb = MakeScratchImage(*source, PixelFormat_RGB8);
    ConvertToRGB(source, rgb.get());
    Transform(site, rgb.get(), destination, GreyOfBytes(3));
}

/// A mosaic that no processor has worked on, like every image from a camera, is taken as grey.
void ImageConverterIpp::ConvertToMono16(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertToMono16");
    const SourceFormat format = Describe(source);
    const PixelFormatEnums name = source->GetPixelFormat();
    const bool isRawMosaic = format.kind == Kind::Bayer && source->GetColorProcessing() == COLOR_PROCESSING_NONE;
    const bool isMono = format.kind == Kind::Mono || name == PixelFormat_Polarized16;
    const bool isRedFirst =
        name == PixelFormat_RGB10 || name == PixelFormat_RGB12 || name == PixelFormat_RGB14 || name == PixelFormat_RGB16;

    // Samples of 16 bits need no unpacking. This test and the one for Mono14 must stay ahead of
    // the call to UnpackAsGrey: its condition, a depth above 8, is true of 14 and 16 as well, and
    // they would be read as 12 bits.
    if ((isMono || isRawMosaic) && format.depth == 16)
        return PerformDeepCopy(source, destination);
    if (name == PixelFormat_Mono14)
        return ConvertMono14ToMono16(source, destination);
    if ((isMono && format.depth > 8) || (isRawMosaic && format.IsPacked()))
        return UnpackAsGrey(source, destination, PixelFormat_Mono16);
    if (isRedFirst)
        return ConvertMono12Helper(source, destination, PixelFormat_Mono16, true, false);
    if (format.kind == Kind::JpegPlane)
        return ConvertJPEGMono16Helper(source, destination);
    // What is left without colour processing, such as Mono8 or a raw mosaic of 8 bits, has no way
    // to Mono16.
    if (source->GetColorProcessing() == COLOR_PROCESSING_NONE)
        RefuseSource(site);
    // Going by words keeps the depth that RGB8 would cut. ConvertToRGB16 has its own limits: a
    // mosaic of 8 bits is refused there even with a colour processing set.
    const std::shared_ptr<Image> rgb = MakeScratchImage(*source, PixelFormat_RGB16);
    ConvertToRGB16(source, rgb.get());
    Transform(site, rgb.get(), destination, GreyOfWords());
}

void ImageConverterIpp::ConvertToRGB(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertToRGB");
    switch (source->GetPixelFormat()) {
    case PixelFormat_RGB8:
        return PerformDeepCopy(source, destination);
    case PixelFormat_RGBa8:
        // The BGR in these names doesn't fix an order: the member drops the fourth byte and leaves
        // the other three in place, so red stays first.
        return ConvertBGRUToBGR(source, destination);
    case PixelFormat_RGB12:
    case PixelFormat_RGB16:
        return ConvertBGR16ToBGR(source, destination);
    case PixelFormat_BGR8:
        return Swap_C1C3_3Channel_8bit(source, destination);
    case PixelFormat_BGRa8:
        return Transform(site, source, destination, ArrangeBytes(4, 3, Order::Reversed));
    case PixelFormat_BGR12:
    case PixelFormat_BGR16:
        // The words must become bytes before the swap, as ArrangeBytes moves single bytes. Chained
        // with |, both steps run as one kernel and need no intermediate image.
        return Transform(site, source, destination, ToBytes(Describe(source).GetSamples()) | ArrangeBytes(3, 3, Order::Reversed));
    case PixelFormat_YUV411Packed:
    case PixelFormat_YUV411_8_UYYVYY:
        return ConvertVideoYuv(site, source, destination, YuvLayout::UYYVYY, PixelFormat_RGB8);
    case PixelFormat_YUV422Packed:
    case PixelFormat_YUV422_8:
        return ConvertYUV422ToRGB(source, destination);
    case PixelFormat_YUV444Packed:
    case PixelFormat_YUV8_UYV:
        return ConvertYUV444ToRGB(source, destination);
    case PixelFormat_YCbCr8:
        return ConvertYCbCr8ToRGB(source, destination);
    case PixelFormat_YCbCr422_8:
        return ConvertYCbCr422ToRGB(source, destination);
    default:
        // RouteToColourBytes has no case for luma and chroma, so a format of that kind needs its
        // own case above.
        if (!RouteToColourBytes(source, destination, PixelFormat_RGB8))
            RefuseConversion(site, source, destination);
    }
}

void ImageConverterIpp::ConvertToRGBU(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertToRGBU");
    switch (source->GetPixelFormat()) {
    case PixelFormat_RGBa8:
        return PerformDeepCopy(source, destination);
    case PixelFormat_RGB8:
        return ConvertBGRToBGRU(source, destination);
    case PixelFormat_BGR8:
        return Transform(site, source, destination, ArrangeBytes(3, 4, Order::Reversed));
    case PixelFormat_BGRa8:
        return Transform(site, source, destination, ArrangeBytes(4, 4, Order::Reversed));
    case PixelFormat_YUV411Packed:
    case PixelFormat_YUV411_8_UYYVYY:
        return ConvertVideoYuv(site, source, destination, YuvLayout::UYYVYY, PixelFormat_RGBa8);
    case PixelFormat_YUV422Packed:
    case PixelFormat_YUV422_8:
        // YUV422 has chroma in the first byte, UYVY, while YCbCr422_8 below starts with luma,
        // YUYV. With the two exchanged, brightness would be read as colour.
        return ConvertVideoYuv(site, source, destination, YuvLayout::UYVY, PixelFormat_RGBa8);
    case PixelFormat_YUV444Packed:
    case PixelFormat_YUV8_UYV:
        return ConvertYUV444ToRGBU(source, destination);
    case PixelFormat_YCbCr8:
        return ConvertYCbCr8Helper(source, destination, PixelFormat_RGBa8);
    case PixelFormat_YCbCr422_8:
        return ConvertVideoYuv(site, source, destination, YuvLayout::YUYV, PixelFormat_RGBa8);
    default:
        if (!RouteToColourBytes(source, destination, PixelFormat_RGBa8))
            RefuseConversion(site, source, destination);
    }
}

void ImageConverterIpp::PerformDeepCopy(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("PerformDeepCopy");
    const SourceFormat format = Describe(source);
    const bool isPlain =
        format.kind == Kind::Mono || format.kind == Kind::Bayer || source->GetPixelFormat() == PixelFormat_Polarized16;
    // Copy needs whole bytes per pixel: 3 or 4 from the colour layout, else depth / 8, which gives
    // 1 for 8 bits and 2 for 16. Depths of 10, 12 and 14 leave a remainder and are refused. Unlike
    // CopyImageData, Transform refuses a smaller destination and doesn't cut the copy short.
    if (const auto layout = ColourLayout::Of(source->GetPixelFormat()))
        Transform(site, source, destination, Copy(layout->channels));
    else if (isPlain && format.depth % 8 == 0)
        Transform(site, source, destination, Copy(format.depth / 8));
    else
        RefuseSource(site, VEXMORA_ERR_IM_NOT_SUPPORTED);
}

} // namespace Vexmora

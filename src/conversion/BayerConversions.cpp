// The members that read Bayer mosaics.

#include <conversion/AlphaChannelSetter.h>
#include <conversion/BayerProcessor.h>
#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

#include <core/ErrorMessages.h>
#include <core/PixelFormats.h>

#include <algorithm>

namespace Vexmora {

using namespace Kernels;

using Kind = SourceFormat::Kind;

static ColorProcessingAlgorithm GetMethod(const Image* source) { return Impl(source).info.requestedColorProcessing; }

// Polarised mosaics have a kind of their own and fail this test, as do packed samples of the right
// depth.
static bool IsBayer(const Image* image, int depth)
{
    const SourceFormat format = Describe(image);
    return format.kind == Kind::Bayer && format.depth == depth && !format.IsPacked();
}

static void RequireTile(const Site& site, bool isAccepted)
{
    if (!isAccepted)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::BayerTilePatternNotRecognized());
}

// Demosaicing

/// Runs a kernel on a mosaic of bytes or words. A fourth byte that the kernel leaves alone is filled afterwards.
void ImageConverter::Demosaic(const Image* source, Image* destination, ColorProcessingAlgorithm method)
{
    const ImageGeometry& size = Impl(source).geometry;
    // Every depth but 8 counts as two bytes, so packed mosaics must be unpacked before they come
    // here.
    const uint64_t sampleSize = Describe(source).depth == 8 ? 1 : 2;
    if (size.stride != size.width * sampleSize) { // kernels know no padding
        // The samples are copied row by row into a scratch image, and the call starts again with
        // that. Five samples of 16 bits need a stride of 10, so a stride of 12 takes this way. The
        // second call gets past this test only because the scratch image has no padding.
        const std::shared_ptr<Image> unpadded = MakeScratchImage(*source, size.pixelFormat);
        Transform(inConverter.At("Demosaic"), source, unpadded.get(), Copy(int(sampleSize)));
        return Demosaic(unpadded.get(), destination, method);
    }

    const PixelFormatEnums format = destination->GetPixelFormat();
    const uint8_t* const mosaic = Impl(source).Rows(size.stride).data();
    // The kernel writes one run without padding. For 640 x 480 pixels of BGRa8 that is 640 * 480 *
    // 4 = 1228800 bytes.
    uint8_t* const pixels = Impl(destination).Pixels(size.width * size.height * (destination->GetBitsPerPixel() / 8)).data();
    // A bare cast would wrap a side of 4294967300 to 4 and convert a sliver of the image. The
    // clamped value lies above INT_MAX, which ProcessImage refuses.
    const auto limit = [](uint64_t length) { return uint32_t(std::min<uint64_t>(length, UINT32_MAX)); };
    BayerProcessor::ProcessImage(size.pixelFormat, mosaic, limit(size.height), limit(size.width), format, pixels, method,
                                 PixelFormatTranslator::GetBayerTileFormat(size.pixelFormat), m_alphaOfDemosaic);
    // The setter steps four bytes per pixel, so layouts with three channels or with words must not
    // reach it. It is also skipped when the kernel was told to write the fourth byte itself.
    if (m_alphaOfDemosaic == FourthElement::Untouched && (format == PixelFormat_BGRa8 || format == PixelFormat_RGBa8))
        AlphaChannelSetter::SetAlphaChannel(destination);
}

// The common way of the members below. Each of them decides which mosaics it accepts and names in
// `asGrey` the member that serves COLOR_PROCESSING_NONE, where the samples are shown as grey
// without any demosaicing.
void ImageConverter::DemosaicAsRequested(const Site& site, const Image* source, Image* destination, Member asGrey,
                                         bool isAccepted)
{
    RequireImages(site, source, destination);
    RequireTile(site, isAccepted);
    const ColorProcessingAlgorithm method = GetMethod(source);
    // Only a test whether the number names a method. The kernel itself is looked up again in
    // ProcessImage.
    if (!BayerProcessor::FindKernel(method))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ColorProcessingMethodNotRecognized());
    // FindKernel knows this method and gives the bilinear kernel for it, so without this refusal
    // it would quietly run as bilinear. ImageConverterIpp handles the method before it calls the
    // members of this class.
    if (method == COLOR_PROCESSING_IPP)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::ColorProcessingMethodNotRecognized());
    if (method == COLOR_PROCESSING_NONE)
        (this->*asGrey)(source, destination);
    else
        Demosaic(source, destination, method);
}

void ImageConverter::ConvertBayerImageToBGR(const Image* source, Image* destination)
{
    DemosaicAsRequested(inConverter.At("ConvertBayerImageToBGR"), source, destination, &ImageConverter::ConvertMono8ToBGR,
                        IsBayer(source, 8));
}

void ImageConverter::ConvertBayerImageToBGRU(const Image* source, Image* destination)
{
    // IsMosaic lets polarised mosaics through as well, which IsBayer keeps out of the member for
    // three channels.
    DemosaicAsRequested(inConverter.At("ConvertBayerImageToBGRU"), source, destination, &ImageConverter::ConvertMono8ToBGRU,
                        Describe(source).IsMosaic() && Describe(source).depth == 8);
}

void ImageConverter::ConvertBayer16ImageToBGR(const Image* source, Image* destination)
{
    // Mosaics of 12 bits are welcome if each sample has a word of its own: Demosaic and the
    // kernel's format treat them like those of 16 bits.
    DemosaicAsRequested(inConverter.At("ConvertBayer16ImageToBGR"), source, destination, &ImageConverter::ConvertMono16ToBGR,
                        IsBayer(source, 16) || IsBayer(source, 12));
}

void ImageConverter::ConvertBayer16ImageToBGRU(const Image* source, Image* destination)
{
    // Unlike the member for three channels, this one takes no samples of 12 bits.
    DemosaicAsRequested(inConverter.At("ConvertBayer16ImageToBGRU"), source, destination, &ImageConverter::ConvertMono16ToBGRU,
                        IsBayer(source, 16));
}

void ImageConverter::ConvertBayer16ImageToBGR16(const Image* source, Image* destination)
{
    const Site site = inConverter.At("ConvertBayer16ImageToBGR16");
    const bool isAccepted = IsBayer(source, 16) || IsBayer(source, 12);
    // This member answers the method with a code and a text of its own, so it has to do so before
    // the common way raises VEXMORA_ERR_NOT_IMPLEMENTED. A mosaic that isn't accepted is left to
    // the common way, so that the complaint about its tile comes first.
    if (isAccepted && GetMethod(source) == COLOR_PROCESSING_IPP)
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED, "IPP color processing method is not supported on this platform.");
    DemosaicAsRequested(site, source, destination, &ImageConverter::ConvertMono16ToBGR16, isAccepted);
}

// COLOR_PROCESSING_IPP: the bilinear kernel, with refusals of its own

static const char* const restoreBytes = "restore RGB image from a gray-scale CFA image";
// Differs from the text above by one article. Both end up in failure messages, so joining them
// would change one of these.
static const char* const restoreBytesFromWords = "restore RGB image from gray-scale CFA image";
static const char* const restoreWords = "restore RGB16 image from a gray-scale CFA image";

/// `step` names the operation in a failure.
void ImageConverterIpp::Restore(const Site& site, const Image* source, Image* destination, int depth, const char* step)
{
    // The depth must match exactly. Words of 12 bits, which the base class takes for other
    // methods, are refused here.
    RequireTile(site, IsBayer(source, depth));
    // Both sides must be even: 640 x 480 passes, 641 x 480 doesn't. The rule holds for
    // COLOR_PROCESSING_IPP alone, as a request for the bilinear method doesn't come through here.
    if (source->GetWidth() % 2 != 0 || source->GetHeight() % 2 != 0)
        Raise(site, VEXMORA_ERR_IM_CONVERT,
              ErrorMessages::IppCallFailedWithStatus(step, "ippStsSizeErr: Incorrect value for data size."));
    // Goes straight to Demosaic with the bilinear method named, because DemosaicAsRequested would
    // read the method from the source again and refuse it.
    Demosaic(source, destination, COLOR_PROCESSING_BILINEAR);
}

/// The method is one for three channels, and polarised mosaics have no way to those.
void ImageConverterIpp::RestoreWithAlpha(const Site& site, const Image* source, Image* destination, int depth, const char* step)
{
    // Has to come before Restore, which would blame the tile pattern instead. The failure names
    // the layout of three channels that belongs to the destination: RGB8 for RGBa8, and BGR8 for
    // anything else.
    if (Describe(source).kind == Kind::PolarizedBayer && Describe(source).depth == depth)
        RefuseConversion(site, source->GetPixelFormat(),
                         destination->GetPixelFormat() == PixelFormat_RGBa8 ? PixelFormat_RGB8 : PixelFormat_BGR8);
    Restore(site, source, destination, depth, step);
}

void ImageConverterIpp::ConvertBayerImageToBGR(const Image* source, Image* destination)
{
    // The method is picked off here since the base class refuses it. All others, unknown numbers
    // included, are judged by the base class.
    if (GetMethod(source) == COLOR_PROCESSING_IPP)
        Restore(inConverterIpp.At("ConvertBayerImageToBGR"), source, destination, 8, restoreBytes);
    else
        ImageConverter::ConvertBayerImageToBGR(source, destination);
}

void ImageConverterIpp::ConvertBayerImageToBGRU(const Image* source, Image* destination)
{
    if (GetMethod(source) == COLOR_PROCESSING_IPP)
        RestoreWithAlpha(inConverterIpp.At("ConvertBayerImageToBGRU"), source, destination, 8, restoreBytes);
    else
        ImageConverter::ConvertBayerImageToBGRU(source, destination);
}

void ImageConverterIpp::ConvertBayer16ImageToBGR(const Image* source, Image* destination)
{
    if (GetMethod(source) == COLOR_PROCESSING_IPP)
        Restore(inConverterIpp.At("ConvertBayer16ImageToBGR"), source, destination, 16, restoreBytesFromWords);
    else
        ImageConverter::ConvertBayer16ImageToBGR(source, destination);
}

void ImageConverterIpp::ConvertBayer16ImageToBGRU(const Image* source, Image* destination)
{
    if (GetMethod(source) == COLOR_PROCESSING_IPP)
        RestoreWithAlpha(inConverterIpp.At("ConvertBayer16ImageToBGRU"), source, destination, 16, restoreBytesFromWords);
    else
        ImageConverter::ConvertBayer16ImageToBGRU(source, destination);
}

void ImageConverterIpp::ConvertBayer16ImageToBGR16(const Image* source, Image* destination)
{
    // Goes to the grey conversion directly, so the base class's check of the tile isn't made for
    // this method.
    if (GetMethod(source) == COLOR_PROCESSING_NONE)
        ConvertMono16ToBGR16(source, destination);
    else if (GetMethod(source) == COLOR_PROCESSING_IPP)
        Restore(inConverterIpp.At("ConvertBayer16ImageToBGR16"), source, destination, 16, restoreWords);
    else
        ImageConverter::ConvertBayer16ImageToBGR16(source, destination);
}

// Mosaics of 10 and 12 bits

/// The format of bytes or words with the tile of a mosaic that has the given depth. Polarised mosaics go to bytes only.
static PixelFormatEnums GetUnpackedFormat(const Site& site, PixelFormatEnums mosaic, int depth, bool inWords)
{
    const SourceFormat format = SourceFormat::Of(mosaic);
    // A mosaic of another depth is refused, so the functions for 10 bits and those for 12 can't
    // stand in for each other.
    if (format.depth != depth || !(inWords ? format.kind == Kind::Bayer : format.IsMosaic()))
        RefuseSource(site, VEXMORA_ERR_INVALID_PARAMETER);
    // `plain` is the format of bytes with the same tile. Its distance from BayerGR8 is added to
    // BayerGR16, which holds only while both groups list their tiles in the same order and
    // spacing: if BayerRG8 comes one after BayerGR8, BayerRG16 must come one after BayerGR16.
    return inWords ? static_cast<PixelFormatEnums>(format.plain - PixelFormat_BayerGR8 + PixelFormat_BayerGR16) : format.plain;
}

PixelFormatEnums ImageConverter::GetBayer8FromBayer10(PixelFormatEnums format)
{
    return GetUnpackedFormat(inConverter.At("GetBayer8FromBayer10"), format, 10, false);
}

PixelFormatEnums ImageConverter::GetBayer16FromBayer10(PixelFormatEnums format)
{
    return GetUnpackedFormat(inConverter.At("GetBayer16FromBayer10"), format, 10, true);
}

PixelFormatEnums ImageConverter::GetBayer8FromBayer12(PixelFormatEnums format)
{
    return GetUnpackedFormat(inConverter.At("GetBayer8FromBayer12"), format, 12, false);
}

PixelFormatEnums ImageConverter::GetBayer16FromBayer12(PixelFormatEnums format)
{
    return GetUnpackedFormat(inConverter.At("GetBayer16FromBayer12"), format, 12, true);
}

// These two layouts keep samples in words through both steps. Any other layout is reached through
// bytes.
static bool HasWords(PixelFormatEnums layout) { return layout == PixelFormat_BGR16 || layout == PixelFormat_RGB16; }

void ImageConverter::DemosaicUnpacked(const Site& site, const Image* source, const Image* unpacked, Image* destination,
                                      PixelFormatEnums layout)
{
    // For words the layout only chooses this branch. Whether red or blue comes first follows from
    // the destination's own format, which Demosaic reads.
    if (HasWords(layout))
        ConvertBayer16ImageToBGR16(unpacked, destination);
    else if (ColourLayout::Of(layout))
        RouteMosaic(unpacked, destination, layout);
    else
        RefuseConversion(site, source->GetPixelFormat(), layout);
}

// Works in two steps: the samples are unpacked into a scratch image with the same tile, then that
// is demosaiced. The scratch image takes over the source's info and with it the requested method,
// which the second step reads from there.
void ImageConverter::ConvertBayer10Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                          bool packed)
{
    // Unpacking to bytes gives up the low bits, so it is done only if the destination has no room
    // for them. The chosen function also refuses a source of the wrong depth before a scratch
    // image is made.
    const PixelFormatEnums format = (HasWords(layout) ? GetBayer16FromBayer10 : GetBayer8FromBayer10)(source->GetPixelFormat());
    const std::shared_ptr<Image> unpacked = MakeScratchImage(*source, format);
    ConvertMono10Helper(source, unpacked.get(), format, pfncLayout, packed);
    DemosaicUnpacked(inConverter.At("ConvertBayer10Helper"), source, unpacked.get(), destination, layout);
}

// The same two steps as for 10 bits. The depth is part of the functions called, so a change to one
// helper usually belongs in the other too.
void ImageConverter::ConvertBayer12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                          bool packed)
{
    const PixelFormatEnums format = (HasWords(layout) ? GetBayer16FromBayer12 : GetBayer8FromBayer12)(source->GetPixelFormat());
    const std::shared_ptr<Image> unpacked = MakeScratchImage(*source, format);
    ConvertMono12Helper(source, unpacked.get(), format, pfncLayout, packed);
    DemosaicUnpacked(inConverter.At("ConvertBayer12Helper"), source, unpacked.get(), destination, layout);
}

void ImageConverter::ConvertBayer10ToBGR(const Image* source, Image* destination, bool pfncLayout, bool packed)
{
    ConvertBayer10Helper(source, destination, PixelFormat_BGR8, pfncLayout, packed);
}

void ImageConverter::ConvertBayer10ToBGRU(const Image* source, Image* destination, bool pfncLayout, bool packed)
{
    ConvertBayer10Helper(source, destination, PixelFormat_BGRa8, pfncLayout, packed);
}

void ImageConverter::ConvertBayer12ToBGR(const Image* source, Image* destination, bool pfncLayout, bool packed)
{
    ConvertBayer12Helper(source, destination, PixelFormat_BGR8, pfncLayout, packed);
}

void ImageConverter::ConvertBayer12ToBGRU(const Image* source, Image* destination, bool pfncLayout, bool packed)
{
    ConvertBayer12Helper(source, destination, PixelFormat_BGRa8, pfncLayout, packed);
}

/// The samples stay where they are, whichever tile the destination's format names.
void ImageConverter::UnpackMosaic(const Site& site, const Image* source, Image* destination, PixelFormatEnums layout)
{
    // Only mosaics of 10 and 12 bits are unpacked. Polarised ones and those of 8 or 16 bits end in
    // the refusal. For a JPEG plane `layout` isn't used.
    const SourceFormat format = Describe(source);
    if (format.kind == Kind::JpegPlane)
        ConvertJPEGMono16Helper(source, destination);
    else if (format.kind == Kind::Bayer && (format.depth == 10 || format.depth == 12))
        UnpackAsGrey(source, destination, layout);
    else
        RefuseSource(site);
}

void ImageConverter::ConvertToRaw8(const Image* source, Image* destination)
{
    UnpackMosaic(inConverter.At("ConvertToRaw8"), source, destination, PixelFormat_BayerRG8);
}

void ImageConverter::ConvertToRaw16(const Image* source, Image* destination)
{
    UnpackMosaic(inConverter.At("ConvertToRaw16"), source, destination, PixelFormat_BayerRG16);
}

} // namespace Vexmora

#include <conversion/ImageConverter.h>

#include <conversion/Conversion.h>
#include <core/ErrorMessages.h>
#include <core/ImageSizes.h>
#include <core/PixelFormats.h>

namespace Vexmora {

/// Formats are equal when their codes are: to the converter an RGB8Packed image is RGB8.
static PixelFormatEnums GetSourceFormat(const Image* source)
{
    return PixelFormatTranslator::GevPixelFormatToEnum(source->GetTLPixelFormat());
}

/// Runs an operation of an image and reports its failure as the converter's.
template <class Call>
static void AsConverter(const Site& site, const Call& call)
{
    try {
        call();
    } catch (const Exception& failure) {
        Raise(site, failure.GetError(), failure.GetErrorMessage());
    }
}

static void DeepCopy(const Image* source, Image* destination)
{
    AsConverter(inConverter.At("Convert"), [&] { Impl(destination).DeepCopy(Impl(source)); });
}

/// Gives the destination the source's description and memory for the new format, or refuses and leaves it as it was.
static void Prepare(const ImageImpl& source, PixelFormatEnums format, ImageImpl& destination)
{
    const ImageGeometry& size = source.geometry;
    if (!source.IsJpeg())
        // Refuses a source that is larger than its buffer.
        source.Pixels(GetPixelsSize(size.width, size.height, PixelFormatTranslator::GetBitsPerPixel(size.pixelFormat)));
    if (destination.GetBufferOwner() == ImageBufferOwner::USER)
        AsConverter(inConverter.At("Convert"), [&] { ImageImpl::ValidateUserManagedImage(source, destination, format); });
    Reshape(destination, size, format, true); // can fail, so it comes before the description is overwritten
    destination.CopyImageFields(source);
    Reshape(destination, size, format, true);
}

/// @throws Exception: no source converts to this format
ImageConverter::Member ImageConverter::FindDestinationMember(const Image* source, PixelFormatEnums format)
{
    switch (format) {
    case PixelFormat_Mono8:
        return &ImageConverter::ConvertToMono8;
    case PixelFormat_BGR8:
        return &ImageConverter::ConvertToBGR;
    case PixelFormat_BGRa8:
        return &ImageConverter::ConvertToBGRU;
    case PixelFormat_RGB8:
        return &ImageConverter::ConvertToRGB;
    case PixelFormat_RGBa8:
        return &ImageConverter::ConvertToRGBU;
    case PixelFormat_BGR16:
        return &ImageConverter::ConvertToBGR16;
    case PixelFormat_RGB16:
        return &ImageConverter::ConvertToRGB16;
    default:
        break;
    }
    using Kind = SourceFormat::Kind;
    const SourceFormat target = SourceFormat::Of(format);
    if (format == PixelFormat_Mono16 || target.kind == Kind::Plane)
        return &ImageConverter::ConvertToMono16;
    if (target.kind == Kind::Bayer && target.depth == 8)
        return &ImageConverter::ConvertToRaw8;
    if (target.kind == Kind::Bayer && target.depth == 16)
        return &ImageConverter::ConvertToRaw16;
    const bool isPolarized = target.kind == Kind::PolarizedMono || target.kind == Kind::PolarizedBayer;
    RefuseConversion(inConverter.At("Convert"), GetSourceFormat(source), format,
                     isPolarized ? VEXMORA_ERR_IM_NOT_SUPPORTED : VEXMORA_ERR_NOT_IMPLEMENTED);
}

/// The members tell JPEG streams by their pixel formats. One whose image has the format of its pixels is decoded for them.
void ImageConverter::Fill(Member fill, const Image* source, Image* destination)
{
    if (!Impl(source).IsJpeg() || PixelFormatTranslator::IsJpegFormat(source->GetPixelFormat()))
        return (this->*fill)(source, destination);
    const Site site = inConverter.At("Convert");
    const PixelFormatEnums plain = GetSourceFormat(source);
    if (plain == destination->GetPixelFormat())
        return Decode(site, source, destination);
    const std::shared_ptr<Image> pixels = MakeScratchImage(*source, plain);
    Decode(site, source, pixels.get());
    (this->*fill)(pixels.get(), destination);
}

std::shared_ptr<Image> ImageConverter::Convert(const Image* source, PixelFormatEnums format)
{
    std::shared_ptr<Image> result = ImageInternal::Make();
    RequireImages(inConverter.At("Convert"), source, result.get());
    if (GetSourceFormat(source) == format && !source->IsCompressed()) {
        DeepCopy(source, result.get());
        return result;
    }
    const Member fill = FindDestinationMember(source, format);
    Prepare(Impl(source), format, Impl(result.get()));
    Impl(result.get()).CopyChunkData(Impl(source));
    Fill(fill, source, result.get());
    return result;
}

void ImageConverter::Convert(const Image* source, PixelFormatEnums format, Image* destination)
{
    const Site site = inConverter.At("Convert");
    RequireImages(site, source, destination);
    RequireDistinct(site, Impl(source), Impl(destination));
    // A JPEG stream can have the code of its pixels, like Mono8. Whoever asks for Mono8 wants the pixels.
    if (GetSourceFormat(source) == format && (!source->IsCompressed() || PixelFormatTranslator::IsJpegFormat(format)))
        return DeepCopy(source, destination);
    const Member fill = FindDestinationMember(source, format);
    Prepare(Impl(source), format, Impl(destination));
    Fill(fill, source, destination);
}

void ImageConverter::Decompress(const Image* source, Image* destination)
{
    const Site site = inConverter.At("Decompress");
    RequireImages(site, source, destination);
    const ImageImpl& from = Impl(source);
    ImageImpl& to = Impl(destination);
    RequireDistinct(site, from, to);
    const std::span<const uint8_t> payload = from.Pixels();
    Reshape(to, from.geometry, GetDecompressedPixelFormat(from.geometry.pixelFormat), false);
    InheritDamage(from, to); // data with holes or flipped bits can decode without a complaint
    try {
        m_decompressor.DecodeCompressedImage(payload, to.Pixels());
    } catch (const std::runtime_error& damage) {
        to.info.incomplete = true;
        to.info.status = VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE;
        LogTrace(site, Priority::Error, ErrorMessages::ImageDecodingFailed(damage.what()), VEXMORA_ERR_IM_DECOMPRESSION);
    }
}

PixelFormatEnums ImageConverter::GetDecompressedPixelFormat(PixelFormatEnums format)
{
    return format == PixelFormat_LLCMono8 ? PixelFormat_Mono8 : format == PixelFormat_LLCBayerRG8 ? PixelFormat_BayerRG8 : format;
}

uint32_t ImageConverter::GetNumDecompressionThreads() const { return m_decompressor.GetNumDecompressionThreads(); }
void ImageConverter::SetNumDecompressionThreads(uint32_t count) { m_decompressor.SetNumDecompressionThreads(count); }

} // namespace Vexmora

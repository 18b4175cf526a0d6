// The members that decode JPEG streams.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

namespace Vexmora {

// The base class has no decoder, so this member and the three below only refuse; ImageConverterIpp
// overrides all four.
void ImageConverter::Decode(const Site& site, const Image* source, Image* destination) const
{
    RefuseConversion(site, source, destination);
}

void ImageConverter::ConvertJPEGMono8Helper(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertJPEGMono8Helper"), source, destination);
}

void ImageConverter::ConvertJPEGColor8Helper(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertJPEGColor8Helper"), source, destination);
}

void ImageConverter::ConvertJPEGMono16Helper(const Image* source, Image* destination)
{
    RefuseConversion(inConverter.At("ConvertJPEGMono16Helper"), source, destination);
}

/// A stream with another size, depth or number of colours than its image says would leave the destination garbled.
void ImageConverterIpp::Decode(const Site& site, const Image* source, Image* destination) const
{
    JPEGExtent written;
    int status = m_jpegDecoder.Decode(*source, *destination, &written);
    // For a Mono8 destination of 640 x 480 with a stride of 640, a stream that yields 240 rows, or
    // rows of 1920 bytes, ends here as a bad header although the decoder was content.
    if (status == JPEG_OK && (written.rowSize != destination->GetStride() || written.rows != destination->GetHeight()))
        status = JPEG_BAD_HEADER;
    // The destination may already have been written to by now, so its pixels mean nothing after
    // this error.
    if (status != JPEG_OK)
        Raise(site, VEXMORA_ERR_IM_DECOMPRESSION, "Failed on JPEG decompression call. Status: " + std::to_string(status));
}

void ImageConverterIpp::ConvertJPEGMono8Helper(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertJPEGMono8Helper");
    const std::shared_ptr<Image> grey = MakeScratchImage(*source, PixelFormat_Mono8);
    // Decoding comes before the check of the destination's format, so a broken stream is reported
    // as such even if the format would be refused too.
    Decode(site, source, grey.get());
    if (!ColourLayout::Of(destination->GetPixelFormat()))
        RefuseConversion(site, grey.get(), destination);
    RouteGrey(grey.get(), destination, destination->GetPixelFormat());
}

void ImageConverterIpp::ConvertJPEGColor8Helper(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertJPEGColor8Helper");
    const PixelFormatEnums format = destination->GetPixelFormat();
    if (format == PixelFormat_BGR8 || format == PixelFormat_RGB8)
        return Decode(site, source, destination);
    if (format != PixelFormat_BGRa8 && format != PixelFormat_RGBa8)
        RefuseConversion(site, PixelFormat_JPEGColor8, format);
    // The scratch image has the colour order of the destination, BGR8 for BGRa8 and RGB8 for
    // RGBa8, so the last step has only the fourth channel to add.
    const std::shared_ptr<Image> colours =
        MakeScratchImage(*source, format == PixelFormat_BGRa8 ? PixelFormat_BGR8 : PixelFormat_RGB8);
    Decode(site, source, colours.get());
    ConvertBGRToBGRU(colours.get(), destination);
}

void ImageConverterIpp::ConvertJPEGMono16Helper(const Image* source, Image* destination)
{
    const Site site = inConverterIpp.At("ConvertJPEGMono16Helper");
    const PixelFormatEnums format = destination->GetPixelFormat();
    if (Describe(source).kind != SourceFormat::Kind::JpegPlane)
        RefuseConversion(site, source, destination, VEXMORA_ERR_IM_NOT_SUPPORTED);
    // These destinations take the decoded words as they are.
    if (format == PixelFormat_Mono16 || Describe(destination).kind == SourceFormat::Kind::Plane)
        return Decode(site, source, destination);
    // Refuses other formats before memory is allocated and the stream is decoded.
    if (format != PixelFormat_Mono8 && format != PixelFormat_RGB16 && format != PixelFormat_BGR16 && !ColourLayout::Of(format))
        RefuseConversion(site, source, destination, VEXMORA_ERR_IM_NOT_SUPPORTED);
    // Once decoded, the plane is an ordinary uncompressed source, and its conversion is looked up
    // by its plain format like any other.
    const std::shared_ptr<Image> plane = MakeScratchImage(*source, Describe(source).plain);
    Decode(site, source, plane.get());
    (this->*FindDestinationMember(plane.get(), format))(plane.get(), destination);
}

} // namespace Vexmora

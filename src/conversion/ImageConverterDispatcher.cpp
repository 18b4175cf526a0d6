#include <conversion/ImageConverterDispatcher.h>

#include <conversion/ImageConverterIpp.h>

namespace Vexmora {

/// Made when the library is loaded, so that a forked child always has it, and never destroyed: clients may convert until the
/// process has ended.
static ImageConverter& converter = *new ImageConverterIpp;

std::shared_ptr<Image> ImageConverterDispatcher::Convert(const Image* source, PixelFormatEnums format)
{
    return converter.Convert(source, format);
}

void ImageConverterDispatcher::Convert(const Image* source, PixelFormatEnums format, Image* destination)
{
    converter.Convert(source, format, destination);
}

void ImageConverterDispatcher::Decompress(const Image* source, Image* destination) { converter.Decompress(source, destination); }

PixelFormatEnums ImageConverterDispatcher::GetDecompressedPixelFormat(PixelFormatEnums format)
{
    return ImageConverter::GetDecompressedPixelFormat(format);
}

uint32_t ImageConverterDispatcher::GetNumDecompressionThreads() { return converter.GetNumDecompressionThreads(); }
void ImageConverterDispatcher::SetNumDecompressionThreads(uint32_t count) { converter.SetNumDecompressionThreads(count); }

} // namespace Vexmora

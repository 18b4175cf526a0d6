#pragma once

#include <vexmora/Image.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

/// The way to the one converter of the process; the operations are ImageConverter's.
class ImageConverterDispatcher
{
public:
    static std::shared_ptr<Image> Convert(const Image* source, PixelFormatEnums format);
    static void Convert(const Image* source, PixelFormatEnums format, Image* destination);
    static void Decompress(const Image* source, Image* destination);
    static PixelFormatEnums GetDecompressedPixelFormat(PixelFormatEnums format);
    static uint32_t GetNumDecompressionThreads();
    static void SetNumDecompressionThreads(uint32_t count);
};

} // namespace Vexmora

#pragma once

#include <core/Singleton.h>
#include <vexmora/Image.h>

#include <memory>

namespace Vexmora {

/// The way to the one converter of the process; the operations are ImageConverter's.
///
/// The converter is made at its first use. It goes, with its decoding threads, when the dispatcher's last user does. A forked
/// child makes a converter of its own. Only the number of decompression threads passes from one converter to the next.
class ImageConverterDispatcher : public Singleton<ImageConverterDispatcher>
{
public:
    ~ImageConverterDispatcher() override;

    std::shared_ptr<Image> Convert(const Image* source, PixelFormatEnums format);
    void Convert(const Image* source, PixelFormatEnums format, Image* destination);
    void Decompress(const Image* source, Image* destination);
    PixelFormatEnums GetDecompressedPixelFormat(PixelFormatEnums format) const;
    uint32_t GetNumDecompressionThreads() const;
    void SetNumDecompressionThreads(uint32_t count);

private:
    static const int s_forkHandlers;
};

} // namespace Vexmora

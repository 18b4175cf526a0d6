#pragma once

#include <vexmora/Image.h>

#include <cstdint>
#include <span>

namespace Vexmora {

enum JPEGStatus : int {
    JPEG_OK = 0,
    JPEG_UNSUPPORTED = -2, ///< neither one component nor three, or no way into the destination's pixel format
    JPEG_BAD_HEADER = -4,  ///< no JPEG stream, or an image larger than the destination
    JPEG_BAD_DATA = -7     ///< damaged, cut short, or compressed in a way that isn't known
};

/// What the samples of a decoded pixel are.
enum class JPEGOrder { GREY, RGB, BGR, RGBA, BGRA, NONE };

/// What a stream was decoded to.
struct JPEGExtent
{
    size_t rowSize = 0; ///< in bytes
    size_t rows = 0;
};

/// Decodes the images that cameras send as JPEG streams.
class JPEGDecoder
{
public:
    /// Writes the pixels from the destination's first byte on, without padding. The stream decides on size and sample type: 8
    /// bits, or 16 bits for streams with 12; the destination's pixel format decides on the order of colours.
    int Decode(const Image& source, Image& destination, JPEGExtent* written = nullptr) const;

    static int Decode(std::span<const uint8_t> stream, JPEGOrder order, std::span<uint8_t> output, JPEGExtent* written = nullptr);
};

/// Decodes sequential streams with 12 bits per sample, which libjpeg can't read.
int DecodeJPEG12(std::span<const uint8_t> stream, JPEGOrder order, std::span<uint8_t> output, JPEGExtent* written = nullptr);

} // namespace Vexmora

#pragma once

#include <simulator/picture/ImageSettings.h>

namespace Simulator {

/// How a compressed pixel format is made from a plain one.
struct Compression
{
    std::string_view name;
    PixelFormat plain;
    int64_t payloadType; ///< as a buffer tells it
    /// Makes the payload from the pixels of the plain format. Its size is a multiple of four, as a chunk's must be.
    std::vector<uint8_t> (*compress)(std::vector<uint8_t> pixels, const ImageSettings& plainImage);

    /// Null for a format that isn't compressed, or whose compression the cameras don't have.
    static const Compression* Of(const PixelFormat& format);
};

/// The image as it is before compression; the image itself if its format is a plain one.
ImageSettings BeforeCompression(ImageSettings image);

/// Bytes that a buffer needs for the image. Compression can make an image larger, a small one above all.
size_t RoomFor(const ImageSettings& image);

} // namespace Simulator

#pragma once

#include <simulator/picture/PreparedImage.h>

#include <memory>
#include <mutex>

namespace Simulator {

/// Writes the images of one stream. Any thread may call it, without the producer's lock.
class ImageMaker
{
public:
    /// Whether the scene can be sent in this format. The cameras offer no others.
    static bool CanMake(const PixelFormat& format);

    /// Writes as much of the frame with this number as there is room for. Answers the size of the whole image.
    size_t Write(const ImageSettings& settings, uint64_t frame, std::span<uint8_t> out);

private:
    std::shared_ptr<const PreparedImage> Prepare(const ImageSettings& settings);

    std::mutex m_mutex;       ///< guards the members below; held while an image is prepared
    ImageSettings m_settings; ///< those of the latest frame
    std::shared_ptr<const PreparedImage> m_image;
};

} // namespace Simulator

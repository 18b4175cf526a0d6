/*
 * Writes a plain format straight into the caller's memory, and a compressed one by way of a
 * temporary vector of plain pixels. The prepared image is kept and used again for as long as the
 * settings stay equal.
 */
#include <simulator/picture/ImageMaker.h>

#include <simulator/picture/Compression.h>

#include <algorithm>

namespace Simulator {

bool ImageMaker::CanMake(const PixelFormat& format)
{
    return format.code != 0 && (PixelLayout::Of(format) || Compression::Of(format));
}

size_t ImageMaker::Write(const ImageSettings& settings, uint64_t frame, std::span<uint8_t> out)
{
    const Compression* compression = Compression::Of(*settings.format);
    if (!compression) {
        Prepare(settings)->CopyFrame(frame, out);
        return settings.Size();
    }
    const ImageSettings plain = BeforeCompression(settings);
    std::vector<uint8_t> pixels(plain.Size());
    Prepare(plain)->CopyFrame(frame, pixels);
    const std::vector<uint8_t> payload = compression->compress(std::move(pixels), plain);
    // Cut to the room there is, while the full size is still returned, so the caller can notice
    // the difference.
    std::copy_n(payload.begin(), std::min(payload.size(), out.size()), out.begin());
    return payload.size();
}

std::shared_ptr<const PreparedImage> ImageMaker::Prepare(const ImageSettings& settings)
{
    const std::lock_guard lock(m_mutex);
    if (!m_image || m_settings != settings) {
        m_image = std::make_shared<PreparedImage>(settings);
        m_settings = settings;
    }
    // Shared ownership lets a caller go on copying after the lock is released, even if another
    // thread replaces the image.
    return m_image;
}

} // namespace Simulator

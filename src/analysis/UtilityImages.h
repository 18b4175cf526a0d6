#pragma once
// How the image utilities get from the handles that they are given to pixels that they may touch.

#include <analysis/SampleSpan.h>
#include <image/ImagePtrInternal.h>
#include <image/PixelGuard.h>

#include <span>

namespace Vexmora {

/// The image behind a handle; `name` is the parameter's, for the message.
/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the handle is empty
ImageImpl& RequireImage(const Site& site, const ImagePtr& image, const char* name);

/// The same for an image that must have pixels.
/// @throws Exception VEXMORA_ERR_INVALID_BUFFER, with the message `released`: its buffer was given back
ImageImpl& RequireFilledImage(const Site& site, const ImagePtr& image, const char* name, const char* released);

/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the two differ in their size or offsets
void RequireSameRegion(const Site& site, const ImageImpl& source, const ImageImpl& destination);

/// The bytes of an image's pixels with nothing between the rows. Sides from a damaged file may give a size that no buffer has.
uint64_t PackedSize(const ImageGeometry& geometry, uint64_t bitsPerPixel);

/// A new image, with uninitialised pixels, for what is made of `source`.
/// @throws Exception VEXMORA_ERR_INVALID_BUFFER: the source claims more pixels than its buffer holds, as a damaged file can
ImagePtr MakeResult(const Site& site, const ImageImpl& source, uint64_t width, uint64_t height, PixelFormatEnums format);
/// With the source's size and offsets.
ImagePtr MakeResult(const Site& site, const ImageImpl& source, PixelFormatEnums format);

/// The source and the destination of a utility, whose pixels stay in place for as long as this object lives. Rows have no
/// padding. Where the result would overwrite pixels of the source that are still to be read, a copy of them is the source.
class UtilityImages
{
public:
    /// @throws Exception: as RequireFilledImage, or VEXMORA_ERR_INVALID_PARAMETER for a compressed image
    UtilityImages(const Site& site, const ImageImpl& source, ImageImpl& destination, const char* released);

    /// All samples of the image, `perPixel` for each of its pixels.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER: its buffer holds fewer
    template <class Sample>
    SampleSpan<Sample> Source(size_t perPixel = 1) const
    {
        return Samples<Sample>(*m_source, perPixel);
    }

    template <class Sample>
    SampleSpan<Sample> Destination(size_t perPixel = 1) const
    {
        ImageInfo& info = m_destination.info; // what it says of the old samples goes with them
        info.hasCRC = false;
        info.dataAbsoluteMin.reset();
        info.dataAbsoluteMax.reset();
        const SampleSpan<Sample> samples = Samples<Sample>(m_destination, perPixel);
        ClearBehind(samples.Size() * sizeof(Sample));
        return samples;
    }

    /// The image that the source's pixels are read from.
    const ImageImpl& GetSource() const { return *m_source; }

private:
    template <class Sample>
    static SampleSpan<Sample> Samples(const ImageImpl& image, size_t perPixel)
    {
        const std::span<uint8_t> bytes = image.Pixels(PackedSize(image.geometry, 8 * sizeof(Sample) * perPixel));
        return {bytes.data(), bytes.size() / sizeof(Sample)};
    }

    /// Some images have more bytes than their samples need, as those of YCbCr709_422_8. They mustn't show old memory.
    void ClearBehind(uint64_t size) const;

    PixelGuard m_guard;
    ImagePtr m_copy;
    const ImageImpl* m_source;
    ImageImpl& m_destination;
};

} // namespace Vexmora

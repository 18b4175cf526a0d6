/*
 * Checks the images given to a utility, makes images for results and gets source and destination
 * ready for the loops. The Require functions raise an error or return, so code after them can rely
 * on what they tested. A UtilityImages object first takes its guard, then checks both images, and
 * last decides whether the source must be copied.
 */
#include <analysis/UtilityImages.h>

#include <core/ErrorMessages.h>
#include <core/ImageSizes.h>

#include <algorithm>

namespace Vexmora {

// The guard here ends with the function. A caller that goes on to use the pixels needs one of its
// own, as UtilityImages has. The order of the tests decides which message an image gets that fails
// both.
static void RequirePixels(const Site& site, const ImageImpl& image, const char* released)
{
    const PixelGuard guard(site, image);
    guard.Require(image, released);
    if (!image.GetData())
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ImageNotInitialized());
}

ImageImpl& RequireImage(const Site& site, const ImagePtr& image, const char* name)
{
    if (!image.IsValid())
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized(name));
    return ImageInternal::GetImpl(image);
}

ImageImpl& RequireFilledImage(const Site& site, const ImagePtr& image, const char* name, const char* released)
{
    ImageImpl& found = RequireImage(site, image, name);
    RequirePixels(site, found, released);
    return found;
}

void RequireSameRegion(const Site& site, const ImageImpl& source, const ImageImpl& destination)
{
    const ImageGeometry& from = source.geometry;
    const ImageGeometry& to = destination.geometry;
    if (from.width != to.width || from.height != to.height || from.xOffset != to.xOffset || from.yOffset != to.yOffset)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName(
                  "The source and destination image have different width, height, x offset, and/or y offset.",
                  "srcImage or destImage"));
}

uint64_t PackedSize(const ImageGeometry& geometry, uint64_t bitsPerPixel)
{
    // Takes the whole picture as a single row, which leaves no room for padding: 3 x 2 pixels of
    // 16 bits need 12 bytes.
    return GetRowStride(MultiplySizes(geometry.width, geometry.height), bitsPerPixel);
}

ImagePtr MakeResult(const Site& site, const ImageImpl& source, uint64_t width, uint64_t height, PixelFormatEnums format)
{
    const PixelGuard guard(site, source);
    // This comes before the new image is made, so that a false size in the source is not used to
    // allocate one.
    if (source.GetData()) // else the caller has more to say than that the pixels don't suffice
        source.RequireCredibleSize(site);
    ImagePtr image = Image::Create();
    image->ResetImage(width, height, 0, 0, format);
    return image;
}

ImagePtr MakeResult(const Site& site, const ImageImpl& source, PixelFormatEnums format)
{
    ImagePtr image = MakeResult(site, source, source.geometry.width, source.geometry.height, format);
    // The other overload sets the offsets to 0. With the source's own, the result covers the same
    // region and passes RequireSameRegion.
    ImageGeometry& geometry = ImageInternal::GetImpl(image).geometry;
    geometry.xOffset = source.geometry.xOffset;
    geometry.yOffset = source.geometry.yOffset;
    return image;
}

UtilityImages::UtilityImages(const Site& site, const ImageImpl& source, ImageImpl& destination, const char* released)
    : m_guard(site, source, destination)
    , m_source(&source)
    , m_destination(destination)
{
    // RequirePixels guards each image again while m_guard already holds it, so a PixelGuard has to
    // allow nesting.
    for (const auto& [image, name] : {std::pair(&source, "srcImage"), {&destination, "destImage"}}) {
        RequirePixels(site, *image, released);
        if (image->IsCompressed())
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
                  ErrorMessages::InvalidParameterName("A compressed image must be converted first.", name));
    }

    // In place, a result may replace only the pixel it comes from. If 8-bit samples became 16-bit
    // ones in the same memory, writing sample 1 would cover bytes 2 and 3 before they are read;
    // the sizes differ then, and the source is copied.
    const bool isPixelForPixel = source.GetData() == destination.GetData() &&
                                 source.geometry.width == destination.geometry.width &&
                                 source.GetImageSize() == destination.GetImageSize();
    if (!isPixelForPixel && source.SharesMemoryWith(destination)) {
        m_copy = Image::Create();
        ImageInternal::GetImpl(m_copy).DeepCopy(source);
        // m_copy owns the image that m_source now points to, so it has to stay set as long as the
        // source is read.
        m_source = &ImageInternal::GetImpl(m_copy);
    }
}

void UtilityImages::ClearBehind(uint64_t size) const
{
    const std::span<uint8_t> bytes = m_destination.Pixels();
    // The minimum keeps subspan within its range: where the samples fill the buffer, the rest is
    // empty and nothing is cleared. Of 100 bytes with 96 in use, the last 4 become 0.
    std::ranges::fill(bytes.subspan(std::min(size, bytes.size())), 0);
}

} // namespace Vexmora

/*
 * Holds what the conversion members share: checks of their images, scratch images, refusals, and
 * Transform, which runs a row kernel over an image. Transform checks both images and their sizes
 * first and then picks one of two ways: kernels that span rows get the pixels as one run, the
 * others go row by row with the strides of both images. The refusals all end in Raise and differ
 * in the text and code they give.
 */
#include <conversion/Conversion.h>

#include <core/ErrorMessages.h>
#include <core/ImageSizes.h>

#include <algorithm>
#include <functional>

namespace Vexmora {

int GetWordDepth(const Image* image)
{
    const SourceFormat format = Describe(image);
    // Packed samples and all other depths give 16, even where fewer bits are used.
    return !format.IsPacked() && (format.depth == 10 || format.depth == 12) ? format.depth : 16;
}

int UnlessDisparity(const Image* image, int depth)
{
    // A missing image gives the plain depth, so this can be asked before the images are checked.
    return image && image->GetImagePayloadType() == VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1 ? 14 : depth;
}

void RequireImages(const Site& site, const Image* source, const Image* destination)
{
    if (!source || !source->GetData())
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("Input image"));
    if (!destination)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("Destination image"));
}

void RequireDistinct(const Site& site, const ImageImpl& source, const ImageImpl& destination)
{
    // Two image objects can lie on the same memory, so comparing them alone isn't enough: writing
    // the result would overwrite pixels that are still to be read.
    if (&source == &destination || source.SharesMemoryWith(destination))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Destination image is same as source.");
}

void Reshape(ImageImpl& image, const ImageGeometry& size, PixelFormatEnums format, bool keepDescription)
{
    image.ResetImage(size.width, size.height, size.xOffset, size.yOffset, format, keepDescription);
    if (keepDescription)
        return;
    // Everything that described the old pixels is dropped. The three fields about the payload are
    // read after ResetImage, so they carry over what it left there.
    ImageInfo blank;
    blank.tlPayloadType = image.info.tlPayloadType;
    blank.validPayloadSize = image.info.validPayloadSize;
    blank.dataSize = image.info.dataSize;
    image.info = blank;
}

std::shared_ptr<Image> MakeScratchImage(uint64_t width, uint64_t height, PixelFormatEnums format)
{
    std::shared_ptr<Image> made = ImageInternal::Make();
    Impl(made.get()).ResetImage(width, height, 0, 0, format);
    return made;
}

std::shared_ptr<Image> MakeScratchImage(const Image& model, PixelFormatEnums format)
{
    std::shared_ptr<Image> made = MakeScratchImage(model.GetWidth(), model.GetHeight(), format);
    ImageInfo& info = Impl(made.get()).info;
    info = Impl(&model).info;
    // The info is copied whole, so that settings such as the requested method reach the next step.
    // These flags must go, since the scratch image holds plain pixels without chunk data.
    info.losslessCompressed = info.jpegCompressed = info.hasChunkData = false;
    return made;
}

void InheritDamage(const ImageImpl& source, ImageImpl& result)
{
    ImageInfo& info = result.info;
    // The result's own error wins over the source's. The flags below are joined instead, so damage
    // on either side stays visible.
    if (info.status == VEXMORA_IMAGE_STATUS_NO_ERROR)
        info.status = source.info.status;
    info.incomplete |= source.info.incomplete;
    std::ranges::transform(info.bufferErrors, source.info.bufferErrors, info.bufferErrors.begin(), std::logical_or());
}

/// The bytes of an image that is one run of packed pixels. The size of an image counts whole bytes of each row only, so the last
/// pixels can lie behind it: as much of them is taken as was delivered.
static std::span<const uint8_t> GetRun(const ImageImpl& image, uint64_t bitsPerPixel)
{
    const ImageGeometry& size = image.geometry;
    const std::span<const uint8_t> counted = image.Pixels(GetPixelsSize(size.width, size.height, bitsPerPixel));
    // Five pixels of 12 bits in 3 rows: a row counts 7 whole bytes, 21 in all, but the run has 180
    // bits and needs 23. With 22 bytes delivered 22 are taken, with 30 the full 23, and never
    // fewer than the 21.
    const uint64_t whole = (size.width * bitsPerPixel * size.height + 7) / 8;
    return whole == counted.size() ? counted : image.Pixels(std::clamp<uint64_t>(image.Payload().size(), counted.size(), whole));
}

void Transform(const Site& site, const Image* source, Image* destination, const Kernels::RowKernel& kernel)
{
    RequireImages(site, source, destination);
    const ImageImpl& from = Impl(source);
    const ImageImpl& to = Impl(destination);
    const uint64_t width = from.geometry.width, height = from.geometry.height;
    // An empty source is no failure, and the destination's size doesn't matter then.
    if (width == 0 || height == 0)
        return;
    // A larger destination is allowed: only the source's width and height are written.
    if (to.geometry.width < width || to.geometry.height < height)
        RefuseConversion(site, source, destination, VEXMORA_ERR_BUFFER_TOO_SMALL);

    const uint64_t targetRowSize = MultiplySizes(width, kernel.TargetBits() / 8);
    // Such a kernel may find a row's start in the middle of a byte, so strides are of no use. It
    // writes its pixels without gaps, as one run of `height` rows.
    if (kernel.SpansRows())
        kernel.Convert(GetRun(from, kernel.SourceBits()), to.Pixels(MultiplySizes(targetRowSize, height)).data(), width * height);
    else
        kernel.ConvertRows(from.Rows(MultiplySizes(width, kernel.SourceBits()) / 8).data(), from.geometry.stride,
                           to.Rows(targetRowSize).data(), to.geometry.stride, width, height);
}

// The order is relative to RGB, so the BGR layouts are the reversed ones. DemosaicUnpacked also
// uses the empty result to tell which layouts it can't serve.
std::optional<ColourLayout> ColourLayout::Of(PixelFormatEnums format)
{
    switch (format) {
    case PixelFormat_BGR8:
        return ColourLayout{3, Kernels::Order::Reversed};
    case PixelFormat_BGRa8:
        return ColourLayout{4, Kernels::Order::Reversed};
    case PixelFormat_RGB8:
        return ColourLayout{3, Kernels::Order::Kept};
    case PixelFormat_RGBa8:
        return ColourLayout{4, Kernels::Order::Kept};
    default:
        return std::nullopt;
    }
}

void RefuseConversion(const Site& site, PixelFormatEnums from, PixelFormatEnums to, Error code)
{
    Raise(site, code, ErrorMessages::PixelFormatConversionFailed(from, to));
}

void RefuseConversion(const Site& site, const Image* source, const Image* destination, Error code)
{
    // Both formats are read for the message, so missing images have to be reported first.
    RequireImages(site, source, destination);
    RefuseConversion(site, source->GetPixelFormat(), destination->GetPixelFormat(), code);
}

void RefuseSource(const Site& site, Error code) { Raise(site, code, ErrorMessages::PixelFormatConversionNotSupported()); }

} // namespace Vexmora

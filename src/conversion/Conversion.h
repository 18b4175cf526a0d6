#pragma once
// What the members of converter and processor share: the test of their two images, the way from images to row kernels, and their
// refusals.

#include <conversion/SourceFormat.h>
#include <core/Failure.h>
#include <image/ImagePtrInternal.h>
#include <kernels/RowKernels.h>

namespace Vexmora {

// Traces name the class of a member, whichever file holds its family.
inline constexpr Place inConverter{"ImageConverter.cpp", "Vexmora::ImageConverter::"};
inline constexpr Place inConverterIpp{"ImageConverterIpp.cpp", "Vexmora::ImageConverterIpp::"};
inline constexpr Place inProcessor{"ImageProcessorImpl.cpp", "Vexmora::ImageProcessorImpl::"};

inline constexpr const char* bufferNotAvailable = "Image buffer not available when converting image.";

/// @throws Exception VEXMORA_ERR_INVALID_ADDRESS: the handle is empty
inline Image* GetImage(const ImagePtr& handle) { return static_cast<Image*>(handle.operator->()); }
inline ImageImpl& Impl(const Image* image) { return ImageInternal::GetImpl(*image); }
/// A null image is of no family; the member that gets it says what is wrong.
inline SourceFormat Describe(const Image* image) { return image ? SourceFormat::Of(image->GetPixelFormat()) : SourceFormat(); }

/// The significant bits of an image with a word for each sample: 10 or 12 where its format says so, else 16.
int GetWordDepth(const Image* image);
/// Disparities have 14 bits, whatever their format says; other images have the given depth.
int UnlessDisparity(const Image* image, int depth);

/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: an image is null, or the source has no data
void RequireImages(const Site& site, const Image* source, const Image* destination);
/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the two are one image, or their pixels share memory
void RequireDistinct(const Site& site, const ImageImpl& source, const ImageImpl& destination);

/// Gives an image the size and format for new pixels, which aren't compressed. The frame that an image showed before must leave
/// nothing of its description, unless that is the new one's already.
void Reshape(ImageImpl& image, const ImageGeometry& size, PixelFormatEnums format, bool keepDescription);
/// An intermediate image, whose pixels are whatever was there before.
std::shared_ptr<Image> MakeScratchImage(uint64_t width, uint64_t height, PixelFormatEnums format);
/// With the size and the description of another image, but not compressed and without chunk data.
std::shared_ptr<Image> MakeScratchImage(const Image& model, PixelFormatEnums format);
/// Tells a result what was wrong with an image that it is made from. Of several statuses it keeps the first.
void InheritDamage(const ImageImpl& source, ImageImpl& result);

/// Tests the images, then sends all pixels of the source through a kernel into the destination.
/// @throws Exception: as RequireImages; VEXMORA_ERR_BUFFER_TOO_SMALL: the destination is the smaller image
/// @throws Exception VEXMORA_ERR_INVALID_BUFFER: an image is larger than its buffer
void Transform(const Site& site, const Image* source, Image* destination, const Kernels::RowKernel& kernel);

/// A layout of 3 or 4 bytes a pixel.
struct ColourLayout
{
    int channels;
    Kernels::Order fromRedFirst;

    /// Nothing for formats other than BGR8, BGRa8, RGB8 and RGBa8.
    static std::optional<ColourLayout> Of(PixelFormatEnums format);
};

/// "Error converting source image from pixel format …"
[[noreturn]] void RefuseConversion(const Site& site, PixelFormatEnums from, PixelFormatEnums to,
                                   Error code = VEXMORA_ERR_NOT_IMPLEMENTED);
[[noreturn]] void RefuseConversion(const Site& site, const Image* source, const Image* destination,
                                   Error code = VEXMORA_ERR_NOT_IMPLEMENTED);
/// "The input pixel format is not supported …"
[[noreturn]] void RefuseSource(const Site& site, Error code = VEXMORA_ERR_NOT_IMPLEMENTED);

} // namespace Vexmora

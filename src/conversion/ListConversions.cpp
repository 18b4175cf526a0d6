// The members of the image processor that make one image of four colour planes.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterDispatcher.h>
#include <conversion/ImageProcessorImpl.h>
#include <core/ErrorMessages.h>
#include <core/ImageSizes.h>
#include <image/PixelGuard.h>
#include <kernels/Threads.h>

#include <algorithm>

namespace Vexmora {

static const Place& here = inProcessor;

using Kind = SourceFormat::Kind;

// Also the length of `tileOrder`, and therefore what FindPlane returns for a format that is not a
// plane. The comparisons with planeCount below rely on the two being equal.
static constexpr unsigned planeCount = 4;
// Reported both for one image listed twice and for two images of the same colour plane.
static const char* const duplicateImages = "Duplicate images found in the source image list.";

/// The planes in the order of an RG tile, row by row.
static constexpr std::array tileOrder = {PixelFormat_R12, PixelFormat_GR12, PixelFormat_GB12, PixelFormat_B12};

/// Where a plane stands in `tileOrder`; behind its end for other formats.
static size_t FindPlane(PixelFormatEnums format) { return size_t(std::ranges::find(tileOrder, format) - tileOrder.begin()); }

/// The other tiles are the RG tile with its columns exchanged (bit 0), its rows (bit 1), or both.
static size_t GetTileShift(PixelFormatEnums mosaicFormat)
{
    // The plain format brings mosaics of other depths down to the 8-bit tiles compared here. RG
    // tiles, and formats that match none of the three, get 0.
    const PixelFormatEnums tile = SourceFormat::Of(mosaicFormat).plain;
    return tile == PixelFormat_BayerGR8 ? 1 : tile == PixelFormat_BayerGB8 ? 2 : tile == PixelFormat_BayerBG8 ? 3 : 0;
}

[[noreturn]] static void RefusePlane(const Site& site, PixelFormatEnums format)
{
    Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED,
          "Pixel format " + ErrorMessages::PixelFormatName(format) + " in the image list is not supported for conversion.");
}

bool ImageProcessorImpl::HasDuplicateImages(const ImageList& images)
{
    // Compares what the pointers refer to, so two separate pointers to one image count as a
    // duplicate. Each pair is looked at once.
    for (unsigned i = 0; i < images.GetSize(); ++i)
        for (unsigned j = 0; j < i; ++j)
            if (&ImageInternal::GetImpl(images[i]) == &ImageInternal::GetImpl(images[j]))
                return true;
    return false;
}

bool ImageProcessorImpl::IsSupportedDestinationPixelFormat(PixelFormatEnums format)
{
    // Bayer results are woven from the planes directly, the other formats are made from a mosaic
    // in ConvertPlanes. Both need an entry here, since ConvertPlanes refuses what this function
    // does not accept.
    const SourceFormat target = SourceFormat::Of(format);
    return (target.kind == Kind::Bayer && !target.IsPacked() && target.depth != 10) || ColourLayout::Of(format) ||
           format == PixelFormat_Mono8 || format == PixelFormat_Mono16 || format == PixelFormat_RGB16 ||
           format == PixelFormat_BGR16;
}

void ImageProcessorImpl::ValidateSrcImageList(const ImageList& planes)
{
    const Site site = here.At("ValidateSrcImageList");
    // The count is checked first, because the code that follows indexes exactly four planes.
    if (planes.GetSize() != planeCount)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              "Invalid number of images in the source image list. Expected 4 images in the image list.");
    for (unsigned i = 0; i < planeCount; ++i) {
        // Has to precede GetImpl, which needs an image behind the pointer.
        if (!planes[i].IsValid())
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("srcImage"));
        const ImageImpl& plane = ImageInternal::GetImpl(planes[i]);
        // Held for this one plane and this pass only; ConvertPlanes later takes a guard over all
        // planes and the destination together.
        const PixelGuard guard(site, plane);
        guard.Require(plane, bufferNotAvailable);
        if (!plane.GetData())
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ImageNotInitialized());
        plane.RequireCredibleSize(site);
    }
    // Waits until the loop has shown that all four pointers are valid, as it looks at the images
    // behind them.
    if (HasDuplicateImages(planes))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, duplicateImages);
    // A plane is either one of the four plain formats or a JPEG plane, which DecodedPlanes will
    // decode. Whether each colour is there once is left to ArrangePlanes, which sees the decoded
    // formats.
    for (unsigned i = 0; i < planeCount; ++i)
        if (const PixelFormatEnums format = planes[i]->GetPixelFormat();
            FindPlane(format) == planeCount && SourceFormat::Of(format).kind != Kind::JpegPlane)
            RefusePlane(site, format);
}

/// The planes by their places in the mosaic's tile, row by row.
static std::array<const ImageImpl*, planeCount> ArrangePlanes(const Site& site, const ImageList& planes,
                                                              PixelFormatEnums mosaicFormat)
{
    const size_t shift = GetTileShift(mosaicFormat);
    const ImageGeometry& first = ImageInternal::GetImpl(planes[0]).geometry;
    std::array<const ImageImpl*, planeCount> tile = {};
    for (unsigned i = 0; i < planeCount; ++i) {
        const ImageImpl& plane = ImageInternal::GetImpl(planes[i]);
        // InterleaveTmpl takes width and height from one plane and reads all four with them, so a
        // smaller plane would be read past its end.
        if (plane.geometry.width != first.width || plane.geometry.height != first.height)
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Image row or columns are inconsistent across the image list.");
        const size_t place = FindPlane(plane.geometry.pixelFormat);
        if (const std::string& name = plane.geometry.pixelFormatName; place == planeCount)
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
                  shift == 0 ? "Pixel format " + name + " is not supported for interleaving."
                             : "pixelFormat: " + name + " is not supported.");
        // The exclusive or exchanges columns and rows. For a GR mosaic the shift is 1: R12 moves
        // from place 0 to 1 and GR12 from 1 to 0. For BG it is 3, and R12 and B12 change places.
        tile[place ^ shift] = &plane;
    }
    // Four planes fill four places, so an empty place means that two planes share a format. Two
    // R12 planes without a B12 plane leave one place null.
    if (std::ranges::count(tile, nullptr) > 0)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, duplicateImages);
    return tile;
}

/// Of the first plane that has any.
static void CopyChunkData(const ImageList& planes, ImageImpl& mosaic)
{
    for (unsigned i = 0; i < planeCount && !mosaic.info.hasChunkData; ++i)
        mosaic.CopyChunkData(ImageInternal::GetImpl(planes[i]));
}

// `Sample` is the type of the destination's samples. The planes are read as uncompressed two-byte
// words in either case, so compressed ones must have been decoded before.
template <class Sample>
void ImageProcessorImpl::InterleaveTmpl(const ImageList& planes, PixelFormatEnums mosaicFormat, Image* destination)
{
    // Runs before the destination is reshaped, so a list that is refused here leaves it unchanged.
    const std::array<const ImageImpl*, planeCount> tile = ArrangePlanes(here.At("InterleaveTmpl"), planes, mosaicFormat);
    const uint64_t width = tile[0]->geometry.width, height = tile[0]->geometry.height;
    std::array<const uint8_t*, planeCount> samples = {};
    std::ranges::transform(tile, samples.begin(),
                           [&](const ImageImpl* plane) { return plane->Rows(MultiplySizes(width, 2)).data(); });

    ImageImpl& mosaic = Impl(destination);
    // Each plane holds one pixel of every 2 x 2 tile: four planes of 640 x 480 make a mosaic of
    // 1280 x 960.
    ImageGeometry size;
    size.width = 2 * width;
    size.height = 2 * height;
    Reshape(mosaic, size, mosaicFormat, false);
    CopyChunkData(planes, mosaic);
    // The mosaic contains pixels of all four planes, so it takes over the damage of each.
    for (unsigned i = 0; i < planeCount; ++i)
        InheritDamage(ImageInternal::GetImpl(planes[i]), mosaic);

    const int depth = SourceFormat::Of(mosaicFormat).depth;
    const uint64_t rowSize = size.width * sizeof(Sample);
    // Must be asked for after Reshape, which gives the mosaic its new size. Its rows are stepped
    // by `rowSize`, those of the planes by their own strides.
    uint8_t* const pixels = mosaic.Rows(rowSize).data();
    Kernels::ShareRows(int64_t(size.height), [&](uint64_t first, uint64_t end) {
        for (uint64_t y = first; y < end; ++y) {
            // Two rows of the mosaic use the same row of the planes. Row 4 weaves row 2 of places
            // 0 and 1, and row 5 weaves row 2 of places 2 and 3.
            const auto row = [&](size_t place) { return samples[place] + y / 2 * tile[place]->geometry.stride; };
            Kernels::Interleave(row(y % 2 * 2), row(y % 2 * 2 + 1), pixels + y * rowSize, width, depth);
        }
    });
}

/// The planes of a list without compression. Those that had none are shared, not copied.
class DecodedPlanes
{
public:
    explicit DecodedPlanes(const ImageList& planes)
    {
        // Keeps the order of the list, and the new list keeps the decoded images alive as long as
        // this object.
        for (unsigned i = 0; i < planeCount; ++i)
            m_list.Add(planes[i]->IsCompressed() ? Decode(GetImage(planes[i])) : planes[i]);
    }

    const ImageList& GetList() const { return m_list; }

private:
    static ImagePtr Decode(const Image* plane)
    {
        const SourceFormat format = Describe(plane);
        if (format.kind != Kind::JpegPlane)
            RefusePlane(here.At("Convert"), plane->GetPixelFormat());
        const std::shared_ptr<Image> decoded = MakeScratchImage(*plane, format.plain);
        ImageConverterDispatcher::Convert(plane, format.plain, decoded.get());
        // Decoding fills only a scratch image, so the chunk data is carried over here; otherwise
        // the mosaic would find none on a compressed plane.
        Impl(decoded.get()).CopyChunkData(Impl(plane));
        return ImagePtrInternal(decoded);
    }

    ImageList m_list;
};

/// `isNew`: the destination is an empty image that may be replaced by another.
void ImageProcessorImpl::ConvertPlanes(const ImageList& planes, ImagePtr& destination, PixelFormatEnums format, bool isNew) const
{
    const Site site = here.At("Convert");
    // Must come first: the guard and the lambda below take four valid images for granted.
    ValidateSrcImageList(planes);
    if (!IsSupportedDestinationPixelFormat(format))
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED,
              "Pixel format " + ErrorMessages::PixelFormatName(format) +
                  " is not supported as a destination pixel format for conversion.");

    // With `isNew` the assignment at the end makes `destination` let go of the empty image, which
    // the guard still names at that moment.
    const ImagePtr target = destination; // outlives the guard
    const auto plane = [&](unsigned i) -> const ImageImpl& { return ImageInternal::GetImpl(planes[i]); };
    const PixelGuard guard(site, plane(0), plane(1), plane(2), plane(3), ImageInternal::GetImpl(target));
    for (unsigned i = 0; i < planeCount; ++i) {
        guard.Require(plane(i), bufferNotAvailable);
        // The planes are still being read while the target is reshaped and written, so none of
        // them may be the target.
        RequireDistinct(site, plane(i), ImageInternal::GetImpl(target));
    }

    const DecodedPlanes decoded(planes);
    // A Bayer result needs no colour processing, so the planes are woven straight into the target,
    // as bytes for a depth of 8 and as words for the others.
    if (const SourceFormat result = SourceFormat::Of(format); result.kind == Kind::Bayer)
        return (result.depth == 8 ? InterleaveTmpl<uint8_t> : InterleaveTmpl<uint16_t>)(decoded.GetList(), format,
                                                                                        GetImage(target));

    const ImageImpl& first = ImageInternal::GetImpl(decoded.GetList()[0]);
    first.Rows(MultiplySizes(first.geometry.width, 2)); // refuses a size without pixels before memory is asked for
    // Other formats take a detour through a 16-bit RG mosaic, which has room for the 12-bit planes
    // and is then converted like any single image, with the colour processing of this processor.
    const std::shared_ptr<Image> mosaic =
        MakeScratchImage(2 * first.geometry.width, 2 * first.geometry.height, PixelFormat_BayerRG16);
    InterleaveTmpl<uint16_t>(decoded.GetList(), PixelFormat_BayerRG16, mosaic.get());
    // Without a destination ConvertInto returns a new image, which replaces the empty one.
    // Otherwise the caller's own image is filled and the empty return value is dropped.
    if (isNew)
        destination = ConvertInto(mosaic.get(), nullptr, format);
    else
        ConvertInto(mosaic.get(), GetImage(target), format);
}

void ImageProcessorImpl::Convert(const ImageList& planes, ImagePtr& destination, PixelFormatEnums format) const
{
    ConvertPlanes(planes, destination, format, false);
}

ImagePtr ImageProcessorImpl::Convert(const ImageList& planes, PixelFormatEnums format) const
{
    ImagePtr result = Image::Create();
    // Nobody else holds the image just created, so it may be replaced.
    ConvertPlanes(planes, result, format, true);
    return result;
}

} // namespace Vexmora

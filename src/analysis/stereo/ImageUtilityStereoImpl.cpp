/*
 * Stands between the image interface and the filters on planes. An operation resolves its images,
 * holds a guard on them, checks payload type, format and size as far as it needs them, and then
 * passes planes of the pixels to the Stereo functions. Forms that return a filtered image work on
 * a copy, while the FromImage forms change the caller's image. ProcessDisparityFromImage strings
 * the latter into chains in which each step starts from the disparities that the step before left.
 * Failed checks raise; a pixel without a valid disparity gives false instead.
 */
#include <analysis/stereo/ImageUtilityStereoImpl.h>

#include <analysis/UtilityImages.h>
#include <analysis/stereo/Filters.h>
#include <analysis/stereo/PointCloudInternal.h>
#include <analysis/stereo/Points.h>
#include <conversion/ImageProcessorImpl.h>
#include <core/ErrorMessages.h>
#include <vexmora/Camera.h>

#include <algorithm>
#include <limits>

namespace Vexmora {

// At joins an operation's name to this place, and the result tells Raise where the error came
// from.
static const Place here{"ImageUtilityStereoImpl.cpp", "Vexmora::ImageUtilityStereoImpl::"};

namespace {

using Stereo::Plane;

// Checks

void RequireDisparityType(const Site& site, const ImageImpl& image)
{
    // The payload type says what the pixels mean, not how they are stored, so operations that read
    // 16-bit samples call RequireMono16 as well.
    if (image.info.imagePayloadType != VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1)
        Raise(site, VEXMORA_ERR_IM_INVALID_IMAGE_TYPE, "Input disparity image is not a disparity sensor image type.");
}

void RequireRectifiedType(const Site& site, const ImageImpl& image)
{
    if (image.info.imagePayloadType != VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1)
        Raise(site, VEXMORA_ERR_IM_INVALID_IMAGE_TYPE, "Input rectified image is not a rectified sensor image type.");
}

/// The bytes of a compressed image are no pixels, whatever format they will have when they are decoded.
bool HasFormat(const ImageImpl& image, PixelFormatEnums format)
{
    return image.geometry.pixelFormat == format && !image.IsCompressed();
}

void RequireMono16(const Site& site, const ImageImpl& disparity)
{
    if (!HasFormat(disparity, PixelFormat_Mono16))
        Raise(site, VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT, "Disparity image is not a 16-bit mono image.");
}

// The filters use one pair of coordinates for both planes. With unequal sides they would read
// outside the smaller one.
void RequireSameSize(const Site& site, const ImageImpl& disparity, const ImageImpl& reference)
{
    if (disparity.geometry.width != reference.geometry.width || disparity.geometry.height != reference.geometry.height)
        Raise(site, VEXMORA_ERR_STEREO_RESOLUTION_MISMATCH, "Disparity and reference image dimensions do not match.");
}

/// @param name of the field that holds `start`
void RequireRegionStart(const Site& site, const char* name, uint32_t start, const char* limitName, uint64_t limit)
{
    // A start equal to the limit passes: for a width of 640, 640 is accepted and 641 raises.
    if (start > limit)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              std::string("Point Cloud ") + name + ": " + std::to_string(start) + " exceeds the " + limitName + ": " +
                  std::to_string(limit));
}

// From images to planes. The caller holds a guard.

/// Samples that can be written want an image that can be changed.
template <class Sample>
using ImageWith = std::conditional_t<std::is_const_v<Sample>, const ImageImpl, ImageImpl>;

/// The image's pixels with nothing between the rows. An image without pixels gives neither rows nor columns.
template <class Sample>
Plane<Sample> PackedPlane(ImageWith<Sample>& image)
{
    // A checksum taken over the old pixels no longer fits once they are written. The flag is
    // therefore dropped as soon as a writable plane is asked for, whether or not a value changes
    // later; planes of const samples leave the image as it is.
    if constexpr (!std::is_const_v<Sample>)
        image.info.hasCRC = false;
    const ImageGeometry& geometry = image.geometry;
    // The sides of a plane are `int`s. A longer one, which only a damaged file gives, counts as more than any buffer holds.
    const bool fits = std::max(geometry.width, geometry.height) <= std::numeric_limits<int>::max();
    // The size asked for is that of rows without padding: 640 x 480 samples of 16 bits take 614400
    // bytes.
    const std::span<uint8_t> bytes = image.Pixels(fits ? PackedSize(geometry, 8 * sizeof(Sample)) : UINT64_MAX);
    // Loops over the empty plane do nothing, so the filters need no case of their own for it.
    if (bytes.empty())
        return {};
    // The stride counts bytes, not samples: 640 samples of 16 bits give 1280. The sides fit into
    // `int` here because of the check above.
    return {bytes.data(), int(geometry.width), int(geometry.height), geometry.width * sizeof(Sample)};
}

/// The image's pixels, its stride apart.
template <class Sample>
Plane<Sample> StridedPlane(ImageWith<Sample>& image)
{
    // The packed plane supplies the sides, the check of the size and the dropped checksum flag.
    // Only the address and the stride are replaced.
    Plane<Sample> plane = PackedPlane<Sample>(image);
    // Rows is given the packed length of a row, so this has to happen before the next line
    // overwrites the stride.
    plane.bytes = image.Rows(plane.stride).data();
    plane.stride = image.geometry.stride;
    return plane;
}

/// The picture that guides the filters.
class Grey
{
public:
    // The conversion gives the filters one grey byte per pixel, whatever format the rectified
    // image came in.
    explicit Grey(const ImagePtr& rectified)
        : m_image(ImageProcessorImpl().Convert(rectified, PixelFormat_Mono8))
    {}

    // The plane only points at the pixels of the converted image, so it must not be used after
    // this object is gone.
    Plane<const uint8_t> GetPlane() const { return StridedPlane<const uint8_t>(ImageInternal::GetImpl(m_image)); }

private:
    // Keeps the converted pixels alive for the planes handed out.
    ImagePtr m_image;
};

// Distances

/// The point that a pixel shows; nothing where its value is invalid.
std::optional<Stereo3DPoint> FindPoint(const Site& site, const ImageImpl& disparity, const StereoCameraParameters& parameters,
                                       const ImagePixel& pixel, const char* pixelName)
{
    const ImageGeometry& geometry = disparity.geometry;
    // Pixels count from 0, so a coordinate equal to the side already raises: of 640 columns the
    // last is 639.
    if (pixel.u >= geometry.width || pixel.v >= geometry.height)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The pixel lies outside the disparity image.", pixelName));
    // The value is read as 16 bits, so a 640 x 480 image has to hold at least 614400 bytes. An
    // empty plane would have no pixel for At to read.
    if (PackedSize(geometry, 16) > disparity.GetImageSize())
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The image is too small for 16-bit disparities.", "disparity"));

    // Compute3DPointFromPixel takes u and v out of the point, so they must be set beforehand. It
    // fills in x, y and z; the other fields stay 0.
    Stereo3DPoint point{0, 0, 0, 0, 0, 0, pixel.u, pixel.v};
    const uint16_t raw = PackedPlane<const uint16_t>(disparity).At(int(pixel.u), int(pixel.v));
    return ImageUtilityStereoImpl::Compute3DPointFromPixel(raw, parameters, point) ? std::optional(point) : std::nullopt;
}

float Length(float x, float y, float z) { return std::sqrt(x * x + y * y + z * z); }

// Holes and speckles

enum class Target { Original, Copy };

/// Both forms of edge interpolation. Unlike the other filters it checks the caller's image before it makes a copy.
ImagePtr FillHoles(const ImagePtr& disparityImage, const ImagePtr& gradientImage, const Stereo::HoleSearch& search, Target target)
{
    // Both forms report errors under this name, so a message doesn't tell whether a copy was asked
    // for.
    const char* const operation = "EdgeInterpolation";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const ImageImpl& gradient = RequireImage(here.At(operation), gradientImage, "Gradient image");
    const PixelGuard guard(here.At(operation), disparity, gradient);
    guard.Require(disparity, "Disparity image buffer not available when performing edge interpolation.");
    RequireDisparityType(here.At(operation), disparity);
    RequireMono16(here.At(operation), disparity);
    guard.Require(gradient, "Gradient image buffer not available when performing edge interpolation.");
    if (!HasFormat(gradient, PixelFormat_Mono8))
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT, "Gradient image is not a 8-bit mono image.");
    RequireSameSize(here.At(operation), disparity, gradient);

    // For the original this copies just the pointer: the filter then writes into the caller's own
    // image, and EdgeInterpolationFromImage can ignore what is returned.
    ImagePtr filled = target == Target::Copy ? Image::Create(disparityImage) : disparityImage;
    Stereo::FillHoles(PackedPlane<uint16_t>(ImageInternal::GetImpl(filled)), PackedPlane<const uint8_t>(gradient), search);
    return filled;
}

// The status is text chosen by the caller, not the result of a call made here.
[[noreturn]] void RaiseNoSpeckleBuffer(const Site& site, const char* status)
{
    Raise(site, VEXMORA_ERR_STEREO_MALLOC,
          ErrorMessages::IppCallFailedWithStatus("allocate buffers for applying speckle filter. ", status));
}

template <class Sample>
void RemoveSpeckles(ImageImpl& disparity, int maximumSize, float rawDifference, float newValue)
{
    // Converting a float that lies outside the range of the sample type is undefined, hence the
    // clamp before the cast. The fraction is cut off: for 8 bits 12.8 becomes 12 and 300 becomes
    // 255, while a negative difference becomes 0 and joins equal neighbours only. The clamp lets
    // NaN through, so the caller has to rule it out.
    const auto difference = Sample(std::clamp<float>(rawDifference, 0, std::numeric_limits<Sample>::max()));
    Stereo::RemoveSpeckles(StridedPlane<Sample>(disparity), maximumSize, difference, Stereo::LowBits<Sample>(newValue));
}

// Chains

/// The steps that chains are made of, on the images of one call.
struct Steps
{
    // These are references, so the struct must not outlive the call that built it. All steps work
    // in place on this one image, which makes their order matter.
    ImagePtr& disparity;
    const ImagePtr& rectified;
    const StereoCameraParameters& camera;

    /// In the leftmost columns the other sensor doesn't see everything that the camera searches for.
    void InvalidateLeftBand() const
    {
        const Plane<uint16_t> plane = PackedPlane<uint16_t>(ImageInternal::GetImpl(disparity));
        // A coordinateOffset of 16 and a totalDisparity of 256 make a band of 272, so columns 0 to
        // 271 become invalid.
        const uint32_t band = Stereo::LowBits<uint32_t>(camera.coordinateOffset) + uint32_t(camera.totalDisparity);
        // A band that reaches the full width is skipped, not clipped; otherwise no value would be
        // left in the image. The comparison also keeps the cast of the band to `int` in range and
        // passes over an empty plane.
        if (band < uint32_t(plane.width))
            for (int y = 0; y < plane.height; ++y)
                plane.Fill(0, int(band), y, Stereo::LowBits<uint16_t>(camera.invalidDataValue));
    }

    /// Two rounds. Each number is both the gradient that stops a search and the distance that it may go.
    void FillHoles(int firstLimit, int secondLimit) const
    {
        // One gradient serves both rounds, because it comes from the rectified image and the steps
        // change only the disparities.
        const ImagePtr gradient = ImageUtilityStereoImpl::CreateGradientImage(rectified);
        // The second round starts from what the first has filled and sees fewer edges. With limits
        // of 50 and 100, a hole whose gradient is 70 counts as an edge at first and is left alone;
        // in the second round it is a hole that can be filled, from values up to 100 pixels away.
        for (const int limit : {firstLimit, secondLimit})
            ImageUtilityStereoImpl::EdgeInterpolationFromImage(disparity, camera.invalidDataValue, gradient, float(limit), limit);
    }

    void SmoothBilaterally(Stereo::Sigmas sigmas, int kernelSize) const
    {
        ImageUtilityStereoImpl::JointBilateralFromImage(disparity, rectified, sigmas.spatial, sigmas.range, kernelSize);
    }

    void SmoothByDomainTransform(Stereo::Sigmas sigmas, int iterations) const
    {
        ImageUtilityStereoImpl::DomainTransformFromImage(disparity, rectified, sigmas.spatial, sigmas.range, iterations);
    }

    // The difference is given in scaled disparities, and FilterSpecklesFromImage divides it by the
    // camera's factor: with a factor of 1/64, a difference of 1 allows 64 raw steps between
    // neighbours. Removed patches are marked with the camera's invalid value.
    void RemoveSpeckles(int maximumSize, float maximumDifference) const
    {
        ImageUtilityStereoImpl::FilterSpecklesFromImage(disparity, maximumSize, maximumDifference, camera.disparityScaleFactor,
                                                        camera.invalidDataValue);
    }
};

// The order matters. The band is marked first, so that its old values feed neither the filling nor
// the smoothing and its pixels can be filled like other holes. Holes are filled before the
// smoothing, because the domain transform takes the invalid value for a disparity like any other
// and would pull neighbours towards it. Speckles go last for the same reason: their removal writes
// invalid values.
void RunHighDensity(const Steps& steps)
{
    steps.InvalidateLeftBand();
    steps.FillHoles(50, 100);
    steps.SmoothByDomainTransform({.spatial = 15, .range = 8}, 3);
    steps.RemoveSpeckles(1000, 1);
}

// Keeps the order of the high density chain, but its searches for hole values stop at weaker edges
// and after shorter ways. The bilateral filter leaves pixels near the border alone, where its disc
// doesn't fit; the domain transform after it reaches them too. A difference of 0.5 joins fewer
// neighbours into a patch than 1 does, while patches are removed only up to 500 pixels.
void RunBalanced(const Steps& steps)
{
    steps.InvalidateLeftBand();
    steps.FillHoles(20, 50);
    steps.SmoothBilaterally({.spatial = 4, .range = 60}, 7);
    steps.SmoothByDomainTransform({.spatial = 20, .range = 10}, 3);
    steps.RemoveSpeckles(500, 0.5F);
}

// Nothing is filled or smoothed, so disparities outside the removed patches keep their raw values.
// The rectified image isn't read, though ProcessDisparityFromImage still asks for one.
void RunLowLatency(const Steps& steps) { steps.RemoveSpeckles(1000, 1); }

void RunChain(const Site& site, const std::string& name, void (*run)(const Steps&), const Steps& steps)
{
    // The message is cut at its end, so the name of the chain survives and a long inner text loses
    // its tail.
    constexpr size_t longestMessage = 511;
    try {
        // Steps that finished before a failure have already changed the image, and nothing takes
        // their changes back.
        run(steps);
    } catch (const Exception& caught) {
        // The code of the caught error is replaced by the general one; only its text is passed on.
        // Exceptions of other types, such as std::bad_alloc, aren't caught here.
        Raise(site, VEXMORA_ERR_ERROR, (name + " Disparity refinement failed. " + caught.what()).substr(0, longestMessage));
    }
}

} // namespace

// Decides by the model name alone: the two letters may stand anywhere in it, but must be capitals.
bool ImageUtilityStereoImpl::IsStereoCamera(const CameraPtr& camera)
{
    const GenICam::gcstring model = camera->deviceView.DeviceModelName->ToString();
    // The view points into the characters of `model`, which therefore has to be a named variable
    // that outlives the search.
    return std::string_view(model.c_str()).find("QZ") != std::string_view::npos;
}

// Expects u and v of the point to be set. When the disparity is invalid, the point is left
// untouched.
bool ImageUtilityStereoImpl::Compute3DPointFromPixel(uint16_t disparity, const StereoCameraParameters& parameters,
                                                     Stereo3DPoint& point)
{
    const Stereo::Triangulation camera(parameters);
    if (!camera.IsValid(disparity))
        return false;
    // The depth comes first, since both X and Y are computed from it.
    point.z = camera.Z(disparity);
    point.x = camera.X(float(point.u), point.z);
    point.y = camera.Y(float(point.v), point.z);
    return true;
}

bool ImageUtilityStereoImpl::ComputeDistanceToPoint(const ImagePtr& disparityImage, const StereoCameraParameters& parameters,
                                                    const ImagePixel& pixel, float& distance)
{
    const char* const operation = "ComputeDistanceToPoint";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const PixelGuard guard(here.At(operation), disparity);
    guard.Require(disparity, "Disparity image buffer not available when computing distance to point.");

    const std::optional<Stereo3DPoint> point = FindPoint(here.At(operation), disparity, parameters, pixel, "pixel");
    // Without a valid disparity the caller's `distance` keeps its old value, so the returned flag
    // has to be looked at first.
    if (point)
        distance = Length(point->x, point->y, point->z);
    return point.has_value();
}

bool ImageUtilityStereoImpl::ComputeDistanceBetweenPoints(const ImagePtr& disparityImage,
                                                          const StereoCameraParameters& parameters, const ImagePixel& first,
                                                          const ImagePixel& second, float& distance)
{
    const char* const operation = "ComputeDistanceBetweenPoints";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const PixelGuard guard(here.At(operation), disparity);
    guard.Require(disparity, "Disparity image buffer not available when computing distance between points.");

    const std::optional<Stereo3DPoint> one = FindPoint(here.At(operation), disparity, parameters, first, "first");
    // Both pixels are looked up before either result is tested. A second pixel outside the image
    // thus raises even when the first one has no valid disparity.
    const std::optional<Stereo3DPoint> other = FindPoint(here.At(operation), disparity, parameters, second, "second");
    if (!one || !other)
        return false;
    // Points at (0, 0, 2) and (3, 4, 2) are 5 apart, in the unit of the triangulated coordinates.
    distance = Length(one->x - other->x, one->y - other->y, one->z - other->z);
    return true;
}

ImagePtr ImageUtilityStereoImpl::CreateDepthImage(const ImagePtr& disparityImage, const StereoCameraParameters& parameters,
                                                  uint16_t fillValue, float& minimumDepth, float& maximumDepth)
{
    const char* const operation = "CreateDepthImage";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const PixelGuard guard(here.At(operation), disparity);
    guard.Require(disparity, "Disparity image buffer not available when creating depth image.");

    ImagePtr depth = MakeResult(here.At(operation), disparity, PixelFormat_Mono16);
    // The other form repeats the checks and takes a guard of its own while this one is still held,
    // so guards on the same image must be able to nest within a thread.
    CreateDepthImage(disparityImage, parameters, fillValue, depth, minimumDepth, maximumDepth);
    return depth;
}

void ImageUtilityStereoImpl::CreateDepthImage(const ImagePtr& disparityImage, const StereoCameraParameters& parameters,
                                              uint16_t fillValue, ImagePtr& depthImage, float& minimumDepth, float& maximumDepth)
{
    const char* const operation = "CreateDepthImage";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    ImageImpl& depth = RequireImage(here.At(operation), depthImage, "Depth image");
    const PixelGuard guard(here.At(operation), disparity, depth);
    guard.Require(disparity, "Disparity image buffer not available when creating depth image.");
    guard.Require(depth, "Depth image buffer not available when creating depth image.");
    if (!disparity.GetData())
        Raise(here.At(operation), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ImageNotInitialized());
    RequireSameRegion(here.At(operation), disparity, depth);
    // Compressed images are refused here as well, because HasFormat is false for them.
    if (!HasFormat(disparity, PixelFormat_Mono16) || !HasFormat(depth, PixelFormat_Mono16))
        Raise(here.At(operation), VEXMORA_ERR_INVALID_PARAMETER,
              "The source and destination image pixel formats must be Mono16.");

    const UtilityImages images(here.At(operation), disparity, depth, "Image buffer not available when creating depth image.");
    const std::optional<Stereo::DepthRange> range =
        Stereo::ComputeDepths(PackedPlane<const uint16_t>(images.GetSource()), Stereo::Triangulation(parameters),
                              ImageUtilityStereo::maxDepthThresholdInMeter, fillValue, PackedPlane<uint16_t>(depth));
    // Without a range the two limits are swapped on purpose: the minimum gets the largest value of
    // the image's data type and the maximum the smallest. A minimum above the maximum thus shows
    // that no depth was found.
    minimumDepth = range ? float(range->nearest) : disparity.GetDataAbsoluteMax();
    maximumDepth = range ? float(range->farthest) : disparity.GetDataAbsoluteMin();
}

PointCloud ImageUtilityStereoImpl::ComputePointCloud(const ImagePtr& disparityImage, const ImagePtr& rectifiedImage,
                                                     const PointCloudParameters& cloud, const StereoCameraParameters& parameters)
{
    const char* const operation = "ComputePointCloud";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const ImageImpl& rectified = RequireImage(here.At(operation), rectifiedImage, "Rectified image");
    const PixelGuard guard(here.At(operation), disparity, rectified);
    guard.Require(disparity, "Disparity image buffer not available when computing point cloud.");
    guard.Require(rectified, "Rectified image buffer not available when computing point cloud.");
    if (!HasFormat(disparity, PixelFormat_Mono16))
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT, "Disparity image is not 16 bit mono.");
    // The bit count does two jobs: its absence refuses the format, and its value gives the size of
    // the picture's buffer below.
    const std::optional<unsigned> colourBits = Stereo::ColourBitsPerPixel(rectified.geometry.pixelFormat);
    if (!colourBits || rectified.IsCompressed())
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT, "Unsupported pixel format for rectified image.");
    RequireSameSize(here.At(operation), disparity, rectified);
    // Each start is held against the region's opposite side and against the image. With a left
    // side of 700, a right side of 800 and a width of 640, the first check passes and the second
    // raises.
    RequireRegionStart(here.At(operation), "ROIImageLeft", cloud.ROIImageLeft, "ROIImageCordinatesUMax", cloud.ROIImageRight);
    RequireRegionStart(here.At(operation), "ROIImageLeft", cloud.ROIImageLeft, "image width", disparity.geometry.width);
    RequireRegionStart(here.At(operation), "ROIImageTop", cloud.ROIImageTop, "ROIImageCordinatesVMax", cloud.ROIImageBottom);
    RequireRegionStart(here.At(operation), "ROIImageTop", cloud.ROIImageTop, "image height", disparity.geometry.height);

    // The picture refers to the rectified image's own pixels, so the guard has to last until the
    // points are computed. At 24 bits per pixel, 640 x 480 pixels take 921600 bytes.
    const Stereo::Picture picture{rectified.geometry.pixelFormat, rectified.Pixels(PackedSize(rectified.geometry, *colourBits))};
    PointCloud result;
    // The cloud carries the time of the disparity image, not that of the rectified one.
    PointCloudInternal::GetImpl(result).SetTimestamp(disparity.info.timeStamp);
    PointCloudInternal::GetPoints(result) =
        Stereo::ComputePoints(PackedPlane<const uint16_t>(disparity), picture, Stereo::Triangulation(parameters), cloud);
    return result;
}

ImagePtr ImageUtilityStereoImpl::CreateGradientImage(const ImagePtr& rectified)
{
    // An empty image is enough here, because the other form gives it its size and format.
    ImagePtr gradient = Image::Create();
    CreateGradientImage(rectified, gradient);
    return gradient;
}

void ImageUtilityStereoImpl::CreateGradientImage(const ImagePtr& rectifiedImage, ImagePtr& gradientImage)
{
    const char* const operation = "CreateGradientImage";
    const ImageImpl& rectified = RequireImage(here.At(operation), rectifiedImage, "Rectified image");
    ImageImpl& gradient = RequireImage(here.At(operation), gradientImage, "Gradient image");
    const PixelGuard guard(here.At(operation), rectified, gradient);
    guard.Require(rectified, "Gray image buffer not available when creating gradient image.");
    RequireRectifiedType(here.At(operation), rectified);
    guard.Require(gradient, "Gradient image buffer not available when creating gradient image.");

    const Grey grey(rectifiedImage);
    const Plane<const uint8_t> picture = grey.GetPlane();
    // Whatever size and format the gradient image had before is replaced. This must precede the
    // call of PackedPlane, which takes address and sides from the image as it is then.
    gradient.ResetImage(uint64_t(picture.width), uint64_t(picture.height), 0, 0, PixelFormat_Mono8);
    Stereo::ComputeGradient(picture, PackedPlane<uint8_t>(gradient));
}

ImagePtr ImageUtilityStereoImpl::EdgeInterpolation(const ImagePtr& disparity, float invalidValue, const ImagePtr& gradient,
                                                   float threshold, int maximumDistance)
{
    return FillHoles(disparity, gradient, {invalidValue, threshold, maximumDistance}, Target::Copy);
}

void ImageUtilityStereoImpl::EdgeInterpolationFromImage(ImagePtr& disparity, float invalidValue, const ImagePtr& gradient,
                                                        float threshold, int maximumDistance)
{
    FillHoles(disparity, gradient, {invalidValue, threshold, maximumDistance}, Target::Original);
}

ImagePtr ImageUtilityStereoImpl::DomainTransform(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                                 float rangeSigma, int iterations)
{
    // The copy is made before the checks, which sit in the in-place form. Their errors therefore
    // name DomainTransformFromImage even when this form was called.
    ImagePtr copy = Image::Create(disparity);
    DomainTransformFromImage(copy, rectified, spatialSigma, rangeSigma, iterations);
    return copy;
}

void ImageUtilityStereoImpl::DomainTransformFromImage(ImagePtr& disparityImage, const ImagePtr& rectifiedImage,
                                                      float spatialSigma, float rangeSigma, int iterations)
{
    const char* const operation = "DomainTransformFromImage";
    ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const ImageImpl& rectified = RequireImage(here.At(operation), rectifiedImage, "Rectified image");
    const PixelGuard guard(here.At(operation), disparity, rectified);
    guard.Require(disparity, "Disparity image buffer not available when applying domain transform filter.");
    RequireDisparityType(here.At(operation), disparity);
    RequireMono16(here.At(operation), disparity);
    guard.Require(rectified, "Rectified image buffer not available when applying domain transform filter.");
    RequireRectifiedType(here.At(operation), rectified);
    RequireSameSize(here.At(operation), disparity, rectified);

    // The grey copy is made only after the checks, so a refused call doesn't pay for a conversion.
    const Grey guide(rectifiedImage);
    // With zero or fewer iterations the disparities come back unchanged, since the filter's way to
    // floats and back is exact.
    Stereo::SmoothByDomainTransform(PackedPlane<uint16_t>(disparity), guide.GetPlane(), {spatialSigma, rangeSigma}, iterations);
}

ImagePtr ImageUtilityStereoImpl::JointBilateral(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                                float rangeSigma, int kernelSize)
{
    ImagePtr copy = Image::Create(disparity);
    JointBilateralFromImage(copy, rectified, spatialSigma, rangeSigma, kernelSize);
    return copy;
}

void ImageUtilityStereoImpl::JointBilateralFromImage(ImagePtr& disparityImage, const ImagePtr& rectifiedImage, float spatialSigma,
                                                     float rangeSigma, int kernelSize)
{
    const char* const operation = "JointBilateralFromImage";
    ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const ImageImpl& rectified = RequireImage(here.At(operation), rectifiedImage, "Rectified image");
    const PixelGuard guard(here.At(operation), disparity, rectified);
    guard.Require(disparity, "Disparity image buffer not available when applying joint bilateral filter.");
    // Only the format and the size matter to this filter; unlike the domain transform, it accepts
    // images of other payload types.
    RequireMono16(here.At(operation), disparity);
    guard.Require(rectified, "Rectified image buffer not available when applying joint bilateral filter.");
    RequireSameSize(here.At(operation), disparity, rectified);

    const Grey guide(rectifiedImage);
    Stereo::SmoothBilaterally(PackedPlane<uint16_t>(disparity), guide.GetPlane(), {spatialSigma, rangeSigma}, kernelSize);
}

ImagePtr ImageUtilityStereoImpl::FilterSpeckles(const ImagePtr& disparity, int maximumSize, float maximumDifference,
                                                float disparityScale, float newValue)
{
    ImagePtr copy = Image::Create(disparity);
    FilterSpecklesFromImage(copy, maximumSize, maximumDifference, disparityScale, newValue);
    return copy;
}

void ImageUtilityStereoImpl::FilterSpecklesFromImage(ImagePtr& disparityImage, int maximumSize, float maximumDifference,
                                                     float disparityScale, float newValue)
{
    const char* const operation = "FilterSpecklesFromImage";
    ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    const PixelGuard guard(here.At(operation), disparity);
    guard.Require(disparity, "Disparity image buffer not available when filtering speckles from image.");
    RequireDisparityType(here.At(operation), disparity);
    const ImageGeometry& geometry = disparity.geometry;
    if (!HasFormat(disparity, PixelFormat_Mono8) && !HasFormat(disparity, PixelFormat_Mono16))
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT,
              "Disparity image is not a 8-bit or 16-bit mono image.");
    // An image without rows or columns is an error here, not a call with nothing to do.
    if (geometry.width == 0 || geometry.height == 0)
        RaiseNoSpeckleBuffer(here.At(operation), "ippStsSizeErr: Incorrect value for data size.");
    // The quotient must be a number before it is clamped and cast. An infinite one may pass, as
    // the clamp turns it into the largest sample.
    if (disparityScale == 0 || std::isnan(maximumDifference / disparityScale))
        Raise(here.At(operation), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The maximum difference can not be scaled to raw values.", "disparityScale"));

    // The format check above let only two formats through, so whatever isn't 8 bits wide is 16
    // bits wide.
    const auto remove = geometry.pixelFormat == PixelFormat_Mono8 ? RemoveSpeckles<uint8_t> : RemoveSpeckles<uint16_t>;
    try {
        remove(disparity, maximumSize, maximumDifference / disparityScale, newValue);
    } catch (const std::bad_alloc&) {
        // The filter changes no pixel when memory runs out, so the caller gets this error with the
        // disparities as they were.
        RaiseNoSpeckleBuffer(here.At(operation), "ippStsNoErr: No errors.");
    }
}

ImagePtr ImageUtilityStereoImpl::ProcessDisparity(const ImagePtr& disparity, const ImagePtr& rectified,
                                                  DisparityProcessingMethod method, const StereoCameraParameters& parameters)
{
    // Working on a copy also means that a chain which fails halfway leaves the caller's image as
    // it was.
    ImagePtr copy = Image::Create(disparity);
    ProcessDisparityFromImage(copy, rectified, method, parameters);
    return copy;
}

void ImageUtilityStereoImpl::ProcessDisparityFromImage(ImagePtr& disparityImage, const ImagePtr& rectifiedImage,
                                                       DisparityProcessingMethod method, const StereoCameraParameters& parameters)
{
    const char* const operation = "ProcessDisparityFromImage";
    const ImageImpl& disparity = RequireImage(here.At(operation), disparityImage, "Disparity image");
    // What is wrong with the disparity image is reported before a missing rectified image.
    const PixelGuard guard(here.At(operation), disparity,
                           rectifiedImage.IsValid() ? ImageInternal::GetImpl(rectifiedImage) : disparity);
    guard.Require(disparity, "Disparity image buffer not available when disparity filling from image.");
    RequireMono16(here.At(operation), disparity);
    // A rectified image is asked for before the method is looked at, so even methods that don't
    // read it raise without one.
    const ImageImpl& rectified = RequireImage(here.At(operation), rectifiedImage, "Rectified image");
    guard.Require(rectified, "Gray image buffer not available when disparity filling from image.");

    // The steps take further guards on the same images while this function holds its own.
    const Steps steps{disparityImage, rectifiedImage, parameters};
    switch (method) {
    case DISPARITY_PROCESSING_NONE:
        // The images have passed the checks by now, so even a call that changes nothing raises for
        // unsuitable ones.
        return;
    case DISPARITY_PROCESSING_HIGH_DENSITY:
        return RunChain(here.At(operation), "High Density", RunHighDensity, steps);
    case DISPARITY_PROCESSING_BALANCED:
        return RunChain(here.At(operation), "Balanced", RunBalanced, steps);
    case DISPARITY_PROCESSING_LOW_LATENCY:
        return RunChain(here.At(operation), "Low latency", RunLowLatency, steps);
    }
    // Reached by a value outside the four enumerators, such as a number cast to the type. Without
    // a default label, compilers can warn when a new enumerator has no case.
    Raise(here.At(operation), VEXMORA_ERR_INVALID_PARAMETER, "Invalid disparity refine mode specified.");
}

} // namespace Vexmora

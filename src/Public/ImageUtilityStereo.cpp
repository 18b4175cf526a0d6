/*
 * Hands the stereo calls, from disparity to depth, points and filtering, to ImageUtilityStereoImpl
 * through Forward, which gets the operation's name along with the call. Results travel as a return
 * value or through a reference that the caller supplies. The functions whose names end in
 * FromImage take the disparity pointer itself as such a reference, so input and output share one
 * argument. Only the second ComputePointCloud does work of its own, moving a finished cloud into
 * the caller's object. The two depth thresholds are the only changeable state.
 */
#include <vexmora/ImageUtilityStereo.h>

#include <analysis/stereo/ImageUtilityStereoImpl.h>
#include <analysis/stereo/PointCloudInternal.h>
#include <core/Failure.h>

namespace Vexmora {

static const Place here{"Public\\ImageUtilityStereo.cpp", "Vexmora::ImageUtilityStereo::"};

using Impl = ImageUtilityStereoImpl;

// 65535 is the largest value of uint16_t, so the millimetre threshold starts at the top of its
// range.
constexpr uint16_t deepestMillimetres = 65535;
// Neither threshold is const, and each is set from the constant just once: a later change to one
// leaves the other as it was, so whoever changes the limit has to set both.
uint16_t ImageUtilityStereo::maxDepthThresholdInMm = deepestMillimetres;
// Integer division drops the remainder: 65535 / 1000 gives 65, which stands for 65000 mm and lies
// 535 mm below the other threshold.
uint16_t ImageUtilityStereo::maxDepthThresholdInMeter = deepestMillimetres / 1000;

bool ImageUtilityStereo::IsStereoCamera(CameraPtr camera)
{
    return Forward(here, "IsStereoCamera", [&] { return Impl::IsStereoCamera(camera); });
}

// The answer has two parts: the bool is the implementation's verdict, and the point comes back
// through the reference. Check the bool before using the point.
bool ImageUtilityStereo::Compute3DPointFromPixel(uint16_t disparity, const StereoCameraParameters& parameters,
                                                 Stereo3DPoint& point)
{
    return Forward(here, "Compute3DPointFromPixel", [&] { return Impl::Compute3DPointFromPixel(disparity, parameters, point); });
}

bool ImageUtilityStereo::ComputeDistanceToPoint(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                                const ImagePixel& pixel, float& distance)
{
    return Forward(here, "ComputeDistanceToPoint",
                   [&] { return Impl::ComputeDistanceToPoint(disparity, parameters, pixel, distance); });
}

// Both pixels belong to the same disparity image and share one set of camera parameters, so one
// call can't measure between points of two different captures.
bool ImageUtilityStereo::ComputeDistanceBetweenPoints(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                                      const ImagePixel& first, const ImagePixel& second, float& distance)
{
    return Forward(here, "ComputeDistanceBetweenPoints",
                   [&] { return Impl::ComputeDistanceBetweenPoints(disparity, parameters, first, second, distance); });
}

// Only the image is returned. The two depths come back through the references, so a caller needs
// variables for them even if it wants nothing but the image.
ImagePtr ImageUtilityStereo::CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                              uint16_t fillValue, float& minimumDepth, float& maximumDepth)
{
    return Forward(here, "CreateDepthImage",
                   [&] { return Impl::CreateDepthImage(disparity, parameters, fillValue, minimumDepth, maximumDepth); });
}

// Picks the implementation's overload with the additional depth argument, which stands between
// fillValue and the two depths. That argument is all that sets the two calls apart.
void ImageUtilityStereo::CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters, uint16_t fillValue,
                                          ImagePtr& depth, float& minimumDepth, float& maximumDepth)
{
    Forward(here, "CreateDepthImage",
            [&] { Impl::CreateDepthImage(disparity, parameters, fillValue, depth, minimumDepth, maximumDepth); });
}

PointCloud ImageUtilityStereo::ComputePointCloud(const ImagePtr& disparity, const ImagePtr& rectified,
                                                 const PointCloudParameters& cloud, const StereoCameraParameters& parameters)
{
    return Forward(here, "ComputePointCloud", [&] { return Impl::ComputePointCloud(disparity, rectified, cloud, parameters); });
}

// The computed cloud takes the place of what result held before; nothing is appended.
void ImageUtilityStereo::ComputePointCloud(const ImagePtr& disparity, const ImagePtr& rectified,
                                           const PointCloudParameters& cloud, const StereoCameraParameters& parameters,
                                           PointCloud& result)
{
    // Computing into a local cloud first means that result keeps its old points if the computation
    // throws.
    PointCloud computed =
        Forward(here, "ComputePointCloud", [&] { return Impl::ComputePointCloud(disparity, rectified, cloud, parameters); });
    // Moves the internals instead of assigning the clouds, because PointCloud's copy assignment
    // duplicates the whole store. The local cloud gives up its content and is destroyed right
    // after.
    PointCloudInternal::GetImpl(result) = std::move(PointCloudInternal::GetImpl(computed));
}

ImagePtr ImageUtilityStereo::ProcessDisparity(const ImagePtr& disparity, const ImagePtr& rectified,
                                              DisparityProcessingMethod method, const StereoCameraParameters& parameters)
{
    return Forward(here, "ProcessDisparity", [&] { return Impl::ProcessDisparity(disparity, rectified, method, parameters); });
}

// Returns nothing, so the result has to come back through disparity, which is why that reference
// isn't const. A caller that still needs the unprocessed disparity uses ProcessDisparity.
void ImageUtilityStereo::ProcessDisparityFromImage(ImagePtr& disparity, const ImagePtr& rectified,
                                                   DisparityProcessingMethod method, const StereoCameraParameters& parameters)
{
    Forward(here, "ProcessDisparityFromImage",
            [&] { Impl::ProcessDisparityFromImage(disparity, rectified, method, parameters); });
}

ImagePtr ImageUtilityStereo::CreateGradientImage(const ImagePtr& rectified)
{
    return Forward(here, "CreateGradientImage", [&] { return Impl::CreateGradientImage(rectified); });
}

void ImageUtilityStereo::CreateGradientImage(const ImagePtr& rectified, ImagePtr& gradient)
{
    Forward(here, "CreateGradientImage", [&] { Impl::CreateGradientImage(rectified, gradient); });
}

// The gradient must exist before the call, since nothing here derives it; CreateGradientImage
// makes one from a rectified image.
ImagePtr ImageUtilityStereo::EdgeInterpolation(const ImagePtr& disparity, float invalidValue, const ImagePtr& gradient,
                                               float threshold, int maximumDistance)
{
    return Forward(here, "EdgeInterpolation",
                   [&] { return Impl::EdgeInterpolation(disparity, invalidValue, gradient, threshold, maximumDistance); });
}

void ImageUtilityStereo::EdgeInterpolationFromImage(ImagePtr& disparity, float invalidValue, const ImagePtr& gradient,
                                                    float threshold, int maximumDistance)
{
    Forward(here, "EdgeInterpolationFromImage",
            [&] { Impl::EdgeInterpolationFromImage(disparity, invalidValue, gradient, threshold, maximumDistance); });
}

// The last argument is a number of iterations here but a kernel size in JointBilateral. Both are
// an int after two float sigmas, so the compiler doesn't notice when one is passed for the other.
ImagePtr ImageUtilityStereo::DomainTransform(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                             float rangeSigma, int iterations)
{
    return Forward(here, "DomainTransform",
                   [&] { return Impl::DomainTransform(disparity, rectified, spatialSigma, rangeSigma, iterations); });
}

void ImageUtilityStereo::DomainTransformFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                                  float rangeSigma, int iterations)
{
    Forward(here, "DomainTransformFromImage",
            [&] { Impl::DomainTransformFromImage(disparity, rectified, spatialSigma, rangeSigma, iterations); });
}

ImagePtr ImageUtilityStereo::JointBilateral(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                            float rangeSigma, int kernelSize)
{
    return Forward(here, "JointBilateral",
                   [&] { return Impl::JointBilateral(disparity, rectified, spatialSigma, rangeSigma, kernelSize); });
}

void ImageUtilityStereo::JointBilateralFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma,
                                                 float rangeSigma, int kernelSize)
{
    Forward(here, "JointBilateralFromImage",
            [&] { Impl::JointBilateralFromImage(disparity, rectified, spatialSigma, rangeSigma, kernelSize); });
}

// Works on the disparity alone: unlike the filters above, it takes no rectified or gradient image
// as a guide.
ImagePtr ImageUtilityStereo::FilterSpeckles(const ImagePtr& disparity, int maximumSize, float maximumDifference,
                                            float disparityScale, float newValue)
{
    return Forward(here, "FilterSpeckles",
                   [&] { return Impl::FilterSpeckles(disparity, maximumSize, maximumDifference, disparityScale, newValue); });
}

// The last three arguments are all floats, so a call that mixes up their order still compiles.
void ImageUtilityStereo::FilterSpecklesFromImage(ImagePtr& disparity, int maximumSize, float maximumDifference,
                                                 float disparityScale, float newValue)
{
    Forward(here, "FilterSpecklesFromImage",
            [&] { Impl::FilterSpecklesFromImage(disparity, maximumSize, maximumDifference, disparityScale, newValue); });
}

} // namespace Vexmora

/*
 * Declares the stereo operations as static functions, so this class keeps no state between calls:
 * what an operation needs comes in through its arguments. The operations that yield an image come
 * in pairs. One of a pair hands the image back as its return value, the other through a non-const
 * ImagePtr reference. Where the second name ends in FromImage, that reference is also the
 * disparity image the operation starts from.
 */
#pragma once

#include <vexmora/ImageUtilityStereo.h>

namespace Vexmora {

/// What is behind ImageUtilityStereo, which documents the operations. Each of them checks its images, guards their pixels and
/// hands planes to the loops in namespace Stereo.
class ImageUtilityStereoImpl
{
public:
    static bool IsStereoCamera(const CameraPtr& camera);
    static bool Compute3DPointFromPixel(uint16_t disparity, const StereoCameraParameters& parameters, Stereo3DPoint& point);
    static bool ComputeDistanceToPoint(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                       const ImagePixel& pixel, float& distance);
    static bool ComputeDistanceBetweenPoints(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                             const ImagePixel& first, const ImagePixel& second, float& distance);
    // Three results leave this call: the image as the return value and the two depths through the
    // references.
    static ImagePtr CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters, uint16_t fillValue,
                                     float& minimumDepth, float& maximumDepth);
    static void CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters, uint16_t fillValue,
                                 ImagePtr& depth, float& minimumDepth, float& maximumDepth);
    static PointCloud ComputePointCloud(const ImagePtr& disparity, const ImagePtr& rectified, const PointCloudParameters& cloud,
                                        const StereoCameraParameters& parameters);
    static ImagePtr ProcessDisparity(const ImagePtr& disparity, const ImagePtr& rectified, DisparityProcessingMethod method,
                                     const StereoCameraParameters& parameters);
    static void ProcessDisparityFromImage(ImagePtr& disparity, const ImagePtr& rectified, DisparityProcessingMethod method,
                                          const StereoCameraParameters& parameters);
    static ImagePtr CreateGradientImage(const ImagePtr& rectified);
    static void CreateGradientImage(const ImagePtr& rectified, ImagePtr& gradient);
    // Raw disparities are whole numbers but invalidValue is a float. LowBits in Plane.h is the
    // rule for such parameters: it drops the fraction and keeps the low bits, so with 16 bits 16.9
    // names 16, while 65536 and NaN both name 0.
    static ImagePtr EdgeInterpolation(const ImagePtr& disparity, float invalidValue, const ImagePtr& gradient, float threshold,
                                      int maximumDistance);
    static void EdgeInterpolationFromImage(ImagePtr& disparity, float invalidValue, const ImagePtr& gradient, float threshold,
                                           int maximumDistance);
    static ImagePtr DomainTransform(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                    int iterations);
    static void DomainTransformFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                         int iterations);
    // In SmoothBilaterally a kernelSize of 5 gives a radius of 2, while 0 or less derives it from
    // the spatial sigma: 2 gives round(1.5 * 2) = 3. An image less than 7 pixels wide or high is
    // then left as it is.
    static ImagePtr JointBilateral(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                   int kernelSize);
    static void JointBilateralFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                        int kernelSize);
    static ImagePtr FilterSpeckles(const ImagePtr& disparity, int maximumSize, float maximumDifference, float disparityScale,
                                   float newValue);
    static void FilterSpecklesFromImage(ImagePtr& disparity, int maximumSize, float maximumDifference, float disparityScale,
                                        float newValue);
};

} // namespace Vexmora

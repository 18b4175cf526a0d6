#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/PointCloud.h>

#include <cstdint>

namespace Vexmora {

/// The calibration of a stereo camera, each field from the feature that is named beside it. A raw value of a disparity image
/// means a disparity of `value * disparityScaleFactor + coordinateOffset` pixels, and a depth of
/// `baseline * focalLength / disparity`.
struct StereoCameraParameters
{
    float coordinateOffset;     ///< Scan3dCoordinateOffset, in pixels
    float baseline;             ///< Scan3dBaseline, in metres: coordinates and distances come out in its unit
    float focalLength;          ///< Scan3dFocalLength, in pixels
    float principalPointU;      ///< Scan3dPrincipalPointU: the column on the optical axis
    float principalPointV;      ///< Scan3dPrincipalPointV: the row on the optical axis
    float disparityScaleFactor; ///< Scan3dCoordinateScale
    float invalidDataValue;     ///< Scan3dInvalidDataValue: the raw value of pixels without a disparity
    bool invalidDataFlag;       ///< Scan3dInvalidDataFlag: when false, every raw value gives a point
    int32_t totalDisparity;     ///< TotalDisparity: how many disparities the camera searches
};

struct ImagePixel
{
    uint32_t u; ///< column
    uint32_t v; ///< row
};

/// Which pixels become points, and which points are kept. Set every field: zeros select nothing.
struct PointCloudParameters
{
    uint32_t decimationFactor; ///< step from pixel to pixel in both directions; 0 counts as 1
    uint32_t ROIImageLeft;
    uint32_t ROIImageTop;
    uint32_t ROIImageRight;  ///< the first column that is left out; may lie beyond the image
    uint32_t ROIImageBottom; ///< the first row that is left out; may lie beyond the image
    float pointCloudXMin;    ///< the bounds are in the unit of the baseline; points on a bound are kept
    float pointCloudXMax;
    float pointCloudYMin;
    float pointCloudYMax;
    float pointCloudZMin;
    float pointCloudZMax;
};

/// Chains of filters that refine a disparity image. The two that smooth do so before they remove speckles, and treat holes that
/// they couldn't fill like any other value: both pull the disparities around them. Where accuracy counts more than density, use
/// LOW_LATENCY, which changes no value that it keeps.
enum DisparityProcessingMethod : int32_t {
    DISPARITY_PROCESSING_NONE,         ///< only checks the images
    DISPARITY_PROCESSING_HIGH_DENSITY, ///< fills holes from up to 100 pixels away, smooths, removes speckles
    DISPARITY_PROCESSING_BALANCED,     ///< fills holes from up to 50 pixels away, smooths twice, removes speckles
    DISPARITY_PROCESSING_LOW_LATENCY   ///< only removes speckles
};

/// Depths, distances and point clouds from the images of a stereo camera, and filters for its disparities.
///
/// A *disparity image* is Mono16 and has the payload type VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1; the *rectified image* is
/// the picture of the same image set with VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1. Operations that end in FromImage change
/// their first image; their twins return a changed copy. Any thread may call; the filters share their work between the
/// processor's cores, and the results don't depend on how many there are.
///
/// All operations on images throw Exception with
/// - VEXMORA_ERR_INVALID_PARAMETER: a handle is empty (VEXMORA_ERR_INVALID_ADDRESS for the disparity image of DomainTransform,
///   JointBilateral, FilterSpeckles and ProcessDisparity)
/// - VEXMORA_ERR_INVALID_BUFFER: an image was released
///
/// and the filters, gradients and point clouds with
/// - VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT: an image has another pixel format
/// - VEXMORA_ERR_STEREO_RESOLUTION_MISMATCH: two images differ in width or height
/// - VEXMORA_ERR_IM_INVALID_IMAGE_TYPE: an image has another payload type (JointBilateral and ComputePointCloud take any)
class VEXMORA_API ImageUtilityStereo
{
public:
    /// 65535. Changing it has no effect.
    static uint16_t maxDepthThresholdInMm;
    /// 65 at first: depth images leave out what is farther away. Change it only while no thread makes one.
    static uint16_t maxDepthThresholdInMeter;

    /// Whether the camera's model is one that delivers disparities. The camera needn't be initialised.
    static bool IsStereoCamera(CameraPtr camera);

    // Measuring. The result is false, and nothing is written, when a raw value is the invalid one. A disparity of 0 pixels gives
    // numbers that aren't finite.

    /// Fills x, y and z of a point whose u and v say where the raw value was found.
    static bool Compute3DPointFromPixel(uint16_t disparity, const StereoCameraParameters& parameters, Stereo3DPoint& point);
    /// The distance from the camera to what a pixel shows.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the pixel lies outside the image, or the image has 8 bits per pixel
    static bool ComputeDistanceToPoint(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                       const ImagePixel& pixel, float& distance);
    /// The distance between what two pixels show. Throws as ComputeDistanceToPoint does.
    static bool ComputeDistanceBetweenPoints(const ImagePtr& disparity, const StereoCameraParameters& parameters,
                                             const ImagePixel& first, const ImagePixel& second, float& distance);

    /// A Mono16 image of depths in millimetres. Pixels that are invalid, or whose depth is negative or beyond
    /// maxDepthThresholdInMeter or 65,535 mm, get `fillValue`. `minimumDepth` and `maximumDepth` receive the range of all others;
    /// if there is none, the minimum is above the maximum.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the disparity image isn't Mono16
    static ImagePtr CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters, uint16_t fillValue,
                                     float& minimumDepth, float& maximumDepth);
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: also when `depth` isn't Mono16 with the same size and offsets
    static void CreateDepthImage(const ImagePtr& disparity, const StereoCameraParameters& parameters, uint16_t fillValue,
                                 ImagePtr& depth, float& minimumDepth, float& maximumDepth);

    /// The points of all valid pixels that `cloud` selects, row by row, in the colours of the rectified image. That image is
    /// Mono8, Mono12Packed, RGB8, RGB8Packed, RGB12, YUV422Packed or YUV422_8.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the region starts beyond its own end or beyond the image
    static PointCloud ComputePointCloud(const ImagePtr& disparity, const ImagePtr& rectified, const PointCloudParameters& cloud,
                                        const StereoCameraParameters& parameters);
    /// Replaces the points of `result`, unless it throws.
    static void ComputePointCloud(const ImagePtr& disparity, const ImagePtr& rectified, const PointCloudParameters& cloud,
                                  const StereoCameraParameters& parameters, PointCloud& result);

    /// Refines disparities by one of the ready-made chains of the filters below. The two chains that fill holes first mark as
    /// invalid the `coordinateOffset + totalDisparity` columns at the left, where the camera can't search all disparities.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is no such method
    /// @throws Exception VEXMORA_ERR_ERROR: one of the filters refused, as the message tells; those before it have done their
    /// work
    static ImagePtr ProcessDisparity(const ImagePtr& disparity, const ImagePtr& rectified, DisparityProcessingMethod method,
                                     const StereoCameraParameters& parameters);
    static void ProcessDisparityFromImage(ImagePtr& disparity, const ImagePtr& rectified, DisparityProcessingMethod method,
                                          const StereoCameraParameters& parameters);

    /// A Mono8 image of how steeply the grey of the picture changes (Sobel, at most 255), for EdgeInterpolation.
    static ImagePtr CreateGradientImage(const ImagePtr& rectified);
    /// Resets `gradient` to the size of the picture, with offsets of 0.
    static void CreateGradientImage(const ImagePtr& rectified, ImagePtr& gradient);

    /// Fills holes, which are pixels with `invalidValue`, from the nearest other values in eight directions. The search ends
    /// after `maximumDistance` pixels and at edges, where `gradient` is above `threshold`. A hole stays when it lies on an edge
    /// or when too few directions have a value.
    static ImagePtr EdgeInterpolation(const ImagePtr& disparity, float invalidValue, const ImagePtr& gradient, float threshold,
                                      int maximumDistance);
    static void EdgeInterpolationFromImage(ImagePtr& disparity, float invalidValue, const ImagePtr& gradient, float threshold,
                                           int maximumDistance);

    // Smoothing that keeps the edges of the rectified image. `spatialSigma` is its reach in pixels, `rangeSigma` the difference
    // in grey levels (0 to 255) that it still crosses. Invalid values are smoothed like any other: fill the holes first.

    /// Takes the same time for every `spatialSigma`. Both sigmas must be above 0; three iterations are usual.
    static ImagePtr DomainTransform(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                    int iterations);
    static void DomainTransformFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                         int iterations);
    /// Averages over a disc with a radius of `kernelSize / 2`, or of `1.5 * spatialSigma` for a size of 0, but at least 1. Pixels
    /// whose disc doesn't fit into the image keep their values. A sigma that isn't above 0 counts as 1.
    static ImagePtr JointBilateral(const ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                   int kernelSize);
    static void JointBilateralFromImage(ImagePtr& disparity, const ImagePtr& rectified, float spatialSigma, float rangeSigma,
                                        int kernelSize);

    /// Overwrites patches of at most `maximumSize` pixels with the raw value `newValue`. Neighbours in a row or a column belong
    /// to one patch when their raw values differ by at most `maximumDifference / disparityScale`. Takes Mono8 disparities as
    /// well.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the scale is 0, or the quotient is no number
    /// @throws Exception VEXMORA_ERR_STEREO_MALLOC: the image has no pixels, or memory ran out
    static ImagePtr FilterSpeckles(const ImagePtr& disparity, int maximumSize, float maximumDifference, float disparityScale,
                                   float newValue);
    static void FilterSpecklesFromImage(ImagePtr& disparity, int maximumSize, float maximumDifference, float disparityScale,
                                        float newValue);
};

} // namespace Vexmora

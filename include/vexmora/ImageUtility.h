#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/PixelFormat.h>

#include <cstdint>

namespace Vexmora {

/// The two sample values that a normalisation takes to the ends of the new range. The "absolute" limits are those of
/// IImage::GetDataAbsoluteMin and GetDataAbsoluteMax.
enum SourceDataRange : int32_t {
    DATA_RANGE_FROM_IMAGE = 0, ///< the smallest and the largest sample
    DATA_RANGE_ABSOLUTE,
    DATA_RANGE_IMAGE_MIN_ABSOLUTE_MAX,
    DATA_RANGE_ABSOLUTE_MIN_IMAGE_MAX
};

enum ImageScalingAlgorithm : int32_t { SCALING_NEAREST_NEIGHBOUR = 0 };

/// Normalises and scales images whose samples are integers of 8 or 16 bits, or floats.
///
/// In this and the other utility classes, an operation either returns a new image or fills a destination of the caller's, which
/// must have the right size and pixel format already. Any thread may call them. They throw an Exception:
/// - VEXMORA_ERR_INVALID_PARAMETER for an empty handle, an image without pixels or with compressed ones, and a pixel format or
///   destination that doesn't suit the operation;
/// - VEXMORA_ERR_INVALID_BUFFER for an image that was released, or that claims more pixels than its buffer holds.
/// When there is no memory for a result, they throw std::bad_alloc.
class VEXMORA_API ImageUtility
{
public:
    // Normalising maps the source's `range` linearly onto `minimum` to `maximum`. Integer results are rounded towards zero.
    // Samples beyond an absolute limit land beyond the new range, where integers wrap around.
    //
    // The result has the source's channels in the same order, with samples of any type: Mono8 can become Mono16s or Mono32f,
    // BGR16 can become BGR8.
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the range is empty or doesn't fit the result's samples, or all samples of
    //                   the source are equal (but for DATA_RANGE_ABSOLUTE, which doesn't look at them)
    // @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: `range` is none of the enumeration's values

    static ImagePtr CreateNormalized(const ImagePtr& source, double minimum, double maximum, PixelFormatEnums format,
                                     SourceDataRange range = DATA_RANGE_FROM_IMAGE);
    /// In the source's pixel format.
    static ImagePtr CreateNormalized(const ImagePtr& source, double minimum, double maximum,
                                     SourceDataRange range = DATA_RANGE_FROM_IMAGE);
    /// Onto all values that a sample of `format` can have.
    static ImagePtr CreateNormalized(const ImagePtr& source, PixelFormatEnums format,
                                     SourceDataRange range = DATA_RANGE_FROM_IMAGE);
    /// In the pixel format of the destination, which has the source's size and offsets and may be the source itself.
    static void CreateNormalized(const ImagePtr& source, ImagePtr& destination, double minimum, double maximum,
                                 SourceDataRange range = DATA_RANGE_FROM_IMAGE);
    /// The same, onto all values that a sample of the destination can have.
    static void CreateNormalized(const ImagePtr& source, ImagePtr& destination, SourceDataRange range = DATA_RANGE_FROM_IMAGE);

    // Scaling goes by whole numbers. A factor of 1 or more is rounded to n, and every pixel becomes n x n pixels. Of a smaller
    // factor the reciprocal is rounded to n, and every n-th pixel of every n-th row is kept: width / n by height / n pixels.
    // Convert YUV and YCbCr 4:2:2 first: two of their pixels share one colour, which scaling tears apart.
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the source is a Bayer mosaic, or the result would be empty or too large

    static ImagePtr CreateScaled(const ImagePtr& source, ImageScalingAlgorithm algorithm, double factor);
    /// The destination has the scaled size and the source's pixel format.
    static void CreateScaled(const ImagePtr& source, ImagePtr& destination, ImageScalingAlgorithm algorithm, double factor);

    /// How many threads share a colour correction, for the whole process: at first one less than the processor runs at once, but
    /// at least 1. Results don't depend on it.
    static uint32_t GetNumThreads();
    /// A count of 0 works as 1.
    static void SetNumThreads(uint32_t count);
};

} // namespace Vexmora

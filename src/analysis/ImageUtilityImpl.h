#pragma once

#include <vexmora/ImageUtility.h>

namespace Vexmora {

/// What ImageUtility forwards to: normalisation, scaling, and the number of threads for utilities that share their work.
class ImageUtilityImpl
{
public:
    static ImagePtr CreateNormalized(const ImagePtr& srcImage, double min, double max, PixelFormatEnums destFormat,
                                     SourceDataRange range);
    static ImagePtr CreateNormalized(const ImagePtr& srcImage, double min, double max, SourceDataRange range);
    static ImagePtr CreateNormalized(const ImagePtr& srcImage, PixelFormatEnums destFormat, SourceDataRange range);
    static void CreateNormalized(const ImagePtr& srcImage, ImagePtr& destImage, double min, double max, SourceDataRange range);
    static void CreateNormalized(const ImagePtr& srcImage, ImagePtr& destImage, SourceDataRange range);

    static ImagePtr CreateScaled(const ImagePtr& srcImage, ImageScalingAlgorithm scalingAlg, double scalingFactor);
    static void CreateScaled(const ImagePtr& srcImage, ImagePtr& destImage, ImageScalingAlgorithm scalingAlg,
                             double scalingFactor);

    static uint32_t GetNumThreads();
    static void SetNumThreads(uint32_t count);
    /// The count as Kernels::ShareRows takes it: at least 1.
    static int GetUsableThreads();
};

} // namespace Vexmora

/*
 * Translates the converter's formats, methods and tile numbers into the kernels' terms and runs
 * the dispatcher. ProcessImage turns each failure that the dispatcher reports, and a failed
 * allocation, into an exception, so callers needn't look at the returned 0. FindKernel also serves
 * the converter as a test whether a method exists.
 */
#include <conversion/BayerProcessor.h>

#include <core/Failure.h>
#include <kernels/ColorDemosaic.h>

#include <climits>
#include <new>

namespace Vexmora {

static const Place here{"BayerProcessor.cpp", "Vexmora::BayerProcessor::"};

std::optional<DemosaicAlgorithm> BayerProcessor::FindKernel(ColorProcessingAlgorithm method)
{
    // Without a default, so that the compiler asks for each new method. The converter makes the grey image of NONE itself.
    switch (method) {
    case COLOR_PROCESSING_NONE:
    case COLOR_PROCESSING_REPLICATE_2X2:
        return DemosaicAlgorithm::Replicate2x2;
    case COLOR_PROCESSING_WINDOW_2X2:
        return DemosaicAlgorithm::Window2x2;
    case COLOR_PROCESSING_BILINEAR:
    // An empty result would make DemosaicAsRequested treat this method as an unknown number
    // instead of refusing it by its own code.
    case COLOR_PROCESSING_IPP:
        return DemosaicAlgorithm::Bilinear;
    case COLOR_PROCESSING_EDGE_SENSING:
        return DemosaicAlgorithm::EdgeSensing;
    case COLOR_PROCESSING_GRADIENT_CORRECTED:
        return DemosaicAlgorithm::GradientCorrectedLinear;
    case COLOR_PROCESSING_DIRECTIONAL_FILTER:
        return DemosaicAlgorithm::DirectionalFilter;
    case COLOR_PROCESSING_VARIABLE_GRADIENTS:
        return DemosaicAlgorithm::VNG;
    case COLOR_PROCESSING_WEIGHTED_DIRECTIONAL:
        return DemosaicAlgorithm::WeightedDirectional;
    }
    return std::nullopt;
}

// Samples of 12 bits in words share Bayer16, so the kernel isn't told their depth. Whatever has no
// case becomes Bayer8: that suits mosaics of bytes, but a destination such as Mono8 gets it too
// and is left for the kernel to refuse.
static KernelPixelFormat ToKernelFormat(PixelFormatEnums format)
{
    switch (format) {
    case PixelFormat_BayerGR16:
    case PixelFormat_BayerRG16:
    case PixelFormat_BayerGB16:
    case PixelFormat_BayerBG16:
    case PixelFormat_BayerGR12:
    case PixelFormat_BayerRG12:
    case PixelFormat_BayerGB12:
    case PixelFormat_BayerBG12:
    case PixelFormat_BayerRGPolarized16:
        return KernelPixelFormat::Bayer16;
    case PixelFormat_BGR8:
        return KernelPixelFormat::BGR8;
    case PixelFormat_BGRa8:
        return KernelPixelFormat::BGRa8;
    case PixelFormat_BGR16:
        return KernelPixelFormat::BGR16;
    case PixelFormat_RGB8:
        return KernelPixelFormat::RGB8;
    case PixelFormat_RGBa8:
        return KernelPixelFormat::RGBa8;
    case PixelFormat_RGB16:
        return KernelPixelFormat::RGB16;
    default:
        return KernelPixelFormat::Bayer8;
    }
}

static BayerTilePattern ToKernelPattern(int tile)
{
    using enum BayerTilePattern;
    // 1 and every number without a pattern give RGGB.
    return tile == 2 ? GBRG : tile == 3 ? GRBG : tile == 4 ? BGGR : RGGB;
}

int BayerProcessor::ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                                 PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method,
                                 int tile, FourthElement fourth)
{
    const Site site = here.At("ProcessImage");
    const std::optional<DemosaicAlgorithm> kernel = FindKernel(method);
    try {
        // The sides are tested before they are cast to int, where a larger value would turn
        // negative. Demosaic clamps oversized sides to UINT32_MAX, which fails here and falls
        // through to the failure below.
        if (kernel && height <= INT_MAX && width <= INT_MAX &&
            ColorDemosaicDispatch(ToKernelFormat(sourceFormat), source, int(height), int(width),
                                  ToKernelFormat(destinationFormat), destination, *kernel, ToKernelPattern(tile),
                                  fourth) == KernelStatus::Ok)
            return 0;
    } catch (const std::bad_alloc&) {
        Raise(site, VEXMORA_ERR_OUT_OF_MEMORY, "Allocation error during color processing.");
    }
    // Only the wording depends on this, not the code: with the 2x2 replication a height of 480
    // gives the first text and 482 the second.
    const bool isDefault = method == COLOR_PROCESSING_REPLICATE_2X2 && height % 4 == 0; // has a text of its own
    Raise(site, VEXMORA_ERR_ERROR,
          isDefault ? "There was an error performing Bayer processing on the image."
                    : "The color processing encountered an error.");
}

} // namespace Vexmora

#include <conversion/BayerProcessor.h>

#include <core/Failure.h>
#include <core/PixelFormats.h>
#include <kernels/ColorDemosaic.h>

#include <climits>

namespace Vexmora {

static const Place here{"BayerProcessor.cpp", "Vexmora::BayerProcessor::"};

static DemosaicAlgorithm ToKernelAlgorithm(ColorProcessingAlgorithm method)
{
    switch (method) {
    case COLOR_PROCESSING_WINDOW_2X2:
        return DemosaicAlgorithm::Window2x2;
    case COLOR_PROCESSING_BILINEAR:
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
    default:
        return DemosaicAlgorithm::Replicate2x2;
    }
}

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
    return tile == 2 ? GBRG : tile == 3 ? GRBG : tile == 4 ? BGGR : RGGB;
}

BayerProcessor::WorkItem BayerProcessor::WorkItem::Half(size_t which) const
{
    WorkItem half = *this;
    half.height = height / 2;
    const size_t pixelsBefore = which * half.height * width;
    half.source += pixelsBefore * (PixelFormatTranslator::GetBitsPerPixel(sourceFormat) / 8);
    half.destination += pixelsBefore * (PixelFormatTranslator::GetBitsPerPixel(destinationFormat) / 8);
    return half;
}

bool BayerProcessor::WorkItem::Demosaic() const
{
    return height <= INT_MAX && width <= INT_MAX &&
           ColorDemosaicDispatch(ToKernelFormat(sourceFormat), source, int(height), int(width), ToKernelFormat(destinationFormat),
                                 destination, algorithm, ToKernelPattern(tile), fourth) == KernelStatus::Ok;
}

int BayerProcessor::ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                                 PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method,
                                 int tile, FourthElement fourth)
{
    const WorkItem image{sourceFormat, source, height, width, destinationFormat, destination, ToKernelAlgorithm(method),
                         tile,         fourth};
    if (method == COLOR_PROCESSING_REPLICATE_2X2 && height % 4 == 0) { // both halves begin with the same tile
        if (!ProcessInHalves(image))
            Raise(here.At("ProcessImage"), VEXMORA_ERR_ERROR, "There was an error performing Bayer processing on the image.");
        return 0;
    }
    try {
        if (!image.Demosaic())
            Raise(here.At("ProcessImage"), VEXMORA_ERR_ERROR, "The color processing encountered an error.");
    } catch (const std::bad_alloc&) {
        Raise(here.At("ProcessImage"), VEXMORA_ERR_OUT_OF_MEMORY, "Allocation error during color processing.");
    }
    return 0;
}

bool BayerProcessor::ProcessInHalves(const WorkItem& image)
{
    std::unique_lock run(m_runMutex, std::defer_lock);
    if (uint64_t(image.width) * image.height < pixelsWorthAThread || !run.try_lock() || !m_worker.Offer(image.Half(1)))
        return image.Demosaic();

    const bool succeeded = image.Half(0).Demosaic();
    if (m_worker.TakeBack())
        return image.Half(1).Demosaic() && succeeded;
    m_done.arrive_and_wait();
    return m_workerSucceeded && succeeded;
}

void BayerProcessor::WorkerLoop()
{
    while (const std::optional<WorkItem> half = m_worker.NextJob()) {
        m_workerSucceeded = half->Demosaic();
        std::ignore = m_done.arrive();
    }
}

} // namespace Vexmora

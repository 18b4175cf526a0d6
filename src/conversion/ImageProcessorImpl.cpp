#include <conversion/ImageProcessorImpl.h>

#include <core/Failure.h>

namespace Vexmora {

static const Place here{"ImageProcessorImpl.cpp", "Vexmora::ImageProcessorImpl::"};

void ImageProcessorImpl::SetColorProcessing(ColorProcessingAlgorithm algorithm)
{
    if (uint32_t(algorithm) > COLOR_PROCESSING_WEIGHTED_DIRECTIONAL)
        Raise(here.At("SetColorProcessing"), VEXMORA_ERR_INVALID_PARAMETER,
              "Invalid color processing method. Please select a specific method.");
    m_colorProcessing = algorithm;
}

ColorProcessingAlgorithm ImageProcessorImpl::GetColorProcessing() const { return m_colorProcessing; }

} // namespace Vexmora

/*
 * Offers pixel format conversion and gamma correction with settings that live in the processor
 * object. Color processing and the number of decompression threads are kept in its
 * ImageProcessorImpl, so they should be set before the Convert calls that are to use them.
 * Conversions either return the result or fill a destination that the caller passes.
 */
#include <vexmora/ImageProcessor.h>

#include <conversion/ImageProcessorImpl.h>
#include <core/Failure.h>

namespace Vexmora {

static const Place here{"Public\\ImageProcessor.cpp", "Vexmora::ImageProcessor::"};

// Defined here so that ImageProcessorImpl stays out of the public header, which needs this
// struct's name alone.
struct ImageProcessor::ImageProcessorData
{
    ImageProcessorImpl impl;
};

ImageProcessor::ImageProcessor()
    : m_data(std::make_unique<ImageProcessorData>())
{}

ImageProcessor::ImageProcessor(const ImageProcessor& other)
    : IImageProcessor(other)
    , m_data(std::make_unique<ImageProcessorData>(*other.m_data))
{}

// Must stand after the struct above: destroying the unique_ptr needs ImageProcessorData as a
// complete type.
ImageProcessor::~ImageProcessor() = default;

// Copies the other's ImageProcessorImpl instead of sharing the ImageProcessorData, so each
// processor keeps its own; if the copy throws, the old settings remain.
ImageProcessor& ImageProcessor::operator=(const ImageProcessor& other)
{
    if (this != &other)
        m_data = std::make_unique<ImageProcessorData>(*other.m_data);
    return *this;
}

void ImageProcessor::SetColorProcessing(ColorProcessingAlgorithm algorithm)
{
    Forward(here, "SetColorProcessing", [&] { m_data->impl.SetColorProcessing(algorithm); });
}

ColorProcessingAlgorithm ImageProcessor::GetColorProcessing() const { return m_data->impl.GetColorProcessing(); }
void ImageProcessor::SetNumDecompressionThreads(unsigned int count) { m_data->impl.SetNumDecompressionThreads(count); }
unsigned int ImageProcessor::GetNumDecompressionThreads() const { return m_data->impl.GetNumDecompressionThreads(); }

// The unique_ptr does not pass const on to what it points to, so this method could change the impl
// despite its own const.
void ImageProcessor::Convert(const ImageList& srcImageList, ImagePtr& destImage, PixelFormatEnums destFormat) const
{
    Forward(here, "Convert", [&] { m_data->impl.Convert(srcImageList, destImage, destFormat); });
}

ImagePtr ImageProcessor::Convert(const ImageList& srcImageList, PixelFormatEnums destFormat) const
{
    return Forward(here, "Convert", [&] { return m_data->impl.Convert(srcImageList, destFormat); });
}

void ImageProcessor::Convert(const ImagePtr& srcImage, ImagePtr& destImage, PixelFormatEnums destFormat) const
{
    Forward(here, "Convert", [&] { m_data->impl.Convert(srcImage, destImage, destFormat); });
}

ImagePtr ImageProcessor::Convert(const ImagePtr& srcImage, PixelFormatEnums destFormat) const
{
    return Forward(here, "Convert", [&] { return m_data->impl.Convert(srcImage, destFormat); });
}

// Takes no ownership of either pointer; both images must outlive the call.
void ImageProcessor::Convert(const Image* srcImage, Image* destImage, PixelFormatEnums destFormat) const
{
    Forward(here, "Convert", [&] { m_data->impl.Convert(srcImage, destImage, destFormat); });
}

void ImageProcessor::ApplyGamma(const ImagePtr& srcImage, ImagePtr& destImage, float gamma, bool applyGammaInverse) const
{
    Forward(here, "ApplyGamma", [&] { m_data->impl.ApplyGamma(srcImage, destImage, gamma, applyGammaInverse); });
}

ImagePtr ImageProcessor::ApplyGamma(const ImagePtr& srcImage, float gamma, bool applyGammaInverse) const
{
    return Forward(here, "ApplyGamma", [&] { return m_data->impl.ApplyGamma(srcImage, gamma, applyGammaInverse); });
}

} // namespace Vexmora

#pragma once

#include <vexmora/Image.h>
#include <vexmora/ImageList.h>

namespace Vexmora {

/// What is behind an ImageProcessor, and the way in which the library converts images for itself. The operations are those of
/// IImageProcessor. They guard the pixels of their images; a caller that has a guard of its own names the same images in it.
class ImageProcessorImpl
{
public:
    ImageProcessorImpl() = default;
    ImageProcessorImpl(const ImageProcessorImpl&) = default;
    ImageProcessorImpl& operator=(const ImageProcessorImpl&) = delete;
    virtual ~ImageProcessorImpl() = default;

    virtual void SetColorProcessing(ColorProcessingAlgorithm algorithm);
    virtual ColorProcessingAlgorithm GetColorProcessing() const;
    virtual void SetNumDecompressionThreads(unsigned int count);
    virtual unsigned int GetNumDecompressionThreads() const;

    virtual void Convert(const ImageList& planes, ImagePtr& destination, PixelFormatEnums format) const;
    virtual ImagePtr Convert(const ImageList& planes, PixelFormatEnums format) const;
    virtual void Convert(const ImagePtr& source, ImagePtr& destination, PixelFormatEnums format) const;
    virtual ImagePtr Convert(const ImagePtr& source, PixelFormatEnums format) const;
    void Convert(const Image* source, Image* destination, PixelFormatEnums format) const;

    virtual void ApplyGamma(const ImagePtr& source, ImagePtr& destination, float gamma, bool inverse) const;
    virtual ImagePtr ApplyGamma(const ImagePtr& source, float gamma, bool inverse) const;

    static void ApplyGammaLookupTable(Image* image, float gamma, bool inverse);

private:
    ImagePtr ConvertInto(const Image* source, Image* destination, PixelFormatEnums format) const;

    // Lists of colour planes: ListConversions.cpp
    static void ValidateSrcImageList(const ImageList& planes);
    static bool HasDuplicateImages(const ImageList& images);
    static bool IsSupportedDestinationPixelFormat(PixelFormatEnums format);
    template <class Sample>
    static void InterleaveTmpl(const ImageList& planes, PixelFormatEnums mosaicFormat, Image* destination);
    void ConvertPlanes(const ImageList& planes, ImagePtr& destination, PixelFormatEnums format, bool isNew) const;

    ColorProcessingAlgorithm m_colorProcessing = COLOR_PROCESSING_REPLICATE_2X2;
};

} // namespace Vexmora

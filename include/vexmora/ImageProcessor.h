#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/Image.h>
#include <vexmora/ImageList.h>
#include <vexmora/PixelFormat.h>

#include <memory>

namespace Vexmora {

/// Converts images between pixel formats and applies gamma curves.
///
///     ImageProcessor processor;
///     processor.SetColorProcessing(COLOR_PROCESSING_GRADIENT_CORRECTED);
///     ImagePtr picture = processor.Convert(camera->GetNextImage(), PixelFormat_BGR8);
///
/// | to                                          | from                                                                        |
/// |---------------------------------------------|-----------------------------------------------------------------------------|
/// | Mono8, BGR8, BGRa8, RGB8, RGBa8             | mono of 8 bits and more, Bayer, YUV, YCbCr8, YCbCr422_8, BGR8, BGRa8, RGB8, |
/// |                                             | lossless and JPEG images                                                    |
/// | Mono16 (also R12, G12, B12, GR12 and GB12)  | mono of 10 bits and more; packed and 16-bit Bayer, as it is; RGB10 to RGB16 |
/// | BGR16, RGB16                                | Mono10, Mono12, Mono16; Bayer of 10 bits and more                           |
/// | the 8- and 16-bit Bayer formats             | Bayer of 10 and 12 bits; the tile stays the source's, whatever is asked for |
///
/// Some pairs of the first row are missing: packed mono and RGB12 to RGBa8; RGBa8 to BGR8 and BGRa8. YCbCr411_8 goes to these two
/// only. Polarised Bayer images go to BGRa8 only, and those of 16 bits nowhere. Samples of 16-bit results use the whole range,
/// and the fourth byte of a converted pixel is 255.
///
/// An uncompressed image converted to its own format is copied. Three formats count as their twins here: ask for RGB8 in place of
/// RGB8Packed, YUV411_8_UYYVYY in place of YUV411Packed, and YUV444Packed in place of YUV8_UYV.
///
/// Any number of threads may convert at once, with one processor or several; conversions of the same source take turns. Don't
/// change a processor's method while another thread uses it.
class VEXMORA_API IImageProcessor
{
public:
    virtual ~IImageProcessor() = default;

    /// How this processor makes colours from Bayer images; COLOR_PROCESSING_REPLICATE_2X2 at first.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no such method
    virtual void SetColorProcessing(ColorProcessingAlgorithm algorithm) = 0;
    virtual ColorProcessingAlgorithm GetColorProcessing() const = 0;

    /// How many threads decode lossless-compressed images, for all processors of the process.
    /// @throws const char*: the count is 0
    virtual void SetNumDecompressionThreads(unsigned int count) = 0;
    /// At first one less than the machine has.
    virtual unsigned int GetNumDecompressionThreads() const = 0;

    // Four colour planes (R12, GR12, GB12 and B12, or their JPEG forms) become one mosaic of twice their width and height, which
    // is converted like a single image. It is incomplete when one of the planes is, and has the status of the first damaged one.
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the list doesn't hold each plane once, all of one size
    // @throws Exception VEXMORA_ERR_IM_NOT_SUPPORTED: an image is no colour plane, or planes don't convert to this format

    virtual void Convert(const ImageList& srcImageList, ImagePtr& destImage, PixelFormatEnums destFormat) const = 0;
    virtual ImagePtr Convert(const ImageList& srcImageList, PixelFormatEnums destFormat) const = 0;

    // A single image, whose status the result takes over. Compressed images are decoded on the way. When lossless data is damaged
    // nothing is thrown, and the result says IsIncomplete. The result of a lossless image has no frame ID, time stamp or chunk
    // data of its source: read them before the source is released.
    // @throws Exception VEXMORA_ERR_IM_DECOMPRESSION: a JPEG stream is damaged
    // @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED, VEXMORA_ERR_IM_NOT_SUPPORTED: there is no way between the two formats
    // @throws Exception VEXMORA_ERR_INVALID_BUFFER: the source was released, or a buffer is too small for its image
    // @throws std::bad_alloc: there is no memory for the result
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the source has no pixels, or the destination is the source
    // @throws Exception VEXMORA_ERR_ERROR, or VEXMORA_ERR_IM_CONVERT with COLOR_PROCESSING_IPP: the method can't demosaic this
    //                   size; most need an even width and height

    /// Into an image from Image::Create, which gets the source's description but no chunk data. An image around the caller's
    /// memory must have the size and the format already. After a failure the image can have its new size and format, with
    /// undefined pixels: to go on showing the last picture, convert into another image.
    virtual void Convert(const ImagePtr& srcImage, ImagePtr& destImage, PixelFormatEnums destFormat) const = 0;
    /// Into a new image, with the source's description and chunk data.
    virtual ImagePtr Convert(const ImagePtr& srcImage, PixelFormatEnums destFormat) const = 0;

    // A copy in which every sample, as a fraction of its range, is raised to 1 / gamma: a gamma above 1 brightens. The inverse
    // raises it to gamma. A fourth channel stays as it is.
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the image is compressed, or its samples don't take 8 or 16 bits each
    // @throws Exception: as IImage::DeepCopy does

    virtual void ApplyGamma(const ImagePtr& srcImage, ImagePtr& destImage, float gamma, bool applyGammaInverse = false) const = 0;
    virtual ImagePtr ApplyGamma(const ImagePtr& srcImage, float gamma, bool applyGammaInverse = false) const = 0;

protected:
    IImageProcessor() = default;
    IImageProcessor(const IImageProcessor&) = default;
    IImageProcessor& operator=(const IImageProcessor&) = default;
};

/// A copy starts with the same method and is independent from then on.
class VEXMORA_API ImageProcessor : public IImageProcessor
{
public:
    ImageProcessor();
    ImageProcessor(const ImageProcessor& other);
    ~ImageProcessor() override;
    ImageProcessor& operator=(const ImageProcessor& other);

    void SetColorProcessing(ColorProcessingAlgorithm algorithm) override;
    ColorProcessingAlgorithm GetColorProcessing() const override;
    void SetNumDecompressionThreads(unsigned int count) override;
    unsigned int GetNumDecompressionThreads() const override;
    void Convert(const ImageList& srcImageList, ImagePtr& destImage, PixelFormatEnums destFormat) const override;
    ImagePtr Convert(const ImageList& srcImageList, PixelFormatEnums destFormat) const override;
    void Convert(const ImagePtr& srcImage, ImagePtr& destImage, PixelFormatEnums destFormat) const override;
    ImagePtr Convert(const ImagePtr& srcImage, PixelFormatEnums destFormat) const override;
    void ApplyGamma(const ImagePtr& srcImage, ImagePtr& destImage, float gamma, bool applyGammaInverse = false) const override;
    ImagePtr ApplyGamma(const ImagePtr& srcImage, float gamma, bool applyGammaInverse = false) const override;

protected: // for the library's own classes
    void Convert(const Image* srcImage, Image* destImage, PixelFormatEnums destFormat) const;

private:
    struct ImageProcessorData;
    std::unique_ptr<ImageProcessorData> m_data;
};

} // namespace Vexmora

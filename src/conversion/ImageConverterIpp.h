/*
 * Supplies the overrides that do the work of the process's one converter, the object that
 * ImageConverterDispatcher creates. Callers hold it as an ImageConverter: they enter through the
 * base class, and the virtual members declared here replace its steps. The JPEG members share one
 * decoder and one check of what it wrote. They read the wanted format from the destination, so
 * that image must have its format and size before they are called.
 */
#pragma once

#include <conversion/ImageConverter.h>
#include <image/JPEGDecoder.h>
#include <kernels/RowKernels.h>

namespace Vexmora {

/// The converter that the library uses. Beyond the portable one it has all destinations, JPEG sources and COLOR_PROCESSING_IPP;
/// it scales 10- and 12-bit words by their depth and reads YUV with the luma range of video.
class ImageConverterIpp final : public ImageConverter
{
public:
    /// Its demosaics store whole pixels: that takes a third of the time of filling colours and alpha apart.
    ImageConverterIpp()
        : ImageConverter(FourthElement::Opaque)
    {}

    void ConvertToMono8(const Image* source, Image* destination) override;
    void ConvertToMono16(const Image* source, Image* destination) override;
    void ConvertToRGB(const Image* source, Image* destination) override;
    void ConvertToRGBU(const Image* source, Image* destination) override;
    void PerformDeepCopy(const Image* source, Image* destination) override;

    void ConvertBGR16ToBGR(const Image* source, Image* destination) override;
    void ConvertMono16ToBGR(const Image* source, Image* destination) override;
    void ConvertMono16ToBGRU(const Image* source, Image* destination) override;
    void ConvertMono16ToBGR16(const Image* source, Image* destination) override;

    void ConvertBayerImageToBGR(const Image* source, Image* destination) override;
    void ConvertBayerImageToBGRU(const Image* source, Image* destination) override;
    void ConvertBayer16ImageToBGR(const Image* source, Image* destination) override;
    void ConvertBayer16ImageToBGRU(const Image* source, Image* destination) override;
    void ConvertBayer16ImageToBGR16(const Image* source, Image* destination) override;

    void ConvertYUV411ToBGR(const Image* source, Image* destination) override;
    void ConvertYUV411ToBGRU(const Image* source, Image* destination) override;
    void ConvertYUV422Helper(const Image* source, Image* destination, PixelFormatEnums layout) override;
    void ConvertYUV444Helper(const Image* source, Image* destination, PixelFormatEnums layout) override;
    void ConvertYCbCr411Helper(const Image* source, Image* destination, PixelFormatEnums layout) override;
    void ConvertYCbCr422Helper(const Image* source, Image* destination, PixelFormatEnums layout) override;
    void ConvertYCbCr8Helper(const Image* source, Image* destination, PixelFormatEnums layout) override;

    // In the base class these three only refuse. Here a Mono8 stream is decoded into a scratch
    // image in each case, while the other two decode straight into a destination of a fitting
    // format and use a scratch image for the rest.
    void ConvertJPEGMono8Helper(const Image* source, Image* destination) override;
    void ConvertJPEGColor8Helper(const Image* source, Image* destination) override;
    void ConvertJPEGMono16Helper(const Image* source, Image* destination) override;

private:
    static void ConvertVideoYuv(const Site& site, const Image* source, Image* destination, Kernels::YuvLayout groups,
                                PixelFormatEnums layout);
    void Restore(const Site& site, const Image* source, Image* destination, int depth, const char* step);
    void RestoreWithAlpha(const Site& site, const Image* source, Image* destination, int depth, const char* step);
    // Replaces the refusal of the base class. It raises an error unless the decoder succeeds and
    // has filled exactly the rows and the stride of the destination.
    void Decode(const Site& site, const Image* source, Image* destination) const override;

    // Used through Decode, which is const, so a conversion can't exchange the decoder.
    JPEGDecoder m_jpegDecoder;
};

} // namespace Vexmora

#pragma once

#include <image/HuffmanDecoder.h>
#include <kernels/KernelCodes.h>
#include <vexmora/Image.h>

#include <memory>

namespace Vexmora {

struct Site;

/// Turns images into other pixel formats, on any number of threads at once. Callers guard the pixels of both images.
///
/// `Convert` shapes the destination and chooses a member by its format; that one chooses a member by the source's. These write
/// pixels only, into a destination that has the source's size. In their names "BGR" stands for three bytes a pixel, "BGRU" for
/// four and "BGR16" for three words. A `layout` is the pixel format to be written; of a mosaic's only the depth counts. Packed
/// samples are told apart by two flags: `pfncLayout` is false for the "Packed" formats of GigE Vision, and `packed` is false for
/// a word per sample.
///
/// This class is the portable converter, which refuses some destinations and all JPEG images. The library converts with
/// ImageConverterIpp: a member that this one overrides, and doesn't call, runs in a plain ImageConverter only. Each family of
/// members has a source file, which holds the overrides too.
class ImageConverter
{
public:
    ImageConverter() = default;
    virtual ~ImageConverter() = default;

    /// Into a new image, which gets the source's description and chunk data.
    std::shared_ptr<Image> Convert(const Image* source, PixelFormatEnums format);
    /// Into the caller's image, which gets the description alone. A refused format or destination leaves it as it was.
    void Convert(const Image* source, PixelFormatEnums format, Image* destination);

    /// Decodes a lossless-compressed image. The destination gets the source's size and status, but no other description. When
    /// the data can't be decoded, the status becomes VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE and nothing is thrown.
    void Decompress(const Image* source, Image* destination);
    static PixelFormatEnums GetDecompressedPixelFormat(PixelFormatEnums format);
    uint32_t GetNumDecompressionThreads() const;
    void SetNumDecompressionThreads(uint32_t count);

    // By destination: Destinations.cpp

    virtual void ConvertToMono8(const Image* source, Image* destination);
    virtual void ConvertToMono16(const Image* source, Image* destination);
    virtual void ConvertToRGB(const Image* source, Image* destination);
    virtual void ConvertToRGBU(const Image* source, Image* destination);
    void ConvertToBGR(const Image* source, Image* destination);
    void ConvertToBGRU(const Image* source, Image* destination);
    void ConvertToBGR16(const Image* source, Image* destination);
    void ConvertToRGB16(const Image* source, Image* destination);
    virtual void PerformDeepCopy(const Image* source, Image* destination);
    static void CopyImageData(const Image* source, Image* destination);

    // Channels and depth, whatever the order of colours: BgrConversions.cpp

    virtual void ConvertBGRUToBGR(const Image* source, Image* destination);
    virtual void ConvertBGR12ToBGR(const Image* source, Image* destination);
    virtual void ConvertBGR16ToBGR(const Image* source, Image* destination);
    virtual void ConvertBGRToBGRU(const Image* source, Image* destination);
    virtual void ConvertBGRU16ToBGRU(const Image* source, Image* destination);
    virtual void ConvertBGRU16ToBGR16(const Image* source, Image* destination);
    static void AddAlphaChannel_8bit(const Image* source, Image* destination);
    static void DropAlphaChannel_8bit(const Image* source, Image* destination);
    static void DropAlphaChannel_16bit(const Image* source, Image* destination);
    static void Swap_C1C3_3Channel_8bit(const Image* source, Image* destination);
    static void Truncate_12To8_3Channel(const Image* source, Image* destination);
    static void Truncate_16To8_3Channel(const Image* source, Image* destination);
    static void Truncate_16To8_4Channel(const Image* source, Image* destination);

    // From one channel: MonoConversions.cpp

    virtual void ConvertMono8ToBGR(const Image* source, Image* destination);
    virtual void ConvertMono8ToBGRU(const Image* source, Image* destination);
    virtual void ConvertMono16ToBGR(const Image* source, Image* destination);
    virtual void ConvertMono16ToBGRU(const Image* source, Image* destination);
    virtual void ConvertMono16ToBGR16(const Image* source, Image* destination);
    static void ConvertMono10Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                    bool packed);
    static void ConvertMono12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                    bool packed);
    static void ConvertMono14ToBGRU(const Image* source, Image* destination);
    static void ConvertMono14ToMono16(const Image* source, Image* destination);
    static void ConvertMono16ToMono8(const Image* source, Image* destination);

    // From red, green and blue: RgbConversions.cpp

    virtual void ConvertRGB8ToBGR(const Image* source, Image* destination);
    virtual void ConvertRGB8ToBGRU(const Image* source, Image* destination);
    static void ConvertRGB8ToRGBU(const Image* source, Image* destination);
    static void ConvertRGB8ToRGB16(const Image* source, Image* destination);
    static void ConvertRGB8ToMono8(const Image* source, Image* destination);
    static void ConvertRGB16ToRGB(const Image* source, Image* destination);
    static void ConvertRGB16ToBGR(const Image* source, Image* destination);
    static void ConvertRGB16ToBGRU(const Image* source, Image* destination);
    static void ConvertRGB16ToRGBU(const Image* source, Image* destination);
    static void ConvertRGB12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout,
                                   bool packed);

    // From mosaics, by the source's requested colour processing and in the destination's order of colours: BayerConversions.cpp

    virtual void ConvertBayerImageToBGR(const Image* source, Image* destination);
    virtual void ConvertBayerImageToBGRU(const Image* source, Image* destination);
    virtual void ConvertBayer16ImageToBGR(const Image* source, Image* destination);
    virtual void ConvertBayer16ImageToBGRU(const Image* source, Image* destination);
    virtual void ConvertBayer16ImageToBGR16(const Image* source, Image* destination);
    void ConvertBayer10Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout, bool packed);
    void ConvertBayer12Helper(const Image* source, Image* destination, PixelFormatEnums layout, bool pfncLayout, bool packed);
    void ConvertBayer10ToBGR(const Image* source, Image* destination, bool pfncLayout, bool packed);
    void ConvertBayer10ToBGRU(const Image* source, Image* destination, bool pfncLayout, bool packed);
    void ConvertBayer12ToBGR(const Image* source, Image* destination, bool pfncLayout, bool packed);
    void ConvertBayer12ToBGRU(const Image* source, Image* destination, bool pfncLayout, bool packed);
    void ConvertToRaw8(const Image* source, Image* destination);
    void ConvertToRaw16(const Image* source, Image* destination);
    static PixelFormatEnums GetBayer8FromBayer10(PixelFormatEnums format);
    static PixelFormatEnums GetBayer16FromBayer10(PixelFormatEnums format);
    static PixelFormatEnums GetBayer8FromBayer12(PixelFormatEnums format);
    static PixelFormatEnums GetBayer16FromBayer12(PixelFormatEnums format);

    // From luma and chroma: YuvConversions.cpp. A layout other than BGR8, BGRa8, RGB8 and RGBa8 is ignored.

    virtual void ConvertYUV411ToBGR(const Image* source, Image* destination);
    virtual void ConvertYUV411ToBGRU(const Image* source, Image* destination);
    virtual void ConvertYUV422Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    virtual void ConvertYUV444Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    virtual void ConvertYCbCr411Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    virtual void ConvertYCbCr422Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    virtual void ConvertYCbCr8Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    void ConvertYUV422ToRGB(const Image* source, Image* destination);
    void ConvertYUV444ToRGB(const Image* source, Image* destination);
    void ConvertYUV444ToRGBU(const Image* source, Image* destination);
    void ConvertYCbCr422ToRGB(const Image* source, Image* destination);
    void ConvertYCbCr8ToRGB(const Image* source, Image* destination);
    static void ConvertYUV411Helper(const Image* source, Image* destination, PixelFormatEnums layout);
    static void ConvertYUV411ToRGBHelper(const Image* source, Image* destination);
    static void ConvertYUV411ToRGBUHelper(const Image* source, Image* destination);
    static void ConvertYUV411ToBGRHelper(const Image* source, Image* destination);
    static void ConvertYUV411ToBGRUHelper(const Image* source, Image* destination);
    static void ConvertYUV422ToRGBHelper(const Image* source, Image* destination);
    static void ConvertYUV422ToRGBUHelper(const Image* source, Image* destination);
    static void ConvertYUV422ToBGRHelper(const Image* source, Image* destination);
    static void ConvertYUV422ToBGRUHelper(const Image* source, Image* destination);
    static void ConvertYUV444ToRGBHelper(const Image* source, Image* destination);
    static void ConvertYUV444ToRGBUHelper(const Image* source, Image* destination);
    static void ConvertYUV444ToBGRHelper(const Image* source, Image* destination);
    static void ConvertYUV444ToBGRUHelper(const Image* source, Image* destination);
    static void ConvertYUV422ToRGB16(const Image* source, Image* destination);

    // From JPEG streams: JpegConversions.cpp

    virtual void ConvertJPEGMono8Helper(const Image* source, Image* destination);
    virtual void ConvertJPEGColor8Helper(const Image* source, Image* destination);
    virtual void ConvertJPEGMono16Helper(const Image* source, Image* destination);

protected:
    explicit ImageConverter(FourthElement alphaOfDemosaic)
        : m_alphaOfDemosaic(alphaOfDemosaic)
    {}

    using Member = void (ImageConverter::*)(const Image* source, Image* destination);

    static Member FindDestinationMember(const Image* source, PixelFormatEnums format);
    void Fill(Member fill, const Image* source, Image* destination);
    /// From a JPEG stream to the pixels that the destination is for.
    virtual void Decode(const Site& site, const Image* source, Image* destination) const;

    // The routes that several destinations share. False: the source isn't one of theirs.
    bool RouteToColourBytes(const Image* source, Image* destination, PixelFormatEnums layout);
    bool RouteToBlueFirst(const Image* source, Image* destination, PixelFormatEnums layout);
    bool RouteToColourWords(const Image* source, Image* destination);
    bool RouteGrey(const Image* source, Image* destination, PixelFormatEnums layout);
    bool RouteMosaic(const Image* source, Image* destination, PixelFormatEnums layout);

    static void UnpackAsGrey(const Image* source, Image* destination, PixelFormatEnums layout);
    void Demosaic(const Image* source, Image* destination, ColorProcessingAlgorithm method);

private:
    void DemosaicAsRequested(const Site& site, const Image* source, Image* destination, Member asGrey, bool isAccepted);
    void DemosaicUnpacked(const Site& site, const Image* source, const Image* unpacked, Image* destination,
                          PixelFormatEnums layout);
    void UnpackMosaic(const Site& site, const Image* source, Image* destination, PixelFormatEnums layout);

    const FourthElement m_alphaOfDemosaic = FourthElement::Untouched; ///< what the kernels leave, the setter fills
    HuffmanDecoder::HuffmanDecompressor m_decompressor;
};

} // namespace Vexmora

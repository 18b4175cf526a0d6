#pragma once

#include <vexmora/ChunkData.h>
#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/ImageStatistics.h>
#include <vexmora/PixelFormat.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

class EventHandler;
class ImageImpl;

/// An image with its pixels, its geometry and what the camera said about it.
class VEXMORA_API IImage
{
public:
    /// What an image shares with its copies.
    struct ImageData
    {
        std::shared_ptr<ImageImpl> impl;
    };

    virtual ~IImage() = default;

    /// The algorithm that made this image's colours.
    virtual ColorProcessingAlgorithm GetColorProcessing() const = 0;

    /// Gives the image new geometry around the caller's compressed data.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                            void* data, TLPayloadType payloadType, uint64_t dataSize) = 0;
    /// Gives the image new geometry around the caller's pixels, which stay the caller's. Null: new memory.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                            void* data) = 0;
    /// Gives the image new geometry and memory of its own.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format) = 0;

    /// Gives the buffer back to the camera, before the last handle goes. The pixels must not be used any more.
    virtual void Release() = 0;

    virtual uint64_t GetID() const = 0;
    virtual uint64_t GetStreamIndex() const = 0;
    /// Serial number of the camera that took the image.
    virtual gcstring GetSerialNumber() const = 0;

    /// The first pixel.
    virtual void* GetData() const = 0;
    virtual void* GetPrivateData() const = 0;
    /// The highest value that a sample of this format can have.
    virtual float GetDataAbsoluteMax() const = 0;
    /// The lowest value that a sample of this format can have.
    virtual float GetDataAbsoluteMin() const = 0;
    /// Size of the buffer in bytes, chunk data included.
    virtual uint64_t GetBufferSize() const = 0;

    /// Makes this an independent copy of another image.
    virtual void DeepCopy(ImagePtr source) = 0;

    virtual uint64_t GetWidth() const = 0;
    virtual uint64_t GetHeight() const = 0;
    /// Bytes from one row to the next.
    virtual uint64_t GetStride() const = 0;
    virtual uint64_t GetBitsPerPixel() const = 0;
    virtual uint64_t GetNumChannels() const = 0;
    virtual uint64_t GetXOffset() const = 0;
    virtual uint64_t GetYOffset() const = 0;
    virtual uint64_t GetXPadding() const = 0;
    virtual uint64_t GetYPadding() const = 0;
    /// Number of the frame, counted by the camera: a gap is a lost frame.
    virtual uint64_t GetFrameID() const = 0;
    virtual ImagePayloadType GetImagePayloadType() const = 0;
    virtual uint64_t GetPayloadType() const = 0;
    virtual TLPayloadType GetTLPayloadType() const = 0;
    virtual uint64_t GetTLPixelFormat() const = 0;
    virtual TLPixelFormatNamespace GetTLPixelFormatNamespace() const = 0;
    virtual gcstring GetPixelFormatName() const = 0;
    virtual PixelFormatEnums GetPixelFormat() const = 0;
    virtual PixelFormatIntType GetPixelFormatIntType() const = 0;

    /// Whether something is missing or damaged; GetImageStatus says what.
    virtual bool IsIncomplete() const = 0;
    virtual uint64_t GetValidPayloadSize() const = 0;
    virtual uint64_t GetChunkLayoutId() const = 0;
    /// When the image was taken, in nanoseconds of the camera's clock.
    virtual uint64_t GetTimeStamp() const = 0;

    // Saving. A file is written whole or the call fails.

    /// The library's own format: keeps everything, Image::Load reads it.
    virtual void Save(const char* fileName, const SIOption& option) const = 0;
    virtual void Save(const char* fileName, const GenDCOption& option) const = 0;
    virtual void Save(const char* fileName, const BMPOption& option) const = 0;
    virtual void Save(const char* fileName, const JPG2Option& option) const = 0;
    virtual void Save(const char* fileName, const JPEGOption& option) const = 0;
    virtual void Save(const char* fileName, const TIFFOption& option) const = 0;
    virtual void Save(const char* fileName, const PGMOption& option) const = 0;
    virtual void Save(const char* fileName, const PPMOption& option) const = 0;
    virtual void Save(const char* fileName, const PNGOption& option) const = 0;
    /// Chooses the format by the file name's ending: si, gendc, bmp, jpg, jp2, png, pgm, ppm, tif or raw.
    virtual void Save(const char* fileName, ImageFileFormat format = IMAGE_FILE_FORMAT_FROM_EXTENSION) const = 0;

    /// What the camera said about this image.
    /// @throws Exception VEXMORA_ERR_ERROR: the image carries no chunk data
    virtual const ChunkData& GetChunkData() const = 0;

    /// Fills the enabled channels.
    virtual void CalculateStatistics(ImageStatistics& statistics) = 0;

    virtual bool HasCRC() const = 0;
    virtual bool HasChunkData() const = 0;
    /// Whether the pixels match the checksum that the camera sent with them.
    virtual bool CheckCRC() const = 0;
    /// Size of the pixels in bytes.
    virtual uint64_t GetImageSize() const = 0;
    /// Whether the image still holds a buffer of a stream.
    virtual bool IsInUse() = 0;
    virtual ImageStatus GetImageStatus() const = 0;
    virtual bool IsCompressed() const = 0;

protected: // for the library's own classes
    virtual ImageData* GetImageData() const = 0;
    virtual void SaveData(void* buffer, uint64_t size) = 0;
    virtual void RegisterImageReleaseEvent(EventHandler& handler, void* buffer) = 0;

    IImage() = default;
    IImage(const IImage&) = default;
    IImage& operator=(const IImage&) = default;
};

/// The image behind an ImagePtr. Copying an Image shares the pixels: for a copy of its own use Create(source) or DeepCopy.
class VEXMORA_API Image : public IImage
{
public:
    /// An image without pixels, to be filled by ResetImage, DeepCopy or a conversion.
    static ImagePtr Create();
    /// An independent copy.
    static ImagePtr Create(ImagePtr source);
    /// An image around the caller's pixels, or, with null, with memory of its own.
    static ImagePtr Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                           void* data);
    /// An image around the caller's compressed data.
    static ImagePtr Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                           void* data, TLPayloadType payloadType, uint64_t dataSize);

    /// Loads a file that ends in si or gendc.
    static ImagePtr Load(const char* fileName, ImageFileFormat format = IMAGE_FILE_FORMAT_FROM_EXTENSION);

    static const char* GetImageStatusDescription(ImageStatus status);

    Image(const Image& other);
    Image& operator=(const Image& other);
    ~Image() override;

    ColorProcessingAlgorithm GetColorProcessing() const override;
    void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data,
                    TLPayloadType payloadType, uint64_t dataSize) override;
    void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                    void* data) override;
    void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format) override;
    void Release() override;
    uint64_t GetID() const override;
    uint64_t GetStreamIndex() const override;
    gcstring GetSerialNumber() const override;
    void* GetData() const override;
    void* GetPrivateData() const override;
    float GetDataAbsoluteMax() const override;
    float GetDataAbsoluteMin() const override;
    uint64_t GetBufferSize() const override;
    void DeepCopy(ImagePtr source) override;
    uint64_t GetWidth() const override;
    uint64_t GetHeight() const override;
    uint64_t GetStride() const override;
    uint64_t GetBitsPerPixel() const override;
    uint64_t GetNumChannels() const override;
    uint64_t GetXOffset() const override;
    uint64_t GetYOffset() const override;
    uint64_t GetXPadding() const override;
    uint64_t GetYPadding() const override;
    uint64_t GetFrameID() const override;
    ImagePayloadType GetImagePayloadType() const override;
    uint64_t GetPayloadType() const override;
    TLPayloadType GetTLPayloadType() const override;
    uint64_t GetTLPixelFormat() const override;
    TLPixelFormatNamespace GetTLPixelFormatNamespace() const override;
    gcstring GetPixelFormatName() const override;
    PixelFormatEnums GetPixelFormat() const override;
    PixelFormatIntType GetPixelFormatIntType() const override;
    bool IsIncomplete() const override;
    uint64_t GetValidPayloadSize() const override;
    uint64_t GetChunkLayoutId() const override;
    uint64_t GetTimeStamp() const override;
    void Save(const char* fileName, const SIOption& option) const override;
    void Save(const char* fileName, const GenDCOption& option) const override;
    void Save(const char* fileName, const BMPOption& option) const override;
    void Save(const char* fileName, const JPG2Option& option) const override;
    void Save(const char* fileName, const JPEGOption& option) const override;
    void Save(const char* fileName, const TIFFOption& option) const override;
    void Save(const char* fileName, const PGMOption& option) const override;
    void Save(const char* fileName, const PPMOption& option) const override;
    void Save(const char* fileName, const PNGOption& option) const override;
    void Save(const char* fileName, ImageFileFormat format = IMAGE_FILE_FORMAT_FROM_EXTENSION) const override;
    const ChunkData& GetChunkData() const override;
    void CalculateStatistics(ImageStatistics& statistics) override;
    bool HasCRC() const override;
    bool HasChunkData() const override;
    bool CheckCRC() const override;
    uint64_t GetImageSize() const override;
    bool IsInUse() override;
    ImageStatus GetImageStatus() const override;
    bool IsCompressed() const override;

protected:
    friend class ImageInternal; // the library's way to the implementation

    ImageData* GetImageData() const override;
    void SaveData(void* buffer, uint64_t size) override;
    void RegisterImageReleaseEvent(EventHandler& handler, void* buffer) override;

    Image();
    Image(ImagePtr source);
    Image(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data);
    Image(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data,
          TLPayloadType payloadType, uint64_t dataSize);
    ImagePtr CreateShared() const;
    void DeepCopy(const Image& source);
    static ImagePtr LoadData(void* data, uint64_t size);

private:
    std::unique_ptr<ImageData> m_data;
};

} // namespace Vexmora

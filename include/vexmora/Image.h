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
///
/// Several threads may read one image. Whoever changes it (ResetImage, DeepCopy) sees to it that nobody else is using it.
class VEXMORA_API IImage
{
public:
    /// What an image shares with its copies.
    struct ImageData
    {
        std::shared_ptr<ImageImpl> impl;
    };

    virtual ~IImage() = default;

    /// The algorithm that made this image's colours; COLOR_PROCESSING_NONE when the library didn't make them.
    virtual ColorProcessingAlgorithm GetColorProcessing() const = 0;

    // Resetting gives the image a new size and pixel format, with rows that have no padding, a good status, no chunk data and no
    // checksum. A refused reset changes nothing.
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no width or height, or a data size that doesn't fit them
    // @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED, VEXMORA_ERR_IM_NOT_SUPPORTED: no image can be made in this format
    // @throws Exception VEXMORA_ERR_INVALID_BUFFER: the image came from a stream, or the caller's memory is too small

    /// Around `dataSize` bytes of the caller's, which may be compressed; `format` is that of the pixels they stand for.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                            void* data, TLPayloadType payloadType, uint64_t dataSize) = 0;
    /// Around the caller's pixels, which aren't copied and have to outlive the image. Null: as without `data`.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                            void* data) = 0;
    /// With uninitialised memory of its own; an image around the caller's memory stays there.
    virtual void ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format) = 0;

    /// Gives the buffer back to the camera before the last handle goes. The pixels must not be used any more; the description and
    /// the chunk data stay. Nothing happens the second time, or when the image didn't come from a stream.
    /// @throws Exception: the producer didn't take the buffer back
    virtual void Release() = 0;

    /// Identifies the stream's buffer that the image holds; 0 when it holds none.
    virtual uint64_t GetID() const = 0;
    /// Which of the camera's streams the image came from.
    virtual uint64_t GetStreamIndex() const = 0;
    /// Serial number of the camera that took the image.
    virtual gcstring GetSerialNumber() const = 0;

    /// The first pixel, or the first byte of compressed data; null for an image without memory.
    virtual void* GetData() const = 0;
    /// The pointer that the transport layer keeps with the buffer; null in copies.
    virtual void* GetPrivateData() const = 0;
    /// The highest value that a sample can have.
    /// @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: the range of the pixel format isn't known
    virtual float GetDataAbsoluteMax() const = 0;
    /// The lowest value that a sample can have. Throws as GetDataAbsoluteMax does.
    virtual float GetDataAbsoluteMin() const = 0;
    /// Size of the whole buffer in bytes, with chunk data and the headers of a container.
    virtual uint64_t GetBufferSize() const = 0;

    /// Makes this an independent copy of another image: pixels, description and chunk data. An image around the caller's memory
    /// or a stream's takes the copy there.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER: one of the two was released, or that memory is too small
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the source is this image, or doesn't match the caller's memory
    virtual void DeepCopy(ImagePtr source) = 0;

    /// In pixels.
    virtual uint64_t GetWidth() const = 0;
    /// In rows.
    virtual uint64_t GetHeight() const = 0;
    /// Bytes from one row to the next.
    virtual uint64_t GetStride() const = 0;
    /// Bits that a pixel takes in memory.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the image has no pixel format yet
    virtual uint64_t GetBitsPerPixel() const = 0;
    /// Samples of a pixel; 0 when the pixel format doesn't say.
    virtual uint64_t GetNumChannels() const = 0;
    /// Column of the sensor at which the image starts.
    virtual uint64_t GetXOffset() const = 0;
    /// Row of the sensor at which the image starts.
    virtual uint64_t GetYOffset() const = 0;
    /// Bytes behind each row, as the camera reports them.
    virtual uint64_t GetXPadding() const = 0;
    /// Bytes behind the last row, as the camera reports them.
    virtual uint64_t GetYPadding() const = 0;
    /// Number of the frame, counted by the camera: a gap is a lost frame, but a trigger that came too early leaves none. It
    /// begins again at each start, and on many cameras after 65535.
    virtual uint64_t GetFrameID() const = 0;
    /// What the image shows and how it is stored; -1 for an image that a client made.
    virtual ImagePayloadType GetImagePayloadType() const = 0;
    /// The producer's own number for the kind of payload.
    virtual uint64_t GetPayloadType() const = 0;
    /// The kind of payload as the transport layer numbers it.
    virtual TLPayloadType GetTLPayloadType() const = 0;
    /// The transport layer's code of the pixel format.
    virtual uint64_t GetTLPixelFormat() const = 0;
    /// The standard that this code belongs to.
    virtual TLPixelFormatNamespace GetTLPixelFormatNamespace() const = 0;
    /// For instance "Mono8".
    virtual gcstring GetPixelFormatName() const = 0;
    /// UNKNOWN_PIXELFORMAT when the camera sent a code that the library doesn't know.
    virtual PixelFormatEnums GetPixelFormat() const = 0;
    /// How a sample is stored.
    virtual PixelFormatIntType GetPixelFormatIntType() const = 0;

    /// Whether something is missing or damaged; GetImageStatus says what.
    virtual bool IsIncomplete() const = 0;
    /// Bytes of the buffer that the transport layer filled.
    virtual uint64_t GetValidPayloadSize() const = 0;
    /// Changes when the camera arranges its chunk data in another way.
    virtual uint64_t GetChunkLayoutId() const = 0;
    /// When the image was taken, in nanoseconds of the camera's clock: with some cameras when the exposure began, with others
    /// when it ended. "TimestampLatch" tells that clock's time now.
    virtual uint64_t GetTimeStamp() const = 0;

    // Saving. When the call returns, the system has taken the whole file.
    //
    // Called with an option or a format, the formats of other programs append their ending to a name that lacks it in small
    // letters ("a.PNG" becomes "a.PNG.png"), and refuse names that start with a dot ("../a.png"). Without either, names stay as
    // they are.
    //
    // Bayer mosaics of 8 bits become grey images (as PPM coloured ones), those of 10 and 12 bits coloured ones. Those of 16 bits
    // are saved as BMP and JPEG only, in grey. Convert them first to choose yourself.
    //
    // Raw files hold the rows without padding, or the whole payload when the camera didn't say how large its pixels are.
    //
    // @throws Exception VEXMORA_ERR_ERROR: the file can't be made or written; no part of it stays
    // @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: the file format can't hold the pixel format
    // @throws Exception VEXMORA_ERR_INVALID_PARAMETER: a bad name or option
    // @throws Exception VEXMORA_ERR_NOT_INITIALIZED: the name is null (VEXMORA_ERR_ERROR with SIOption and GenDCOption), or the
    //                   image has no pixel format yet
    // @throws Exception VEXMORA_ERR_INVALID_BUFFER: the image was released (VEXMORA_ERR_ERROR in the library's own format)

    /// The library's own format: keeps everything, Image::Load reads it.
    virtual void Save(const char* fileName, const SIOption& option) const = 0;
    /// A GenDC container. Only for images of the payload types IMAGE and GENDC, as cameras deliver them.
    virtual void Save(const char* fileName, const GenDCOption& option) const = 0;
    virtual void Save(const char* fileName, const BMPOption& option) const = 0;
    /// JPEG 2000. The image needs 32 pixels or more in both directions.
    virtual void Save(const char* fileName, const JPG2Option& option) const = 0;
    virtual void Save(const char* fileName, const JPEGOption& option) const = 0;
    virtual void Save(const char* fileName, const TIFFOption& option) const = 0;
    virtual void Save(const char* fileName, const PGMOption& option) const = 0;
    virtual void Save(const char* fileName, const PPMOption& option) const = 0;
    virtual void Save(const char* fileName, const PNGOption& option) const = 0;
    /// With default options. Without a format the name's ending chooses: si, gendc, bmp, jpg, jpeg, jp2, png, pgm, ppm, tif, tiff
    /// or raw, in any case.
    virtual void Save(const char* fileName, ImageFileFormat format = IMAGE_FILE_FORMAT_FROM_EXTENSION) const = 0;

    /// What the camera said about this image; good until the image goes or another one is copied into it.
    /// @throws Exception VEXMORA_ERR_ERROR: the image carries no chunk data
    virtual const ChunkData& GetChunkData() const = 0;

    /// Fills the enabled channels.
    /// @throws Exception: the image was released, or there are no statistics of its pixel format
    virtual void CalculateStatistics(ImageStatistics& statistics) = 0;

    /// Whether the camera sent a checksum of these pixels, as the chunk CRC. It goes when the library changes them.
    virtual bool HasCRC() const = 0;
    /// Whether GetChunkData has something to give.
    virtual bool HasChunkData() const = 0;
    /// Whether the pixels match the checksum that the camera sent with them.
    /// @throws Exception VEXMORA_ERR_ERROR: there is none; VEXMORA_ERR_INVALID_BUFFER: the image was released
    virtual bool CheckCRC() const = 0;
    /// Bytes of the pixels, or of the compressed data that stands for them. 0 when the camera didn't say how large its pixels
    /// are: GetData then leads to GetValidPayloadSize bytes, which in a GenDC container count from its start, not from GetData.
    virtual uint64_t GetImageSize() const = 0;
    /// Whether the image still holds a buffer of a stream.
    virtual bool IsInUse() = 0;
    /// How the image arrived.
    virtual ImageStatus GetImageStatus() const = 0;
    /// Whether GetData gives compressed data, not pixels.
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
    /// An independent copy. Throws as DeepCopy does.
    static ImagePtr Create(ImagePtr source);
    /// An image around the caller's pixels, or, with null, with memory of its own. Throws as ResetImage does.
    static ImagePtr Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                           void* data);
    /// An image around the caller's data, which may be compressed. Throws as ResetImage does.
    static ImagePtr Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format,
                           void* data, TLPayloadType payloadType, uint64_t dataSize);

    /// Loads a file by its ending, whatever `format` says: si, or gendc for the first image of a container. A container that
    /// can't be opened gives an empty handle. Pixels that didn't arrive are 0; more than 1 GiB of them are left out.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: another ending
    /// @throws Exception VEXMORA_ERR_ERROR, VEXMORA_ERR_INVALID_BUFFER: the file is missing or damaged
    static ImagePtr Load(const char* fileName, ImageFileFormat format = IMAGE_FILE_FORMAT_FROM_EXTENSION);

    /// A status in words, with what to try against it.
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

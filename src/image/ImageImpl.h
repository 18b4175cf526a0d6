#pragma once

#include <core/Failure.h>
#include <image/BufferLease.h>
#include <image/GenDCDescriptor.h>
#include <image/PixelMemory.h>
#include <vexmora/Definitions.h>
#include <vexmora/Handles.h>
#include <vexmora/PixelFormat.h>

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>

namespace Vexmora {

class ChunkData;
class ChunkDataImpl;
class EventHandler;
struct ImageReleaseEvent;
struct ImageTail;

/// The pixel format of an image that was never given one; data/enumerations.tsv keeps its number free. Formats that the library
/// doesn't know are UNKNOWN_PIXELFORMAT.
constexpr auto PixelFormat_None = static_cast<PixelFormatEnums>(254);

/// An image that has no payload type yet.
constexpr auto ImagePayloadType_None = static_cast<ImagePayloadType>(-1);

/// How the pixels lie in their buffer. Memory of the client keeps its geometry when another image is copied into it.
struct ImageGeometry
{
    uint64_t width = 0;
    uint64_t height = 0;
    uint64_t stride = 0;    ///< bytes from row to row
    uint64_t imageSize = 0; ///< stride * height
    uint64_t xOffset = 0;
    uint64_t yOffset = 0;
    PixelFormatEnums pixelFormat = PixelFormat_None;
    uint64_t tlPixelFormat = 0; ///< the transport layer's code, in its namespace
    TLPixelFormatNamespace tlPixelFormatNamespace = TL_PIXEL_FORMAT_NAMESPACE_UNKNOWN;
    std::string pixelFormatName;
};

/// What the transport layer found wrong with a buffer, in the order of its buffer information 1001 to 1008.
enum BufferError {
    BUFFER_DATA_OVERFLOW,
    BUFFER_MISSING_PACKETS,
    BUFFER_LEADER_INCOMPLETE,
    BUFFER_TRAILER_INCOMPLETE,
    BUFFER_PACKET_ID_INCONSISTENT,
    BUFFER_MISSING_LEADER,
    BUFFER_MISSING_TRAILER,
    BUFFER_OUT_OF_RESOURCES,
    BUFFER_ERROR_COUNT
};

/// What is known about an image beside its geometry. Copies of the image take all of it.
struct ImageInfo
{
    uint64_t xPadding = 0;
    uint64_t yPadding = 0;
    uint64_t frameID = 0;
    uint64_t timeStamp = 0;
    uint64_t streamIndex = 0;
    std::string serialNumber; ///< of the camera

    ImagePayloadType imagePayloadType = ImagePayloadType_None;
    uint64_t payloadType = 0; ///< the producer's own number
    TLPayloadType tlPayloadType = TL_PAYLOAD_TYPE_UNKNOWN;
    bool losslessCompressed = false;
    bool jpegCompressed = false;

    ImageStatus status = VEXMORA_IMAGE_STATUS_NO_ERROR;
    bool incomplete = false;
    std::array<bool, BUFFER_ERROR_COUNT> bufferErrors = {};

    uint64_t validPayloadSize = 0; ///< bytes that the transport layer filled
    uint64_t dataSize = 0;         ///< bytes of the buffer that mean something
    uint64_t imageChunkLength = 0;
    uint64_t chunkLayoutID = 0;
    bool hasChunkData = false;
    bool hasCRC = false; ///< goes with the pixels that the checksum belongs to: whoever overwrites them clears it
    int64_t crc = 0;     ///< as the camera sent it

    std::optional<float> dataAbsoluteMax; ///< in place of the pixel format's own
    std::optional<float> dataAbsoluteMin;
    ColorProcessingAlgorithm requestedColorProcessing = COLOR_PROCESSING_REPLICATE_2X2;
    ColorProcessingAlgorithm appliedColorProcessing = COLOR_PROCESSING_NONE;
};

/// Where an image and its chunk data lie in the GenDC container that they came in.
struct GenDCPlace
{
    GenDCContainerDescriptor container; ///< empty for images that came otherwise
    uint64_t partSize = 0;              ///< bytes of the image's part, 0 for images that came otherwise
    uint16_t partType = 0;
    uint64_t chunkOffset = 0;
    uint64_t chunkSize = 0;
};

/// Who owns the memory behind an image.
enum class ImageBufferOwner {
    LIBRARY, ///< the image
    STREAM,
    USER,
    NONE ///< there is no memory yet
};

/// The object behind every Image: its description and the memory that holds its pixels.
///
/// The description has no lock: whoever makes an image fills it before handing the image out. The memory can go away under a
/// client's hands (when another thread releases the image): hold a PixelGuard for as long as the
/// pixels are used, and get at them through Pixels() or BufferBytes().
class ImageImpl
{
public:
    /// Memory that a client wants an image in. Compressed data has a size of its own.
    struct ClientBuffer
    {
        void* data = nullptr;
        TLPayloadType payloadType = TL_PAYLOAD_TYPE_IMAGE;
        std::optional<uint64_t> size;
    };

    ImageImpl();
    ~ImageImpl(); ///< releases the image
    ImageImpl(const ImageImpl&) = delete;
    ImageImpl& operator=(const ImageImpl&) = delete;

    ImageGeometry geometry;
    ImageInfo info;
    GenDCPlace genDC;
    std::shared_ptr<const ChunkData> chunkData; ///< never null: images without any share an empty record

    uint64_t GetBitsPerPixel() const;
    uint64_t GetRowSize() const; ///< bytes of a row with pixels in them
    /// Bytes of pixels, or of the compressed data that stands for them.
    uint64_t GetImageSize() const;
    bool IsCompressed() const;
    /// Whether the data is a JPEG stream. A pixel format that names a compression decides, for all others the payload type.
    bool IsJpeg() const;
    float GetDataAbsoluteMax() const;
    float GetDataAbsoluteMin() const;
    const ChunkData& GetChunkData() const;
    ChunkDataImpl& EditChunkData(); ///< from now on the record is this image's own
    uint32_t GetImagePartCount() const;

    /// Takes the geometry from the component of a GenDC container.
    void SetGenDCGeometry(const GenDCComponentDescriptor& component);
    /// Works out what follows from the size, the transport layer's pixel format and its payload type: stride, pixel format and
    /// its name, whether the data is compressed, and the payload type unless there is one already.
    void DeriveDescription();
    static ImagePayloadType TLPayloadTypeToImagePayloadType(TLPayloadType type);

    // Memory

    std::unique_lock<std::recursive_mutex> Lock() const { return std::unique_lock(m_mutex); }
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER, with this message: the stream has its buffer back
    void RequireBuffer(const Site& site, const char* message) const;

    /// The first `size` bytes of the image's data.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER: the buffer was given back or holds fewer
    std::span<uint8_t> Pixels(uint64_t size) const;
    /// All pixels of an uncompressed image, or all bytes of a compressed one.
    std::span<uint8_t> Pixels() const { return Pixels(GetImageSize()); }
    /// The rows of an uncompressed image, `rowSize` bytes of each; row y starts y * stride bytes after the first.
    std::span<uint8_t> Rows(uint64_t rowSize) const;
    /// Tests that the image's data can hold as many pixels as its description says, which may come from a damaged frame or file.
    /// Do it before memory is set aside for a result of that size.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER
    void RequireCredibleSize(const Site& site) const;
    /// Everything that the transport layer delivered, from the first byte of the image on.
    std::span<uint8_t> Payload() const;
    /// The same for any part of the buffer, which holds more than pixels when it came in a container.
    std::span<uint8_t> BufferBytes(uint64_t offset, uint64_t size) const;

    /// Where the data starts, for clients: nothing is tested, and nothing may be read there after a release.
    uint8_t* GetData() const { return m_buffer.data() ? m_buffer.data() + m_dataOffset : nullptr; }
    uint64_t GetBufferSize() const { return m_buffer.size(); }
    uint64_t GetDataOffset() const { return m_dataOffset; }
    void SetDataOffset(uint64_t offset); ///< kept within the buffer
    void* GetPrivateData() const { return m_privateData; }
    ImageBufferOwner GetBufferOwner() const { return m_owner; }
    /// Whether the data of one image begins within that of the other.
    bool SharesMemoryWith(const ImageImpl& other) const;

    /// New, uninitialised memory of the image's own.
    std::span<uint8_t> AllocateBuffer(uint64_t size);
    /// More memory of the image's own, unless it has as much. The new bytes are 0.
    void GrowBuffer(uint64_t size);
    /// Memory that somebody else keeps alive.
    void UseBuffer(std::span<uint8_t> buffer);

    // Buffers of streams

    /// Puts a buffer of a stream behind a new image.
    void AttachStreamBuffer(std::shared_ptr<BufferLease> lease, std::span<uint8_t> buffer, void* privateData);
    /// Makes a new image show what another one of a stream shows. The buffer goes back when both have let go.
    void ShareStreamImage(ImageImpl& source);
    /// Gives the buffer back to its stream, or tells the client that its memory is free. The second time nothing happens.
    void Release();
    bool IsInUse() const;
    uint64_t GetID() const; ///< handle of the stream's buffer, 0 after the release
    void RegisterImageReleaseEvent(EventHandler& handler, void* buffer);

    // New contents

    void ResetImage(uint64_t width, uint64_t height, uint64_t xOffset, uint64_t yOffset, PixelFormatEnums format,
                    const ClientBuffer& buffer, bool keepStatus = false);
    /// With memory of its own. Conversions keep the status that they copied from their source.
    void ResetImage(uint64_t width, uint64_t height, uint64_t xOffset, uint64_t yOffset, PixelFormatEnums format,
                    bool keepStatus = false)
    {
        ResetImage(width, height, xOffset, yOffset, format, ClientBuffer(), keepStatus);
    }
    /// Description only: neither memory nor chunk data.
    void CopyImageFields(const ImageImpl& source);
    void CopyChunkData(const ImageImpl& source);
    void DeepCopy(const ImageImpl& source);
    /// Tests that memory of the client has the format and size that an image is to be written in.
    static void ValidateUserManagedImage(const ImageImpl& source, const ImageImpl& destination, PixelFormatEnums expected);

    /// Whether the data matches the checksum that came with it.
    bool CheckCRC32() const;

    // Files: see also ImageFiler

    void SaveSi(const char* path) const;
    static ImagePtr LoadSi(const char* path);
    void SaveGenDC(const char* path) const;
    static ImagePtr LoadGenDC(const char* path);
    static ImagePtr Load(const char* path); ///< by the path's ending: si or gendc

    /// Writes everything but the pixels into a client's memory.
    void SaveData(void* data, uint64_t size) const;
    /// Reads what SaveData wrote. The pixels stay where they are: right behind the given bytes.
    static ImagePtr LoadData(void* data, uint64_t size);

    /// The fields in the order of image files.
    template <class Archive>
    void serialize(Archive& archive, unsigned version);

private:
    ImageTail GetTail() const;
    void SetTail(ImageTail&& tail);
    void ResetBuffer(const Site& site, uint8_t* data, uint64_t size);
    std::span<uint8_t> PrepareCopy(const Site& site, const ImageImpl& source);

    mutable std::recursive_mutex m_mutex; ///< guards the memory and its lease
    ImageBufferOwner m_owner = ImageBufferOwner::NONE;
    std::span<uint8_t> m_buffer;
    PixelMemory m_memory; ///< behind m_buffer when the image owns it
    uint64_t m_dataOffset = 0;
    void* m_privateData = nullptr; ///< what the client registered the buffer with
    std::shared_ptr<BufferLease> m_lease;
    ImageReleaseEvent* m_releaseHandler = nullptr; ///< the client's
    void* m_releaseBuffer = nullptr;
};

} // namespace Vexmora

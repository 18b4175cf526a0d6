/*
 * Keeps an image's description together with the memory its pixels lie in and the claim on that
 * memory. The memory belongs to the library, to a client or to a stream, and this owner decides
 * whether a reset or copy allocates, has to fit or is refused. Pixel spans are cut from the buffer
 * at the data offset, with bounds checked in one place. A stream's memory may be read while the
 * image holds its lease, which Release gives back. The raw pixel format must be set before the
 * stride, sizes and compression flags are derived from it.
 */
#include <image/ImageImpl.h>

#include <core/ErrorMessages.h>
#include <core/ImageSizes.h>
#include <core/PixelFormats.h>
#include <core/ProcessEnd.h>
#include <image/ChunkDataImpl.h>
#include <image/PixelGuard.h>
#include <kernels/Threads.h>
#include <platform/os/FailureOf.h>
#include <vexmora/ChunkData.h>
#include <vexmora/EventHandlers.h>

#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace Vexmora {

static const Place here{"ImageImpl.cpp", "Vexmora::ImageImpl::"};

// TL_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED does not count here, so CheckReset refuses it, although
// DeriveDescription marks images with that payload as lossless compressed.
static bool IsCompressedPayload(TLPayloadType type)
{
    return type == TL_PAYLOAD_TYPE_JPEG || type == TL_PAYLOAD_TYPE_JPEG_COMPRESSED || type == TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED;
}

// The namespace is checked but takes no part in the lookup: the bits come from the format value
// alone.
static uint64_t GetBpp(uint64_t tlPixelFormat, TLPixelFormatNamespace formatNamespace)
{
    static const Place local{"ImageImpl.cpp", "Vexmora::"};
    if (formatNamespace != TL_PIXEL_FORMAT_NAMESPACE_GEV && formatNamespace != TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT)
        Raise(local.At("GetBpp"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::UnsupportedPixelFormatNamespace());
    return PixelFormatTranslator::GetBitsPerPixel(tlPixelFormat);
}

// Stands in until an image gets chunk data, so that chunkData is not null after construction.
// Images share this one object, which is why EditChunkData makes a copy before it hands out
// something writable.
static const std::shared_ptr<const ChunkData>& NoChunkData()
{
    static const auto& none = *new std::shared_ptr<const ChunkData>(std::make_shared<ChunkData>()); // images may outlive statics
    return none;
}

ImageImpl::ImageImpl()
    : chunkData(NoChunkData())
{}

// An exception that left the destructor would end the process. Those derived from std::exception
// are logged with their own text by the inner catch; others come back as an exception_ptr and are
// logged without one.
ImageImpl::~ImageImpl()
{
    const auto report = [this](const char* failure) {
        LogTrace(here.At("~ImageImpl"), Priority::Error, failure, VEXMORA_ERR_ERROR, info.serialNumber);
    };
    const std::exception_ptr other = Os::FailureInDestructor([&] { // a client's release handler can throw anything
        try {
            Release();
        } catch (const std::exception& failure) {
            report(failure.what());
        }
    });
    if (other)
        report("Unknown exception");
}

uint64_t ImageImpl::GetBitsPerPixel() const { return GetBpp(geometry.tlPixelFormat, geometry.tlPixelFormatNamespace); }

// Bytes of one row without padding, rounded up. Eight pixels of b bits fill exactly b bytes, so
// whole groups of eight are counted first and the rest is rounded. With 13 pixels of 10 bits: 1 *
// 10 + (5 * 10 + 7) / 8 = 10 + 7 = 17 bytes, for 130 bits.
uint64_t ImageImpl::GetRowSize() const
{
    const uint64_t bits = GetBitsPerPixel();
    return geometry.width / 8 * bits + (geometry.width % 8 * bits + 7) / 8;
}

// Uncompressed images take stride times height. Compressed sizes come from the most specific
// source there is: the GenDC part, then the image chunk, then the payload. These sizes are as
// reported and are not limited to the buffer, so compare them with it before reading.
uint64_t ImageImpl::GetImageSize() const
{
    if (!IsCompressed())
        return geometry.imageSize;
    if (genDC.partType)
        return genDC.partSize;
    if (info.hasChunkData)
        return info.imageChunkLength;
    return info.incomplete ? info.dataSize : info.validPayloadSize;
}

// The flags cover images whose format still names the uncompressed pixels. The range check relies
// on the enumerators from LLCMono8 to JPEGColor8 standing together, so a format inserted between
// them counts as compressed too.
bool ImageImpl::IsCompressed() const
{
    return info.losslessCompressed || info.jpegCompressed ||
           (geometry.pixelFormat >= PixelFormat_LLCMono8 && geometry.pixelFormat <= PixelFormat_JPEGColor8);
}

// A lossless format outweighs the jpegCompressed flag: LLCMono8 with the flag set is not a JPEG,
// while Mono8 with the flag set is one.
bool ImageImpl::IsJpeg() const
{
    const PixelFormatEnums format = geometry.pixelFormat;
    const bool isLossless = format == PixelFormat_LLCMono8 || format == PixelFormat_LLCBayerRG8;
    return PixelFormatTranslator::IsJpegFormat(format) || (info.jpegCompressed && !isLossless);
}

// A maximum stored with the image wins. Without one, disparity images use the range of Mono14
// whatever their pixel format says; the minimum has no such exception.
float ImageImpl::GetDataAbsoluteMax() const
{
    if (info.dataAbsoluteMax)
        return *info.dataAbsoluteMax;
    const bool isDisparity = info.imagePayloadType == VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1;
    return PixelFormatTranslator::GetPixelFormatMax(isDisparity ? PixelFormat_Mono14 : geometry.pixelFormat);
}

float ImageImpl::GetDataAbsoluteMin() const
{
    return info.dataAbsoluteMin ? *info.dataAbsoluteMin : PixelFormatTranslator::GetPixelFormatMin(geometry.pixelFormat);
}

// The reference is to an object that EditChunkData and CopyChunkData replace, so don't keep it
// across those calls.
const ChunkData& ImageImpl::GetChunkData() const
{
    if (!info.hasChunkData)
        Raise(here.At("GetChunkData"), VEXMORA_ERR_ERROR, "Image does not contain chunk data.");
    return *chunkData;
}

// Copies before writing, because the current object may be shared with other images, through
// NoChunkData or ShareStreamImage. Each call copies anew, so write through the reference returned
// last. It does not set info.hasChunkData, without which GetChunkData still refuses.
ChunkDataImpl& ImageImpl::EditChunkData()
{
    const auto own = std::make_shared<ChunkData>(*chunkData);
    chunkData = own;
    return ChunkDataInternal::GetImpl(*own);
}

uint32_t ImageImpl::GetImagePartCount() const
{
    return info.tlPayloadType == TL_PAYLOAD_TYPE_GENDC ? genDC.container.GetImageCount() : 1;
}

ImagePayloadType ImageImpl::TLPayloadTypeToImagePayloadType(TLPayloadType type)
{
    switch (type) {
    case TL_PAYLOAD_TYPE_IMAGE:
        return VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    case TL_PAYLOAD_TYPE_GENDC:
        return VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC;
    case TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED:
        return VEXMORA_IMAGE_PAYLOAD_TYPE_LOSSLESS_COMPRESSED;
    case TL_PAYLOAD_TYPE_JPEG_COMPRESSED:
        return VEXMORA_IMAGE_PAYLOAD_TYPE_LOSSY_COMPRESSED;
    case TL_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED:
        return VEXMORA_IMAGE_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED;
    default:
        return ImagePayloadType_None;
    }
}

// Describes the image by the component's first part; a component without parts throws
// std::out_of_range before anything is changed. Call it before DeriveDescription, which reads the
// format, the size and genDC.partType set here.
void ImageImpl::SetGenDCGeometry(const GenDCComponentDescriptor& component)
{
    const GenDCPartDescriptor& part = component.parts.at(0);
    geometry.width = part.SizeX;
    geometry.height = part.SizeY;
    geometry.xOffset = component.RegionOffsetX;
    geometry.yOffset = component.RegionOffsetY;
    geometry.tlPixelFormat = component.Format;
    geometry.tlPixelFormatNamespace =
        component.IsLossless() ? TL_PIXEL_FORMAT_NAMESPACE_GEV : TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT;
    info.xPadding = part.PaddingX;
    info.yPadding = part.PaddingY;
    genDC.partSize = part.DataSize;
    genDC.partType = part.HeaderType;
}

void ImageImpl::DeriveDescription()
{
    const TLPayloadType payloadType = info.tlPayloadType;
    // A type that is already set is kept; the translation just fills the gap.
    if (info.imagePayloadType == ImagePayloadType_None)
        info.imagePayloadType = TLPayloadTypeToImagePayloadType(payloadType);

    geometry.stride = GetRowStride(geometry.width, GetBitsPerPixel());
    geometry.imageSize = MultiplySizes(geometry.stride, geometry.height);

    // Must come before the GenDC branch below, which may replace this format with a JPEG one.
    geometry.pixelFormat = PixelFormatTranslator::TLPixelFormatToEnum(geometry.tlPixelFormat, geometry.tlPixelFormatNamespace);
    geometry.pixelFormatName =
        PixelFormatTranslator::TLPixelFormatToSymbolicName(geometry.tlPixelFormat, geometry.tlPixelFormatNamespace);
    info.requestedColorProcessing = COLOR_PROCESSING_REPLICATE_2X2;

    info.losslessCompressed =
        payloadType == TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED || payloadType == TL_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED;
    info.jpegCompressed = payloadType == TL_PAYLOAD_TYPE_JPEG || payloadType == TL_PAYLOAD_TYPE_JPEG_COMPRESSED;
    // The GenDC payload type says nothing about compression, so the part's type decides. A JPEG
    // part described as Mono8 becomes JPEGMono8, while other formats stay and are recognised by
    // the flag.
    if (payloadType == TL_PAYLOAD_TYPE_GENDC) {
        info.jpegCompressed = genDC.partType == GENDC_PART_JPEG || genDC.partType == GENDC_PART_JPEG2000;
        if (info.jpegCompressed && geometry.pixelFormat == PixelFormat_Mono8)
            geometry.pixelFormat = PixelFormat_JPEGMono8;
    }
}

// Memory

void ImageImpl::RequireBuffer(const Site& site, const char* message) const
{
    // Release leaves m_owner and m_buffer as they were, so a stream image without a lease still
    // points at memory it no longer holds. Library and client memory needs no lease.
    if (m_owner == ImageBufferOwner::STREAM && !m_lease)
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, message, info.serialNumber);
}

std::span<uint8_t> ImageImpl::Pixels(uint64_t size) const { return BufferBytes(m_dataOffset, size); }

std::span<uint8_t> ImageImpl::Rows(uint64_t rowSize) const
{
    // The last byte of packed pixels can lie in the next row. Whatever else is longer than the stride comes from a damaged file.
    const uint64_t stride = geometry.stride;
    // Without this, height - 1 would wrap around to a huge number.
    if (geometry.height == 0)
        return Pixels(0);
    // The last row counts with its real length and the others with the stride. With stride 16, row
    // size 17 and height 3 that is 2 * 16 + 17 = 49 bytes, one more than 3 * 16. Where the numbers
    // don't fit together, or the sum would overflow, endlessSize is asked for, which makes
    // BufferBytes raise.
    const uint64_t others = MultiplySizes(stride, geometry.height - 1);
    const bool isCounted = stride > 0 && rowSize <= stride + 1 && others < endlessSize - rowSize;
    return Pixels(isCounted ? others + rowSize : endlessSize);
}

// Compares the dimensions with the bytes at hand, so that a few damaged numbers don't lead to huge
// work. Beyond 2^28 pixels, compressed data must have a byte for every 512 pixels: 32768 x 16384
// needs at least 1048576 bytes. Uncompressed pixels must fit behind the data offset.
void ImageImpl::RequireCredibleSize(const Site& site) const
{
    constexpr uint64_t largestSensor = 1 << 28; // up to here too little compressed data is a damaged frame: the decoders say so
    constexpr uint64_t mostPixelsPerByte = 512; // a JPEG block of 8 x 8 in one bit
    const uint64_t pixels = MultiplySizes(geometry.width, geometry.height);
    const uint64_t bitsPerPixel = PixelFormatTranslator::GetBitsPerPixel(geometry.tlPixelFormat);
    const bool isCredible = IsCompressed()
                                ? pixels <= largestSensor || pixels <= MultiplySizes(mostPixelsPerByte, Pixels().size())
                                : GetPixelsSize(geometry.width, geometry.height, bitsPerPixel) <= m_buffer.size() - m_dataOffset;
    if (!isCredible)
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "The image is larger than its buffer.", info.serialNumber);
}

// The payload size is cut to what the buffer holds, so a short buffer gives a shorter span. A
// GenDC part's size is not cut: one that is too long raises.
std::span<uint8_t> ImageImpl::Payload() const
{
    return Pixels(genDC.partType ? genDC.partSize : std::min(info.validPayloadSize, m_buffer.size() - m_dataOffset));
}

// The offset counts from the start of the buffer, not from the pixels. It is checked first so that
// the subtraction can't wrap, and offset + size is avoided because it could overflow. With 100
// bytes and offset 60, a size of 50 exceeds the remaining 40 and raises.
std::span<uint8_t> ImageImpl::BufferBytes(uint64_t offset, uint64_t size) const
{
    const Site site = here.At("BufferBytes");
    RequireBuffer(site, "Image buffer not available.");
    if (offset > m_buffer.size() || size > m_buffer.size() - offset)
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "The image is larger than its buffer.", info.serialNumber);
    return m_buffer.subspan(offset, size);
}

// Keeps m_dataOffset within the buffer, which the subtractions of it from the buffer size
// elsewhere rely on.
void ImageImpl::SetDataOffset(uint64_t offset) { m_dataOffset = std::min<uint64_t>(offset, m_buffer.size()); }

// Two ranges overlap when one begins inside the other. The unsigned difference wraps to a huge
// value if inner lies before outer, so one comparison tests both ends. For an outer of 100 bytes
// at 1000, an inner at 1050 gives 50 and is within; one at 900 wraps and is not.
bool ImageImpl::SharesMemoryWith(const ImageImpl& other) const
{
    const auto beginsWithin = [](const ImageImpl& inner, const ImageImpl& outer) {
        const uint64_t size = std::min(outer.GetImageSize(), outer.GetBufferSize() - outer.GetDataOffset());
        return uintptr_t(inner.GetData()) - uintptr_t(outer.GetData()) < size;
    };
    return beginsWithin(*this, other) || beginsWithin(other, *this);
}

// Memory of the right size is reused with its old contents, so the caller has to fill it. New
// memory is taken before the old is given up: if that throws, the image is unchanged.
std::span<uint8_t> ImageImpl::AllocateBuffer(uint64_t size)
{
    if (m_owner != ImageBufferOwner::LIBRARY || m_buffer.size() != size) {
        PixelMemory memory = TakePixelMemory(size);
        m_buffer = {memory.get(), size};
        m_memory = std::move(memory);
        m_owner = ImageBufferOwner::LIBRARY;
    }
    m_dataOffset = 0;
    return m_buffer;
}

void ImageImpl::GrowBuffer(uint64_t size)
{
    if (size <= m_buffer.size())
        return;
    PixelMemory memory = TakePixelMemory(size);
    // The old bytes keep their positions, so m_dataOffset stays valid, and the added bytes are
    // zero. The copy must be done before m_memory is replaced below, since that may free the
    // source.
    std::fill(std::ranges::copy(m_buffer, memory.get()).out, memory.get() + size, 0);
    m_buffer = {memory.get(), size};
    m_memory = std::move(memory);
}

// The image does not free this memory; it must outlive its use here. Any memory of the image's own
// is freed, so the buffer must not lie within it: ResetBuffer handles that case separately.
void ImageImpl::UseBuffer(std::span<uint8_t> buffer)
{
    m_buffer = buffer;
    m_memory.reset();
    m_owner = ImageBufferOwner::USER;
    m_dataOffset = 0;
}

// Buffers of streams

void ImageImpl::AttachStreamBuffer(std::shared_ptr<BufferLease> lease, std::span<uint8_t> buffer, void* privateData)
{
    // UseBuffer marks the memory as a client's and clears the offset, so the owner is set after
    // it. A lease held before is replaced without a call to its Release.
    const auto lock = Lock();
    UseBuffer(buffer);
    m_owner = ImageBufferOwner::STREAM;
    m_lease = std::move(lease);
    m_privateData = privateData;
}

namespace {

/// One lease in the hands of two images.
class SharedLease : public BufferLease
{
public:
    explicit SharedLease(std::shared_ptr<BufferLease> lease)
        : m_lease(std::move(lease))
    {}

    uint64_t GetHandle() const override { return m_lease->GetHandle(); }
    // The real lease is released by whichever image comes second. Each image must call this once,
    // which ImageImpl::Release ensures by clearing its pointer first. The counter is atomic
    // because the two images have separate owners and may be released on different threads.
    void Release() override
    {
        if (--m_images == 0)
            m_lease->Release();
    }

private:
    const std::shared_ptr<BufferLease> m_lease;
    std::atomic<int> m_images = 2;
};

} // namespace

// Makes this image a second view of the source's stream buffer, without copying pixels. The source
// must hold a lease, as the wrapper forwards to it. Sharing again wraps the wrapper: the outer
// pair then counts as one holder of the inner, so the buffer goes back after the last of the three
// images.
void ImageImpl::ShareStreamImage(ImageImpl& source)
{
    const PixelGuard guard(here.At("ShareStreamImage"), *this, source);
    guard.Require(source, "Image buffer not available.");
    geometry = source.geometry;
    info = source.info;
    genDC = source.genDC;
    chunkData = source.chunkData;
    source.m_lease = std::make_shared<SharedLease>(source.m_lease);
    AttachStreamBuffer(source.m_lease, source.m_buffer, source.m_privateData);
    // Has to follow AttachStreamBuffer, which sets the offset to 0.
    m_dataOffset = source.m_dataOffset;
}

// The lease or handler is taken out of the image before it is used, so a repeated call finds
// nothing and does nothing. A lease goes before a handler. At a cut-off process end the lease is
// handed to ProcessEnd instead of being released.
void ImageImpl::Release()
{
    auto lock = Lock();
    if (m_lease && ProcessEnd::IsCutOff()) {
        ProcessEnd::Abandon(std::exchange(m_lease, nullptr));
    } else if (m_lease) {
        std::exchange(m_lease, nullptr)->Release();
    } else if (ImageReleaseEvent* const handler = std::exchange(m_releaseHandler, nullptr)) {
        void* const buffer = std::exchange(m_releaseBuffer, nullptr);
        lock.unlock(); // the client may release the image once more, or wait for another thread that uses it
        handler->OnImageReleaseEvent(buffer);
    }
}

bool ImageImpl::IsInUse() const
{
    const auto lock = Lock();
    return m_lease || m_releaseHandler;
}

uint64_t ImageImpl::GetID() const
{
    const auto lock = Lock();
    return m_lease ? m_lease->GetHandle() : 0;
}

// The handler is kept as a plain pointer and must live until the image is released. It is called
// once, with this buffer, and must be registered again for a further release.
void ImageImpl::RegisterImageReleaseEvent(EventHandler& handler, void* buffer)
{
    const Site site = here.At("RegisterImageReleaseEvent");
    if (!buffer)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Buffer to be released cannot be null");
    const auto lock = Lock();
    m_releaseHandler = dynamic_cast<ImageReleaseEvent*>(&handler);
    if (!m_releaseHandler)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Event handler cannot be registered");
    m_releaseBuffer = buffer;
}

// New contents

/// A packed image of this size.
static ImageGeometry MakeGeometry(const Site& site, uint64_t width, uint64_t height, PixelFormatEnums format)
{
    ImageGeometry made;
    made.width = width;
    made.height = height;
    made.pixelFormat = format;
    made.tlPixelFormat = PixelFormatTranslator::EnumToTLPixelFormat(format);
    made.tlPixelFormatNamespace = TL_PIXEL_FORMAT_NAMESPACE_GEV;
    made.pixelFormatName = PixelFormatTranslator::TLPixelFormatToSymbolicName(made.tlPixelFormat, made.tlPixelFormatNamespace);

    // Zero bits mean that no row size can be worked out for this format.
    const uint64_t bitsPerPixel = GetBpp(made.tlPixelFormat, made.tlPixelFormatNamespace);
    if (bitsPerPixel == 0)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::PixelFormatConversionNotSupported());
    made.stride = GetRowStride(width, bitsPerPixel);
    // endlessSize marks a product too large to count. Stride and image size are tested one after
    // the other so that the message names the dimension at fault.
    if (made.stride == endlessSize)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterValue("Unable to reset image.", "Width", uint32_t(width)));
    made.imageSize = MultiplySizes(made.stride, height);
    if (made.imageSize == endlessSize)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterValue("Unable to reset image.", "Height", uint32_t(height)));
    return made;
}

/// Refuses the arguments of ResetImage from which no image can be made.
static void CheckReset(const Site& site, uint64_t width, uint64_t height, PixelFormatEnums format,
                       const ImageImpl::ClientBuffer& client)
{
    for (const auto& [name, value] : {std::pair("Width", width), std::pair("Height", height)})
        if (value == 0)
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidParameterValue("Unable to reset image.", name, 0));
    // client.size is optional: this asks whether a size was given, not whether it is above zero. A
    // size of 0 without data is refused as well.
    if (client.size && !client.data)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("pData"));

    const char* const compressedFormat = "Unable to reset image. Unsupported compressed pixel format.";
    // Compressed data is described by the payload type together with an uncompressed pixel format,
    // such as Mono8 with a JPEG payload. The compressed formats themselves are refused, whatever
    // the payload type.
    if (format == PixelFormat_LLCMono8 || format == PixelFormat_LLCBayerRG8)
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED, compressedFormat);
    if (format == PixelFormat_JPEGMono8 || format == PixelFormat_JPEGColor8)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, compressedFormat);

    const bool isCompressed = IsCompressedPayload(client.payloadType);
    if (!isCompressed && client.payloadType != TL_PAYLOAD_TYPE_IMAGE && client.payloadType != TL_PAYLOAD_TYPE_GENDC)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED,
              ErrorMessages::InvalidParameterValue("Unable to reset image. ", "dataPayloadType", uint32_t(client.payloadType)));
    if (isCompressed && !client.data)
        Raise(site, VEXMORA_ERR_IM_NOT_SUPPORTED, "Unable to create compressed image with no data.");
}

/// The memory for an image that is reset: the given one, else the client's from before, else some of its own.
void ImageImpl::ResetBuffer(const Site& site, uint8_t* data, uint64_t size)
{
    const char* const tooSmall = "User-managed destination image buffer size is too small.";
    // Unsigned on purpose: a pointer before the buffer, or null, wraps to a value beyond its size
    // and fails the test below. For 1000 bytes at 5000 and data at 5200 the offset is 200, and at
    // most 800 bytes may be used.
    const uint64_t offset = uintptr_t(data) - uintptr_t(m_buffer.data());
    if (m_owner == ImageBufferOwner::LIBRARY && offset < m_buffer.size()) { // the image's own memory, which must be kept
        if (size > m_buffer.size() - offset)
            Raise(site, VEXMORA_ERR_INVALID_BUFFER, tooSmall);
        // Narrows the view and leaves m_memory alone. UseBuffer would free the very memory that
        // data points into.
        m_buffer = m_buffer.subspan(offset, size);
        m_dataOffset = 0;
    } else if (data) {
        UseBuffer({data, size});
    } else if (m_owner == ImageBufferOwner::USER) {
        if (size > m_buffer.size())
            Raise(site, VEXMORA_ERR_INVALID_BUFFER, tooSmall);
        // The view shrinks to the new size, and a later reset without data is measured against
        // that, not against the client's first size.
        UseBuffer(m_buffer.first(size));
    } else {
        AllocateBuffer(size);
    }
}

// Turns the image into a new one of the given shape. Everything that can raise comes before the
// fields are changed, so a refused reset leaves the old image usable. Client data without a size
// must hold stride times height bytes, as that is the size then assumed.
void ImageImpl::ResetImage(uint64_t width, uint64_t height, uint64_t xOffset, uint64_t yOffset, PixelFormatEnums format,
                           const ClientBuffer& client, bool keepStatus)
{
    const Site site = here.At("ResetImage");
    CheckReset(site, width, height, format, client);
    // Applies after Release too, since the pointer to the stream's buffer stays in m_buffer.
    if (m_owner == ImageBufferOwner::STREAM && m_buffer.data())
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "Buffer is in use by system.");

    ImageGeometry made = MakeGeometry(site, width, height, format);
    made.xOffset = xOffset;
    made.yOffset = yOffset;
    // Uncompressed data must match the computed size exactly, neither shorter nor longer.
    // Compressed data may have any length, as the dimensions don't determine it.
    if (client.size && !IsCompressedPayload(client.payloadType) && *client.size != made.imageSize)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterExpected("Provided datasize not expected for given image dimensions.", "dataSize",
                                                      uint32_t(*client.size), uint32_t(made.imageSize)));

    const uint64_t size = client.size.value_or(made.imageSize);
    ResetBuffer(site, static_cast<uint8_t*>(client.data), size);

    // From here on nothing can fail.
    info.losslessCompressed = client.payloadType == TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED;
    info.jpegCompressed = IsCompressedPayload(client.payloadType) && !info.losslessCompressed;
    geometry = std::move(made);
    // An old part type would make GetImageSize and Payload go on using the old part's size.
    genDC = {};
    info.tlPayloadType = client.payloadType;
    info.dataSize = info.validPayloadSize = size;
    info.dataAbsoluteMax.reset();
    info.dataAbsoluteMin.reset();
    info.requestedColorProcessing = COLOR_PROCESSING_REPLICATE_2X2;
    info.appliedColorProcessing = COLOR_PROCESSING_NONE;
    // chunkData itself stays; with the flag off, GetChunkData refuses to return it.
    info.hasChunkData = info.hasCRC = false;
    if (!keepStatus) {
        info.incomplete = false;
        info.bufferErrors = {};
        info.status = VEXMORA_IMAGE_STATUS_NO_ERROR;
    }
}

// A client's image keeps its own geometry, whose format and dimensions PrepareCopy has already
// compared. The private data is not taken over from the source. Since info brings the chunk flag
// but not the chunk data, CopyChunkData has to follow.
void ImageImpl::CopyImageFields(const ImageImpl& source)
{
    if (m_owner != ImageBufferOwner::USER)
        geometry = source.geometry;
    info = source.info;
    m_privateData = nullptr;
}

void ImageImpl::CopyChunkData(const ImageImpl& source)
{
    info.hasChunkData = source.info.hasChunkData;
    if (info.hasChunkData)
        chunkData = std::make_shared<ChunkData>(*source.chunkData);
}

/// The memory for a copy of another image's buffer, or, in a client's smaller memory, of its pixels alone.
std::span<uint8_t> ImageImpl::PrepareCopy(const Site& site, const ImageImpl& source)
{
    const uint64_t size = source.m_buffer.size();
    switch (m_owner) {
    case ImageBufferOwner::STREAM:
        RequireBuffer(site, "Buffer not available when deep copying image.");
        if (m_buffer.size() < size)
            Raise(site, VEXMORA_ERR_INVALID_BUFFER, "System-managed destination image buffer size is too small.");
        return m_buffer = m_buffer.first(size);
    case ImageBufferOwner::USER:
        ValidateUserManagedImage(source, *this, source.geometry.pixelFormat);
        if (m_buffer.size() < source.GetImageSize())
            Raise(site, VEXMORA_ERR_INVALID_BUFFER, "User-managed destination image buffer size is too small.");
        // The whole buffer if it fits, else the pixels. For a source of 1200 bytes with 1000 of
        // image, a client's 1100 bytes receive 1000. The result is then shorter than the source's
        // buffer, which is how DeepCopy tells the two cases apart.
        return m_buffer.first(m_buffer.size() < size ? source.GetImageSize() : size);
    default:
        return AllocateBuffer(size);
    }
}

void ImageImpl::DeepCopy(const ImageImpl& source)
{
    const Site site = here.At("DeepCopy");
    const PixelGuard guard(site, source, *this);
    guard.Require(source, "Buffer not available when deep copying image.");
    if (&source == this)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Destination image is same as source.");

    const std::span<uint8_t> copy = PrepareCopy(site, source);
    const bool isWhole = copy.size() == source.m_buffer.size();
    // A whole copy starts at the buffer's beginning, a partial one at the pixels, which may lie
    // further in.
    const std::span<const uint8_t> bytes = isWhole ? source.m_buffer : source.Pixels(copy.size());
    // Both spans have the same length, so they overlap when their starts are less than that apart:
    // 300 bytes apart with 1000 to copy is an overlap. memmove copes with this within one call,
    // but parallel parts could overwrite bytes that another part has yet to read.
    const bool isOverlapping = size_t(std::abs(copy.data() - bytes.data())) < bytes.size();
    const int threads = isOverlapping ? 1 : 4; // more of them only wait for the memory
    const auto copyPart = [&](size_t first, size_t count) {
        if (count > 0) // else there may be no memory
            std::memmove(copy.data() + first, bytes.data() + first, count);
    };
    Kernels::ShareRun(bytes.size(), copyPart, threads);

    CopyImageFields(source);
    CopyChunkData(source);
    genDC = source.genDC;
    // In a partial copy the pixels moved to the front. The container and the chunk position
    // describe the source's whole buffer and would point at bytes that were not copied. The sizes
    // are corrected here because CopyImageFields has just brought the source's.
    m_dataOffset = isWhole ? source.m_dataOffset : 0;
    if (!isWhole) { // only the pixels came along
        genDC.container = {};
        genDC.chunkOffset = genDC.chunkSize = 0;
        info.dataSize = info.validPayloadSize = copy.size();
    }
}

// The format is compared with the one expected, which a caller may choose apart from the source's;
// the dimensions must equal the source's.
void ImageImpl::ValidateUserManagedImage(const ImageImpl& source, const ImageImpl& destination, PixelFormatEnums expected)
{
    const Site site = here.At("ValidateUserManagedImage");
    const ImageGeometry& is = destination.geometry;
    const ImageGeometry& should = source.geometry;
    if (is.pixelFormat != expected)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImagePixelFormatIncorrect("user-managed destination", ErrorMessages::PixelFormatName(expected)));
    if (is.width != should.width || is.height != should.height)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImageSizeMismatch("User-managed destination image dimensions are incorrect.", is.width, is.height,
                                               should.width, should.height));
}

// An image that claims more bytes than the buffer has counts as a failed check and is not read.
// The checksum is compared as a 64-bit number, so one with its top bit set stays positive:
// 0xFFFFFFFF is 4294967295, not -1.
bool ImageImpl::CheckCRC32() const
{
    const Site site = here.At("CheckCRC32");
    if (!info.hasCRC)
        Raise(site, VEXMORA_ERR_ERROR, "Image does not contain CRC checksum.");
    const PixelGuard guard(site, *this);
    guard.Require(*this, "Image buffer not available when checking CRC.");
    // The checksum counts from the buffer's start, also when the pixels begin later.
    return GetImageSize() <= m_buffer.size() && int64_t(crc32_z(0, m_buffer.data(), GetImageSize())) == info.crc;
}

} // namespace Vexmora

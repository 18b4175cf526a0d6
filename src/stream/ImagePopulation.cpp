/*
 * Turns what the producer tells about a filled buffer into the description of one image.
 * PopulateImage sets the order: first the sizes, time stamp and flags of the buffer, then the
 * geometry, which for a GenDC container comes from the component of the wanted part, then the
 * chunk data, and last the status, which weighs what the earlier steps have stored. Steps talk to
 * each other only through the image's fields. Damaged data doesn't stop the work as a rule: it
 * marks the image incomplete, and the first such mark decides the status.
 */
#include <stream/ImagePopulation.h>

#include <GenApi/Access.h>
#include <core/Failure.h>
#include <core/Text.h>
#include <gentl/ModuleInfo.h>
#include <image/ImageImpl.h>
#include <platform/gentl/GenTL.h>
#include <platform/os/FailureOf.h>

#include <algorithm>

namespace Vexmora {

using namespace GenApi;

static const Place here{"ImagePopulation.cpp", "Vexmora::ImageImpl::"};

/// The status tells the first thing that was found wrong.
static void MarkIncomplete(ImageImpl& image, ImageStatus status)
{
    // The flag doubles as the memory that a status was set, so it must be raised after this test.
    if (!image.info.incomplete)
        image.info.status = status;
    image.info.incomplete = true;
}

/// Codes that no table has belong to an unknown format. A namespace is an error only where the standard has none of that number.
static void ReadPixelFormat(ImageImpl& image, const BufferInfo& buffer)
{
    constexpr uint64_t iidc = 2, pfnc16Bit = 3; // of the standard, and not known here
    image.geometry.tlPixelFormat = buffer.GetUint64(BUFFER_INFO_PIXELFORMAT);
    const uint64_t codes = buffer.GetUint64(BUFFER_INFO_PIXELFORMAT_NAMESPACE);
    // Unknown, 2 and 3 are all taken for 32-bit PFNC codes. Other numbers are passed on as they
    // are.
    const bool isUntold = codes == TL_PIXEL_FORMAT_NAMESPACE_UNKNOWN || codes == iidc || codes == pfnc16Bit;
    image.geometry.tlPixelFormatNamespace = isUntold ? TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT : TLPixelFormatNamespace(codes);
}

static bool HasChunkData(const BufferInfo& buffer)
{
    // A plain answer settles it. Only a producer that gives none is asked for the list itself, and
    // a failure to list counts as no chunks.
    if (const std::optional<bool> isThere = buffer.FindBool(BUFFER_INFO_CONTAINS_CHUNKDATA))
        return *isThere;
    std::vector<SingleChunkData_t> chunks;
    return !buffer.GetChunks(chunks) && !chunks.empty();
}

static void ReadGeometry(ImageImpl& image, const BufferInfo& buffer)
{
    image.geometry.width = buffer.GetSize(BUFFER_INFO_WIDTH);
    image.geometry.height = buffer.GetSize(BUFFER_INFO_HEIGHT);
    image.geometry.xOffset = buffer.GetSize(BUFFER_INFO_XOFFSET);
    image.geometry.yOffset = buffer.GetSize(BUFFER_INFO_YOFFSET);
    image.info.xPadding = buffer.GetSize(BUFFER_INFO_XPADDING);
    image.info.yPadding = buffer.GetSize(BUFFER_INFO_YPADDING);
    ReadPixelFormat(image, buffer);
    image.info.hasChunkData = HasChunkData(buffer);
    if (image.info.hasChunkData)
        image.info.chunkLayoutID = buffer.GetUint64(BUFFER_INFO_CHUNKLAYOUTID);
}

static void ReadContainer(ImageImpl& image)
{
    try {
        image.genDC.container = ParseGenDCDescriptor(image.Payload());
    } catch (const Exception&) {
        // The exception ends here, so the image still comes into being and carries the reason in
        // its status.
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID);
        LogTrace(here.At("PopulateStreamData"), Priority::Error, "GenDC Decoding is invalid!", VEXMORA_ERR_INVALID_VALUE);
    }
}

/// In nanoseconds.
static uint64_t ReadTimeStamp(const BufferInfo& buffer, const ImageSource& source)
{
    const std::optional<uint64_t> nanoseconds = buffer.FindUint64(BUFFER_INFO_TIMESTAMP_NS);
    // A time of 0 counts as not given.
    if (nanoseconds.value_or(0) > 0)
        return *nanoseconds;
    const uint64_t ticks = buffer.GetUint64(BUFFER_INFO_TIMESTAMP);
    // A producer that has the entry but leaves it at 0 is taken to count in steps of 100 ns: 5
    // ticks are 500 ns. Only where the entry is missing is the device's clock asked for its
    // frequency.
    return nanoseconds ? ticks * 100 : source.clock->GetNanoseconds(ticks);
}

// Both sizes are cut to the buffer, so later steps can use them as limits. For a buffer of 1000
// bytes, a data size of 800 and a filled size of 1200 give a valid payload of 1000 and a data size
// of 800. Without a filled size the valid payload is 800, and if the data size is 0 as well, both
// become 1000.
static void ReadSizes(ImageImpl& image, const BufferInfo& buffer)
{
    const uint64_t bufferSize = image.GetBufferSize();
    const std::optional<uint64_t> filled = buffer.FindSize(BUFFER_INFO_SIZE_FILLED);
    const uint64_t dataSize = std::min(buffer.GetSize(BUFFER_INFO_DATA_SIZE), bufferSize);
    // Without a count of what has arrived, the image is as complete as the producer says.
    image.info.validPayloadSize = std::min(filled.value_or(dataSize > 0 ? dataSize : bufferSize), bufferSize);
    image.info.dataSize = dataSize > 0 ? dataSize : image.info.validPayloadSize;
}

/// Everything but the image's place in the buffer, which depends on the part.
static void PopulateStreamData(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source)
{
    ImageInfo& info = image.info;
    info.streamIndex = source.streamIndex;
    info.serialNumber = source.serialNumber;
    info.imagePayloadType = source.payloadType;
    info.tlPayloadType = TLPayloadType(buffer.GetSize(BUFFER_INFO_PAYLOADTYPE));
    info.frameID = buffer.GetUint64(BUFFER_INFO_FRAMEID);
    info.timeStamp = ReadTimeStamp(buffer, source);
    ReadSizes(image, buffer);
    if (buffer.GetBool(BUFFER_INFO_IS_INCOMPLETE))
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE);

    if (source.hasVexmoraInfo) {
        // This counts on the producer's queries having consecutive numbers in the order of
        // BufferError.
        for (int error = 0; error < BUFFER_ERROR_COUNT; ++error)
            info.bufferErrors[size_t(error)] = buffer.GetBool(BUFFER_INFO_VEXMORA_DATA_OVERFLOW + error);
        info.payloadType = buffer.GetSize(BUFFER_INFO_VEXMORA_PAYLOADTYPE);
    }
    // A container describes its images one by one, so their geometry waits until the part is known
    // to exist.
    if (info.tlPayloadType == TL_PAYLOAD_TYPE_GENDC)
        ReadContainer(image);
    else
        ReadGeometry(image, buffer);
}

/// The bytes of a part; none when it isn't among those that were delivered.
static std::span<uint8_t> FindPart(const ImageImpl& image, const GenDCPartDescriptor& part)
{
    const uint64_t size = image.info.validPayloadSize;
    // Subtracting from the size, after the offset has been tested, can't wrap as adding offset and
    // length could. With 1000 bytes delivered, a part of 200 bytes at 900 is refused, since only
    // 100 are left.
    const bool isDelivered = part.DataOffset <= size && part.DataSize <= size - part.DataOffset;
    return isDelivered ? image.BufferBytes(part.DataOffset, part.DataSize) : std::span<uint8_t>();
}

// Requires that the part exists: the result of FindImage is used without a test, and PopulateImage
// has compared the part with the count before.
static void PopulateStreamDataGenDC(ImageImpl& image, uint32_t part)
{
    const GenDCComponentDescriptor& component = *image.genDC.container.FindImage(part);
    image.SetGenDCGeometry(component);
    const GenDCPartDescriptor& place = component.parts.front();
    // A part of no bytes is marked too, since its span is empty just like that of a part that
    // wasn't delivered whole.
    if (FindPart(image, place).empty() || !component.HoldsItsImage())
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID);
    if (place.DataOffset < image.GetBufferSize()) // also when its end was lost: what has arrived lies there
        image.SetDataOffset(place.DataOffset);
    // The inner minimum keeps the difference from wrapping when the part starts behind the
    // payload. With 1000 bytes delivered, a part of 200 bytes at 900 gets a size of 100, and one
    // at 1200 gets 0.
    const uint64_t delivered = image.info.validPayloadSize - std::min(place.DataOffset, image.info.validPayloadSize);
    image.genDC.partSize = std::min(place.DataSize, delivered);
    if (const GenDCComponentDescriptor* chunks = image.genDC.container.FindChunkData()) {
        image.genDC.chunkOffset = chunks->parts.front().DataOffset;
        image.genDC.chunkSize = chunks->parts.front().DataSize;
        // PopulateChunksGenDC looks the component up again without a test and relies on this flag
        // being set only where there is one.
        image.info.hasChunkData = image.genDC.chunkSize > 0;
    }
}

static void PopulateChunksGenDC(ImageImpl& image, const ImageSource& source)
{
    image.info.imageChunkLength = image.geometry.imageSize;
    // Trailers that weren't delivered whole reach the reader as an empty span.
    source.chunks->Read(image, FindPart(image, image.genDC.container.FindChunkData()->parts.front()));
}

static void PopulateChunksGeneric(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source)
{
    std::vector<SingleChunkData_t> chunks;
    const int32_t code = buffer.GetChunks(chunks);
    if (IsAbsent(code)) { // the producer can't find them: the pixels are good all the same
        image.info.hasChunkData = false;
        return LogTrace(here.At("PopulateChunksGeneric"), Priority::Debug, "Chunk data is not available.", Error(code));
    }
    // The sign is tested before the cast, which would turn a negative offset into a huge one. In a
    // buffer of 1000 bytes, a chunk at 900 may have 100 bytes but not 101.
    const auto isInside = [size = image.GetBufferSize()](const SingleChunkData_t& chunk) {
        return chunk.ChunkOffset >= 0 && uint64_t(chunk.ChunkOffset) <= size &&
               chunk.ChunkLength <= size - uint64_t(chunk.ChunkOffset);
    };
    // One bad chunk rejects the whole list, because the reader expects all of them to lie within
    // the buffer. An empty list is an error here, as the image was said to have chunk data.
    if (code || chunks.empty() || !std::ranges::all_of(chunks, isInside)) {
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID);
        return LogTrace(here.At("PopulateChunksGeneric"), Priority::Error, "Chunk data is not valid!", Error(code));
    }
    // The last chunk of the list is taken for the one with the pixels. If its length differs from
    // the image size, that is only logged and the status stays as it is. Compressed images aren't
    // compared.
    image.info.imageChunkLength = chunks.back().ChunkLength;
    if (!image.IsCompressed() && image.info.imageChunkLength != image.geometry.imageSize)
        LogTrace(here.At("PopulateChunksGeneric"), Priority::Error,
                 "The chunk image size is incorrect, chunk image size: " + NumberText(image.info.imageChunkLength) +
                     ", image size: " + NumberText(image.geometry.imageSize),
                 VEXMORA_ERR_INVALID_VALUE);
    // The chunk offsets count from the start of the buffer, not from the image, so the whole
    // buffer is handed over.
    source.chunks->Read(image, image.BufferBytes(0, image.GetBufferSize()).data(), chunks);
}

static void PopulateChunks(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source)
{
    const bool isGenDC = image.info.tlPayloadType == TL_PAYLOAD_TYPE_GENDC;
    // Whatever is thrown in here becomes a mark on the image, so broken chunks don't cost the
    // client the pixels.
    const std::exception_ptr failure = Os::FailureOf([&] { // also what a client's callback of a chunk feature throws
        isGenDC ? PopulateChunksGenDC(image, source) : PopulateChunksGeneric(image, buffer, source);
    });
    if (!failure)
        return;
    MarkIncomplete(image, VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID);
    LogTrace(here.At(isGenDC ? "PopulateChunksGenDC" : "PopulateChunksGeneric"), Priority::Error,
             "Unable to attach chunk data buffer", CodeOf(failure));
}

/// Buffers of several parts have no size in pixels, and some producers leave it out for others too.
static bool HasNoPixels(const ImageImpl& image, const BufferInfo& buffer)
{
    const bool hasParts = image.info.tlPayloadType == TLPayloadType(PAYLOAD_TYPE_MULTI_PART);
    // A zero counts only if the producer really gives both width and height. Where it leaves one
    // out, the image isn't held to be empty.
    return !hasParts && (image.geometry.width == 0 || image.geometry.height == 0) && buffer.FindSize(BUFFER_INFO_WIDTH) &&
           buffer.FindSize(BUFFER_INFO_HEIGHT);
}

/// What the producer found wrong comes first, then what doesn't fit together.
static void SetStatus(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source)
{
    static constexpr std::pair<BufferError, ImageStatus> errors[] = {
        {BUFFER_DATA_OVERFLOW, VEXMORA_IMAGE_STATUS_DATA_OVERFLOW},
        {BUFFER_MISSING_PACKETS, VEXMORA_IMAGE_STATUS_MISSING_PACKETS},
        {BUFFER_LEADER_INCOMPLETE, VEXMORA_IMAGE_STATUS_LEADER_INCOMPLETE},
        {BUFFER_TRAILER_INCOMPLETE, VEXMORA_IMAGE_STATUS_TRAILER_INCOMPLETE},
        {BUFFER_PACKET_ID_INCONSISTENT, VEXMORA_IMAGE_STATUS_INCONSISTENT_PACKET_ID},
        {BUFFER_OUT_OF_RESOURCES, VEXMORA_IMAGE_STATUS_NO_SYSTEM_RESOURCES},
        {BUFFER_MISSING_LEADER, VEXMORA_IMAGE_STATUS_MISSING_LEADER},
        {BUFFER_MISSING_TRAILER, VEXMORA_IMAGE_STATUS_MISSING_TRAILER},
    };
    ImageInfo& info = image.info;
    const uint64_t imageSize = image.GetImageSize();
    // Tests against the room behind the image's offset, not against the whole buffer, so that
    // nobody reads past the end.
    if (imageSize > image.GetBufferSize() - image.GetDataOffset())
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_INFO_CORRUPTED);
    // The order of the table decides when several errors are set: an overflow hides missing
    // packets. The status is written directly, because MarkIncomplete would keep one that was set
    // earlier.
    for (const auto& [error, status] : errors) {
        if (info.bufferErrors[error]) {
            info.status = status;
            return;
        }
    }
    const bool isEmpty = info.validPayloadSize == 0 || HasNoPixels(image, buffer);
    // The size of a compressed image can't be told from its geometry, so it is never held to be
    // short.
    const bool isShort = !image.IsCompressed() && imageSize > info.validPayloadSize;
    // The quick way out for an image that is already marked, or that has pixels, is long enough
    // and brings no checksum to test.
    if (info.incomplete || (!isEmpty && !isShort && !info.hasCRC))
        return; // without asking for the feature, which takes as long as all the rest
    if (IsReadable(source.checksCRC) && source.checksCRC->GetValue()) {
        if (info.hasCRC && !image.CheckCRC32())
            MarkIncomplete(image, VEXMORA_IMAGE_STATUS_CRC_CHECK_FAILED);
    } else if (isEmpty) {
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE);
    } else if (isShort) {
        MarkIncomplete(image, VEXMORA_IMAGE_STATUS_INFO_CORRUPTED);
    }
}

void PopulateImage(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source, uint32_t part)
{
    PopulateStreamData(image, buffer, source);
    // This must follow PopulateStreamData, which parses the container that the parts are in. If
    // parsing has failed, its status stays, as the first mark wins.
    if (part >= image.GetImagePartCount())
        return MarkIncomplete(image, VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE);
    if (image.info.tlPayloadType == TL_PAYLOAD_TYPE_GENDC)
        PopulateStreamDataGenDC(image, part);
    image.DeriveDescription();
    if (image.info.hasChunkData)
        PopulateChunks(image, buffer, source);
    // Must come after the chunks, since the chunk reader is what stores the checksum that is
    // tested here.
    SetStatus(image, buffer, source);
}

} // namespace Vexmora

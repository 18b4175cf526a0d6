/*
 * Carries a data stream through its life: opening, announcing and queueing buffers, starting and
 * stopping, asking about filled buffers, revoking and closing. Calls on a stream enter it by its
 * handle; calls on a buffer go through EnterBuffer, which also checks that the buffer is this
 * stream's. The lock gained there is held to the end of the call and guards the stream, its
 * buffers and the producer's handles. Calls that depend on the moment first bring the stream up to
 * the present. Numbers about a buffer come from a sorted table, unless a command has changed them
 * for that frame.
 */
#include <simulator/base/Habits.h>
#include <simulator/calls/Calls.h>
#include <simulator/features/Description.h>
#include <simulator/picture/Compression.h>

#include <algorithm>
#include <utility>

namespace Simulator::Calls {
namespace {

// A stream and one of its buffers, entered together. The references are to be used only while the
// lock in the same object is held, so keep the whole object as long as either is needed.
struct StreamBuffer
{
    Lock lock;
    OpenStream& stream;
    Buffer& buffer;
};

StreamBuffer EnterBuffer(DS_HANDLE stream, BUFFER_HANDLE handle)
{
    // The stream is entered first because that gains the lock under which the buffer is then
    // looked up.
    Entered<OpenStream> entered = Enter<OpenStream>(stream);
    Buffer& buffer = Producer::Get().Find<Buffer>(handle);
    // A buffer handle is found across the whole producer, so a valid handle may still be another
    // stream's. Comparing addresses tells the two apart.
    if (&buffer.stream != &entered.object)
        Refuse(GC_ERR_INVALID_HANDLE, "The buffer belongs to another stream");
    return {std::move(entered.lock), entered.object, buffer};
}

// Shared by the two announcing calls; null memory means that the client brought none. The refusals
// come before the buffer is added, so a refused call leaves no handle behind.
BUFFER_HANDLE Announce(OpenStream& stream, void* memory, size_t size, void* user)
{
    if (size == 0)
        Refuse(GC_ERR_INVALID_PARAMETER, "A buffer needs bytes");
    if (Habits::Has(Habits::BufferLimits) && stream.Announced().size() >= Habits::mostBuffers)
        Refuse(GC_ERR_RESOURCE_EXHAUSTED, "The stream takes no further buffer");
    // The producer needs the buffer to find it by its handle, the stream to fill it.
    // DSRevokeBuffer has to undo both.
    const std::shared_ptr<Buffer> buffer = Producer::Get().Add(std::make_shared<Buffer>(stream, memory, size, user));
    stream.Announce(buffer);
    return buffer->handle;
}

/// Answers a number in the given type.
void Put(Answer& answer, INFO_DATATYPE type, int64_t value)
{
    // The table's values are all int64_t, and this picks the width the client sees. A change of 5
    // to a BOOL8 fact, for example, is answered as true. UINT64 goes through the default.
    switch (type) {
    case INFO_DATATYPE_BOOL8:
        return answer.Bool(value != 0);
    case INFO_DATATYPE_SIZET:
        return answer.Size(size_t(value));
    case INFO_DATATYPE_INT32:
        return answer.Int32(value);
    default:
        return answer.Uint64(uint64_t(value));
    }
}

// One row of the table below: a command, the type of its answer and how to get the value from a
// buffer.
struct BufferFact
{
    int32_t cmd;
    INFO_DATATYPE type;
    int64_t (*value)(const Buffer&);
    bool isAlwaysKnown = false; ///< also while the buffer holds no frame
};

// For facts that are zero for any frame, such as padding or missing packets.
int64_t None(const Buffer&) { return 0; }

/// The standard's query and the maker's own both answer this, so a `frame` command that changes the first changes both.
int64_t PayloadType(const Buffer& buffer)
{
    // Looks under the standard's command even when the maker's was asked for. A change made to the
    // maker's own command is answered by TellAboutBuffer before this runs.
    const auto change = buffer.frame.change.info.find(BUFFER_INFO_PAYLOADTYPE);
    if (change != buffer.frame.change.info.end())
        return change->second;
    // Comes before the look at compression, so a compressed image is also reported as multi-part
    // under this habit.
    if (Habits::Has(Habits::Parts))
        return PAYLOAD_TYPE_MULTI_PART;
    const Compression* compression = Compression::Of(*buffer.frame.image.format);
    return compression ? compression->payloadType : int64_t{PAYLOAD_TYPE_IMAGE};
}

/// The numbers that DSGetBufferInfo answers about a filled buffer, in the order of their commands.
constexpr BufferFact bufferFacts[] = {
    {BUFFER_INFO_TIMESTAMP, INFO_DATATYPE_UINT64,
     [](const Buffer& b) { return int64_t(b.frame.timestamp / (Habits::Has(Habits::Ticks) ? Habits::nanosecondsPerTick : 1)); }},
    {BUFFER_INFO_NEW_DATA, INFO_DATATYPE_BOOL8, [](const Buffer& b) { return int64_t{b.hasData}; }, true},
    {BUFFER_INFO_IS_QUEUED, INFO_DATATYPE_BOOL8, [](const Buffer& b) { return int64_t{b.state != Buffer::State::Idle}; }, true},
    {BUFFER_INFO_IS_ACQUIRING, INFO_DATATYPE_BOOL8, [](const Buffer& b) { return int64_t{b.isBeingWritten}; }, true},
    {BUFFER_INFO_IS_INCOMPLETE, INFO_DATATYPE_BOOL8, [](const Buffer& b) { return int64_t{b.IsIncomplete()}; }},
    {BUFFER_INFO_SIZE_FILLED, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t(b.hasData ? b.sizeFilled : 0); }, true},
    {BUFFER_INFO_WIDTH, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t{b.frame.image.width}; }},
    {BUFFER_INFO_HEIGHT, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t{b.frame.image.height}; }},
    {BUFFER_INFO_XOFFSET, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t{b.frame.image.offsetX}; }},
    {BUFFER_INFO_YOFFSET, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t{b.frame.image.offsetY}; }},
    {BUFFER_INFO_XPADDING, INFO_DATATYPE_SIZET, None},
    {BUFFER_INFO_YPADDING, INFO_DATATYPE_SIZET, None},
    {BUFFER_INFO_FRAMEID, INFO_DATATYPE_UINT64, [](const Buffer& b) { return int64_t(b.frame.id); }},
    {BUFFER_INFO_IMAGEPRESENT, INFO_DATATYPE_BOOL8, [](const Buffer&) { return int64_t{1}; }},
    {BUFFER_INFO_IMAGEOFFSET, INFO_DATATYPE_SIZET, None},
    {BUFFER_INFO_PAYLOADTYPE, INFO_DATATYPE_SIZET, PayloadType},
    {BUFFER_INFO_PIXELFORMAT, INFO_DATATYPE_UINT64, [](const Buffer& b) { return int64_t(b.frame.image.format->code); }},
    {BUFFER_INFO_PIXELFORMAT_NAMESPACE, INFO_DATATYPE_UINT64,
     [](const Buffer& b) { return int64_t(b.frame.image.format->codeNamespace); }},
    {BUFFER_INFO_DELIVERED_IMAGEHEIGHT, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t{b.frame.image.height}; }},
    {BUFFER_INFO_DELIVERED_CHUNKPAYLOADSIZE, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t(b.frame.chunk.size()); }},
    {BUFFER_INFO_CHUNKLAYOUTID, INFO_DATATYPE_UINT64, None},
    {BUFFER_INFO_PIXEL_ENDIANNESS, INFO_DATATYPE_INT32, [](const Buffer&) { return int64_t{1}; }},
    {BUFFER_INFO_DATA_SIZE, INFO_DATATYPE_SIZET, [](const Buffer& b) { return int64_t(b.sizeFilled); }},
    {BUFFER_INFO_TIMESTAMP_NS, INFO_DATATYPE_UINT64, [](const Buffer& b) { return int64_t(b.frame.timestamp); }},
    {BUFFER_INFO_DATA_LARGER_THAN_BUFFER, INFO_DATATYPE_BOOL8,
     [](const Buffer& b) { return int64_t{b.frame.PayloadSize() > b.size}; }},
    {BUFFER_INFO_CONTAINS_CHUNKDATA, INFO_DATATYPE_BOOL8, [](const Buffer& b) { return int64_t{!b.frame.chunk.empty()}; }},
    {BUFFER_INFO_VEXMORA_DATA_OVERFLOW, INFO_DATATYPE_BOOL8,
     [](const Buffer& b) { return int64_t{b.frame.PayloadSize() > b.size}; }},
    {BUFFER_INFO_VEXMORA_MISSING_PACKETS, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_LEADER_INCOMPLETE, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_TRAILER_INCOMPLETE, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_PACKETID_INCONSISTENT, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_MISSING_LEADER, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_MISSING_TRAILER, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_OUT_OF_RESOURCES, INFO_DATATYPE_BOOL8, None},
    {BUFFER_INFO_VEXMORA_PAYLOADTYPE, INFO_DATATYPE_SIZET, PayloadType},
};
// TellAboutBuffer searches the table by halving, which needs ascending commands. A row put in the
// wrong place stops the build here instead of making some commands unfindable.
static_assert(std::ranges::is_sorted(bufferFacts, {}, &BufferFact::cmd));

// Answers in steps, and their order matters: facts about the buffer itself, then a change made by
// command, then the table's value. The first two work without a frame.
void TellAboutBuffer(const Buffer& buffer, int32_t cmd, Answer answer)
{
    const auto change = buffer.frame.change.info.find(cmd);
    switch (cmd) {
    case BUFFER_INFO_BASE:
        return answer.Pointer(buffer.memory);
    case BUFFER_INFO_SIZE:
        // The one answer in this switch that a command can change. The change affects what is
        // reported; buffer.size stays as announced.
        return answer.Size(change != buffer.frame.change.info.end() ? size_t(change->second) : buffer.size);
    case BUFFER_INFO_USER_PTR:
        return answer.Pointer(buffer.user);
    case BUFFER_INFO_TLTYPE:
        return answer.Text(buffer.stream.ThePort().About().transportType);
    default:
        break;
    }
    // Finds the first row whose command isn't below cmd. That may be the next higher command or
    // the end of the table, hence the test for equality.
    const auto fact = std::ranges::lower_bound(bufferFacts, cmd, {}, &BufferFact::cmd);
    if (fact == std::end(bufferFacts) || fact->cmd != cmd)
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of a buffer");
    // Comes after the table lookup because the row gives the type, so a command without a row is
    // refused even if it was changed. It comes before the test for data, so a changed fact is
    // answered even without a frame.
    if (change != buffer.frame.change.info.end())
        return Put(answer, fact->type, change->second);
    // On an empty buffer BUFFER_INFO_WIDTH is refused here, while BUFFER_INFO_NEW_DATA goes on and
    // answers false.
    if (!buffer.hasData && !fact->isAlwaysKnown)
        Refuse(GC_ERR_NO_DATA, "The buffer holds no frame");
    Put(answer, fact->type, fact->value(buffer));
}

} // namespace

void DevGetNumDataStreams(DEV_HANDLE device, uint32_t* count)
{
    // A device opened with DEVICE_ACCESS_NONE counts no streams, which agrees with
    // DevOpenDataStream refusing to open one on it.
    const auto [lock, open] = Enter<OpenDevice>(device);
    RequirePlace(count);
    *count = open.access == DEVICE_ACCESS_NONE ? 0 : uint32_t(open.source->StreamCount());
}

void DevGetDataStreamID(DEV_HANDLE device, uint32_t index, char* id, size_t* size)
{
    const auto [lock, open] = Enter<OpenDevice>(device);
    if (index >= open.source->StreamCount())
        Refuse(GC_ERR_INVALID_INDEX, "The device has fewer streams");
    // Clients see the identifier as GivenId shapes it. DevOpenDataStream turns it back with OwnId
    // before comparing, so the two must stay a pair.
    Answer(id, size).Text(Habits::GivenId(open.source->StreamPort(index).About().id));
}

void DevOpenDataStream(DEV_HANDLE device, const char* id, DS_HANDLE* stream)
{
    const auto [lock, open] = Enter<OpenDevice>(device);
    RequirePlace(stream);
    if (open.access == DEVICE_ACCESS_NONE)
        Refuse(GC_ERR_ACCESS_DENIED, "The device was opened without its streams");
    // A null id stops the search at once and so picks stream 0. If the device has no streams,
    // index and count are both 0 and the call ends as for an unknown id.
    size_t index = 0;
    while (index < open.source->StreamCount() && (!id || open.source->StreamPort(index).About().id != Habits::OwnId(id)))
        ++index;
    if (index == open.source->StreamCount())
        Refuse(GC_ERR_INVALID_ID, "No such stream");
    // The stream's port stands for the stream here: while a module is open on it, a second opening
    // is refused.
    if (Producer::Get().FindOpen(open.source->StreamPort(index)))
        Refuse(GC_ERR_RESOURCE_IN_USE, "The stream is open already");
    *stream = Producer::Get().Add(std::make_shared<OpenStream>(Share(open), index))->handle;
}

void DSGetParentDev(DS_HANDLE stream, DEV_HANDLE* device)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    RequirePlace(device);
    *device = open.parent->handle;
}

void DSClose(DS_HANDLE stream)
{
    // The binding isn't const, unlike in most calls, because CloseModule is handed the lock
    // itself.
    auto [lock, open] = Enter<OpenStream>(stream);
    Producer::Get().CloseModule(open, lock);
}

void DSAnnounceBuffer(DS_HANDLE stream, void* memory, size_t size, void* user, BUFFER_HANDLE* out)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    // Null must be refused here, as Announce would take it for a buffer without client memory.
    RequirePlace(memory);
    RequirePlace(out);
    *out = Announce(open, memory, size, user);
}

void DSAllocAndAnnounceBuffer(DS_HANDLE stream, size_t size, void* user, BUFFER_HANDLE* out)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    RequirePlace(out);
    *out = Announce(open, nullptr, size, user);
}

void DSRevokeBuffer(DS_HANDLE stream, BUFFER_HANDLE handle, void** memory, void** user)
{
    auto [lock, open, buffer] = EnterBuffer(stream, handle);
    // A buffer in any state but Idle is still in use by the stream, so the client has to flush it
    // or take it out first.
    if (buffer.state != Buffer::State::Idle)
        Refuse(GC_ERR_BUSY, "The buffer is in a queue");
    // The handle goes first, then the stream's hold on the buffer. The shared pointer from Revoke
    // keeps the buffer alive while its memory and user pointer are read below.
    Producer::Get().Remove(buffer);
    const std::shared_ptr<Buffer> revoked = open.Revoke(buffer, lock);
    // The client gets back the memory it brought. For memory that belongs to the buffer itself it
    // gets null, so that it doesn't try to free it. Either output may be left out.
    if (memory)
        *memory = revoked->isOwn ? nullptr : revoked->memory;
    if (user)
        *user = revoked->user;
}

void DSQueueBuffer(DS_HANDLE stream, BUFFER_HANDLE handle)
{
    const auto [lock, open, buffer] = EnterBuffer(stream, handle);
    open.LetTimePass(Clock::now()); // frames that fell due earlier must not find this buffer
    open.Queue(buffer);
}

void DSFlushQueue(DS_HANDLE stream, int32_t operation)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    open.Flush(operation);
}

void DSStartAcquisition(DS_HANDLE stream, int32_t, uint64_t count)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    if (open.isGone)
        Refuse(GC_ERR_IO, "The device is unplugged");
    // Refused before anything of the stream is changed, so the client can announce more buffers
    // and start again.
    if (Habits::Has(Habits::BufferLimits) && open.Announced().size() < Habits::fewestBuffers)
        Refuse(GC_ERR_INVALID_BUFFER, "Too few buffers are announced");
    open.LetTimePass(Clock::now());
    // Start gets the mutex behind the lock, not the lock, which stays with this call and is
    // released when it returns.
    open.Start(count, *lock.mutex());
}

void DSStopAcquisition(DS_HANDLE stream, int32_t)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    if (open.isGone)
        Refuse(GC_ERR_IO, "The device is unplugged");
    // Must come before Stop, so that what fell due up to now is still handled by a running stream.
    open.LetTimePass(Clock::now());
    open.Stop();
}

void DSGetInfo(DS_HANDLE stream, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    Answer answer(type, buffer, size);
    // Comes before any answer, so that the counts and queue lengths below belong to this moment
    // and not to the last call.
    open.LookForFrame(Clock::now());
    switch (cmd) {
    case STREAM_INFO_ID:
        return answer.Text(Habits::GivenId(open.ThePort().About().id));
    case STREAM_INFO_NUM_DELIVERED:
        return answer.Uint64(open.Counts().delivered);
    // Sums two causes: with 3 frames lost and 2 trashed the answer is 5.
    case STREAM_INFO_NUM_UNDERRUN:
        return answer.Uint64(open.Counts().lost + open.Counts().trashed);
    case STREAM_INFO_NUM_ANNOUNCED:
        return answer.Size(open.Announced().size());
    case STREAM_INFO_NUM_QUEUED:
        return answer.Size(open.QueuedCount());
    case STREAM_INFO_NUM_AWAIT_DELIVERY:
        return answer.Size(open.FilledCount());
    case STREAM_INFO_NUM_STARTED:
        return answer.Uint64(open.Counts().started);
    // Asked of the camera for this stream, not of a buffer, so it is known before any is announced
    // and can be used to size them.
    case STREAM_INFO_PAYLOAD_SIZE:
        return answer.Size(open.Source().PayloadSize(open.Index()));
    case STREAM_INFO_IS_GRABBING:
        return answer.Bool(open.IsGrabbing());
    case STREAM_INFO_DEFINES_PAYLOADSIZE:
        return answer.Bool(true);
    case STREAM_INFO_TLTYPE:
        return answer.Text(open.ThePort().About().transportType);
    // Agrees with the two entries that DSGetBufferChunkData lists, the values and the image.
    case STREAM_INFO_NUM_CHUNKS_MAX:
        return answer.Size(2);
    case STREAM_INFO_BUF_ANNOUNCE_MIN:
        return answer.Size(size_t(open.ThePort().registers.Integer("StreamAnnounceBufferMinimum")));
    case STREAM_INFO_BUF_ALIGNMENT:
        return answer.Size(1);
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of a stream");
    }
}

void DSGetBufferID(DS_HANDLE stream, uint32_t index, BUFFER_HANDLE* out)
{
    const auto [lock, open] = Enter<OpenStream>(stream);
    RequirePlace(out);
    if (index >= open.Announced().size())
        Refuse(GC_ERR_INVALID_INDEX, "Fewer buffers are announced");
    *out = open.Announced()[index]->handle;
}

void DSGetBufferInfo(DS_HANDLE stream, BUFFER_HANDLE handle, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto entered = EnterBuffer(stream, handle);
    TellAboutBuffer(entered.buffer, cmd, {type, buffer, size});
}

/// The chunks of a buffer; the image comes last.
void DSGetBufferChunkData(DS_HANDLE stream, BUFFER_HANDLE handle, SINGLE_CHUNK_DATA* chunks, size_t* count)
{
    const auto entered = EnterBuffer(stream, handle);
    RequirePlace(count);
    const Frame& frame = entered.buffer.frame;
    // Chunks are told of only when the whole payload fitted. A frame that was cut short answers 0
    // chunks and succeeds, as does one without chunk data.
    if (frame.chunk.empty() || entered.buffer.sizeFilled < frame.PayloadSize()) {
        *count = 0;
        return;
    }
    // In memory the image comes first, then a trailer, then the values. An image of 1000 bytes
    // puts the values at 1000 + Frame::trailerSize.
    const uint64_t imageSize = frame.imageSize, valuesAt = imageSize + Frame::trailerSize;
    const SINGLE_CHUNK_DATA all[] = {{valuesChunkId, int64_t(valuesAt), frame.chunk.size()}, {imageChunkId, 0, imageSize}};
    // Takes the client's room and stores the true number in one step, so the client learns it even
    // when the call then fails. With room for 1, *count becomes 2, the call is refused and nothing
    // is copied; with null chunks it just answers 2.
    const size_t room = std::exchange(*count, std::size(all));
    if (!chunks)
        return;
    if (room < std::size(all))
        Refuse(GC_ERR_BUFFER_TOO_SMALL, "The buffer has more chunks");
    std::ranges::copy(all, chunks);
}

namespace {

// Used for the answered number, the index check and the division of the image, so these can't
// disagree.
constexpr uint32_t partCount = 2;

/// Plain images have no parts: that isn't the same as none of several.
void RequireParts(const Buffer& buffer)
{
    if (!buffer.hasData || !Habits::Has(Habits::Parts))
        Refuse(GC_ERR_NO_DATA, "The buffer holds no parts");
}

} // namespace

void DSGetNumBufferParts(DS_HANDLE stream, BUFFER_HANDLE handle, uint32_t* count)
{
    const auto entered = EnterBuffer(stream, handle);
    RequirePlace(count);
    RequireParts(entered.buffer);
    *count = partCount;
}

/// The upper and the lower half of the image.
void DSGetBufferPartInfo(DS_HANDLE stream, BUFFER_HANDLE handle, uint32_t index, int32_t cmd, INFO_DATATYPE* type, void* buffer,
                         size_t* size)
{
    const auto entered = EnterBuffer(stream, handle);
    // Comes before the index check, so a plain image is refused for having no parts, whatever the
    // index.
    RequireParts(entered.buffer);
    if (index >= partCount)
        Refuse(GC_ERR_INVALID_INDEX, "The buffer has fewer parts");
    Answer answer(type, buffer, size);
    // Divides bytes, not rows: an image of 1000 bytes gives parts of 500, and part 1 starts 500
    // bytes after the buffer's base.
    const size_t half = entered.buffer.frame.imageSize / partCount;
    switch (cmd) {
    case BUFFER_PART_INFO_BASE:
        return answer.Pointer(entered.buffer.memory + index * half);
    case BUFFER_PART_INFO_DATA_SIZE:
        return answer.Size(half);
    default:
        Refuse(GC_ERR_NOT_AVAILABLE, "Not known of this part");
    }
}

} // namespace Simulator::Calls

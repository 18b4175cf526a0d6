#include <simulator/modules/OpenStream.h>

#include <simulator/base/Habits.h>

#include <sys/mman.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace Simulator {
namespace {

enum HandlingMode { OldestFirst, OldestFirstOverwrite, NewestOnly, NewestFirst };

/// Marks a buffer as being written, and releases the producer's lock meanwhile.
class Writing
{
public:
    Writing(Buffer& buffer, std::condition_variable& written, Lock& lock)
        : m_buffer(buffer)
        , m_written(written)
        , m_lock(lock)
    {
        m_buffer.isBeingWritten = true;
        m_lock.unlock();
    }
    ~Writing()
    {
        m_lock.lock();
        m_buffer.isBeingWritten = false;
        m_written.notify_all();
    }
    Writing(const Writing&) = delete;
    Writing& operator=(const Writing&) = delete;

private:
    Buffer& m_buffer;
    std::condition_variable& m_written;
    Lock& m_lock;
};

/// A feature of the stream module, and how its value is found.
struct StreamFact
{
    const char* feature;
    uint64_t (*value)(const OpenStream&);
};

constexpr StreamFact facts[] = {
    {"StreamAnnouncedBufferCount", [](const OpenStream& s) { return s.Announced().size(); }},
    {"StreamInputBufferCount", [](const OpenStream& s) { return s.QueuedCount(); }},
    {"StreamOutputBufferCount", [](const OpenStream& s) { return s.FilledCount(); }},
    {"StreamIsGrabbing", [](const OpenStream& s) { return uint64_t{s.IsGrabbing()}; }},
    {"StreamStartedFrameCount", [](const OpenStream& s) { return s.Counts().started; }},
    {"StreamReceivedFrameCount", [](const OpenStream& s) { return s.Counts().Received(); }},
    {"StreamDeliveredFrameCount", [](const OpenStream& s) { return s.Counts().delivered; }},
    {"StreamIncompleteFrameCount", [](const OpenStream& s) { return s.Counts().incomplete; }},
    {"StreamLostFrameCount", [](const OpenStream& s) { return s.Counts().lost; }},
    {"StreamLostFrameTrashedCount", [](const OpenStream& s) { return s.Counts().trashed; }},
    {"StreamReceivedPacketCount", [](const OpenStream& s) { return s.Counts().packets; }},
    {"StreamPacketsPerFrameCount", [](const OpenStream& s) { return s.Source().PacketCount(s.Source().PayloadSize(s.Index())); }},
};

#ifdef __SANITIZE_ADDRESS__ // only on the heap it sees who reads beyond a buffer's end, or a buffer that was revoked
void* Allocate(size_t size) { return std::malloc(size); }
void Free(void* memory, size_t) { std::free(memory); }
#else
/// Buffers have pages of their own: on the heap they would leave holes whenever a camera starts anew. Large pages, because to
/// fetch a small one can take longer than to fill it.
void* Allocate(size_t size)
{
    void* const memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED)
        return nullptr;
    madvise(memory, size, MADV_HUGEPAGE); // refused, it only costs time
    return memory;
}
void Free(void* memory, size_t size) { munmap(memory, size); }
#endif

void* AllocateOrRefuse(size_t size)
{
    void* const memory = Allocate(size);
    if (!memory)
        Refuse(GC_ERR_OUT_OF_MEMORY, "No memory for a buffer of " + std::to_string(size) + " bytes");
    return memory;
}

} // namespace

Buffer::Buffer(const OpenStream& stream, void* memory, size_t size, void* user)
    : stream(stream)
    , memory(static_cast<uint8_t*>(memory ? memory : AllocateOrRefuse(size)))
    , size(size)
    , user(user)
    , isOwn(!memory)
{}

Buffer::~Buffer()
{
    if (isOwn)
        Free(memory, size);
}

bool Buffer::IsIncomplete() const
{
    const auto told = frame.change.info.find(BUFFER_INFO_IS_INCOMPLETE);
    return told == frame.change.info.end() ? sizeFilled < frame.PayloadSize() : told->second != 0;
}

void Buffer::CheckUntouched()
{
    const std::optional<uint8_t> touch = std::exchange(m_touch, std::nullopt);
    if (touch && (memory[0] != *touch || std::memcmp(memory, memory + 1, size - 1) != 0))
        Habits::NoteBreach("a client wrote to a queued buffer");
}

void Buffer::Touch()
{
    const uint8_t next = m_touch.value_or(0) + 1;
    CheckUntouched();
    std::memset(memory, next, size);
    m_touch = next;
}

OpenStream::OpenStream(const std::shared_ptr<OpenDevice>& device, size_t index)
    : OpenModule(device, {EVENT_ERROR, EVENT_NEW_BUFFER, EVENT_MODULE})
    , m_device(*device)
    , m_camera(*device->source)
    , m_index(index)
{
    SetBehaviour();
    m_device.streams.push_back(this);
}

void OpenStream::SetBehaviour()
{
    for (const StreamFact& fact : facts)
        ThePort().registers.Compute(fact.feature, [this, &fact] { return int64_t(fact.value(*this)); });
    ThePort().registers.React("StreamResetCounters", [this] { m_counters = {}; });
}

std::optional<TimePoint> OpenStream::NextTime(int32_t eventType) const
{
    return eventType == EVENT_NEW_BUFFER && !isGone ? m_camera.NextTime() : std::nullopt;
}

void OpenStream::Finish(Lock& lock)
{
    if (std::unique_ptr<QueueWriter> writer = std::move(m_writer)) {
        lock.unlock();
        writer.reset();
        lock.lock();
    }
    m_written.wait(lock, [this] {
        return std::ranges::none_of(m_announced, [](const std::shared_ptr<Buffer>& buffer) { return buffer->isBeingWritten; });
    });
}

/// The stream's registers outlive this object, so they are set to show an idle stream.
void OpenStream::Release()
{
    for (const StreamFact& fact : facts)
        ThePort().registers.Compute(fact.feature, [] { return int64_t{0}; });
    ThePort().registers.React("StreamResetCounters", {});
    std::erase(m_device.streams, this);
    WakeOtherStreams();
}

std::shared_ptr<Buffer> OpenStream::Revoke(Buffer& buffer, Lock& lock)
{
    const std::shared_ptr<OpenStream> self = Share(*this); // the stream may be closed during the wait
    std::shared_ptr<Buffer> revoked = Share(buffer);
    std::erase(m_announced, revoked);
    m_written.wait(lock, [&buffer] { return !buffer.isBeingWritten; });
    return revoked;
}

/// Wakes only the calls that wait for a buffer, because waking a thread in vain costs more than a small frame.
void OpenStream::WakeFetchers()
{
    if (const auto event = events.find(EVENT_NEW_BUFFER); event != events.end())
        event->second->wake.notify_all();
}

/// Wakes the calls that wait at the camera's other streams, which this stream may have held up.
void OpenStream::WakeOtherStreams()
{
    for (OpenStream* other : m_device.streams) {
        if (other != this)
            other->WakeFetchers();
    }
}

void OpenStream::Queue(Buffer& buffer)
{
    if (buffer.state != Buffer::State::Idle || buffer.isBeingWritten)
        Refuse(GC_ERR_RESOURCE_IN_USE, "The buffer is queued already");
    buffer.state = Buffer::State::Queued;
    buffer.hasData = false;
    m_queued.push_back(&buffer);
    if (m_isGrabbing && m_writer)
        buffer.Touch();
    WakeFetchers();
    WakeOtherStreams();
}

void OpenStream::Flush(int32_t operation)
{
    const auto discard = [](std::deque<Buffer*>& queue) {
        for (Buffer* buffer : queue) {
            buffer->CheckUntouched();
            buffer->state = Buffer::State::Idle;
        }
        queue.clear();
    };
    const auto queueIdle = [this] {
        for (const std::shared_ptr<Buffer>& buffer : m_announced) {
            if (buffer->state == Buffer::State::Idle && !buffer->isBeingWritten)
                Queue(*buffer);
        }
    };
    switch (operation) {
    case ACQ_QUEUE_INPUT_TO_OUTPUT:
        for (Buffer* buffer : m_queued) {
            buffer->state = Buffer::State::Filled;
            buffer->frame = {};
            m_filled.push_back(buffer);
        }
        m_queued.clear();
        WakeFetchers();
        break;
    case ACQ_QUEUE_OUTPUT_DISCARD:
        discard(m_filled);
        break;
    case ACQ_QUEUE_ALL_TO_INPUT:
        RecycleFilled();
        queueIdle();
        break;
    case ACQ_QUEUE_UNQUEUED_TO_INPUT:
        queueIdle();
        break;
    case ACQ_QUEUE_ALL_DISCARD:
        discard(m_queued);
        discard(m_filled);
        break;
    default:
        Refuse(GC_ERR_INVALID_PARAMETER, "Unknown kind of flushing");
    }
    WakeOtherStreams();
}

void OpenStream::Recycle(std::deque<Buffer*>::iterator filled)
{
    (*filled)->state = Buffer::State::Queued;
    m_queued.push_back(*filled);
    m_filled.erase(filled);
}

void OpenStream::RecycleFilled()
{
    while (!m_filled.empty())
        Recycle(m_filled.begin());
    WakeOtherStreams();
}

/// The buffer's bytes, and the client's that were there before, are gone then: whoever still reads them notices.
void OpenStream::TouchNextQueued()
{
    const size_t waiting = m_queued.size() + m_filled.size();
    if (!m_isGrabbing || isGone || waiting == 0)
        return;
    const size_t next = m_touched++ % waiting;
    (next < m_queued.size() ? m_queued[next] : m_filled[next - m_queued.size()])->Touch();
}

void OpenStream::Start(uint64_t frames, std::mutex& producer)
{
    if (m_isGrabbing)
        Refuse(GC_ERR_RESOURCE_IN_USE, "The stream runs already");
    m_camera.DropLastExposure();
    m_isGrabbing = true;
    m_framesLeft = frames;
    m_counters.delivered = 0;
    if (Habits::Has(Habits::Writer) && !m_writer)
        m_writer = std::make_unique<QueueWriter>(*this, producer);
    WakeFetchers();
}

void OpenStream::Stop()
{
    m_isGrabbing = false;
    for (const std::shared_ptr<Buffer>& buffer : m_announced)
        buffer->CheckUntouched();
    WakeOtherStreams();
}

bool OpenStream::TakesFrames() const { return m_isGrabbing && !isGone && m_camera.IsStreamUsed(m_index); }

bool OpenStream::HoldsUpCamera() const { return (m_queued.empty() || !m_filled.empty()) && TakesFrames(); }

/// An empty buffer, or one that the handling mode takes back from frames that nobody has fetched.
Buffer* OpenStream::FindRoom()
{
    const int64_t mode = ThePort().registers.Integer("StreamBufferHandlingMode");
    const bool keepsReserve = mode == OldestFirstOverwrite || mode == NewestOnly;
    const size_t reserve = keepsReserve ? 2 : 0;
    const size_t capacity = std::max<size_t>(m_announced.size(), reserve + 1) - reserve;
    const auto dropOldest = [this] {
        Recycle(m_filled.begin());
        ++m_counters.trashed;
    };
    if (mode == NewestOnly && !m_filled.empty())
        dropOldest();
    if (mode == OldestFirstOverwrite && !m_filled.empty() && (m_filled.size() >= capacity || m_queued.empty()))
        dropOldest();
    if (m_queued.empty() || m_filled.size() >= capacity)
        return nullptr;
    Buffer* buffer = m_queued.front();
    m_queued.pop_front();
    return buffer;
}

void OpenStream::Receive(const FrameClock::Frame& frame)
{
    if (!TakesFrames())
        return;
    ++m_counters.started;
    if (Buffer* buffer = FindRoom())
        Put(*buffer, frame);
    else
        ++m_counters.lost;
}

void OpenStream::Put(Buffer& buffer, const FrameClock::Frame& frame)
{
    buffer.frame = m_camera.Expose(frame, m_index);
    buffer.state = Buffer::State::Filled;
    m_filled.push_back(&buffer);
    m_counters.packets += m_camera.PacketCount(buffer.frame.PayloadSize());
    if (m_framesLeft != GENTL_INFINITE && --m_framesLeft == 0)
        m_isGrabbing = false;
    WakeFetchers();
}

/// Making a frame takes one stream longer than another, the first frame above all. So that the images of one exposure still
/// arrive together, a stream keeps its oldest frame back while another stream has an older one that is yet to be fetched.
bool OpenStream::IsAheadOfOtherStreams() const
{
    return std::ranges::any_of(m_device.streams, [this](const OpenStream* other) {
        return !other->m_filled.empty() && other->m_filled.front()->frame.id < m_filled.front()->frame.id &&
               other->TakesFrames() && other->events.contains(EVENT_NEW_BUFFER);
    });
}

void OpenStream::LookForFrame(TimePoint now)
{
    LetTimePass(now);
    if (m_filled.empty() && TakesFrames())
        m_device.ExposeIfReady(now);
}

Buffer* OpenStream::Take(Lock& lock)
{
    if (m_filled.empty())
        return nullptr;
    const bool newestFirst = ThePort().registers.Integer("StreamBufferHandlingMode") == NewestFirst;
    if (!newestFirst && IsAheadOfOtherStreams())
        return nullptr;
    Buffer& buffer = newestFirst ? *m_filled.back() : *m_filled.front();
    newestFirst ? m_filled.pop_back() : m_filled.pop_front();
    buffer.state = Buffer::State::Idle;
    buffer.hasData = buffer.frame.image.format != nullptr; // a flush can deliver a buffer without a frame
    WakeOtherStreams();
    buffer.CheckUntouched();
    size_t imageSize = 0;
    if (buffer.hasData) {
        const Writing writing(buffer, m_written, lock);
        imageSize = m_camera.MakeFrame(buffer.frame, {buffer.memory, buffer.size});
    }
    buffer.frame.imageSize = imageSize;
    buffer.sizeFilled = std::min(buffer.size, buffer.frame.PayloadSize());
    ++m_counters.delivered;
    m_counters.incomplete += buffer.IsIncomplete();
    return &buffer;
}

} // namespace Simulator

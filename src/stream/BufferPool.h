#pragma once

#include <gentl/OpenModule.h>
#include <image/BufferLease.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace Vexmora {

class BufferPool;
class ImageImpl;

/// A buffer that the producer fills and images are made from. It is queued again when all its users have let go: the images, and
/// the stream while it makes them.
///
/// The pool and the images share it. The last of them revokes it, and until then it keeps its stream open: so the memory behind
/// an image stays as long as the image holds it.
class StreamBuffer : public BufferLease
{
public:
    /// @param clientMemory null when the producer has allocated the buffer
    StreamBuffer(const std::shared_ptr<BufferPool>& pool, const OpenModule& stream, void* handle, uint64_t size,
                 const void* clientMemory);
    ~StreamBuffer() override { Revoke(); }

    uint64_t GetHandle() const override { return reinterpret_cast<uint64_t>(m_handle); }
    void Release() override;

private:
    friend class BufferPool;

    enum class State {
        Idle,
        Queued,   ///< the producer is to fill it
        HeldBack, ///< it would be queued, but an image of an earlier acquisition shows the same memory of the client's
        Filled,   ///< it has users
        Retired   ///< its acquisition is over: it is never queued again
    };

    void Revoke();
    bool Overlaps(const StreamBuffer& other) const;

    const std::weak_ptr<BufferPool> m_pool;
    const std::string m_serial;              // of the camera, for the log
    std::optional<OpenModule::Pin> m_stream; // empty once the buffer is revoked
    void* const m_handle;
    const uint64_t m_size;          // as announced: an image never reaches further, whatever the producer says later
    const uintptr_t m_clientMemory; // its address, or 0

    // Guarded by the pool's mutex.
    State m_state = State::Idle;
    uint32_t m_users = 0;
};

/// A filled buffer while images are made from it.
class FilledBuffer
{
public:
    explicit FilledBuffer(std::shared_ptr<StreamBuffer> buffer)
        : m_buffer(std::move(buffer))
    {}
    ~FilledBuffer();
    FilledBuffer(const FilledBuffer&) = delete;
    FilledBuffer& operator=(const FilledBuffer&) = delete;

    void* GetHandle() const { return reinterpret_cast<void*>(m_buffer->GetHandle()); }

private:
    friend class BufferPool;
    const std::shared_ptr<StreamBuffer> m_buffer;
};

/// The buffers that a data stream has announced to its producer for an acquisition.
///
/// Images may be released and counted at any time. Everything else is called by the stream, while its module is open.
class BufferPool : public std::enable_shared_from_this<BufferPool>
{
public:
    BufferPool(const OpenModule& stream, std::string serial)
        : m_stream(stream)
        , m_serial(std::move(serial))
    {}

    /// Lets the producer allocate a buffer.
    void Announce(uint64_t size);
    /// Gives it memory of the client's.
    void Announce(uint64_t size, void* memory);
    /// Gives all buffers to the producer to be filled.
    void QueueAll();

    /// A buffer that the producer has filled.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER: it isn't one that was to be filled
    FilledBuffer Take(void* handle);
    /// Puts the buffer behind a new image, which uses it from now on.
    /// @throws Exception: the producer doesn't tell where the buffer is
    void Attach(const FilledBuffer& filled, ImageImpl& image);
    /// Images of earlier acquisitions don't count.
    uint32_t GetNumImagesInUse() const;

    /// The device has vanished: buffers that are released aren't queued any more.
    void Abandon();
    /// Takes all buffers out of the producer's queues, in preparation of Revoke. Those that are released aren't queued any more.
    /// @throws Exception: the producer refuses
    void Flush();
    /// Lets go of all buffers. Those that images hold are revoked when they are released, the others now. What fails is logged.
    void Revoke();
    /// Flush and Revoke, whatever the producer refuses.
    void Discard();

private:
    friend class StreamBuffer;
    using State = StreamBuffer::State;
    using Buffers = std::vector<std::shared_ptr<StreamBuffer>>;

    void Add(void* handle, uint64_t size, const void* clientMemory);
    int32_t Queue(StreamBuffer& buffer);
    int32_t QueueEach(State state);
    void RequireQueued(int32_t code, int line = __builtin_LINE()) const;
    std::shared_ptr<StreamBuffer> FindFilled(void* handle);
    void Release(StreamBuffer& buffer);

    const OpenModule& m_stream;
    const std::string m_serial; // of the camera, for the log

    mutable std::mutex m_mutex; // guards what follows and the buffers' states; nothing else is locked or logged under it
    Buffers m_buffers;          // as announced
    std::unordered_map<void*, std::shared_ptr<StreamBuffer>> m_byHandle;
    Buffers m_retiredClientBuffers; // that images of earlier acquisitions still show
    bool m_isQueueing = false;      // from QueueAll until Flush or Abandon
};

} // namespace Vexmora

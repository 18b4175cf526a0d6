#pragma once

#include <gentl/ModuleHandle.h>
#include <image/BufferLease.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

namespace Vexmora {

class BufferPool;
class ImageImpl;

/// A buffer that the producer fills and images are made from. It goes back to the producer when everybody who uses it has
/// let go: the images, and the stream while it makes them.
class StreamBuffer : public BufferLease
{
public:
    StreamBuffer(std::weak_ptr<BufferPool> pool, void* handle, uint64_t size, bool isUserOwned)
        : m_pool(std::move(pool))
        , m_handle(handle)
        , m_size(size)
        , m_isUserOwned(isUserOwned)
    {}

    uint64_t GetHandle() const override { return reinterpret_cast<uint64_t>(m_handle); }
    void Release() override;

private:
    friend class BufferPool;

    const std::weak_ptr<BufferPool> m_pool;
    void* const m_handle;
    const uint64_t m_size;    // as announced: an image never reaches further, whatever the producer says later
    const bool m_isUserOwned; // the client's memory, which outlives the announcement

    // Guarded by the pool.
    bool m_isQueued = false;
    uint32_t m_users = 0;
    std::vector<std::weak_ptr<ImageImpl>> m_images; // made from the latest filling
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

/// The buffers that a data stream has announced to its producer.
///
/// Images that outlive their buffers lose their pixels, not the ground under them: whoever is reading pixels is waited for
/// before memory goes away.
class BufferPool : public std::enable_shared_from_this<BufferPool>
{
public:
    BufferPool(ModuleHandle stream, std::string serial)
        : m_stream(std::move(stream))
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
    void Attach(const FilledBuffer& filled, const std::shared_ptr<ImageImpl>& image);
    uint32_t GetNumImagesInUse() const;

    /// The device has vanished: images keep their buffers, and those that are released aren't given back to be filled.
    void Abandon();
    /// Takes all buffers out of the producer's queues, in preparation of Revoke: no image brings its buffer back any more.
    /// @throws Exception: the producer refuses
    void Flush();
    /// Takes the buffers away from the producer and from the images that still show them. What fails is logged.
    void Revoke();
    /// Both, whatever the producer refuses.
    void Discard();

private:
    friend class StreamBuffer;

    void Add(void* handle, uint64_t size, bool isUserOwned);
    int32_t Queue(StreamBuffer& buffer);
    void RequireQueued(int32_t code, int line = __builtin_LINE()) const;
    std::shared_ptr<StreamBuffer> FindFilled(void* handle);
    void Release(StreamBuffer& buffer);

    const ModuleHandle m_stream;
    const std::string m_serial; // of the camera, for the log

    mutable std::mutex m_mutex; // guards the buffers and their state; nothing else is locked or logged under it
    std::vector<std::shared_ptr<StreamBuffer>> m_buffers; // as announced
    std::unordered_map<void*, std::shared_ptr<StreamBuffer>> m_byHandle;
    bool m_isAbandoned = false;
};

} // namespace Vexmora

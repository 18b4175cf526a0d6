/*
 * Keeps the announced buffers of a stream and moves them through their states. QueueAll hands the
 * idle ones to the producer, Take lends out a filled one, and the release by its last user queues
 * it again. Revoke retires them all; client memory that is still in use is remembered, so that a
 * new buffer overlapping it is held back until then. The mutex guards the lists, states and user
 * counts, and failures to queue are raised only after it is unlocked.
 */
#include <stream/BufferPool.h>

#include <core/Failure.h>
#include <gentl/GenTLProducer.h>
#include <image/ImageImpl.h>
#include <stream/BufferInfo.h>

#include <algorithm>

namespace Vexmora {

static const Place here{"BufferPool.cpp", "Vexmora::Stream::"};

StreamBuffer::StreamBuffer(const std::shared_ptr<BufferPool>& pool, const OpenModule& stream, void* handle, uint64_t size,
                           const void* clientMemory)
    : m_pool(pool)
    , m_serial(pool->m_serial)
    , m_stream(std::in_place, stream)
    , m_handle(handle)
    , m_size(size)
    , m_clientMemory(reinterpret_cast<uintptr_t>(clientMemory))
{}

void StreamBuffer::Release()
{
    // A buffer can outlive its pool, and then there is no queue to return to.
    if (const std::shared_ptr<BufferPool> pool = m_pool.lock())
        pool->Release(*this);
}

void StreamBuffer::Revoke()
{
    // An empty m_stream marks a buffer that is revoked already. It is emptied below even when the
    // producer reports a failure, so revoking is tried once.
    if (!m_stream)
        return;
    const ModuleHandle& stream = m_stream->Get();
    if (const GC_ERROR code = stream.producer->DSRevokeBuffer(stream.handle, m_handle, nullptr, nullptr))
        LogTrace(here.At("RevokeImages"), Priority::Error, "Could not revoke buffer", Error(code), m_serial);
    m_stream.reset();
}

bool StreamBuffer::Overlaps(const StreamBuffer& other) const
{
    // Ranges that only touch don't overlap: 100 bytes at 1000 and a buffer at 1100 are apart. An
    // address of 0 means memory that isn't the client's.
    return m_clientMemory && m_clientMemory < other.m_clientMemory + other.m_size &&
           other.m_clientMemory < m_clientMemory + m_size;
}

FilledBuffer::~FilledBuffer()
{
    // Release raises when the buffer can't be queued again, and an exception that left a
    // destructor would end the program.
    try {
        m_buffer->Release();
    } catch (const Exception&) {
        // in the log already
    }
}

// Announcing and queueing

void BufferPool::Announce(uint64_t size)
{
    const ModuleHandle& stream = m_stream.Get();
    void* handle = nullptr;
    if (const GC_ERROR code = stream.producer->DSAllocAndAnnounceBuffer(stream.handle, size, nullptr, &handle))
        Raise(here.At("AnnounceGenTLOwnedImage"), Error(code), "Could not announce buffer for GenTL owned image", m_serial);
    Add(handle, size, nullptr);
}

void BufferPool::Announce(uint64_t size, void* memory)
{
    const ModuleHandle& stream = m_stream.Get();
    void* handle = nullptr;
    if (const GC_ERROR code = stream.producer->DSAnnounceBuffer(stream.handle, memory, size, nullptr, &handle))
        Raise(here.At("AnnounceUserOwnedImage"), Error(code), "Could not announce buffer for user owned image", m_serial);
    Add(handle, size, memory);
}

void BufferPool::Add(void* handle, uint64_t size, const void* clientMemory)
{
    // The buffer gets its link to the pool from shared_from_this, so the pool must already be
    // owned by a shared_ptr.
    const auto buffer = std::make_shared<StreamBuffer>(shared_from_this(), m_stream, handle, size, clientMemory);
    std::lock_guard lock(m_mutex);
    m_buffers.push_back(buffer);
    m_byHandle[handle] = buffer;
}

void BufferPool::QueueAll()
{
    std::unique_lock lock(m_mutex);
    // Must come first, as Queue leaves buffers idle while this is false.
    m_isQueueing = true;
    const GC_ERROR code = QueueEach(State::Idle);
    lock.unlock();
    RequireQueued(code);
}

/// Queues the buffers that are in this state, up to the first failure.
int32_t BufferPool::QueueEach(State state)
{
    for (const auto& buffer : m_buffers)
        if (const GC_ERROR code = buffer->m_state == state ? Queue(*buffer) : GC_ERR_SUCCESS)
            return code;
    return GC_ERR_SUCCESS;
}

/// Called under the mutex, so that Take finds the buffer marked as queued however soon it is filled.
int32_t BufferPool::Queue(StreamBuffer& buffer)
{
    // Set before anything can go wrong, so that a buffer which isn't queued now is left for the
    // next QueueAll.
    buffer.m_state = State::Idle;
    if (!m_isQueueing)
        return GC_ERR_SUCCESS;
    // The client may have given the same memory again while an image of an earlier acquisition
    // still shows it. Filling it now would overwrite that image.
    if (std::ranges::any_of(m_retiredClientBuffers, [&](const auto& retired) { return buffer.Overlaps(*retired); })) {
        buffer.m_state = State::HeldBack;
        return GC_ERR_SUCCESS;
    }
    const ModuleHandle& stream = buffer.m_stream->Get();
    const GC_ERROR code = stream.producer->DSQueueBuffer(stream.handle, buffer.m_handle);
    if (!code)
        buffer.m_state = State::Queued;
    return code;
}

void BufferPool::RequireQueued(int32_t code, int line) const
{
    if (code)
        Raise(here.At("QueueImageBuffer", line), Error(code), "Could not queue buffer ", m_serial);
}

// Lending

std::shared_ptr<StreamBuffer> BufferPool::FindFilled(void* handle)
{
    std::lock_guard lock(m_mutex);
    const auto found = m_byHandle.find(handle);
    // A handle the producer delivers twice is refused as well, since the first delivery has
    // changed the state to Filled.
    if (found == m_byHandle.end() || found->second->m_state != State::Queued)
        return nullptr;
    found->second->m_state = State::Filled;
    // This use belongs to the FilledBuffer that Take returns; its destructor gives it back.
    found->second->m_users = 1;
    return found->second;
}

FilledBuffer BufferPool::Take(void* handle)
{
    std::shared_ptr<StreamBuffer> buffer = FindFilled(handle);
    if (!buffer)
        Raise(here.At("GetNextImageInternal"), VEXMORA_ERR_INVALID_BUFFER, "Could not find resulting Image in inputQueue",
              m_serial);
    return FilledBuffer(std::move(buffer));
}

void BufferPool::Attach(const FilledBuffer& filled, ImageImpl& image)
{
    const BufferInfo info(m_stream.Get(), filled.GetHandle());
    auto* const memory = static_cast<uint8_t*>(info.GetPointer(BUFFER_INFO_BASE));
    // The image never gets more than was announced: a reported 5000 bytes in a buffer of 4096
    // become 4096. Without an address the size is 0.
    const uint64_t size = memory ? std::min(info.GetSize(BUFFER_INFO_SIZE), filled.m_buffer->m_size) : 0;
    void* const privateData = info.GetPointer(BUFFER_INFO_USER_PTR);
    {
        std::lock_guard lock(m_mutex);
        // Counted only after the queries above, which may throw, so that a failed one leaves no
        // use behind. The count is now 2, and the buffer is queued again once both the
        // FilledBuffer and the image have let go.
        ++filled.m_buffer->m_users;
    }
    image.AttachStreamBuffer(filled.m_buffer, {memory, size}, privateData);
}

void BufferPool::Release(StreamBuffer& buffer)
{
    std::unique_lock lock(m_mutex);
    if (--buffer.m_users > 0)
        return;
    GC_ERROR code = GC_ERR_SUCCESS;
    // A live buffer goes back to the producer. A retired one doesn't, but if it was client memory,
    // the buffers held back may now be free; those that overlap another retired one are held back
    // again by Queue.
    if (buffer.m_state != State::Retired)
        code = Queue(buffer);
    else if (std::erase_if(m_retiredClientBuffers, [&](const auto& retired) { return retired.get() == &buffer; }) > 0)
        code = QueueEach(State::HeldBack);
    lock.unlock();
    RequireQueued(code);
}

uint32_t BufferPool::GetNumImagesInUse() const
{
    std::lock_guard lock(m_mutex);
    uint32_t count = 0;
    // Adds up uses, not buffers, so one with two users counts twice. Retired buffers have left the
    // list and don't count.
    for (const auto& buffer : m_buffers)
        count += buffer->m_users;
    return count;
}

// The end of an acquisition

void BufferPool::Abandon()
{
    std::lock_guard lock(m_mutex);
    m_isQueueing = false;
}

void BufferPool::Flush()
{
    // Queueing stops first, or a release in another thread could queue a buffer after the flush.
    Abandon();
    const ModuleHandle& stream = m_stream.Get();
    if (const GC_ERROR code = stream.producer->DSFlushQueue(stream.handle, ACQ_QUEUE_ALL_DISCARD))
        Raise(here.At("FlushQueueAllDiscard"), Error(code), "Could not flush buffers from the input pool and output queue.",
              m_serial);
}

void BufferPool::Revoke()
{
    Buffers buffers;
    {
        std::lock_guard lock(m_mutex);
        // The lists are emptied under the mutex, but the producer is called after it is unlocked.
        // Buffers still in use live on through their users' pointers, and their new state keeps
        // Release from queueing them.
        buffers.swap(m_buffers);
        m_byHandle.clear();
        for (const auto& buffer : buffers) {
            buffer->m_state = State::Retired;
            if (buffer->m_clientMemory && buffer->m_users > 0)
                m_retiredClientBuffers.push_back(buffer);
        }
    }
    for (const auto& buffer : buffers)
        if (buffer->m_clientMemory) // it stays without the producer, and the client may free it or give it again
            buffer->Revoke();
}

void BufferPool::Discard()
{
    try {
        // Flushing comes before revoking because a producer needn't revoke a buffer that is still
        // queued. If it fails, the buffers are revoked all the same.
        Flush();
    } catch (const Exception&) {
        // in the log already
    }
    Revoke();
}

} // namespace Vexmora

#include <stream/BufferPool.h>

#include <core/Failure.h>
#include <gentl/GenTLProducer.h>
#include <image/ImageImpl.h>
#include <stream/BufferInfo.h>

#include <algorithm>

namespace Vexmora {

static const Place here{"BufferPool.cpp", "Vexmora::Stream::"};

void StreamBuffer::Release()
{
    if (const std::shared_ptr<BufferPool> pool = m_pool.lock())
        pool->Release(*this);
}

FilledBuffer::~FilledBuffer()
{
    try {
        m_buffer->Release();
    } catch (const Exception&) {
        // in the log already
    }
}

void BufferPool::Announce(uint64_t size)
{
    void* handle = nullptr;
    if (const GC_ERROR code = m_stream.producer->DSAllocAndAnnounceBuffer(m_stream.handle, size, nullptr, &handle))
        Raise(here.At("AnnounceGenTLOwnedImage"), Error(code), "Could not announce buffer for GenTL owned image", m_serial);
    Add(handle, size, false);
}

void BufferPool::Announce(uint64_t size, void* memory)
{
    void* handle = nullptr;
    if (const GC_ERROR code = m_stream.producer->DSAnnounceBuffer(m_stream.handle, memory, size, nullptr, &handle))
        Raise(here.At("AnnounceUserOwnedImage"), Error(code), "Could not announce buffer for user owned image", m_serial);
    Add(handle, size, true);
}

void BufferPool::Add(void* handle, uint64_t size, bool isUserOwned)
{
    const auto buffer = std::make_shared<StreamBuffer>(weak_from_this(), handle, size, isUserOwned);
    std::lock_guard lock(m_mutex);
    m_buffers.push_back(buffer);
    m_byHandle[handle] = buffer;
}

void BufferPool::QueueAll()
{
    GC_ERROR code = GC_ERR_SUCCESS;
    {
        std::lock_guard lock(m_mutex);
        for (size_t i = 0; i < m_buffers.size() && !code; ++i)
            code = Queue(*m_buffers[i]);
    }
    RequireQueued(code);
}

/// Under the lock, which whoever is given the filled buffer has to take first: it counts as queued by then.
int32_t BufferPool::Queue(StreamBuffer& buffer)
{
    const GC_ERROR code = m_stream.producer->DSQueueBuffer(m_stream.handle, buffer.m_handle);
    buffer.m_isQueued = !code;
    return code;
}

void BufferPool::RequireQueued(int32_t code, int line) const
{
    if (code)
        Raise(here.At("QueueImageBuffer", line), Error(code), "Could not queue buffer ", m_serial);
}

std::shared_ptr<StreamBuffer> BufferPool::FindFilled(void* handle)
{
    std::lock_guard lock(m_mutex);
    const auto found = m_byHandle.find(handle);
    if (found == m_byHandle.end() || !found->second->m_isQueued)
        return nullptr;
    StreamBuffer& buffer = *found->second;
    buffer.m_isQueued = false;
    buffer.m_users = 1;
    buffer.m_images.clear();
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

void BufferPool::Attach(const FilledBuffer& filled, const std::shared_ptr<ImageImpl>& image)
{
    const BufferInfo info(m_stream, filled.GetHandle());
    auto* const memory = static_cast<uint8_t*>(info.GetPointer(BUFFER_INFO_BASE));
    const uint64_t size = memory ? std::min(info.GetSize(BUFFER_INFO_SIZE), filled.m_buffer->m_size) : 0;
    void* const privateData = info.GetPointer(BUFFER_INFO_USER_PTR);
    {
        std::lock_guard lock(m_mutex);
        filled.m_buffer->m_images.push_back(image);
        ++filled.m_buffer->m_users;
    }
    image->AttachStreamBuffer(filled.m_buffer, {memory, size}, privateData);
}

/// Nothing happens for buffers that were revoked in the meantime: nobody uses them any more.
void BufferPool::Release(StreamBuffer& buffer)
{
    GC_ERROR code = GC_ERR_SUCCESS;
    {
        std::lock_guard lock(m_mutex);
        if (buffer.m_users > 0 && --buffer.m_users == 0 && !m_isAbandoned)
            code = Queue(buffer);
    }
    RequireQueued(code);
}

uint32_t BufferPool::GetNumImagesInUse() const
{
    std::lock_guard lock(m_mutex);
    uint32_t count = 0;
    for (const auto& buffer : m_buffers)
        count += buffer->m_users;
    return count;
}

void BufferPool::Abandon()
{
    std::lock_guard lock(m_mutex);
    m_isAbandoned = true;
}

void BufferPool::Flush()
{
    GC_ERROR code = GC_ERR_SUCCESS;
    {
        std::lock_guard lock(m_mutex);
        code = m_stream.producer->DSFlushQueue(m_stream.handle, ACQ_QUEUE_ALL_DISCARD);
        if (!code)
            for (const auto& buffer : m_buffers)
                buffer->m_users = 0;
    }
    if (code)
        Raise(here.At("FlushQueueAllDiscard"), Error(code), "Could not flush buffers from the input pool and output queue.",
              m_serial);
}

void BufferPool::Revoke()
{
    std::vector<std::shared_ptr<StreamBuffer>> buffers;
    {
        std::lock_guard lock(m_mutex);
        buffers.swap(m_buffers);
        m_byHandle.clear();
        for (const auto& buffer : buffers)
            buffer->m_users = 0;
    }
    for (const auto& buffer : buffers) {
        for (const std::weak_ptr<ImageImpl>& image : buffer->m_images)
            if (const std::shared_ptr<ImageImpl> alive = image.lock())
                alive->DetachStreamBuffer(buffer->m_isUserOwned);
        if (const GC_ERROR code = m_stream.producer->DSRevokeBuffer(m_stream.handle, buffer->m_handle, nullptr, nullptr))
            LogTrace(here.At("RevokeImages"), Priority::Error, "Could not revoke buffer", Error(code), m_serial);
    }
}

void BufferPool::Discard()
{
    try {
        Flush();
    } catch (const Exception&) {
        // in the log already
    }
    Revoke();
}

} // namespace Vexmora

#include <stream/BufferEvent.h>

#include <core/Failure.h>

#include <chrono>

namespace Vexmora {

static const Place here{"BufferEvent.cpp", "Vexmora::Stream::"};

BufferEvent::BufferEvent(ModuleHandle stream, std::string serial)
    : m_stream(std::move(stream))
    , m_serial(std::move(serial))
{
    LogFailure(here.At("RegisterInternalEventHandlers"), "Could not register new buffer event", Register());
}

BufferEvent::~BufferEvent()
{
    LogFailure(here.At("UnregisterInternalEventHandlers"), "Could not unregister new buffer event", Unregister());
}

GC_ERROR BufferEvent::Register()
{
    m_event = nullptr;
    return m_stream.producer->GCRegisterEvent(m_stream.handle, EVENT_NEW_BUFFER, &m_event);
}

GC_ERROR BufferEvent::Unregister() { return m_stream.producer->GCUnregisterEvent(m_stream.handle, EVENT_NEW_BUFFER); }

void BufferEvent::LogFailure(const Site& site, const char* message, GC_ERROR code) const
{
    if (code)
        LogTrace(site, Priority::Error, message, Error(code), m_serial);
}

/// A long wait is cut into seconds, so that it can be ended even when the producer refuses every means of ending it.
GC_ERROR BufferEvent::Wait(EVENT_NEW_BUFFER_DATA& buffer, uint64_t timeoutMs)
{
    constexpr uint64_t sliceMs = 1000;
    for (; timeoutMs > sliceMs; timeoutMs -= sliceMs) {
        const auto halfTime = std::chrono::steady_clock::now() + std::chrono::milliseconds(sliceMs / 2);
        const GC_ERROR code = WaitOnce(buffer, sliceMs);
        if (code != GC_ERR_TIMEOUT || std::chrono::steady_clock::now() < halfTime) // an early time-out is a failure
            return code;
    }
    return WaitOnce(buffer, timeoutMs);
}

GC_ERROR BufferEvent::WaitOnce(EVENT_NEW_BUFFER_DATA& buffer, uint64_t timeoutMs)
{
    std::unique_lock lock(m_mutex);
    if (!m_isAllowed)
        return GC_ERR_ABORT;
    ++m_waiting;
    const EVENT_HANDLE event = m_event;
    lock.unlock();
    size_t size = sizeof buffer;
    const GC_ERROR code = m_stream.producer->EventGetData(event, &buffer, &size, timeoutMs);
    lock.lock();
    if (--m_waiting == 0)
        m_left.notify_all();
    return code;
}

void BufferEvent::AllowWaits()
{
    std::lock_guard lock(m_mutex);
    m_isAllowed = true;
}

void BufferEvent::EndWaits()
{
    std::unique_lock lock(m_mutex);
    m_isAllowed = false;
    const auto isLeft = [this] { return m_waiting == 0; };
    GC_ERROR killed = GC_ERR_SUCCESS;
    while (!isLeft() && !killed) {
        killed = m_stream.producer->EventKill(m_event);
        m_left.wait_for(lock, std::chrono::milliseconds(10), isLeft); // some producers end one wait per call
    }
    const GC_ERROR unregistered = Unregister(); // ends the waits that the kill hasn't
    m_left.wait(lock, isLeft);
    const GC_ERROR registered = Register();
    lock.unlock();

    LogFailure(here.At("KillBufferEvent"), "Could not kill buffer event", killed);
    LogFailure(here.At("KillBufferEvent"), "Could not clean up new buffer event", unregistered);
    LogFailure(here.At("KillBufferEvent"), "Could not register new buffer event", registered);
}

} // namespace Vexmora

/*
 * Keeps a stream's new buffer event registered for as long as the object lives and passes waits on
 * to it. Failures to register, unregister or end waits are logged with the serial and go no
 * further; only Wait gives its code to the caller.
 */
#include <stream/BufferEvent.h>

#include <utility>

namespace Vexmora {

static const Place here{"BufferEvent.cpp", "Vexmora::Stream::"};

BufferEvent::BufferEvent(ModuleHandle stream, std::string serial)
    : m_event(std::move(stream), EVENT_NEW_BUFFER)
    , m_serial(std::move(serial))
{
    LogFailure(here.At("RegisterInternalEventHandlers"), "Could not register new buffer event", m_event.Register());
}

BufferEvent::~BufferEvent()
{
    LogFailure(here.At("UnregisterInternalEventHandlers"), "Could not unregister new buffer event", m_event.Unregister());
}

void BufferEvent::LogFailure(const Site& site, const char* message, GC_ERROR code) const
{
    if (code)
        LogTrace(site, Priority::Error, message, Error(code), m_serial);
}

GC_ERROR BufferEvent::Wait(EVENT_NEW_BUFFER_DATA& buffer, uint64_t timeoutMs)
{
    size_t size = sizeof buffer;
    return m_event.Wait(&buffer, size, timeoutMs);
}

void BufferEvent::EndWaits() { LogFailure(here.At("KillBufferEvent"), "Could not kill buffer event", m_event.EndWaits()); }

// Buffers still pending go with the old registration, so it must end before the new one starts. A
// failure of the first step doesn't stop the second.
void BufferEvent::Renew()
{
    LogFailure(here.At("KillBufferEvent"), "Could not clean up new buffer event", m_event.Unregister());
    LogFailure(here.At("KillBufferEvent"), "Could not register new buffer event", m_event.Register());
}

} // namespace Vexmora

#pragma once

#include <core/Failure.h>
#include <gentl/ProducerEvent.h>

#include <cstdint>
#include <string>

namespace Vexmora {

/// The event by which a producer hands over the filled buffers of a stream. Any number of threads can wait for one.
class BufferEvent
{
public:
    BufferEvent(ModuleHandle stream, std::string serial);
    ~BufferEvent();
    BufferEvent(const BufferEvent&) = delete;
    BufferEvent& operator=(const BufferEvent&) = delete;

    /// Gives GC_ERR_ABORT while waits aren't allowed.
    GC_ERROR Wait(EVENT_NEW_BUFFER_DATA& buffer, uint64_t timeoutMs);
    /// Ends all waits and allows no new ones.
    void EndWaits();
    void AllowWaits() { m_event.AllowWaits(); }
    /// Forgets the buffers that were filled and not fetched. To be called when the stream has stopped.
    void Renew();

private:
    void LogFailure(const Site& site, const char* message, GC_ERROR code) const;

    ProducerEvent m_event;
    const std::string m_serial; // of the camera, for the log
};

} // namespace Vexmora

#pragma once

#include <core/Failure.h>
#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>

#include <condition_variable>
#include <cstdint>
#include <mutex>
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
    /// Ends all waits and allows no new ones. Buffers that were filled and not fetched are filled anew.
    void EndWaits();
    void AllowWaits();

private:
    GC_ERROR WaitOnce(EVENT_NEW_BUFFER_DATA& buffer, uint64_t timeoutMs);
    GC_ERROR Register();
    GC_ERROR Unregister();
    void LogFailure(const Site& site, const char* message, GC_ERROR code) const;

    const ModuleHandle m_stream;
    const std::string m_serial; // of the camera, for the log

    std::mutex m_mutex; // guards what follows; not held while waiting for a buffer
    std::condition_variable m_left;
    EVENT_HANDLE m_event = nullptr;
    int m_waiting = 0;
    bool m_isAllowed = true;
};

} // namespace Vexmora

#pragma once

#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>

#include <condition_variable>
#include <cstdint>
#include <mutex>

namespace Vexmora {

/// One kind of event of a module, as the producer offers it: its registration, and the waits of any number of threads.
///
/// Producers lose or refuse a kill, and free an event under those who still wait for it. So a long wait is cut into slices, and
/// the event is unregistered only when nobody is inside the producer. For a new-buffer event the order is: end the waits, stop
/// the acquisition, unregister. Until the stop, the producer's own threads use the event.
class ProducerEvent
{
public:
    /// @param eventType of EVENT_TYPE_LIST
    ProducerEvent(ModuleHandle module, int32_t eventType);
    ~ProducerEvent() { Unregister(); }
    ProducerEvent(const ProducerEvent&) = delete;
    ProducerEvent& operator=(const ProducerEvent&) = delete;

    /// Gives the producer's code; the handle may be null even without one.
    GC_ERROR Register();
    /// Ends all waits first. Does nothing when the event isn't registered.
    GC_ERROR Unregister();
    bool IsRegistered() const { return m_isRegistered; }
    EVENT_HANDLE GetHandle() const { return m_event; }

    /// Waits for an event and fetches it. Gives GC_ERR_ABORT while waits aren't allowed.
    /// @param size of the buffer, then of the event
    GC_ERROR Wait(void* buffer, size_t& size, uint64_t timeoutMs);
    /// Ends all waits and allows no new ones. Nobody is inside the producer afterwards, even if it refuses the kill, whose code
    /// this gives.
    GC_ERROR EndWaits();
    void AllowWaits();

private:
    GC_ERROR WaitOnce(void* buffer, size_t capacity, size_t& size, uint64_t timeoutMs);

    const ModuleHandle m_module;
    const int32_t m_eventType;
    EVENT_HANDLE m_event = nullptr; // changes only while nobody waits
    bool m_isRegistered = false;    // used by the threads that register and unregister

    std::mutex m_mutex; // guards what follows; not held while waiting for an event
    std::condition_variable m_left;
    int m_waiting = 0; // threads inside the producer
    int m_kills = 0;   // that haven't ended a wait yet. They end a later one.
    bool m_isAllowed = true;
};

} // namespace Vexmora

#pragma once

#include <events/EventData.h>

#include <gentl/ModuleHandle.h>

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace Vexmora {

/// Hears one kind of GenTL event of one module: registers it with the producer, waits for it on a thread of its own and hands
/// each event to its owner there.
class EventProcessor
{
public:
    /// Called for one event after another. What it throws is logged; the next event comes all the same.
    /// It may destroy the processor; it must not use the processor's owner afterwards.
    using Deliver = std::function<void(const EventData& event)>;

    /// How long Stop waits for an event that is being delivered.
    enum class AtStop {
        Wait,  ///< to its end
        GiveUp ///< five seconds: client code may be waiting for whoever stops. The delivery has to own all that it uses.
    };

    /// @param eventType of EVENT_TYPE_LIST
    EventProcessor(ModuleHandle module, int32_t eventType, Deliver deliver, AtStop atStop = AtStop::Wait);
    ~EventProcessor() { Stop(); }
    EventProcessor(const EventProcessor&) = delete;
    EventProcessor& operator=(const EventProcessor&) = delete;

    /// Does nothing when it runs already. The first event may be delivered before this returns.
    /// @throws Exception with the producer's code: it doesn't offer the event
    void Start();

    /// Waits for a delivery that is under way, unless the delivery itself is the caller.
    void Stop();

    bool IsRunning() const { return m_isRunning; }

private:
    class Session;

    const ModuleHandle m_module;
    const int32_t m_eventType;
    const Deliver m_deliver;
    const AtStop m_atStop;
    std::atomic<bool> m_isRunning = false;
    std::mutex m_mutex;                 // guards the two below; not held while the thread is waited for
    std::shared_ptr<Session> m_session; // shared with the thread, which may outlive the processor
    std::thread m_thread;
};

/// Refuses an event that the producer doesn't have.
[[noreturn]] void RaiseUnsupportedEvent(const std::string& producerId);

/// Runs a step of a delivery. What it throws is logged, and the delivery goes on.
void DeliverSafely(const std::function<void()>& step);

} // namespace Vexmora

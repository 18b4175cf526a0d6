#include <events/EventProcessor.h>

#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <core/ProcessEnd.h>

#include <chrono>
#include <condition_variable>
#include <optional>
#include <utility>
#include <vector>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

using namespace std::chrono_literals;

static void LogFailedWait(GC_ERROR code)
{
    if (code == GC_ERR_ABORT)
        LogTrace(here.At("PollEvent"), Priority::Info, "Get event data aborted", Error(code));
    else
        LogTrace(here.At("PollEvent"), Priority::Error, "Could not get event data", Error(code));
}

/// One registration of the event with the producer, from Start to Stop.
class EventProcessor::Session
{
public:
    Session(const ModuleHandle& module, int32_t eventType, const Deliver& deliver);
    void Unregister();
    void ProcessEvents();
    void RequestStop();
    bool WaitForEnd(AtStop atStop);

private:
    bool Kill();
    std::optional<GC_ERROR> PollEvent(size_t& size);
    void Recover(GC_ERROR code, GC_ERROR previous);

    const ModuleHandle m_module;
    const int32_t m_eventType;
    const Deliver m_deliver;
    EVENT_HANDLE m_event = nullptr;
    std::vector<uint8_t> m_buffer; // holds the largest event
    bool m_isRegistered = true;    // used by the threads that start and stop, never by the session's own

    std::mutex m_mutex; // guards what follows
    std::condition_variable m_changed;
    bool m_isStopping = false;
    bool m_isPolling = false; // the thread waits inside the producer
    bool m_hasEnded = false;
};

EventProcessor::Session::Session(const ModuleHandle& module, int32_t eventType, const Deliver& deliver)
    : m_module(module)
    , m_eventType(eventType)
    , m_deliver(deliver)
{
    const Site site = here.At("RegisterEventHandler");
    const GC_ERROR code = module.producer->GCRegisterEvent(module.handle, eventType, &m_event);
    if (code == GC_ERR_NOT_IMPLEMENTED)
        RaiseUnsupportedEvent(module.producerId);
    if (code == GC_ERR_INVALID_PARAMETER)
        Raise(site, Error(code), "Could not register event due to invalid parameter");
    if (code || !m_event)
        Raise(site, code ? Error(code) : VEXMORA_ERR_INVALID_HANDLE, "Could not register event");

    constexpr size_t maxSize = 1 << 24; // far more than any real event needs
    size_t largest = 0, size = sizeof largest;
    INFO_DATATYPE type = INFO_DATATYPE_SIZET;
    const GC_ERROR sizeCode = module.producer->EventGetInfo(m_event, EVENT_SIZE_MAX, &type, &largest, &size);
    if (sizeCode || largest > maxSize) {
        Unregister();
        Raise(here.At("AllocateEventData"), sizeCode ? Error(sizeCode) : VEXMORA_ERR_INVALID_VALUE,
              "Could not read max event size!");
    }
    m_buffer.resize(largest);
}

void EventProcessor::Session::Unregister()
{
    if (!std::exchange(m_isRegistered, false))
        return;
    if (const GC_ERROR code = m_module.producer->EventFlush(m_event))
        LogTrace(here.At("FlushEvent"), Priority::Error, "Could not flush events", Error(code));
    const GC_ERROR code = m_module.producer->GCUnregisterEvent(m_module.handle, m_eventType);
    if (code && code != GC_ERR_NOT_IMPLEMENTED)
        LogTrace(here.At("UnregisterEventHandler"), Priority::Error, "Could not unregister event", Error(code));
}

bool EventProcessor::Session::Kill()
{
    const GC_ERROR code = m_module.producer->EventKill(m_event);
    if (code)
        LogTrace(here.At("KillEvent"), Priority::Error, "Could not kill event", Error(code));
    return !code;
}

/// Waits for an event and gives the producer's answer; nothing once the session is to stop.
std::optional<GC_ERROR> EventProcessor::Session::PollEvent(size_t& size)
{
    std::unique_lock lock(m_mutex);
    if (m_isStopping)
        return std::nullopt;
    m_isPolling = true;
    lock.unlock();
    size = m_buffer.size();
    const GC_ERROR code = m_module.producer->EventGetData(m_event, m_buffer.data(), &size, GENTL_INFINITE);
    lock.lock();
    m_isPolling = false;
    return m_isStopping ? std::nullopt : std::optional(code);
}

/// Logs a failed wait once, and pauses from the second failure on: on a device that has gone every wait fails at once.
void EventProcessor::Session::Recover(GC_ERROR code, GC_ERROR previous)
{
    if (code != previous)
        LogFailedWait(code);
    if (previous) {
        std::unique_lock lock(m_mutex);
        m_changed.wait_for(lock, 100ms, [&] { return m_isStopping; });
    }
}

void EventProcessor::Session::ProcessEvents()
{
    const AwaitedThread awaited(AwaitedThread::Reason::Callback);
    GC_ERROR previous = GC_ERR_SUCCESS;
    size_t size = 0;
    while (const std::optional<GC_ERROR> code = PollEvent(size)) {
        if (*code == GC_ERR_SUCCESS) {
            const EventData data(*m_module.producer, m_event, std::span(m_buffer).first(std::min(size, m_buffer.size())));
            DeliverSafely([&] { m_deliver(data); });
        } else {
            Recover(*code, previous);
        }
        previous = *code;
    }
    std::lock_guard lock(m_mutex);
    m_hasEnded = true;
    m_changed.notify_all();
}

void EventProcessor::Session::RequestStop()
{
    std::lock_guard lock(m_mutex);
    m_isStopping = true;
    m_changed.notify_all();
}

/// Kills the wait again and again, since some producers forget a kill between two waits. Gives false when it has given up.
///
/// A producer may refuse or ignore every kill, as for a device that has gone. Unregistering the event ends the wait then. If that
/// fails too the thread is left behind: it delivers nothing any more.
bool EventProcessor::Session::WaitForEnd(AtStop atStop)
{
    const auto hasEnded = [&] { return m_hasEnded; };
    for (int round = 1;; ++round) {
        const bool isKilled = Kill();
        std::unique_lock lock(m_mutex);
        if (m_changed.wait_for(lock, !isKilled && m_isPolling ? 0s : 1s, hasEnded))
            return true;
        if (m_isPolling && (!isKilled || round >= 2)) {
            lock.unlock();
            Unregister();
            lock.lock();
            return m_changed.wait_for(lock, 200ms, hasEnded);
        }
        if ((atStop == AtStop::GiveUp && round >= 5) || ProcessEnd::GetTimeLeft() == 0ms)
            return false;
    }
}

EventProcessor::EventProcessor(ModuleHandle module, int32_t eventType, Deliver deliver, AtStop atStop)
    : m_module(std::move(module))
    , m_eventType(eventType)
    , m_deliver(std::move(deliver))
    , m_atStop(atStop)
{}

void EventProcessor::Start()
{
    std::lock_guard lock(m_mutex);
    if (m_session)
        return;
    const auto session = std::make_shared<Session>(m_module, m_eventType, m_deliver);
    try {
        m_thread = std::thread([session] { session->ProcessEvents(); });
    } catch (...) {
        session->Unregister();
        throw;
    }
    m_session = session;
    m_isRunning = true;
}

void EventProcessor::Stop()
{
    std::shared_ptr<Session> session;
    std::thread thread;
    {
        std::lock_guard lock(m_mutex);
        session.swap(m_session);
        thread.swap(m_thread);
        m_isRunning = false;
    }
    if (!session)
        return;
    session->RequestStop();
    const bool canEnd =
        thread.get_id() != std::this_thread::get_id() && !ProcessEnd::IsExiting(thread.get_id()) && !ProcessEnd::IsCutOff();
    if (canEnd && session->WaitForEnd(m_atStop)) {
        thread.join();
        LogFailedWait(GC_ERR_ABORT); // logged here: on the event's thread a logging handler might wait for this one's locks
    } else {
        thread.detach(); // ends by itself when the delivery or the wait returns
    }
    session->Unregister();
}

void RaiseUnsupportedEvent(const std::string& producerId)
{
    Raise(here.At("RegisterEventHandler"), VEXMORA_ERR_NOT_IMPLEMENTED,
          "Could not register event. Unsupported event type for this producer ID = " + producerId + ".", {}, Priority::Warning);
}

void DeliverSafely(const std::function<void()>& step)
{
    const auto report = [](Error code) {
        LogTrace(here.At("EventProcessingThread"), Priority::Error, "Error Firing EventHandler Callback!", code);
    };
    try {
        step();
    } catch (const Exception& caught) {
        report(caught.GetError());
    } catch (...) {
        report(VEXMORA_ERR_ERROR);
    }
}

} // namespace Vexmora

/*
 * Runs one producer event on a thread of its own. Start builds a Session, which registers the
 * event and sizes the buffer, and then starts the thread on ProcessEvents; Stop takes session and
 * thread out of the processor under the lock, asks the loop to end, waits or detaches, and
 * unregisters last. The thread holds its own reference to the Session, so a detached thread still
 * finds its buffer, its flags and the delivery function after the processor has gone.
 */
#include <events/EventProcessor.h>

#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <core/ProcessEnd.h>
#include <gentl/ModuleInfo.h>
#include <gentl/ProducerEvent.h>
#include <platform/os/FailureOf.h>
#include <platform/os/Finally.h>

#include <chrono>
#include <condition_variable>
#include <utility>
#include <vector>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

using namespace std::chrono_literals;

static constexpr size_t maxSize = 1 << 24; // far more than any real event needs

// An aborted wait is how a stop normally looks, so it is logged as information and not as an
// error.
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
    bool IsStopping();
    bool WaitForEnd(AtStop atStop);

private:
    bool Enlarge(size_t size);
    void Recover(GC_ERROR code, GC_ERROR previous);

    const ModuleHandle m_module;
    const Deliver m_deliver;
    ProducerEvent m_event;
    std::vector<uint8_t> m_buffer; // holds the largest event so far

    std::mutex m_mutex; // guards what follows
    std::condition_variable m_changed;
    bool m_isStopping = false;
    bool m_hasEnded = false;
};

// Throws unless the event is registered and the buffer is ready, so a Session that exists can be
// waited on.
EventProcessor::Session::Session(const ModuleHandle& module, int32_t eventType, const Deliver& deliver)
    : m_module(module)
    , m_deliver(deliver)
    , m_event(module, eventType)
{
    const Site site = here.At("RegisterEventHandler");
    const GC_ERROR code = m_event.Register();
    const Priority priority = IsAbsent(code) ? Priority::Debug : Priority::Error; // no producer has all events
    if (code == GC_ERR_NOT_IMPLEMENTED)
        RaiseUnsupportedEvent(module.producerId);
    if (code == GC_ERR_INVALID_PARAMETER)
        Raise(site, Error(code), "Could not register event due to invalid parameter", {}, priority);
    // Success without a handle is refused too, since every later call needs the handle.
    if (code || !m_event.GetHandle())
        Raise(site, code ? Error(code) : VEXMORA_ERR_INVALID_HANDLE, "Could not register event", {}, priority);

    size_t largest = 0, size = sizeof largest;
    INFO_DATATYPE type = INFO_DATATYPE_SIZET;
    const GC_ERROR sizeCode = module.producer->EventGetInfo(m_event.GetHandle(), EVENT_SIZE_MAX, &type, &largest, &size);
    if (IsAbsent(sizeCode))
        largest = 1024; // what is larger gets more
    else if (sizeCode || largest > maxSize) {
        // The constructor is about to throw and no owner exists yet, so the registration is undone
        // here.
        Unregister();
        Raise(here.At("AllocateEventData"), sizeCode ? Error(sizeCode) : VEXMORA_ERR_INVALID_VALUE,
              "Could not read max event size!");
    }
    m_buffer.resize(largest);
}

void EventProcessor::Session::Unregister()
{
    if (!m_event.IsRegistered())
        return;
    // Flushed while the handle is still registered; a failure is logged and unregistering goes on.
    if (const GC_ERROR code = m_module.producer->EventFlush(m_event.GetHandle()))
        LogTrace(here.At("FlushEvent"), Priority::Error, "Could not flush events", Error(code));
    const GC_ERROR code = m_event.Unregister();
    if (code && code != GC_ERR_NOT_IMPLEMENTED)
        LogTrace(here.At("UnregisterEventHandler"), Priority::Error, "Could not unregister event", Error(code));
}

/// For an event that is larger than the producer has announced; it is still there.
bool EventProcessor::Session::Enlarge(size_t size)
{
    // A buffer of 1024 bytes grows to 2112. The added 64 lets even an empty buffer grow.
    if (size <= m_buffer.size())
        size = 2 * m_buffer.size() + 64; // the producer doesn't tell how large it is
    if (size > maxSize)
        return false;
    m_buffer.resize(size);
    return true;
}

/// Logs a failed wait once, and pauses from the second failure on: on a device that has gone every wait fails at once.
void EventProcessor::Session::Recover(GC_ERROR code, GC_ERROR previous)
{
    if (code != previous)
        LogFailedWait(code);
    if (previous) {
        std::unique_lock lock(m_mutex);
        // A stop request ends the pause early.
        m_changed.wait_for(lock, 100ms, [&] { return m_isStopping; });
    }
}

void EventProcessor::Session::ProcessEvents()
{
    const AwaitedThread awaited(AwaitedThread::Reason::Callback);
    // Runs however the loop is left, so that WaitForEnd learns of the end.
    const Os::Finally end([this] {
        std::lock_guard lock(m_mutex);
        m_hasEnded = true;
        m_changed.notify_all();
    });
    GC_ERROR previous = GC_ERR_SUCCESS;
    for (;;) {
        size_t size = m_buffer.size();
        const GC_ERROR code = m_event.Wait(m_buffer.data(), size, GENTL_INFINITE);
        // Looked at before the result: after a stop neither an event nor an error is handled any
        // more.
        if (IsStopping())
            break;
        if (code == GC_ERR_BUFFER_TOO_SMALL && Enlarge(size))
            continue;
        if (code == GC_ERR_SUCCESS) {
            // Never beyond the buffer, whatever size the producer reports.
            const auto bytes = std::span(m_buffer).first(std::min(size, m_buffer.size()));
            const EventData data(*m_module.producer, m_event.GetHandle(), bytes);
            DeliverSafely([&] { m_deliver(data); });
        } else {
            Recover(code, previous);
        }
        // A success resets this, so the next failure is logged again and not delayed.
        previous = code;
    }
}

void EventProcessor::Session::RequestStop()
{
    std::lock_guard lock(m_mutex);
    m_isStopping = true;
    m_changed.notify_all();
}

bool EventProcessor::Session::IsStopping()
{
    std::lock_guard lock(m_mutex);
    return m_isStopping;
}

/// Gives false when it has given up waiting for a delivery.
bool EventProcessor::Session::WaitForEnd(AtStop atStop)
{
    // The loop waits without limit; this wakes it so that it sees the stop flag.
    if (const GC_ERROR code = m_event.EndWaits())
        LogTrace(here.At("KillEvent"), Priority::Error, "Could not kill event", Error(code));
    std::unique_lock lock(m_mutex);
    // Checks once a second. With GiveUp the fifth second without an end gives false; with Wait
    // only the end of the process's time does.
    for (int seconds = 1; !m_changed.wait_for(lock, 1s, [&] { return m_hasEnded; }); ++seconds)
        if ((atStop == AtStop::GiveUp && seconds >= 5) || ProcessEnd::GetTimeLeft() == 0ms)
            return false;
    return true;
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
        // Without a thread nobody would ever wait for the event, so its registration is taken
        // back.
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
        // Whoever swaps first owns the shutdown; a second Stop finds no session and returns.
        std::lock_guard lock(m_mutex);
        session.swap(m_session);
        thread.swap(m_thread);
        m_isRunning = false;
    }
    if (!session)
        return;
    session->RequestStop();
    // A thread can't join itself, and waiting is pointless when the process is ending and the
    // thread can't finish.
    const bool canEnd =
        thread.get_id() != std::this_thread::get_id() && !ProcessEnd::IsExiting(thread.get_id()) && !ProcessEnd::IsCutOff();
    if (canEnd && session->WaitForEnd(m_atStop)) {
        thread.join();
        LogFailedWait(GC_ERR_ABORT); // logged here: on the event's thread a logging handler might wait for this one's locks
    } else {
        thread.detach(); // ends by itself when the delivery or the wait returns
    }
    // Comes after the join, so normally no wait is using the handle any more.
    session->Unregister();
}

void RaiseUnsupportedEvent(const std::string& producerId)
{
    Raise(here.At("RegisterEventHandler"), VEXMORA_ERR_NOT_IMPLEMENTED,
          "Could not register event. Unsupported event type for this producer ID = " + producerId + ".", {}, Priority::Debug);
}

void DeliverSafely(const std::function<void()>& step)
{
    // Catching here keeps the event thread alive, as an exception leaving it would end the
    // process.
    if (const std::exception_ptr failure = Os::FailureOf(step))
        LogTrace(here.At("EventProcessingThread"), Priority::Error, "Error Firing EventHandler Callback!", CodeOf(failure));
}

} // namespace Vexmora

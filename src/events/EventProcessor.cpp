#include "EventProcessor.h"

#include <core/Failure.h>

#include <chrono>
#include <condition_variable>
#include <vector>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

using namespace std::chrono_literals;

/// One registration of the event with the producer, from Start to Stop.
class EventProcessor::Session
{
public:
    Session(const ModuleHandle& module, int32_t eventType, const Deliver& deliver);
    void Unregister();
    void ProcessEvents();
    void RequestStop();
    void WaitForEnd();

private:
    void Kill();
    GC_ERROR PollEvent(size_t& size, GC_ERROR previous);
    bool IsStopping();

    const ModuleHandle m_module;
    const int32_t m_eventType;
    const Deliver m_deliver;
    EVENT_HANDLE m_event = nullptr;
    std::vector<uint8_t> m_buffer; // holds the largest event

    std::mutex m_mutex; // guards what follows
    std::condition_variable m_changed;
    bool m_isStopping = false;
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

    constexpr size_t maxSize = 1 << 24; // no event comes near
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
    if (const GC_ERROR code = m_module.producer->EventFlush(m_event))
        LogTrace(here.At("FlushEvent"), Priority::Error, "Could not flush events", Error(code));
    const GC_ERROR code = m_module.producer->GCUnregisterEvent(m_module.handle, m_eventType);
    if (code && code != GC_ERR_NOT_IMPLEMENTED)
        LogTrace(here.At("UnregisterEventHandler"), Priority::Error, "Could not unregister event", Error(code));
}

void EventProcessor::Session::Kill()
{
    if (const GC_ERROR code = m_module.producer->EventKill(m_event))
        LogTrace(here.At("KillEvent"), Priority::Error, "Could not kill event", Error(code));
}

GC_ERROR EventProcessor::Session::PollEvent(size_t& size, GC_ERROR previous)
{
    size = m_buffer.size();
    const GC_ERROR code = m_module.producer->EventGetData(m_event, m_buffer.data(), &size, GENTL_INFINITE);
    if (code == GC_ERR_ABORT)
        LogTrace(here.At("PollEvent"), Priority::Info, "Get event data aborted", Error(code));
    else if (code && code != previous)
        LogTrace(here.At("PollEvent"), Priority::Error, "Could not get event data", Error(code));
    return code;
}

void EventProcessor::Session::ProcessEvents()
{
    GC_ERROR previous = GC_ERR_SUCCESS;
    while (!IsStopping()) {
        size_t size = 0;
        const GC_ERROR code = PollEvent(size, previous);
        if (code == GC_ERR_SUCCESS) {
            const EventData data(*m_module.producer, m_event, std::span(m_buffer).first(std::min(size, m_buffer.size())));
            DeliverSafely([&] { m_deliver(data); });
        } else if (previous) { // a device that has gone fails at once, again and again
            std::unique_lock lock(m_mutex);
            m_changed.wait_for(lock, 100ms, [&] { return m_isStopping; });
        }
        previous = code;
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

bool EventProcessor::Session::IsStopping()
{
    std::lock_guard lock(m_mutex);
    return m_isStopping;
}

/// Kills again and again: between two waits some producers forget it.
void EventProcessor::Session::WaitForEnd()
{
    std::unique_lock lock(m_mutex);
    while (!m_hasEnded) {
        lock.unlock();
        Kill();
        lock.lock();
        m_changed.wait_for(lock, 1s, [&] { return m_hasEnded; });
    }
}

EventProcessor::EventProcessor(ModuleHandle module, int32_t eventType, Deliver deliver)
    : m_module(std::move(module))
    , m_eventType(eventType)
    , m_deliver(std::move(deliver))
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
    if (thread.get_id() == std::this_thread::get_id()) {
        thread.detach(); // ends by itself when the delivery returns
    } else {
        session->WaitForEnd();
        thread.join();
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

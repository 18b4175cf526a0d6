/*
 * Lets many threads wait for one producer event and still be turned out before the event is
 * unregistered. Each waiter counts itself in under the mutex, waits inside the producer without
 * it, and counts itself out under it again. EndWaits shuts the gate and kills until that count is
 * zero, and Unregister goes through it first. The gate then stays shut, even after another
 * Register, until AllowWaits opens it.
 */
#include <gentl/ProducerEvent.h>

#include <core/ProcessEnd.h>
#include <platform/os/Finally.h>

#include <algorithm>
#include <chrono>
#include <utility>

namespace Vexmora {

using namespace std::chrono_literals;

ProducerEvent::ProducerEvent(ModuleHandle module, int32_t eventType)
    : m_module(std::move(module))
    , m_eventType(eventType)
{}

GC_ERROR ProducerEvent::Register()
{
    m_event = nullptr;
    const GC_ERROR code = m_module.producer->GCRegisterEvent(m_module.handle, m_eventType, &m_event);
    m_isRegistered = !code;
    return code;
}

GC_ERROR ProducerEvent::Unregister()
{
    // Clearing the flag first makes a second call, such as the destructor's, a no-op, even when
    // the producer refused the first.
    if (!std::exchange(m_isRegistered, false))
        return GC_ERR_SUCCESS;
    EndWaits();
    {
        std::lock_guard lock(m_mutex); // in a process that is cut off, somebody may still be inside
        // Leftover kills belong to the old registration and must not swallow an abort of the next
        // one.
        m_kills = 0;
    }
    return m_module.producer->GCUnregisterEvent(m_module.handle, m_eventType);
}

GC_ERROR ProducerEvent::Wait(void* buffer, size_t& size, uint64_t timeoutMs)
{
    const size_t capacity = size;
    for (;;) {
        // A wait of 2500 ms runs as slices of 1000, 1000 and 500; the minimum keeps the
        // subtraction below from wrapping.
        const uint64_t sliceMs = std::min<uint64_t>(timeoutMs, m_module.producer->letsWaitsRunOut ? 50 : 1000);
        const auto halfTime = std::chrono::steady_clock::now() + std::chrono::milliseconds(sliceMs / 2);
        const GC_ERROR code = WaitOnce(buffer, capacity, size, sliceMs);
        timeoutMs -= sliceMs;
        if (code != GC_ERR_TIMEOUT || timeoutMs == 0 || std::chrono::steady_clock::now() < halfTime)
            return code; // an early time-out is a failure
    }
}

GC_ERROR ProducerEvent::WaitOnce(void* buffer, size_t capacity, size_t& size, uint64_t timeoutMs)
{
    std::unique_lock lock(m_mutex);
    while (m_isAllowed) {
        ++m_waiting;
        lock.unlock();
        size = capacity;
        GC_ERROR code = GC_ERR_SUCCESS;
        {
            const Os::Finally leave([&] { // also when the client's thread is cancelled
                lock.lock();
                if (--m_waiting == 0)
                    m_left.notify_all();
            });
            code = m_module.producer->EventGetData(m_event, buffer, &size, timeoutMs);
        }
        if (!m_isAllowed)
            m_module.producer->letsWaitsRunOut = code == GC_ERR_TIMEOUT;
        // An abort that one of our kills explains uses that kill up. If waits are allowed again by
        // then, the loop starts the slice anew instead of reporting it.
        const bool isKilled = code == GC_ERR_ABORT && m_kills > 0;
        m_kills -= isKilled;
        if (!isKilled)
            return code;
    }
    return GC_ERR_ABORT;
}

GC_ERROR ProducerEvent::EndWaits()
{
    GC_ERROR code = GC_ERR_SUCCESS;
    std::unique_lock lock(m_mutex);
    m_isAllowed = false;
    while (m_waiting > 0 && !ProcessEnd::IsCutOff()) {
        if (!code) {
            // The mutex is held here, so a woken thread finds the kill already counted. After a
            // refusal no more kills are sent, and the loop waits for the slices to run out.
            code = m_module.producer->EventKill(m_event);
            m_kills += !code;
            if (code)
                m_module.producer->letsWaitsRunOut = true;
        }
        m_left.wait_for(lock, 10ms, [this] { return m_waiting == 0; }); // some producers end one wait per kill, or forget one
    }
    return code;
}

void ProducerEvent::AllowWaits()
{
    std::lock_guard lock(m_mutex);
    m_isAllowed = true;
}

} // namespace Vexmora

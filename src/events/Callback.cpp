#include "Callback.h"

#include <core/Failure.h>
#include <core/LoggerWrapper.h>

#include <system_error>
#include <thread>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

namespace {

/// The callback that this thread runs. There is one at a time: callbacks are only run by threads that do nothing else.
struct Running
{
    const EventImpl* handler;
    const DeviceEvent* event;
};
thread_local Running running{};

} // namespace

void CallClient(const char* complaint, const std::function<void()>& call)
{
    try {
        call();
    } catch (...) {
        try {
            LoggerWrapper::LoggingError(complaint);
        } catch (...) {
            // There is no log, and nobody else to tell.
        }
    }
}

Callback::Callback(std::shared_ptr<EventImpl> handler)
    : m_handler(std::move(handler))
{
    std::lock_guard lock(m_handler->m_mutex);
    ++m_handler->m_callbacks;
}

Callback::~Callback()
{
    if (!m_handler)
        return;
    std::lock_guard lock(m_handler->m_mutex);
    --m_handler->m_callbacks;
    m_handler->m_left.notify_all();
}

void Callback::Run(const std::function<void()>& call, const DeviceEvent* event) const
{
    running = {m_handler.get(), event};
    CallClient("User callback exception caught", call);
    running = {};
}

void Callback::Start(const std::shared_ptr<EventImpl>& handler, std::function<void()> call)
{
    try {
        std::thread([callback = Callback(handler), call = std::move(call)]() mutable {
            callback.Run(call);
            call = nullptr; // first let go of what the client was told about
        }).detach();
    } catch (const std::system_error&) {
        LogTrace(here.At("LogThreadAllocationErr"), Priority::Error,
                 "Not enough system resource to start callback thread. Try adjusting system resource limits",
                 VEXMORA_ERR_OUT_OF_MEMORY);
    }
}

bool Callback::IsInside(const EventImpl& handler) { return running.handler == &handler; }

const DeviceEvent* Callback::GetEvent(const EventImpl& handler) { return IsInside(handler) ? running.event : nullptr; }

} // namespace Vexmora

#include <events/Callback.h>

#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/ProcessEnd.h>
#include <platform/os/FailureOf.h>

#include <algorithm>
#include <system_error>
#include <thread>

namespace Vexmora {

static const Place here{"Callback.cpp", "Vexmora::EventProcessor::"};

namespace {

/// A callback that this thread runs. They form a stack, since a logging handler may run inside another callback.
struct Running
{
    const EventImpl* record;
    const DeviceEvent* event;
    const Running* outer;
};
thread_local const Running* running = nullptr;

const char anyHandler = 0; ///< the subject under which the callbacks of all handlers are found

} // namespace

void CallClient(const char* complaint, const std::function<void()>& call)
{
    if (ProcessEnd::IsCutOff() || Os::isThreadEnding) // first: in a forked child the table of ClientWork may be locked for ever
        return;
    const ClientWork work(&anyHandler);
    work.Begin();
    if (ProcessEnd::GetTimeLeft()) // after the entry in the table, so that WaitForAllClientCalls misses no call
        return;
    if (const std::exception_ptr failure = Os::FailureOf(call))
        Os::FailureOf([&] {
            Log(Priority::Error, complaint);
            try {
                std::rethrow_exception(failure);
            } catch (const std::exception& thrown) {
                Log(Priority::Error, std::string("The callback has thrown: ") + thrown.what());
            }
        });
}

void WaitForAllClientCalls() { ClientWork::WaitFor(&anyHandler, std::nullopt); }

Callback::Callback(std::shared_ptr<const Registration> registration)
    : m_registration(std::move(registration))
    , m_work(m_registration->handler)
{}

void Callback::Run(const std::function<void()>& call, const std::shared_ptr<const DeviceEvent>& event) const
{
    if (!m_work.BeginUnless(m_registration->isRemoved))
        return;
    std::shared_ptr<EventImpl> record = m_registration->record.lock();
    if (!record)
        return;
    if (event)
        record->SetEvent(event);
    const Running current{record.get(), event.get(), running};
    record.reset(); // the record must go with the handler: its expiry tells the lists that the handler was destroyed
    running = &current;
    CallClient("User callback exception caught", call);
    running = current.outer;
}

void Callback::Start(std::shared_ptr<const Registration> registration, std::function<void()> call)
{
    Callback callback(registration);
    if (!registration->IsActive())
        return; // the handler is unregistered already, so nobody would wait for the thread
    try {
        std::thread([callback = std::move(callback), call = std::move(call)]() mutable {
            callback.Run(call);
            call = nullptr; // lets go of the camera or interface before the callback counts as ended
        }).detach();
    } catch (const std::system_error&) {
        LogTrace(here.At("LogThreadAllocationErr"), Priority::Error,
                 "Not enough system resource to start callback thread. Try adjusting system resource limits",
                 VEXMORA_ERR_OUT_OF_MEMORY);
    }
}

void Callback::WaitFor(const EventHandler* handler) { ClientWork::WaitFor(handler, std::nullopt); }

void Callback::Unregister(const std::vector<const EventHandler*>& handlers, const std::function<void()>& drop)
{
    constexpr std::chrono::milliseconds moment(20); // a short callback that is just running is no reason to refuse
    if (!AwaitedThread::HoldsLocks()) {
        drop();
        std::ranges::for_each(handlers, WaitFor);
    } else if (!ClientWork::RunWhenIdle({handlers.begin(), handlers.end()}, moment, drop)) {
        AwaitedThread::Refuse(here.At("UnregisterEventHandler"));
    }
}

const DeviceEvent* Callback::GetEvent(const EventImpl& handler)
{
    for (const Running* each = running; each; each = each->outer)
        if (each->record == &handler)
            return each->event;
    return nullptr;
}

} // namespace Vexmora

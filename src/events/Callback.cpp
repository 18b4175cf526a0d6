#include "Callback.h"

#include <core/Failure.h>
#include <core/LoggerWrapper.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <system_error>
#include <thread>
#include <vector>

namespace Vexmora {

static const Place here{"Callback.cpp", "Vexmora::EventProcessor::"};

namespace {

/// A callback that this thread runs. Those of logging handlers run inside others.
struct Running
{
    const EventImpl* record;
    const DeviceEvent* event;
    const Running* outer;
};
thread_local const Running* running = nullptr;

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

struct Callback::Entry
{
    const EventHandler* handler;
    std::thread::id thread{};               // that runs it; none before its start
    std::vector<std::thread::id> waiters{}; // for its end
};

/// All callbacks of the process, and who waits for which. No chain of waits leads back to its start.
struct Callback::UnderWay
{
    static UnderWay& Get()
    {
        static UnderWay& all = *new UnderWay; // never destroyed: callbacks may run until the process ends
        return all;
    }

    /// Whether a thread waits for a callback on another, itself or through others.
    bool WaitsFor(std::thread::id thread, std::thread::id other) const
    {
        for (const Entry& entry : entries)
            if (entry.thread == other)
                for (const std::thread::id waiter : entry.waiters)
                    if (waiter == thread || WaitsFor(thread, waiter))
                        return true;
        return false;
    }

    bool IsWaiting(std::thread::id thread) const
    {
        return std::ranges::any_of(entries, [&](const Entry& entry) { return std::ranges::count(entry.waiters, thread) > 0; });
    }

    std::mutex mutex; // guards the entries; never held while client code runs
    std::condition_variable ended;
    std::list<Entry> entries;
};

Callback::Callback(std::shared_ptr<const Registration> registration)
    : m_registration(std::move(registration))
{
    UnderWay& all = UnderWay::Get();
    std::lock_guard lock(all.mutex);
    m_entry = all.entries.insert(all.entries.end(), {m_registration->handler});
}

Callback::~Callback()
{
    if (!m_registration)
        return;
    UnderWay& all = UnderWay::Get();
    std::lock_guard lock(all.mutex);
    all.entries.erase(m_entry);
    all.ended.notify_all();
}

void Callback::Run(const std::function<void()>& call, const std::shared_ptr<const DeviceEvent>& event) const
{
    {
        std::lock_guard lock(UnderWay::Get().mutex);
        m_entry->thread = std::this_thread::get_id();
    }
    std::shared_ptr<EventImpl> record = m_registration->record.lock();
    if (!record || m_registration->isRemoved)
        return;
    if (event)
        record->SetEvent(event);
    const Running current{record.get(), event.get(), running};
    record.reset(); // it has to go with the handler: that is how others learn of its end
    running = &current;
    CallClient("User callback exception caught", call);
    running = current.outer;
}

void Callback::Start(std::shared_ptr<const Registration> registration, std::function<void()> call)
{
    Callback callback(registration);
    if (!registration->IsActive())
        return; // nobody would wait for the thread, and for what it holds
    try {
        std::thread([callback = std::move(callback), call = std::move(call)]() mutable {
            callback.Run(call);
            call = nullptr; // first let go of what the client was told about
        }).detach();
    } catch (const std::system_error&) {
        LogTrace(here.At("LogThreadAllocationErr"), Priority::Error,
                 "Not enough system resource to start callback thread. Try adjusting system resource limits",
                 VEXMORA_ERR_OUT_OF_MEMORY);
    }
}

void Callback::WaitFor(const EventHandler* handler)
{
    const std::thread::id self = std::this_thread::get_id();
    UnderWay& all = UnderWay::Get();
    std::unique_lock lock(all.mutex);
    if (std::ranges::any_of(all.entries, [&](const Entry& entry) { return entry.handler == handler && entry.thread == self; }))
        return;
    for (Entry& entry : all.entries)
        if (entry.handler == handler && !all.WaitsFor(entry.thread, self))
            entry.waiters.push_back(self);
    all.ended.wait(lock, [&] { return !all.IsWaiting(self); });
}

const DeviceEvent* Callback::GetEvent(const EventImpl& handler)
{
    for (const Running* each = running; each; each = each->outer)
        if (each->record == &handler)
            return each->event;
    return nullptr;
}

} // namespace Vexmora

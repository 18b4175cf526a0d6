#include <events/ClientWork.h>

#include <core/ProcessEnd.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace Vexmora {

struct ClientWork::Entry
{
    const void* subject;
    std::thread::id thread{};               // that runs the work; none before its start
    std::vector<std::thread::id> waiters{}; // for its end
    bool isCancelled = false;               // its thread runs no client code
};

struct ClientWork::Table
{
    static Table& Get()
    {
        static Table& table = *new Table; // never destroyed: callbacks may run until the process ends
        return table;
    }

    /// Whether a thread waits for work on another, itself or through others.
    bool WaitsFor(std::thread::id thread, std::thread::id other) const
    {
        for (const Entry& entry : entries)
            if (entry.thread == other)
                for (const std::thread::id waiter : entry.waiters)
                    if (waiter == thread || WaitsFor(thread, waiter))
                        return true;
        return false;
    }

    bool Runs(const void* subject, std::thread::id thread) const
    {
        return std::ranges::any_of(entries,
                                   [&](const Entry& entry) { return entry.subject == subject && entry.thread == thread; });
    }

    /// Whether the work would never end if this thread waited for it.
    bool IsHopeless(const Entry& entry, std::thread::id thread) const
    {
        return WaitsFor(entry.thread, thread) || ProcessEnd::IsExiting(entry.thread);
    }

    bool IsWaiting(std::thread::id thread) const
    {
        return std::ranges::any_of(entries, [&](const Entry& entry) { return std::ranges::count(entry.waiters, thread) > 0; });
    }

    std::mutex mutex; // guards the entries; never held while client code runs
    std::condition_variable ended;
    std::list<Entry> entries;
};

ClientWork::ClientWork(const void* subject)
{
    Table& table = Table::Get();
    std::lock_guard lock(table.mutex);
    m_entry = table.entries.insert(table.entries.end(), {subject});
}

ClientWork::ClientWork(ClientWork&& other) noexcept
    : m_entry(other.m_entry)
    , m_isMoved(std::exchange(other.m_isMoved, true))
{}

ClientWork::~ClientWork()
{
    if (m_isMoved)
        return;
    Table& table = Table::Get();
    std::lock_guard lock(table.mutex);
    table.entries.erase(m_entry);
    table.ended.notify_all();
}

void ClientWork::Begin() const
{
    std::lock_guard lock(Table::Get().mutex);
    m_entry->thread = std::this_thread::get_id();
}

bool ClientWork::BeginUnless(const std::atomic<bool>& isCancelled) const
{
    std::lock_guard lock(Table::Get().mutex);
    m_entry->thread = std::this_thread::get_id();
    m_entry->isCancelled = isCancelled;
    return !m_entry->isCancelled;
}

ClientWork::WaitResult ClientWork::WaitFor(const void* subject, Patience patience)
{
    const std::thread::id self = std::this_thread::get_id();
    if (const Patience left = ProcessEnd::GetTimeLeft())
        patience = std::min(*left, patience.value_or(*left));
    Table& table = Table::Get();
    std::unique_lock lock(table.mutex);
    if (table.Runs(subject, self))
        return WaitResult::Skipped;

    WaitResult result = WaitResult::Ended;
    for (Entry& entry : table.entries) {
        if (entry.subject != subject)
            continue;
        if (table.IsHopeless(entry, self))
            result = WaitResult::Skipped;
        else
            entry.waiters.push_back(self);
    }
    const auto hasEnded = [&] { return !table.IsWaiting(self); };
    if (!patience) {
        table.ended.wait(lock, hasEnded);
    } else if (!table.ended.wait_for(lock, *patience, hasEnded)) {
        for (Entry& entry : table.entries)
            std::erase(entry.waiters, self);
        result = WaitResult::TimedOut;
    }
    return result;
}

bool ClientWork::RunWhenIdle(const std::vector<const void*>& subjects, std::chrono::milliseconds patience,
                             const std::function<void()>& step)
{
    const std::thread::id self = std::this_thread::get_id();
    Table& table = Table::Get();
    const auto isInTheWay = [&](const Entry& entry) {
        return entry.thread != std::thread::id() && !entry.isCancelled && std::ranges::count(subjects, entry.subject) > 0 &&
               !table.Runs(entry.subject, self) && !table.IsHopeless(entry, self);
    };
    std::unique_lock lock(table.mutex);
    if (!table.ended.wait_for(lock, patience, [&] { return std::ranges::none_of(table.entries, isInTheWay); }))
        return false;
    step();
    return true;
}

} // namespace Vexmora

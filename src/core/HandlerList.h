#pragma once

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace Vexmora {

/// Handlers (pointers to objects or functions) that are called on any thread while others are added and removed.
///
/// No lock is held during a call, so a handler may use the library and this list, and may remove itself.
template <class Handler>
class HandlerList
{
public:
    /// Adds a handler at the end, once.
    void Add(Handler handler)
    {
        std::lock_guard lock(m_mutex);
        if (Find(handler) == m_entries.end())
            m_entries.push_back(std::make_shared<Entry>(Entry{handler, false, {}}));
        m_empty = false;
    }

    /// Removes a handler and waits until no other thread is inside it: its owner may destroy it then.
    /// Gives whether it was there.
    bool Remove(Handler handler)
    {
        std::unique_lock lock(m_mutex);
        const auto found = Find(handler);
        if (found == m_entries.end())
            return false;
        const std::shared_ptr<Entry> entry = *found;
        m_entries.erase(found);
        m_empty = m_entries.empty();
        WaitUntilLeft(lock, *entry);
        return true;
    }

    void Clear()
    {
        std::unique_lock lock(m_mutex);
        const auto entries = std::move(m_entries);
        m_entries.clear();
        m_empty = true;
        for (const auto& entry : entries)
            entry->removed = true;
        for (const auto& entry : entries)
            WaitUntilLeft(lock, *entry);
    }

    bool IsEmpty() const { return m_empty; }

    bool Contains(Handler handler) const
    {
        std::lock_guard lock(m_mutex);
        return const_cast<HandlerList*>(this)->Find(handler) != m_entries.end();
    }

    /// Calls `call(handler)` for each handler, in the order in which they were added.
    template <class Call>
    void ForEach(Call&& call)
    {
        std::unique_lock lock(m_mutex);
        const auto entries = m_entries;
        for (const auto& entry : entries) {
            if (entry->removed)
                continue;
            const Visit visit(*this, *entry, lock);
            call(entry->handler);
        }
    }

private:
    struct Entry
    {
        Handler handler;
        bool removed;
        std::vector<std::thread::id> callers; // threads that are inside the handler now
    };

    /// The time that a thread spends inside a handler, without the lock.
    class Visit
    {
    public:
        Visit(HandlerList& list, Entry& entry, std::unique_lock<std::mutex>& lock)
            : m_list(list)
            , m_entry(entry)
            , m_lock(lock)
        {
            m_entry.callers.push_back(std::this_thread::get_id());
            m_lock.unlock();
        }
        ~Visit()
        {
            m_lock.lock();
            m_entry.callers.erase(std::find(m_entry.callers.begin(), m_entry.callers.end(), std::this_thread::get_id()));
            m_list.m_left.notify_all();
        }

    private:
        HandlerList& m_list;
        Entry& m_entry;
        std::unique_lock<std::mutex>& m_lock;
    };

    auto Find(Handler handler)
    {
        return std::find_if(m_entries.begin(), m_entries.end(), [&](const auto& entry) { return entry->handler == handler; });
    }

    void WaitUntilLeft(std::unique_lock<std::mutex>& lock, Entry& entry)
    {
        entry.removed = true;
        m_left.wait(lock, [&] {
            const auto self = std::this_thread::get_id();
            return std::all_of(entry.callers.begin(), entry.callers.end(),
                               [&](std::thread::id caller) { return caller == self; });
        });
    }

    mutable std::mutex m_mutex; // guards the entries; never held while a handler runs
    std::condition_variable m_left;
    std::vector<std::shared_ptr<Entry>> m_entries;
    std::atomic<bool> m_empty{true}; // to be asked without the lock
};

} // namespace Vexmora

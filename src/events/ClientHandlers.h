#pragma once

#include <events/Callback.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace Vexmora {

/// Refuses to unregister a handler.
[[noreturn]] void RaiseNotRegistered(bool isAnyRegistered);

/// The clients' handlers of one kind of event. One that is registered twice hears everything twice, until it is unregistered
/// once. One that was destroyed without being unregistered counts as gone.
/// @tparam Target what is called for a handler: its interface, or a worker that calls it
template <class Target>
class ClientHandlers
{
public:
    struct Entry : Registration
    {
        Entry(const EventHandler* handler, std::weak_ptr<EventImpl> record, Target target)
            : Registration{handler, std::move(record)}
            , target(std::move(target))
        {}
        const Target target;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    void Add(const EventHandler& handler, Target target)
    {
        Change([&](Entries& entries) { entries.push_back(MakeEntry(handler, std::move(target))); });
    }

    /// Adds a handler unless it is there.
    void AddOnce(const EventHandler& handler, Target target)
    {
        Change([&](Entries& entries) {
            if (!IsAmong(entries, handler))
                entries.push_back(MakeEntry(handler, std::move(target)));
        });
    }

    /// Adds all handlers of another list.
    void AddAll(const ClientHandlers& other)
    {
        Change([added = other.GetAll()](Entries& entries) {
            for (const auto& entry : *added)
                entries.push_back(std::make_shared<Entry>(entry->handler, entry->record, entry->target));
        });
    }

    /// Takes a handler out and gives its entries. No callback of it begins any more; those under way go on.
    Entries Drop(const EventHandler* handler)
    {
        Entries dropped;
        Change([&](Entries& entries) {
            for (const auto& entry : entries)
                if (entry->handler == handler)
                    dropped.emplace_back(entry)->isRemoved = true;
            std::erase_if(entries, [&](const auto& entry) { return entry->handler == handler; });
        });
        return dropped;
    }

    /// Drops a handler and waits for its callbacks, also for those of a list that has gone.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered here; as Callback::Unregister
    void Remove(const EventHandler& handler)
    {
        bool wasThere = false;
        Callback::Unregister({&handler}, [&] { wasThere = !Drop(&handler).empty(); });
        if (!wasThere)
            RaiseNotRegistered(!IsEmpty());
    }

    /// The entries as they are now, to be called without a lock.
    std::shared_ptr<const Entries> GetAll() const
    {
        std::lock_guard lock(m_mutex);
        return m_entries;
    }

    bool Contains(const EventHandler& handler) const { return IsAmong(*GetAll(), handler); }

    bool IsEmpty() const
    {
        std::lock_guard lock(m_mutex);
        return std::ranges::none_of(*m_entries, &Entry::IsActive);
    }

private:
    static std::shared_ptr<Entry> MakeEntry(const EventHandler& handler, Target target)
    {
        return std::make_shared<Entry>(&handler, EventHandlerInternal::GetImpl(handler), std::move(target));
    }

    static bool IsAmong(const Entries& entries, const EventHandler& handler)
    {
        return std::ranges::any_of(entries, [&](const auto& entry) { return entry->handler == &handler && entry->IsActive(); });
    }

    /// Replaces the entries by an edited copy, without those of destroyed handlers: a new handler may have the same address.
    template <class Edit>
    void Change(Edit&& edit)
    {
        std::shared_ptr<const Entries> old; // outlives the lock: a worker that goes with it waits for its thread
        std::lock_guard lock(m_mutex);
        auto changed = std::make_shared<Entries>(*m_entries);
        std::erase_if(*changed, [](const auto& entry) { return !entry->IsActive(); });
        edit(*changed);
        old = std::exchange(m_entries, std::move(changed));
    }

    mutable std::mutex m_mutex; // guards the pointer; the entries behind it never change
    std::shared_ptr<const Entries> m_entries = std::make_shared<Entries>();
};

} // namespace Vexmora

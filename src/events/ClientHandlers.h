#pragma once

#include "Callback.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <vector>

namespace Vexmora {

/// Refuses to unregister a handler.
[[noreturn]] void RaiseNotRegistered(bool isAnyRegistered);

/// The clients' handlers of one kind of event. One that is registered twice hears everything twice, until it is unregistered
/// once. Each is called through a Callback, which may outlive the list.
/// @tparam Face what of a handler is called
template <class Face>
class ClientHandlers
{
public:
    struct Entry : Registration
    {
        Entry(const EventHandler* handler, std::weak_ptr<EventImpl> record, Face face)
            : Registration{handler, std::move(record)}
            , face(face)
        {}
        Face face;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    void Add(const EventHandler& handler, Face face)
    {
        std::lock_guard lock(m_mutex);
        m_entries.push_back(std::make_shared<Entry>(&handler, EventHandlerInternal::GetImpl(handler), face));
    }

    /// Adds one unless it is there.
    void AddOnce(const EventHandler& handler, Face face)
    {
        std::lock_guard lock(m_mutex);
        std::erase_if(m_entries, [](const auto& entry) { return !entry->IsActive(); }); // a new one may have the same address
        if (std::ranges::none_of(m_entries, [&](const auto& entry) { return entry->handler == &handler; }))
            m_entries.push_back(std::make_shared<Entry>(&handler, EventHandlerInternal::GetImpl(handler), face));
    }

    /// Adds all handlers of another list.
    void AddAll(const ClientHandlers& other)
    {
        const Entries added = other.GetAll();
        std::lock_guard lock(m_mutex);
        for (const auto& entry : added)
            m_entries.push_back(std::make_shared<Entry>(entry->handler, entry->record, entry->face));
    }

    /// No callback of the handler begins any more; those under way go on. Gives whether it was there.
    bool Drop(const EventHandler* handler)
    {
        std::lock_guard lock(m_mutex);
        for (const auto& entry : m_entries)
            entry->isRemoved = entry->handler == handler;
        return std::erase_if(m_entries, [](const auto& entry) { return entry->isRemoved.load(); }) > 0;
    }

    /// Drops a handler and waits for its callbacks, also for those of a list that has gone.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered here
    void Remove(const EventHandler& handler)
    {
        const bool wasThere = Drop(&handler);
        Callback::WaitFor(&handler);
        if (!wasThere)
            RaiseNotRegistered(!IsEmpty());
    }

    Entries GetAll() const
    {
        std::lock_guard lock(m_mutex);
        return m_entries;
    }

    bool IsEmpty() const
    {
        std::lock_guard lock(m_mutex);
        return m_entries.empty();
    }

private:
    mutable std::mutex m_mutex; // guards the entries
    Entries m_entries;
};

} // namespace Vexmora

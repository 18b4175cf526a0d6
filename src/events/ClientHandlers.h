#pragma once

#include "Callback.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

namespace Vexmora {

/// Refuses to unregister a handler.
[[noreturn]] void RaiseNotRegistered(bool isAnyRegistered);

/// The clients' handlers of one kind of event. One that is registered twice hears everything twice, until it is unregistered
/// once. Callbacks run on other threads and may outlive the list: a core HandlerList is for those that run on the thread that
/// calls them.
/// @tparam Face what of a handler is called
template <class Face>
class ClientHandlers
{
public:
    struct Registration
    {
        const EventHandler* handler;
        std::shared_ptr<EventImpl> impl;
        Face face;
        std::atomic<bool> isRemoved = false; // callbacks that were announced before are dropped
    };

    void Add(const EventHandler& handler, Face face)
    {
        std::lock_guard lock(m_mutex);
        m_registrations.emplace_back(new Registration{&handler, EventHandlerInternal::GetImpl(handler), face});
    }

    /// Returns when the handler is left, also by callbacks of a list that has gone.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered here
    void Remove(const EventHandler& handler)
    {
        size_t count = 0, countBefore = 0;
        {
            std::lock_guard lock(m_mutex);
            countBefore = m_registrations.size();
            count = std::erase_if(m_registrations, [&](const auto& registration) {
                const bool isMeant = registration->handler == &handler;
                registration->isRemoved = isMeant;
                return isMeant;
            });
        }
        EventHandlerInternal::GetImpl(handler)->WaitUntilLeft();
        if (count == 0)
            RaiseNotRegistered(countBefore > 0);
    }

    std::vector<std::shared_ptr<Registration>> GetAll() const
    {
        std::lock_guard lock(m_mutex);
        return m_registrations;
    }

    bool IsEmpty() const
    {
        std::lock_guard lock(m_mutex);
        return m_registrations.empty();
    }

private:
    mutable std::mutex m_mutex; // guards the registrations
    std::vector<std::shared_ptr<Registration>> m_registrations;
};

} // namespace Vexmora

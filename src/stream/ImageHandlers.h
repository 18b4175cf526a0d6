#pragma once

#include <vexmora/EventHandlers.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <vector>

namespace Vexmora {

/// The clients' handlers for images or image lists, each with a worker of its own: Worker is ImageEventHandlerInternal or
/// ImageListEventHandlerInternal.
template <class Worker>
class ImageHandlers
{
public:
    using Workers = std::vector<std::shared_ptr<Worker>>;

    template <class Handler>
    void Add(Handler& handler)
    {
        std::lock_guard lock(m_mutex);
        auto changed = std::make_shared<Workers>(*m_workers);
        changed->push_back(std::make_shared<Worker>(handler));
        m_workers = std::move(changed);
    }

    /// Stops the worker of a handler, if there is one: it may be destroyed then.
    void Remove(const EventHandler& handler)
    {
        std::shared_ptr<Worker> removed;
        {
            std::lock_guard lock(m_mutex);
            auto changed = std::make_shared<Workers>(*m_workers);
            const auto found = Find(*changed, handler);
            if (found == changed->end())
                return;
            removed = *found;
            changed->erase(found);
            m_workers = std::move(changed);
        }
        removed->Stop();
    }

    bool Contains(const EventHandler& handler) const
    {
        const auto workers = GetAll();
        return Find(*workers, handler) != workers->end();
    }
    bool IsEmpty() const { return GetAll()->empty(); }

    /// As they are now, to be called without a lock. Workers that were stopped take nothing.
    std::shared_ptr<const Workers> GetAll() const
    {
        std::lock_guard lock(m_mutex);
        return m_workers;
    }

private:
    template <class List>
    static auto Find(List& workers, const EventHandler& handler)
    {
        return std::find_if(workers.begin(), workers.end(),
                            [&](const auto& worker) { return worker->GetEventHandler() == &handler; });
    }

    mutable std::mutex m_mutex; // guards the pointer; the list behind it never changes
    std::shared_ptr<const Workers> m_workers = std::make_shared<Workers>();
};

} // namespace Vexmora

#pragma once

#include "Callback.h"
#include "CallbackWorker.h"

#include <core/Failure.h>

namespace Vexmora {

/// Calls one handler of a client's on a thread of its own. A handler that was destroyed without being unregistered is called no
/// more.
template <class Item>
class HandlerWorker
{
public:
    /// Null once the handler is destroyed: another may have its address.
    const EventHandler* GetEventHandler() const { return m_record.expired() ? nullptr : m_handler; }

    /// Returns when the callback has ended, at the latest after five seconds; called by the callback it returns at once.
    void Stop()
    {
        if (!m_worker.Stop())
            LogTrace(m_end, Priority::Error, "Timed out waiting for internal image event handler to complete.", VEXMORA_ERR_BUSY);
    }

protected:
    using AtStop = typename CallbackWorker<Item>::AtStop;

    /// @param complaint for the log, when the callback throws
    /// @param end where a stop that has waited in vain is logged
    template <class Handler>
    HandlerWorker(Handler& handler, void (Handler::*callback)(Item), const char* complaint, AtStop atStop, const Site& end)
        : m_handler(&handler)
        , m_record(EventHandlerInternal::GetImpl(handler))
        , m_end(end)
        , m_worker(
              [&handler, callback, complaint, record = m_record](const Item& item) {
                  if (!record.expired())
                      CallClient(complaint, [&] { (handler.*callback)(item); });
              },
              atStop)
    {}
    ~HandlerWorker() { Stop(); }

    CallbackWorker<Item>& GetWorker() { return m_worker; }

private:
    const EventHandler* const m_handler;
    const std::weak_ptr<EventImpl> m_record; // goes with the handler
    const Site m_end;
    CallbackWorker<Item> m_worker;
};

} // namespace Vexmora

#pragma once

#include <events/Callback.h>
#include <events/CallbackWorker.h>

#include <core/Failure.h>

namespace Vexmora {

/// Calls one handler of a client's on a thread of its own. A handler that was destroyed without being unregistered is called no
/// more.
template <class Item>
class HandlerWorker
{
public:
    /// For a handler that is unregistered: returns when its callback has ended. Called by the callback it returns at once.
    void Stop() { Stop(m_rules.patience); }

protected:
    using AtStop = typename CallbackWorker<Item>::AtStop;

    /// What differs between the workers of image handlers and those of list handlers.
    struct Rules
    {
        const char* complaint; ///< for the log, when the callback throws
        AtStop atStop;
        Patience patience; ///< how long unregistering waits for the callback
        Site end;          ///< where the log reports the worker's end
    };

    template <class Handler>
    HandlerWorker(Handler& handler, void (Handler::*callback)(Item), const Rules& rules)
        : m_rules(rules)
        , m_worker(
              [&handler, callback, complaint = rules.complaint,
               record = std::weak_ptr(EventHandlerInternal::GetImpl(handler))](const Item& item) {
                  if (!record.expired())
                      CallClient(complaint, [&] { (handler.*callback)(item); });
              },
              rules.atStop)
    {}
    ~HandlerWorker() { Stop(CallbackWorker<Item>::limitedPatience); }

    CallbackWorker<Item>& GetWorker() { return m_worker; }

private:
    void Stop(Patience patience)
    {
        const auto [droppedItems, hasTimedOut] = m_worker.Stop(patience);
        if (droppedItems > 0)
            LogTrace(m_rules.end, Priority::Info,
                     std::to_string(droppedItems) + " waiting frame(s) are discarded because their handler is unregistered.",
                     VEXMORA_ERR_ABORT);
        if (hasTimedOut)
            LogTrace(m_rules.end, Priority::Error, "Timed out waiting for internal image event handler to complete.",
                     VEXMORA_ERR_BUSY);
    }

    const Rules m_rules;
    CallbackWorker<Item> m_worker;
};

} // namespace Vexmora

#pragma once

#include <events/ClientHandlers.h>

#include <core/LoggingEventRecord.h>
#include <vexmora/EventHandlers.h>

#include <string>

namespace Vexmora {

/// The clients' logging handlers of all systems, producers, interfaces, cameras or streams: each of these has one such list for
/// the whole process. No lock of the list is held while a handler runs: it may unregister itself or others.
class LoggingHandlers
{
public:
    void Register(LoggingEventHandler& handler) { m_handlers.AddOnce(handler, &handler); } ///< a second time changes nothing
    /// Gives whether it was there. Waits for its callbacks or refuses, as Callback::Unregister does.
    bool Unregister(const LoggingEventHandler& handler);
    void UnregisterAll();
    bool IsEmpty() const { return m_handlers.IsEmpty(); }

    /// Whether this thread is inside a logging handler.
    static bool IsDelivering();

    /// Tells every handler, in the order of their registration, on this thread.
    void Deliver(const LoggingEventRecord& record);

    /// Tells them of an error that a module reported. Code 0 is a mere message.
    void DeliverError(const std::string& category, int32_t code, const std::string& message);

private:
    ClientHandlers<LoggingEventHandler*> m_handlers;
};

} // namespace Vexmora

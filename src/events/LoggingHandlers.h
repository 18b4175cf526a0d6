#pragma once

#include <core/HandlerList.h>
#include <core/LoggingEventRecord.h>
#include <vexmora/EventHandlers.h>

#include <string>

namespace Vexmora {

/// The clients' logging handlers of all systems, producers, interfaces, cameras or streams: each of these has one such list for
/// the whole process. Handlers may do anything in their callbacks, also unregister themselves or others.
class LoggingHandlers
{
public:
    void Register(LoggingEventHandler& handler) { m_handlers.Add(&handler); } ///< once, however often it is called
    /// Gives whether it was there. No thread is inside the handler afterwards, except the caller's.
    bool Unregister(LoggingEventHandler& handler) { return m_handlers.Remove(&handler); }
    void UnregisterAll() { m_handlers.Clear(); }
    bool IsEmpty() const { return m_handlers.IsEmpty(); }

    /// Tells every handler, in the order of their registration, on this thread.
    void Deliver(const LoggingEventRecord& record);

    /// Tells them of an error that a module reported. Code 0 is a mere message.
    void DeliverError(const std::string& category, int32_t code, const std::string& message);

private:
    HandlerList<LoggingEventHandler*> m_handlers;
};

} // namespace Vexmora

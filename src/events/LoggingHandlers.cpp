/*
 * Passes log records to the clients' handlers on the logging thread. Deliver copies the record
 * once, shares that copy among all handlers and walks a snapshot of the list, so handlers may be
 * registered or dropped meanwhile. DeliverError turns a module's error into such a record first.
 */
#include <events/LoggingHandlers.h>

#include <core/AwaitedThread.h>
#include <core/CPPLogger.h>
#include <core/Failure.h>
#include <core/PtrInternal.h>

#include <log4cpp/TimeStamp.hh>

#include <utility>

namespace Vexmora {

namespace {

/// Has a copy of the message: clients may keep it.
class LoggingEventDataInternal : public LoggingEventData
{
public:
    // The base gets the address of m_copy before it is filled; only the address is needed then.
    explicit LoggingEventDataInternal(const LoggingEventRecord& record)
        : LoggingEventData(&m_copy)
        , m_copy(record)
    {}

private:
    const LoggingEventRecord m_copy;
};

thread_local bool isDelivering = false;

} // namespace

bool LoggingHandlers::Unregister(const LoggingEventHandler& handler)
{
    bool wasThere = false;
    // Set inside the step that Callback runs; Drop gives what it removed, so an empty result means
    // unknown handler.
    Callback::Unregister({&handler}, [&] { wasThere = !m_handlers.Drop(&handler).empty(); });
    return wasThere;
}

void LoggingHandlers::UnregisterAll()
{
    std::vector<const EventHandler*> handlers;
    // Collected first, so that all are unregistered in one go.
    for (const auto clients = m_handlers.GetAll(); const auto& client : *clients)
        handlers.push_back(client->handler);
    Callback::Unregister(handlers, [&] {
        for (const EventHandler* const handler : handlers)
            m_handlers.Drop(handler);
    });
}

bool LoggingHandlers::IsDelivering() { return isDelivering; }

void LoggingHandlers::Deliver(const LoggingEventRecord& record)
{
    if (IsEmpty())
        return;
    const AwaitedThread awaited(AwaitedThread::Reason::Callback); // the last user of the system waits for logging handlers
    const PtrInternal<LoggingEventDataPtr> event(std::make_shared<LoggingEventDataInternal>(record));
    for (const auto clients = m_handlers.GetAll(); const auto& client : *clients) {
        const Callback callback(client);
        // The old value is put back afterwards, so a nested delivery doesn't clear the outer one's
        // mark.
        const bool wasDelivering = std::exchange(isDelivering, true);
        callback.Run([&] { client->target->OnLoggingEvent(event); });
        isDelivering = wasDelivering;
    }
}

void LoggingHandlers::DeliverError(const std::string& category, int32_t code, const std::string& message)
{
    if (IsEmpty())
        return;
    LoggingEventRecord record{};
    record.category = category;
    // Message "Lost" with code -1009 becomes "Lost (GC_ERROR: -1009)".
    record.message = message + " (GC_ERROR: " + std::to_string(code) + ")";
    record.priority = int(code ? Priority::Error : Priority::Info);
    record.timeStamp = FormatLogTimestamp(log4cpp::TimeStamp());
    Deliver(record);
}

} // namespace Vexmora

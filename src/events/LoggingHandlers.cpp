#include "LoggingHandlers.h"

#include "Callback.h"

#include <core/CPPLogger.h>
#include <core/Failure.h>
#include <core/PtrInternal.h>

#include <log4cpp/TimeStamp.hh>

namespace Vexmora {

namespace {

class LoggingEventDataInternal : public LoggingEventData
{
public:
    explicit LoggingEventDataInternal(const LoggingEventRecord& record)
        : LoggingEventData(&record)
    {}
};

} // namespace

void LoggingHandlers::Deliver(const LoggingEventRecord& record)
{
    if (IsEmpty())
        return;
    const PtrInternal<LoggingEventDataPtr> event(std::make_shared<LoggingEventDataInternal>(record));
    m_handlers.ForEach([&](LoggingEventHandler* handler) {
        CallClient("User callback exception caught", [&] { handler->OnLoggingEvent(event); });
    });
}

void LoggingHandlers::DeliverError(const std::string& category, int32_t code, const std::string& message)
{
    if (IsEmpty())
        return;
    LoggingEventRecord record{};
    record.category = category;
    record.message = message + " (GC_ERROR: " + std::to_string(code) + ")";
    record.priority = static_cast<int>(code ? Priority::Error : Priority::Info);
    record.timeStamp = FormatLogTimestamp(log4cpp::TimeStamp());
    Deliver(record);
}

} // namespace Vexmora

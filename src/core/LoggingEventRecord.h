#pragma once

#include <string>

namespace Vexmora {

/// One log message on its way to the logging callbacks.
struct LoggingEventRecord
{
    std::string category;
    std::string message;
    std::string ndc;
    std::string threadName;
    std::string timeStamp; ///< local time as "2026-01-31 23:59:59,999"
    std::string priorityName;
    int priority;
};

} // namespace Vexmora

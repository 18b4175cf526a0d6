/*
 * Passes log messages to CPPLogger by two paths that meet in Write: Log for the library's own, the
 * LoggerWrapper methods for an application's. Write drops a message whose priority is not enabled
 * before it fetches the logger.
 */
#include <core/LoggerWrapper.h>

#include <core/CPPLogger.h>

namespace Vexmora {

static void Write(Priority priority, const std::string& message, const std::string& serial, bool isOwnFailure = false)
{
    if (IsLogged(priority))
        CPPLogger::GetLoggerInstance(LOGGER_LIBRARY).LogMessage(int(priority), LOGGER_LIBRARY, message, serial, isOwnFailure);
}

void Log(Priority priority, const std::string& message, const std::string& serial)
{
    // A smaller number is more severe, so Error and Fatal are marked as own failures here;
    // LoggingError and LoggingFatal leave the flag false.
    Write(priority, message, serial, priority <= Priority::Error);
}

LoggerWrapper::~LoggerWrapper() = default;

void LoggerWrapper::LoggingDebug(std::string message, std::string serial) { Write(Priority::Debug, message, serial); }
void LoggerWrapper::LoggingInfo(std::string message, std::string serial) { Write(Priority::Info, message, serial); }
void LoggerWrapper::LoggingWarning(std::string message, std::string serial) { Write(Priority::Warning, message, serial); }
void LoggerWrapper::LoggingError(std::string message, std::string serial) { Write(Priority::Error, message, serial); }
void LoggerWrapper::LoggingFatal(std::string message, std::string serial) { Write(Priority::Fatal, message, serial); }

bool IsLogged(Priority priority) { return CPPLogger::IsEnabled(int(priority)); }

} // namespace Vexmora

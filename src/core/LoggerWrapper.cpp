#include "LoggerWrapper.h"

#include "CPPLogger.h"

namespace Vexmora {

static void LogForLibrary(Priority priority, const std::string& message, const std::string& serial)
{
    CPPLogger::GetLoggerInstance(LOGGER_LIBRARY).LogMessage(static_cast<int>(priority), LOGGER_LIBRARY, message, serial);
}

LoggerWrapper::~LoggerWrapper() = default;

void LoggerWrapper::LoggingDebug(std::string message, std::string serial) { LogForLibrary(Priority::Debug, message, serial); }
void LoggerWrapper::LoggingInfo(std::string message, std::string serial) { LogForLibrary(Priority::Info, message, serial); }
void LoggerWrapper::LoggingWarning(std::string message, std::string serial) { LogForLibrary(Priority::Warning, message, serial); }
void LoggerWrapper::LoggingError(std::string message, std::string serial) { LogForLibrary(Priority::Error, message, serial); }
void LoggerWrapper::LoggingFatal(std::string message, std::string serial) { LogForLibrary(Priority::Fatal, message, serial); }

bool IsLogged(Priority priority) { return CPPLogger::IsEnabled(static_cast<int>(priority)); }

} // namespace Vexmora

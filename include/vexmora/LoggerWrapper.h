#pragma once

#include <vexmora/Export.h>

#include <string>

namespace Vexmora {

/// Writes lines of the application's own into the library's log. A camera's serial number, when given, is written in front of the
/// message.
///
/// The first message creates the log. It throws std::runtime_error when the log's property file names an environment variable
/// that doesn't exist.
class VEXMORA_API LoggerWrapper
{
public:
    virtual ~LoggerWrapper();

    static void LoggingDebug(std::string message, std::string serial = {});
    static void LoggingInfo(std::string message, std::string serial = {});
    static void LoggingWarning(std::string message, std::string serial = {});
    static void LoggingError(std::string message, std::string serial = {});
    static void LoggingFatal(std::string message, std::string serial = {});
};

} // namespace Vexmora

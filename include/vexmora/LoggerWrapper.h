#pragma once

#include <vexmora/Export.h>

#include <string>

namespace Vexmora {

/// Writes lines of the application's own into the library's log. A camera's serial number, when given, is written in front of the
/// message.
///
/// The first message creates the log. A property file that can't be used, for instance because it names an environment variable
/// that doesn't exist, is reported on the standard output and left out, and so is a log file that can't be written. The
/// library's own failures are written once a minute for each text, everything else each time; handlers get it all.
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

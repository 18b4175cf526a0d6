#pragma once

#include <vexmora/Error.h>

#include <string>

namespace Vexmora {

/// The content of an Exception, with the two texts that are composed from it.
class ExceptionImpl
{
public:
    explicit ExceptionImpl(const char* message);
    ExceptionImpl(int line, const char* fileName, const char* functionName, const char* buildDate, const char* buildTime,
                  const char* message, Error error);

    const std::string message;
    const std::string fileName;
    const std::string functionName;
    const std::string buildDate;
    const std::string buildTime;
    const int line;
    const Error error;
    const std::string fullMessage;
    const std::string what;

private:
    std::string FormatFullErrorMessage() const;
    std::string FormatWhatMessage() const;
};

} // namespace Vexmora

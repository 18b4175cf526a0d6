/*
 * Implements the exception type as a thin handle on an ExceptionImpl, whose constant members are
 * filled once at construction. Copies share that content, and the accessors return pointers into
 * its strings, which stay valid as long as one of the copies lives.
 */
#include <vexmora/Exception.h>

#include <core/ExceptionImpl.h>
#include <core/Text.h>

namespace Vexmora {

ExceptionImpl::ExceptionImpl(const char* message)
    : message(message)
    , line(0)
    , error(VEXMORA_ERR_SUCCESS)
{}

// The last two members are composed from the others. Members are initialized in the order of their
// declaration, so fullMessage and what must stay declared last. The text pointers must not be
// null, as each one is copied into a std::string.
ExceptionImpl::ExceptionImpl(int line, const char* fileName, const char* functionName, const char* buildDate,
                             const char* buildTime, const char* message, Error error)
    : message(message)
    , fileName(fileName)
    , functionName(functionName)
    , buildDate(buildDate)
    , buildTime(buildTime)
    , line(line)
    , error(error)
    , fullMessage(FormatFullErrorMessage())
    , what(FormatWhatMessage())
{}

// The cast to int gives NumberText a number instead of the enum.
std::string ExceptionImpl::FormatFullErrorMessage() const
{
    return "Error Trace: " + buildDate + " - " + buildTime + ", " + fileName + " ln " + NumberText(line) + ", " + functionName +
           ":" + " Message = " + message + " Error code = " + NumberText(int(error));
}

// Message "Timeout" with code -1 becomes "Vexmora: Timeout [-1]".
std::string ExceptionImpl::FormatWhatMessage() const { return "Vexmora: " + message + " [" + NumberText(int(error)) + "]"; }

Exception::Exception()
    : m_impl(std::make_shared<ExceptionImpl>("Unknown Error"))
{}

// The date and time macros expand here, so the build stamp is that of this source file and not of
// the caller's.
Exception::Exception(int line, const char* fileName, const char* functionName, const char* message, Error error)
    : Exception(line, fileName, functionName, __DATE__, __TIME__, message, error)
{}

Exception::Exception(int line, const char* fileName, const char* functionName, const char* buildDate, const char* buildTime,
                     const char* message, Error error)
    : m_impl(std::make_shared<ExceptionImpl>(line, fileName, functionName, buildDate, buildTime, message, error))
{}

// Copying only shares the content, so no string is allocated while an exception is in flight.
Exception::Exception(const Exception& other) noexcept = default;
Exception& Exception::operator=(const Exception& other) noexcept = default;
Exception::~Exception() = default;

// Returns text composed earlier; nothing here can fail, as noexcept demands.
const char* Exception::what() const noexcept { return m_impl->what.c_str(); }

bool Exception::operator==(Error error) const { return m_impl->error == error; }
bool Exception::operator!=(Error error) const { return m_impl->error != error; }

Error Exception::GetError() const { return m_impl->error; }
const char* Exception::GetErrorMessage() const { return m_impl->message.c_str(); }
const char* Exception::GetFullErrorMessage() const { return m_impl->fullMessage.c_str(); }
const char* Exception::GetFileName() const { return m_impl->fileName.c_str(); }
const char* Exception::GetFunctionName() const { return m_impl->functionName.c_str(); }
const char* Exception::GetBuildDate() const { return m_impl->buildDate.c_str(); }
const char* Exception::GetBuildTime() const { return m_impl->buildTime.c_str(); }
int Exception::GetLineNumber() const { return m_impl->line; }

} // namespace Vexmora

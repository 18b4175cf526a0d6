#pragma once

#include <core/LogEventHold.h>
#include <platform/features/Exceptions.h>
#include <vexmora/Exception.h>

#include <exception>
#include <string>
#include <string_view>
#include <system_error>

/// How the library reports failures: a trace line goes to the log, then an Exception with the same place, message and code is
/// thrown. Internal operations raise with `Raise` and wrap calls into the GenApi layer in `Translate`; the exported classes wrap
/// everything in `Forward`.
namespace Vexmora {

/// log4cpp's priorities.
enum class Priority { Fatal = 0, Error = 300, Warning = 400, Info = 600, Debug = 700 };

struct Place;

/// Where a failure is raised.
struct Site
{
    const Place& place;
    const char* operation; ///< "GetNextImage"
    int line;
};

/// The file and class texts of a source file, one constant in each: `static const Place here{"Stream.cpp", "Vexmora::Stream::"};`
struct Place
{
    const char* file;
    const char* scope;

    Site At(const char* operation, int line = __builtin_LINE()) const { return {*this, operation, line}; }
};

/// "Vexo Trace: …", the line that the log gets for a failure.
std::string FormatTraceMessage(int line, std::string_view file, std::string_view function, std::string_view message, Error code);

/// "GenICam::" + type + "= " + description
std::string FormatGenICamExceptionMessage(std::string_view type, std::string_view description);

/// Logs the trace and throws. Logging that fails never hides the failure itself.
[[noreturn]] void Raise(const Site& site, Error code, const std::string& message, std::string_view serial = {},
                        Priority priority = Priority::Error);

/// Logs the same trace and goes on. Below the log's threshold it costs a few nanoseconds: no text is built.
void LogTrace(const Site& site, Priority priority, std::string_view message, Error code, std::string_view serial = {});

/// Raises what the GenApi layer threw, with the code of its type.
[[noreturn]] void RaiseTranslated(const Site& site, const GenICam_3_0::GenericException& caught, std::string_view serial = {});

/// Logs a caught failure as fatal and raises it anew from an exported operation.
[[noreturn]] void RaiseAgain(const Exception& caught, const Site& site);

/// The code of a caught failure. What isn't the library's own, such as a client's exception, has VEXMORA_ERR_ERROR.
Error CodeOf(const std::exception_ptr& failure);

/// What to do when the operating system has refused a thread.
std::string DescribeRefusal(const std::system_error& refusal);

/// Runs a call into the GenApi layer. Its exceptions become Exception (-2001 to -2010); all others pass.
template <class Call>
auto Translate(const Site& site, Call&& call, std::string_view serial = {}) -> decltype(call())
{
    const LogEventHold hold;
    try {
        return call();
    } catch (const GenICam_3_0::GenericException& caught) {
        RaiseTranslated(site, caught, serial);
    }
}

/// Runs the body of an exported operation: clients see the operation that they called, with the message and code of the first
/// failure.
template <class Call>
auto Forward(const Place& place, const char* operation, Call&& call, int line = __builtin_LINE()) -> decltype(call())
{
    try {
        const LogEventHold hold;
        return call();
    } catch (const Exception& caught) {
        RaiseAgain(caught, place.At(operation, line));
    } catch (const std::system_error& caught) {
        if (caught.code() != std::errc::resource_unavailable_try_again) // not a thread, but a client's own callback
            throw;
        Raise(place.At(operation, line), VEXMORA_ERR_RESOURCE_EXHAUSTED, DescribeRefusal(caught), {}, Priority::Fatal);
    }
}

} // namespace Vexmora

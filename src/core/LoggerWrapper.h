#pragma once

#include <core/Failure.h>
#include <vexmora/LoggerWrapper.h>

namespace Vexmora {

/// Whether a message of this priority would be written anywhere: ask before building an expensive text.
bool IsLogged(Priority priority);

/// Writes a message to the library's log; the five functions of LoggerWrapper call it, and LogTrace.
void Log(Priority priority, const std::string& message, const std::string& serial, bool isOwnFailure = false);

} // namespace Vexmora

#pragma once

#include <core/Failure.h>
#include <vexmora/LoggerWrapper.h>

namespace Vexmora {

/// Whether a message of this priority would be written anywhere: ask before building an expensive text.
bool IsLogged(Priority priority);

/// Writes a message of the library's own: errors and worse once a minute for each text. What comes through LoggerWrapper is taken
/// for an application's, and written each time.
void Log(Priority priority, const std::string& message, const std::string& serial = {});

} // namespace Vexmora

#pragma once

#include <core/Failure.h>
#include <vexmora/LoggerWrapper.h>

namespace Vexmora {

/// Whether a message of this priority would be written anywhere: ask before building an expensive text.
bool IsLogged(Priority priority);

} // namespace Vexmora

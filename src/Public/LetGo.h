#pragma once

#include <core/Failure.h>
#include <core/ProcessEnd.h>

#include <utility>

namespace Vexmora {

/// `Forward` for the operations by which a client lets go. In a process that is cut off there is nothing left to let go of, and
/// they succeed at once: they are called by destructors of static objects, where an exception would abort the process.
template <class Call>
void LetGo(const Place& place, const char* operation, Call&& call, int line = __builtin_LINE())
{
    if (!ProcessEnd::IsCutOff())
        Forward(place, operation, std::forward<Call>(call), line);
}

} // namespace Vexmora

#pragma once

#include <simulator/calls/Answer.h>
#include <simulator/modules/Producer.h>

/// The bodies of the exported functions. They raise Failure instead of answering a code.
namespace Simulator::Calls {

#define SIMULATOR_CALL(name, params, args) void name params;
GENTL_REQUIRED(SIMULATOR_CALL)
GENTL_OPTIONAL(SIMULATOR_CALL)
#undef SIMULATOR_CALL

/// What a call works with: the lock, and the object behind its handle. Raises Failure when the library isn't open or the handle
/// doesn't fit.
template <class Kind>
struct Entered
{
    Lock lock;
    Kind& object;
};

template <class Kind>
Entered<Kind> Enter(void* handle)
{
    Lock lock = Producer::Get().EnterOpen();
    Kind& object = Producer::Get().Find<Kind>(handle);
    return {std::move(lock), object};
}

inline void RequirePlace(const void* out)
{
    if (!out)
        Refuse(GC_ERR_INVALID_PARAMETER, "No place for the result");
}

} // namespace Simulator::Calls

#include <simulator/calls/Calls.h>
#include <simulator/steering/Commands.h>
#include <simulator/steering/Faults.h>

#include <cstdio>

/// Every exported function goes the same way: it is counted, may be told to fail, runs its body, and turns what the body raises
/// into a code.
namespace Simulator {
namespace {

struct LastError
{
    GC_ERROR code;
    char text[256];
};
thread_local LastError lastError; // nothing to destroy, so that the file can be unloaded while threads live on

GC_ERROR Keep(GC_ERROR code, const char* text)
{
    lastError.code = code;
    std::snprintf(lastError.text, sizeof lastError.text, "%s", text);
    return code;
}

/// The first argument of a type, if there is one.
template <class Wanted>
std::optional<Wanted> FirstOf()
{
    return {};
}
template <class Wanted, class First, class... Rest>
std::optional<Wanted> FirstOf(const First& first, const Rest&... rest)
{
    if constexpr (std::is_same_v<First, Wanted>)
        return first;
    else
        return FirstOf<Wanted>(rest...);
}

/// Describes a call as the commands `fail` and `count` name it: a call to a port by its feature, a wait by its kind of event, any
/// other by its first number (the information, event or access asked for). An invalid handle is left for the call to refuse.
Call Describe(Function function, std::optional<int32_t> number, std::optional<void*> handle, std::optional<uint64_t> address)
{
    Call call{function, number, {}};
    const bool isPort = function == Function::GCReadPort || function == Function::GCWritePort;
    const bool isWait = function == Function::EventGetData || function == Function::EventKill || function == Function::EventFlush;
    if (!isPort && !isWait)
        return call;
    const Producer& producer = Producer::Get();
    const Lock lock = Producer::Get().Enter();
    try {
        if (isPort)
            call.feature = producer.Find<OpenModule>(*handle).ThePort().registers.NameAt(*address);
        else
            call.number = producer.Find<Event>(*handle).type;
    } catch (const Failure&) {
    }
    return call;
}

/// Sets an output argument to zero, for a call that is told to succeed without a result.
template <class Argument>
void Clear(Argument argument)
{
    if constexpr (std::is_pointer_v<Argument>) {
        using Target = std::remove_pointer_t<Argument>;
        if constexpr (std::is_scalar_v<Target> && !std::is_const_v<Target>) {
            if (argument)
                *argument = {};
        }
    }
}

template <class Body>
struct Exported
{
    Function function;
    Body body;

    template <class... Arguments>
    GC_ERROR operator()(Arguments... arguments) const
    {
        try {
            const std::optional<GC_ERROR> fault = Faults::Get().Meet(Describe(
                function, FirstOf<int32_t>(arguments...), FirstOf<void*>(arguments...), FirstOf<uint64_t>(arguments...)));
            if (fault && *fault != GC_ERR_SUCCESS)
                return Keep(*fault, "Failed by command");
            if (fault)
                (Clear(arguments), ...);
            else
                body(arguments...);
            return GC_ERR_SUCCESS;
        } catch (const Failure& failure) {
            return Keep(failure.code, failure.text.c_str());
        } catch (const std::bad_alloc&) {
            return Keep(GC_ERR_OUT_OF_MEMORY, "Out of memory");
        } catch (const std::exception& error) {
            return Keep(GC_ERR_ERROR, error.what());
        }
    }
};
template <class Body>
Exported(Function, Body) -> Exported<Body>;

} // namespace

void Calls::GCGetLastError(GC_ERROR* code, char* text, size_t* size)
{
    const Lock lock = Producer::Get().EnterOpen();
    RequirePlace(code);
    *code = lastError.code;
    Answer(text, size).Text(lastError.text);
}

} // namespace Simulator

#define SIMULATOR_EXPORT(name, params, args)                                                                                     \
    GC_ERROR name params                                                                                                         \
    {                                                                                                                            \
        const auto body = [](auto... arguments) { Simulator::Calls::name(arguments...); };                                       \
        return Simulator::Exported{Simulator::Function::name, body} args;                                                        \
    }

extern "C" {
GENTL_REQUIRED(SIMULATOR_EXPORT)
#ifndef STANDARD_FUNCTIONS_ONLY
GENTL_OPTIONAL(SIMULATOR_EXPORT)
#endif

/// Steers the simulation: see README.md. Answers a count or 0, or a negative code for a bad command.
__attribute__((visibility("default"))) int32_t SimControl(const char* command)
{
    try {
        return command ? Simulator::RunCommand(command) : GC_ERR_INVALID_PARAMETER;
    } catch (const Simulator::Failure& failure) {
        return Simulator::Keep(failure.code, failure.text.c_str());
    } catch (const std::exception& error) {
        return Simulator::Keep(GC_ERR_ERROR, error.what());
    }
}
}

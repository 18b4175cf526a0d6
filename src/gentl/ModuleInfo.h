#pragma once

#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>

#include <string>

namespace Vexmora {

/// Asks a producer for a text of at most 99 characters. `ask` gets the last three arguments of an information call: type,
/// buffer and size.
template <class Ask>
GC_ERROR ReadText(std::string& text, Ask&& ask)
{
    char buffer[101] = {};
    size_t size = sizeof buffer - 1; // the last byte stays NUL
    INFO_DATATYPE type = INFO_DATATYPE_STRING;
    const GC_ERROR code = ask(&type, buffer, &size);
    if (!code)
        text = buffer;
    return code;
}

/// @param command of PORT_INFO_CMD_LIST
inline GC_ERROR ReadPortText(std::string& text, const ModuleHandle& module, int32_t command)
{
    return ReadText(text, [&](auto... out) { return module.producer->GCGetPortInfo(module.handle, command, out...); });
}

inline GC_ERROR ReadPortFlag(bool& flag, const ModuleHandle& module, int32_t command)
{
    bool8_t value = 0;
    size_t size = sizeof value;
    INFO_DATATYPE type = INFO_DATATYPE_BOOL8;
    const GC_ERROR code = module.producer->GCGetPortInfo(module.handle, command, &type, &value, &size);
    flag = value != 0;
    return code;
}

} // namespace Vexmora

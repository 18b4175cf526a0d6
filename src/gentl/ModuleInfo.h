#pragma once

#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>

#include <string>
#include <vector>

namespace Vexmora {

/// Whether a producer says that it doesn't have a piece of information, which is no failure where that is optional. Each has its
/// own way to say so.
constexpr bool IsAbsent(GC_ERROR code)
{
    switch (code) {
    case GC_ERR_NOT_IMPLEMENTED:
    case GC_ERR_INVALID_HANDLE: // a module that is no port
    case GC_ERR_INVALID_ID:
    case GC_ERR_NO_DATA:
    case GC_ERR_INVALID_PARAMETER:
    case GC_ERR_NOT_AVAILABLE:
    case GC_ERR_INVALID_INDEX:
        return true;
    default:
        return false;
    }
}

/// Asks a producer for the ID of a module, however long it is. `ask` gets the last two arguments of the call: buffer and size.
/// @param usualSize is offered first, and suffices for most; it counts the terminating zero
template <class Ask>
GC_ERROR ReadID(std::string& id, size_t usualSize, Ask&& ask)
{
    constexpr size_t mostBytes = 1 << 16;    // a longer one is taken for damage
    std::vector<char> buffer(usualSize + 1); // with a zero behind whatever the producer writes
    size_t size = usualSize;
    GC_ERROR code = ask(buffer.data(), &size);
    if (code == GC_ERR_BUFFER_TOO_SMALL && !ask(nullptr, &size) && size <= mostBytes) {
        buffer.assign(size + 1, '\0');
        code = ask(buffer.data(), &size);
    }
    if (!code)
        id = buffer.data();
    return code;
}

/// Asks a producer for a text. `ask` gets the last three arguments of an information call: type, buffer and size.
template <class Ask>
GC_ERROR ReadText(std::string& text, Ask&& ask)
{
    return ReadID(text, 100, [&](char* buffer, size_t* size) {
        INFO_DATATYPE type = INFO_DATATYPE_STRING;
        return ask(&type, buffer, size);
    });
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

#pragma once

namespace Vexmora::GenApi {

/// The name of an operation, as it stands in traces, and the line that runs it.
struct Operation
{
    Operation(const char* name, int line = __builtin_LINE())
        : name(name)
        , line(line)
    {}

    const char* name;
    int line;
};

} // namespace Vexmora::GenApi

#pragma once

#include <platform/gentl/GenTL.h>

#include <string>

namespace Simulator {

/// A call that can't be answered. The exported functions give its code to the caller and keep the text for GCGetLastError.
struct Failure
{
    GC_ERROR code;
    std::string text;
};

[[noreturn]] inline void Refuse(GC_ERROR code, std::string text) { throw Failure{code, std::move(text)}; }

} // namespace Simulator

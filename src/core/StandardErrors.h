#pragma once

#include <core/Failure.h>

#include <new>

namespace Vexmora {

/// Runs an operation of an exported text or list class: memory that runs out is reported like a failure of the GenApi layer.
template <class Call>
auto TranslateBadAlloc(const Site& site, Call&& call) -> decltype(call())
{
    try {
        return call();
    } catch (const std::bad_alloc& caught) {
        Raise(site, VEXMORA_ERR_GENICAM_BAD_ALLOCATION, FormatGenICamExceptionMessage("BadAllocException", caught.what()));
    }
}

} // namespace Vexmora

#pragma once

#include <vexmora/Exception.h>

/// What a call raises; an exception without a failure (code 0) when it succeeds.
template <class Call>
Vexmora::Exception Caught(Call&& call)
{
    try {
        call();
    } catch (const Vexmora::Exception& caught) {
        return caught;
    }
    return {};
}

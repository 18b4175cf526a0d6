#pragma once

#include <vexmora/Exception.h>

#include <string>

/// "-1006 Invalid handle of type …", or nothing when the call succeeds.
template <class Call>
std::string FailureOf(Call&& call)
{
    try {
        call();
        return {};
    } catch (const Vexmora::Exception& failure) {
        return std::to_string(failure.GetError()) + " " + failure.GetErrorMessage();
    }
}

#pragma once

#include <platform/features/Exceptions.h>
#include <vexmora/Exception.h>

#include <gtest/gtest.h>

#include <functional>
#include <string>

inline std::string TextOf(const Vexmora::Exception& thrown)
{
    return std::to_string(thrown.GetError()) + " " + thrown.GetErrorMessage();
}
inline std::string TextOf(const GenICam_3_0::GenericException& thrown)
{
    return thrown.GetTypeName() + std::string(": ") + thrown.what();
}
inline std::string TextOf(const std::exception& thrown) { return thrown.what(); }

/// What a call fails with, as one text to compare: "-1014 No event is registered". Empty when the call succeeds.
/// Exceptions of other types pass and fail the test.
template <class Thrown = Vexmora::Exception>
std::string GetFailure(const std::function<void()>& call)
{
    try {
        call();
    } catch (const Thrown& thrown) {
        return TextOf(thrown);
    }
    return "";
}

/// The library's exception itself, for tests of its place or of its code alone. Its code is 0 when the call succeeds.
inline Vexmora::Exception Caught(const std::function<void()>& call)
{
    try {
        call();
    } catch (const Vexmora::Exception& thrown) {
        return thrown;
    }
    return {};
}

/// Expects a call to fail with this code, and with a message that contains this text.
inline void ExpectFailure(Vexmora::Error code, const std::string& text, const std::function<void()>& call)
{
    const Vexmora::Exception thrown = Caught(call);
    EXPECT_EQ(thrown.GetError(), code) << "expected \"" << text << "\", got " << TextOf(thrown);
    EXPECT_NE(std::string(thrown.GetErrorMessage()).find(text), std::string::npos)
        << "expected \"" << text << "\", got " << TextOf(thrown);
}

/*
 * Follows a failure from its origin to the caller: an Exception composes its texts, Translate
 * turns GenICam exceptions into it, and Forward gives it the place of the public function. A Place
 * supplies file and scope, and At adds the function's name and the line of the call. Several tests
 * compare that line, so the layout of their statements matters.
 */
#include <tests/support/Failures.h>

#include <core/Failure.h>
#include <core/LoggerWrapper.h>

#include <gtest/gtest.h>

#include <locale>
#include <new>
#include <regex>
#include <utility>

using namespace Vexmora;
using namespace GenICam_3_0;

namespace {

// The scope ends in colons because At appends the bare function name to it: "GetName" becomes
// "Vexmora::GenApi::Node::GetName".
const Place here{"GenApi\\Node.cpp", "Vexmora::GenApi::Node::"};

TEST(Exception, CarriesItsPlaceAndComposesItsTexts)
{
    const Exception failure(42, "Stream.cpp", "Vexmora::Stream::StartStream", "Jan  2 2026", "03:04:05", "No buffers.",
                            VEXMORA_ERR_NO_DATA);
    EXPECT_STREQ(failure.what(), "Vexmora: No buffers. [-1008]");
    EXPECT_STREQ(failure.GetFullErrorMessage(),
                 "Error Trace: Jan  2 2026 - 03:04:05, Stream.cpp ln 42, Vexmora::Stream::StartStream: "
                 "Message = No buffers. Error code = -1008");
    EXPECT_TRUE(failure == VEXMORA_ERR_NO_DATA);
    EXPECT_FALSE(failure != VEXMORA_ERR_NO_DATA);

    // A default exception reports success as its code and has an empty what(), yet its message
    // reads "Unknown Error".
    Exception copy;
    EXPECT_STREQ(copy.GetErrorMessage(), "Unknown Error");
    EXPECT_STREQ(copy.what(), "");
    EXPECT_EQ(copy.GetError(), VEXMORA_ERR_SUCCESS);
    copy = failure;
    // Assigns the object to itself, which its texts have to survive.
    copy = std::as_const(copy);
    EXPECT_STREQ(copy.what(), failure.what());
    EXPECT_EQ(copy.GetLineNumber(), 42);

    // Without a date and time among the arguments the exception fills them in itself. The day may
    // be padded with a blank, as in "Jan  2 2026", which the pattern below allows.
    const Exception stamped(1, "", "", "", VEXMORA_ERR_ERROR);
    EXPECT_TRUE(std::regex_match(stamped.GetBuildDate(), std::regex("[A-Z][a-z]{2} [ 0-9][0-9] [0-9]{4}")))
        << stamped.GetBuildDate();
    EXPECT_TRUE(std::regex_match(stamped.GetBuildTime(), std::regex("([0-9]{2}:){2}[0-9]{2}"))) << stamped.GetBuildTime();
}

TEST(Failure, NamesCodes)
{
    EXPECT_STREQ(GetErrorName(VEXMORA_ERR_SUCCESS), "VEXMORA_ERR_SUCCESS");
    EXPECT_STREQ(GetErrorName(VEXMORA_ERR_INVALID_CAMERA), "VEXMORA_ERR_INVALID_CAMERA");
    // Numbers without a code get the fallback text and no null pointer. If one of them is given a
    // meaning, it has to leave this list.
    for (const int unused : {1, -1000, -1025, -2011, -3011, -3204})
        EXPECT_STREQ(GetErrorName(Error(unused)), "Error code not found") << unused;
}

TEST(Failure, TraceNamesThePlace)
{
    EXPECT_EQ(FormatTraceMessage(7, "GenApi\\Node.cpp", "Vexmora::GenApi::Node::GetName", "Gone.", VEXMORA_ERR_TIMEOUT),
              "Vexo Trace: GenApi\\Node.cpp, line 7, Vexmora::GenApi::Node::GetName: Message = Gone. Error Code = "
              "VEXMORA_ERR_TIMEOUT (-1011)");
}

TEST(Failure, NumbersFollowTheApplicationsLocale)
{
    struct Grouping : std::numpunct<char>
    {
        char do_thousands_sep() const override { return '.'; }
        // The character's value is the size of a group, so this is the number 3 and not the digit
        // '3'.
        std::string do_grouping() const override { return "\3"; }
    };
    const std::locale before = std::locale::global(std::locale(std::locale(), new Grouping));
    // Created while the grouping locale is in force but read after it is gone: -1001 must already
    // have become "-1.001".
    const Exception failure(1234, "a.cpp", "f", "m", VEXMORA_ERR_ERROR);
    std::locale::global(before);
    EXPECT_STREQ(failure.what(), "Vexmora: m [-1.001]");
}

TEST(Translate, GivesEveryGenICamExceptionItsCode)
{
    // The specific types derive from GenericException, so Translate has to tell them apart before
    // it falls back to the generic code. The message starts with the name of the type.
    const struct
    {
        void (*fail)();
        Error code;
        const char* message;
    } cases[] = {
        {[] { Throw<BadAllocException>("a"); }, VEXMORA_ERR_GENICAM_BAD_ALLOCATION, "GenICam::BadAllocException= a"},
        {[] { Throw<InvalidArgumentException>("b"); }, VEXMORA_ERR_GENICAM_INVALID_ARGUMENT,
         "GenICam::InvalidArgumentException= b"},
        {[] { Throw<OutOfRangeException>("c"); }, VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "GenICam::OutOfRangeException= c"},
        {[] { Throw<PropertyException>("d"); }, VEXMORA_ERR_GENICAM_PROPERTY, "GenICam::PropertyException= d"},
        {[] { Throw<RuntimeException>("e"); }, VEXMORA_ERR_GENICAM_RUN_TIME, "GenICam::RuntimeException= e"},
        {[] { Throw<LogicalErrorException>("f"); }, VEXMORA_ERR_GENICAM_LOGICAL, "GenICam::LogicalErrorException= f"},
        {[] { Throw<AccessException>("g"); }, VEXMORA_ERR_GENICAM_ACCESS, "GenICam::AccessException= g"},
        {[] { Throw<TimeoutException>("h"); }, VEXMORA_ERR_GENICAM_TIMEOUT, "GenICam::TimeoutException= h"},
        {[] { Throw<DynamicCastException>("i"); }, VEXMORA_ERR_GENICAM_DYNAMIC_CAST, "GenICam::DynamicCastException= i"},
        {[] { throw GenericException("j"); }, VEXMORA_ERR_GENICAM_GENERIC, "GenICam::GenericException= j"},
    };
    for (const auto& [fail, code, message] : cases) {
        // The call must stay on the very next line, since the caught exception is expected to
        // carry that number. Even a comment in between would make the test fail.
        const int line = __LINE__ + 1;
        const Exception caught = Caught([&, fail = fail] { Translate(here.At("GetName"), fail); });
        EXPECT_EQ(caught.GetError(), code);
        EXPECT_STREQ(caught.GetErrorMessage(), message);
        EXPECT_STREQ(caught.GetFileName(), "GenApi\\Node.cpp");
        EXPECT_STREQ(caught.GetFunctionName(), "Vexmora::GenApi::Node::GetName");
        EXPECT_EQ(caught.GetLineNumber(), line);
    }
}

TEST(Translate, LetsOtherExceptionsAndResultsPass)
{
    // The explicit return type keeps the reference, and comparing addresses shows that Translate
    // hands on the object itself and no copy.
    int value = 3;
    int& result = Translate(here.At("Get"), [&]() -> int& { return value; });
    EXPECT_EQ(&result, &value);
    EXPECT_THROW(Translate(here.At("Get"), [] { throw std::bad_alloc(); }), std::bad_alloc);
    const Exception inner(1, "inner.cpp", "inner", "text", VEXMORA_ERR_BUSY);
    // An exception of the library's own also passes unchanged and keeps the place where it arose,
    // unlike in Forward.
    EXPECT_STREQ(Caught([&] { Translate(here.At("Get"), [&] { throw inner; }); }).GetFunctionName(), "inner");
}

TEST(Forward, KeepsMessageAndCodeUnderTheFacadesName)
{
    const Place facade{"Public\\CameraBase.cpp", "Vexmora::CameraBase::"};
    // Fails with the place of the node, which Forward then has to replace by the facade's file,
    // function and line.
    const auto fail = [] { Translate(here.At("Get"), [] { Throw<TimeoutException>("late"); }); };
    // As above, the call has to follow directly on the next line.
    const int line = __LINE__ + 1;
    const Exception caught = Caught([&] { Forward(facade, "Init", fail); });
    EXPECT_EQ(caught.GetError(), VEXMORA_ERR_GENICAM_TIMEOUT);
    EXPECT_STREQ(caught.GetErrorMessage(), "GenICam::TimeoutException= late");
    EXPECT_STREQ(caught.GetFileName(), "Public\\CameraBase.cpp");
    EXPECT_STREQ(caught.GetFunctionName(), "Vexmora::CameraBase::Init");
    EXPECT_EQ(caught.GetLineNumber(), line);
}

} // namespace

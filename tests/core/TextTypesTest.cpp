#include <core/GCConversionUtil.h>
#include <vexmora/Exception.h>
#include <vexmora/GenApi/Containers.h>
#include <vexmora/GenICam/GCStringVector.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

using namespace Vexmora;
using namespace Vexmora::GenICam;
using namespace Vexmora::GenApi;

namespace {

std::string Bytes(const gcstring& text) { return {text.c_str(), text.size()}; }

std::string operator""_s(const char* text, size_t size) { return {text, size}; }

TEST(GCString, TakesOtherTextsWholeOrUpToTheirNul)
{
    const gcstring text("ab\0cd", 5);
    EXPECT_EQ(Bytes(text), "ab\0cd"_s);
    EXPECT_EQ(Bytes(gcstring(text)), "ab");
    EXPECT_EQ(Bytes(gcstring("x") + text), "xab");
    EXPECT_EQ(Bytes(text.substr()), "ab\0cd"_s);
    EXPECT_EQ(text.w_str().length(), 2u);

    gcstring other;
    other = text;
    other += text;
    EXPECT_EQ(Bytes(other), "ab\0cdab\0cd"_s);
    other = std::as_const(other);
    other.append(other).resize(3);
    EXPECT_EQ(Bytes(other), "ab\0"_s);
    EXPECT_EQ(other.compare("ab"), 1);
}

TEST(GCString, AcceptsNullTexts)
{
    const char* nothing = nullptr;
    EXPECT_TRUE(gcstring(nothing).empty());
    EXPECT_TRUE(gcstring(nothing, 5).empty());
    EXPECT_TRUE(gcstring() == nothing);
    gcstring text("a");
    text += nothing;
    EXPECT_TRUE(text == "a");
    const wchar_t* wide = nullptr;
    EXPECT_THROW(text = wide, Exception);
    EXPECT_TRUE(text == "a");
}

TEST(GCString, IsComparedByContentWithAPlainTextOnEitherSide)
{
    const gcstring text("b");
    EXPECT_TRUE(operator==("b", text)); // called by name: C++20 would swap the sides by itself, a client's C++17 doesn't
    EXPECT_FALSE(operator!=("b", text));
    EXPECT_TRUE("a" < text && "c" > text);
    EXPECT_TRUE(text < "c" && text > "a");
}

TEST(GCString, ComparesBytesAsUnsigned)
{
    EXPECT_LT(gcstring("abc").compare("abd"), 0);
    EXPECT_EQ(gcstring("ab").compare("abc"), -1);
    EXPECT_EQ(gcstring("abc").compare("ab"), 1);
    EXPECT_TRUE(gcstring("z") < gcstring("é"));
    EXPECT_TRUE(gcstring("é") > gcstring("z"));
}

TEST(GCString, SearchesLikeAStandardString)
{
    const gcstring text("abc"), none;
    const size_t npos = gcstring::npos;
    EXPECT_EQ(text.find('x', 3), npos);
    EXPECT_EQ(text.find("", 3), 3u);
    EXPECT_EQ(text.find("", 4), npos);
    EXPECT_EQ(text.find(gcstring("cx"), 0, 1), 2u);
    EXPECT_EQ(text.find_first_of(none), npos);
    EXPECT_EQ(text.find_first_not_of(none, 1), 1u);
    EXPECT_EQ(text.find_first_not_of(none, 3), npos);
    EXPECT_EQ(Bytes(text.substr(1, npos)), "bc");
    EXPECT_EQ(Bytes(text.substr(3, 5)), "");
    EXPECT_THROW(text.substr(4, 1), std::out_of_range);
}

TEST(GCString, KeepsLettersOutsideAsciiThroughWideCharacters)
{
    const char* const texts[] = {"", "Grüße", "Ж/日本.xml", "smile \U0001F600 end"};
    for (const char* text : texts) {
        EXPECT_STREQ(gcstring(gcstring(text).w_str().c_str()), text);
        std::ostringstream stream;
        stream << gcstring(text);
        EXPECT_EQ(stream.str(), text);
    }
    const auto wide = gcstring("Grüße").w_str();
    EXPECT_EQ(wide.length(), 5u);
    EXPECT_EQ(wide.c_str()[5], L'\0');
    EXPECT_EQ(Bytes(gcstring(L"a\0b", 3)), "a\0b"_s);
}

TEST(GCString, ReplacesInvalidSequencesAlone)
{
    EXPECT_EQ(std::wstring(gcstring("a\xC3z\xFF").w_str().c_str()), L"a\xFFFDz\xFFFD");
    EXPECT_STREQ(gcstring(L"a\xD800z"), "a\uFFFDz");
}

TEST(GCString, ReportsMemoryThatRunsOut)
{
    struct Hungry : gcstring
    {
        size_t size() const override { throw std::bad_alloc(); }
    };
    gcstring text("a");
    try {
        text += Hungry();
        FAIL();
    } catch (const Exception& caught) {
        EXPECT_EQ(caught.GetError(), VEXMORA_ERR_GENICAM_BAD_ALLOCATION);
        EXPECT_STREQ(caught.GetErrorMessage(), "GenICam::BadAllocException= std::bad_alloc");
        EXPECT_STREQ(caught.GetFunctionName(), "Vexmora::GenICam::gcstring::append");
    }
}

std::string Joined(const gcstring_vector& list)
{
    std::string text;
    for (const gcstring& element : list)
        text += Bytes(element) + "|";
    return text;
}

TEST(GCStringVector, InsertsAndErases)
{
    gcstring_vector list;
    EXPECT_TRUE(list.begin() == list.end());
    auto at = list.insert(list.end(), "b");
    EXPECT_TRUE(at == list.begin());
    at = list.insert(at, "a");
    EXPECT_TRUE(*at == "a");
    list.insert(size_t(2), "c");
    EXPECT_EQ(Joined(list), "a|b|c|");

    at = list.erase(list.begin() + 1);
    EXPECT_TRUE(*at == "c");
    at = list.erase(at);
    EXPECT_TRUE(at == list.end());
    at = list.erase(list.begin());
    EXPECT_TRUE(at == list.end());
    EXPECT_THROW(list.at(0), std::out_of_range);
}

TEST(GCStringVector, TakesItsOwnElements)
{
    gcstring_vector list(1, "a text that is too long to be kept inside the object");
    const std::string one = Joined(list);
    for (int i = 0; i < 20; ++i)
        list.push_back(list.at(0));
    list.insert(list.begin(), list.back());
    list.resize(30, list.front());
    std::string all;
    for (int i = 0; i < 30; ++i)
        all += one;
    EXPECT_EQ(Joined(list), all);
    list.assign(2, list.at(7));
    EXPECT_EQ(Joined(list), one + one);
}

TEST(GCStringVector, ReportsLengthsBeyondItsLimit)
{
    gcstring_vector list;
    EXPECT_EQ(list.max_size(), 230584300921369395u);
    for (const size_t tooMany : {list.max_size() + 1, list.max_size(), size_t(-1)}) {
        try {
            list.reserve(tooMany);
            FAIL();
        } catch (const Exception& caught) {
            EXPECT_EQ(caught.GetError(), VEXMORA_ERR_GENICAM_OUT_OF_RANGE);
            EXPECT_STREQ(caught.GetErrorMessage(), "GenICam::OutOfRangeException= vector<T> too long");
            EXPECT_STREQ(caught.GetFunctionName(), "Vexmora::GenICam::gcstring_vector::reserve");
        }
    }
    EXPECT_THROW(gcstring_vector(list.max_size() + 1, "a"), std::length_error); // as every other constructor
    EXPECT_THROW(gcstring::gcwchar(size_t(-1)), std::length_error);
}

TEST(GCStringVector, SortsWithStandardAlgorithms)
{
    gcstring_vector list;
    for (const char* text : {"c", "a", "b"})
        list.push_back(text);
    std::sort(list.begin(), list.end());
    EXPECT_EQ(Joined(list), "a|b|c|");
    const gcstring_vector& constant = list;
    EXPECT_EQ(std::find(constant.begin(), constant.end(), gcstring("b")) - constant.begin(), 1);
}

TEST(NodeVector, HoldsPointers)
{
    INode* const node = reinterpret_cast<INode*>(16);
    node_vector nodes(2);
    EXPECT_EQ(nodes[1], nullptr);
    nodes.push_back(node);
    nodes.resize(4);
    EXPECT_EQ(nodes.at(2), node);
    EXPECT_EQ(nodes.back(), nullptr);
    EXPECT_EQ(nodes.max_size(), 2305843009213693951u);
    EXPECT_THROW(nodes.reserve(nodes.max_size() + 1), std::length_error);

    const node_vector::iterator begin = nodes.begin();
    EXPECT_TRUE((begin += 3) == 3 + begin);
    EXPECT_EQ(nodes.end() - begin, 4);

    value_vector values;
    values.resize(3, reinterpret_cast<IValue*>(8));
    EXPECT_EQ(values[2], values.front());
}

TEST(NumberVector, SharesItsNumbersBetweenCopies)
{
    int64_autovector_t numbers(3);
    int64_autovector_t copy(numbers);
    copy[1] = 7;
    EXPECT_EQ(numbers[1], 7);
    std::thread other([copy] { int64_autovector_t another(copy); });
    numbers = int64_autovector_t(1);
    other.join();
    EXPECT_EQ(numbers.size(), 1u);
    EXPECT_EQ(copy.size(), 3u);
}

TEST(Containers, CanBeMadeWithNew)
{
    delete new gcstring("text");
    delete[] new gcstring[3];
    delete new gcstring_vector(2, "a");
    delete new node_vector(2);
    delete new double_autovector_t(2);
}

TEST(GCConversionUtil, AppendsLists)
{
    gcstring_vector list(1, "ä");
    GCConversionUtil::ConvertToVexoGCStringVector({"x", "y"}, list);
    EXPECT_EQ(Joined(list), "ä|x|y|");
    GenICam_3_0::gcstring_vector other{"0"};
    GCConversionUtil::ConvertToGenICamGCStringVector(list, other);
    EXPECT_EQ(other, (GenICam_3_0::gcstring_vector{"0", "ä", "x", "y"}));
    EXPECT_EQ(GCConversionUtil::ConvertToGenICamGCString(gcstring("ab\0cd", 5)), "ab");
}

} // namespace

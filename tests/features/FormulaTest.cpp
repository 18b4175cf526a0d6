/*
 * Checks formulas from text to number. Compile turns a text into a Formula, asking Find for the
 * names in it, and Evaluate then runs the result against a Values reader that supplies the
 * variables. The number type picks integer or float rules, so the same text may be valid in one
 * mode and wrong in the other. Tests that count reads or ask which variables are needed call
 * Compile themselves, because Evaluate hides its reader.
 */
#include <platform/features/Exceptions.h>
#include <platform/features/Formula.h>

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <map>
#include <string>
#include <vector>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

constexpr int64_t lowest = std::numeric_limits<int64_t>::min();

// The number is the index that Read gets for a variable, so X.Max arrives there as 2 and yields
// 1000. Constants and expressions carry a text instead. LOOP names itself and would expand without
// end if depth weren't limited.
const std::map<std::string, Symbol, std::less<>> symbols = {
    {"X", {Symbol::Kind::Variable, 0, {}}},        {"Y", {Symbol::Kind::Variable, 1, {}}},
    {"X.Max", {Symbol::Kind::Variable, 2, {}}},    {"FOUR", {Symbol::Kind::Constant, 0, "0x4"}},
    {"SUM", {Symbol::Kind::Expression, 0, "X+Y"}}, {"LOOP", {Symbol::Kind::Expression, 0, "1+LOOP"}},
};

std::optional<Symbol> Find(std::string_view name)
{
    // Entry 0 is "1" and entry n adds entry n-1 to itself, so E3 stands for eight ones and E19 for
    // 2^19 = 524288.
    static const std::vector<std::string> doubling = [] { // E19 would have half a million terms
        std::vector<std::string> texts{"1"};
        for (int i = 0; i < 19; ++i)
            texts.push_back("E" + std::to_string(i) + "+E" + std::to_string(i));
        return texts;
    }();
    // This comes before the map, so a name with E must go on with a number up to 19; stoul or at
    // would throw otherwise.
    if (name.starts_with("E"))
        return Symbol{Symbol::Kind::Expression, 0, doubling.at(std::stoul(std::string(name.substr(1))))};
    const auto found = symbols.find(name);
    return found == symbols.end() ? std::nullopt : std::optional(found->second);
}

template <class Number>
struct Values final : VariableReader<Number>
{
    Number Read(int index) override
    {
        ++reads;
        return index == 0 ? x : index == 1 ? y : 1000;
    }
    Number x{}, y{};
    int reads = 0;
};

Formula Compile(std::string_view text, Formula::Numbers numbers = Formula::Numbers::Integer)
{
    // A fresh allowance for each call keeps one formula from using up what the next one may need.
    std::size_t allowance = 1'000'000;
    return {text, Find, numbers, allowance};
}

template <class Number>
Number Evaluate(std::string_view text, Number x = 0, Number y = 0)
{
    constexpr auto numbers = std::is_same_v<Number, double> ? Formula::Numbers::Float : Formula::Numbers::Integer;
    Values<Number> values;
    values.x = x;
    values.y = y;
    const Formula formula = Compile(text, numbers);
    return formula.Evaluate<Number>(values);
}

TEST(Formulas, GiveIntegersByTheRulesOfTheStandard)
{
    struct Case
    {
        const char* text;
        int64_t expected;
    };
    constexpr int64_t x = 7, y = -3;
    // With X = 7 and Y = -3, "0x10 | 3 ^ 1 & 3" takes & first (1), then ^ (2), then | (18). The
    // sign binds before the power, so "-2 ** 2" is 4. SUM counts as a whole: (7 - 3) * 4 is 16,
    // where pasted text would give 7 - 12 = -5. Branches that aren't taken may divide by zero.
    const Case cases[] = {
        {"1 + 2 * 3", 7},
        {"(1 + 2) * 3", 9},
        {"10 - 4 - 3", 3},
        {"2 ** 3 ** 2", 512},
        {"-2 ** 2", 4},
        {"X % 4 + X / 2", 6},
        {"0x10 | 3 ^ 1 & 3", 18},
        {"1 << 4 + 1", 32},
        {"-16 >> 2", -4},
        {"X > Y && Y < 0 || 0", 1},
        {"X = 7", 1},
        {"X <> 7", 0},
        {"X >= 7 = Y <= -3", 1},
        {"(X = 1) ? 10 : (X = 7) ? 20 : 30", 20},
        {"~0", -1},
        {"ABS(Y) + SGN(Y) + NEG(Y)", 5},
        {"SUM * FOUR", 16},
        {"X.Max - 1", 999},
        {"0 && 1 / 0", 0},
        {"1 || 1 / 0", 1},
        {"X ? 5 : 1 / 0", 5},
        {"0xFFFFFFFFFFFFFFFF", -1},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Evaluate<int64_t>(each.text, x, y), each.expected) << each.text;
}

TEST(Formulas, GiveFloatsWithTheFunctionsOfTheStandard)
{
    struct Case
    {
        const char* text;
        double expected;
    };
    // X is 2.5 and Y stays 0. "7.9 & 3" shows that bit operators cut their operands to integers: 7
    // & 3 is 3, while a rounded 8 & 3 would be 0.
    const Case cases[] = {
        {"X / 4", 0.625},
        {"1e3 + 2.5E-1", 1000.25},
        {"ROUND(X * 1.01, 2)", 2.53},
        {"TRUNC(-X) + FLOOR(-X)", -5},
        {"CEIL(X) * SQRT(16)", 12},
        {"LG(1000) + LN(EXP(1))", 4},
        {"SIN(PI / 2)", 1},
        {"X > 2 ? X : 0", 2.5},
        {"7.9 & 3", 3},
        {"2 ** -1", 0.5},
        {"SUM", 2.5},
        {"5.5 % 2", 1.5},
    };
    for (const Case& each : cases)
        EXPECT_NEAR(Evaluate<double>(each.text, 2.5), each.expected, 1e-12) << each.text;
}

TEST(Formulas, SurviveNumbersThatNoMachineCanDivideOrShift)
{
    // The true quotient 2^63 doesn't fit into 64 bits, so the result wraps around to the lowest
    // number; plain C++ division would be undefined here.
    EXPECT_EQ(Evaluate<int64_t>("X / Y", lowest, -1), lowest);
    EXPECT_EQ(Evaluate<int64_t>("X % Y", lowest, -1), 0);
    EXPECT_EQ(Evaluate<int64_t>("ABS(X) - 1", lowest), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(Evaluate<int64_t>("X << Y", 1, 64), 0);
    EXPECT_EQ(Evaluate<int64_t>("X >> Y", -5, -1), -1);
    // Ten to a power of 64 or more contains the factor 2^64, so its low 64 bits are zero.
    // Multiplying once per unit of the exponent would not end in reasonable time.
    EXPECT_EQ(Evaluate<int64_t>("X ** Y", 10, 4'000'000'000'000), 0);
    EXPECT_THROW(Evaluate<int64_t>("X / Y", 1), DivisionByZero);
    EXPECT_THROW(Evaluate<int64_t>("X % Y", 1), DivisionByZero);
    EXPECT_THROW(Evaluate<int64_t>("X ** -1", 0), DivisionByZero);
    for (const char* formula : {"1 / X", "X / X", "1 % X", "X ** -0.5"})
        EXPECT_THROW(Evaluate<double>(formula), DivisionByZero) << formula;
    // The power overflows to infinity, and the operator | needs an integer, so the operand is held
    // at the highest one.
    EXPECT_EQ(Evaluate<double>("(X ** 1000) | 0", 1e10), double(std::numeric_limits<int64_t>::max()));
}

TEST(Formulas, ReadAVariableOnceAndOnlyWhenItMatters)
{
    Values<int64_t> values;
    Compile("Y ? X : 5").Evaluate<int64_t>(values);
    EXPECT_EQ(values.reads, 1);
    // The count goes on from the 1 above: X appears three times but adds a single read.
    Compile("X * X + X").Evaluate<int64_t>(values);
    EXPECT_EQ(values.reads, 2);
    // X isn't listed although both branches begin by reading it; the condition Y alone counts as
    // needed from the start.
    EXPECT_EQ(Compile("Y ? X : (X || X.Max) + 1").NeededVariables(), std::vector<int>{1});
    EXPECT_EQ(Compile("(Y && X) + X.Max").NeededVariables(), (std::vector<int>{1, 2}));
}

TEST(Formulas, TellWhereTheyAreWrong)
{
    struct Case
    {
        std::string text;
        const char* message;
    };
    const Case cases[] = {
        {"", "Formula is wrong at offset 0: missing value"},
        {"1 + ", "Formula is wrong at offset 4: missing value"},
        {"X Y", "Formula is wrong at offset 2: unexpected text"},
        {"(1 + 2", "Formula is wrong at offset 6: missing sign )"},
        {"X ? 1", "Formula is wrong at offset 5: missing sign :"},
        {"1 + Unknown", "Formula is wrong at offset 4: unknown name Unknown"},
        {"SIN(1)", "Formula is wrong at offset 3: unknown function SIN"},
        {"1.5", "Formula is wrong at offset 0: not a number"},
        {std::string(100'000, '('), "Formula is wrong at offset 1000: too deeply nested"},
        {std::string(100'000, '-') + "1", "Formula is wrong at offset 1000: too deeply nested"},
        {"LOOP", "Formula is wrong at offset 0: too deeply nested"},
        {"E19", "Formula is wrong at offset 5: too long"},
    };
    for (const Case& each : cases)
        try {
            Compile(each.text);
            ADD_FAILURE() << each.text.substr(0, 20);
        } catch (const InvalidArgumentException& wrong) {
            EXPECT_STREQ(wrong.what(), each.message);
        }
    std::string cases200 = "0"; // a look-up table as real descriptions have them
    // Each round wraps the text so far as the last branch, so the test for 199 stands outermost
    // and X = 13 passes 187 comparisons. The 200 levels must stay below the depth at which nesting
    // is refused.
    for (int i = 0; i < 200; ++i)
        cases200 = "(X = " + std::to_string(i) + ") ? " + std::to_string(i * i) + " : (" + cases200 + ")";
    EXPECT_EQ(Evaluate<int64_t>(cases200, 13), 169);
}

} // namespace

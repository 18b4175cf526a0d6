// What nodes answer and accept, for small descriptions in the manner of real cameras.

#include <tests/features/Fixture.h>

#include <platform/features/SelectorSet.h>

#include <gtest/gtest.h>

#include <cfloat>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// Put before the elements of every tree: the constants 1 and 0 for conditions and variables, and
// two registers, an integer at address 0 and a float at address 4.
const std::string parts = R"(<Port Name='Device'/>
    <Integer Name='Yes'><Value>1</Value></Integer><Integer Name='No'><Value>0</Value></Integer>)" +
                          RegisterAt(0, "Raw") + RegisterAt(4, "Single", "", "FloatReg");
// Both refer to the node "No" from the common parts, whose value 0 makes the condition false.
const std::string unavailable = "<pIsAvailable>No</pIsAvailable>", unimplemented = "<pIsImplemented>No</pIsImplemented>";

// What is passed as more goes inside the element, after its value.
std::string Entry(const std::string& name, int value, const std::string& more = "")
{
    return "<EnumEntry Name='" + name + "'><Value>" + std::to_string(value) + "</Value>" + more + "</EnumEntry>";
}

struct Answers : testing::Test
{
    /// Makes a tree anew and gives its node "A".
    template <class Interface>
    Interface& Load(const std::string& elements)
    {
        // Destroys the tree before, so references from an earlier Load end here. The device keeps
        // its memory from one tree to the next.
        tree.emplace(parts + elements, &device);
        return *CPointer<Interface>((*tree)["A"]);
    }

    MemoryDevice device;
    // Declared after the device it points to, so destroyed first.
    std::optional<Tree> tree;
};

TEST_F(Answers, AnEnumerationIsAsAvailableAsItsEntries)
{
    // One available entry is enough for RW. With none, a single implemented entry makes it NA; if
    // no entry is implemented, or there is none at all, it is NI.
    const std::pair<std::string, _EAccessMode> cases[] = {
        {Entry("X", 0, unavailable) + Entry("Y", 1, "<pIsAvailable>Yes</pIsAvailable>"), RW},
        {Entry("X", 0, unavailable) + Entry("Y", 1, unimplemented), NA},
        {Entry("X", 0, unimplemented) + Entry("Y", 1, unimplemented), NI},
        {"", NI},
        {Entry("X", 0, "<pIsAvailable>IsZero</pIsAvailable>"), RW}, // the condition reads the enumeration
    };
    for (const auto& [entries, mode] : cases) {
        // IsZero reads A, while the access mode of A asks IsZero. The circle has to end, and with
        // the register at 0 the condition holds.
        auto& enumeration = Load<IEnumeration>("<Enumeration Name='A'>" + entries + R"(<pValue>Raw</pValue></Enumeration>
            <IntSwissKnife Name='IsZero'><pVariable Name='A'>A</pVariable><Formula>A = 0</Formula></IntSwissKnife>)");
        EXPECT_EQ(enumeration.GetAccessMode(), mode) << entries;
    }
}

TEST_F(Answers, OfTwoEntriesWithOneValueTheAvailableOneCounts)
{
    // Both kinds of unusable entry, before and after the right one, so that neither the first nor
    // the last match by position would do.
    for (const std::string& other : {unavailable, unimplemented})
        for (const std::string& entries : {Entry("Other", 5, other) + Entry("Zero", 0) + Entry("Right", 5),
                                           Entry("Zero", 0) + Entry("Right", 5) + Entry("Other", 5, other)}) {
            SCOPED_TRACE(entries);
            auto& enumeration = Load<IEnumeration>("<Enumeration Name='A'>" + entries + "<Value>0</Value></Enumeration>");
            // Starts from "Zero", so that the new name shows the change.
            enumeration.SetIntValue(5);
            EXPECT_EQ(enumeration.ToString(), "Right");
            EXPECT_EQ(enumeration.GetCurrentEntry()->GetSymbolic(), "Right");
        }
}

TEST_F(Answers, StepsCountFromTheDescribedMinimum)
{
    // The result must be the same whether the limit is put on the node itself or on the one that
    // holds the value.
    for (const char* imposedOn : {"A", "Behind"}) {
        SCOPED_TRACE(imposedOn);
        auto& width = Load<IInteger>(R"(<Integer Name='A'><pValue>Behind</pValue><pSelected>Yes</pSelected></Integer>
            <Integer Name='Behind'><Value>24</Value><Min>8</Min><Max>648</Max><Inc>16</Inc></Integer>
            <Float Name='AsFloat'><pValue>A</pValue></Float>)");
        CPointer<IInteger>((*tree)[imposedOn])->ImposeMin(108);
        EXPECT_EQ(width.GetMin(), 108);
        // 648 is 8 + 40 * 16. Counted from the imposed 108 it would be no step, since 540 / 16 is
        // 33.75.
        EXPECT_NO_THROW(width.SetValue(648));
        // Each fails for its own reason: 104 is a step but below 108, 108 is the limit but no
        // step, and 640 lies between two steps.
        for (const int64_t value : {104, 108, 640})
            EXPECT_THROW(width.SetValue(value), OutOfRangeException) << value;
        // Writing through a float rounds to a step. 104 is nearer to 109 but below the limit, so
        // the value becomes 120, or 8 + 7 * 16.
        CPointer<IFloat>((*tree)["AsFloat"])->SetValue(109);
        EXPECT_EQ(width.GetValue(), 120) << "the nearest step inside the limits";
        width.SetValue(648);
        // "A" selects "Yes", so the set steps through the values of "A". The first must be a valid
        // step as well: 120, not 108.
        EXPECT_TRUE(CSelectorSet((*tree)["Yes"]).SetFirst());
        EXPECT_EQ(width.GetValue(), 120);
    }
    auto& time = Load<IFloat>("<Float Name='A'><Value>1</Value><Min>0.5</Min><Inc>0.25</Inc></Float>");
    // The steps stay 0.5, 0.75, 1 and so on. Counted from 0.6, 0.85 would be allowed and 0.75
    // refused.
    time.ImposeMin(0.6);
    EXPECT_NO_THROW(time.SetValue(0.75));
    EXPECT_THROW(time.SetValue(0.85), OutOfRangeException);
}

TEST_F(Answers, FormulasKnowLowerCaseAndFractions)
{
    // Names are the variables and constants that the formula may use; they stand before it in the
    // node.
    const auto load = [&](const std::string& formula, const std::string& names = "") -> IFloat& {
        return Load<IFloat>("<SwissKnife Name='A'>" + names + "<Formula>" + formula + "</Formula></SwissKnife>");
    };
    // The fraction keeps its sign: -2.75 gives -0.75, not 0.25. The second argument of round is
    // the number of decimals.
    const std::pair<const char*, double> cases[] = {{"sqrt(16)", 4},      {"ln(e)", 1},           {"cos(pi)", -1},
                                                    {"FRAC(2.75)", 0.75}, {"frac(-2.75)", -0.75}, {"round(1.26, 1)", 1.3}};
    for (const auto& [formula, value] : cases)
        EXPECT_DOUBLE_EQ(load(formula).GetValue(), value) << formula;
    // A node's own names win over the built-in constant and function: e is 1 here and ln is 2.
    EXPECT_EQ(load("e + ln", "<pVariable Name='e'>Yes</pVariable><Constant Name='ln'>2</Constant>").GetValue(), 3);
    // X is 0, and the division is reported instead of giving infinity.
    EXPECT_THROW(load("1.5 / X", "<pVariable Name='X'>No</pVariable>").GetValue(), RuntimeException);
    // In integers a fraction is 0, so 3 + 0 remains.
    EXPECT_EQ(Load<IInteger>("<IntSwissKnife Name='A'><Formula>abs(-3) + FRAC(7)</Formula></IntSwissKnife>").GetValue(), 3);
}

TEST_F(Answers, AnIntegerOverAnEnumerationStandsForItsNumericValues)
{
    // Each entry has two numbers: the value kept in the register (0, 1, 2) and the numeric value
    // it stands for (1, 2, 4).
    const std::string binning = "<Enumeration Name='Binning'>" + Entry("X1", 0, "<NumericValue>1</NumericValue>") +
                                Entry("X2", 1, "<NumericValue>2</NumericValue>") +
                                Entry("X4", 2, "<NumericValue>4</NumericValue>") + "<pValue>Raw</pValue></Enumeration>";
    // The second form goes through a converter that changes nothing, which must not hide the
    // numeric values.
    for (const char* integer : {"<Integer Name='A'><pValue>Binning</pValue></Integer>",
                                "<IntConverter Name='A'><FormulaTo>FROM</FormulaTo><FormulaFrom>TO</FormulaFrom>"
                                "<pValue>Binning</pValue></IntConverter>"}) {
        SCOPED_TRACE(integer);
        // Selects X2. The round before leaves 2 in the register, so it is set again for each.
        device.Set(0, 1);
        auto& factor = Load<IInteger>(binning + integer + RegisterAt(16, "Indexed", "<pIndex>Binning</pIndex>"));
        EXPECT_EQ(factor.GetValue(), 2);
        EXPECT_EQ(factor.GetMin(), 1);
        EXPECT_EQ(factor.GetMax(), 4);
        factor.SetValue(4);
        // 4 is the numeric value of X4, and what is written is that entry's value, 2.
        EXPECT_EQ(device.Get<int32_t>(0), 2);
        // 16 + 2 * 4 bytes; with the numeric value as index it would be 32.
        EXPECT_EQ(CPointer<IRegister>((*tree)["Indexed"])->GetAddress(), 24) << "an index is the entry's value";
    }
}

TEST_F(Answers, ValidValuesPassThroughConverters)
{
    // 2 is missing from the list on purpose: it lies within the limits and still isn't valid.
    const std::string listed = "<Integer Name='Listed'><pValue>Raw</pValue><ValidValueSet>0;1;3;4</ValidValueSet></Integer>";
    auto& doubled = Load<IInteger>(listed + R"(<Integer Name='A'><pValue>Doubled</pValue></Integer>
        <IntConverter Name='Doubled'><FormulaTo>FROM / 2</FormulaTo><FormulaFrom>TO * 2</FormulaFrom><pValue>Listed</pValue></IntConverter>)");
    EXPECT_EQ(doubled.GetIncMode(), _EIncMode::List);
    EXPECT_EQ(doubled.GetListOfValidValues(), (int64_autovector_t{0, 2, 6, 8}));
    // 4 / 2 is 2, which the list behind lacks.
    EXPECT_THROW(doubled.SetValue(4), OutOfRangeException);

    auto& rate = Load<IFloat>(listed + R"(<Converter Name='A'><FormulaTo>1 / FROM</FormulaTo><FormulaFrom>1 / TO</FormulaFrom>
        <pValue>Listed</pValue></Converter>)");
    // 4, 3 and 1 become 0.25, 1/3 and 1 in rising order. 0 has no reciprocal and is left out.
    EXPECT_EQ(rate.GetListOfValidValues(), (double_autovector_t{0.25, 1. / 3, 1}));
    rate.SetValue(1. / 3);
    EXPECT_EQ(device.Get<int32_t>(0), 3);
    // 1 / 0.5 is 2, again not listed.
    EXPECT_THROW(rate.SetValue(0.5), OutOfRangeException);
}

TEST_F(Answers, ARegisterOfFourBytesHasTheLimitsOfAFloat)
{
    auto& plain = Load<IFloat>("<Float Name='A'><pValue>Single</pValue><Inc>0.5</Inc></Float>");
    EXPECT_EQ(plain.GetMin(), -FLT_MAX);
    EXPECT_EQ(plain.GetMax(), FLT_MAX);
    // No minimum is described, so the steps don't start at -FLT_MAX, the limit that comes from the
    // type.
    EXPECT_THROW(plain.SetValue(0.7), OutOfRangeException) << "steps count from 0";
    auto& reciprocal = Load<IFloat>("<Converter Name='A'><FormulaTo>1 / FROM</FormulaTo><FormulaFrom>1 / "
                                    "TO</FormulaFrom><pValue>Single</pValue></Converter>");
    // Converted as limits, -FLT_MAX and FLT_MAX would become about -3e-39 and 3e-39, and 30 would
    // be refused.
    EXPECT_NO_THROW(reciprocal.SetValue(30)) << "the ends of a type are no limits to convert";
}

TEST_F(Answers, AFloatTakesBackWhatItShows)
{
    const std::string twoDigits = "<DisplayNotation>Fixed</DisplayNotation><DisplayPrecision>2</DisplayPrecision>";
    // Two decimals are used only where the text can be set again. 12.996 may read "13.00", but
    // 23.996 would become "24.00", above its maximum. Likewise 0.0004 would fall to "0.00", below
    // the minimum, and 0.375 would turn into "0.38", off the step of 0.125. These show more
    // digits.
    const struct
    {
        std::string elements;
        // In four bytes 0.1 becomes slightly more than the maximum 0.1, and 0.7 slightly less than
        // the minimum 0.7. In "Tenths" 3 * 0.1 gives slightly more than 0.3. Such rounding must
        // not make a value that was accepted invalid.
        double value;
        const char* text;
    } cases[] = {
        {"<Value>0</Value><Max>23.996</Max>" + twoDigits, 23.996, "23.996"},
        {"<Value>0</Value><Max>23.996</Max>" + twoDigits, 12.996, "13.00"},
        {"<Value>1</Value><Min>0.0004</Min>" + twoDigits, 0.0004, "0.0004"},
        {"<Value>0</Value><Inc>0.125</Inc>" + twoDigits, 0.375, "0.375"},
        {"<pValue>Single</pValue><Max>23.996</Max>" + twoDigits, 23.996, "23.996"},
        {"<pValue>Single</pValue><Max>0.1</Max>", 0.1, "0.10000000149011612"},
        {"<pValue>Single</pValue><Min>0.7</Min>", 0.7, "0.699999988079071"},
        {"<pValue>Single</pValue><Min>0</Min><Inc>0.1</Inc>", 1000.1, "1000.0999755859375"},
        {"<pValue>Tenths</pValue><Max>0.3</Max>", 0.3, "0.30000000000000004"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.elements);
        auto& number = Load<IFloat>("<Float Name='A'>" + each.elements + R"(</Float><Converter Name='Tenths'>
            <FormulaTo>FROM * 10</FormulaTo><FormulaFrom>TO * 0.1</FormulaFrom><pValue>Raw</pValue></Converter>)");
        number.SetValue(each.value);
        EXPECT_EQ(number.ToString(), each.text);
        // Reads with verification, then sets the same number: neither may fail at a limit.
        EXPECT_NO_THROW(number.SetValue(number.GetValue(true)));
        EXPECT_NO_THROW(number.FromString(number.ToString()));
    }
    // The allowance covers the rounding of the limit to four bytes, no more: 0.1000001 is another
    // float than 0.1.
    EXPECT_THROW(Load<IFloat>("<Float Name='A'><pValue>Single</pValue><Max>0.1</Max></Float>").SetValue(0.1000001),
                 OutOfRangeException);
}

TEST_F(Answers, NumbersBeyond63BitsAreNotTakenForNegativeOnes)
{
    // -1 lies within these limits, so a number wrongly wrapped to -1 would go unnoticed by the
    // range check.
    const std::string small = "<Value>0</Value><Min>-10</Min><Max>10</Max>";
    const struct
    {
        std::string elements;
        const char* text;
        bool isTaken;
    } cases[] = {
        {small, "18446744073709551615", false},
        {small, "0xFFFFFFFFFFFFFFFF", false},
        {small, "-99999999999999999999", false},
        {"<Value>0</Value>", "18446744073709551615", false},
        {"<Value>0</Value>", "0xFFFFFFFFFFFFFFFF", true},                                   // a mask
        {small + "<Representation>HexNumber</Representation>", "0xffffffffffffffff", true}, // as ToString writes -1
        {"<Value>0</Value><Min>0</Min>", "18446744073709551615", true},                     // 64 bits without a sign
    };
    for (const auto& each : cases)
        for (const bool verify : {true, false}) {
            SCOPED_TRACE(each.elements + each.text);
            auto& integer = Load<IInteger>("<Integer Name='A'>" + each.elements + "</Integer>");
            if (each.isTaken)
                integer.FromString(each.text, verify);
            else
                EXPECT_THROW(integer.FromString(each.text, verify), OutOfRangeException);
            // All 64 bits set read as -1 in a signed integer; a refused text leaves the 0 of the
            // description.
            EXPECT_EQ(integer.GetValue(), each.isTaken ? -1 : 0);
        }
    // A maximum beyond the signed range is cut to its end, not read as -1, which would lie below
    // the value.
    EXPECT_EQ(Load<IInteger>("<Integer Name='A'><Value>0</Value><Max>0xFFFFFFFFFFFFFFFF</Max></Integer>").GetMax(), INT64_MAX);
    // Hexadecimal notation lets the text stand for -1, but the limits 0 and 255 still refuse it.
    auto& byte = Load<IInteger>("<Integer Name='A'><Value>0</Value><Min>0</Min><Max>255</Max>"
                                "<Representation>HexNumber</Representation></Integer>");
    EXPECT_THROW(byte.FromString("0xffffffffffffffff"), OutOfRangeException);
}

} // namespace

/*
 * Checks that the values of each enumeration and their texts convert into one another. One
 * template does the work: it walks through consecutive values, then tries the values just outside
 * the range, texts that must be refused, and null pointers. The test below supplies the texts in
 * the order of their values, the first value and the text for undefined ones.
 */
#include <tests/GenApi/Fixture.h>

namespace {

/// Converts every value to its text and back.
template <class Enum>
void ExpectTexts(const std::vector<std::string>& texts, int first, const char* fallback)
{
    using Converter = EnumClass<Enum>;
    for (size_t i = 0; i < texts.size(); ++i) {
        const auto value = static_cast<Enum>(first + int(i));
        EXPECT_STREQ(Converter::ToString(value), texts[i].c_str());
        // Starting from a value outside the enumeration proves that the conversion has written its
        // result.
        auto back = static_cast<Enum>(-1);
        EXPECT_TRUE(Converter::FromString(texts[i].c_str(), &back));
        EXPECT_EQ(back, value);
    }
    // One value before the first and one after the last must give the fallback: for two texts that
    // start at 1, these are 0 and 3.
    EXPECT_STREQ(Converter::ToString(static_cast<Enum>(first - 1)), fallback);
    EXPECT_STREQ(Converter::ToString(static_cast<Enum>(first + int(texts.size()))), fallback);
    auto kept = static_cast<Enum>(1);
    // Neither a number nor the fallback is a text that can be read back, and a refusal leaves the
    // target as it was.
    for (const char* bad : {"", "1", fallback})
        EXPECT_FALSE(Converter::FromString(bad, &kept));
    EXPECT_EQ(kept, static_cast<Enum>(1));
    EXPECT_FALSE(Converter::FromString(texts[0].c_str(), nullptr));
    gcstring text = "kept";
    ExpectFailure(VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "GenICam::InvalidArgumentException= NULL argument pValue",
                  [&] { Converter::ToString(text, nullptr); });
    EXPECT_STREQ(text, "kept");
}

} // namespace

TEST(Enumerations, ConvertToTextsAndBack)
{
    ExpectTexts<_EAccessMode>({"NI", "NA", "WO", "RO", "RW"}, 0, "_UndefinedAccessMode");
    ExpectTexts<_EVisibility>({"Beginner", "Expert", "Guru", "Invisible"}, 0, "_UndefinedVisibility");
    ExpectTexts<_ECachingMode>({"NoCache", "WriteThrough", "WriteAround"}, 0, "_UndefinedCachingMode");
    ExpectTexts<_ENameSpace>({"Custom", "Standard"}, 0, "_UndefinedNameSpace");
    ExpectTexts<_EYesNo>({"No", "Yes"}, 0, "_UndefinedYesNo");
    ExpectTexts<_ERepresentation>({"Linear", "Logarithmic", "Boolean", "PureNumber", "HexNumber", "IPV4Address", "MACAddress"}, 0,
                                  "_UndefinedRepresentation");
    ExpectTexts<_EDisplayNotation>({"Automatic", "Fixed", "Scientific"}, 0, "_UndefinedEDisplayNotation");
    ExpectTexts<_EEndianess>({"BigEndian", "LittleEndian"}, 0, "_UndefinedEndian");
    ExpectTexts<_ESign>({"Signed", "Unsigned"}, 0, "_UndefinedSign");
    ExpectTexts<_ESlope>({"Increasing", "Decreasing", "Varying", "Automatic"}, 0, "_UndefinedESlope");
    ExpectTexts<_EInputDirection>({"From", "To", "None"}, 0, "_UndefinedEInputDirection");
    ExpectTexts<_EStandardNameSpace>({"None", "GEV", "IIDC", "CL", "USB"}, 0, "_UndefinedStandardNameSpace");
    // The only enumeration here that starts at 1, so 0 counts as undefined.
    ExpectTexts<_EGenApiSchemaVersion>({"v1_0", "v1_1"}, 1, "_Undefined");
}

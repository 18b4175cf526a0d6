/*
 * Compares the composed error messages with their exact texts, first untranslated and then through
 * a catalogue in the global locale. The catalogue puts brackets around each piece it is asked for,
 * which shows where a message is split for translation and what is inserted as it is.
 */
#include <core/ErrorMessages.h>

#include <boost/locale/message.hpp>
#include <gtest/gtest.h>

#include <locale>

using namespace Vexmora;

namespace {

TEST(ErrorMessages, JoinTheirPieces)
{
    // The pieces are joined without added spaces, so "operator ==" runs straight into "Invalid",
    // and a caller who wants a gap must pass it. The same bits print as -1 or 4294967295 according
    // to the argument's type. PixelFormatMismatch takes the destination first, although its text
    // names the source first.
    const struct
    {
        std::string text;
        const char* expected;
    } cases[] = {
        {ErrorMessages::InvalidEnum("EVENT", 5, 0, 1), "Invalid enum EVENT = 5 Expected range from 0 to 1."},
        {ErrorMessages::InvalidParameterExpected("operator ==", "size", -1, 4),
         "operator ==Invalid parameter size = -1 Expected value = 4."},
        {ErrorMessages::InvalidParameterExpected("", "size", 4294967295u, 4u),
         "Invalid parameter size = 4294967295 Expected value = 4."},
        {ErrorMessages::InvalidParameterValue("", "x", 3), "Invalid parameter x = 3."},
        {ErrorMessages::InvalidParameterName("Save", "option"), "Save Invalid parameter option."},
        {ErrorMessages::ImageSizeMismatch("a.", 1, 2, 3, 4), "a. Current image W x H = 1 x 2. Expected image W x H = 3 x 4."},
        {ErrorMessages::PixelFormatMismatch("Mono8", "RGB8"),
         "The source and destination pixel format do not match. Source: RGB8, Destination: Mono8."},
        {ErrorMessages::PixelFormatMinMaxUnknown(PixelFormat_RGBa10),
         "Cannot determine the min/max of pixel format: UNKNOWN_PIXELFORMAT_0."},
        {ErrorMessages::ImagePixelFormatIncorrect("source", "Mono8"),
         "The image pixel format for the source image is incorrect. Expected pixel format: Mono8"},
        {ErrorMessages::FreeImageSaveFailed(PixelFormat_Mono8, IMAGE_FILE_FORMAT_PNG, "/größe.png"),
         "Failed calling FreeImage to save image with pixel format Mono8 to output image format PNG at /größe.png."},
        {ErrorMessages::IppCallFailedWithStatus("convert to mono 8", "bad"),
         "Failed on IPP call to convert to mono 8status: bad."},
        {ErrorMessages::CCMSettingsNotSupported("s", "t", "c", "p", "a"),
         "The following combination of CCMSettings  Sensor: s Type: t ColorTemperature: c ColorSpace: p Application: a is "
         "currently not "
         "supported."},
        {ErrorMessages::ScalingFactorOutOfRange(false),
         "The provided scaling factor would result in image dimensions too small to store "
         "in an image. Please select a different scaling factor."},
        {ErrorMessages::InterfaceUpdateFailed("eth0", "gone"), "Could not update interface with ID: eth0. Error: gone."},
        {ErrorMessages::ImageFileFormatName(IMAGE_FILE_FORMAT_RAW), "RAW"},
        {ErrorMessages::ImageFileFormatName(IMAGE_FILE_FORMAT_JPEG_PAYLOAD), "UNKNOWN FILE FORMAT"},
        {ErrorMessages::ImageFileFormatName(IMAGE_FILE_FORMAT_FROM_EXTENSION), "UNKNOWN FILE FORMAT"},
        {ErrorMessages::ImagePayloadTypeName(VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC), "VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC"},
        {ErrorMessages::ImagePayloadTypeName(ImagePayloadType(12)), "UNKNOWN IMAGE PAYLOAD TYPE"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

using Catalogue = boost::locale::message_format<char>;

/// The type in which a catalogue counts: int, in newer versions of Boost long long.
template <class Count>
Count CountOf(const char* (Catalogue::*)(int, const char*, const char*, Count) const);

/// A catalogue that shows which pieces were looked up.
struct Brackets : Catalogue
{
    const char* get(int, const char*, const char* piece) const override
    {
        // The member keeps the characters alive after the return. The next lookup overwrites them,
        // so a piece must be copied before another is looked up.
        return (m_last = "[" + std::string(piece) + "]").c_str();
    }
    // Only the plural overload matches the parameter of CountOf, which therefore yields the right
    // count type for this override. It is used inside decltype only and needs no body. A null
    // result means that there is no translation.
    const char* get(int, const char*, const char*, decltype(CountOf(&Catalogue::get))) const override { return nullptr; }
    int domain(const std::string&) const override { return 0; }
    const char* convert(const char* text, std::string&) const override { return text; }
    mutable std::string m_last;
};

TEST(ErrorMessages, AreTranslatedByTheGlobalLocale)
{
    // The new locale owns the facet and deletes it with its last copy. Brackets inherits the id of
    // Catalogue and so takes that facet's place.
    const std::locale before = std::locale::global(std::locale(std::locale(), new Brackets));
    const std::string enumText = ErrorMessages::InvalidEnum("E", 5, 0, 1);
    const std::string expectedText = ErrorMessages::InvalidParameterExpected("c", "n", 1, 2);
    const std::string fixedText = ErrorMessages::NullPointerDereferenced();
    // All three texts are composed by now, and later tests need the untranslated ones again.
    std::locale::global(before);
    // Names, numbers and the final full stop stay outside the brackets, whereas a message without
    // insertions is looked up whole.
    EXPECT_EQ(enumText, "[Invalid enum ]E = 5[ Expected range from ]0[ to ]1.");
    EXPECT_EQ(expectedText, "c[Invalid parameter ]n[ = ]1[ Expected value = ]2.");
    EXPECT_EQ(fixedText, "[NULL pointer dereferenced.]");
}

} // namespace

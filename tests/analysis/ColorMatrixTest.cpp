/*
 * Tests colour correction by 3x3 and 9x3 matrices, chosen by numbered settings or given as an
 * enciphered code. BuiltIn and WithCode make the settings, Custom enciphers a list first, and
 * Corrected sends one RGB8 pixel through CreateColorCorrected and returns its samples. Refusals
 * are compared as the text from GetFailure, which opens with the error number. The thread count
 * set through ImageUtility outlives a test, so the test that changes it puts it back.
 */
#include <analysis/CCMCode.h>
#include <analysis/CCMPhrases.h>
#include <tests/analysis/Samples.h>
#include <tests/support/CameraTest.h>
#include <tests/support/Processors.h>

#include <thread>

namespace {

using CCM = ImageUtilityCCM;

/// Settings by their numbers, without the sRGB curve.
CCMSettings BuiltIn(int application, int type, int sensor, int temperature)
{
    return {static_cast<CCMApplication>(application),      static_cast<CCMType>(type),  static_cast<CCMSensor>(sensor),
            static_cast<CCMColorTemperature>(temperature), VEXMORA_CCM_COLOR_SPACE_OFF, ""};
}

CCMSettings WithCode(const std::string& code, int temperature = VEXMORA_CCM_COLOR_TEMP_GENERAL)
{
    CCMSettings settings = BuiltIn(0, 7, 99, temperature); // with a code, type and sensor don't count
    settings.CustomCCMCode = code;
    return settings;
}

// EncryptColorCorrectionMatrix throws on an unfit list, so tests that need a code for such a list
// call CcmEncryptToHex instead.
CCMSettings Custom(const std::string& matrix) { return WithCode(CCM::EncryptColorCorrectionMatrix(matrix)); }

Bytes Corrected(const Bytes& pixel, const CCMSettings& settings)
{
    return SamplesOf(CCM::CreateColorCorrected(ImageOf(1, 1, PixelFormat_RGB8, pixel), settings));
}

// Each row makes one output channel: red takes green, green takes blue and blue takes red, so 10,
// 20, 30 becomes 20, 30, 10.
const char* const rotation = "0,1,0, 0,0,1, 1,0,0";
// Three rows of nine factors; the single 1 in each row picks the square of red, green or blue in
// turn.
const char* const squares = "0,0,0,0,0,0,1,0,0, 0,0,0,0,0,0,0,1,0, 0,0,0,0,0,0,0,0,1";

TEST(ColorMatrix, SettingsHaveNames)
{
    EXPECT_EQ(CCM::ApplicationToString(VEXMORA_CCM_APPLICATION_MICROSCOPY), "CCM_APPLICATION_MICROSCOPY");
    EXPECT_EQ(CCM::TypeToString(VEXMORA_CCM_TYPE_ADVANCED), "CCM_TYPE_ADVANCED");
    EXPECT_EQ(CCM::ColorSpaceToString(VEXMORA_CCM_COLOR_SPACE_SRGB), "CCM_COLOR_SPACE_SRGB");
    EXPECT_EQ(CCM::ColorTemperatureToString(VEXMORA_CCM_COLOR_TEMP_GENERAL), "CCM_COLOR_TEMP_GENERAL");
    EXPECT_EQ(CCM::ColorTemperatureToString(static_cast<CCMColorTemperature>(-1)), "");
    EXPECT_EQ(CCM::SensorToString(VEXMORA_CCM_SENSOR_IMX430), "CCM_SENSOR_IMX430");
    EXPECT_EQ(CCM::SensorToString(VEXMORA_CCM_SENSOR_UNNAMED), "");
}

TEST(ColorMatrix, SettingsChooseTheirMatrix)
{
    const std::pair<CCMSettings, Bytes> cases[] = {
        {BuiltIn(0, 0, 2, 1), {64, 48, 34}},  {BuiltIn(5, 0, 27, 13), {72, 49, 32}}, // whatever isn't microscopy is generic
        {BuiltIn(1, 0, 19, 0), {65, 46, 42}}, {BuiltIn(1, 0, 20, 0), {67, 46, 28}},  {BuiltIn(0, 1, 2, 13), {65, 47, 33}},
        {BuiltIn(0, 1, 7, 1), {64, 44, 22}},  {BuiltIn(0, 1, 4, 12), {69, 50, 37}}, // a stand-in
    };
    for (const auto& [settings, expected] : cases)
        EXPECT_EQ(Corrected({60, 50, 40}, settings), expected) << settings.Type << " " << settings.Sensor;
    EXPECT_EQ(Corrected({60, 50, 40}, CCMSettings()), (Bytes{138, 122, 106}));
}

TEST(ColorMatrix, EveryBuiltInMatrixKeepsGreyNearlyGrey)
{
    // Where settings have no matrix, Corrected throws, GetFailure catches and the count stays. Of
    // 4 * 30 * 16 = 1920 combinations 231 must get through, so a matrix that is lost or wrongly
    // accepted shows up here.
    int found = 0;
    // kind / 2 is the application and kind % 2 the type, so kind 3 means application 1 with type
    // 1.
    for (int kind = 0; kind < 4; ++kind)
        for (int sensor = -1; sensor <= 28; ++sensor)
            for (int temperature = -1; temperature <= 14; ++temperature)
                GetFailure([&] {
                    for (uint8_t sample : Corrected({50, 50, 50}, BuiltIn(kind / 2, kind % 2, sensor, temperature)))
                        EXPECT_NEAR(sample, 55, 10) << kind << " " << sensor << " " << temperature;
                    ++found;
                });
    EXPECT_EQ(found, 2 * 7 + 6 * 7 + 20 * 7 + 7 * 5);
}

TEST(ColorMatrix, CorrectsIntoAnotherDepthAndOrder)
{
    ImagePtr destination = CountingImage(1, 1, PixelFormat_RGB16);
    // The samples are blue 255, green 0 and red 255. The rotation acts on colours, not on
    // positions in memory: red gets green's 0, the others get 255, which is 65535 in 16 bits.
    CCM::CreateColorCorrected(ImageOf<uint8_t>(1, 1, PixelFormat_BGR8, {255, 0, 255}), destination, Custom(rotation));
    EXPECT_EQ(SamplesOf<uint16_t>(destination), (std::vector<uint16_t>{0, 65535, 65535}));
}

TEST(ColorMatrix, MakesTheFourthChannelOpaqueAlsoInPlace)
{
    // The samples count from 0 to 7. The fourth ones, 3 and 7, must give way to 255, while the x
    // offset of 12 must carry over.
    ImagePtr image = CountingImage(2, 1, PixelFormat_RGBa8, 12);
    const ImagePtr corrected = CCM::CreateColorCorrected(image, Custom(rotation));
    EXPECT_EQ(corrected->GetXOffset(), 12U);
    EXPECT_EQ(SamplesOf(corrected), (Bytes{1, 2, 0, 255, 5, 6, 4, 255}));
    // In place, a pixel has to be read whole before it is written: otherwise blue would take the
    // new red, 1, instead of the old 0.
    CCM::CreateColorCorrected(image, image, Custom(rotation));
    EXPECT_EQ(SamplesOf(image), SamplesOf(corrected));
}

TEST(ColorMatrix, GivesTheSameBytesOnAnyProcessorWithAnyNumberOfThreads)
{
    const uint32_t usual = ImageUtility::GetNumThreads();
    EXPECT_GE(usual, 1U);
    const ImagePtr source = CountingImage(301, 50, PixelFormat_BGR8);
    // The custom matrix has infinity, not-a-number and factors near the limit of float, where
    // another order of sums or way of clamping would change the bytes.
    for (const CCMSettings& settings :
         {CCMSettings(), BuiltIn(0, 0, 27, 2), BuiltIn(0, 1, 2, 13), Custom("1e38,-1e38,1,inf,1,1,nan,1,-1e9")}) {
        // Computed with the thread count the previous round left: the usual one at first,
        // UINT32_MAX later.
        const Bytes expected = SamplesOf(CCM::CreateColorCorrected(source, settings));
        for (uint32_t threads : {0U, 2U, UINT32_MAX}) {
            ImageUtility::SetNumThreads(threads);
            EXPECT_EQ(ImageUtility::GetNumThreads(), threads);
            OnEveryProcessor([&] { EXPECT_TRUE(SamplesOf(CCM::CreateColorCorrected(source, settings)) == expected) << threads; });
        }
    }
    ImageUtility::SetNumThreads(usual);
}

TEST(ColorMatrix, RefusesImagesThatDoNotFit)
{
    const auto failure = [](const ImagePtr& source, ImagePtr destination) {
        return GetFailure([&] { CCM::CreateColorCorrected(source, destination, {}); });
    };
    const ImagePtr color = CountingImage(4, 2, PixelFormat_RGB8), mono = CountingImage(4, 2, PixelFormat_Mono8);
    EXPECT_EQ(failure(nullptr, color), "-1009 Parameter is not initialized. srcImage is NULL.");
    EXPECT_EQ(failure(color, Image::Create()), "-1009 The image is not initialized.");
    EXPECT_EQ(failure(color, CountingImage(4, 1, PixelFormat_RGB8)),
              "-1009 Desination image should be the same size as the source image. Current image W x H = 4 x 1. Expected image "
              "W x H = 4 x 2.");
    EXPECT_EQ(failure(color, CountingImage(4, 2, PixelFormat_RGBa8)),
              "-1009 Desination pixel format should have the same number of channels as the source pixel format. Source pixel "
              "format channels: 3. Dest pixel format channels: 4.");
    EXPECT_EQ(failure(mono, mono), "-1003 Color correction from Mono8 to Mono8 is currently not supported.");
    EXPECT_EQ(Caught([] { CCM::CreateColorCorrected(nullptr, {}); }).GetError(), VEXMORA_ERR_INVALID_ADDRESS);
}

/// Clients store codes: they must not change from one version to the next. This one was made with OpenSSL.
TEST(ColorMatrixCode, IsTheListEncipheredWithAes256Cfb)
{
    // The expected digits hold for these two phrases only, so a build with others has to skip.
    if (ccmKeyPhrase != "Vexmora colour matrices: first key" || ccmVectorPhrase != "Vexmora colour matrices: first row")
        GTEST_SKIP() << "built with other pass phrases";
    // Enciphering adds no padding: 38 characters become 38 bytes, or 76 digits. Nothing random may
    // enter, or the same list would give another code each time.
    EXPECT_EQ(CCM::EncryptColorCorrectionMatrix("1.2,-0.1,-0.1,-0.2,1.3,-0.1,0,-0.3,1.3"),
              "a701661c6b1b3137214fa211f084f5153840b2fd91403b620c1c46d4615958b5facd216ad950");
}

TEST(ColorMatrixCode, HoldsNineOrTwentySevenNumbers)
{
    // Empty entries are skipped and text after a number is ignored. What remains is 0.5, 0, 0, 0,
    // 1.5, 0, 0, 0, 2, so the channels are multiplied by 0.5, 1.5 and 2.
    EXPECT_EQ(Corrected({10, 20, 30}, Custom(",,0.5,0,,0, 0,15e-1 times,0,+0,0,0x2,")), (Bytes{5, 30, 60}));
    // The list ends at the zero character; with the 5 behind it there would be ten numbers. Upper
    // case digits are read as well.
    std::string upperCase = CcmEncryptToHex(std::string(rotation) + '\0' + ",5");
    std::ranges::transform(upperCase, upperCase.begin(), ::toupper);
    EXPECT_EQ(Corrected({10, 20, 30}, WithCode(upperCase)), (Bytes{20, 30, 10}));

    // Refused are none, eight or ten numbers, a lone space as the fifth entry, and 1e39, which is
    // beyond the largest float, about 3.4e38.
    for (const char* list : {"", "1,2,3,4,5,6,7,8", "1,2,3,4,5,6,7,8,9,10", "1,2,3,4, ,6,7,8,9", "1,2,3,4,5,6,7,8,1e39"})
        EXPECT_EQ(GetFailure([&] { CCM::EncryptColorCorrectionMatrix(list); }),
                  "-1009 Unable to encrypt the input matrix entries. Please check that the entries are comma separated and is of "
                  "either 3x3 or 9x3 CCM types.")
            << list;
}

TEST(ColorMatrixCode, ABrokenOneIsRefused)
{
    const auto failure = [](const std::string& code) { return GetFailure([&] { Corrected({1, 2, 3}, WithCode(code)); }); };
    // The first code has an odd number of digits, so its last byte is incomplete; the others
    // decipher to ten numbers and to none.
    for (const std::string& code :
         {CcmEncryptToHex(rotation) + "0", CcmEncryptToHex("1,2,3,4,5,6,7,8,9,10"), CcmEncryptToHex(",")})
        EXPECT_EQ(failure(code),
                  "-1009 The custom CCM code provided " + code +
                      " does not contain a valid CCM. Please verify the input or contact support for a valid custom CCM.");
    EXPECT_EQ(failure(CcmEncryptToHex("1,2,3,4,five,6,7,8,9")),
              "-1009 Unable to decrypt the custom ccm code. Please check that the input custom ccm code is properly created "
              "calling EncryptColorCorrectionMatrix().");
}

TEST(ColorMatrixCode, ThreadsReadCodesAtOnce)
{
    const auto correct = [] {
        // Each factor makes a code that is new to this loop, and both threads work through the
        // same codes. The first sample is 1, so it comes out as the factor itself.
        for (uint8_t factor = 1; factor < 100; ++factor) {
            const CCMSettings settings = WithCode(CcmEncryptToHex(std::to_string(factor) + ",0,0,0,1,0,0,0,1"));
            EXPECT_EQ(Corrected({1, 2, 3}, settings), (Bytes{factor, 2, 3}));
        }
    };
    const std::jthread first(correct), second(correct);
}

using ColorMatrixLog = SystemTest;

TEST_F(ColorMatrixLog, SaysWhySettingsHaveNoMatrix)
{
    // The last case differs from an accepted one, sensor 20 at temperature 0, in its temperature
    // alone.
    const std::pair<CCMSettings, const char*> cases[] = {{BuiltIn(1, 5, 2, 5), "Invalid CCM type provided."},
                                                         {BuiltIn(0, 1, 8, 13), "Selected sensor type is not supported"},
                                                         {BuiltIn(1, 0, 20, 6), "Selected color temperature is not supported"}};
    for (const auto& refused : cases) {
        // A new log for each case keeps earlier messages out of the count.
        Log log(system, VEXMORA_LOG_LEVEL_ERROR);
        EXPECT_EQ(Caught([&] { Corrected({1, 2, 3}, refused.first); }).GetError(), VEXMORA_ERR_NOT_IMPLEMENTED);
        EXPECT_EQ(log.Count(refused.second), 1) << refused.second;
    }
    // Type 5 has no name, so the text after "Type:" stays blank.
    EXPECT_EQ(GetFailure([&] {
                  Corrected({1, 2, 3}, cases[0].first);
              }),
              "-1003 The following combination of CCMSettings  Sensor: CCM_SENSOR_IMX250 Type:  ColorTemperature: "
              "CCM_COLOR_TEMP_LED_4649K ColorSpace: CCM_COLOR_SPACE_OFF Application: CCM_APPLICATION_MICROSCOPY is currently not "
              "supported.");
}

TEST_F(ColorMatrixLog, WarnsWhenALightHasNoBrightnessLimit)
{
    // White is darkened to the limit, squared, and brightened again by as much: what comes out is the limit.
    const ImagePtr white = ImageOf<uint16_t>(1, 1, PixelFormat_RGB16, {65535, 65535, 65535});
    // Sixteen bits are needed: the two limits differ by 0.0016, less than the 1/255 step of eight
    // bits. The tolerance of 2e-5 is little more than one step of 1/65535.
    const auto limitOf = [&](int temperature) {
        return SamplesOf<uint16_t>(CCM::CreateColorCorrected(white, WithCode(CcmEncryptToHex(squares), temperature)))[0] /
               65535.0;
    };
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    EXPECT_NEAR(limitOf(VEXMORA_CCM_COLOR_TEMP_SHADE_8000K), 0.252798, 2e-5);
    EXPECT_NEAR(limitOf(VEXMORA_CCM_COLOR_TEMP_INCANDESCENT_2765K), 0.251233, 2e-5);
    EXPECT_EQ(log.Count("defaulting to 'VEXMORA_CCM_COLOR_TEMP_GENERAL'."), 1);
}

} // namespace

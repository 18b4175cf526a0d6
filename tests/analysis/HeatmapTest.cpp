/*
 * Tests painting Mono8 and Mono16 images with a colour gradient, and the settings behind it.
 * Gradient and range are shared by the whole process, and CreateHeatmap called with colours
 * replaces the gradient too. Tests that read these settings therefore set them first, and the
 * range goes back to 0 to 100 after use. Only a newly started process can show the state before a
 * gradient is set.
 */
#include <tests/analysis/Samples.h>
#include <tests/support/Failures.h>
#include <vexmora/ImageUtilityHeatmap.h>

#include <thread>

using namespace Vexmora;

namespace {

using Heatmap = ImageUtilityHeatmap;

constexpr HeatmapColor black = HEATMAP_COLOR_BLACK, blue = HEATMAP_COLOR_BLUE, red = HEATMAP_COLOR_RED,
                       white = HEATMAP_COLOR_WHITE;

ImagePtr Row(const Bytes& samples) { return ImageOf(samples.size(), 1, PixelFormat_Mono8, samples); }

// Throws while no gradient has been set, which the test of a fresh process relies on.
std::pair<HeatmapColor, HeatmapColor> Gradient()
{
    std::pair<HeatmapColor, HeatmapColor> ends;
    Heatmap::GetHeatmapColorGradient(ends.first, ends.second);
    return ends;
}

TEST(Heatmap, PlacesEachSampleOnTheGradient)
{
    // Black to white takes six steps of 42.5 samples, passing blue, cyan and yellow. 42 is 42 /
    // 42.5 of the way to blue, giving 252; 51 is a fifth of the way from blue to cyan, giving 51
    // of green.
    EXPECT_EQ(SamplesOf(Heatmap::CreateHeatmap(Row({0, 42, 51, 85, 170, 255}), 0, 255, black, white)),
              (Bytes{0, 0, 0, 0, 0, 252, 0, 51, 255, 0, 255, 255, 255, 255, 0, 255, 255, 255}));
    // Samples outside 50 to 200 take the colour of the nearer end; 125, halfway, is green.
    EXPECT_EQ(SamplesOf(Heatmap::CreateHeatmap(Row({7, 50, 125, 200, 201}), 50, 200, blue, red)),
              (Bytes{0, 0, 255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 0, 0}));
    // With the flag set, sample 0, below the range, is painted with the given value 0 and not with
    // white.
    EXPECT_EQ(SamplesOf(Heatmap::CreateHeatmap(Row({0, 1, 85}), 1, 85, white, blue, true, 0)),
              (Bytes{0, 0, 0, 255, 255, 255, 0, 0, 255}));
    // 256 must not wrap round to 0, which would paint black.
    EXPECT_EQ(SamplesOf(Heatmap::CreateHeatmap(Row({0}), 1, 85, white, blue, true, 256)), (Bytes{255, 255, 255}));
    // A quarter of 65535 is 16383.75, and the fraction is dropped.
    EXPECT_EQ(SamplesOf<uint16_t>(
                  Heatmap::CreateHeatmap(ImageOf<uint16_t>(2, 1, PixelFormat_Mono16, {256, 1024}), 0, 1024, black, blue)),
              (std::vector<uint16_t>{0, 0, 16383, 0, 0, 65535}));
}

/// Large images are painted from a table, small ones sample by sample.
TEST(Heatmap, ColoursDoNotDependOnTheSizeOfTheImage)
{
    for (PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_Mono16}) {
        const auto paint = [&](uint64_t height) {
            const ImagePtr source = CountingImage(251, height, format);
            return SamplesOf(Heatmap::CreateHeatmap(source, 20, 0.9F * source->GetDataAbsoluteMax(), red, black, true, 100));
        };
        const Bytes row = paint(1);
        Bytes rows;
        // One painted row repeated 300 times can match only if each row of the counting image
        // holds the same samples.
        for (int y = 0; y < 300; ++y)
            rows.insert(rows.end(), row.begin(), row.end());
        EXPECT_TRUE(paint(300) == rows) << format;
    }
}

TEST(Heatmap, UsesTheGradientAndRangeThatWereSet)
{
    Heatmap::SetHeatmapColorGradient(blue, red);
    // The range is in percent: 20 and 80 percent of 255 are 51 and 204, the two samples, so they
    // get the end colours exactly.
    Heatmap::SetHeatmapRange(20, 80);
    const ImagePtr source = Row({51, 204});
    ImagePtr destination = CountingImage(2, 1, PixelFormat_RGB8);
    Heatmap::CreateHeatmap(source, destination);
    EXPECT_EQ(SamplesOf(destination), (Bytes{0, 0, 255, 255, 0, 0}));
    EXPECT_EQ(SamplesOf(Heatmap::CreateHeatmap(source)), SamplesOf(destination));
    EXPECT_EQ(Gradient(), std::pair(blue, red));

    Heatmap::CreateHeatmap(source, 0, 9, white, black);
    EXPECT_EQ(Gradient(), std::pair(white, black));

    uint32_t start = 0, end = 0;
    Heatmap::SetHeatmapRange(53, 59);
    Heatmap::GetHeatmapRange(start, end);
    EXPECT_EQ(std::pair(start, end), std::pair(53U, 59U));
    // The range stays set after the test, and others in this process expect the full one.
    Heatmap::SetHeatmapRange(0, 100);
}

TEST(Heatmap, AFreshProcessHasNoGradientAndPaintsFromBlackToWhite)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // starts the program anew
    // The order of the checks counts: the gradient has to be missing before the first
    // CreateHeatmap, which then sets black and white itself.
    const auto isFresh = [] {
        return GetFailure(Gradient) == "-1001 The heatmap colors have not been defined." &&
               SamplesOf(Heatmap::CreateHeatmap(Row({0, 85, 255}))) == Bytes{0, 0, 0, 0, 255, 255, 255, 255, 255} &&
               Gradient() == std::pair(black, white);
    };
    EXPECT_EXIT(std::exit(isFresh() ? 0 : 1), testing::ExitedWithCode(0), "");
}

TEST(Heatmap, KeepsItsColoursWhileAnotherThreadSetsOthers)
{
    // The loop ends when the destructor of jthread requests a stop and joins, also after a failed
    // ASSERT.
    const std::jthread other([](const std::stop_token& stop) {
        while (!stop.stop_requested())
            Heatmap::SetHeatmapColorGradient(white, black);
    });
    const ImagePtr source = Row({0, 255});
    // A call has to keep the colours it was given, though the other thread goes on replacing the
    // shared gradient.
    for (int i = 0; i < 500; ++i)
        ASSERT_EQ(SamplesOf(Heatmap::CreateHeatmap(source, 0, 255, blue, red)), (Bytes{0, 0, 255, 255, 0, 0}));
}

TEST(Heatmap, RefusesBadSettingsAndKeepsTheOldOnes)
{
    Heatmap::SetHeatmapColorGradient(blue, red);
    const std::string colors = "-1009 Desired color range is invalid. Low color or high color ";
    EXPECT_EQ(GetFailure([] { Heatmap::SetHeatmapColorGradient(static_cast<HeatmapColor>(0), red); }),
              colors + "are out of range.");
    EXPECT_EQ(GetFailure([] { Heatmap::CreateHeatmap(Row({1}), 0, 9, red, static_cast<HeatmapColor>(8)); }),
              colors + "are out of range.");
    EXPECT_EQ(GetFailure([] { Heatmap::SetHeatmapColorGradient(red, red); }), colors + "cannot be equal.");
    // None of the refused calls, CreateHeatmap included, may have touched the gradient.
    EXPECT_EQ(Gradient(), std::pair(blue, red));

    const char* range = "-1009 ROI selection must be between 0 and 100. Where the start value is less than the end value.";
    EXPECT_EQ(GetFailure([] { Heatmap::SetHeatmapRange(50, 50); }), range);
    EXPECT_EQ(GetFailure([] { Heatmap::SetHeatmapRange(10, 101); }), range);
}

TEST(Heatmap, RefusesImagesThatDoNotFit)
{
    const auto failureInto = [](ImagePtr destination) {
        return GetFailure([&] { Heatmap::CreateHeatmap(CountingImage(2, 2, PixelFormat_Mono16), destination); });
    };
    EXPECT_EQ(failureInto(nullptr), "-1009 Parameter is not initialized. destImage is NULL.");
    // The size agrees here; the x offset of 8 is enough for a refusal.
    EXPECT_EQ(failureInto(CountingImage(2, 2, PixelFormat_RGB16, 8)),
              "-1009 The source and destination image have different width, height, x offset, and/or y offset. Invalid parameter "
              "srcImage or destImage.");
    EXPECT_EQ(failureInto(CountingImage(2, 2, PixelFormat_RGB8)),
              "-1009 The source and destination image pixel formats must be Mono8 or Mono16 and RGB8 or RGB16 respectively.");
    EXPECT_EQ(GetFailure([] { Heatmap::CreateHeatmap(nullptr); }), "-1009 Parameter is not initialized. srcImage is NULL.");
    EXPECT_EQ(GetFailure([] { Heatmap::CreateHeatmap(CountingImage(2, 2, PixelFormat_BayerRG8)); }),
              "-1009 Heatmaps can only be created from an image with pixel format Mono8 or Mono16.");
}

} // namespace

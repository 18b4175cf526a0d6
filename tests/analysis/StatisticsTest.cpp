/*
 * Checks the figures and histograms that an image writes into an ImageStatistics. The usual path
 * is Calculate, which enables all channels and lets the image fill them, then Channel, which
 * fetches the figures of one channel, then Used, which boils its histogram down to the values that
 * occur. A statistics object carries both the choice of channels and their last figures, so
 * several tests depend on the order in which channels are enabled and images are counted.
 */
#include <image/ImagePtrInternal.h>
#include <tests/analysis/Samples.h>
#include <tests/support/Sharing.h>
#include <vexmora/ImageStatistics.h>

#include <gtest/gtest.h>

#include <cstring>
#include <map>
#include <numeric>
#include <vector>

using namespace Vexmora;

namespace {

struct Channel
{
    // The count is that of possible values and not of pixels: 256 for 8 bits, 65536 for 16, and 0
    // for a channel without figures.
    uint32_t rangeMinimum, rangeMaximum, minimum, maximum, count;
    float mean;
    // Points at memory that is not freed here, so the statistics should outlive this object.
    int* histogram;

    Channel(const ImageStatistics& statistics, StatisticsChannel channel)
    {
        statistics.GetStatistics(channel, &rangeMinimum, &rangeMaximum, &minimum, &maximum, &count, &mean, &histogram);
    }
    /// The values that occur, with how often.
    std::map<int, int> Used() const
    {
        std::map<int, int> used;
        // The loop covers 16 bits whatever the depth of the image. The histogram of an 8-bit
        // channel must therefore be just as long, with zeros from 256 on.
        for (int value = 0; value < 65536; ++value)
            if (histogram[value])
                used[value] = histogram[value];
        return used;
    }
};

ImageStatistics Calculate(const ImagePtr& image)
{
    ImageStatistics statistics;
    statistics.EnableAll();
    image->CalculateStatistics(statistics);
    return statistics;
}

using Counts = std::map<int, int>;

} // namespace

TEST(Statistics, GiveTheirFiguresOneByOne)
{
    ImageStatistics statistics;
    statistics.EnableGreyOnly();
    ImageOf<uint8_t>(4, 1, PixelFormat_Mono8, {10, 10, 20, 60})->CalculateStatistics(statistics);

    // Both start at a value that is not expected, so a call that writes nothing is noticed.
    uint32_t lowest = 1, highest = 1;
    statistics.GetRange(STATISTICS_CHANNEL_GREY, &lowest, &highest);
    EXPECT_EQ(std::pair(lowest, highest), std::pair(0u, 255u));
    statistics.GetPixelValueRange(STATISTICS_CHANNEL_GREY, &lowest, &highest);
    EXPECT_EQ(std::pair(lowest, highest), std::pair(10u, 60u));
    float mean = 0;
    statistics.GetMean(STATISTICS_CHANNEL_GREY, &mean);
    EXPECT_EQ(mean, 25);
    int* histogram = nullptr;
    statistics.GetHistogram(STATISTICS_CHANNEL_GREY, &histogram);
    EXPECT_EQ(histogram[10], 2);

    statistics.DisableAll();
    // Starts as true for the same reason: only a call that writes can make it false.
    bool isEnabled = true;
    statistics.GetChannelStatus(STATISTICS_CHANNEL_GREY, &isEnabled);
    EXPECT_FALSE(isEnabled);
}

TEST(Statistics, CountEveryPixelOfAGreyImageOnce)
{
    std::vector<uint8_t> bytes(7 * 5, 9); // an odd size: the last pixels are counted alone
    // The first and the last pixel have values of their own, so one that is skipped or counted
    // twice shows up in the histogram.
    bytes.front() = 200;
    bytes.back() = 3;
    const ImageStatistics ofBytes = Calculate(ImageOf(7, 5, PixelFormat_Mono8, bytes));
    const Channel grey(ofBytes, STATISTICS_CHANNEL_GREY);
    EXPECT_EQ(grey.Used(), (Counts{{3, 1}, {9, 33}, {200, 1}}));
    EXPECT_EQ((std::vector{grey.rangeMinimum, grey.rangeMaximum, grey.minimum, grey.maximum, grey.count}),
              (std::vector<uint32_t>{0, 255, 3, 200, 256}));
    // This is 500 / 35, about 14.29.
    EXPECT_FLOAT_EQ(grey.mean, (200 + 3 + 33 * 9) / 35.0f);
    // All channels were enabled, but a grey image gives red no figures.
    EXPECT_EQ(Channel(ofBytes, STATISTICS_CHANNEL_RED).count, 0u);

    // The values include both ends of the 16-bit range, so the first and the last entry of the
    // histogram are used.
    const ImageStatistics ofWords = Calculate(ImageOf<uint16_t>(3, 1, PixelFormat_Mono16, {0, 300, 65535}));
    const Channel deep(ofWords, STATISTICS_CHANNEL_GREY);
    EXPECT_EQ(deep.Used(), (Counts{{0, 1}, {300, 1}, {65535, 1}}));
    EXPECT_EQ((std::vector{deep.rangeMaximum, deep.minimum, deep.maximum, deep.count}),
              (std::vector<uint32_t>{65535, 0, 65535, 65536}));
    EXPECT_FLOAT_EQ(deep.mean, 65835 / 3.0f);
}

TEST(Statistics, ColoursComeOutAlikeInEveryOrderOfSamples)
{
    // red, dark yellow, sky blue, grey, white
    const std::vector<std::array<uint8_t, 3>> colours = {
        {255, 0, 0}, {100, 100, 0}, {0, 128, 255}, {77, 77, 77}, {255, 255, 255}};
    // Hue is scaled from 360 degrees to 255 and rounded: 60 gives 42.5 and so 43, 210 gives 148.75
    // and so 149. Colours without a hue count as 0, together with red. Lightness is the mean of
    // the largest and the smallest sample, so pure red has 127.5, rounded to 128.
    const std::map<StatisticsChannel, Counts> expected = {
        {STATISTICS_CHANNEL_RED, {{0, 1}, {77, 1}, {100, 1}, {255, 2}}},
        {STATISTICS_CHANNEL_GREEN, {{0, 1}, {77, 1}, {100, 1}, {128, 1}, {255, 1}}},
        {STATISTICS_CHANNEL_BLUE, {{0, 2}, {77, 1}, {255, 2}}},
        {STATISTICS_CHANNEL_HUE, {{0, 3}, {43, 1}, {149, 1}}}, // 0, 60 and 210 degrees
        {STATISTICS_CHANNEL_SATURATION, {{0, 2}, {255, 3}}},
        {STATISTICS_CHANNEL_LIGHTNESS, {{50, 1}, {77, 1}, {128, 2}, {255, 1}}},
        {STATISTICS_CHANNEL_GREY, {}},
    };
    struct Layout
    {
        PixelFormatEnums format;
        // Gives for each position in a pixel the index of the colour sample that is stored there.
        std::vector<int> samples; // 3: alpha
    };
    for (const Layout& layout : {Layout{PixelFormat_RGB8, {0, 1, 2}}, Layout{PixelFormat_BGR8, {2, 1, 0}},
                                 Layout{PixelFormat_RGBa8, {0, 1, 2, 3}}, Layout{PixelFormat_BGRa8, {2, 1, 0, 3}}}) {
        // Alpha is filled with 42, which occurs in none of the expected histograms, so alpha taken
        // for a colour would be seen.
        std::vector<uint8_t> bytes;
        for (const auto& colour : colours)
            for (int sample : layout.samples)
                bytes.push_back(sample == 3 ? 42 : colour[sample]);
        const ImageStatistics statistics = Calculate(ImageOf(5, 1, layout.format, bytes));
        for (const auto& [channel, counts] : expected)
            EXPECT_EQ(Channel(statistics, channel).Used(), counts) << layout.format << ", channel " << channel;
        // The green samples add up to 560 over five pixels. A mean that included alpha would
        // differ.
        EXPECT_FLOAT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREEN).mean, 112.0f);
    }
}

TEST(Statistics, CountTheSameOnOneThreadAndMany)
{
    for (const auto format : {PixelFormat_Mono8, PixelFormat_Mono16, PixelFormat_BGR8, PixelFormat_RGBa8}) {
        const ImagePtr image = CountingImage(301, 200, format);
        const auto calculate = [&] { return Calculate(image); };
        const ImageStatistics alone = Alone(calculate), shared = Shared(calculate);
        // The loop relies on the channels being numbered without gaps from grey to lightness.
        for (int i = STATISTICS_CHANNEL_GREY; i <= STATISTICS_CHANNEL_LIGHTNESS; ++i) {
            const Channel one(alone, static_cast<StatisticsChannel>(i)), many(shared, static_cast<StatisticsChannel>(i));
            EXPECT_EQ(one.Used(), many.Used()) << format << ", channel " << i;
            // The means must be equal to the last bit, so they must not depend on how the rows
            // were shared out.
            EXPECT_EQ(one.mean, many.mean) << format << ", channel " << i;
        }
    }
}

TEST(Statistics, LeaveOutWhatLiesBetweenTheRows)
{
    // Two rows of 300 red pixels, more than are converted at once, with 20 white ones behind each
    std::vector<uint8_t> bytes;
    for (int i = 0; i < 2 * 320; ++i)
        bytes.insert(bytes.end(), {255, uint8_t(i % 320 < 300 ? 0 : 255), uint8_t(i % 320 < 300 ? 0 : 255)});
    const ImagePtr image = ImageOf(320, 2, PixelFormat_RGB8, bytes);
    // Only the width shrinks. The rows still start 320 pixels apart, which turns the last 20
    // pixels of each into padding.
    ImageInternal::GetImpl(image).geometry.width = 300;
    const ImageStatistics statistics = Calculate(image);
    // Two rows of 300 pixels give 600 zeros. A white pixel read by mistake would add a count at
    // 255.
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREEN).Used(), (Counts{{0, 600}}));
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_LIGHTNESS).Used(), (Counts{{128, 600}}));
}

TEST(Statistics, KeepEnabledChannelsThatAnImageDoesNotHave)
{
    const ImagePtr mono = ImageOf<uint8_t>(1, 1, PixelFormat_Mono8, {7});
    const ImagePtr colour = ImageOf<uint8_t>(1, 1, PixelFormat_RGB8, {10, 20, 30});
    ImageStatistics statistics = Calculate(colour);
    // The same statistics are filled again. The grey image replaces only the grey figures, and red
    // keeps its 10 from the colour image.
    mono->CalculateStatistics(statistics);
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_RED).mean, 10);
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREY).mean, 7);

    // Red, green and blue are now disabled, so nothing takes the place of grey, and its 7 survives
    // another colour image.
    statistics.EnableHSLOnly();
    statistics.SetChannelStatus(STATISTICS_CHANNEL_GREY, true);
    colour->CalculateStatistics(statistics);
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREY).mean, 7);

    statistics.EnableAll(); // red, green and blue take the place of grey
    colour->CalculateStatistics(statistics);
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREY).mean, 0);
    EXPECT_EQ(Channel(statistics, STATISTICS_CHANNEL_GREY).count, 0u);
}

TEST(Statistics, DisabledChannelsAreClearedAndCopiesShareTheirChannels)
{
    const ImagePtr image = ImageOf<uint8_t>(1, 1, PixelFormat_RGB8, {10, 20, 30});
    ImageStatistics statistics = Calculate(image);
    ImageStatistics copy = statistics;
    // Channels are chosen through the copy, but the image is counted into the original. The copy
    // can show the right result only if both refer to the same channels.
    copy.EnableRGBOnly();
    copy.SetChannelStatus(STATISTICS_CHANNEL_RED, false);
    image->CalculateStatistics(statistics);
    EXPECT_EQ(Channel(copy, STATISTICS_CHANNEL_GREEN).Used(), (Counts{{20, 1}}));
    // Both channels had figures from the first calculation, so this shows that they are cleared
    // and not just left alone.
    for (const auto channel : {STATISTICS_CHANNEL_RED, STATISTICS_CHANNEL_HUE}) {
        EXPECT_EQ(Channel(copy, channel).Used(), Counts());
        EXPECT_EQ(Channel(copy, channel).count, 0u);
    }

    // What is no channel has nothing to give, and takes nothing.
    const auto none = static_cast<StatisticsChannel>(7);
    uint32_t untouched = 5;
    statistics.SetChannelStatus(none, true);
    statistics.GetNumPixelValues(none, &untouched);
    // Here the channel exists but there is nowhere to write, which must do no harm either.
    statistics.GetChannelStatus(STATISTICS_CHANNEL_GREY, nullptr);
    EXPECT_EQ(untouched, 5u);
}

TEST(Statistics, RefuseWhatTheyCannotRead)
{
    struct Case
    {
        ImagePtr image;
        Error code;
        const char* message;
    };
    // Pixels in a stream's buffer that was given back
    struct Lease : BufferLease
    {
        // The lease owns nothing. The memory belongs to the local vector, so giving it back needs
        // no work.
        uint64_t GetHandle() const override { return 1; }
        void Release() override {}
    };
    std::vector<uint8_t> buffer(4);
    const ImagePtr released = Image::Create(2, 2, 0, 0, PixelFormat_Mono8, nullptr);
    // The image must hold a lease before Release, since the case is about a buffer that was there
    // and is gone.
    ImageInternal::GetImpl(released).AttachStreamBuffer(std::make_shared<Lease>(), buffer, nullptr);
    released->Release();

    const ImagePtr empty = Image::Create(); // as a damaged file can give it
    // With a format that can be counted, the image gets past the check of formats, and its size of
    // zero is what is refused.
    ImageInternal::GetImpl(empty).geometry.pixelFormat = PixelFormat_Mono8;

    const ImagePtr mislabelled = Image::Create(8, 8, 0, 0, PixelFormat_Mono8, nullptr); // and this one too
    // The buffer holds 64 bytes, but 8x8 pixels of four bytes would need 256.
    ImageInternal::GetImpl(mislabelled).geometry.pixelFormat = PixelFormat_RGBa8;

    const ImagePtr compressed = Image::Create(8, 8, 0, 0, PixelFormat_Mono8, nullptr); // its bytes are no pixels
    ImageInternal::GetImpl(compressed).info.losslessCompressed = true;

    const Case cases[] = {
        {mislabelled, VEXMORA_ERR_INVALID_BUFFER, "The image is larger than its buffer."},
        {compressed, VEXMORA_ERR_NOT_IMPLEMENTED, "Unsupported pixel format namespace."},
        {Image::Create(4, 1, 0, 0, PixelFormat_Mono12, nullptr), VEXMORA_ERR_NOT_IMPLEMENTED,
         "Unsupported pixel format namespace."},
        {empty, VEXMORA_ERR_IM_HISTOGRAM_RANGE,
         "Failed on IPP call to legacy90ippiHistogramRange_8u_C1Rstatus: ippStsSizeErr: Incorrect value for data size.."},
        {released, VEXMORA_ERR_INVALID_BUFFER, "Image buffer not available when calculating statistics."},
    };
    for (const Case& refused : cases) {
        try {
            Calculate(refused.image);
            // Reached only if nothing was thrown. The expected message tells which case it was.
            ADD_FAILURE() << refused.message;
        } catch (const Exception& failure) {
            EXPECT_EQ(failure.GetError(), refused.code);
            EXPECT_STREQ(failure.GetErrorMessage(), refused.message);
        }
    }
}

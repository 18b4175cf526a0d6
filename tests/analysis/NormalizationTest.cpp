/*
 * Tests CreateNormalized, which maps samples in a straight line from a low and a high limit onto
 * min and max. Row makes an image one pixel high, in the format that mono gives for the sample
 * type. Expected samples are written out or computed anew, with fractions dropped for whole
 * numbers. Checks inside OnEveryProcessor expect the same samples whichever processor they run
 * for.
 */
#include <tests/analysis/Samples.h>
#include <tests/support/Failures.h>
#include <tests/support/Processors.h>
#include <vexmora/ImageUtility.h>

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <random>
#include <tuple>

using namespace Vexmora;

namespace {

// A type not listed falls through to Mono32f, which suits only float; another sample type needs a
// line of its own.
template <class Sample>
constexpr PixelFormatEnums mono = std::is_same_v<Sample, uint8_t>    ? PixelFormat_Mono8
                                  : std::is_same_v<Sample, int8_t>   ? PixelFormat_Mono8s
                                  : std::is_same_v<Sample, uint16_t> ? PixelFormat_Mono16
                                  : std::is_same_v<Sample, int16_t>  ? PixelFormat_Mono16s
                                                                     : PixelFormat_Mono32f;

template <class Sample>
ImagePtr Row(const std::vector<Sample>& samples)
{
    return ImageOf(samples.size(), 1, mono<Sample>, samples);
}

template <class From, class To>
void ExpectStraightLine(std::mt19937& random, To)
{
    std::vector<From> samples(333);
    // The bit of value 4 survives narrowing to any of the integer types, so no integer sample is 0
    // and the lowest possible uint8_t is 4: the limits have to come from the samples, not from the
    // type. Floats run from -100 to about 8471.
    for (From& sample : samples)
        sample = std::is_integral_v<From> ? From(random() % 60000 | 4) : From(float(random() % 60000) / 7 - 100);
    const auto [low, high] = std::ranges::minmax(samples);
    // The fraction in min has to enter the sum before the result is cut to a whole number. Both
    // limits fit each To: 120 in int8_t, 30001 in int16_t.
    const double min = std::is_signed_v<To> ? -100.5 : 3.25, max = sizeof(To) == 1 ? 120 : 30001;
    std::vector<To> expected;
    // Even floats are compared exactly, so the order of product, division and sum matters. For
    // uint8_t samples from 4 to 254, 129 gives 125 * 116.75 / 250 + 3.25 = 61.625, hence 61.
    for (From sample : samples)
        expected.push_back(To(double(sample - low) * (max - min) / double(high - low) + min));
    EXPECT_EQ(SamplesOf<To>(ImageUtility::CreateNormalized(Row(samples), min, max, mono<To>)), expected)
        << "formats " << mono<From> << " and " << mono<To>;
}

TEST(Normalization, MapsEveryTypeOfSampleOntoEveryOther)
{
    std::mt19937 random(1);
    const auto forTypes = [](auto use) { use(uint8_t()), use(int8_t()), use(uint16_t()), use(int16_t()), use(float()); };
    OnEveryProcessor(
        [&] { forTypes([&]<class From>(From) { forTypes([&](auto to) { ExpectStraightLine<From>(random, to); }); }); });
}

TEST(Normalization, TakesEverySampleOf16BitsToTheWholeNumberBelow)
{
    struct Case
    {
        uint16_t low, high;
        uint32_t min, max;
    };
    const Case cases[] = {{0, 65535, 0, 65535}, {1, 65534, 0, 65535}, {7, 8, 0, 65535},     {0, 65521, 3, 65524},
                          {100, 4195, 0, 255},  {0, 65535, 0, 255},   {33, 50000, 9, 4104}, {60000, 65535, 1, 2}};
    const auto expectWholeNumbers = [&]<class To>(To) {
        for (const auto& [low, high, min, max] : cases) {
            // Three of the eight cases fit uint8_t; the others are left to uint16_t.
            if (max > std::numeric_limits<To>::max())
                continue;
            std::vector<uint16_t> samples;
            std::vector<To> expected;
            // The counter is wider than 16 bits, or it would wrap at 65535 and the loop would not
            // end. In the case from 1 to 65534, sample 65533 maps to about 65533.99997 and has to
            // become 65533, which rounding on the way would turn into 65534.
            for (uint32_t sample = low; sample <= high; ++sample) {
                samples.push_back(uint16_t(sample));
                expected.push_back(To(uint64_t(sample - low) * (max - min) / (high - low) + min));
            }
            EXPECT_EQ(SamplesOf<To>(ImageUtility::CreateNormalized(Row(samples), min, max, mono<To>)), expected) << low;
        }
    };
    OnEveryProcessor([&] { expectWholeNumbers(uint8_t()), expectWholeNumbers(uint16_t()); });
}

TEST(Normalization, TakesItsLimitsFromWhereTheRangeSays)
{
    const ImagePtr source = Row<uint8_t>({10, 35, 60});
    // In the image's own range of 10 to 60, 35 is halfway: 127.5, hence 127. Measured from 10 to
    // the absolute 255 it gives 25 * 255 / 245 = 26.02, hence 26.
    const std::pair<SourceDataRange, Bytes> cases[] = {{DATA_RANGE_FROM_IMAGE, {0, 127, 255}},
                                                       {DATA_RANGE_ABSOLUTE, {10, 35, 60}},
                                                       {DATA_RANGE_IMAGE_MIN_ABSOLUTE_MAX, {0, 26, 52}},
                                                       {DATA_RANGE_ABSOLUTE_MIN_IMAGE_MAX, {42, 148, 255}}};
    for (const auto& [range, expected] : cases)
        EXPECT_EQ(SamplesOf(ImageUtility::CreateNormalized(source, 0, 255, range)), expected) << range;
    // Without min and max the whole range of the destination format is used, here -128 to 127.
    EXPECT_EQ(
        SamplesOf<int8_t>(ImageUtility::CreateNormalized(Row<uint8_t>({0, 128, 255}), PixelFormat_Mono8s, DATA_RANGE_ABSOLUTE)),
        (std::vector<int8_t>{-128, 0, 127}));
}

TEST(Normalization, FillsADestinationAtAnyAddressOrTheSourceItself)
{
    ImagePtr source = ImageOf<uint8_t>(1, 1, PixelFormat_BGR8, {1, 2, 5});
    alignas(2) uint8_t memory[7];
    // The array is aligned to 2, so memory + 1 is an odd address, unfit for plain access as
    // uint16_t. The six bytes of the pixel just fit.
    ImagePtr destination = Image::Create(1, 1, 0, 0, PixelFormat_BGR16, memory + 1);
    ImageUtility::CreateNormalized(source, destination);
    // One pair of limits, 1 and 5, serves all three channels: 2 lies a quarter of the way, at
    // 16383.75.
    EXPECT_EQ(SamplesOf<uint16_t>(destination), (std::vector<uint16_t>{0, 16383, 65535}));
    ImageUtility::CreateNormalized(source, source, 100, 200);
    EXPECT_EQ(SamplesOf(source), (Bytes{100, 125, 200}));
}

TEST(Normalization, SamplesBeyondTheAbsoluteLimitsWrapAround)
{
    const ImagePtr source = Row<uint16_t>({0, 1, 2, 40000});
    ImageInternal::GetImpl(source).info.dataAbsoluteMax = 1;
    OnEveryProcessor([&] {
        // With 1 as the absolute maximum, sample 2 gives 131070, of which the low 16 bits are
        // 65534.
        EXPECT_EQ(SamplesOf<uint16_t>(ImageUtility::CreateNormalized(source, PixelFormat_Mono16, DATA_RANGE_ABSOLUTE)),
                  (std::vector<uint16_t>{0, 65535, 65534, 65536 - 40000}));
        // 40000 gives 40000 * 65535 - 32768 = 2621367232, beyond a signed 32 bit integer, and is
        // expected as 0, not as the -7232 that its low 16 bits would make.
        EXPECT_EQ(SamplesOf<int16_t>(ImageUtility::CreateNormalized(source, PixelFormat_Mono16s, DATA_RANGE_ABSOLUTE)),
                  (std::vector<int16_t>{-32768, 32767, 32766, 0}));
    });
}

TEST(Normalization, SkipsWhatIsNotANumber)
{
    // The first sample is not a number, so a search for the limits cannot simply start from it.
    // The limits to be found are 2 and 6.
    std::vector<float> samples(100, NAN);
    samples[1] = 2, samples[33] = 4, samples[99] = 6;
    // Not-a-number becomes 0 in whole numbers, even though 0 is below the wanted minimum of 10; in
    // floats it stays what it is.
    Bytes expected(100, 0);
    expected[1] = 10, expected[33] = 20, expected[99] = 30;
    OnEveryProcessor([&] {
        EXPECT_EQ(SamplesOf(ImageUtility::CreateNormalized(Row(samples), 10, 30, PixelFormat_Mono8)), expected);
        EXPECT_TRUE(std::isnan(SamplesOf<float>(ImageUtility::CreateNormalized(Row(samples), 0, 1))[0]));
    });
}

TEST(Normalization, ComesBackFromTheWholeRangeOfFloats)
{
    // The distance from -FLT_MAX to FLT_MAX is twice the largest float, so subtracting the limits
    // as floats would give infinity.
    const ImagePtr floats = ImageUtility::CreateNormalized(Row<uint8_t>({0, 1, 2}), PixelFormat_Mono32f);
    EXPECT_EQ(SamplesOf<float>(floats), (std::vector<float>{-FLT_MAX, 0, FLT_MAX}));
    EXPECT_EQ(SamplesOf(ImageUtility::CreateNormalized(floats, PixelFormat_Mono8)), (Bytes{0, 127, 255}));
}

TEST(Normalization, RefusesWhatItCannotMapAndLeavesTheDestination)
{
    const std::string flat = "-1009 Invalid source image data. Cannot normalize. Invalid parameter srcImage.";
    const std::string limits = "-1009 The min and max must be in the value range of the destination pixel format's data type, "
                               "where the min is less than the max.";
    const std::string family = "-1009 The source image cannot be normalized to the specified output pixel format. Source and "
                               "destination pixel format must be of the same type, ex Mono8 to Mono8s to Mono16";
    const std::string region = "-1009 The source and destination image have different width, height, x offset, and/or y offset. "
                               "Invalid parameter srcImage or destImage.";
    const ImagePtr good = Row<uint8_t>({1, 2}), pinched = Row<uint8_t>({1, 2});
    ImageInternal::GetImpl(pinched).info.dataAbsoluteMax = 0;
    // The range is kept as an int so that 4, an unsupported one, fits the table. Two samples of 7
    // count as flat even if the upper limit asked for is the absolute one.
    const std::tuple<ImagePtr, double, double, int, std::string> cases[] = {
        {nullptr, 0, 9, 0, "-1009 Parameter is not initialized. srcImage is NULL."},
        {Image::Create(), 0, 9, 0, "-1009 The image is not initialized."},
        {Row<uint8_t>({1, 2, 3}), 0, 9, 0, region},
        {CountingImage(2, 1, PixelFormat_Mono8, 4), 0, 9, 0, region},
        {CountingImage(2, 1, PixelFormat_BayerRG8), 0, 9, 0, family},
        {good, 9, 9, 0, limits},
        {good, -1, 9, 0, limits},
        {good, 0, 256, 0, limits},
        {good, NAN, 9, 0, limits},
        {good, 0, 9, 4, "-1003 Unsupported source data range provided."},
        {Row<uint8_t>({7, 7}), 0, 9, DATA_RANGE_IMAGE_MIN_ABSOLUTE_MAX, flat},
        {Row<float>({NAN, NAN}), 0, 9, 0, flat},
        {pinched, 0, 9, DATA_RANGE_ABSOLUTE, flat}};
    ImagePtr destination = Row<uint8_t>({77, 77});
    for (const auto& refused : cases) {
        const auto call = [&](const ImagePtr& source, double min, double max, int range, const std::string&) {
            ImageUtility::CreateNormalized(source, destination, min, max, static_cast<SourceDataRange>(range));
        };
        EXPECT_EQ(GetFailure([&] { std::apply(call, refused); }), std::get<std::string>(refused));
    }
    // Each refusal has to come before the first sample is written, so the 77s are still there.
    EXPECT_EQ(SamplesOf(destination), (Bytes{77, 77}));

    const ImagePtr packed = CountingImage(2, 1, PixelFormat_Mono12p);
    const std::string type = ". Please provide an image with data of type char, short or float.";
    // The packed source is blamed when no output format is named; naming a packed output format
    // puts the blame on destImage.
    EXPECT_EQ(GetFailure([&] { ImageUtility::CreateNormalized(packed, 0, 9); }), "-1009 Invalid parameter srcImage" + type);
    EXPECT_EQ(GetFailure([&] { ImageUtility::CreateNormalized(packed, PixelFormat_Mono12p); }),
              "-1009 Invalid parameter destImage" + type);
    EXPECT_EQ(GetFailure([&] { ImageUtility::CreateNormalized(CountingImage(2, 1, PixelFormat_YUV411Packed), 0, 9); }),
              "-1009 Could not determine number of channels in image. Invalid parameter destImage.");
    EXPECT_STREQ(Caught([] { ImageUtility::CreateNormalized(nullptr, 0, 9); }).GetFunctionName(),
                 "Vexmora::ImageUtility::CreateNormalized");
}

} // namespace

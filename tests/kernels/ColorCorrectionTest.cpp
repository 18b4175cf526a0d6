/*
 * Checks the kernel that multiplies pixels with a colour matrix. Correct reckons the expected
 * colour a second time in plain steps, and the first test compares it with the kernel's result for
 * random pictures, pairs of layouts and both kinds of matrix. Further tests compare processors
 * with each other, convert in place, and cover a large picture, factors that are NaN and refused
 * arguments. The processor setting is a global of the kernels, so a test that changes it has to
 * put it back.
 */
#include <tests/kernels/Picture.h>
#include <tests/support/Processors.h>
#include <tests/support/Sharing.h>

#include <kernels/ColorCorrection.h>
#include <kernels/Processor.h>

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <random>
#include <vector>

using namespace Vexmora;

namespace {

constexpr float identity[] = {1, 0, 0, 0, 1, 0, 0, 0, 1};

int Top(const Layout& layout) { return layout.depth == 8 ? 255 : 65535; }

// Rounds to the nearest whole number. With a top of 255, 1 is 0.0039 and lies above the straight
// part, so the power gives 12.7 and the result is 13; 0 stays 0 and 255 stays 255.
int EncodeSRGB(int value, int top)
{
    const double x = double(value) / top;
    return int(std::floor(top * (x <= 0.0031308 ? 12.92 * x : 1.055 * std::pow(x, 1 / 2.4) - 0.055) + 0.5));
}

/// One colour of a corrected pixel, by the factors of its row. Elements of equal depth and three factors stay whole numbers.
int Correct(const Pixel& pixel, const float* factors, const ColorCorrectionParams& params, float gain, int from, int to)
{
    if (params.type == ColorCorrectionParams::linear && from == to) {
        const double sum = double(factors[0]) * pixel.red + double(factors[1]) * pixel.green + double(factors[2]) * pixel.blue;
        // Clamped first, then rounded with ties going to the even number, as is the default mode:
        // 2.5 becomes 2 and 3.5 becomes 4. Adding 0.5 and cutting off would make 3 of the first.
        const int value = int(std::nearbyint(std::clamp<double>(sum, 0, to)));
        return params.srgbEncode ? EncodeSRGB(value, to) : value;
    }
    // From here on 1 is full brightness. The gain scales the colours before their products are
    // formed.
    const float r = float(pixel.red) * gain / float(from), g = float(pixel.green) * gain / float(from),
                b = float(pixel.blue) * gain / float(from);
    // The order is that of the matrix columns: three columns use the plain colours only, nine the
    // products and squares too.
    const float terms[] = {r, g, b, r * g, r * b, g * b, r * r, g * g, b * b};
    float sum = 0;
    for (int i = 0; i < params.columns; ++i)
        sum += terms[i] * factors[i];
    // Takes the gain back before the limits apply. It cancels out for the plain colours, but a
    // product carries it twice, so there one factor of it stays in the result.
    float value = std::clamp(sum / gain, 0.F, 1.F);
    // The curve works in 65535 steps whatever the target's depth; a target of 8 bits is cut down
    // only afterwards.
    if (params.srgbEncode)
        value = float(EncodeSRGB(int(value * 65535 + 0.5F), 65535)) / 65535;
    // Cuts off instead of rounding: 40000 of 65535, unchanged by the matrix, is 155.64 of 255 and
    // gives 155.
    return int(value * float(to));
}

/// Every pair of layouts, on any processor, with any number of threads.
TEST(ColorCorrection, CorrectsEveryPixelAndTouchesNothingElse)
{
    // Factors that single precision adds up exactly: halves among the sums show how they are rounded.
    const float linear[] = {1.25F, -0.125F, 0.5F, -0.25F, 1.5F, 0.0625F, 0.5F, -0.5F, 0.75F};
    const float advanced[] = {1.1F, -0.1F, 0.02F, 0.3F,  -0.2F, 0.1F, -0.3F, 0.2F,  0.1F, 0.05F, 0.9F,  0.1F, -0.1F, 0.2F,
                              0.1F, 0.1F,  -0.2F, 0.05F, 0.1F,  0.1F, 1.2F,  -0.3F, 0.1F, 0.2F,  -0.1F, 0.1F, -0.4F};
    // The seed is fixed, so sizes, pixels and processors come in the same order in every run and a
    // failure can be repeated.
    std::mt19937 random(5);
    for (const Layout& from : layouts)
        for (const Layout& to : layouts) {
            if (from.channels != to.channels)
                continue;
            for (bool isLinear : {true, false})
                for (bool srgbEncode : {false, true}) {
                    const ColorCorrectionParams params = {
                        srgbEncode, isLinear ? 1 : 2, 3, isLinear ? 3 : 9, isLinear ? linear : advanced, 0.25F};
                    const int height = 1 + int(random() % 5), width = 1 + int(random() % 700);
                    Picture source(from, height, width), target(to, height, width);
                    double luminance = 0;
                    for (int i = 0; i < height * width; ++i) {
                        const auto value = [&] { return int(random() % unsigned(Top(from) + 1)); };
                        source.Set(i, {value(), value(), value()});
                        const Pixel pixel = source.At(i);
                        luminance += 0.2126 * pixel.red + 0.7152 * pixel.green + 0.0722 * pixel.blue;
                    }
                    // The limit divided by the mean luminance, which is why all pixels of the
                    // source are set first. A mean of 0.5 gives a gain of 0.5, one of 0.1 gives
                    // 2.5.
                    const float gain = isLinear ? 1 : 0.25F / float(luminance / Top(from) / (height * width));

                    const SharingFrom sharing(std::chrono::seconds(random() % 2));
                    Kernels::newestProcessor = Kernels::Processor(random() % 4);
                    ASSERT_EQ(0, ApplyColorCorrectionMatrix(&params, from.format, source.Data(), height, width, to.format,
                                                            target.Data()));
                    for (int i = 0; i < height * width; ++i) {
                        const auto correct = [&](int row) {
                            return Correct(source.At(i), params.matrix + row * params.columns, params, gain, Top(from), Top(to));
                        };
                        // Pixel holds blue, green, red, whereas the rows of the matrix give red,
                        // green, blue.
                        ASSERT_EQ((Pixel{correct(2), correct(1), correct(0)}), target.At(i))
                            << "pixel " << i << " of " << height << " x " << width << ", layouts " << int(from.format) << " and "
                            << int(to.format) << (isLinear ? ", linear" : ", advanced") << (srgbEncode ? ", sRGB" : "");
                        ASSERT_TRUE(target.KeepsFourth(i));
                    }
                }
        }
    Kernels::newestProcessor = Kernels::Processor::Avx512;
}

/// The hand-written loops beside the plain one, for every count of pixels that can be left over at their end.
TEST(ColorCorrection, BytesAreTheSameOnEveryProcessor)
{
    using enum KernelPixelFormat;
    using Bytes = std::vector<uint8_t>;
    const float matrix[] = {1.38F, -0.13F, -0.25F, -0.53F, 1.81F, -0.27F, 0.1F, -0.83F, 1.73F};
    std::mt19937 random(7);
    for (const auto& [from, to, channels] : {std::tuple(BGR8, RGB8, 3), {RGB8, RGB8, 3}, {RGBa8, BGRa8, 4}, {BGRa8, BGRa8, 4}})
        for (int width = 1; width <= 49; ++width) {
            // Every third width goes without sRGB; the others run through the encoding as well.
            const ColorCorrectionParams params = {width % 3 != 0, ColorCorrectionParams::linear, 3, 3, matrix};
            Bytes source(size_t(width * channels)), before(source.size()), expected;
            // By reference, because a copy of the generator would leave the original where it was,
            // and both buffers would get the same bytes.
            std::ranges::generate(source, std::ref(random));
            std::ranges::generate(before, std::ref(random));
            OnEveryProcessor([&, from = from, to = to] {
                // Starts from the same random bytes each time, so that elements the kernel leaves
                // alone compare equal and stray writes can show.
                Bytes target = before;
                ApplyColorCorrectionMatrix(&params, from, source.data(), 1, width, to, target.data());
                // The first processor sets the pattern for the others, so this finds differences
                // between them, not an error that they share.
                if (expected.empty())
                    expected = target;
                EXPECT_EQ(target, expected) << "layout " << int(from) << ", width " << width;
            });
        }
}

TEST(ColorCorrection, WorksInPlace)
{
    // Red comes from green, green from blue and blue from red, so a pixel that was partly
    // overwritten before all its colours were read would show.
    const float rotation[] = {0, 1, 0, 0, 0, 1, 1, 0, 0};
    const int height = 40, width = 600;
    // Three different periods, so that a neighbour does not pass for the right pixel.
    const auto pixel = [](int i) { return Pixel{i % 251, i % 241, i % 239}; };
    for (int type : {ColorCorrectionParams::linear, ColorCorrectionParams::advanced})
        for (const Layout& layout : layouts) {
            Picture picture(layout, height, width);
            for (int i = 0; i < height * width; ++i)
                picture.Set(i, pixel(i));
            // Three columns for the advanced type as well: the gain then cancels out, and both
            // types have to give the same pixels.
            const ColorCorrectionParams params = {false, type, 3, 3, rotation, 1};
            ASSERT_EQ(0, ApplyColorCorrectionMatrix(&params, layout.format, picture.Data(), height, width, layout.format,
                                                    picture.Data()));
            for (int i = 0; i < height * width; ++i)
                ASSERT_EQ((Pixel{pixel(i).red, pixel(i).blue, pixel(i).green}), picture.At(i)) << "pixel " << i;
        }
}

/// Single precision loses small addends: the mean of many bright pixels would come out too dark.
TEST(ColorCorrection, MeasuresTheBrightnessOfLargePictures)
{
    // 12,288,000 pixels of 204 add up to about 2.5 billion, far above the 16,777,216 up to which
    // single precision holds every whole number.
    const int height = 3000, width = 4096;
    const std::vector<std::uint8_t> source(std::size_t(height) * width * 3, 204);
    std::vector<std::uint8_t> target(source.size());
    // Ones in columns 6, 7 and 8 of rows 0, 1 and 2: each colour becomes its own square and
    // nothing else.
    const float squares[27] = {0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1};
    const ColorCorrectionParams params = {false, ColorCorrectionParams::advanced, 3, 9, squares, 0.25F};
    ASSERT_EQ(0, ApplyColorCorrectionMatrix(&params, KernelPixelFormat::BGR8, source.data(), height, width,
                                            KernelPixelFormat::BGR8, target.data()));
    // 0.8 is darkened to 0.25, squared, and brightened again by as much: 0.2 of 255
    EXPECT_NEAR(51, target.front(), 1);
    // The source has one colour, so the first element and the last must agree, whichever thread or
    // loop made them.
    EXPECT_EQ(target.front(), target.back());
}

TEST(ColorCorrection, TakesFactorsThatAreNoNumbersForBlack)
{
    const float nan = std::numeric_limits<float>::quiet_NaN();
    // Comparisons with NaN are false, so the order of the operands in a clamp decides which limit
    // comes out. It has to be the lower one, also with the encoding on.
    const std::vector<float> matrix(27, nan);
    for (int type : {1, 2})
        for (const Layout& layout : {layouts[0], layouts[2]}) {
            Picture source(layout, 1, 70), target(layout, 1, 70);
            const ColorCorrectionParams params = {true, type, 3, type == 1 ? 3 : 9, matrix.data(), 0.25F};
            ASSERT_EQ(0, ApplyColorCorrectionMatrix(&params, layout.format, source.Data(), 1, 70, layout.format, target.Data()));
            EXPECT_EQ(Pixel{}, target.At(0));
            EXPECT_EQ(Pixel{}, target.At(69));
        }
}

TEST(ColorCorrection, RefusesSenselessArguments)
{
    using enum KernelPixelFormat;
    // What is refused depends on the type. A width of 0 is an error for type 1 and none for type
    // 2, while a limit of 0 is accepted for type 1 and refused for type 2, as are 1.5 and NaN.
    const struct
    {
        int type, columns;
        float limit;
        int height, width;
        KernelPixelFormat from, to;
        int expected;
    } cases[] = {
        {1, 3, 0, 1, 1, BGR8, BGR8, 0},
        {1, 3, 0, 0, 1, BGR8, BGR8, 0},
        {1, 3, 0, 1, 0, BGR8, BGR8, -1},
        {2, 3, 1, 1, 0, BGR8, BGR8, 0},
        {0, 3, 1, 1, 1, BGR8, BGR8, -1},
        {3, 3, 1, 1, 1, BGR8, BGR8, -1},
        {1, 3, 1, 1, 1, Bayer16, BGR8, -1},
        {1, 3, 1, 1, 1, BGR8, KernelPixelFormat(10), -1},
        {2, 3, 0, 1, 1, BGR8, BGR8, -1},
        {2, 3, 1.5F, 1, 1, BGR8, BGR8, -1},
        {2, 3, std::numeric_limits<float>::quiet_NaN(), 1, 1, BGR8, BGR8, -1},
        {2, 0, 1, 1, 1, BGR8, BGR8, -1},
        {2, 10, 1, 1, 1, BGR8, BGR8, -1},
    };
    std::uint8_t source[3] = {1, 2, 3}, target[3];
    for (const auto& [type, columns, limit, height, width, from, to, expected] : cases) {
        // The matrix has nine factors, enough for three rows of three. Ten columns would need
        // thirty, so that case must be refused before the factors are read.
        const ColorCorrectionParams params = {false, type, 3, columns, identity, limit};
        EXPECT_EQ(expected, ApplyColorCorrectionMatrix(&params, from, source, height, width, to, target))
            << "type " << type << ", " << columns << " columns, limit " << limit << ", " << height << " x " << width;
    }
    // One pointer at a time is null, so that each check has to work on its own.
    for (int type : {1, 2}) {
        ColorCorrectionParams params = {false, type, 3, 3, identity, 1};
        EXPECT_EQ(-1, ApplyColorCorrectionMatrix(&params, BGR8, nullptr, 1, 1, BGR8, target));
        EXPECT_EQ(-1, ApplyColorCorrectionMatrix(&params, BGR8, source, 1, 1, BGR8, nullptr));
        params.matrix = nullptr;
        EXPECT_EQ(-1, ApplyColorCorrectionMatrix(&params, BGR8, source, 1, 1, BGR8, target));
    }
}

} // namespace

/*
 * Checks the conversions from Bayer mosaics to coloured pixels. RandomMosaic makes a source,
 * Reference::Demosaic works out what is expected, and Call puts source and target into guarded
 * memory and runs the dispatcher. The parametrised tests go through the table of methods, first
 * for right pixels and then for refusals. Pictures reckoned by hand, one too large for 32-bit
 * positions and a second thread that writes alpha follow. The processor setting is shared by the
 * whole process, so the fixture resets it after each of its tests.
 */
#include <tests/kernels/Picture.h>
#include <tests/kernels/Reference.h>
#include <tests/support/Sharing.h>

#include <kernels/Algorithms.h>
#include <kernels/ColorDemosaic.h>
#include <kernels/Processor.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string>
#include <thread>

using namespace Vexmora;

namespace {

// What an algorithm accepts: smaller pictures are refused, save that some algorithms take an empty
// one as done, and with evenSizes an odd height or width is refused too.
struct Method
{
    DemosaicAlgorithm algorithm;
    int smallestHeight;
    int smallestWidth;
    bool evenSizes;
};

// Feeds the parametrised tests and the one about fourth elements, so an algorithm is covered by
// them once it has a line here. BilinearParallel takes odd sizes although Bilinear does not.
constexpr Method methods[] = {
    {DemosaicAlgorithm::Replicate2x2, 2, 2, true},
    {DemosaicAlgorithm::Replicate2x2Parallel, 2, 2, true},
    {DemosaicAlgorithm::Window2x2, 2, 2, true},
    {DemosaicAlgorithm::Bilinear, 2, 2, true},
    {DemosaicAlgorithm::BilinearEvenRows, 2, 2, true},
    {DemosaicAlgorithm::BilinearOddRows, 2, 2, true},
    {DemosaicAlgorithm::BilinearParallel, 2, 2, false},
    {DemosaicAlgorithm::EdgeSensing, 2, 4, true},
    {DemosaicAlgorithm::GradientCorrectedLinear, 2, 2, true},
    {DemosaicAlgorithm::GradientCorrectedLinearParallel, 2, 2, true},
    {DemosaicAlgorithm::DirectionalFilter, 4, 4, true},
    {DemosaicAlgorithm::DirectionalFilterParallel, 4, 4, true},
    {DemosaicAlgorithm::WeightedDirectional, 3, 3, false},
    {DemosaicAlgorithm::VNG, 4, 4, true},
    {DemosaicAlgorithm::VNGParallel, 4, 4, true},
};

/// Two of the algorithms fill a part of the rows only.
bool Writes(DemosaicAlgorithm algorithm, int y, int height)
{
    // The last row counts as even, whatever its number. Of 4 rows, 0, 2 and 3 belong to
    // BilinearEvenRows and only 1 to BilinearOddRows, so that together they fill each row once.
    const bool isOdd = y % 2 != 0 && y != height - 1;
    return algorithm == DemosaicAlgorithm::BilinearEvenRows ? !isOdd : algorithm != DemosaicAlgorithm::BilinearOddRows || isOdd;
}

/// Noise, soft shades, hard edges, extremes and plain colours: what turns decisions one way and the other.
Reference::Mosaic RandomMosaic(int height, int width, int depth, BayerTilePattern pattern, std::mt19937& random)
{
    Reference::Mosaic mosaic{height, width, depth, pattern};
    const int top = (1 << depth) - 1;
    // Drawn once, so that a picture has one style throughout; all five samples are worked out for
    // a pixel and one is picked.
    const auto style = random() % 5;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int noise = int(random() & unsigned(top));
            // The mask keeps the value within the depth by wrapping, so a slope that passes the
            // top falls back to dark.
            const int smooth = (top / 3 + (y + 2 * x) * top / 1000 + noise / 64) & top;
            // Tiles of five columns and seven rows, nearly black and nearly white in turn.
            const int edge = (x / 5 + y / 7) % 2 ? top - noise / 128 : noise / 128;
            // Bars of eleven columns. In every other one the colour's number drops out and all
            // samples are equal, thus grey: with 8 bits, columns 22 to 32 give 1234 & 255 = 210.
            const int plain = (x / 11 % 2 * mosaic.Colour(y, x) * 977 + x / 22 * 1234) & top; // grey and coloured bars
            mosaic.samples.push_back(std::array{noise, smooth, edge, (noise & 1) * top, plain}[style]);
        }
    return mosaic;
}

/// A call with a source that ends, or begins, at forbidden memory, too.
class Call
{
public:
    // Source and picture are guarded on the same side. The mosaic and the layout are held by
    // reference, so both must outlive the call.
    Call(const Reference::Mosaic& mosaic, const Layout& layout, GuardedBuffer::At side = GuardedBuffer::At::End)
        : picture(layout, mosaic.height, mosaic.width, side)
        , m_mosaic(mosaic)
        , m_layout(layout)
        , m_source(mosaic.samples.size() * mosaic.depth / 8, side)
    {
        if (mosaic.depth == 8)
            std::copy(mosaic.samples.begin(), mosaic.samples.end(), m_source.As<std::uint8_t>());
        else
            std::copy(mosaic.samples.begin(), mosaic.samples.end(), m_source.As<std::uint16_t>());
    }

    KernelStatus Run(DemosaicAlgorithm algorithm)
    {
        const auto format = m_mosaic.depth == 8 ? KernelPixelFormat::Bayer8 : KernelPixelFormat::Bayer16;
        return ColorDemosaicDispatch(format, m_source.As<void>(), m_mosaic.height, m_mosaic.width, m_layout.format,
                                     picture.Data(), algorithm, m_mosaic.pattern);
    }

    Picture picture;

private:
    const Reference::Mosaic& m_mosaic;
    const Layout& m_layout;
    GuardedBuffer m_source;
};

class Demosaic : public ::testing::TestWithParam<Method>
{
protected:
    // Runs even when an ASSERT has left the test early, so the next test does not inherit the
    // processor.
    void TearDown() override { Kernels::newestProcessor = Kernels::Processor::Avx512; }
};

/// Every layout, whatever the pattern, the processor and the number of threads.
TEST_P(Demosaic, GivesEveryPixelItsColoursAndTouchesNothingElse)
{
    const Method& method = GetParam();
    std::mt19937 random(7);
    // Small sizes, where the borders meet, then widths around 64 and 512 and just above 128 and
    // 1024, odd ones among them.
    const std::pair<int, int> sizes[] = {{2, 2},    {2, 4},    {4, 2},    {3, 3},     {4, 4},    {3, 8},   {5, 7},
                                         {6, 6},    {4, 12},   {8, 10},   {10, 10},   {2, 130},  {11, 65}, {20, 62},
                                         {18, 64},  {14, 66},  {70, 20},  {135, 9},   {134, 10}, {9, 129}, {8, 506},
                                         {10, 510}, {12, 514}, {16, 578}, {12, 1030}, {7, 1025}};
    for (auto [height, width] : sizes) {
        // The bitwise or is odd as soon as one of the two sizes is.
        if (height < method.smallestHeight || width < method.smallestWidth || (method.evenSizes && (height | width) % 2 != 0))
            continue;
        // A layout of 8 bits is made from sources of 8 and of 16 bits, one of 16 bits from 16
        // only.
        for (const Layout& layout : layouts)
            for (int depth = layout.depth; depth <= 16; depth += 8) {
                const Reference::Mosaic mosaic = RandomMosaic(height, width, depth, BayerTilePattern(random() % 4), random);
                const std::vector<Pixel> pixels = Reference::Demosaic(mosaic, method.algorithm, layout.depth);
                Kernels::newestProcessor = Kernels::Processor(random() % 4);
                const SharingFrom sharing(std::chrono::seconds(random() % 2));
                Call call(mosaic, layout, random() % 2 ? GuardedBuffer::At::Begin : GuardedBuffer::At::End);
                ASSERT_EQ(KernelStatus::Ok, call.Run(method.algorithm));
                for (int i = 0; i < height * width; ++i) {
                    // Rows that an algorithm leaves out must keep their filling: writing them
                    // would spoil what its counterpart puts there.
                    const bool isRight = Writes(method.algorithm, i / width, height) ? call.picture.At(i) == pixels[i]
                                                                                     : call.picture.IsUntouched(i);
                    ASSERT_TRUE(isRight && call.picture.KeepsFourth(i))
                        << "row " << i / width << ", column " << i % width << " of " << height << " x " << width << ": "
                        << call.picture.At(i) << " instead of " << pixels[i] << ", depth " << depth << ", pattern "
                        << int(mosaic.pattern) << ", layout " << int(layout.format) << ", processor "
                        << int(Kernels::newestProcessor);
                }
            }
    }
}

TEST_P(Demosaic, RefusesWhatItCannotConvertAndWritesNothing)
{
    const Method& method = GetParam();
    using enum KernelPixelFormat;
    using enum KernelStatus;
    using enum DemosaicAlgorithm;
    // The algorithms check pattern, size and pointers in different orders and name a bad pattern
    // differently, so the expected status depends on these three flags.
    const bool isGuarded = method.algorithm == GradientCorrectedLinear || method.algorithm == GradientCorrectedLinearParallel;
    const bool isWeighted = method.algorithm == WeightedDirectional;
    // Relies on the order of the enum: algorithms up to Window2x2 take a size of zero or less for
    // a picture without work and report Ok.
    const bool mayBeEmpty = method.algorithm <= Window2x2;
    const KernelStatus badPattern = isGuarded ? BadArgument : isWeighted ? PatternNotSupported : BadPattern;
    // The row of 7 x 7 shows that the width is checked before the height. Just below the smallest
    // size, even-sized methods go down by two, such as 4 to 2, so that they fail for being small
    // and not for being odd. With height 0 and pattern 4 the pattern is reported, except by
    // WeightedDirectional, which looks at the size first.
    const struct
    {
        KernelPixelFormat source;
        int height, width;
        KernelPixelFormat target;
        int pattern;
        KernelStatus expected;
    } cases[] = {
        {BGR8, 8, 8, BGR8, 0, BadArgument},
        {Bayer8, 8, 8, Bayer8, 0, BadArgument},
        {Bayer8, 8, 8, BGR16, 0, BadArgument},
        {Bayer16, 8, 8, KernelPixelFormat(10), 0, BadArgument},
        {Bayer8, 8, 8, BGR8, 4, badPattern},
        {Bayer16, 8, 8, RGB16, -1, badPattern},
        {Bayer8, 7, 7, BGR8, 0, method.evenSizes ? OddWidth : Ok},
        {Bayer8, 7, 8, BGR8, 0, method.evenSizes ? OddHeight : Ok},
        {Bayer8, -1, -1, BGR8, 0,
         mayBeEmpty         ? Ok
         : method.evenSizes ? OddWidth
                            : BadArgument},
        {Bayer8, 0, 8, BGR8, 0, mayBeEmpty ? Ok : BadArgument},
        {Bayer8, 8, -2, BGR8, 0, mayBeEmpty ? Ok : BadArgument},
        {Bayer8, method.smallestHeight - 1 - method.evenSizes, 8, BGR8, 0, mayBeEmpty ? Ok : BadArgument},
        {Bayer8, 8, method.smallestWidth - 1 - method.evenSizes, BGR8, 0, mayBeEmpty ? Ok : BadArgument},
        {Bayer8, 0, 8, BGR8, 4, isWeighted ? BadArgument : badPattern},
    };
    std::vector<std::uint8_t> source(8 * 8 * 2);
    for (const auto& [sourceFormat, height, width, targetFormat, pattern, expected] : cases) {
        // Room for 8 x 8 pixels of eight bytes, filled anew for each case because an accepted one
        // writes to it.
        std::vector<std::uint8_t> target(8 * 8 * 8, Picture::untouched);
        EXPECT_EQ(expected, ColorDemosaicDispatch(sourceFormat, source.data(), height, width, targetFormat, target.data(),
                                                  method.algorithm, BayerTilePattern(pattern)))
            << height << " x " << width << ", formats " << int(sourceFormat) << " and " << int(targetFormat) << ", pattern "
            << pattern;
        // Ok alone does not mean that pixels were written, as an empty picture can report it too.
        if (expected != Ok || height < 1 || width < 1) {
            EXPECT_EQ(std::ptrdiff_t(target.size()), std::count(target.begin(), target.end(), Picture::untouched));
        }
    }

    std::vector<std::uint8_t> target(8 * 8 * 3);
    // Three things are wrong at once: the null source, the odd width and the pattern. The status
    // tells which is checked first; the next two calls mend the pattern and then the width, until
    // only the pointer is left.
    EXPECT_EQ(isGuarded || isWeighted ? BadArgument : BadPattern,
              ColorDemosaicDispatch(Bayer8, nullptr, 8, 7, BGR8, target.data(), method.algorithm, BayerTilePattern(4)));
    EXPECT_EQ(method.evenSizes && !isGuarded ? OddWidth : BadArgument,
              ColorDemosaicDispatch(Bayer8, nullptr, 8, 7, BGR8, target.data(), method.algorithm, BayerTilePattern::RGGB));
    EXPECT_EQ(BadArgument,
              ColorDemosaicDispatch(Bayer8, nullptr, 8, 8, BGR8, target.data(), method.algorithm, BayerTilePattern::RGGB));
    EXPECT_EQ(BadArgument,
              ColorDemosaicDispatch(Bayer8, source.data(), 8, 8, BGR8, nullptr, method.algorithm, BayerTilePattern::RGGB));
}

// The enum's value makes each name unique, which the test framework demands.
INSTANTIATE_TEST_SUITE_P(Kernels, Demosaic, ::testing::ValuesIn(methods),
                         [](const auto& info) { return "Algorithm" + std::to_string(int(info.param.algorithm)); });

TEST(DemosaicEntry, RefusesUnknownAlgorithms)
{
    std::uint8_t source[16] = {}, target[48] = {};
    // All else is valid, and 4 x 4 is enough for every method in the table, so only the
    // algorithm's number can be the reason.
    for (int algorithm : {-1, 9, 16})
        EXPECT_EQ(KernelStatus::BadArgument,
                  ColorDemosaicDispatch(KernelPixelFormat::Bayer8, source, 4, 4, KernelPixelFormat::BGR8, target,
                                        DemosaicAlgorithm(algorithm), BayerTilePattern::RGGB));
}

/// Reckoned by hand.
TEST(DemosaicEntry, ConvertsKnownPictures)
{
    using enum DemosaicAlgorithm;
    using enum BayerTilePattern;
    // No sample is negative, so this can mark a blue or red that a case leaves open. Green is
    // compared every time.
    constexpr int any = -1;
    struct Sample
    {
        int y, x, value;
    };
    struct Colour
    {
        int y, x;
        Pixel pixel;
    };
    // clang-format off
    const struct
    {
        DemosaicAlgorithm algorithm;
        BayerTilePattern pattern;
        int height, width, background;
        // Samples that differ from the background. For Bilinear on GRBG the greens around the
        // pixel are 2, 1, 1 and 0: their sum of 4 gives 1. BilinearParallel halves in pairs, 3 / 2
        // = 1 and 1 / 2 = 0, then 1 / 2 = 0.
        std::vector<Sample> samples;
        // Expected pixels as blue, green, red. With GradientCorrectedLinear a red of 200 on 100
        // adds half of its surplus to the green at its place and three quarters to the blue: 150
        // and 175.
        std::vector<Colour> colours;
    } pictures[] = {
        {Replicate2x2, RGGB, 2, 2, 10, {{0, 1, 20}, {1, 0, 31}, {1, 1, 40}},
         {{0, 0, {40, 25, 10}}, {0, 1, {40, 20, 10}}, {1, 0, {40, 31, 10}}, {1, 1, {40, 25, 10}}}},
        {Replicate2x2, BGGR, 2, 2, 10, {{0, 1, 20}, {1, 0, 31}, {1, 1, 40}}, {{0, 0, {10, 25, 40}}, {1, 0, {10, 31, 40}}}},
        {Window2x2, RGGB, 2, 4, 30, {{0, 0, 10}, {0, 1, 20}, {0, 2, 11}, {0, 3, 21}, {1, 1, 40}, {1, 2, 31}, {1, 3, 41}},
         {{0, 0, {40, 25, 10}}, {0, 1, {40, 25, 11}}, {0, 2, {41, 26, 11}}, {0, 3, {41, 26, 11}}, {1, 0, {40, 25, 10}}}},
        // Four greens whose mean is 1, and 0 if they are averaged in pairs.
        {Bilinear, RGGB, 4, 4, 0, {{0, 1, 2}, {2, 1, 1}, {1, 0, 1}}, {{1, 1, {0, 0, 0}}}},
        {Bilinear, GRBG, 4, 4, 0, {{0, 2, 2}, {2, 2, 1}, {1, 1, 1}}, {{1, 2, {0, 1, 0}}}},
        {BilinearParallel, GRBG, 4, 4, 0, {{0, 2, 2}, {2, 2, 1}, {1, 1, 1}}, {{1, 2, {0, 0, 0}}}},
        // Where both pairs of greens differ equally, the upright one counts.
        {EdgeSensing, RGGB, 4, 4, 0, {{1, 0, 10}, {1, 2, 20}, {0, 1, 3}, {2, 1, 14}}, {{1, 1, {0, 15, 0}}}},
        {EdgeSensing, RGGB, 4, 4, 0, {{1, 0, 10}, {1, 2, 20}, {0, 1, 3}, {2, 1, 13}}, {{1, 1, {0, 8, 0}}}},
        {GradientCorrectedLinear, RGGB, 6, 6, 100, {{2, 2, 200}},
         {{2, 2, {175, 150, 200}}, {2, 3, {100, 100, 150}}, {3, 2, {100, 100, 150}}, {3, 3, {100, 100, 125}}}},
        {GradientCorrectedLinear, RGGB, 6, 6, 100, {{2, 3, 180}},
         {{2, 2, {100, 120, 100}}, {2, 3, {150, 180, 150}}, {3, 2, {90, 100, 90}}, {3, 3, {100, 120, 100}}}},
        // The outermost columns follow the column, the rest of the outermost rows the row.
        {DirectionalFilter, RGGB, 4, 4, 100, {{0, 1, 50}}, {{0, 0, {any, 100, 100}}, {0, 2, {any, 75, 100}}}},
        {WeightedDirectional, RGGB, 6, 6, 100, {{1, 2, 80}, {3, 2, 120}, {2, 1, 90}, {2, 3, 110}, {0, 2, 60}}, {{2, 2, {any, 104, 100}}}},
        // A bright green among dark ones takes its neighbours' colour with it.
        {VNG, GBRG, 10, 10, 0, {{4, 4, 255}, {4, 3, 255}, {4, 5, 255}}, {{4, 4, {255, 255, any}}}},
    };
    // clang-format on
    for (const auto& [algorithm, pattern, height, width, background, samples, colours] : pictures) {
        Reference::Mosaic mosaic{height, width, 8, pattern, std::vector<int>(std::size_t(height) * width, background)};
        for (const Sample& sample : samples)
            mosaic.samples[std::size_t(sample.y) * width + sample.x] = sample.value;
        Call call(mosaic, layouts[0]);
        ASSERT_EQ(KernelStatus::Ok, call.Run(algorithm));
        for (const auto& [y, x, pixel] : colours) {
            const Pixel found = call.picture.At(y * width + x);
            // An open colour takes the value that was found, so it agrees with itself and whole
            // pixels can be compared.
            const Pixel expected = {pixel.blue == any ? found.blue : pixel.blue, pixel.green,
                                    pixel.red == any ? found.red : pixel.red};
            EXPECT_EQ(expected, found) << "algorithm " << int(algorithm) << ", row " << y << ", column " << x;
        }
    }
}

/// Positions beyond 32 bits. Only the last rows are filled, and no others take memory.
TEST(DemosaicEntry, ReachesTheEndOfHugePictures)
{
    using namespace Kernels;
    // These are 2,211,840,000 samples, just above the 2,147,483,647 that a signed 32-bit number
    // holds; the target's threefold size is beyond an unsigned one too.
    constexpr int height = 540'000, width = 4096, rows = 8;
    constexpr std::size_t size = std::size_t(height) * width, tail = rows * width;
    const GuardedBuffer source(size, GuardedBuffer::At::End), target(3 * size, GuardedBuffer::At::End);
    // Sixteen rows are filled although eight are converted: filters also read rows above their
    // own, and zeros there would mix into the result.
    std::fill_n(source.As<std::uint8_t>() + size - 2 * tail, 2 * tail, 77);
    const Conversion<std::uint8_t> conversion{{source.As<std::uint8_t>(), height, width, 0},
                                              {KernelPixelFormat::BGR8, target.As<void>(), width}};
    std::uint8_t* const lastRows = target.As<std::uint8_t>() + 3 * (size - tail);
    // Called directly and not through the dispatcher, because here a range of rows can be given.
    Algorithm<std::uint8_t>* const algorithms[] = {
        Replicate2x2, Window2x2, Bilinear, EdgeSensing, GradientCorrectedLinear, DirectionalFilter, WeightedDirectional, VNG};
    for (auto* fill : algorithms) {
        // Clears what the algorithm before has left, which would otherwise satisfy the count
        // below.
        std::fill_n(lastRows, 3 * tail, 0);
        fill(conversion, height - rows, height);
        // Plain grey has to stay as it is: 3 x 8 x 4096 = 98,304 bytes of 77.
        EXPECT_EQ(std::ptrdiff_t(3 * tail), std::count(lastRows, lastRows + 3 * tail, 77));
    }
}

/// The converter fills alpha while the colours are being found.
TEST(DemosaicEntry, LeavesFourthElementsToOtherThreads)
{
    std::mt19937 random(3);
    const Reference::Mosaic mosaic = RandomMosaic(40, 600, 8, BayerTilePattern::GRBG, random);
    for (const Method& method : methods) {
        Call call(mosaic, layouts[1]);
        // Writes only the last of each pixel's four bytes. A kernel that loaded a pixel and stored
        // all four again could put the old alpha back over it.
        std::thread filler([&] {
            auto* bytes = static_cast<std::uint8_t*>(call.picture.Data());
            for (std::size_t i = 0; i < mosaic.samples.size(); ++i)
                bytes[4 * i + 3] = 0xFF;
        });
        call.Run(method.algorithm);
        // The thread works on the picture inside the call, so it has to end before the picture is
        // read or destroyed.
        filler.join();
        for (int i = 0; i < mosaic.height * mosaic.width; ++i)
            ASSERT_EQ(0xFF, call.picture.Element(i, 3)) << "algorithm " << int(method.algorithm) << ", pixel " << i;
    }
}

} // namespace

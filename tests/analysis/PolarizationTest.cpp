/*
 * Tests the images derived from 2x2 cells of polarised pixels, with 90 and 45 degrees above 135
 * and 0. Expected values rest on s0 = I0 + I90, s1 = I0 - I90 and s2 = I45 - I135, from which
 * angle and degree follow. A result has half the width and height of its source, and is either a
 * new image or written into a given one. Hand-made cells, recomputed random pixels and an evenly
 * lit colour source supply the numbers.
 */
#include <analysis/Polarization.h>
#include <tests/analysis/Samples.h>
#include <tests/support/Failures.h>
#include <tests/support/Processors.h>
#include <vexmora/ImageUtilityPolarization.h>

#include <cmath>
#include <random>

using namespace Vexmora;

namespace {

using Polar = ImageUtilityPolarization;

std::pair<float, float> RangeOf(const ImagePtr& image) { return {image->GetDataAbsoluteMin(), image->GetDataAbsoluteMax()}; }

TEST(Polarization, FindsAngleAndDegreeOfACell)
{
    const struct
    {
        Bytes cell; // I90, I45, I135, I0
        // The first cell has s0 = 50, s1 = 30 and s2 = 10: the angle is half of atan2(10, 30), the
        // degree sqrt(1000) / 50. In the second s2 is -10, and pi is added so that the angle is
        // not negative.
        float angle, degree;
    } cases[] = {{{10, 30, 20, 40}, 0.16087528F, 0.63245553F},
                 {{10, 20, 30, 40}, 2.9807174F, 0.63245553F},
                 {{0, 0, 0, 0}, 0, 0},
                 {{0, 255, 0, 0}, 0.7853982F, 1},
                 {{255, 9, 9, 0}, 1.5707964F, 1},
                 {{0, 0, 255, 255}, 2.7488936F, 1}};
    // A black cell has degree 0 instead of 0 / 0, and a degree above 1, such as 1.414 in the last
    // cell, is cut to 1.
    for (const auto& [cell, angle, degree] : cases) {
        const ImagePtr source = ImageOf(2, 2, PixelFormat_Polarized8, cell);
        EXPECT_FLOAT_EQ(SamplesOf<float>(Polar::CreateAolp(source)).at(0), angle);
        EXPECT_FLOAT_EQ(SamplesOf<float>(Polar::CreateDolp(source)).at(0), degree);
    }
}

TEST(Polarization, EvaluatesEveryCellAndSkipsAnOddEdge)
{
    // 301 x 5 pixels make 150 x 2 cells; the last column and row belong to none.
    const size_t width = 301, height = 5;
    std::mt19937 random(1);
    Bytes pixels(width * height);
    // Setting the lowest bit keeps pixels above 0, so s0, the divisor of the degree, is at least
    // 2.
    std::ranges::generate(pixels, [&] { return uint8_t(random() | 1); });
    std::vector<float> angles, degrees;
    std::vector<int16_t> s0, s1, s2;
    Bytes darkest, quadrants[4];
    for (size_t y = 0; y + 1 < height; y += 2)
        for (size_t x = 0; x + 1 < width; x += 2) {
            const uint8_t* top = &pixels[y * width + x];
            // The order I0, I45, I90, I135 has to be that of PolarizationQuadrant, because i is
            // cast to it below.
            const uint8_t cell[] = {top[width + 1], top[1], top[0], top[width]};
            s0.push_back(int16_t(cell[0] + cell[2]));
            s1.push_back(int16_t(cell[0] - cell[2]));
            s2.push_back(int16_t(cell[1] - cell[3]));
            // The results are compared exactly, so these float operations have to round as the
            // tested ones do.
            angles.push_back(0.5F * atan2f(s2.back(), s1.back()) + (s2.back() < 0 ? 3.1415927F : 0));
            degrees.push_back(fminf(sqrtf(float(s2.back() * s2.back() + s1.back() * s1.back())) / s0.back(), 1));
            darkest.push_back(std::ranges::min(cell));
            for (int i = 0; i < 4; ++i)
                quadrants[i].push_back(cell[i]);
        }
    const ImagePtr source = ImageOf(width, height, PixelFormat_Polarized8, pixels);
    OnEveryProcessor([&] {
        EXPECT_EQ(SamplesOf<float>(Polar::CreateAolp(source)), angles);
        EXPECT_EQ(SamplesOf<float>(Polar::CreateDolp(source)), degrees);
        EXPECT_EQ(SamplesOf<int16_t>(Polar::CreateStokesS0(source)), s0);
        EXPECT_EQ(SamplesOf<int16_t>(Polar::CreateStokesS1(source)), s1);
        EXPECT_EQ(SamplesOf<int16_t>(Polar::CreateStokesS2(source)), s2);
        EXPECT_EQ(SamplesOf(Polar::CreateGlareReduced(source)), darkest);
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(SamplesOf(Polar::ExtractPolarQuadrant(source, static_cast<PolarizationQuadrant>(i))), quadrants[i]);
    });
}

TEST(Polarization, ADestinationGetsTheSamplesAndRangeOfANewImage)
{
    const struct
    {
        // The types of the two pointers pick the overload, so one name serves both: make returns
        // an image, fill writes into one.
        ImagePtr (*make)(const ImagePtr&, ColorProcessingAlgorithm);
        void (*fill)(const ImagePtr&, ImagePtr&, ColorProcessingAlgorithm);
        PixelFormatEnums format;
        std::pair<float, float> range;
    } cases[] = {{Polar::CreateAolp, Polar::CreateAolp, PixelFormat_Mono32f, {0, 3.1415927F}},
                 {Polar::CreateDolp, Polar::CreateDolp, PixelFormat_Mono32f, {0, 1}},
                 {Polar::CreateStokesS0, Polar::CreateStokesS0, PixelFormat_Mono16s, {0, 511}},
                 {Polar::CreateStokesS1, Polar::CreateStokesS1, PixelFormat_Mono16s, {-255, 255}},
                 {Polar::CreateStokesS2, Polar::CreateStokesS2, PixelFormat_Mono16s, {-255, 255}}};
    const ImagePtr source = CountingImage(6, 4, PixelFormat_Polarized8);
    for (const auto& [make, fill, format, range] : cases) {
        const ImagePtr made = make(source, COLOR_PROCESSING_NONE);
        // This image brings samples and a range of its own, and fill has to replace both.
        ImagePtr filled = CountingImage(3, 2, format);
        fill(source, filled, COLOR_PROCESSING_NONE);
        EXPECT_EQ(SamplesOf(filled), SamplesOf(made));
        EXPECT_EQ(RangeOf(made), range);
        EXPECT_EQ(RangeOf(filled), range);
    }
    ImagePtr filled = CountingImage(3, 2, PixelFormat_Mono8);
    Polar::CreateGlareReduced(source, filled);
    // The samples count up, so the smallest of each cell is its upper left one. The 135 degree
    // sample lies one row of six below it: 6 under 0, 8 under 2.
    EXPECT_EQ(SamplesOf(filled), (Bytes{0, 2, 4, 12, 14, 16}));
    Polar::ExtractPolarQuadrant(source, filled, POLARIZATION_QUADRANT_135);
    EXPECT_EQ(SamplesOf(filled), (Bytes{6, 8, 10, 18, 20, 22}));
}

/// An evenly lit colour sensor: behind the polariser of quadrant q, colour c has the value (q + 1)² * (c + 2).
ImagePtr ColourSource(size_t width, size_t height)
{
    Bytes pixels;
    for (size_t y = 0; y < height; ++y)
        for (size_t x = 0; x < width; ++x) {
            // Indexed by row and column within a cell. The colour is 0 for red, 1 for green and 2
            // for blue, changing from cell to cell. The largest value, 16 * 4 = 64, fits a byte.
            const size_t quadrants[2][2] = {{2, 1}, {3, 0}};
            const size_t quadrant = quadrants[y % 2][x % 2], colour = y / 2 % 2 + x / 2 % 2;
            pixels.push_back(uint8_t((quadrant + 1) * (quadrant + 1) * (colour + 2)));
        }
    return ImageOf(width, height, PixelFormat_BayerRGPolarized8, pixels);
}

TEST(Polarization, KeepsTheColoursOfAColourSensorApart)
{
    const ImagePtr source = ColourSource(24, 16);
    const auto middleOf = [](const ImagePtr& image) {
        EXPECT_EQ(image->GetPixelFormat(), PixelFormat_RGB16s);
        const std::vector<int16_t> samples = SamplesOf<int16_t>(image);
        // Row 4, column 6 of the 12 x 8 result lies away from the edges, so interpolation finds
        // neighbours on all sides.
        return std::vector<int>(&samples.at(3 * (4 * 12 + 6)), &samples.at(3 * (4 * 12 + 7)));
    };
    for (ColorProcessingAlgorithm algorithm : {COLOR_PROCESSING_REPLICATE_2X2, COLOR_PROCESSING_BILINEAR}) {
        // Red is 2, 8, 18 and 32 at 0, 45, 90 and 135 degrees: s0 = 2 + 18 = 20, s1 = 2 - 18 = -16
        // and s2 = 8 - 32 = -24.
        EXPECT_EQ(middleOf(Polar::CreateStokesS0(source, algorithm)), (std::vector{20, 30, 40}));
        EXPECT_EQ(middleOf(Polar::CreateStokesS1(source, algorithm)), (std::vector{-16, -24, -32}));
        EXPECT_EQ(middleOf(Polar::CreateStokesS2(source, algorithm)), (std::vector{-24, -36, -48}));
    }
    EXPECT_NE(SamplesOf(Polar::CreateDolp(source)), SamplesOf(Polar::CreateDolp(source, COLOR_PROCESSING_BILINEAR)));
    // An unknown algorithm has to fail instead of falling back to the default.
    EXPECT_NE(GetFailure([&] { Polar::CreateDolp(source, static_cast<ColorProcessingAlgorithm>(99)); }), "");

    const ImagePtr mosaic = Polar::CreateGlareReduced(ColourSource(4, 4));
    EXPECT_EQ(mosaic->GetPixelFormat(), PixelFormat_BayerRG8);
    // The smallest sample of each cell is the one at 0 degrees, 1 * (c + 2), so what is left is a
    // Bayer pattern of 2, 3, 3, 4.
    EXPECT_EQ(SamplesOf(mosaic), (Bytes{2, 3, 3, 4}));
}

TEST(Polarization, AnOddEdgeLeavesNothingUndefinedInTheMosaic)
{
    const Bytes source = {1, 2, 5, 6, 9, 3, 4, 7, 8, 9, 9, 9, 9, 9, 9};
    Bytes mosaic(source.size(), 77);
    // Each quadrant gets a block of 2 x 1: 1, 5 and 2, 6 in the first row, 3, 7 and 4, 8 in the
    // second. The odd column and row must become 0; a 77 would show a byte left unwritten.
    Polarization::SplitPolarQuadrants(Polarization::Quadrants::InCells(source.data(), 5, 3), mosaic.data(), 5, 3);
    EXPECT_EQ(mosaic, (Bytes{1, 5, 2, 6, 0, 3, 7, 4, 8, 0, 0, 0, 0, 0, 0}));
}

TEST(Polarization, RefusesWhatDoesNotFit)
{
    // CreateAolp takes its destination as a non-const reference, which cannot bind to a temporary,
    // hence the pointer by value.
    const auto failure = [](const ImagePtr& source, ImagePtr destination) {
        return GetFailure([&] { Polar::CreateAolp(source, destination); });
    };
    const std::string supported =
        "This function is currently implemented for image pixel formats Polarized8 and BayerRGPolarized8.";
    const ImagePtr source = CountingImage(4, 4, PixelFormat_Polarized8), destination = CountingImage(2, 2, PixelFormat_Mono32f);
    EXPECT_EQ(failure(nullptr, destination), "-1009 Parameter is not initialized. srcImage is NULL.");
    // Another polarised format counts as not implemented, -1003, while Mono8 is a wrong parameter,
    // -1009.
    EXPECT_EQ(failure(CountingImage(4, 4, PixelFormat_Polarized12p), destination),
              "-1003 Error function has not been implemented. " + supported);
    EXPECT_EQ(failure(CountingImage(4, 4, PixelFormat_Mono8), destination),
              "-1009 " + supported + " Invalid parameter srcImage.");
    EXPECT_EQ(failure(source, nullptr), "-1009 Parameter is not initialized. destImage is NULL.");
    EXPECT_EQ(failure(source, CountingImage(4, 2, PixelFormat_Mono32f)),
              "-1009 Desination image should be half the size of the source image. Current image W x H = 4 x 2. Expected image "
              "W x H = 2 x 2.");
    EXPECT_EQ(failure(CountingImage(4, 4, PixelFormat_BayerRGPolarized8), destination),
              "-1009 The image pixel format for the destination image is incorrect. Expected pixel format: RGB32f");
    // Quadrants run from 0 to 3, so 4 is the first number beyond them.
    EXPECT_EQ(GetFailure([&] { Polar::ExtractPolarQuadrant(source, static_cast<PolarizationQuadrant>(4)); }),
              "-1009 Specified polarization algorithm is not supported. Invalid parameter desiredQuadrant.");
}

} // namespace

// The polarisation utilities on frames of the simulated cameras, whose README lists what the scene holds.

#include <tests/analysis/Samples.h>
#include <tests/support/CameraTest.h>

#include <numbers>

namespace {

using Polar = ImageUtilityPolarization;

/// One channel of the cell that holds a pixel of the frame.
template <class Sample>
Sample CellAt(const ImagePtr& result, size_t x, size_t y, size_t channel = 0)
{
    // A result has one pixel for each cell of 2x2 frame pixels, so both coordinates are halved
    // before they are used: pixel (48, 320) is looked up at column 24 of row 160. The index takes
    // rows without padding and channels side by side, and at() throws if it runs past the end.
    return SamplesOf<Sample>(result).at((y / 2 * result->GetWidth() + x / 2) * result->GetNumChannels() + channel);
}

void ExpectTheFilters(const ImagePtr& frame)
{
    const struct
    {
        size_t x, y;
        double angle, degree;
    } filters[] = {{48, 320, 30, 0.9}, {100, 320, 75, 0.6}, {152, 320, 160, 0.3}};
    const ImagePtr angles = Polar::CreateAolp(frame), degrees = Polar::CreateDolp(frame);
    // The channels are counted on the result, so the same check serves grey frames and colour
    // frames.
    for (size_t channel = 0; channel < angles->GetNumChannels(); ++channel) {
        for (const auto& [x, y, angle, degree] : filters) {
            EXPECT_NEAR(CellAt<float>(angles, x, y, channel) * 180 / std::numbers::pi, angle, 1) << channel;
            EXPECT_NEAR(CellAt<float>(degrees, x, y, channel), degree, 0.01) << channel;
        }
        // Light without polarisation must give exactly 0 and not merely a small number, so there
        // is no tolerance here.
        EXPECT_EQ(CellAt<float>(degrees, 12, 320, channel), 0);
        EXPECT_EQ(CellAt<float>(degrees, 96, 160, channel), 0) << "not even at the edges of the star";
    }
}

using PolarizedScene = InitialisedCameraTest;

TEST_F(PolarizedScene, AngleAndDegreeAreThoseOfTheFilters)
{
    camera->PixelFormat->SetValue(PixelFormat_Polarized8);
    ExpectTheFilters(Grab());
}

TEST_F(PolarizedScene, TheGlareOnTheLabelGoes)
{
    const ImagePtr plain = Grab();
    camera->PixelFormat->SetValue(PixelFormat_Polarized8);
    const ImagePtr frame = Grab(), reduced = Polar::CreateGlareReduced(frame);
    // The plain frame has full resolution and is indexed by the pixel itself. The glare is 0.6
    // behind one filter and 0 behind the one across it, so a plain pixel sees their mean, 0.3 or
    // about 77 grey levels. That is what the reduced picture must lack.
    EXPECT_NEAR(SamplesOf(plain).at(62 * plain->GetWidth() + 346) - CellAt<uint8_t>(reduced, 346, 62), 0.3 * 255, 10);

    for (const auto& [quadrant, glare] : {std::pair(POLARIZATION_QUADRANT_0, 0.0), std::pair(POLARIZATION_QUADRANT_90, 0.6)}) {
        // The second place, at (298, 26), serves as the reference without glare. Behind the filter
        // at 90 degrees the two differ by 0.6 * 255 = 153, behind the one at 0 degrees not at all.
        const ImagePtr filtered = Polar::ExtractPolarQuadrant(frame, quadrant);
        EXPECT_NEAR(CellAt<uint8_t>(filtered, 346, 62) - CellAt<uint8_t>(filtered, 298, 26), glare * 255, 2) << quadrant;
    }
}

struct PolarizedColourScene : InitialisedCameraTest
{
    PolarizedColourScene()
        : InitialisedCameraTest("SimU3V/Cam0")
    {}
};

TEST_F(PolarizedColourScene, AngleAndDegreeAreThoseOfTheFiltersInEveryColour)
{
    camera->PixelFormat->SetValue(PixelFormat_BayerRGPolarized8);
    ExpectTheFilters(Grab());
}

TEST_F(PolarizedColourScene, ColourFiltersCoverWholeCells)
{
    camera->PixelFormat->SetValue(PixelFormat_BayerRGPolarized8);
    camera->TestPattern->SetValue(TestPattern_SensorTestPattern);
    const ImagePtr frame = Grab();
    const std::vector<uint8_t> samples = SamplesOf(frame);
    // Both columns are multiples of four, the period of the mosaic, so x and y below are also
    // positions within the mosaic.
    constexpr size_t redBar = 440, blueBar = 520;
    for (size_t y = 0; y < 4; ++y) {
        for (size_t x = 0; x < 4; ++x) {
            const size_t pixel = y * frame->GetWidth() + x;
            // One colour covers a whole cell of four polarisers: red the upper left 2x2 pixels,
            // blue the lower right ones.
            EXPECT_EQ(samples.at(pixel + redBar), x < 2 && y < 2 ? 255 : 0);
            EXPECT_EQ(samples.at(pixel + blueBar), x >= 2 && y >= 2 ? 255 : 0);
        }
    }
}

} // namespace

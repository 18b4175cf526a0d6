/*
 * Grabs the simulated scene through a polarisation camera and compares the pixels with what the
 * things in it were given. The tests pick a pixel format, grab, and take blocks of 2 by 2 pixels,
 * whose four polarisers together yield angle and degree. The last one reads raw rows instead.
 */
#include <tests/support/CameraTest.h>

#include <cmath>
#include <numbers>

namespace {

class PolarisedScene : public InitialisedCameraTest
{
protected:
    PolarisedScene()
        : InitialisedCameraTest("SimU3V/Cam0")
    {}

    ImagePtr GrabAs(PixelFormatEnums format)
    {
        camera->PixelFormat->SetValue(format);
        return Grab();
    }
};

/// The samples of the cell whose top left pixel is given, named by their polarisers.
struct Cell
{
    Cell(const ImagePtr& image, size_t x, size_t y)
    {
        const uint8_t* top = static_cast<const uint8_t*>(image->GetData()) + y * image->GetStride() + x;
        at90 = top[0];
        at45 = top[1];
        at135 = top[image->GetStride()];
        at0 = top[image->GetStride() + 1];
    }
    // The arctangent yields twice the angle, so 90 stands where 180 would turn radians into
    // degrees. Adding 180 before the remainder keeps the result from being negative: for 160
    // degrees the arctangent is -40, half of it -20, plus 180 is 160; for 30 it is 30 + 180 = 210,
    // wrapped to 30.
    double Angle() const { return std::fmod(std::atan2(at45 - at135, at0 - at90) * 90 / std::numbers::pi + 180, 180); }
    double Degree() const { return std::hypot(at45 - at135, at0 - at90) / (at0 + at90); }

    double at0, at45, at90, at135;
};

} // namespace

TEST_F(PolarisedScene, ThingsHaveTheAngleAndDegreeThatTheyWereGiven)
{
    const struct
    {
        size_t x, y;
        double angle, degree;
    } things[] = {{48, 320, 30, 0.9}, {100, 320, 75, 0.6}, {152, 320, 160, 0.3}};
    for (const PixelFormatEnums format : {PixelFormat_Polarized8, PixelFormat_BayerRGPolarized8}) {
        const ImagePtr image = GrabAs(format);
        for (const auto& [x, y, angle, degree] : things) {
            EXPECT_NEAR(Cell(image, x, y).Angle(), angle, 1) << format;
            EXPECT_NEAR(Cell(image, x, y).Degree(), degree, 0.01) << format;
        }
        EXPECT_EQ(Cell(image, 96, 160).Degree(), 0) << "not even at the edges of the star";
    }
}

TEST_F(PolarisedScene, OnePolariserRemovesTheGlare)
{
    const ImagePtr image = GrabAs(PixelFormat_Polarized8);
    const Cell inGlare(image, 346, 62), beside(image, 298, 26);
    EXPECT_NEAR(inGlare.at0, beside.at0, 1);
    EXPECT_NEAR(inGlare.at90, beside.at90 + 2 * 0.3 * 255, 2);
}

TEST_F(PolarisedScene, ColourFiltersCoverWholeCells)
{
    camera->TestPattern->SetValue(TestPattern_SensorTestPattern);
    const ImagePtr image = GrabAs(PixelFormat_BayerRGPolarized8);
    constexpr size_t redBar = 440, blueBar = 520;
    for (size_t y = 0; y < 4; ++y) {
        const uint8_t* row = static_cast<const uint8_t*>(image->GetData()) + y * image->GetStride();
        for (size_t x = 0; x < 4; ++x) {
            // Both bars begin at a multiple of four, where the colour pattern starts: red fills
            // the upper left 2 by 2 pixels, blue the lower right.
            EXPECT_EQ(row[redBar + x], x < 2 && y < 2 ? 255 : 0);
            EXPECT_EQ(row[blueBar + x], x >= 2 && y >= 2 ? 255 : 0);
        }
    }
}

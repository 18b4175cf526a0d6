// A program of its own: the loader gives it the variables that it sets in its own memory, and the library must look there.
#include <vexmora/Vexmora.h>

#include <iostream>

int main()
{
    using namespace Vexmora;
    uint16_t disparity = 100;
    const ImagePtr disparities = Image::Create(1, 1, 0, 0, PixelFormat_Mono16, &disparity);
    StereoCameraParameters calibration{};
    calibration.baseline = 5; // metres
    calibration.focalLength = 1000;
    calibration.disparityScaleFactor = 1;
    float nearest = 0, farthest = 0;
    constexpr uint16_t tooFar = 7;

    ImageUtilityStereo::maxDepthThresholdInMeter = 49; // the pixel is at 50
    const ImagePtr depths = ImageUtilityStereo::CreateDepthImage(disparities, calibration, tooFar, nearest, farthest);
    const uint16_t depth = *static_cast<const uint16_t*>(depths->GetData());
    if (depth != tooFar)
        std::cerr << "The library hasn't seen the threshold: " << depth << " mm\n";
    return depth == tooFar ? 0 : 1;
}

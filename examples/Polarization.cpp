// Polarisation: a sensor with four polarisers in every cell tells how light is polarised, and sees through reflections.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>

using namespace Vexmora;

/// Saves an image of floats in grey: black and white are the ends of the range that it can have.
void SaveAsGrey(const ImagePtr& image, const char* file)
{
    ImageUtility::CreateNormalized(image, PixelFormat_Mono8, DATA_RANGE_ABSOLUTE)->Save(file);
}

void SavePictures(const ImagePtr& frame)
{
    SaveAsGrey(ImageUtilityPolarization::CreateAolp(frame), "polarization-angle.png");  // 0 to π
    SaveAsGrey(ImageUtilityPolarization::CreateDolp(frame), "polarization-degree.png"); // 0 to 1
    ImageUtilityPolarization::ExtractPolarQuadrant(frame, POLARIZATION_QUADRANT_90)->Save("polarization-90.png");
    ImageUtilityPolarization::CreateGlareReduced(frame)->Save("polarization-without-glare.png");
    std::cout << "Saved polarization-angle.png, -degree.png, -90.png and -without-glare.png\n";
}

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            *camera->PixelFormat = "Polarized8"; // without this format, the exception says so
            camera->BeginAcquisition();
            SavePictures(RequireWhole(camera->GetNextImage(1000)));
            camera->EndAcquisition();
            *camera->PixelFormat = "Mono8";
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

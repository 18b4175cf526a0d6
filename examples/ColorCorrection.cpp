// Colour correction: a matrix for the camera's sensor and the light turns the sensor's colours into those that people see.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>
#include <string>

using namespace Vexmora;

/// One frame in RGB8 from the first camera that has colours; an empty handle if there is none.
ImagePtr GrabColors(const CameraList& cameras)
{
    ImagePtr picture;
    for (unsigned int i = 0; i < cameras.GetSize() && !picture.IsValid(); ++i) {
        CameraPtr camera = cameras.GetByIndex(i);
        InitWithDefaults(camera);
        if (std::string(camera->PixelFormat->ToString().c_str()).find("Bayer") == 0) {
            // The simulated sensor sees perfect colours unless it is told otherwise. Real ones don't have this feature.
            const GenApi::CBooleanPtr crosstalk = camera->GetNodeMap().GetNode("SimulatorColorCrosstalk");
            if (crosstalk.IsValid())
                crosstalk->SetValue(true);
            camera->BeginAcquisition();
            picture = ImageProcessor().Convert(RequireWhole(camera->GetNextImage(1000)), PixelFormat_RGB8);
            camera->EndAcquisition();
        }
        camera->DeInit();
    }
    return picture;
}

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        const ImagePtr picture = GrabColors(system->GetCameras());
        system->ReleaseInstance();
        if (!picture.IsValid()) {
            std::cerr << "There is no free colour camera.\n";
            return 1;
        }
        picture->Save("colors-sensor.png");

        CCMSettings settings;
        settings.Application = VEXMORA_CCM_APPLICATION_GENERIC;
        settings.Sensor = VEXMORA_CCM_SENSOR_IMX250;
        settings.ColorTemperature = VEXMORA_CCM_COLOR_TEMP_CLOUDY_6500K;
        settings.ColorSpace = VEXMORA_CCM_COLOR_SPACE_OFF; // the default, SRGB, also brightens a linear picture for the screen
        ImageUtilityCCM::CreateColorCorrected(picture, settings)->Save("colors-built-in.png");

        // A matrix from a calibration of your own: three factors for the new red, three for green, three for blue.
        settings.CustomCCMCode = ImageUtilityCCM::EncryptColorCorrectionMatrix("1.2,-0.1,-0.1, -0.2,1.3,-0.1, 0,-0.3,1.3");
        ImageUtilityCCM::CreateColorCorrected(picture, settings)->Save("colors-custom.png");
        std::cout << "Saved colors-sensor.png, colors-built-in.png and colors-custom.png\n";
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

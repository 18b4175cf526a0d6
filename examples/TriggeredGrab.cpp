// One picture for each part: software trigger.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>

using namespace Vexmora;

/// An empty handle when no picture came in time.
ImagePtr TakePicture(Camera& camera)
{
    camera.TriggerSoftware->Execute();
    try {
        return camera.GetNextImage(1000);
    } catch (const Exception& e) {
        if (e != VEXMORA_ERR_TIMEOUT)
            throw;
    }
    // It may still come, and would be taken for the next part's: a stop drops it.
    camera.EndAcquisition();
    camera.BeginAcquisition();
    return ImagePtr();
}

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            camera->TriggerSelector->SetValue(TriggerSelector_FrameStart);
            camera->TriggerSource->SetValue(TriggerSource_Software);
            camera->TriggerMode->SetValue(TriggerMode_On);

            camera->BeginAcquisition();
            for (int part = 1; part <= 5; ++part) {
                const ImagePtr image = TakePicture(*camera.get());
                const bool isGood = image.IsValid() && !image->IsIncomplete();
                std::cout << "part " << part << ": " << (isGood ? "a picture" : "no picture") << '\n';
            }
            camera->EndAcquisition();

            camera->TriggerMode->SetValue(TriggerMode_Off);
            camera->DeInit();
        } // every handle to a camera must be gone
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

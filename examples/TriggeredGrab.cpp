// Takes pictures when the program says so: software trigger.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>

using namespace Vexmora;

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindCameras(system).GetByIndex(0);
            camera->Init();
            camera->TriggerSelector->SetValue(TriggerSelector_FrameStart);
            camera->TriggerSource->SetValue(TriggerSource_Software);
            camera->TriggerMode->SetValue(TriggerMode_On);

            camera->BeginAcquisition();
            for (int i = 0; i < 5; ++i) {
                camera->TriggerSoftware->Execute();
                ImagePtr image = camera->GetNextImage(1000);
                std::cout << "frame " << image->GetFrameID() << ", " << image->GetWidth() << " x " << image->GetHeight() << '\n';
            }
            camera->EndAcquisition();

            camera->TriggerMode->SetValue(TriggerMode_Off);
            camera->DeInit();
        } // every handle to a camera must be gone
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

// Events of the camera itself: here the end of every exposure, long before the image has arrived.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <atomic>
#include <iostream>

using namespace Vexmora;

// Counts the camera's exposure-end events while main grabs ten images. Notification and handler
// are set up before acquisition begins, and the handler is removed before DeInit. The count then
// decides the exit code.
struct Exposures : DeviceEventHandler
{
    std::atomic<int> count{0};

    void OnDeviceEvent(gcstring name) override
    {
        DeviceEventExposureEndData data;
        DeviceEventUtility::ParseDeviceEventExposureEnd(GetEventPayloadData(), GetEventPayloadDataSize(), data);
        // Counts first, then compares: events 1 to 5 are printed, later ones are only counted.
        if (++count <= 5)
            std::cout << name << ": frame " << data.frameId << '\n';
    }
};

int main()
{
    // Outlives the try block, so the count can still be read after the system is released.
    Exposures exposures;
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            camera->EventSelector->SetValue(EventSelector_ExposureEnd);
            camera->EventNotification->SetValue(EventNotification_On);
            camera->RegisterEventHandler(exposures, "EventExposureEnd");

            camera->BeginAcquisition();
            // The images themselves are dropped at once; the loop keeps the camera exposing while
            // events come in.
            for (int i = 0; i < 10; ++i)
                camera->GetNextImage(1000);
            camera->EndAcquisition();

            camera->UnregisterEventHandler(exposures);
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
    std::cout << exposures.count << " exposures\n";
    return exposures.count > 0 ? 0 : 1;
}

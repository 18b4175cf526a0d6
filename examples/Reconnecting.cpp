// Going on after a camera was unplugged: run it, pull the cable, and plug it in again.
//
//   Reconnecting [seconds]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <chrono>
#include <cstdlib>
#include <iostream>
#include <thread>

using namespace Vexmora;
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

// A camera that has lost its power has lost its settings too: make them at every start.
void Start(Camera& camera)
{
    camera.Init();                                             // does nothing the second time
    if (camera.AcquisitionMode->GetAccessMode() == GenApi::RW) // some cameras have one mode only
        camera.AcquisitionMode->SetValue(AcquisitionMode_Continuous);
    camera.BeginAcquisition();
    std::cout << camera.GetDeviceSerialNumber() << " streams\n";
}

// An unplugged camera stops by itself and comes back as the same object, so one handle serves from beginning to end.
int GrabUntil(Clock::time_point end, ISystem& system, Camera& camera)
{
    int frames = 0;
    while (Clock::now() < end) {
        try {
            if (camera.IsStreaming()) {
                if (!camera.GetNextImage(1000)->IsIncomplete())
                    ++frames;
            } else if (camera.IsValid()) {
                Start(camera);
            } else {
                std::this_thread::sleep_for(200ms);
                system.UpdateCameras(); // not every interface announces a camera by itself
            }
        } catch (const Exception& e) { // the cable can be pulled during any call
            std::cerr << "after " << frames << " frames: " << e.what() << '\n';
            std::this_thread::sleep_for(200ms);
        }
    }
    return frames;
}

int main(int count, char** arguments)
{
    const std::chrono::seconds duration(count > 1 ? std::atoi(arguments[1]) : 1);
    try {
        SystemPtr system = System::GetInstance();
        CameraPtr camera = FindCameras(system).GetByIndex(0);
        Start(*camera.get());
        std::cout << GrabUntil(Clock::now() + duration, *system.get(), *camera.get()) << " frames\n";

        if (camera->IsStreaming())
            camera->EndAcquisition();
        if (camera->IsValid())
            camera->DeInit();
        camera = CameraPtr();
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

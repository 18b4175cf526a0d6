// Cameras that come and go: run it, then plug or unplug one. When nothing has come by half-time, it plugs in a simulated camera.
//
//   HotPlugging [seconds]

#include <vexmora/Vexmora.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <iostream>
#include <string>
#include <thread>

using namespace Vexmora;

struct Plugging : InterfaceEventHandler
{
    std::atomic<int> arrivals{0};

    void OnDeviceArrival(CameraPtr camera) override
    {
        ++arrivals;
        std::cout << camera->GetDeviceSerialNumber() << " arrived\n";
    }
    void OnDeviceRemoval(CameraPtr camera) override { std::cout << camera->GetDeviceSerialNumber() << " left\n"; }
};

// Only the producer of simulated cameras has this command.
void PlugInSimulatedCamera(const SystemPtr& system)
{
    const GenApi::CCommandPtr plug = system->GetTLNodeMap().GetNode("SimulatorPlugStereoCamera");
    if (plug.IsValid())
        plug->Execute();
}

int main(int count, char** arguments)
{
    const std::chrono::seconds duration(count > 1 ? std::atoi(arguments[1]) : 1);
    Plugging plugging;
    try {
        SystemPtr system = System::GetInstance();
        system->RegisterEventHandler(plugging);
        try {
            std::cout << system->GetCameras().GetSize() << " cameras\n";
        } catch (const Exception& e) { // other programs have them all
            std::cerr << e.what() << '\n';
        }
        std::cout << "Watching for " << duration.count() << " s\n";
        std::this_thread::sleep_for(duration / 2.0);
        if (plugging.arrivals == 0)
            PlugInSimulatedCamera(system);
        std::this_thread::sleep_for(duration / 2.0);
        system->UnregisterEventHandler(plugging);
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

// Cameras that come and go: run it, then plug or unplug one.
//
//   HotPlugging [seconds]

#include <vexmora/Vexmora.h>

#include <chrono>
#include <iostream>
#include <string>
#include <thread>

using namespace Vexmora;

struct Plugging : InterfaceEventHandler
{
    void OnDeviceArrival(CameraPtr camera) override { std::cout << camera->GetDeviceSerialNumber() << " arrived\n"; }
    void OnDeviceRemoval(CameraPtr camera) override { std::cout << camera->GetDeviceSerialNumber() << " left\n"; }
};

int main(int count, char** arguments)
{
    const int seconds = count > 1 ? std::stoi(arguments[1]) : 1;
    Plugging plugging;
    try {
        SystemPtr system = System::GetInstance();
        system->RegisterEventHandler(plugging);
        std::cout << system->GetCameras().GetSize() << " cameras; watching for " << seconds << " s\n";
        std::this_thread::sleep_for(std::chrono::seconds(seconds));
        system->UnregisterEventHandler(plugging);
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

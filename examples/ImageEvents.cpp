// Hears every image on a thread of the library, in place of waiting for it.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <atomic>
#include <chrono>
#include <iostream>
#include <thread>

using namespace Vexmora;

struct Counter : ImageEventHandler
{
    std::atomic<int> complete{0};
    std::atomic<int> incomplete{0};

    void OnImageEvent(ImagePtr image) override
    {
        ++(image->IsIncomplete() ? incomplete : complete);
    } // the buffer goes back when the last handle is gone: be quick, or copy what you need
};

int main()
{
    Counter counter;
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindCameras(system).GetByIndex(0);
            camera->Init();
            camera->RegisterEventHandler(counter);
            camera->BeginAcquisition();
            std::this_thread::sleep_for(std::chrono::seconds(1));
            camera->EndAcquisition();
            camera->UnregisterEventHandler(counter); // before DeInit, and before the handler is destroyed
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
    std::cout << counter.complete << " images, " << counter.incomplete << " incomplete\n";
    return counter.complete > 0 ? 0 : 1;
}

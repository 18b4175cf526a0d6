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
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            camera->RegisterEventHandler(counter);
            camera->BeginAcquisition();
            for (int wait = 0; counter.complete < 20 && wait < 100; ++wait)
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
            camera->EndAcquisition();
            camera->UnregisterEventHandler(counter); // before DeInit, and before the handler is destroyed
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
    std::cout << counter.complete << " images, " << counter.incomplete << " incomplete\n";
    return counter.complete > 0 ? 0 : 1;
}

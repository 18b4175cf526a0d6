// Images that arrive in memory of your own, such as memory that is shared with another process or pinned for a graphics card.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <cstdint>
#include <iostream>
#include <vector>

using namespace Vexmora;

void Grab(Camera& camera)
{
    // Set size, pixel format and chunk data first: they decide the payload size. USB3 cameras send whole packets of 1024 bytes.
    const uint64_t packet = 1024, bufferCount = 8;
    const uint64_t bufferSize = (uint64_t(camera.PayloadSize->GetValue()) + packet - 1) / packet * packet;
    std::vector<uint8_t> memory(bufferCount * bufferSize);

    camera.SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    camera.SetUserBuffers(memory.data(), memory.size());
    try {
        camera.BeginAcquisition();
        std::cout << camera.GetUserBufferCount() << " buffers of " << camera.GetUserBufferSize() << " bytes\n";
        for (int i = 0; i < 10; ++i) {
            const ImagePtr image = camera.GetNextImage(1000);
            const auto* pixels = static_cast<const uint8_t*>(image->GetData());
            std::cout << "frame " << image->GetFrameID() << " lies at byte " << pixels - memory.data() << " of our memory\n";
        }
    } catch (const Exception&) { // neither this acquisition nor the next one may write into memory that is gone
        camera.SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY);
        if (camera.IsStreaming())
            camera.EndAcquisition();
        throw;
    }
    camera.EndAcquisition();
    camera.SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY);
}

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            Grab(*camera.get());
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

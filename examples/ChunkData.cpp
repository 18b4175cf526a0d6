// Chunk data: the camera says with every image how it was taken.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>

using namespace Vexmora;

// Grabs five images at rising exposure times and prints the exposure time and gain that each image
// carries with it. Chunk mode and both chunks are turned on before acquisition begins, and chunk
// mode is turned off again after it ends.
void Enable(Camera& camera, ChunkSelectorEnums chunk)
{
    // The selector goes first: ChunkEnable acts on whichever chunk is selected at that moment.
    camera.ChunkSelector->SetValue(chunk);
    camera.ChunkEnable->SetValue(true);
}

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            // The inner block drops this handle before ReleaseInstance, which can't succeed while
            // a camera is held.
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            camera->ChunkModeActive->SetValue(true);
            Enable(*camera.get(), ChunkSelector_ExposureTime);
            Enable(*camera.get(), ChunkSelector_Gain);

            camera->BeginAcquisition();
            for (int i = 1; i <= 5; ++i) {
                camera->ExposureTime->SetValue(1000.0 * i);
                ImagePtr image = camera->GetNextImage(1000);
                const ChunkData& chunks = image->GetChunkData();
                std::cout << "frame " << image->GetFrameID() << ": exposed for " << chunks.GetExposureTime() << " us at gain "
                          << chunks.GetGain() << '\n';
            }
            camera->EndAcquisition();
            camera->ChunkModeActive->SetValue(false);
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

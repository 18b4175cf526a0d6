// The frame of a program that runs for years: it waits for its camera, and goes on after a pulled cable or a power cut.
//
//   Reconnecting [seconds, 0 for years] [serial number]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <string>
#include <thread>
#include <unistd.h>

using namespace Vexmora;

std::atomic<bool> isEnding{false};

/// Returns when the program is to end. Throws when the camera can't go on; then call it again.
void Grab(const CameraPtr& camera)
{
    // Only a fresh start helps a camera that was lost, and without power it has lost its settings too.
    if (camera->IsStreaming())
        camera->EndAcquisition();
    camera->DeInit();
    InitWithDefaults(camera);
    camera->BeginAcquisition();
    std::cout << camera->GetDeviceSerialNumber() << " streams" << std::endl;

    while (!isEnding) {
        const ImagePtr image = camera->GetNextImage(1000); // with a trigger a time-out may be no failure: see InspectParts.cpp
        if (image->IsIncomplete())
            std::cerr << Image::GetImageStatusDescription(image->GetImageStatus()) << '\n';
    }
    camera->EndAcquisition();
    camera->DeInit();
}

/// Finds the camera and grabs from it, again and again until the program is to end.
void Run(const SystemPtr& system, const std::string& serial)
{
    while (!isEnding) {
        try {
            system->UpdateProducers(); // one may not have been ready when the machine started
            // On another port the camera is another object, so look for it each time.
            if (const CameraPtr camera = system->GetCameras().GetBySerial(serial); camera.IsValid())
                Grab(camera);
            else
                std::cerr << "Waiting for camera " << serial << '\n';
        } catch (const Exception& e) {
            std::cerr << "Waiting for camera " << serial << ": " << e.what() << '\n';
        }
        if (!isEnding)
            std::this_thread::sleep_for(std::chrono::seconds(1));
    }
}

int main(int count, char** arguments)
{
    for (int signal : {SIGTERM, SIGINT, SIGALRM, SIGPIPE})
        std::signal(signal, [](int) { isEnding = true; });
    alarm(count > 1 ? unsigned(std::atoi(arguments[1])) : 1);
    try {
        SystemPtr system = System::GetInstance();
        Run(system, count > 2 ? arguments[2] : "23010001"); // the number of a simulated camera
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

// Saves a camera's settings in a text file, and brings them back: to the same camera, or to another one of its model.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <cerrno>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string>
#include <system_error>

using namespace Vexmora;

// A file that was cut off loads like a whole one. So the old file stays until the new one is complete.
static void Save(CameraPtr camera, const std::string& path)
{
    GenApi::CFeatureBag bag;
    if (bag.StoreToBag(&camera->GetNodeMap()) == 0) // throws when the camera has gone
        throw std::runtime_error("The camera marks no feature as a setting");
    const std::string newPath = path + ".new";
    std::ofstream file(newPath);
    file << bag;
    file.close();
    if (!file || std::rename(newPath.c_str(), path.c_str()) != 0)
        throw std::system_error(errno, std::generic_category(), path);
}

static bool Load(CameraPtr camera, const std::string& path)
{
    GenApi::CFeatureBag bag;
    std::ifstream file(path);
    if (!(file >> bag)) // throws unless the file holds settings
        return false;   // its last line was cut off

    GenICam::gcstring_vector problems;
    const bool isAsSaved = bag.LoadFromBag(&camera->GetNodeMap(), true, &problems); // true: read everything back
    for (const GenICam::gcstring& problem : problems)
        std::cerr << problem.c_str() << '\n';
    return isAsSaved;
}

static void Print(const char* when, CameraPtr camera)
{
    std::cout << when << ": " << camera->Width->GetValue() << " x " << camera->Height->GetValue() << " pixels\n";
}

int main()
{
    try {
        bool isGood = false;
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            camera->Init();
            if (IsWritable(camera->AcquisitionStop))
                camera->AcquisitionStop->Execute(); // a camera that is acquiring locks features such as the width
            Save(camera, "settings.txt");
            Print("saved", camera);

            camera->Width->SetValue(camera->Width->GetMin());
            camera->Height->SetValue(camera->Height->GetMin());
            Print("changed", camera);

            isGood = Load(camera, "settings.txt");
            Print("loaded", camera);
            camera->DeInit();
        } // every handle to a camera must be gone
        system->ReleaseInstance();
        if (!isGood)
            std::cerr << "Not all settings were loaded\n";
        return isGood ? 0 : 1;
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

// The first program: finds all cameras, sets a few features, grabs for some seconds from each and saves pictures.
//
//   GrabAndSave [seconds per camera] [folder for the pictures]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <algorithm>
#include <chrono>
#include <cinttypes>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <string>
#include <unistd.h>
#include <vector>

using namespace Vexmora;
using Clock = std::chrono::steady_clock;

struct Result
{
    std::string camera;
    uint64_t frames = 0;
    uint64_t lost = 0;
    double seconds = 0;
    std::vector<std::string> files;
};

void ListCameras(const CameraList& cameras)
{
    std::printf("%-12s %-28s %-12s %s\n", "serial", "model", "type", "device ID");
    for (unsigned int i = 0; i < cameras.GetSize(); ++i) {
        CameraPtr camera = cameras.GetByIndex(i);
        // Each feature is a member. What the transport layer knows of a camera is there before Init.
        TransportLayerDevice& device = camera->deviceView;
        try {
            std::printf("%-12s %-28s %-12s %s\n", device.DeviceSerialNumber->GetValue().c_str(),
                        device.DeviceModelName->GetValue().c_str(), device.DeviceType->ToString().c_str(),
                        camera->GetDeviceID().c_str());
        } catch (const Exception& e) {
            std::cerr << camera->GetDeviceID() << ": " << e.what() << '\n';
        }
    }
}

// A colour camera sends a mosaic, with one colour in each pixel: the processor works out the other two.
void SavePicture(const ImageProcessor& processor, const ImagePtr& image, const std::string& file)
{
    const bool isMosaic = std::string(image->GetPixelFormatName().c_str()).find("Bayer") == 0;
    (isMosaic ? processor.Convert(image, PixelFormat_RGB8) : image)->Save(file.c_str());
}

Result Grab(Camera& camera, double seconds, const std::string& folder)
{
    Result result;
    result.camera = camera.GetDeviceSerialNumber().c_str();
    std::replace(result.camera.begin(), result.camera.end(), '/', '_'); // it becomes part of file names
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_GRADIENT_CORRECTED);

    camera.BeginAcquisition();
    const auto start = Clock::now();
    auto elapsed = [&] { return std::chrono::duration<double>(Clock::now() - start).count(); };
    const size_t pictures = 3;
    uint64_t last = 0;
    const bool isWatched = isatty(STDOUT_FILENO);
    double nextReport = 0;

    while (elapsed() < seconds) {
        ImagePtr image = camera.GetNextImage(1000);          // waits at most a second
        if (result.frames > 0 && image->GetFrameID() > last) // a camera's numbers may start again
            result.lost += image->GetFrameID() - last - 1;   // a gap in them is a lost frame
        last = image->GetFrameID();
        ++result.frames;

        if (image->IsIncomplete()) {
            ++result.lost;
            std::cerr << '\n' << Image::GetImageStatusDescription(image->GetImageStatus()) << '\n';
        } else if (result.files.size() < pictures && elapsed() >= seconds * double(result.files.size()) / pictures) {
            const std::string file = folder + "/" + result.camera + "-" + std::to_string(result.files.size() + 1) + ".png";
            SavePicture(processor, image, file);
            result.files.push_back(file);
        }
        if (isWatched && elapsed() >= nextReport) {
            std::printf("\r%s: %.0f s, %" PRIu64 " frames", result.camera.c_str(), elapsed(), result.frames);
            std::fflush(stdout);
            nextReport += 0.25;
        }
    } // the handle goes, and with it the buffer goes back to the camera

    result.seconds = elapsed();
    camera.EndAcquisition();
    if (isWatched)
        std::printf("\n");
    return result;
}

void LetGo(Camera& camera)
{
    try {
        if (camera.IsStreaming())
            camera.EndAcquisition();
        if (camera.IsValid()) // one that was unplugged has let go by itself
            camera.DeInit();
    } catch (const Exception& e) {
        std::cerr << camera.GetDeviceID() << ": " << e.what() << '\n';
    }
}

void PrintResults(const std::vector<Result>& results)
{
    std::printf("\n%-12s %8s %10s %6s  %s\n", "serial", "frames", "frames/s", "lost", "pictures");
    for (const Result& result : results) {
        std::printf("%-12s %8" PRIu64 " %10.1f %6" PRIu64 " ", result.camera.c_str(), result.frames,
                    double(result.frames) / result.seconds, result.lost);
        for (const std::string& file : result.files)
            std::printf(" %s", file.c_str());
        std::printf("\n");
    }
}

int main(int count, char** arguments)
{
    const double seconds = count > 1 ? std::atof(arguments[1]) : 1;
    const std::string folder = count > 2 ? arguments[2] : ".";
    if (!(seconds > 0)) {
        std::cerr << "Usage: GrabAndSave [seconds per camera] [folder for the pictures]\n";
        return 2;
    }
    try {
        SystemPtr system = System::GetInstance();
        CameraList cameras = system->GetCameras();
        if (cameras.GetSize() == 0)
            throw std::runtime_error("No camera was found");
        ListCameras(cameras);

        std::vector<Result> results;
        for (unsigned int i = 0; i < cameras.GetSize(); ++i) {
            CameraPtr camera = cameras.GetByIndex(i);
            try {
                InitWithDefaults(camera);
                if (IsWritable(camera->ExposureTime))
                    camera->ExposureTime->SetValue(std::min(5000.0, camera->ExposureTime->GetMax())); // microseconds
                results.push_back(Grab(*camera.get(), seconds, folder));
            } catch (const Exception& e) { // the other cameras still get their turn
                std::cerr << '\n' << camera->GetDeviceID() << ": " << e.what() << '\n';
            }
            LetGo(*camera.get());
        }
        const bool haveAllDelivered = results.size() == cameras.GetSize();
        cameras.Clear(); // the system can't be released while somebody holds a camera
        system->ReleaseInstance();

        PrintResults(results);
        return haveAllDelivered ? 0 : 1;
    } catch (const std::exception& e) {
        std::cerr << '\n' << e.what() << '\n';
        return 1;
    }
}

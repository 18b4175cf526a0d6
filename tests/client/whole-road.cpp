// The whole road: finds a camera, configures it, grabs, analyses and saves images, and lets everything go.
#include <vexmora/Vexmora.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <iostream>
#include <thread>

using namespace Vexmora;
using namespace Vexmora::GenApi;

// The handlers from here on are passed to the library by reference, and it calls them back; this
// one counts complete images.
struct Frames : ImageEventHandler
{
    // Atomic, so the count holds even if images are delivered on another thread than the one that
    // prints the total in Listen.
    std::atomic<int> count{0};
    void OnImageEvent(ImagePtr image) override
    {
        if (!image->IsIncomplete())
            ++count;
    } // the buffer goes back when the last handle is dropped
};

struct Exposures : DeviceEventHandler
{
    void OnDeviceEvent(gcstring name) override
    {
        DeviceEventExposureEndData data;
        DeviceEventUtility::ParseDeviceEventExposureEnd(GetEventPayloadData(), GetEventPayloadDataSize(), data);
        std::cout << name << ": frame " << data.frameId << '\n';
    }
};

struct Plugging : InterfaceEventHandler
{
    void OnDeviceArrival(CameraPtr camera) override { std::cout << camera->GetDeviceID() << " arrived\n"; }
    void OnDeviceRemoval(CameraPtr camera) override { std::cout << camera->GetDeviceID() << " left\n"; }
};

struct Warnings : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr event) override
    {
        std::cerr << event->GetTimestamp() << ' ' << event->GetPriorityName() << ' ' << event->GetLogMessage() << '\n';
    }
};

// Runs between Init and the first BeginAcquisition, so that Grab and Listen both stream with these
// settings.
void Configure(Camera& camera)
{
    // by name, through the node map
    INodeMap& nodes = camera.GetNodeMap();
    // The cast gives null when the node is missing or isn't a float, and a gain that isn't
    // writable is passed over too, so such a camera keeps its gain.
    if (auto gain = dynamic_cast<IFloat*>(nodes.GetNode("Gain")); gain && gain->GetAccessMode() == RW)
        gain->SetValue(gain->GetMin());

    // typed members, bound by Init
    camera.AcquisitionMode->SetValue(AcquisitionMode_Continuous);
    // Automatic exposure goes off first: while it is on, cameras commonly lock ExposureTime, and
    // the next line would throw.
    camera.ExposureAuto->SetValue(ExposureAuto_Off);
    // With a maximum of 3000 the camera gets 3000, with one of 30000 it gets 5000.
    camera.ExposureTime->SetValue(std::min(5000.0, camera.ExposureTime->GetMax()));
    // Saving files can make Grab slower than the camera; with the newest image only, it doesn't
    // work through a backlog.
    camera.streamView.StreamBufferHandlingMode->SetValue(StreamBufferHandlingMode_NewestOnly);
}

void Grab(Camera& camera)
{
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_BILINEAR);

    camera.BeginAcquisition();
    for (int i = 0; i < 10; ++i) {
        ImagePtr image = camera.GetNextImage(1000);
        // No Release on this path: continue ends the life of the handle, and that returns the
        // buffer.
        if (image->IsIncomplete()) {
            std::cerr << Image::GetImageStatusDescription(image->GetImageStatus()) << '\n';
            continue;
        }
        // From here on the loop works on colour, the converted image, so the camera's buffer
        // needn't wait for statistics and file writing.
        ImagePtr colour = processor.Convert(image, PixelFormat_RGB8);
        image->Release(); // the camera can fill this buffer again

        ImageStatistics statistics;
        statistics.EnableRGBOnly();
        colour->CalculateStatistics(statistics);
        float green = 0;
        statistics.GetMean(STATISTICS_CHANNEL_GREEN, &green);
        std::cout << "frame " << colour->GetFrameID() << ", mean green " << green << '\n';

        colour->Save(("frame" + std::to_string(i) + ".png").c_str());
        if (i == 0)
            ImageUtility::CreateScaled(colour, SCALING_NEAREST_NEIGHBOUR, 0.25)->Save("preview.jpg");
    }
    camera.EndAcquisition();
}

void Listen(Camera& camera)
{
    // Both handlers live in this function and are registered by reference, so they must be
    // unregistered before it returns.
    Frames frames;
    Exposures exposures;
    camera.RegisterEventHandler(frames); // every stream; GetNextImage is refused meanwhile
    camera.RegisterEventHandler(exposures, "EventExposureEnd");
    camera.BeginAcquisition();
    std::this_thread::sleep_for(std::chrono::seconds(2));
    // Streaming stops before the handlers go, and the total is read after both.
    camera.EndAcquisition();
    camera.UnregisterEventHandler(exposures);
    camera.UnregisterEventHandler(frames);
    std::cout << frames.count << " frames by event\n";
}

int main()
{
    // Declared outside the try, so that they outlive system, cameras and camera when an exception
    // unwinds the block.
    Plugging plugging;
    Warnings warnings;
    try {
        SystemPtr system = System::GetInstance();
        const LibraryVersion version = system->GetLibraryVersion();
        std::cout << "library " << version.major << '.' << version.minor << '.' << version.patch << '\n';
        system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_WARN);
        system->RegisterLoggingEventHandler(warnings);
        system->RegisterEventHandler(plugging);

        CameraList cameras = system->GetCameras();
        // With no camera attached, the program still starts and releases the library and ends with
        // 0.
        if (cameras.GetSize() > 0) {
            CameraPtr camera = cameras.GetByIndex(0);
            std::cout << camera->GetDeviceSerialNumber() << '\n';
            camera->Init();
            Configure(*camera.get());
            Grab(*camera.get());
            Listen(*camera.get());
            camera->DeInit();
        }                // the handle goes
        cameras.Clear(); // and the list's share: else ReleaseInstance answers -1004

        system->UnregisterEventHandler(plugging);
        system->UnregisterLoggingEventHandler(warnings);
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n' << e.GetFullErrorMessage() << '\n';
        return 1;
    }
}

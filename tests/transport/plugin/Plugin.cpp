// A plug-in of some host program: it uses the library for one image and leaves nothing behind.
#include <vexmora/Vexmora.h>

#include <atomic>
#include <thread>
#include <vector>

using namespace Vexmora;

namespace {

struct Images : ImageEventHandler
{
    void OnImageEvent(ImagePtr image) override { width = image->GetWidth(); }
    std::atomic<uint64_t> width = 0;
};

struct Messages : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr) override {}
};

} // namespace

/// Gives the width of the image.
extern "C" __attribute__((visibility("default"))) uint64_t Grab()
{
    Images images;
    Messages messages;
    const SystemPtr system = System::GetInstance();
    system->RegisterLoggingEventHandler(messages); // and never unregistered: its code goes with the plug-in
    CameraPtr camera = system->GetCameras().GetByIndex(0);
    camera->Init();
    camera->RegisterEventHandler(images);
    camera->BeginAcquisition();
    while (images.width == 0)
        std::this_thread::yield();
    camera->EndAcquisition();
    camera->UnregisterEventHandler(images);
    camera->DeInit();
    camera = nullptr;
    system->ReleaseInstance();

    // So few rows that one thread does them: those that share larger pictures stay with the process, asleep.
    std::vector<uint8_t> samples(64 * 16);
    ImageProcessor().Convert(Image::Create(64, 16, 0, 0, PixelFormat_BayerRG8, samples.data()), PixelFormat_BGRa8);
    return images.width;
}

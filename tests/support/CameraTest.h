#pragma once

#include <GenApi/Features.h>
#include <tests/support/SystemTest.h>

#include <algorithm>
#include <atomic>
#include <functional>
#include <vector>

using namespace Vexmora;

/// The simulated mono camera, as a client has it.
class CameraTest : public SystemTest
{
protected:
    explicit CameraTest(const std::string& id = "SimGEV/Cam0")
        : camera(GetCamera(id))
    {}
    ~CameraTest() override
    {
        if (camera->IsValid() && camera->IsStreaming())
            camera->EndAcquisition();
        EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "");
    }

    /// Small frames, one per software trigger.
    void InitWithTrigger()
    {
        camera->Init();
        camera->Width->SetValue(64);
        camera->Height->SetValue(16);
        camera->ExposureTime->SetValue(10);
        camera->TriggerMode->SetValue(TriggerMode_On);
    }
    void Trigger(int frames = 1)
    {
        for (int i = 0; i < frames; ++i) {
            camera->TriggerSoftware->Execute();
            std::this_thread::sleep_for(std::chrono::microseconds(10)); // until the exposure is over: no trigger counts before
        }
    }
    /// Frames at the speed of memory: one whenever a buffer is free.
    void SetUnpaced(bool isUnpaced = true)
    {
        GenApi::CBooleanPtr(camera->GetNodeMap().GetNode("SimulatorUnpaced"))->SetValue(isUnpaced);
    }

    /// Goes on with a camera that is new or has been away. The options are those of the simulator's "plug".
    void Plug(const std::string& id, const std::string& options = "")
    {
        simulate("plug " + id + " " + options);
        EXPECT_TRUE(Eventually([&] { return (camera = GetCamera(id)).IsValid(); })) << id;
    }
    void Unplug()
    {
        simulate("unplug " + std::string(camera->GetDeviceID().c_str()));
        EXPECT_TRUE(Eventually([&] {
            system->UpdateCameras();
            return !camera->IsValid();
        }));
        GetFailure([&] { system->UpdateCameras(); }); // returns when the library has finished with the removal
    }

    CameraPtr camera;
};

/// A simulated camera that is initialised, for tests that need its pictures. "SimU3V/Cam0" is the colour camera.
class InitialisedCameraTest : public CameraTest
{
protected:
    explicit InitialisedCameraTest(const std::string& id = "SimGEV/Cam0")
        : CameraTest(id)
    {
        camera->Init();
    }

    /// One frame with the camera's present settings, as a copy that outlives the acquisition.
    ImagePtr Grab()
    {
        camera->BeginAcquisition();
        const ImagePtr frame = camera->GetNextImage(std::chrono::milliseconds(patience).count());
        const ImagePtr copy = Image::Create(frame);
        frame->Release();
        camera->EndAcquisition();
        return copy;
    }
};

/// Notes the frames that it is given.
struct Images : ImageEventHandler
{
    void OnImageEvent(ImagePtr image) override
    {
        frames.Add(image->GetFrameID());
        if (then)
            then();
    }
    Heard<uint64_t> frames;
    std::function<void()> then; ///< runs inside the callback
};

struct ImageLists : ImageListEventHandler
{
    void OnImageListEvent(ImageList images) override
    {
        frames.Add(images.GetByIndex(0)->GetFrameID());
        if (then)
            then();
    }
    Heard<uint64_t> frames;
    std::function<void()> then; ///< runs inside the callback
};

/// Hears the library's log while it exists, from a level up.
class Log : LoggingEventHandler
{
public:
    Log(const SystemPtr& system, VexmoraLogLevel level)
        : m_system(system)
        , m_level(system->GetLoggingEventPriorityLevel())
    {
        m_system->RegisterLoggingEventHandler(*this);
        m_system->SetLoggingEventPriorityLevel(level);
    }
    ~Log() override
    {
        m_system->SetLoggingEventPriorityLevel(m_level);
        m_system->UnregisterLoggingEventHandler(*this);
    }

    /// Lines with this text.
    long Count(const std::string& text)
    {
        return std::ranges::count_if(m_lines.WaitFor(0), [&](const std::string& line) { return line.find(text) != line.npos; });
    }

private:
    void OnLoggingEvent(LoggingEventDataPtr event) override { m_lines.Add(event->GetLogMessage()); }

    const SystemPtr m_system;
    const VexmoraLogLevel m_level;
    Heard<std::string> m_lines;
};

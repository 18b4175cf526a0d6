#pragma once

#include "transport/Simulation.h"

#include <GenApi/Features.h>

#include <atomic>
#include <condition_variable>
#include <mutex>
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
        for (int i = 0; i < frames; ++i)
            camera->TriggerSoftware->Execute();
    }

    CameraPtr camera;
};

/// What a client's handler hears, for another thread that waits for it.
template <class T>
class Heard
{
public:
    void Add(const T& value)
    {
        std::lock_guard lock(m_mutex);
        m_values.push_back(value);
        m_added.notify_all();
    }
    /// Gives what there is after at most five seconds.
    std::vector<T> WaitFor(size_t count)
    {
        std::unique_lock lock(m_mutex);
        m_added.wait_for(lock, std::chrono::seconds(5), [&] { return m_values.size() >= count; });
        return m_values;
    }

private:
    std::mutex m_mutex; // guards the values
    std::condition_variable m_added;
    std::vector<T> m_values;
};

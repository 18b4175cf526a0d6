#include "Simulation.h"

#include <atomic>
#include <mutex>
#include <unistd.h>

using namespace Vexmora;

namespace {

/// What a careless client leaves behind: the library destroys it, or finds it destroyed, when the process ends.
struct Remains
{
    SystemPtr system;
    CameraPtr camera;
    ImagePtr image;
};

/// The library loads the producer here, so that it ends before the remains do.
Remains& Start()
{
    static Remains remains;
    alarm(30); // a process that hangs is ended and fails the test
    remains.system = System::GetInstance();
    remains.camera = remains.system->GetCameras().GetByIndex(0);
    remains.camera->Init();
    return remains;
}

void WaitForTheEnd()
{
    for (;;)
        pause();
}

struct ExitOnImage : ImageEventHandler
{
    void OnImageEvent(ImagePtr) override { std::exit(0); }
};
struct ExitOnArrival : DeviceArrivalEventHandler
{
    void OnDeviceArrival(CameraPtr) override { std::exit(0); }
};
struct ExitOnMessage : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr) override { std::exit(0); }
};

} // namespace

/// The process may end at any moment, with everything still in use.
class ExitTest : public testing::Test
{
protected:
    ExitTest()
    {
        testing::FLAGS_gtest_death_test_style = "threadsafe";
        setenv("VEXMORA_GENTL64_CTI_VS140", SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", 1);
    }
};

#define EXPECT_GOOD_END(...) EXPECT_EXIT(__VA_ARGS__, testing::ExitedWithCode(0), "")

TEST_F(ExitTest, WithoutLettingGo)
{
    EXPECT_GOOD_END({
        Remains& remains = Start();
        remains.camera->BeginAcquisition();
        remains.image = remains.camera->GetNextImage(5000);
        std::exit(0);
    });
}

TEST_F(ExitTest, WhileAnotherThreadWaitsForAnImage)
{
    EXPECT_GOOD_END({
        Remains& remains = Start();
        remains.camera->TriggerMode->SetValue(TriggerMode_On);
        remains.camera->BeginAcquisition();
        std::thread([&remains] {
            try {
                remains.camera->GetNextImage();
            } catch (const Exception&) {
            }
            WaitForTheEnd();
        }).detach();
        sleep(1);
        std::exit(0);
    });
}

TEST_F(ExitTest, InACallback)
{
    EXPECT_GOOD_END({
        static ExitOnImage handler;
        Remains& remains = Start();
        remains.camera->RegisterEventHandler(handler);
        remains.camera->BeginAcquisition();
        WaitForTheEnd();
    });
    EXPECT_GOOD_END({
        static ExitOnArrival handler;
        Start().system->RegisterEventHandler(handler);
        Simulation()("plug SimGEV/Cam1");
        WaitForTheEnd();
    });
    EXPECT_GOOD_END({
        static ExitOnMessage handler;
        Start().system->GetInterfaces().GetByIndex(0)->RegisterEventHandler(handler);
        Simulation()("event SimGEV 0 07000000");
        WaitForTheEnd();
    });
}

TEST_F(ExitTest, WhileAnotherCallbackWaitsForThisOne)
{
    EXPECT_GOOD_END({
        static struct : LoggingEventHandler
        {
            void OnLoggingEvent(LoggingEventDataPtr) override
            {
                ++callers;
                std::lock_guard lock(mutex);
                Eventually([this] { return callers == 2; });
                std::exit(0);
            }
            std::atomic<int> callers = 0;
            std::mutex mutex;
        } handler;
        SystemPtr system = Start().system;
        system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_ERROR);
        system->RegisterLoggingEventHandler(handler);
        const auto log = [] { GetFailure([] { CameraList().GetByIndex(0); }); };
        std::thread(log).detach();
        log();
    });
}

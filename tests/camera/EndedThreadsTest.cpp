// A client's code may end the thread that runs it. Python does so when a script is over.
#include <tests/support/CameraTest.h>

#include <pthread.h>

#include <thread>

namespace {

class EndedThreads : public CameraTest
{
protected:
    EndedThreads() { InitWithTrigger(); }

    static void EndThread() { pthread_exit(nullptr); }
};

struct Change
{
    void Run(GenApi::INode*)
    {
        if (++count == 1)
            pthread_exit(nullptr);
    }
    std::atomic<int> count = 0;
};

} // namespace

TEST_F(EndedThreads, AreThoseOfTheirHandlerAlone)
{
    Images ended, other;
    ended.then = EndThread;
    camera->RegisterEventHandler(ended);
    camera->RegisterEventHandler(other);
    camera->BeginAcquisition();
    Trigger(3);
    EXPECT_EQ(other.frames.WaitFor(3).size(), 3U);
    camera->EndAcquisition();
    EXPECT_EQ(ended.frames.WaitFor(1).size(), 1U);
    camera->UnregisterEventHandler(ended);
    camera->UnregisterEventHandler(other);
    EXPECT_EQ(camera->GetNumImagesInUse(), 0);
}

TEST_F(EndedThreads, LeaveTheWaitForAnImageToOthers)
{
    camera->BeginAcquisition();
    std::thread waiting([&] { camera->GetNextImage(); });
    pthread_cancel(waiting.native_handle());
    waiting.join();
    Trigger();
    camera->GetNextImage(std::chrono::milliseconds(patience).count())->Release();
    camera->EndAcquisition(); // waits for all who wait
}

TEST_F(EndedThreads, LeaveFeaturesAsTheyWereWritten)
{
    for (const GenApi::_ECallbackType type : {GenApi::PostInsideLock, GenApi::PostOutsideLock}) {
        Change change;
        const int64_t handle = GenApi::Register(camera->GetNodeMap().GetNode("Width"), change, &Change::Run, type);
        std::thread([&] { camera->Width->SetValue(128); }).join();
        EXPECT_EQ(camera->Width->GetValue(), 128);
        camera->Width->SetValue(64);
        EXPECT_EQ(change.count, 2) << "later changes are still told";
        GenApi::Deregister(handle);
    }
}

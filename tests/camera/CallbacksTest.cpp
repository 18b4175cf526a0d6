// Whatever a callback calls either works or is refused at once, and then nothing has changed.
#include <tests/support/CameraTest.h>

#include <latch>
#include <optional>

namespace {

using Call = std::function<void()>;
using Answers = std::vector<std::string>;

const std::string works = "", busy = "-1022";

/// Calls a function at the first change of a feature, as long as it exists.
class OnChange
{
public:
    OnChange(const GenApi::INodeMap& nodeMap, const char* feature, GenApi::_ECallbackType type, Call call)
        : m_call(std::move(call))
        , m_handle(GenApi::Register(nodeMap.GetNode(feature), *this, &OnChange::Run, type))
    {}
    OnChange(const CameraPtr& camera, const char* feature, GenApi::_ECallbackType type, Call call)
        : OnChange(camera->GetNodeMap(), feature, type, std::move(call))
    {}
    ~OnChange() { GenApi::Deregister(m_handle); }

private:
    void Run(GenApi::INode*)
    {
        if (m_isArmed.exchange(false))
            m_call();
    }

    const Call m_call;
    std::atomic<bool> m_isArmed = true;
    const int64_t m_handle;
};

class Callbacks : public CameraTest
{
protected:
    Callbacks() { InitWithTrigger(); }

    void Try(const Call& call) { answers.Add(GetFailure(call).substr(0, 5)); }

    /// Everything that changes the camera's state or waits for its threads, and two questions.
    void TryEverything()
    {
        Try([&] { camera->EndAcquisition(); });
        Try([&] { camera->BeginAcquisition(); });
        Try([&] { camera->DeInit(); });
        Try([&] { camera->Init(); });
        Try([&] { camera->UnregisterEventHandler(images); });
        Try([&] { system->ReleaseInstance(); });
        Try([&] { camera->IsInitialized(); });
        Try([&] { system->GetCameras(); });
    }
    const Answers onlyQuestionsWork = {busy, busy, busy, busy, busy, busy, works, works};

    void SendChunks()
    {
        camera->ChunkModeActive->SetValue(true);
        camera->ChunkSelector->SetValue(ChunkSelector_FrameID);
        camera->ChunkEnable->SetValue(true);
    }

    Heard<std::string> answers;
    Images images;
};

} // namespace

TEST_F(Callbacks, InsideTheLockOfANodeMapCannotStartOrStop)
{
    SendChunks();
    camera->RegisterEventHandler(images);
    camera->BeginAcquisition();
    const OnChange callback(camera, "EventTest", GenApi::PostInsideLock, [&] {
        Trigger(); // the stream's thread needs the lock for this frame's chunk data
        TryEverything();
    });
    camera->TestEventGenerate->Execute();
    EXPECT_EQ(answers.WaitFor(8), onlyQuestionsWork);
    Trigger();
    EXPECT_EQ(images.frames.WaitFor(2).size(), 2u);
    camera->UnregisterEventHandler(images);
}

TEST_F(Callbacks, OfEventFeaturesOutsideTheLockCanStartAndStop)
{
    camera->BeginAcquisition();
    const OnChange callback(camera, "EventTest", GenApi::PostOutsideLock, [&] {
        Try([&] { camera->EndAcquisition(); });
        Try([&] { camera->BeginAcquisition(); });
    });
    camera->TestEventGenerate->Execute();
    EXPECT_EQ(answers.WaitFor(2), (Answers{works, works}));
}

TEST_F(Callbacks, OfChunkFeaturesThatThrowCostNoImage)
{
    SendChunks();
    Log log(system, VEXMORA_LOG_LEVEL_ERROR);
    camera->RegisterEventHandler(images);
    camera->BeginAcquisition();
    const OnChange first(camera, "ChunkFrameID", GenApi::PostInsideLock, [] { throw 7; });
    Trigger();
    images.frames.WaitFor(1);
    const OnChange second(camera, "ChunkFrameID", GenApi::PostOutsideLock, [] { throw std::runtime_error("a client's"); });
    Trigger();
    EXPECT_EQ(images.frames.WaitFor(2).size(), 2u);
    camera->EndAcquisition();
    EXPECT_EQ(log.Count("Unable to attach chunk data buffer"), 2);
    camera->UnregisterEventHandler(images);
}

TEST_F(Callbacks, OfChunkFeaturesThatThrowLetTheCameraStopAndLeave)
{
    SendChunks();
    const Call ends[] = {[&] { camera->EndAcquisition(); }, [&] { Unplug(); }};
    for (const Call& end : ends) {
        camera->BeginAcquisition();
        Trigger();
        camera->GetNextImage(30000);
        const OnChange callback(camera, "ChunkFrameID", GenApi::PostInsideLock, [&] { // the feature becomes unreadable
            answers.Add("called");
            throw 7;
        });
        EXPECT_EQ(GetFailure(end), works);
    }
    EXPECT_EQ(answers.WaitFor(2).size(), 2u);
}

TEST_F(Callbacks, OfChunkFeaturesCannotStartStopOrFetch)
{
    SendChunks();
    Answers expected;
    for (const bool hasHandler : {false, true}) {
        if (hasHandler)
            camera->RegisterEventHandler(images);
        camera->BeginAcquisition();
        const OnChange callback(camera, "ChunkFrameID", GenApi::PostOutsideLock, [&] {
            TryEverything();
            Try([&] { camera->GetNextImage(); });
        });
        Trigger(2);
        for (int i = 0; i < 2 && !hasHandler; ++i)
            EXPECT_FALSE(camera->GetNextImage(30000)->IsIncomplete());
        expected.insert(expected.end(), onlyQuestionsWork.begin(), onlyQuestionsWork.end());
        expected.push_back(busy);
        EXPECT_EQ(answers.WaitFor(expected.size()), expected);
        if (hasHandler) {
            EXPECT_EQ(images.frames.WaitFor(2).size(), 2u);
        }
        camera->EndAcquisition();
    }
    camera->UnregisterEventHandler(images);
}

/// The threads that make the images of several streams need the lock.
TEST_F(Callbacks, InsideTheLockOfAStreamCannotWaitForItsThread)
{
    Plug("SimGEV/Stereo", "streams=5");
    InitWithTrigger();
    camera->BeginAcquisition();
    const OnChange callback(camera->GetTLStreamNodeMap(), "StreamCRCCheckEnable", GenApi::PostInsideLock, [&] {
        simulate("frame SimGEV/Stereo/Stream0 9=1"); // too short: the stream says whether checksums tell more
        Trigger();
        Try([&] { camera->GetNextImage(3000); });
    });
    camera->GetTLStreamNodeMap().GetNode("StreamCRCCheckEnable")->InvalidateNode();
    EXPECT_EQ(answers.WaitFor(1), Answers{busy});
}

/// The limit follows the size of the images, and so does each start.
TEST_F(Callbacks, OfTheBufferLimitCanWaitForAStart)
{
    std::thread other;
    const OnChange callback(camera->GetTLStreamNodeMap(), "StreamBufferCountMax", GenApi::PostOutsideLock, [&] {
        other = std::thread([&] { EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), ""); });
        std::this_thread::sleep_for(std::chrono::milliseconds(100)); // the start has the camera to itself
        Try([&] { camera->GetGuiXml(); });
    });
    camera->Width->SetValue(128);
    other.join();
    EXPECT_EQ(answers.WaitFor(1), Answers{works});
}

TEST_F(Callbacks, ThatAStartFiresCannotInterruptIt)
{
    const OnChange callback(camera, "TLParamsLocked", GenApi::PostOutsideLock, [&] { TryEverything(); });
    camera->BeginAcquisition();
    EXPECT_EQ(answers.WaitFor(8), onlyQuestionsWork);
    Trigger();
    EXPECT_EQ(camera->GetNextImage(30000)->GetFrameID(), 1u);
}

TEST_F(Callbacks, OfLoggingHandlersOnTheStreamsThreadCannotStopIt)
{
    struct : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr) override { std::call_once(once, call); }
        std::once_flag once;
        Call call;
    } logging;
    logging.call = [&] { TryEverything(); };
    camera->RegisterEventHandler(images);
    camera->BeginAcquisition();
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_ERROR);
    system->RegisterLoggingEventHandler(logging);
    simulate("fail DSGetBufferInfo -1010");
    Trigger(2);
    EXPECT_EQ(answers.WaitFor(8), onlyQuestionsWork);
    EXPECT_EQ(images.frames.WaitFor(1), std::vector<uint64_t>{2});
    system->UnregisterLoggingEventHandler(logging);
    camera->UnregisterEventHandler(images);
}

/// Whoever cleans up after the cable was pulled holds the list of cameras and the camera's lock, and waits for the callback.
TEST_F(Callbacks, DoNotWaitForTheCleanUpOfTheirCamera)
{
    SendChunks();
    camera->RegisterEventHandler(images);
    for (const char* feature : {"EventTest", "ChunkFrameID"}) {
        camera->BeginAcquisition();
        Heard<std::string> heard;
        const OnChange callback(camera, feature, GenApi::PostOutsideLock, [&] {
            simulate("unplug SimGEV/Cam0");
            Eventually([&] { return !camera->IsValid(); });
            heard.Add(GetFailure([&] { system->GetCameras(); }));
            heard.Add(GetFailure([&] { camera->DeInit(); }).substr(0, 5));
        });
        feature == std::string("EventTest") ? camera->TestEventGenerate->Execute() : Trigger();
        EXPECT_EQ(heard.WaitFor(2), (Answers{works, busy})) << feature;
        simulate("plug SimGEV/Cam0");
        ASSERT_TRUE(Eventually([&] { return camera->IsInitialized(); }));
    }
    camera->UnregisterEventHandler(images);
}

/// The handler's callback needs the lock that the feature's callback holds.
TEST_F(Callbacks, InsideTheLockDoNotWaitForeverForAHandler)
{
    struct : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override { call(); }
        Call call;
    } events;
    std::latch inHandler(1), inLock(1);
    events.call = [&] {
        inHandler.count_down();
        inLock.wait();
        camera->Gain->GetValue();
    };
    camera->RegisterEventHandler(events);
    camera->TestEventGenerate->Execute();
    inHandler.wait();
    const OnChange callback(camera, "Gain", GenApi::PostInsideLock, [&] {
        inLock.count_down();
        Try([&] { camera->UnregisterEventHandler(events); });
    });
    camera->Gain->SetValue(1);
    EXPECT_EQ(answers.WaitFor(1), Answers{busy});
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(events); }), "") << "it is still registered";
}

/// One callback ends and the next, which needs the lock, begins: the client would destroy a handler that is running.
TEST_F(Callbacks, InsideTheLockNeverUnregisterAHandlerThatRuns)
{
    struct : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override { call(); }
        Call call;
    } events;
    std::latch inLock(1);
    std::atomic<int> begun = 0, ended = 0;
    events.call = [&] {
        if (++begun == 1) {
            inLock.wait();
            std::this_thread::sleep_for(std::chrono::milliseconds(5)); // the start of the unregistering can't be seen
        } else {
            camera->Gain->GetValue();
        }
        ++ended;
    };
    camera->RegisterEventHandler(events);
    const int waits = simulate("count EventGetData:4");
    for (int i = 0; i < 3; ++i)
        camera->TestEventGenerate->Execute();
    ASSERT_TRUE(Eventually([&] { return begun == 1 && simulate("count EventGetData:4") >= waits + 3; }));
    const OnChange callback(camera, "Gain", GenApi::PostInsideLock, [&] {
        inLock.count_down();
        const std::string answer = GetFailure([&] { camera->UnregisterEventHandler(events); });
        EXPECT_TRUE(answer.starts_with(busy) || begun == ended) << answer;
    });
    camera->Gain->SetValue(1);
    GetFailure([&] { camera->UnregisterEventHandler(events); });
}

/// Unregistering a list handler waits without a limit, but not for a callback that waits for the caller.
TEST_F(Callbacks, OfTwoListHandlersMayUnregisterEachOther)
{
    ImageLists first, second;
    std::latch inside(2);
    const auto unregister = [&](ImageLists& other) {
        inside.arrive_and_wait();
        Try([&] { camera->UnregisterEventHandler(other); });
    };
    first.then = [&] { unregister(second); };
    second.then = [&] { unregister(first); };
    camera->RegisterEventHandler(first);
    camera->RegisterEventHandler(second);
    camera->BeginAcquisition();
    Trigger();
    EXPECT_EQ(answers.WaitFor(2), (Answers{works, works}));
}

TEST_F(Callbacks, OfDestroyedHandlersBlockNothing)
{
    struct Events : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override {}
    };
    camera->RegisterEventHandler(*std::make_unique<Events>()); // DeInit follows
    for (const bool isStreaming : {false, true}) {
        std::optional<Images> handler(std::in_place);
        camera->RegisterEventHandler(*handler);
        if (!isStreaming)
            handler.reset();
        camera->BeginAcquisition();
        handler.reset();
        EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0); }).substr(0, 5), "-1011");
        Trigger();
        EXPECT_EQ(camera->GetNextImage(30000)->GetFrameID(), 1u);
        camera->EndAcquisition();
    }
}

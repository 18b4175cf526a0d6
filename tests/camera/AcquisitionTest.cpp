#include <camera/BufferLimit.h>
#include <tests/camera/Waiters.h>
#include <tests/support/CameraTest.h>

#include <future>

TEST_F(CameraTest, EndOfAcquisitionWakesEveryWaiter)
{
    InitWithTrigger();
    for (int round = 0; round < 3; ++round) {
        camera->BeginAcquisition();
        auto waits = StartWaiters(simulate, camera, 4);
        camera->EndAcquisition();
        for (auto& wait : waits)
            EXPECT_EQ(wait.get(), "-1012 Stream has been aborted.");
    }
}

/// Clients who ask again at once don't keep the camera from being stopped.
TEST_F(CameraTest, StopsUnderClientsWhoNeverPause)
{
    InitWithTrigger();
    std::atomic<bool> isDone = false;
    std::vector<std::future<void>> clients;
    for (int i = 0; i < 8; ++i)
        clients.push_back(std::async(std::launch::async, [&] {
            while (!isDone)
                GetFailure([&] { camera->GetNextImage(); });
        }));
    for (int round = 0; round < 20; ++round) {
        camera->BeginAcquisition();
        camera->EndAcquisition();
    }
    isDone = true;
}

/// Callbacks of features hold the lock that the stop needs to reach the camera: they mustn't wait for the stop.
TEST_F(CameraTest, StopsUnderAFeatureCallbackThatGrabs)
{
    struct Grabber
    {
        void OnChange(GenApi::INode*)
        {
            // The last that a stop does before it comes to the camera's features is to ask whether it is only monitoring.
            const auto countQuestions = [&] { return simulate("count GCReadPort:DeviceMulticastMonitorMode"); };
            const int before = countQuestions();
            isInside = true;
            GetFailure([&] { camera->GetNextImage(); }); // until the stop begins
            EXPECT_TRUE(Eventually([&] { return countQuestions() > before; }));
            second = GetFailure([&] { camera->GetNextImage(); });
        }
        const Simulation& simulate;
        CameraPtr camera;
        std::atomic<bool> isInside = false;
        std::string second = {};
    } grabber{simulate, camera};
    InitWithTrigger();
    camera->BeginAcquisition();
    const int64_t callback = GenApi::Register(camera->GetNodeMap().GetNode("Gain"), grabber, &Grabber::OnChange);
    auto change = std::async(std::launch::async, [&] { camera->Gain->SetValue(1); });
    EXPECT_TRUE(Eventually([&] { return grabber.isInside.load(); }));
    camera->EndAcquisition();
    change.get();
    GenApi::Deregister(callback);
    EXPECT_EQ(grabber.second, "-1012 Stream has been aborted.");
}

/// Six frames meet four buffers before anybody fetches one: those that don't come are counted.
TEST_F(CameraTest, CountsTheFramesThatItsBufferHandlingGivesUp)
{
    const struct
    {
        StreamBufferHandlingModeEnum mode;
        std::vector<uint64_t> frames;
        int64_t lost, trashed;
    } cases[] = {
        {StreamBufferHandlingMode_OldestFirst, {1, 2, 3, 4}, 2, 0},
        {StreamBufferHandlingMode_OldestFirstOverwrite, {5, 6}, 0, 4},
        {StreamBufferHandlingMode_NewestOnly, {6}, 0, 5},
        {StreamBufferHandlingMode_NewestFirst, {4, 3, 2, 1}, 2, 0},
    };
    InitWithTrigger();
    TransportLayerStream& stream = camera->streamView;
    stream.StreamBufferCountManual->SetValue(4);
    for (const auto& [mode, expected, lost, trashed] : cases) {
        stream.StreamBufferHandlingMode->SetValue(mode);
        stream.StreamResetCounters->Execute();
        camera->BeginAcquisition();
        Trigger(6);
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // six exposures
        std::vector<uint64_t> frames;
        for (size_t i = 0; i < expected.size(); ++i)
            frames.push_back(camera->GetNextImage(1000)->GetFrameID());
        EXPECT_EQ(frames, expected) << mode;
        EXPECT_EQ(stream.StreamLostFrameCount->GetValue(), lost) << mode;
        EXPECT_EQ(stream.StreamLostFrameTrashedCount->GetValue(), trashed) << mode;
        camera->EndAcquisition();
    }
}

/// Somebody else starts and stops a camera whose images are only listened to.
TEST_F(CameraTest, LeavesAMonitoredCameraAlone)
{
    InitWithTrigger();
    simulate("set SimGEV/Cam0 DeviceMulticastMonitorMode 1");
    const int writes = simulate("count GCWritePort:TLParamsLocked");
    camera->BeginAcquisition();
    simulate("set SimGEV/Cam0/remote AcquisitionStart 1");
    Trigger();
    EXPECT_EQ(camera->GetNextImage(1000)->GetFrameID(), 1u);
    camera->EndAcquisition();
    EXPECT_EQ(simulate("count GCWritePort:TLParamsLocked"), writes);
    EXPECT_EQ(simulate("count GCWritePort:AcquisitionStart") + simulate("count GCWritePort:AcquisitionStop"), 0);
}

/// Whatever the producer refuses at a stop, the camera has stopped and every wait has ended.
TEST_F(CameraTest, StopsWhateverFails)
{
    InitWithTrigger();
    for (const char* command : {"fail GCReadPort:DeviceMulticastMonitorMode -1010", "fail GCWritePort:AcquisitionStop -1010",
                                "fail EventKill -1001", "fail GCUnregisterEvent:1 -1001", "fail DSStopAcquisition -1010"}) {
        camera->BeginAcquisition();
        auto waits = StartWaiters(simulate, camera, 1);
        simulate(command);
        EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "") << command;
        EXPECT_FALSE(camera->IsStreaming()) << command;
        EXPECT_NE(waits.front().get(), "") << command;
        EXPECT_EQ(camera->TLParamsLocked->GetValue(), 0) << command;
        EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "") << command;
        simulate("reset");
        InitWithTrigger();
    }
}

/// Some producers have to be told twice, and go on filling buffers until they obey.
TEST_F(CameraTest, LeavesMemoryOfTheClientAloneAfterAStop)
{
    simulate("plain stubborn-stop writer");
    InitWithTrigger();
    std::vector<uint8_t> block(size_t{4} * 64 * 16);
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    camera->SetUserBuffers(block.data(), block.size());
    for (int round = 0; round < 3; ++round) {
        camera->BeginAcquisition();
        Trigger();
        EXPECT_EQ(camera->GetNextImage(30000)->GetFrameID(), 1u);
        EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "");
        std::ranges::fill(block, uint8_t{0});
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_EQ(std::ranges::count(block, 0), int64_t(block.size()));
    }
    EXPECT_EQ(simulate("breaches"), 0);
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY);
}

TEST_F(CameraTest, SaysThatItCannotBeStoppedAndTriesAgain)
{
    const std::string failure =
        "-1001 Could not stop acquisition. The buffers may still be written to. Please try reconnecting the device.";
    InitWithTrigger();
    camera->BeginAcquisition();
    simulate("fail DSStopAcquisition -1001 4"); // each attempt takes two
    EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), failure);
    EXPECT_FALSE(camera->IsStreaming());
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), failure);
    camera->BeginAcquisition();
    Trigger();
    EXPECT_EQ(camera->GetNextImage(30000)->GetFrameID(), 1u);

    simulate("fail DSStopAcquisition -1001 0");
    EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), failure);
    EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "");
    InitWithTrigger();
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "") << "a closed stream doesn't run any more";
    simulate("reset");
}

TEST_F(CameraTest, TakesAnAcquisitionThatHasEndedAlreadyForStopped)
{
    InitWithTrigger();
    camera->BeginAcquisition();
    simulate("fail DSStopAcquisition:0 -1011");
    simulate("fail DSStopAcquisition:1 -1004");
    EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "");
}

TEST_F(CameraTest, TellsATimeoutFromAnEmptyPool)
{
    InitWithTrigger();
    camera->streamView.StreamBufferCountManual->SetValue(3);
    camera->BeginAcquisition();
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(5); }),
              "-1011 Failed waiting for EventData on NEW_BUFFER_DATA event.Please ensure your network adapter is configured "
              "properly. (GenTL error code: -1011)");
    Trigger(3);
    std::vector<ImagePtr> held;
    for (int i = 0; i < 3; ++i)
        held.push_back(camera->GetNextImage(1000));
    EXPECT_EQ(camera->GetNumImagesInUse(), 3u);
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(5); }),
              "-1020 The input image buffer pool is exhausted.  Please release image(s) back to the pool after use so that new "
              "image(s) can be captured.");
    held.clear();
    Trigger();
    EXPECT_EQ(camera->GetNextImage(1000)->GetFrameID(), 4u);
}

TEST_F(CameraTest, FillsMemoryOfTheClient)
{
    InitWithTrigger();
    constexpr uint64_t imageSize = 64 * 16;
    EXPECT_EQ(GetFailure([&] { camera->GetUserBufferCount(); }), "-1002 The user memory buffer has not been initialized.");
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "-1009 Invalid user buffer parameters.");

    std::vector<uint8_t> block(3 * imageSize + 100);
    camera->SetUserBuffers(block.data(), block.size());
    EXPECT_EQ(GetFailure([&] { camera->SetUserBuffers(block.data(), 0); }), "-1009 Invalid user buffer parameters.");
    EXPECT_EQ(camera->GetUserBufferTotalSize(), block.size());
    EXPECT_EQ(GetFailure([&] { camera->GetUserBufferSize(); }), "-1009 Value not calculated until acquisition start.");
    std::vector<uint8_t> separate[4];
    void* buffers[4];
    for (int i = 0; i < 4; ++i) {
        separate[i].resize(imageSize);
        buffers[i] = separate[i].data();
    }

    for (const bool isBlock : {true, false}) {
        if (!isBlock)
            camera->SetUserBuffers(buffers, 4, imageSize);
        camera->BeginAcquisition();
        EXPECT_EQ(camera->GetUserBufferCount(), isBlock ? 3u : 4u);
        EXPECT_EQ(camera->GetUserBufferSize(), imageSize);
        Trigger(2);
        camera->GetNextImage(1000);
        const ImagePtr second = camera->GetNextImage(1000);
        EXPECT_EQ(second->GetData(), isBlock ? block.data() + imageSize : buffers[1]);
        camera->EndAcquisition();
        camera->DeInit();
        EXPECT_EQ(second->GetData(), isBlock ? block.data() + imageSize : buffers[1]) << "the memory is the client's";
        EXPECT_EQ(GetFailure([&] { Image::Create(second); }), "");
        InitWithTrigger();
    }
    camera->SetUserBuffers(buffers, 4, imageSize - 1);
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "-1016 Invalid user buffer parameters.");
    camera->SetUserBuffers(block.data(), imageSize - 1);
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "-1016 Invalid user buffer parameters.");
    EXPECT_EQ(GetFailure([&] { camera->GetUserBufferCount(); }), "-1009 Value not calculated until acquisition start.");
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY);
    camera->BeginAcquisition();
}

/// Another thread changes the size of the images while the block is divided.
TEST_F(CameraTest, FillsNoMemoryBehindTheBlockOfTheClient)
{
    InitWithTrigger();
    constexpr int64_t small = 64, large = 2048;
    std::vector<uint8_t> memory(size_t{100} * large * 16);
    const size_t blockSize = size_t{100} * small * 16;
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    camera->SetUserBuffers(memory.data(), blockSize);
    std::jthread resizing([&](const std::stop_token& stopping) {
        for (int64_t width = large; !stopping.stop_requested(); width = small + large - width)
            GetFailure([&] { camera->Width->SetValue(width); }); // refused while the camera streams
    });
    for (int round = 0; round < 20; ++round) {
        camera->BeginAcquisition();
        std::vector<ImagePtr> images;
        for (int64_t left = camera->streamView.StreamAnnouncedBufferCount->GetValue(); left > 0; --left) {
            Trigger();
            images.push_back(camera->GetNextImage(30000));
            const auto* const pixels = static_cast<const uint8_t*>(images.back()->GetData());
            ASSERT_LE(pixels + images.back()->GetBufferSize(), memory.data() + blockSize);
        }
        camera->EndAcquisition();
    }
    resizing = {}; // waits for the thread
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY);
}

static_assert(Vexmora::GetBufferLimit(2'400'000'000, 1'000'000) == 800);
static_assert(Vexmora::GetBufferLimit(3'000'000'000, 1'000'000) == 2400);
static_assert(Vexmora::GetBufferLimit(10'000'000'000, 1'000'000) == 8000);

TEST_F(CameraTest, LimitsTheNumberOfBuffers)
{
    camera->Init();
    const auto getLimit = [&] { return camera->streamView.StreamBufferCountMax->GetValue(); };
    EXPECT_GT(getLimit(), 10);
    EXPECT_EQ(camera->streamView.StreamBufferCountMax->GetAccessMode(), GenApi::RO);

    simulate("set SimGEV HostAdapterVendor Fresco Logic"); // a limit that doesn't depend on the machine
    camera->Width->SetValue(2448);
    EXPECT_EQ(getLimit(), 48'000'000 / (2448 * 480)) << "it follows the payload size";
    camera->Height->SetValue(2048);
    EXPECT_EQ(getLimit(), 48'000'000 / (2448 * 2048));
    camera->BeginAcquisition();
    EXPECT_EQ(camera->streamView.StreamBufferCountManual->GetValue(), 9) << "ten don't fit";
    EXPECT_EQ(camera->streamView.StreamAnnouncedBufferCount->GetValue(), 9);
}

/// Whatever the producer refuses at a start, nothing is left running, and the next start works.
TEST_F(CameraTest, UndoesAFailedStart)
{
    InitWithTrigger();
    const struct
    {
        const char* command;
        const char* failure;
    } cases[] = {
        {"fail DSFlushQueue -1001", "-1001 Could not flush buffers from the input pool and output queue."},
        {"fail DSGetInfo:9 -1001",
         "-1009 Unable to set StreamBufferCountMax due to failure to determine image size or payload size."},
        {"fail DSAllocAndAnnounceBuffer -1021", "-1021 Could not announce buffer for GenTL owned image"},
        {"fail DSQueueBuffer -1001 1 2", "-1001 Could not queue buffer "},
        {"fail DSStartAcquisition -1010", "-1010 Could not start acquisition. Please try reconnecting the device."},
        {"fail DSStartAcquisition -1021",
         "-1021 Could not start acquisition. Insufficient memory available.  Please make sure you have restarted your system "
         "after installing Vexmora."},
    };
    for (const auto& [command, failure] : cases) {
        simulate(command);
        EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), failure);
        EXPECT_FALSE(camera->IsStreaming());
        EXPECT_EQ(camera->streamView.StreamAnnouncedBufferCount->GetValue(), 0) << command;
        EXPECT_FALSE(camera->streamView.StreamIsGrabbing->GetValue()) << command;
    }
    simulate("fail GCWritePort:AcquisitionStart -1010");
    EXPECT_NE(GetFailure([&] { camera->BeginAcquisition(); }), "");
    EXPECT_EQ(camera->streamView.StreamAnnouncedBufferCount->GetValue(), 0);
    EXPECT_EQ(camera->TLParamsLocked->GetValue(), 0);

    camera->BeginAcquisition();
    Trigger();
    EXPECT_EQ(camera->GetNextImage(1000)->GetFrameID(), 1u);
}

// The memory behind an image stays until the image is released or dropped, whatever happens to its camera.
#include <tests/support/CameraTest.h>

#include <cstdlib>
#include <latch>

namespace {

/// Byte i of frame n is i + n in the test pattern "Increment". Reads every one of them.
bool IsIntact(const ImagePtr& image)
{
    const auto* const pixels = static_cast<const uint8_t*>(image->GetData());
    const uint64_t size = image->GetWidth() * image->GetHeight(), frame = image->GetFrameID();
    uint8_t difference = 0;
    for (uint64_t i = 0; pixels && i < size; ++i)
        difference |= pixels[i] ^ uint8_t(i + frame);
    return pixels && difference == 0;
}

struct Reader : ImageEventHandler
{
    void OnImageEvent(ImagePtr image) override { read(image); }
    std::function<void(const ImagePtr&)> read;
};

class HeldImages : public CameraTest
{
protected:
    void Start()
    {
        InitWithTrigger();
        camera->TestPattern->SetValue(TestPattern_Increment);
        camera->BeginAcquisition();
    }
    ImagePtr Grab()
    {
        Trigger();
        return camera->GetNextImage(30000);
    }
    void Replug(const std::string& module)
    {
        simulate("unplug " + module);
        EXPECT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        simulate("plug " + module);
        EXPECT_TRUE(Eventually([&] { return camera->IsInitialized(); }));
    }
    void RestartSystem()
    {
        camera = nullptr;
        system->ReleaseInstance();
        system = System::GetInstance();
        camera = GetCamera("SimGEV/Cam0");
    }
    int Count(const std::string& function) { return simulate("count " + function); }
    int CountBuffers() { return Count("DSAllocAndAnnounceBuffer") - Count("DSRevokeBuffer"); }
};

} // namespace

TEST_F(HeldImages, KeepTheirPixelsWhileTheCameraGoesOn)
{
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"restart", [&] { camera->EndAcquisition(); }},
        {"DeInit",
         [&] {
             camera->EndAcquisition();
             camera->DeInit();
         }},
        {"camera's cable", [&] { Replug("SimGEV/Cam0"); }},
        {"interface's cable", [&] { Replug("SimGEV"); }},
        {"new system", [&] { RestartSystem(); }},
    };
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        Start();
        Grab();
        const ImagePtr held = Grab();
        change();
        Start();
        EXPECT_EQ(camera->GetNumImagesInUse(), 0u) << "images of earlier acquisitions don't count";
        for (int i = 0; i < 12; ++i) // through all buffers
            EXPECT_TRUE(IsIntact(Grab()));
        EXPECT_TRUE(IsIntact(held));
        EXPECT_TRUE(IsIntact(Image::Create(held)));
        EXPECT_EQ(CountBuffers(), 11);
        held->Release();
        EXPECT_EQ(CountBuffers(), 10);
        camera->EndAcquisition();
    }
}

TEST_F(HeldImages, CloseWhatTheyHaveKeptOpenWithTheLastOfThem)
{
    Start();
    ImagePtr held = Grab();
    camera = nullptr;
    system->ReleaseInstance();
    EXPECT_TRUE(IsIntact(held));
    EXPECT_EQ(Count("GCCloseLib"), 0);
    const int streams = Count("DSClose"), devices = Count("DevClose"), interfaces = Count("IFClose");
    held = nullptr;
    EXPECT_EQ((std::vector{CountBuffers(), Count("DSClose") - streams, Count("DevClose") - devices, Count("IFClose") - interfaces,
                           Count("TLClose"), Count("GCCloseLib")}),
              (std::vector{0, 1, 1, 1, 1, 1}));
    system = System::GetInstance();
    camera = GetCamera("SimGEV/Cam0");
}

/// Other programs get the camera when the image has gone, without another call of the client's.
TEST_F(HeldImages, DelayTheEndOfControl)
{
    const GenApi::_EAccessMode withoutControl = camera->GetAccessMode();
    for (const bool restartsSystem : {false, true}) {
        Start();
        const ImagePtr held = Grab();
        camera->EndAcquisition();
        camera->DeInit();
        if (restartsSystem)
            RestartSystem();
        EXPECT_FALSE(camera->IsInitialized());
        EXPECT_EQ(camera->GetAccessMode(), GenApi::RW);
        held->Release();
        EXPECT_TRUE(Eventually([&] { return camera->GetAccessMode() == withoutControl; }));
    }
}

/// Control ends on a thread of the library's, at a moment that no client can foresee.
TEST_F(HeldImages, EndControlWithoutDisturbingTheFeatures)
{
    const GenApi::_EAccessMode withoutControl = camera->GetAccessMode();
    for (int round = 0; round < 5; ++round) {
        Start();
        const ImagePtr held = Grab();
        camera->EndAcquisition();
        camera->DeInit();
        held->Release();
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (camera->GetAccessMode() != withoutControl) {
            ASSERT_LT(std::chrono::steady_clock::now(), limit);
            ASSERT_NO_THROW(camera->streamView.StreamLostFrameCount->GetValue(false, true));
            ASSERT_NO_THROW(camera->GetNumDataStreams());
            std::this_thread::yield();
        }
    }
}

/// Some producers don't open a device that has come back while its old handle is open.
TEST_F(HeldImages, DelayAnArrivalWhereTheProducerInsists)
{
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    Start();
    const ImagePtr held = Grab();
    Unplug();
    simulate("fail IFOpenDevice -1004");
    simulate("plug SimGEV/Cam0");
    EXPECT_TRUE(Eventually([&] { return log.Count("can't be opened until the images from before its removal are released"); }));
    EXPECT_EQ(system->GetCameras().GetSize(), 1u);
    EXPECT_FALSE(camera->IsValid());
    EXPECT_TRUE(IsIntact(held));

    held->Release();
    EXPECT_TRUE(Eventually([&] { return camera->IsInitialized(); }));
    Start();
    EXPECT_TRUE(IsIntact(Grab()));
}

/// A display shows the last image until the next one comes. The device's file may lack its permissions when the device is back.
TEST_F(HeldImages, DoNotKeepACameraAwayThatIsRefusedOnce)
{
    for (const char* code : {"-1004", "-1005"}) {
        Start();
        const ImagePtr held = Grab();
        Unplug();
        simulate(std::string("fail IFOpenDevice:2 ") + code);
        simulate("plug SimGEV/Cam0");
        EXPECT_TRUE(Eventually([&] { return camera->IsInitialized(); })) << code;
        EXPECT_TRUE(IsIntact(held));
        camera->Width->SetValue(64);
    }
}

/// The handle that the image has kept open is dead when the interface is back: its description, or only its list of devices.
TEST_F(HeldImages, DelayTheArrivalOfAnInterfaceWhoseOldHandleIsDead)
{
    for (const std::string function : {"GCGetPortURL", "IFUpdateDeviceList"}) {
        SCOPED_TRACE(function);
        Log log(system, VEXMORA_LOG_LEVEL_WARN);
        Start();
        const ImagePtr held = Grab();
        simulate("unplug SimGEV");
        ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        system->UpdateCameras(); // returns when the library has finished with the removal
        const int closings = Count("IFClose");
        simulate("fail " + function + " -1006");
        simulate("plug SimGEV");
        ASSERT_TRUE(Eventually([&] { return log.Count("SimGEV is back, but can't be opened until the images"); }));
        EXPECT_TRUE(IsIntact(held));

        held->Release();
        ASSERT_TRUE(Eventually([&] { return camera->IsInitialized(); }));
        EXPECT_EQ(Count("IFClose"), closings + 1);
    }
}

TEST_F(HeldImages, AreNotOverwrittenInMemoryOfTheClient)
{
    std::vector<uint8_t> block(3 * 64 * 16);
    InitWithTrigger();
    camera->SetUserBuffers(block.data(), block.size());
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    Start();
    Grab();
    const ImagePtr held = Grab();
    const void* const memory = held->GetData();
    camera->EndAcquisition();
    camera->BeginAcquisition();
    for (int i = 0; i < 3; ++i)
        EXPECT_NE(Grab()->GetData(), memory);
    EXPECT_TRUE(IsIntact(held));

    const ImagePtr others[] = {Grab(), Grab()};
    held->Release();
    EXPECT_EQ(Grab()->GetData(), memory) << "the buffer is filled again";
    camera->EndAcquisition();
}

/// One image is in the callback and two wait for it while the camera starts again with another size.
TEST_F(HeldImages, ReachASlowHandlerWhole)
{
    std::latch restarted(1);
    Heard<bool> results;
    Reader slow;
    slow.read = [&](const ImagePtr& image) {
        restarted.wait();
        results.Add(IsIntact(image));
    };
    Reader hasty; // gets the same frames first
    hasty.read = [](const ImagePtr& image) { image->Release(); };
    camera->Init();
    camera->RegisterEventHandler(hasty);
    camera->RegisterEventHandler(slow);
    Start();
    Trigger(3);
    EXPECT_TRUE(Eventually([&] { return camera->streamView.StreamDeliveredFrameCount->GetValue(false, true) == 3; }));
    camera->EndAcquisition();
    EXPECT_TRUE(Eventually([&] { return camera->GetNumImagesInUse() == 3; }));
    camera->Width->SetValue(128);
    camera->BeginAcquisition();
    restarted.count_down();
    EXPECT_EQ(results.WaitFor(3), std::vector<bool>(3, true));
    camera->UnregisterEventHandler(hasty);
    camera->UnregisterEventHandler(slow);
}

TEST_F(HeldImages, AreNamedInTheLogWhenTheirCameraIsInUse)
{
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    Start();
    const ImagePtr first = Grab(), second = Grab();
    EXPECT_TRUE(system->IsInUse());
    EXPECT_EQ(log.Count("Image cleanup is required as 2 images are locked in the queue."), 1);
}

/// A client reads every pixel of the images that it holds, fetched and in a handler by turns, while another thread restarts the
/// camera and pulls its cable and its interface's. HELD_ROUNDS=1000 makes it a long run at the sensor's full size.
TEST_F(HeldImages, StayWhileAnotherThreadPullsCables)
{
    const char* const wanted = std::getenv("HELD_ROUNDS");
    const int rounds = wanted ? std::atoi(wanted) : 8;
    std::mutex mutex; // guards `latest`
    ImagePtr latest;
    std::atomic<int> images = 0, readings = 0, damaged = 0;
    const auto read = [&](const ImagePtr& image) {
        damaged += !IsIntact(image);
        ++readings;
    };
    const auto keep = [&](const ImagePtr& image) {
        read(image);
        std::lock_guard lock(mutex);
        latest = image;
        ++images;
    };
    Reader handler;
    handler.read = keep;
    std::jthread client([&](const std::stop_token& stopping) {
        while (!stopping.stop_requested()) {
            GetFailure([&] { keep(camera->GetNextImage(5)); });
            std::unique_lock lock(mutex);
            const ImagePtr held = latest;
            lock.unlock();
            if (held.IsValid())
                read(held);
            std::this_thread::yield();
        }
    });

    for (int round = 0; round < rounds; ++round) {
        const bool hasHandler = round / 4 % 2;
        camera->Init();
        camera->TestPattern->SetValue(TestPattern_Increment);
        camera->Width->SetValue((wanted ? 2448 : 640) - round % 3 * 16);
        camera->Height->SetValue(wanted ? 2048 : 64);
        if (hasHandler)
            camera->RegisterEventHandler(handler);
        const int before = images;
        camera->BeginAcquisition();
        ASSERT_TRUE(Eventually([&] { return images >= before + 2; })) << round;
        if (round % 2)
            Replug(round % 4 == 1 ? "SimGEV/Cam0" : "SimGEV");
        else
            camera->EndAcquisition();
        if (round % 4 == 2)
            camera->DeInit();
        if (hasHandler)
            camera->UnregisterEventHandler(handler);
    }
    client = {};
    latest = nullptr;
    EXPECT_EQ(damaged, 0) << "of " << readings;
    RecordProperty("readings", readings);

    // The system is closed only when every stream, device and interface below it has been.
    const int systems = Count("TLClose");
    RestartSystem();
    EXPECT_EQ(Count("TLClose"), systems + 1);
    EXPECT_EQ(CountBuffers(), 0);
}

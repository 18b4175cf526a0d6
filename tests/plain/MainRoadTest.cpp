/*
 * Takes the library along a client's usual ways against the simulated producer: listing, grabbing
 * by call, by handler and into own buffers, stereo sets, device events, unplugging and an exit
 * while streaming. The fixture sets the producer's habits before it takes the system, and
 * afterwards drops the camera, releases the system and asks the simulator for breaches. Images of
 * the mono camera carry a pattern that depends on the frame number, so a stale or mixed-up buffer
 * shows. The tests at the end do without the fixture, because they vary the answers or the
 * producer file themselves.
 */
#include <tests/support/CameraTest.h>

#include <algorithm>
#include <cstdlib>

namespace {

// One byte for each pixel, as in Mono8: 307200 bytes.
constexpr uint64_t imageSize = 640 * 480;

struct DeviceEvents : DeviceEventHandler
{
    void OnDeviceEvent(gcstring name) override
    {
        // Only the exposure event is parsed. Any other name is noted with the frame 0 that stands
        // here from the start, hence "EventTest 0" below.
        DeviceEventExposureEndData data{};
        if (name == "EventExposureEnd")
            DeviceEventUtility::ParseDeviceEventExposureEnd(GetEventPayloadData(), GetEventPayloadDataSize(), data);
        heard.Add(std::string(name.c_str()) + " " + std::to_string(data.frameId));
    }
    Heard<std::string> heard;
};

} // namespace

/// What every client does, with a producer that has the habits named by the parameter: "off" is the ordinary one.
class MainRoad : public testing::TestWithParam<const char*>
{
protected:
    static void SetUpTestSuite() { SetUpEnvironment(); }

    MainRoad()
    {
        // The reset comes first, so that "plain" sets its habits on a fresh simulator, and the
        // system meets them from its first call.
        simulate("reset");
        simulate("plain " + std::string(GetParam()));
        system = System::GetInstance();
    }
    ~MainRoad() override
    {
        // The camera's reference goes before the system is released. An exception that left this
        // destructor would end the whole test program, so each step is turned into a text to
        // compare.
        EXPECT_EQ(GetFailure([&] { camera = nullptr; }), "");
        EXPECT_EQ(GetFailure([&] { system->ReleaseInstance(); }), "");
        // Asked last, so that breaches made during the release count as well.
        EXPECT_EQ(simulate("breaches"), 0) << "see stderr";
    }

    /// The mono camera, with a picture whose bytes tell the frame.
    void Init()
    {
        camera = system->GetCameras().GetBySerial("23010001");
        ASSERT_TRUE(camera.IsValid());
        camera->Init();
        camera->TestPattern->SetValue(TestPattern_Increment);
        camera->AcquisitionFrameRate->SetValue(200);
    }

    /// Whether an image is complete and has the bytes of its frame.
    static void Check(const ImagePtr& image)
    {
        ASSERT_FALSE(image->IsIncomplete()) << Image::GetImageStatusDescription(image->GetImageStatus());
        ASSERT_EQ(image->GetPixelFormat(), PixelFormat_Mono8);
        ASSERT_EQ(image->GetImageSize(), imageSize);
        const auto* const bytes = static_cast<const uint8_t*>(image->GetData());
        // The first, middle and last byte stand for the whole image. The sum wraps at 256: in
        // frame 3, byte 153600 is 3, as 153600 is a multiple of 256, and the last one, 307199, is
        // 2.
        for (const uint64_t i : {uint64_t{0}, imageSize / 2, imageSize - 1})
            ASSERT_EQ(bytes[i], uint8_t(i + image->GetFrameID())) << "byte " << i << " of frame " << image->GetFrameID();
    }

    // Declared before the system and the camera, so it is made before them and destroyed after
    // them.
    const Simulation simulate;
    SystemPtr system;
    CameraPtr camera;
};

// The test's name hangs on the parameter's first character: the 'o' of "off" picks the first name,
// a terminating zero the second.
INSTANTIATE_TEST_SUITE_P(With, MainRoad, testing::Values("off", ""),
                         [](const auto& info) { return *info.param ? "TheOrdinaryProducer" : "APlainOne"; });

TEST_P(MainRoad, ListsCamerasWithTheirFeatures)
{
    CameraList cameras = system->GetCameras();
    ASSERT_EQ(cameras.GetSize(), 2u);
    for (unsigned i = 0; i < 2; ++i) {
        const CameraPtr found = cameras.GetByIndex(i);
        EXPECT_EQ(cameras.GetByDeviceID(found->GetDeviceID().c_str()), found);
        // Index 0 must be the camera "23010001" and index 1 "23010002", so this checks the order
        // of the list too.
        EXPECT_EQ(cameras.GetBySerial("2301000" + std::to_string(1 + i)), found);
        found->Init();
        EXPECT_EQ(found->Width->GetValue(), 640);
        found->DeInit();
    }
    EXPECT_EQ(system->GetInterfaces().GetSize(), 2u);
}

TEST_P(MainRoad, GrabsByCall)
{
    Init();
    // Three rounds show that an acquisition can be started again after it has ended, without a new
    // Init.
    for (int start = 0; start < 3; ++start) {
        camera->BeginAcquisition();
        uint64_t before = 0;
        for (int i = 0; i < 30; ++i) { // more than there are buffers
            const ImagePtr image = camera->GetNextImage(30000);
            Check(image);
            // After the exchange, `before` holds this image's time and `after` the previous one's,
            // so `before - after` is the time passed. At 200 frames a second that is 5'000'000
            // nanoseconds; one lost frame makes it 10'000'000, which still passes. The first image
            // has no predecessor and isn't judged.
            const uint64_t after = std::exchange(before, image->GetTimeStamp());
            EXPECT_TRUE(i == 0 || (before - after) % 5'000'000 == 0) << before - after << " nanoseconds between two frames";
            image->Release();
        }
        camera->EndAcquisition();
    }
    camera->DeInit();
}

TEST_P(MainRoad, GrabsByHandler)
{
    Init();
    struct : ImageEventHandler
    {
        void OnImageEvent(ImagePtr image) override
        {
            // A failed ASSERT leaves only Check, so the frame is still added and the waiting test
            // doesn't hang on it.
            Check(image);
            frames.Add(image->GetFrameID());
        }
        Heard<uint64_t> frames;
    } handler;
    camera->RegisterEventHandler(handler);
    camera->BeginAcquisition();
    EXPECT_GE(handler.frames.WaitFor(30).size(), 30u);
    // The handler lives on this function's stack, so the acquisition ends and the handler is
    // unregistered before it goes.
    camera->EndAcquisition();
    camera->UnregisterEventHandler(handler);
    camera->DeInit();
}

TEST_P(MainRoad, FillsOwnBuffersOnlyUntilTheEnd)
{
    Init();
    // Room for 12 images, so the 30 grabbed below must use parts of it again.
    std::vector<uint8_t> block(12 * imageSize);
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    camera->SetUserBuffers(block.data(), block.size());
    camera->BeginAcquisition();
    for (int i = 0; i < 30; ++i)
        Check(camera->GetNextImage(30000));
    camera->EndAcquisition();
    // A late write would leave bytes other than 77 behind, since the test pattern takes a new
    // value with each byte.
    std::ranges::fill(block, uint8_t{77});
    std::this_thread::sleep_for(std::chrono::milliseconds(50)); // time for the producer to write, if it still did
    EXPECT_EQ(std::ranges::count(block, uint8_t{77}), long(block.size()));
    camera->DeInit();
}

TEST_P(MainRoad, GrabsSetsFromAStereoCamera)
{
    simulate("plug SimGEV/Stereo streams=5");
    // The new camera takes a while to be listed. The lambda assigns to `camera`, so the valid one
    // is kept once the wait is over.
    ASSERT_TRUE(Eventually([&] { return (camera = system->GetCameras().GetBySerial("23010003")).IsValid(); }));
    camera->Init();
    for (const PixelFormatEnums format : {PixelFormat_RGB8, PixelFormat_Mono8}) { // larger and smaller than disparities
        camera->PixelFormat->SetValue(format);
        camera->BeginAcquisition();
        for (int i = 0; i < 3; ++i) {
            ImageList images = camera->GetNextImageSync(30000);
            ASSERT_EQ(images.GetSize(), 5u);
            for (unsigned stream = 0; stream < 5; ++stream) {
                const ImagePtr image = images.GetByIndex(stream);
                EXPECT_FALSE(image->IsIncomplete()) << "stream " << stream;
                // The last stream is Mono16 whatever PixelFormat says; the other four follow the
                // setting.
                EXPECT_EQ(image->GetPixelFormat(), stream == 4 ? PixelFormat_Mono16 : format);
            }
            images.Release();
        }
        camera->EndAcquisition();
    }
    camera->DeInit();
}

TEST_P(MainRoad, TellsOfDeviceEvents)
{
    Init();
    DeviceEvents events;
    camera->RegisterEventHandler(events);
    camera->TestEventGenerate->Execute();
    // Waiting here makes sure that the test event comes first in the list, so that index 1 below
    // is the first exposure.
    EXPECT_EQ(events.heard.WaitFor(1).at(0), "EventTest 0");
    camera->EventSelector->SetValue(EventSelector_ExposureEnd);
    camera->EventNotification->SetValue(EventNotification_On);
    camera->BeginAcquisition();
    EXPECT_EQ(events.heard.WaitFor(2).at(1), "EventExposureEnd 1");
    camera->EndAcquisition();
    camera->UnregisterEventHandler(events);
    camera->DeInit();
}

TEST_P(MainRoad, SurvivesUnplugging)
{
    Init();
    camera->BeginAcquisition();
    const ImagePtr held = camera->GetNextImage(30000);
    simulate("unplug SimGEV/Cam0");
    // Validity is looked at after each UpdateCameras. The same `camera` must turn invalid here and
    // valid again below, without being fetched anew.
    EXPECT_TRUE(Eventually([&] {
        system->UpdateCameras();
        return !camera->IsValid();
    }));
    // An image grabbed before the unplugging must keep its bytes when the device is gone.
    EXPECT_EQ(GetFailure([&] { Check(held); }), "");
    simulate("plug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] {
        system->UpdateCameras();
        return camera->IsValid();
    }));
    camera->Init();
    camera->BeginAcquisition();
    Check(camera->GetNextImage(30000));
    camera->EndAcquisition();
    camera->DeInit();
}

TEST_P(MainRoad, LeavesAProcessThatEndsWhileStreaming)
{
    // In this style the child runs the test program anew instead of going on from a fork, which
    // would lack the other threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto streamAndExit = [&] {
        Init();
        // std::exit destroys static objects but neither locals nor the fixture. So the camera is
        // still streaming and the image still held when the process begins to end.
        static const CameraPtr streaming = camera;
        camera->BeginAcquisition();
        static const ImagePtr held = camera->GetNextImage(30000);
        std::exit(held->IsIncomplete() ? 1 : 0);
    };
    EXPECT_EXIT(streamAndExit(), testing::ExitedWithCode(0), "");
}

/// The whole way to one image, and back.
static void GrabOneImage(const SystemPtr& system)
{
    // A local reference, so it is gone before a caller releases the system.
    const CameraPtr camera = system->GetCameras().GetBySerial("23010001");
    camera->Init();
    camera->BeginAcquisition();
    EXPECT_FALSE(camera->GetNextImage(30000)->IsIncomplete());
    camera->EndAcquisition();
    camera->DeInit();
}

/// Producers disagree on what to answer when they are asked for what they don't have.
TEST(AbsentInformation, MayBeRefusedWithAnyCode)
{
    SetUpEnvironment();
    const Simulation simulate;
    for (const char* code : {"-1003", "-1006", "-1007", "-1008", "-1009", "-1014", "-1017"}) {
        simulate("reset");
        simulate(std::string("plain code=") + code);
        // Taken anew for each code, so that opening the system meets the refusals too.
        const SystemPtr system = System::GetInstance();
        EXPECT_EQ(GetFailure([&] { GrabOneImage(system); }), "") << code;
        system->ReleaseInstance();
    }
}

/// A healthy camera, on an interface that comes while somebody listens.
TEST(AbsentEvents, AreNoReasonToComplain)
{
    SetUpEnvironment();
    const Simulation simulate;
    simulate("reset");
    const SystemPtr system = System::GetInstance();
    for (const char* code : {"-1003", "-1006", "-1009", "-1014"}) {
        simulate(std::string("plain few-events code=") + code);
        Log log(system, VEXMORA_LOG_LEVEL_WARN);
        // `code + 1` drops the minus sign: "-1003" gives "Sim1003" and "Sim1003/Cam0". The system
        // stays open through the loop, so each round needs an interface it hasn't seen.
        const std::string interface = std::string("Sim") + (code + 1), id = interface + "/Cam0";
        simulate("plug " + interface);
        simulate("plug " + id);
        EXPECT_TRUE(Eventually([&] { return system->GetCameras().GetByDeviceID(id.c_str()).IsValid(); })) << code;
        EXPECT_EQ(GetFailure([&] { GrabOneImage(system); }), "") << code;
        EXPECT_EQ(log.Count(""), 0) << code;
    }
    system->ReleaseInstance();
}

/// It has none of the functions that a client can do without.
TEST(YoungProducer, IsGoodEnough)
{
    SetUpEnvironment();
    const std::string file = SIMULATOR_FOLDER "/young/Vexmora_GenTL_v140.cti";
    const Simulation simulate(file);
    // A null pointer here shows that this file really lacks an optional function.
    ASSERT_FALSE(simulate.DSGetNumBufferParts);
    // Must be set before GetInstance, and the 1 replaces a value that is already there.
    setenv("VEXMORA_GENTL64_CTI_VS140", file.c_str(), 1);
    const SystemPtr system = System::GetInstance();
    SetUpEnvironment();
    GrabOneImage(system);
    // The count comes from the young file itself, so it stays 0 if the library streamed from
    // another.
    EXPECT_GT(simulate("count DSStartAcquisition"), 0) << "another file was loaded";
}

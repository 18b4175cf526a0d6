// How many buffers a start gives each stream, and of what size, also where a producer says less than Vexmora's own.
#include <tests/support/CameraTest.h>

namespace {

class StartTest : public CameraTest
{
protected:
    // Asks the stream's own node map, so the number is of the buffers announced for that stream
    // alone.
    int64_t CountBuffers(uint64_t streamIndex = 0)
    {
        return *GenApi::Read<GenApi::IInteger>(&camera->GetTLStreamNodeMap(streamIndex), "StreamAnnouncedBufferCount");
    }
};

} // namespace

// Disparity pixels take twice the bytes of Mono8 pixels but two thirds of those of RGB8. Buffers
// sized for another stream would thus be too small with one format or the other, and the image
// incomplete.
TEST_F(StartTest, GivesEachStreamBuffersOfItsOwnSize)
{
    Plug("SimGEV/Stereo", "streams=5");
    InitWithTrigger();
    for (const PixelFormatEnums format :
         {PixelFormat_Mono8, PixelFormat_BayerRG8, PixelFormat_Mono12Packed, PixelFormat_RGB8}) { // disparities have 16 bits
        camera->PixelFormat->SetValue(format);
        camera->BeginAcquisition();
        Trigger();
        const ImageList images = camera->GetNextImageSync(30000);
        ASSERT_EQ(images.GetSize(), 5u);
        for (unsigned i = 0; i < 5; ++i)
            EXPECT_FALSE(images[i]->IsIncomplete()) << "format " << format << ", stream " << images[i]->GetStreamIndex();
        camera->EndAcquisition();
    }
}

TEST_F(StartTest, SharesScarceMemoryAmongTheStreams)
{
    simulate("set SimGEV HostAdapterVendor Fresco Logic"); // 48 MB, whatever the machine has
    Plug("SimGEV/Cam1", "streams=2");
    camera->Init();
    camera->Width->SetValue(2448);
    camera->Height->SetValue(2048);
    camera->BeginAcquisition();
    // At one byte a pixel an image has 2448 x 2048 = 5,013,504 bytes. Nine buffers shared by two
    // streams give four each, and one is left over.
    EXPECT_EQ(CountBuffers(0), 4) << "of nine";
    EXPECT_EQ(CountBuffers(1), 4);
    camera->EndAcquisition();
    camera->DeInit();

    Plug("SimGEV/Stereo", "streams=5");
    camera->Init();
    camera->PixelFormat->SetValue(PixelFormat_RGB8);
    // The selectors are set first, because ComponentEnable belongs to the source and component
    // that they pick.
    camera->SourceSelector->SetValue(SourceSelector_Sensor2);
    camera->ComponentSelector->SetValue(ComponentSelector_Raw);
    camera->ComponentEnable->SetValue(false);
    camera->BeginAcquisition();
    for (uint64_t i = 0; i < 5; ++i)
        EXPECT_EQ(CountBuffers(i), 10) << "stream " << i;
}

TEST_F(StartTest, NeedsNothingThatAProducerMayLeaveOut)
{
    // Each command takes something from the producer, and the last one takes everything named
    // before it. The number is what the first stream then gets: 12 wherever the buffer limits are
    // concerned, 10 otherwise.
    const struct
    {
        const char* command;
        int64_t buffers;
    } cases[] = {
        {"plain stream-info", 10},
        {"plain stream-info code=-1009", 10},
        {"plain stream-features", 10},
        {"plain no-lock", 10},
        {"plain start-flags", 10},
        {"plain buffer-limits", 12},
        {"plain buffer-limits stream-features", 12},
        {"plain stream-info stream-features no-lock start-flags buffer-limits", 12},
    };
    for (const auto& [command, buffers] : cases) {
        for (const int streams : {1, 5}) {
            SCOPED_TRACE(std::string(command) + ", streams: " + std::to_string(streams));
            // The order matters: the camera is let go before its system, the last case is cleared,
            // and the new command is in force before the next system starts, which so meets the
            // reduced producer from its first call.
            camera = nullptr;
            system->ReleaseInstance();
            simulate("reset");
            simulate(command);
            system = System::GetInstance();
            camera = GetCamera("SimGEV/Cam0");
            if (streams == 5)
                Plug("SimGEV/Stereo", "streams=5");
            InitWithTrigger();
            EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "");
            EXPECT_EQ(CountBuffers(), buffers);
            Trigger(2);
            // Two frames with consecutive numbers show that buffers are filled in turn and that
            // the first frame isn't lost.
            for (uint64_t frame = 1; frame <= 2; ++frame) {
                const ImageList images = camera->GetNextImageSync(30000);
                EXPECT_EQ(int(images.GetSize()), streams);
                EXPECT_EQ(images[0]->GetFrameID(), frame);
                EXPECT_FALSE(images[0]->IsIncomplete());
            }
            camera->EndAcquisition();
            camera->DeInit();
        }
    }
}

// The client asks for 20 buffers and the producer takes fewer, by its limit or by a failing
// announcement. The start succeeds with those that were taken, and an image arrives.
TEST_F(StartTest, MakesDoWithTheBuffersThatTheProducerTakes)
{
    const struct
    {
        const char* command;
        int64_t buffers;
    } cases[] = {{"plain buffer-limits", 13}, {"fail DSAllocAndAnnounceBuffer -1021 1 7", 7}};
    InitWithTrigger();
    camera->streamView.StreamBufferCountManual->SetValue(20);
    for (const auto& [command, buffers] : cases) {
        // Ends the effect of the previous case on the producer, so that the next count has one
        // cause.
        simulate("plain off");
        simulate(command);
        camera->BeginAcquisition();
        EXPECT_EQ(CountBuffers(), buffers) << command;
        Trigger();
        EXPECT_EQ(camera->GetNextImage(30000)->GetFrameID(), 1u);
        camera->EndAcquisition();
    }
}

TEST_F(StartTest, LeavesBuffersForNewImageSetsWhenTheProducerTakesFewer)
{
    Plug("SimGEV/Stereo", "streams=5");
    InitWithTrigger();
    simulate("plain buffer-limits"); // 13
    // The count is a setting of each stream, so it is written in all five node maps.
    for (uint64_t i = 0; i < 5; ++i)
        GenApi::Write<GenApi::IInteger>(&camera->GetTLStreamNodeMap(i), "StreamBufferCountManual", 20);
    camera->streamView.StreamBufferHandlingMode->SetValue(StreamBufferHandlingMode_OldestFirstOverwrite);
    camera->BeginAcquisition();
    // No image is fetched here, so with 13 buffers a count above 13 can be reached only if buffers
    // of old sets are filled again. Every try triggers another frame.
    EXPECT_TRUE(Eventually([&] {
        Trigger();
        return camera->streamView.StreamDeliveredFrameCount->GetValue() > 13;
    })) << "the first frames still hold all buffers";
}

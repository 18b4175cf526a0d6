// How many buffers a start gives each stream, and of what size, also where a producer says less than Vexmora's own.
#include <tests/support/CameraTest.h>

namespace {

class StartTest : public CameraTest
{
protected:
    int64_t CountBuffers(uint64_t streamIndex = 0)
    {
        return *GenApi::Read<GenApi::IInteger>(&camera->GetTLStreamNodeMap(streamIndex), "StreamAnnouncedBufferCount");
    }

    /// Changes what the producer says of its modules, and opens them anew.
    void Reopen(const std::vector<std::string>& commands)
    {
        camera = nullptr;
        system->ReleaseInstance();
        for (const std::string& command : commands)
            simulate(command);
        system = System::GetInstance();
        camera = GetCamera("SimGEV/Cam0");
    }

    void ExpectFrames()
    {
        InitWithTrigger();
        camera->BeginAcquisition();
        Trigger(2);
        for (uint64_t frame = 1; frame <= 2; ++frame) {
            const ImagePtr image = camera->GetNextImage(30000);
            EXPECT_EQ(image->GetFrameID(), frame);
            EXPECT_FALSE(image->IsIncomplete());
        }
    }
};

} // namespace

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
    EXPECT_EQ(CountBuffers(0), 4) << "of nine";
    EXPECT_EQ(CountBuffers(1), 4);
    camera->EndAcquisition();
    camera->DeInit();

    Plug("SimGEV/Stereo", "streams=5");
    camera->Init();
    camera->PixelFormat->SetValue(PixelFormat_RGB8);
    camera->SourceSelector->SetValue(SourceSelector_Sensor2);
    camera->ComponentSelector->SetValue(ComponentSelector_Raw);
    camera->ComponentEnable->SetValue(false);
    camera->BeginAcquisition();
    for (uint64_t i = 0; i < 5; ++i)
        EXPECT_EQ(CountBuffers(i), 10) << "stream " << i;
}

TEST_F(StartTest, NeedsNothingThatAProducerMayLeaveOut)
{
    const std::string camera = "SimGEV/Cam0", stream = camera + "/Stream0";
    const std::pair<std::vector<std::string>, int> cases[] = {
        {{"fail DSGetInfo:9 -1014 0", "fail DSGetInfo:7 -1014 0"}, 10},
        {{"fail DSGetInfo:9 -1003 0"}, 10},
        {{"xml " + camera + "/remote TLParamsLocked hide"}, 10},
        {{"xml " + stream + " StreamBufferCountResult hide", "xml " + stream + " StreamBufferHandlingMode hide"}, 10},
        {{"fail DSAllocAndAnnounceBuffer -1020 0 7"}, 7},
    };
    for (const auto& [commands, buffers] : cases) {
        SCOPED_TRACE(commands.front());
        Reopen(commands);
        ExpectFrames();
        EXPECT_EQ(CountBuffers(), buffers);
        this->camera->EndAcquisition();
        simulate("reset");
    }
}

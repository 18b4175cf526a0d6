#include "Fixture.h"

#include <future>

/// The camera is pulled out while clients wait, hold images and have handlers, and comes back as the same object.
TEST_F(CameraTest, ComesBackAfterVanishingWhileItStreams)
{
    InitWithTrigger();
    GenApi::INodeMap& nodeMap = camera->GetNodeMap();
    for (int round = 0; round < 3; ++round) {
        camera->BeginAcquisition();
        Trigger();
        const ImagePtr held = camera->GetNextImage(1000);
        auto wait = std::async(std::launch::async, [&] { return GetFailure([&] { camera->GetNextImage(); }); });
        std::this_thread::sleep_for(std::chrono::milliseconds(5));

        simulate("unplug SimGEV/Cam0");
        const std::string end = wait.get();
        EXPECT_TRUE(end.starts_with("-1012") || end.starts_with("-1010") || end.starts_with("-1024")) << end;
        ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        const std::string removed = "-1024 Camera has been removed from the list and is no longer valid.";
        EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0); }), removed);
        EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), removed);
        EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "-1014 Camera is disconnected");
        EXPECT_EQ(GetFailure([&] { camera->Init(); }), "-1002 Camera has been removed from the list and is no longer valid.");
        EXPECT_FALSE(camera->IsStreaming());
        ASSERT_TRUE(Eventually([&] { return !held->IsInUse(); }));
        EXPECT_EQ(GetFailure([&] { Image::Create(held); }), "-1013 Buffer not available when deep copying image.");

        simulate("plug SimGEV/Cam0");
        ASSERT_TRUE(Eventually([&] { return camera->IsValid() && camera->IsInitialized(); }));
        EXPECT_EQ(camera->Width->GetValue(), 64);
        EXPECT_EQ(&camera->GetNodeMap(), &nodeMap);
        EXPECT_EQ(GetCamera("SimGEV/Cam0"), camera);
    }
}

TEST_F(CameraTest, CanBeLetGoOfWhileItIsAway)
{
    InitWithTrigger();
    camera->BeginAcquisition();
    simulate("unplug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "");
    simulate("plug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return camera->IsValid(); }));
    EXPECT_FALSE(camera->IsInitialized()) << "the client had let go of it";
    camera->Init();
    camera->BeginAcquisition();
}

/// Features of streams that a camera came back without can still be asked, and come back with the stream.
TEST_F(CameraTest, ComesBackWithOtherStreams)
{
    const auto replug = [&](int streams) {
        simulate("unplug SimGEV/Cam0");
        ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        simulate("plug SimGEV/Cam0 streams=" + std::to_string(streams));
        ASSERT_TRUE(Eventually([&] { return camera->IsValid() && int(camera->GetNumDataStreams()) == streams; }));
    };
    replug(3);
    GenApi::INodeMap& third = camera->GetTLStreamNodeMap(2);
    EXPECT_EQ(GenApi::Read<GenApi::IInteger>(&third, "StreamInputBufferCount"), 0);
    replug(1);
    EXPECT_EQ(GetFailure([&] { camera->GetTLStreamNodeMap(2); }),
              "-1014 No stream available with the specified stream Index = 2");
    EXPECT_NE(third.GetNode("StreamBufferCountManual"), nullptr);
    replug(3);
    EXPECT_EQ(&camera->GetTLStreamNodeMap(2), &third);
    EXPECT_EQ(GenApi::Read<GenApi::IInteger>(&third, "StreamInputBufferCount"), 0);
}

/// The interface goes with the camera on it, which a client holds and uses.
TEST_F(CameraTest, OutlivesItsInterface)
{
    InitWithTrigger();
    camera->BeginAcquisition();
    simulate("unplug SimGEV");
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    system->UpdateInterfaceList();
    EXPECT_NE(GetFailure([&] { camera->Init(); }), "");
    EXPECT_NE(GetFailure([&] { camera->GetNumDataStreams(); }), "");
}

/*
 * Pulls the camera, its interface or some of its streams away while a client still uses them, and
 * plugs them in again. Each test takes hold of something first, such as an image, a node map, a
 * handler or a waiting call, then checks that it stays usable or fails with a clear reason.
 * Unplugging takes effect on other threads, so the tests wait with Eventually for the new state
 * before they rely on it.
 */
#include <tests/camera/Waiters.h>
#include <tests/support/CameraTest.h>

#include <future>

/// The camera is pulled out while clients wait, hold images and have handlers, and comes back as the same object.
TEST_F(CameraTest, ComesBackAfterVanishingWhileItStreams)
{
    InitWithTrigger();
    // Plug may set the member anew, so this copy serves to show that the same object came back.
    const CameraPtr first = camera;
    GenApi::INodeMap& nodeMap = camera->GetNodeMap();
    for (int round = 0; round < 3; ++round) {
        camera->BeginAcquisition();
        Trigger();
        const ImagePtr held = camera->GetNextImage(1000);
        auto waits = StartWaiters(simulate, camera, 1);

        simulate("unplug SimGEV/Cam0");
        const std::string end = waits.front().get();
        // Which of the three codes the waiter gets depends on how far the removal has come when it
        // wakes.
        EXPECT_TRUE(end.starts_with("-1012") || end.starts_with("-1010") || end.starts_with("-1024")) << end;
        // The exact texts below hold once the removal is complete.
        ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        const std::string removed = "-1024 Camera has been removed from the list and is no longer valid.";
        EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0); }), removed);
        EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), removed);
        EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "-1014 Camera is disconnected");
        EXPECT_EQ(GetFailure([&] { camera->Init(); }), "-1002 Camera has been removed from the list and is no longer valid.");
        EXPECT_FALSE(camera->IsStreaming());

        Plug("SimGEV/Cam0");
        // The camera was initialised when it vanished, so it comes back initialised without a call
        // by the client. Streaming is not resumed, and the next round starts it again.
        ASSERT_TRUE(Eventually([&] { return camera->IsValid() && camera->IsInitialized(); }));
        // The image dates from before the removal, and its pixels can still be copied.
        EXPECT_EQ(GetFailure([&] { Image::Create(held); }), "");
        EXPECT_EQ(camera->Width->GetValue(), 64);
        EXPECT_EQ(&camera->GetNodeMap(), &nodeMap);
        EXPECT_EQ(camera, first);
    }
}

/// A client can't know when the cable is pulled, and may be reading pixels just then.
TEST_F(CameraTest, LeavesImagesTheirPixelsWhenItVanishes)
{
    InitWithTrigger();
    camera->TestPattern->SetValue(TestPattern_Increment);
    camera->BeginAcquisition();
    Trigger(2);
    const ImagePtr held = camera->GetNextImage(1000), released = camera->GetNextImage(1000);
    const auto* const pixels = static_cast<const uint8_t*>(held->GetData());
    Unplug();
    GetFailure([&] { camera->Init(); }); // waits until the camera is cleaned up
    // The same address as before: the pixels were neither freed nor moved when the camera was
    // cleaned up.
    ASSERT_EQ(held->GetData(), pixels);
    EXPECT_EQ(pixels[10], 11);

    // Any attempt to queue the buffer would now fail, so a release without failure shows that none
    // is made.
    simulate("fail DSQueueBuffer -1010 0");
    EXPECT_EQ(GetFailure([&] { released->Release(); }), "") << "there is nobody to fill it again";
    camera->DeInit();
    // DeInit too has to spare the buffer of an image that is still held.
    EXPECT_EQ(pixels[10], 11);
}

/// On an interface that doesn't tell, the client is the first to meet the silence.
TEST_F(CameraTest, StopsBeforeAnybodyHasMissedIt)
{
    simulate("plug Silent tl=GEV hotplug=poll");
    Plug("Silent/Cam");
    InitWithTrigger();
    camera->BeginAcquisition();
    simulate("unplug Silent/Cam");
    // No event has told of the removal, so this call meets a camera that still counts as present.
    EXPECT_NE(GetFailure([&] { camera->GetNextImage(1); }), "");
    // Stopping and closing must succeed although the device no longer answers, as the client has
    // no other way to let go.
    EXPECT_EQ(GetFailure([&] { camera->EndAcquisition(); }), "");
    EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "");

    // This interface has to be asked. The update lets the system notice the removal before the
    // camera is plugged in again.
    system->UpdateCameras();
    Plug("Silent/Cam");
    InitWithTrigger();
    camera->BeginAcquisition();
    Trigger();
    EXPECT_EQ(camera->GetNextImage(1000)->GetFrameID(), 1u);
}

TEST_F(CameraTest, CanBeLetGoOfWhileItIsAway)
{
    InitWithTrigger();
    camera->BeginAcquisition();
    Unplug();
    // Taken although the camera is away, and remembered: unlike a camera that vanished while
    // initialised, this one isn't initialised on its return.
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
        Unplug();
        simulate("plug SimGEV/Cam0 streams=" + std::to_string(streams));
        // Validity alone isn't enough, because the node maps asked for below depend on the new
        // number of streams.
        ASSERT_TRUE(Eventually([&] { return camera->IsValid() && int(camera->GetNumDataStreams()) == streams; }));
    };
    replug(3);
    // This reference is kept while the stream is away, so the node map must outlive its stream and
    // be used again for the next one.
    GenApi::INodeMap& third = camera->GetTLStreamNodeMap(2);
    EXPECT_EQ(GenApi::Read<GenApi::IInteger>(&third, "StreamInputBufferCount"), 0);
    replug(1);
    // A new request for the missing stream is refused, though the old reference still gives its
    // nodes.
    EXPECT_EQ(GetFailure([&] { camera->GetTLStreamNodeMap(2); }),
              "-1014 No stream available with the specified stream Index = 2");
    EXPECT_NE(third.GetNode("StreamBufferCountManual"), nullptr);
    replug(3);
    EXPECT_EQ(&camera->GetTLStreamNodeMap(2), &third);
    EXPECT_EQ(GenApi::Read<GenApi::IInteger>(&third, "StreamInputBufferCount"), 0);
}

/// Clients destroy their handlers once they have unregistered them, whatever streams the camera has then.
TEST_F(CameraTest, ForgetsHandlersOnStreamsThatAreAway)
{
    const auto replug = [&](const char* streams) {
        Unplug();
        simulate(std::string("plug SimGEV/Cam0 ") + streams);
        ASSERT_TRUE(Eventually([&] { return camera->IsValid(); }));
        camera->Init();
    };
    Images images;
    ImageLists lists;
    replug("streams=2");
    camera->RegisterEventHandler(images);
    camera->RegisterEventHandler(lists);
    replug("streams=1");
    // The handlers were registered with two streams and one is away now. They must be forgotten on
    // that one too, or it would call them after its return.
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(images); }), "");
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(lists); }), "");
    // The other way round: registered with one stream, unregistered with two.
    camera->RegisterEventHandler(lists);
    replug("streams=2");
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(lists); }), "");

    InitWithTrigger();
    camera->BeginAcquisition();
    Trigger();
    // A list handler left on the camera would keep the sets from this call, so getting both images
    // shows that none is.
    EXPECT_EQ(GetFailure([&] { EXPECT_EQ(camera->GetNextImageSync(30000).GetSize(), 2u); }), "") << "no handler takes them";
}

/// The interface goes with the camera on it, which a client holds and uses.
TEST_F(CameraTest, OutlivesItsInterface)
{
    InitWithTrigger();
    camera->BeginAcquisition();
    Trigger();
    const ImagePtr held = camera->GetNextImage(1000);
    Unplug();
    simulate("unplug SimGEV");
    // Waits until the system has dropped the interface and one is left.
    EXPECT_TRUE(Eventually([&] { return system->GetInterfaces().GetSize() == 1; }));
    EXPECT_EQ(GetFailure([&] { Image::Create(held); }), "");
    // Calls that need the device must fail with a reason and not reach for the interface that has
    // gone.
    EXPECT_NE(GetFailure([&] { camera->Init(); }), "");
    EXPECT_NE(GetFailure([&] { camera->GetNumDataStreams(); }), "");
}

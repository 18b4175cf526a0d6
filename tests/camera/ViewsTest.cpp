/*
 * Checks that the stream view of a camera that had no stream at first gets its nodes later, on the
 * same camera object: after it is plugged in again, or by Init.
 */
#include <tests/support/CameraTest.h>

using ViewsTest = SystemTest;

TEST_F(ViewsTest, ACameraThatCameWithoutStreamsShowsTheOneThatItComesBackWith)
{
    const std::string id = "SimGEV/Cam1";
    CameraPtr camera;
    ASSERT_TRUE(GetCamera("SimGEV/Cam0").IsValid()); // opened before the fault
    simulate("fail DevGetNumDataStreams 0");
    simulate("plug " + id);
    ASSERT_TRUE(Eventually([&] { return (camera = GetCamera(id)).IsValid(); }));
    // Not implemented: no node stands behind the view yet.
    EXPECT_EQ(camera->streamView.StreamID->GetAccessMode(), GenApi::NI);

    simulate("unplug " + id);
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    simulate("plug " + id);
    ASSERT_TRUE(Eventually([&] { return GetCamera(id).IsValid(); }));
    // Asked through the old pointer, whose view must have been connected to the new stream.
    EXPECT_EQ(GetFailure([&] { EXPECT_STREQ(camera->streamView.StreamID->ToString(), "Stream0"); }), "");
}

TEST_F(ViewsTest, ACameraThatWasRefusedAtFirstShowsItsStreamOnceItIsInitialised)
{
    system->ReleaseInstance();
    // Set while there is no system, so that the fault meets the first opening of the cameras.
    simulate("fail IFOpenDevice:2 -1005 2"); // both cameras
    system = System::GetInstance();
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    EXPECT_EQ(camera->streamView.StreamID->GetAccessMode(), GenApi::NI);
    camera->Init();
    EXPECT_EQ(GetFailure([&] { EXPECT_STREQ(camera->streamView.StreamID->ToString(), "Stream0"); }), "");
    camera->DeInit();
}

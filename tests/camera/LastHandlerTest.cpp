#include <tests/support/CameraTest.h>

/// The stream's thread is fetching the next image when it is told to stop. What ends its wait must not end the client's.
TEST_F(CameraTest, ImagesAreFetchedAsSoonAsTheLastHandlerHasGone)
{
    camera->Init();
    SetUnpaced();
    for (int round = 0; round < 20; ++round) {
        Images images;
        camera->RegisterEventHandler(images);
        camera->BeginAcquisition();
        images.frames.WaitFor(1);
        camera->UnregisterEventHandler(images);
        EXPECT_EQ(GetFailure([&] { camera->GetNextImage(30000); }), "") << round;
        camera->EndAcquisition();
    }
}

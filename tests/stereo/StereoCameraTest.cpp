/*
 * Tests the stereo utilities against a simulated stereo camera. Shot grabs one exposure with true
 * disparities and one with the camera's own; the distance test processes the latter and judges the
 * result by the former. The refining test works instead on an image that still lies in the
 * stream's buffer, and so depends on when that buffer is released.
 */
#include <tests/stereo/Shot.h>
#include <tests/support/CameraTest.h>

#include <future>

namespace {

using Utility = ImageUtilityStereo;

class StereoCameraTest : public CameraTest
{
protected:
    StereoCameraTest() { Plug("SimGEV/Stereo", "streams=5"); }
};

} // namespace

TEST_F(StereoCameraTest, IsKnownByItsModelName)
{
    EXPECT_TRUE(Utility::IsStereoCamera(camera));
    EXPECT_FALSE(Utility::IsStereoCamera(GetCamera("SimGEV/Cam0")));
    EXPECT_EQ(GetFailure([] { Utility::IsStereoCamera(CameraPtr()); }), "-1015 NULL pointer dereferenced.");
}

TEST_F(StereoCameraTest, ChainsCloseHolesOrRemoveSpecklesAndKeepDistances)
{
    camera->Init();
    const Shot shot(*camera.get());
    const auto patchesToStar = [&](const ImagePtr& disparity) {
        float metres = 0;
        Utility::ComputeDistanceBetweenPoints(disparity, shot.calibration, {520, 90}, {96, 208}, metres);
        return metres;
    };
    constexpr double asItWasMade = 0.8602;
    const Shot::Errors raw = shot.Judge(shot.disparity);
    // Raw disparities without outliers would let the check after cleaning pass by itself, so the
    // test stops here.
    ASSERT_GT(raw.outliers, 0);

    const ImagePtr cleaned = shot.Process(DISPARITY_PROCESSING_LOW_LATENCY);
    EXPECT_EQ(shot.Judge(cleaned).outliers, 0);
    EXPECT_NEAR(patchesToStar(cleaned), asItWasMade, 0.0001);

    for (const auto method : {DISPARITY_PROCESSING_HIGH_DENSITY, DISPARITY_PROCESSING_BALANCED}) {
        const ImagePtr smooth = shot.Process(method);
        const Shot::Errors errors = shot.Judge(smooth);
        // If 6 per cent of the raw pixels are holes, fewer than 4 may be left.
        EXPECT_LT(errors.holes, raw.holes * 2 / 3) << method;
        EXPECT_LT(errors.outliers, 3) << method;
        EXPECT_NEAR(patchesToStar(smooth), asItWasMade, 0.01) << method << ": smoothing spreads the speckles nearby";
    }
}

TEST_F(StereoCameraTest, RefinesInTheStreamsBufferUntilAnotherThreadReleasesIt)
{
    InitWithTrigger();
    const StereoCameraParameters calibration = ReadCalibration(*camera.get());
    camera->BeginAcquisition();
    Trigger();
    const ImageList images = camera->GetNextImageSync(60000);
    const ImagePtr rectified = images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1);
    ImagePtr disparity = images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1);
    const auto refine = [&] {
        Utility::ProcessDisparityFromImage(disparity, rectified, DISPARITY_PROCESSING_BALANCED, calibration);
    };
    refine();
    EXPECT_TRUE(disparity->IsInUse());

    // Refines again and again until a call fails, while the main thread releases the image. The
    // error code of that refusal is the result.
    auto refusal = std::async(std::launch::async, [&] {
        Error code = VEXMORA_ERR_SUCCESS;
        Eventually([&] { return (code = Caught(refine).GetError()) != VEXMORA_ERR_SUCCESS; });
        return code;
    });
    Unplug();
    rectified->Release();
    disparity->Release();
    // get() waits for the thread, which still refers to locals of this test.
    EXPECT_EQ(refusal.get(), VEXMORA_ERR_INVALID_BUFFER);
}

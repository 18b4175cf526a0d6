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

TEST_F(StereoCameraTest, MeasuresTheSceneAsItWasMade)
{
    camera->Init();
    const Shot shot(*camera.get());
    const std::pair<DisparityProcessingMethod, double> tolerances[] = {
        {DISPARITY_PROCESSING_LOW_LATENCY, 0.0001},
        {DISPARITY_PROCESSING_HIGH_DENSITY, 0.01}, // smoothing spreads the speckles nearby
        {DISPARITY_PROCESSING_BALANCED, 0.01}};
    for (const auto& [method, tolerance] : tolerances) {
        float metres = 0; // from the colour patches to the star
        ASSERT_TRUE(Utility::ComputeDistanceBetweenPoints(shot.Process(method), shot.calibration, {520, 90}, {96, 208}, metres));
        EXPECT_NEAR(metres, 0.8602, tolerance) << method;
    }
}

TEST_F(StereoCameraTest, ChainsCloseHolesOrRemoveSpeckles)
{
    camera->Init();
    const Shot shot(*camera.get());
    const Shot::Errors raw = shot.Judge(shot.disparity);
    ASSERT_GT(raw.outliers, 0);
    EXPECT_EQ(shot.Judge(shot.Process(DISPARITY_PROCESSING_LOW_LATENCY)).outliers, 0);
    for (const auto method : {DISPARITY_PROCESSING_HIGH_DENSITY, DISPARITY_PROCESSING_BALANCED}) {
        const Shot::Errors errors = shot.Judge(shot.Process(method));
        EXPECT_LT(errors.holes, raw.holes * 2 / 3) << method;
        EXPECT_LT(errors.outliers, 3) << method;
    }
}

/// The next start frees the buffers of the last one, under the hands of whoever still holds their images.
TEST_F(StereoCameraTest, RefinesInTheStreamsBufferUntilItIsTakenAway)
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

    auto refusal = std::async(std::launch::async, [&] {
        Error code = VEXMORA_ERR_SUCCESS;
        Eventually([&] { return (code = Caught(refine).GetError()) != VEXMORA_ERR_SUCCESS; });
        return code;
    });
    camera->EndAcquisition();
    camera->BeginAcquisition();
    EXPECT_EQ(refusal.get(), VEXMORA_ERR_INVALID_BUFFER);
}

/*
 * Checks the five streams of a simulated stereo camera, above all the disparity image, from which
 * depth and position are computed back. The fixture plugs the camera in, waits for it and
 * initialises it; GrabSet then runs a short acquisition and hands out copies by stream number. The
 * tests compare a flawless disparity image with the known places of things, the matcher's image
 * with the flawless one, and the frame numbers and times of the streams with each other.
 */
#include <tests/support/CameraTest.h>

#include <cmath>
#include <cstring>

namespace {

constexpr int rectified = 2, secondRectified = 3, disparities = 4; // the streams

class StereoScene : public CameraTest
{
protected:
    StereoScene()
    {
        // The camera is not there until this command has run, and it may take a while to be found,
        // hence the repeated attempts before Init.
        GenApi::CCommandPtr(system->GetTLNodeMap().GetNode("SimulatorPlugStereoCamera"))->Execute();
        EXPECT_TRUE(Eventually([&] { return (camera = GetCamera("SimGEV/Stereo")).IsValid(); }));
        camera->Init();
        SetUnpaced();
    }

    void SetFlawless() { GenApi::CBooleanPtr(camera->GetNodeMap().GetNode("SimulatorFlawlessDisparity"))->SetValue(true); }

    /// Copies of the first frame's images, by stream.
    std::vector<ImagePtr> GrabSet()
    {
        camera->BeginAcquisition();
        std::vector<ImagePtr> copies;
        {
            // The inner block ends the life of the list, and so gives the camera's buffers back,
            // before the acquisition ends. Only the copies leave the method.
            const ImageList images = camera->GetNextImageSync(30000);
            for (unsigned i = 0; i < images.GetSize(); ++i)
                copies.push_back(Image::Create(images.GetByIndex(i)));
        }
        camera->EndAcquisition();
        return copies;
    }

    static int RawAt(const ImagePtr& image, int u, int v)
    {
        // Counts in whole pixels of 16 bits, so it needs an image whose rows follow each other
        // without padding.
        return static_cast<const uint16_t*>(image->GetData())[size_t(v) * image->GetWidth() + size_t(u)];
    }
    double DisparityAt(const ImagePtr& image, int u, int v)
    {
        return RawAt(image, u, v) * camera->Scan3dCoordinateScale->GetValue() + camera->Scan3dCoordinateOffset->GetValue();
    }
};

} // namespace

TEST_F(StereoScene, ThingsStandWhereTheyWerePutWhateverPartOfTheSensorIsRead)
{
    // Places in metres as the first sensor sees them. They fit a focal length of 800 pixels and a
    // centre at (320, 240) of the full sensor: for the star, (96 - 320) * 1.5 / 800 = -0.42 and
    // (208 - 240) * 1.5 / 800 = -0.06.
    const struct
    {
        const char* name;
        int column, row; ///< of the sensor
        double x, y, z;
    } things[] = {{"wall", 220, 60, -0.25, -0.45, 2},
                  {"colour patches", 520, 90, 0.4, -0.3, 1.6},
                  {"star", 96, 208, -0.42, -0.06, 1.5},
                  {"green ball", 320, 180, 0, -0.0891, 1.1875},
                  {"belt", 320, 360, 0, 0.225, 1.5}};
    SetFlawless();
    for (const auto& [binning, offset] : {std::pair{1, 0}, {1, 40}, {2, 16}}) {
        camera->BinningHorizontal->SetValue(binning);
        camera->BinningVertical->SetValue(binning);
        camera->OffsetX->SetValue(offset);
        camera->OffsetY->SetValue(offset);
        const ImagePtr image = GrabSet().at(disparities);
        ASSERT_EQ(image->GetPixelFormat(), PixelFormat_Mono16);
        // Read anew in each round, because binning by two halves the focal length when it is
        // counted in pixels.
        const double focalLength = camera->Scan3dFocalLength->GetValue();
        for (const auto& thing : things) {
            SCOPED_TRACE(testing::Message() << thing.name << ", binning " << binning << ", offset " << offset);
            // The offset counts binned pixels, so the division comes first: with binning 2 and
            // offset 16 the star is at 96 / 2 - 16 = 32 and 208 / 2 - 16 = 88.
            const int u = thing.column / binning - offset, v = thing.row / binning - offset;
            const double z = camera->Scan3dBaseline->GetValue() * focalLength / DisparityAt(image, u, v);
            EXPECT_NEAR(z, thing.z, 0.001);
            EXPECT_NEAR((u - camera->Scan3dPrincipalPointU->GetValue()) * z / focalLength, thing.x, 0.001);
            EXPECT_NEAR((v - camera->Scan3dPrincipalPointV->GetValue()) * z / focalLength, thing.y, 0.001);
        }
    }
}

TEST_F(StereoScene, MatcherLeavesHolesAndSpecklesAndIsRightElsewhere)
{
    const std::vector<ImagePtr> images = GrabSet();
    // Has to follow the first grab, which needs the matcher's flaws; the second one supplies the
    // truth for the same scene.
    SetFlawless();
    const ImagePtr truth = GrabSet().at(disparities);
    const auto pixelAt = [&](int stream, int u, int v) {
        return static_cast<const uint8_t*>(images.at(size_t(stream))->GetData()) + 3 * (v * 640 + u);
    };
    const double scale = camera->Scan3dCoordinateScale->GetValue(), offset = camera->Scan3dCoordinateOffset->GetValue();
    int holes = 0, wrong = 0, unlike = 0;
    for (int v = 0; v < 480; ++v) {
        // A pixel's partner lies to its left by the disparity. Starting at 64 keeps the partner
        // inside the row for disparities up to 64.
        for (int u = 64; u < 640; ++u) {
            const int raw = RawAt(images.at(disparities), u, v);
            const int partner = u - int(std::lround(raw * scale + offset));
            // Zero marks a pixel without a match, so it is sorted out before the comparison with
            // the truth. The colours are compared just where the disparity is right.
            if (raw == 0)
                ++holes;
            else if (raw != RawAt(truth, u, v))
                ++wrong;
            else
                unlike += std::memcmp(pixelAt(rectified, u, v), pixelAt(secondRectified, partner, v), 3) != 0;
        }
    }
    EXPECT_EQ(RawAt(images[disparities], 404, 90), 0) << "the patches hide this piece of wall from the second sensor";
    EXPECT_TRUE(holes > 5000 && holes < 30000) << holes;
    EXPECT_TRUE(wrong > 100 && wrong < 1000) << wrong;
    EXPECT_LT(unlike, 1000) << "the two pictures show the same at these disparities, but where slopes are rounded";
}

TEST_F(StereoScene, StreamsStayTogether)
{
    camera->AcquisitionFrameRate->SetValue(1000);
    camera->AcquisitionMode->SetValue(AcquisitionMode_MultiFrame);
    // At a rate the camera sends no more frames than there are buffers, so that none is lost however slow the test is.
    for (const auto& [isUnpaced, frames] : {std::pair{false, 10u}, {true, 40u}}) {
        camera->AcquisitionFrameCount->SetValue(frames);
        SetUnpaced(isUnpaced);
        camera->BeginAcquisition();
        for (uint64_t frame = 1; frame <= frames; ++frame) {
            SCOPED_TRACE(testing::Message() << "frame " << frame << (isUnpaced ? " at the speed of memory" : " at a rate"));
            const ImageList images = camera->GetNextImageSync(30000);
            ASSERT_EQ(images.GetSize(), 5u);
            for (unsigned i = 0; i < images.GetSize(); ++i) {
                // Numbers start at 1 again with each acquisition. Equality with the loop's count
                // shows a lost or repeated frame at once, in whichever stream it happens.
                ASSERT_EQ(images.GetByIndex(i)->GetFrameID(), frame);
                ASSERT_EQ(images.GetByIndex(i)->GetTimeStamp(), images.GetByIndex(0)->GetTimeStamp());
                ASSERT_FALSE(images.GetByIndex(i)->IsIncomplete());
            }
        }
        camera->EndAcquisition();
    }
}

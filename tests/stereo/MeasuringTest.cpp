/*
 * Checks how disparities become 3D points, distances and depth images, with calibrations chosen so
 * that results can be worked out by hand. Depth is baseline times focal length over the scaled
 * disparity plus offset, and x and y follow from the pixel's place relative to the principal
 * point. The rest concerns what happens to invalid, infinite or excessive values, to pixels
 * outside the image, and to source and destination that share memory. The depth limit is a global
 * setting, which the test that changes it has to put back.
 */
#include <tests/stereo/Images.h>

#include <tests/support/Sharing.h>

#include <algorithm>
#include <cmath>

TEST(Point, FollowsFromDisparityAndCalibration)
{
    StereoCameraParameters camera = calibration;
    camera.coordinateOffset = 10;
    // Cut to 2 before it is compared: raw 2 is invalid and leaves the point as it was, raw 3 is
    // valid.
    camera.invalidDataValue = 2.9F;
    Stereo3DPoint point = {7, 7, 7, 1, 2, 3, 401, 0};
    EXPECT_FALSE(Utility::Compute3DPointFromPixel(2, camera, point));
    EXPECT_EQ(point.z, 7);

    // Disparity 40 plus offset 10 gives z = 0.125 * 800 / 50 = 2. With the principal point at (1,
    // 2), x = (401 - 1) * 2 / 800 = 1 and y = (0 - 2) * 2 / 800 = -0.005.
    ASSERT_TRUE(Utility::Compute3DPointFromPixel(40 * 64, camera, point));
    EXPECT_EQ(std::tie(point.x, point.y, point.z, point.r, point.u), std::tuple(1.0F, -0.005F, 2.0F, 1, 401U));
    EXPECT_TRUE(Utility::Compute3DPointFromPixel(3, camera, point));

    camera = calibration;
    // Without the flag a raw 0 is an ordinary disparity, and dividing by it gives an infinite
    // depth instead of a refusal.
    camera.invalidDataFlag = false;
    ASSERT_TRUE(Utility::Compute3DPointFromPixel(0, camera, point));
    EXPECT_EQ(point.z, INFINITY);
}

TEST(Distance, IsWrittenOnlyForValidPixels)
{
    // Pixel (3, 1) lies at (3, 4, 12), pixel (0, 0) at (0, 3, 12).
    const StereoCameraParameters camera = {0, 1, 12, 0, -3, 1, 0, true, 0};
    // Four pixels wide. Raw 1 gives z = 12, so (3, 1) has x = 3 and y = 1 + 3 = 4, and its
    // distance is the root of 9 + 16 + 144, 13. Pixel (1, 0) holds the invalid 0.
    const ImagePtr disparity = Disparity({1, 0, 6, 6, 6, 6, 6, 1}, 2);
    float distance = -1;
    EXPECT_FALSE(Utility::ComputeDistanceToPoint(disparity, camera, {1, 0}, distance));
    EXPECT_FALSE(Utility::ComputeDistanceBetweenPoints(disparity, camera, {1, 0}, {0, 0}, distance));
    EXPECT_FALSE(Utility::ComputeDistanceBetweenPoints(disparity, camera, {0, 0}, {1, 0}, distance));
    // None of the three refusals, with the invalid pixel alone, first or second, has touched the
    // output.
    EXPECT_EQ(distance, -1);
    EXPECT_TRUE(Utility::ComputeDistanceToPoint(disparity, camera, {3, 1}, distance));
    EXPECT_EQ(distance, 13);
    EXPECT_TRUE(Utility::ComputeDistanceBetweenPoints(disparity, camera, {3, 1}, {0, 0}, distance));
    EXPECT_EQ(distance, std::sqrt(10.0F));
}

TEST(Distance, IsNotReadOutsideTheImage)
{
    const ImagePtr disparity = Disparity({0, 1, 1, 1, 1, 1}, 2);
    float distance = 0;
    // One column too far, one row too far, and the largest coordinates. (3, 0) matters because a
    // flat index would silently land on the first pixel of the next row.
    for (const ImagePixel pixel : {ImagePixel{3, 0}, {0, 2}, {~0U, ~0U}}) {
        ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Invalid parameter pixel.",
                      [&] { Utility::ComputeDistanceToPoint(disparity, calibration, pixel, distance); });
        ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Invalid parameter second.", [&] {
            Utility::ComputeDistanceBetweenPoints(disparity, calibration, {1, 1}, pixel, distance);
        });
    }
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Invalid parameter disparity.", [&] {
        Utility::ComputeDistanceToPoint(Disparity(Bytes{1, 1}), calibration, {1, 0}, distance);
    });
}

TEST(Depth, IsInMillimetresOrTheFillValue)
{
    constexpr uint16_t fill = 7;
    // With a focal length and scale of 1, the depth is 1000 * baseline / (raw + offset): 2000 / 3
    // is cut to 666. Fill values do not enter the minimum or maximum, though 7 would be the
    // lowest. If no pixel is valid, these stay at 16383 and 0.
    const struct
    {
        const char* name;
        float baseline, offset;
        uint16_t threshold;
        Raw raw, depths;
        float minimum, maximum;
    } cases[] = {
        {"truncated", 2, 0, 65, {3, 0, 1, 4}, {666, fill, 2000, 500}, 500, 2000},
        {"at the threshold, and all beyond 16 m", 65, 0, 65, {1, 2}, {65000, 32500}, 32500, 65000},
        {"beyond the threshold", 65.001F, 0, 65, {1, 2}, {fill, 32500}, 32500, 32500},
        {"a lower threshold", 6, 0, 2, {2, 3}, {fill, 2000}, 2000, 2000},
        {"more than a sample holds", 70, 0, 100, {1, 2}, {fill, 35000}, 35000, 35000},
        {"negative and infinite", 1, -2, 65, {1, 2, 3}, {fill, fill, 1000}, 1000, 1000},
        {"no number", 0, -2, 65, {2, 3}, {fill, 0}, 0, 0},
        {"nothing valid", 1, 0, 65, {0, 0}, {fill, fill}, 16383, 0},
    };
    EXPECT_EQ(Utility::maxDepthThresholdInMm, 65535);
    EXPECT_EQ(Utility::maxDepthThresholdInMeter, 65);
    for (const auto& c : cases) {
        // The lengths of 134, 201 and 268 samples are no multiples of 8, 16 or 32, so the leftover
        // samples behind the last full vector are tested too.
        constexpr int repeats = 67; // enough for vectors
        Raw raw, expected;
        for (int i = 0; i < repeats; ++i) {
            raw.insert(raw.end(), c.raw.begin(), c.raw.end());
            expected.insert(expected.end(), c.depths.begin(), c.depths.end());
        }
        // Applies to the whole program. A depth equal to the threshold is kept and one beyond it
        // is filled; the sample's own limit of 65535 mm holds even if the threshold is 100.
        Utility::maxDepthThresholdInMeter = c.threshold;
        float minimum = -1, maximum = -1;
        const ImagePtr depth =
            Utility::CreateDepthImage(Disparity(raw), {c.offset, c.baseline, 1, 0, 0, 1, 0, true, 0}, fill, minimum, maximum);
        EXPECT_EQ(Samples(depth), expected) << c.name;
        EXPECT_EQ(std::pair(minimum, maximum), std::pair(c.minimum, c.maximum)) << c.name;
    }
    // Later depth tests count on the initial threshold.
    Utility::maxDepthThresholdInMeter = 65;
}

TEST(Depth, HasThePlaceOfItsDisparitiesAndMayReplaceThem)
{
    ImagePtr disparity = Disparity({6400, 3200}, 2);
    ImageInternal::GetImpl(disparity).geometry.xOffset = 4;
    ImageInternal::GetImpl(disparity).geometry.yOffset = 6;
    float minimum = 0, maximum = 0;
    const ImagePtr depth = Utility::CreateDepthImage(disparity, calibration, 0, minimum, maximum);
    EXPECT_EQ(std::tuple(depth->GetHeight(), depth->GetXOffset(), depth->GetYOffset()), std::tuple(2U, 4U, 6U));
    // The same image is source and destination: raw 6400 is 1 m and raw 3200 is 2 m, and both must
    // be read before they are overwritten.
    Utility::CreateDepthImage(disparity, calibration, 0, disparity, minimum, maximum);
    EXPECT_EQ(Samples(disparity), (Raw{1000, 2000}));
}

TEST(Depth, MayLieAcrossItsDisparities)
{
    const int width = 640, height = 64;
    Raw raw(size_t(width * height));
    for (size_t i = 0; i < raw.size(); ++i)
        raw[i] = uint16_t(i % 9973);
    float minimum = 0, maximum = 0;
    // Made with separate memory, as the measure for both overlapping layouts.
    const Raw expected = Samples(Utility::CreateDepthImage(Disparity(raw, height), calibration, 0, minimum, maximum));
    // Three rows. With the depth image behind, its row 0 covers row 3 of the disparities, so
    // writing from the top destroys rows not read yet; with it in front, writing from the bottom
    // does.
    const size_t shift = 3 * width;
    for (const bool isBehind : {true, false}) {
        Raw memory(raw.size() + shift);
        uint16_t* const disparities = &memory[isBehind ? 0 : shift];
        std::ranges::copy(raw, disparities);
        ImagePtr depth = Image::Create(width, height, 0, 0, PixelFormat_Mono16, &memory[isBehind ? shift : 0]);
        Shared([&] {
            Utility::CreateDepthImage(Image::Create(width, height, 0, 0, PixelFormat_Mono16, disparities), calibration, 0, depth,
                                      minimum, maximum);
        });
        // Compared inside EXPECT_TRUE, so a failure names the direction and does not print 40960
        // samples.
        EXPECT_TRUE(Samples(depth) == expected) << isBehind;
    }
}

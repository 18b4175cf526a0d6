/*
 * Checks the stereo image filters against plain reference versions, sample by sample, on generated
 * scenes and on small images worked out by hand. The parameterised tests build a Scene per size,
 * compute the expected values with Reference and pass them to ExpectEverywhere, which runs the
 * real filter once per processor setting. Results must match exactly, so vector code and threads
 * may not change even the rounding. The tests after them pin down single rules, such as limits,
 * overflow, row padding and work in place.
 */
#include <kernels/Processor.h>
#include <tests/stereo/Images.h>
#include <tests/stereo/Reference.h>
#include <tests/support/Sharing.h>

#include <cmath>
#include <random>

namespace {

/// Slanted, noisy tiles with holes and outliers, from 0 to 65535, and a picture whose edges are those of the tiles.
struct Scene
{
    // The width seeds the generator, whose sequence the C++ standard fixes, so a size gives the
    // same scene on each machine and in each run.
    Scene(int width, int height)
        : raw{width, height, Raw(width * height)}
        , greys{width, height, Bytes(width * height)}
    {
        std::mt19937 random(width);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                // Tiles are 37 columns wide, move one column to the left every 3 rows and start a
                // new band every 41 rows. Pixel (40, 45) gives (40 + 15) / 37 + 1 * 3 = 4.
                const int tile = (x + y / 3) / 37 + y / 41 * 3;
                // About a sixth of the pixels, scattered, and a solid strip of 8 columns in every
                // 53, which takes filling across a wider gap.
                const bool isHole = random() % 6 == 0 || x % 53 > 44;
                // Neighbouring tiles lie 21800 apart, which the speckle limit of 22000 relies on.
                // One value in 50 is an outlier, cut to its low 16 bits when stored.
                const auto value = random() % 50 == 0 ? random() : tile % 4 * 21800 + y + random() % 70;
                raw(x, y) = isHole ? 0 : tile == 2 ? 65535 : uint16_t(value);
                // At most 243 + 11 = 254, so the noise never wraps around in a byte and makes no
                // false edge.
                greys(x, y) = uint8_t(tile * 83 % 244 + random() % 12);
            }
        }
    }

    ImagePtr GetDisparity() const { return Disparity(raw.values, raw.height); }
    ImagePtr GetRectified() const { return Rectified(greys.values, greys.height); }

    Reference::Disparities raw;
    Reference::Greys greys;
};

/// Expects the same values for every kind of processor, on one thread and on several.
template <class Sample>
void ExpectEverywhere(const Reference::Grid<Sample>& expected, const std::function<ImagePtr()>& filter)
{
    using enum Kernels::Processor;
    // Each setting runs the filter afresh. A limit of 0 seconds shares out even the smallest job,
    // while with 1 second these small images stay on one thread.
    for (const auto& [processor, isShared] : {std::pair(Any, false), {Sse41, true}, {Avx2, true}, {Avx512, false}}) {
        Kernels::newestProcessor = processor;
        const SharingFrom sharing(isShared ? std::chrono::seconds(0) : std::chrono::seconds(1));
        EXPECT_EQ(Samples<Sample>(filter()), expected.values) << "processor " << int(processor) << (isShared ? ", shared" : "");
    }
}

class Filters : public testing::TestWithParam<std::pair<int, int>>
{
protected:
    // Runs after each parameterised test and compares the input with the scene, which catches a
    // filter that writes into its source.
    ~Filters() override { EXPECT_EQ(Samples(disparity), scene.raw.values) << "only copies were to be changed"; }

    // Has to be declared before the two images, as members are initialised in order of declaration
    // and both are made from it.
    const Scene scene{GetParam().first, GetParam().second};
    const ImagePtr disparity = scene.GetDisparity();
    const ImagePtr rectified = scene.GetRectified();
};

// Pairs of width and height: single pixels, rows and columns, images smaller than a vector, one
// that reaches into the second band of tiles, and one with long rows.
INSTANTIATE_TEST_SUITE_P(Sizes, Filters,
                         testing::Values(std::pair(1, 1), std::pair(1, 9), std::pair(9, 1), std::pair(2, 2), std::pair(7, 7),
                                         std::pair(131, 70), std::pair(531, 13)));

} // namespace

TEST_P(Filters, Gradient)
{
    ExpectEverywhere(Reference::Gradient(scene.greys), [&] { return Utility::CreateGradientImage(rectified); });
}

TEST_P(Filters, EdgeInterpolation)
{
    const Reference::Greys edges = Reference::Gradient(scene.greys);
    // Made from the reference gradient, so that a fault in CreateGradientImage cannot show up as
    // one of the interpolation.
    const ImagePtr gradient = Rectified(edges.values, edges.height);
    // Invalid value, threshold and distance. With 65535 as the invalid value the solid tile is the
    // hole and zeros count as data; INT_MAX and 0 are the ends of the distance.
    const std::tuple<float, float, int> cases[] = {{0, 20, 3}, {0, 255, INT_MAX}, {65535, 30, 9}, {0, 50, 0}, {0.5F, 50, 9}};
    for (const auto& arguments : cases) {
        float invalid = 0, threshold = 0;
        int distance = 0;
        std::tie(invalid, threshold, distance) = arguments;
        ExpectEverywhere(Reference::FillHoles(scene.raw, invalid, edges, threshold, distance),
                         [&] { return Utility::EdgeInterpolation(disparity, invalid, gradient, threshold, distance); });
    }
}

TEST_P(Filters, DomainTransform)
{
    for (const int iterations : {-1, 1, 3})
        ExpectEverywhere(Reference::DomainTransform(scene.raw, scene.greys, 15, 7, iterations),
                         [&] { return Utility::DomainTransform(disparity, rectified, 15, 7, iterations); });
}

TEST_P(Filters, JointBilateral)
{
    // radius is what size must come to: 7 gives 3, and 1 still gives 1. A size of 0 or less takes
    // it from spatial, where 1 gives 2 and 0.2 the minimum of 1. 999 reaches beyond the largest
    // scene, 531 pixels wide.
    const struct
    {
        float spatial, range;
        int size, radius;
    } cases[] = {{4, 60, 7, 3},  {4, 9, 1, 1},         {1, 30, 0, 2},        {0.2F, 30, 0, 1},
                 {0, -1, -5, 2}, {4, 9, INT_MAX, 999}, {INFINITY, 9, 0, 999}};
    for (const auto& c : cases)
        ExpectEverywhere(
            Reference::JointBilateral(scene.raw, scene.greys, c.spatial > 0 ? c.spatial : 1, c.range > 0 ? c.range : 1, c.radius),
            [&] { return Utility::JointBilateral(disparity, rectified, c.spatial, c.range, c.size); });
}

TEST_P(Filters, Speckles)
{
    const struct
    {
        int size, difference;
        uint16_t newValue;
    } cases[] = {{1, 0, 0}, {5, 20, 0}, {40, 30, 30}, {900, 64, 0}, {100, 22000, 65535}, {0, 0, 7}, {-1, 0, 7}};
    for (const auto& c : cases)
        ExpectEverywhere(Reference::RemoveSpeckles(scene.raw, c.size, c.difference, c.newValue), [&] {
            // Dividing by 64 and scaling by 1/64 are exact in binary, so the filter arrives at the
            // very raw difference the reference uses.
            return Utility::FilterSpeckles(disparity, c.size, float(c.difference) / 64, 1 / 64.0F, c.newValue);
        });
}

TEST_P(Filters, Chains)
{
    using namespace Reference;
    StereoCameraParameters camera = calibration;
    // An offset of 2.9 and a total of 5 make 7.9, cut to a band of 7 columns on the left. The two
    // methods that fill holes discard it first; images no wider than 7 keep theirs.
    camera.coordinateOffset = 2.9F;
    camera.totalDisparity = 5;
    Disparities banded = scene.raw;
    for (int y = 0; y < banded.height && banded.width > 7; ++y)
        std::fill_n(&banded(0, y), 7, 0);
    const Greys& guide = scene.greys;
    const Greys edges = Gradient(guide);
    // Holes are filled twice, the second time with looser limits, so that the first pass supplies
    // values for the second.
    const Disparities dense = FillHoles(FillHoles(banded, 0, edges, 50, 50), 0, edges, 100, 100);
    const Disparities balanced =
        JointBilateral(FillHoles(FillHoles(banded, 0, edges, 20, 20), 0, edges, 50, 50), guide, 4, 60, 3);

    const auto process = [&](DisparityProcessingMethod method) {
        return Samples(Utility::ProcessDisparity(disparity, rectified, method, camera));
    };
    EXPECT_EQ(process(DISPARITY_PROCESSING_NONE), scene.raw.values);
    // Only speckles are removed here, from the untouched disparities: the band stays in.
    EXPECT_EQ(process(DISPARITY_PROCESSING_LOW_LATENCY), RemoveSpeckles(scene.raw, 1000, 64, 0).values);
    EXPECT_EQ(process(DISPARITY_PROCESSING_HIGH_DENSITY),
              RemoveSpeckles(Reference::DomainTransform(dense, guide, 15, 8, 3), 1000, 64, 0).values);
    EXPECT_EQ(process(DISPARITY_PROCESSING_BALANCED),
              RemoveSpeckles(Reference::DomainTransform(balanced, guide, 20, 10, 3), 500, 32, 0).values);
}

TEST(Holes, AreFilledInPlaceByNearnessInSinglePrecision)
{
    // The centre (4, 4) has neighbours at distances 1 to 4 whose values are 100 times the
    // distance. Weighted by 1/distance they give 400 / (1 + 1/2 + 1/3 + 1/4) = 192, which single
    // precision just misses and truncation turns into 191.
    Reference::Disparities raw{9, 9, Raw(81)};
    raw(4, 3) = 100;
    raw(4, 6) = 200;
    raw(1, 4) = 300;
    raw(8, 4) = 400;
    Reference::Greys edges{9, 9, Bytes(81, 50)};
    const auto centre = [&](int distance) {
        ImagePtr image = Disparity(raw.values, 9);
        Utility::EdgeInterpolationFromImage(image, 0, Rectified(edges.values, 9), 50, distance);
        return Samples(image)[40];
    };
    EXPECT_EQ(centre(4), 191) << "191.99998; a gradient at the threshold is no edge";
    EXPECT_EQ(centre(3), 0) << "three values are too few";
    // Beside an edge three values are enough: 300 / (1 + 1/2 + 1/3) = 163.6, stored as 163.
    edges(5, 5) = 51;
    EXPECT_EQ(centre(3), 163) << "but not next to an edge";
    edges(4, 4) = 51;
    EXPECT_EQ(centre(4), 0) << "on an edge";
}

TEST(Gradient, KeepsTheStrongestEdgesAndResetsItsDestination)
{
    // Begins with another size, format and offset than the result needs, all of which the call has
    // to replace.
    ImagePtr gradient = Image::Create(2, 2, 4, 6, PixelFormat_Mono16, nullptr);
    // Five grey pixels, 0, 0, 75, 75 and 85. Each result is four times the difference of its left
    // and right neighbours, with the border repeated: 4 * 75 = 300 is capped at 255, and 4 * 10 =
    // 40.
    const Bytes colours = {0, 0, 0, 0, 0, 0, 75, 75, 75, 75, 75, 75, 85, 85, 85};
    Utility::CreateGradientImage(MakeTypedImage(5, 1, PixelFormat_RGB8, VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1, colours),
                                 gradient);
    EXPECT_EQ(Samples<uint8_t>(gradient), (Bytes{0, 255, 255, 40, 40})) << "300 must not become 44";
    EXPECT_EQ(gradient->GetPixelFormat(), PixelFormat_Mono8);
    EXPECT_EQ(gradient->GetXOffset() + gradient->GetYOffset(), 0U);
}

TEST(Smoothing, StoresZeroForWhatIsNoNumber)
{
    // The strength of 0 makes the result no number, although both samples are equal. Converting
    // that to an integer is undefined in C++, so the filter has to choose the 0 itself.
    EXPECT_EQ(Samples(Utility::DomainTransform(Disparity({900, 900}), Rectified({5, 5}), 15, 0, 1)), (Raw{0, 0}));
}

TEST(Smoothing, ExtremeParametersWipeNothing)
{
    const Scene scene(40, 9);
    const ImagePtr disparity = scene.GetDisparity(), rectified = scene.GetRectified();
    const Raw converged = Reference::DomainTransform(scene.raw, scene.greys, 15, 7, 40).values;
    // Passes beyond 40 must change nothing any more, and large counts must not overflow into empty
    // images.
    for (const int iterations : {40, 64, 200})
        EXPECT_EQ(Samples(Utility::DomainTransform(disparity, rectified, 15, 7, iterations)), converged) << iterations;
    // The square of 1e-30 is 0 in a float. Samples must come back as they were instead of
    // vanishing with their weights.
    EXPECT_EQ(Samples(Utility::JointBilateral(disparity, rectified, 1e-30F, 1e-30F, 3)), scene.raw.values);
}

TEST(Speckles, TakeTheirLimitsInRawValues)
{
    const auto filter = [](float difference, float scale) {
        // The new value 300.7 is cut to 300 and then to a byte, 300 - 256 = 44.
        return Samples<uint8_t>(Utility::FilterSpeckles(Disparity(Bytes{9, 9, 10, 255}), 1, difference, scale, 300.7F));
    };
    // The limit is difference / scale, cut to a whole number: 1 / 2 becomes 0, so 9 and 10 are
    // apart; 2 / 2 = 1 joins them. 4 * 64 = 256 joins even 10 and 255, and a negative limit acts
    // like 0.
    EXPECT_EQ(filter(1, 2), (Bytes{9, 9, 44, 44}));
    EXPECT_EQ(filter(2, 2), (Bytes{9, 9, 10, 44}));
    EXPECT_EQ(filter(4, 1 / 64.0F), (Bytes{9, 9, 10, 255})) << "256 is more than any difference, not 0";
    EXPECT_EQ(filter(-1, 1), (Bytes{9, 9, 44, 44}));
}

TEST(Speckles, LeaveThePaddingOfRowsAlone)
{
    // Rows of three samples, then declared two wide, so the third is padding. Were it read, the
    // pairs of 1 and of 2 would be regions of two and survive; as single pixels they are erased,
    // while the 500s hold together vertically.
    ImagePtr image = Disparity({500, 1, 1, 500, 2, 2}, 2);
    ImageInternal::GetImpl(image).geometry.width = 2;
    Utility::FilterSpecklesFromImage(image, 1, 0, 1, 0);
    EXPECT_EQ(Samples(image), (Raw{500, 0, 1, 500, 0, 2}));
}

TEST(Chains, LeaveNoChecksumOfTheOldDisparities)
{
    const ImagePtr rectified = Rectified({0, 0});
    for (const auto method :
         {DISPARITY_PROCESSING_HIGH_DENSITY, DISPARITY_PROCESSING_BALANCED, DISPARITY_PROCESSING_LOW_LATENCY}) {
        ImagePtr disparity = Disparity({5, 5});
        // Stands for an image that arrived with a checksum, which no longer fits once the samples
        // are changed.
        ImageInternal::GetImpl(disparity).info.hasCRC = true;
        Utility::ProcessDisparityFromImage(disparity, rectified, method, calibration);
        EXPECT_FALSE(disparity->HasCRC()) << method;
    }
}

TEST(Chains, WorkInAClientsMemoryAtAnOddAddress)
{
    const Scene scene(90, 60);
    // One byte more than the samples need, so that they can start at an odd address, where aligned
    // 16-bit or vector access is not allowed.
    Bytes memory(1 + 2 * scene.raw.values.size());
    ImagePtr image = Image::Create(90, 60, 0, 0, PixelFormat_Mono16, &memory[1]);
    image->DeepCopy(scene.GetDisparity());
    // Computed before the next line overwrites the image, which is its input as well.
    const ImagePtr expected = Utility::ProcessDisparity(image, scene.GetRectified(), DISPARITY_PROCESSING_BALANCED, calibration);
    Utility::ProcessDisparityFromImage(image, scene.GetRectified(), DISPARITY_PROCESSING_BALANCED, calibration);
    // Looks at the client's own memory, so a result put into a newly allocated buffer would fail.
    EXPECT_EQ(Bytes(memory.begin() + 1, memory.end()), Samples<uint8_t>(expected));
}

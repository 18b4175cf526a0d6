// What all image utilities do with images whose pixels aren't there, or lie at an odd address.

#include <tests/analysis/Samples.h>
#include <tests/support/CameraTest.h>
#include <tests/support/Sharing.h>

namespace {

// Brings utilities with different parameters into one form, so that each test can run them all in
// a loop. The function pointer leaves no room for captures, so other arguments are fixed inside
// the lambdas.
struct Utility
{
    PixelFormatEnums from;
    PixelFormatEnums to;
    uint64_t divisor; ///< of the width and the height
    void (*run)(const ImagePtr& source, ImagePtr& destination);
};

// Each entry names a pair of formats that its utility accepts, since several tests run it without
// expecting a failure. The divisor is 2 where the result is smaller: for scaling by 0.5, and for
// polarised frames, whose cells of 2x2 pixels become one. Failures are reported by the index in
// this table.
const Utility utilities[] = {
    {PixelFormat_Mono8, PixelFormat_Mono16, 1,
     [](const ImagePtr& from, ImagePtr& to) { ImageUtility::CreateNormalized(from, to, DATA_RANGE_ABSOLUTE); }},
    {PixelFormat_Mono16, PixelFormat_Mono16, 2,
     [](const ImagePtr& from, ImagePtr& to) { ImageUtility::CreateScaled(from, to, SCALING_NEAREST_NEIGHBOUR, 0.5); }},
    {PixelFormat_Mono8, PixelFormat_RGB8, 1, ImageUtilityHeatmap::CreateHeatmap},
    {PixelFormat_RGB8, PixelFormat_RGB8, 1,
     [](const ImagePtr& from, ImagePtr& to) { ImageUtilityCCM::CreateColorCorrected(from, to, {}); }},
    {PixelFormat_RGB16, PixelFormat_BGR16, 1,
     [](const ImagePtr& from, ImagePtr& to) { ImageUtilityCCM::CreateColorCorrected(from, to, {}); }},
    {PixelFormat_Polarized8, PixelFormat_Mono8, 2, ImageUtilityPolarization::CreateGlareReduced},
    {PixelFormat_Polarized8, PixelFormat_Mono16s, 2,
     [](const ImagePtr& from, ImagePtr& to) { ImageUtilityPolarization::CreateStokesS0(from, to); }}};

/// Expects every utility to refuse a source, and a destination, that `spoil` has had its way with.
void ExpectRefusals(Error code, const std::string& text, void (*spoil)(ImageImpl&))
{
    for (const Utility& utility : utilities)
        for (bool spoilsSource : {true, false}) {
            SCOPED_TRACE(std::to_string(&utility - utilities) + (spoilsSource ? " source" : " destination"));
            // Both images are made anew in each round, because spoiling one leaves it unusable for
            // the next. Only one of the two is spoiled, so the refusal must come from that one.
            const ImagePtr source = CountingImage(8, 8, utility.from);
            ImagePtr destination = CountingImage(8 / utility.divisor, 8 / utility.divisor, utility.to);
            spoil(ImageInternal::GetImpl(spoilsSource ? source : destination));
            ExpectFailure(code, text, [&] { utility.run(source, destination); });
        }
}

TEST(UtilityImages, ABufferThatWasGivenBackIsRefused)
{
    // The image keeps its own pixels but has no lease on them, so the refusal must rest on the
    // lease and not on missing memory. The text stops where the utilities go on in different
    // words.
    ExpectRefusals(VEXMORA_ERR_INVALID_BUFFER, "Image buffer not available when ",
                   [](ImageImpl& image) { image.AttachStreamBuffer(nullptr, image.Pixels(), nullptr); });
}

TEST(UtilityImages, AnImageWithoutPixelsIsRefused)
{
    // The width, height and format stay as they were; only the memory is gone.
    ExpectRefusals(VEXMORA_ERR_INVALID_PARAMETER, "The image is not initialized.", [](ImageImpl& image) { image.UseBuffer({}); });
}

TEST(UtilityImages, ABufferThatIsTooShortIsRefused)
{
    // One byte too few is the smallest shortage there can be, so a check that is off by one would
    // miss it.
    ExpectRefusals(VEXMORA_ERR_INVALID_BUFFER, "The image is larger than its buffer.",
                   [](ImageImpl& image) { image.AllocateBuffer(image.GetImageSize() - 1); });
}

/// A damaged file can claim any size.
TEST(UtilityImages, NoMemoryIsSetAsideForPixelsThatAreNotThere)
{
    // These overloads make their own destination. They have to compare the source with its buffer
    // before they allocate, or the failure would be one of memory and not the one expected below.
    const std::pair<PixelFormatEnums, std::function<void(const ImagePtr&)>> makers[] = {
        {PixelFormat_Mono8, [](const ImagePtr& image) { ImageUtility::CreateNormalized(image, PixelFormat_Mono16); }},
        {PixelFormat_Mono8, [](const ImagePtr& image) { ImageUtility::CreateScaled(image, SCALING_NEAREST_NEIGHBOUR, 0.5); }},
        {PixelFormat_Mono8, [](const ImagePtr& image) { ImageUtilityHeatmap::CreateHeatmap(image); }},
        {PixelFormat_RGB8, [](const ImagePtr& image) { ImageUtilityCCM::CreateColorCorrected(image, {}); }},
        {PixelFormat_Polarized8, [](const ImagePtr& image) { ImageUtilityPolarization::CreateDolp(image); }},
        {PixelFormat_BayerRGPolarized8, [](const ImagePtr& image) { ImageUtilityPolarization::CreateAolp(image); }},
        {PixelFormat_Mono16, [](const ImagePtr& image) {
             float nearest = 0, farthest = 0;
             ImageUtilityStereo::CreateDepthImage(image, {}, 0, nearest, farthest);
         }}};
    for (const auto& [format, make] : makers) {
        const ImagePtr image = CountingImage(8, 8, format);
        // With 8 rows this claims 2^49 bytes for Mono8, far more than can be allocated, yet the
        // product still fits into 64 bits. The buffer keeps its 64 pixels.
        ImageInternal::GetImpl(image).geometry.width = uint64_t(1) << 46;
        ExpectFailure(VEXMORA_ERR_INVALID_BUFFER, "The image is larger than its buffer.", [&, make = make] { make(image); });
    }
}

TEST(UtilityImages, CompressedDataIsNotTakenForPixels)
{
    ExpectRefusals(VEXMORA_ERR_INVALID_PARAMETER, "A compressed image must be converted first.",
                   [](ImageImpl& image) { image.info.losslessCompressed = true; });
}

TEST(UtilityImages, ChecksumAndRangeGoWithThePixelsThatAreOverwritten)
{
    for (const Utility& utility : utilities) {
        const ImagePtr source = CountingImage(8, 8, utility.from);
        ImagePtr destination = CountingImage(8 / utility.divisor, 8 / utility.divisor, utility.to);
        // The list copies the pointers and not the images, so the flag reaches both originals.
        for (const ImagePtr& image : {source, destination})
            ImageInternal::GetImpl(image).info.hasCRC = true;
        // A value that stands for an old result. If it is still there after the run, the range was
        // not renewed.
        ImageInternal::GetImpl(destination).info.dataAbsoluteMax = 7.0F;
        utility.run(source, destination);
        // The source was only read, so its checksum still holds.
        EXPECT_TRUE(source->HasCRC()) << &utility - utilities;
        EXPECT_FALSE(destination->HasCRC()) << &utility - utilities;
        EXPECT_NE(destination->GetDataAbsoluteMax(), 7) << &utility - utilities;
    }
}

/// In whatever format, also one whose pixels have more bytes than samples.
TEST(UtilityImages, NoByteOfAResultStaysAsItWas)
{
    // Counts the runs that succeed. Refusals are ignored below, so without this the test would
    // pass even if no utility ever ran.
    int results = 0;
    for (const Utility& utility : utilities) {
        for (int format = PixelFormat_Mono8; format < UNKNOWN_PIXELFORMAT; ++format) {
            // Holds the result of the same run over memory filled with 0 and then with 1. A byte
            // that is never written differs between the two. If the format is refused, both stay
            // empty and compare equal.
            Bytes made[2];
            GetFailure([&] { // most utilities know few formats
                for (const int before : {0, 1}) {
                    // Source and result share the format here, whatever the table says, so that
                    // each format is tried with each utility.
                    const ImagePtr source = CountingImage(8, 8, PixelFormatEnums(format));
                    ImagePtr result = CountingImage(8 / utility.divisor, 8 / utility.divisor, PixelFormatEnums(format));
                    std::ranges::fill(ImageInternal::GetImpl(result).Pixels(), uint8_t(before));
                    utility.run(source, result);
                    made[before] = SamplesOf(result);
                    ++results;
                }
            });
            EXPECT_EQ(made[0], made[1]) << &utility - utilities << " in format " << format;
        }
    }
    EXPECT_GT(results, 0);
}

/// The sanitiser's run of this test finds what the processor forgives.
TEST(UtilityImages, AClientsMemoryMayLieAtAnOddAddress)
{
    const auto copyToOddAddress = [](const ImagePtr& image, Bytes& memory) {
        // The memory of a vector is aligned, so its second byte has an odd address. That address
        // is taken after the insertion, which may move the bytes. The image works directly on this
        // memory, so the caller has to keep the vector alive for as long as the image.
        memory = SamplesOf(image);
        memory.insert(memory.begin(), 0);
        return Image::Create(image->GetWidth(), image->GetHeight(), 0, 0, image->GetPixelFormat(), &memory[1]);
    };
    for (const Utility& utility : utilities) {
        const ImagePtr source = CountingImage(70, 6, utility.from);
        ImagePtr expected = CountingImage(70 / utility.divisor, 6 / utility.divisor, utility.to);
        Bytes sourceMemory, destinationMemory;
        // Copied before the first run, so both destinations start from the same bytes and the
        // second cannot inherit a finished result.
        ImagePtr destination = copyToOddAddress(expected, destinationMemory);
        utility.run(source, expected);
        utility.run(copyToOddAddress(source, sourceMemory), destination);
        EXPECT_EQ(SamplesOf(destination), SamplesOf(expected)) << &utility - utilities;
    }
}

TEST(UtilityImages, OneThreadAndManyMakeTheSameBytes)
{
    for (const Utility& utility : utilities) {
        // Both sides are even, as a divisor of 2 requires. The halved results have odd sides,
        // 451x301, so they do not split evenly.
        const uint64_t width = 902, height = 602;
        const ImagePtr source = CountingImage(width, height, utility.from);
        ImagePtr alone = CountingImage(width / utility.divisor, height / utility.divisor, utility.to);
        ImagePtr shared = CountingImage(width / utility.divisor, height / utility.divisor, utility.to);
        Alone([&] { utility.run(source, alone); });
        Shared([&] { utility.run(source, shared); });
        EXPECT_EQ(SamplesOf(alone), SamplesOf(shared)) << &utility - utilities;
    }
}

TEST(UtilityImages, AResultMayLieInItsSourcesMemory)
{
    for (const Utility& utility : utilities) {
        const uint64_t width = 902, height = 602;
        const ImagePtr source = CountingImage(width, height, utility.from);
        ImagePtr expected = CountingImage(width / utility.divisor, height / utility.divisor, utility.to);
        utility.run(source, expected);
        // The result starts where the source does, behind it, or before it. The distance is less
        // than the size of any of these images, so they overlap, and it is no whole number of
        // rows, so a row of one begins in the middle of a row of the other.
        for (const auto& [from, to] : {std::pair(0, 0), std::pair(0, 10007), std::pair(10007, 0)}) {
            // Room for the larger of the two images at the larger offset.
            Bytes memory(10007 + std::max(source->GetImageSize(), expected->GetImageSize()));
            // Only the source is copied in. Writing the result destroys parts of it, and still the
            // outcome must equal that from separate memory.
            std::ranges::copy(SamplesOf(source), memory.begin() + from);
            const auto imageAt = [&](int offset, const ImagePtr& model) {
                return Image::Create(model->GetWidth(), model->GetHeight(), 0, 0, model->GetPixelFormat(),
                                     &memory[size_t(offset)]);
            };
            ImagePtr result = imageAt(to, expected);
            Shared([&, from = from] { utility.run(imageAt(from, source), result); });
            EXPECT_TRUE(SamplesOf(result) == SamplesOf(expected)) << &utility - utilities << " from " << from << " to " << to;
        }
    }
}

using UtilityFrames = InitialisedCameraTest;

TEST_F(UtilityFrames, AFrameMayLoseItsBufferWhileAnotherThreadWorksOnIt)
{
    camera->BeginAcquisition();
    const ImagePtr frame = camera->GetNextImage(std::chrono::milliseconds(patience).count());
    // Set in the step of the loop below, so only after a full round has succeeded.
    std::atomic<bool> hasWorked = false;
    const std::jthread worker([&] {
        ExpectFailure(VEXMORA_ERR_INVALID_BUFFER, "Image buffer not available", [&] {
            // The loop has no other end than the exception that the lost buffer causes. If that
            // never came, the thread would never finish.
            for (;; hasWorked = true) {
                ImageUtilityHeatmap::CreateHeatmap(ImageUtility::CreateScaled(frame, SCALING_NEAREST_NEIGHBOUR, 0.25));
                ImageUtility::CreateNormalized(frame, PixelFormat_Mono8, DATA_RANGE_ABSOLUTE);
            }
        });
    });
    // Without this wait the buffer could be gone before the worker has used it once, and nothing
    // would be tested.
    EXPECT_TRUE(Eventually([&] { return hasWorked.load(); }));
    camera->EndAcquisition();
    camera->BeginAcquisition(); // the old buffer now lives for this frame alone
    // The worker may be in the middle of reading when this happens. It must finish that call or be
    // refused, and its next one fails. The thread is declared after the frame and the flag, so it
    // is joined before either is destroyed.
    frame->Release();
}

} // namespace

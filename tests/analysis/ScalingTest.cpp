/*
 * Checks that nearest-neighbour scaling repeats or skips whole pixels, and that requests it cannot
 * meet are refused with an exact message. Scaled makes the call, and Sampled works out the
 * expected bytes by plain index arithmetic on the source. Tests of results compare with Sampled or
 * with a short list of bytes, and tests of refusals compare the text from GetFailure, which begins
 * with the error number. No state is shared between the tests.
 */
#include <tests/analysis/Samples.h>
#include <tests/support/Failures.h>
#include <tests/support/Processors.h>
#include <vexmora/ImageUtility.h>

#include <cmath>

using namespace Vexmora;

namespace {

ImagePtr Scaled(const ImagePtr& source, double factor)
{
    return ImageUtility::CreateScaled(source, SCALING_NEAREST_NEIGHBOUR, factor);
}

/// The bytes of a picture in which every `down`-th pixel of the source is repeated `up` times.
Bytes Sampled(const ImagePtr& source, size_t up, size_t down)
{
    const size_t size = source->GetBitsPerPixel() / 8;
    const auto* pixels = static_cast<const uint8_t*>(source->GetData());
    Bytes bytes;
    // The divisions round down before the stride or the pixel size is applied, so each offset
    // falls on a whole pixel. Doubled, column 5 reads source column 5 * 1 / 2 = 2. Halved, a width
    // of 139 becomes 69, whose last column reads source column 136.
    for (size_t y = 0; y < source->GetHeight() * up / down; ++y)
        for (size_t x = 0; x < source->GetWidth() * up / down; ++x)
            std::copy_n(pixels + y * down / up * source->GetStride() + x * down / up * size, size, std::back_inserter(bytes));
    return bytes;
}

TEST(Scaling, RepeatsOrSkipsWholePixelsOfEverySize)
{
    // Factors are rounded to a whole number of repeats, or of pixels per step when they are below
    // 1: 1.4 changes nothing and 1.5 doubles, while 0.6 is 1 / 1.67 and takes every second pixel,
    // and 0.4 is 1 / 2.5 and takes every third.
    const struct
    {
        double factor;
        size_t up, down;
    } cases[] = {{1.4, 1, 1}, {0.7, 1, 1}, {1.5, 2, 1}, {3, 3, 1}, {0.6, 1, 2}, {0.4, 1, 3}};
    // These pixels take 1, 2, 3, 4, 6 and 16 bytes.
    for (PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_Mono16s, PixelFormat_RGB8, PixelFormat_Mono32f,
                                    PixelFormat_RGB16, PixelFormat_RGBa32f}) {
        // Neither side divides evenly by 2 or 3, so reductions leave pixels over at the right and
        // at the bottom.
        const ImagePtr source = CountingImage(139, 5, format);
        for (const auto& wanted : cases)
            OnEveryProcessor([&] {
                const ImagePtr scaled = Scaled(source, wanted.factor);
                EXPECT_EQ(scaled->GetWidth(), 139 * wanted.up / wanted.down);
                EXPECT_EQ(scaled->GetPixelFormat(), format);
                EXPECT_EQ(SamplesOf(scaled), Sampled(source, wanted.up, wanted.down)) << format << " by " << wanted.factor;
            });
    }
}

TEST(Scaling, KeepsThePlanesOfAPlanarImageApart)
{
    using Words = std::vector<uint16_t>;
    // A single pixel has one word in each plane. Doubled, each plane becomes 2x2 equal words, and
    // the planes still follow one another.
    const Words small = {1, 2, 3}, large = {1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3};
    EXPECT_EQ(SamplesOf<uint16_t>(Scaled(ImageOf(1, 1, PixelFormat_RGB16_Planar, small), 2)), large);
    // The planes of four bytes begin at 0, 4 and 8, and halving keeps the first byte of each.
    EXPECT_EQ(SamplesOf(Scaled(CountingImage(2, 2, PixelFormat_RGB8_Planar), 0.5)), (Bytes{0, 4, 8}));
}

TEST(Scaling, AnExactReductionLosesNoRow)
{
    // In double precision 49 * (1.0 / 49) comes out just below 1, so cutting off the product would
    // leave no row at all. The result has 2x1 pixels, from columns 0 and 49 of the first row.
    const ImagePtr scaled = Scaled(CountingImage(98, 49, PixelFormat_Mono8), 1.0 / 49);
    EXPECT_EQ(SamplesOf(scaled), (Bytes{0, 49}));
}

TEST(Scaling, RefusesFactorsWhoseResultCannotBeStored)
{
    // With a single row, even 0.5 is too small: the width would be 2, but the height 0.
    const ImagePtr source = CountingImage(4, 1, PixelFormat_Mono8);
    const auto refusal = [](const std::string& how) {
        return "-1009 The provided scaling factor would result in image dimensions too " + how +
               " to store in an image. Please select a different scaling factor.";
    };
    for (double factor : {0.0, -0.0, -2.0, -5.0, 0.5, 1e-300, double(NAN)})
        EXPECT_EQ(GetFailure([&] { Scaled(source, factor); }), refusal("small")) << factor;
    // At 2^31 the result would be 2^33 pixels wide and 2^31 high, which makes 2^64 bytes.
    for (double factor : {0x1p31, 0x1p32, 1e19, double(INFINITY)}) // with the first, the size in bytes would wrap around to 0
        EXPECT_EQ(GetFailure([&] { Scaled(source, factor); }), refusal("large")) << factor;
}

TEST(Scaling, FillsOnlyADestinationOfTheRightSizeAndFormat)
{
    const ImagePtr source = CountingImage(2, 1, PixelFormat_Mono8);
    const auto failureInto = [&](ImagePtr destination) {
        return GetFailure([&] { ImageUtility::CreateScaled(source, destination, SCALING_NEAREST_NEIGHBOUR, 2); });
    };
    // The destination has an x offset that the source lacks, which must not count as a difference
    // in size.
    const ImagePtr elsewhere = CountingImage(4, 2, PixelFormat_Mono8, 16);
    EXPECT_EQ(failureInto(elsewhere), "");
    EXPECT_EQ(SamplesOf(elsewhere), (Bytes{0, 0, 1, 1, 0, 0, 1, 1}));
    EXPECT_EQ(failureInto(nullptr), "-1009 Parameter is not initialized. destImage is NULL.");
    // This destination is wrong in both height and format. The message about the size shows that
    // the size is checked first.
    EXPECT_EQ(failureInto(CountingImage(4, 3, PixelFormat_Mono16)),
              "-1009 Destination image dimensions cannot store scaled image. Current image W x H = 4 x 3. Expected image W x H = "
              "4 x 2.");
    EXPECT_EQ(failureInto(CountingImage(4, 2, PixelFormat_Mono16)),
              "-1009 The source and destination pixel format do not match. Source: Mono8, Destination: Mono16.");
}

TEST(Scaling, RefusesPixelsThatCannotBeMovedOneByOne)
{
    // Neighbouring Bayer pixels stand for different colours, Mono12p pixels share bytes, and
    // YUV411 pixels share their colour samples, so none of them can be copied alone.
    const std::pair<PixelFormatEnums, const char*> cases[] = {
        {PixelFormat_BayerRG8, "-1009 Raw bayer image scaling is not supported. Invalid parameter srcImage."},
        {PixelFormat_Mono12p,
         "-1009 Invalid parameter srcImage. Please provide an image with data of type char, short or float."},
        {PixelFormat_YUV411Packed, "-1009 Could not determine number of channels in image. Invalid parameter srcImage."}};
    for (const auto& refused : cases)
        EXPECT_EQ(GetFailure([&] { Scaled(CountingImage(4, 2, refused.first), 2); }), refused.second);
    EXPECT_EQ(GetFailure([] {
                  ImageUtility::CreateScaled(CountingImage(4, 2, PixelFormat_Mono8), static_cast<ImageScalingAlgorithm>(1), 2);
              }),
              "-1009 The specified image scaling algorithm is not supported. Invalid parameter scalingAlg.");
}

} // namespace

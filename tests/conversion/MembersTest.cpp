// The members of the converters that no client's conversion reaches: those of the portable class, and some refusals.

#include <tests/conversion/Images.h>

#include <conversion/AlphaChannelSetter.h>
#include <conversion/ImageConverterIpp.h>
#include <tests/support/Failures.h>

#include <thread>

namespace {

using C = ImageConverter;
using Call = std::function<void(ImageConverter&, const Image*, Image*)>;

// Fits a static member into a Call by ignoring the converter that ExpectRows or FailureOf hands
// over. Non-static members need no wrapper, as std::function calls them on the converter.
Call Static(void (*member)(const Image*, Image*))
{
    return [=](ImageConverter&, const Image* source, Image* destination) { member(source, destination); };
}

// Fixes the layout argument, so that a member with three parameters fits a Call. It runs on the
// converter that is given at the call.
Call With(void (ImageConverter::*member)(const Image*, Image*, PixelFormatEnums), PixelFormatEnums layout)
{
    return [=](ImageConverter& converter, const Image* source, Image* destination) {
        (converter.*member)(source, destination, layout);
    };
}

/// A row of four pixels whose bytes repeat those that are given, before and after.
struct Case
{
    Call call;
    PixelFormatEnums from;
    Bytes source;
    PixelFormatEnums to;
    Bytes expected;
};

void ExpectRows(ImageConverter& converter, const std::vector<Case>& cases)
{
    for (const Case& row : cases) {
        // Filled with 0x5A beforehand, so bytes that a member leaves alone show in the comparison.
        const ImagePtr destination = ImageOf(4, 1, row.to);
        row.call(converter, Raw(ImageOf(4, 1, row.from, row.source)), Raw(destination));
        // ImageOf repeats the expected bytes over the whole row, so a case may give one pixel or a
        // single byte. The pointer difference is the index of the case.
        EXPECT_EQ(BytesOf(destination), BytesOf(ImageOf(4, 1, row.to, row.expected))) << "case " << &row - cases.data();
    }
}

std::string FailureOf(ImageConverter& converter, const Call& call, PixelFormatEnums from, PixelFormatEnums to, int method = 1)
{
    const ImagePtr source = ImageOf(4, 4, from);
    // A member called directly has no ImageProcessor to take the method from, so the source image
    // carries it.
    Inside(source).info.requestedColorProcessing = static_cast<ColorProcessingAlgorithm>(method);
    return GetFailure([&] { call(converter, Raw(source), Raw(ImageOf(4, 4, to))); });
}

constexpr auto Mono8 = PixelFormat_Mono8, Mono12 = PixelFormat_Mono12, Mono16 = PixelFormat_Mono16, RGB8 = PixelFormat_RGB8,
               BGR8 = PixelFormat_BGR8, RGBa8 = PixelFormat_RGBa8, BGRa8 = PixelFormat_BGRa8, RGB12 = PixelFormat_RGB12,
               RGB16 = PixelFormat_RGB16, YUV411 = PixelFormat_YUV411Packed, YUV422 = PixelFormat_YUV422Packed,
               YUV444 = PixelFormat_YUV444Packed;

} // namespace

TEST(PortableConverter, CutsBitsWhateverTheFormatSays)
{
    // One pixel of three words. Each keeps its high byte without rounding: 0x12FF gives 0x12 and
    // 0x0001 gives 0.
    const Bytes words = BytesOf(Words{0x12FF, 0xFF00, 0x0001});
    ImageConverter converter;
    // The shift belongs to the member, not to the format: 4095 in RGB12 gives 255 from the 12-bit
    // member (4095 >> 4) but 15 from the 16-bit one (4095 >> 8). Widening multiplies by 257, so 10
    // becomes 2570. Grey is cut: green 255 weighs 149.685 and gives 149, where the rounding in
    // Expected gives 150.
    ExpectRows(
        converter,
        {
            {&C::ConvertBGR12ToBGR, RGB12, BytesOf(Words{4095, 16, 15}), RGB8, {255, 1, 0}},
            {&C::ConvertBGR16ToBGR, RGB12, BytesOf(Words{4095}), RGB8, {15}},
            {&C::ConvertMono16ToBGR, Mono12, BytesOf(Words{0x0ABC}), BGR8, {0x0A}},
            {&C::ConvertMono16ToBGRU, Mono12, BytesOf(Words{0x0ABC}), BGRa8, {0x0A, 0x0A, 0x0A, 255}},
            {&C::ConvertMono16ToBGR16, Mono12, BytesOf(Words{0x0ABC}), RGB16, BytesOf(Words{0x0ABC})},
            {Static(C::ConvertMono16ToMono8), Mono16, BytesOf(Words{0xFFFF, 0x3FC0}), Mono8, {255, 0x3F}},
            {Static(C::ConvertRGB8ToRGBU), RGB8, {10, 20, 30}, RGBa8, {10, 20, 30, 255}},
            {Static(C::ConvertRGB8ToRGB16), RGB8, {10, 20, 30}, RGB16, BytesOf(Words{2570, 5140, 7710})},
            {Static(C::ConvertRGB8ToMono8), RGB8, {10, 20, 30, 1, 1, 1, 255, 255, 255, 0, 255, 0}, Mono8, {18, 0, 255, 149}},
            {Static(C::ConvertRGB16ToRGB), RGB16, words, RGB8, {0x12, 0xFF, 0}},
            {Static(C::ConvertRGB16ToBGR), RGB16, words, BGR8, {0, 0xFF, 0x12}},
            {Static(C::ConvertRGB16ToRGBU), RGB16, words, RGBa8, {0x12, 0xFF, 0, 255}},
            {Static(C::ConvertRGB16ToBGRU), RGB16, words, BGRa8, {0, 0xFF, 0x12, 255}},
        });
}

TEST(PortableConverter, ReadsFourWordsAPixel)
{
    // No format that images can have has four words: rows of two such pixels, described by hand.
    const ImagePtr source = ImageOf(8, 3, Mono16, BytesOf(Words{1000, 2000, 3000, 0x8000}));
    // Eight 16-bit words a row now count as two pixels of four words; the row keeps its length in
    // bytes.
    Inside(source).geometry.width = 2;
    const ImagePtr words = ImageOf(2, 3, RGB16), bytes = ImageOf(2, 3, RGBa8);
    ImageConverter converter;
    converter.ConvertBGRU16ToBGR16(Raw(source), Raw(words));
    converter.ConvertBGRU16ToBGRU(Raw(source), Raw(bytes));
    EXPECT_EQ(BytesOf(words), BytesOf(ImageOf(2, 3, RGB16, BytesOf(Words{1000, 2000, 3000}))));
    // The fourth word, dropped for RGB16, becomes alpha here, and each word loses its low byte:
    // 1000 >> 8 = 3, 0x8000 >> 8 = 128.
    EXPECT_EQ(BytesOf(bytes), BytesOf(ImageOf(2, 3, RGBa8, {3, 7, 11, 128})));
}

TEST(PortableConverter, ReadsYuvOverTheWholeRangeAndTruncates)
{
    // Bytes are U, Y, V. One step of U and V below 128 takes Y 100 to 99, 101, 99, as the
    // fractions of the offsets are cut toward zero; the last two pixels show the clamp at 0 and
    // 255.
    const Bytes yuv = {127, 100, 127, 129, 100, 129, 0, 128, 0, 255, 128, 255};
    ImageConverter converter;
    // Y 16 stays 16 and 235 stays 235, where the formula in Expected stretches them to 0 and 255.
    // The 16-bit result holds the byte twice, 0x1010. Given the layout Mono8, the helper writes
    // nothing, so 0x5A remains.
    ExpectRows(converter,
               {
                   {&C::ConvertYUV444ToRGB, YUV444, yuv, RGB8, {99, 101, 99, 101, 99, 101, 0, 255, 0, 255, 0, 255}},
                   {&C::ConvertYUV422ToRGB, YUV422, {128, 16, 128, 235}, RGB8, {16, 16, 16, 235, 235, 235}},
                   {&C::ConvertYCbCr422ToRGB, PixelFormat_YCbCr422_8, {128, 16, 128, 235}, RGB8, {16, 16, 16, 235, 235, 235}},
                   {&C::ConvertYUV411ToBGR, YUV411, {128, 1, 2, 128, 3, 4}, BGR8, {1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4}},
                   {Static(C::ConvertYUV422ToRGB16), YUV422, {128, 16, 128, 16}, RGB16, {16}},
                   {With(&C::ConvertYUV422Helper, Mono8), YUV422, {1}, RGB8, {0x5A}},
               });

    // Y 100, U 118 and V 148 in every sampling and every layout.
    const Bytes y411 = {118, 100, 100, 148, 100, 100}, y422 = {118, 100, 148, 100}, y444 = {118, 100, 148};
    // U is 10 below the middle of 128 and V 20 above: red gains 28, green loses 10 and blue 17.
    const Bytes rgb = {128, 90, 83}, rgba = {128, 90, 83, 255}, bgr = {83, 90, 128}, bgra = {83, 90, 128, 255};
    // All samplings must agree on this pixel; the four layouts differ just in the order of
    // channels and the alpha.
    ExpectRows(converter, {
                              {Static(C::ConvertYUV411ToRGBHelper), YUV411, y411, RGB8, rgb},
                              {Static(C::ConvertYUV411ToRGBUHelper), YUV411, y411, RGBa8, rgba},
                              {&C::ConvertYUV411ToBGRU, YUV411, y411, BGRa8, bgra},
                              {With(&C::ConvertYCbCr411Helper, BGR8), PixelFormat_YCbCr411_8, y411, BGR8, bgr},
                              {Static(C::ConvertYUV422ToRGBHelper), YUV422, y422, RGB8, rgb},
                              {Static(C::ConvertYUV422ToRGBUHelper), YUV422, y422, RGBa8, rgba},
                              {Static(C::ConvertYUV422ToBGRHelper), YUV422, y422, BGR8, bgr},
                              {Static(C::ConvertYUV422ToBGRUHelper), YUV422, y422, BGRa8, bgra},
                              {Static(C::ConvertYUV444ToRGBHelper), YUV444, y444, RGB8, rgb},
                              {Static(C::ConvertYUV444ToRGBUHelper), YUV444, y444, RGBa8, rgba},
                              {Static(C::ConvertYUV444ToBGRHelper), YUV444, y444, BGR8, bgr},
                              {Static(C::ConvertYUV444ToBGRUHelper), YUV444, y444, BGRa8, bgra},
                              {&C::ConvertYUV444ToRGBU, YUV444, y444, RGBa8, rgba},
                          });
}

TEST(PortableConverter, FillsAlphaBesideTheDemosaic)
{
    // The portable member and the library's processor must agree byte for byte. The destination's
    // format, RGBa8, decides the order of channels here, not the member's name.
    const ImagePtr mosaic = NoiseImage(320, 240, PixelFormat_BayerGR8), pixels = ImageOf(320, 240, RGBa8);
    ImageConverter().ConvertBayerImageToBGRU(Raw(mosaic), Raw(pixels));
    EXPECT_TRUE(BytesOf(pixels) == BytesOf(ImageProcessor().Convert(mosaic, RGBa8)));
}

TEST(PortableConverter, RefusesWhatOnlyTheLibrarysConverterDoes)
{
    ImageConverter converter;
    // Compares the code alone, which is the first five characters of the failure.
    for (const Call& call : std::vector<Call>{&C::ConvertToMono8, &C::ConvertToMono16, &C::ConvertToRGB, &C::ConvertToRGBU,
                                              &C::PerformDeepCopy, &C::ConvertYCbCr8ToRGB, &C::ConvertJPEGMono8Helper,
                                              &C::ConvertJPEGColor8Helper, &C::ConvertJPEGMono16Helper})
        EXPECT_EQ(FailureOf(converter, call, RGB8, RGB8).substr(0, 5), "-1003");

    // Begins with the space that follows the code in a failure, so that each line can put its own
    // code in front: the same text comes with -1003 from one member and with -1009 from another.
    const std::string unknownMethod = " The selected color processing method was not recognized.";
    EXPECT_EQ(FailureOf(converter, &C::ConvertBayerImageToBGRU, PixelFormat_BayerRG8, BGRa8, 6), "-1003" + unknownMethod);
    EXPECT_EQ(FailureOf(converter, &C::ConvertBayer16ImageToBGR, PixelFormat_BayerRG12, BGR8, 1000), "-1009" + unknownMethod);
    EXPECT_EQ(FailureOf(converter, &C::ConvertBayer16ImageToBGR16, PixelFormat_BayerRG16, RGB16, 6),
              "-3004 IPP color processing method is not supported on this platform.");
}

TEST(Converter, MembersRefuseWhatTheRoutingNeverGivesThem)
{
    const std::string badTile = "-1009 The Bayer tile pattern was not recognized.";
    // Follows its text without a space, so a failure really reads "imagestatus:".
    const std::string unknownStatus = "status: ippStsUnknownStatusCodeErr: Unknown status code..";
    const std::string notSupported = " The input pixel format is not supported for conversion to the desired output format.";
    const std::string failed = " Error converting source image from pixel format ";
    // The two flags have no place in a Call, so the lambda sets both.
    const Call bayer10ToMono = [](C& c, const Image* from, Image* to) { c.ConvertBayer10Helper(from, to, Mono8, true, true); };
    const std::tuple<Call, PixelFormatEnums, PixelFormatEnums, std::string> cases[] = {
        {&C::ConvertBayer16ImageToBGRU, PixelFormat_BayerRG12, BGRa8, badTile},
        {&C::ConvertBayerImageToBGR, PixelFormat_BayerRGPolarized8, BGR8, badTile},
        {&C::ConvertBayerImageToBGR, PixelFormat_BayerRG8, Mono8,
         "-1001 There was an error performing Bayer processing on the image."},
        {bayer10ToMono, PixelFormat_BayerRG10p, Mono8, "-1003" + failed + "BayerRG10p to destination image pixel format Mono8."},
        {bayer10ToMono, PixelFormat_BayerRG12p, Mono8, "-1009" + notSupported},
        {&C::PerformDeepCopy, YUV422, YUV422, "-3004" + notSupported},
        {With(&C::ConvertYUV422Helper, RGBa8), YUV422, RGBa8, "-3001 Failed on IPP call to convert image" + unknownStatus},
        {With(&C::ConvertYCbCr422Helper, RGBa8), YUV422, RGBa8,
         "-3004 Failed on IPP call to convert planar YCbCr image with 4:2:2 sampling to RGBA format" + unknownStatus},
        {With(&C::ConvertYCbCr411Helper, RGB8), YUV411, RGB8,
         "-3004 Unsupported image conversion from YCbCr image with 4:1:1 sampling to RGB format."},
        {&C::ConvertJPEGColor8Helper, Mono8, Mono16, "-1003" + failed + "JPEGColor8 to destination image pixel format Mono16."},
        {&C::ConvertJPEGMono16Helper, Mono8, Mono16, "-3004" + failed + "Mono8 to destination image pixel format Mono16."},
    };
    // The pointers name members of the base class, but on this object a virtual one runs as the
    // derived class overrides it.
    ImageConverterIpp converter;
    // The whole text is compared, so rewording a message means changing it in the table too.
    for (const auto& [call, from, to, failure] : cases)
        EXPECT_EQ(FailureOf(converter, call, from, to), failure);
    EXPECT_EQ(GetFailure([] { C::GetBayer16FromBayer12(PixelFormat_BayerRGPolarized12p); }), "-1009" + notSupported);
}

TEST(Converter, MembersTestTheirImagesBeforeTheyWrite)
{
    const ImagePtr source = ImageOf(8, 2, PixelFormat_Mono10p), small = ImageOf(4, 2, Mono8);
    const auto convert = [](const Image* from, Image* to) { C::ConvertMono10Helper(from, to, Mono8, true, true); };
    // With both images null, the input is the one reported, so it is tested first.
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Input image is NULL.", [&] { convert(nullptr, nullptr); });
    // An image without content counts as null, although its pointer isn't.
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Input image is NULL.", [&] { convert(Raw(Image::Create()), Raw(small)); });
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Destination image is NULL.", [&] { convert(Raw(source), nullptr); });
    // The source has 8 x 2 pixels, so Mono8 needs 16 bytes, and small has 8.
    ExpectFailure(VEXMORA_ERR_BUFFER_TOO_SMALL, "from pixel format Mono10p", [&] { convert(Raw(source), Raw(small)); });
    // With no rows, nothing is too small any more: the call succeeds and leaves small at 0x5A.
    // This comes last, as it changes source for good.
    Inside(source).geometry.height = 0;
    convert(Raw(source), Raw(small));
    EXPECT_EQ(BytesOf(small), Bytes(8, 0x5A));
}

TEST(AlphaChannelSetter, FillsTheFourthBytesAndNothingElse)
{
    const ImagePtr image = ImageOf(302, 300, BGRa8, {1, 2, 3, 4});
    Bytes expected = BytesOf(image);
    Inside(image).geometry.width = 301; // the last pixel of each row becomes padding
    // Memory still has 302 pixels a row, so index 301 of each is padding and keeps its 4.
    for (size_t pixel = 0; pixel < expected.size() / 4; ++pixel)
        expected[4 * pixel + 3] = pixel % 302 == 301 ? 4 : 255;
    AlphaChannelSetter::SetAlphaChannel(Raw(image));
    EXPECT_TRUE(BytesOf(image) == expected);
}

// Every pixel format to every other, through the exported processor.

#include <tests/conversion/Expected.h>
#include <tests/conversion/Images.h>

#include <conversion/BayerProcessor.h>
#include <core/ErrorMessages.h>
#include <image/JPEGDecoder.h>
#include <kernels/Processor.h>
#include <tests/kernels/GuardedBuffer.h>
#include <tests/support/Failures.h>
#include <tests/support/Folder.h>
#include <tests/support/Sharing.h>

namespace {

struct Format
{
    PixelFormatEnums value;
    std::string name;
};

/// All formats, under the names of their enumerators.
const std::vector<Format>& AllFormats()
{
    static const std::vector<Format> formats = [] {
        std::vector<Format> read;
        std::ifstream table(TEST_DATA "/../../data/pixel_formats.tsv");
        int value = 0;
        // The first getline skips the heading, each later one the rest of the line that was just
        // read. A missing file leaves the list empty, which the first test notices.
        for (std::string name, rest; std::getline(table, rest) && table >> value >> name;)
            read.push_back({static_cast<PixelFormatEnums>(value), name});
        return read;
    }();
    return formats;
}

// The name must be in the table, since the result of the search is dereferenced as it stands.
const Format& Named(const std::string& name) { return *std::ranges::find(AllFormats(), name, &Format::name); }

// Formats whose pixels have a fixed size, so that noise makes a valid image; compressed ones are
// left to the last two tests.
bool IsPlain(const Format& format)
{
    return PixelFormatTranslator::GetBitsPerPixel(format.value) > 0 && !format.name.starts_with("LLC") &&
           !format.name.starts_with("JPEG") && !format.name.ends_with("Jpeg");
}

/// Formats are equal when the source's code is the destination's own.
bool IsCopy(const Format& from, const Format& to)
{
    // Two enumerators can share one code; a pair of them is copied, and Expected isn't asked about
    // it.
    return PixelFormatTranslator::GevPixelFormatToEnum(PixelFormatTranslator::EnumToTLPixelFormat(from.value)) == to.value;
}

using Pairs = std::vector<std::pair<Format, Format>>;

const Pairs& ConvertingPairs()
{
    // Collected once, for processed sources, which have the most pairs; ExpectAllPixels drops
    // those that its own source can't do.
    static const Pairs pairs = [] {
        Pairs found;
        // BayerRG12p converts to every destination in Expected's matrix, so its outcome alone
        // tells whether a format is one.
        for (const Format& to : AllFormats())
            if (Expected::Outcome("BayerRG12p", to.name) == 0)
                for (const Format& from : AllFormats())
                    if (IsPlain(from) && !IsCopy(from, to) && Expected::Outcome(from.name, to.name, true) == 0)
                        found.emplace_back(from, to);
        return found;
    }();
    return pairs;
}

/// An image in memory that ends, or begins, at a page that nobody may touch.
struct GuardedImage
{
    GuardedImage(int width, int height, PixelFormatEnums format, GuardedBuffer::At side)
        : size(size_t(width) * PixelFormatTranslator::GetBitsPerPixel(format) / 8 * height)
        , memory(size, side)
        , image(Image::Create(width, height, 0, 0, format, memory.As<void>()))
    {}

    // The order of these members counts: memory is made from size and image from memory, and image
    // is destroyed before the bytes it uses.
    size_t size;
    GuardedBuffer memory;
    ImagePtr image;
};

/// Converts noise, with the size and the settings of `source`, on every kind of processor.
void ExpectPixels(Expected::Source source, const Format& from, const Format& to)
{
    // Heights divisible by 4 put the forbidden page before the pixels, others after them, so the
    // sizes in the tests catch overruns on both sides.
    const auto side = source.height % 4 == 0 ? GuardedBuffer::At::Begin : GuardedBuffer::At::End;
    const GuardedImage input(source.width, source.height, from.value, side);
    const GuardedImage output(source.width, source.height, to.value, side);
    source.format = from.name;
    source.bytes = Noise(input.size, unsigned(from.value + to.value + 1));
    std::ranges::copy(source.bytes, input.memory.As<uint8_t>());
    if (source.wasProcessed)
        Inside(input.image).info.appliedColorProcessing = COLOR_PROCESSING_BILINEAR;
    if (source.isDisparity)
        Inside(input.image).info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1;

    // Computed once; each kind of processor must give these same bytes.
    const Bytes expected = Expected::Pixels(source, to.name);
    const ImageProcessor processor = ProcessorWith(static_cast<ColorProcessingAlgorithm>(source.method));
    using enum Kernels::Processor;
    for (const Kernels::Processor kind : {Any, Sse41, Avx2, Avx512}) {
        Kernels::newestProcessor = kind;
        // Without the refill, a kernel that writes nothing would pass on the bytes of the one
        // before.
        std::fill_n(output.memory.As<uint8_t>(), output.size, 0x5A);
        ImagePtr destination = output.image;
        EXPECT_EQ(GetFailure([&] { processor.Convert(input.image, destination, to.value); }), "");
        // Compared as a truth value, so that a failure prints the pair and the size instead of all
        // the bytes.
        EXPECT_TRUE(BytesOf(destination) == expected)
            << from.name << " to " << to.name << ", " << source.width << " x " << source.height << ", method " << source.method
            << ", processor " << int(kind);
    }
}

void ExpectAllPixels(const Expected::Source& source, const std::function<bool(const std::string&, const std::string&)>& isWanted)
{
    int count = 0;
    for (const auto& [from, to] : ConvertingPairs()) {
        // ConvertingPairs holds some pairs that need a processed source, so the outcome is asked
        // again with this one's flag.
        if (isWanted(from.name, to.name) && Expected::Outcome(from.name, to.name, source.wasProcessed) == 0) {
            ExpectPixels(source, from, to);
            ++count;
        }
    }
    // A filter that matches nothing, say after a format was renamed, would otherwise pass.
    EXPECT_GT(count, 0);
}

Expected::Source Sized(int width, int height, int method = COLOR_PROCESSING_REPLICATE_2X2)
{
    return {"", width, height, {}, method};
}

bool Every(const std::string&, const std::string&) { return true; }

/// A compressed image converts like the one that it decodes to, as far as its own format has a way.
void ExpectLikeDecoded(const ImagePtr& compressed, const std::string& name, const Expected::Source& decoded)
{
    const ImageProcessor processor;
    const bool isLossless = name.starts_with("LLC"), isPlane = name.ends_with("Jpeg");
    for (const Format& to : AllFormats()) {
        const bool toGreyWords = to.name == "Mono16" || to.name.ends_with("12");
        // Some results are the decoder's pixels untouched: a lossless image to its own plain
        // format, and a 12-bit plane to words of grey.
        const bool isDecodedOnly = isLossless ? to.name == decoded.format : isPlane && toGreyWords;
        // Expected has no rows for the LLC names, so the decoded format is looked up. For BayerRG8
        // to itself the matrix has a refusal, yet here decoding is enough, hence the 0.
        const int outcome = isLossless && isDecodedOnly ? 0 : Expected::Outcome(isLossless ? decoded.format : name, to.name);
        ImagePtr result;
        // An assertion, since result holds no converted image after a wrong refusal and the
        // comparison below couldn't go on.
        ASSERT_EQ(Caught([&] { result = processor.Convert(compressed, to.value); }).GetError(), outcome)
            << name << " to " << to.name;
        if (outcome == 0) {
            EXPECT_TRUE(BytesOf(result) == (isDecodedOnly ? decoded.bytes : Expected::Pixels(decoded, to.name)))
                << name << " to " << to.name;
            EXPECT_FALSE(result->IsCompressed());
        }
    }
}

} // namespace

TEST(Matrix, EveryPairConvertsOrIsRefusedWithItsCodeAndText)
{
    const ImageProcessor processor;
    ASSERT_GE(AllFormats().size(), 255U);
    for (const Format& from : AllFormats()) {
        if (!IsPlain(from))
            continue;
        // Eight pixels a row fill whole bytes at any depth and whole groups of the YUV formats.
        const ImagePtr source = NoiseImage(8, 2, from.value);
        for (const Format& to : AllFormats()) {
            // The formats that nothing converts to are all refused in one place.
            const bool isDestination = Expected::Outcome("BayerRG12p", to.name) == 0;
            // One source is enough for those; copies are tried with every plain source.
            if (!isDestination && !IsCopy(from, to) && from.name != "BayerRG12p")
                continue;
            const int outcome = IsCopy(from, to) ? 0 : Expected::Outcome(from.name, to.name);
            const bool isOneChannel = isDestination && PixelFormatTranslator::GetNumChannels(to.value) == 1 && to.name != "Mono8";
            // Mono8 is an exception: its refusal names RGB8 as the destination, while other
            // one-channel destinations get the general text.
            const std::string text =
                outcome == 0       ? ""
                : outcome == -1009 ? "The Bayer tile pattern was not recognized."
                : isOneChannel
                    ? "The input pixel format is not supported for conversion to the desired output format."
                    : ErrorMessages::PixelFormatConversionFailed(from.value, to.name == "Mono8" ? PixelFormat_RGB8 : to.value);
            EXPECT_EQ(GetFailure([&] { processor.Convert(source, to.value); }),
                      outcome == 0 ? "" : std::to_string(outcome) + " " + text)
                << from.name << " to " << to.name;
        }
    }
}

// 44 is a multiple of 4, for whole YUV groups, but not of 16, so kernels that take 16 pixels at a
// time have 12 left over.
TEST(Matrix, EveryPairGivesItsBytes) { ExpectAllPixels(Sized(44, 6), Every); }

TEST(Matrix, ImagesOfSeveralBlocksHaveNoSeams)
{
    // R12 and its kin give the bytes of Mono16 in Expected, so leaving out names that end in 12
    // loses no case of its own.
    ExpectAllPixels(Sized(1044, 12), [](const std::string& from, const std::string& to) {
        return (from == "Mono10p" || from == "Mono12Packed" || from == "Mono12" || from == "RGB12" || from == "BGR16") &&
               !to.ends_with("12");
    });
}

TEST(Matrix, OddAndTinySizesConvertWithinTheirBuffers)
{
    // 6 x 4 is the one size here that puts the guard page before the pixels.
    for (const auto& [width, height] : {std::pair(1, 1), {3, 1}, {23, 9}, {6, 4}}) {
        ExpectAllPixels(Sized(width, height, COLOR_PROCESSING_NONE),
                        [width = width](const std::string& from, const std::string& to) {
                            // A 4:1:1 group needs four pixels and a 4:2:2 group two, so an image
                            // one pixel wide has no whole group to read.
                            const bool isRefused = from.find("411") != from.npos || (width == 1 && from.find("422") != from.npos);
                            return !isRefused && !to.ends_with("12");
                        });
    }
}

TEST(Matrix, EveryMethodReachesItsKernel)
{
    // Runs up to the first number without a kernel, so a new method is tested without a change
    // here, but needs its entry in Expected's list.
    for (int method = 0; BayerProcessor::FindKernel(static_cast<ColorProcessingAlgorithm>(method)); ++method)
        ExpectAllPixels(Sized(12, 10, method), [](const std::string& from, const std::string& to) {
            // The four sources cover each tile once, in 8, 16, 12 and 10 bits.
            return (from == "BayerGR8" || from == "BayerBG16" || from == "BayerGB12p" || from == "BayerRGPolarized10p") &&
                   !to.starts_with("Bayer");
        });
}

TEST(Matrix, ProcessedSourcesGoToMono16ThroughColours)
{
    Expected::Source source = Sized(12, 6);
    // Opens the pairs that the matrix marks with p, such as R12 to Mono16.
    source.wasProcessed = true;
    ExpectAllPixels(source, [](const std::string&, const std::string& to) { return to == "Mono16"; });
}

TEST(Matrix, DisparitiesAreBrightenedForThreeChannelsAndOne)
{
    Expected::Source source = Sized(12, 2, COLOR_PROCESSING_NONE);
    source.isDisparity = true;
    ExpectAllPixels(source, [](const std::string&, const std::string& to) { return !to.ends_with("12"); });
}

TEST(Matrix, ImagesThatAreSharedAmongTheCoresGetTheSameBytes)
{
    // A threshold of zero lets even small conversions be shared; the object has to live as long as
    // they run.
    const SharingFrom always(std::chrono::seconds(0));
    ExpectAllPixels(Sized(244, 214), [](const std::string&, const std::string& to) {
        return to == "BGRa8" || to == "RGB8" || to.ends_with("16");
    });
}

TEST(Matrix, EveryColourHasItsExactGrey)
{
    const ImagePtr colours = ImageOf(256, 256, PixelFormat_RGB8);
    ImagePtr grey = Image::Create();
    const ImageProcessor processor;
    uint8_t* const rgb = Inside(colours).GetData();
    for (int green = 0; green < 256; green += 5) {
        // The 65536 pixels hold each pair of red and blue once: i = 258 is red 2 and blue 1. Green
        // stays the same throughout an image and takes 52 values, 0 to 255 in steps of 5.
        for (int i = 0; i < 65536; ++i)
            std::ranges::copy(std::array{uint8_t(i), uint8_t(green), uint8_t(i >> 8)}, rgb + 3 * i);
        processor.Convert(colours, grey, PixelFormat_Mono8);
        const uint8_t* const found = Inside(grey).GetData();
        for (int i = 0; i < 65536; ++i)
            if (found[i] != (299 * (i & 255) + 587 * green + 114 * (i >> 8) + 500) / 1000)
                FAIL() << (i & 255) << ", " << green << ", " << (i >> 8);
    }
}

TEST(Matrix, LosslessImagesConvertLikeTheirPixels)
{
    for (const auto& [plain, name] : {std::pair("Mono8", "LLCMono8"), {"BayerRG8", "LLCBayerRG8"}}) {
        const ImagePtr image = NoiseImage(44, 30, Named(plain).value);
        ExpectLikeDecoded(CompressWithoutLoss(image), name, {plain, 44, 30, BytesOf(image)});
    }
}

TEST(Matrix, JpegImagesConvertLikeTheirPixels)
{
    const auto expect = [](const std::string& name, const std::string& plain, const Bytes& stream, JPEGOrder order,
                           size_t pixelSize) {
        Bytes pixels(pixelSize * jpegWidth * jpegHeight);
        // The decoder itself gives the expected pixels, since JPEG doesn't return exactly the
        // noise that was saved.
        ASSERT_EQ(JPEGDecoder::Decode(stream, order, pixels), JPEG_OK);
        ExpectLikeDecoded(CompressedImage(jpegWidth, jpegHeight, Named(name).value, stream), name,
                          {plain, jpegWidth, jpegHeight, pixels});
    };
    const Folder folder;
    NoiseImage(jpegWidth, jpegHeight, PixelFormat_Mono8)->Save(folder.Path("grey.jpg").c_str());
    NoiseImage(jpegWidth, jpegHeight, PixelFormat_RGB8)->Save(folder.Path("colour.jpg").c_str());
    expect("JPEGMono8", "Mono8", ReadBytes(folder.Path("grey.jpg")), JPEGOrder::GREY, 1);
    expect("JPEGColor8", "RGB8", ReadBytes(folder.Path("colour.jpg")), JPEGOrder::RGB, 3);
    // One 12-bit stream serves all four planes, decoded to two bytes a pixel.
    for (const std::string plane : {"R12", "GR12", "GB12", "B12"})
        expect(plane + "_Jpeg", plane, Jpeg12(), JPEGOrder::GREY, 2);
}

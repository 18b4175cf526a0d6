/*
 * Grabs one scene in every pixel format that a camera offers and compares each picture with the
 * RGB8 one. An image becomes a Picture either through the library's converter or, for the formats
 * in `readByHand`, by unpacking its bits here. Expected cuts the reference down to what a format
 * can keep, Compare measures the distance in the colour patches and over all pixels, and Tolerance
 * says how much of it is allowed. A second test holds losslessly compressed frames against plain
 * ones, byte by byte.
 */
#include <tests/support/CameraTest.h>

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <map>

namespace {

// The colour patches and the lines below them.
constexpr size_t left = 400, top = 104, width = 224, height = 128;

using Colour = std::array<double, 3>; ///< red, green and blue, each up to 255
using Picture = std::vector<Colour>;

// The weights add up to 1, so a grey pixel keeps its level and white stays 255.
double Grey(const Colour& colour) { return 0.299 * colour[0] + 0.587 * colour[1] + 0.114 * colour[2]; }

Picture ReadConverted(const ImagePtr& image, PixelFormatEnums format)
{
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_BILINEAR);
    const ImagePtr converted = processor.Convert(image, format);
    EXPECT_FALSE(converted->IsIncomplete());
    const auto* byte = static_cast<const uint8_t*>(converted->GetData());
    // Red and blue swap places: RGB8 has them at 0 and 2, BGRa8 at 2 and 0, hence `2 - red` for
    // blue. Other orders would be misread.
    const size_t red = format == PixelFormat_RGB8 ? 0 : 2;
    Picture picture(width * height);
    for (Colour& colour : picture) {
        colour = {double(byte[red]), double(byte[1]), double(byte[2 - red])};
        // 3 bytes for RGB8 and 4 for BGRa8, whose alpha is passed over.
        byte += converted->GetBitsPerPixel() / 8;
    }
    return picture;
}

/// A format that the converter doesn't turn into its picture, so that the test reads it itself.
struct Layout
{
    std::string samples;   ///< of one group of pixels: R, G, B, A, M for a lone one, or Y, U, V
    std::vector<int> bits; ///< that the samples take, in turn; 32 are a float
    int depth = 0;         ///< of these bits, how many count; 0: all
};

// A single width holds for every sample, while {5, 6, 5} is taken in turn. Signed formats count
// without their sign bit: Mono8s has depth 7, so 127 is full brightness. Formats with one sample a
// pixel are "M" even if that sample is a colour; Expected then knows which one. A format missing
// here goes to the converter.
const std::map<std::string, Layout> readByHand = {
    {"Mono1p", {"M", {1}}},
    {"Mono2p", {"M", {2}}},
    {"Mono4p", {"M", {4}}},
    {"Mono8s", {"M", {8}, 7}},
    {"Mono16s", {"M", {16}, 15}},
    {"Mono32f", {"M", {32}}},
    {"Raw8", {"M", {8}}},
    {"Raw16", {"M", {16}}},
    {"R8", {"M", {8}}},
    {"G8", {"M", {8}}},
    {"B8", {"M", {8}}},
    {"BayerRGPolarized8", {"M", {8}}},
    {"BayerRGPolarized10p", {"M", {10}}},
    {"BayerRGPolarized12p", {"M", {12}}},
    {"BayerRGPolarized16", {"M", {16}}},
    {"RGB10", {"RGB", {16}, 10}},
    {"BGR10", {"BGR", {16}, 10}},
    {"RGB16s", {"RGB", {16}, 15}},
    {"RGB32f", {"RGB", {32}}},
    {"RGBa32f", {"RGBA", {32}}},
    {"RGB565p", {"RGB", {5, 6, 5}}},
    {"BGR565p", {"BGR", {5, 6, 5}}},
    {"RGB8_Planar", {"RGB", {8}}},
    {"RGB10_Planar", {"RGB", {16}, 10}},
    {"RGB12_Planar", {"RGB", {16}, 12}},
    {"RGB16_Planar", {"RGB", {16}}},
    {"YCbCr8_CbYCr", {"UYV", {8}}},
    {"YCbCr601_8_CbYCr", {"UYV", {8}}},
    {"YCbCr422_8_CbYCrY", {"UYVY", {8}}},
    {"YCbCr601_422_8", {"YUYV", {8}}},
    {"YCbCr709_422_8", {"YUYV", {8}}},
    {"YCbCr411_8_CbYYCrYY", {"UYYVYY", {8}}},
    {"YCbCr601_411_8_CbYYCrYY", {"UYYVYY", {8}}},
};

/// All samples of an image, each up to 255.
std::vector<double> ReadSamples(const ImagePtr& image, const Layout& layout)
{
    const auto* bytes = static_cast<const uint8_t*>(image->GetData());
    std::vector<double> samples;
    for (size_t bit = 0; bit < image->GetImageSize() * 8;) {
        // The number of samples read so far tells whose turn it is.
        const int bits = layout.bits[samples.size() % layout.bits.size()];
        uint64_t window = 0;
        // Copies only the bytes that the sample touches, so the last one doesn't read past the
        // image. The second sample of a 10-bit packed format starts at bit 10: two bytes from byte
        // 1, shifted by 2 and masked with 1023. Samples start at the lowest bit, which the shift
        // finds on a little-endian machine. At most 5 bytes are needed, so 64 bits hold them.
        std::memcpy(&window, bytes + bit / 8, (bit % 8 + size_t(bits) + 7) / 8);
        const auto value = uint32_t(window >> bit % 8 & ((uint64_t{1} << bits) - 1));
        // RGB10 keeps 10 bits in 16, so it is divided by 1023 and not by 65535. Floats skip this:
        // their 1.0 becomes 255.
        const double largest = std::ldexp(1, layout.depth ? layout.depth : bits) - 1;
        samples.push_back(255 * (bits == 32 ? std::bit_cast<float>(value) : value / largest));
        bit += size_t(bits);
    }
    return samples;
}

// Turns video levels into RGB. Brightness runs from 16 to 235, so 16 gives 0 and 235 gives 255;
// the colour differences reach 112 to either side of 128.
Colour FromVideo(double y, double u, double v, bool isHdtv)
{
    const double redShare = isHdtv ? 0.2126 : 0.299, blueShare = isHdtv ? 0.0722 : 0.114, grey = (y - 16) * 255 / 219;
    const double red = grey + (v - 128) * 255 / 112 * (1 - redShare), blue = grey + (u - 128) * 255 / 112 * (1 - blueShare);
    // Green is what remains of the grey once the shares of red and blue are taken away. With u and
    // v at 128, all three equal the grey.
    return {red, (grey - redShare * red - blueShare * blue) / (1 - redShare - blueShare), blue};
}

Picture ReadByHand(const ImagePtr& image, const std::string& format, const Layout& layout)
{
    const std::vector<double> samples = ReadSamples(image, layout);
    const size_t groups = samples.size() / layout.samples.size();
    Picture picture;
    for (size_t group = 0; group < groups; ++group) {
        const auto at = [&](size_t index) {
            // Planar images hold one whole plane after another, others keep a group's samples
            // together. With 28672 groups, the green of group 5 is sample 28677 in RGB8_Planar and
            // sample 16 in RGB10.
            return samples[format.ends_with("Planar") ? index * groups + group : group * layout.samples.size() + index];
        };
        // Takes the first sample of that name, so both pixels of "UYVY" share one U and one V. The
        // name must occur in the layout: R and B are asked for beside a G, U and V beside a Y.
        const auto named = [&](char name) { return at(layout.samples.find(name)); };
        for (size_t index = 0; index < layout.samples.size(); ++index) { // one pixel for each M, G or Y
            if (layout.samples[index] == 'M')
                picture.push_back({at(index), at(index), at(index)});
            else if (layout.samples[index] == 'G')
                picture.push_back({named('R'), at(index), named('B')});
            else if (layout.samples[index] == 'Y')
                picture.push_back(FromVideo(at(index), named('U'), named('V'), format.starts_with("YCbCr709")));
        }
    }
    return picture;
}

bool Has(const std::string& name, const char* part) { return name.find(part) != name.npos; }

/// What a format keeps of the RGB8 frame: everything, the grey, one colour, or one colour for each polarising cell.
Picture Expected(const Picture& reference, const std::string& format)
{
    // Looked up by the whole name, so "RGB8" doesn't match "B8".
    const std::map<std::string, size_t> planes = {{"R8", 0},   {"R12", 0},  {"G8", 1}, {"G12", 1},
                                                  {"GR12", 1}, {"GB12", 1}, {"B8", 2}, {"B12", 2}};
    const bool isPolarised = Has(format, "Polarized"), isGrey = Has(format, "Mono") || Has(format, "Raw");
    Picture expected = reference;
    for (size_t y = 0; y < height; ++y) {
        for (size_t x = 0; x < width; ++x) {
            // The 2x2 pixels of a polarising cell share one colour, that of their top left pixel:
            // x = 5, y = 3 looks at x = 4, y = 2.
            const Colour& seen = isPolarised ? reference[y / 2 * 2 * width + x / 2 * 2] : reference[y * width + x];
            Colour& colour = expected[y * width + x];
            // Four cells make a Bayer tile, and the sum of the cell's column and row picks the
            // channel: 0 is red, 1 green, 2 blue. The pixel x = 5, y = 3 lies in column 0 and row
            // 1, so it is green. Ordinary Bayer formats match no branch and keep all colours, as
            // they are demosaiced.
            if (isPolarised && Has(format, "Bayer"))
                colour.fill(seen[x / 2 % 2 + y / 2 % 2]);
            else if (isPolarised || isGrey)
                colour.fill(Grey(seen));
            else if (planes.contains(format))
                colour.fill(seen[planes.at(format)]);
        }
    }
    return expected;
}

/// How far a picture is from the expected one, in levels of 255.
struct Difference
{
    double inPatches;  ///< the worst of any colour in the middle of the colour patches: shows wrong channels, tiles and depths
    double brightness; ///< the mean over all pixels, the finest lines included: shows pixels in the wrong order
};

// Both pictures must have the same size, since the expected one's size bounds the loop over the
// other.
Difference Compare(const Picture& picture, const Picture& expected)
{
    Difference difference{};
    // Rows 4 and 39 and columns 28, 63 and so on up to 203: twelve points, one every 35 pixels.
    for (size_t y = 108 - top; y < 160 - top; y += 35) {
        for (size_t x = 428 - left; x < 620 - left; x += 35) {
            for (size_t channel = 0; channel < 3; ++channel) {
                const size_t at = y * width + x;
                difference.inPatches = std::max(difference.inPatches, std::abs(picture[at][channel] - expected[at][channel]));
            }
        }
    }
    for (size_t at = 0; at < expected.size(); ++at)
        difference.brightness += std::abs(Grey(picture[at]) - Grey(expected[at])) / double(expected.size());
    return difference;
}

Difference Tolerance(const std::string& format)
{
    // The patch limits stay below one step of the format: 4 bits make steps of 255 / 15 = 17, the
    // 5 bits of a 565 format steps of about 8.2.
    const std::map<std::string, Difference> coarse = {
        {"Mono1p", {128, 64}}, {"Mono2p", {64, 32}}, {"Mono4p", {16, 8}}, {"RGB565p", {8, 3}}, {"BGR565p", {8, 3}}};
    if (coarse.contains(format))
        return coarse.at(format);
    if (Has(format, "JPEG"))
        return {4, 2};
    // Polarised Bayer formats that are read by hand aren't demosaiced, so they must meet the
    // narrow limits below.
    if (Has(format, "Bayer") && !Has(format, "Polarized"))
        return {1, 11}; // demosaicing blurs the lines
    return {2.5, 1.2};
}

// The parameter is the camera's id, used both to open it and to address it in the simulator's
// commands.
class Formats : public InitialisedCameraTest, public testing::WithParamInterface<const char*>
{
protected:
    Formats()
        : InitialisedCameraTest(GetParam())
    {
        simulate(std::string("set ") + GetParam() + "/remote DeviceSensorChroma 1"); // the mono camera sees colours as well
        SetUnpaced();
        // The window shrinks before it moves, because an offset has to leave room for the width
        // and height set at that moment.
        camera->Width->SetValue(width);
        camera->Height->SetValue(height);
        camera->OffsetX->SetValue(left);
        camera->OffsetY->SetValue(top);
    }

    std::vector<std::string> OfferedFormats()
    {
        GenICam::gcstring_vector names;
        camera->PixelFormat->GetSymbolics(names);
        std::vector<std::string> offered;
        for (size_t i = 0; i < names.size(); ++i) {
            // The node map may name formats that this camera doesn't have; their entries aren't
            // readable and are left out.
            if (GenApi::IsReadable(GenApi::CEnumEntryPtr(camera->PixelFormat->GetEntryByName(names[i]))))
                offered.emplace_back(names[i].c_str());
        }
        return offered;
    }

    ImagePtr GrabAs(const std::string& format)
    {
        camera->PixelFormat->FromString(format.c_str());
        const ImagePtr image = Grab();
        EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
        return image;
    }

    Picture GrabPicture(const std::string& format)
    {
        const ImagePtr image = GrabAs(format);
        if (const auto layout = readByHand.find(format); layout != readByHand.end())
            return ReadByHand(image, format, layout->second);
        // One format goes through BGRa8, so that the other channel order and the 4-byte step are
        // tried as well.
        return ReadConverted(image, format == "YCbCr411_8" ? PixelFormat_BGRa8 : PixelFormat_RGB8);
    }
};

} // namespace

TEST_P(Formats, EveryOfferedFormatShowsTheSameScene)
{
    const Picture reference = GrabPicture("RGB8");
    const std::vector<std::string> formats = OfferedFormats();
    EXPECT_GE(formats.size(), 101u);
    for (const std::string& format : formats) {
        SCOPED_TRACE(format);
        const Picture picture = GrabPicture(format);
        // Compare indexes both pictures alike, so a wrong size has to end the test before it.
        ASSERT_EQ(picture.size(), reference.size());
        const Difference difference = Compare(picture, Expected(reference, format));
        EXPECT_LE(difference.inPatches, Tolerance(format).inPatches);
        EXPECT_LE(difference.brightness, Tolerance(format).brightness);
    }
}

/// The smallest image grows when it is compressed; the tall one takes several blocks and shows the belt.
TEST_P(Formats, CompressedFramesDecodeWithChunksAndAtAnySize)
{
    const ImageProcessor processor;
    camera->ChunkModeActive->SetValue(true);
    for (const auto& [columns, rows] : {std::pair{8, 2}, {200, 402}}) {
        camera->Width->SetValue(columns);
        camera->Height->SetValue(rows);
        for (const char* plainName : {"Mono8", "BayerRG8"}) {
            SCOPED_TRACE(testing::Message() << plainName << " of " << columns << " columns");
            const ImagePtr plain = GrabAs(plainName), compressed = GrabAs(std::string("LLC") + plainName);
            const ImagePtr decoded = processor.Convert(compressed, plain->GetPixelFormat());
            EXPECT_EQ(compressed->GetChunkData().GetWidth(), columns);
            // No tolerance, as LLC must give back every byte. The two images are separate frames,
            // so this also needs a scene that stays the same between the grabs.
            EXPECT_EQ(std::memcmp(decoded->GetData(), plain->GetData(), plain->GetImageSize()), 0);
        }
        // JPEG loses detail, so only the height is compared.
        EXPECT_EQ(processor.Convert(GrabAs("JPEGColor8"), PixelFormat_RGB8)->GetHeight(), size_t(rows));
    }
}

INSTANTIATE_TEST_SUITE_P(Cameras, Formats, testing::Values("SimGEV/Cam0", "SimU3V/Cam0"));

/*
 * Works out by simple means what a pixel conversion must give. Outcome looks a pair of format
 * names up in a table of letters and answers with an error code; Pixels computes the bytes where
 * that code is 0. For this, ReadColours turns the source into one Colour per pixel at the top of
 * 16 bits, by way of ReadYuv, Demosaic or ReadSamples, and Pixels narrows, reorders or greys the
 * result. No state is kept between calls.
 */
#include <tests/conversion/Expected.h>

#include <tests/kernels/Reference.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <sstream>

namespace Expected {

namespace {

using Vexmora::DemosaicAlgorithm;

/// Red, green and blue at the top of 16 bits.
using Colour = std::array<int, 3>;

bool Has(const std::string& name, const char* part) { return name.find(part) != std::string::npos; }

/// Whether a name is among those of a list, in which "Bayer*" stands for the four tiles.
bool IsAmong(std::string name, const std::string& list)
{
    // BayerRG12p becomes Bayer*12p. Polarized mosaics keep their full name, since the matrix lists
    // them with their tile.
    if (name.starts_with("Bayer") && !Has(name, "Polarized"))
        name = "Bayer*" + name.substr(7);
    std::istringstream names(list);
    return std::count(std::istream_iterator<std::string>(names), {}, name) > 0;
}

// Entry n belongs to letter n of each matrix row, so a new entry needs a letter in every row.
// ReadColours uses entry 1 as well.
const std::string destinations[] = {
    "Mono8", "Mono16 R12 G12 B12 GR12 GB12", "Bayer*8", "Bayer*16", "BGR8", "BGRa8", "RGB8", "RGBa8", "BGR16 RGB16"};

/// A letter for each of the destinations: x converts, p only when the source was processed, - is not implemented, t is a bad
/// tile, s is not supported.
const std::pair<std::string, std::string> matrix[] = {
    {"x---xxxx-", "Mono8 Polarized8 Polarized10p Polarized12p Bayer*8 BGR8 BGRa8 RGB8 JPEGMono8 JPEGColor8"},
    {"x---xxxx-", "YUV411Packed YUV411_8_UYYVYY YUV422Packed YUV422_8 YUV444Packed YUV8_UYV YCbCr8 YCbCr422_8"},
    {"xx--xxxxx", "Mono10 Mono12 Mono16 Polarized16 Bayer*16"},
    {"xx--xxxx-", "Mono14"},
    {"xx--xxx--", "Mono10Packed Mono12Packed Mono10p Mono12p RGB12"},
    {"xp--xxxxx", "R12 G12 B12 GR12 GB12"},
    {"xxxxxxxxx", "Bayer*10Packed Bayer*12Packed Bayer*10p Bayer*12p"},
    {"xpxxxxxxx", "Bayer*10 Bayer*12"},
    {"-----x---", "BayerRGPolarized8 BayerRGPolarized10p BayerRGPolarized12p"},
    {"-----t---", "BayerRGPolarized16"},
    {"x-----xx-", "RGBa8"},
    {"x-----x--", "RGB8Packed BGR12"},
    {"xx----x--", "RGB16"},
    {"x---x-x--", "BGR16"},
    {"-x-------", "RGB10 RGB14"},
    {"----xx---", "YCbCr411_8"},
    {"xxssxxxxx", "R12_Jpeg GR12_Jpeg GB12_Jpeg B12_Jpeg"},
};

int DepthOf(const std::string& format)
{
    for (const int depth : {10, 12, 14, 16})
        if (Has(format, std::to_string(depth).c_str()))
            return depth;
    return 8;
}

int ByteAt(const Source& source, size_t index) { return index < source.bytes.size() ? source.bytes[index] : 0; }

/// All samples in the order of their memory, at the top of 16 bits.
std::vector<int> ReadSamples(const Source& source, size_t count, int depth)
{
    // A lower-case p at the end means a bit stream; "Packed" ends in d, so the two don't overlap.
    const bool isStream = source.format.ends_with("p"), inPairs = source.format.ends_with("Packed");
    std::vector<int> samples;
    for (size_t i = 0; i < count; ++i) {
        int value = 0;
        if (depth == 8) {
            value = ByteAt(source, i);
        } else if (isStream) {
            // The stream fills bytes from their lowest bit: at 10 bits, sample 1 begins in byte 1
            // at bit 2.
            for (size_t bit = 0; bit < size_t(depth); ++bit)
                value |= (ByteAt(source, (i * depth + bit) / 8) >> (i * depth + bit) % 8 & 1) << bit;
        } else if (inPairs) {
            // Three bytes hold two samples: the outer bytes their high 8 bits, the middle one the
            // low bits. With 12 bits, AB 3C DE gives 0xABC and 0xDE3.
            const int low = ByteAt(source, i / 2 * 3 + 1) >> (i % 2 * 4) & ((1 << (depth - 8)) - 1);
            value = ByteAt(source, i / 2 * 3 + i % 2 * 2) << (depth - 8) | low;
        } else {
            value = ByteAt(source, 2 * i) | ByteAt(source, 2 * i + 1) << 8;
        }
        // Noise can set bits above the depth in a 16-bit word; the mask drops them. A 12-bit
        // 0xFABC becomes 0xABC0.
        samples.push_back(value << (16 - depth) & 0xFFFF);
    }
    return samples;
}

std::vector<Colour> ReadYuv(const Source& source)
{
    // Each string is one group of bytes in memory order: a digit is the brightness of that pixel,
    // U and V are shared by the group.
    const std::map<std::string, std::string> orders = {
        {"YUV411Packed", "U01V23"}, {"YUV411_8_UYYVYY", "U01V23"}, {"YCbCr411_8", "01U23V"},
        {"YUV422Packed", "U0V1"},   {"YUV422_8", "U0V1"},          {"YCbCr422_8", "0U1V"},
        {"YUV444Packed", "U0V"},    {"YUV8_UYV", "U0V"},           {"YCbCr8", "0UV"}};
    const std::string& order = orders.at(source.format);
    const int groupPixels = int(order.size()) - 2, stride = source.width * int(order.size()) / groupPixels;
    std::vector<Colour> colours;
    for (int row = 0; row < source.height; ++row) {
        for (int column = 0; column < source.width; ++column) {
            // Columns after the last whole group repeat its last pixel: at width 5 in groups of 2,
            // column 4 reads pixel 3. The width must hold at least one group.
            const int x = std::min(column, source.width / groupPixels * groupPixels - 1);
            const auto at = [&](int name) {
                return ByteAt(source, row * stride + x / groupPixels * order.size() + order.find(char(name)));
            };
            // Fixed point with 16 fraction bits, for brightness from 16 to 235. Y 235 with neutral
            // U and V gives 76284 * 219 = 16706196, which rounds to 255.
            const int y = 76284 * (at('0' + x % groupPixels) - 16), u = at('U') - 128, v = at('V') - 128;
            Colour colour = {y + 104595 * v, y - 53281 * v - 25690 * u, y + 132186 * u};
            for (int& channel : colour)
                channel = std::clamp((channel + 32768) >> 16, 0, 255) << 8;
            colours.push_back(colour);
        }
    }
    return colours;
}

std::vector<Colour> Demosaic(const Source& source, const std::vector<int>& samples, bool toWords)
{
    using enum DemosaicAlgorithm;
    // By ColorProcessingAlgorithm, but for the grey one. A new method belongs here, too.
    const std::array algorithms = {Replicate2x2, Window2x2,         Bilinear, EdgeSensing,        GradientCorrectedLinear,
                                   Bilinear,     DirectionalFilter, VNG,      WeightedDirectional};
    // Each tile name takes three characters, so GB at 6 gives 2. The index is cast, so this order
    // must be that of BayerTilePattern.
    const int tile = int(std::string("RG GR GB BG").find(source.format.substr(5, 2))) / 3;
    // For byte destinations, a mosaic below 16 bits is cut to 8 before the interpolation, while a
    // 16-bit one is interpolated in full and narrowed in the result.
    const int depth = toWords || DepthOf(source.format) == 16 ? 16 : 8;
    Reference::Mosaic mosaic{source.height, source.width, depth, static_cast<Vexmora::BayerTilePattern>(tile)};
    for (const int sample : samples)
        mosaic.samples.push_back(sample >> (16 - depth));
    const int shift = toWords ? 0 : 8;
    std::vector<Colour> colours;
    // Methods count from 1, as ReadColours keeps method 0 away. at() throws for a method that has
    // no entry.
    for (const Pixel& pixel : Reference::Demosaic(mosaic, algorithms.at(size_t(source.method - 1)), 16 - shift))
        colours.push_back({pixel.red << shift, pixel.green << shift, pixel.blue << shift});
    return colours;
}

std::vector<Colour> ReadColours(const Source& source, const std::string& to, bool toWords)
{
    const std::string& from = source.format;
    const size_t count = size_t(source.width) * source.height;
    std::vector<Colour> colours;
    if (from.starts_with("Y"))
        return ReadYuv(source);
    if (from.starts_with("RGB") || from.starts_with("BGR")) {
        const size_t channels = from[3] == 'a' ? 4 : 3, red = from[0] == 'R' ? 0 : 2;
        const std::vector<int> samples = ReadSamples(source, count * channels, DepthOf(from));
        for (size_t i = 0; i < samples.size(); i += channels)
            colours.push_back({samples[i + red], samples[i + 1], samples[i + 2 - red]});
        return colours;
    }
    // Bayer and one-channel word formats take the mosaic's values as they are, but the latter go
    // through colours once the source was processed.
    const bool isRaw = to.starts_with("Bayer") || (IsAmong(to, destinations[1]) && !source.wasProcessed);
    if (from.starts_with("Bayer") && source.method != 0 && !isRaw)
        return Demosaic(source, ReadSamples(source, count, DepthOf(from)), toWords);
    // Reading 16-bit words as 14 bits multiplies them by 4 and drops the two top bits: 0x1234
    // becomes 0x48D0.
    const bool isBrightened =
        source.isDisparity && IsAmong(to, "Mono8 BGR8 RGB8") && (DepthOf(from) == 16 || IsAmong(from, destinations[1]));
    for (const int grey : ReadSamples(source, count, isBrightened ? 14 : DepthOf(from)))
        colours.push_back({grey, grey, grey});
    return colours;
}

} // namespace

int Outcome(const std::string& from, const std::string& to, bool wasProcessed)
{
    if (Has(to, "Polarized"))
        return -3004;
    // R12 to Mono16: column 1, row xp--xxxxx, letter p, hence -1003, or 0 if the source was
    // processed. A pair that no row lists falls through to -1003.
    for (size_t column = 0; column < std::size(destinations); ++column)
        for (const auto& [letters, sources] : matrix)
            if (IsAmong(to, destinations[column]) && IsAmong(from, sources))
                return std::map<char, int>{{'x', 0}, {'p', wasProcessed ? 0 : -1003}, {'-', -1003}, {'t', -1009}, {'s', -3004}}
                    .at(letters[column]);
    return -1003;
}

std::vector<uint8_t> Pixels(const Source& source, const std::string& to)
{
    const bool toWords = DepthOf(to) > 8, isColour = to.starts_with("RGB") || to.starts_with("BGR"), hasAlpha = Has(to, "a8");
    std::vector<uint8_t> bytes;
    const auto put = [&](int value) {
        bytes.push_back(uint8_t(value));
        if (toWords)
            bytes.push_back(uint8_t(value >> 8));
    };
    for (Colour colour : ReadColours(source, to, toWords)) {
        for (int& channel : colour)
            channel >>= toWords ? 0 : 8;
        const auto [red, green, blue] = colour;
        if (isColour) {
            put(to[0] == 'R' ? red : blue);
            put(green);
            put(to[0] == 'R' ? blue : red);
            if (hasAlpha)
                put(255);
        } else if (source.format == "RGB12" && toWords) {
            // The parentheses and the cast matter: float sums depend on their order, and the
            // result is cut without rounding.
            put(int((0.299f * float(red) + 0.587f * float(green)) + 0.114f * float(blue)));
        } else {
            // The weights add up to 1000, so an equal triple keeps its value; 500 rounds. 10, 20,
            // 30 gives 18650 / 1000 = 18.
            put((299 * red + 587 * green + 114 * blue + 500) / 1000);
        }
    }
    return bytes;
}

} // namespace Expected

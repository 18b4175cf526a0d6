/*
 * Works out from the name of a pixel format how its pixels lie in memory, and writes rows of the
 * scene that way. Of finds the family by prefix, lets ReadDepth choose depth and packing, and
 * accepts the layout only if its size agrees with the format's. WriteRow then lists the components
 * of a row in memory order and hands them to Pack. Until then each component is a 16-bit value
 * with its significant bits at the top, so packing is a matter of shifting right.
 */
#include <simulator/picture/PixelLayout.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cstring>

namespace Simulator {
namespace {

// Each letter of `samples` is one stored sample, in memory order, and is resolved by Component; X
// is first replaced by the mosaic's colour at that place. The number of Ys is the number of pixels
// in a group. A longer prefix must stand before a shorter one that it begins with, as
// YCbCr411_8_CbYYCrYY does before YCbCr411_8.
struct Family
{
    std::string_view prefix, samples;
};

/// The samples of a format, by the beginning of its name; the first match counts. The digits that follow give the depth.
constexpr Family families[] = {
    {"YUV411Packed", "UYYVYY"},
    {"YUV411_8_UYYVYY", "UYYVYY"},
    {"YUV422Packed", "UYVY"},
    {"YUV422_8", "UYVY"},
    {"YUV444Packed", "UYV"},
    {"YUV8_UYV", "UYV"},
    {"YCbCr411_8_CbYYCrYY", "UYYVYY"},
    {"YCbCr601_411_8_CbYYCrYY", "UYYVYY"},
    {"YCbCr411_8", "YYUYYV"},
    {"YCbCr422_8_CbYCrY", "UYVY"},
    {"YCbCr422_8", "YUYV"},
    {"YCbCr601_422_8", "YUYV"},
    {"YCbCr709_422_8", "YUYV"},
    {"YCbCr8_CbYCr", "UYV"},
    {"YCbCr601_8_CbYCr", "UYV"},
    {"YCbCr8", "YUV"},
    {"BayerRGPolarized", "X"},
    {"BayerRG", "X"},
    {"BayerGB", "X"},
    {"BayerGR", "X"},
    {"BayerBG", "X"},
    {"Polarized", "M"},
    {"Mono", "M"},
    {"Raw", "M"},
    {"RGBa", "RGBA"},
    {"BGRa", "BGRA"},
    {"RGB", "RGB"},
    {"BGR", "BGR"},
    {"GR", "G"},
    {"GB", "G"},
    {"R", "R"},
    {"G", "G"},
    {"B", "B"},
};

/// Video range: black is 16 and white 235; the colour parts lie around 128.
struct VideoColour
{
    double red, blue; ///< the shares of red and blue in the brightness

    double Brightness(const Sample& pixel) const
    {
        // Green gets the share that is left, so the shares add up to 1 and the result lies between
        // 0 and 1.
        return (red * pixel.red + (1 - red - blue) * pixel.green + blue * pixel.blue) / 65535;
    }
    uint16_t Luma(const Sample& pixel) const { return Byte(16 + 219 * Brightness(pixel)); }
    uint16_t Blueness(const Sample& pixel) const
    {
        // Blue exceeds the brightness by at most 1 - blue, so the quotient stays within half a
        // unit either way: pure blue gives 128 + 112 = 240.
        return Byte(128 + 224 * (pixel.blue / 65535. - Brightness(pixel)) / (2 * (1 - blue)));
    }
    uint16_t Redness(const Sample& pixel) const
    {
        return Byte(128 + 224 * (pixel.red / 65535. - Brightness(pixel)) / (2 * (1 - red)));
    }
    // Rounds to eight bits and puts them into the high byte, where Pack expects them: white's 235
    // becomes 0xEB00.
    static uint16_t Byte(double value) { return uint16_t(int(value + 0.5) << 8); }
};
constexpr VideoColour standardTv{0.299, 0.114}, hdtv{0.2126, 0.0722};

// The weights add up to 65536, so white stays 65535 and the sum still fits into 32 unsigned bits.
uint16_t Grey(const Sample& pixel) { return uint16_t((pixel.red * 19595u + pixel.green * 38470u + pixel.blue * 7471u) >> 16); }

// Needs at least one pixel, as it divides by their number.
Sample Mean(std::span<const Sample> pixels)
{
    uint32_t red = 0, green = 0, blue = 0;
    for (const Sample& pixel : pixels) {
        red += pixel.red;
        green += pixel.green;
        blue += pixel.blue;
    }
    const auto count = uint32_t(pixels.size());
    return {uint16_t(red / count), uint16_t(green / count), uint16_t(blue / count)};
}

} // namespace

std::optional<PixelLayout> PixelLayout::Of(const PixelFormat& format)
{
    const std::string_view name = format.name;
    const auto family = std::ranges::find_if(families, [name](const Family& one) { return name.starts_with(one.prefix); });
    if (family == std::end(families) || name.ends_with("Jpeg"))
        return {};

    PixelLayout layout;
    layout.m_samples = family->samples;
    layout.m_isHdtv = name.starts_with("YCbCr709");
    layout.m_isPolarised = name.find("Polarized") != name.npos;
    layout.m_isPlanar = name.ends_with("_Planar");
    if (family->samples == "X")
        layout.m_mosaic = name.substr(5, 2);
    // Names with brightness samples carry digits such as 411 that aren't a depth, so ReadDepth is
    // left out for them.
    const auto luma = std::ranges::count(family->samples, 'Y');
    if (luma)
        layout.m_groupSize = size_t(luma);
    else
        layout.ReadDepth(name.substr(std::min(name.find_first_of("0123456789"), name.size())));

    // Zero stands for Rgb565, whose 16 bits per pixel don't follow from equal samples. Otherwise
    // RGB8 has 3 * 8 = 24 bits, and BayerRG10Packed has 12. A suffix that ReadDepth doesn't know
    // ends as bytes or words, and the comparison below refuses it if the size differs.
    const size_t sampleBits = layout.m_packing == Packing::Rgb565 ? 0 : layout.SampleBits() * layout.m_samples.size();
    const size_t pixelBits = sampleBits ? sampleBits / layout.m_groupSize : 16;
    return pixelBits == size_t(format.BitsPerPixel()) ? std::optional(layout) : std::nullopt;
}

/// Reads the end of a format's name: "8", "10p", "12Packed", "16s", "32f", "565p"
void PixelLayout::ReadDepth(std::string_view depth)
{
    const char* end = depth.data() + depth.size();
    const std::string_view suffix(std::from_chars(depth.data(), end, m_bits).ptr, end);
    m_isSigned = suffix == "s";
    // The order matters: 565 also ends in "p" and would otherwise become Bits. "8Packed" fails the
    // test for more than eight bits and ends as Bytes.
    if (m_bits == 565)
        m_packing = Packing::Rgb565;
    else if (suffix == "f")
        m_packing = Packing::Float;
    else if (suffix == "p")
        m_packing = Packing::Bits;
    else if (suffix == "Packed" && m_bits > 8)
        m_packing = m_bits == 10 ? Packing::GigE10 : Packing::GigE12;
    else
        m_packing = m_bits == 8 ? Packing::Bytes : Packing::Words;
}

std::pair<int64_t, int64_t> PixelLayout::Range() const
{
    if (m_packing == Packing::Float)
        return {0, 1};
    // For Rgb565 the range is that of the six-bit sample, 0 to 63. A signed 16-bit format gets
    // -32768 to 32767.
    const int bits = m_packing == Packing::Rgb565 ? 6 : m_bits;
    const int64_t values = int64_t{1} << bits;
    return m_isSigned ? std::pair(-values / 2, values / 2 - 1) : std::pair(int64_t{0}, values - 1);
}

size_t PixelLayout::SampleBits() const
{
    switch (m_packing) {
    case Packing::Words:
        return 16;
    case Packing::GigE10:
        // Two pixels of ten bits take three bytes, so each counts as twelve.
        return 12;
    default:
        return size_t(m_bits);
    }
}

// U and V come from the mean because a whole group shares them; the other colours come from the
// single pixel.
uint16_t PixelLayout::Component(char sample, const Sample& pixel, const Sample& mean) const
{
    const VideoColour& video = m_isHdtv ? hdtv : standardTv;
    switch (sample) {
    case 'R':
        return pixel.red;
    case 'G':
        return pixel.green;
    case 'B':
        return pixel.blue;
    case 'Y':
        return video.Luma(pixel);
    case 'U':
        return video.Blueness(mean);
    case 'V':
        return video.Redness(mean);
    case 'A':
        return 0xFFFF;
    default:
        return Grey(pixel);
    }
}

/// The colour under which a pixel of the mosaic lies.
char PixelLayout::MosaicColour(size_t x, int y) const
{
    if (y % 2 == 0)
        return m_mosaic[x % 2];
    // With "RG", x = 0 in an odd row sees G and stays green, while x = 1 sees R and becomes blue.
    const char above = m_mosaic[(x + 1) % 2]; // the diagonal neighbour: red and blue lie across, green repeats
    return above == 'R' ? 'B' : above == 'B' ? 'R' : 'G';
}

void PixelLayout::WriteRow(std::span<const Sample> pixels, int plane, int y, std::span<uint8_t> out) const
{
    std::vector<uint16_t> samples;
    samples.reserve(pixels.size() * m_samples.size());
    // A planar format writes one component per call, chosen by the plane; the others write them
    // all together.
    const std::string_view group = m_isPlanar ? m_samples.substr(size_t(plane), 1) : m_samples;
    const size_t filterSize = m_isPolarised ? 2 : 1; // pixels along one colour filter
    for (size_t x = 0; x < pixels.size(); x += m_groupSize) {
        const Sample mean = m_groupSize > 1 ? Mean(pixels.subspan(x, m_groupSize)) : pixels[x];
        size_t pixel = x;
        for (const char sample : group) {
            // With a filter size of 2, columns 0 and 1 of rows 0 and 1 share the first colour, and
            // column 2 begins the next.
            const char colour = sample == 'X' ? MosaicColour(x / filterSize, y / int(filterSize)) : sample;
            // A V after the last Y, as in YUYV, would index one pixel past the group; the limit
            // keeps that inside the row.
            samples.push_back(Component(colour, pixels[std::min(pixel, pixels.size() - 1)], mean));
            pixel += sample == 'Y';
        }
    }
    Pack(samples, out);
}

void PixelLayout::Pack(std::span<const uint16_t> samples, std::span<uint8_t> out) const
{
    // Ten bits are shifted by 6. A signed format loses one bit more, so that 65535 becomes 32767
    // at 16 bits and stays positive.
    const int shift = 16 - std::min(m_bits, 16) + m_isSigned;
    uint8_t* to = out.data();
    switch (m_packing) {
    case Packing::Bytes:
        for (const uint16_t sample : samples)
            *to++ = uint8_t(sample >> shift);
        break;
    case Packing::Words:
        for (const uint16_t sample : samples) {
            *to++ = uint8_t(sample >> shift);
            *to++ = uint8_t(sample >> shift >> 8);
        }
        break;
    case Packing::Bits:
        PackBits(samples, std::span(&m_bits, 1), to);
        break;
    case Packing::Rgb565: {
        constexpr int depths[] = {5, 6, 5};
        PackBits(samples, depths, to);
        break;
    }
    case Packing::GigE10:
    case Packing::GigE12: {
        // At twelve bits, 0xABC and 0x123 become the bytes AB, 3C and 12.
        const int low = m_bits - 8; // the high bytes of two pixels with their low bits between them
        const int mask = (1 << low) - 1;
        for (size_t i = 0; i + 1 < samples.size(); i += 2) {
            const int first = samples[i] >> shift, second = samples[i + 1] >> shift;
            *to++ = uint8_t(first >> low);
            *to++ = uint8_t((first & mask) | (second & mask) << 4);
            *to++ = uint8_t(second >> low);
        }
        break;
    }
    case Packing::Float:
        for (const uint16_t sample : samples) {
            const float value = float(sample) / 65535;
            std::memcpy(to, &value, sizeof value);
            to += sizeof value;
        }
        break;
    }
}

/// Samples follow each other without gaps, the lowest bits first. Their depths are taken from `depths` in turn.
void PixelLayout::PackBits(std::span<const uint16_t> samples, std::span<const int> depths, uint8_t* to)
{
    uint32_t bits = 0;
    int filled = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const int depth = depths[i % depths.size()];
        // New bits go above those still waiting. At most 7 wait, so a sample of up to 16 bits fits
        // easily. With ten bits, the first sample writes one byte and leaves 2 bits, and the
        // second joins at bit 2.
        bits |= uint32_t(samples[i] >> (16 - depth)) << filled;
        for (filled += depth; filled >= 8; filled -= 8, bits >>= 8)
            *to++ = uint8_t(bits);
    }
}

} // namespace Simulator

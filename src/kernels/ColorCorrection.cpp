/*
 * Corrects the colours of interleaved 8-bit or 16-bit pixels with a 3x3 matrix, or with up to nine
 * factors per colour that also weigh products and squares, and can apply the sRGB curve
 * afterwards. ApplyColorCorrectionMatrix checks the arguments and chooses the sample types;
 * Correct then collects the settings in a Correction, which the threads only read while they share
 * the rows. Each row is split into planes piece by piece, corrected and joined again, except that
 * linear work from bytes to bytes uses a ByteTwistLoop where the processor has one. The nonlinear
 * form needs a first pass over the whole source, since its gain depends on the mean luminance.
 */
#include <kernels/ColorCorrection.h>

#include <kernels/ByteTwist.h>
#include <kernels/Pixels.h>
#include <kernels/Processor.h>
#include <kernels/Samples.h>

#include <array>
#include <atomic>
#include <bit>
#include <cmath>
#include <numeric>
#include <type_traits>

namespace Vexmora {

namespace {

using namespace Kernels;

// The order is r, g, b, rg, rb, gb, rr, gg, bb, as CorrectByTerms reads them.
constexpr int terms = 9;

template <class Element>
constexpr float top = std::numeric_limits<Element>::max();

// This test and the two below rely on the numbers of the enumerators: colour formats are
// contiguous, the BGR ones come before the RGB ones, and three-channel formats are even. A new
// format has to fit into that pattern.
bool IsColour(KernelPixelFormat format) { return format >= KernelPixelFormat::BGR8 && format <= KernelPixelFormat::RGBa16; }
bool IsRedFirst(KernelPixelFormat format) { return format >= KernelPixelFormat::RGB8; }
int KernelFormatChannels(KernelPixelFormat format) { return int(format) % 2 == 0 ? 3 : 4; }
bool HasBytes(KernelPixelFormat format)
{
    using enum KernelPixelFormat;
    return format == BGR8 || format == BGRa8 || format == RGB8 || format == RGBa8;
}

/// The sRGB transfer curve for every value that an element can have.
template <class Element>
using Table = std::array<Element, std::size_t(top<Element>) + 1>;

// The table is built at the first call and kept; the language makes other threads that arrive
// meanwhile wait for it. For bytes, entry 1 has x = 0.0039, just above the linear part of the
// curve, and becomes 12.7, stored as 13.
template <class Element>
[[gnu::noinline]] const Table<Element>& SRGBEncodeTable()
{
    static const Table<Element> table = [] {
        Table<Element> values;
        for (std::size_t i = 0; i < values.size(); ++i) {
            const double x = double(i) / top<Element>;
            const double encoded = x <= 0.0031308 ? 12.92 * x : 1.055 * std::pow(x, 1 / 2.4) - 0.055;
            values[i] = Element(top<Element> * encoded + 0.5);
        }
        return values;
    }();
    return table;
}

/// The pixels to correct.
template <class Element>
struct Source
{
    const uint8_t* pixels;
    int height;
    int width;
    int channels;
    bool isRedFirst;

    // Rows follow each other without padding. With three one-byte channels and a width of 100, row
    // 2 and column 5 are at (200 + 5) * 3 = 615. The cast to size_t comes first so that large
    // pictures don't overflow an int.
    const uint8_t* Address(int y, int x) const { return pixels + (size_t(y) * width + x) * channels * sizeof(Element); }

    /// Reads red as `own` and blue as `other`.
    void Read(int y, int x, int count, Colours<Element>& colours) const
    {
        // The first sample of a pixel goes to the plane of red or blue according to the source's
        // order, so the later steps needn't know it. A fourth channel is never read.
        const uint8_t* first = Address(y, x);
        Element* red = isRedFirst ? colours.own : colours.other;
        Element* blue = isRedFirst ? colours.other : colours.own;
        channels == 3 ? Split<3>(first, count, red, colours.green, blue) : Split<4>(first, count, red, colours.green, blue);
    }

private:
    template <int step>
    static void Split(const uint8_t* pixels, int count, Element* first, Element* second, Element* third)
    {
#pragma omp simd
        for (int x = 0; x < count; ++x) {
            first[x] = Load<Element>(pixels, step * x);
            second[x] = Load<Element>(pixels, step * x + 1);
            third[x] = Load<Element>(pixels, step * x + 2);
        }
    }
};

template <class From, class To>
struct Correction
{
    Source<From> source;
    Pixels<To> target;
    bool isTargetRedFirst;
    float matrix[3][terms]; ///< without the missing columns' terms, which are 0
    // Stays 1 for linear corrections, where it has no effect.
    float gain;             ///< darkens bright pictures before products are formed
    bool srgbEncode;
};

/// Weighted sums of the samples, to the nearest whole number, halves to even.
template <class Element>
void Twist(const Correction<Element, Element>& correction, const Colours<Element>& colours, int count,
           Colours<Element>& corrected)
{
    // Gives a function for one output colour that holds copies of its three factors, so the loop
    // below needn't fetch them again after each write to a plane.
    const auto row = [&](int colour) {
        const float* factors = correction.matrix[colour];
        return [r = factors[0], g = factors[1], b = factors[2]](float red, float green, float blue) {
            constexpr float whole = 1 << 23; // from here on floats have no fractions, and their last bits are the number
            const float sum = r * red + g * green + b * blue;
            // Adding 2^23 pushes the fraction out of the float, which rounds it: 2.5 becomes
            // 8388610, with the bits 0x4B000002. The mask is all ones for a positive sum and 0
            // otherwise. This needs the usual rounding mode and an addition that isn't optimised
            // away.
            const int32_t rounded = std::bit_cast<int32_t>(sum + whole) & -int32_t(sum > 0); // 0 for what isn't a number
            // Both sides carry the same upper bits, so comparing them as integers compares the
            // numbers. For bytes, 300 is 0x4B00012C and is cut to 0x4B0000FF; the conversion then
            // keeps the low bits, 255.
            return Element(std::min(rounded, std::bit_cast<int32_t>(whole + top<Element>)));
        };
    };
    const auto newRed = row(0), newGreen = row(1), newBlue = row(2);
#pragma omp simd
    for (int x = 0; x < count; ++x) {
        const float red = colours.own[x], green = colours.green[x], blue = colours.other[x];
        corrected.own[x] = newRed(red, green, blue);
        corrected.green[x] = newGreen(red, green, blue);
        corrected.other[x] = newBlue(red, green, blue);
    }
    // The results are already whole numbers within the range of Element, so each is a valid index.
    if (correction.srgbEncode) {
        const Table<Element>& table = SRGBEncodeTable<Element>();
        for (Element* plane : {corrected.own, corrected.green, corrected.other})
            for (int x = 0; x < count; ++x)
                plane[x] = table[plane[x]];
    }
}

/// Weighted sums of the colours, their products and squares, between 0 and 1. Results between whole numbers are rounded down.
template <class From, class To>
void CorrectByTerms(const Correction<From, To>& correction, const Colours<From>& colours, int count, Colours<To>& corrected)
{
    // The gain is divided out again at the end, so it cancels for the three linear terms but stays
    // once in products and squares. With a gain of 0.5 and r = 1, the r term gives 0.5 / 0.5 = 1
    // times its factor, the rr term 0.25 / 0.5 = 0.5 times.
    const float gain = correction.gain;
    // Holds one piece, so `count` must not exceed pieceWidth.
    float sums[3][pieceWidth];
#pragma omp simd
    for (int x = 0; x < count; ++x) {
        const float r = colours.own[x] * gain / top<From>;
        const float g = colours.green[x] * gain / top<From>;
        const float b = colours.other[x] * gain / top<From>;
        for (int colour = 0; colour < 3; ++colour) {
            const float* factors = correction.matrix[colour];
            const float sum = r * factors[0] + g * factors[1] + b * factors[2] + r * g * factors[3] + r * b * factors[4] +
                              g * b * factors[5] + r * r * factors[6] + g * g * factors[7] + b * b * factors[8];
            // The order of the arguments matters: std::max returns its first one when the
            // comparison fails, as it does for NaN.
            sums[colour][x] = std::min(std::max(0.F, sum / gain), 1.F); // 0 for what isn't a number
        }
    }
    // The curve is looked up with 16 bits even for a target of bytes. Sums lie between 0 and 1, so
    // the rounded index is at most 65535. The lookup has a loop of its own, which leaves the
    // arithmetic before and after it to the vectors.
    if (correction.srgbEncode) {
        const Table<std::uint16_t>& table = SRGBEncodeTable<std::uint16_t>();
        for (float* plane : sums) {
            int values[pieceWidth];
#pragma omp simd
            for (int x = 0; x < count; ++x)
                values[x] = int(plane[x] * top<std::uint16_t> + 0.5F);
            for (int x = 0; x < count; ++x)
                values[x] = table[values[x]];
#pragma omp simd
            for (int x = 0; x < count; ++x)
                plane[x] = values[x] / top<std::uint16_t>;
        }
    }
    To* const targets[] = {corrected.own, corrected.green, corrected.other};
    // The conversion cuts the fraction: for bytes 0.999 gives 254.7 and so 254, and only a full 1
    // reaches 255.
    for (int colour = 0; colour < 3; ++colour)
#pragma omp simd
        for (int x = 0; x < count; ++x)
            targets[colour][x] = To(sums[colour][x] * top<To>);
}

// Works in pieces of at most pieceWidth, so that the planes fit into fixed arrays on the stack.
// `Correct` always finds red in `own` and leaves it there; the target's order matters only when
// the piece is written.
template <class From, class To, void (*Correct)(const Correction<From, To>&, const Colours<From>&, int, Colours<To>&)>
void CorrectRows(const Correction<From, To>& correction, int first, int end)
{
    const int width = correction.source.width;
    for (int y = first; y < end; ++y)
        for (int x = 0, count = 0; x < width; x += count) {
            count = std::min(pieceWidth, width - x);
            Colours<From> colours;
            Colours<To> corrected;
            correction.target.Prefetch(y, x, count);
            correction.source.Read(y, x, count, colours);
            Correct(correction, colours, count, corrected);
            correction.target.Write(y, x, count, corrected, !correction.isTargetRedFirst);
        }
}

/// The same as CorrectRows with Twist, by a loop over the pixels' own bytes.
void TwistBytes(const Correction<uint8_t, uint8_t>& correction, ByteTwistLoop loop, int threads)
{
    // Copies just the first three factors of each colour, so it suits linear corrections alone.
    // The curve's table is static and outlives the loop.
    const Source<uint8_t>& source = correction.source;
    ByteTwist twist = {.matrix = {},
                       .curve = correction.srgbEncode ? &SRGBEncodeTable<uint8_t>() : nullptr,
                       .channels = source.channels,
                       .isSourceRedFirst = source.isRedFirst,
                       .isTargetRedFirst = correction.isTargetRedFirst};
    for (int colour = 0; colour < 3; ++colour)
        std::copy_n(correction.matrix[colour], 3, twist.matrix[colour].begin());
    const auto correct = [&](int first, int end) {
        // A thread's rows are handed over as one run of pixels, which works because neither side
        // has gaps between rows.
        loop(twist, source.Address(first, 0), reinterpret_cast<uint8_t*>(correction.target.Row(first)),
             size_t(end - first) * source.width);
    };
    ShareRows(source.height, correct, threads);
}

/// Sums are whole numbers: they don't depend on the order of the rows.
struct ColourSums
{
    std::atomic<std::uint64_t> red = 0, green = 0, blue = 0;
};

template <class Element>
void SumRows(const Source<Element>& source, ColourSums& sums, int first, int end)
{
    // Each call sums into its own variables and touches the shared atomics once at the end, so
    // threads don't contend for every piece.
    std::uint64_t red = 0, green = 0, blue = 0;
    for (int y = first; y < end; ++y)
        for (int x = 0, count = 0; x < source.width; x += count) {
            count = std::min(pieceWidth, source.width - x);
            Colours<Element> colours;
            source.Read(y, x, count, colours);
            // The start value 0U makes this a 32-bit sum. It can't overflow as long as a piece has
            // at most 65537 samples of 16 bits; only the total needs 64 bits.
            red += std::accumulate(colours.own, colours.own + count, 0U);
            green += std::accumulate(colours.green, colours.green + count, 0U);
            blue += std::accumulate(colours.other, colours.other + count, 0U);
        }
    sums.red += red;
    sums.green += green;
    sums.blue += blue;
}

/// Mean luminance from 0 to 1, weighed as ITU-R BT.709 says.
template <class Element>
float MeanLuminance(const Source<Element>& source, int threads)
{
    ColourSums sums;
    ShareRows(
        source.height, [&](int first, int end) { ForThisProcessor<SumRows<Element>>()(source, sums, first, end); }, threads);
    // The weights add up to 1, so a white picture gives 1 after the division by top, height and
    // width. Neither dimension may be 0 here.
    const double luminance = 0.2126 * double(sums.red) + 0.7152 * double(sums.green) + 0.0722 * double(sums.blue);
    return float(luminance / top<Element> / source.height / source.width);
}

template <class From, class To>
void Correct(const ColorCorrectionParams& params, const Source<From>& source, KernelPixelFormat format, void* pixels, int threads)
{
    // The empty braces set all factors to 0. Terms beyond the given columns therefore add nothing
    // in CorrectByTerms.
    Correction<From, To> correction{source, {format, pixels, source.width}, IsRedFirst(format), {}, 1, params.srgbEncode};
    const bool isLinear = params.type == ColorCorrectionParams::linear;
    // The matrix is stored row by row with this many factors for each colour: with 4 columns,
    // green's begin at index 4. A linear correction ignores params.columns.
    const int columns = isLinear ? 3 : params.columns;
    for (int colour = 0; colour < 3; ++colour)
        std::copy_n(params.matrix + colour * columns, columns, correction.matrix[colour]);
    // With a limit of 0.25 and a mean of 0.5 the gain is 0.5. Pictures darker than the limit keep
    // 1, and so does a black one, where the quotient is infinite.
    if (!isLinear)
        correction.gain = std::min(1.F, params.luminanceLimit / MeanLuminance(source, threads));

    // Without a loop for this processor the code goes on to the general path.
    if constexpr (sizeof(From) == 1 && sizeof(To) == 1)
        if (const ByteTwistLoop loop = FindByteTwistLoop(); loop && isLinear)
            return TwistBytes(correction, loop, threads);

    // Twist needs equal sample types, because it doesn't rescale. A linear correction between
    // bytes and words stays with CorrectByTerms, which goes through the range from 0 to 1 and so
    // takes 255 to 65535.
    auto correct = ForThisProcessor<CorrectRows<From, To, CorrectByTerms<From, To>>>();
    if constexpr (std::is_same_v<From, To>)
        if (isLinear)
            correct = ForThisProcessor<CorrectRows<From, To, Twist<From>>>();
    ShareRows(
        source.height, [&](int first, int end) { correct(correction, first, end); }, threads);
}

template <class From>
void CorrectFrom(const ColorCorrectionParams& params, KernelPixelFormat srcFormat, const void* src, int height, int width,
                 KernelPixelFormat dstFormat, void* dst, int threads)
{
    const Source<From> source{static_cast<const uint8_t*>(src), height, width, KernelFormatChannels(srcFormat),
                              IsRedFirst(srcFormat)};
    if (HasBytes(dstFormat))
        Correct<From, std::uint8_t>(params, source, dstFormat, dst, threads);
    else
        Correct<From, std::uint16_t>(params, source, dstFormat, dst, threads);
}

// A linear correction refuses a width below 1 only if there are rows. The advanced form leaves the
// size alone, but its limit has to be above 0 for a usable gain; NaN fails these comparisons too.
// The bound on columns keeps the copy in Correct within its nine places.
bool IsValid(const ColorCorrectionParams& params, int height, int width)
{
    if (!params.matrix)
        return false;
    if (params.type == ColorCorrectionParams::linear)
        return height < 1 || width >= 1;
    return params.type == ColorCorrectionParams::advanced && params.luminanceLimit > 0 && params.luminanceLimit <= 1 &&
           params.columns >= 1 && params.columns <= terms;
}

} // namespace

std::int32_t ApplyColorCorrectionMatrix(const ColorCorrectionParams* params, KernelPixelFormat srcFormat, const void* src,
                                        std::int32_t height, std::int32_t width, KernelPixelFormat dstFormat, void* dst,
                                        int threads)
{
    // The null checks come first because IsValid dereferences `params`. Source and target need the
    // same number of channels, but may differ in sample size and in the order of red and blue.
    if (!params || !src || !dst || !IsColour(srcFormat) || !IsColour(dstFormat) ||
        KernelFormatChannels(srcFormat) != KernelFormatChannels(dstFormat) || !IsValid(*params, height, width))
        return -1;
    // An empty picture counts as success and touches no pixel. This also keeps MeanLuminance from
    // dividing by 0.
    if (height >= 1 && width >= 1) {
        const auto correct = HasBytes(srcFormat) ? CorrectFrom<std::uint8_t> : CorrectFrom<std::uint16_t>;
        correct(*params, srcFormat, src, height, width, dstFormat, dst, threads);
    }
    return 0;
}

} // namespace Vexmora

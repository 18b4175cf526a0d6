// Row kernels that move, add, drop and mix the channels of pixels.

#include <kernels/ByteTable.h>
#include <kernels/RowKernels.h>
#include <kernels/Vectors.h>

namespace Vexmora::Kernels {

using std::size_t, std::uint16_t, std::uint32_t, std::uint8_t;

namespace {

// The count is in bytes, because Copy declares this kernel with 8 bits on either side. memcpy
// forbids overlap, so source and target must be separate rows.
void CopyBytes(const uint8_t* source, uint8_t* target, size_t count) { std::memcpy(target, source, count); }

// The whole rearrangement is worked out at compile time as byte positions for Gather.
// Order::Reversed swaps the first and third channels, and samples of several bytes keep their byte
// order.
template <int sampleBytes, int from, int to, Order order>
struct Arrange
{
    static constexpr int mediumSize = 16;

    // Finds the source byte for an output byte, counted from `firstByte`. From 3 to 4 reversed
    // one-byte channels, output byte 4 is channel 0 of pixel 1, so it comes from byte 1 * 3 + 2 =
    // 5. A fourth output channel is treated like the third; what it fetches doesn't matter, as
    // Alpha covers it.
    template <int firstByte>
    static constexpr int SourceOf(int byte)
    {
        const int sample = (firstByte + byte) / sampleBytes, pixel = sample / to, channel = std::min(sample % to, 2);
        const int sourceChannel = from == 1 ? 0 : order == Order::Reversed ? 2 - channel : channel;
        return (pixel * from + sourceChannel) * sampleBytes + byte % sampleBytes;
    }
    // Is combined by OR with the gathered bytes, so 255 wins over whatever was fetched and 0
    // leaves a byte alone. A source's own alpha is therefore lost even from 4 to 4 channels. The
    // position test holds for one-byte samples only.
    static constexpr int Alpha(int byte) { return to == 4 && byte % 4 == 3 ? 255 : 0; }

    /// A vector of grey fills one vector for each channel; colour pixels are taken as far as both sides fit into one.
    template <int size>
    struct With
    {
        using V = Vectors<size>;
        using Bytes = typename V::Bytes;
        // Pixels taken per step. With 64 bytes, 3 to 4 one-byte channels give 64 / 4 = 16 pixels,
        // while one-byte grey gives 64.
        static constexpr int count = size / ((from == 1 ? 1 : std::max(from, to)) * sampleBytes);
        static constexpr int sourceBits = 8 * sampleBytes * from, targetBits = 8 * sampleBytes * to;

        // Part n starts n whole vectors into the output. For grey to three channels with 16-byte
        // vectors, part 1 begins at output byte 16, which belongs to pixel 16 / 3 = 5.
        template <int part>
        static Bytes Part(const Bytes& bytes)
        {
            return V::template Gather<SourceOf<part * size>>(bytes) | V::template Constant<Bytes, Alpha>();
        }

        static auto Apply(const Bytes& bytes)
        {
            if constexpr (from > 1)
                return Part<0>(bytes);
            else if constexpr (to == 3)
                return std::array{Part<0>(bytes), Part<1>(bytes), Part<2>(bytes)};
            else
                return std::array{Part<0>(bytes), Part<1>(bytes), Part<2>(bytes), Part<3>(bytes)};
        }
    };
};

// Turns the order known at run time into a template argument, since the byte positions have to be
// constants.
template <int from, int to>
RowKernel Arranging(Order order)
{
    return RowKernel(order == Order::Reversed ? VectorStep<Arrange<1, from, to, Order::Reversed>>()
                                              : VectorStep<Arrange<1, from, to, Order::Kept>>());
}

// They add up to 1000, so equal red, green and blue give that same grey.
constexpr uint32_t redWeight = 299, greenWeight = 587, blueWeight = 114; // thousandths

/// The weights have 24 fraction bits and are rounded up. Together they are then too large by less than a thousandth of a grey
/// level, and so the highest byte of the sum is what the exact division gives.
template <int channels, Order order>
struct Grey
{
    static constexpr int mediumSize = 32;
    static constexpr int red = order == Order::Reversed ? 2 : 0;

    // Adding 999 before the division rounds up: 299 becomes 5016388 instead of 5016387.584. The
    // argument has 64 bits because 299 << 24 no longer fits into 32.
    static constexpr uint32_t Fixed(std::uint64_t thousandths) { return uint32_t(((thousandths << 24) + 999) / 1000); }
    // Puts each pixel at the start of a 32-bit number. With three channels the fourth byte is the
    // next pixel's first, which the masks in Apply discard.
    static constexpr int SourceOf(int byte) { return byte / 4 * channels + byte % 4; }
    static constexpr int HighByteOf(int pixel) { return 4 * pixel + 3; }

    template <int size>
    struct With
    {
        using V = Vectors<size>;
        using Bytes = typename V::Bytes;
        using Naturals = typename V::Naturals;
        static constexpr int count = size / 4, sourceBits = 8 * channels, targetBits = 8;

        static Bytes Apply(const Bytes& bytes)
        {
            const auto pixels = Naturals(V::template Gather<SourceOf>(bytes));
            // Fixed(500) is the half that makes the cut a rounding. Pure red of 255 gives 255 *
            // 5016388 + 8388608, whose highest byte is 76, as is (299 * 255 + 500) / 1000. White
            // reaches 4286578943, which still fits into 32 bits, so the sum can't wrap.
            const Naturals sum = (pixels >> 8 * red & 0xFF) * Fixed(redWeight) + (pixels >> 8 & 0xFF) * Fixed(greenWeight) +
                                 (pixels >> 8 * (2 - red) & 0xFF) * Fixed(blueWeight) + Fixed(500);
            return V::template Gather<HighByteOf>(Bytes(sum));
        }
    };
};

template <int channels>
RowKernel Greying(Order order)
{
    return RowKernel(order == Order::Reversed ? VectorStep<Grey<channels, Order::Reversed>>()
                                              : VectorStep<Grey<channels, Order::Kept>>());
}

// The largest sum, 1000 * 65535 + 500, is far below the limit of 32 bits.
uint16_t RoundedGrey(uint16_t red, uint16_t green, uint16_t blue)
{
    return uint16_t((redWeight * red + greenWeight * green + blueWeight * blue + 500) / 1000);
}

// Cuts the fraction off instead of rounding: pure green of 255 is 149.685 and gives 149, where
// GreyOfBytes gives 150. Because of the cut, a change in the order of the additions can change a
// result by one level.
uint8_t GreyInDoubles(uint8_t red, uint8_t green, uint8_t blue) { return uint8_t((green * 0.587 + red * 0.299) + blue * 0.114); }

// Cuts like GreyInDoubles but in single precision, so here too the order of the additions is part
// of the result.
uint16_t GreyInFloats(uint16_t red, uint16_t green, uint16_t blue)
{
    return uint16_t((0.299f * float(red) + 0.587f * float(green)) + 0.114f * float(blue));
}

// `__restrict` promises that source and target don't overlap; the loop may be vectorised on that
// ground, so it can't work in place.
template <class Sample, Sample (*Mix)(Sample, Sample, Sample)>
void MixChannels(const uint8_t* __restrict source, uint8_t* __restrict target, size_t count)
{
    for (size_t i = 0; i < count; ++i)
        Store(Mix(Load<Sample>(source, 3 * i), Load<Sample>(source, 3 * i + 1), Load<Sample>(source, 3 * i + 2)), target, i);
}

template <class Sample, Sample (*Mix)(Sample, Sample, Sample)>
RowKernel Mixing()
{
    return RowKernel({ForThisProcessor<MixChannels<Sample, Mix>>(), 3 * 8 * sizeof(Sample), 8 * sizeof(Sample)});
}

// Replaces samples in place. With four channels the fourth is skipped and keeps its value;
// otherwise all samples are replaced.
template <class Sample>
void LookUpSamples(const Sample* table, uint8_t* pixels, size_t count, int channels)
{
    const auto replace = [&](size_t i) { Store(table[Load<Sample>(pixels, i)], pixels, i); };
    if (channels != 4) {
        for (size_t i = 0; i < count * channels; ++i)
            replace(i);
        return;
    }
    for (size_t i = 0; i < count; ++i)
        for (size_t channel = 0; channel < 3; ++channel)
            replace(4 * i + channel);
}

} // namespace

RowKernel Copy(int pixelBytes) { return RowKernel({CopyBytes, 8, 8, pixelBytes}); }

// A grey source has no channels to swap, so `order` is ignored for it. Channel counts aren't
// checked: a source that has neither 1 nor 3 is read as 4, and a target that hasn't 3 is written
// as 4.
RowKernel ArrangeBytes(int sourceChannels, int targetChannels, Order order)
{
    if (sourceChannels == 1)
        return RowKernel(targetChannels == 3 ? VectorStep<Arrange<1, 1, 3, Order::Kept>>()
                                             : VectorStep<Arrange<1, 1, 4, Order::Kept>>());
    if (sourceChannels == 3)
        return targetChannels == 3 ? Arranging<3, 3>(order) : Arranging<3, 4>(order);
    return targetChannels == 3 ? Arranging<4, 3>(order) : Arranging<4, 4>(order);
}

// The target has three channels. Any source count but 1 is read as 4, and the fourth channel is
// dropped.
RowKernel ArrangeWords(int sourceChannels)
{
    return RowKernel(sourceChannels == 1 ? VectorStep<Arrange<2, 1, 3, Order::Kept>>()
                                         : VectorStep<Arrange<2, 4, 3, Order::Kept>>());
}

RowKernel GreyOfBytes(int channels, Order order) { return channels == 3 ? Greying<3>(order) : Greying<4>(order); }
RowKernel GreyOfWords() { return Mixing<uint16_t, RoundedGrey>(); }
RowKernel TruncatedGreyOfBytes() { return Mixing<uint8_t, GreyInDoubles>(); }
RowKernel TruncatedGreyOfWords() { return Mixing<uint16_t, GreyInFloats>(); }

void FillAlpha(uint8_t* pixels, size_t count)
{
    for (size_t i = 0; i < count; ++i)
        pixels[4 * i + 3] = 255;
}

// Without alpha every byte changes, so the pixels can go through the plain byte lookup, which
// allows the same memory on both sides. Four channels need the loop that leaves out the fourth.
void LookUp(const std::array<uint8_t, 256>& table, uint8_t* pixels, size_t count, int channels)
{
    if (channels == 4)
        LookUpSamples(table.data(), pixels, count, channels);
    else
        LookUp(table, pixels, pixels, count * channels);
}

// The table has an entry for every 16-bit value, so no index needs a check.
void LookUp(const std::array<uint16_t, 65536>& table, uint8_t* pixels, size_t count, int channels)
{
    LookUpSamples(table.data(), pixels, count, channels);
}

} // namespace Vexmora::Kernels

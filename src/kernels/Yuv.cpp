// Row kernels from luma and chroma to colours.

#include <kernels/RowKernels.h>
#include <kernels/Vectors.h>

namespace Vexmora::Kernels {

using std::size_t, std::uint8_t;

namespace {

/// Where a group keeps its samples.
struct Group
{
    int pixels;
    int u;
    int v;
    std::array<int, 4> y;

    // One y for each pixel and a single u and v for the group: 3, 4 or 6 bytes, hence 24, 16 or 12
    // bits per pixel.
    constexpr int Size() const { return pixels + 2; }
    constexpr int BitsPerPixel() const { return 8 * Size() / pixels; }
};

/// In the order of YuvLayout.
constexpr Group groups[] = {{1, 0, 2, {1}},    {1, 1, 2, {0}},          {2, 0, 2, {1, 3}},
                            {2, 1, 3, {0, 2}}, {4, 0, 3, {1, 2, 4, 5}}, {4, 2, 5, {0, 1, 3, 4}}};

/// Each pixel is worked out in an integer of its own, with 16 fraction bits.
template <YuvLayout layout, int channels, Order order>
struct VideoColours
{
    static constexpr int mediumSize = 32;
    static constexpr Group group = groups[int(layout)];

    // The argument is a byte of a vector of integers, one integer per pixel, so byte / 4 is the
    // pixel. For UYVY, byte 13 belongs to pixel 3, whose group starts at source byte 4 and whose y
    // is source byte 7.
    static constexpr int GroupOf(int byte) { return byte / 4 / group.pixels * group.Size(); }
    static constexpr int YOf(int byte) { return GroupOf(byte) + group.y[byte / 4 % group.pixels]; }
    static constexpr int UOf(int byte) { return GroupOf(byte) + group.u; }
    static constexpr int VOf(int byte) { return GroupOf(byte) + group.v; }
    static constexpr int WithoutAlpha(int byte) { return byte / 3 * 4 + byte % 3; }

    template <int size>
    struct With
    {
        using V = Vectors<size>;
        using Bytes = typename V::Bytes;
        using Integers = typename V::Integers;
        // The count is at least 4 and a multiple of each group's pixels, so every vector starts at
        // the beginning of a group.
        static constexpr int count = size / 4, sourceBits = group.BitsPerPixel(), targetBits = 8 * channels;

        template <int (*From)(int)>
        static Integers Samples(const Bytes& bytes, int zero)
        {
            // Gather puts the sample into all four bytes of the integer; the mask keeps one of
            // them.
            return (Integers(V::template Gather<From>(bytes)) & 0xFF) - zero;
        }

        static Integers Saturate(const Integers& fixed)
        {
            const Integers value = fixed >> 16;
            const Integers positive = value < 0 ? Integers{} : value;
            return positive > 255 ? Integers{} + 255 : positive;
        }

        static Bytes Apply(const Bytes& bytes)
        {
            // 32768 is half of 1 << 16 and makes the shift in Saturate round. With y at 235 and
            // both chroma samples at 128, 219 * 76284 + 32768 shifts down to 255.
            const Integers luma = Samples<YOf>(bytes, 16) * 76284 + 32768;
            const Integers u = Samples<UOf>(bytes, 128), v = Samples<VOf>(bytes, 128);
            const Integers red = Saturate(luma + v * 104595);
            const Integers green = Saturate(luma - v * 53281 - u * 25690);
            const Integers blue = Saturate(luma + u * 132186);
            const Integers colours = order == Order::Kept ? red | green << 8 | blue << 16 : blue | green << 8 | red << 16;
            // With three channels the end of the vector holds leftovers, which InVectors
            // overwrites with the pixels that follow or doesn't copy to the target.
            return channels == 4 ? Bytes(colours | ~0xFFFFFF) : V::template Gather<WithoutAlpha>(Bytes(colours));
        }
    };
};

template <YuvLayout layout, int channels, Order order>
void ConvertVideoRow(const uint8_t* source, uint8_t* target, size_t count)
{
    const size_t whole = count - count % groups[int(layout)].pixels;
    VectorStep<VideoColours<layout, channels, order>>().loop(source, target, whole);
    // A broken-off last group repeats the last converted pixel: of 5 UYVY pixels 4 are converted
    // and the fifth copies the fourth. The test of x keeps the copy from reading before the
    // target.
    for (size_t x = whole; x < count && x > 0; ++x)
        std::memcpy(target + x * channels, target + (x - 1) * channels, channels);
}

template <YuvLayout layout>
RowKernel::Loop VideoLoop(int channels, Order order)
{
    using enum Order;
    if (channels == 3)
        return order == Kept ? ConvertVideoRow<layout, 3, Kept> : ConvertVideoRow<layout, 3, Reversed>;
    return order == Kept ? ConvertVideoRow<layout, 4, Kept> : ConvertVideoRow<layout, 4, Reversed>;
}

template <YuvLayout layout>
void ConvertFullRange(const uint8_t* source, uint8_t* target, size_t count)
{
    constexpr Group group = groups[int(layout)];
    const size_t sourceSize = (count * group.BitsPerPixel() + 7) / 8;
    for (size_t x = 0; x < count; ++x) {
        const size_t first = x / group.pixels * group.Size();
        // Samples beyond the row's bytes count as 128, which is zero chroma: 3 UYVY pixels have 6
        // bytes, so the third finds its u at 4 and its y at 5, but no v at 6.
        const auto sample = [&](int place) { return first + place < sourceSize ? source[first + place] : 128; };
        const int y = sample(group.y[x % group.pixels]), u = sample(group.u) - 128, v = sample(group.v) - 128;
        // The sums can leave the range of a byte, so they are clamped before narrowing: y 250 with
        // v 50 gives 250 + 70 = 320, stored as 255.
        for (int colour : {y + int(1.402 * v), y - int(0.344 * u + 0.714 * v), y + int(1.772 * u)})
            *target++ = uint8_t(std::clamp(colour, 0, 255));
    }
}

} // namespace

RowKernel FromVideoYuv(YuvLayout layout, int channels, Order order)
{
    using enum YuvLayout;
    // Indexed by layout just as groups is, so a new layout needs its entry at the same place in
    // both.
    constexpr std::array loops = {VideoLoop<UYV>,  VideoLoop<YUV>,    VideoLoop<UYVY>,
                                  VideoLoop<YUYV>, VideoLoop<UYYVYY>, VideoLoop<YYUYYV>};
    const Group& group = groups[int(layout)];
    return RowKernel({loops[int(layout)](channels, order), group.BitsPerPixel(), 8 * channels, 1, group.pixels});
}

RowKernel FromFullRangeYuv(YuvLayout layout)
{
    using enum YuvLayout;
    constexpr std::array loops = {ConvertFullRange<UYV>,  ConvertFullRange<YUV>,    ConvertFullRange<UYVY>,
                                  ConvertFullRange<YUYV>, ConvertFullRange<UYYVYY>, ConvertFullRange<YYUYYV>};
    const Group& group = groups[int(layout)];
    return RowKernel({loops[int(layout)], group.BitsPerPixel(), 24, 1, group.pixels, RowKernel::Groups::SpanRows});
}

} // namespace Vexmora::Kernels

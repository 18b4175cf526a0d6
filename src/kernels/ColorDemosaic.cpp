/*
 * Checks a demosaicing request and hands it to the row painter of the chosen algorithm. A table
 * indexed by algorithm holds the code for both sample sizes, the rows to paint, the size limits
 * and the order of the checks. The dispatcher picks the entry and the sample type; then the
 * destination is described and the arguments are examined, and only an `Ok` leads on to the
 * painting.
 */
#include <kernels/Algorithms.h>
#include <kernels/ColorDemosaic.h>
#include <kernels/Threads.h>

namespace Vexmora {

namespace {

using namespace Kernels;

enum class Rows { All, Even, Odd };

/// The checks that an algorithm makes before that of the pattern. With several mistakes, the first one found gives the status.
enum class TestsFirst { Nothing, Buffers, BuffersAndSize };

/// How an algorithm's code is carried out, and what it asks of an image.
struct Method
{
    Algorithm<std::uint8_t>* fill8 = nullptr;
    Algorithm<std::uint16_t>* fill16 = nullptr;
    Rows rows = Rows::All;
    int smallestHeight = 2;
    int smallestWidth = 2;
    bool evenSizesOnly = true;
    bool emptyIsDone = false; ///< an image without pixels is no error
    TestsFirst testsFirst = TestsFirst::Nothing;
    KernelStatus badPattern = KernelStatus::BadPattern;

    // The two pointers differ in type, so the choice must be made while compiling: with a plain
    // `if` the `auto` return type would be ambiguous.
    template <class Sample>
    auto Fill() const
    {
        if constexpr (sizeof(Sample) == 1)
            return fill8;
        else
            return fill16;
    }
};

// Indexed by DemosaicAlgorithm.
constexpr Method methods[] = {
    {.fill8 = Replicate2x2, .fill16 = Replicate2x2, .emptyIsDone = true},
    {.fill8 = Replicate2x2, .fill16 = Replicate2x2, .emptyIsDone = true},
    {.fill8 = Window2x2, .fill16 = Window2x2, .emptyIsDone = true},
    {.fill8 = Bilinear, .fill16 = Bilinear},
    {.fill8 = Bilinear, .fill16 = Bilinear, .rows = Rows::Even},
    {.fill8 = Bilinear, .fill16 = Bilinear, .rows = Rows::Odd},
    {.fill8 = BilinearPairwise, .fill16 = BilinearPairwise, .evenSizesOnly = false},
    {.fill8 = EdgeSensing, .fill16 = EdgeSensing, .smallestWidth = 4},
    {.fill8 = GradientCorrectedLinear,
     .fill16 = GradientCorrectedLinear,
     .testsFirst = TestsFirst::Buffers,
     .badPattern = KernelStatus::BadArgument},
    {},
    {.fill8 = GradientCorrectedLinear,
     .fill16 = GradientCorrectedLinear,
     .testsFirst = TestsFirst::Buffers,
     .badPattern = KernelStatus::BadArgument},
    {.fill8 = DirectionalFilter, .fill16 = DirectionalFilter, .smallestHeight = 4, .smallestWidth = 4},
    {.fill8 = DirectionalFilter, .fill16 = DirectionalFilter, .smallestHeight = 4, .smallestWidth = 4},
    {.fill8 = WeightedDirectional,
     .fill16 = WeightedDirectional,
     .smallestHeight = 3,
     .smallestWidth = 3,
     .evenSizesOnly = false,
     .testsFirst = TestsFirst::BuffersAndSize,
     .badPattern = KernelStatus::PatternNotSupported},
    {.fill8 = VNG, .fill16 = VNG, .smallestHeight = 4, .smallestWidth = 4},
    {.fill8 = VNG, .fill16 = VNG, .smallestHeight = 4, .smallestWidth = 4},
};

/// The first thing that is wrong, in the order in which each algorithm has always reported it.
KernelStatus Examine(const Method& method, const void* src, const void* dst, int height, int width, bool knownPattern)
{
    const bool lacksBuffer = !src || !dst;
    // Covers a missing buffer as well, so the last line needs only this one test.
    const bool unusable = lacksBuffer || height < method.smallestHeight || width < method.smallestWidth;
    if (method.testsFirst == TestsFirst::Buffers && lacksBuffer)
        return KernelStatus::BadArgument;
    if (method.testsFirst == TestsFirst::BuffersAndSize && unusable)
        return KernelStatus::BadArgument;
    // Comes before the test for emptiness, so an empty image with an unknown pattern still fails.
    if (!knownPattern)
        return method.badPattern;
    // For these algorithms an empty image succeeds even with null buffers, which are otherwise
    // looked at only in the last line.
    if (method.emptyIsDone && (height < 1 || width < 1))
        return KernelStatus::Ok;
    // Oddness is reported ahead of smallness: for Bilinear a width of 1 gives `OddWidth`, while 0
    // with an even height gives `BadArgument`.
    if (method.evenSizesOnly && width % 2 != 0)
        return KernelStatus::OddWidth;
    if (method.evenSizesOnly && height % 2 != 0)
        return KernelStatus::OddHeight;
    return unusable ? KernelStatus::BadArgument : KernelStatus::Ok;
}

template <class Sample>
void Run(const Method& method, const Conversion<Sample>& conversion)
{
    const int height = conversion.mosaic.height;
    const auto fill = [&](int first, int end) { method.Fill<Sample>()(conversion, first, end); };
    switch (method.rows) {
    case Rows::All:
        ShareRows(height, fill);
        break;
    case Rows::Even: // and the last one
        // Height is even and at least 2 here, so the last row is an odd one and isn't painted
        // twice: of 6 rows these are 0, 2, 4 and 5.
        for (int y = 0; y < height; y += 2)
            fill(y, y + 1);
        fill(height - 1, height);
        break;
    case Rows::Odd:
        // Stops short of the last row, which goes with the even ones: of 6 rows 1 and 3 are
        // painted, of 2 rows none.
        for (int y = 1; y < height - 1; y += 2)
            fill(y, y + 1);
        break;
    }
}

template <class Sample>
KernelStatus Demosaic(const Method& method, const void* src, int height, int width, KernelPixelFormat dstFormat, void* dst,
                      BayerTilePattern pattern, FourthElement fourth)
{
    // Comes before the other checks, so a destination that is refused here gives `BadArgument`
    // whatever `Examine` would have reported.
    const Pixels<Sample> pixels(dstFormat, dst, width, fourth);
    if (!pixels)
        return KernelStatus::BadArgument;

    const int tile = int(pattern);
    const KernelStatus status = Examine(method, src, dst, height, width, tile >= 0 && tile <= 3);
    if (status == KernelStatus::Ok) {
        // Patterns 0 and 3 trade places, as do 1 and 2; the range check above keeps the result
        // within 0 to 3.
        const bool redFirst = dstFormat >= KernelPixelFormat::RGB8; // then the mosaic's red and blue change places
        Run<Sample>(method, {{static_cast<const Sample*>(src), height, width, redFirst ? 3 - tile : tile}, pixels});
    }
    return status;
}

} // namespace

KernelStatus ColorDemosaicDispatch(KernelPixelFormat srcFormat, const void* src, std::int32_t height, std::int32_t width,
                                   KernelPixelFormat dstFormat, void* dst, DemosaicAlgorithm algorithm, BayerTilePattern pattern,
                                   FourthElement fourth)
{
    const auto code = std::size_t(algorithm);
    // The cast turns a negative code into a huge one, so one comparison covers both ends. Table
    // entries have both functions or neither, so testing one is enough to refuse an empty entry.
    if (code >= std::size(methods) || !methods[code].fill8)
        return KernelStatus::BadArgument;
    const Method& method = methods[code];

    switch (srcFormat) {
    case KernelPixelFormat::Bayer8:
        return Demosaic<std::uint8_t>(method, src, height, width, dstFormat, dst, pattern, fourth);
    case KernelPixelFormat::Bayer16:
        return Demosaic<std::uint16_t>(method, src, height, width, dstFormat, dst, pattern, fourth);
    default:
        return KernelStatus::BadArgument;
    }
}

} // namespace Vexmora

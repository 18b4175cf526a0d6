// Row kernels that change how many bits a sample has.

#include <kernels/RowKernels.h>
#include <kernels/Vectors.h>

namespace Vexmora::Kernels {

using std::size_t, std::uint16_t, std::uint8_t;

namespace {

/// A sample at the top of what `Target` holds.
template <class Target, int depth>
Target Align(uint16_t word)
{
    // The inner cast drops whatever stood above the sample, as the shift itself is done in `int`.
    // With 12 bits 0xFABC becomes 0xABC0, and 0xAB for a byte.
    return Target(uint16_t(word << (16 - depth)) >> (16 - 8 * sizeof(Target)));
}

template <class Target, int depth>
void AlignWords(const uint8_t* __restrict source, uint8_t* __restrict target, size_t count)
{
    for (size_t i = 0; i < count; ++i)
        Store(Align<Target, depth>(Load<uint16_t>(source, i)), target, i);
}

/// The two bytes that hold a packed sample are gathered in a word; a multiplication then shifts each word by its own distance.
template <class Target, int depth, Packing packing>
struct Unpack
{
    // In pairs, two samples share three bytes: the outer ones hold the high eight bits of each,
    // the middle one the low bits of both. In a bit stream they follow each other without gaps,
    // lowest bit first.
    static constexpr bool inPairs = packing == Packing::Pairs;
    static constexpr int mediumSize = 16;

    static constexpr int FirstBit(int sample) { return sample * depth; }
    static constexpr int SourceOf(int byte)
    {
        const int sample = byte / 2;
        const bool isHigh = byte % 2 == 1;
        // In pairs, samples 0 and 1 gather bytes 1, 0 and 1, 2, low byte first. In a 10-bit stream
        // sample 3 starts at bit 30 and gathers bytes 3 and 4.
        return inPairs ? sample / 2 * 3 + (isHigh ? sample % 2 * 2 : 1) : FirstBit(sample) / 8 + isHigh;
    }
    // In a 10-bit stream sample 0 needs the factor 64, while sample 3 starts 6 bits into its word
    // and needs 1. Offset and depth add up to at most 16, so the exponent can't become negative.
    static constexpr int Factor(int sample) { return 1 << (16 - depth - (inPairs ? sample % 2 * 4 : FirstBit(sample) % 8)); }
    static constexpr int HighByteOf(int sample) { return 2 * sample + 1; }

    template <int size>
    struct With
    {
        using V = Vectors<size>;
        using Bytes = typename V::Bytes;
        using Words = typename V::Words;
        static constexpr int count = size / 2, sourceBits = inPairs ? 12 : depth, targetBits = 8 * sizeof(Target);

        static Bytes Apply(const Bytes& bytes)
        {
            constexpr auto significant = uint16_t(0xFFFF << (16 - depth));
            const auto words = Words(V::template Gather<SourceOf>(bytes));
            const Words shifted = words * V::template Constant<Words, Factor>() & significant;
            // In pairs the high byte is in place already and only the low one needs the shift.
            // With 12 bits, bytes 0xAB and 0xDC make the word 0xABDC; times 16 it is 0xBDC0, and
            // the two halves give 0xABC0.
            const Words samples = inPairs ? (words & 0xFF00) | (shifted & 0x00FF) : shifted;
            return sizeof(Target) == 1 ? V::template Gather<HighByteOf>(Bytes(samples)) : Bytes(samples);
        }
    };
};

template <class Target, int depth>
RowKernel::Step PackedStep(Packing packing)
{
    RowKernel::Step step = packing == Packing::Pairs ? VectorStep<Unpack<Target, depth, Packing::Pairs>>()
                                                     : VectorStep<Unpack<Target, depth, Packing::BitStream>>();
    // Four is the smallest number of 10-bit samples in a stream that fills whole bytes: 40 bits,
    // or 5 bytes.
    step.groupPixels = 4;
    step.groups = RowKernel::Groups::SpanRows;
    return step;
}

template <class Target>
RowKernel Aligning(Samples samples)
{
    if (samples.packing != Packing::Words)
        return RowKernel(samples.depth == 10 ? PackedStep<Target, 10>(samples.packing) : PackedStep<Target, 12>(samples.packing));
    // A depth other than 10, 12 or 14 is taken as 16, which shifts nothing out.
    const RowKernel::Loop loop = samples.depth == 10   ? ForThisProcessor<AlignWords<Target, 10>>()
                                 : samples.depth == 12 ? ForThisProcessor<AlignWords<Target, 12>>()
                                 : samples.depth == 14 ? ForThisProcessor<AlignWords<Target, 14>>()
                                                       : ForThisProcessor<AlignWords<Target, 16>>();
    return RowKernel({loop, 16, 8 * sizeof(Target), samples.channels});
}

void WidenBytes(const uint8_t* __restrict source, uint8_t* __restrict target, size_t count)
{
    // The product repeats the byte, 0xAB giving 0xABAB, so 255 reaches 65535 and 0 stays 0.
    for (size_t i = 0; i < count; ++i)
        Store(uint16_t(source[i] * 257), target, i);
}

/// `depth` is what the words are taken to have: with 16 they stay as they are.
template <class Target, int depth>
void InterleaveWords(const uint8_t* __restrict left, const uint8_t* __restrict right, uint8_t* __restrict target, size_t count)
{
    // `count` is that of one side; the target receives twice as many samples.
    for (size_t i = 0; i < count; ++i) {
        Store(Align<Target, depth>(Load<uint16_t>(left, i)), target, 2 * i);
        Store(Align<Target, depth>(Load<uint16_t>(right, i)), target, 2 * i + 1);
    }
}

} // namespace

RowKernel ToBytes(Samples samples) { return Aligning<uint8_t>(samples); }
RowKernel ToWords(Samples samples) { return Aligning<uint16_t>(samples); }
RowKernel Widen(int channels) { return RowKernel({ForThisProcessor<WidenBytes>(), 8, 16, channels}); }

void Interleave(const uint8_t* left, const uint8_t* right, uint8_t* target, size_t count, int depth)
{
    // `depth` is that of the target: 0x0ABC becomes 0xAB for 8, stays as it is for 12 and becomes
    // 0xABC0 for any other value.
    const auto loop = depth == 8    ? ForThisProcessor<InterleaveWords<uint8_t, 12>>()
                      : depth == 12 ? ForThisProcessor<InterleaveWords<uint16_t, 16>>()
                                    : ForThisProcessor<InterleaveWords<uint16_t, 12>>();
    loop(left, right, target, count);
}

} // namespace Vexmora::Kernels

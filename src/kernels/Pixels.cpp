/*
 * Packs three planes of colours into the pixels of a destination. The constructor picks one writer
 * for the layout, the fourth element and this processor, and keeps it in m_join, through which
 * Write sends its pieces. That writer is a copy of Join, which narrows the samples if the elements
 * are smaller and passes them on to JoinThree, JoinFour or JoinOpaque. JoinThree and JoinOpaque
 * let Interleaver do whole vectors and finish the remaining pixels one by one.
 */
#include <kernels/Pixels.h>
#include <kernels/Processor.h>
#include <kernels/Samples.h>

#include <cstring>
#include <utility>

namespace Vexmora::Kernels {

namespace {

/// Three planes become pixels of three elements, one vector of each plane at a time.
///
/// One shuffle of each plane puts pixel i of channel c at place (3i + c) modulo the vector's length. No two pixels want the same
/// place, and it is where one of the three vectors of the result needs the element: those are picked without moving anything.
template <class Element, int bytes>
class Interleaver
{
public:
    static constexpr int length = bytes / sizeof(Element);

    static void Join(const Element* first, const Element* second, const Element* third, uint8_t* target)
    {
        const Vector a = Spread<0>(first, Places{}), b = Spread<1>(second, Places{}), c = Spread<2>(third, Places{});
        Store(Pick<0>(a, b, c, Places{}), target);
        Store(Pick<1>(a, b, c, Places{}), target, 1);
        Store(Pick<2>(a, b, c, Places{}), target, 2);
    }

    /// With a fourth element that has all bits set. Taking from two vectors in turn, twice over, takes from four in turn.
    static void JoinOpaque(const Element* first, const Element* second, const Element* third, uint8_t* target)
    {
        const Vector a = Load(first), b = Load(second), c = Load(third), d = ~Vector{};
        // These hold a0 c0 a1 c1 … and b0 d0 b1 d1 …, so zipping them once more gives a0 b0 c0 d0
        // …. Each half yields two vectors of whole pixels.
        const Vector even[] = {Zip<0>(a, c, Places{}), Zip<1>(a, c, Places{})};
        const Vector odd[] = {Zip<0>(b, d, Places{}), Zip<1>(b, d, Places{})};
        for (int half = 0; half < 2; ++half, target += 2 * bytes) {
            Store(Zip<0>(even[half], odd[half], Places{}), target);
            Store(Zip<1>(even[half], odd[half], Places{}), target, 1);
        }
    }

private:
    using Vector [[gnu::vector_size(bytes)]] = Element;
    using Places = std::make_integer_sequence<int, length>;

    template <int channel, int... place>
    static Vector Spread(const Element* plane, std::integer_sequence<int, place...>)
    {
        const Vector samples = Load(plane);
        // Multiplying by 43 inverts the step of 3. With 16 places, place 4 of channel 1 takes
        // sample (4 - 1 + 16) * 43 % 16 = 1, and 3 * 1 + 1 is 4. Adding length keeps the index
        // from becoming negative.
        return __builtin_shufflevector(samples, samples, (place - channel + length) * 43 % length...); // 3 * 43 % length is 1
    }

    template <int part, int... place>
    static Vector Pick(const Vector& a, const Vector& b, const Vector& c, std::integer_sequence<int, place...>)
    {
        // The channel depends on the place in the whole result, not in this vector: with 16
        // places, part 1 begins at element 16, and 16 % 3 = 1 takes it from b. Places of channel 2
        // hold leftovers of a until the second shuffle replaces them.
        constexpr auto channel = [](int at) { return (part * length + at) % 3; };
        const Vector ab = __builtin_shufflevector(a, b, (channel(place) == 1 ? length + place : place)...);
        return __builtin_shufflevector(ab, c, (channel(place) == 2 ? length + place : place)...);
    }

    /// The elements of one half of two vectors, in turn.
    template <int half, int... place>
    static Vector Zip(const Vector& a, const Vector& b, std::integer_sequence<int, place...>)
    {
        return __builtin_shufflevector(a, b, (half * length + place) / 2 + place % 2 * length...);
    }

    static Vector Load(const Element* plane)
    {
        Vector samples;
        std::memcpy(&samples, plane, sizeof samples);
        return samples;
    }
};

template <class Element, int vectorBytes>
void JoinThree(const Element* first, const Element* second, const Element* third, uint8_t* pixels, int count)
{
    using Vectors = Interleaver<Element, vectorBytes>;
    int x = 0;
    // Each Join writes `length` whole pixels, so a shorter rest must not go through it, or it
    // would write beyond `count`. Of 100 pixels with 64 places, 64 are joined here and 36 below.
    for (; x + Vectors::length <= count; x += Vectors::length)
        Vectors::Join(first + x, second + x, third + x, pixels + 3 * sizeof(Element) * x);
    for (; x < count; ++x) {
        Store(first[x], pixels, 3 * x);
        Store(second[x], pixels, 3 * x + 1);
        Store(third[x], pixels, 3 * x + 2);
    }
}

/// Another thread may be writing the fourth elements at this moment: they are neither read nor written.
template <class Element>
void JoinFour(const Element* first, const Element* second, const Element* third, uint8_t* pixels, int count)
{
    using Word = typename Pair<Element>::Word;
    for (int x = 0; x < count; ++x) {
        // On a little-endian machine the low half of the word comes first in memory, so this fills
        // elements 4x and 4x + 1. The next store fills 4x + 2, and 4x + 3 is skipped.
        Store(Word(first[x] | Word(second[x]) << Pair<Element>::bits), pixels, 2 * x);
        Store(third[x], pixels, 4 * x + 2);
    }
}

template <class Element, int vectorBytes>
void JoinOpaque(const Element* first, const Element* second, const Element* third, uint8_t* pixels, int count)
{
    using Vectors = Interleaver<Element, vectorBytes>;
    int x = 0;
    for (; x + Vectors::length <= count; x += Vectors::length)
        Vectors::JoinOpaque(first + x, second + x, third + x, pixels + 4 * sizeof(Element) * x);
    // JoinFour counts from 0 and so gets shifted pointers, while x stays where the vectors
    // stopped, for the loop that adds the fourth elements.
    JoinFour(first + x, second + x, third + x, pixels + 4 * sizeof(Element) * x, count - x);
    for (; x < count; ++x)
        Store(std::numeric_limits<Element>::max(), pixels, 4 * x + 3);
}

template <class Sample, class Element, int channels, FourthElement fourth, int vectorBytes>
void Join(const Sample* first, const Sample* second, const Sample* third, std::byte* pixels, int count)
{
    if constexpr (sizeof(Element) < sizeof(Sample)) { // smaller elements receive the high bytes
        const Sample* planes[] = {first, second, third};
        // Room for one piece: `count` must not exceed pieceWidth, which PaintPieces ensures.
        Element high[3][pieceWidth];
        for (int plane = 0; plane < 3; ++plane)
            for (int x = 0; x < count; ++x)
                high[plane][x] = Element(planes[plane][x] >> 8);
        // Sample and Element are now the same type, so this call takes the other branch and goes
        // no deeper.
        Join<Element, Element, channels, fourth, vectorBytes>(high[0], high[1], high[2], pixels, count);
    } else {
        const auto join = channels == 3                     ? JoinThree<Element, vectorBytes>
                          : fourth == FourthElement::Opaque ? JoinOpaque<Element, vectorBytes>
                                                            : JoinFour<Element>;
        join(first, second, third, reinterpret_cast<uint8_t*>(pixels), count);
    }
}

} // namespace

template <class Sample>
Pixels<Sample>::Pixels(KernelPixelFormat format, void* pixels, int width, FourthElement fourth)
    : m_pixels(static_cast<std::byte*>(pixels))
    , m_width(width)
{
    using enum KernelPixelFormat;
    // Other formats, such as the Bayer ones, match no branch and leave m_join null, which makes
    // the object convert to false.
    if (format == BGR8 || format == RGB8)
        MakeUp<std::uint8_t, 3>(fourth);
    else if (format == BGRa8 || format == RGBa8)
        MakeUp<std::uint8_t, 4>(fourth);
    else if (format == BGR16 || format == RGB16)
        MakeUp<std::uint16_t, 3>(fourth);
    else if (format == BGRa16 || format == RGBa16)
        MakeUp<std::uint16_t, 4>(fourth);
}

template <class Sample>
template <class Element, int channels>
void Pixels<Sample>::MakeUp(FourthElement fourth)
{
    // Elements wider than the samples get no writer either, so 8-bit samples can't fill 16-bit
    // pixels.
    if constexpr (sizeof(Element) <= sizeof(Sample)) {
        using enum FourthElement;
        // Both branches are compiled for three channels too, hence the literal 4. The 64-byte
        // vectors serve only the AVX-512 copy; all others, AVX2 included, use 16 bytes.
        if (channels == 4 && fourth == Opaque)
            m_join = ForThisProcessor<Join<Sample, Element, 4, Opaque, 16>, Join<Sample, Element, 4, Opaque, 64>>();
        else
            m_join = ForThisProcessor<Join<Sample, Element, channels, Untouched, 16>,
                                      Join<Sample, Element, channels, Untouched, 64>>();
        m_pixelSize = channels * sizeof(Element);
        m_narrow = sizeof(Element) < sizeof(Sample);
    }
}

template class Pixels<std::uint8_t>;
template class Pixels<std::uint16_t>;

} // namespace Vexmora::Kernels

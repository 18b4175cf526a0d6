// Both loops spread each colour of the pixels over a vector of floats, form the three sums, pack them into bytes and gather
// those into pixels again. A sum is cut at 255; one that isn't a number becomes negative, and packing makes 0 of all that are.

#include <kernels/ByteTwist.h>

#include <kernels/Processor.h>
#include <kernels/RowKernels.h>

#include <cstring>

namespace Vexmora::Kernels {

#if defined(__x86_64__)
namespace {

/// Where a pixel keeps red (0), green (1) or blue (2).
int PlaceOf(int colour, bool isRedFirst) { return isRedFirst ? colour : 2 - colour; }

/// Where packing leaves a colour of a pixel: every 16 bytes have four reds, four greens and four blues.
int PackedPlaceOf(int colour, int pixel) { return pixel / 4 * 16 + colour * 4 + pixel % 4; }

/// The loops look this many bytes ahead; without that they wait for memory half of their time.
void Prefetch(const uint8_t* from, uint8_t* to, size_t left)
{
    const size_t ahead = std::min<size_t>(left, 2048);
    __builtin_prefetch(from + ahead);
    __builtin_prefetch(to + ahead, 1);
}

/// 8 pixels at a time. Bytes can't change between the halves of a vector, so each half is given 4 whole pixels.
template <int channels>
class Avx2Twist
{
public:
    [[gnu::target("avx2")]] static void Run(const ByteTwist& settings, const uint8_t* from, uint8_t* to, size_t count)
    {
        const Avx2Twist twist(settings);
        size_t left = count * channels;
        while (left >= step) { // the curve follows in blocks that are still in the cache
            const size_t steps = std::min<size_t>(left / step, 64);
            uint8_t* const block = to;
            for (size_t i = 0; i < steps; ++i, left -= step, from += step, to += step) {
                Prefetch(from, to, left);
                twist.Correct(from, to);
            }
            ApplyCurve(settings, block, 8 * steps);
        }
        uint8_t lastFrom[step] = {}, lastTo[step] = {};
        std::memcpy(lastFrom, from, left);
        std::memcpy(lastTo, to, left);
        twist.Correct(lastFrom, lastTo);
        std::memcpy(to, lastTo, left);
        ApplyCurve(settings, to, left / channels);
    }

private:
    static constexpr size_t step = 8 * size_t(channels);
    static constexpr int upperHalf = step - 16; ///< where the load of the upper half starts, so that it ends with the pixels

    static void ApplyCurve(const ByteTwist& twist, uint8_t* pixels, size_t count)
    {
        if (twist.curve)
            LookUp(*twist.curve, pixels, count, channels);
    }

    [[gnu::target("avx2")]] explicit Avx2Twist(const ByteTwist& twist)
    {
        constexpr uint8_t nothing = 0x80;
        uint8_t spread[3][32], gather[32];
        std::memset(spread, nothing, sizeof spread);
        std::memset(gather, nothing, sizeof gather);
        for (int colour = 0; colour < 3; ++colour) {
            for (int pixel = 0; pixel < 8; ++pixel) {
                const int half = pixel / 4;
                spread[colour][4 * pixel] =
                    uint8_t(pixel * channels + PlaceOf(colour, twist.isSourceRedFirst) - half * upperHalf);
                gather[half * 16 + pixel % 4 * channels + PlaceOf(colour, twist.isTargetRedFirst)] =
                    uint8_t(PackedPlaceOf(colour, pixel) % 16);
            }
            std::memcpy(&m_spread[colour], spread[colour], sizeof spread[colour]);
            for (int column = 0; column < 3; ++column)
                m_factors[colour][column] = _mm256_set1_ps(twist.matrix[colour][column]);
        }
        std::memcpy(&m_gather, gather, sizeof gather);
    }

    [[gnu::target("avx2"), gnu::always_inline]] void Correct(const uint8_t* from, uint8_t* to) const
    {
        const __m256i pixels =
            _mm256_loadu2_m128i(reinterpret_cast<const __m128i_u*>(from + upperHalf), reinterpret_cast<const __m128i_u*>(from));
        const __m256 red = Colour(pixels, 0), green = Colour(pixels, 1), blue = Colour(pixels, 2);
        const __m256i newRed = Sum(0, red, green, blue), newGreen = Sum(1, red, green, blue), newBlue = Sum(2, red, green, blue);
        const __m256i packed = _mm256_packus_epi16(_mm256_packus_epi32(newRed, newGreen), _mm256_packus_epi32(newBlue, newBlue));
        Write(_mm256_shuffle_epi8(packed, m_gather), to);
    }

    [[gnu::target("avx2"), gnu::always_inline]] __m256 Colour(__m256i pixels, int colour) const
    {
        return _mm256_cvtepi32_ps(_mm256_shuffle_epi8(pixels, m_spread[colour]));
    }

    [[gnu::target("avx2"), gnu::always_inline]] __m256i Sum(int colour, __m256 red, __m256 green, __m256 blue) const
    {
        const __m256 sum = m_factors[colour][0] * red + m_factors[colour][1] * green + m_factors[colour][2] * blue;
        return _mm256_cvtps_epi32(_mm256_min_ps(_mm256_set1_ps(255), sum));
    }

    [[gnu::target("avx2"), gnu::always_inline]] static void Write(__m256i halves, uint8_t* to)
    {
        if constexpr (channels == 3) {
            const __m256i joined = _mm256_permutevar8x32_epi32(halves, _mm256_setr_epi32(0, 1, 2, 4, 5, 6, 0, 0));
            _mm_storeu_si128(reinterpret_cast<__m128i_u*>(to), _mm256_castsi256_si128(joined));
            _mm_storeu_si64(to + 16, _mm256_extracti128_si256(joined, 1));
        } else {
            auto* const pixels = reinterpret_cast<__m256i_u*>(to);
            _mm256_storeu_si256(pixels, halves | (_mm256_loadu_si256(pixels) & _mm256_set1_epi32(~0xFFFFFF)));
        }
    }

    __m256 m_factors[3][3];
    __m256i m_spread[3]; ///< takes one colour of the pixels to the low bytes of 8 integers
    __m256i m_gather;    ///< takes the packed results to their places in each half's pixels
};

void RunAvx2Twist(const ByteTwist& twist, const uint8_t* from, uint8_t* to, size_t count)
{
    (twist.channels == 3 ? Avx2Twist<3>::Run : Avx2Twist<4>::Run)(twist, from, to, count);
}

/// 16 pixels at a time.
class Avx512Twist
{
public:
    [[gnu::target("avx512bw,avx512vbmi")]] static void Run(const ByteTwist& settings, const uint8_t* from, uint8_t* to,
                                                           size_t count)
    {
        const Avx512Twist twist(settings);
        const size_t step = 16 * size_t(settings.channels);
        size_t left = count * settings.channels;
        for (; left > step; left -= step, from += step, to += step) {
            Prefetch(from, to, left);
            twist.Correct(from, to, FirstBytes(step));
        }
        if (left > 0)
            twist.Correct(from, to, FirstBytes(left));
    }

private:
    static __mmask64 FirstBytes(size_t count) { return ~__mmask64(0) >> (64 - count); }

    [[gnu::target("avx512bw,avx512vbmi")]] explicit Avx512Twist(const ByteTwist& twist)
        : m_curve(twist.curve ? *twist.curve : ByteTable())
        , m_hasCurve(twist.curve)
    {
        uint8_t spread[3][64] = {}, gather[64] = {};
        for (int colour = 0; colour < 3; ++colour) {
            for (int pixel = 0; pixel < 16; ++pixel) {
                const int target = pixel * twist.channels + PlaceOf(colour, twist.isTargetRedFirst);
                spread[colour][4 * pixel] = uint8_t(pixel * twist.channels + PlaceOf(colour, twist.isSourceRedFirst));
                gather[target] = uint8_t(PackedPlaceOf(colour, pixel));
                m_colourBytes |= __mmask64(1) << target;
            }
            m_spread[colour] = _mm512_loadu_si512(spread[colour]);
            for (int column = 0; column < 3; ++column)
                m_factors[colour][column] = _mm512_set1_ps(twist.matrix[colour][column]);
        }
        m_gather = _mm512_loadu_si512(gather);
    }

    /// Touches only the bytes that `present` marks, and writes no fourth channel.
    [[gnu::target("avx512bw,avx512vbmi"), gnu::always_inline]] void Correct(const uint8_t* from, uint8_t* to,
                                                                            __mmask64 present) const
    {
        const __m512i pixels = _mm512_maskz_loadu_epi8(present, from);
        const __m512 red = Colour(pixels, 0), green = Colour(pixels, 1), blue = Colour(pixels, 2);
        const __m512i newRed = Sum(0, red, green, blue), newGreen = Sum(1, red, green, blue), newBlue = Sum(2, red, green, blue);
        const __m512i packed = _mm512_packus_epi16(_mm512_packus_epi32(newRed, newGreen), _mm512_packus_epi32(newBlue, newBlue));
        const __m512i corrected = _mm512_maskz_permutexvar_epi8(m_colourBytes, m_gather, packed);
        _mm512_mask_storeu_epi8(to, present & m_colourBytes, m_hasCurve ? m_curve.LookUp(corrected) : corrected);
    }

    [[gnu::target("avx512bw,avx512vbmi"), gnu::always_inline]] __m512 Colour(__m512i pixels, int colour) const
    {
        constexpr __mmask64 lowBytes = 0x1111111111111111;
        return __builtin_convertvector(__v16si(_mm512_maskz_permutexvar_epi8(lowBytes, m_spread[colour], pixels)), __m512);
    }

    [[gnu::target("avx512bw,avx512vbmi"), gnu::always_inline]] __m512i Sum(int colour, __m512 red, __m512 green,
                                                                           __m512 blue) const
    {
        constexpr __mmask16 all = 0xFFFF; // the forms without a mask make g++ 12 warn of its own header
        const __m512 sum = m_factors[colour][0] * red + m_factors[colour][1] * green + m_factors[colour][2] * blue;
        return _mm512_maskz_cvtps_epi32(all, _mm512_maskz_min_ps(all, _mm512_set1_ps(255), sum));
    }

    __m512 m_factors[3][3];
    __m512i m_spread[3]; ///< takes one colour of the pixels to the low bytes of 16 integers
    __m512i m_gather;    ///< takes the packed results to their places in the pixels
    Avx512ByteTable m_curve;
    __mmask64 m_colourBytes = 0;
    bool m_hasCurve;
};

} // namespace
#endif

ByteTwistLoop FindByteTwistLoop()
{
    switch (ThisProcessor()) {
#if defined(__x86_64__)
    case Processor::Avx512:
        return Avx512Twist::Run;
    case Processor::Avx2:
        return RunAvx2Twist;
#endif
    default:
        return nullptr;
    }
}

} // namespace Vexmora::Kernels

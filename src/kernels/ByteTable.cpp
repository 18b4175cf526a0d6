#include <kernels/ByteTable.h>

#include <kernels/Processor.h>

#if defined(__x86_64__)
#include <immintrin.h>
#endif

namespace Vexmora::Kernels {

namespace {

#if defined(__x86_64__)
/// The table fits four registers, and one shuffle picks from two of them. Returns how many bytes were done.
[[gnu::target("avx512bw,avx512vbmi")]] size_t LookUpVectors(const ByteTable& table, const uint8_t* from, uint8_t* to,
                                                            size_t count)
{
    const __m512i first = _mm512_loadu_si512(&table[0]), second = _mm512_loadu_si512(&table[64]);
    const __m512i third = _mm512_loadu_si512(&table[128]), fourth = _mm512_loadu_si512(&table[192]);
    size_t i = 0;
    for (; i + 64 <= count; i += 64) {
        const __m512i bytes = _mm512_loadu_si512(from + i);
        const __m512i below128 = _mm512_permutex2var_epi8(first, bytes, second);
        const __m512i from128 = _mm512_permutex2var_epi8(third, bytes, fourth);
        _mm512_storeu_si512(to + i, _mm512_mask_blend_epi8(_mm512_movepi8_mask(bytes), below128, from128));
    }
    return i;
}
#endif

} // namespace

void LookUp(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count)
{
    size_t i = 0;
#if defined(__x86_64__)
    if (ThisProcessor() == Processor::Avx512)
        i = LookUpVectors(table, from, to, count);
#endif
#pragma GCC unroll 8
    for (; i < count; ++i)
        to[i] = table[from[i]];
}

} // namespace Vexmora::Kernels

#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#if defined(__x86_64__)
#include <immintrin.h>
#endif

namespace Vexmora::Kernels {

/// A new byte for every value of a byte.
using ByteTable = std::array<uint8_t, 256>;

/// Writes the table's entry for each of `count` bytes. `to` may be `from`.
void LookUp(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count);

#if defined(__x86_64__)
/// A table in four registers, for loops that run on Processor::Avx512 alone.
class Avx512ByteTable
{
public:
    [[gnu::target("avx512bw,avx512vbmi")]] explicit Avx512ByteTable(const ByteTable& table)
    {
        for (size_t i = 0; i < 4; ++i)
            m_quarters[i] = _mm512_loadu_si512(&table[64 * i]);
    }

    [[gnu::target("avx512bw,avx512vbmi")]] __m512i LookUp(__m512i bytes) const
    {
        const __m512i below128 = _mm512_permutex2var_epi8(m_quarters[0], bytes, m_quarters[1]);
        const __m512i from128 = _mm512_permutex2var_epi8(m_quarters[2], bytes, m_quarters[3]);
        return _mm512_mask_blend_epi8(_mm512_movepi8_mask(bytes), below128, from128);
    }

private:
    __m512i m_quarters[4];
};
#endif

} // namespace Vexmora::Kernels

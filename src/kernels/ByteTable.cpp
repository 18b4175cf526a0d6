#include <kernels/ByteTable.h>

#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

#if defined(__x86_64__)
/// A table in 16 rows. A shuffle looks up among 16 entries, and gives 0 for a negative index. A byte
/// is counted down by 16 for each row of its half of the table, so it meets all rows up to its own: each row is kept as its
/// difference from the one before.
class Avx2ByteTable
{
public:
    [[gnu::target("avx2")]] explicit Avx2ByteTable(const ByteTable& table)
    {
        const auto* rows = reinterpret_cast<const __m128i_u*>(table.data());
        for (int row = 0; row < 16; ++row) {
            const __m128i before = row % 8 == 0 ? __m128i() : _mm_loadu_si128(rows + row - 1);
            m_differences[row] = _mm256_broadcastsi128_si256(_mm_loadu_si128(rows + row) ^ before);
        }
    }

    [[gnu::target("avx2")]] __m256i LookUp(__m256i bytes) const
    {
        const __m256i rowSize = _mm256_set1_epi8(16);
        __m256i below128 = bytes, from128 = bytes ^ _mm256_set1_epi8(-128), entries = {};
#pragma GCC unroll 8
        for (int row = 0; row < 8; ++row) {
            entries ^= _mm256_shuffle_epi8(m_differences[row], below128) ^ _mm256_shuffle_epi8(m_differences[8 + row], from128);
            below128 = _mm256_subs_epi8(below128, rowSize);
            from128 = _mm256_subs_epi8(from128, rowSize);
        }
        return entries;
    }

private:
    __m256i m_differences[16];
};

// Both return how many bytes were done.

[[gnu::target("avx2")]] size_t LookUpAvx2(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count)
{
    const Avx2ByteTable vectors(table);
    size_t i = 0;
    for (; i + 32 <= count; i += 32)
        _mm256_storeu_si256(reinterpret_cast<__m256i_u*>(to + i),
                            vectors.LookUp(_mm256_loadu_si256(reinterpret_cast<const __m256i_u*>(from + i))));
    return i;
}

[[gnu::target("avx512bw,avx512vbmi")]] size_t LookUpAvx512(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count)
{
    const Avx512ByteTable vectors(table);
    size_t i = 0;
    for (; i + 64 <= count; i += 64)
        _mm512_storeu_si512(to + i, vectors.LookUp(_mm512_loadu_si512(from + i)));
    return i;
}
#endif

} // namespace

void LookUp(const ByteTable& table, const uint8_t* from, uint8_t* to, size_t count)
{
    size_t i = 0;
#if defined(__x86_64__)
    if (ThisProcessor() == Processor::Avx512)
        i = LookUpAvx512(table, from, to, count);
    else if (ThisProcessor() == Processor::Avx2)
        i = LookUpAvx2(table, from, to, count);
#endif
#pragma GCC unroll 8
    for (; i < count; ++i)
        to[i] = table[from[i]];
}

} // namespace Vexmora::Kernels

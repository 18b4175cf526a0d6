#include <kernels/ByteTable.h>

#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

#if defined(__x86_64__)
/// Returns how many bytes were done.
[[gnu::target("avx512bw,avx512vbmi")]] size_t LookUpVectors(const ByteTable& table, const uint8_t* from, uint8_t* to,
                                                            size_t count)
{
    const VectorByteTable vectors(table);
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
        i = LookUpVectors(table, from, to, count);
#endif
#pragma GCC unroll 8
    for (; i < count; ++i)
        to[i] = table[from[i]];
}

} // namespace Vexmora::Kernels

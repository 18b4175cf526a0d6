#pragma once

#include <kernels/Samples.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>

namespace Vexmora {

/// A run of samples. Unlike a std::span it may start at any address, as a client's memory does.
template <class Sample>
class SampleSpan
{
public:
    SampleSpan(uint8_t* bytes, size_t size)
        : m_bytes(bytes)
        , m_size(size)
    {}

    uint8_t* Bytes() const { return m_bytes; }
    size_t Size() const { return m_size; }
    SampleSpan Part(size_t first, size_t size) const { return {m_bytes + first * sizeof(Sample), size}; }

    Sample operator[](size_t i) const { return Kernels::Load<Sample>(m_bytes, i); }
    void Set(size_t i, Sample sample) const { Kernels::Store(sample, m_bytes, i); }

private:
    uint8_t* m_bytes;
    size_t m_size;
};

/// Calls `work(first, count)` for parts of `size` samples, on several threads at once when there are many.
template <class Work>
void ShareSamples(size_t size, const Work& work)
{
    constexpr size_t rowLength = 4096;
    const size_t rows = size / rowLength + (size % rowLength > 0);
    Kernels::ShareRows(int(rows), [&](int firstRow, int endRow) {
        const size_t first = size_t(firstRow) * rowLength;
        work(first, std::min(size_t(endRow) * rowLength, size) - first);
    });
}

} // namespace Vexmora

#pragma once

#include <kernels/Samples.h>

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

} // namespace Vexmora

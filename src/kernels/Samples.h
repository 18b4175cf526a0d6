#pragma once
// Samples at any address: a client's memory need not be aligned.

#include <cstddef>
#include <cstdint>
#include <cstring>

namespace Vexmora::Kernels {

template <class Sample>
Sample Load(const std::uint8_t* samples, std::size_t index = 0)
{
    Sample sample;
    std::memcpy(&sample, samples + index * sizeof sample, sizeof sample);
    return sample;
}

template <class Sample>
void Store(const Sample& sample, std::uint8_t* samples, std::size_t index = 0)
{
    std::memcpy(samples + index * sizeof sample, &sample, sizeof sample);
}

} // namespace Vexmora::Kernels

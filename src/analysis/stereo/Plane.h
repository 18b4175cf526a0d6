#pragma once

#include <kernels/Samples.h>

#include <cmath>
#include <type_traits>

/// The pixel loops of the stereo utilities. They know no images and raise no failures: ImageUtilityStereoImpl checks the
/// arguments. Every sum is formed in one fixed order, so the results are the same on every processor and for any number of
/// threads.
namespace Vexmora::Stereo {

/// A view of rows of samples; of a `const` type where they are only read. The memory may be a client's and needs no alignment.
template <class Sample>
struct Plane
{
    using Value = std::remove_const_t<Sample>;

    std::conditional_t<std::is_const_v<Sample>, const uint8_t, uint8_t>* bytes;
    int width;
    int height;
    size_t stride; ///< bytes from row to row

    size_t Count() const { return size_t(width) * size_t(height); }
    auto* Address(int x, int y) const { return bytes + size_t(y) * stride + size_t(x) * sizeof(Value); }

    Value At(int x, int y) const { return Kernels::Load<Value>(Address(x, y)); }
    void Set(int x, int y, Value value) const { Kernels::Store(value, Address(x, y)); }

    void Fill(int firstX, int endX, int y, Value value) const
    {
        for (int x = firstX; x < endX; ++x)
            Set(x, y, value);
    }

    operator Plane<const Value>() const requires(!std::is_const_v<Sample>) { return {bytes, width, height, stride}; }
};

/// The low bits of a number's whole part: how a parameter that is a float names a raw value. 0 for what isn't finite.
template <class Unsigned>
Unsigned LowBits(float number)
{
    return std::abs(number) < 0x1p63F ? Unsigned(int64_t(number)) : 0;
}

} // namespace Vexmora::Stereo

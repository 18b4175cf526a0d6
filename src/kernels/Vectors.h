#pragma once
// What row kernels are written with: vectors for the loops that move bytes about, which compilers
// don't vectorise well by themselves.

#include <kernels/Processor.h>
#include <kernels/RowKernel.h>
#include <kernels/Samples.h>

#include <bit>
#include <cstring>
#include <utility>

namespace Vexmora::Kernels {

/// Vectors of `size` bytes. The functions that say what goes where are run by the compiler.
template <int size>
struct Vectors
{
    using Bytes [[gnu::vector_size(size)]] = std::uint8_t;
    using Words [[gnu::vector_size(size)]] = std::uint16_t;
    using Integers [[gnu::vector_size(size)]] = std::int32_t;
    using Naturals [[gnu::vector_size(size)]] = std::uint32_t;

    /// Byte i of the result is byte `From(i)` of the argument; one of its first ones where that lies beyond the end.
    template <int (*From)(int)>
    static Bytes Gather(const Bytes& bytes)
    {
        return Gather<From>(bytes, std::make_integer_sequence<int, size>());
    }

    /// Element i is `Value(i)`.
    template <class Vector, int (*Value)(int)>
    static Vector Constant()
    {
        return Constant<Vector, Value>(std::make_integer_sequence<int, size / sizeof(Vector{}[0])>());
    }

private:
    template <int (*From)(int), int... i>
    static Bytes Gather(const Bytes& bytes, std::integer_sequence<int, i...>)
    {
        return __builtin_shufflevector(bytes, bytes, From(i) % size...);
    }

    template <class Vector, int (*Value)(int), int... i>
    static Vector Constant(std::integer_sequence<int, i...>)
    {
        return Vector{std::integral_constant<int, Value(i)>::value...};
    }
};

/// The loop around an operation on vectors. `Operation::Apply` converts the first `Operation::count` elements of a vector, which
/// have `sourceBits` each, to elements of `targetBits` in one vector or several. The last ones are converted in a copy, so that
/// no vector reaches beyond either buffer.
template <class Operation>
void InVectors(const std::uint8_t* source, std::uint8_t* target, std::size_t count)
{
    using Bytes = typename Operation::Bytes;
    constexpr std::size_t step = Operation::count, sourceBits = Operation::sourceBits, targetBits = Operation::targetBits;
    constexpr std::size_t stored = std::min(std::bit_ceil(step * targetBits / 8), sizeof Operation::Apply(Bytes{}));
    constexpr std::size_t reach =
        std::max((8 * sizeof(Bytes) + sourceBits - 1) / sourceBits, (8 * stored + targetBits - 1) / targetBits);
    const auto convert = [](const std::uint8_t* from, std::uint8_t* to) {
        Bytes bytes;
        std::memcpy(&bytes, from, sizeof bytes);
        const auto result = Operation::Apply(bytes);
        if constexpr (stored <= sizeof bytes)
            std::memcpy(to, &result, stored);
        else
            for (std::size_t i = 0; i < result.size(); ++i)
                Store(result[i], to, i);
    };

    for (; count >= reach; count -= step, source += step * sourceBits / 8, target += step * targetBits / 8)
        convert(source, target);

    std::uint8_t lastSource[reach * sourceBits / 8 + sizeof(Bytes)] = {};
    std::uint8_t lastTarget[reach * targetBits / 8 + stored];
    std::memcpy(lastSource, source, (count * sourceBits + 7) / 8);
    for (std::size_t done = 0; done < count; done += step)
        convert(lastSource + done * sourceBits / 8, lastTarget + done * targetBits / 8);
    std::memcpy(target, lastTarget, count * targetBits / 8);
}

/// The step that runs `Operation::With<size>` with this processor's vectors. Those of 32 bytes are slow to move a byte from one
/// half to the other, so they are used only where `Operation::mediumSize` asks for them.
template <class Operation>
RowKernel::Step VectorStep()
{
    using Narrow = typename Operation::template With<16>;
    using Medium = typename Operation::template With<Operation::mediumSize>;
    using Wide = typename Operation::template With<64>;
    return {ForThisProcessor<InVectors<Narrow>, InVectors<Wide>, InVectors<Medium>>(), Narrow::sourceBits, Narrow::targetBits};
}

} // namespace Vexmora::Kernels

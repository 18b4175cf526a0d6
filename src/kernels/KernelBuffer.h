#pragma once
// Storage that kernels share or borrow: intermediate planes of their own, and views of their callers' memory.

#include <atomic>
#include <cstdint>
#include <memory>
#include <new>

namespace Vexmora {

/// Elements in memory of its own or of somebody else. Lives until its last holder lets go.
struct KernelBuffer
{
    std::atomic<std::int32_t> refs = 0; ///< holders; a new buffer has none yet
    std::uint32_t count = 0;            ///< elements
    void* data = nullptr;
    void* owned = nullptr; ///< `data` if this buffer allocated it
};

/// A new buffer around `memory`, or with storage of its own, not initialised, if that is null. Throws `std::bad_alloc`.
template <std::size_t elementSize>
KernelBuffer* CreateBuffer(std::uint32_t count, void* memory)
{
    auto buffer = std::make_unique<KernelBuffer>();
    buffer->count = count;
    buffer->owned = memory ? nullptr : ::operator new(elementSize* count);
    buffer->data = memory ? memory : buffer->owned;
    return buffer.release();
}

inline constexpr auto CreateBuffer8 = CreateBuffer<1>;
inline constexpr auto CreateBuffer16 = CreateBuffer<2>;
inline constexpr auto CreateBufferBGR = CreateBuffer<3>;
inline constexpr auto CreateBufferBGR16 = CreateBuffer<6>;
inline constexpr auto CreateBufferBGRU = CreateBuffer<4>;
inline constexpr auto CreateBufferBGRU16 = CreateBuffer<8>;

inline void AddBufferRef(KernelBuffer& buffer) { ++buffer.refs; }

/// True if this was the last reference.
inline bool DropBufferRef(KernelBuffer& buffer) { return --buffer.refs == 0; }

/// Lets go of a buffer, if there is one. The last holder frees it, but never somebody else's memory.
inline void ReleaseBuffer(KernelBuffer*& buffer)
{
    if (buffer && DropBufferRef(*buffer)) {
        ::operator delete(buffer->owned);
        delete buffer;
    }
    buffer = nullptr;
}

/// A plane in a buffer that it holds.
template <class Element>
struct KernelImage
{
    std::int32_t rows = 0;
    std::int32_t cols = 0;
    std::int32_t stride = 0; ///< elements from one row to the next
    Element* data = nullptr;
    KernelBuffer* buffer = nullptr;
};

template <class Element>
KernelImage<Element> CreateImage(std::int32_t rows, std::int32_t cols)
{
    KernelBuffer* buffer = CreateBuffer<sizeof(Element)>(std::uint32_t(rows) * std::uint32_t(cols), nullptr);
    AddBufferRef(*buffer);
    return {rows, cols, cols, static_cast<Element*>(buffer->data), buffer};
}

inline constexpr auto CreateImage16 = CreateImage<std::int16_t>;
inline constexpr auto CreateImage32 = CreateImage<std::int32_t>;

template <class Element>
void ResetImage(KernelImage<Element>& image)
{
    image.data = nullptr;
    image.stride = 0;
    ReleaseBuffer(image.buffer);
}

} // namespace Vexmora

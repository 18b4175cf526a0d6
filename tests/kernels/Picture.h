/*
 * Gives the kernel tests an image to write into and read back in one form, whatever its element
 * depth and channel order. A picture fills its guarded buffer with a known byte and hands out the
 * raw memory; the accessors then turn elements into blue, green and red or tell which were left
 * alone. Filling and addressing both follow the layout given at construction.
 */
#pragma once

#include <tests/kernels/GuardedBuffer.h>

#include <kernels/KernelCodes.h>

#include <algorithm>
#include <ostream>

struct Layout
{
    Vexmora::KernelPixelFormat format;
    int depth; ///< bits an element
    int channels;
    bool redFirst;
};

inline constexpr Layout layouts[] = {
    {Vexmora::KernelPixelFormat::BGR8, 8, 3, false},   {Vexmora::KernelPixelFormat::BGRa8, 8, 4, false},
    {Vexmora::KernelPixelFormat::BGR16, 16, 3, false}, {Vexmora::KernelPixelFormat::BGRa16, 16, 4, false},
    {Vexmora::KernelPixelFormat::RGB8, 8, 3, true},    {Vexmora::KernelPixelFormat::RGBa8, 8, 4, true},
    {Vexmora::KernelPixelFormat::RGB16, 16, 3, true},  {Vexmora::KernelPixelFormat::RGBa16, 16, 4, true},
};

struct Pixel
{
    int blue = 0;
    int green = 0;
    int red = 0;
    bool operator==(const Pixel&) const = default;
};

inline std::ostream& operator<<(std::ostream& stream, const Pixel& pixel)
{
    return stream << pixel.blue << ", " << pixel.green << ", " << pixel.red;
}

/// Coloured pixels in a buffer that ends, or begins, at forbidden memory. New ones hold nothing but `untouched` bytes.
class Picture
{
public:
    static constexpr int untouched = 0x5A;

    // By default the last byte touches the forbidden page, so a write past the end crashes. A 2 x
    // 3 picture of BGR16 takes 2 * 3 * 3 * 16 / 8 = 36 bytes.
    Picture(const Layout& layout, int height, int width, GuardedBuffer::At side = GuardedBuffer::At::End)
        : m_layout(layout)
        , m_size(std::size_t(height) * width * layout.channels * layout.depth / 8)
        , m_buffer(m_size, side)
    {
        std::fill_n(m_buffer.As<std::uint8_t>(), m_size, untouched);
    }

    void* Data() const { return m_buffer.As<void>(); }

    Pixel At(int i) const
    {
        const int first = Element(i, 0), third = Element(i, 2);
        return m_layout.redFirst ? Pixel{third, Element(i, 1), first} : Pixel{first, Element(i, 1), third};
    }

    // Leaves a fourth element as it was, so KeepsFourth answers the same before and after.
    void Set(int i, const Pixel& pixel)
    {
        const int elements[] = {m_layout.redFirst ? pixel.red : pixel.blue, pixel.green,
                                m_layout.redFirst ? pixel.blue : pixel.red};
        for (int channel = 0; channel < 3; ++channel)
            if (m_layout.depth == 8)
                m_buffer.As<std::uint8_t>()[i * m_layout.channels + channel] = std::uint8_t(elements[channel]);
            else
                m_buffer.As<std::uint16_t>()[i * m_layout.channels + channel] = std::uint16_t(elements[channel]);
    }

    /// True if the i-th pixel has no fourth element, or one that nobody wrote.
    bool KeepsFourth(int i) const { return m_layout.channels == 3 || Element(i, 3) == Untouched(); }

    bool IsUntouched(int i) const { return At(i) == Pixel{Untouched(), Untouched(), Untouched()}; }

    int Element(int i, int channel) const
    {
        const std::size_t element = std::size_t(i) * m_layout.channels + channel;
        return m_layout.depth == 8 ? m_buffer.As<std::uint8_t>()[element] : m_buffer.As<std::uint16_t>()[element];
    }

private:
    // The fill works on bytes, so a 16-bit element holds the byte twice: 0x5A * 0x101 = 0x5A5A.
    int Untouched() const { return m_layout.depth == 8 ? untouched : untouched * 0x101; }

    Layout m_layout;
    // Must stay before m_buffer: members are initialised in this order, and the buffer takes its
    // size from here.
    std::size_t m_size;
    GuardedBuffer m_buffer;
};

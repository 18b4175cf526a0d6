#pragma once
// The colour pixels that a demosaic writes.

#include <kernels/KernelCodes.h>
#include <kernels/Mosaic.h>

namespace Vexmora::Kernels {

/// A destination in packed rows, at any address. The only class that knows the order and width of a pixel's elements.
template <class Sample>
class Pixels
{
public:
    /// Layouts with red first are filled like their blue-first twins: for them the mosaic must say blue where it means red.
    Pixels(KernelPixelFormat format, void* pixels, int width, FourthElement fourth = FourthElement::Untouched);

    /// False for a format that isn't one of coloured pixels, or whose elements are wider than the samples.
    explicit operator bool() const { return m_join != nullptr; }

    /// Writes `count` pixels from column x of row y on, beginning with the colours at `first`.
    void Write(int y, int x, int count, const Colours<Sample>& colours, bool redRow, int first = 0) const
    {
        const Sample* own = colours.own + first;
        const Sample* other = colours.other + first;
        m_join(redRow ? other : own, colours.green + first, redRow ? own : other,
               m_pixels + (std::size_t(y) * m_width + x) * m_pixelSize, count);
    }

    /// Prefetches the memory of pixels that will soon be written, so that it arrives while their colours are computed.
    void Prefetch(int y, int x, int count) const
    {
        const std::byte* first = m_pixels + (std::size_t(y) * m_width + x) * m_pixelSize;
        for (int i = 0; i < count * m_pixelSize; i += 64)
            __builtin_prefetch(first + i, 1);
    }

    /// How many pixels to prefetch and write at a time. Prefetching 2 KiB or more at once stalls the processor.
    int PieceWidth() const { return m_pixelSize < 4 ? pieceWidth : pieceWidth / 2; }

    std::byte* Row(int y) const { return m_pixels + size_t(y) * m_width * m_pixelSize; }

    /// True if only the high bytes of the colours are written.
    bool AreNarrow() const { return m_narrow; }

private:
    using Writer = void (*)(const Sample* blue, const Sample* green, const Sample* red, std::byte* pixels, int count);

    template <class Element, int channels>
    void MakeUp(FourthElement fourth);

    Writer m_join = nullptr;
    std::byte* m_pixels;
    int m_pixelSize = 0;
    bool m_narrow = false;
    int m_width;
};

/// One demosaic: from the mosaic to its pixels.
template <class Sample>
struct Conversion
{
    Mosaic<Sample> mosaic;
    Pixels<Sample> pixels;
};

/// Fills columns `first` to `end` of one row with the colours that `find` gives for each piece: its first column and their count.
template <class Sample, class Find>
void PaintPieces(const Conversion<Sample>& conversion, int y, int first, int end, const Find& find)
{
    for (int x = first, count = 0; x < end; x += count) {
        count = std::min(conversion.pixels.PieceWidth(), end - x);
        conversion.pixels.Prefetch(y, x, count);
        Colours<Sample> colours;
        find(x, count, colours);
        conversion.pixels.Write(y, x, count, colours, conversion.mosaic.IsRedRow(y));
    }
}

/// Finds the colours of a piece in its neighbourhood.
template <class Sample, int margin>
using Interpolator = void (*)(const Window<Sample, margin>&, Colours<Sample>&);

template <class Sample, int margin, Interpolator<Sample, margin> Interpolate>
void Paint(const Conversion<Sample>& conversion, int y, int first, int end)
{
    PaintPieces(conversion, y, first, end, [&](int x, int count, Colours<Sample>& colours) {
        Interpolate(Window<Sample, margin>(conversion.mosaic, y, x, count), colours);
    });
}

template <class Sample, int margin, Interpolator<Sample, margin> Interpolate>
void PaintRows(const Conversion<Sample>& conversion, int first, int end)
{
    for (int y = first; y < end; ++y)
        Paint<Sample, margin, Interpolate>(conversion, y, 0, conversion.mosaic.width);
}

} // namespace Vexmora::Kernels

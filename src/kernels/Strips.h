#pragma once
// For algorithms of several steps: they go through the image in strips of columns, so narrow that the latest rows of every
// intermediate plane stay in the cache.

#include <kernels/KernelBuffer.h>
#include <kernels/Mosaic.h>

namespace Vexmora::Kernels {

struct Strip
{
    int x;       ///< first column, an even one
    int columns; ///< with those that are only worked on because their neighbours need them
    int first;   ///< columns that get their colours, counted from x
    int end;
};

/// Calls `visit` for strips that together cover the image. Each has `reach` columns, an even number, more on both sides.
template <class Visit>
void ForEachStrip(int width, int reach, const Visit& visit)
{
    const int step = pieceWidth - 2 * reach;
    for (int begin = 0; begin < width; begin += step) {
        const int x = std::max(begin - reach, 0);
        const int end = std::min(begin + step, width);
        visit(Strip{x, std::min(end + reach, width) - x, begin - x, end - x});
    }
}

/// The latest eight rows of an intermediate plane in one strip.
template <class Number>
class LatestRows
{
public:
    static constexpr int count = 8;
    static constexpr int border = 2; ///< columns more on each side

    LatestRows()
        : m_image(CreateImage<Number>(count, pieceWidth + 2 * border))
    {
        std::fill_n(m_image.data, count * m_image.stride, Number{});
    }
    ~LatestRows() { ResetImage(m_image); }
    LatestRows(const LatestRows&) = delete;
    LatestRows& operator=(const LatestRows&) = delete;

    Number* operator[](int y) const { return m_image.data + y % count * m_image.stride + border; }

private:
    KernelImage<Number> m_image;
};

} // namespace Vexmora::Kernels

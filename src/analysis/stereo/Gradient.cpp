/*
 * Computes the Sobel gradient row by row, with the rows shared among threads. A row reads its grey
 * neighbours above and below but writes only its own gradient row, so the threads need no lock.
 */
#include <analysis/stereo/Filters.h>

#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <algorithm>

namespace Vexmora::Stereo {

namespace {

void ComputeRow(Plane<const uint8_t> grey, int y, uint8_t* __restrict gradient)
{
    const int last = grey.width - 1;
    const uint8_t* const above = grey.Address(0, std::max(y - 1, 0));
    const uint8_t* const row = grey.Address(0, y);
    const uint8_t* const below = grey.Address(0, std::min(y + 1, grey.height - 1));
    const auto length = [&](int left, int x, int right) {
        const int across = above[right] + 2 * row[right] + below[right] - (above[left] + 2 * row[left] + below[left]);
        const int down = below[left] + 2 * below[x] + below[right] - (above[left] + 2 * above[x] + above[right]);
        // The root is cut to an integer before the cap: 300 across and 400 down give 500, stored
        // as 255.
        return uint8_t(std::min(int(std::sqrt(float(across * across + down * down))), 255));
    };

    // In a plane one pixel wide, `last` is 0 and both border calls read column 0 alone.
    gradient[0] = length(0, 0, std::min(1, last));
    for (int x = 1; x < last; ++x)
        gradient[x] = length(x - 1, x, x + 1);
    gradient[last] = length(std::max(last - 1, 0), last, last);
}

} // namespace

void ComputeGradient(Plane<const uint8_t> grey, Plane<uint8_t> gradient)
{
    const auto computeRow = Kernels::ForThisProcessor<ComputeRow>();
    Kernels::ShareRows(grey.height, [&](int first, int end) {
        for (int y = first; y < end; ++y)
            computeRow(grey, y, gradient.Address(0, y));
    });
}

} // namespace Vexmora::Stereo

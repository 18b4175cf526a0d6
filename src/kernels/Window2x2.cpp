#include <kernels/Algorithms.h>
#include <kernels/Processor.h>

namespace Vexmora::Kernels {

namespace {

/// Every pixel gets the red, the blue and the mean of the greens among itself and its neighbours to the right and below.
/// The last column and row look left and up instead, and so repeat the colours beside them.
template <class Sample>
void MixWindow(const Window<Sample, 1>& near, Colours<Sample>& colours)
{
    const Sample* row = near[0];
    const Sample* below = near[1];
    const Sample* sites = near.ColourSites();
#pragma omp simd
    for (int x = 0; x < near.Columns(); ++x) {
        colours.own[x] = Choose(sites[x], row[x], row[x + 1]);
        colours.other[x] = Choose(sites[x], below[x + 1], below[x]);
        colours.green[x] = Choose(sites[x], Mean(row[x + 1], below[x]), Mean(row[x], below[x + 1]));
    }
}

} // namespace

template <class Sample>
void Window2x2(const Conversion<Sample>& conversion, int first, int end)
{
    ForThisProcessor<PaintRows<Sample, 1, MixWindow<Sample>>>()(conversion, first, end);
}

template Algorithm<std::uint8_t> Window2x2<std::uint8_t>;
template Algorithm<std::uint16_t> Window2x2<std::uint16_t>;

} // namespace Vexmora::Kernels

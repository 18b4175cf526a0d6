/*
 * Maps grey samples to the colours of a gradient. The constructor scales the limits to fractions
 * of the absolute maximum and places the gradient's colours at equal distances from 0 to 1;
 * interpolation between two neighbours then gives a sample its colour. Images with more samples
 * than there are sample values go through a table of all colours, which is filled first and then
 * only read.
 */
#include <analysis/HeatmapScale.h>

#include <kernels/Threads.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <limits>

namespace Vexmora {

/// In the order of HeatmapColor.
static constexpr HeatmapScale::Pixel<float> colors[] = {{0, 0, 0}, {0, 0, 1}, {0, 1, 1}, {0, 1, 0},
                                                        {1, 1, 0}, {1, 0, 0}, {1, 1, 1}};

// A gradient over four steps gets five stops, at 0, 0.25, 0.5, 0.75 and 1. It may run down the
// table of colours as well as up. Equal ends would give no step and a division by zero.
HeatmapScale::HeatmapScale(HeatmapGradient gradient, float low, float high, float absoluteMax, std::optional<uint32_t> masked)
    : m_unit(1 / absoluteMax)
    , m_low(m_unit * low)
    , m_high(m_unit * high)
    , m_masked(masked)
{
    const int steps = std::abs(gradient.high - gradient.low);
    const int direction = gradient.low < gradient.high ? 1 : -1;
    for (int i = 0; i <= steps; ++i)
        m_stops.push_back({colors[gradient.low + direction * i - HEATMAP_COLOR_BLACK], float(i) * (1 / float(steps))});
}

HeatmapScale::Pixel<float> HeatmapScale::InterpolateHeatmapColor(float value) const
{
    if (value <= m_low)
        return m_stops.front().color;
    const float position = 1 / (m_high - m_low) * (value - m_low);
    const auto next =
        std::find_if(m_stops.begin() + 1, m_stops.end(), [&](const Stop& stop) { return stop.position > position; });
    // Rounding can bring a value just below the upper limit to position 1, behind which there is
    // no stop; hence the second test.
    if (value >= m_high || next == m_stops.end())
        return m_stops.back().color;

    const Stop& previous = next[-1];
    // The share of the lower stop: at 0.3 between stops at 0.25 and 0.5 it is -0.2 / -0.25 = 0.8.
    const float share = (position - next->position) / (previous.position - next->position);
    Pixel<float> color;
    for (size_t i = 0; i < color.size(); ++i)
        color[i] = (previous.color[i] - next->color[i]) * share + next->color[i];
    return color;
}

template <class Sample>
HeatmapScale::Pixel<Sample> HeatmapScale::ColorOf(Sample sample) const
{
    // A masked value above the range of Sample matches nothing, as it isn't narrowed for the
    // comparison.
    if (m_masked == sample)
        return {0, 0, 0};
    constexpr float top = std::numeric_limits<Sample>::max();
    const auto [red, green, blue] = InterpolateHeatmapColor(sample * m_unit);
    return {Sample(red * top), Sample(green * top), Sample(blue * top)};
}

/// An entry of the table has a fourth sample, so that one instruction moves it. The next pixel overwrites that sample.
template <class Sample>
static void PaintByTable(const std::array<Sample, 4>* table, SampleSpan<Sample> samples,
                         SampleSpan<HeatmapScale::Pixel<Sample>> pixels)
{
    // There must be at least one sample, or this wraps round.
    const size_t last = samples.Size() - 1; // the pixel behind it may be painted already
    for (size_t i = 0; i < last; ++i)
        std::memcpy(pixels.Part(i, 1).Bytes(), &table[samples[i]], sizeof *table);
    std::memcpy(pixels.Part(last, 1).Bytes(), &table[samples[last]], sizeof(HeatmapScale::Pixel<Sample>));
}

template <class Sample>
void HeatmapScale::Paint(SampleSpan<Sample> samples, SampleSpan<Pixel<Sample>> pixels) const
{
    constexpr size_t values = size_t(std::numeric_limits<Sample>::max()) + 1;
    if (samples.Size() <= values) { // a table of all colours would be more work
        for (size_t i = 0; i < samples.Size(); ++i)
            pixels.Set(i, ColorOf(samples[i]));
        return;
    }

    std::vector<std::array<Sample, 4>> table(values);
    // The table must be complete before the painting below reads it.
    Kernels::ShareRun(values, [&](size_t first, size_t count) {
        for (size_t value = first; value < first + count; ++value)
            std::ranges::copy(ColorOf(Sample(value)), table[value].begin());
    });
    Kernels::ShareRun(samples.Size(), [&](size_t first, size_t count) {
        PaintByTable(table.data(), samples.Part(first, count), pixels.Part(first, count));
    });
}

template void HeatmapScale::Paint(SampleSpan<uint8_t>, SampleSpan<Pixel<uint8_t>>) const;
template void HeatmapScale::Paint(SampleSpan<uint16_t>, SampleSpan<Pixel<uint16_t>>) const;

} // namespace Vexmora

#pragma once

#include <analysis/SampleSpan.h>
#include <vexmora/ImageUtilityHeatmap.h>

#include <array>
#include <optional>
#include <vector>

namespace Vexmora {

/// The two ends of a gradient: different values of the enumeration.
struct HeatmapGradient
{
    HeatmapColor low;
    HeatmapColor high;
};

/// The colour that a heat map gives each sample. All arithmetic is in single precision.
class HeatmapScale
{
public:
    template <class Sample>
    using Pixel = std::array<Sample, 3>; ///< red, green, blue

    /// The gradient spans the samples from `low` to `high`; `absoluteMax` is the largest that the image can have.
    HeatmapScale(HeatmapGradient gradient, float low, float high, float absoluteMax, std::optional<uint32_t> masked);

    /// For samples of the types uint8_t and uint16_t; there are as many pixels as samples.
    template <class Sample>
    void Paint(SampleSpan<Sample> samples, SampleSpan<Pixel<Sample>> pixels) const;

private:
    struct Stop
    {
        Pixel<float> color;
        float position; ///< 0 to 1
    };

    Pixel<float> InterpolateHeatmapColor(float value) const;
    template <class Sample>
    Pixel<Sample> ColorOf(Sample sample) const;

    std::vector<Stop> m_stops;
    float m_unit; ///< makes samples fractions of the absolute maximum, as the next two are
    float m_low;
    float m_high;
    std::optional<uint32_t> m_masked;
};

} // namespace Vexmora

#pragma once

#include <analysis/stereo/Plane.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <memory>

namespace Vexmora::Stereo {

/// The working copy of the smoothing filters: raw values as floats, in 64ths. The division is exact, so a value that a filter
/// leaves alone comes back as it was.
class FloatDisparities
{
public:
    explicit FloatDisparities(Plane<const uint16_t> raw)
        : m_width(size_t(raw.width))
        , m_values(std::make_unique_for_overwrite<float[]>(raw.Count()))
    {
        Kernels::ShareRows(raw.height, [&](int first, int end) {
            for (int y = first; y < end; ++y) {
                float* const row = Row(y);
                for (int x = 0; x < raw.width; ++x)
                    row[x] = float(raw.At(x, y)) / scale;
            }
        });
    }

    float* Row(int y) const { return m_values.get() + size_t(y) * m_width; }

    /// Truncated and saturated; 0 for what is no number.
    static uint16_t ToRaw(float value) { return uint16_t(std::min(value > 0 ? value * scale : 0, 65535.0F)); }

private:
    static constexpr float scale = 64;

    size_t m_width;
    std::unique_ptr<float[]> m_values;
};

} // namespace Vexmora::Stereo

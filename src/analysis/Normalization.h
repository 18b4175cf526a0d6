#pragma once
// The loops of a normalisation, for samples of the types uint8_t, int8_t, uint16_t, int16_t and float.

#include <analysis/SampleSpan.h>
#include <kernels/ByteTable.h>
#include <kernels/Processor.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <type_traits>

namespace Vexmora::Normalization {

template <class Number>
struct Limits
{
    Number min;
    Number max;

    /// A sample that is not a number changes nothing.
    void Include(Number low, Number high)
    {
        min = low < min ? low : min;
        max = high > max ? high : max;
    }
};

/// Where a search for the limits of some samples starts.
template <class Sample>
constexpr Limits<Sample> noSamples = {std::numeric_limits<Sample>::max(), std::numeric_limits<Sample>::lowest()};

/// Widens the limits until all samples lie within them. Neighbouring samples have limits of their own, which the compiler keeps
/// in vectors.
template <class Sample>
void IncludeSamples(SampleSpan<Sample> samples, Limits<Sample>& limits)
{
    constexpr size_t lanes = 128 / sizeof(Sample);
    std::array<Sample, lanes> lows, highs;
    lows.fill(limits.min);
    highs.fill(limits.max);
    size_t i = 0;
    for (; i + lanes <= samples.Size(); i += lanes) {
#pragma GCC unroll 1 // unrolled, the loop would not become vectors
        for (size_t lane = 0; lane < lanes; ++lane) {
            const Sample sample = samples[i + lane], low = lows[lane], high = highs[lane];
            lows[lane] = sample < low ? sample : low;
            highs[lane] = sample > high ? sample : high;
        }
    }
    for (; i < samples.Size(); ++i)
        limits.Include(samples[i], samples[i]);
    for (size_t lane = 0; lane < lanes; ++lane)
        limits.Include(lows[lane], highs[lane]);
}

/// The smallest and the largest sample. Without any that is a number, `min` is above `max`.
template <class Sample>
Limits<Sample> FindLimits(SampleSpan<Sample> samples)
{
    Limits<Sample> limits = noSamples<Sample>;
    Kernels::ForThisProcessor<IncludeSamples<Sample>>()(samples, limits);
    return limits;
}

/// The linear map from one pair of limits to another.
template <class From>
class Line
{
public:
    Line(Limits<From> from, Limits<double> to)
        : m_scale(std::isinf(float(from.max) - float(from.min)) ? 0.5F : 1)
        , m_origin(from.min)
        , m_fromWidth(FromOrigin(from.max))
        , m_toWidth(to.max - to.min)
        , m_toMin(to.min)
    {}

    double operator()(From sample) const { return FromOrigin(sample) * m_toWidth / m_fromWidth + m_toMin; }

private:
    /// Exact for integers, in single precision for floats.
    double FromOrigin(From sample) const
    {
        if constexpr (std::is_integral_v<From>)
            return sample - m_origin;
        else
            return sample * m_scale - m_origin * m_scale;
    }

    float m_scale; ///< halves floats whose limits are further apart than a float can say
    From m_origin;
    double m_fromWidth;
    double m_toWidth;
    double m_toMin;
};

/// An integer sample takes the low bits of the value's whole part. That part is counted in 32 bits for signed samples and in 64
/// for unsigned ones; a value that doesn't fit them, or is not a number, gives 0.
template <class To>
To ToSample(double value)
{
    if constexpr (std::is_integral_v<To>) {
        constexpr double limit = std::is_signed_v<To> ? 0x1p31 : 0x1p63;
        const double remainder = value - 65536 * std::trunc(value / 65536); // exact; vectors convert to 32 bits at most
        return To(int32_t(std::abs(value) < limit ? remainder : 0));
    } else {
        return To(value);
    }
}

template <class From, class To>
void MapEach(SampleSpan<From> from, SampleSpan<To> to, Line<From> line)
{
    for (size_t i = 0; i < from.Size(); ++i)
        to.Set(i, ToSample<To>(line(from[i])));
}

/// Samples of one byte have only 256 results.
template <class From, class To>
void MapByTable(SampleSpan<From> from, SampleSpan<To> to, Line<From> line)
{
    std::array<std::conditional_t<sizeof(To) == 1, uint8_t, To>, 256> table;
    for (size_t byte = 0; byte < table.size(); ++byte)
        table[byte] = ToSample<To>(line(From(byte)));
    if constexpr (sizeof(To) == 1)
        Kernels::LookUp(table, from.Bytes(), to.Bytes(), from.Size());
    else
        for (size_t i = 0; i < from.Size(); ++i)
            to.Set(i, table[uint8_t(from[i])]);
}

/// Fills `to`, which is as long as `from` and may be the same memory.
template <class From, class To>
void Map(SampleSpan<From> from, SampleSpan<To> to, Line<From> line)
{
    if constexpr (sizeof(From) == 1)
        MapByTable(from, to, line);
    else
        Kernels::ForThisProcessor<MapEach<From, To>>()(from, to, line);
}

} // namespace Vexmora::Normalization

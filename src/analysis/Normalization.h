#pragma once
// The loops of a normalisation, for samples of the types uint8_t, int8_t, uint16_t, int16_t and float.

#include <analysis/SampleSpan.h>
#include <kernels/ByteTable.h>
#include <kernels/Processor.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <mutex>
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
    std::mutex merging;
    Kernels::ShareRun(samples.Size(), [&](size_t first, size_t count) {
        Limits<Sample> found = noSamples<Sample>;
        Kernels::ForThisProcessor<IncludeSamples<Sample>>()(samples.Part(first, count), found);
        const std::lock_guard lock(merging);
        limits.Include(found.min, found.max);
    });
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

/// The same for samples of 16 bits and whole numbers, without a division: a vector holds 16 of them, but only 4 doubles.
class WholeLine
{
public:
    /// @param to whole numbers from 0 to 65535
    WholeLine(Limits<uint16_t> from, Limits<double> to)
        : m_origin(from.min)
        , m_toMin(uint16_t(to.min))
    {
        const uint64_t width = uint64_t(from.max - from.min);
        const uint64_t slope = ((uint64_t(to.max - to.min) << 32) + width - 1) / width; // with 32 bits behind the point
        m_upper = uint16_t(slope >> 32);
        m_middle = uint16_t(slope >> 16);
        m_lower = uint16_t(slope);
    }

    /// For samples from the origin on: the low bits of the value's whole part. The slope is too steep by less than 2^-32, so that
    /// no value reaches the next whole number: the nearest one below it is still 1 / 65535 away.
    uint16_t operator()(uint16_t sample) const
    {
        const uint16_t distance = uint16_t(sample - m_origin);
        const uint16_t lower = uint16_t(uint32_t(distance) * m_lower >> 16);
        const uint16_t sum = uint16_t(distance * m_middle + lower), carry = sum < lower;
        return uint16_t((uint32_t(distance) * m_middle >> 16) + distance * m_upper + carry + m_toMin);
    }

private:
    uint16_t m_origin, m_upper, m_middle, m_lower, m_toMin;
};

template <class From, class To, class Rule>
void MapEach(SampleSpan<From> from, SampleSpan<To> to, Rule rule)
{
    for (size_t i = 0; i < from.Size(); ++i)
        to.Set(i, rule(from[i]));
}

/// Samples of one byte have only 256 results.
template <class From, class To, class Rule>
void MapByTable(SampleSpan<From> from, SampleSpan<To> to, Rule rule)
{
    std::array<std::conditional_t<sizeof(To) == 1, uint8_t, To>, 256> table;
    for (size_t byte = 0; byte < table.size(); ++byte)
        table[byte] = rule(From(byte));
    Kernels::ShareRun(from.Size(), [&](size_t first, size_t count) {
        const SampleSpan<From> source = from.Part(first, count);
        const SampleSpan<To> result = to.Part(first, count);
        if constexpr (sizeof(To) == 1)
            Kernels::LookUp(table, source.Bytes(), result.Bytes(), count);
        else
            for (size_t i = 0; i < count; ++i)
                result.Set(i, table[uint8_t(source[i])]);
    });
}

/// Fills `to`, which is as long as `from` and may be the same memory, by the line between the limits.
/// @param startsAtMin no sample is smaller than `fromLimits.min`
template <class From, class To>
void Map(SampleSpan<From> from, SampleSpan<To> to, Limits<From> fromLimits, Limits<double> toLimits, bool startsAtMin)
{
    const auto mapBy = [&]<class Rule>(Rule rule) {
        Kernels::ShareRun(from.Size(), [&](size_t first, size_t count) {
            Kernels::ForThisProcessor<MapEach<From, To, Rule>>()(from.Part(first, count), to.Part(first, count), rule);
        });
    };
    const auto rule = [line = Line<From>(fromLimits, toLimits)](From sample) { return ToSample<To>(line(sample)); };
    if constexpr (sizeof(From) == 1) {
        MapByTable(from, to, rule);
    } else if constexpr (std::is_same_v<From, uint16_t> && std::is_integral_v<To> && std::is_unsigned_v<To>) {
        const bool isWhole = toLimits.min == std::trunc(toLimits.min) && toLimits.max == std::trunc(toLimits.max);
        if (isWhole && startsAtMin)
            mapBy([line = WholeLine(fromLimits, toLimits)](uint16_t sample) { return To(line(sample)); });
        else
            mapBy(rule);
    } else {
        mapBy(rule);
    }
}

} // namespace Vexmora::Normalization

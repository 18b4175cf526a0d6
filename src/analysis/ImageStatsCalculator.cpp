/*
 * Counts the sample values of an image into histograms and derives minimum, maximum and mean from
 * them. CalculateStatistics guards the image, clears the disabled channels and picks a function by
 * pixel format. That function counts rows on several threads, each piece of work with a counter
 * that no other uses meanwhile, and adds the counters up at the end. Colour images are read up to
 * twice: once for red, green and blue, and once for hue, lightness and saturation, which are
 * computed in short pieces and counted like grey samples.
 */
#include <analysis/ImageStatsCalculator.h>

#include <analysis/ImageStatisticsChannel.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <image/ImageImpl.h>
#include <image/PixelGuard.h>
#include <kernels/Samples.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <functional>
#include <list>
#include <mutex>
#include <string>
#include <vector>

namespace Vexmora {

static const Place here{"ImageStatsCalculator.cpp", "Vexmora::ImageStatsCalculator::"};

namespace {

/// The channels that the samples of a pixel belong to, in their order.
using Order = std::array<StatisticsChannel, 3>;

constexpr Order redFirst = {STATISTICS_CHANNEL_RED, STATISTICS_CHANNEL_GREEN, STATISTICS_CHANNEL_BLUE};
constexpr Order blueFirst = {STATISTICS_CHANNEL_BLUE, STATISTICS_CHANNEL_GREEN, STATISTICS_CHANNEL_RED};
// HLSPiece::rows and HLSCounter::channels use the same order, so an index means the same in all
// three.
constexpr Order hls = {STATISTICS_CHANNEL_HUE, STATISTICS_CHANNEL_LIGHTNESS, STATISTICS_CHANNEL_SATURATION};

/// The pixels of an image, which stays locked meanwhile.
struct Source
{
    size_t width;
    size_t height;
    size_t stride;
    // The constructor limits the width before multiplying, so that the length of a row can't wrap
    // round to a small one.
    const uint8_t* pixels;

    /// The size of a pixel is the one that will be read: a file may give the transport layer's format a smaller one.
    Source(const ImageImpl& image, size_t pixelSize)
        : width(image.geometry.width)
        , height(image.geometry.height)
        , stride(image.geometry.stride)
        , pixels(image.Rows(std::min(width, SIZE_MAX / pixelSize) * pixelSize).data())
    {}

    const uint8_t* Row(size_t y) const { return pixels + y * stride; }
};

/// @param call what would have to deal with the pixels, as failures give it
void RequirePixels(const ImageImpl& image, const Site& site, Error code, const std::string& call)
{
    // Without pixels Summarise would divide 0 by 0 for the mean.
    if (image.geometry.width == 0 || image.geometry.height == 0)
        Raise(site, code, ErrorMessages::IppCallFailedWithStatus(call, "ippStsSizeErr: Incorrect value for data size."));
}

/// Sets everything that follows from the first `valueCount` entries of the histogram. There is at least one pixel.
void Summarise(ImageStatisticsChannel& channel, uint32_t valueCount)
{
    // 65538 pixels of value 65535 already have a sum that exceeds 32 bits.
    uint64_t pixels = 0, sum = 0;
    for (uint32_t value = 0; value < valueCount; ++value) {
        // The counters are unsigned but the histogram holds int, so a count above INT_MAX is
        // stored as a negative number and turned back here.
        const uint64_t count = uint32_t(channel.histogram[value]);
        if (count == 0)
            continue;
        // Values come in rising order, so the first with pixels is the minimum and the last the
        // maximum. Two pixels of 10 and one of 40 give 10, 40 and a mean of 60 / 3 = 20.
        if (pixels == 0)
            channel.valueMinimum = value;
        channel.valueMaximum = value;
        pixels += count;
        sum += count * value;
    }
    channel.rangeMinimum = 0;
    channel.rangeMaximum = valueCount - 1;
    channel.valueCount = valueCount;
    channel.mean = float(double(sum) / double(pixels));
}

/// Counts the values of 8-bit samples.
///
/// Neighbours have counters of their own: adding to the one that was written just before would wait for that.
template <int samplesPerPixel>
class ByteCounter
{
public:
    // The data must start with the first sample of a pixel: lanes is a multiple of
    // samplesPerPixel, so each lane then sees the same sample of every pixel it meets. With three
    // samples, lanes 0 and 3 count the first. The rest has fewer than `lanes` samples and starts
    // again at lane 0, which keeps this true.
    void Add(const uint8_t* pixels, size_t count)
    {
        const size_t size = count * samplesPerPixel;
        size_t i = 0;
        for (; i + lanes <= size; i += lanes)
            for (int lane = 0; lane < lanes; ++lane)
                ++m_counts[lane][pixels[i + lane]];
        for (int lane = 0; i < size; ++i, ++lane)
            ++m_counts[lane][pixels[i]];
    }

    void Add(const ByteCounter& other)
    {
        for (int lane = 0; lane < lanes; ++lane)
            std::ranges::transform(m_counts[lane], other.m_counts[lane], m_counts[lane].begin(), std::plus());
    }

    // Adds up the lanes of one sample: of six lanes, 1 and 4 for the middle sample of three. A
    // disabled channel is left alone, as CalculateStatistics has cleared it.
    void Fill(ImageStatisticsChannel& channel, int sample) const
    {
        if (!channel.enabled)
            return;
        std::fill_n(channel.histogram.begin(), 256, 0);
        for (int lane = sample; lane < lanes; lane += samplesPerPixel)
            std::transform(m_counts[lane].begin(), m_counts[lane].end(), channel.histogram.begin(), channel.histogram.begin(),
                           std::plus());
        Summarise(channel, 256);
    }

    // A fourth sample is counted with the others but goes into no channel.
    void Fill(ImageStatistics& statistics, const Order& order) const
    {
        for (int sample = 0; sample < 3; ++sample)
            Fill(ImageStatisticsInternal::GetChannel(statistics, order[sample]), sample);
    }

private:
    static constexpr int lanes = samplesPerPixel == 1 ? 4 : 2 * samplesPerPixel;
    std::array<std::array<uint32_t, 256>, lanes> m_counts = {};
};

/// What `countRow(counter, row)` counts in all rows, on several threads at once. Each has a counter of its own.
template <class Counter, class CountRow>
Counter CountRows(const Source& source, const CountRow& countRow)
{
    std::mutex changingCounters; // guards the list
    std::list<Counter> counters;
    Kernels::ShareRows(int(source.height), [&](int first, int end) {
        // A list lets a counter change hands by splice, without a copy. A piece of rows takes one
        // that lies idle and makes a new one only when there is none, so there are never more
        // counters than pieces that ran at once.
        std::list<Counter> own;
        {
            const std::lock_guard lock(changingCounters);
            if (!counters.empty())
                own.splice(own.begin(), counters, counters.begin());
        }
        if (own.empty())
            own.emplace_back();
        for (int y = first; y < end; ++y)
            countRow(own.front(), source.Row(size_t(y)));
        // The counter goes back with its counts, and the next piece adds to them: they are never
        // reset in between.
        const std::lock_guard lock(changingCounters);
        counters.splice(counters.begin(), own);
    });
    Counter sum;
    for (const Counter& counter : counters)
        sum.Add(counter);
    return sum;
}

template <int samplesPerPixel>
ByteCounter<samplesPerPixel> Count(const ImageImpl& image)
{
    using Counter = ByteCounter<samplesPerPixel>;
    const Source source(image, samplesPerPixel);
    return CountRows<Counter>(source, [&](Counter& counter, const uint8_t* row) { counter.Add(row, source.width); });
}

void GetStatisticsMono8(const ImageImpl& image, ImageStatisticsChannel& grey)
{
    RequirePixels(image, here.At("GetStatisticsMono8"), VEXMORA_ERR_IM_HISTOGRAM_RANGE, "legacy90ippiHistogramRange_8u_C1R");
    Count<1>(image).Fill(grey, 0);
}

struct Mono16Counter
{
    void Add(const Mono16Counter& other) { std::ranges::transform(counts, other.counts, counts.begin(), std::plus()); }

    // On the heap, as 65536 counters take 256 KiB and CountRows has its sum as a local variable.
    std::vector<uint32_t> counts = std::vector<uint32_t>(65536);
};

void GetStatisticsMono16(const ImageImpl& image, ImageStatisticsChannel& grey)
{
    RequirePixels(image, here.At("GetStatisticsMono16"), VEXMORA_ERR_IM_HISTOGRAM_RANGE, "legacy90ippiHistogramRange_16u_C1R");
    const Source source(image, sizeof(uint16_t));
    const auto counter = CountRows<Mono16Counter>(source, [&](Mono16Counter& own, const uint8_t* row) {
        for (size_t x = 0; x < source.width; ++x)
            ++own.counts[Kernels::Load<uint16_t>(row, x)];
    });
    std::ranges::copy(counter.counts, grey.histogram.begin());
    Summarise(grey, 65536);
}

/// Hue, lightness and saturation of neighbouring pixels, each in a row of its own.
struct HLSPiece
{
    static constexpr size_t width = 256;
    std::array<std::array<uint8_t, width>, 3> rows;

    /// Hue is the colour circle in 255 steps, 0 for greys. The loops have no branches: the compiler makes vectors of them.
    template <int samplesPerPixel>
    void Convert(const uint8_t* pixels, size_t count, int red, int blue)
    {
        std::array<float, width> reds, greens, blues;
        for (size_t i = 0; i < count; ++i) {
            reds[i] = pixels[i * samplesPerPixel + red];
            greens[i] = pixels[i * samplesPerPixel + 1];
            blues[i] = pixels[i * samplesPerPixel + blue];
        }
        for (size_t i = 0; i < count; ++i) {
            const float r = reds[i], g = greens[i], b = blues[i];
            const float max = std::max(std::max(r, g), b), min = std::min(std::min(r, g), b);
            const float sum = max + min, difference = max - min;
            // Ties go to red, then to green. Red's sector lies at 0; with more blue than green its
            // distance is negative, and starting from 6 instead keeps the hue from falling below
            // 0.
            const float sector = max == r ? (g < b ? 6.0f : 0.0f) : max == g ? 2.0f : 4.0f;
            const float distance = max == r ? g - b : max == g ? b - r : r - g; // from the middle of the sector
            // This is (distance / difference + sector) / 6 with the fraction expanded by
            // difference. Red 200, green 100 and blue 150 give 255 * (-50 + 600) / 600 = 233.75,
            // stored as 234. The lower bound of 1 acts only when difference is 0, where it makes a
            // grey 0 / 1.
            const float hue = 255 * (distance + sector * difference) / std::max(6 * difference, 1.0f); // halves stay exact
            // In the same example 255 * 100 / min(300, 210) = 121.4, stored as 121. Black and
            // white would divide by 0 but for the bound.
            const float saturation = 255 * difference / std::max(std::min(sum, 510 - sum), 1.0f);
            rows[0][i] = uint8_t(int(hue + 0.5f));
            // Halves round up: a sum of 301 gives 151, and the highest, 510, still gives 255.
            rows[1][i] = uint8_t(int((sum + 1) / 2));
            rows[2][i] = uint8_t(int(saturation + 0.5f));
        }
    }
};

struct HLSCounter
{
    void Add(const HLSCounter& other)
    {
        for (int i = 0; i < 3; ++i)
            channels[i].Add(other.channels[i]);
    }

    std::array<ByteCounter<1>, 3> channels;
};

template <int samplesPerPixel>
HLSCounter CountHLS(const ImageImpl& image, bool isBlueFirst)
{
    const Source source(image, samplesPerPixel);
    const int red = isBlueFirst ? 2 : 0;
    return CountRows<HLSCounter>(source, [&](HLSCounter& counter, const uint8_t* row) {
        HLSPiece piece;
        for (size_t x = 0; x < source.width; x += piece.width) {
            const size_t count = std::min(piece.width, source.width - x);
            piece.Convert<samplesPerPixel>(row + x * samplesPerPixel, count, red, 2 - red);
            for (int i = 0; i < 3; ++i)
                counter.channels[i].Add(piece.rows[i].data(), count);
        }
    });
}

template <int samplesPerPixel>
void GetStatisticsColor(const ImageImpl& image, ImageStatistics& statistics, const Order& order)
{
    const std::string type = samplesPerPixel == 3 ? "8u_C3R" : "8u_AC4R";
    const bool isBlueFirst = order == blueFirst;
    const auto isEnabled = [&](StatisticsChannel c) { return ImageStatisticsInternal::GetChannel(statistics, c).enabled; };

    // With none of the three enabled the pass is skipped, and with it the failure for an image
    // without pixels.
    if (std::any_of(order.begin(), order.end(), isEnabled)) {
        RequirePixels(image, here.At("GetStatisticsColorRGB2Pass"), VEXMORA_ERR_IM_HISTOGRAM_MEAN, "ippiMean_" + type);
        Count<samplesPerPixel>(image).Fill(statistics, order);
        ImageStatisticsInternal::GetChannel(statistics, STATISTICS_CHANNEL_GREY).ClearNumbers();
    }
    if (std::any_of(hls.begin(), hls.end(), isEnabled)) {
        RequirePixels(image, here.At("GetStatisticsColorHLS"), VEXMORA_ERR_IM_COLOR_CONVERSION,
                      (isBlueFirst ? "ippiBGRToHLS_" : "ippiRGBToHLS_") + type);
        const HLSCounter counter = CountHLS<samplesPerPixel>(image, isBlueFirst);
        for (int i = 0; i < 3; ++i)
            counter.channels[i].Fill(ImageStatisticsInternal::GetChannel(statistics, hls[i]), 0);
    }
}

} // namespace

void CalculateStatistics(const ImageImpl& image, ImageStatistics& statistics)
{
    const PixelGuard guard(here.At("CalculateStatistics"), image);
    guard.Require(image, "Image buffer not available when calculating statistics.");
    // This comes before the format is looked at, so disabled channels are cleared even when the
    // format is refused below.
    for (const auto& channel : ImageStatisticsInternal::GetChannels(statistics)) {
        if (!channel->enabled) {
            channel->ClearNumbers();
            channel->histogram.fill(0);
        }
    }

    ImageStatisticsChannel& grey = ImageStatisticsInternal::GetChannel(statistics, STATISTICS_CHANNEL_GREY);
    switch (image.IsCompressed() ? PixelFormat_None : image.geometry.pixelFormat) { // compressed bytes are no samples
    case PixelFormat_Mono8:
        return grey.enabled ? GetStatisticsMono8(image, grey) : void();
    case PixelFormat_Mono16:
        return grey.enabled ? GetStatisticsMono16(image, grey) : void();
    case PixelFormat_BGR8:
        return GetStatisticsColor<3>(image, statistics, blueFirst);
    case PixelFormat_RGB8:
        return GetStatisticsColor<3>(image, statistics, redFirst);
    case PixelFormat_BGRa8:
        return GetStatisticsColor<4>(image, statistics, blueFirst);
    case PixelFormat_RGBa8:
        return GetStatisticsColor<4>(image, statistics, redFirst);
    default:
        Raise(here.At("CalculateStatistics"), VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::UnsupportedPixelFormatNamespace());
    }
}

} // namespace Vexmora

/*
 * Keeps statistics for a fixed set of channels, each with an on/off flag, ranges, a pixel value
 * count, a mean and a histogram. A caller switches on the channels it wants, hands the object to
 * Image::CalculateStatistics and then reads the results with the getters. The getters and
 * SetChannelStatus go through Find, so an invalid channel number changes nothing and leaves the
 * caller's variables as they were.
 */
#include <analysis/ImageStatisticsChannel.h>

namespace Vexmora {

namespace {

// Skips a null pointer, so callers pass null for results that they do not want.
template <class Value, class Result>
void Put(Value value, Result* result)
{
    if (result)
        *result = value;
}

} // namespace

ImageStatistics::ImageStatistics()
{
    // Each slot needs an object, since the loops that switch channels dereference the pointers
    // untested.
    for (auto& channel : m_channels)
        channel = std::make_shared<ImageStatisticsChannel>();
}

// Copies the shared pointers, so a copy and its original use the same channel objects: switching a
// channel off in one does so in the other. Assignment below works alike.
ImageStatistics::ImageStatistics(const ImageStatistics& other) = default;
ImageStatistics::~ImageStatistics() = default;
ImageStatistics& ImageStatistics::operator=(const ImageStatistics& other) = default;

ImageStatisticsChannel* ImageStatistics::Find(StatisticsChannel channel) const
{
    return channel >= 0 && size_t(channel) < m_channels.size() ? m_channels[channel].get() : nullptr;
}

// Also switches off whatever lies outside first to last. EnableRGBOnly thus counts on the enum
// keeping the colors it wants between red and blue, and EnableGreyOnly passes one channel as both
// ends.
void ImageStatistics::EnableOnly(StatisticsChannel first, StatisticsChannel last)
{
    for (int channel = 0; channel < int(m_channels.size()); ++channel)
        m_channels[channel]->enabled = channel >= first && channel <= last;
}

void ImageStatistics::EnableAll() { EnableOnly(STATISTICS_CHANNEL_GREY, STATISTICS_CHANNEL_LIGHTNESS); }
void ImageStatistics::EnableGreyOnly() { EnableOnly(STATISTICS_CHANNEL_GREY, STATISTICS_CHANNEL_GREY); }
void ImageStatistics::EnableRGBOnly() { EnableOnly(STATISTICS_CHANNEL_RED, STATISTICS_CHANNEL_BLUE); }
void ImageStatistics::EnableHSLOnly() { EnableOnly(STATISTICS_CHANNEL_HUE, STATISTICS_CHANNEL_LIGHTNESS); }

void ImageStatistics::DisableAll()
{
    for (const auto& channel : m_channels)
        channel->enabled = false;
}

void ImageStatistics::SetChannelStatus(StatisticsChannel channel, bool enabled)
{
    if (ImageStatisticsChannel* const found = Find(channel))
        found->enabled = enabled;
}

void ImageStatistics::GetChannelStatus(StatisticsChannel channel, bool* enabled) const
{
    if (const ImageStatisticsChannel* const found = Find(channel))
        Put(found->enabled, enabled);
}

void ImageStatistics::GetRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const
{
    if (const ImageStatisticsChannel* const found = Find(channel)) {
        Put(found->rangeMinimum, minimum);
        Put(found->rangeMaximum, maximum);
    }
}

void ImageStatistics::GetPixelValueRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const
{
    if (const ImageStatisticsChannel* const found = Find(channel)) {
        Put(found->valueMinimum, minimum);
        Put(found->valueMaximum, maximum);
    }
}

void ImageStatistics::GetNumPixelValues(StatisticsChannel channel, uint32_t* count) const
{
    if (const ImageStatisticsChannel* const found = Find(channel))
        Put(found->valueCount, count);
}

void ImageStatistics::GetMean(StatisticsChannel channel, float* mean) const
{
    if (const ImageStatisticsChannel* const found = Find(channel))
        Put(found->mean, mean);
}

void ImageStatistics::GetHistogram(StatisticsChannel channel, int** histogram) const
{
    // Points into the channel's own histogram, not at a copy; the caller must not free it, and the
    // pointer lasts no longer than that storage.
    if (ImageStatisticsChannel* const found = Find(channel))
        Put(found->histogram.data(), histogram);
}

void ImageStatistics::GetStatistics(StatisticsChannel channel, uint32_t* rangeMinimum, uint32_t* rangeMaximum,
                                    uint32_t* valueMinimum, uint32_t* valueMaximum, uint32_t* count, float* mean,
                                    int** histogram) const
{
    GetRange(channel, rangeMinimum, rangeMaximum);
    GetPixelValueRange(channel, valueMinimum, valueMaximum);
    GetNumPixelValues(channel, count);
    GetMean(channel, mean);
    GetHistogram(channel, histogram);
}

} // namespace Vexmora

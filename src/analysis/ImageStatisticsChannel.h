#pragma once

#include <vexmora/ImageStatistics.h>

#include <array>
#include <cstdint>

namespace Vexmora {

/// What is known of the samples of one channel.
struct ImageStatisticsChannel
{
    bool enabled = false;
    uint32_t rangeMinimum = 0; ///< of the sample type
    uint32_t rangeMaximum = 0;
    uint32_t valueMinimum = 0; ///< of this image
    uint32_t valueMaximum = 0;
    uint32_t valueCount = 0; ///< entries of the histogram in use
    float mean = 0;
    std::array<int, 65536> histogram = {}; ///< pixels by value

    /// Everything but the histogram.
    void ClearNumbers()
    {
        rangeMinimum = rangeMaximum = valueMinimum = valueMaximum = valueCount = 0;
        mean = 0;
    }
};

/// The library's way to the channels behind an ImageStatistics.
class ImageStatisticsInternal
{
public:
    static auto& GetChannels(ImageStatistics& statistics) { return statistics.m_channels; }
    static ImageStatisticsChannel& GetChannel(ImageStatistics& statistics, StatisticsChannel channel)
    {
        return *statistics.m_channels[channel];
    }
};

} // namespace Vexmora

#pragma once

#include <vexmora/Export.h>

#include <array>
#include <cstdint>
#include <memory>

namespace Vexmora {

struct ImageStatisticsChannel;

enum StatisticsChannel : int32_t {
    STATISTICS_CHANNEL_GREY,
    STATISTICS_CHANNEL_RED,
    STATISTICS_CHANNEL_GREEN,
    STATISTICS_CHANNEL_BLUE,
    STATISTICS_CHANNEL_HUE,
    STATISTICS_CHANNEL_SATURATION,
    STATISTICS_CHANNEL_LIGHTNESS = 6
};

/// Statistics of an image by channel: enable the channels you want, then call IImage::CalculateStatistics.
///
/// Mono8 and Mono16 images have the grey channel; BGR8, BGRa8, RGB8 and RGBa8 images have the six others. A calculation clears
/// the disabled channels and leaves enabled ones that the image doesn't have; only the numbers of grey become 0 whenever red,
/// green or blue is calculated. Hue goes round the colour circle from 0 (red) to 255.
///
/// Nothing here throws. Pointers given to the getters may be null where a value isn't wanted; a value that is no channel is
/// ignored. There is no lock: don't read while another thread calculates.
class VEXMORA_API IImageStatistics
{
public:
    virtual ~IImageStatistics() = default;

    /// Which channels the next calculation fills: at first none. "Only" disables the others.
    virtual void EnableAll() = 0;
    virtual void DisableAll() = 0;
    virtual void EnableGreyOnly() = 0;
    virtual void EnableRGBOnly() = 0;
    virtual void EnableHSLOnly() = 0;
    virtual void GetChannelStatus(StatisticsChannel channel, bool* enabled) const = 0;
    virtual void SetChannelStatus(StatisticsChannel channel, bool enabled) = 0;

    /// Lowest and highest value that a sample of this image can have.
    virtual void GetRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const = 0;
    /// Lowest and highest value found.
    virtual void GetPixelValueRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const = 0;
    /// How many entries of the histogram are in use: 256 or 65,536.
    virtual void GetNumPixelValues(StatisticsChannel channel, uint32_t* count) const = 0;
    /// Mean of the samples, on the scale of GetRange.
    virtual void GetMean(StatisticsChannel channel, float* mean) const = 0;
    /// 65,536 counts, one per sample value. They belong to this object: the next calculation changes them.
    virtual void GetHistogram(StatisticsChannel channel, int** histogram) const = 0;
    /// The five getters above in one call.
    virtual void GetStatistics(StatisticsChannel channel, uint32_t* rangeMinimum, uint32_t* rangeMaximum, uint32_t* valueMinimum,
                               uint32_t* valueMaximum, uint32_t* count, float* mean, int** histogram) const = 0;

protected:
    IImageStatistics() = default;
    IImageStatistics(const IImageStatistics&) = default;
    IImageStatistics& operator=(const IImageStatistics&) = default;
};

/// Copies share the channels: what one calculates, the other shows.
class VEXMORA_API ImageStatistics : public IImageStatistics
{
public:
    ImageStatistics();
    ImageStatistics(const ImageStatistics& other);
    ~ImageStatistics() override;
    ImageStatistics& operator=(const ImageStatistics& other);

    void EnableAll() override;
    void DisableAll() override;
    void EnableGreyOnly() override;
    void EnableRGBOnly() override;
    void EnableHSLOnly() override;
    void GetChannelStatus(StatisticsChannel channel, bool* enabled) const override;
    void SetChannelStatus(StatisticsChannel channel, bool enabled) override;
    void GetRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const override;
    void GetPixelValueRange(StatisticsChannel channel, uint32_t* minimum, uint32_t* maximum) const override;
    void GetNumPixelValues(StatisticsChannel channel, uint32_t* count) const override;
    void GetMean(StatisticsChannel channel, float* mean) const override;
    void GetHistogram(StatisticsChannel channel, int** histogram) const override;
    void GetStatistics(StatisticsChannel channel, uint32_t* rangeMinimum, uint32_t* rangeMaximum, uint32_t* valueMinimum,
                       uint32_t* valueMaximum, uint32_t* count, float* mean, int** histogram) const override;

private:
    friend class ImageStatisticsInternal; // the calculator's way to the channels

    ImageStatisticsChannel* Find(StatisticsChannel channel) const; // null for a value that is no channel
    void EnableOnly(StatisticsChannel first, StatisticsChannel last);

    std::array<std::shared_ptr<ImageStatisticsChannel>, 7> m_channels;
};

} // namespace Vexmora

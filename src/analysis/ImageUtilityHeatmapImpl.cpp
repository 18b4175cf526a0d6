/*
 * Turns Mono8 and Mono16 images into RGB8 and RGB16 heat maps. A call checks the source, makes or
 * checks the destination, builds a HeatmapScale and lets Paint run it over the samples. The scale
 * comes either from the gradient and range kept for the whole process or from the caller's
 * arguments, whose colours also replace the kept gradient. One mutex covers that state and is
 * released before painting starts, so a change made meanwhile affects later heat maps only.
 */
#include <analysis/ImageUtilityHeatmapImpl.h>

#include <analysis/HeatmapScale.h>
#include <analysis/UtilityImages.h>

#include <mutex>

namespace Vexmora {

static const Place here{"ImageUtilityHeatmapImpl.cpp", "Vexmora::ImageUtilityHeatmapImpl::"};

namespace {

constexpr const char* released = "Image buffer not available when creating heatmap.";

struct Settings
{
    // Empty until a gradient is set or a heat map first needs the default; GetHeatmapColorGradient
    // raises an error while it is.
    std::optional<HeatmapGradient> gradient;
    uint32_t start = 0; ///< per cent
    uint32_t end = 100;
};

constinit std::mutex settingsMutex; ///< guards `settings`; a heat map is painted with a copy of them
constinit Settings settings;

Settings CopySettings()
{
    const std::lock_guard lock(settingsMutex);
    return settings;
}

void UpdateColorMap(HeatmapColor low, HeatmapColor high)
{
    const Site site = here.At("UpdateColorMap");
    // Testing the smaller and the larger of the two colours covers both orders: white as low with
    // black as high passes, and the next check refuses equal colours.
    if (std::min(low, high) < HEATMAP_COLOR_BLACK || std::max(low, high) > HEATMAP_COLOR_WHITE)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Desired color range is invalid. Low color or high color are out of range.");
    if (low == high)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "Desired color range is invalid. Low color or high color cannot be equal.");
    const std::lock_guard lock(settingsMutex);
    settings.gradient = {low, high};
}

/// The scale that the settings give an image. When no gradient is set, black to white is from now on.
HeatmapScale ScaleFromSettings(const ImageImpl& source)
{
    const float top = source.GetDataAbsoluteMax();
    const std::lock_guard lock(settingsMutex);
    if (!settings.gradient)
        settings.gradient = {HEATMAP_COLOR_BLACK, HEATMAP_COLOR_WHITE};
    // The per cents become limits in sample units: with a top of 255, a start of 20 and an end of
    // 80 give 51 and 204. Settings know no masked value, hence the nullopt.
    return {*settings.gradient, top * (float(settings.start) / 100), top * (float(settings.end) / 100), top, std::nullopt};
}

const ImageImpl& ValidateSrcImageNotNull(const ImagePtr& srcImage)
{
    return RequireImage(here.At("ValidateSrcImageNotNull"), srcImage, "srcImage");
}

/// The pixel format of an image's heat map, if it can have one.
std::optional<PixelFormatEnums> HeatmapFormat(const ImageImpl& source)
{
    switch (source.geometry.pixelFormat) {
    case PixelFormat_Mono8:
        return PixelFormat_RGB8;
    case PixelFormat_Mono16:
        return PixelFormat_RGB16;
    default:
        return std::nullopt;
    }
}

void ValidateDestImageDimensions(const ImageImpl& source, const ImageImpl& destination)
{
    const Site site = here.At("ValidateDestImageDimensions");
    RequireSameRegion(site, source, destination);
    // An empty optional is unequal to every format, so this also refuses a source that can have no
    // heat map.
    if (HeatmapFormat(source) != destination.geometry.pixelFormat)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              "The source and destination image pixel formats must be Mono8 or Mono16 and RGB8 or RGB16 respectively.");
}

ImagePtr MakeDestination(const ImageImpl& source)
{
    const std::optional<PixelFormatEnums> format = HeatmapFormat(source);
    if (!format)
        Raise(here.At("CreateHeatmap"), VEXMORA_ERR_INVALID_PARAMETER,
              "Heatmaps can only be created from an image with pixel format Mono8 or Mono16.");
    return MakeResult(here.At("CreateHeatmap"), source, source.geometry.width, source.geometry.height, *format);
}

void Paint(const ImageImpl& source, const ImagePtr& destImage, const HeatmapScale& scale)
{
    const UtilityImages images(here.At("CreateHeatmap"), source, ImageInternal::GetImpl(destImage), released);
    // Both callers' checks leave only Mono8 and Mono16, so the else branch may take the samples as
    // 16 bits wide.
    if (source.geometry.pixelFormat == PixelFormat_Mono8)
        scale.Paint(images.Source<uint8_t>(), images.Destination<HeatmapScale::Pixel<uint8_t>>());
    else
        scale.Paint(images.Source<uint16_t>(), images.Destination<HeatmapScale::Pixel<uint16_t>>());
}

} // namespace

ImagePtr ImageUtilityHeatmapImpl::CreateHeatmap(const ImagePtr& srcImage)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage);
    ImagePtr result = MakeDestination(source);
    // The scale is worked out after the image checks, so a refused image does not put the default
    // gradient into the settings.
    Paint(source, result, ScaleFromSettings(source));
    return result;
}

void ImageUtilityHeatmapImpl::CreateHeatmap(const ImagePtr& srcImage, ImagePtr& destImage)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage);
    ValidateDestImageDimensions(source, RequireImage(here.At("ValidateDestImageNotNull"), destImage, "destImage"));
    Paint(source, destImage, ScaleFromSettings(source));
}

ImagePtr ImageUtilityHeatmapImpl::CreateHeatmap(const ImagePtr& srcImage, float low, float high, HeatmapColor lowColor,
                                                HeatmapColor highColor, bool masking, uint32_t maskedValue)
{
    // The colours outlive this call as the process's gradient, whereas `low`, `high` and the
    // masked value serve this heat map alone.
    UpdateColorMap(lowColor, highColor);
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage);
    ImagePtr result = MakeDestination(source);
    const std::optional<uint32_t> masked = masking ? std::optional(maskedValue) : std::nullopt;
    // `low` and `high` go in as sample values, not as per cents, and the kept range is not
    // consulted.
    Paint(source, result, HeatmapScale({lowColor, highColor}, low, high, source.GetDataAbsoluteMax(), masked));
    return result;
}

void ImageUtilityHeatmapImpl::GetHeatmapColorGradient(HeatmapColor& lowColor, HeatmapColor& highColor)
{
    const std::optional<HeatmapGradient> gradient = CopySettings().gradient;
    if (!gradient)
        Raise(here.At("GetHeatmapColorGradient"), VEXMORA_ERR_ERROR, "The heatmap colors have not been defined.");
    lowColor = gradient->low;
    highColor = gradient->high;
}

void ImageUtilityHeatmapImpl::SetHeatmapColorGradient(HeatmapColor lowColor, HeatmapColor highColor)
{
    UpdateColorMap(lowColor, highColor);
}

void ImageUtilityHeatmapImpl::GetHeatmapRange(uint32_t& start, uint32_t& end)
{
    // One copy under one lock keeps start and end from two different SetHeatmapRange calls from
    // being mixed.
    const Settings current = CopySettings();
    start = current.start;
    end = current.end;
}

void ImageUtilityHeatmapImpl::SetHeatmapRange(uint32_t start, uint32_t end)
{
    // The range may not be empty: 0 to 100 and 99 to 100 pass, 50 to 50 and 50 to 101 are refused.
    // With both tests passed, start is at most 99.
    if (start >= end || end > 100)
        Raise(here.At("SetHeatmapRange"), VEXMORA_ERR_INVALID_PARAMETER,
              "ROI selection must be between 0 and 100. Where the start value is less than the end value.");
    const std::lock_guard lock(settingsMutex);
    settings.start = start;
    settings.end = end;
}

} // namespace Vexmora

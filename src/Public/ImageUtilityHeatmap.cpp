/*
 * Turns images into heatmaps through ImageUtilityHeatmapImpl, in two ways. The short forms take
 * just images, so colors and range have to come from ImageUtilityHeatmapImpl, which is also where
 * the setters send theirs; the long form brings its own with the call.
 */
#include <vexmora/ImageUtilityHeatmap.h>

#include <analysis/ImageUtilityHeatmapImpl.h>
#include <core/Failure.h>

namespace Vexmora {

static const Place here{"Public\\ImageUtilityHeatmap.cpp", "Vexmora::ImageUtilityHeatmap::"};

ImagePtr ImageUtilityHeatmap::CreateHeatmap(const ImagePtr& source)
{
    return Forward(here, "CreateHeatmap", [&] { return ImageUtilityHeatmapImpl::CreateHeatmap(source); });
}

void ImageUtilityHeatmap::CreateHeatmap(const ImagePtr& source, ImagePtr& destination)
{
    Forward(here, "CreateHeatmap", [&] { ImageUtilityHeatmapImpl::CreateHeatmap(source, destination); });
}

// Limits are floats here but whole numbers in SetHeatmapRange, so a limit of 0.5 can be given in
// this form alone.
ImagePtr ImageUtilityHeatmap::CreateHeatmap(const ImagePtr& source, float low, float high, HeatmapColor lowColor,
                                            HeatmapColor highColor, bool masking, uint32_t maskedValue)
{
    return Forward(here, "CreateHeatmap", [&] {
        return ImageUtilityHeatmapImpl::CreateHeatmap(source, low, high, lowColor, highColor, masking, maskedValue);
    });
}

void ImageUtilityHeatmap::GetHeatmapColorGradient(HeatmapColor& lowColor, HeatmapColor& highColor)
{
    Forward(here, "GetHeatmapColorGradient", [&] { ImageUtilityHeatmapImpl::GetHeatmapColorGradient(lowColor, highColor); });
}

// The colors go to the class, not to an object, so they are not tied to one caller.
void ImageUtilityHeatmap::SetHeatmapColorGradient(HeatmapColor lowColor, HeatmapColor highColor)
{
    Forward(here, "SetHeatmapColorGradient", [&] { ImageUtilityHeatmapImpl::SetHeatmapColorGradient(lowColor, highColor); });
}

void ImageUtilityHeatmap::GetHeatmapRange(uint32_t& start, uint32_t& end)
{
    Forward(here, "GetHeatmapRange", [&] { ImageUtilityHeatmapImpl::GetHeatmapRange(start, end); });
}

// Passes start and end on as they come; a start above the end is left for ImageUtilityHeatmapImpl
// to judge.
void ImageUtilityHeatmap::SetHeatmapRange(uint32_t start, uint32_t end)
{
    Forward(here, "SetHeatmapRange", [&] { ImageUtilityHeatmapImpl::SetHeatmapRange(start, end); });
}

} // namespace Vexmora

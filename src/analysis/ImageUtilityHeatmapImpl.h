/*
 * Static entry points for heat maps: the overloads without colours use the kept gradient and
 * range, while the one with colours replaces the gradient, takes its limits as arguments and
 * leaves the kept range alone.
 */
#pragma once

#include <vexmora/ImageUtilityHeatmap.h>

namespace Vexmora {

/// What ImageUtilityHeatmap forwards to. It keeps the process's gradient and range.
class ImageUtilityHeatmapImpl
{
public:
    static ImagePtr CreateHeatmap(const ImagePtr& srcImage);
    static void CreateHeatmap(const ImagePtr& srcImage, ImagePtr& destImage);
    static ImagePtr CreateHeatmap(const ImagePtr& srcImage, float low, float high, HeatmapColor lowColor, HeatmapColor highColor,
                                  bool masking, uint32_t maskedValue);

    static void GetHeatmapColorGradient(HeatmapColor& lowColor, HeatmapColor& highColor);
    static void SetHeatmapColorGradient(HeatmapColor lowColor, HeatmapColor highColor);
    static void GetHeatmapRange(uint32_t& start, uint32_t& end);
    static void SetHeatmapRange(uint32_t start, uint32_t end);
};

} // namespace Vexmora

#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>

#include <cstdint>

namespace Vexmora {

/// A gradient passes through all colours between its two ends, in this order or backwards.
enum HeatmapColor : int32_t {
    HEATMAP_COLOR_BLACK = 1,
    HEATMAP_COLOR_BLUE,
    HEATMAP_COLOR_CYAN,
    HEATMAP_COLOR_GREEN,
    HEATMAP_COLOR_YELLOW,
    HEATMAP_COLOR_RED,
    HEATMAP_COLOR_WHITE = 7
};

/// Shows values as colours: Mono8 becomes RGB8, Mono16 becomes RGB16. The gradient and its range are settings of the whole
/// process. Images are refused as ImageUtility says.
class VEXMORA_API ImageUtilityHeatmap
{
public:
    /// With the gradient and the range that are set: at first black to white over all values.
    static ImagePtr CreateHeatmap(const ImagePtr& source);
    /// The same into a destination with the source's size and offsets.
    static void CreateHeatmap(const ImagePtr& source, ImagePtr& destination);
    /// Samples up to `low` get `lowColor`, those from `high` on get `highColor`. With `masking`, samples that equal `maskedValue`
    /// are black. The two colours stay set, as by SetHeatmapColorGradient.
    static ImagePtr CreateHeatmap(const ImagePtr& source, float low, float high, HeatmapColor lowColor, HeatmapColor highColor,
                                  bool masking = false, uint32_t maskedValue = 0);

    /// @throws Exception VEXMORA_ERR_ERROR: no gradient was set and no heat map made yet
    static void GetHeatmapColorGradient(HeatmapColor& lowColor, HeatmapColor& highColor);
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the colours are equal, or one is none of the enumeration's values
    static void SetHeatmapColorGradient(HeatmapColor lowColor, HeatmapColor highColor);

    /// Where the gradient starts and ends, in per cent of the source's IImage::GetDataAbsoluteMax.
    static void GetHeatmapRange(uint32_t& start, uint32_t& end);
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: unless start < end <= 100
    static void SetHeatmapRange(uint32_t start, uint32_t end);
};

} // namespace Vexmora

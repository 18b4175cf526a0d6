#pragma once

#include <simulator/picture/ImageSettings.h>
#include <simulator/picture/PixelLayout.h>

#include <vector>

namespace Simulator {

/// A picture in a plain pixel format, prepared so that a frame costs no more than a copy. Rows that stand still are kept as they
/// are sent. Rows of the moving belt are kept longer than the image, and each frame takes another piece of them.
class PreparedImage
{
public:
    explicit PreparedImage(const ImageSettings& settings);

    /// Writes the frame with this number, as much of it as there is room for.
    void CopyFrame(uint64_t frame, std::span<uint8_t> out) const;

private:
    struct Still
    {
        size_t offset, size;
    };
    struct BeltRow
    {
        size_t offset, source;
    };

    void PrepareScene(const ImageSettings& settings, const PixelLayout& layout);
    void PreparePattern(const ImageSettings& settings);

    TestPattern m_pattern;
    size_t m_size, m_rowSize;
    std::vector<uint8_t> m_still, m_belt;
    std::vector<Still> m_stills;
    std::vector<BeltRow> m_beltRows;
    size_t m_beltStep = 0, m_beltSteps = 1; ///< bytes between two frames, and after how many frames the belt is where it was
};

} // namespace Simulator

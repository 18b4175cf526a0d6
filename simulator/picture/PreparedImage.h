#pragma once

#include <simulator/picture/PixelLayout.h>

#include <memory>
#include <mutex>
#include <vector>

namespace Simulator {

enum class TestPattern { Off, Increment, Sensor, FrameSequence }; ///< the entries of "TestPattern"

/// Everything that decides what a picture looks like.
struct ImageSettings
{
    const PixelFormat* format = nullptr;
    TestPattern pattern = TestPattern::Off;
    int width = 0, height = 0, offsetX = 0, offsetY = 0;
    int stepX = 1, stepY = 1; ///< sensor pixels per image pixel
    bool reverseX = false, reverseY = false;
    bool hasColour = false;
    double brightness = 1, blackLevel = 0, gamma = 1, red = 1, blue = 1;

    bool operator==(const ImageSettings&) const = default;
    size_t Size() const;
};

/// A picture prepared so that a frame of it costs no more than a copy: what stands still as it is sent, and the moving belts as
/// longer rows from which each frame takes another piece.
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

/// Keeps the latest prepared image of a camera.
class ImageMaker
{
public:
    std::shared_ptr<const PreparedImage> Prepare(const ImageSettings& settings);

private:
    std::mutex m_mutex; ///< guards both members; held while an image is prepared
    ImageSettings m_settings;
    std::shared_ptr<const PreparedImage> m_image;
};

} // namespace Simulator

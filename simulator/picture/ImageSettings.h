#pragma once

#include <simulator/base/Tables.h>

#include <string>

namespace Simulator {

enum class TestPattern { Off, Increment, Sensor, FrameSequence }; ///< the entries of "TestPattern"

/// What a stream shows. Only stereo cameras have more than the first sensor.
enum class View { FirstSensor, SecondSensor, Disparity };

/// How a stereo camera finds disparities, and how it writes them: disparity in pixels = value * scale + offset.
struct Matching
{
    double scale = 1, offset = 0;
    double range = 0;          ///< how many pixels are searched, from the offset on
    uint16_t invalidValue = 0; ///< of pixels without a disparity
    bool isFlawless = false;   ///< no holes and no speckles

    bool operator==(const Matching&) const = default;
};

/// Everything that decides what a picture looks like.
struct ImageSettings
{
    const PixelFormat* format = nullptr;
    TestPattern pattern = TestPattern::Off;
    int width = 0, height = 0, offsetX = 0, offsetY = 0;
    int stepX = 1, stepY = 1; ///< sensor pixels per image pixel
    bool reverseX = false, reverseY = false;
    bool hasColour = false;
    bool hasCrosstalk = false; ///< the colours are those of a real sensor, before any correction
    double brightness = 1, blackLevel = 0, gamma = 1, red = 1, blue = 1;
    std::string lookUpTable{}; ///< output for each input of eight bits; empty: none
    int jpegQuality = 0;
    View view = View::FirstSensor;
    Matching matching{};

    bool operator==(const ImageSettings&) const = default;
    /// Bytes of the pixels, before any compression.
    size_t Size() const { return size_t(width) * size_t(height) * size_t(format->BitsPerPixel()) / 8; }
};

} // namespace Simulator

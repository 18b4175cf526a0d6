/*
 * Does the costly work of a picture once, at construction, so that `CopyFrame` only has to copy or
 * fill bytes. The constructor either prepares a scene or falls back to counting bytes, and the
 * value left in `m_pattern` tells `CopyFrame` which way to go. For a scene, rows that stand still
 * lie in `m_still` at their place in the image, while belt rows lie in `m_belt` and are read from
 * a place that moves on with the frame number.
 */
#include <simulator/picture/PreparedImage.h>

#include <simulator/picture/Sensor.h>

#include <algorithm>
#include <cstring>
#include <numeric>

namespace Simulator {
namespace {

constexpr int pixelsPerFrame = 8; ///< how far the belt moves: a whole number of bytes in every format
constexpr int cycle = 256;        ///< the counting bytes repeat after so many

void Copy(std::span<uint8_t> out, size_t offset, const uint8_t* from, size_t size)
{
    // Keeps the subtraction below from wrapping around when the room ends before this piece
    // begins.
    if (offset < out.size())
        std::memcpy(out.data() + offset, from, std::min(size, out.size() - offset));
}

} // namespace

PreparedImage::PreparedImage(const ImageSettings& settings)
    : m_pattern(settings.pattern)
    , m_size(settings.Size())
    , m_rowSize(size_t(settings.width) * size_t(settings.format->BitsPerPixel()) / 8)
{
    const std::optional<PixelLayout> layout = PixelLayout::Of(*settings.format);
    const bool isPicture = m_pattern == TestPattern::Off || m_pattern == TestPattern::Sensor;
    const bool hasWholeSteps = settings.width > 0 && settings.width % pixelsPerFrame == 0; // commands can set any width
    if (isPicture && layout && hasWholeSteps)
        PrepareScene(settings, *layout);
    else
        PreparePattern(settings);
}

/// A row of counting bytes, longer than the image: each frame begins at its own place.
void PreparedImage::PreparePattern(const ImageSettings& settings)
{
    // A frame starts at one of the bytes 0 to 255, so 256 bytes more than the image keep its end
    // inside the row.
    m_still.resize(settings.Size() + cycle);
    std::iota(m_still.begin(), m_still.end(), uint8_t{0});
    if (m_pattern != TestPattern::FrameSequence)
        m_pattern = TestPattern::Increment;
}

void PreparedImage::PrepareScene(const ImageSettings& settings, const PixelLayout& layout)
{
    const Sensor sensor(settings, layout.IsPolarised());
    const int period = sensor.BeltPeriod();
    const size_t planes = size_t(layout.Planes());
    m_rowSize /= planes;
    m_still.resize(m_size);
    m_beltStep = m_rowSize * pixelsPerFrame / size_t(settings.width);
    m_beltSteps = size_t(period / pixelsPerFrame);
    // The largest shift is one step short of the full round, so a piece of `m_rowSize` bytes still
    // ends within the row.
    const size_t beltRowSize = m_rowSize + m_beltStep * m_beltSteps;

    std::vector<Sample> row(size_t(settings.width)), belt(size_t(settings.width + period));
    for (int plane = 0; plane < layout.Planes(); ++plane) {
        for (int y = 0; y < settings.height; ++y) {
            const size_t offset = size_t(plane * settings.height + y) * m_rowSize;
            if (sensor.ShowsBelt(y)) {
                sensor.ReadRow(y, belt);
                // Has to come before the resize, since the old size is where the new row starts.
                m_beltRows.push_back({offset, m_belt.size()});
                m_belt.resize(m_belt.size() + beltRowSize);
                layout.WriteRow(belt, plane, y, std::span(m_belt).last(beltRowSize));
                continue;
            }
            sensor.ReadRow(y, row);
            layout.WriteRow(row, plane, y, std::span(m_still).subspan(offset, m_rowSize));
            // Rows that follow each other become one piece, so a frame needs fewer copies.
            if (!m_stills.empty() && m_stills.back().offset + m_stills.back().size == offset)
                m_stills.back().size += m_rowSize;
            else
                m_stills.push_back({offset, m_rowSize});
        }
    }
}

void PreparedImage::CopyFrame(uint64_t frame, std::span<uint8_t> out) const
{
    const size_t room = std::min(out.size(), m_size);
    if (m_pattern == TestPattern::Increment) {
        std::memcpy(out.data(), m_still.data() + frame % cycle, room);
    } else if (m_pattern == TestPattern::FrameSequence) {
        std::memset(out.data(), uint8_t(frame), room);
    } else {
        for (const Still& still : m_stills)
            Copy(out, still.offset, m_still.data() + still.offset, still.size);
        // With one byte a pixel and a period of 640 pixels, a step is 8 bytes and there are 80
        // steps, so frame 81 reads from byte 8 on.
        const size_t shift = frame % m_beltSteps * m_beltStep;
        for (const BeltRow& row : m_beltRows)
            Copy(out, row.offset, m_belt.data() + row.source + shift, m_rowSize);
    }
}

} // namespace Simulator

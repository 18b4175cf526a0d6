#include <simulator/picture/PreparedImage.h>

#include <simulator/scene/Scenery.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numeric>

namespace Simulator {
namespace {

constexpr int pixelsPerFrame = 8; ///< by which the belt moves: a whole number of bytes in every format
constexpr int cycle = 256;        ///< of the counting byte pattern

/// Turns light into samples: exposure, gain, black level, gamma and the balance of the colours.
class Sensor
{
public:
    explicit Sensor(const ImageSettings& settings)
        : m_hasColour(settings.hasColour)
    {
        const double gains[] = {settings.red, 1, settings.blue};
        for (size_t channel = 0; channel < 3; ++channel) {
            for (size_t light = 0; light < levels; ++light) {
                const double value = static_cast<double>(light) / (levels - 1) * settings.brightness * gains[channel];
                const double seen = std::pow(std::min(value + settings.blackLevel, 1.), settings.gamma);
                m_response[channel][light] = static_cast<uint16_t>(std::lround(seen * 65535));
            }
        }
    }

    Sample operator()(const Light& light) const
    {
        if (m_hasColour)
            return {m_response[0][light.red], m_response[1][light.green], m_response[2][light.blue]};
        const uint16_t grey = m_response[1][(light.red * 77u + light.green * 150u + light.blue * 29u) >> 8];
        return {grey, grey, grey};
    }

private:
    static constexpr size_t levels = 4096;
    std::array<std::array<uint16_t, levels>, 3> m_response;
    bool m_hasColour;
};

/// Sensor coordinates of an image's columns or rows.
struct Axis
{
    int offset, step, count;
    bool reversed;

    int operator[](int i) const { return (offset + (reversed ? count - 1 - i : i)) * step; }
};

void ReadSceneRow(const Axis& columns, int y, bool bars, const Sensor& sensor, std::vector<Sample>& row)
{
    const Light* lights = nullptr;
    int station = -1;
    for (int i = 0; i < columns.count; ++i) {
        const int x = columns[i];
        if (x / Scenery::stationWidth != station) {
            station = x / Scenery::stationWidth;
            const Scenery::Picture& picture =
                bars ? Scenery::ColourBars() : Scenery::Station(station, y / Scenery::stationHeight);
            lights = picture.Row(y % Scenery::stationHeight);
        }
        row[static_cast<size_t>(i)] = sensor(lights[x % Scenery::stationWidth]);
    }
}

void ReadBeltRow(const Axis& columns, int y, const Sensor& sensor, std::vector<Sample>& row)
{
    const Light* lights = Scenery::Belt().Row(y);
    for (size_t i = 0; i < row.size(); ++i)
        row[i] = sensor(lights[(columns.offset + static_cast<int>(i)) * columns.step % Scenery::stationWidth]);
    if (columns.reversed)
        std::ranges::reverse(row);
}

/// Row of the belt that a sensor row shows, or -1.
int BeltRowAt(int y)
{
    const int row = y % Scenery::stationHeight - Scenery::beltTop;
    return row < Scenery::beltHeight ? std::max(row, -1) : -1;
}

void Copy(std::span<uint8_t> out, size_t offset, const uint8_t* from, size_t size)
{
    if (offset < out.size())
        std::memcpy(out.data() + offset, from, std::min(size, out.size() - offset));
}

} // namespace

size_t ImageSettings::Size() const
{
    return static_cast<size_t>(width) * static_cast<size_t>(height) * static_cast<size_t>(format->BitsPerPixel()) / 8;
}

PreparedImage::PreparedImage(const ImageSettings& settings)
    : m_pattern(settings.pattern)
    , m_size(settings.Size())
    , m_rowSize(static_cast<size_t>(settings.width) * static_cast<size_t>(settings.format->BitsPerPixel()) / 8)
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
    m_still.resize(settings.Size() + cycle);
    std::iota(m_still.begin(), m_still.end(), uint8_t{0});
    if (m_pattern != TestPattern::FrameSequence)
        m_pattern = TestPattern::Increment;
}

void PreparedImage::PrepareScene(const ImageSettings& settings, const PixelLayout& layout)
{
    const Sensor sensor(settings);
    const Axis columns{settings.offsetX, settings.stepX, settings.width, settings.reverseX};
    const Axis rows{settings.offsetY, settings.stepY, settings.height, settings.reverseY};
    const bool isBars = m_pattern == TestPattern::Sensor;
    const int period = Scenery::stationWidth / settings.stepX;
    const size_t planes = static_cast<size_t>(layout.Planes());
    m_rowSize /= planes;
    m_still.resize(m_size);
    m_beltStep = m_rowSize * pixelsPerFrame / static_cast<size_t>(settings.width);
    m_beltSteps = static_cast<size_t>(period / pixelsPerFrame);
    const size_t beltRowSize = m_rowSize + m_beltStep * m_beltSteps;

    std::vector<Sample> row(static_cast<size_t>(settings.width)), belt(static_cast<size_t>(settings.width + period));
    for (int plane = 0; plane < layout.Planes(); ++plane) {
        for (int y = 0; y < settings.height; ++y) {
            const size_t offset = static_cast<size_t>(plane * settings.height + y) * m_rowSize;
            const int beltRow = isBars ? -1 : BeltRowAt(rows[y]);
            if (beltRow >= 0) {
                ReadBeltRow(columns, beltRow, sensor, belt);
                m_beltRows.push_back({offset, m_belt.size()});
                m_belt.resize(m_belt.size() + beltRowSize);
                layout.WriteRow(belt, plane, y, std::span(m_belt).last(beltRowSize));
                continue;
            }
            ReadSceneRow(columns, rows[y], isBars, sensor, row);
            layout.WriteRow(row, plane, y, std::span(m_still).subspan(offset, m_rowSize));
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
        std::memset(out.data(), static_cast<uint8_t>(frame), room);
    } else {
        for (const Still& still : m_stills)
            Copy(out, still.offset, m_still.data() + still.offset, still.size);
        const size_t shift = frame % m_beltSteps * m_beltStep;
        for (const BeltRow& row : m_beltRows)
            Copy(out, row.offset, m_belt.data() + row.source + shift, m_rowSize);
    }
}

std::shared_ptr<const PreparedImage> ImageMaker::Prepare(const ImageSettings& settings)
{
    const std::lock_guard lock(m_mutex);
    if (!m_image || m_settings != settings) {
        m_image = std::make_shared<PreparedImage>(settings);
        m_settings = settings;
    }
    return m_image;
}

} // namespace Simulator

/*
 * Paints the pictures that cameras look at: a station full of test objects, and colour bars. The
 * paint functions work through a `Painter`, which mixes colours from 0 to 1 into the light levels
 * of a `Picture`; what is painted later covers what was there. `Wall` paints the station once and
 * gives each place on the wall its own copy with a number, made on first use under a lock. Callers
 * get references to finished pictures, so looking at them again costs no painting.
 */
#include <simulator/scene/Pictures.h>

#include <simulator/base/Lifetime.h>
#include <simulator/scene/Polarisation.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <mutex>
#include <numbers>
#include <string>
#include <string_view>

namespace Simulator::Scene {
namespace {

// Parts run from 0 for dark to 1 for full light. Sums may go beyond 1, as with a shine on top of a
// colour, and are cut only in `Level`.
struct Colour
{
    float red, green, blue;

    Colour operator*(float factor) const { return {red * factor, green * factor, blue * factor}; }
    Colour operator+(Colour other) const { return {red + other.red, green + other.green, blue + other.blue}; }
};

constexpr Colour Grey(float level) { return {level, level, level}; }

// Limits the value before the conversion, so that a colour brighter than 1 saturates instead of
// wrapping around. Adding a half rounds to the nearest level.
uint16_t Level(float value) { return uint16_t(std::clamp(value, 0.f, 1.f) * fullLight + 0.5f); }

/// Paints shapes with soft edges. A shape is a function of a point that answers how far inside the point lies, in pixels.
class Painter
{
public:
    explicit Painter(Picture& picture)
        : m_picture(picture)
    {}

    // Covers its pixels fully and cuts the area at the borders of the picture. The shade is asked
    // with picture coordinates, unlike in `Shape`, where they count from the centre.
    template <class Shade>
    void Fill(int left, int top, int width, int height, Shade&& shade)
    {
        for (int y = std::max(top, 0); y < std::min(top + height, stationHeight); ++y) {
            for (int x = std::max(left, 0); x < std::min(left + width, stationWidth); ++x)
                Put(x, y, shade(float(x), float(y)), 1);
        }
    }

    template <class Inside, class Shade>
    void Shape(float centreX, float centreY, float radius, Inside&& inside, Shade&& shade)
    {
        // One pixel more on each side leaves room for the soft edge. The radius only bounds the
        // search, the outline comes from `inside`.
        const int left = int(centreX - radius) - 1, top = int(centreY - radius) - 1;
        const int size = int(2 * radius) + 3;
        for (int y = std::max(top, 0); y < std::min(top + size, stationHeight); ++y) {
            // Columns aren't cut at the borders as rows are: `WrapColumn` brings them back into
            // the picture, so a part on the belt can cross the end and go on at the other side.
            for (int x = left; x < left + size; ++x) {
                const float dx = float(x) - centreX, dy = float(y) - centreY;
                // A point on the outline is covered by half. Half a pixel further in the cover is
                // full, half a pixel further out it is none.
                const float coverage = std::clamp(inside(dx, dy) + 0.5f, 0.f, 1.f);
                if (coverage > 0)
                    Put(WrapColumn(x), y, shade(dx, dy), coverage);
            }
        }
    }

    void Rectangle(int left, int top, int width, int height, Colour colour)
    {
        Fill(left, top, width, height, [colour](float, float) { return colour; });
    }

    void Rectangle(const Box& box, Colour colour) { Rectangle(box.left, box.top, box.width, box.height, colour); }

    // Brightens what is already painted, so it has to run after the things it shall lie upon. The
    // box isn't cut to the picture and must lie within it.
    void AddWhite(const Box& box, float (*brightness)(int x, int y))
    {
        for (int y = box.top; y < box.top + box.height; ++y) {
            for (int x = box.left; x < box.left + box.width; ++x) {
                const Light old = m_picture(x, y);
                const Colour colour = Colour{float(old.red), float(old.green), float(old.blue)} * (1.f / fullLight);
                Put(x, y, colour + Grey(brightness(x, y)), 1);
            }
        }
    }

    void Text(int left, int top, int scale, std::string_view text, Colour colour);

private:
    void Put(int x, int y, Colour colour, float coverage)
    {
        Light& pixel = m_picture(x, y);
        // Old level 40 and new level 80 at a coverage of 0.25 give 30 + 20 = 50. At full coverage
        // nothing of the old level remains.
        const auto mix = [coverage](uint16_t old, float value) {
            return uint16_t(float(old) * (1 - coverage) + float(Level(value)) * coverage);
        };
        pixel = {mix(pixel.red, colour.red), mix(pixel.green, colour.green), mix(pixel.blue, colour.blue)};
    }

    // Only borrowed: the picture must outlive the painter.
    Picture& m_picture;
};

struct Glyph
{
    char character;
    std::array<uint8_t, 7> rows; ///< five columns, the left one in the highest of five bits
};

// Capital letters and digits only. `Text` searches the table from the front, so the order of
// entries is free.
constexpr Glyph glyphs[] = {
    {'A', {14, 17, 17, 31, 17, 17, 17}}, {'B', {30, 17, 17, 30, 17, 17, 30}}, {'C', {14, 17, 16, 16, 16, 17, 14}},
    {'D', {30, 17, 17, 17, 17, 17, 30}}, {'E', {31, 16, 16, 30, 16, 16, 31}}, {'F', {31, 16, 16, 30, 16, 16, 16}},
    {'G', {14, 17, 16, 23, 17, 17, 14}}, {'H', {17, 17, 17, 31, 17, 17, 17}}, {'I', {14, 4, 4, 4, 4, 4, 14}},
    {'J', {7, 2, 2, 2, 2, 18, 12}},      {'K', {17, 18, 20, 24, 20, 18, 17}}, {'L', {16, 16, 16, 16, 16, 16, 31}},
    {'M', {17, 27, 21, 21, 17, 17, 17}}, {'N', {17, 25, 21, 19, 17, 17, 17}}, {'O', {14, 17, 17, 17, 17, 17, 14}},
    {'P', {30, 17, 17, 30, 16, 16, 16}}, {'Q', {14, 17, 17, 17, 21, 18, 13}}, {'R', {30, 17, 17, 30, 20, 18, 17}},
    {'S', {15, 16, 16, 14, 1, 1, 30}},   {'T', {31, 4, 4, 4, 4, 4, 4}},       {'U', {17, 17, 17, 17, 17, 17, 14}},
    {'V', {17, 17, 17, 17, 17, 10, 4}},  {'W', {17, 17, 17, 21, 21, 27, 17}}, {'X', {17, 17, 10, 4, 10, 17, 17}},
    {'Y', {17, 17, 10, 4, 4, 4, 4}},     {'Z', {31, 1, 2, 4, 8, 16, 31}},     {'0', {14, 17, 19, 21, 25, 17, 14}},
    {'1', {4, 12, 4, 4, 4, 4, 14}},      {'2', {14, 17, 1, 6, 8, 16, 31}},    {'3', {31, 2, 4, 2, 1, 17, 14}},
    {'4', {2, 6, 10, 18, 31, 2, 2}},     {'5', {31, 16, 30, 1, 1, 17, 14}},   {'6', {6, 8, 16, 30, 17, 17, 14}},
    {'7', {31, 1, 2, 4, 8, 8, 8}},       {'8', {14, 17, 17, 14, 17, 17, 14}}, {'9', {14, 17, 17, 15, 1, 2, 12}},
};

void Painter::Text(int left, int top, int scale, std::string_view text, Colour colour)
{
    // The sixth column is the gap between two characters.
    constexpr int columns = 5, advance = 6;
    for (const char character : text) {
        // A character without a glyph, such as a space, paints nothing but still takes its width.
        const Glyph* glyph = std::ranges::find(glyphs, character, &Glyph::character);
        for (int row = 0; glyph != std::end(glyphs) && row < 7; ++row) {
            for (int column = 0; column < columns; ++column) {
                // The left column is bit 4: a row of 16 sets that column alone, a row of 1 only
                // the right one.
                if (glyph->rows[size_t(row)] >> (columns - 1 - column) & 1)
                    Rectangle(left + column * scale, top + row * scale, scale, scale, colour);
            }
        }
        left += advance * scale;
    }
}

// Answers the distance to the rim, positive inside and negative outside, as `Shape` expects.
auto Disc(float radius)
{
    return [radius](float x, float y) { return radius - std::hypot(x, y); };
}

void PaintBall(Painter& painter, const Circle& ball, Colour colour)
{
    const float x = ball.x, y = ball.y, radius = ball.radius;
    // The shadow comes first, so that the ball covers the part of it that lies beneath.
    painter.Shape(x + 8, y + 10, radius, Disc(radius), [](float, float) { return Grey(0.28f); });
    painter.Shape(x, y, radius, Disc(radius), [=](float dx, float dy) {
        // Height of a sphere over this point, 1 in the middle and 0 at the rim. The soft edge
        // reaches a little beyond the radius, where the root would otherwise be of a negative
        // number.
        const float height = std::sqrt(std::max(0.f, radius * radius - dx * dx - dy * dy)) / radius;
        // Light falls from the upper left, where both dx and dy are negative. The middle of the
        // ball gets 0.7.
        const float light = std::max(0.f, (-dx - dy) / radius * 0.5f + height * 0.7f);
        // The high power leaves a small bright spot: a light of 1 gives 0.8, while the 0.7 of the
        // middle gives almost nothing.
        const float shine = std::pow(std::min(light, 1.f), 24.f) * 0.8f;
        return colour * (0.12f + 0.88f * light) + Grey(shine);
    });
}

void PaintStar(Painter& painter)
{
    // The pattern ends 6 pixels before the rim of the disc, which leaves a pale ring around it.
    constexpr float spokes = 36, x = starDisc.x, y = starDisc.y, radius = starDisc.radius - 6;
    painter.Shape(x, y, starDisc.radius, Disc(starDisc.radius), [](float, float) { return Grey(0.92f); });
    painter.Shape(x, y, radius, Disc(radius), [=](float dx, float dy) {
        const float distance = std::max(std::hypot(dx, dy), 0.5f);
        // 36 spokes make 18 waves around the circle, half of them dark. The whole number of waves
        // hides the jump of the angle from pi to -pi.
        const float wave = std::sin(std::atan2(dy, dx) * spokes / 2);
        // At distance 9 the factor is 1, so the full contrast is reached from there on, and
        // further in it fades towards grey.
        const float sharpness = distance * 4 / spokes; // keeps the edges one pixel soft, and the middle grey
        return Grey(0.5f + 0.45f * std::clamp(wave * sharpness, -1.f, 1.f));
    });
}

void PaintPatches(Painter& painter)
{
    constexpr std::array<uint32_t, 24> colours = {0x735244, 0xC29682, 0x627A9D, 0x576C43, 0x8580B1, 0x67BDAA, 0xD67E2C, 0x505BA6,
                                                  0xC15A63, 0x5E3C6C, 0x9DBC40, 0xE0A32E, 0x383D96, 0x469449, 0xAF363C, 0xE7C71F,
                                                  0xBB5695, 0x0885A1, 0xF3F3F2, 0xC8C8C8, 0xA0A0A0, 0x7A7A79, 0x555555, 0x343434};
    // Patches of 32 pixels at steps of 35 leave gaps of 3. Patch 7 lies in column 1 of row 1,
    // counted from 0.
    constexpr int size = 32, step = 35, columns = 6, left = patchBoard.left + 4, top = patchBoard.top + 4;
    painter.Rectangle(patchBoard, Grey(0.06f));
    for (int i = 0; i < int(colours.size()); ++i) {
        const uint32_t rgb = colours[size_t(i)];
        const auto part = [rgb](int shift) { return float(rgb >> shift & 0xFF) / 255; };
        painter.Rectangle(left + i % columns * step, top + i / columns * step, size, size, {part(16), part(8), part(0)});
    }
}

/// Lines and gaps of 4, 3, 2 and 1 pixels, upright and lying.
void PaintLines(Painter& painter)
{
    constexpr int left = lineChart.left + 4, top = lineChart.top + 4;
    painter.Rectangle(lineChart, Grey(0.92f));
    int x = left;
    for (int width = 4; width > 0; --width) {
        // A step of twice the width makes each gap as wide as its line. The four groups with their
        // spaces take 104 pixels, so the lying lines, which start at 110, stay clear of them.
        for (int line = 0; line < 4; ++line, x += 2 * width)
            painter.Rectangle(x, top, width, 72, Grey(0.05f));
        x += 6;
    }
    int y = top;
    for (int width = 4; width > 0; --width) {
        for (int line = 0; line < 2; ++line, y += 2 * width)
            painter.Rectangle(left + 110, y, 94, width, Grey(0.05f));
        y += 4;
    }
}

// Slanting stripes between 0.7 and 1 times the base colour.
Colour Steel(float x, float y) { return Colour{0.70f, 0.73f, 0.78f} * (0.85f + 0.15f * std::sin((x - y) * 0.12f)); }

void PaintPart(Painter& painter, int number)
{
    constexpr Colour colours[] = {{0.90f, 0.62f, 0.10f}, {0.12f, 0.45f, 0.80f}, {0.80f, 0.16f, 0.22f}};
    // Three parts in a row share a colour: 0 to 2 take the first, 3 to 5 the second, and part 9
    // begins again. Nuts are painted in steel instead.
    const Colour colour = colours[number / 3 % 3];
    const PartKind kind = KindOfPart(number);
    const Circle place = PlaceOfPart(number);
    painter.Shape(
        place.x, place.y, place.radius, [kind](float dx, float dy) { return InsidePart(kind, dx, dy); },
        [=](float dx, float dy) { return kind == PartKind::Nut ? Steel(dx, dy) : colour * (1 - 0.004f * (dx + dy)); });
}

// The picture must join up at its left and right ends, because a camera sees the belt rows repeat
// after one station width.
void PaintBelt(Painter& painter)
{
    painter.Fill(belt.left, belt.top, belt.width, belt.height, [](float x, float y) {
        const bool isEdge = y < belt.top + 6 || y >= belt.top + belt.height - 6;
        const float ribs = std::sin(x * std::numbers::pi_v<float> / 8); // 40 ribs, so that the ends fit
        // The blocks of the edges are 16 pixels wide, and an even number of them fits the width,
        // so light and dark also alternate across the ends.
        return isEdge ? Grey(int(x / 16) % 2 ? 0.75f : 0.12f) : Grey(0.20f + 0.025f * ribs);
    });
    for (int part = 0; part < partCount; ++part)
        PaintPart(painter, part);
}

/// Dark enough that the glare doesn't saturate the pixels whose polarisers let it through.
void PaintGlossyLabel(Painter& painter)
{
    painter.Rectangle(glossyLabel, {0.04f, 0.06f, 0.16f});
    painter.Text(glossyLabel.left + 6, glossyLabel.top + 11, 3, "GLOSS", {0.38f, 0.34f, 0.10f});
    painter.Text(glossyLabel.left + 6, glossyLabel.top + 44, 3, "LOT 7", {0.38f, 0.34f, 0.10f});
    // Comes last, so that the glare lies over the letters as well as over the ground.
    painter.AddWhite(glossyLabel, GlareAt);
}

// The order matters where things overlap, as each one covers what was painted before it. The
// number of the station is left out here and added by `Wall`.
Picture PaintStation()
{
    Picture picture;
    Painter painter(picture);
    painter.Fill(0, 0, stationWidth, stationHeight, [](float x, float y) {
        // Brightest at column 320 and row 200 with 0.66, and darker by 0.22 for every 320 pixels
        // away from there.
        const float light = 0.66f - 0.22f * std::hypot((x - 320) / 320, (y - 200) / 320);
        return Colour{light * 0.97f, light, light * 1.04f};
    });
    // Lines at the top and the left are enough, as the next stations on the wall bring those for
    // the other two sides.
    painter.Rectangle(0, 0, stationWidth, 2, Grey(0.25f));
    painter.Rectangle(0, 0, 2, stationHeight, Grey(0.25f));

    painter.Text(24, 22, 6, "VEXMORA", Grey(0.08f));
    painter.Text(26, 108, 1, "THE QUICK BROWN FOX JUMPS OVER 13 LAZY DOGS", Grey(0.08f));
    PaintPatches(painter);
    PaintStar(painter);
    PaintBall(painter, balls[0], {0.92f, 0.12f, 0.10f});
    PaintBall(painter, balls[1], {0.10f, 0.72f, 0.20f});
    PaintBall(painter, balls[2], {0.12f, 0.25f, 0.92f});
    PaintLines(painter);
    PaintGlossyLabel(painter);
    for (const Box& filter : filters)
        painter.Rectangle(filter, Grey(0.36f));
    PaintBelt(painter);

    // Runs from 0 at column 184 to exactly 1 at column 623, the last one of the strip.
    painter.Fill(184, 304, 440, 18, [](float x, float) { return Grey((x - 184) / 439); });
    // Sixteen even steps of 27.5 pixels each, from 0/15 to 15/15, below the smooth ramp for
    // comparison.
    painter.Fill(184, 322, 440, 18, [](float x, float) { return Grey(std::floor((x - 184) / 27.5f) / 15); });
    painter.Shape(
        372, 266, 24, // an edge a few degrees off the upright
        [](float x, float y) { return 16 - std::max(std::abs(x + 0.09f * y), std::abs(y - 0.09f * x)); },
        [](float, float) { return Grey(0.1f); });
    return picture;
}

Picture PaintColourBars()
{
    Picture picture;
    Painter painter(picture);
    for (int bar = 0; bar < 8; ++bar) { // white, yellow, cyan, green, magenta, red, blue, black
        // Each bit of the number takes one colour away: 1 blue, 2 red, 4 green. Bar 3 lacks blue
        // and red and so is green.
        const Colour colour{bar & 2 ? 0.f : 1.f, bar & 4 ? 0.f : 1.f, bar & 1 ? 0.f : 1.f};
        painter.Rectangle(bar * stationWidth / 8, 0, stationWidth / 8, stationHeight * 3 / 4, colour);
    }
    painter.Fill(0, stationHeight * 3 / 4, stationWidth, stationHeight / 4,
                 [](float x, float) { return Grey(x / (stationWidth - 1)); });
    return picture;
}

/// The stations of the wall. Each gets its number when a camera first looks at it.
class Wall
{
public:
    const Picture& Station(int column, int row)
    {
        // The wall repeats after four stations in both directions: column 5 in row 1 is number 5
        // and carries the label 06. Neither argument may be negative.
        const int number = row % rows * columns + column % columns;
        // Held while the copy is made and labelled, so that no other thread sees a station without
        // its number or makes it twice. The reference stays good after the lock is gone, since a
        // station is never replaced.
        const std::lock_guard lock(m_mutex);
        std::unique_ptr<Picture>& station = m_stations[size_t(number)];
        if (!station) {
            // Copies the finished painting, so a new station costs only its label.
            station = std::make_unique<Picture>(m_unnumbered);
            const std::string label = "STATION " + std::to_string((number + 1) / 10) + std::to_string((number + 1) % 10);
            Painter(*station).Text(26, 76, 3, label, {0.75f, 0.10f, 0.08f});
        }
        return *station;
    }

private:
    static constexpr int columns = 4, rows = 4;

    const Picture m_unnumbered = PaintStation();
    std::mutex m_mutex; ///< guards the stations
    // Empty until a station is first asked for.
    std::array<std::unique_ptr<Picture>, size_t{columns} * rows> m_stations;
};

} // namespace

const Picture& StationPicture(int column, int row)
{
    // A wall holds a mutex and can't be moved, hence the function that makes one in place. Being a
    // local static, it is set up once even when several threads come first.
    static Wall& wall = Lifetime::UntilUnload([] { return Wall(); });
    return wall.Station(column, row);
}

const Picture& ColourBars()
{
    static const Picture& bars = Lifetime::UntilUnload(PaintColourBars);
    return bars;
}

} // namespace Simulator::Scene

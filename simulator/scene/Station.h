#pragma once

#include <cstddef>
#include <vector>

/// What the cameras look at: a wall of inspection stations with test charts, each above a conveyor belt. All stations are alike
/// but for their numbers. Places are given in pixels of the sensor, from a station's top left corner.
namespace Simulator::Scene {

constexpr int stationWidth = 640, stationHeight = 512;

/// One value for every pixel of a station.
template <class Value>
class Plane
{
public:
    Value& operator()(int x, int y) { return m_values[Index(x, y)]; }
    const Value& operator()(int x, int y) const { return m_values[Index(x, y)]; }

private:
    static size_t Index(int x, int y) { return size_t(y) * stationWidth + size_t(x); }

    std::vector<Value> m_values = std::vector<Value>(size_t{stationWidth} * stationHeight);
};

/// The column of a station that any column of the wall falls on.
constexpr int WrapColumn(int x) { return (x % stationWidth + stationWidth) % stationWidth; }

struct Box
{
    int left, top, width, height;

    constexpr bool HoldsRow(int y) const { return y >= top && y < top + height; }
    constexpr bool Holds(int x, int y) const { return HoldsRow(y) && x >= left && x < left + width; }
};

struct Circle
{
    float x, y, radius;

    /// The square of a pixel's distance from the centre, in radii: up to 1 inside the circle.
    float Reach(int column, int row) const
    {
        const float dx = float(column) - x, dy = float(row) - y;
        return (dx * dx + dy * dy) / (radius * radius);
    }
};

// The things that have a depth or a polarisation besides their colours.
constexpr Box patchBoard{408, 18, 215, 145}, lineChart{408, 180, 214, 80}, glossyLabel{296, 24, 100, 76};
constexpr Box filters[] = {{24, 296, 48, 48}, {76, 296, 48, 48}, {128, 296, 48, 48}};
constexpr Circle starDisc{96, 208, 76};
constexpr Circle balls[] = {{226, 180, 40}, {320, 180, 40}, {273, 250, 40}};

/// The belt, as it stands in frame 0. Its ends fit together, so that its rows can be read from any column on.
constexpr Box belt{0, 352, stationWidth, 112};
constexpr int partCount = 8, partSpacing = stationWidth / partCount;

/// A circle that encloses a part on the belt.
constexpr Circle PlaceOfPart(int number) { return {(float(number) + 0.5f) * partSpacing, belt.top + belt.height / 2.f, 38}; }

enum class PartKind { Nut, Washer, Gear };
constexpr PartKind KindOfPart(int number) { return static_cast<PartKind>(number % 3); }

/// How many pixels a point lies inside a part, negative outside. The point is given from the part's centre.
float InsidePart(PartKind kind, float dx, float dy);

} // namespace Simulator::Scene

#include <simulator/scene/Stereo.h>

#include <simulator/base/Lifetime.h>

#include <algorithm>
#include <cmath>
#include <random>

namespace Simulator::Scene {
namespace {

// Depths in metres.
constexpr float wallDepth = 2, boardDepth = 1.6f, starDepth = 1.5f, ballCentreDepth = 1.25f, beltDepth = 1.5f, partDepth = 1.2f;
constexpr float chartLeftDepth = 1.6f, chartRightDepth = 1.2f;

float DepthOnBelt(int x, int y)
{
    const int part = x / partSpacing;
    const Circle place = PlaceOfPart(part);
    return InsidePart(KindOfPart(part), float(x) - place.x, float(y) - place.y) >= 0 ? partDepth : beltDepth;
}

/// The chart is flat and turned about its upright axis, so the reciprocal of its depth grows evenly from column to column.
float DepthOnLineChart(int x)
{
    return 1 / std::lerp(1 / chartLeftDepth, 1 / chartRightDepth, float(x - lineChart.left) / (lineChart.width - 1));
}

float DepthAt(int x, int y)
{
    if (belt.Holds(x, y))
        return DepthOnBelt(x, y);
    if (lineChart.Holds(x, y))
        return DepthOnLineChart(x);
    if (patchBoard.Holds(x, y))
        return boardDepth;
    if (starDisc.Reach(x, y) <= 1)
        return starDepth;
    for (const Circle& ball : balls) {
        const float radiusInMetres = ball.radius * ballCentreDepth / float(focalLength);
        if (const float reach = ball.Reach(x, y); reach <= 1)
            return ballCentreDepth - radiusInMetres * std::sqrt(1 - reach);
    }
    return wallDepth;
}

Plane<float> MakeTrueDisparities()
{
    Plane<float> disparities;
    for (int y = 0; y < stationHeight; ++y) {
        for (int x = 0; x < stationWidth; ++x)
            disparities(x, y) = float(baseline * focalLength) / DepthAt(x, y);
    }
    return disparities;
}

/// Left of a near thing lies a strip that the thing hides from the second sensor.
void CutHiddenStrips(const Plane<float>& truth, Plane<float>& matched)
{
    for (int y = 0; y < stationHeight; ++y) {
        float leftmostSeen = stationWidth; // the second sensor's first column that things further right take up
        for (int x = stationWidth - 1; x >= 0; --x) {
            const float seenAt = float(x) - truth(x, y);
            if (seenAt >= leftmostSeen)
                matched(x, y) = noDisparity;
            leftmostSeen = std::min(leftmostSeen, seenAt);
        }
    }
}

/// Whether a nearer thing reaches to within `distance` rows and columns of a pixel.
bool IsBesideThing(const Plane<float>& truth, int x, int y, int distance)
{
    constexpr float smallestEdge = 2;
    for (const int dy : {-distance, 0, distance}) {
        for (const int dx : {-distance, 0, distance}) {
            if (truth(WrapColumn(x + dx), std::clamp(y + dy, 0, stationHeight - 1)) - truth(x, y) > smallestEdge)
                return true;
        }
    }
    return false;
}

/// A matcher's window that reaches over an edge finds no clear match: a seam on the far side of every edge stays empty. The
/// edge itself has the contrast that a matcher needs, so the pixels that touch it keep their disparity.
void CutSeams(const Plane<float>& truth, Plane<float>& matched)
{
    constexpr int seamWidth = 2;
    for (int y = 0; y < stationHeight; ++y) {
        for (int x = 0; x < stationWidth; ++x) {
            if (IsBesideThing(truth, x, y, 1 + seamWidth) && !IsBesideThing(truth, x, y, 1))
                matched(x, y) = noDisparity;
        }
    }
}

/// Small squares of false matches above the belt, the same in every run.
void ScatterSpeckles(Plane<float>& matched)
{
    constexpr int count = 24, smallest = 2, largest = 7;
    constexpr int leastWrong = 52, mostWrong = 66; // nearer than anything in the scene
    std::minstd_rand random(2448);
    const auto between = [&](int least, int most) { return least + int(random() % unsigned(most - least + 1)); };
    for (int speckle = 0; speckle < count; ++speckle) {
        const int size = between(smallest, largest);
        const int left = between(0, stationWidth - size), top = between(0, belt.top - size);
        const auto wrong = float(between(leastWrong, mostWrong));
        for (int y = top; y < top + size; ++y)
            std::fill_n(&matched(left, y), size, wrong);
    }
}

Plane<float> MakeMatchedDisparities()
{
    Plane<float> matched = TrueDisparities();
    CutHiddenStrips(TrueDisparities(), matched);
    CutSeams(TrueDisparities(), matched);
    ScatterSpeckles(matched);
    return matched;
}

/// Of two pixels that land in one place the later is the nearer, and hides the earlier. What only the second sensor sees, right
/// of a near thing, repeats a pixel of the background that is clear of the thing's soft edge.
Plane<int> MakeColumnsOfFirstSensor()
{
    const Plane<float>& truth = TrueDisparities();
    constexpr int softEdge = 3;
    Plane<int> columns;
    for (int y = 0; y < stationHeight; ++y) {
        const auto seenAt = [&](int x) { return x - int(std::lround(truth(WrapColumn(x), y))); };
        for (int x = 0; x < stationWidth; ++x) {
            for (int uncovered = seenAt(x - 1) + 1; uncovered < seenAt(x); ++uncovered)
                columns(WrapColumn(uncovered), y) = WrapColumn(x + softEdge);
            columns(WrapColumn(seenAt(x)), y) = x;
        }
    }
    return columns;
}

} // namespace

const Plane<float>& TrueDisparities()
{
    static const Plane<float>& disparities = Lifetime::UntilUnload(MakeTrueDisparities);
    return disparities;
}

const Plane<float>& MatchedDisparities()
{
    static const Plane<float>& disparities = Lifetime::UntilUnload(MakeMatchedDisparities);
    return disparities;
}

const Plane<int>& ColumnsOfFirstSensor()
{
    static const Plane<int>& columns = Lifetime::UntilUnload(MakeColumnsOfFirstSensor);
    return columns;
}

} // namespace Simulator::Scene

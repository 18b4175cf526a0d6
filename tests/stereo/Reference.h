/*
 * Declares the reference filters and the grid they work on, a picture stored row by row. The
 * caller supplies values to match width and height, since the grid does not check this.
 */
#pragma once

#include <cstdint>
#include <vector>

/// The disparity filters as slowly and plainly as they can be written, pixel by pixel.
namespace Reference {

template <class Value>
struct Grid
{
    int width, height;
    std::vector<Value> values;

    bool Has(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }
    // Throws beyond the last value, but not beyond a row: in a grid 4 wide, (4, 0) reads (0, 1).
    // Call Has first where a coordinate may lie outside.
    Value& operator()(int x, int y) { return values.at(y * width + x); }
    Value operator()(int x, int y) const { return values.at(y * width + x); }
};
using Disparities = Grid<uint16_t>;
using Greys = Grid<uint8_t>;

Greys Gradient(const Greys& picture);
Disparities FillHoles(const Disparities& source, float invalid, const Greys& gradient, float threshold, int distance);
Disparities DomainTransform(const Disparities& source, const Greys& guide, float spatialSigma, float rangeSigma, int iterations);
Disparities JointBilateral(const Disparities& source, const Greys& guide, float spatialSigma, float rangeSigma, int radius);
Disparities RemoveSpeckles(const Disparities& source, int maximumSize, int maximumDifference, uint16_t newValue);

} // namespace Reference

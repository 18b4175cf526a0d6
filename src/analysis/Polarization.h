#pragma once
// The loops of the polarisation utilities.

#include <analysis/SampleSpan.h>

#include <array>

namespace Vexmora::Polarization {

/// The four pictures that a polarisation sensor takes at once, as they lie in one buffer.
struct Quadrants
{
    /// A sensor's own picture, in which each cell of 2 x 2 pixels has a sample of every quadrant.
    static Quadrants InCells(const uint8_t* pixels, size_t width, size_t height);
    /// A picture whose quarters are the quadrants, each in the corner that it has in a cell.
    static Quadrants InQuarters(const uint8_t* pixels, size_t width, size_t height, size_t channels);

    const uint8_t* pixels;
    std::array<size_t, 4> starts; ///< where the first sample of each lies, by PolarizationQuadrant
    size_t step;                  ///< from one sample of a quadrant to the next: 1 or 2
    size_t rowStep;
    size_t rowLength; ///< samples
    size_t rows;
};

/// Copies quadrants from cells into the quarters of a picture. An odd last column or row of it becomes black.
void SplitPolarQuadrants(const Quadrants& quadrants, uint8_t* picture, size_t width, size_t height);

// Each of these fills rows * rowLength samples.

void FindAngle(const Quadrants& quadrants, SampleSpan<float> result); ///< radians, from 0 up to π
void FindDegree(const Quadrants& quadrants, SampleSpan<float> result);
void FindStokesS0(const Quadrants& quadrants, SampleSpan<int16_t> result);
void FindStokesS1(const Quadrants& quadrants, SampleSpan<int16_t> result);
void FindStokesS2(const Quadrants& quadrants, SampleSpan<int16_t> result);
void FindDarkest(const Quadrants& quadrants, SampleSpan<uint8_t> result);
void Extract(const Quadrants& quadrants, size_t quadrant, SampleSpan<uint8_t> result); ///< of quadrants in cells

} // namespace Vexmora::Polarization

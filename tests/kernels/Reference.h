#pragma once
// Every demosaic algorithm once more, pixel by pixel and as slowly as it is plain.

#include <tests/kernels/Picture.h>

#include <array>
#include <vector>

namespace Reference {

struct Mosaic
{
    int height = 0;
    int width = 0;
    int depth = 8; ///< 8 or 16 bits a sample
    Vexmora::BayerTilePattern pattern{};
    std::vector<int> samples{};

    int At(int y, int x) const { return samples.at(std::size_t(y) * width + x); }
    char Colour(int y, int x) const { return std::array{"RGGB", "GRBG", "GBRG", "BGGR"}[int(pattern)][y % 2 * 2 + x % 2]; }
};

/// The pixels of an image in elements of `elementDepth` bits.
std::vector<Pixel> Demosaic(const Mosaic& mosaic, Vexmora::DemosaicAlgorithm algorithm, int elementDepth);

} // namespace Reference

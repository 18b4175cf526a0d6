#pragma once
// The codes with which the colour kernels are called and answer.

#include <cstdint>

namespace Vexmora {

/// Layout of a packed buffer: rows follow each other without a gap, every pixel takes all its elements.
enum class KernelPixelFormat : std::int32_t {
    Bayer8 = 0,  ///< one sample a pixel
    Bayer16 = 1, ///< one 16-bit sample a pixel, in host byte order, over its full range
    BGR8 = 2,
    BGRa8 = 3, ///< in this and the other layouts with an "a" the kernels leave the fourth element as it was, unless asked
    BGR16 = 4,
    BGRa16 = 5,
    RGB8 = 6,
    RGBa8 = 7,
    RGB16 = 8,
    RGBa16 = 9
};

/// What a demosaic does with the fourth element of its pixels.
enum class FourthElement {
    Untouched, ///< neither read nor written, so that another thread may fill it meanwhile
    Opaque     ///< set to its highest value: whole pixels are stored several times faster
};

/// Colours of the top left 2x2 cell of a mosaic, read row by row.
enum class BayerTilePattern : std::int32_t { RGGB = 0, GRBG = 1, GBRG = 2, BGGR = 3 };

/// How the missing colours of a mosaic are found. All of them share the rows of large pictures with the other cores, and the
/// bytes don't depend on that. Each "Parallel" writes those of its twin; BilinearParallel alone differs from Bilinear in the
/// rounding of some greens.
enum class DemosaicAlgorithm : std::int32_t {
    Replicate2x2 = 0,
    Replicate2x2Parallel = 1,
    Window2x2 = 2,
    Bilinear = 3,
    BilinearEvenRows = 4, ///< rows 0, 2, 4, … and the last one of Bilinear
    BilinearOddRows = 5,  ///< the rows that BilinearEvenRows leaves out
    BilinearParallel = 6,
    EdgeSensing = 7,
    GradientCorrectedLinear = 8,
    GradientCorrectedLinearParallel = 10,
    DirectionalFilter = 11,
    DirectionalFilterParallel = 12,
    WeightedDirectional = 13,
    VNG = 14,
    VNGParallel = 15
};

enum class KernelStatus : std::int32_t {
    Ok = 0,
    BadPattern = 1,
    OddHeight = 2,
    OddWidth = 3,
    PatternNotSupported = 4, ///< a bad pattern, as WeightedDirectional reports it
    BadArgument = 6          ///< no such algorithm or pair of layouts, no buffer, or an image too small for the algorithm
};

} // namespace Vexmora

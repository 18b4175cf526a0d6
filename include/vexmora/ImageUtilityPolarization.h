#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/Handles.h>

#include <cstdint>

namespace Vexmora {

/// One of the four polarisers of a cell, by its angle in degrees.
enum PolarizationQuadrant : int32_t {
    POLARIZATION_QUADRANT_0 = 0,  ///< bottom right
    POLARIZATION_QUADRANT_45,     ///< top right
    POLARIZATION_QUADRANT_90,     ///< top left
    POLARIZATION_QUADRANT_135 = 3 ///< bottom left
};

/// Evaluates Polarized8 and BayerRGPolarized8 images, in which every cell of 2 x 2 pixels lies behind four polarisers. I0, I45,
/// I90 and I135 stand for the samples of a cell.
///
/// A result has one pixel for each cell: half the source's width and height, rounded down. Its pixel format is given below, first
/// for a monochrome source, then for a colour one. A colour source needs a width and a height that are multiples of 4 for its
/// colours to be right. They are interpolated by `algorithm`, where COLOR_PROCESSING_REPLICATE_2X2 stands for what a new
/// ImageProcessor would use.
///
/// Images are refused as ImageUtility says; polarised formats of more than 8 bits with VEXMORA_ERR_NOT_IMPLEMENTED.
class VEXMORA_API ImageUtilityPolarization
{
public:
    /// The angle of linear polarisation in radians, from 0 up to π: Mono32f or RGB32f.
    static ImagePtr CreateAolp(const ImagePtr& source, ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);
    static void CreateAolp(const ImagePtr& source, ImagePtr& destination,
                           ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);

    /// The degree of linear polarisation, from 0 to 1: Mono32f or RGB32f.
    static ImagePtr CreateDolp(const ImagePtr& source, ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);
    static void CreateDolp(const ImagePtr& source, ImagePtr& destination,
                           ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);

    /// The whole intensity, I0 + I90: Mono16s or RGB16s.
    static ImagePtr CreateStokesS0(const ImagePtr& source, ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);
    static void CreateStokesS0(const ImagePtr& source, ImagePtr& destination,
                               ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);

    /// I0 - I90: Mono16s or RGB16s.
    static ImagePtr CreateStokesS1(const ImagePtr& source, ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);
    static void CreateStokesS1(const ImagePtr& source, ImagePtr& destination,
                               ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);

    /// I45 - I135: Mono16s or RGB16s.
    static ImagePtr CreateStokesS2(const ImagePtr& source, ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);
    static void CreateStokesS2(const ImagePtr& source, ImagePtr& destination,
                               ColorProcessingAlgorithm algorithm = COLOR_PROCESSING_REPLICATE_2X2);

    /// The darkest sample of each cell, which holds the least of a reflection: Mono8 or BayerRG8.
    static ImagePtr CreateGlareReduced(const ImagePtr& source);
    static void CreateGlareReduced(const ImagePtr& source, ImagePtr& destination);

    /// The picture behind one polariser: Mono8 or BayerRG8.
    static ImagePtr ExtractPolarQuadrant(const ImagePtr& source, PolarizationQuadrant quadrant);
    static void ExtractPolarQuadrant(const ImagePtr& source, ImagePtr& destination, PolarizationQuadrant quadrant);
};

} // namespace Vexmora

/*
 * Declares the operations behind the public polarisation utilities: pictures of angle, degree and
 * Stokes values, a glare-reduced picture and a single quadrant. They are static and the class has
 * no data members, so an object carries nothing from one call to the next.
 */
#pragma once

#include <vexmora/ImageUtilityPolarization.h>

namespace Vexmora {

/// What ImageUtilityPolarization forwards to. Each operation fills `destImage` and returns it; given null, it fills a new image.
class ImageUtilityPolarizationImpl
{
public:
    static ImagePtr CreateAolp(const ImagePtr& srcImage, const ImagePtr* destImage, ColorProcessingAlgorithm algorithm);
    static ImagePtr CreateDolp(const ImagePtr& srcImage, const ImagePtr* destImage, ColorProcessingAlgorithm algorithm);
    static ImagePtr CreateStokesS0(const ImagePtr& srcImage, const ImagePtr* destImage, ColorProcessingAlgorithm algorithm);
    static ImagePtr CreateStokesS1(const ImagePtr& srcImage, const ImagePtr* destImage, ColorProcessingAlgorithm algorithm);
    static ImagePtr CreateStokesS2(const ImagePtr& srcImage, const ImagePtr* destImage, ColorProcessingAlgorithm algorithm);
    static ImagePtr CreateGlareReduced(const ImagePtr& srcImage, const ImagePtr* destImage);
    // The quadrant's number is an index into Quadrants::starts, whose order is i0, i45, i90, i135.
    static ImagePtr ExtractPolarQuadrant(const ImagePtr& srcImage, const ImagePtr* destImage,
                                         PolarizationQuadrant desiredQuadrant);
};

} // namespace Vexmora

/*
 * Passes polarization image calls on to ImageUtilityPolarizationImpl, wrapping each in Forward
 * together with the name of the operation. No pixel is touched here and no state is kept beyond
 * the constant place. Operations come as pairs of overloads that end in the same implementation
 * function: one hands over a null destination and returns the image it gets, the other hands over
 * the address of the caller's pointer and returns nothing. The arguments go on as they come, so
 * whatever checks an operation needs belong in the implementation.
 */
#include <vexmora/ImageUtilityPolarization.h>

#include <analysis/ImageUtilityPolarizationImpl.h>
#include <core/Failure.h>

namespace Vexmora {

// Both overloads of an operation pass the same name along with this place, so the name alone
// doesn't tell which of the two was called.
static const Place here{"Public\\ImageUtilityPolarization.cpp", "Vexmora::ImageUtilityPolarization::"};

// The null destination tells the implementation that there is no caller's pointer to fill, so the
// image comes back as the return value alone.
ImagePtr ImageUtilityPolarization::CreateAolp(const ImagePtr& source, ColorProcessingAlgorithm algorithm)
{
    return Forward(here, "CreateAolp", [&] { return ImageUtilityPolarizationImpl::CreateAolp(source, nullptr, algorithm); });
}

// The address of a reference is never null, so even with an empty ImagePtr the implementation can
// tell this call from the one that returns an image.
void ImageUtilityPolarization::CreateAolp(const ImagePtr& source, ImagePtr& destination, ColorProcessingAlgorithm algorithm)
{
    Forward(here, "CreateAolp", [&] { ImageUtilityPolarizationImpl::CreateAolp(source, &destination, algorithm); });
}

ImagePtr ImageUtilityPolarization::CreateDolp(const ImagePtr& source, ColorProcessingAlgorithm algorithm)
{
    return Forward(here, "CreateDolp", [&] { return ImageUtilityPolarizationImpl::CreateDolp(source, nullptr, algorithm); });
}

void ImageUtilityPolarization::CreateDolp(const ImagePtr& source, ImagePtr& destination, ColorProcessingAlgorithm algorithm)
{
    Forward(here, "CreateDolp", [&] { ImageUtilityPolarizationImpl::CreateDolp(source, &destination, algorithm); });
}

ImagePtr ImageUtilityPolarization::CreateStokesS0(const ImagePtr& source, ColorProcessingAlgorithm algorithm)
{
    return Forward(here, "CreateStokesS0",
                   [&] { return ImageUtilityPolarizationImpl::CreateStokesS0(source, nullptr, algorithm); });
}

void ImageUtilityPolarization::CreateStokesS0(const ImagePtr& source, ImagePtr& destination, ColorProcessingAlgorithm algorithm)
{
    Forward(here, "CreateStokesS0", [&] { ImageUtilityPolarizationImpl::CreateStokesS0(source, &destination, algorithm); });
}

ImagePtr ImageUtilityPolarization::CreateStokesS1(const ImagePtr& source, ColorProcessingAlgorithm algorithm)
{
    return Forward(here, "CreateStokesS1",
                   [&] { return ImageUtilityPolarizationImpl::CreateStokesS1(source, nullptr, algorithm); });
}

void ImageUtilityPolarization::CreateStokesS1(const ImagePtr& source, ImagePtr& destination, ColorProcessingAlgorithm algorithm)
{
    Forward(here, "CreateStokesS1", [&] { ImageUtilityPolarizationImpl::CreateStokesS1(source, &destination, algorithm); });
}

ImagePtr ImageUtilityPolarization::CreateStokesS2(const ImagePtr& source, ColorProcessingAlgorithm algorithm)
{
    return Forward(here, "CreateStokesS2",
                   [&] { return ImageUtilityPolarizationImpl::CreateStokesS2(source, nullptr, algorithm); });
}

void ImageUtilityPolarization::CreateStokesS2(const ImagePtr& source, ImagePtr& destination, ColorProcessingAlgorithm algorithm)
{
    Forward(here, "CreateStokesS2", [&] { ImageUtilityPolarizationImpl::CreateStokesS2(source, &destination, algorithm); });
}

// The one operation here without a further setting: source and destination are all that the
// implementation gets.
ImagePtr ImageUtilityPolarization::CreateGlareReduced(const ImagePtr& source)
{
    return Forward(here, "CreateGlareReduced", [&] { return ImageUtilityPolarizationImpl::CreateGlareReduced(source, nullptr); });
}

void ImageUtilityPolarization::CreateGlareReduced(const ImagePtr& source, ImagePtr& destination)
{
    Forward(here, "CreateGlareReduced", [&] { ImageUtilityPolarizationImpl::CreateGlareReduced(source, &destination); });
}

ImagePtr ImageUtilityPolarization::ExtractPolarQuadrant(const ImagePtr& source, PolarizationQuadrant quadrant)
{
    return Forward(here, "ExtractPolarQuadrant",
                   [&] { return ImageUtilityPolarizationImpl::ExtractPolarQuadrant(source, nullptr, quadrant); });
}

// One call yields one quadrant. Whoever wants several calls again with another destination
// pointer, or an earlier result may be lost.
void ImageUtilityPolarization::ExtractPolarQuadrant(const ImagePtr& source, ImagePtr& destination, PolarizationQuadrant quadrant)
{
    Forward(here, "ExtractPolarQuadrant",
            [&] { ImageUtilityPolarizationImpl::ExtractPolarQuadrant(source, &destination, quadrant); });
}

} // namespace Vexmora

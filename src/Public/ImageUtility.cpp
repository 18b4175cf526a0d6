/*
 * Makes normalized and scaled images by passing each call on to ImageUtilityImpl under the name of
 * the public method. No state is kept here, and the thread count goes to ImageUtilityImpl as well.
 * The forms that return an image and those that fill a destination lead to different overloads
 * there, so a change in behavior may be needed in both.
 */
#include <vexmora/ImageUtility.h>

#include <analysis/ImageUtilityImpl.h>
#include <core/Failure.h>

namespace Vexmora {

static const Place here{"Public\\ImageUtility.cpp", "Vexmora::ImageUtility::"};

ImagePtr ImageUtility::CreateNormalized(const ImagePtr& source, double minimum, double maximum, PixelFormatEnums format,
                                        SourceDataRange range)
{
    return Forward(here, "CreateNormalized",
                   [&] { return ImageUtilityImpl::CreateNormalized(source, minimum, maximum, format, range); });
}

// No pixel format is passed, so the choice falls to ImageUtilityImpl.
ImagePtr ImageUtility::CreateNormalized(const ImagePtr& source, double minimum, double maximum, SourceDataRange range)
{
    return Forward(here, "CreateNormalized", [&] { return ImageUtilityImpl::CreateNormalized(source, minimum, maximum, range); });
}

// Here the format is given, and the minimum and maximum are left to ImageUtilityImpl instead.
ImagePtr ImageUtility::CreateNormalized(const ImagePtr& source, PixelFormatEnums format, SourceDataRange range)
{
    return Forward(here, "CreateNormalized", [&] { return ImageUtilityImpl::CreateNormalized(source, format, range); });
}

void ImageUtility::CreateNormalized(const ImagePtr& source, ImagePtr& destination, double minimum, double maximum,
                                    SourceDataRange range)
{
    Forward(here, "CreateNormalized", [&] { ImageUtilityImpl::CreateNormalized(source, destination, minimum, maximum, range); });
}

void ImageUtility::CreateNormalized(const ImagePtr& source, ImagePtr& destination, SourceDataRange range)
{
    Forward(here, "CreateNormalized", [&] { ImageUtilityImpl::CreateNormalized(source, destination, range); });
}

ImagePtr ImageUtility::CreateScaled(const ImagePtr& source, ImageScalingAlgorithm algorithm, double factor)
{
    return Forward(here, "CreateScaled", [&] { return ImageUtilityImpl::CreateScaled(source, algorithm, factor); });
}

void ImageUtility::CreateScaled(const ImagePtr& source, ImagePtr& destination, ImageScalingAlgorithm algorithm, double factor)
{
    Forward(here, "CreateScaled", [&] { ImageUtilityImpl::CreateScaled(source, destination, algorithm, factor); });
}

uint32_t ImageUtility::GetNumThreads()
{
    return Forward(here, "GetNumThreads", [] { return ImageUtilityImpl::GetNumThreads(); });
}

// Holds for no single image: the count goes to a function of the class, not to an object, and zero
// is passed on like other numbers.
void ImageUtility::SetNumThreads(uint32_t count)
{
    Forward(here, "SetNumThreads", [&] { ImageUtilityImpl::SetNumThreads(count); });
}

} // namespace Vexmora

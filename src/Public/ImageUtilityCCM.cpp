/*
 * Exposes color correction and readable names for its settings, with the work done in
 * ImageUtilityCCMImpl. A caller gathers its choices in a CCMSettings and passes them with a source
 * image; the ToString methods turn single choices into text. Nothing is remembered here between
 * calls.
 */
#include <vexmora/ImageUtilityCCM.h>

#include <analysis/ImageUtilityCCMImpl.h>
#include <core/Failure.h>

namespace Vexmora {

static const Place here{"Public\\ImageUtilityCCM.cpp", "Vexmora::ImageUtilityCCM::"};

std::string ImageUtilityCCM::ApplicationToString(const CCMApplication& value)
{
    return Forward(here, "ApplicationToString", [&] { return ImageUtilityCCMImpl::ApplicationToString(value); });
}

std::string ImageUtilityCCM::ColorSpaceToString(const CCMColorSpace& value)
{
    return Forward(here, "ColorSpaceToString", [&] { return ImageUtilityCCMImpl::ColorSpaceToString(value); });
}

std::string ImageUtilityCCM::ColorTemperatureToString(const CCMColorTemperature& value)
{
    return Forward(here, "ColorTemperatureToString", [&] { return ImageUtilityCCMImpl::ColorTemperatureToString(value); });
}

std::string ImageUtilityCCM::SensorToString(const CCMSensor& value)
{
    return Forward(here, "SensorToString", [&] { return ImageUtilityCCMImpl::SensorToString(value); });
}

std::string ImageUtilityCCM::TypeToString(const CCMType& value)
{
    return Forward(here, "TypeToString", [&] { return ImageUtilityCCMImpl::TypeToString(value); });
}

ImagePtr ImageUtilityCCM::CreateColorCorrected(const ImagePtr& source, const CCMSettings& settings)
{
    return Forward(here, "CreateColorCorrected", [&] { return ImageUtilityCCMImpl::CreateColorCorrected(source, settings); });
}

// Fills the caller's destination pointer through a separate overload, so the two forms of
// CreateColorCorrected share no code at this level.
void ImageUtilityCCM::CreateColorCorrected(const ImagePtr& source, ImagePtr& destination, const CCMSettings& settings)
{
    Forward(here, "CreateColorCorrected", [&] { ImageUtilityCCMImpl::CreateColorCorrected(source, destination, settings); });
}

// Taken by value, so the caller's string stays as it was; the lambda refers to this copy, which
// lives until the call returns.
std::string ImageUtilityCCM::EncryptColorCorrectionMatrix(std::string matrix)
{
    return Forward(here, "EncryptColorCorrectionMatrix",
                   [&] { return ImageUtilityCCMImpl::EncryptColorCorrectionMatrix(matrix); });
}

} // namespace Vexmora

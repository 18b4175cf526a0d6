#pragma once

#include <vexmora/ImageUtilityCCM.h>

namespace Vexmora {

/// What ImageUtilityCCM forwards to. It keeps the matrices of the custom codes that it has read.
class ImageUtilityCCMImpl
{
public:
    static std::string ApplicationToString(const CCMApplication& value);
    static std::string ColorSpaceToString(const CCMColorSpace& value);
    static std::string ColorTemperatureToString(const CCMColorTemperature& value);
    static std::string SensorToString(const CCMSensor& value);
    static std::string TypeToString(const CCMType& value);

    static ImagePtr CreateColorCorrected(const ImagePtr& srcImage, const CCMSettings& settings);
    static void CreateColorCorrected(const ImagePtr& srcImage, ImagePtr& destImage, const CCMSettings& settings);
    static std::string EncryptColorCorrectionMatrix(const std::string& matrix);
};

} // namespace Vexmora

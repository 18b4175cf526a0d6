#pragma once

#include <vexmora/ImageUtilityCCM.h>

#include <optional>
#include <span>

/// The built-in colour-correction matrices and the names of their settings: constant data, usable at any time.
namespace Vexmora::CCMCatalog {

constexpr size_t linearFactors = 3 * 3;
constexpr size_t advancedFactors = 3 * 9;

// Empty for a value without a name.
std::string Name(CCMApplication value);
std::string Name(CCMType value);
std::string Name(CCMColorSpace value);
std::string Name(CCMColorTemperature value);
std::string Name(CCMSensor value);

/// Whether there is a matrix for the settings' application, type and sensor, in any light.
bool HasSensor(const CCMSettings& settings);

/// The factors for exactly these settings, row by row; empty when there are none.
std::span<const float> FindMatrix(const CCMSettings& settings);

/// The mean luminance, 0 to 1, up to which the advanced matrices for a light hold.
std::optional<float> FindBrightnessLimit(CCMColorTemperature temperature);

} // namespace Vexmora::CCMCatalog

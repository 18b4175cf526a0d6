#pragma once

#include <simulator/features/FeatureSet.h>

namespace Simulator {

/// Chunks of an image's buffer: the pixels, and the values that travel with them.
inline constexpr uint64_t imageChunkId = 1, valuesChunkId = 2;

struct DescriptionSettings
{
    std::string modelName, portName;
    bool bigEndian = false;
};

/// The GenICam description of a module's features.
std::string WriteDescription(const FeatureSet& features, const DescriptionSettings& settings);

} // namespace Simulator

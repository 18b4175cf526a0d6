#pragma once

#include <GenApi/Features.h>
#include <vexmora/TransportLayerEnumerations.h>

namespace Vexmora {

/// @param device the features of a device module; null when it has none
inline bool IsGigEVision(const GenApi::INodeMap* device)
{
    return GenApi::Read<GenApi::IEnumeration>(device, "DeviceType") == DeviceType_GigEVision;
}

} // namespace Vexmora

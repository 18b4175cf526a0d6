#pragma once

#include <camera/CameraDevice.h>

#include <cstdint>
#include <string>

/// What a camera with several data streams needs before it starts.
namespace Vexmora {

/// Tells each stream whether the camera sends images there, and on a stereo camera which ones. What can't be found out is logged:
/// those streams keep what the transport layer says. Gives how many images the camera takes at the same time.
uint32_t SettleActiveStreams(const GenApi::INodeMap& nodeMap, const CameraDevice::Streams& streams,
                             const std::string& serialNumber);

/// Gives all streams the first one's way of handling buffers.
/// @param setSize images that the camera takes at the same time
/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the images of these streams can't be joined
void ValidateConditionsForMultiStream(const GenApi::INodeMap& nodeMap, const CameraDevice::Streams& streams, uint32_t setSize,
                                      const std::string& serialNumber);

} // namespace Vexmora

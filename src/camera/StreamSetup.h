#pragma once

#include <camera/CameraDevice.h>

#include <cstdint>
#include <string>

/// What a camera with several data streams needs before it starts.
namespace Vexmora {

/// Tells each stream of a stereo camera which images it carries, by walking through the camera's selectors. What can't be found
/// out is logged: those streams keep what the transport layer says.
void ConfigureStreamExpectedPayloadTypes(const GenApi::INodeMap& nodeMap, const CameraDevice::Streams& streams,
                                         const std::string& serialNumber);

/// Gives all streams the first one's way of handling buffers.
/// @param setSize images that the camera takes at the same time
/// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the images of these streams can't be joined
void ValidateConditionsForMultiStream(const GenApi::INodeMap& nodeMap, const CameraDevice::Streams& streams, uint32_t setSize,
                                      const std::string& serialNumber);

} // namespace Vexmora

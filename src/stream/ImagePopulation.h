#pragma once

#include <stream/BufferInfo.h>
#include <stream/ChunkReader.h>
#include <stream/DeviceClock.h>
#include <vexmora/Definitions.h>
#include <vexmora/GenApi/Pointer.h>

#include <cstdint>
#include <memory>
#include <string>

namespace Vexmora {

class ImageImpl;

/// What the images of a stream have in common.
struct ImageSource
{
    uint64_t streamIndex = 0;
    std::string serialNumber;                            ///< of the camera
    ImagePayloadType payloadType = ImagePayloadType(-1); ///< -1: as the transport layer says
    bool hasVexmoraInfo = false;                         ///< the producer tells what went wrong with a buffer
    GenApi::CBooleanPtr checksCRC;                       ///< feature of the stream: whether checksums are tested
    std::shared_ptr<ChunkReader> chunks;
    std::shared_ptr<DeviceClock> clock;
};

/// Describes a new image that shows a filled buffer, or one of the images in it. Everything that the producer says about sizes
/// and places is tested against the buffer first: what is wrong with the image stands in its status.
/// @param part counts the images of a GenDC container
/// @throws Exception: the producer doesn't describe the buffer, or its pixel format can't be known
void PopulateImage(ImageImpl& image, const BufferInfo& buffer, const ImageSource& source, uint32_t part);

} // namespace Vexmora

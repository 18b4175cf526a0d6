#pragma once

namespace Vexmora {

class ImageImpl;
class ImageStatistics;

/// Fills the enabled channels that an image has, and clears the disabled ones.
///
/// Mono8 and Mono16 have the grey channel, BGR8, BGRa8, RGB8 and RGBa8 the six others.
/// @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: another pixel format, or compressed data;
///         VEXMORA_ERR_INVALID_BUFFER: the image was released, or is larger than its buffer
void CalculateStatistics(const ImageImpl& image, ImageStatistics& statistics);

} // namespace Vexmora

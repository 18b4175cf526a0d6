#pragma once

#include <core/Failure.h>
#include <image/ImageImpl.h>

#include <span>

namespace Vexmora {

/// Writes images into a new file, as the components of one GenDC container. The chunk data of the last image that has some
/// becomes a component of its own.
void SaveGenDCFile(const Site& site, const char* path, std::span<const ImageImpl* const> images);

} // namespace Vexmora

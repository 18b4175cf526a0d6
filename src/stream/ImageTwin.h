#pragma once

#include <vexmora/ImageList.h>

namespace Vexmora {

/// Another image of the same frame in the same buffer, which is released by itself. When a frame goes to several handlers each
/// gets a twin, so that none takes the pixels away from another. Together they count as one image in use.
ImagePtr MakeTwin(const ImagePtr& image);
ImageList MakeTwin(const ImageList& images);

} // namespace Vexmora

#pragma once

#include <vexmora/Image.h>

namespace Vexmora {

/// Makes images opaque whose colours were written without their fourth channel.
class AlphaChannelSetter
{
public:
    /// Sets the fourth byte of every pixel to 255. The other three are neither read nor written.
    static void SetAlphaChannel(Image* image);
};

} // namespace Vexmora

#pragma once

#include <kernels/KernelCodes.h>
#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

namespace Vexmora {

/// The converter's way to the demosaic kernels.
class BayerProcessor
{
public:
    /// Both images are rows without padding. The tile is PixelFormatTranslator::GetBayerTileFormat's. Returns 0.
    /// @throws Exception VEXMORA_ERR_ERROR: the kernel refuses the formats or the size; VEXMORA_ERR_OUT_OF_MEMORY
    static int ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                            PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method, int tile,
                            FourthElement fourth = FourthElement::Untouched);
};

} // namespace Vexmora

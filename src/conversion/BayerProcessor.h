#pragma once

#include <kernels/KernelCodes.h>
#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

#include <optional>

namespace Vexmora {

/// The converter's way to the demosaic kernels.
class BayerProcessor
{
public:
    /// Nothing for a number that no method has.
    static std::optional<DemosaicAlgorithm> FindKernel(ColorProcessingAlgorithm method);

    /// Both images are rows without padding. The tile is PixelFormatTranslator::GetBayerTileFormat's. Returns 0.
    /// @throws Exception VEXMORA_ERR_ERROR: the kernel refuses the formats or the size; VEXMORA_ERR_OUT_OF_MEMORY
    static int ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                            PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method, int tile,
                            FourthElement fourth = FourthElement::Untouched);
};

} // namespace Vexmora

#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

#include <cstdint>
#include <string>

namespace Vexmora {

/// What the library knows of pixel formats, and their codes and names in the transport layer. Constant data: usable at any time,
/// also while static objects are built. A code's bits 16 to 23 count the bits of a pixel.
class PixelFormatTranslator
{
public:
    static uint64_t EnumToTLPixelFormat(PixelFormatEnums format); ///< 0 for a format without a code

    // Codes of two namespaces, GigE Vision and PFNC; others are refused with VEXMORA_ERR_INVALID_PARAMETER.
    static PixelFormatEnums TLPixelFormatToEnum(uint64_t code, TLPixelFormatNamespace codeNamespace);
    static std::string TLPixelFormatToSymbolicName(uint64_t code, TLPixelFormatNamespace codeNamespace);

    static PixelFormatEnums GevPixelFormatToEnum(uint64_t code); ///< UNKNOWN_PIXELFORMAT when there is none
    static PixelFormatEnums PfncPixelFormatToEnum(uint64_t code);
    static std::string GevPixelFormatToSymbolicName(uint64_t code); ///< "UNKNOWN_PIXELFORMAT_" and the code when there is none
    static std::string PfncPixelFormatToSymbolicName(uint64_t code);

    static uint64_t GetBitsPerPixel(uint64_t code);
    static uint32_t GetBitsPerPixel(PixelFormatEnums format);
    static unsigned GetNumChannels(PixelFormatEnums format);
    static PixelFormatIntType GetPixelFormatIntType(PixelFormatEnums format);

    /// The range of a sample. Formats without one are refused with VEXMORA_ERR_NOT_IMPLEMENTED.
    static float GetPixelFormatMax(PixelFormatEnums format);
    static float GetPixelFormatMin(PixelFormatEnums format);

    /// The first two colours of a Bayer mosaic: 1 RG, 2 GB, 3 GR, 4 BG; 0 for other formats.
    static int GetBayerTileFormat(PixelFormatEnums format);

    /// Whether the data of images in this format is a JPEG stream.
    static bool IsJpegFormat(PixelFormatEnums format);
};

} // namespace Vexmora

#pragma once

#include <kernels/KernelCodes.h>
#include <kernels/Threads.h>

namespace Vexmora {

/// A colour correction, as `ApplyColorCorrectionMatrix` reads it.
struct ColorCorrectionParams
{
    static constexpr std::int32_t linear = 1;   ///< three columns: red, green, blue
    static constexpr std::int32_t advanced = 2; ///< nine columns: r, g, b, r·g, r·b, g·b, r², g², b²

    bool srgbEncode = false;       ///< finish with the sRGB transfer curve
    std::int32_t type = 0;         ///< `linear` or `advanced`
    std::int32_t rows = 3;         ///< always 3: the new red, green and blue, whatever the order in the buffers
    std::int32_t columns = 0;      ///< 3 or 9
    const float* matrix = nullptr; ///< rows x columns factors, row by row
    float luminanceLimit = 1;      ///< advanced: mean luminance, 0 to 1, to which brighter pictures are darkened first
};

/// Writes the corrected colours of `src` into `dst`: two buffers of `height` x `width` pixels in the layouts 2 to 9 with equally
/// many channels. The two may be one buffer in one layout, and need no alignment.
/// A fourth channel is left as it was. Rows are shared out among up to `threads` threads; the result doesn't depend on
/// their number. Returns 0, or -1 for arguments that make no sense.
std::int32_t ApplyColorCorrectionMatrix(const ColorCorrectionParams* params, KernelPixelFormat srcFormat, const void* src,
                                        std::int32_t height, std::int32_t width, KernelPixelFormat dstFormat, void* dst,
                                        int threads = Kernels::allCores);

} // namespace Vexmora

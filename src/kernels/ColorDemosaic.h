#pragma once

#include <kernels/KernelCodes.h>

namespace Vexmora {

/// Turns a Bayer mosaic of `height` x `width` samples into as many colour pixels.
///
/// 8-bit mosaics have 8-bit destinations, 16-bit ones both (8-bit elements then receive the high byte). Nothing outside the
/// two buffers is touched. The buffers must not overlap.
/// Height and width must be even, except for BilinearParallel and WeightedDirectional, and at least 2; for WeightedDirectional
/// 3, for DirectionalFilter and VNG 4, and EdgeSensing needs 4 columns. Nothing is written unless the result is `Ok`.
/// Safe to call from any number of threads. Throws `std::bad_alloc` only (DirectionalFilter and WeightedDirectional).
KernelStatus ColorDemosaicDispatch(KernelPixelFormat srcFormat, const void* src, std::int32_t height, std::int32_t width,
                                   KernelPixelFormat dstFormat, void* dst, DemosaicAlgorithm algorithm, BayerTilePattern pattern,
                                   FourthElement fourth = FourthElement::Untouched);

} // namespace Vexmora

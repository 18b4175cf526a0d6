/*
 * Fills the fourth byte of each pixel, with the rows shared out in ranges by ShareRows. Rows are
 * found through the stride, so an image with padded rows works too.
 */
#include <conversion/AlphaChannelSetter.h>

#include <image/ImagePtrInternal.h>
#include <kernels/RowKernels.h>
#include <kernels/Threads.h>

namespace Vexmora {

void AlphaChannelSetter::SetAlphaChannel(Image* image)
{
    const ImageImpl& impl = ImageInternal::GetImpl(*image);
    const ImageGeometry& size = impl.geometry;
    uint8_t* const pixels = impl.Rows(4 * size.width).data();
    Kernels::ShareRows(int64_t(size.height), [&](uint64_t first, uint64_t end) {
        for (uint64_t y = first; y < end; ++y)
            Kernels::FillAlpha(pixels + y * size.stride, size.width);
    });
}

} // namespace Vexmora

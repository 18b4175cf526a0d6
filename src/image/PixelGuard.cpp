/*
 * Sorts the named images by address and locks them in that order; slots left null are skipped, and
 * a duplicate locks again.
 */
#include <image/PixelGuard.h>

#include <image/ImageImpl.h>

#include <algorithm>

namespace Vexmora {

void PixelGuard::Lock(std::array<const ImageImpl*, mostImages> images)
{
    std::ranges::sort(images);
    for (size_t i = 0; i < images.size(); ++i)
        if (images[i])
            m_locks[i] = images[i]->Lock();
}

void PixelGuard::Require(const ImageImpl& image, const char* message) const { image.RequireBuffer(m_site, message); }

} // namespace Vexmora

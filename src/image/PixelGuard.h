#pragma once

#include <core/Failure.h>

#include <array>
#include <mutex>

namespace Vexmora {

class ImageImpl;

/// Keeps the pixels of some images in place while an operation reads or writes them: no other thread can release or reset one
/// of them meanwhile. An operation names all its images in one guard, its destination too. They are locked in the same order by
/// everybody, so two threads that use the same images in opposite roles don't wait for each other for ever.
///
/// The threads that share an operation's rows work under the caller's guard and must not make one of their own.
class PixelGuard
{
public:
    /// An image may be named twice.
    template <class... Images>
    explicit PixelGuard(const Site& site, const Images&... images)
        : m_site(site)
    {
        Lock({&images...});
    }

    /// Tests one of the guarded images; `message` is the operation's own text.
    /// @throws Exception VEXMORA_ERR_INVALID_BUFFER: the image's buffer was given back to its stream
    void Require(const ImageImpl& image, const char* message) const;

private:
    static constexpr size_t mostImages = 5; // four colour planes and the image that they become

    void Lock(std::array<const ImageImpl*, mostImages> images);

    Site m_site;
    std::array<std::unique_lock<std::recursive_mutex>, mostImages> m_locks;
};

} // namespace Vexmora

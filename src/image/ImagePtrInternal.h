#pragma once

#include <core/PtrInternal.h>
#include <image/ImageImpl.h>
#include <vexmora/Image.h>

#include <memory>

namespace Vexmora {

/// Makes the handle that clients get of a new image.
using ImagePtrInternal = PtrInternal<ImagePtr>;

/// Gives the library access to the implementation of an image. Every IImage that the library hands out is an Image.
class ImageInternal
{
public:
    /// An image without memory or geometry.
    static std::shared_ptr<Image> Make() { return std::shared_ptr<Image>(new Image()); }

    static ImageImpl& GetImpl(const Image& image) { return *image.GetImageData()->impl; }
    static ImageImpl& GetImpl(const IImage& image) { return GetImpl(static_cast<const Image&>(image)); }
    /// @throws Exception VEXMORA_ERR_INVALID_ADDRESS: the handle is empty
    static ImageImpl& GetImpl(const ImagePtr& image) { return GetImpl(*image.operator->()); }
    static std::shared_ptr<ImageImpl> Share(const Image& image) { return image.GetImageData()->impl; }
};

} // namespace Vexmora

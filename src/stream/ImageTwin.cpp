/*
 * Gives each recipient an image object of its own over one stream image. The list form does so
 * element by element and keeps the order.
 */
#include <stream/ImageTwin.h>

#include <image/ImageImpl.h>
#include <image/ImagePtrInternal.h>

namespace Vexmora {

ImagePtr MakeTwin(const ImagePtr& image)
{
    const ImagePtr twin = ImagePtrInternal(ImageInternal::Make());
    ImageInternal::GetImpl(twin).ShareStreamImage(ImageInternal::GetImpl(image));
    return twin;
}

ImageList MakeTwin(const ImageList& images)
{
    ImageList twins;
    for (unsigned i = 0; i < images.GetSize(); ++i)
        twins.Add(MakeTwin(images.GetByIndex(i)));
    return twins;
}

} // namespace Vexmora

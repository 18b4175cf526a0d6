#include "ImageListEventHandlerInternal.h"

namespace Vexmora {

static const Place here{"ImageListEventHandlerInternal.cpp", "Vexmora::ImageListEventHandlerInternal::"};

ImageListEventHandlerInternal::ImageListEventHandlerInternal(IImageListEventHandler& handler)
    : HandlerWorker(handler, &IImageListEventHandler::OnImageListEvent, "User image list callback exception caught",
                    AtStop::Deliver, here.At("~ImageListEventHandlerInternal"))
{}

void ImageListEventHandlerInternal::OnImageListEvent(const ImageList& images, std::stop_token stopping)
{
    if (GetWorker().WaitUntilIdle(stopping))
        GetWorker().Push(images);
}

} // namespace Vexmora

/*
 * Sets up the list worker, which delivers waiting lists at a stop and sets no limit of patience.
 */
#include <events/ImageListEventHandlerInternal.h>

namespace Vexmora {

static const Place here{"ImageListEventHandlerInternal.cpp", "Vexmora::ImageListEventHandlerInternal::"};

ImageListEventHandlerInternal::ImageListEventHandlerInternal(IImageListEventHandler& handler)
    : HandlerWorker(
          handler, &IImageListEventHandler::OnImageListEvent,
          {"User image list callback exception caught", AtStop::Deliver, std::nullopt, here.At("~ImageListEventHandlerInternal")})
{}

void ImageListEventHandlerInternal::OnImageListEvent(const ImageList& images, std::stop_token stopping)
{
    // Waiting for idle before the push holds back the caller, so lists don't pile up behind a slow
    // handler; false means the list is let go.
    if (GetWorker().WaitUntilIdle(stopping))
        GetWorker().Push(images);
    else
        LogTrace(here.At("OnImageListEvent"), Priority::Info,
                 "An image list is discarded because the acquisition has ended or its handler is unregistered.",
                 VEXMORA_ERR_ABORT);
}

} // namespace Vexmora

#include "ImageListEventHandlerInternal.h"

#include "Callback.h"

#include <core/Failure.h>

namespace Vexmora {

static const Place here{"ImageListEventHandlerInternal.cpp", "Vexmora::ImageListEventHandlerInternal::"};

ImageListEventHandlerInternal::ImageListEventHandlerInternal(IImageListEventHandler& handler)
    : m_handler(handler)
    , m_worker(
          [&handler](const ImageList& images) {
              CallClient("User image list callback exception caught", [&] { handler.OnImageListEvent(images); });
          },
          CallbackWorker<ImageList>::AtStop::Deliver)
{}

void ImageListEventHandlerInternal::OnImageListEvent(const ImageList& images, std::stop_token stopping)
{
    if (m_worker.WaitUntilIdle(stopping))
        m_worker.Push(images);
}

void ImageListEventHandlerInternal::Stop()
{
    if (!m_worker.Stop())
        LogTrace(here.At("~ImageListEventHandlerInternal"), Priority::Error,
                 "Timed out waiting for internal image event handler to complete.", VEXMORA_ERR_BUSY);
}

} // namespace Vexmora

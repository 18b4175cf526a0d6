#include "ImageEventHandlerInternal.h"

#include "Callback.h"

#include <core/Failure.h>

namespace Vexmora {

static const Place here{"ImageEventHandlerInternal.cpp", "Vexmora::ImageEventHandlerInternal::"};

ImageEventHandlerInternal::ImageEventHandlerInternal(IImageEventHandler& handler)
    : m_handler(handler)
    , m_worker([&handler](const ImagePtr& image) {
        CallClient("User image callback exception caught", [&] { handler.OnImageEvent(image); });
    })
{}

void ImageEventHandlerInternal::Stop()
{
    if (!m_worker.Stop())
        LogTrace(here.At("~ImageEventHandlerInternal"), Priority::Error,
                 "Timed out waiting for internal image event handler to complete.", VEXMORA_ERR_BUSY);
}

} // namespace Vexmora

/*
 * Sets up the image worker: waiting images are dropped at a stop, and unregistering waits at most
 * five seconds for a running callback.
 */
#include <events/ImageEventHandlerInternal.h>

namespace Vexmora {

static const Place here{"ImageEventHandlerInternal.cpp", "Vexmora::ImageEventHandlerInternal::"};

ImageEventHandlerInternal::ImageEventHandlerInternal(IImageEventHandler& handler)
    : HandlerWorker(
          handler, &IImageEventHandler::OnImageEvent,
          {"User image callback exception caught", AtStop::Drop, std::chrono::seconds(5), here.At("~ImageEventHandlerInternal")})
{}

} // namespace Vexmora

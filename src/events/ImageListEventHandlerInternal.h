#pragma once

#include <events/HandlerWorker.h>

#include <stop_token>

namespace Vexmora {

/// The worker of an image-list handler. The stream waits for slow clients, and a stop delivers what was handed over: no list is
/// left out.
class ImageListEventHandlerInternal : public HandlerWorker<ImageList>
{
public:
    explicit ImageListEventHandlerInternal(IImageListEventHandler& handler);

    /// Hands a list over once the callbacks for those before have ended. When the token stops or the handler ends meanwhile, the
    /// list is let go.
    void OnImageListEvent(const ImageList& images, std::stop_token stopping = {});
};

} // namespace Vexmora

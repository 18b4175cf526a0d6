#pragma once

#include <events/HandlerWorker.h>

namespace Vexmora {

/// The worker of an image handler. The stream hands the images over and goes on; those that wait at a stop are let go.
class ImageEventHandlerInternal : public HandlerWorker<ImagePtr>
{
public:
    explicit ImageEventHandlerInternal(IImageEventHandler& handler);

    void OnImageEvent(const ImagePtr& image) { GetWorker().Push(image); }
};

} // namespace Vexmora

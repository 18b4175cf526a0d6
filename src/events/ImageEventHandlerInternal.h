#pragma once

#include "CallbackWorker.h"

#include <vexmora/EventHandlers.h>

namespace Vexmora {

/// Calls a client's image handler on a thread of its own. The stream hands the images over and goes on.
class ImageEventHandlerInternal
{
public:
    explicit ImageEventHandlerInternal(IImageEventHandler& handler);
    ~ImageEventHandlerInternal() { Stop(); }

    void OnImageEvent(const ImagePtr& image) { m_worker.Push(image); }
    const EventHandler* GetEventHandler() const { return &m_handler; }

    /// Lets go of the images that wait. Returns when the callback has ended, at the latest after five seconds; called by the
    /// callback it returns at once.
    void Stop();

private:
    IImageEventHandler& m_handler;
    CallbackWorker<ImagePtr> m_worker;
};

} // namespace Vexmora

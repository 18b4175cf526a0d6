#pragma once

#include "CallbackWorker.h"

#include <vexmora/EventHandlers.h>

#include <stop_token>

namespace Vexmora {

/// Calls a client's image-list handler on a thread of its own. The stream waits for slow clients: no list is left out.
class ImageListEventHandlerInternal
{
public:
    explicit ImageListEventHandlerInternal(IImageListEventHandler& handler);
    ~ImageListEventHandlerInternal() { Stop(); }

    /// Hands a list over once the callbacks for those before have ended. When the token stops or the handler ends meanwhile, the
    /// list is let go.
    void OnImageListEvent(const ImageList& images, std::stop_token stopping = {});
    const EventHandler* GetEventHandler() const { return &m_handler; }

    /// Delivers what was handed over. Returns when the callback has ended, at the latest after five seconds; called by the
    /// callback it returns at once.
    void Stop();

private:
    IImageListEventHandler& m_handler;
    CallbackWorker<ImageList> m_worker;
};

} // namespace Vexmora

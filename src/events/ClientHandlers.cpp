#include <events/ClientHandlers.h>

#include <core/Failure.h>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

void RaiseNotRegistered(bool isAnyRegistered)
{
    const Site site = here.At("UnregisterEventHandler");
    if (!isAnyRegistered)
        Raise(site, VEXMORA_ERR_NOT_AVAILABLE, "No event is registered", {}, Priority::Warning);
    Raise(site, VEXMORA_ERR_NOT_AVAILABLE, "EventHandler is not registered");
}

} // namespace Vexmora

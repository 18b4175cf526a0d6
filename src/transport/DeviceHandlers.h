#pragma once

#include <events/ArrivalEvents.h>

#include <memory>
#include <mutex>
#include <vector>

namespace Vexmora {

/// The clients' handlers for cameras that come and go on any interface of a producer, also on those that are still to come.
class DeviceHandlers
{
public:
    /// Registers all handlers with an interface, now and from now on, unless it takes none.
    void AddInterface(const std::shared_ptr<DeviceArrivalEvents>& interface);

    void Register(EventHandler& handler);
    /// Takes a handler from every interface and waits for its callbacks.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: interfaces take handlers, and none has this one
    void Unregister(EventHandler& handler);

private:
    std::mutex m_mutex; ///< keeps the handlers and the interfaces in step; nothing is logged or waited for under it
    DeviceArrivalEvents::Clients m_handlers;
    std::vector<std::weak_ptr<DeviceArrivalEvents>> m_interfaces; ///< also one that is leaving: it announces its cameras
};

} // namespace Vexmora

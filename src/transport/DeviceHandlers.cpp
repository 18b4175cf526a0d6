/*
 * Keeps one set of client handlers in step with a changing set of interfaces. A new interface gets
 * the handlers collected so far, and a new handler goes to the interfaces that are still alive.
 * Both steps run under one mutex, so whichever comes first, no pairing is missed.
 */
#include <transport/DeviceHandlers.h>

#include <algorithm>

namespace Vexmora {

void DeviceHandlers::AddInterface(const std::shared_ptr<DeviceArrivalEvents>& interface)
{
    if (!interface->IsRegistered())
        return;
    std::lock_guard lock(m_mutex);
    std::erase_if(m_interfaces, [](const auto& added) { return added.expired(); });
    m_interfaces.push_back(interface);
    interface->GetClients().AddAll(m_handlers);
}

void DeviceHandlers::Register(EventHandler& handler)
{
    std::lock_guard lock(m_mutex);
    m_handlers.Add(handler, DeviceArrivalEvents::TargetOf(handler));
    for (const auto& added : m_interfaces)
        if (const auto interface = added.lock())
            interface->RegisterEventHandler(handler);
}

void DeviceHandlers::Unregister(EventHandler& handler)
{
    std::vector<std::shared_ptr<DeviceArrivalEvents>> interfaces; // outlive the locks: the last share of one ends its events
    bool wasThere = false;
    Callback::Unregister({&handler}, [&] {
        std::lock_guard lock(m_mutex);
        wasThere = !m_handlers.Drop(&handler).empty();
        for (const auto& added : m_interfaces)
            if (auto interface = added.lock())
                wasThere |= !interfaces.emplace_back(std::move(interface))->GetClients().Drop(&handler).empty();
    });
    // When no living interface takes handlers, an unknown handler passes silently; the error needs
    // at least one that could have had it.
    if (!interfaces.empty() && !wasThere)
        RaiseNotRegistered(std::ranges::any_of(interfaces, &DeviceArrivalEvents::HasUserCallbacks));
}

} // namespace Vexmora

#include <transport/DeviceHandlers.h>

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
    Callback::RequireRemovable(&handler);
    std::unique_lock lock(m_mutex);
    bool wasThere = !m_handlers.Drop(&handler).empty();
    bool isAnyInterface = false, areOthersThere = false;
    for (const auto& added : m_interfaces) {
        if (const auto interface = added.lock()) {
            isAnyInterface = true;
            wasThere |= !interface->GetClients().Drop(&handler).empty();
            areOthersThere |= interface->HasUserCallbacks();
        }
    }
    lock.unlock();
    Callback::WaitFor(&handler);
    if (isAnyInterface && !wasThere)
        RaiseNotRegistered(areOthersThere);
}

} // namespace Vexmora

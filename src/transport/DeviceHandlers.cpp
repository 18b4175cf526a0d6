#include <transport/DeviceHandlers.h>

namespace Vexmora {

void DeviceHandlers::Follow(const std::shared_ptr<DeviceArrivalEvents>& interface)
{
    if (!interface->IsRegistered())
        return;
    std::lock_guard lock(m_mutex);
    std::erase_if(m_interfaces, [](const auto& followed) { return followed.expired(); });
    m_interfaces.push_back(interface);
    interface->GetClients().AddAll(m_handlers);
}

void DeviceHandlers::Register(EventHandler& handler)
{
    std::lock_guard lock(m_mutex);
    m_handlers.Add(handler, DeviceArrivalEvents::FaceOf(handler));
    for (const auto& followed : m_interfaces)
        if (const auto interface = followed.lock())
            interface->RegisterEventHandler(handler);
}

void DeviceHandlers::Unregister(EventHandler& handler)
{
    std::unique_lock lock(m_mutex);
    bool wasThere = m_handlers.Drop(&handler);
    bool isAnyFollowed = false, areOthersThere = false;
    for (const auto& followed : m_interfaces) {
        if (const auto interface = followed.lock()) {
            isAnyFollowed = true;
            wasThere |= interface->GetClients().Drop(&handler);
            areOthersThere |= interface->HasUserCallbacks();
        }
    }
    lock.unlock();
    Callback::WaitFor(&handler);
    if (isAnyFollowed && !wasThere)
        RaiseNotRegistered(areOthersThere);
}

} // namespace Vexmora

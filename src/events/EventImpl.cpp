#include <events/EventImpl.h>

#include <events/Callback.h>

namespace Vexmora {

std::span<const uint8_t> EventImpl::GetPayload() const
{
    if (const DeviceEvent* event = Callback::GetEvent(*this))
        return event->payload;
    std::lock_guard lock(m_mutex);
    return m_payload;
}

uint64_t EventImpl::GetDeviceEventId() const
{
    if (const DeviceEvent* event = Callback::GetEvent(*this))
        return event->id;
    std::lock_guard lock(m_mutex);
    return m_event ? m_event->id : 0;
}

std::string EventImpl::GetDeviceEventName() const
{
    if (const DeviceEvent* event = Callback::GetEvent(*this))
        return event->name;
    std::lock_guard lock(m_mutex);
    return m_event ? m_event->name : "";
}

void EventImpl::SetPayload(std::span<const uint8_t> payload)
{
    std::lock_guard lock(m_mutex);
    m_payload = payload;
}

void EventImpl::SetEvent(std::shared_ptr<const DeviceEvent> event)
{
    std::lock_guard lock(m_mutex);
    m_payload = event->payload;
    m_event.swap(event);
}

} // namespace Vexmora

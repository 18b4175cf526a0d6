/*
 * Holds the device event a handler was last told of, behind one mutex. Getters ask Callback for
 * the event of the running callback first, so a later SetEvent can't change what a callback sees.
 */
#include <events/EventImpl.h>

#include <events/Callback.h>

namespace Vexmora {

EventImpl::EventImpl(const EventImpl& other)
{
    std::lock_guard lock(other.m_mutex);
    // A copy isn't registered, so it loses the registration for one name.
    m_type = other.m_type == VEXMORA_EVENT_DEVICE_EVENT_NAMED ? VEXMORA_EVENT_DEVICE_EVENT : other.m_type;
    m_event = other.m_event;
    m_payload = other.m_payload;
}

std::optional<EventType> EventImpl::GetEventType() const
{
    std::lock_guard lock(m_mutex);
    return m_type;
}

void EventImpl::SetEventType(EventType type)
{
    std::lock_guard lock(m_mutex);
    m_type = type;
}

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
    // Before the first event the ID is 0 and the name empty.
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
    // Must precede the swap, after which the parameter holds the old event. The payload points
    // into the new one, which m_event keeps alive.
    m_payload = event->payload;
    m_event.swap(event);
}

} // namespace Vexmora

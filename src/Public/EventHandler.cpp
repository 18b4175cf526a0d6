/*
 * Gives event handlers their type and payload, both kept in an EventImpl that is created for each
 * handler. The handler constructors below record an event type there, and GetEventType returns
 * that record or, where there is none, works the type out from the object's class. Payload bytes
 * go in through SetEventPayload and come out as a pointer and a size, which the caller must read
 * together.
 */
#include <events/EventImpl.h>
#include <vexmora/EventHandlers.h>

namespace Vexmora {

EventHandler::EventHandler()
    : m_impl(std::make_shared<EventImpl>())
{}

// Gives the copy an EventImpl of its own; a defaulted copy would share the pointer, and a type or
// payload set on one handler would show up in the other.
EventHandler::EventHandler(const EventHandler& other)
    : m_impl(std::make_shared<EventImpl>(*other.m_impl))
{}

EventHandler::~EventHandler() = default;

template <class... Kinds>
static bool IsAny(const EventHandler& handler)
{
    return (dynamic_cast<const Kinds*>(&handler) || ...);
}

/// For a copy whose class has a copy constructor of its own: that constructs this virtual base anew, and no constructor below
/// sets the type.
static EventType FindType(const EventHandler& handler)
{
    // The tests run in order, so a handler that is of two kinds gets the type of the first match.
    if (IsAny<ImageEventHandler>(handler))
        return VEXMORA_EVENT_NEW_BUFFER;
    if (IsAny<ImageListEventHandler>(handler))
        return VEXMORA_EVENT_NEW_BUFFER_LIST;
    if (IsAny<DeviceEventHandler>(handler))
        return VEXMORA_EVENT_DEVICE_EVENT;
    if (IsAny<LoggingEventHandler>(handler))
        return VEXMORA_EVENT_LOGGING;
    if (IsAny<InterfaceArrivalEventHandler, InterfaceRemovalEventHandler, SystemEventHandler>(handler))
        return VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL;
    return VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL;
}

EventType EventHandler::GetEventType()
{
    const std::optional<EventType> type = m_impl->GetEventType();
    return type ? *type : FindType(*this);
}
void EventHandler::SetEventType(EventType type) { m_impl->SetEventType(type); }

const uint8_t* EventHandler::GetEventPayloadData() { return m_impl->GetPayload().data(); }
uint64_t EventHandler::GetEventPayloadDataSize() { return m_impl->GetPayload().size(); }

void EventHandler::SetEventPayload(const uint8_t* data, uint64_t size)
{
    // Null data becomes an empty payload whatever the size says, so no span is formed over a null
    // pointer.
    m_impl->SetPayload(data ? std::span(data, size) : std::span<const uint8_t>());
}

// Base constructors run first, so where one of these classes derives from another, the more
// derived one's type remains.
DeviceArrivalEventHandler::DeviceArrivalEventHandler() { SetEventType(VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL); }
DeviceRemovalEventHandler::DeviceRemovalEventHandler() { SetEventType(VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL); }
InterfaceEventHandler::InterfaceEventHandler() { SetEventType(VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL); }
InterfaceArrivalEventHandler::InterfaceArrivalEventHandler() { SetEventType(VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL); }
InterfaceRemovalEventHandler::InterfaceRemovalEventHandler() { SetEventType(VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL); }
SystemEventHandler::SystemEventHandler() { SetEventType(VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL); }
ImageEventHandler::ImageEventHandler() { SetEventType(VEXMORA_EVENT_NEW_BUFFER); }
ImageListEventHandler::ImageListEventHandler() { SetEventType(VEXMORA_EVENT_NEW_BUFFER_LIST); }
LoggingEventHandler::LoggingEventHandler() { SetEventType(VEXMORA_EVENT_LOGGING); }
DeviceEventHandler::DeviceEventHandler() { SetEventType(VEXMORA_EVENT_DEVICE_EVENT); }

void ImageReleaseEvent::OnImageReleaseEvent(void*) {} // pure, but overrides may call it

uint64_t DeviceEventHandler::GetDeviceEventId() const { return m_impl->GetDeviceEventId(); }
gcstring DeviceEventHandler::GetDeviceEventName() const { return m_impl->GetDeviceEventName().c_str(); }

} // namespace Vexmora

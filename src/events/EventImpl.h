#pragma once

#include <vexmora/EventHandlers.h>

#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace Vexmora {

/// One event that a camera sent.
struct DeviceEvent
{
    uint64_t id = 0;
    std::string name;
    std::vector<uint8_t> payload;
};

/// What the library knows about a client's handler: its type, and the device event that it is told of. The lists of handlers
/// know from its end that the handler was destroyed.
class EventImpl
{
public:
    EventImpl() = default;
    /// For a copy of the handler, which isn't registered.
    EventImpl(const EventImpl& other);
    EventImpl& operator=(const EventImpl&) = delete;

    std::optional<EventType> GetEventType() const; ///< nothing until it is set
    void SetEventType(EventType type);

    // The device event: in a callback the one that it was called for, elsewhere the last one.
    std::span<const uint8_t> GetPayload() const;
    uint64_t GetDeviceEventId() const;
    std::string GetDeviceEventName() const;

    void SetPayload(std::span<const uint8_t> payload); ///< the bytes stay the caller's
    void SetEvent(std::shared_ptr<const DeviceEvent> event);

private:
    mutable std::mutex m_mutex; // guards what follows; never held while client code runs
    std::optional<EventType> m_type;
    std::shared_ptr<const DeviceEvent> m_event;
    std::span<const uint8_t> m_payload;
};

/// The library's way from handlers to their records.
class EventHandlerInternal
{
public:
    static const std::shared_ptr<EventImpl>& GetImpl(const EventHandler& handler) { return handler.m_impl; }
};

} // namespace Vexmora

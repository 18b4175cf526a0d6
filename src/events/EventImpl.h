#pragma once

#include <vexmora/EventHandlers.h>

#include <atomic>
#include <memory>
#include <mutex>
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

/// What the library knows about a client's handler: its type, and the device event that it is told of.
/// Copies of a handler share it.
class EventImpl
{
public:
    EventType GetEventType() const { return m_type; }
    void SetEventType(EventType type) { m_type = type; }

    // The device event: in a callback the one that it was called for, elsewhere the last one.
    std::span<const uint8_t> GetPayload() const;
    uint64_t GetDeviceEventId() const;
    std::string GetDeviceEventName() const;

    void SetPayload(std::span<const uint8_t> payload); ///< the bytes stay the caller's
    void SetEvent(std::shared_ptr<const DeviceEvent> event);

private:
    std::atomic<EventType> m_type{};

    mutable std::mutex m_mutex; // guards what follows; never held while client code runs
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

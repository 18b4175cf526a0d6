#pragma once

#include <gentl/GenTLProducer.h>

#include <span>
#include <string>
#include <vector>

namespace Vexmora {

/// The data of one GenTL event while it is being delivered. What the producer doesn't tell raises VEXMORA_ERR_NO_DATA, except the
/// value: events needn't have one, and it is empty then.
class EventData
{
public:
    EventData(const GenTLProducer& producer, EVENT_HANDLE event, std::span<const uint8_t> bytes)
        : m_producer(producer)
        , m_event(event)
        , m_bytes(bytes)
    {}

    /// The event as it came.
    std::span<const uint8_t> GetBytes() const { return m_bytes; }

    // Of an event that a camera sent
    uint64_t GetNumber() const;
    std::vector<uint8_t> GetMessage() const;

    // Of an event of a module
    std::string GetId() const; ///< its number as hexadecimal text
    std::vector<uint8_t> GetValue() const;

    // Of an error
    int32_t GetErrorCode() const;
    std::string GetErrorText() const;

private:
    GC_ERROR Ask(int32_t command, INFO_DATATYPE& type, void* value, size_t& size) const;
    std::vector<uint8_t> ReadBytes(int32_t command, INFO_DATATYPE& type) const;
    std::vector<uint8_t> ReadValue(INFO_DATATYPE type) const;

    const GenTLProducer& m_producer;
    const EVENT_HANDLE m_event;
    const std::span<const uint8_t> m_bytes;
};

[[noreturn]] void RaiseNoEventData();

} // namespace Vexmora

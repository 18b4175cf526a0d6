#pragma once

#include <gentl/GenTLProducer.h>

#include <span>
#include <string>
#include <vector>

namespace Vexmora {

/// The data of one GenTL event while it is being delivered. Commands are those of EVENT_DATA_INFO_CMD_LIST; what the producer
/// doesn't tell raises VEXMORA_ERR_NO_DATA.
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
    /// The event from where the producer points to, up to its end.
    std::span<const uint8_t> GetBytesFrom(int32_t command) const;

    int32_t GetInt32(int32_t command) const;
    uint64_t GetUint64(int32_t command) const;
    std::string GetString(int32_t command) const;
    std::vector<uint8_t> GetBuffer(int32_t command) const;

private:
    template <class Value>
    Value GetValue(int32_t command, INFO_DATATYPE type) const;
    template <class Value>
    Value GetSized(int32_t command, INFO_DATATYPE type) const;
    void Ask(int32_t command, INFO_DATATYPE type, void* value, size_t& size) const;

    const GenTLProducer& m_producer;
    const EVENT_HANDLE m_event;
    const std::span<const uint8_t> m_bytes;
};

[[noreturn]] void RaiseNoEventData();

} // namespace Vexmora

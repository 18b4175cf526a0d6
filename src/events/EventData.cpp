#include <events/EventData.h>

#include <core/Failure.h>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

void RaiseNoEventData() { Raise(here.At("GetEventData"), VEXMORA_ERR_NO_DATA, "Couldn't get callback info"); }

std::span<const uint8_t> EventData::GetBytesFrom(int32_t command) const
{
    const auto begin = GetValue<uintptr_t>(command, INFO_DATATYPE_PTR);
    const size_t offset = begin - reinterpret_cast<uintptr_t>(m_bytes.data());
    if (offset > m_bytes.size())
        RaiseNoEventData();
    return m_bytes.subspan(offset);
}

int32_t EventData::GetInt32(int32_t command) const { return GetValue<int32_t>(command, INFO_DATATYPE_INT32); }
uint64_t EventData::GetUint64(int32_t command) const { return GetValue<uint64_t>(command, INFO_DATATYPE_UINT64); }

std::string EventData::GetString(int32_t command) const
{
    return GetSized<std::string>(command, INFO_DATATYPE_STRING).c_str(); // without its NUL
}

std::vector<uint8_t> EventData::GetBuffer(int32_t command) const
{
    return GetSized<std::vector<uint8_t>>(command, INFO_DATATYPE_BUFFER);
}

template <class Value>
Value EventData::GetValue(int32_t command, INFO_DATATYPE type) const
{
    Value value{};
    size_t size = sizeof value;
    Ask(command, type, &value, size);
    return value;
}

template <class Value>
Value EventData::GetSized(int32_t command, INFO_DATATYPE type) const
{
    constexpr size_t maxSize = 1 << 24;
    size_t size = 0;
    Ask(command, type, nullptr, size);
    if (size > maxSize)
        RaiseNoEventData();
    Value value(size, 0);
    if (size)
        Ask(command, type, value.data(), size);
    return value;
}

void EventData::Ask(int32_t command, INFO_DATATYPE type, void* value, size_t& size) const
{
    if (m_producer.EventGetDataInfo(m_event, m_bytes.data(), m_bytes.size(), command, &type, value, &size))
        RaiseNoEventData();
}

} // namespace Vexmora

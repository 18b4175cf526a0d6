/*
 * Reads single facts about a GenTL event from the producer, each at the moment it is asked for.
 * Every query ends in Ask, which passes the event's raw bytes along; ReadBytes wraps it for data
 * of unknown length by asking twice, first for the size and then for the content. Nothing is
 * cached, so an object is of use only while the event's bytes and handle live.
 */
#include <events/EventData.h>

#include <core/Failure.h>
#include <gentl/ModuleInfo.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

void RaiseNoEventData() { Raise(here.At("GetEventData"), VEXMORA_ERR_NO_DATA, "Couldn't get callback info"); }

// Cuts at the first zero byte; without one the whole buffer is the text.
static std::string AsText(const std::vector<uint8_t>& bytes) { return {bytes.begin(), std::ranges::find(bytes, 0)}; }

uint64_t EventData::GetNumber() const
{
    uint64_t number = 0;
    size_t size = sizeof number;
    INFO_DATATYPE type = INFO_DATATYPE_UINT64;
    // A producer without a numeric ID is asked for the text, read as hexadecimal: "1f" gives 31.
    return Ask(EVENT_DATA_NUMID, type, &number, size) ? std::strtoull(GetId().c_str(), nullptr, 16) : number;
}

/// Some producers point into the event, others copy the message.
std::vector<uint8_t> EventData::GetMessage() const
{
    uintptr_t begin = 0;
    size_t size = sizeof begin;
    INFO_DATATYPE type = INFO_DATATYPE_PTR;
    if (Ask(EVENT_DATA_VALUE, type, &begin, size) || type != INFO_DATATYPE_PTR)
        return GetValue();
    // A pointer before the event wraps to a huge offset, so one comparison refuses both sides.
    const size_t offset = begin - reinterpret_cast<uintptr_t>(m_bytes.data());
    if (offset > m_bytes.size())
        RaiseNoEventData();
    return {m_bytes.begin() + ptrdiff_t(offset), m_bytes.end()};
}

/// Comes as text, or as bytes, which may be digits or the number itself.
std::string EventData::GetId() const
{
    INFO_DATATYPE type = INFO_DATATYPE_STRING;
    const std::vector<uint8_t> bytes = ReadBytes(EVENT_DATA_ID, type);
    std::string text = AsText(bytes);
    const bool isText = !text.empty() && std::ranges::all_of(text, [](unsigned char ch) { return std::isxdigit(ch); });
    if (type != INFO_DATATYPE_BUFFER || isText)
        return text;
    text.clear();
    // Bytes 90 01 become "9001", in the order they came.
    for (const uint8_t byte : bytes) {
        char digits[3];
        std::snprintf(digits, sizeof digits, "%02x", byte);
        text += digits;
    }
    return text;
}

std::vector<uint8_t> EventData::GetValue() const { return ReadValue(INFO_DATATYPE_BUFFER); }

int32_t EventData::GetErrorCode() const
{
    int32_t code = 0;
    size_t size = sizeof code;
    INFO_DATATYPE type = INFO_DATATYPE_INT32;
    if (Ask(EVENT_DATA_ID, type, &code, size))
        RaiseNoEventData();
    return code;
}

std::string EventData::GetErrorText() const { return AsText(ReadValue(INFO_DATATYPE_STRING)); }

std::vector<uint8_t> EventData::ReadValue(INFO_DATATYPE type) const { return ReadBytes(EVENT_DATA_VALUE, type); }

std::vector<uint8_t> EventData::ReadBytes(int32_t command, INFO_DATATYPE& type) const
{
    constexpr size_t maxSize = 1 << 24;
    size_t size = 0;
    GC_ERROR code = Ask(command, type, nullptr, size);
    // Only a value may be absent; a missing ID raises.
    if (IsAbsent(code) && command == EVENT_DATA_VALUE)
        return {};
    if (code || size > maxSize)
        RaiseNoEventData();
    std::vector<uint8_t> bytes(size);
    if (size && Ask(command, type, bytes.data(), size))
        RaiseNoEventData();
    // The second answer may be shorter than the first, never longer.
    bytes.resize(std::min(size, bytes.size()));
    return bytes;
}

GC_ERROR EventData::Ask(int32_t command, INFO_DATATYPE& type, void* value, size_t& size) const
{
    return m_producer.EventGetDataInfo(m_event, m_bytes.data(), m_bytes.size(), command, &type, value, &size);
}

} // namespace Vexmora

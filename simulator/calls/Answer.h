/*
 * Writes one value into a client's type, buffer and size arguments. The typed methods all end in
 * Put, which holds the rules for a missing or short buffer. An object is meant for one answer,
 * because Put replaces the room in the size argument with the size of the value.
 */
#pragma once

#include <simulator/base/Failure.h>

#include <cstring>
#include <string_view>

namespace Simulator {

/// The three arguments through which a client receives a value: its type, a buffer and the buffer's size. A client that passes no
/// buffer asks for the size alone.
class Answer
{
public:
    Answer(INFO_DATATYPE* type, void* buffer, size_t* size)
        : m_type(type)
        , m_buffer(buffer)
        , m_size(size)
    {
        if (!size)
            Refuse(GC_ERR_INVALID_PARAMETER, "No place for the size");
    }
    Answer(char* buffer, size_t* size)
        : Answer(nullptr, buffer, size)
    {}

    void Text(std::string_view text)
    {
        // The copy supplies the terminating zero that a view may lack. It counts in the size:
        // "abc" needs 4 bytes.
        const std::string terminated(text);
        Put(INFO_DATATYPE_STRING, terminated.c_str(), terminated.size() + 1);
    }
    void Bytes(std::string_view bytes) { Put(INFO_DATATYPE_BUFFER, bytes.data(), bytes.size()); }
    void Bool(bool value) { Number(INFO_DATATYPE_BOOL8, bool8_t{value}); }
    void Int32(int64_t value) { Number(INFO_DATATYPE_INT32, int32_t(value)); }
    void Uint64(uint64_t value) { Number(INFO_DATATYPE_UINT64, value); }
    void Size(size_t value) { Number(INFO_DATATYPE_SIZET, value); }
    void Pointer(const void* value) { Number(INFO_DATATYPE_PTR, value); }

private:
    template <class Kind>
    void Number(INFO_DATATYPE type, Kind value)
    {
        Put(type, &value, sizeof value);
    }

    void Put(INFO_DATATYPE type, const void* value, size_t size)
    {
        // The room must be read before the size overwrites it. Size and type are written even if
        // the buffer is missing or too small, so the client can allocate and ask again.
        const size_t room = *m_size;
        *m_size = size;
        if (m_type)
            *m_type = type;
        if (!m_buffer)
            return;
        if (room < size)
            Refuse(GC_ERR_BUFFER_TOO_SMALL, "The answer needs " + std::to_string(size) + " bytes");
        if (size)
            std::memcpy(m_buffer, value, size);
    }

    INFO_DATATYPE* m_type;
    void* m_buffer;
    size_t* m_size;
};

} // namespace Simulator

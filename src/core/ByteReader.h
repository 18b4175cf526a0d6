#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string_view>
#include <type_traits>

namespace Vexmora {

/// Reads bytes that come from a device, a file or a client, and never reads outside them. Sizes and offsets may be any number
/// that those bytes state: the tests don't overflow.
///
/// A reader is a view with a position, and is cheap to copy. A read that doesn't fit throws `ByteReader::Overrun` and leaves the
/// position where it was. A parser catches that once and reports its own failure, or asks `Has` first.
class ByteReader
{
public:
    struct Overrun : std::out_of_range
    {
        Overrun()
            : std::out_of_range("The data ends too early.")
        {}
    };

    explicit ByteReader(std::span<const uint8_t> bytes)
        : m_rest(bytes)
    {}
    explicit ByteReader(std::string_view bytes)
        : m_rest(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size())
    {}

    /// The bytes from the position to the end.
    std::span<const uint8_t> GetRest() const { return m_rest; }
    bool IsAtEnd() const { return m_rest.empty(); }
    bool Has(uint64_t size) const { return size <= m_rest.size(); }
    /// Whether there are `size` bytes that start `offset` bytes behind the position.
    bool HasAt(uint64_t offset, uint64_t size) const { return Has(offset) && size <= m_rest.size() - offset; }

    /// A reader that starts `offset` bytes behind the position. This reader doesn't move.
    ByteReader At(uint64_t offset) const
    {
        ByteReader reader = *this;
        reader.Skip(offset);
        return reader;
    }

    void Skip(uint64_t size) { ReadBytes(size); }

    /// The next bytes, not copied.
    std::span<const uint8_t> ReadBytes(uint64_t size)
    {
        if (!Has(size))
            throw Overrun();
        const std::span<const uint8_t> bytes = m_rest.first(size);
        m_rest = m_rest.subspan(size);
        return bytes;
    }

    /// The next bytes as characters, not copied.
    std::string_view ReadText(uint64_t size) { return {reinterpret_cast<const char*>(ReadBytes(size).data()), size}; }

    /// A little-endian number, or a record that lies in the bytes as it does in memory. It needs no alignment.
    template <class Value>
    requires std::is_trivially_copyable_v<Value> Value Read()
    {
        static_assert(std::endian::native == std::endian::little);
        Value value;
        std::memcpy(&value, ReadBytes(sizeof value).data(), sizeof value);
        return value;
    }

    template <class Number>
    requires std::is_unsigned_v<Number> Number ReadBigEndian()
    {
        Number number = 0;
        for (const uint8_t byte : ReadBytes(sizeof number))
            number = Number(number << 8 | byte);
        return number;
    }

private:
    std::span<const uint8_t> m_rest;
};

} // namespace Vexmora

#pragma once

#include <bit>
#include <cstdint>
#include <cstring>

/// Numbers inside received data, at any alignment.
namespace GenApi_3_0 {

template <class Number>
Number LoadLittle(const uint8_t* bytes)
{
    static_assert(std::endian::native == std::endian::little);
    Number value;
    std::memcpy(&value, bytes, sizeof value);
    return value;
}

template <class Number>
Number LoadBig(const uint8_t* bytes)
{
    Number value = 0;
    for (std::size_t i = 0; i < sizeof value; ++i)
        value = static_cast<Number>(value << 8 | bytes[i]);
    return value;
}

} // namespace GenApi_3_0

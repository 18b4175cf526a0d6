#pragma once

#include <platform/features/Enums.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

/// Numbers as texts, the same under every locale. Texts come from descriptions, devices and clients: nothing is assumed of them.
namespace GenApi_3_0 {

/// Decimal, "0x…", dotted as an IPv4 address or colon-separated as a MAC address. Unsigned 64-bit numbers keep their bits.
std::optional<int64_t> ParseInteger(std::string_view text);
/// Whether the text is a decimal or hexadecimal number that 64 bits with a sign can't hold.
bool IsBeyondInteger(std::string_view text);
/// Decimal or exponent form, "0x…", "inf", "nan".
std::optional<double> ParseFloat(std::string_view text);
template <class Number>
std::optional<Number> Parse(std::string_view text)
{
    if constexpr (std::is_same_v<Number, double>)
        return ParseFloat(text);
    else
        return ParseInteger(text);
}
/// Whether the text is written as "0x…".
bool IsHex(std::string_view text);
/// Hexadecimal digits, with or without "0x".
std::optional<uint64_t> ParseHex(std::string_view text);

std::string FormatInteger(int64_t value, _ERepresentation representation = _ERepresentation::PureNumber);
/// The shortest text that gives the same number back; with a notation or precision (not negative), in that form.
std::string FormatFloat(double value, _EDisplayNotation notation = _EDisplayNotation::Automatic, int64_t precision = -1);
std::string FormatBytes(std::string_view bytes);
/// The reverse of FormatBytes: "0x" and two digits per byte.
std::optional<std::string> ParseBytes(std::string_view text);

/// The nearest integer; what is out of range becomes the end of the range, and NaN becomes 0.
int64_t ToInteger(double value);

/// Without white space at both ends.
std::string_view Trim(std::string_view text);

/// The enumerator with this name; the names stand in the order of the numbers.
template <class Enum, std::size_t count>
Enum EnumeratorOf(std::string_view text, const std::string_view (&names)[count], Enum otherwise)
{
    for (std::size_t i = 0; i < count; ++i)
        if (names[i] == text)
            return static_cast<Enum>(i);
    return otherwise;
}

} // namespace GenApi_3_0

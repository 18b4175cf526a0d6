/*
 * Turns texts into numbers and back with from_chars and to_chars, which ignore the locale. The
 * parsers trim white space and then insist on using up the whole text; what doesn't fit gives an
 * empty optional. ParseInteger tries its forms in turn, from hexadecimal and decimal to address
 * groups. Unsigned 64-bit patterns pass through int64_t unchanged, so FormatInteger can write them
 * back as hexadecimal.
 */
#include <platform/features/Numbers.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace GenApi_3_0 {

namespace {

template <class Number, class... Format>
std::optional<Number> ParseWhole(std::string_view text, Format... format)
{
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, format...);
    // from_chars stops at the first unfitting character without an error, so the end is checked
    // too: "12ab" in base 10 gives 12 and stops at "a".
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}

bool HasHexPrefix(std::string_view text) { return text.size() > 2 && text[0] == '0' && (text[1] == 'x' || text[1] == 'X'); }

/// The text without white space and plus sign.
std::string_view Bare(std::string_view text)
{
    text = Trim(text);
    // from_chars takes a minus sign but refuses a plus.
    return text.starts_with('+') ? text.substr(1) : text;
}

/// Groups of one byte each: "192.168.0.1", "00:1a:…".
std::optional<int64_t> ParseGroups(std::string_view text, char separator, int count, int base)
{
    int64_t value = 0;
    for (int i = 0; i < count; ++i) {
        // The last group takes all that is left, so a surplus separator makes it fail: "1.2.3.4.5"
        // leaves "4.5".
        const std::size_t end = i + 1 < count ? text.find(separator) : text.size();
        if (end == std::string_view::npos)
            return std::nullopt;
        // Parsing into uint8_t refuses groups above 255, and empty ones.
        const auto group = ParseWhole<uint8_t>(text.substr(0, end), base);
        if (!group)
            return std::nullopt;
        value = value << 8 | *group;
        // After the last group there is no separator to skip, and removing more than the text
        // holds would be undefined.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return value;
}

std::string FormatGroups(uint64_t value, char separator, int count, int base)
{
    std::string text;
    // Highest byte first: four groups use the shifts 24, 16, 8 and 0. Bits above them are left
    // out.
    for (int shift = 8 * (count - 1); shift >= 0; shift -= 8) {
        const auto byte = unsigned(value >> shift & 0xFF);
        char digits[4];
        const char* const end = std::to_chars(digits, digits + sizeof digits, byte, base).ptr;
        if (base == 16 && byte < 16)
            text += '0';
        text.append(static_cast<const char*>(digits), end);
        if (shift)
            text += separator;
    }
    return text;
}

} // namespace

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view space = " \t\r\n\f\v";
    const std::size_t begin = text.find_first_not_of(space);
    // For blank text substr would get npos as its start and throw.
    if (begin == std::string_view::npos)
        return {};
    return text.substr(begin, text.find_last_not_of(space) + 1 - begin);
}

std::optional<uint64_t> ParseHex(std::string_view text)
{
    text = Trim(text);
    if (HasHexPrefix(text))
        text.remove_prefix(2);
    return ParseWhole<uint64_t>(text, 16);
}

bool IsHex(std::string_view text) { return HasHexPrefix(Bare(text)); }

bool IsBeyondInteger(std::string_view text)
{
    text = Bare(text);
    const bool isHex = HasHexPrefix(text);
    const char* const end = text.data() + text.size();
    int64_t number = 0;
    const auto [stop, error] = std::from_chars(text.data() + (isHex ? 2 : 0), end, number, isHex ? 16 : 10);
    // Even on overflow from_chars moves past all the digits, so the end check tells a number that
    // is too large from digits followed by other text. "0x8000000000000000" counts as beyond,
    // though ParseInteger accepts it and keeps its bits.
    return error == std::errc::result_out_of_range && stop == end;
}

std::optional<int64_t> ParseInteger(std::string_view text)
{
    text = Bare(text);
    if (HasHexPrefix(text))
        return ParseHex(text);
    if (const auto number = ParseWhole<int64_t>(text, 10))
        return number;
    // Second try for 2^63 up to 2^64 - 1: "18446744073709551615" becomes -1.
    if (const auto number = ParseWhole<uint64_t>(text, 10))
        return int64_t(*number);
    if (text.find('.') != std::string_view::npos)
        return ParseGroups(text, '.', 4, 10);
    return ParseGroups(text, ':', 6, 16);
}

std::optional<double> ParseFloat(std::string_view text)
{
    text = Bare(text);
    if (HasHexPrefix(text)) {
        // Read as an unsigned whole number, so sixteen digits F give about 1.8e19 here and -1 in
        // ParseInteger.
        const auto number = ParseHex(text);
        return number ? std::optional<double>(double(*number)) : std::nullopt;
    }
    return ParseWhole<double>(text, std::chars_format::general);
}

std::string FormatInteger(int64_t value, _ERepresentation representation)
{
    // Signed numbers would be written with a minus sign in base 16; this way -1 becomes
    // "0xffffffffffffffff".
    const auto bits = uint64_t(value);
    char digits[24];
    switch (representation) {
    case _ERepresentation::HexNumber:
        return "0x" + std::string(digits, std::to_chars(digits, digits + sizeof digits, bits, 16).ptr);
    case _ERepresentation::IPV4Address:
        return FormatGroups(bits, '.', 4, 10);
    case _ERepresentation::MACAddress:
        return FormatGroups(bits, ':', 6, 16);
    default:
        return {digits, std::to_chars(digits, digits + sizeof digits, value).ptr};
    }
}

std::string FormatFloat(double value, _EDisplayNotation notation, int64_t precision)
{
    // Indexed by the enumerator's number, so the order must match _EDisplayNotation.
    constexpr std::chars_format formats[] = {std::chars_format::general, std::chars_format::fixed, std::chars_format::scientific};
    const std::chars_format format = formats[int(notation)];
    char text[512]; // the longest double in fixed notation has 309 digits before the point
    std::to_chars_result result{};
    // The cap keeps the longest text within the buffer: sign, 309 digits, point and 100 decimals
    // make 411 characters.
    if (precision >= 0)
        result = std::to_chars(text, text + sizeof text, value, format, int(std::min<int64_t>(precision, 100)));
    else if (notation != _EDisplayNotation::Automatic)
        result = std::to_chars(text, text + sizeof text, value, format);
    else
        result = std::to_chars(text, text + sizeof text, value);
    return {text, result.ptr};
}

std::string FormatBytes(std::string_view bytes)
{
    constexpr char digits[] = "0123456789abcdef";
    std::string text = "0x";
    text.reserve(2 + 2 * bytes.size());
    for (const char byte : bytes) {
        // Where char is signed, a byte from 0x80 up would give a negative index without the cast.
        text += digits[uint8_t(byte) >> 4];
        text += digits[byte & 0xF];
    }
    return text;
}

std::optional<std::string> ParseBytes(std::string_view text)
{
    text = Trim(text);
    // HasHexPrefix would refuse a bare "0x", which is what FormatBytes makes of no bytes; here it
    // reads back as an empty string.
    if (text.starts_with("0x") || text.starts_with("0X"))
        text.remove_prefix(2);
    if (text.size() % 2)
        return std::nullopt;
    std::string bytes;
    bytes.reserve(text.size() / 2);
    for (; !text.empty(); text.remove_prefix(2)) {
        const auto byte = ParseWhole<uint8_t>(text.substr(0, 2), 16);
        if (!byte)
            return std::nullopt;
        bytes += char(*byte);
    }
    return bytes;
}

int64_t ToInteger(double value)
{
    // The largest int64_t has no exact double, but 2^63 has. Converting a double outside the range
    // would be undefined, hence the checks before the cast; -2^63 itself still fits.
    constexpr double end = 9223372036854775808.0; // 2^63
    if (std::isnan(value))
        return 0;
    if (value >= end)
        return std::numeric_limits<int64_t>::max();
    if (value < -end)
        return std::numeric_limits<int64_t>::min();
    // The cast alone would cut off the fraction. In the default rounding mode ties go to the even
    // number: 2.5 gives 2 and 3.5 gives 4.
    return int64_t(std::nearbyint(value));
}

} // namespace GenApi_3_0

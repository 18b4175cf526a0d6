/*
 * Turns numbers into bytes and text and back, and splits lists of names. The parsers share one
 * strict template that raises Failure, while the byte functions accept any value and size.
 * SplitNames returns views into its argument, which must outlive them.
 */
#include <simulator/base/Numbers.h>

#include <simulator/base/Failure.h>

#include <charconv>

namespace Simulator {
namespace {

constexpr int hexadecimal = 16;

template <class Number, class... Format>
Number Parse(std::string_view text, Format... format)
{
    Number value{};
    const char* end = text.data() + text.size();
    const std::from_chars_result result = std::from_chars(text.data(), end, value, format...);
    // Both checks are needed: from_chars reads "12x" as 12 and reports no error, but stops before
    // the end. An empty text fails by the first check.
    if (result.ec != std::errc() || result.ptr != end)
        Refuse(GC_ERR_INVALID_VALUE, "Not a number: " + std::string(text));
    return value;
}

} // namespace

void PutNumber(std::span<uint8_t> bytes, uint64_t value, bool bigEndian)
{
    for (size_t i = 0; i < bytes.size(); ++i) {
        // The lowest byte is written first, from the end that the order demands: 0x1234 in two
        // bytes becomes 34 12, or 12 34 in big-endian order. Higher bytes that don't fit are
        // dropped.
        bytes[bigEndian ? bytes.size() - 1 - i : i] = uint8_t(value);
        value >>= 8;
    }
}

uint64_t GetNumber(std::span<const uint8_t> bytes, bool bigEndian)
{
    uint64_t value = 0;
    for (size_t i = 0; i < bytes.size(); ++i)
        value = value << 8 | bytes[bigEndian ? i : bytes.size() - 1 - i];
    return value;
}

std::string NumberBytes(uint64_t value, size_t size, bool bigEndian)
{
    std::string bytes(size, '\0');
    PutNumber({reinterpret_cast<uint8_t*>(bytes.data()), size}, value, bigEndian);
    return bytes;
}

std::string Hex(uint64_t value)
{
    char buffer[16];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value, hexadecimal).ptr};
}

int64_t ParseInteger(std::string_view text)
{
    // Hexadecimal texts are read as unsigned, so that all 64 bits can be given:
    // "0xFFFFFFFFFFFFFFFF" becomes -1.
    return text.starts_with("0x") ? int64_t(Parse<uint64_t>(text.substr(2), hexadecimal)) : Parse<int64_t>(text);
}

double ParseFloat(std::string_view text) { return Parse<double>(text); }

std::string ParseBytes(std::string_view text)
{
    if (text.size() % 2)
        Refuse(GC_ERR_INVALID_VALUE, "Half a byte too much: " + std::string(text));
    std::string bytes;
    for (size_t i = 0; i < text.size(); i += 2)
        bytes += char(Parse<uint8_t>(text.substr(i, 2), hexadecimal));
    return bytes;
}

std::vector<std::string_view> SplitNames(std::string_view names)
{
    std::vector<std::string_view> split;
    for (size_t begin = names.find_first_not_of(" \n"); begin != names.npos; begin = names.find_first_not_of(" \n", begin)) {
        const size_t end = std::min(names.find_first_of(" \n", begin), names.size());
        split.push_back(names.substr(begin, end - begin));
        begin = end;
    }
    return split;
}

} // namespace Simulator

/*
 * Turns point clouds into PLY text and back. Writing takes FormatHeader first and then
 * AppendPoints, as often as there are batches of points. Reading goes through one Reader, whose
 * ReadHeader must run before ReadPoints because both consume the same stream. The Reader holds one
 * line at a time and cuts words off its front, so a word is valid only until the next line is
 * fetched.
 */
#include <analysis/stereo/Ply.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Vexmora::Ply {

namespace {

constexpr size_t longestNumber = 47; // the smallest float: sign, 39 digits, point, 6 decimals

// The error of to_chars is dropped in both overloads, so the room behind `place` must always
// suffice. A uint32_t needs at most 10 digits.
char* Write(char* place, uint32_t number) { return std::to_chars(place, place + longestNumber, number).ptr; }

char* Write(char* place, float number)
{
    if (std::isnan(number)) // its sign means nothing, and depends on the processor
        number = std::abs(number);
    return std::to_chars(place, place + longestNumber, number, std::chars_format::fixed, 6).ptr;
}

// Blank, tab, line feed, vertical tab, form feed and carriage return, compared directly so that
// neither the locale nor a negative char matters.
bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

/// The whole word as a number.
template <class Number>
std::optional<Number> Parse(std::string_view word)
{
    // from_chars accepts no leading plus. "+5" becomes 5, but "+-5" keeps its plus and is refused.
    if (word.starts_with('+') && !word.starts_with("+-"))
        word.remove_prefix(1);
    Number number{};
    const char* const end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, number);
    // "1e-50" is out of range for a float but not for a double, so it becomes 0. "1e50" fails
    // because the double isn't below 1.
    if constexpr (std::is_same_v<Number, float>) {
        if (error == std::errc::result_out_of_range) // too near to 0 for a float is fine, too far isn't
            if (const std::optional<double> wide = Parse<double>(word); wide && std::abs(*wide) < 1)
                return float(*wide);
    }
    // Without the comparison with `end`, "12abc" would pass as 12 and "1.5" as the whole number 1.
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

} // namespace

std::string FormatHeader(uint64_t pointCount, uint64_t timestamp)
{
    std::string header = "ply\nformat ascii 1.0\n";
    header += "element vertex " + std::to_string(pointCount) + "\n";
    header += "comment timestamp " + std::to_string(timestamp) + "\n";
    // The properties must keep the order in which AppendPoints writes the values. Reader skips
    // these lines, so it wouldn't notice a difference, but other programs would.
    return header + "property float x\nproperty float y\nproperty float z\n"
                    "property uchar red\nproperty uchar green\nproperty uchar blue\n"
                    "property uint u\nproperty uint v\n"
                    "end_header\n";
}

void AppendPoints(std::span<const Stereo3DPoint> points, std::string& text)
{
    // Eight numbers, each with one separator: 8 * 48 = 384 characters, so `add` needs no check.
    char line[8 * (longestNumber + 1)];
    for (const Stereo3DPoint& point : points) {
        char* end = line;
        const auto add = [&](auto number) {
            end = Write(end, number);
            *end++ = ' ';
        };
        for (const float coordinate : {point.x, point.y, point.z})
            add(coordinate);
        for (const uint32_t number : {uint32_t(point.r), uint32_t(point.g), uint32_t(point.b), point.u, point.v})
            add(number);
        // The blank after the last number becomes the line's end.
        end[-1] = '\n';
        text.append(line, size_t(end - line));
    }
}

bool Reader::NextLine()
{
    // m_rest points into m_line, which getline is about to overwrite. Cleared first, it is also
    // empty when no line is left.
    m_rest = {};
    if (!std::getline(m_text, m_line))
        return false;
    m_rest = m_line;
    if (m_rest.ends_with('\r'))
        m_rest.remove_suffix(1);
    return true;
}

std::string_view Reader::NextWordOfLine()
{
    size_t first = 0;
    while (first < m_rest.size() && IsSpace(m_rest[first]))
        ++first;
    size_t end = first;
    while (end < m_rest.size() && !IsSpace(m_rest[end]))
        ++end;
    const std::string_view word = m_rest.substr(first, end - first);
    m_rest.remove_prefix(end);
    return word;
}

std::string_view Reader::NextWord()
{
    std::string_view word = NextWordOfLine();
    while (word.empty() && NextLine())
        word = NextWordOfLine();
    return word;
}

template <class Number>
bool Reader::ReadNumber(Number& number)
{
    const std::optional<Number> parsed = Parse<Number>(NextWord());
    number = parsed.value_or(0);
    return parsed.has_value();
}

Reader::Header Reader::ReadHeader()
{
    Header header;
    while (!header.isTerminated && NextLine()) {
        // Must be compared before the words are taken, since NextWordOfLine shortens m_rest.
        header.isTerminated = m_rest == "end_header";
        const std::string_view keyword = NextWordOfLine();
        const std::string_view name = NextWordOfLine();
        if (keyword == "element" && name == "vertex")
            header.pointCount = Parse<uint64_t>(NextWordOfLine());
        else if (keyword == "comment" && name == "timestamp") // other programs may write a date there
            header.timestamp = Parse<uint64_t>(NextWordOfLine()).value_or(0);
    }
    return header;
}

std::optional<std::vector<Stereo3DPoint>> Reader::ReadPoints(uint64_t count)
{
    std::vector<Stereo3DPoint> points; // grows with what is really there: the count is only a claim
    while (points.size() < count) {
        float x = 0, y = 0, z = 0;
        uint32_t r = 0, g = 0, b = 0, u = 0, v = 0;
        if (!(ReadNumber(x) && ReadNumber(y) && ReadNumber(z) && ReadNumber(r) && ReadNumber(g) && ReadNumber(b) &&
              ReadNumber(u) && ReadNumber(v)))
            return std::nullopt;
        points.push_back({x, y, z, uint8_t(r), uint8_t(g), uint8_t(b), u, v});
    }
    return points;
}

} // namespace Vexmora::Ply

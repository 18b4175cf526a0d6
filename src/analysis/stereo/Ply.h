#pragma once

#include <vexmora/PointCloud.h>

#include <istream>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Point clouds as ASCII PLY text. No locale has a say in how numbers are written or read.
namespace Vexmora::Ply {

/// Everything before the first point.
std::string FormatHeader(uint64_t pointCount, uint64_t timestamp);

/// Appends a line for each point: "x y z red green blue u v".
void AppendPoints(std::span<const Stereo3DPoint> points, std::string& text);

/// Reads the header, then the points. What the header says about format and properties isn't looked at.
class Reader
{
public:
    struct Header
    {
        bool isTerminated = false;
        std::optional<uint64_t> pointCount = 0; ///< nothing when it is no number
        std::optional<uint64_t> timestamp;
    };

    explicit Reader(std::istream& text)
        : m_text(text)
    {}

    Header ReadHeader();
    /// Nothing when the text ends before the last point, or has a word that isn't the number which belongs there.
    std::optional<std::vector<Stereo3DPoint>> ReadPoints(uint64_t count);

private:
    bool NextLine();
    std::string_view NextWordOfLine(); ///< empty at the line's end
    std::string_view NextWord();       ///< empty at the text's end
    template <class Number>
    bool ReadNumber(Number& number);

    std::istream& m_text;
    std::string m_line;
    std::string_view m_rest; ///< of m_line
};

} // namespace Vexmora::Ply

#pragma once
// Every conversion once more, pixel by pixel and from the names of the formats. It shares no table with the converter.

#include <cstdint>
#include <string>
#include <vector>

namespace Expected {

struct Source
{
    std::string format; ///< "Mono12p"; of a compressed image, what it decodes to
    int width = 0;
    int height = 0;
    std::vector<uint8_t> bytes; ///< those that are missing at the end count as 0
    int method = 1;
    bool wasProcessed = false; ///< its applied colour processing is another than "none"
    bool isDisparity = false;
};

/// What becomes of a pair of different formats: 0 when it converts, else the error's code.
int Outcome(const std::string& from, const std::string& to, bool wasProcessed = false);

/// The bytes of a conversion whose outcome is 0.
std::vector<uint8_t> Pixels(const Source& source, const std::string& to);

} // namespace Expected

#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace Os {

// File names, URLs and keywords change case in their ASCII letters only. The functions of the C library follow the application's
// locale, where "TIFF" may not become "tiff".

constexpr char ToLower(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter; }
constexpr char ToUpper(char letter) { return letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter; }

inline std::string ToLower(std::string_view text)
{
    std::string lower(text);
    std::ranges::transform(text, lower.begin(), [](char letter) { return ToLower(letter); });
    return lower;
}

inline std::string ToUpper(std::string_view text)
{
    std::string upper(text);
    std::ranges::transform(text, upper.begin(), [](char letter) { return ToUpper(letter); });
    return upper;
}

} // namespace Os

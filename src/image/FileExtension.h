#pragma once

#include <algorithm>
#include <cctype>
#include <cstring>
#include <string>

namespace Vexmora {

/// What follows the last dot of a path, in lower case; nothing for null.
inline std::string GetFileExtension(const char* path)
{
    const char* dot = path ? std::strrchr(path, '.') : nullptr;
    std::string extension = dot ? dot + 1 : "";
    std::transform(extension.begin(), extension.end(), extension.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return extension;
}

} // namespace Vexmora

#pragma once

#include <platform/os/LetterCase.h>

#include <cstring>
#include <string>

namespace Vexmora {

/// What follows the last dot of a path, in lower case; nothing for null.
inline std::string GetFileExtension(const char* path)
{
    const char* dot = path ? std::strrchr(path, '.') : nullptr;
    return Os::ToLower(dot ? dot + 1 : "");
}

} // namespace Vexmora

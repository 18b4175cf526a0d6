#pragma once

#include "ModuleHandle.h"

#include <cstdint>
#include <string>

namespace Vexmora {

/// A file that a module or a camera keeps in its memory: "local:NAME.EXTENSION;ADDRESS;LENGTH".
struct ModuleFile
{
    std::string name;      // lower case, like the extension
    std::string extension; // without its dot
    uint64_t address = 0;
    uint64_t length = 0;
};

/// The file that is named by the module's first URL.
/// @throws Exception: there is none (VEXMORA_ERR_NOT_IMPLEMENTED: modules may do without), or it is elsewhere
ModuleFile FindDescription(const ModuleHandle& module);

ModuleFile GetXMLInfoFromUrl(const std::string& url);

/// @throws Exception: the place is empty
void RequirePlace(const ModuleFile& file);

/// @throws Exception: the module doesn't give it, or it is far too large for a description
std::string ReadModuleFile(const ModuleHandle& module, const ModuleFile& file);

/// A file that stands in for one of a module's.
/// @throws Exception: it can't be opened, or is far too large
std::string ReadHostFile(const std::string& path);

} // namespace Vexmora

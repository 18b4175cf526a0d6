#pragma once

#include <gentl/ModuleHandle.h>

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
/// @throws Exception: the module has no URL (VEXMORA_ERR_NOT_IMPLEMENTED, which is allowed), or the URL isn't "local:"
ModuleFile FindDescription(const ModuleHandle& module);

ModuleFile GetXMLInfoFromUrl(const std::string& url);

/// @throws Exception: the file has no name, no address or no usable length
void RequirePlace(const ModuleFile& file);

/// @throws Exception: the module fails to deliver the file, or the file is far too large for a description
std::string ReadModuleFile(const ModuleHandle& module, const ModuleFile& file);

/// Reads a file on the host that is used in place of a module's own.
/// @throws Exception: it can't be opened, or is far too large
std::string ReadHostFile(const std::string& path);

} // namespace Vexmora

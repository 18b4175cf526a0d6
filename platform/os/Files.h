#pragma once

#include <string>
#include <vector>

namespace Os {

/// The names of the files (or the folders) in a folder that match a pattern such as "/opt/cti/*.cti", in the folder's order.
/// "*.*" matches every name; "/" and "\" both separate. A folder that can't be read has none.
std::vector<std::string> FindFiles(const std::string& pattern, bool folders);

/// The full path of the program or library that contains an address; empty when there is none.
std::string ModulePath(const void* address);

/// The user's folder for files that can be made again; empty when the environment names none.
std::string CacheFolder();

/// Puts a file in place in one step: whoever reads it meanwhile, in whatever process, gets all of the old one or all of the new
/// one. Gives whether it worked.
bool ReplaceFile(const std::string& path, const std::string& content);

} // namespace Os

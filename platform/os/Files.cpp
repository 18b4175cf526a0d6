/*
 * Finds files, modules and the cache folder and replaces files, with file-system failures told by
 * the returned value; the functions share no state.
 */
#include <platform/os/Files.h>

#include <dlfcn.h>
#include <fnmatch.h>
#include <link.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace Os {

namespace fs = std::filesystem;

std::vector<std::string> FindFiles(const std::string& pattern, bool folders)
{
    const size_t end = pattern.find_last_of("/\\") + 1;
    std::string folder = end == 0 ? "." : pattern.substr(0, end);
    std::ranges::replace(folder, '\\', '/');
    // To fnmatch, "*.*" would demand a dot.
    const std::string wanted = pattern.substr(end) == "*.*" ? "*" : pattern.substr(end);

    std::vector<std::string> names;
    std::error_code failure;
    for (fs::directory_iterator at(folder, failure); !failure && at != fs::directory_iterator(); at.increment(failure)) {
        const std::string name = at->path().filename();
        std::error_code vanished;
        if (::fnmatch(wanted.c_str(), name.c_str(), FNM_NOESCAPE) == 0 && at->is_directory(vanished) == folders)
            names.push_back(name);
    }
    return names;
}

std::string ModulePath(const void* address)
{
    Dl_info symbol;
    link_map* module = nullptr;
    if (!::dladdr1(address, &symbol, reinterpret_cast<void**>(&module), RTLD_DL_LINKMAP) || !module)
        return {};
    const std::string name = module->l_name;
    std::error_code failure;
    const fs::path path = fs::canonical(name.empty() ? "/proc/self/exe" : name, failure); // the program itself has no name
    // If the path can't be resolved, the loader's own name for the module is still given.
    return failure ? name : path.string();
}

std::string CacheFolder()
{
    const char* const cache = ::secure_getenv("XDG_CACHE_HOME");
    // A relative path is ignored, and HOME decides.
    if (cache && fs::path(cache).is_absolute())
        return cache;
    const char* const home = ::secure_getenv("HOME");
    return home && *home ? std::string(home) + "/.cache" : "";
}

bool ReplaceFile(const std::string& path, const std::string& content)
{
    // The temporary file lies beside the target, since rename can't cross file systems.
    std::string temporary = path + ".XXXXXX";
    const int descriptor = ::mkstemp(temporary.data());
    if (descriptor < 0)
        return false;
    std::FILE* const file = ::fdopen(descriptor, "wb");
    const bool isWritten = file && std::fwrite(content.data(), 1, content.size(), file) == content.size();
    // Buffered bytes may be written only by fclose, so its failure counts too. Without a FILE, the
    // descriptor is still ours to close.
    const bool isClosed = file ? std::fclose(file) == 0 : ::close(descriptor) == 0;
    if (isWritten && isClosed && std::rename(temporary.c_str(), path.c_str()) == 0)
        return true;
    std::remove(temporary.c_str());
    return false;
}

} // namespace Os

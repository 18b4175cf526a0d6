#pragma once

#include <gentl/ModuleFile.h>

#include <functional>
#include <string>

namespace Vexmora {

/// The place on the host where a module's file is kept: reading it from a camera takes long.
class XmlCache
{
public:
    /// A cache that keeps nothing: the file is read from the module every time.
    XmlCache() = default;
    /// The name may come from a camera; it never leads out of the cache's folder.
    XmlCache(const std::string& name, const std::string& extension);

    struct Content
    {
        std::string data;
        bool isKept; ///< the data came from the cache, not from the module
    };

    /// Reads the file and hands it to `use`. When the cached copy is of another version or `use` rejects it, the file is read
    /// from the module.
    /// @param use throws Exception when the file is damaged
    Content Read(const ModuleHandle& module, const ModuleFile& file,
                 const std::function<void(const std::string& data)>& use) const;

    /// Keeps the file if that is possible.
    void Write(const std::string& data) const;

private:
    std::string ReadKept(uint64_t length) const;

    std::string m_path; // empty when nothing is kept
};

} // namespace Vexmora

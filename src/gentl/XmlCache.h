#pragma once

#include "ModuleFile.h"

#include <functional>
#include <string>

namespace Vexmora {

/// The place on the host where a module's file is kept: reading it from a camera takes long.
class XmlCache
{
public:
    /// Without a place: the file is read from the module every time.
    XmlCache() = default;
    /// The name may come from a camera; it never leads out of the cache's folder.
    XmlCache(const std::string& name, const std::string& extension);

    struct Content
    {
        std::string data;
        bool isKept; ///< comes from here, not from the module
    };

    /// Reads the file and hands it on. One that is kept here but of no use is read from the module anew.
    /// @param use throws Exception when the file is damaged
    Content Read(const ModuleHandle& module, const ModuleFile& file,
                 const std::function<void(const std::string& data)>& use) const;

    /// Keeps the file if that is possible.
    void Write(const std::string& data) const;

private:
    std::string ReadKept(uint64_t length) const;

    std::string m_path; // empty without a place
};

} // namespace Vexmora

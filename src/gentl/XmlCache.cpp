#include <gentl/XmlCache.h>

#include <platform/os/LetterCase.h>

#include <platform/os/Files.h>
#include <vexmora/Exception.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>

namespace Vexmora {

namespace {

/// The folder of the cache; empty when there is none.
std::string GetXmlCacheFolder()
{
    const std::string cache = Os::CacheFolder();
    if (cache.empty())
        return {};
    const std::string folder = cache + "/Vexmora/Shared/XML";
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);
    return failure ? "" : folder;
}

/// Replaces the characters that must not stand in a file's name.
std::string Fit(std::string text)
{
    std::replace_if(
        text.begin(), text.end(), [](unsigned char ch) { return ch == ' ' || ch == '/' || ch == '\\' || std::iscntrl(ch); }, '_');
    return text;
}

} // namespace

XmlCache::XmlCache(const std::string& name, const std::string& extension)
{
    if (const std::string folder = GetXmlCacheFolder(); !folder.empty())
        m_path = folder + "/" + Os::ToUpper(Fit(name)) + "." + Fit(extension);
}

XmlCache::Content XmlCache::Read(const ModuleHandle& module, const ModuleFile& file,
                                 const std::function<void(const std::string&)>& use) const
{
    if (std::string kept = ReadKept(file.length); !kept.empty()) {
        try {
            use(kept);
            return {std::move(kept), true};
        } catch (const Exception&) {
            // The cached copy is damaged: the file is read from the module below.
        }
    }
    std::string data = ReadModuleFile(module, file);
    use(data);
    return {std::move(data), false};
}

std::string XmlCache::ReadKept(uint64_t length) const
{
    std::error_code failure;
    if (m_path.empty() || std::filesystem::file_size(m_path, failure) != length || failure)
        return {};
    std::string data(length, '\0');
    std::ifstream file(m_path, std::ios::binary);
    file.read(data.data(), std::streamsize(length));
    return file ? data : "";
}

void XmlCache::Write(const std::string& data) const
{
    if (!m_path.empty())
        Os::ReplaceFile(m_path, data);
}

} // namespace Vexmora

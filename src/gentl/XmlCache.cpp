#include <gentl/XmlCache.h>

#include <core/ByteReader.h>
#include <platform/os/Files.h>
#include <platform/os/LetterCase.h>
#include <vexmora/Exception.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string_view>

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

/// A file's bytes from `begin` to `end`.
struct Range
{
    size_t begin, end;
};

/// The directory at the end of an archive. It has the checksums of the files.
std::optional<Range> FindDirectory(std::string_view archive)
{
    constexpr size_t placeAt = 16; // of the directory, in the record that ends the archive
    const size_t record = archive.rfind("PK\5\6");
    if (record == archive.npos || !ByteReader(archive).HasAt(record + placeAt, sizeof(uint32_t)))
        return std::nullopt;
    const size_t directory = ByteReader(archive).At(record + placeAt).Read<uint32_t>();
    return directory < record ? std::optional(Range{directory, archive.size()}) : std::nullopt;
}

/// Everything up to the end of the first element's tag, which has the description's version.
std::optional<Range> FindFirstElement(std::string_view xml)
{
    const auto startsWith = [&](size_t at, std::string_view text) { return xml.substr(at).starts_with(text); };
    size_t at = xml.find('<');
    while (at != xml.npos && (startsWith(at, "<?") || startsWith(at, "<!")))
        at = xml.find('<', xml.find(startsWith(at, "<!--") ? "-->" : ">", at));
    for (char quote = 0; at < xml.size(); ++at) { // values may have any characters
        const char next = xml[at];
        if (quote)
            quote = next == quote ? 0 : quote;
        else if (next == '"' || next == '\'')
            quote = next;
        else if (next == '>')
            return Range{0, at + 1};
    }
    return std::nullopt;
}

/// Whether the kept copy is of the version that the module has now. A part of the file tells, so that the rest needn't be read.
bool IsCurrent(const std::string& kept, const ModuleHandle& module, const ModuleFile& file)
{
    constexpr size_t word = 4; // some devices only read whole ones
    const std::optional<Range> version = kept.starts_with("PK") ? FindDirectory(kept) : FindFirstElement(kept);
    if (!version)
        return false;
    const size_t begin = version->begin / word * word;
    const size_t end = std::min((version->end + word - 1) / word * word, kept.size());
    ModuleFile part = file;
    part.address += begin;
    part.length = end - begin;
    return ReadModuleFile(module, part) == std::string_view(kept).substr(begin, end - begin);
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
    if (std::string kept = ReadKept(file.length); !kept.empty() && IsCurrent(kept, module, file)) {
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

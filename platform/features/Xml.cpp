#include <platform/features/Xml.h>

#include <platform/features/Exceptions.h>
#include <platform/features/Numbers.h>

#include <platform/os/LetterCase.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <minizip/unzip.h>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>

namespace GenApi_3_0 {

using GenICam_3_0::RuntimeException;
using GenICam_3_0::Throw;

namespace {

using Bytes = std::vector<std::byte>;

// Far above any real description: they have some megabytes and 20,000 nodes.
constexpr std::size_t maxSize = 32u << 20;
constexpr std::size_t maxTags = 2'000'000;
constexpr int maxDepth = 100;
constexpr std::size_t maxNameLength = 255;
constexpr std::ptrdiff_t maxEnumEntries = 1000;
constexpr std::ptrdiff_t maxStructEntries = 200; // 64 bits have no room for more

using File = std::unique_ptr<std::FILE, decltype([](std::FILE* file) { std::fclose(file); })>;

Bytes ReadFile(const std::string& name)
{
    const File file(std::fopen(name.c_str(), "rb"));
    if (!file)
        Throw<RuntimeException>("Cannot open the description file ", name);
    Bytes data;
    Bytes piece(1u << 16);
    while (const std::size_t count = std::fread(piece.data(), 1, piece.size(), file.get())) {
        data.insert(data.end(), piece.begin(), piece.begin() + std::ptrdiff_t(count));
        if (data.size() > maxSize)
            Throw<RuntimeException>("The description file ", name, " is larger than ", maxSize, " bytes");
    }
    if (std::ferror(file.get()))
        Throw<RuntimeException>("Cannot read the description file ", name);
    return data;
}

/// Lets the zip library read an archive in memory.
struct MemoryStream
{
    std::span<const std::byte> data;
    std::size_t position = 0;

    static MemoryStream& Of(voidpf stream) { return *static_cast<MemoryStream*>(stream); }

    static voidpf Open(voidpf self, const void*, int) { return self; }
    static uLong Read(voidpf, voidpf stream, void* buffer, uLong size)
    {
        MemoryStream& self = Of(stream);
        const std::size_t count = std::min<std::size_t>(size, self.data.size() - self.position);
        if (count)
            std::memcpy(buffer, self.data.data() + self.position, count);
        self.position += count;
        return static_cast<uLong>(count);
    }
    static ZPOS64_T Tell(voidpf, voidpf stream) { return Of(stream).position; }
    static long Seek(voidpf, voidpf stream, ZPOS64_T offset, int origin)
    {
        MemoryStream& self = Of(stream);
        const std::size_t base = origin == ZLIB_FILEFUNC_SEEK_CUR   ? self.position
                                 : origin == ZLIB_FILEFUNC_SEEK_END ? self.data.size()
                                                                    : 0;
        const std::size_t position = base + std::size_t(offset); // offsets may be negative: wraps back
        if (position > self.data.size())
            return -1;
        self.position = position;
        return 0;
    }
    static int Close(voidpf, voidpf) { return 0; }
    static int Error(voidpf, voidpf) { return 0; }
};

using Archive = std::unique_ptr<void, decltype([](unzFile file) { unzClose(file); })>;

/// Goes to the first entry whose name ends in ".xml", else to the first.
void FindXml(unzFile archive)
{
    for (int code = unzGoToFirstFile(archive); code == UNZ_OK; code = unzGoToNextFile(archive)) {
        char name[512] = {};
        if (unzGetCurrentFileInfo64(archive, nullptr, name, sizeof name - 1, nullptr, 0, nullptr, 0) != UNZ_OK)
            break;
        if (Os::ToLower(name).ends_with(".xml"))
            return;
    }
    if (unzGoToFirstFile(archive) != UNZ_OK)
        Throw<RuntimeException>("The zipped description is empty");
}

Bytes Unzip(std::span<const std::byte> data)
{
    MemoryStream stream{data};
    zlib_filefunc64_def functions{MemoryStream::Open,  MemoryStream::Read,  nullptr, MemoryStream::Tell, MemoryStream::Seek,
                                  MemoryStream::Close, MemoryStream::Error, &stream};
    const Archive archive(unzOpen2_64("", &functions));
    if (!archive)
        Throw<RuntimeException>("The zipped description is no zip archive (", data.size(), " bytes)");
    FindXml(archive.get());
    if (unzOpenCurrentFile(archive.get()) != UNZ_OK)
        Throw<RuntimeException>("The zipped description has a damaged entry or an unknown compression");

    Bytes text; // grows with what really comes out: the size that the archive tells may be anything
    Bytes piece(1u << 16);
    int count = 0;
    while ((count = unzReadCurrentFile(archive.get(), piece.data(), unsigned(piece.size()))) > 0) {
        text.insert(text.end(), piece.begin(), piece.begin() + count);
        if (text.size() > maxSize)
            Throw<RuntimeException>("The zipped description holds more than ", maxSize, " bytes");
    }
    if (count < 0 || unzCloseCurrentFile(archive.get()) != UNZ_OK)
        Throw<RuntimeException>("The zipped description is damaged after ", text.size(), " bytes of text");
    return text;
}

/// Whether the text of an element may be in pieces: beside a CDATA section, or around a comment.
bool HasSplitText(std::string_view text)
{
    if (text.find("[CDATA[") != text.npos)
        return true;
    constexpr std::string_view end = "-->";
    for (std::size_t at = text.find(end); at != text.npos; at = text.find(end, at)) {
        at = text.find_first_not_of(" \t\r\n", at + end.size());
        if (at != text.npos && text[at] != '<')
            return true;
    }
    return false;
}

/// Brings elements into the form that all others expect: names without a prefix, and text in one piece.
struct Normalizer final : pugi::xml_tree_walker
{
    bool begin(pugi::xml_node& root) override { return for_each(root); }
    bool for_each(pugi::xml_node& element) override
    {
        if (const char* const colon = std::strchr(element.name(), ':'))
            element.set_name(std::string(colon + 1).c_str());
        if (IsText(element.first_child()))
            JoinText(element);
        return true;
    }

    static bool IsText(const pugi::xml_node& node) { return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata; }

    /// The first piece is the element's own value, each further one a child.
    static void JoinText(pugi::xml_node element)
    {
        std::string whole = element.value();
        for (pugi::xml_node child = element.first_child(); child;) {
            const pugi::xml_node piece = std::exchange(child, child.next_sibling());
            if (IsText(piece)) {
                whole += ' ';
                whole += piece.value();
                element.remove_child(piece);
            }
        }
        element.text().set(std::string(Trim(whole)).c_str());
    }
};

std::string_view NodeName(const pugi::xml_node& element) { return element.attribute("Name").value(); }

void RequireFew(const pugi::xml_node& parent, const char* entry, std::ptrdiff_t limit)
{
    const auto entries = parent.children(entry);
    if (std::distance(entries.begin(), entries.end()) > limit)
        Throw<RuntimeException>("The description has more than ", limit, " entries in one node at offset ",
                                parent.offset_debug());
}

void CollectNodes(const pugi::xml_node& parent, int depth, std::vector<pugi::xml_node>& nodes)
{
    if (depth > maxDepth)
        Throw<RuntimeException>("The description is nested too deeply at offset ", parent.offset_debug());
    for (const pugi::xml_node& element : parent.children()) {
        const std::string_view kind = element.name(), name = NodeName(element);
        if (name.size() > maxNameLength)
            Throw<RuntimeException>("The description has a name of ", name.size(), " characters at offset ",
                                    element.offset_debug());
        if (kind == "Enumeration")
            RequireFew(element, "EnumEntry", maxEnumEntries);
        if (kind == "StructReg")
            RequireFew(element, "StructEntry", maxStructEntries);
        if (kind == "StructReg" || kind == "Group") // each entry of a structure is a node, the structure isn't
            CollectNodes(element, depth + 1, nodes);
        else if (kind != "Extension" && !name.empty())
            nodes.push_back(element);
    }
}

int64_t MergePriority(const pugi::xml_node& element)
{
    return ParseInteger(element.attribute("MergePriority").value()).value_or(0);
}

void AddFeatures(pugi::xml_node category, const pugi::xml_node& other)
{
    std::unordered_set<std::string_view> own;
    for (const pugi::xml_node& feature : category.children("pFeature"))
        own.insert(feature.child_value());
    for (const pugi::xml_node& feature : other.children("pFeature"))
        if (own.insert(feature.child_value()).second)
            category.append_copy(feature);
}

} // namespace

Description ReadDescription(std::span<const std::byte> data, ContentType content)
{
    Bytes unzipped;
    if (content == ContentType::ZippedXml) {
        unzipped = Unzip(data);
        data = unzipped;
    }
    if (data.size() > maxSize)
        Throw<RuntimeException>("The description is larger than ", maxSize, " bytes");
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    constexpr std::size_t tagSize = 4; // at least: smaller descriptions needn't be counted
    if (text.size() > tagSize * maxTags && std::count(text.begin(), text.end(), '<') > std::ptrdiff_t(maxTags))
        Throw<RuntimeException>("The description has more than ", maxTags, " tags");

    Description description;
    auto& document = description.documents.emplace_back(std::make_unique<pugi::xml_document>());
    constexpr unsigned options = pugi::parse_default | pugi::parse_trim_pcdata | pugi::parse_embed_pcdata;
    const auto result = document->load_buffer(text.data(), text.size(), options);
    if (!result)
        Throw<RuntimeException>("The description is no valid XML at offset ", result.offset, ": ", result.description());
    description.root = document->document_element();
    if (std::strchr(description.root.name(), ':') || HasSplitText(text)) {
        Normalizer normalizer;
        description.root.traverse(normalizer);
    }
    if (std::string_view(description.root.name()) != "RegisterDescription")
        Throw<RuntimeException>("The description begins with ", description.root.name(), " instead of RegisterDescription");
    CollectNodes(description.root, 0, description.nodes);
    return description;
}

Description ReadDescriptionFile(const std::string& file, ContentType content)
{
    const Bytes data = ReadFile(file);
    return ReadDescription(data, content);
}

void Inject(Description& target, Description injected)
{
    std::unordered_map<std::string_view, std::size_t> byName;
    for (std::size_t i = 0; i < target.nodes.size(); ++i)
        byName.emplace(NodeName(target.nodes[i]), i);
    for (const pugi::xml_node& node : injected.nodes) {
        const auto found = byName.find(NodeName(node));
        if (found == byName.end()) {
            target.nodes.push_back(node);
            continue;
        }
        pugi::xml_node& own = target.nodes[found->second];
        if (std::strcmp(own.name(), "Category") == 0 && std::strcmp(node.name(), "Category") == 0)
            AddFeatures(own, node);
        else if (MergePriority(node) >= MergePriority(own))
            own = node;
    }
    std::move(injected.documents.begin(), injected.documents.end(), std::back_inserter(target.documents));
}

} // namespace GenApi_3_0

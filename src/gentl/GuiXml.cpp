#include <gentl/XmlFileUtils.h>

#include <gentl/ModuleFile.h>
#include <gentl/ModuleInfo.h>
#include <gentl/Uncompress.h>
#include <gentl/XmlCache.h>

#include <GenApi/Features.h>
#include <core/Failure.h>

#include <algorithm>
#include <array>
#include <cstdio>

namespace Vexmora::XmlFileUtils {

static const Place here{"GuiXml.cpp", "Vexmora::XmlFileUtils::"};

namespace {

/// Reads the list of user interface descriptions in a camera's memory.
class Manifest
{
public:
    explicit Manifest(const ModuleHandle& camera)
        : m_camera(camera)
    {
        std::string transport;
        if (const GC_ERROR code = ReadPortText(transport, camera, PORT_INFO_TLTYPE); code && !IsAbsent(code))
            Raise(here.At("ReadManifestReg"), Error(code), "Could not read port TLType");
        m_hasHighWordFirst = transport == "GEV";
        const GC_ERROR code = ReadPortFlag(m_isBigEndian, camera, PORT_INFO_BIG_ENDIAN);
        if (IsAbsent(code))
            m_isBigEndian = m_hasHighWordFirst; // as the standards of the transport layers say
        else if (code)
            Raise(here.At("PortRead"), Error(code), "Could not read port endianness");
    }

    template <class Value>
    Value Read(uint64_t address) const
    {
        Value value{};
        std::byte* const bytes = reinterpret_cast<std::byte*>(&value);
        if (m_hasHighWordFirst && sizeof value == 8) {
            ReadWords(bytes, address + 4, 4);
            ReadWords(bytes + 4, address, 4);
        } else {
            ReadWords(bytes, address, sizeof value);
        }
        return value;
    }

private:
    /// The camera's words of four bytes in this machine's order.
    void ReadWords(std::byte* words, uint64_t address, size_t length) const
    {
        size_t size = length;
        if (const GC_ERROR code = m_camera.producer->ReadPort(m_camera.handle, address, words, &size)) {
            char message[64];
            std::snprintf(message, sizeof message, "Could not read From port at address %.8X", unsigned(address));
            Raise(here.At("PortRead"), Error(code), message);
        }
        if (m_isBigEndian)
            for (size_t at = 0; at < length; at += 4)
                std::reverse(words + at, words + at + 4);
    }

    const ModuleHandle& m_camera;
    bool m_isBigEndian = false;
    bool m_hasHighWordFirst = false;
};

using Hash = std::array<uint8_t, 20>;

struct GuiXmlFile
{
    ModuleFile file;
    std::string hash;
};

std::string FileHashToText(const Hash& hash)
{
    std::string text;
    for (const uint8_t byte : hash) {
        char digits[3];
        std::snprintf(digits, sizeof digits, "%2x", byte);
        text += digits;
    }
    return text;
}

const char* ExtensionOf(uint32_t schemaVersion)
{
    switch (schemaVersion & 0xFC00) {
    case 0:
        return "xml";
    case 0x400:
        return "zip";
    default:
        return "";
    }
}

/// Reads the first entry of the manifest; cameras have only one.
GuiXmlFile ReadManifest(const ModuleHandle& camera, uint64_t address)
{
    const Manifest manifest(camera);
    if (manifest.Read<uint64_t>(address) == 0)
        Raise(here.At("GetGuiXmlUrlAndFileHash"), VEXMORA_ERR_ERROR, "No manifest entries are available for GUI XML!");
    const uint64_t entry = address + 8;
    GuiXmlFile found;
    found.file.name = "qrb_gui_xml";
    found.file.extension = ExtensionOf(manifest.Read<uint32_t>(entry + 4));
    found.file.address = manifest.Read<uint64_t>(entry + 8);
    found.file.length = manifest.Read<uint64_t>(entry + 16);
    found.hash = FileHashToText(manifest.Read<Hash>(entry + 24));
    RequirePlace(found.file);
    return found;
}

void LogAbsence(const char* what, int line = __builtin_LINE())
{
    LogTrace(here.At("ReadGuiXml", line), Priority::Debug, what, VEXMORA_ERR_NOT_AVAILABLE);
}

/// Reads a user interface description from a file on the host; empty when the file can't be read.
std::string ReadFromHost(const std::string& path)
{
    try {
        std::string xml = ReadHostFile(path);
        LogAbsence("Caching path for GUI XML is empty");
        return xml;
    } catch (const Exception&) {
        return {};
    }
}

} // namespace

std::string ReadGuiXml(const ModuleHandle& camera, const GenApi::INodeMap& nodeMap, const std::string& path)
{
    if (!path.empty())
        return ReadFromHost(path);
    const auto manifest = GenApi::Find<GenApi::IInteger>(&nodeMap, "GuiXmlManifestAddress");
    if (!manifest) {
        LogAbsence("No GUI XML Available (GUI XML May Not Be Available For All Camera Models)");
        return {};
    }
    const GuiXmlFile gui = ReadManifest(camera, uint64_t(manifest->GetValue()));
    if (gui.file.extension.empty()) {
        LogAbsence("No GUI XML Extension Available (GUI XML May Not Be Available For All Camera Models)");
        return {};
    }
    const std::string model = GenApi::Read<GenApi::IString>(&nodeMap, "DeviceModelName").value_or("").c_str();
    const XmlCache cache(model + "_" + gui.hash + "_GUI", gui.file.extension);
    std::string xml;
    const XmlCache::Content read = cache.Read(camera, gui.file, [&](const std::string& data) {
        xml = gui.file.extension == "zip" ? UncompressGenICamXML(data) : data;
    });
    cache.Write(read.data);
    return xml;
}

} // namespace Vexmora::XmlFileUtils

#include <gentl/ModuleFile.h>

#include <gentl/ModuleInfo.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/Text.h>
#include <platform/os/LetterCase.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <vector>

namespace Vexmora {

static const Place here{"ModuleFile.cpp", "Vexmora::XmlFileUtils::"};

namespace {

void RequireLength(uint64_t length, const Site& site)
{
    constexpr uint64_t maxLength = 32u << 20; // descriptions have some megabytes at most
    if (length > maxLength)
        Raise(site, VEXMORA_ERR_ERROR, "XML file is too large: " + NumberText(length) + " bytes");
}

std::string ReadUrl(const ModuleHandle& module)
{
    std::string url;
    const auto read = [&] {
        return ReadID(url, 512,
                      [&](char* text, size_t* size) { return module.producer->GCGetPortURL(module.handle, text, size); });
    };
    GC_ERROR code = read();
    if (code == GC_ERR_IO) // the first question to a device may get lost
        code = read();
    if (code)
        Raise(here.At("ConnectXmlToNodemap"), Error(IsAbsent(code) ? GC_ERR_NOT_IMPLEMENTED : code),
              "Could not read the XML URL");
    return url;
}

/// Reads a camera's file piece by piece: cameras refuse long reads.
std::string ReadXMLFromCamera(const ModuleHandle& camera, uint64_t address, uint64_t length)
{
    std::string data;
    while (data.size() < length) {
        char piece[512];
        const size_t wanted = std::min<size_t>(length - data.size(), sizeof piece);
        size_t size = wanted;
        GC_ERROR code = camera.producer->ReadPort(camera.handle, address + data.size(), piece, &size);
        if (!code && size == 0)
            code = GC_ERR_IO; // otherwise this loop would never end
        if (code) {
            char message[80];
            std::snprintf(message, sizeof message, "Could not read XML from device at address: %08X\n", unsigned(address));
            Raise(here.At("ReadXMLFromCamera"), Error(code), message);
        }
        data.append(piece, std::min(size, wanted));
    }
    return data;
}

std::string ReadXmlFromGenTLModule(const ModuleHandle& module, uint64_t address, uint64_t length)
{
    std::string data(length, '\0');
    size_t size = length;
    if (const GC_ERROR code = module.producer->ReadPort(module.handle, address, data.data(), &size))
        Raise(here.At("ReadXmlFromGenTLModule"), Error(code), "Could not read port on GenTL module");
    data.resize(std::min<size_t>(size, length));
    return data;
}

} // namespace

ModuleFile FindDescription(const ModuleHandle& module) { return GetXMLInfoFromUrl(ReadUrl(module)); }

ModuleFile GetXMLInfoFromUrl(const std::string& url)
{
    const std::string text = Os::ToLower(url);

    ModuleFile file;
    constexpr std::string_view scheme = "local:";
    const size_t begin = text.find(scheme);
    const size_t nameEnd = begin == text.npos ? text.npos : text.find(';', begin);
    const size_t addressEnd = nameEnd == text.npos ? text.npos : text.find(';', nameEnd + 1);
    if (addressEnd != text.npos) {
        file.name = text.substr(begin + scheme.size(), nameEnd - begin - scheme.size());
        file.address = std::strtoull(text.c_str() + nameEnd + 1, nullptr, 16);
        file.length = std::strtoull(text.c_str() + addressEnd + 1, nullptr, 16); // stops in front of "?SchemaVersion=…"
    }
    RequirePlace(file);
    if (const size_t dot = file.name.rfind('.'); dot != text.npos) {
        file.extension = file.name.substr(dot + 1);
        file.name.resize(dot);
    }
    return file;
}

void RequirePlace(const ModuleFile& file)
{
    if (file.name.empty() || file.address == 0 || file.length == 0 || file.length > UINT32_MAX)
        Raise(here.At("GetXMLInfoFromUrl"), VEXMORA_ERR_ERROR, "Unable to parse first URL for \"local:\" format");
}

std::string ReadModuleFile(const ModuleHandle& module, const ModuleFile& file)
{
    RequireLength(file.length, here.At("ReadXmlFromModule"));
    std::string moduleName = "Device"; // when the producer doesn't tell: small pieces suit every module
    if (const GC_ERROR code = ReadPortText(moduleName, module, PORT_INFO_MODULE); code && !IsAbsent(code))
        Raise(here.At("GetModuleName"), Error(code), "Could not read port name");
    return (moduleName == "Device" ? ReadXMLFromCamera : ReadXmlFromGenTLModule)(module, file.address, file.length);
}

std::string ReadHostFile(const std::string& path)
{
    std::error_code failure; // set also when the path is a folder or a device
    const uint64_t length = std::filesystem::file_size(path, failure);
    std::ifstream file;
    if (!failure)
        file.open(path, std::ios::binary);
    if (!file.is_open())
        Raise(here.At("ReadHostFile"), VEXMORA_ERR_ERROR, ErrorMessages::FileOpenFailed(path));
    RequireLength(length, here.At("ReadHostFile"));
    std::string data(length, '\0');
    file.read(data.data(), std::streamsize(length));
    data.resize(size_t(file.gcount()));
    return data;
}

} // namespace Vexmora

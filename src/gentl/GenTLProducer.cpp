#include <gentl/GenTLProducer.h>

#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <vexmora/GenICam/GCUtilities.h>

#include <dlfcn.h>

#include <algorithm>
#include <atomic>
#include <string_view>
#include <vector>

namespace Vexmora {

static const Place here{"GenTLProducer.cpp", "Vexmora::GenTLProducer::"};

namespace {

std::atomic<int> loadedCount = 0;

/// What the standard demands of a producer and this library does without.
constexpr std::string_view dispensable[] = {
    "GCGetLastError",   "TLGetInfo",        "TLGetInterfaceInfo",  "IFGetInfo",          "DSGetBufferID",
    "GCGetNumPortURLs", "GCGetPortURLInfo", "GCReadPortStacked",   "GCWritePortStacked", "IFGetParentTL",
    "DevGetParentIF",   "DSGetParentDev",   "DSGetNumBufferParts", "DSGetBufferPartInfo"};

std::string Enumerate(const std::vector<std::string>& names)
{
    std::string text;
    for (const std::string& name : names)
        text += (text.empty() ? " " : ", ") + name;
    return text + ".";
}

/// The folder of this library itself.
std::string OwnFolder()
{
    const std::string module = GenICam::GetModulePathFromFunction(reinterpret_cast<void*>(&OwnFolder)).c_str();
    return module.substr(0, module.find_last_of('/'));
}

/// Opens a file; adds the loader's reason when it can't.
void* Open(const std::string& file, std::string& reasons)
{
    if (file.empty()) // for the loader, that's the program itself
        return nullptr;
    void* const library = ::dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (library)
        ++loadedCount;
    else if (const char* const reason = ::dlerror())
        reasons.append(reasons.empty() ? ": " : "; ").append(reason);
    return library;
}

/// Opens the first of the files that an environment variable lists.
void* OpenListed(const std::string& files, std::string& reasons)
{
    GenICam::gcstring_vector entries;
    GenICam::Tokenize(files.c_str(), entries, ";:");
    void* library = nullptr;
    for (size_t i = 0; i < entries.size() && !library; ++i)
        library = Open(entries[i].c_str(), reasons);
    return library;
}

} // namespace

void GenTLProducer::Unload::operator()(void* library) const
{
    if (ProcessEnd::IsCutOff()) // threads may still be inside it
        return;
    ::dlclose(library);
    --loadedCount;
}

GC_ERROR GenTLProducer::ReadPort(PORT_HANDLE port, uint64_t address, void* buffer, size_t* size) const
{
    const size_t wanted = *size;
    const GC_ERROR code = GCReadPort(port, address, buffer, size);
    if (code != GC_ERR_TIMEOUT)
        return code;
    *size = wanted;
    return GCReadPort(port, address, buffer, size);
}

bool GenTLProducer::IsAnyLoaded() { return loadedCount > 0; }

GenTLProducer::Library GenTLProducer::Find(const std::string& file, const std::string& environmentVariable,
                                           std::string& candidate)
{
    const Site site = here.At("GenTLProducer");
    std::string reasons;
    const auto report = [&](const std::string& next) {
        LogTrace(site, Priority::Debug, "Unable to find " + candidate + next, VEXMORA_ERR_NOT_AVAILABLE);
    };

    candidate = file;
    if (void* library = Open(candidate, reasons))
        return Library(library);
    report(". Looking in current module path.");

    candidate = OwnFolder() + "/" + file;
    if (void* library = Open(candidate, reasons))
        return Library(library);
    report(". Default to looking in " + environmentVariable + " path.");

    GenICam::gcstring listed;
    if (GenICam::GetValueOfEnvironmentVariable(environmentVariable.c_str(), listed)) {
        candidate = listed.c_str();
        if (void* library = OpenListed(candidate, reasons))
            return Library(library);
    }
    report(" or path specified in " + environmentVariable + ".. Default to looking in default module paths.");

    candidate = OwnFolder() + "/../../cti64/vs2015/" + file;
    if (void* library = Open(candidate, reasons))
        return Library(library);
    LoggerWrapper::LoggingWarning(file + " can't be loaded" + reasons);
    Raise(site, VEXMORA_ERR_NOT_AVAILABLE, "Unable to load " + candidate + ".", {}, Priority::Debug);
}

GenTLProducer::GenTLProducer(const std::string& file, const std::string& environmentVariable)
{
    std::string candidate;
    m_library = Find(file, environmentVariable, candidate);

    std::vector<std::string> missing;
    bool hasAny = false;
#define GENTL_LOAD(name, params, args)                                                                                           \
    m_##name = reinterpret_cast<GC_ERROR(*) params>(::dlsym(m_library.get(), #name));                                            \
    hasAny = hasAny || m_##name;                                                                                                 \
    if (!m_##name)                                                                                                               \
        missing.emplace_back(#name);
    GENTL_REQUIRED(GENTL_LOAD)
    std::erase_if(missing, [](const std::string& name) { return std::ranges::count(dispensable, name) > 0; });
    if (!missing.empty())
        Raise(here.At("GenTLProducer"), VEXMORA_ERR_NOT_AVAILABLE,
              "Unable to load one or more GenTL functions at " + candidate + "." +
                  (hasAny ? " Missing:" + Enumerate(missing) : ""));

    GENTL_OPTIONAL(GENTL_LOAD)
#undef GENTL_LOAD
    const auto path = GenICam::GetModulePathFromFunction(reinterpret_cast<void*>(m_GCInitLib));
    LoggerWrapper::LoggingInfo(std::string("Producer loaded: ") + path.c_str());
    if (!missing.empty())
        LogTrace(here.At("GenTLProducer"), Priority::Debug, "Loaded " + candidate + " without Zelt custom GenTL functions.",
                 VEXMORA_ERR_NOT_AVAILABLE);
}

} // namespace Vexmora

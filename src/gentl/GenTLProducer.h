#pragma once

#include <core/ProcessEnd.h>
#include <platform/gentl/GenTL.h>
#include <vexmora/Definitions.h> // the library's ActionCommandResult, laid out like the producers'

#include <atomic>
#include <memory>
#include <string>

namespace Vexmora {

/// A loaded producer library: its functions under their own names. It is unloaded when its last user lets go.
///
/// Functions that the producer lacks answer GC_ERR_NOT_IMPLEMENTED: those that only Vexmora's own has, and those that the library
/// can do without. In a process that is cut off (ProcessEnd) all answer GC_ERR_NOT_INITIALIZED.
class GenTLProducer
{
public:
    /// Loads the first of these that is a library: `file` as it is (a bare name is searched as the loader does), the file beside
    /// this library, the files that the environment variable lists, the file in the SDK's folder of producers.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: there is none, or it lacks functions that the library needs
    explicit GenTLProducer(const std::string& file, const std::string& environmentVariable = {});

    /// Whether this process has any producer loaded.
    static bool IsAnyLoaded();
    /// Whether both stand for the same loaded file, which has one state for the whole process.
    bool IsSameLibrary(const GenTLProducer& other) const { return m_library == other.m_library; }

    /// Whether the last wait for an event that was to end had to run out instead. Waits are kept short then.
    std::atomic<bool> letsWaitsRunOut = false;

#define GENTL_CALL(name, params, args)                                                                                           \
    GC_ERROR name params const                                                                                                   \
    {                                                                                                                            \
        if (ProcessEnd::IsCutOff())                                                                                              \
            return GC_ERR_NOT_INITIALIZED;                                                                                       \
        return m_##name ? m_##name args : GC_ERR_NOT_IMPLEMENTED;                                                                \
    }
    GENTL_REQUIRED(GENTL_CALL)
    GENTL_OPTIONAL(GENTL_CALL)
#undef GENTL_CALL

    /// GCReadPort, which asks once more when the answer has got lost on its way from the camera.
    GC_ERROR ReadPort(PORT_HANDLE port, uint64_t address, void* buffer, size_t* size) const;

private:
    struct Unload
    {
        void operator()(void* library) const;
    };
    using Library = std::unique_ptr<void, Unload>;

    static Library Find(const std::string& file, const std::string& environmentVariable, std::string& candidate);

    Library m_library;

#define GENTL_POINTER(name, params, args) GC_ERROR(*m_##name) params = nullptr;
    GENTL_REQUIRED(GENTL_POINTER)
    GENTL_OPTIONAL(GENTL_POINTER)
#undef GENTL_POINTER
};

} // namespace Vexmora

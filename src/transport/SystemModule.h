#pragma once

#include <gentl/GenTLProducer.h>
#include <gentl/OpenModule.h>

#include <atomic>
#include <string>

namespace Vexmora {

/// A producer's library, initialised, with its system open.
class SystemModule
{
public:
    /// @throws Exception: it can't be loaded, or isn't a producer that the library works with
    SystemModule(const std::string& path, const std::string& environmentVariable);
    ~SystemModule() { Close(); }
    SystemModule(const SystemModule&) = delete;
    SystemModule& operator=(const SystemModule&) = delete;

    const ModuleHandle& Get() const { return m_module; }
    bool IsOpen() const { return m_isOpen; }
    /// Closes the system and the library, now or when the last image is released. The library's file stays loaded.
    void Close();

private:
    OpenModule m_system;
    ModuleHandle m_module; // a copy of the system's handle that never changes
    std::atomic<bool> m_isOpen = true;
};

} // namespace Vexmora

#pragma once

#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>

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
    /// Closes both. The library's file stays loaded.
    void Close();

private:
    ModuleHandle m_module;
    std::atomic<bool> m_isOpen = true;
};

} // namespace Vexmora

#pragma once

#include <gentl/ModuleHandle.h>

#include <vexmora/GenApi/PortImpl.h>

namespace Vexmora {

/// The registers of one module, or of a camera. It never closes the module.
class Port : public GenApi::CPortImpl
{
public:
    /// The serial number is used in messages. The port of a device module reads it from the device.
    /// @throws Exception: the handle is null, or the producer doesn't tell the access mode
    explicit Port(const ModuleHandle& module, std::string serialNumber = {});

    GenApi::_EAccessMode GetAccessMode() const override { return m_accessMode; }
    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// The name of the node in the module's description that this port serves; empty when the producer doesn't tell.
    const std::string& GetName() const { return m_name; }
    const std::string& GetSerialNumber() const { return m_serialNumber; }

private:
    std::string Describe(const char* failure, int64_t address) const;

    const ModuleHandle m_module;
    const GenApi::_EAccessMode m_accessMode;
    const std::string m_name;
    const std::string m_serialNumber;
};

} // namespace Vexmora

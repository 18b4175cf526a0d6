#include <gentl/Port.h>

#include <gentl/GenTLProducer.h>
#include <gentl/ModuleInfo.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>

#include <cstdio>

namespace Vexmora {

static const Place here{"Port.cpp", "Vexmora::Port::"};

namespace {

const ModuleHandle& RequireHandle(const ModuleHandle& module)
{
    if (!module.handle)
        Raise(here.At("Port"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidHandle("camera handle"));
    return module;
}

bool ReadAccess(const ModuleHandle& module, int32_t command, bool valueIfAbsent)
{
    bool flag = false;
    const GC_ERROR code = ReadPortFlag(flag, module, command);
    if (IsAbsent(code))
        return valueIfAbsent;
    if (code)
        Raise(here.At("ReadAccess"), Error(code), "Could not read access mode");
    return flag;
}

/// A port whose producer doesn't tell can be read and written: the device itself refuses what it doesn't allow.
GenApi::_EAccessMode FindAccessMode(const ModuleHandle& module)
{
    if (ReadAccess(module, PORT_INFO_ACCESS_NA, false))
        return GenApi::NA;
    const bool canRead = ReadAccess(module, PORT_INFO_ACCESS_READ, true);
    const bool canWrite = ReadAccess(module, PORT_INFO_ACCESS_WRITE, true);
    return canRead ? (canWrite ? GenApi::RW : GenApi::RO) : (canWrite ? GenApi::WO : GenApi::NI);
}

std::string FindName(const ModuleHandle& module)
{
    std::string name;
    ReadPortText(name, module, PORT_INFO_PORTNAME);
    return name;
}

bool IsDeviceModule(const ModuleHandle& module, const std::string& portName)
{
    std::string kind;
    return portName == "DevicePort" || (portName.empty() && !ReadPortText(kind, module, PORT_INFO_MODULE) && kind == "TLDevice");
}

/// The port of a device module is the device itself, which tells its serial number.
std::string FindSerialNumber(const ModuleHandle& module, const std::string& portName)
{
    if (!IsDeviceModule(module, portName))
        return "unknown";
    std::string serialNumber = "Unknown";
    ReadText(serialNumber,
             [&](auto... out) { return module.producer->DevGetInfo(module.handle, DEVICE_INFO_SERIAL_NUMBER, out...); });
    return serialNumber;
}

} // namespace

Port::Port(const ModuleHandle& module, std::string serialNumber)
    : m_module(RequireHandle(module))
    , m_accessMode(FindAccessMode(module))
    , m_name(FindName(module))
    , m_serialNumber(serialNumber.empty() ? FindSerialNumber(module, m_name) : std::move(serialNumber))
{}

void Port::Read(void* buffer, int64_t address, int64_t length)
{
    size_t size = size_t(length);
    if (const GC_ERROR code = m_module.producer->ReadPort(m_module.handle, uint64_t(address), buffer, &size))
        Raise(here.At("Read"), Error(code), Describe("Error reading from", address));
}

void Port::Write(const void* buffer, int64_t address, int64_t length)
{
    size_t size = size_t(length);
    const GC_ERROR code = m_module.producer->GCWritePort(m_module.handle, uint64_t(address), buffer, &size);
    if (code == GC_ERR_RESOURCE_IN_USE)
        Raise(here.At("Write"), Error(code), ErrorMessages::CameraInitializedOperationNotAllowed());
    if (code)
        Raise(here.At("Write"), Error(code), Describe("Error writing to", address));
}

std::string Port::Describe(const char* failure, int64_t address) const
{
    char place[32];
    std::snprintf(place, sizeof place, "%08X", unsigned(address));
    return std::string(failure) + " " + (m_name.empty() ? "unknown" : m_name) + " [SN:" + m_serialNumber +
           "], at register address: " + place + ". " + ErrorMessages::TryReconnectingDevice();
}

} // namespace Vexmora

/*
 * Opens simulated cameras through the producer's C functions and puts a node map on top of each.
 * One producer serves the whole program and keeps its interfaces open, while each camera opens and
 * closes its own device on it. A camera reads its zipped description through its own port, loads
 * it and then connects the map to itself, so the nodes' register accesses come back through Read
 * and Write. Negative codes from the producer turn into exceptions.
 */
#pragma once

#include <tests/support/Simulation.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/PortImpl.h>

#include <cstdio>
#include <map>
#include <stdexcept>
#include <string>

/// The producer of the simulated cameras, opened once for the whole program.
class SimulatedProducer : public Simulation
{
public:
    static SimulatedProducer& Get()
    {
        // Built on first use; if the constructor throws, the next call tries again.
        static SimulatedProducer producer;
        return producer;
    }

    static void Require(GC_ERROR code)
    {
        // Zero and positive codes count as success.
        if (code < 0)
            throw std::runtime_error("the producer answers " + std::to_string(code));
    }

    /// Stays open until the end: an interface can't be opened twice.
    IF_HANDLE Interface(const std::string& id)
    {
        // A new id inserts a null handle, which marks the interface as not opened yet. The
        // reference lets the call below fill the map's entry directly.
        IF_HANDLE& opened = m_interfaces[id];
        if (!opened)
            Require(TLOpenInterface(m_system, id.c_str(), &opened));
        return opened;
    }

private:
    SimulatedProducer()
    {
        // The library must be initialised before its system can be opened.
        Require(GCInitLib());
        Require(TLOpen(&m_system));
    }

    TL_HANDLE m_system = nullptr;
    std::map<std::string, IF_HANDLE> m_interfaces;
};

/// A simulated camera's registers, with a node map made from the camera's own description.
class SimulatedCamera : public Vexmora::GenApi::CPortImpl
{
public:
    /// "SimGEV/Cam0" and "SimU3V/Cam0" are always there.
    explicit SimulatedCamera(const std::string& id)
    {
        // "SimGEV/Cam0" gives the interface "SimGEV".
        const IF_HANDLE interface_ = m_producer.Interface(id.substr(0, id.find('/')));
        SimulatedProducer::Require(m_producer.IFOpenDevice(interface_, id.c_str(), DEVICE_ACCESS_CONTROL, &m_device));
        SimulatedProducer::Require(m_producer.DevGetPort(m_device, &m_port));
        const std::string description = ZippedDescription();
        map.LoadXMLFromZIPData(description.data(), description.size());
        if (!map.Connect(this))
            throw std::runtime_error("the description has no port \"Device\"");
    }
    ~SimulatedCamera() override
    {
        // The nodes go first, so that none can reach the port once the device is closed.
        map.Destroy();
        m_producer.DevClose(m_device);
    }

    Vexmora::GenApi::_EAccessMode GetAccessMode() const override { return Vexmora::GenApi::RW; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        // The producer takes the size by pointer, so it needs a variable of its own.
        auto size = size_t(length);
        SimulatedProducer::Require(m_producer.GCReadPort(m_port, uint64_t(address), buffer, &size));
    }
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        auto size = size_t(length);
        SimulatedProducer::Require(m_producer.GCWritePort(m_port, uint64_t(address), buffer, &size));
    }

    Vexmora::GenApi::NodeMap map;

private:
    /// "local:NAME.zip;ADDRESS;LENGTH" tells where the camera keeps it.
    std::string ZippedDescription()
    {
        char url[512];
        size_t size = sizeof url;
        SimulatedProducer::Require(m_producer.GCGetPortURL(m_port, url, &size));
        unsigned long long address = 0, length = 0;
        // The name is skipped and not counted, so two hexadecimal numbers make a full match:
        // "local:A.zip;1000;2F0" gives address 4096 and length 752.
        if (std::sscanf(url, "local:%*[^;];%llx;%llx", &address, &length) != 2)
            throw std::runtime_error(std::string("unexpected place of the description: ") + url);
        // The string serves as a byte buffer; its size comes from the length, so zero bytes in the
        // archive do no harm.
        std::string file(length, '\0');
        Read(file.data(), int64_t(address), int64_t(length));
        return file;
    }

    SimulatedProducer& m_producer = SimulatedProducer::Get();
    DEV_HANDLE m_device = nullptr;
    PORT_HANDLE m_port = nullptr;
};

/*
 * Loads the simulator's GenTL producer as a shared library and lets a node map work on a simulated
 * camera's registers. One producer object, made at the first use, holds the open system and its
 * interfaces for every camera. A camera opens its device on one of these interfaces, takes the
 * device's port and reads its zipped description through that port into the node map. From then on
 * the map calls the camera's Read and Write, which go to the same port. A negative answer that
 * passes through Require becomes an exception.
 */
#pragma once

#include <platform/gentl/GenTL.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/PortImpl.h>

#include <dlfcn.h>

#include <cstdio>
#include <map>
#include <stdexcept>
#include <string>

/// The producer of the simulated cameras, loaded by its file.
class SimulatedProducer
{
public:
    static SimulatedProducer& Get()
    {
        static SimulatedProducer producer;
        return producer;
    }

    /// "plug SimGEV/Cam1", "reset": see the simulator's README.
    void Control(const std::string& command) { Require(Function<int32_t(const char*)>("SimControl")(command.c_str())); }

    template <class Signature>
    Signature& Function(const char* name)
    {
        // The cast can't be checked, so the caller must name the function's true signature; taking
        // it by decltype from the GenTL header does that.
        if (void* function = ::dlsym(m_library, name))
            return *reinterpret_cast<Signature*>(function);
        throw std::runtime_error(std::string("the producer lacks ") + name);
    }

    static void Require(GC_ERROR code)
    {
        if (code < 0)
            throw std::runtime_error("the producer answers " + std::to_string(code));
    }

    /// Stays open until the end: an interface can't be opened twice.
    IF_HANDLE Interface(const std::string& id)
    {
        // A new id gets a null handle here, and the reference lets the producer write the opened
        // one straight into the map. Later calls find it and open nothing.
        IF_HANDLE& opened = m_interfaces[id];
        if (!opened)
            Require(Function<decltype(TLOpenInterface)>("TLOpenInterface")(m_system, id.c_str(), &opened));
        return opened;
    }

private:
    SimulatedProducer()
    {
        if (!m_library)
            throw std::runtime_error(::dlerror());
        // GenTL wants GCInitLib before any other call on the library, so TLOpen has to follow it.
        Require(Function<decltype(GCInitLib)>("GCInitLib")());
        Require(Function<decltype(TLOpen)>("TLOpen")(&m_system));
    }

    // RTLD_NOW makes an unresolved symbol fail here instead of at the first call that needs it.
    void* const m_library = ::dlopen(SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", RTLD_NOW | RTLD_LOCAL);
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
        Call<decltype(IFOpenDevice)>("IFOpenDevice", interface_, id.c_str(), DEVICE_ACCESS_CONTROL, &m_device);
        Call<decltype(DevGetPort)>("DevGetPort", m_device, &m_port);
        const std::string description = ZippedDescription();
        map.LoadXMLFromZIPData(description.data(), description.size());
        if (!map.Connect(this))
            throw std::runtime_error("the description has no port \"Device\"");
    }
    ~SimulatedCamera() override
    {
        // The nodes read through this object's port, so they go before the device is closed.
        map.Destroy();
        m_producer.Function<decltype(DevClose)>("DevClose")(m_device);
    }

    Vexmora::GenApi::_EAccessMode GetAccessMode() const override { return Vexmora::GenApi::RW; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        auto size = static_cast<size_t>(length);
        Call<decltype(GCReadPort)>("GCReadPort", m_port, static_cast<uint64_t>(address), buffer, &size);
    }
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        auto size = static_cast<size_t>(length);
        Call<decltype(GCWritePort)>("GCWritePort", m_port, static_cast<uint64_t>(address), buffer, &size);
    }

    Vexmora::GenApi::NodeMap map;

private:
    template <class Signature, class... Args>
    void Call(const char* name, Args... args)
    {
        SimulatedProducer::Require(m_producer.Function<Signature>(name)(args...));
    }

    /// "local:NAME.zip;ADDRESS;LENGTH" tells where the camera keeps it.
    std::string ZippedDescription()
    {
        char url[512];
        size_t size = sizeof url;
        Call<decltype(GCGetPortURL)>("GCGetPortURL", m_port, url, &size);
        unsigned long long address = 0, length = 0;
        // The file name is skipped without being counted, so two numbers make a full match. Both
        // are hexadecimal: "local:a.zip;1000;2f0" means 752 bytes at address 4096.
        if (std::sscanf(url, "local:%*[^;];%llx;%llx", &address, &length) != 2)
            throw std::runtime_error(std::string("unexpected place of the description: ") + url);
        std::string file(length, '\0');
        Read(file.data(), static_cast<int64_t>(address), static_cast<int64_t>(length));
        return file;
    }

    SimulatedProducer& m_producer = SimulatedProducer::Get();
    DEV_HANDLE m_device = nullptr;
    PORT_HANDLE m_port = nullptr;
};

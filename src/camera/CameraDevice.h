#pragma once

#include <events/DeviceEvents.h>
#include <events/ModuleEvents.h>
#include <gentl/OpenModule.h>
#include <platform/gentl/GenTL.h>
#include <stream/Stream.h>
#include <vexmora/GenApi/Enumerations.h>
#include <vexmora/GenApi/NodeMap.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace Vexmora {

class Port;

/// A device has come back, and its producer won't open it while images of the time before keep the old handle open.
class DeviceBlockedByImages : public Exception
{
public:
    DeviceBlockedByImages(const Exception& refusal, OpenModule::Observer oldDevice)
        : Exception(refusal)
        , oldDevice(std::move(oldDevice))
    {}

    OpenModule::Observer oldDevice;
};

/// A camera's device as its producer shows it: opened with some access, with features of its own, events, data streams and the
/// port to the camera itself. It is opened again to change the access, and when the camera returns; features and streams stay the
/// same objects then.
///
/// Opening and closing happen under the camera's lock. The getters may be called by any thread at any time: the objects that they
/// give stay alive, though they may be closed meanwhile.
class CameraDevice
{
public:
    using Streams = std::vector<std::shared_ptr<Stream>>;

    /// Opens the device with as much access as it gives without taking control.
    /// @throws DeviceBlockedByImages, or Exception with the producer's code
    CameraDevice(const ModuleHandle& interface, const std::string& id);
    ~CameraDevice() { Close(); }
    CameraDevice(const CameraDevice&) = delete;
    CameraDevice& operator=(const CameraDevice&) = delete;

    /// Opens the device with this access, one of DEVICE_ACCESS_FLAGS_LIST, or, when that is refused, with none. Throws as
    /// the constructor does.
    void Reopen(const ModuleHandle& interface, int32_t access);
    bool IsOpen() const { return Get(m_device).handle; }
    /// The access with which the device was opened at first.
    int32_t GetFirstAccess() const { return m_firstAccess; }
    /// The device's module, if held images had kept it open. It still has control then, whatever access was asked for since.
    std::optional<OpenModule::Observer> FindKeptOpen() const;
    /// Ends the use of the camera behind the device, whose streams are stopped. The buffers stay until the device is closed or
    /// opened again.
    void Abandon();
    /// The hardware has gone: the handle is of no use when it comes back.
    void MarkVanished() { m_module.MarkVanished(); }
    /// Stops the streams and the events, and lets go of the buffers and the device.
    void Close();

    GenApi::INodeMap* GetNodeMap() const { return m_nodeMap.get(); } ///< null when the producer doesn't describe its devices
    const std::string& GetSerialNumber() const { return m_serialNumber; }
    uint32_t GetNumDataStreams() const;
    std::shared_ptr<const Streams> GetStreams() const;
    /// Includes the streams that the device had before it came back with fewer.
    Streams GetAllStreams() const { return Get(m_allStreams); }
    ModuleHandle GetCamera() const; ///< the port to the camera; its handle is null without access
    GenApi::_EAccessMode GetAccessMode() const;
    /// Null when the device could never be opened. Clients may unregister their handlers after the device was closed.
    std::shared_ptr<DeviceEvents> GetEvents() const;

    /// The clients' handlers for errors of any camera.
    static LoggingHandlers& GetLoggingHandlers();

private:
    explicit CameraDevice(const std::string& id);

    int32_t OpenDevice(const ModuleHandle& interface, int32_t access);
    int32_t OpenWithoutAccess(const ModuleHandle& interface, int32_t refusal);
    [[noreturn]] void RaiseBlocked(int32_t code) const;
    void CloseModules();
    std::vector<GenApi::INodeMap*> GetNodeMaps() const; ///< of the device and its streams; null where there is none
    void UseModules(const Site& site);
    void LoadFeatures();
    void StartEvents();
    void OpenCamera(const Site& site);
    void OpenStreams(const Site& site);
    void StopUsing();
    void LeaveCamera();

    template <class T>
    T Get(const T& member) const
    {
        std::lock_guard lock(m_mutex);
        return member;
    }

    const std::string m_id;
    int32_t m_access = DEVICE_ACCESS_NONE; // of the latest opening
    int32_t m_firstAccess = DEVICE_ACCESS_NONE;
    OpenModule m_module;
    std::shared_ptr<Port> m_port;
    std::shared_ptr<GenApi::NodeMap> m_nodeMap; // made at the first opening and kept for good
    std::string m_serialNumber;
    std::unique_ptr<ModuleEvents> m_moduleEvents;

    mutable std::mutex m_mutex; // guards what follows against readers on other threads; nothing else is done under it
    ModuleHandle m_device;      // a copy of the module's handle
    ModuleHandle m_camera;
    GenApi::_EAccessMode m_accessMode = GenApi::NA;
    std::shared_ptr<DeviceEvents> m_events;
    std::shared_ptr<const Streams> m_streams = std::make_shared<Streams>();
    Streams m_allStreams; // all that the device ever had: clients may hold their node maps
};

} // namespace Vexmora

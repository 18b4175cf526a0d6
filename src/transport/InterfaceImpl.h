#pragma once

#include <GenApi/OwnCallback.h>
#include <camera/CameraInternal.h>
#include <core/Failure.h>
#include <events/ArrivalEvents.h>
#include <events/ModuleEvents.h>
#include <gentl/XmlFileUtils.h>
#include <transport/DeviceHandlers.h>
#include <transport/ModuleList.h>
#include <vexmora/CameraList.h>

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace Vexmora {

/// The object behind every Interface: one interface of a producer, and the cameras on it.
///
/// The cameras follow the producer's events; where it sends none, it is asked when clients want to know. A camera that leaves is
/// remembered as long as somebody holds it, and comes back as the same object.
class InterfaceImpl final : public CameraOwner
{
public:
    /// Closed at first.
    InterfaceImpl(std::weak_ptr<IProducer> producer, const ModuleHandle& system, std::string id);
    ~InterfaceImpl() { Release(); }
    InterfaceImpl(const InterfaceImpl&) = delete;
    InterfaceImpl& operator=(const InterfaceImpl&) = delete;

    const std::string& GetID() const { return m_id; }
    bool IsValid() const { return m_isOpen; }
    GenApi::INodeMap& GetNodeMap() const override { return *m_nodeMap; }
    ProducerPtr GetProducer() const override;

    // For the producer, which sees interfaces come and go. It does one of these at a time.

    /// The interface is there: opens it and looks for its cameras. Cameras that can't be opened are logged, and tried again with
    /// the next update.
    /// @throws Exception: the interface can't be opened
    void Open();
    /// Clients have been told of the interface: the producer's handlers hear of its cameras, of those that came with it first.
    void AnnounceCameras(DeviceHandlers& handlers);
    /// The interface is gone: lets its cameras leave and closes it.
    void Close();
    /// Runs a step when clients have heard of every camera that has left: here, or later on another thread.
    void AfterRemovals(std::function<void()> step) { GetArrivals()->AfterRemovals(std::move(step)); }
    /// Closes it for good, with every camera that somebody still holds.
    void Release();

    // Cameras

    /// Whether the list of cameras follows them by itself. Else updates ask the producer.
    bool IsFollowed() const { return m_isFollowed && !m_cameras.isOutdated; }
    CameraList GetCameras(bool update);
    /// Shows clients the cameras that are there now. Gives whether any has come or gone since the last call.
    /// @throws Exception: one of them can't be opened
    bool UpdateCameras();
    /// Whether a client holds a camera that is still there.
    bool IsCameraInUse();

    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime, bool requestResults,
                           uint32_t* resultCount, ActionCommandResult* results);

    // Events

    /// For cameras that come and go, or for log messages.
    void RegisterEventHandler(EventHandler& handler);
    void UnregisterEventHandler(EventHandler& handler);

    // Errors that interfaces, cameras and streams report. A handler hears those of the whole process.
    static void RegisterLoggingEventHandler(LoggingEventHandler& handler);
    static void UnregisterLoggingEventHandler(LoggingEventHandler& handler);
    static void UnregisterAllLoggingEventHandlers();

private:
    using SharedCamera = std::shared_ptr<CameraInternal>;

    ModuleHandle GetModule() const override;
    void CheckValidity(const Site& site) const;

    void OpenModule();
    void OpenEvents();
    void CloseEvents();
    void OnDeviceChange(ListChange change, const std::string& id);
    void OnDeviceListChanged(GenApi::INode*);

    void UpdateInternalCameraList(bool force);
    SharedCamera Connect(const std::string& id);
    bool RemoveCamera(const std::string& id);
    void Announce(ListChange change, const SharedCamera& camera) const;

    std::shared_ptr<DeviceArrivalEvents> GetArrivals() const;
    std::shared_ptr<DeviceArrivalEvents> RequireArrivals(const Site& site) const;

    const std::weak_ptr<IProducer> m_producer;
    const ModuleHandle m_system;
    const std::string m_id;

    // Set by Open and Close alone.
    std::atomic<bool> m_isOpen = false;
    std::atomic<bool> m_isTold = false;     ///< of every camera that comes or goes, by an event of its own
    std::atomic<bool> m_isFollowed = false; ///< some event tells of every change
    const std::shared_ptr<GenApi::NodeMap> m_nodeMap;
    std::shared_ptr<Port> m_port;
    std::unique_ptr<ModuleEvents> m_moduleEvents;
    std::optional<GenApi::OwnCallback> m_listChanges; ///< callback of the feature that tells of them

    mutable std::mutex m_mutex; ///< guards the next two; nothing is called while it is held
    ModuleHandle m_module;
    std::shared_ptr<DeviceArrivalEvents> m_arrivals; ///< with the clients' handlers

    ModuleList<CameraInternal> m_cameras;
    std::map<std::string, std::weak_ptr<CameraInternal>> m_known; ///< whoever was here, by ID; changed while the cameras are held
};

} // namespace Vexmora

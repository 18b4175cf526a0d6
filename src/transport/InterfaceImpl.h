#pragma once

#include <GenApi/OwnCallback.h>
#include <camera/CameraInternal.h>
#include <core/Failure.h>
#include <events/ArrivalEvents.h>
#include <events/ModuleEvents.h>
#include <gentl/XmlFileUtils.h>
#include <transport/DeviceHandlers.h>
#include <transport/ModuleList.h>
#include <transport/ReleaseWatcher.h>
#include <vexmora/CameraList.h>

#include <atomic>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace Vexmora {

/// The object behind every Interface: one interface of a producer, and the cameras on it.
///
/// The producer's events keep the list of cameras current; without them a client's update asks the producer. A camera that leaves
/// is remembered as long as somebody holds it, and comes back as the same object.
class InterfaceImpl final : public CameraOwner
{
public:
    using Departure = CameraBaseImpl::Departure;

    /// The interface is closed until Open.
    InterfaceImpl(std::weak_ptr<IProducer> producer, const ModuleHandle& system, std::string id);
    ~InterfaceImpl() { Release(); }
    InterfaceImpl(const InterfaceImpl&) = delete;
    InterfaceImpl& operator=(const InterfaceImpl&) = delete;

    const std::string& GetID() const { return m_id; }
    bool IsValid() const { return m_state != State::Closed; }
    GenApi::INodeMap& GetNodeMap() const override { return *m_nodeMap; }
    ProducerPtr GetProducer() const override;

    // For the producer, which sees interfaces come and go. It does one of these at a time.

    /// The interface is there: opens it and looks for its cameras. Cameras that can't be opened are logged, and tried again with
    /// the next update.
    /// @throws Exception: the interface can't be opened
    void Open();
    /// After a failed Open: the handle from before its removal, if held images keep that open.
    std::optional<OpenModule::Observer> FindBlockingHandle() const;
    /// Called once the interface is announced: registers the producer's handlers here and announces the cameras that are present.
    void AnnounceCameras(DeviceHandlers& handlers);
    /// Lets its cameras leave and closes it.
    void Close(Departure departure);
    /// Runs a step when all removal callbacks of its cameras have returned: at once, or on the thread of the last one.
    void AfterRemovals(std::function<void()> step) { GetArrivals()->AfterRemovals(std::move(step)); }
    /// Closes it for good, with every camera that somebody still holds.
    void Release();

    // Cameras

    /// Whether events keep the list of cameras current. Else updates have to ask the producer.
    bool IsKeptCurrent() const { return HasChangeEvents() && !m_cameras.isOutdated; }
    CameraList GetCameras(bool update);
    /// Publishes the cameras that are there now and can be opened. Gives whether any has come or gone since the last call.
    bool UpdateCameras();
    /// Throws why the last search couldn't open a camera, if there was one: for a client who would get an empty list. Does
    /// nothing on an awaited thread, which can't search.
    void RaiseRefusal() const;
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

    /// Whether the interface is open, and how it learns of cameras that come and go.
    enum class State {
        Closed,
        Polled,          ///< it asks the producer when a client wants an update
        ListChangeEvent, ///< an event says that the list has changed, but not how
        ArrivalEvents    ///< an event names each camera that comes or goes
    };

    bool HasChangeEvents() const { return m_state >= State::ListChangeEvent; }
    ModuleHandle GetModule() const override;
    void GiveUpControlLater(const std::string& deviceId, OpenModule::Observer device) override;
    void CheckValidity(const Site& site) const;

    void OpenHandle();
    State OpenEvents();
    void CloseEvents();
    void OnDeviceChange(ListChange change, const std::string& id);
    void OnDeviceListChanged(GenApi::INode*);

    void UpdateInternalCameraList(bool force);
    SharedCamera Connect(const std::string& id);
    SharedCamera TryToConnect(const std::string& id, std::exception_ptr& refusal, std::exception_ptr& lack);
    bool RemoveCamera(const std::string& id, Departure departure = Departure::Unplugged);
    void Announce(ListChange change, const SharedCamera& camera) const;

    std::shared_ptr<DeviceArrivalEvents> GetArrivals() const;
    std::shared_ptr<DeviceArrivalEvents> RequireArrivals(const Site& site) const;

    const std::weak_ptr<IProducer> m_producer;
    const ModuleHandle m_system;
    const std::string m_id;

    // Set by Open and Close alone.
    std::atomic<State> m_state = State::Closed;
    OpenModule m_handle;
    const std::shared_ptr<GenApi::NodeMap> m_nodeMap;
    std::shared_ptr<Port> m_port;
    std::unique_ptr<ModuleEvents> m_moduleEvents;
    std::optional<GenApi::OwnCallback> m_listChanges; ///< the callback on "EventDeviceListChanged"

    mutable std::mutex m_mutex;                      ///< guards the next three; nothing is called while it is held
    ModuleHandle m_module;                           ///< a copy of the handle
    std::exception_ptr m_refusal;                    ///< why a camera that is there isn't in the list
    std::shared_ptr<DeviceArrivalEvents> m_arrivals; ///< holds the clients' handlers

    ModuleList<CameraInternal> m_cameras;
    std::map<std::string, std::weak_ptr<CameraInternal>> m_known; ///< every camera that was present; under the ChangeLock
    ReleaseWatcher m_releases;
};

} // namespace Vexmora

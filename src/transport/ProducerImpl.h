#pragma once

#include <events/ArrivalEvents.h>
#include <events/ModuleEvents.h>
#include <gentl/XmlFileUtils.h>
#include <transport/DeviceHandlers.h>
#include <transport/InterfaceInternal.h>
#include <transport/ModuleList.h>
#include <transport/ReleaseWatcher.h>
#include <transport/SystemModule.h>
#include <vexmora/CameraList.h>
#include <vexmora/InterfaceList.h>

#include <atomic>
#include <exception>
#include <future>
#include <map>
#include <memory>
#include <string>

namespace Vexmora {

/// The object behind every Producer: a loaded producer, and its interfaces.
///
/// The producer's events keep the list of interfaces current; without them a client's update asks the producer. An interface that
/// leaves is kept, closed, and comes back as the same object with the same cameras.
class ProducerImpl
{
public:
    /// @throws Exception: the producer can't be loaded, or isn't one that the library works with
    ProducerImpl(const std::string& path, const std::string& environmentVariable);
    ~ProducerImpl() { Close(); }
    ProducerImpl(const ProducerImpl&) = delete;
    ProducerImpl& operator=(const ProducerImpl&) = delete;

    /// Looks for the interfaces. `handle` is what clients get as their producer.
    void Start(std::weak_ptr<IProducer> handle);

    const std::string& GetProducerFilePath() const { return m_path; }
    const std::string& GetProducerID() const { return m_system.Get().producerId; }
    GenApi::INodeMap& GetTLNodeMap() const { return *m_nodeMap; }

    // Interfaces and their cameras

    InterfaceList GetInterfaces(bool update);
    /// Publishes the interfaces that are there now. Gives whether any has come or gone since the last call.
    bool UpdateInterfaceList();
    CameraList GetCameras(bool updateInterfaces, bool updateCameras);
    /// Gives whether any camera has come or gone since the last update that succeeded, alone or with its interface.
    /// @param polling interfaces without events are searched all at once, or one after the other on this thread: it may hold a
    /// camera's lock
    bool UpdateCameras(bool updateInterfaces, std::launch polling = std::launch::deferred);
    /// The two halves of UpdateCameras. The system takes the changes once all producers have searched: a failure leaves them to
    /// the next update.
    void SearchCameras(bool updateInterfaces, std::launch polling);
    bool TakeCameraChange() { return m_haveCamerasChanged.exchange(false); }
    /// As InterfaceImpl::RaiseRefusal, for all interfaces.
    void RaiseRefusal() const;
    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime, bool requestResults,
                           uint32_t* resultCount, ActionCommandResult* results);

    // Closing

    bool IsInterfaceInUse();
    bool IsCameraInUse();
    /// Ends the events of the producer itself. From then on it is asked for its interfaces instead.
    void StopEvents();
    /// StopEvents as clients call it.
    /// @throws Exception: a client holds an interface
    void StopInternalEventHandler();
    /// Closes the interfaces for good, with all their cameras. Whoever asks for them afterwards gets new ones.
    void ReleaseInstance();
    /// Closes the interfaces and the producer. A client who still holds the producer finds no interfaces.
    void Close();

    // Events

    /// For interfaces or cameras that come and go.
    /// @param isOptional passes over a handler of interfaces when the producer has no events for them
    void RegisterEventHandler(EventHandler& handler, bool updateInterfaces, bool isOptional);
    void UnregisterEventHandler(EventHandler& handler, bool isOptional);

    // Log messages of the producer and the library

    void RegisterLoggingEventHandler(LoggingEventHandler& handler);
    void UnregisterLoggingEventHandler(LoggingEventHandler& handler);
    void UnregisterAllLoggingEventHandlers();
    void SetLoggingCallbackPriorityLevel(VexmoraLogLevel level);
    VexmoraLogLevel GetLoggingCallbackPriorityLevel() const;

private:
    using SharedInterface = std::shared_ptr<InterfaceInternal>;

    bool IsOwn() const { return IsOwnProducer(GetProducerID()); }
    const GenTLProducer& GenTL() const { return *m_system.Get().producer; }

    void OnInterfaceChange(ListChange change, const std::string& id);
    void UpdateInternalInterfaceList(bool force);
    SharedInterface TryToOpen(const std::string& id, std::exception_ptr& lack);
    void OpenAfterRelease(const std::string& id, const OpenModule::Observer& oldHandle);
    void Announce(const SharedInterface& interface);
    bool RemoveInterface(const std::string& id);
    bool HasArrivals(const Site& site, bool isOptional) const;

    const std::string m_path;
    SystemModule m_system;
    std::shared_ptr<GenApi::NodeMap> m_nodeMap;
    std::shared_ptr<Port> m_port;
    std::weak_ptr<IProducer> m_handle;

    // Changed under the list's ChangeLock.
    ModuleList<InterfaceInternal> m_interfaces;
    std::map<std::string, SharedInterface> m_known; ///< every interface that was ever present, by ID

    DeviceHandlers m_deviceHandlers;

    std::atomic<bool> m_hasArrivalEvents = false;   ///< events tell of every interface that comes or goes
    std::atomic<bool> m_haveCamerasChanged = false; ///< since the last update of the cameras that succeeded
    ReleaseWatcher m_releases;
    std::unique_ptr<ModuleEvents> m_moduleEvents;
    const std::shared_ptr<InterfaceArrivalEvents> m_arrivals; ///< holds the clients' handlers; shared with callbacks
};

} // namespace Vexmora

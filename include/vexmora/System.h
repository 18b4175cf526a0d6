#pragma once

#include <vexmora/CameraList.h>
#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenICam/GCString.h>
#include <vexmora/Handles.h>
#include <vexmora/InterfaceList.h>
#include <vexmora/ProducerList.h>
#include <vexmora/TransportLayerSystem.h>

#include <cstdint>

namespace Vexmora {

class EventHandler;
struct LoggingEventHandler;
class SystemImpl;

/// The entry of the library: finds producers, interfaces and cameras. Get it from System::GetInstance, let go of every camera,
/// interface and list, and call ReleaseInstance when you are done.
///
/// Any thread may call it. After ReleaseInstance everything but GetLibraryVersion throws VEXMORA_ERR_NOT_INITIALIZED; where a
/// producer fails, the Exception has the producer's code.
///
/// When the process ends with the system still open, the library stops and closes the cameras, and waits three seconds at most
/// for callbacks that are in the way. Destructors of static objects may run after that. They can let go as usual: releasing
/// images, EndAcquisition, unregistering handlers, DeInit and ReleaseInstance succeed and do nothing. Features can't be used any
/// more. The same holds in a child that was forked while the system was open: the cameras stay the parent's. A child that needs
/// cameras is forked before GetInstance, or calls exec.
class VEXMORA_API ISystem
{
public:
    virtual ~ISystem() = default;

    /// Gives this system object back; the last one closes all producers. Refused (VEXMORA_ERR_RESOURCE_IN_USE) while the client
    /// still holds a camera, an interface or a producer: drop them and call again. Callbacks: see EventHandlers.h.
    virtual void ReleaseInstance() = 0;

    /// The loaded producers, after loading newly installed ones if asked to.
    virtual ProducerList GetProducers(bool updateProducers = true) = 0;

    /// Loads the producer file at a path, or, without one, those on the search path. True if at least one was added.
    /// Only files with "Pendrake2" in their path are taken; one that can't be loaded is logged and passed over.
    virtual bool UpdateProducers(gcstring path = gcstring()) = 0;

    /// The interfaces of all producers. Without an update: those that the last one found.
    virtual InterfaceList GetInterfaces(bool updateInterfaces = true) = 0;

    /// Asks every producer for its present interfaces.
    virtual void UpdateInterfaceList() = 0;

    /// The cameras of all interfaces. A camera that was found before is the same object again, also when it has been away.
    /// Without an update: those that the last one found. A new one that can't be opened, mostly because another process has it,
    /// is missing, and the log names it; each update looks for it again. An update may search on threads of its own: don't hold a
    /// camera's GetLock() meanwhile.
    /// @throws Exception: there are cameras, but none can be opened. The message names one, with VEXMORA_ERR_RESOURCE_IN_USE when
    /// another process has it. Or the search fails, with VEXMORA_ERR_RESOURCE_EXHAUSTED when this process may start no more
    /// threads.
    virtual CameraList GetCameras(bool updateInterfaces = true, bool updateCameras = true) = 0;

    /// Looks for cameras on every interface. True if any has come or gone since the last update: one that another process had
    /// comes when it can be opened. The search is made on this thread, which may hold a camera's GetLock() while no other thread
    /// searches.
    /// @throws Exception: the search fails
    virtual bool UpdateCameras(bool updateInterfaces = true) = 0;

    /// Registers a handler for arriving and leaving cameras (InterfaceEventHandler and its halves) on every interface, also on
    /// those that come later, or for arriving and leaving interfaces (SystemEventHandler and its halves). What is there already
    /// isn't announced.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: it is another kind of handler
    virtual void RegisterEventHandler(EventHandler& handler, bool updateInterfaces = true) = 0;
    /// Waits for callbacks under way: the handler can be destroyed then.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;

    /// Registers a handler for the log messages of the library and its producers; once, however often it is called.
    virtual void RegisterLoggingEventHandler(LoggingEventHandler& handler) = 0;
    /// These wait for callbacks under way; a handler that isn't registered is passed over. The last ReleaseInstance unregisters
    /// all.
    virtual void UnregisterAllLoggingEventHandlers() = 0;
    virtual void UnregisterLoggingEventHandler(LoggingEventHandler& handler) = 0;

    /// Logging handlers get the messages of this priority and the more urgent ones.
    virtual void SetLoggingEventPriorityLevel(VexmoraLogLevel level) = 0;
    virtual VexmoraLogLevel GetLoggingEventPriorityLevel() = 0;

    /// Whether the client still holds a producer, an interface or a camera.
    virtual bool IsInUse() = 0;

    /// Sends an action command to all cameras whose keys fit and whose group mask overlaps.
    /// @param actionTime camera time at which to act; 0: at once
    /// @param resultCount in: room in `results`; out: number of answers, which may be more
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is a count, but no array
    virtual void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                                   bool requestResults = false, uint32_t* resultCount = nullptr,
                                   ActionCommandResult* results = nullptr) = 0;

    /// Never fails.
    virtual const LibraryVersion GetLibraryVersion() = 0;

    /// The features of the library's own producer.
    virtual GenApi::INodeMap& GetTLNodeMap() const = 0;

    /// The same features as typed members.
    TransportLayerSystem systemView;

protected:
    ISystem() = default;
    ISystem(const ISystem&)
        : ISystem()
    {}
};

/// The system object behind a SystemPtr.
class VEXMORA_API System : public ISystem
{
public:
    /// Loads the producers at the first call. Every call gives a new object on the same system; each wants its ReleaseInstance.
    /// @throws Exception VEXMORA_ERR_ABORT: the library's own producer can't be loaded
    static SystemPtr GetInstance();

    /// Releases, if that hasn't been done. A refusal is logged, and the system stays for its next user.
    ~System() override;
    System(const System&) = delete;
    System& operator=(const System&) = delete;

    void ReleaseInstance() override;
    ProducerList GetProducers(bool updateProducers = true) override;
    bool UpdateProducers(gcstring path = gcstring()) override;
    InterfaceList GetInterfaces(bool updateInterfaces = true) override;
    void UpdateInterfaceList() override;
    CameraList GetCameras(bool updateInterfaces = true, bool updateCameras = true) override;
    bool UpdateCameras(bool updateInterfaces = true) override;
    void RegisterEventHandler(EventHandler& handler, bool updateInterfaces = true) override;
    void UnregisterEventHandler(EventHandler& handler) override;
    void RegisterLoggingEventHandler(LoggingEventHandler& handler) override;
    void UnregisterAllLoggingEventHandlers() override;
    void UnregisterLoggingEventHandler(LoggingEventHandler& handler) override;
    void SetLoggingEventPriorityLevel(VexmoraLogLevel level) override;
    VexmoraLogLevel GetLoggingEventPriorityLevel() override;
    bool IsInUse() override;
    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                           bool requestResults = false, uint32_t* resultCount = nullptr,
                           ActionCommandResult* results = nullptr) override;
    const LibraryVersion GetLibraryVersion() override;
    GenApi::INodeMap& GetTLNodeMap() const override;

protected:
    System();

private:
    SystemImpl* m_impl = nullptr; // one counted reference; null after the release
};

} // namespace Vexmora

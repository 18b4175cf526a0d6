#pragma once

#include <vexmora/CameraList.h>
#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenICam/GCString.h>
#include <vexmora/InterfaceList.h>
#include <vexmora/TransportLayerSystem.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

class EventHandler;
struct LoggingEventHandler;
class ProducerImpl;

/// A loaded producer: the library that talks to one family of cameras.
class VEXMORA_API IProducer
{
public:
    virtual ~IProducer() = default;

    /// As it was given when the producer was loaded: of the library's own, the name of the file.
    virtual gcstring GetProducerFilePath() = 0;

    /// These four as in ISystem, for this producer alone.
    virtual InterfaceList GetInterfaces(bool updateInterfaces = true) = 0;
    virtual CameraList GetCameras(bool updateInterfaces = true, bool updateCameras = true) = 0;
    virtual bool UpdateCameras(bool updateInterfaces = true) = 0;
    virtual void UpdateInterfaceList() = 0;

    /// The features of the producer's system module.
    virtual GenApi::INodeMap& GetTLNodeMap() = 0;

    /// Registers a handler for arriving and leaving cameras on every interface, or for arriving and leaving interfaces.
    /// @throws Exception as in ISystem, and VEXMORA_ERR_NOT_IMPLEMENTED: this producer doesn't tell of interfaces
    virtual void RegisterEventHandler(EventHandler& handler, bool updateInterfaces = true) = 0;
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;

    /// Registers a handler for log messages. It hears those of all producers and of the library.
    virtual void RegisterLoggingEventHandler(LoggingEventHandler& handler) = 0;
    virtual void UnregisterAllLoggingEventHandlers() = 0;
    virtual void UnregisterLoggingEventHandler(LoggingEventHandler& handler) = 0;

    /// Which messages the producer reports. Producers without logging answer VEXMORA_LOG_LEVEL_NOTSET.
    virtual void SetLoggingCallbackPriorityLevel(VexmoraLogLevel level) = 0;
    virtual VexmoraLogLevel GetLoggingCallbackPriorityLevel() = 0;

    /// Whether the client holds one that is still there.
    virtual bool IsInterfaceInUse() = 0;
    virtual bool IsCameraInUse() = 0;

    /// As ISystem::SendActionCommand, on this producer's interfaces.
    virtual void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                                   bool requestResults = false, uint32_t* resultCount = nullptr,
                                   ActionCommandResult* results = nullptr) = 0;

    /// For the system's clean-up, not for clients.
    virtual void StopInternalEventHandler() = 0;
    /// For the system's clean-up, not for clients.
    virtual void ReleaseInstance() = 0;

    /// The features of the producer's system module as typed members.
    TransportLayerSystem systemView;

protected:
    IProducer() = default;
    IProducer(const IProducer&)
        : IProducer()
    {}
};

/// The producer behind a ProducerPtr.
class VEXMORA_API Producer : public IProducer
{
public:
    gcstring GetProducerFilePath() override;
    InterfaceList GetInterfaces(bool updateInterfaces = true) override;
    CameraList GetCameras(bool updateInterfaces = true, bool updateCameras = true) override;
    bool UpdateCameras(bool updateInterfaces = true) override;
    void UpdateInterfaceList() override;
    GenApi::INodeMap& GetTLNodeMap() override;
    void RegisterEventHandler(EventHandler& handler, bool updateInterfaces = true) override;
    void UnregisterEventHandler(EventHandler& handler) override;
    void RegisterLoggingEventHandler(LoggingEventHandler& handler) override;
    void UnregisterAllLoggingEventHandlers() override;
    void UnregisterLoggingEventHandler(LoggingEventHandler& handler) override;
    void SetLoggingCallbackPriorityLevel(VexmoraLogLevel level) override;
    VexmoraLogLevel GetLoggingCallbackPriorityLevel() override;
    bool IsInterfaceInUse() override;
    bool IsCameraInUse() override;
    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                           bool requestResults = false, uint32_t* resultCount = nullptr,
                           ActionCommandResult* results = nullptr) override;
    void StopInternalEventHandler() override;
    void ReleaseInstance() override;

protected:
    Producer();
    ~Producer() override;

    std::shared_ptr<ProducerImpl> m_impl; // set by the library's subclass, for the life of the object
};

} // namespace Vexmora

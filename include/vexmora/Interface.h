#pragma once

#include <vexmora/CameraList.h>
#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/Handles.h>
#include <vexmora/TransportLayerInterface.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

class EventHandler;
class InterfaceImpl;

/// An interface that cameras are attached to: a network adapter, a USB host controller, a frame grabber port.
class VEXMORA_API IInterface
{
public:
    virtual ~IInterface() = default;

    virtual CameraList GetCameras(bool updateCameras = true) const = 0;
    virtual ProducerPtr GetProducer() const = 0;

    /// Looks for cameras. True if the list changed since the last call.
    virtual bool UpdateCameras() = 0;

    /// The features of the interface.
    virtual GenApi::INodeMap& GetTLNodeMap() const = 0;

    /// Registers a handler for arriving and leaving cameras, or for the log messages of this interface's cameras.
    virtual void RegisterEventHandler(EventHandler& handler) = 0;
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;
    virtual void UnregisterAllLoggingEventHandlers() = 0;

    /// Whether the client still holds one of this interface's cameras.
    virtual bool IsCameraInUse() const = 0;

    /// As ISystem::SendActionCommand, on this interface.
    virtual void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                                   bool requestResults = false, uint32_t* resultCount = nullptr,
                                   ActionCommandResult* results = nullptr) const = 0;

    /// False once the interface has left the system.
    virtual bool IsValid() = 0;

    /// The features of the interface as typed members.
    TransportLayerInterface interfaceView;

protected:
    IInterface() = default;
    IInterface(const IInterface&)
        : IInterface()
    {}
};

/// The interface behind an InterfacePtr.
class VEXMORA_API Interface : public IInterface
{
public:
    ~Interface() override;

    CameraList GetCameras(bool updateCameras = true) const override;
    ProducerPtr GetProducer() const override;
    bool UpdateCameras() override;
    GenApi::INodeMap& GetTLNodeMap() const override;
    void RegisterEventHandler(EventHandler& handler) override;
    void UnregisterEventHandler(EventHandler& handler) override;
    void UnregisterAllLoggingEventHandlers() override;
    bool IsCameraInUse() const override;
    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                           bool requestResults = false, uint32_t* resultCount = nullptr,
                           ActionCommandResult* results = nullptr) const override;
    bool IsValid() override;

private:
    friend class InterfaceInternal; // makes interfaces: sets the implementation and binds the view
    Interface();

    std::shared_ptr<InterfaceImpl> m_impl;
};

} // namespace Vexmora

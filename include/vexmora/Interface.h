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

    /// As ISystem::GetCameras, on this interface.
    virtual CameraList GetCameras(bool updateCameras = true) const = 0;

    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: the system has been released
    virtual ProducerPtr GetProducer() const = 0;

    /// As ISystem::UpdateCameras, on this interface.
    virtual bool UpdateCameras() = 0;

    /// The features of the interface.
    virtual GenApi::INodeMap& GetTLNodeMap() const = 0;

    /// Registers a handler for arriving and leaving cameras, until the interface leaves; or a logging handler, which hears the
    /// errors that any interface, camera or stream reports.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: it is another kind of handler; VEXMORA_ERR_NOT_INITIALIZED: the interface
    /// has left; VEXMORA_ERR_NOT_IMPLEMENTED: its producer doesn't tell of cameras
    virtual void RegisterEventHandler(EventHandler& handler) = 0;
    /// As ISystem::UnregisterEventHandler.
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;
    virtual void UnregisterAllLoggingEventHandlers() = 0;

    /// Whether the client still holds one of this interface's cameras.
    virtual bool IsCameraInUse() const = 0;

    /// As ISystem::SendActionCommand, on this interface.
    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: the interface has left
    virtual void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime = 0,
                                   bool requestResults = false, uint32_t* resultCount = nullptr,
                                   ActionCommandResult* results = nullptr) const = 0;

    /// False while the interface is away. It comes back as the same object.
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

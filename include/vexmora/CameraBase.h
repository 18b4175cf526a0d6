#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/GenApi/Enumerations.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/Handles.h>
#include <vexmora/ImageList.h>
#include <vexmora/TransportLayerDevice.h>
#include <vexmora/TransportLayerStream.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

class CameraBaseImpl;
struct DeviceEventHandler;
class EventHandler;
struct ImageEventHandler;

/// What every camera does. The order of a session: Init, set features, BeginAcquisition, GetNextImage for each image,
/// EndAcquisition, DeInit.
class VEXMORA_API ICameraBase
{
public:
    virtual ~ICameraBase() = default;

    /// Connects to the camera and loads its features. Does nothing on an initialised camera.
    virtual void Init() = 0;
    /// Lets go of the camera's features. Refused while it streams or event handlers are registered.
    virtual void DeInit() = 0;
    virtual bool IsInitialized() = 0;
    /// False once the camera has left the system.
    virtual bool IsValid() = 0;

    /// The camera's own features, from Init to DeInit.
    virtual GenApi::INodeMap& GetNodeMap() const = 0;
    /// What the transport layer knows of the camera. There without Init.
    virtual GenApi::INodeMap& GetTLDeviceNodeMap() const = 0;
    /// Settings and figures of a data stream: buffer count and handling, lost frames. There without Init.
    virtual GenApi::INodeMap& GetTLStreamNodeMap(uint64_t streamIndex = 0) const = 0;
    virtual ProducerPtr GetProducer() const = 0;
    virtual GenApi::_EAccessMode GetAccessMode() const = 0;

    /// Reads registers of the camera, past its features.
    virtual void ReadPort(uint64_t address, void* buffer, uint64_t length) = 0;
    /// Writes registers of the camera, past its features.
    virtual void WritePort(uint64_t address, const void* buffer, uint64_t length) = 0;

    /// Allocates the buffers and starts the camera.
    virtual void BeginAcquisition() = 0;
    /// Stops the camera and wakes everyone who waits for an image. Images still held lose their pixels.
    virtual void EndAcquisition() = 0;

    virtual BufferOwnership GetBufferOwnership() const = 0;
    /// BUFFER_OWNERSHIP_USER: images arrive in the memory given by SetUserBuffers.
    virtual void SetBufferOwnership(BufferOwnership ownership) = 0;
    virtual uint64_t GetUserBufferCount() const = 0;
    virtual uint64_t GetUserBufferSize() const = 0;
    virtual uint64_t GetUserBufferTotalSize() const = 0;
    /// Gives separate buffers of one size. They stay the caller's and must outlive the acquisition.
    virtual void SetUserBuffers(void** const buffers, uint64_t count, uint64_t sizeOfEach) = 0;
    /// Gives one block that is divided into as many buffers as fit. It stays the caller's and must outlive the acquisition.
    virtual void SetUserBuffers(void* const block, uint64_t totalSize) = 0;

    /// Waits for the next image of a stream. Look at IImage::IsIncomplete before you use it, and let go of it soon.
    /// @param grabTimeout milliseconds; by default as long as it takes
    /// @throws Exception VEXMORA_ERR_TIMEOUT: no image came in time; VEXMORA_ERR_ABORT: EndAcquisition was called
    virtual ImagePtr GetNextImage(uint64_t grabTimeout = ~uint64_t(0), uint64_t streamIndex = 0) = 0;
    /// Waits for the images that all streams of the camera took at the same time.
    virtual ImageList GetNextImageSync(uint64_t grabTimeout = ~uint64_t(0)) = 0;

    virtual gcstring GetDeviceID() = 0;
    virtual gcstring GetUniqueID() = 0;
    virtual bool IsStreaming() const = 0;
    /// The camera's description of a user interface, as XML.
    virtual gcstring GetGuiXml() const = 0;

    /// Registers a handler for the images of one stream. GetNextImage is refused meanwhile.
    virtual void RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex) = 0;
    /// Registers a handler for one device event, for example "EventExposureEnd".
    virtual void RegisterEventHandler(DeviceEventHandler& handler, const gcstring& eventName) = 0;
    /// Registers a handler for images of all streams, image lists, all device events or log messages. The library keeps a
    /// reference: unregister the handler before it is destroyed and before DeInit.
    virtual void RegisterEventHandler(EventHandler& handler) = 0;
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;
    virtual void UnregisterAllLoggingEventHandlers() = 0;

    /// How many images of the first stream the client holds.
    virtual unsigned int GetNumImagesInUse() = 0;
    virtual unsigned int GetActiveNumDataStreams() = 0;
    virtual unsigned int GetNumDataStreams() = 0;

    /// The largest packet that reaches this computer whole, in bytes (GigE Vision).
    virtual unsigned int DiscoverMaxPacketSize() = 0;
    /// Gives a camera on a wrong subnet an address that fits its interface, until it restarts (GigE Vision).
    virtual void ForceIP() = 0;

    /// What the transport layer knows of the camera, as typed members.
    TransportLayerDevice deviceView;
    /// Settings and figures of the first data stream, as typed members.
    TransportLayerStream streamView;

protected:
    ICameraBase() = default;
    ICameraBase(const ICameraBase&) = delete;
    ICameraBase& operator=(const ICameraBase&) = delete;
};

/// The general half of a camera; Camera adds its features as typed members.
class VEXMORA_API CameraBase : public ICameraBase
{
public:
    ~CameraBase() override;

    void Init() override;
    void DeInit() override;
    bool IsInitialized() override;
    bool IsValid() override;
    GenApi::INodeMap& GetNodeMap() const override;
    GenApi::INodeMap& GetTLDeviceNodeMap() const override;
    GenApi::INodeMap& GetTLStreamNodeMap(uint64_t streamIndex = 0) const override;
    ProducerPtr GetProducer() const override;
    GenApi::_EAccessMode GetAccessMode() const override;
    void ReadPort(uint64_t address, void* buffer, uint64_t length) override;
    void WritePort(uint64_t address, const void* buffer, uint64_t length) override;
    void BeginAcquisition() override;
    void EndAcquisition() override;
    BufferOwnership GetBufferOwnership() const override;
    void SetBufferOwnership(BufferOwnership ownership) override;
    uint64_t GetUserBufferCount() const override;
    uint64_t GetUserBufferSize() const override;
    uint64_t GetUserBufferTotalSize() const override;
    void SetUserBuffers(void** const buffers, uint64_t count, uint64_t sizeOfEach) override;
    void SetUserBuffers(void* const block, uint64_t totalSize) override;
    ImagePtr GetNextImage(uint64_t grabTimeout = ~uint64_t(0), uint64_t streamIndex = 0) override;
    ImageList GetNextImageSync(uint64_t grabTimeout = ~uint64_t(0)) override;
    gcstring GetDeviceID() override;
    gcstring GetUniqueID() override;
    bool IsStreaming() const override;
    gcstring GetGuiXml() const override;
    void RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex) override;
    void RegisterEventHandler(DeviceEventHandler& handler, const gcstring& eventName) override;
    void RegisterEventHandler(EventHandler& handler) override;
    void UnregisterEventHandler(EventHandler& handler) override;
    void UnregisterAllLoggingEventHandlers() override;
    unsigned int GetNumImagesInUse() override;
    unsigned int GetActiveNumDataStreams() override;
    unsigned int GetNumDataStreams() override;
    unsigned int DiscoverMaxPacketSize() override;
    void ForceIP() override;

    gcstring GetDeviceSerialNumber();

protected:
    CameraBase();

    std::shared_ptr<CameraBaseImpl> m_impl; // set by the library's subclass, for the life of the object

private:
    friend class CameraInternal; // makes cameras: sets the implementation and binds the views

    static bool IsValidEventHandlerType(EventType type);
};

} // namespace Vexmora

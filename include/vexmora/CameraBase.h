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
/// EndAcquisition, DeInit. Any thread may call any operation, except those for memory of the client's.
///
/// What needs an initialised camera throws Exception with VEXMORA_ERR_NOT_INITIALIZED before Init, and with
/// VEXMORA_ERR_INVALID_CAMERA while the camera is unplugged. Failures of the transport layer come with its own code.
///
/// A camera that is unplugged stops by itself. It comes back as the same object, initialised if it was, with its image handlers
/// and without its handlers of device events and its feature callbacks; BeginAcquisition starts it again. After a power cut it
/// has the settings that it starts with; on another port, or with another ID, it is another object. Some producers can't open it
/// again while images from before are held: the log says so, and the camera arrives when they are released.
///
/// What callbacks may call is said in EventHandlers.h.
class VEXMORA_API ICameraBase
{
public:
    virtual ~ICameraBase() = default;

    /// Takes control of the camera and loads its features. Does nothing on an initialised camera.
    /// @throws Exception VEXMORA_ERR_ACCESS_DENIED: another program has the camera; VEXMORA_ERR_INVALID_ADDRESS: it is on a wrong
    ///         subnet (see ForceIP) or runs no usable firmware; VEXMORA_ERR_IP_CONFLICT: its network adapter's address is in
    ///         conflict; VEXMORA_ERR_NOT_INITIALIZED: it is unplugged
    virtual void Init() = 0;
    /// Gives up control of the camera and frees its buffers. Does nothing on a camera that isn't initialised. Images that are
    /// still held keep their pixels, and other programs get the camera only when the last of them is released. The callbacks of
    /// its features end.
    /// @throws Exception VEXMORA_ERR_RESOURCE_IN_USE: it streams, or handlers of device events are registered
    virtual void DeInit() = 0;
    /// @throws Exception VEXMORA_ERR_INVALID_CAMERA: the camera is unplugged
    virtual bool IsInitialized() = 0;
    /// False while the camera is unplugged. One that has come back is valid a moment before its features work: they do when
    /// IsInitialized gives true.
    virtual bool IsValid() = 0;

    /// The camera's own features. They can be read and written from Init to DeInit.
    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: the camera has never been initialised
    virtual GenApi::INodeMap& GetNodeMap() const = 0;
    /// What the transport layer knows of the camera. There without Init.
    virtual GenApi::INodeMap& GetTLDeviceNodeMap() const = 0;
    /// Settings and figures of a data stream: buffer count and handling, lost frames. There without Init.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: there is no such stream
    virtual GenApi::INodeMap& GetTLStreamNodeMap(uint64_t streamIndex = 0) const = 0;
    /// The producer that has found the camera.
    virtual ProducerPtr GetProducer() const = 0;
    /// What may be done with the camera's registers: RW from Init on, NA when they can't be reached.
    virtual GenApi::_EAccessMode GetAccessMode() const = 0;

    /// Reads `length` bytes of the camera's registers, past its features. The 32-bit words of a GigE Vision camera come in this
    /// computer's byte order.
    virtual void ReadPort(uint64_t address, void* buffer, uint64_t length) = 0;
    /// Writes registers in the same way. Features keep the values that they have cached.
    virtual void WritePort(uint64_t address, const void* buffer, uint64_t length) = 0;

    /// Frees the buffers of the last acquisition that no image holds, allocates new ones and starts the camera. After a failure
    /// nothing runs. Where the camera has several streams, this settles which of them send images: switch its components on and
    /// off before ("ComponentEnable").
    /// @throws Exception VEXMORA_ERR_RESOURCE_IN_USE: it streams already; VEXMORA_ERR_BUFFER_TOO_SMALL: there isn't memory for
    ///         enough buffers; VEXMORA_ERR_INVALID_PARAMETER: user buffers are missing, or the streams' settings don't agree
    virtual void BeginAcquisition() = 0;
    /// Stops the camera and wakes everyone who waits for an image. A feature's callback that calls it must be registered as
    /// PostOutsideLock, or it is refused.
    ///
    /// Images that weren't fetched are dropped: to have these too, execute "AcquisitionStop" and fetch until the time-out before.
    /// Single images that wait for a slow handler are still handed over, until it is unregistered: it has had them all when
    /// GetNumImagesInUse gives 0. Image lists that wait are dropped: to have these too, execute "AcquisitionStop" and wait for
    /// the 0 before you call this.
    /// @throws Exception VEXMORA_ERR_IO: it doesn't stream; VEXMORA_ERR_NOT_AVAILABLE: it is unplugged, and has stopped already;
    ///         "Could not stop acquisition": the producer refuses, and may go on writing to the buffers until the next start or
    ///         DeInit
    virtual void EndAcquisition() = 0;

    virtual BufferOwnership GetBufferOwnership() const = 0;
    /// BUFFER_OWNERSHIP_USER: from the next start on, images arrive in the memory given by SetUserBuffers. For cameras with one
    /// stream. A buffer that an image of an earlier acquisition still shows isn't filled until that image is released.
    ///
    /// The choice outlives DeInit: go back to BUFFER_OWNERSHIP_LIBRARY before you free the memory, or the next start uses it.
    virtual void SetBufferOwnership(BufferOwnership ownership) = 0;
    /// How many user buffers there are.
    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: none were given; VEXMORA_ERR_INVALID_PARAMETER: the block isn't divided
    ///         yet, which it is by BeginAcquisition at the latest, or is smaller than an image
    virtual uint64_t GetUserBufferCount() const = 0;
    /// Bytes of each of them. Throws while none were given, or the block isn't divided yet.
    virtual uint64_t GetUserBufferSize() const = 0;
    /// Bytes of all of them.
    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: none were given
    virtual uint64_t GetUserBufferTotalSize() const = 0;
    /// Gives separate buffers of at least "PayloadSize" bytes each. They and the array stay the caller's and must outlive the
    /// acquisition; before you free them, see SetBufferOwnership.
    ///
    /// Writing a feature that makes the images larger than the buffers throws VEXMORA_ERR_BUFFER_TOO_SMALL, and the feature has
    /// its new value all the same. SetBufferOwnership(BUFFER_OWNERSHIP_LIBRARY) after the stop avoids that.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: an argument is null or 0
    virtual void SetUserBuffers(void** const buffers, uint64_t count, uint64_t sizeOfEach) = 0;
    /// Gives one block that is divided into as many buffers as fit. It stays the caller's in the same way.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: an argument is null or 0
    virtual void SetUserBuffers(void* const block, uint64_t totalSize) = 0;

    /// Waits for the next image of a stream. Look at IImage::IsIncomplete before you use it, and let go of it soon: it occupies
    /// one of the stream's buffers. Its pixels stay in place until it is released or its last handle goes, whatever
    /// happens to the camera or the system meanwhile.
    ///
    /// An image that comes after the time-out isn't lost: the next call gets it.
    ///
    /// It waits for no other stream: whoever wants one frame's images calls GetNextImageSync. After a lost image the frame IDs
    /// tell which images belong together.
    /// @param grabTimeout milliseconds; by default as long as it takes
    /// @throws Exception VEXMORA_ERR_TIMEOUT: no image came in time; VEXMORA_ERR_RESOURCE_EXHAUSTED: the same, because the client
    ///         holds nearly all buffers; VEXMORA_ERR_ABORT: the acquisition has ended meanwhile; VEXMORA_ERR_IO: it hasn't begun;
    ///         VEXMORA_ERR_RESOURCE_IN_USE: the images go to handlers; VEXMORA_ERR_NOT_AVAILABLE: no such stream sends images
    virtual ImagePtr GetNextImage(uint64_t grabTimeout = ~uint64_t(0), uint64_t streamIndex = 0) = 0;
    /// Waits for the images that were taken at the same time: one of each stream, or all in one GenDC container. A set whose
    /// other images didn't come is shorter: look at its size. So is one that is cut off by the time-out: allow more time than the
    /// images of a frame take to arrive. Where the producer doesn't number its frames (all have the ID 0), each image of a camera
    /// with several streams comes alone. Throws as GetNextImage does.
    ///
    /// A camera numbers its frames from 1 again at each "AcquisitionStart", also within an acquisition (bursts, pauses). Fetch
    /// what waits before you execute that: a new image takes the place of a waiting one with its number.
    virtual ImageList GetNextImageSync(uint64_t grabTimeout = ~uint64_t(0)) = 0;

    /// What the producer calls the camera.
    virtual gcstring GetDeviceID() = 0;
    /// The same as GetDeviceID.
    virtual gcstring GetUniqueID() = 0;
    /// True from BeginAcquisition until the camera is stopped or unplugged.
    virtual bool IsStreaming() const = 0;
    /// An initialised camera's description of a user interface, as XML.
    virtual gcstring GetGuiXml() const = 0;

    /// Registers a handler for the images of one stream, see the general form.
    /// @throws std::out_of_range: there is no such stream
    virtual void RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex) = 0;
    /// Registers a handler for one device event, for example "EventExposureEnd". Each event needs a handler of its own.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: the camera has no such event; VEXMORA_ERR_RESOURCE_IN_USE: the handler has
    ///         an event already
    virtual void RegisterEventHandler(DeviceEventHandler& handler, const gcstring& eventName) = 0;
    /// Registers a handler with an initialised camera: for the images of all streams, for image lists, for all device events, or
    /// for the errors that the transport layer reports of any camera. The library keeps a reference: unregister the handler
    /// before it is destroyed.
    ///
    /// Register handlers of images and lists before BeginAcquisition. Each is called on a thread of its own, an image handler on
    /// one for each stream, and no images can be fetched beside them.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: the handler is of another kind, or is registered with the stream already
    virtual void RegisterEventHandler(EventHandler& handler) = 0;
    /// Returns when the handler's callback has ended; for an ImageEventHandler it waits five seconds at most. The callback
    /// itself may call it.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER, or VEXMORA_ERR_NOT_AVAILABLE for device events: it isn't registered
    virtual void UnregisterEventHandler(EventHandler& handler) = 0;
    /// Also those that were registered with other cameras.
    virtual void UnregisterAllLoggingEventHandlers() = 0;

    /// How many images of all streams are held by the client or wait for its handlers. Those of earlier acquisitions don't count.
    ///
    /// Where the camera has several streams, images that wait to be fetched or for others of their set count too. A last set that
    /// stays incomplete keeps this above 0 until EndAcquisition, so wait for 0 with a time limit.
    virtual unsigned int GetNumImagesInUse() = 0;
    /// How many streams send images with the present settings. Needs the camera's features.
    virtual unsigned int GetActiveNumDataStreams() = 0;
    virtual unsigned int GetNumDataStreams() = 0;

    /// The largest packet that reaches this computer whole from an initialised GigE Vision camera, in bytes; 576 when that can't
    /// be found out.
    virtual unsigned int DiscoverMaxPacketSize() = 0;
    /// Gives a GigE Vision camera on a wrong subnet an address that fits its interface, until it restarts. Needs no Init.
    /// @throws Exception VEXMORA_ERR_NOT_INITIALIZED: the transport layer can't do that for this camera
    virtual void ForceIP() = 0;

    /// What the transport layer knows of the camera, as typed members.
    TransportLayerDevice deviceView;
    /// Settings and figures of the first data stream, as typed members.
    TransportLayerStream streamView;

protected:
    ICameraBase() = default;
    /// Takes nothing over: the copy's views are unbound.
    ICameraBase(const ICameraBase&)
        : ICameraBase()
    {}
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

    /// There without Init, and while the camera is unplugged.
    gcstring GetDeviceSerialNumber();

protected:
    CameraBase();
    CameraBase(const CameraBase&) = delete;

    std::shared_ptr<CameraBaseImpl> m_impl; // set by the library's subclass, for the life of the object

private:
    friend class CameraInternal; // makes cameras: sets the implementation and binds the views

    static bool IsValidEventHandlerType(EventType type);
};

} // namespace Vexmora

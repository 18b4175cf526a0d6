#pragma once

#include <GenApi/OwnCallback.h>
#include <camera/CameraDevice.h>
#include <camera/CameraLock.h>
#include <camera/CameraOwner.h>
#include <camera/UserBuffers.h>
#include <core/Failure.h>
#include <stream/ImageSetInspector.h>
#include <vexmora/Definitions.h>
#include <vexmora/GenApi/Enumerations.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/ImageList.h>

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <string>
#include <vector>

namespace Vexmora {

/// The object behind every Camera. Its device is open from the start, with what the transport layer knows of it; the camera's own
/// features come with Init. When the device vanishes the object stays and refuses its work, until the interface brings the device
/// back.
class CameraBaseImpl
{
public:
    /// See the diagram in src/README.md.
    enum class State {
        Present,      ///< the device is there, and the camera isn't initialised
        Initialising, ///< its features are loaded; the typed members are being bound
        Initialised,
        Streaming,
        Stopping,       ///< waits for images are being ended, and no new one begins
        Gone,           ///< the device was unplugged or closed
        GoneInitialised ///< the same for a camera that is to be initialised again when its device comes back
    };

    /// Why a camera leaves its interface's list.
    enum class Departure {
        Unplugged,
        Closed ///< with the system, while its device is still there
    };

    /// Opens the device.
    /// @throws Exception: it can't be opened
    CameraBaseImpl(CameraOwner& owner, std::string deviceId);
    ~CameraBaseImpl();
    CameraBaseImpl(const CameraBaseImpl&) = delete;
    CameraBaseImpl& operator=(const CameraBaseImpl&) = delete;

    // For the interface, which sees devices come and go

    bool IsValid() const;
    /// Makes the camera invalid and ends the acquisition and every wait. Never throws.
    void CleanupResource(Departure departure);
    /// The interface is about to be closed: cleans up, and lets go of the buffers and the device.
    void CloseDevice();
    /// The interface goes for good: closes the device, and the camera asks nothing of the interface any more.
    void Detach();
    /// The device is back: opens it again and makes the camera valid, though not initialised. Gives whether it had been.
    /// @throws DeviceBlockedByImages: nothing has changed; Exception: the camera is valid all the same
    bool ResetDeviceAccessStatus();
    /// Opens the device of a camera that isn't initialised with its first access, which held images had prevented.
    void GiveUpControl();

    // Initialisation

    /// Holds the camera's lock from the loading of its features to the binding of the typed members, which Camera::Init does
    /// afterwards. The camera counts as initialised when the outermost of these ends.
    class Initialisation
    {
    public:
        /// @throws Exception VEXMORA_ERR_BUSY: the caller is a client's callback that can't initialise
        Initialisation(CameraBaseImpl& camera, CameraLock::Caller caller);
        ~Initialisation();

    private:
        CameraBaseImpl& m_camera;
        const CameraLock::Guard m_guard;
    };

    /// @throws Exception VEXMORA_ERR_BUSY: the calling thread holds locks, so it must not change the state or wait for threads
    void RequireNoLocksHeld(const Site& site) const;
    void Init();
    void DeInit();
    /// Waits for an initialisation that is under way, except in a callback.
    /// @throws Exception VEXMORA_ERR_INVALID_CAMERA: the device is gone
    bool IsInitialized() const;

    // What the camera holds

    const CameraDevice& GetDevice() const { return m_device; }
    GenApi::INodeMap& GetNodeMap() const;
    GenApi::INodeMap& GetGenTLNodeMap() const;
    GenApi::INodeMap& GetStreamNodeMap(uint64_t streamIndex) const;
    ProducerPtr GetProducer() const;
    const std::string& GetDeviceID() const { return m_deviceId; }
    const std::string& GetDeviceSerialNumber() const { return m_device.GetSerialNumber(); }
    std::string GetGuiXml();
    uint32_t GetNumDataStreams() const { return m_device.GetNumDataStreams(); }
    uint32_t GetActiveNumDataStreams() const;

    // The device

    GenApi::_EAccessMode GetAccessMode() const { return m_device.GetAccessMode(); }
    void ReadPort(uint64_t address, void* buffer, uint64_t length);
    void WritePort(uint64_t address, const void* buffer, uint64_t length);
    uint32_t DiscoverMaxPacketSize();
    void ForceIP();

    // Acquisition

    void BeginAcquisition();
    void EndAcquisition();
    bool IsStreaming() const; ///< of the first stream
    ImagePtr GetNextImage(uint64_t timeoutMs, uint64_t streamIndex);
    ImageList GetNextImageSync(uint64_t timeoutMs);
    uint32_t GetNumImagesInUse() const; ///< of all streams

    // Both take effect at the next start.
    BufferOwnership bufferOwnership = BUFFER_OWNERSHIP_LIBRARY;
    UserBuffers& GetUserBuffers() { return m_userBuffers; }

    // Events

    void RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex);
    void RegisterEventHandler(DeviceEventHandler& handler, const std::string& eventName);
    void RegisterEventHandler(EventHandler& handler);
    void UnregisterEventHandler(EventHandler& handler);
    void UnregisterAllLoggingEventHandlers();

private:
    using Streams = CameraDevice::Streams;
    using Work = CameraLock::Work;
    using Caller = CameraLock::Caller;

    /// Holds the camera's lock for an operation of a client's.
    /// @throws Exception VEXMORA_ERR_BUSY: it was called by a callback that the lock's holder may be waiting for
    struct ClientGuard : CameraLock::Guard
    {
        ClientGuard(const CameraBaseImpl& camera, const Site& site, Work work);
    };

    /// The largest packet that every network lets through, in bytes.
    static constexpr int64_t defaultPacketSize = 576;

    [[noreturn]] void Refuse(const Site& site, Error code, const std::string& reason) const;
    /// Runs `call(owner)` while the owner can't go.
    template <class Call>
    auto AskOwner(Call&& call) const
    {
        {
            std::shared_lock lock(m_ownerMutex);
            if (m_owner)
                return call(*m_owner);
        }
        static constexpr Place header{"CameraBaseImpl.h", "Vexmora::CameraBaseImpl::"};
        RefuseRemoved(header.At("AskOwner"));
    }
    [[noreturn]] void RefuseRemoved(const Site& site) const;
    [[noreturn]] void RefuseStreamIndex(const Site& site, uint64_t streamIndex) const;
    void CheckCameraValidity() const;
    bool HasBeenInitialised() const;
    std::shared_ptr<Stream> GetStream(uint64_t streamIndex) const;

    // Initialisation

    void RequireUsableDevice() const;
    void Reopen(int32_t access);
    bool TryToReopen(int32_t access);
    void WatchKeptControl();
    void RequireControl(bool isGiven) const;
    void LoadFeatures();
    void DiscoverPacketSize();
    void CheckDeviceThroughput() const;
    void RegisterNodeCallbacks();
    void DeregisterNodeCallbacks();
    void OnPayloadSizeUpdated(GenApi::INode* node);
    void OnAcqNodeUpdated(GenApi::INode* node);
    void DisconnectFeatures();

    // Events

    void RegisterDeviceEventHandler(EventHandler& handler, const std::string& eventName);
    void UnregisterDeviceEventHandler(EventHandler& handler);
    void RegisterImageListEventHandler(IImageListEventHandler& handler);
    void UnregisterImageEventHandler(IImageEventHandler& handler);
    void UnregisterImageListEventHandler(IImageListEventHandler& handler);

    // Acquisition

    std::shared_lock<std::shared_mutex> BeginWait(const Site& site, const Stream& stream) const;
    void RequireThreadCanFetch(const Site& site) const;
    void EndWaits(const Streams& streams);
    void CheckPacketSize() const;
    uint64_t CalculatePayloadSize(const Stream& stream) const;
    std::vector<uint64_t> CalculatePayloadSizes(const Streams& streams) const;
    uint64_t FindBufferLimit(uint64_t payloadSize);
    uint64_t SetStreamBufferCountMax(uint64_t payloadSize, bool activeStreamsOnly);
    [[noreturn]] void RefuseBufferCount(uint64_t available, uint64_t expected) const;
    void LimitManualBufferCounts(const Streams& streams, uint64_t limit) const;
    uint64_t SettleBufferCount(const Streams& streams, const std::vector<uint64_t>& payloadSizes);
    void StartImageSets(const Streams& streams, uint64_t bufferCount);
    std::shared_ptr<ChunkReader> MakeChunkReader() const;
    void StartStreams(const Streams& streams, const std::vector<uint64_t>& payloadSizes, uint64_t bufferCount);
    uint64_t AnnounceBuffers(Stream& stream, uint64_t payloadSize, uint64_t announced, uint64_t count);
    bool IsMulticastMonitorMode() const;
    void StartDevice();
    bool StopDevice();
    Error EndStreaming(bool tellsDevice);
    Error StopAcquisition(bool tellsDevice);
    void RequireStopped(const Site& site, Error refusal) const;

    const std::string m_deviceId;

    mutable std::shared_mutex m_ownerMutex; // guards the pointer; shared while the owner is asked, so that it can't go meanwhile
    CameraOwner* m_owner;                   // null once it has gone

    CameraDevice m_device;
    UserBuffers m_userBuffers{m_device.GetSerialNumber()};

    mutable CameraLock m_lock;                   // guards what follows
    std::atomic<State> m_state = State::Present; // may be read without the lock
    std::shared_ptr<Port> m_port;
    std::shared_ptr<GenApi::NodeMap> m_nodeMap;          // made by the first Init and kept for good
    std::atomic<GenApi::INodeMap*> m_features = nullptr; // the same, for readers without the lock
    std::vector<GenApi::OwnCallback> m_callbacks;        // in the order of their registration
    std::string m_guiXml;

    // Shared by those who wait for images. A stop takes it only to see that they have left, so nobody waits for it for long.
    mutable std::shared_mutex m_waitMutex;
    ImageSetInspector m_imageSets; // of a camera with several streams
};

} // namespace Vexmora

#pragma once

#include <GenApi/OwnCallback.h>
#include <camera/CameraDevice.h>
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
    /// Opens the device.
    /// @throws Exception: it can't be opened
    CameraBaseImpl(CameraOwner& owner, std::string deviceId);
    ~CameraBaseImpl();
    CameraBaseImpl(const CameraBaseImpl&) = delete;
    CameraBaseImpl& operator=(const CameraBaseImpl&) = delete;

    // For the interface, which sees devices come and go

    bool IsValid() const { return m_isValid; }
    /// The device is gone: makes the camera invalid and ends the acquisition and every wait. The buffers stay, because clients
    /// may be reading them just now. Never throws.
    void CleanupResource();
    /// The interface is about to be closed: the same, and buffers and device are let go.
    void CloseDevice();
    /// The interface goes for good: the same, and the camera asks nothing of it any more.
    void Detach();
    /// The device is back: makes the camera valid and opens the device again. Gives whether the client has to find the camera
    /// initialised, which it isn't any more.
    bool ResetDeviceAccessStatus();

    // Initialisation

    /// Exists from the outside around everything that belongs to an initialisation, so that nobody finds the camera initialised
    /// before its features are bound.
    class Initialisation
    {
    public:
        explicit Initialisation(CameraBaseImpl& camera)
            : m_camera(camera)
            , m_lock(camera.m_initMutex)
        {}
        ~Initialisation() { m_camera.m_isReady = m_camera.m_isInitialised; }

    private:
        CameraBaseImpl& m_camera;
        const std::lock_guard<std::recursive_mutex> m_lock;
    };

    void Init();
    void DeInit();
    /// Waits for an initialisation that is under way.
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
    uint32_t GetNumImagesInUse() const; ///< of the first stream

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
    std::shared_ptr<Stream> GetStream(uint64_t streamIndex) const;

    // Initialisation

    void RequireUsableDevice() const;
    void Reopen(int32_t access);
    bool TryToReopen(int32_t access);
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
    void EndWaits(const Streams& streams);
    void CheckPacketSize() const;
    uint64_t CalculatePayloadSize(const Stream& first) const;
    uint64_t FindBufferLimit(uint64_t payloadSize);
    uint64_t SetStreamBufferCountMax(uint64_t payloadSize, bool activeStreamsOnly);
    void LimitManualBufferCounts(const Streams& streams, uint64_t limit) const;
    uint64_t SettleBufferCount(const Streams& streams, uint64_t payloadSize);
    void StartImageSets(const Streams& streams, uint64_t bufferCount);
    std::shared_ptr<ChunkReader> MakeChunkReader() const;
    void StartStreams(const Streams& streams, uint64_t payloadSize, uint64_t bufferCount);
    bool IsMulticastMonitorMode() const;
    void StartDevice();
    void StopDevice();
    void StopAcquisition(bool tellsDevice);

    const std::string m_deviceId;

    mutable std::shared_mutex m_ownerMutex; // shared while the owner is asked: it can't go meanwhile
    CameraOwner* m_owner;                   // null once it has gone

    CameraDevice m_device;
    UserBuffers m_userBuffers{m_device.GetSerialNumber()};
    std::atomic<bool> m_isValid = true;

    mutable std::recursive_mutex m_initMutex; // held by whoever initialises, de-initialises, starts or stops; guards what follows
    bool m_isInitialised = false;
    std::atomic<bool> m_isReady = false; // initialised for good: can be asked without waiting for the lock
    std::shared_ptr<Port> m_port;
    std::shared_ptr<GenApi::NodeMap> m_nodeMap;          // made once
    std::atomic<GenApi::INodeMap*> m_features = nullptr; // the same, for readers without the lock
    std::vector<GenApi::OwnCallback> m_callbacks;        // in the order of their registration
    std::string m_guiXml;

    // Shared by those who wait for images. A stop takes it only to see that they have left, so nobody waits for it for long.
    mutable std::shared_mutex m_waitMutex;
    std::atomic<bool> m_isStopping = false; // no wait begins
    std::atomic<bool> m_isStreaming = false;
    ImageSetInspector m_imageSets; // of a camera with several streams
};

} // namespace Vexmora

#pragma once

#include <core/Failure.h>
#include <events/ClientHandlers.h>
#include <events/ImageEventHandlerInternal.h>
#include <events/ImageListEventHandlerInternal.h>
#include <events/LoggingHandlers.h>
#include <gentl/OpenModule.h>
#include <stream/ImagePopulation.h>
#include <vexmora/GenApi/NodeMap.h>

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Vexmora {

class BufferPool;
class FilledBuffer;
class Port;

/// A data stream of a camera: its buffers, and the images that arrive in them. They are fetched with GetNextImage or, as soon as
/// somebody has registered for them, handed out by a thread of the stream.
///
/// The camera sees to it that nobody waits for an image while the stream is started, opened or closed.
class Stream
{
public:
    /// Gets every image, on the stream's thread.
    using ImageSink = std::function<void(const ImagePtr& image)>;

    /// Opens the stream.
    /// @param deviceFeatures of the device module, which outlives the stream
    /// @throws Exception with the producer's code
    Stream(const ModuleHandle& device, const GenApi::INodeMap* deviceFeatures, std::string id, uint32_t index,
           std::string serialNumber);
    ~Stream(); ///< closes the stream

    /// Opens the stream of a device that was opened again.
    void ResetStreamHandle(const ModuleHandle& device);
    /// Stops the stream and lets go of its events and buffers, which waits for their threads. Its features go on working.
    void StopUsing();
    /// The same, and lets go of the module. The node map stays, with no module behind it.
    void Close();

    uint32_t GetStreamIndex() const { return uint32_t(m_source.streamIndex); }
    GenApi::INodeMap& GetNodeMap() const;
    GenApi::INodeMap* FindNodeMap() const { return m_nodeMap.get(); } ///< null when the producer doesn't describe its streams
    /// The payload size that the stream itself defines, 0 when it leaves that to the camera or doesn't say.
    uint64_t GetPayloadSize() const;
    /// How many buffers the producer needs at least; 1 when it doesn't say.
    uint64_t GetFewestBuffers() const;
    /// What the images of this stream show, in place of what the transport layer says.
    void SetPayloadType(ImagePayloadType type) { m_source.payloadType = type; }
    /// Whether the camera sends images here. To be set while the stream is stopped, and asked while it runs.
    void SetActive(bool isActive) { m_isActive = isActive; }
    bool IsActive() const { return m_isActive; }

    // Buffers

    void AnnounceGenTLOwnedImage(uint64_t size);
    void AnnounceUserOwnedImage(uint64_t size, void* memory);
    /// @throws Exception: the producer refuses. Only RevokeImages may follow.
    void FlushQueueAllDiscard();
    /// Lets go of all buffers. Images that are still held keep theirs until they are released.
    void RevokeImages();
    /// Flushes and revokes, whatever the producer refuses.
    void DiscardBuffers();
    /// The device has vanished: buffers that are released aren't queued any more.
    void AbandonBuffers();
    uint32_t GetNumImagesInUse() const;

    // Acquisition

    void StartStream(std::shared_ptr<ChunkReader> chunks);
    /// Ends the acquisition on the library's side in any case. Gives the producer's code when it refuses, and may still be
    /// filling the buffers: the next call tries again. Does nothing on a stream that has stopped.
    Error StopStream();
    bool IsStreaming() const { return m_isStreaming; }
    /// Ends all waits for images and the thread that hands them out. Nobody waits again before the next start.
    void KillBufferEvent();

    /// @throws Exception VEXMORA_ERR_RESOURCE_IN_USE: the images go to handlers
    ImagePtr GetNextImage(uint64_t timeoutMs);
    ImageList GetNextImageList(uint64_t timeoutMs);

    // Handlers and the sink. The stream's thread delivers to them from the next start on.

    void RegisterImageEventHandler(IImageEventHandler& handler);
    void UnregisterImageEventHandler(IImageEventHandler& handler);
    bool IsImageEventHandlerRegistered(const EventHandler& handler) const { return m_imageHandlers.Contains(handler); }
    bool HasImageEventHandlers() const { return !m_imageHandlers.IsEmpty(); }
    void RegisterImageListEventHandler(IImageListEventHandler& handler);
    void UnregisterImageListEventHandler(IImageListEventHandler& handler);
    bool IsImageListEventHandlerRegistered(const EventHandler& handler) const { return m_listHandlers.Contains(handler); }
    /// To be called while the stream is stopped.
    void SetImageSink(ImageSink sink);

    /// The clients' handlers for errors of any stream.
    static LoggingHandlers& GetLoggingHandlers();

private:
    struct Events;
    template <class Worker>
    using Workers = ClientHandlers<std::shared_ptr<Worker>>;

    template <class Connect>
    void Open(const Site& site, const ModuleHandle& device, Connect&& connectFeatures);
    template <class T>
    T GetStreamInfo(const Site& site, const char* type, int32_t command) const;

    int32_t StartProducer() const;
    int32_t StopProducer() const;
    bool IsAutomaticPolling() const;
    void EndDelivery();
    void EndUnusedDelivery();
    void EventProcessingThread(const std::stop_token& stopping);
    void Deliver(const std::vector<ImagePtr>& images, const std::stop_token& stopping) const;

    std::vector<ImagePtr> GetNextParts(uint64_t timeoutMs);
    ImagePtr MakeImage(const FilledBuffer& buffer, uint32_t part) const;
    void RequireManualPolling(const Site& site);
    void RequireNotAborted(const Site& site, int32_t code) const;
    std::string DescribeWaitFailure() const;

    [[noreturn]] void RefuseHandler(const Site& site, const char* reason) const;
    template <class Worker, class Handler>
    void Register(const Site& site, Workers<Worker>& workers, Handler& handler, EventType type);
    template <class Worker, class Handler>
    void Unregister(const Site& site, Workers<Worker>& workers, Handler& handler, EventType type);

    const std::string m_streamId;
    const GenApi::INodeMap* const m_deviceFeatures;
    std::shared_ptr<Port> m_port;
    std::shared_ptr<GenApi::NodeMap> m_nodeMap; // null when the producer doesn't describe its streams
    ImageSource m_source;
    OpenModule m_module;
    const std::shared_ptr<BufferPool> m_buffers; // images refer to it weakly
    std::unique_ptr<Events> m_events;            // null while the stream is closed
    bool m_isActive = true;

    std::mutex m_stateMutex; // guards starting and stopping; held while the thread is joined
    std::atomic<bool> m_isStreaming = false;
    std::atomic<bool> m_isDelivering = false; // the images of this acquisition go to the thread
    bool m_isProducerRunning = false;
    std::jthread m_eventThread;

    Workers<ImageEventHandlerInternal> m_imageHandlers;
    Workers<ImageListEventHandlerInternal> m_listHandlers;
    ImageSink m_sink;
};

} // namespace Vexmora

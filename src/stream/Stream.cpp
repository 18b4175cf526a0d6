/*
 * Runs one GenTL data stream from opening to closing and turns its filled buffers into images.
 * Open connects the features, then registers the events; StartStream queues the buffers, starts
 * the producer and, when there are handlers or a sink, a thread. Client calls and that thread both
 * wait on the new-buffer event, take the buffer from the pool and wrap it with MakeImage. The
 * thread passes the result to Deliver. Stopping goes the other way: the waits and the thread end
 * first, then the producer, and after that the buffers, events and module may go.
 */
#include <stream/Stream.h>

#include <GenApi/Features.h>
#include <core/AwaitedThread.h>
#include <core/ErrorMessages.h>
#include <core/Text.h>
#include <events/ModuleEvents.h>
#include <gentl/ModuleInfo.h>
#include <gentl/XmlFileUtils.h>
#include <image/ImagePtrInternal.h>
#include <platform/os/FailureOf.h>
#include <stream/BufferEvent.h>
#include <stream/BufferPool.h>
#include <stream/DeviceType.h>
#include <stream/ImageTwin.h>

#include <chrono>
#include <condition_variable>

namespace Vexmora {

using namespace GenApi;

static const Place here{"Stream.cpp", "Vexmora::Stream::"};

/// The events that are registered with the producer while the stream is open.
struct Stream::Events
{
    // The node map may be null here, since a stream whose producer doesn't describe it is opened
    // all the same.
    Events(const ModuleHandle& stream, INodeMap* nodeMap, const std::string& streamId, const std::string& serial)
        : newBuffers(stream, serial)
        , ofModule(stream, nodeMap, GetLoggingHandlers(), streamId)
    {}

    BufferEvent newBuffers;
    ModuleEvents ofModule;
};

LoggingHandlers& Stream::GetLoggingHandlers()
{
    static auto& handlers = *new LoggingHandlers; // never destroyed: events may come until the process ends
    return handlers;
}

// Opening and closing

Stream::Stream(const ModuleHandle& device, const INodeMap* deviceFeatures, std::string id, uint32_t index,
               std::string serialNumber)
    : m_streamId(std::move(id))
    , m_deviceFeatures(deviceFeatures)
    , m_buffers(std::make_shared<BufferPool>(m_module, serialNumber))
{
    // The pool has been given the serial number in the initializer list, so it may be moved from
    // here on. Open needs it in m_source already, for its failures and for the events.
    m_source.streamIndex = index;
    m_source.serialNumber = std::move(serialNumber);
    Open(here.At("Stream"), device, [this](const ModuleHandle& stream) {
        try {
            XmlFileUtils::ConnectXmlToNodemap(stream, m_nodeMap, m_port, {{}, false, m_source.serialNumber});
        } catch (const Exception& failure) {
            // Swallowing this one code leaves the stream without a node map, which is why other
            // methods test m_nodeMap before they use it. Other failures go on to Open, which
            // closes the module again.
            if (failure != VEXMORA_ERR_NOT_IMPLEMENTED) // producers needn't describe their streams
                throw;
        }
    });
}

// Closing has to come before the members are destroyed. The handlers and the sink are declared
// after m_eventThread, so they would be gone before the jthread's own destructor joins.
Stream::~Stream() { Close(); }

void Stream::ResetStreamHandle(const ModuleHandle& device)
{
    Close();
    Open(here.At("ResetStreamHandle"), device,
         [this](const ModuleHandle& stream) { XmlFileUtils::ConnectNodemapToPort(stream, m_nodeMap, m_port); });
}

template <class Connect>
void Stream::Open(const Site& site, const ModuleHandle& device, Connect&& connectFeatures)
{
    const auto open = [&](ModuleHandle& stream) {
        return device.producer->DevOpenDataStream(device.handle, m_streamId.c_str(), &stream.handle);
    };
    const ModuleHandle& stream = m_module.Get();
    if (const GC_ERROR code = m_module.Open(OpenModule::Kind::Stream, device, m_streamId, open))
        Raise(site, Error(code), "Could not initialize stream with ID = " + m_streamId, m_source.serialNumber);
    // A success code isn't enough, as later calls pass this handle straight to the producer.
    if (!stream.handle)
        Raise(site, VEXMORA_ERR_INVALID_HANDLE, "Stream handle was not opened. Stream ID = " + m_streamId, m_source.serialNumber);
    // On a module that is taken over the flag keeps its value, so a stop that the producer has
    // refused is tried again by the next StopStream.
    if (!m_module.IsTakenOver())
        m_isProducerRunning = false; // whatever the producer has refused to stop has gone with the old handle
    // The events are made last, so m_events is still null when one of these steps throws, and
    // StopUsing takes the stream for closed. The module must be closed here because ~Stream
    // doesn't run after a constructor that throws.
    try {
        connectFeatures(stream);
        m_source.clock = std::make_shared<DeviceClock>(device);
        m_events = std::make_unique<Events>(stream, m_nodeMap.get(), m_streamId, m_source.serialNumber);
    } catch (...) {
        m_module.Close();
        throw;
    }
}

void Stream::StopUsing()
{
    // Makes a second call harmless, such as Close after StopUsing.
    if (!m_events)
        return;
    // The result isn't looked at: a producer that refuses to stop doesn't keep the stream from
    // closing. The events go last because StopStream still ends the waits through them.
    StopStream();
    m_buffers->Discard();
    m_events.reset();
}

void Stream::Close()
{
    // The events are registered with the module, so they have to go before its handle does.
    StopUsing();
    m_module.Close();
}

// What the stream is

INodeMap& Stream::GetNodeMap() const
{
    if (!m_nodeMap)
        Raise(here.At("GetNodeMap"), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::ParameterNotInitialized("Stream NodeMap"),
              m_source.serialNumber);
    return *m_nodeMap;
}

/// Gives 0 when the producer doesn't have this information.
template <class T>
T Stream::GetStreamInfo(const Site& site, const char* type, int32_t command) const
{
    // T must be the type that the producer writes for this command, because the reported dataType
    // isn't compared with it.
    T value{};
    size_t size = sizeof value;
    INFO_DATATYPE dataType = INFO_DATATYPE_UNKNOWN;
    const ModuleHandle& stream = m_module.Get();
    const GC_ERROR code = stream.producer->DSGetInfo(stream.handle, command, &dataType, &value, &size);
    if (IsAbsent(code))
        return {};
    if (code)
        Raise(site, Error(code),
              std::string("Could not get stream info ") + type + " for STREAM_INFO_CMD = " + NumberText(command));
    return value;
}

uint64_t Stream::GetPayloadSize() const
{
    // A producer that doesn't know this command counts as one that says no, so the size is asked
    // for only after a clear yes.
    if (!GetStreamInfo<bool8_t>(here.At("GetStreamInfoBool8Type"), "bool8_t", STREAM_INFO_DEFINES_PAYLOADSIZE))
        return 0;
    return GetStreamInfo<size_t>(here.At("GetStreamInfoSizeType"), "size_t", STREAM_INFO_PAYLOAD_SIZE);
}

uint64_t Stream::GetFewestBuffers() const
{
    // Doesn't use GetStreamInfo, which throws on real failures: here any failure just means 1. A
    // reported 0 becomes 1 as well, while 3 stays 3.
    size_t count = 0, size = sizeof count;
    INFO_DATATYPE dataType = INFO_DATATYPE_UNKNOWN;
    const ModuleHandle& stream = m_module.Get();
    const GC_ERROR code = stream.producer->DSGetInfo(stream.handle, STREAM_INFO_BUF_ANNOUNCE_MIN, &dataType, &count, &size);
    return code ? 1 : std::max<uint64_t>(count, 1);
}

/// Adds a hint for GigE Vision cameras, most of whose failures come from the network adapter.
static std::string AppendDeviceTypeHint(const std::string& message, const INodeMap* device)
try {
    return IsGigEVision(device)
               ? message + ErrorMessages::Translated("Please ensure your network adapter is configured properly.")
               : message;
} catch (const Exception&) {
    return message; // a device that has gone doesn't tell what it was
}

/// Streams of these standards come from producers that tell more about their buffers.
static bool HasVexmoraInfo(const INodeMap* nodeMap)
{
    const CEnumerationPtr type = Find<IEnumeration>(nodeMap, "StreamType");
    // Without a node map or a readable StreamType the stream counts as one of another standard.
    if (!IsReadable(type))
        return false;
    const gcstring name = type->ToString();
    return name == "GigEVision" || name == "USB3Vision";
}

// Buffers

void Stream::AnnounceGenTLOwnedImage(uint64_t size) { m_buffers->Announce(size); }
void Stream::AnnounceUserOwnedImage(uint64_t size, void* memory) { m_buffers->Announce(size, memory); }
void Stream::FlushQueueAllDiscard() { m_buffers->Flush(); }
void Stream::RevokeImages() { m_buffers->Revoke(); }
void Stream::DiscardBuffers() { m_buffers->Discard(); }

void Stream::AbandonBuffers()
{
    // With the flag cleared below, StopStream returns at once, without a call to the producer and
    // without joining the thread. KillBufferEvent still does the join.
    m_buffers->Abandon();
    std::lock_guard lock(m_stateMutex);
    m_isProducerRunning = false; // its device has gone, or is about to be closed
}

uint32_t Stream::GetNumImagesInUse() const { return m_buffers->GetNumImagesInUse(); }

// Starting and stopping

/// Vexmora's own producer takes the stream's position on its device as start flags. To others these mean something else.
GC_ERROR Stream::StartProducer() const
{
    const ModuleHandle& stream = m_module.Get();
    const auto start = [&](int32_t flags) { return stream.producer->DSStartAcquisition(stream.handle, flags, GENTL_INFINITE); };
    const int32_t flags = IsOwnProducer(stream.producerId) ? int32_t(GetStreamIndex()) : ACQ_START_FLAGS_DEFAULT;
    const GC_ERROR code = start(flags);
    // Stream 2 of the own producer starts with flags 2 and, if the producer answers that it
    // doesn't have this, once more with the default. Where the flags were the default already, a
    // second call would only repeat the first.
    return IsAbsent(code) && flags != ACQ_START_FLAGS_DEFAULT ? start(ACQ_START_FLAGS_DEFAULT) : code;
}

void Stream::StartStream(std::shared_ptr<ChunkReader> chunks)
{
    {
        std::lock_guard lock(m_stateMutex);
        m_source.checksCRC = Find<IBoolean>(m_nodeMap.get(), "StreamCRCCheckEnable");
        m_source.hasVexmoraInfo = HasVexmoraInfo(m_nodeMap.get());
        // Before the producer starts, so that it has buffers to fill from the first frame on.
        m_buffers->QueueAll();
        if (const GC_ERROR code = StartProducer())
            Raise(here.At("StartStream"), Error(code),
                  "Could not start acquisition. " +
                      (code == GC_ERR_OUT_OF_MEMORY ? "Insufficient memory available.  Please make sure you have restarted your "
                                                      "system after installing Vexmora."
                                                    : ErrorMessages::TryReconnectingDevice()),
                  m_source.serialNumber);
        // Set as soon as the producer runs. If making the thread throws further down, StopStream
        // still finds something to stop.
        m_isProducerRunning = true;
        m_source.chunks = std::move(chunks);
        // Takes back the EndWaits of an earlier stop. It has to come before the thread starts,
        // whose first wait would otherwise be aborted.
        m_events->newBuffers.AllowWaits();
        m_isDelivering = IsAutomaticPolling();
        m_isStreaming = true;
        if (m_isDelivering)
            m_eventThread = std::jthread([this](const std::stop_token& stopping) { EventProcessingThread(stopping); });
    }
    // Values that the nodes have cached may be out of date now. The mutex has been released, since
    // it isn't recursive and a node callback that started or stopped this stream would block on
    // it.
    if (m_nodeMap)
        m_nodeMap->InvalidateNodes();
}

/// Some producers stop a stream that is busy only when they are told to drop everything.
GC_ERROR Stream::StopProducer() const
{
    const ModuleHandle& stream = m_module.Get();
    const auto stop = [&](int32_t flags) {
        const GC_ERROR code = stream.producer->DSStopAcquisition(stream.handle, flags);
        return code == GC_ERR_RESOURCE_IN_USE ? GC_ERR_SUCCESS : code; // the stream has stopped already
    };
    GC_ERROR code = stop(ACQ_STOP_FLAGS_DEFAULT);
    // Only the outcome of the second attempt counts: if the default flags fail and the kill
    // succeeds, the result is success and nothing is logged.
    if (code)
        code = stop(ACQ_STOP_FLAGS_KILL);
    // Logged and returned rather than thrown, because ~Stream comes through here too.
    if (code)
        LogTrace(here.At("StopStream"), Priority::Error,
                 AppendDeviceTypeHint("Failed to stop acquisition.", m_deviceFeatures) + ". " +
                     ErrorMessages::TryReconnectingDevice(),
                 Error(code));
    return code;
}

Error Stream::StopStream()
{
    GC_ERROR code = GC_ERR_SUCCESS;
    {
        std::lock_guard lock(m_stateMutex);
        if (!m_isProducerRunning)
            return VEXMORA_ERR_SUCCESS;
        // After a refused stop m_isStreaming is false but m_isProducerRunning still true, so the
        // next call skips this and only asks the producer again.
        if (m_isStreaming)
            EndDelivery();
        code = StopProducer();
        if (!code)
            m_events->newBuffers.Renew(); // not before: a producer that runs may be using the event
        // Stays true on a refusal, while the line below ends the acquisition on this side in any
        // case.
        m_isProducerRunning = code != GC_ERR_SUCCESS;
        m_isStreaming = m_isDelivering = false;
        m_source.chunks.reset();
    }
    if (m_nodeMap)
        m_nodeMap->InvalidateNodes();
    return Error(code);
}

void Stream::KillBufferEvent()
{
    std::lock_guard lock(m_stateMutex);
    // Leaves m_isStreaming and the producer as they are, so StopStream is still needed. It may end
    // the delivery a second time, which finds no thread left to join.
    if (m_isStreaming)
        EndDelivery();
}

/// Ends all waits and joins the stream's thread. Called under the state mutex, which that thread never takes.
void Stream::EndDelivery()
{
    // The stop request comes before the waits end, so that the thread, once woken, finds it in its
    // loop condition instead of starting another wait.
    m_eventThread.request_stop();
    m_events->newBuffers.EndWaits();
    if (m_eventThread.joinable())
        m_eventThread.join();
}

/// When the last handler has been unregistered or destroyed, clients fetch the images themselves.
void Stream::EndUnusedDelivery()
{
    std::lock_guard lock(m_stateMutex);
    // Asked again under the mutex: another call may have joined the thread by now, and a remaining
    // handler or sink still needs it.
    if (IsAutomaticPolling() || !m_eventThread.joinable())
        return;
    EndDelivery();
    // EndDelivery has shut the event for everybody, but from now on clients wait on it themselves.
    m_events->newBuffers.AllowWaits();
    m_isDelivering = false;
}

// Images

void Stream::RequireManualPolling(const Site& site)
{
    if (IsAutomaticPolling())
        Raise(site, VEXMORA_ERR_RESOURCE_IN_USE, "Stream is configured for event driven acquisition.", m_source.serialNumber);
    // A handler that was destroyed without being unregistered is noticed only here, at the next
    // fetch. The thread has to end first, or it would compete with the caller for the buffers.
    if (m_isDelivering)
        EndUnusedDelivery();
}

ImagePtr Stream::GetNextImage(uint64_t timeoutMs)
{
    RequireManualPolling(here.At("GetNextImage"));
    const Site site = here.At("GetNextImageInternal");
    EVENT_NEW_BUFFER_DATA filled{};
    if (const GC_ERROR code = m_events->newBuffers.Wait(filled, timeoutMs)) {
        RequireNotAborted(site, code);
        // With a StreamInputBufferCount of 1 or 0 the time-out is put down to images that the
        // client still holds. A count that can't be read is taken as 2 and so remains a plain
        // time-out.
        if (code == GC_ERR_TIMEOUT && Read<IInteger>(m_nodeMap.get(), "StreamInputBufferCount").value_or(2) <= 1)
            Raise(site, VEXMORA_ERR_RESOURCE_EXHAUSTED,
                  "The input image buffer pool is exhausted.  Please release image(s) back to the pool after use so that new "
                  "image(s) can be captured.",
                  m_source.serialNumber);
        Raise(site, Error(code), DescribeWaitFailure() + " (GenTL error code: " + NumberText(code) + ")", {}, Priority::Debug);
    }
    // Gives just the first part of a buffer that holds several; GetNextImageList gives them all.
    return MakeImage(m_buffers->Take(filled.BufferHandle), 0);
}

ImageList Stream::GetNextImageList(uint64_t timeoutMs)
{
    RequireManualPolling(here.At("GetNextImageList"));
    ImageList list;
    for (const ImagePtr& image : GetNextParts(timeoutMs))
        list.Add(image);
    return list;
}

/// The images in the next buffer: one, unless it holds a GenDC container.
std::vector<ImagePtr> Stream::GetNextParts(uint64_t timeoutMs)
{
    const Site site = here.At("GetNextImageListInternal");
    EVENT_NEW_BUFFER_DATA filled{};
    if (const GC_ERROR code = m_events->newBuffers.Wait(filled, timeoutMs)) {
        RequireNotAborted(site, code);
        // Unlike GetNextImage, this reports any failure but an abort as a time-out, whatever the
        // producer's code was.
        Raise(site, VEXMORA_ERR_TIMEOUT, DescribeWaitFailure(), {}, Priority::Debug);
    }
    const FilledBuffer buffer = m_buffers->Take(filled.BufferHandle);
    std::vector<ImagePtr> parts;
    // The number of parts is known only from an image that has been made, hence the test at the
    // end. With 3 parts the loop makes parts 0, 1 and 2; with a count of 0 or 1 it makes one
    // image, so the result is never empty.
    do
        parts.push_back(MakeImage(buffer, uint32_t(parts.size())));
    while (parts.size() < ImageInternal::GetImpl(parts.back()).GetImagePartCount());
    return parts;
}

void Stream::RequireNotAborted(const Site& site, GC_ERROR code) const
{
    // With handlers an abort is the usual way for the thread's wait to end, so it is logged for
    // debugging only. A client that fetches by itself gets a warning.
    if (code == GC_ERR_ABORT)
        Raise(site, VEXMORA_ERR_ABORT, "Stream has been aborted.", {},
              IsAutomaticPolling() ? Priority::Debug : Priority::Warning);
}

std::string Stream::DescribeWaitFailure() const
{
    return AppendDeviceTypeHint("Failed waiting for EventData on NEW_BUFFER_DATA event.", m_deviceFeatures);
}

static std::shared_ptr<Image> AllocateImage(const std::string& serialNumber)
{
    try {
        return ImageInternal::Make();
    } catch (const std::exception&) {
        Raise(here.At("GetNextImageInternal"), VEXMORA_ERR_OUT_OF_MEMORY, "Could not allocate Image Object ", serialNumber);
    }
}

ImagePtr Stream::MakeImage(const FilledBuffer& buffer, uint32_t part) const
{
    const std::shared_ptr<Image> image = AllocateImage(m_source.serialNumber);
    const std::shared_ptr<ImageImpl> impl = ImageInternal::Share(*image);
    m_buffers->Attach(buffer, *impl);
    // Reads m_source without the mutex. StartStream fills it before the thread begins, and
    // StopStream ends the delivery before it drops the chunk reader.
    PopulateImage(*impl, BufferInfo(m_module.Get(), buffer.GetHandle()), m_source, part);
    return ImagePtrInternal(image);
}

// Handing images out

bool Stream::IsAutomaticPolling() const { return !m_imageHandlers.IsEmpty() || !m_listHandlers.IsEmpty() || m_sink; }

void Stream::EventProcessingThread(const std::stop_token& stopping)
{
    const AwaitedThread awaited(AwaitedThread::Reason::LibraryWork);
    std::mutex mutex;
    std::condition_variable_any pause;
    // A stop arrives as a failure as well: the aborted wait makes GetNextParts throw, and then the
    // loop condition ends the thread.
    for (bool hasFailed = false; !stopping.stop_requested();) {
        // A failure is in the log already. On a device that has gone every wait fails at once, so pause from the second one on.
        const bool fails = Os::FailureOf([&] { Deliver(GetNextParts(GENTL_INFINITE), stopping); }) != nullptr;
        if (std::exchange(hasFailed, fails) && fails) {
            std::unique_lock lock(mutex);
            // The predicate is always false, so this lasts the full 100 ms unless a stop is
            // requested, which ends it at once and keeps the join short.
            pause.wait_for(lock, stopping, std::chrono::milliseconds(100), [] { return false; });
        }
    }
}

void Stream::Deliver(const std::vector<ImagePtr>& images, const std::stop_token& stopping) const
{
    const auto imageHandlers = m_imageHandlers.GetAll();
    const auto listHandlers = m_listHandlers.GetAll();
    // One image handler and a sink make 2, so each gets a twin. A single recipient gets the image
    // itself.
    const bool isShared = imageHandlers->size() + listHandlers->size() + bool(m_sink) > 1;
    const auto share = [&](const auto& image) { return isShared ? MakeTwin(image) : image; };

    // Image handlers and the sink get the first part only, list handlers all parts. GetNextParts
    // gives at least one image, so front() is valid.
    for (const auto& handler : *imageHandlers)
        handler->target->OnImageEvent(share(images.front()));
    if (m_sink)
        m_sink(share(images.front()));
    if (listHandlers->empty())
        return;
    ImageList list;
    for (const ImagePtr& image : images)
        list.Add(image);
    for (const auto& handler : *listHandlers)
        handler->target->OnImageListEvent(share(list), stopping);
}

void Stream::SetImageSink(ImageSink sink)
{
    // StartStream looks for a sink under the same mutex, so a start sees either the old one or the
    // new one.
    std::lock_guard lock(m_stateMutex);
    m_sink = std::move(sink);
}

void Stream::RefuseHandler(const Site& site, const char* reason) const
{
    Raise(site, VEXMORA_ERR_INVALID_PARAMETER, reason, m_source.serialNumber);
}

template <class Worker, class Handler>
void Stream::Register(const Site& site, Workers<Worker>& workers, Handler& handler, EventType type)
{
    // Both checks come before Add, so a refused handler leaves the registrations unchanged.
    if (handler.GetEventType() != type)
        RefuseHandler(site, "You can only register EVENT_NEW_BUFFER or VEXMORA_EVENT_NEW_BUFFER_LIST on the stream.");
    if (workers.Contains(handler))
        RefuseHandler(site, "This event handler is already registered on the stream");
    workers.Add(handler, std::make_shared<Worker>(handler));
}

template <class Worker, class Handler>
void Stream::Unregister(const Site& site, Workers<Worker>& workers, Handler& handler, EventType type)
{
    if (handler.GetEventType() != type)
        RefuseHandler(site, "You can only unregister a EVENT_NEW_BUFFER or VEXMORA_EVENT_NEW_BUFFER_LIST on the stream.");
    if (workers.IsEmpty())
        RefuseHandler(site, "No Events are registered.");
    // The handler has to be dropped before EndUnusedDelivery, which otherwise would still find it
    // registered and keep the thread. The thread also goes on while the sink or a handler of
    // either kind is left.
    for (const auto& dropped : workers.Drop(&handler))
        dropped->target->Stop();
    EndUnusedDelivery();
}

void Stream::RegisterImageEventHandler(IImageEventHandler& handler)
{
    Register(here.At("RegisterImageEventHandler"), m_imageHandlers, handler, VEXMORA_EVENT_NEW_BUFFER);
}

void Stream::UnregisterImageEventHandler(IImageEventHandler& handler)
{
    Unregister(here.At("UnregisterImageEventHandler"), m_imageHandlers, handler, VEXMORA_EVENT_NEW_BUFFER);
}

void Stream::RegisterImageListEventHandler(IImageListEventHandler& handler)
{
    Register(here.At("RegisterImageListEventHandler"), m_listHandlers, handler, VEXMORA_EVENT_NEW_BUFFER_LIST);
}

void Stream::UnregisterImageListEventHandler(IImageListEventHandler& handler)
{
    Unregister(here.At("UnregisterImageListEventHandler"), m_listHandlers, handler, VEXMORA_EVENT_NEW_BUFFER_LIST);
}

} // namespace Vexmora

#include <camera/CameraBaseImpl.h>

#include <GenApi/Features.h>
#include <camera/StreamSetup.h>
#include <core/ErrorMessages.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <platform/os/FailureOf.h>
#include <vexmora/TransportLayerEnumerations.h>

#include <algorithm>

namespace Vexmora {

using namespace GenApi;

static const Place here{"CameraAcquisition.cpp", "Vexmora::CameraBaseImpl::"};

// Starting

void CameraBaseImpl::BeginAcquisition()
{
    RequireNoLocksHeld(here.At("BeginAcquisition"));
    const ClientGuard guard(*this, here.At("BeginAcquisition"), Work::Using);
    CheckCameraValidity();
    if (!IsWritable(GetAccessMode()))
        Refuse(here.At("BeginAcquisition"), VEXMORA_ERR_ACCESS_DENIED, "Could not start acquisition. Access denied");
    if (m_state == State::Streaming)
        Refuse(here.At("BeginAcquisition"), VEXMORA_ERR_RESOURCE_IN_USE, "Camera is already streaming");

    const auto streams = m_device.GetStreams();
    for (const auto& stream : *streams) {
        RequireStopped(here.At("BeginAcquisition"), stream->StopStream()); // the last stop may have been refused
        stream->FlushQueueAllDiscard();
        stream->RevokeImages();
    }
    CheckPacketSize();
    const std::vector<uint64_t> payloadSizes = CalculatePayloadSizes(*streams);
    const uint64_t bufferCount = SettleBufferCount(*streams, payloadSizes);

    bool hasAskedDevice = false;
    try {
        if (streams->size() > 1)
            StartImageSets(*streams, bufferCount);
        StartStreams(*streams, payloadSizes, bufferCount);
        hasAskedDevice = true;
        StartDevice();
    } catch (...) {
        EndStreaming(hasAskedDevice);
        for (const auto& stream : *streams)
            stream->DiscardBuffers();
        throw;
    }
    m_state = State::Streaming;
}

/// Warns when the camera sends larger packets than the network lets through: its images will be incomplete.
void CameraBaseImpl::CheckPacketSize() const
try {
    const auto size = Read<IInteger>(m_nodeMap.get(), "GevSCPSPacketSize");
    const int64_t largest = Read<IInteger>(m_device.GetNodeMap(), "GevDeviceMaximumPacketSize").value_or(defaultPacketSize);
    if (size && *size > largest)
        LoggerWrapper::LoggingWarning("Device packet size is too large to receive. Device Packet Size: " + NumberText(*size) +
                                          ", Maximum Packet Size to Receive: " + NumberText(largest) +
                                          ". This can cause Image Inconsistency Errors.",
                                      GetDeviceSerialNumber());
} catch (const Exception&) {
    // A size that can't be read doesn't prevent the start.
}

/// Bytes of one buffer; 0 when neither the stream nor the camera says.
uint64_t CameraBaseImpl::CalculatePayloadSize(const Stream& stream) const
try {
    const uint64_t size = stream.GetPayloadSize();
    return size > 0 ? size : uint64_t(Find<IInteger>(m_nodeMap.get(), "PayloadSize")->GetValue());
} catch (const Exception& failure) {
    LoggerWrapper::LoggingWarning(std::string("Exception calculating payload size: ") + failure.what());
    return 0;
}

std::vector<uint64_t> CameraBaseImpl::CalculatePayloadSizes(const Streams& streams) const
{
    if (streams.empty())
        RefuseStreamIndex(here.At("CheckStreamValidity"), 0);
    std::vector<uint64_t> sizes;
    for (const auto& stream : streams)
        sizes.push_back(CalculatePayloadSize(*stream));
    return sizes;
}

void CameraBaseImpl::RefuseBufferCount(uint64_t available, uint64_t expected) const
{
    Refuse(here.At("BeginAcquisition"), VEXMORA_ERR_BUFFER_TOO_SMALL,
           "Not enough available buffers to start acquisition. " + NumberText(available) + " available, expected " +
               NumberText(expected) + ".");
}

/// Buffer counts that clients have chosen are cut to what there is memory for.
void CameraBaseImpl::LimitManualBufferCounts(const Streams& streams, uint64_t limit) const
{
    if (Read<IEnumeration>(streams.front()->FindNodeMap(), "StreamBufferCountMode") != StreamBufferCountMode_Manual)
        return;
    for (const auto& stream : streams) {
        const CIntegerPtr count = Find<IInteger>(stream->FindNodeMap(), "StreamBufferCountManual");
        if (!count || uint64_t(count->GetValue()) <= limit)
            continue;
        if (const int64_t fewest = count->GetMin(); int64_t(limit) < fewest)
            RefuseBufferCount(limit, uint64_t(fewest));
        LoggerWrapper::LoggingWarning("Manual buffer count is greater than max buffer count, setting manual buffer count to " +
                                          NumberText(limit) + ".",
                                      GetDeviceSerialNumber());
        count->SetValue(int64_t(limit));
    }
}

/// Gives how many buffers each stream gets.
uint64_t CameraBaseImpl::SettleBufferCount(const Streams& streams, const std::vector<uint64_t>& payloadSizes)
{
    const auto [smallest, largest] = std::ranges::minmax(payloadSizes);
    const uint64_t limit = SetStreamBufferCountMax(smallest > 0 ? largest : 0, true);
    LimitManualBufferCounts(streams, limit);
    if (bufferOwnership == BUFFER_OWNERSHIP_USER)
        return limit;
    if (const CIntegerPtr count = Find<IInteger>(streams.front()->FindNodeMap(), "StreamBufferCountResult"))
        return std::min(uint64_t(std::max<int64_t>(count->GetValue(), 0)), limit);
    constexpr uint64_t defaultCount = 10;
    uint64_t fewest = 1;
    for (const auto& stream : streams)
        fewest = std::max(fewest, stream->GetFewestBuffers());
    if (limit < fewest)
        RefuseBufferCount(limit, fewest);
    return std::clamp(defaultCount, fewest, limit);
}

void CameraBaseImpl::StartImageSets(const Streams& streams, uint64_t bufferCount)
{
    const uint32_t setSize = SettleActiveStreams(*m_nodeMap, streams, GetDeviceSerialNumber());
    ValidateConditionsForMultiStream(*m_nodeMap, streams, setSize, GetDeviceSerialNumber());
    m_imageSets.StartImageSetInspector(streams, std::min(setSize, uint32_t(streams.size())), bufferCount);
}

static bool IsGenDCStreamingEnabled(const INodeMap* nodeMap)
try {
    const CEnumerationPtr status = Find<IEnumeration>(nodeMap, "GenDCStreamingStatus");
    const CEnumEntryPtr entry(IsReadable(status) ? status->GetCurrentEntry() : nullptr);
    return IsReadable(entry) && entry->GetSymbolic() == "On";
} catch (const Exception& failure) {
    LoggerWrapper::LoggingDebug(std::string("Exception reading GenDCStreamingMode or GenDCStreamingStatus: ") + failure.what());
    return false;
}

std::shared_ptr<ChunkReader> CameraBaseImpl::MakeChunkReader() const
{
    const bool isGenDC = IsGenDCStreamingEnabled(m_nodeMap.get());
    try {
        return std::make_shared<ChunkReader>(*m_nodeMap, isGenDC ? ChunkReader::Layout::Trailers : ChunkReader::Layout::List);
    } catch (const std::exception&) {
        Refuse(here.At("InitChunkAdapter"), VEXMORA_ERR_NOT_INITIALIZED, "Could not initialize chunk adapter");
    }
}

void CameraBaseImpl::StartStreams(const Streams& streams, const std::vector<uint64_t>& payloadSizes, uint64_t bufferCount)
{
    const std::shared_ptr<ChunkReader> chunks = MakeChunkReader();
    uint64_t fewestAnnounced = bufferCount;
    for (size_t i = 0; i < streams.size(); ++i) {
        Stream& stream = *streams[i];
        // The first three modes can fill memory of the client's, which two streams can't share.
        const int64_t mode = Read<IEnumeration>(stream.FindNodeMap(), "StreamMode").value_or(0);
        if (bufferOwnership == BUFFER_OWNERSHIP_USER && (mode < 0 || mode > 2 || streams.size() > 1))
            Refuse(here.At("BeginAcquisition"), VEXMORA_ERR_NOT_IMPLEMENTED,
                   "User buffers are not supported in the current stream mode");
        uint64_t announced = AnnounceBuffers(stream, payloadSizes[i], 0, bufferCount);
        try {
            stream.StartStream(chunks);
        } catch (const Exception&) {
            // Only now the producer is asked: its own features have usually seen to it that there are enough.
            const uint64_t fewest = stream.GetFewestBuffers();
            if (announced >= fewest || bufferOwnership != BUFFER_OWNERSHIP_LIBRARY)
                throw;
            announced = AnnounceBuffers(stream, payloadSizes[i], announced, fewest);
            stream.StartStream(chunks);
        }
        fewestAnnounced = std::min(fewestAnnounced, announced);
    }
    if (fewestAnnounced < bufferCount) // sets that wait must not hold all of them
        m_imageSets.SetBufferCount(fewestAnnounced);
}

/// Gives a stream buffers until it has `count`, or until the producer takes no more: then those that it has will do if it can
/// work with them. Gives how many it has.
uint64_t CameraBaseImpl::AnnounceBuffers(Stream& stream, uint64_t payloadSize, uint64_t announced, uint64_t count)
{
    for (; announced < count; ++announced) {
        try {
            if (bufferOwnership == BUFFER_OWNERSHIP_USER)
                stream.AnnounceUserOwnedImage(payloadSize, m_userBuffers.GetPlace(announced, payloadSize));
            else if (bufferOwnership == BUFFER_OWNERSHIP_LIBRARY)
                stream.AnnounceGenTLOwnedImage(payloadSize);
        } catch (const Exception&) {
            if (announced < stream.GetFewestBuffers())
                throw;
            LoggerWrapper::LoggingWarning("The producer takes no more than " + NumberText(announced) + " of " +
                                              NumberText(count) + " buffers.",
                                          GetDeviceSerialNumber());
            break;
        }
    }
    return announced;
}

/// In this mode another program starts and stops the camera, and this one only receives its images.
bool CameraBaseImpl::IsMulticastMonitorMode() const
{
    return Read<IBoolean>(m_device.GetNodeMap(), "DeviceMulticastMonitorMode").value_or(false);
}

void CameraBaseImpl::StartDevice()
{
    if (IsMulticastMonitorMode())
        return;
    Write<IInteger>(m_nodeMap.get(), "TLParamsLocked", 1);
    Find<ICommand>(m_nodeMap.get(), "AcquisitionStart")->Execute();
}

// Stopping

void CameraBaseImpl::EndAcquisition()
{
    const auto requireConnected = [this] {
        if (!IsValid())
            Refuse(here.At("EndAcquisition"), VEXMORA_ERR_NOT_AVAILABLE, "Camera is disconnected");
    };
    requireConnected(); // also before the lock, so that a callback hears of the unplugging and not of a busy camera
    RequireNoLocksHeld(here.At("EndAcquisition"));
    const ClientGuard guard(*this, here.At("EndAcquisition"), Work::Using);
    requireConnected();
    if (!IsInitialized())
        Refuse(here.At("EndAcquisition"), VEXMORA_ERR_NOT_INITIALIZED, "Camera is not initialized");
    if (!IsWritable(GetAccessMode()))
        Refuse(here.At("EndAcquisition"), VEXMORA_ERR_ACCESS_DENIED, "Could not stop acquisition. Access denied");
    if (m_state != State::Streaming)
        Refuse(here.At("EndAcquisition"), VEXMORA_ERR_IO, "Camera has not started streaming");
    RequireStopped(here.At("EndAcquisition"), EndStreaming(true));
}

/// Clients free their buffers after a stop: they have to know when these are still in use.
void CameraBaseImpl::RequireStopped(const Site& site, Error refusal) const
{
    if (refusal)
        Refuse(site, refusal,
               "Could not stop acquisition. The buffers may still be written to. " + ErrorMessages::TryReconnectingDevice());
}

/// Takes a camera that is present back to the state before its start.
Error CameraBaseImpl::EndStreaming(bool tellsDevice)
{
    m_state = State::Stopping;
    const Error refusal = StopAcquisition(tellsDevice);
    m_state = State::Initialised;
    return refusal;
}

/// Stops whatever runs, under the camera's lock and in a state in which no wait begins. What fails doesn't keep the rest from
/// being stopped. Gives the code with which the producer has refused to stop a stream.
Error CameraBaseImpl::StopAcquisition(bool tellsDevice)
{
    Error refusal = VEXMORA_ERR_SUCCESS;
    const auto streams = m_device.GetStreams();
    EndWaits(*streams);
    const bool isSilent = tellsDevice && !StopDevice();
    for (const auto& stream : *streams)
        if (const Error code = stream->StopStream()) {
            const bool isUnplugged = isSilent && (code == VEXMORA_ERR_IO || code == VEXMORA_ERR_INVALID_HANDLE);
            refusal = isUnplugged ? refusal : code; // nobody fills the buffers of a camera that has gone
        }
    m_imageSets.StopImageSetInspector();
    return refusal;
}

/// Returns when the last client has left its wait for an image.
void CameraBaseImpl::EndWaits(const Streams& streams)
{
    m_imageSets.KillInspectorThread();
    for (const auto& stream : streams)
        stream->KillBufferEvent();
    const std::lock_guard allHaveLeft(m_waitMutex);
}

/// Gives whether the camera has taken the command.
bool CameraBaseImpl::StopDevice()
{
    const auto tell = [this](const char* failure, auto&& step) {
        const std::exception_ptr refusal = Os::FailureOf([&] { // also what a client's feature callback throws
            if (!IsMulticastMonitorMode())
                step();
        });
        if (refusal)
            LogTrace(here.At("EndAcquisition"), Priority::Debug, failure, VEXMORA_ERR_ACCESS_DENIED, GetDeviceSerialNumber());
        return !refusal;
    };
    const bool isTaken = tell("Unable to call AcquisitionStop on camera",
                              [this] { Find<ICommand>(m_nodeMap.get(), "AcquisitionStop")->Execute(); });
    tell("Unable to set TLParamsLocked on camera", [this] { Write<IInteger>(m_nodeMap.get(), "TLParamsLocked", 0); });
    return isTaken;
}

bool CameraBaseImpl::IsStreaming() const
{
    const auto streams = m_device.GetStreams();
    return m_state == State::Streaming && !streams->empty() && streams->front()->IsStreaming();
}

// Images

/// Refuses a callback that would wait for itself: one in the middle of the library's work, and one that holds a lock that other
/// threads may need to make their images.
void CameraBaseImpl::RequireThreadCanFetch(const Site& site) const
{
    if (!AwaitedThread::HoldsLocks())
        return;
    if (AwaitedThread::GetReason() == AwaitedThread::Reason::LibraryWork || m_device.GetStreams()->size() > 1 ||
        Read<IBoolean>(m_features.load(), "ChunkModeActive").value_or(false))
        AwaitedThread::Refuse(site, GetDeviceSerialNumber());
}

/// Gives a lock that keeps the stream from being stopped while the client waits for an image and makes it.
std::shared_lock<std::shared_mutex> CameraBaseImpl::BeginWait(const Site& site, const Stream& stream) const
{
    const auto requireRunning = [&] {
        if (m_state == State::Stopping || !IsValid()) // tested first: the streams have stopped when this state ends
            Raise(site, VEXMORA_ERR_ABORT, "Stream has been aborted.", {}, Priority::Warning);
        if (!stream.IsStreaming())
            Refuse(site, VEXMORA_ERR_IO, "Stream is not started");
    };
    RequireThreadCanFetch(site);
    requireRunning(); // without the lock: clients who ask again and again would keep a stop from getting it
    std::shared_lock lock(m_waitMutex);
    requireRunning();
    return lock;
}

ImagePtr CameraBaseImpl::GetNextImage(uint64_t timeoutMs, uint64_t streamIndex)
{
    CheckCameraValidity();
    const std::shared_ptr<Stream> stream = GetStream(streamIndex);
    const auto lock = BeginWait(here.At("GetNextImage"), *stream);
    const bool hasSets = m_device.GetStreams()->size() > 1;
    if (hasSets && !stream->IsActive())
        RefuseStreamIndex(here.At("CheckActiveStreamValidity"), streamIndex);
    const AwaitedThread awaited(AwaitedThread::Reason::LibraryWork); // for the callbacks of chunk features
    return hasSets ? m_imageSets.GetNextImage(timeoutMs, uint32_t(streamIndex)) : stream->GetNextImage(timeoutMs);
}

ImageList CameraBaseImpl::GetNextImageSync(uint64_t timeoutMs)
{
    CheckCameraValidity();
    const auto streams = m_device.GetStreams();
    if (streams->empty())
        RefuseStreamIndex(here.At("CheckStreamValidity"), 0);
    const auto lock = BeginWait(here.At("GetNextImageSync"), *streams->back()); // the last to be started
    const AwaitedThread awaited(AwaitedThread::Reason::LibraryWork);
    return streams->size() > 1 ? m_imageSets.GetNextImageList(timeoutMs) : streams->front()->GetNextImageList(timeoutMs);
}

uint32_t CameraBaseImpl::GetNumImagesInUse() const
{
    uint32_t count = 0;
    for (const auto streams = m_device.GetStreams(); const auto& stream : *streams)
        count += stream->GetNumImagesInUse();
    return count;
}

} // namespace Vexmora

#include <camera/CameraBaseImpl.h>

#include <GenApi/Features.h>
#include <camera/StreamSetup.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <vexmora/TransportLayerEnumerations.h>

#include <algorithm>
#include <stdexcept>

namespace Vexmora {

using namespace GenApi;

static const Place here{"CameraBaseImpl.cpp", "Vexmora::CameraBaseImpl::"};

// Starting

void CameraBaseImpl::BeginAcquisition()
{
    std::lock_guard initialisation(m_initMutex);
    CheckCameraValidity();
    if (!IsWritable(GetAccessMode()))
        Refuse("BeginAcquisition", VEXMORA_ERR_ACCESS_DENIED, "Could not start acquisition. Access denied");
    if (m_isStreaming)
        Refuse("BeginAcquisition", VEXMORA_ERR_RESOURCE_IN_USE, "Camera is already streaming");
    std::lock_guard acquisition(m_acquisitionMutex);

    const auto streams = m_device.GetStreams();
    for (const auto& stream : *streams) {
        stream->FlushQueueAllDiscard();
        stream->RevokeImages();
    }
    CheckPacketSize();
    const uint64_t payloadSize = CalculatePayloadSize(*GetStream(0));
    const uint64_t bufferCount = SettleBufferCount(*streams, payloadSize);

    bool hasAskedDevice = false;
    try {
        if (streams->size() > 1)
            StartImageSets(*streams, bufferCount);
        StartStreams(*streams, payloadSize, bufferCount);
        hasAskedDevice = true;
        StartDevice();
    } catch (...) {
        StopStreams(*streams);
        for (const auto& stream : *streams)
            stream->DiscardBuffers();
        if (hasAskedDevice)
            StopDevice();
        throw;
    }
    m_isStreaming = true;
}

/// Larger packets than the network lets through make incomplete images: worth a warning, no more.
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
    // The camera may be started without an answer.
}

/// Bytes of one buffer; 0 when nobody tells.
uint64_t CameraBaseImpl::CalculatePayloadSize(const Stream& first) const
try {
    const uint64_t size = first.GetPayloadSize();
    return size > 0 ? size : uint64_t(Find<IInteger>(m_nodeMap.get(), "PayloadSize")->GetValue());
} catch (const Exception& failure) {
    LoggerWrapper::LoggingWarning(std::string("Exception calculating payload size: ") + failure.what());
    return 0;
}

/// Buffer counts that clients have chosen are cut to what there is memory for.
void CameraBaseImpl::LimitManualBufferCounts(const Streams& streams, uint64_t limit) const
{
    const CEnumerationPtr mode = Find<IEnumeration>(streams.front()->FindNodeMap(), "StreamBufferCountMode");
    if (!mode || mode->GetIntValue() != StreamBufferCountMode_Manual)
        return;
    for (const auto& stream : streams) {
        const CIntegerPtr count = Find<IInteger>(stream->FindNodeMap(), "StreamBufferCountManual");
        if (uint64_t(count->GetValue()) <= limit)
            continue;
        if (const int64_t fewest = count->GetMin(); int64_t(limit) < fewest)
            Refuse("BeginAcquisition", VEXMORA_ERR_BUFFER_TOO_SMALL,
                   "Not enough available buffers to start acquisition. " + NumberText(limit) + " available, expected " +
                       NumberText(fewest) + ".");
        LoggerWrapper::LoggingWarning("Manual buffer count is greater than max buffer count, setting manual buffer count to " +
                                      NumberText(limit) + ".");
        count->SetValue(int64_t(limit));
    }
}

/// Buffers of each stream.
uint64_t CameraBaseImpl::SettleBufferCount(const Streams& streams, uint64_t payloadSize)
{
    const uint64_t limit = SetStreamBufferCountMax(payloadSize, true);
    LimitManualBufferCounts(streams, limit);
    if (bufferOwnership == BUFFER_OWNERSHIP_USER)
        return m_userBuffers.GetCount();
    constexpr int64_t defaultCount = 10;
    const CIntegerPtr count = Find<IInteger>(streams.front()->FindNodeMap(), "StreamBufferCountResult");
    return std::min(uint64_t(count ? std::max<int64_t>(count->GetValue(), 0) : defaultCount), limit);
}

void CameraBaseImpl::StartImageSets(const Streams& streams, uint64_t bufferCount)
{
    constexpr int64_t defaultSetSize = 4;
    const auto activeCount = Read<IInteger>(m_nodeMap.get(), "ComponentActiveCount");
    if (activeCount)
        ConfigureStreamExpectedPayloadTypes(*m_nodeMap, streams, GetDeviceSerialNumber());
    const auto setSize = uint32_t(activeCount.value_or(defaultSetSize));
    ValidateConditionsForMultiStream(*m_nodeMap, streams, setSize, GetDeviceSerialNumber());
    m_imageSets.StartImageSetInspector(streams, setSize, bufferCount);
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
        Refuse("InitChunkAdapter", VEXMORA_ERR_NOT_INITIALIZED, "Could not initialize chunk adapter");
    }
}

void CameraBaseImpl::StartStreams(const Streams& streams, uint64_t payloadSize, uint64_t bufferCount)
{
    const std::shared_ptr<ChunkReader> chunks = MakeChunkReader();
    const bool hasUserBuffers = bufferOwnership == BUFFER_OWNERSHIP_USER;
    for (const auto& stream : streams) {
        // The first three modes can fill memory of the client's, which two streams can't share.
        const int64_t mode = Read<IEnumeration>(stream->FindNodeMap(), "StreamMode").value_or(0);
        if (hasUserBuffers && (mode < 0 || mode > 2 || streams.size() > 1))
            Refuse("BeginAcquisition", VEXMORA_ERR_NOT_IMPLEMENTED, "User buffers are not supported in the current stream mode");
        for (uint64_t i = 0; i < bufferCount; ++i) {
            if (hasUserBuffers)
                stream->AnnounceUserOwnedImage(payloadSize, m_userBuffers[i]);
            else if (bufferOwnership == BUFFER_OWNERSHIP_LIBRARY)
                stream->AnnounceGenTLOwnedImage(payloadSize);
        }
        stream->StartStream(stream->GetStreamIndex(), chunks);
    }
}

/// Somebody else drives a camera whose images are only listened to.
bool CameraBaseImpl::IsMulticastMonitorMode() const
{
    const CBooleanPtr isMonitor = Find<IBoolean>(m_device.GetNodeMap(), "DeviceMulticastMonitorMode");
    return isMonitor && isMonitor->GetAccessMode() != NI && isMonitor->GetAccessMode() != NA && isMonitor->GetValue();
}

void CameraBaseImpl::StartDevice()
{
    if (IsMulticastMonitorMode())
        return;
    Find<IInteger>(m_nodeMap.get(), "TLParamsLocked")->SetValue(1);
    Find<ICommand>(m_nodeMap.get(), "AcquisitionStart")->Execute();
}

// Stopping

void CameraBaseImpl::EndAcquisition()
{
    if (!IsValid())
        Refuse("EndAcquisition", VEXMORA_ERR_NOT_AVAILABLE, "Camera is disconnected");
    std::lock_guard initialisation(m_initMutex);
    if (!IsInitialized())
        Refuse("EndAcquisition", VEXMORA_ERR_NOT_INITIALIZED, "Camera is not initialized");
    if (!IsWritable(GetAccessMode()))
        Refuse("EndAcquisition", VEXMORA_ERR_ACCESS_DENIED, "Could not stop acquisition. Access denied");
    if (!m_isStreaming)
        Refuse("EndAcquisition", VEXMORA_ERR_IO, "Camera has not started streaming");
    const Standstill standstill(*this);
    StopDevice();
    StopStreams(*m_device.GetStreams());
}

/// What fails doesn't keep the streams from being stopped.
void CameraBaseImpl::StopDevice()
{
    const auto carryOn = [this](const char* failure, auto&& step) {
        try {
            step();
        } catch (const Exception&) {
            LogTrace(here.At("EndAcquisition"), Priority::Debug, failure, VEXMORA_ERR_ACCESS_DENIED, GetDeviceSerialNumber());
        }
    };
    if (IsMulticastMonitorMode())
        return;
    carryOn("Unable to call AcquisitionStop on camera",
            [this] { Find<ICommand>(m_nodeMap.get(), "AcquisitionStop")->Execute(); });
    carryOn("Unable to set TLParamsLocked on camera", [this] { Find<IInteger>(m_nodeMap.get(), "TLParamsLocked")->SetValue(0); });
}

void CameraBaseImpl::StopStreams(const Streams& streams)
{
    for (const auto& stream : streams)
        stream->StopStream();
    m_imageSets.StopImageSetInspector();
    m_isStreaming = false;
}

bool CameraBaseImpl::IsStreaming() const
{
    const auto streams = m_device.GetStreams();
    return m_isValid && m_isStreaming && !streams->empty() && streams->front()->IsStreaming();
}

// Images

/// Begins a wait for images. The streams are neither stopped nor started before it has ended.
std::shared_lock<std::shared_mutex> CameraBaseImpl::EnterAcquisition(const char* operation, const Streams& streams) const
{
    const auto requireStarted = [&] {
        for (const auto& stream : streams)
            if (!stream->IsStreaming())
                Refuse(operation, VEXMORA_ERR_IO, "Stream is not started");
    };
    requireStarted(); // at once, whoever holds the lock
    std::shared_lock lock(m_acquisitionMutex);
    requireStarted();
    return lock;
}

ImagePtr CameraBaseImpl::GetNextImage(uint64_t timeoutMs, uint64_t streamIndex)
{
    CheckCameraValidity();
    const std::shared_ptr<Stream> stream = GetStream(streamIndex);
    if (streamIndex > 0 && streamIndex >= GetActiveNumDataStreams())
        Refuse("CheckActiveStreamValidity", VEXMORA_ERR_NOT_AVAILABLE,
               "No stream available with the specified stream Index = " + NumberText(streamIndex));
    const auto lock = EnterAcquisition("GetNextImage", {stream});
    if (m_device.GetStreams()->size() > 1)
        return m_imageSets.GetNextImage(timeoutMs, uint32_t(streamIndex));
    return stream->GetNextImage(timeoutMs);
}

ImageList CameraBaseImpl::GetNextImageSync(uint64_t timeoutMs)
{
    CheckCameraValidity();
    const std::shared_ptr<Stream> first = GetStream(0);
    const auto streams = m_device.GetStreams();
    const auto lock = EnterAcquisition("GetNextImageSync", *streams);
    return streams->size() > 1 ? m_imageSets.GetNextImageList(timeoutMs) : first->GetNextImageList(timeoutMs);
}

uint32_t CameraBaseImpl::GetNumImagesInUse() const
{
    const auto streams = m_device.GetStreams();
    return streams->empty() ? 0 : streams->front()->GetNumImagesInUse();
}

// Events

void CameraBaseImpl::RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex)
{
    CheckCameraValidity();
    const auto streams = m_device.GetStreams();
    if (streamIndex >= streams->size())
        throw std::out_of_range("invalid vector<T> subscript");
    (*streams)[streamIndex]->RegisterImageEventHandler(handler);
}

void CameraBaseImpl::RegisterEventHandler(DeviceEventHandler& handler, const std::string& eventName)
{
    CheckCameraValidity();
    RegisterDeviceEventHandler(handler, eventName);
}

void CameraBaseImpl::RegisterDeviceEventHandler(EventHandler& handler, const std::string& eventName)
{
    std::lock_guard lock(m_initMutex); // the device stays open
    const auto events = m_device.GetEvents();
    if (!events)
        Refuse("RegisterEventHandler", VEXMORA_ERR_NOT_INITIALIZED, "Error registering events");
    events->RegisterEventHandler(handler, eventName);
}

void CameraBaseImpl::RegisterEventHandler(EventHandler& handler)
{
    CheckCameraValidity();
    const auto streams = m_device.GetStreams();
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_NEW_BUFFER:
        for (const auto& stream : *streams)
            stream->RegisterImageEventHandler(dynamic_cast<IImageEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_NEW_BUFFER_LIST: {
        auto& listHandler = dynamic_cast<IImageListEventHandler&>(handler);
        if (streams->size() > 1)
            m_imageSets.RegisterImageListEventHandler(listHandler);
        else
            for (const auto& stream : *streams)
                stream->RegisterImageListEventHandler(listHandler);
        break;
    }
    case VEXMORA_EVENT_LOGGING:
        if (auto* const loggingHandler = dynamic_cast<LoggingEventHandler*>(&handler)) {
            Stream::GetLoggingHandlers().Register(*loggingHandler);
            CameraDevice::GetLoggingHandlers().Register(*loggingHandler);
        }
        break;
    default:
        RegisterDeviceEventHandler(handler, {});
    }
}

void CameraBaseImpl::UnregisterEventHandler(EventHandler& handler)
{
    const auto streams = m_device.GetStreams();
    const auto unregister = [&](auto isRegistered, auto unregisterFrom, auto& typedHandler) {
        bool isFound = false;
        for (const auto& stream : *streams) {
            if (!(*stream.*isRegistered)(handler))
                continue;
            (*stream.*unregisterFrom)(typedHandler);
            isFound = true;
        }
        if (!isFound)
            Refuse("UnregisterEventHandler", VEXMORA_ERR_INVALID_PARAMETER, "No events are registered.");
    };
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_NEW_BUFFER:
        unregister(&Stream::IsImageEventHandlerRegistered, &Stream::UnregisterImageEventHandler,
                   dynamic_cast<IImageEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_NEW_BUFFER_LIST:
        if (streams->size() > 1)
            m_imageSets.UnregisterImageListEventHandler(dynamic_cast<IImageListEventHandler&>(handler));
        else
            unregister(&Stream::IsImageListEventHandlerRegistered, &Stream::UnregisterImageListEventHandler,
                       dynamic_cast<IImageListEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_LOGGING:
        if (auto* const loggingHandler = dynamic_cast<LoggingEventHandler*>(&handler)) {
            Stream::GetLoggingHandlers().Unregister(*loggingHandler);
            CameraDevice::GetLoggingHandlers().Unregister(*loggingHandler);
        }
        break;
    default: {
        const auto events = m_device.GetEvents();
        if (!events)
            Refuse("UnregisterEventHandler", VEXMORA_ERR_NOT_INITIALIZED, "Error unregistering events");
        events->UnregisterEventHandler(handler);
    }
    }
}

void CameraBaseImpl::UnregisterAllLoggingEventHandlers()
{
    Stream::GetLoggingHandlers().UnregisterAll();
    CameraDevice::GetLoggingHandlers().UnregisterAll();
}

} // namespace Vexmora

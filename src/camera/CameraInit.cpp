#include <camera/CameraBaseImpl.h>

#include <GenApi/Features.h>
#include <camera/BufferLimit.h>
#include <core/ErrorMessages.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <gentl/XmlFileUtils.h>
#include <platform/os/Memory.h>
#include <stream/DeviceType.h>

#include <algorithm>
#include <string_view>
#include <utility>

namespace Vexmora {

using namespace GenApi;

static const Place here{"CameraInit.cpp", "Vexmora::CameraBaseImpl::"};

// Initialising

/// Refuses a device that can't be initialised, with a reason that tells the client what to do.
void CameraBaseImpl::RequireUsableDevice() const
{
    const INodeMap* const device = m_device.GetNodeMap();
    const auto require = [this](bool condition, Error code, std::string (*reason)(), int line = __builtin_LINE()) {
        if (!condition)
            Refuse(here.At("Init", line), code, reason());
    };
    require(IsValid(), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::CameraRemovedFromList);
    require(!Read<IBoolean>(device, "GevDeviceIsWrongSubnet").value_or(false), VEXMORA_ERR_INVALID_ADDRESS,
            ErrorMessages::CameraOnWrongSubnet);
    const bool hasConflict = AskOwner(
        [](const CameraOwner& owner) { return Read<IBoolean>(&owner.GetNodeMap(), "GevInterfaceIsIPConflict").value_or(false); });
    require(!hasConflict, VEXMORA_ERR_IP_CONFLICT, ErrorMessages::CameraOnConflictingAdapter);

    const CBooleanPtr isUpdater = Find<IBoolean>(device, "DeviceIsUpdater");
    if (IsReadable(isUpdater) && isUpdater->GetValue(false, true)) {
        const bool isUpdaterImage = Read<IInteger>(device, "DeviceBootloaderVersion") == 0;
        require(false, VEXMORA_ERR_INVALID_ADDRESS,
                isUpdaterImage ? ErrorMessages::CameraInUpdaterImageMode : ErrorMessages::CameraInGoldenImageMode);
    }
    require(Read<IBoolean>(device, "DeviceU3VProtocol").value_or(true), VEXMORA_ERR_INVALID_ADDRESS,
            ErrorMessages::CameraNotCommunicatingU3V);
}

CameraBaseImpl::Initialisation::Initialisation(CameraBaseImpl& camera, Caller caller)
    : m_camera(camera)
    , m_guard(camera.m_lock, Work::OpeningOrClosing, caller)
{
    if (!m_guard.IsHeld())
        AwaitedThread::Refuse(here.At("Init"), camera.GetDeviceSerialNumber());
}

CameraBaseImpl::Initialisation::~Initialisation()
{
    if (m_guard.IsOutermost() && m_camera.m_state == State::Initialising)
        m_camera.m_state = State::Initialised;
}

void CameraBaseImpl::Init()
{
    const Initialisation initialisation(*this, Caller::Client);
    if (IsValid() && !m_device.IsOpen()) // it couldn't be opened the last time
        RequireControl(TryToReopen(m_device.GetFirstAccess()));
    RequireUsableDevice();
    if (HasBeenInitialised())
        return;
    RequireControl(TryToReopen(DEVICE_ACCESS_CONTROL) && m_device.GetCamera().handle);
    try {
        LoadFeatures();
        Write<IBoolean>(m_nodeMap.get(), "GevGVCPPendingAck", true);
        DiscoverPacketSize();
        CheckDeviceThroughput();
    } catch (...) { // nobody calls DeInit now, and another program may want the camera
        DisconnectFeatures();
        TryToReopen(m_device.GetFirstAccess());
        throw;
    }
    m_state = State::Initialising;
    RegisterNodeCallbacks();
    constexpr int64_t largePayload = 250'906'624; // when the camera doesn't tell
    SetStreamBufferCountMax(uint64_t(Read<IInteger>(m_nodeMap.get(), "PayloadSize").value_or(largePayload)), false);
}

/// Called under the camera's lock, with the streams stopped.
void CameraBaseImpl::Reopen(int32_t access)
{
    m_device.Reopen(AskOwner([](const CameraOwner& owner) { return owner.GetModule(); }), access);
}

bool CameraBaseImpl::TryToReopen(int32_t access)
try {
    Reopen(access);
    return true;
} catch (const Exception&) {
    return false; // the reason is in the log
}

/// Held images keep the device open with control. If they have, control is given up once they are released.
void CameraBaseImpl::WatchKeptControl()
{
    const auto device = m_device.FindKeptOpen();
    if (!device)
        return;
    LoggerWrapper::LoggingWarning("Images are still in use: the camera stays taken until they are released.",
                                  GetDeviceSerialNumber());
    AskOwner([&](CameraOwner& owner) { owner.GiveUpControlLater(m_deviceId, *device); });
}

void CameraBaseImpl::GiveUpControl()
{
    const CameraLock::Guard guard(m_lock, Work::OpeningOrClosing);
    if (m_state != State::Present || !m_device.FindKeptOpen())
        return;
    Reopen(m_device.GetFirstAccess());
    WatchKeptControl();
}

void CameraBaseImpl::RequireControl(bool isGiven) const
{
    if (!isGiven)
        Refuse(here.At("Init"), VEXMORA_ERR_ACCESS_DENIED,
               "Unable to set \"DeviceAccessStatus\" to Read/Write; The camera may be open by another application.");
}

void CameraBaseImpl::LoadFeatures()
{
    XmlFileUtils::DescriptionSource source{.path = {}, .useCache = true, .serialNumber = GetDeviceSerialNumber()};
    if (Read<IEnumeration>(m_device.GetNodeMap(), "GenICamXMLLocation").value_or(0) != 0) {
        const auto path = Read<IString>(m_device.GetNodeMap(), "GenICamXMLPath");
        if (!path)
            Refuse(here.At("Init"), VEXMORA_ERR_ERROR, "Can not read GenICam XML Path.");
        if (path->empty())
            Refuse(here.At("Init"), VEXMORA_ERR_INVALID_PARAMETER, "Empty GenICam XML Path.");
        source.path = path->c_str();
        source.useCache = false;
    }
    std::shared_ptr<NodeMap> nodeMap = m_nodeMap; // a copy: a failed load resets it, and clients may hold the node map
    XmlFileUtils::ConnectXmlToNodemap(m_device.GetCamera(), nodeMap, m_port, source);
    m_nodeMap = nodeMap;
    m_features = m_nodeMap.get();
    try {
        m_device.GetEvents()->AttachNodeMap(*m_nodeMap);
    } catch (const Exception&) {
        // in the log already; the camera works without event features
    }
}

void CameraBaseImpl::DiscoverPacketSize()
{
    try {
        Execute(m_device.GetNodeMap(), "GevDeviceDiscoverMaximumPacketSize");
    } catch (const Exception&) {
        LogTrace(here.At("Init"), Priority::Warning, "Unable to discover maximum packet size.", VEXMORA_ERR_ACCESS_DENIED);
    }
}

/// Bits per second, cut to two decimals.
static std::string FormatMbps(double value)
{
    if (value < 1'000'000)
        return "0 Mbps";
    std::string text = std::to_string(uint64_t(value / 10'000));
    return text.insert(text.size() - 2, ".") + " Mbps";
}

void CameraBaseImpl::CheckDeviceThroughput() const
{
    if (!IsGigEVision(m_device.GetNodeMap()))
        return;
    const auto linkSpeed = double(AskOwner([](const CameraOwner& owner) {
        return uint64_t(Read<IInteger>(&owner.GetNodeMap(), "GevInterfaceReceiveLinkSpeed").value_or(0));
    }));
    const auto throughput = Read<IInteger>(m_nodeMap.get(), "DeviceMaxThroughput");
    if (throughput && double(*throughput) > linkSpeed)
        LoggerWrapper::LoggingWarning("The cameras max throughput: " + FormatMbps(double(*throughput)) +
                                          " is greater than the interface link speed: " + FormatMbps(linkSpeed) +
                                          ". This could result in a poor streaming experience. Please review your hardware setup "
                                          "and ensure the latest network drivers are installed.",
                                      GetDeviceSerialNumber());
}

/// The payload size decides how many buffers there may be. A frame grabber has to follow changes of the features that it has in
/// common with the camera.
void CameraBaseImpl::RegisterNodeCallbacks()
{
    if (const CIntegerPtr payloadSize = Find<IInteger>(m_nodeMap.get(), "PayloadSize"); IsReadable(payloadSize))
        m_callbacks.emplace_back(payloadSize, *this, &CameraBaseImpl::OnPayloadSizeUpdated);

    const CCategoryPtr common = Find<ICategory>(m_device.GetNodeMap(), "DeviceAcquisitionControl");
    if (!IsReadable(common))
        return;
    node_vector features;
    CNodePtr(common)->GetChildren(features);
    for (INode* feature : features) {
        CValuePtr(feature).operator->(); // throws: a category of anything but values is a broken description
        INode* const counterpart = feature->IsFeature() ? m_nodeMap->GetNode(feature->GetName()) : nullptr;
        if (IsReadable(CValuePtr(counterpart)))
            m_callbacks.emplace_back(counterpart, *this, &CameraBaseImpl::OnAcqNodeUpdated);
    }
}

void CameraBaseImpl::DeregisterNodeCallbacks()
{
    for (const OwnCallback& callback : std::exchange(m_callbacks, {})) {
        try {
            callback.End();
        } catch (const Exception& failure) {
            LoggerWrapper::LoggingDebug("Problem deregistering callback handle: " + NumberText(callback.GetHandle()) +
                                        ". Error details: " + failure.what());
        }
    }
}

void CameraBaseImpl::OnPayloadSizeUpdated(INode* node)
{
    if (const CIntegerPtr payloadSize(node); IsReadable(payloadSize))
        SetStreamBufferCountMax(uint64_t(payloadSize->GetValue()), false);
}

void CameraBaseImpl::OnAcqNodeUpdated(INode* node)
{
    if (!IsReadable(CValuePtr(node)))
        return;
    try {
        const INodeMap* const device = m_device.GetNodeMap();
        const CEnumerationPtr automatic = Find<IEnumeration>(device, "ResyncWithRemoteDeviceAuto");
        const CEnumEntryPtr off(IsReadable(automatic) ? automatic->GetEntryByName("Off") : nullptr);
        if (!IsReadable(off) || automatic->GetIntValue() != off->GetValue())
            Execute(device, "ResyncWithRemoteDevice");
    } catch (const Exception&) {
        LogTrace(here.At("OnAcqNodeUpdated"), Priority::Debug,
                 "Unable to synchronize framegrabber image format settings with remote camera settings",
                 VEXMORA_ERR_ACCESS_DENIED);
    }
}

/// Takes the port away from the camera's node map. The node map stays, since clients may hold it.
void CameraBaseImpl::DisconnectFeatures()
{
    if (m_nodeMap && m_nodeMap->GetNodeMapHandle())
        m_nodeMap->Connect(nullptr);
    m_port.reset();
}

void CameraBaseImpl::DeInit()
{
    RequireNoLocksHeld(here.At("DeInit"));
    const ClientGuard guard(*this, here.At("DeInit"), Work::OpeningOrClosing);
    for (const auto streams = m_device.GetStreams(); const auto& stream : *streams)
        if (stream->IsStreaming())
            Refuse(here.At("DeInit"), VEXMORA_ERR_RESOURCE_IN_USE,
                   stream->GetNumImagesInUse() > 0
                       ? "Can't de-initialize camera. Image cleanup is required as image(s) are locked in the queue."
                       : "Can't de-initialize camera. Camera is still streaming.");
    if (const auto events = m_device.GetEvents(); events && events->HasUserCallbacks())
        Refuse(here.At("DeInit"), VEXMORA_ERR_RESOURCE_IN_USE,
               "DeInit() was called without unregistering events from the camera!");
    if (!HasBeenInitialised())
        return;

    const auto carryOn = [this](const std::string& feature, auto&& step) {
        try {
            if (IsValid())
                step();
        } catch (const std::exception& failure) {
            LoggerWrapper::LoggingWarning((IsValid() ? "Problem resetting \"" + feature + "\" on a valid"
                                                     : "Trying to reset \"" + feature + "\" on an invalid") +
                                              " camera object. Error details:" + failure.what(),
                                          GetDeviceSerialNumber());
        }
    };
    carryOn("GevGVCPPendingAck", [this] { Write<IBoolean>(m_nodeMap.get(), "GevGVCPPendingAck", false); });
    DeregisterNodeCallbacks();
    m_guiXml.clear();
    DisconnectFeatures();
    carryOn("DeviceAccessStatus", [this] {
        Reopen(m_device.GetFirstAccess());
        WatchKeptControl();
    });
    if (!IsValid())
        m_device.Close(); // a camera that has gone has kept its buffers until now
    m_state = IsValid() ? State::Present : State::Gone;
}

// The number of buffers

/// How many buffers of this size the camera may have.
uint64_t CameraBaseImpl::FindBufferLimit(uint64_t payloadSize)
{
    const auto refuse = [this](Error code, const std::string& reason, int line = __builtin_LINE()) {
        Refuse(here.At("SetStreamBufferCountMax", line), code, reason);
    };
    if (payloadSize == 0)
        refuse(VEXMORA_ERR_INVALID_PARAMETER,
               "Unable to set StreamBufferCountMax due to failure to determine image size or payload size.");
    if (bufferOwnership != BUFFER_OWNERSHIP_LIBRARY) {
        const uint64_t limit = m_userBuffers.Divide(payloadSize);
        if (limit == 0)
            refuse(VEXMORA_ERR_BUFFER_TOO_SMALL, ErrorMessages::InvalidUserBufferParameters());
        return limit;
    }
    const auto vendor =
        AskOwner([](const CameraOwner& owner) { return Read<IString>(&owner.GetNodeMap(), "HostAdapterVendor"); });
    if (vendor && std::string_view(vendor->c_str()).find("Fresco") != std::string_view::npos) {
        constexpr uint64_t ringBufferSize = 48'000'000; // of these adapters' driver
        const uint64_t limit = ringBufferSize / payloadSize;
        if (limit < 2)
            refuse(VEXMORA_ERR_BUFFER_TOO_SMALL,
                   "A Fresco Logic Driver has been detected and does not allow sufficient bandwidth for streaming. Please see "
                   "https://support.vexmora.example/usb3-host-controllers for more information.");
        return limit;
    }
    const uint64_t limit = GetBufferLimit(Os::AvailableMemory(), payloadSize);
    if (limit == 0)
        refuse(VEXMORA_ERR_BUFFER_TOO_SMALL, "Not enough available memory to allocate buffers for streaming.");
    return limit;
}

/// Shares the limit out among the streams, where clients can read it. Gives how many buffers each may have.
uint64_t CameraBaseImpl::SetStreamBufferCountMax(uint64_t payloadSize, bool activeStreamsOnly)
{
    const uint64_t limit = FindBufferLimit(payloadSize);
    const auto streams = m_device.GetStreams();
    if (streams->empty())
        RefuseStreamIndex(here.At("CheckStreamValidity"), 0);
    const uint64_t wanted = activeStreamsOnly ? GetActiveNumDataStreams() : GetNumDataStreams();
    const uint64_t count = std::clamp<uint64_t>(wanted, 1, streams->size());
    if (count > 1 && limit <= count)
        Refuse(here.At("SetStreamBufferCountMax"), VEXMORA_ERR_BUFFER_TOO_SMALL,
               "Not enough available memory to allocate buffers for multi-stream camera.");
    for (const auto& stream : *streams) // also the inactive ones: all have the same number, though nothing fills theirs
        WriteReadOnly(stream->FindNodeMap(), "StreamBufferCountMax", int64_t(limit / count));
    return limit / count;
}

} // namespace Vexmora

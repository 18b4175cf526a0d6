/*
 * Opens, closes and reopens a camera's device, and gives clients its node maps, streams, GUI XML
 * and registers. m_state records how far the camera has come and whether its device is gone; the
 * validity checks read it, and what they reject ends in Refuse. Changes of the device run under
 * m_lock, while many queries only read the state or a pointer once. A camera that has gone still
 * remembers whether it was initialised, so that reopening can report it.
 */
#include <camera/CameraBaseImpl.h>

#include <GenApi/Features.h>
#include <core/ErrorMessages.h>
#include <core/Text.h>
#include <gentl/GenTLProducer.h>
#include <gentl/XmlFileUtils.h>
#include <stream/DeviceType.h>

#include <algorithm>
#include <vector>

namespace Vexmora {

using namespace GenApi;

static const Place here{"CameraBaseImpl.cpp", "Vexmora::CameraBaseImpl::"};

CameraBaseImpl::CameraBaseImpl(CameraOwner& owner, std::string deviceId)
    : m_deviceId(std::move(deviceId))
    , m_owner(&owner)
    , m_device(owner.GetModule(), m_deviceId)
{
    WatchKeptControl();
}

CameraBaseImpl::~CameraBaseImpl() { CloseDevice(); }

// Doesn't return: callers such as GetNodeMap use what they have tested right after it.
void CameraBaseImpl::Refuse(const Site& site, Error code, const std::string& reason) const
{
    Raise(site, code, reason, GetDeviceSerialNumber());
}

void CameraBaseImpl::RefuseRemoved(const Site& site) const
{
    Refuse(site, VEXMORA_ERR_INVALID_CAMERA, ErrorMessages::CameraRemovedFromList());
}

void CameraBaseImpl::RefuseStreamIndex(const Site& site, uint64_t streamIndex) const
{
    Refuse(site, VEXMORA_ERR_NOT_AVAILABLE, "No stream available with the specified stream Index = " + NumberText(streamIndex));
}

// Callbacks of clients

CameraBaseImpl::ClientGuard::ClientGuard(const CameraBaseImpl& camera, const Site& site, Work work)
    : Guard(camera.m_lock, work, Caller::Client)
{
    // A client's guard can come back without the lock; the call is then refused instead of going
    // on unprotected.
    if (!IsHeld())
        AwaitedThread::Refuse(site, camera.GetDeviceSerialNumber());
}

/// For operations that change the camera's state or wait for its threads.
void CameraBaseImpl::RequireNoLocksHeld(const Site& site) const
{
    if (AwaitedThread::HoldsLocks())
        AwaitedThread::Refuse(site, GetDeviceSerialNumber());
}

// The interface's side

bool CameraBaseImpl::IsValid() const
{
    // One copy serves both comparisons, so a change by another thread can't fall between them.
    const State state = m_state;
    return state != State::Gone && state != State::GoneInitialised;
}

/// Whether Init was called and DeInit wasn't, wherever the device is now.
bool CameraBaseImpl::HasBeenInitialised() const
{
    const State state = m_state;
    // Also true for Initialising, Streaming, Stopping and GoneInitialised.
    return state != State::Present && state != State::Gone;
}

void CameraBaseImpl::CleanupResource(Departure departure)
{
    const LogEventHold hold;
    const CameraLock::Guard guard(m_lock, Work::OpeningOrClosing);
    // Closing a device stops its camera, but images that are in use keep the device open.
    const bool tellsDevice = departure == Departure::Closed && m_state == State::Streaming &&
                             std::ranges::any_of(m_device.GetAllStreams(), &Stream::GetNumImagesInUse);
    // Comes after tellsDevice, which needs the old state, and before the stop: IsValid() is false
    // from here on, so threads that now begin to wait for an image are turned away.
    m_state = HasBeenInitialised() ? State::GoneInitialised : State::Gone;
    // The code for a refused stop is dropped, because the cleanup has to go on regardless.
    StopAcquisition(tellsDevice);
    if (departure == Departure::Unplugged)
        m_device.MarkVanished();
    m_device.Abandon();
    DeregisterNodeCallbacks();
    DisconnectFeatures();
}

void CameraBaseImpl::CloseDevice()
{
    // Held across both steps, so no other thread gets in between cleanup and Close.
    // CleanupResource takes the same lock again, so it has to admit its holder twice. A second
    // call, as when the destructor follows Detach, leaves Gone and GoneInitialised as they are.
    const CameraLock::Guard guard(m_lock, Work::OpeningOrClosing);
    CleanupResource(Departure::Closed);
    m_device.Close();
}

void CameraBaseImpl::Detach()
{
    CloseDevice();
    // Taken only after CloseDevice has let go of m_lock, so the two locks aren't nested here.
    std::lock_guard lock(m_ownerMutex);
    m_owner = nullptr;
}

ProducerPtr CameraBaseImpl::GetProducer() const
{
    return AskOwner([](const CameraOwner& owner) { return owner.GetProducer(); });
}

bool CameraBaseImpl::ResetDeviceAccessStatus()
{
    const ModuleHandle interface = AskOwner([](const CameraOwner& owner) { return owner.GetModule(); });
    const CameraLock::Guard guard(m_lock, Work::OpeningOrClosing);
    // Must be read before the state is overwritten: after a success the camera is merely Present,
    // and only the result tells the caller that it had been initialised.
    const bool wasInitialised = HasBeenInitialised();
    try {
        m_device.Reopen(interface, m_device.GetFirstAccess());
    } catch (const DeviceBlockedByImages&) {
        // Images in use have prevented the reopening, so the state stays as it was.
        throw;
    } catch (...) {
        m_state = State::Present; // the client can try to initialise it
        throw;
    }
    m_state = State::Present;
    return wasInitialised;
}

// What the camera holds

bool CameraBaseImpl::IsInitialized() const
{
    const State state = m_state;
    // A camera that has gone raises an error here instead of giving false, so CheckCameraValidity
    // reports it as removed and not as uninitialised.
    if (state == State::Gone || state == State::GoneInitialised)
        RefuseRemoved(here.At("IsInitialized"));
    if (state != State::Present && state != State::Initialising)
        return true;
    // Another thread may be in the middle of Init, so the answer waits for the lock if it can. A
    // camera that is still Initialising counts as initialised with the lock held, and as
    // uninitialised without it.
    const CameraLock::Guard guard(m_lock, Work::Using, Caller::Client);
    return HasBeenInitialised() && (guard.IsHeld() || m_state != State::Initialising);
}

void CameraBaseImpl::CheckCameraValidity() const
{
    if (!IsInitialized())
        Refuse(here.At("CheckCameraValidity"), VEXMORA_ERR_NOT_INITIALIZED, "Camera is not initialized");
}

INodeMap& CameraBaseImpl::GetNodeMap() const
{
    // Loaded once, so the pointer that is tested is also the one that is returned.
    INodeMap* const features = m_features;
    if (!features)
        Refuse(here.At("GetNodeMap"), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::ParameterNotInitialized("NodeMap"));
    return *features;
}

INodeMap& CameraBaseImpl::GetGenTLNodeMap() const
{
    if (!m_device.GetNodeMap())
        Refuse(here.At("GetGenTLNodeMap"), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::ParameterNotInitialized("GenTL NodeMap"));
    return *m_device.GetNodeMap();
}

std::shared_ptr<Stream> CameraBaseImpl::GetStream(uint64_t streamIndex) const
{
    // The index is tested against the same list that it is used on; with two streams, 2 is
    // refused. The shared pointer keeps the stream alive for the caller.
    const auto streams = m_device.GetStreams();
    if (streamIndex >= streams->size())
        RefuseStreamIndex(here.At("CheckStreamValidity"), streamIndex);
    return (*streams)[streamIndex];
}

INodeMap& CameraBaseImpl::GetStreamNodeMap(uint64_t streamIndex) const { return GetStream(streamIndex)->GetNodeMap(); }

uint32_t CameraBaseImpl::GetActiveNumDataStreams() const
{
    const uint32_t count = GetNumDataStreams();
    // Cameras without this feature count all their data streams as active.
    return uint32_t(Read<IInteger>(&GetNodeMap(), "ComponentActiveCount").value_or(count));
}

std::string CameraBaseImpl::GetGuiXml()
{
    const ClientGuard guard(*this, here.At("GetGuiXml"), Work::Using);
    if (!HasBeenInitialised())
        Refuse(here.At("GetGuiXml"), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::ParameterNotInitialized("GUI XML"));
    if (!m_guiXml.empty())
        return m_guiXml;
    std::string path;
    // A location other than 0 means a file on the host. With 0, or when the feature can't be read,
    // the path stays empty and the XML comes from the camera, whose handle is then required.
    if (Read<IEnumeration>(m_device.GetNodeMap(), "GUIXMLLocation").value_or(0) != 0) {
        const auto hostPath = Read<IString>(m_device.GetNodeMap(), "GUIXMLPath");
        if (!hostPath)
            return {};
        path = hostPath->c_str();
        if (path.empty())
            Refuse(here.At("GetGuiXml"), VEXMORA_ERR_INVALID_PARAMETER, "Empty GUI XML Path.");
    }
    const ModuleHandle camera = m_device.GetCamera();
    if (path.empty() && !camera.handle)
        RefuseRemoved(here.At("GetGuiXml"));
    // Kept for later calls. If reading throws, nothing is kept and the next call tries again.
    return m_guiXml = XmlFileUtils::ReadGuiXml(camera, *m_nodeMap, path);
}

// The device

/// Registers of GigE Vision cameras are big-endian words.
static void SwapWords(void* buffer, uint64_t length)
{
    auto* const bytes = static_cast<uint8_t*>(buffer);
    // Only whole words are swapped: of 10 bytes, the last two stay as they are.
    for (uint64_t i = 0; i + 4 <= length; i += 4)
        std::reverse(bytes + i, bytes + i + 4);
}

void CameraBaseImpl::ReadPort(uint64_t address, void* buffer, uint64_t length)
{
    const ModuleHandle camera = m_device.GetCamera();
    // Goes in as the buffer's size and comes back as the bytes read; the swap below is limited to
    // the smaller of the two.
    size_t lengthRead = length;
    const GC_ERROR code =
        camera.producer ? camera.producer->ReadPort(camera.handle, address, buffer, &lengthRead) : GC_ERR_INVALID_HANDLE;
    if (code)
        Refuse(here.At("ReadPort"), Error(code), "Could not read remote Port on device");
    if (IsGigEVision(m_device.GetNodeMap()))
        SwapWords(buffer, std::min(lengthRead, length));
}

void CameraBaseImpl::WritePort(uint64_t address, const void* buffer, uint64_t length)
{
    // The client's buffer is const, so the words are swapped in a copy: 12 34 56 78 is sent as 78
    // 56 34 12. It has to live until the producer has returned.
    std::vector<uint8_t> swapped;
    if (buffer && IsGigEVision(m_device.GetNodeMap())) {
        const auto* const bytes = static_cast<const uint8_t*>(buffer);
        swapped.assign(bytes, bytes + length);
        SwapWords(swapped.data(), length);
        buffer = swapped.data();
    }
    const ModuleHandle camera = m_device.GetCamera();
    const GC_ERROR code =
        camera.producer ? camera.producer->GCWritePort(camera.handle, address, buffer, &length) : GC_ERR_INVALID_HANDLE;
    if (code)
        Refuse(here.At("WritePort"), Error(code), "Could not write remote Port on device");
}

uint32_t CameraBaseImpl::DiscoverMaxPacketSize()
{
    CheckCameraValidity();
    // The command belongs to the transport layer's node map, not the camera's. If it can't be
    // executed, the default size is given without reading the feature.
    if (!Execute(m_device.GetNodeMap(), "GevDeviceDiscoverMaximumPacketSize"))
        return defaultPacketSize;
    return uint32_t(Read<IInteger>(m_device.GetNodeMap(), "GevDeviceMaximumPacketSize").value_or(defaultPacketSize));
}

void CameraBaseImpl::ForceIP()
{
    if (!IsValid()) // Init isn't required: it fails until the camera has an address that fits
        RefuseRemoved(here.At("ForceIP"));
    if (!Execute(m_device.GetNodeMap(), "GevDeviceAutoForceIP"))
        Refuse(here.At("ForceIP"), VEXMORA_ERR_NOT_INITIALIZED, "Error retreiving GevDeviceAutoForceIP");
}

} // namespace Vexmora

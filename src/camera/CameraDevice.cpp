#include <camera/CameraDevice.h>

#include <GenApi/Features.h>
#include <gentl/GenTLProducer.h>
#include <gentl/ModuleInfo.h>
#include <gentl/Port.h>
#include <gentl/XmlFileUtils.h>
#include <vexmora/GenApi/Lock.h>

#include <algorithm>
#include <utility>
#include <vector>

namespace Vexmora {

using namespace GenApi;

static const Place here{"CameraDevice.cpp", "Vexmora::CameraBaseImpl::"};

static bool IsBusy(const ModuleHandle& interface, const std::string& id)
{
    int32_t status = DEVICE_ACCESS_STATUS_UNKNOWN;
    size_t size = sizeof status;
    INFO_DATATYPE type = INFO_DATATYPE_UNKNOWN;
    const auto ask = [&](void* buffer) {
        return interface.producer->IFGetDeviceInfo(interface.handle, id.c_str(), DEVICE_INFO_ACCESS_STATUS, &type, buffer, &size);
    };
    return !ask(nullptr) && !ask(&status) && status == DEVICE_ACCESS_STATUS_BUSY;
}

LoggingHandlers& CameraDevice::GetLoggingHandlers()
{
    static auto& handlers = *new LoggingHandlers; // never destroyed: events may come until the process ends
    return handlers;
}

namespace {

/// Holds the locks of several node maps. It waits for one only while it holds none: a feature's callback, which runs inside the
/// lock of its own map, may read the others in any order.
class FeatureLocks
{
public:
    explicit FeatureLocks(std::vector<INodeMap*> nodeMaps)
    {
        std::erase(nodeMaps, nullptr);
        m_held.reserve(nodeMaps.size());
        while (m_held.size() < nodeMaps.size()) {
            const auto next = nodeMaps.begin() + ptrdiff_t(m_held.size());
            CLock& lock = (*next)->GetLock();
            if (!lock.TryLock()) {
                UnlockAll();
                std::iter_swap(nodeMaps.begin(), next);
                lock.Lock();
            }
            m_held.push_back(&lock);
        }
    }
    ~FeatureLocks() { UnlockAll(); }
    FeatureLocks(const FeatureLocks&) = delete;
    FeatureLocks& operator=(const FeatureLocks&) = delete;

private:
    void UnlockAll()
    {
        for (; !m_held.empty(); m_held.pop_back())
            m_held.back()->Unlock();
    }

    std::vector<CLock*> m_held;
};

} // namespace

// Opening and closing

CameraDevice::CameraDevice(const std::string& id)
    : m_id(id)
{}

CameraDevice::CameraDevice(const ModuleHandle& interface, const std::string& id)
    : CameraDevice(id) // from here on the destructor closes what a failure leaves open
{
    const Site site = here.At("CameraBaseImpl");
    if (IsBusy(interface, id))
        Raise(site, VEXMORA_ERR_RESOURCE_IN_USE,
              "Could not initialize Device with ID = " + id + ". Device is already owned/opened by another process.");
    GC_ERROR code = OpenDevice(interface, DEVICE_ACCESS_READONLY);
    if (code && !OpenModule::MeansOpenAlready(code)) // else somebody has the camera; this producer may know no such access
        code = OpenDevice(interface, DEVICE_ACCESS_CONTROL);
    if (code)
        code = OpenWithoutAccess(interface, code);
    if (code)
        Raise(site, Error(code), "Could not initialize Device with ID = " + id);
    if (!m_device.handle)
        Raise(site, VEXMORA_ERR_INVALID_HANDLE, "Device Handle was not opened.  Device ID = " + id);
    m_firstAccess = m_access;
    LoadFeatures();
    UseModules(site);
}

void CameraDevice::Reopen(const ModuleHandle& interface, int32_t access)
{
    const Site site = here.At("ResetDeviceAccessStatus");
    const auto oldEvents = GetEvents(); // their end waits for callbacks, so they outlive the locks
    StopUsing();
    try {
        // Whoever uses a feature of the device or a stream meanwhile waits, instead of finding its module closed.
        const FeatureLocks locks(GetNodeMaps());
        CloseModules();
        GC_ERROR code = OpenDevice(interface, access);
        if (code) {
            LogTrace(site, Priority::Warning, "Access to the camera was refused.", Error(code), m_serialNumber);
            code = OpenWithoutAccess(interface, code);
        }
        if (code)
            Raise(site, Error(code), "Could not initialize Device with ID = " + m_id, m_serialNumber, Priority::Warning);
        if (!m_device.handle)
            Raise(site, VEXMORA_ERR_INVALID_HANDLE, "Device Handle was not opened. Device ID = " + m_id, m_serialNumber);
        XmlFileUtils::ConnectNodemapToPort(m_device, m_nodeMap, m_port);
        UseModules(site);
    } catch (...) {
        Close();
        throw;
    }
}

std::vector<INodeMap*> CameraDevice::GetNodeMaps() const
{
    std::vector<INodeMap*> nodeMaps = {m_nodeMap.get()};
    for (const auto& stream : m_allStreams)
        nodeMaps.push_back(stream->FindNodeMap());
    return nodeMaps;
}

void CameraDevice::UseModules(const Site& site)
{
    StartEvents();
    OpenStreams(site);
    if (m_access != DEVICE_ACCESS_NONE)
        OpenCamera(site);
}

void CameraDevice::Abandon()
{
    for (const auto& stream : m_allStreams)
        stream->AbandonBuffers();
    LeaveCamera();
}

void CameraDevice::Close()
{
    StopUsing();
    CloseModules();
}

int32_t CameraDevice::OpenDevice(const ModuleHandle& interface, int32_t access)
{
    const GC_ERROR code = m_module.Open(OpenModule::Kind::Device, interface, m_id, [&](ModuleHandle& device) {
        return interface.producer->IFOpenDevice(interface.handle, m_id.c_str(), access, &device.handle);
    });
    if (m_module.IsBlocked())
        RaiseBlocked(code);
    if (!code) {
        std::lock_guard lock(m_mutex);
        m_device = m_module.Get();
        m_access = access;
    }
    return code;
}

/// The last resort after a refusal. Where the producer doesn't know it, the refusal says more about the reason.
int32_t CameraDevice::OpenWithoutAccess(const ModuleHandle& interface, int32_t refusal)
{
    const GC_ERROR code = OpenDevice(interface, DEVICE_ACCESS_NONE);
    return IsAbsent(code) ? refusal : code;
}

void CameraDevice::RaiseBlocked(int32_t code) const
try {
    Raise(here.At("OpenDevice"), Error(code),
          "Device with ID = " + m_id + " is back, but can't be opened until the images from before its removal are released.",
          m_serialNumber, Priority::Warning);
} catch (const Exception& refusal) {
    throw DeviceBlockedByImages(refusal, m_module.GetPredecessor());
}

void CameraDevice::CloseModules()
{
    for (const auto& stream : m_allStreams)
        stream->Close();
    {
        std::lock_guard lock(m_mutex);
        m_device = {};
    }
    m_module.Close();
}

std::optional<OpenModule::Observer> CameraDevice::FindKeptOpen() const
{
    return m_module.IsTakenOver() ? std::optional(m_module.GetPredecessor()) : std::nullopt;
}

/// The serial number that the producer knows, for devices that don't have it among their features.
static std::string AskSerialNumber(const ModuleHandle& device)
{
    std::string serialNumber;
    ReadText(serialNumber,
             [&](auto... out) { return device.producer->DevGetInfo(device.handle, DEVICE_INFO_SERIAL_NUMBER, out...); });
    return serialNumber;
}

void CameraDevice::LoadFeatures()
{
    try {
        XmlFileUtils::ConnectXmlToNodemap(m_device, m_nodeMap, m_port);
    } catch (const Exception& failure) {
        if (failure != VEXMORA_ERR_NOT_IMPLEMENTED) // producers needn't describe their devices
            throw;
    }
    const auto serialNumber = Read<IString>(m_nodeMap.get(), "DeviceSerialNumber");
    m_serialNumber = serialNumber ? serialNumber->c_str() : AskSerialNumber(m_device);
    Write<IInteger>(m_nodeMap.get(), "isVexmora", 1); // tells a frame grabber who uses it
}

void CameraDevice::StartEvents()
{
    m_moduleEvents = std::make_unique<ModuleEvents>(m_device, m_nodeMap.get(), GetLoggingHandlers(), m_id);
    auto events = std::make_shared<DeviceEvents>(m_device);
    try {
        events->Start();
    } catch (const Exception&) {
        // The camera works without device events.
    }
    std::lock_guard lock(m_mutex);
    m_events.swap(events); // the old events are destroyed after the lock
}

void CameraDevice::OpenCamera(const Site& site)
{
    ModuleHandle camera{m_device.producer, m_device.producerId, nullptr};
    if (const GC_ERROR code = m_device.producer->DevGetPort(m_device.handle, &camera.handle))
        Raise(site, Error(code), "Could not open remote Port on device", m_serialNumber);
    const _EAccessMode accessMode = Port(camera, m_serialNumber).GetAccessMode();
    std::lock_guard lock(m_mutex);
    m_camera = std::move(camera);
    m_accessMode = accessMode;
}

void CameraDevice::OpenStreams(const Site& site)
{
    const auto require = [&](GC_ERROR code) {
        if (code)
            Raise(site, Error(code), "Could not open stream on device", m_serialNumber);
    };
    uint32_t count = 0;
    const GC_ERROR code = m_device.producer->DevGetNumDataStreams(m_device.handle, &count);
    if (m_access == DEVICE_ACCESS_NONE)
        count = 0; // some producers tell of the streams, and refuse to open them
    else
        require(code);
    for (uint32_t i = 0; i < count; ++i) {
        if (i < m_allStreams.size()) {
            m_allStreams[i]->ResetStreamHandle(m_device);
            continue;
        }
        std::string id;
        require(ReadID(id, 128, [&](auto... out) { return m_device.producer->DevGetDataStreamID(m_device.handle, i, out...); }));
        const auto stream = std::make_shared<Stream>(m_device, m_nodeMap.get(), id, i, m_serialNumber);
        std::lock_guard lock(m_mutex);
        m_allStreams.push_back(stream);
    }
    const auto streams = std::make_shared<const Streams>(m_allStreams.begin(), m_allStreams.begin() + count);
    std::lock_guard lock(m_mutex);
    m_streams = streams;
}

/// Stops the streams and ends all events, which waits for their threads.
void CameraDevice::StopUsing()
{
    for (const auto& stream : m_allStreams)
        stream->StopUsing();
    m_moduleEvents.reset();
    LeaveCamera();
}

void CameraDevice::LeaveCamera()
{
    if (const auto events = GetEvents())
        events->Stop();
    std::lock_guard lock(m_mutex);
    m_camera = {};
    m_accessMode = NA;
}

// Getters

uint32_t CameraDevice::GetNumDataStreams() const
{
    const FeatureLocks whileReopening({m_nodeMap.get()});
    const ModuleHandle device = Get(m_device);
    uint32_t count = 0;
    if (!device.handle || device.producer->DevGetNumDataStreams(device.handle, &count))
        Raise(here.At("GetNumDataStreams"), VEXMORA_ERR_NOT_INITIALIZED, "Error getting device number of streams.",
              m_serialNumber);
    return count;
}

std::shared_ptr<const CameraDevice::Streams> CameraDevice::GetStreams() const { return Get(m_streams); }
std::shared_ptr<DeviceEvents> CameraDevice::GetEvents() const { return Get(m_events); }
ModuleHandle CameraDevice::GetCamera() const { return Get(m_camera); }
_EAccessMode CameraDevice::GetAccessMode() const { return Get(m_accessMode); }

} // namespace Vexmora

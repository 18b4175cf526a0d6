/*
 * Opens one interface of a GenTL producer, finds the cameras on it and tells clients' handlers
 * when they come and go. Producer events, a client's update and the release of held images all
 * lead to UpdateInternalCameraList, which compares the producer's IDs with the list, connects or
 * removes cameras and announces the difference. Changes to the list happen under its ChangeLock,
 * while m_mutex guards only the few members that are read without that lock. Events have to end
 * before the ChangeLock is taken for closing, and the handle closes after the cameras that were
 * opened through it.
 */
#include <transport/InterfaceImpl.h>

#include <GenApi/Features.h>
#include <core/ErrorMessages.h>
#include <core/LoggerWrapper.h>
#include <core/PtrInternal.h>
#include <gentl/ModuleFile.h>
#include <gentl/ModuleInfo.h>
#include <stream/Stream.h>

#include <array>

namespace Vexmora {

using namespace GenApi;

static const Place here{"InterfaceImpl.cpp", "Vexmora::InterfaceImpl::"};

namespace {

/// The clients' logging handlers of all interfaces. Never destroyed: producers may log while the process ends.
LoggingHandlers& InterfaceLoggingHandlers()
{
    static LoggingHandlers& handlers = *new LoggingHandlers;
    return handlers;
}

/// Where interfaces, cameras and streams report errors. Each list serves all of them in the process.
std::array<LoggingHandlers*, 3> AllLoggingHandlers()
{
    return {&InterfaceLoggingHandlers(), &CameraDevice::GetLoggingHandlers(), &Stream::GetLoggingHandlers()};
}

// GenTL reports success as 0, so any other code is raised with the message.
void Require(GC_ERROR code, const Site& site, const std::string& message)
{
    if (code)
        Raise(site, Error(code), message);
}

GC_ERROR UpdateDeviceList(const ModuleHandle& interface, bool8_t& isChanged)
{
    return UpdateModuleList(
        [&](uint64_t timeoutMs) { return interface.producer->IFUpdateDeviceList(interface.handle, &isChanged, timeoutMs); });
}

/// Selects an entry when the feature and the entry are there.
void Select(const INodeMap* nodeMap, const char* feature, const char* name)
{
    // Producers need not have every feature, so a missing or locked one is passed over without an
    // error.
    const CPointer<IEnumeration> enumeration = Find<IEnumeration>(nodeMap, feature);
    if (!enumeration || enumeration->GetAccessMode() != RW)
        return;
    IEnumEntry* const entry = enumeration->GetEntryByName(name);
    if (IsReadable(entry))
        enumeration->SetIntValue(entry->GetValue());
}

} // namespace

// The node map exists before Open and is kept when the interface comes back, so a reference from
// GetNodeMap stays good for the life of this object.
InterfaceImpl::InterfaceImpl(std::weak_ptr<IProducer> producer, const ModuleHandle& system, std::string id)
    : m_producer(std::move(producer))
    , m_system(system)
    , m_id(std::move(id))
    , m_nodeMap(std::make_shared<NodeMap>())
{}

ModuleHandle InterfaceImpl::GetModule() const
{
    // Gives a copy, so that callers can call the producer without holding the mutex.
    std::lock_guard lock(m_mutex);
    return m_module;
}

ProducerPtr InterfaceImpl::GetProducer() const
{
    std::shared_ptr<IProducer> producer = m_producer.lock();
    if (!producer)
        Raise(here.At("GetProducer"), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::InterfaceRemovedFromList());
    return PtrInternal<ProducerPtr>(std::move(producer));
}

// Coming and going

void InterfaceImpl::Open()
try {
    OpenHandle();
    const auto changing = m_cameras.LockChanges(); // events wait until the first list is complete
    // The events are opened before the first search, so a camera plugged in during the search
    // still causes one where the producer has events. The state must also be set by then, because
    // the search reads it.
    m_state = OpenEvents();
    m_releases.Start();
    try {
        // A failed search doesn't fail Open. The forced search has left isOutdated set, so
        // IsKeptCurrent is false and the client's next update searches again.
        UpdateInternalCameraList(true);
    } catch (const std::exception& failure) {
        Log(Priority::Error, ErrorMessages::InterfaceUpdateFailed(m_id, failure.what()));
    }
    if (m_cameras.Publish())
        m_cameras.SetChanged(); // the client's first update is to report these cameras
} catch (...) {
    // The ChangeLock from the block above is already released here, since a function's locals are
    // destroyed before its handler runs. Event threads that wait for that lock can therefore
    // finish while they are being stopped.
    CloseEvents();
    m_handle.Close();
    throw;
}

void InterfaceImpl::AnnounceCameras(DeviceHandlers& handlers)
{
    // Under this lock a camera is either present already and announced by the loop, or it is found
    // later and announced by that search, when the handlers are in place.
    const auto changing = m_cameras.LockChanges();
    handlers.AddInterface(GetArrivals());
    for (const SharedCamera& camera : m_cameras.GetPresent())
        Announce(ListChange::Arrival, camera);
}

std::optional<OpenModule::Observer> InterfaceImpl::FindBlockingHandle() const
{
    return m_handle.IsTakenOver() ? std::optional(m_handle.GetPredecessor()) : std::nullopt;
}

/// A handle that images have kept open while the interface was away is tried again: it usually still works. A dead one must not
/// be kept, or it would never be closed. Its features prove nothing, since producers answer them from the host's memory.
void InterfaceImpl::OpenHandle()
{
    const auto open = [&](ModuleHandle& module) {
        return module.producer->TLOpenInterface(m_system.handle, m_id.c_str(), &module.handle);
    };
    Require(m_handle.Open(OpenModule::Kind::Interface, m_system, m_id, open), here.At("InterfaceImpl"),
            "Could not initialize Interface with ID = " + m_id);
    // A handle taken over has to prove itself with a list update; if that fails, the exception
    // reaches Open, which closes it. The answer in isChanged can be dropped because Open searches
    // with force afterwards.
    if (bool8_t isChanged = 0; m_handle.IsTakenOver()) {
        FindDescription(m_handle.Get());
        Require(UpdateDeviceList(m_handle.Get(), isChanged), here.At("InterfaceImpl"), "Could not update device");
    }
    std::shared_ptr<NodeMap> nodeMap = m_nodeMap;
    if (nodeMap->GetNodeMapHandle()) // it's back: clients may hold the features, and have callbacks on them
        XmlFileUtils::ConnectNodemapToPort(m_handle.Get(), nodeMap, m_port);
    else
        XmlFileUtils::ConnectXmlToNodemap(m_handle.Get(), nodeMap, m_port);
    // Stored last, so GetModule doesn't hand out the new handle before the features are connected
    // to it.
    std::lock_guard lock(m_mutex);
    m_module = m_handle.Get();
}

InterfaceImpl::State InterfaceImpl::OpenEvents()
{
    const ModuleHandle module = GetModule();
    const auto arrivals = std::make_shared<DeviceArrivalEvents>(
        module, [this](ListChange change, const std::string& id) { OnDeviceChange(change, id); });
    {
        // Stored whether or not Start succeeds: RequireArrivals asks this object if it takes
        // handlers, and AfterRemovals uses it without a null test.
        std::lock_guard lock(m_mutex);
        m_arrivals = arrivals;
    }
    try {
        arrivals->Start();
    } catch (const Exception&) {
        // the producer has no such events: the list is kept by other means
    }

    m_moduleEvents =
        std::make_unique<ModuleEvents>(module, m_nodeMap.get(), InterfaceLoggingHandlers(), m_id, EventProcessor::AtStop::Wait);
    try {
        // EventNotification applies to the event chosen by EventSelector, so the selector has to
        // be set first.
        Select(m_nodeMap.get(), "EventSelector", "DeviceListChanged");
        Select(m_nodeMap.get(), "EventNotification", "On");
        INode* const listChanged = m_nodeMap->GetNode("EventDeviceListChanged");
        if (m_moduleEvents->HasModuleEvents() && IsReadable(listChanged))
            m_listChanges.emplace(listChanged, *this, &InterfaceImpl::OnDeviceListChanged);
    } catch (const Exception&) {
        // the interface works without this event: its list is polled
    }
    // Arrival events win when both kinds work, because they name the camera. The list-change
    // callback stays connected even then.
    if (arrivals->IsLive())
        return State::ArrivalEvents;
    return m_listChanges ? State::ListChangeEvent : State::Polled;
}

void InterfaceImpl::CloseEvents()
{
    // The watcher's steps and the event callbacks take the ChangeLock, so a caller must not hold
    // it while any of these can still be running.
    m_releases.Stop();
    if (const auto arrivals = GetArrivals())
        arrivals->Stop();
    m_moduleEvents.reset();
    // Emptying the member first makes a repeated call harmless: Release calls this directly and
    // again through Close, and the second time finds no callback.
    if (const auto callback = std::exchange(m_listChanges, std::nullopt))
        callback->End();
}

void InterfaceImpl::Close(Departure departure)
{
    // The exchange lets one caller through and turns away repeated calls, or a Close without an
    // Open. From here on IsValid is false, so clients' updates stop searching while the rest is
    // taken down.
    if (m_state.exchange(State::Closed) == State::Closed)
        return;
    CloseEvents(); // before the lock, which their threads may be waiting for
    const auto changing = m_cameras.LockChanges();
    for (const SharedCamera& camera : m_cameras.GetPresent())
        RemoveCamera(camera->GetID(), departure);
    for (const auto& [id, known] : m_known) // also those that left earlier: their devices are still open
        if (const SharedCamera camera = known.lock())
            camera->GetImpl().CloseDevice();
    m_handle.Close();
}

void InterfaceImpl::Release()
{
    // Has to come before the lock below, under which Close runs.
    CloseEvents();
    {
        std::lock_guard lock(m_mutex);
        m_arrivals.reset(); // so the removals that follow aren't announced
    }
    const auto changing = m_cameras.LockChanges();
    // This only warns. Cameras that are still in use are closed and detached all the same.
    for (const SharedCamera& camera : m_cameras.GetInUse())
        LogTrace(here.At("ClearCameraLists"), Priority::Warning,
                 "Can't clear a camera because something still holds a reference to it", VEXMORA_ERR_RESOURCE_IN_USE,
                 camera->GetImpl().GetDeviceSerialNumber());
    // Close takes the ChangeLock again while it is held here, so this relies on a lock that one
    // thread can take twice. Its events have already ended.
    Close(Departure::Closed);
    m_cameras.Clear();
    // Cameras were created with a reference to this object, and a client may keep one for longer,
    // so the tie is cut here.
    for (const auto& [id, known] : m_known)
        if (const SharedCamera camera = known.lock())
            camera->GetImpl().Detach();
    m_known.clear();
}

void InterfaceImpl::OnDeviceChange(ListChange change, const std::string& id)
{
    const bool isArrival = change == ListChange::Arrival;
    LoggerWrapper::LoggingDebug("Interface device ID = " + id + (isArrival ? " arrival" : " removal"));
    const auto changing = m_cameras.LockChanges();
    bool hasLeft = false;
    // A removal takes out the named camera first and then reads the list only if the producer
    // reports a change or it is outdated. An arrival forces the reading.
    try {
        hasLeft = !isArrival && RemoveCamera(id);
        UpdateInternalCameraList(isArrival);
    } catch (const Exception&) {
        // logged where it was raised; the next update tries again
    }
    // Logs an event without effect: an arrival whose camera isn't in the list after the update, or
    // a removal whose camera had already gone.
    if (isArrival ? !m_cameras.Find(id) : !hasLeft)
        LogTrace(here.At("SetCameraValidity"), Priority::Debug,
                 std::string("Unable to set validity flag to ") + (isArrival ? "true" : "false") + " for device ID " + id,
                 VEXMORA_ERR_INVALID_PARAMETER);
}

void InterfaceImpl::OnDeviceListChanged(INode*)
{
    const auto changing = m_cameras.LockChanges();
    UpdateInternalCameraList(true);
}

// The cameras that are there. These are called under the list's ChangeLock.

void InterfaceImpl::UpdateInternalCameraList(bool force)
{
    const Site site = here.At("UpdateInternalCameraList");
    const ModuleHandle module = GetModule();
    const GenTLProducer& producer = *module.producer;
    if (force)
        m_cameras.isOutdated = true; // stays set if the list can't be read
    bool8_t isChanged = 0;
    Require(UpdateDeviceList(module, isChanged), site, "Could not update device");
    // Without events, the producer's flag itself counts as a change for the client, even if the
    // list ends up the same, as when a camera left and returned between two updates.
    if (isChanged && !HasChangeEvents())
        m_cameras.SetChanged();
    if (!isChanged && !m_cameras.isOutdated)
        return;

    // The producer reports a change once, and the call above has used that up. If a step below
    // throws, this flag makes the next update read the list although isChanged is then 0.
    m_cameras.isOutdated = true;
    const std::vector<std::string> ids = ReadModuleIDs(
        [&](uint32_t* count) {
            Require(producer.IFGetNumDevices(module.handle, count), site, "Could not get number of devices");
        },
        [&](uint32_t index, std::string& id) {
            const auto ask = [&](auto... out) { return producer.IFGetDeviceID(module.handle, index, out...); };
            Require(ReadID(id, 100, ask), site, "Could not get device index");
        });

    // Drops cameras that nobody holds any more, and the empty entries that failed connections
    // leave behind, so the map doesn't grow with every ID ever seen.
    std::erase_if(m_known, [](const auto& known) { return known.second.expired(); });
    std::exception_ptr refusal, lack;
    // In the other states a camera can leave and return under the same ID unnoticed, so a listed
    // ID isn't proof enough and its identity features are tried.
    const auto isThere = [&](const CameraInternal& camera) {
        return m_state == State::ArrivalEvents || // these name every camera that has left
               IsAnswering(camera.GetImpl().GetDevice().GetNodeMap(), {"DeviceSerialNumber", "DeviceID"});
    };
    const auto arrived = m_cameras.Reconcile(
        ids, isThere, [&](const std::string& id) { RemoveCamera(id); },
        [&](const std::string& id) { return TryToConnect(id, refusal, lack); });
    // Announced after Reconcile has returned, so no arrival is reported from a half-built list.
    for (const SharedCamera& camera : arrived)
        Announce(ListChange::Arrival, camera);
    // One failure keeps the whole list outdated. If A is refused and B opens, B is announced now,
    // and the next update tries A again even if the producer reports no change.
    m_cameras.isOutdated = refusal || lack;
    {
        // RaiseRefusal reads this without the ChangeLock. A search without refusals stores null
        // and so clears an earlier one.
        std::lock_guard lock(m_mutex);
        m_refusal = refusal;
    }
    if (lack)
        std::rethrow_exception(lack); // after the other cameras have been added
}

/// Null when the device can't be opened: it is tried again with the next update.
/// @param refusal gets the failure when another program has the device, or it can't be reached
/// @param lack gets it when the process has no more threads or memory
InterfaceImpl::SharedCamera InterfaceImpl::TryToConnect(const std::string& id, std::exception_ptr& refusal,
                                                        std::exception_ptr& lack)
try {
    return Connect(id);
} catch (const Exception&) { // logged where it was raised
    // If two cameras are refused in one search, the later failure replaces the earlier and is the
    // one a client gets.
    refusal = std::current_exception();
    return nullptr;
} catch (const std::exception&) {
    lack = std::current_exception();
    return nullptr;
}

/// Null when held images keep the device from being opened. That is no failure: it arrives when they are released.
InterfaceImpl::SharedCamera InterfaceImpl::Connect(const std::string& id)
{
    // Creates an empty entry for a new ID. The reference stays valid if other entries are added,
    // since std::map doesn't move its elements.
    std::weak_ptr<CameraInternal>& known = m_known[id];
    SharedCamera camera = known.lock();
    try {
        if (camera)
            camera->Reconnect();
        else
            known = camera = std::make_shared<CameraInternal>(*this, id);
    } catch (const DeviceBlockedByImages& blocked) {
        // As no refusal is recorded, the list doesn't count as outdated because of this camera.
        // The retry comes from the watcher, whose step takes the ChangeLock itself and forces a
        // search.
        m_releases.Add(id, blocked.oldDevice, ReleaseWatcher::Meanwhile::Try, [this] { OnDeviceListChanged(nullptr); });
        return nullptr;
    } catch (const std::exception&) {
        // A new camera has no object to return, so its failure goes to TryToConnect. One that
        // somebody holds is returned even if reconnecting failed, with only a debug message.
        if (!camera)
            throw;
        LogTrace(here.At("UpdateInternalCameraList"), Priority::Debug, "Error re-connecting camera pointer",
                 VEXMORA_ERR_INVALID_HANDLE);
    }
    return camera;
}

bool InterfaceImpl::RemoveCamera(const std::string& id, Departure departure)
{
    // Taking the camera off the list first makes each removal count once: if an event has removed
    // it, a later call with the same ID gets null, returns false and announces nothing. The local
    // pointer keeps the camera alive for the steps below.
    const SharedCamera camera = m_cameras.Remove(id);
    if (!camera)
        return false;
    if (departure == Departure::Unplugged)
        LoggerWrapper::LoggingWarning("The camera has gone: it was unplugged, has lost its power, or restarts.",
                                      camera->GetImpl().GetDeviceSerialNumber());
    // Cleanup comes before the announcement, so handlers hear of a camera that has already been
    // shut down.
    camera->GetImpl().CleanupResource(departure);
    Announce(ListChange::Removal, camera);
    return true;
}

void InterfaceImpl::GiveUpControlLater(const std::string& deviceId, OpenModule::Observer device)
{
    // The step runs later, so it holds its own copy of the ID and looks the camera up again; if it
    // has left by then, nothing happens. CloseEvents stops the watcher before this object goes.
    m_releases.Add(deviceId, std::move(device), ReleaseWatcher::Meanwhile::Wait, [this, deviceId] {
        const auto changing = m_cameras.LockChanges();
        if (const SharedCamera camera = m_cameras.Find(deviceId))
            camera->GetImpl().GiveUpControl();
    });
}

void InterfaceImpl::Announce(ListChange change, const SharedCamera& camera) const
{
    // Null before the first Open and after Release has dropped the events; then the change passes
    // unannounced.
    if (const auto arrivals = GetArrivals())
        arrivals->FireUserCallbacks(change, PtrInternal<CameraPtr>(camera));
}

// What clients see

CameraList InterfaceImpl::GetCameras(bool update)
{
    if (update)
        UpdateCameras();
    CameraList cameras;
    for (const SharedCamera& camera : m_cameras.GetPublished())
        cameras.Add(PtrInternal<CameraPtr>(camera));
    // A refusal is raised only when the client would get nothing: with two cameras and one
    // refused, the other is returned without an exception.
    if (update && cameras.GetSize() == 0)
        RaiseRefusal();
    return cameras;
}

bool InterfaceImpl::UpdateCameras()
{
    const auto changing = m_cameras.LockChangesUnlessAwaited(); // also waits for a removal to finish
    return m_cameras.PublishAfter([&] {
        // An awaited thread gets no lock and therefore must not search; it only publishes what is
        // already known. The search is also skipped when events keep the list current.
        if (changing.lock && IsValid() && !IsKeptCurrent())
            UpdateInternalCameraList(false);
    });
}

void InterfaceImpl::RaiseRefusal() const
{
    std::exception_ptr refusal;
    {
        // Copied out first, so that nothing is thrown while the mutex is held.
        std::lock_guard lock(m_mutex);
        refusal = m_refusal;
    }
    if (refusal && IsValid() && !AwaitedThread::IsThis())
        std::rethrow_exception(refusal);
}

bool InterfaceImpl::IsCameraInUse()
{
    const auto changing = m_cameras.LockChangesUnlessAwaited();
    const auto used = m_cameras.GetInUse();
    if (used.empty())
        return false;
    // Only the first camera in use is asked for its images, for the message. The result is true
    // even if it holds none.
    if (const uint32_t images = used.front()->GetImpl().GetNumImagesInUse())
        LogTrace(here.At("IsCameraInUse"), Priority::Warning,
                 "Image cleanup is required as " + std::to_string(images) + " images are locked in the queue.",
                 VEXMORA_ERR_RESOURCE_IN_USE);
    return true;
}

void InterfaceImpl::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                                      bool requestResults, uint32_t* resultCount, ActionCommandResult* results)
{
    const Site site = here.At("SendActionCommand");
    CheckValidity(site);
    // A count of 4 without an array is refused, while a null count or a count of 0 passes without
    // one.
    if (resultCount && *resultCount > 0 && !results)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "ActionCommandStatus array cannot be NULL when piResultSize is set.");
    const ModuleHandle module = GetModule();
    // The producer works on a local count, so the caller's value changes only after a successful
    // call, and a null resultCount is allowed.
    uint32_t count = resultCount ? *resultCount : 0;
    Require(module.producer->IFSendActionCommand(module.handle, deviceKey, groupKey, groupMask, actionTime, requestResults,
                                                 &count, results),
            site, "Could not send Action Command");
    if (resultCount)
        *resultCount = count;
}

// Clients' handlers

std::shared_ptr<DeviceArrivalEvents> InterfaceImpl::GetArrivals() const
{
    // The returned share keeps the events alive while the caller uses them outside the mutex, even
    // if Release resets the member meanwhile.
    std::lock_guard lock(m_mutex);
    return m_arrivals;
}

std::shared_ptr<DeviceArrivalEvents> InterfaceImpl::RequireArrivals(const Site& site) const
{
    std::shared_ptr<DeviceArrivalEvents> arrivals = GetArrivals();
    if (!arrivals || !arrivals->IsRegistered())
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, "Device arrival/removal event is not implemented");
    return arrivals;
}

static bool IsForDevices(EventHandler& handler)
{
    // One event type covers both arrival and removal, so the class has to tell whether a handler
    // is for devices; either interface is enough.
    return dynamic_cast<IDeviceArrivalEventHandler*>(&handler) || dynamic_cast<IDeviceRemovalEventHandler*>(&handler);
}

static bool IsForInterfaces(EventHandler& handler)
{
    const EventType type = handler.GetEventType();
    return type == VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL || type == VEXMORA_EVENT_LOGGING;
}

void InterfaceImpl::RegisterEventHandler(EventHandler& handler)
{
    const Site site = here.At("RegisterEventHandler");
    if (!IsForInterfaces(handler))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be registered on interface.",
                                                  "evtHandlerToRegister"));
    // Tested after the type, so a wrong handler is reported as such even on a closed interface.
    CheckValidity(site);
    if (IsForDevices(handler))
        RequireArrivals(site)->RegisterEventHandler(handler);
    if (auto* const logging = dynamic_cast<LoggingEventHandler*>(&handler))
        RegisterLoggingEventHandler(*logging);
}

void InterfaceImpl::UnregisterEventHandler(EventHandler& handler)
{
    const Site site = here.At("UnregisterEventHandler");
    if (!IsForInterfaces(handler))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be unregistered on interface.",
                                                  "evtHandlerToUnregister"));
    // Unlike registering, this doesn't require an open interface, so a client can take its handler
    // back after Close. After Release the events are gone and RequireArrivals raises.
    if (IsForDevices(handler))
        RequireArrivals(site)->UnregisterEventHandler(handler);
    if (auto* const logging = dynamic_cast<LoggingEventHandler*>(&handler))
        UnregisterLoggingEventHandler(*logging);
}

void InterfaceImpl::RegisterLoggingEventHandler(LoggingEventHandler& handler)
{
    for (LoggingHandlers* const handlers : AllLoggingHandlers())
        handlers->Register(handler);
}

void InterfaceImpl::UnregisterLoggingEventHandler(LoggingEventHandler& handler)
{
    // Has to cover the same lists as registering, or a handler would go on being called for
    // cameras or streams.
    for (LoggingHandlers* const handlers : AllLoggingHandlers())
        handlers->Unregister(handler);
}

void InterfaceImpl::UnregisterAllLoggingEventHandlers()
{
    for (LoggingHandlers* const handlers : AllLoggingHandlers())
        handlers->UnregisterAll();
}

void InterfaceImpl::CheckValidity(const Site& site) const
{
    // Reads the atomic state, so it needs neither the mutex nor the ChangeLock.
    if (!IsValid())
        Raise(site, VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::InterfaceRemovedFromList());
}

} // namespace Vexmora

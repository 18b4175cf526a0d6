/*
 * Keeps the interfaces of one producer in step with what the producer reports, and passes them,
 * their cameras and their events on to clients. Arrival and removal events, or polling where there
 * are none, lead to UpdateInternalInterfaceList(), which reconciles the present interfaces under a
 * ChangeLock. GetInterfaces() and GetCameras() work from the published list, which
 * UpdateInterfaceList() renews. m_known keeps an interface's object after it has left, so that one
 * that comes back is opened through the same object. Start() has to come before interfaces are
 * opened, as it sets the handle they are made with.
 */
#include <transport/ProducerImpl.h>

#include <core/CPPLogger.h>
#include <core/ErrorMessages.h>
#include <core/LoggerWrapper.h>
#include <core/PtrInternal.h>
#include <gentl/ModuleInfo.h>
#include <platform/os/FailureOf.h>

#include <algorithm>
#include <cstring>

namespace Vexmora {

static const Place here{"ProducerImpl.cpp", "Vexmora::ProducerImpl::"};

namespace {

/// The clients' logging handlers of all producers, and so of the system. Never destroyed: producers may log while the process
/// ends.
LoggingHandlers& ProducerLoggingHandlers()
{
    static LoggingHandlers& handlers = *new LoggingHandlers;
    return handlers;
}

void DeliverLibraryMessage(const LoggingEventRecord& message) { ProducerLoggingHandlers().Deliver(message); }

/// The text fields of a producer's message may lack their terminating zero.
template <size_t size>
std::string ReadField(const char (&field)[size])
{
    return {field, strnlen(field, size)};
}

void DeliverProducerMessage(const GenTLLogRecord* message)
{
    if (!message || LoggingHandlers::IsDelivering()) // a handler that heard its own messages would never return
        return;
    const AwaitedThread awaited(AwaitedThread::Reason::LibraryWork); // the producer may hold locks of its own
    LoggingEventRecord record;
    record.category = ReadField(message->category);
    record.message = ReadField(message->message);
    record.ndc = ReadField(message->ndc);
    record.threadName = ReadField(message->threadName);
    record.timeStamp = ReadField(message->timeStamp);
    record.priority = message->priority;
    ProducerLoggingHandlers().Deliver(record);
}

} // namespace

// Members are initialised in the order of their declaration, so m_system has to be declared ahead
// of m_arrivals, which takes its handle. m_arrivals is shared because RemoveInterface() gives a
// share of it to the step that tells clients of a removal.
ProducerImpl::ProducerImpl(const std::string& path, const std::string& environmentVariable)
    : m_path(path)
    , m_system(path, environmentVariable)
    , m_arrivals(std::make_shared<InterfaceArrivalEvents>(
          m_system.Get(), [this](ListChange change, const std::string& id) { OnInterfaceChange(change, id); }))
{
    XmlFileUtils::ConnectXmlToNodemap(m_system.Get(), m_nodeMap, m_port);
}

void ProducerImpl::Start(std::weak_ptr<IProducer> handle)
{
    // Set before the update below, which passes it to each new interface. The constructor can't
    // have it: no weak_ptr to the producer exists until a shared owner does.
    m_handle = std::move(handle);
    m_moduleEvents = std::make_unique<ModuleEvents>(m_system.Get(), m_nodeMap.get(), ProducerLoggingHandlers(), GetProducerID());
    const auto changing = m_interfaces.LockChanges(); // events wait until the first list is complete
    // Runs ahead of the first update, which may already add an interface that can't be opened yet.
    m_releases.Start();
    try {
        m_arrivals->Start();
    } catch (const Exception&) {
        // the producer has no such events: it will be polled
    }
    // Has to be known before the first update, which refreshes interfaces only when there are no
    // events.
    m_hasArrivalEvents = m_arrivals->IsLive();
    UpdateInternalInterfaceList(true);
}

void ProducerImpl::StopInternalEventHandler()
{
    // A refusal comes before anything is stopped, so events go on as before.
    if (IsInterfaceInUse())
        Raise(here.At("StopInternalEventHandler"), VEXMORA_ERR_RESOURCE_IN_USE,
              "Can't Clear a InterfaceList because something still holds a reference to it");
    StopEvents();
}

void ProducerImpl::StopEvents()
{
    // From here on UpdateInterfaceList() asks the producer at each call again, since no event will
    // report a change.
    m_hasArrivalEvents = false;
    m_arrivals->Stop();
    m_releases.Stop();
    m_moduleEvents.reset();
}

void ProducerImpl::ReleaseInstance()
{
    const auto changing = m_interfaces.LockChanges();
    // Goes through m_known and not the present list, to reach also the interfaces that have left
    // or couldn't be opened.
    for (const auto& [id, interface] : m_known)
        interface->GetImpl().Release();
    m_known.clear();
    m_interfaces.Clear();
    // Makes the next update read the producer's list even if the producer reports no change.
    m_interfaces.isOutdated = true;
}

void ProducerImpl::Close()
{
    // Events stop first: one that came after the lists were cleared would fill them again. The
    // system closes last, as the interfaces were made with its handle.
    StopEvents();
    ReleaseInstance();
    m_system.Close();
}

// The interfaces that are there. These are called under the list's ChangeLock.

void ProducerImpl::OnInterfaceChange(ListChange change, const std::string& id)
{
    const bool isArrival = change == ListChange::Arrival;
    LoggerWrapper::LoggingDebug("System interface ID = " + id + (isArrival ? " arrival" : " removal"));
    const auto changing = m_interfaces.LockChanges();
    bool hasLeft = false;
    try {
        // A removal takes out the interface that the event names, whatever the producer's list
        // says by then. An arrival forces the list to be read, even if the producer reports no
        // change.
        hasLeft = !isArrival && RemoveInterface(id);
        UpdateInternalInterfaceList(isArrival);
    } catch (const Exception&) {
        // logged where it was raised; the next update tries again
    }
    // An arrival is looked up only after the update, so one that couldn't be opened ends up here.
    // So does the removal of an interface that an earlier update has already taken out.
    if (isArrival ? !m_interfaces.Find(id) : !hasLeft)
        LogTrace(here.At("FireUserEventCallbacks"), Priority::Debug,
                 "Unable to find interface ID " + id + " when executing interface " + (isArrival ? "arrival" : "removal") +
                     " event handler ",
                 VEXMORA_ERR_INVALID_PARAMETER);
}

/// Invalidates the cached features of an interface and gives whether it still answers. One that has gone keeps its cache, since
/// clients ask for its ID when they hear of the removal.
static bool Refresh(const InterfaceInternal& interface)
{
    const GenApi::INodeMap& nodeMap = interface.GetImpl().GetNodeMap();
    // An interface whose InterfaceID isn't readable passes as well: IsAnswering() gives false only
    // after a read has failed.
    if (!IsAnswering(&nodeMap, {"InterfaceID"}))
        return false;
    nodeMap.InvalidateNodes();
    // The second look catches an interface that goes while its cache is being invalidated.
    return IsAnswering(&nodeMap, {"InterfaceID"});
}

void ProducerImpl::UpdateInternalInterfaceList(bool force)
{
    // A default argument is evaluated where the call stands, so the failure carries the line of
    // the step that failed and not the line of this lambda.
    const auto require = [](GC_ERROR code, int line = __builtin_LINE()) {
        if (code)
            Raise(here.At("UpdateInternalInterfaceList", line), Error(code), "Could not update interfaces");
    };
    const TL_HANDLE system = m_system.Get().handle;
    if (force)
        m_interfaces.isOutdated = true; // stays set if the list can't be read
    bool8_t isChanged = 0;
    require(UpdateModuleList([&](uint64_t timeoutMs) { return GenTL().TLUpdateInterfaceList(system, &isChanged, timeoutMs); }));
    // With events nothing is refreshed: an interface that left just then would lose its cached ID before clients hear of it.
    const auto isThere = [this](const InterfaceInternal& interface) { return m_hasArrivalEvents || Refresh(interface); };
    // Nothing to reconcile. Without events the present interfaces still get their cached features
    // invalidated; the answer is dropped, so one that doesn't respond stays until the list is next
    // read.
    if (!isChanged && !m_interfaces.isOutdated) {
        for (const SharedInterface& interface : m_interfaces.GetPresent())
            isThere(*interface);
        return;
    }

    // Set until the end, so that a throw on the way makes the next update read the list again,
    // although the producer has already reported this change.
    m_interfaces.isOutdated = true;
    const std::vector<std::string> ids =
        ReadModuleIDs([&](uint32_t* count) { require(GenTL().TLGetNumInterfaces(system, count)); },
                      [&](uint32_t index, std::string& id) {
                          require(ReadID(id, 250, [&](auto... out) { return GenTL().TLGetInterfaceID(system, index, out...); }));
                      });
    // Held back until the interfaces that did open are stored and announced. If several fail this
    // way, the last failure is the one thrown.
    std::exception_ptr lack;
    // An interface that is listed but doesn't answer is removed and opened again in one pass. With
    // A and B listed, and A present but dead, A is taken out first, is then no longer found, and
    // goes through TryToOpen() like the new B; both count as arrived.
    const auto arrived = m_interfaces.Reconcile(
        ids, isThere, [&](const std::string& id) { RemoveInterface(id); },
        [&](const std::string& id) { return TryToOpen(id, lack); });
    // Handlers are called once Reconcile() has stored the new list, so they find every interface
    // that arrived with theirs.
    for (const SharedInterface& interface : arrived)
        Announce(interface);
    // With 3 IDs and 2 interfaces open, 2 < 3 keeps the list outdated, and the next update tries
    // the third again without waiting for a reported change.
    m_interfaces.isOutdated = m_interfaces.GetPresent().size() < ids.size();
    if (lack)
        std::rethrow_exception(lack);
}

/// Null when it can't be opened: it is tried again with the next update.
/// @param lack gets the failure when that isn't the producer's: the process has no more threads or memory
ProducerImpl::SharedInterface ProducerImpl::TryToOpen(const std::string& id, std::exception_ptr& lack)
{
    // Creates an empty entry for an ID seen for the first time. For one that was here before, this
    // is the object that clients may still hold.
    SharedInterface& known = m_known[id];
    if (!known)
        known = std::make_shared<InterfaceInternal>(m_handle, m_system.Get(), id);
    try {
        known->Open();
        // Drops values cached before an earlier departure. The result isn't needed: an interface
        // that has opened counts as present.
        Refresh(*known);
        return known;
    } catch (const std::exception& failure) {
        Log(Priority::Error, ErrorMessages::InterfaceUpdateFailed(id, failure.what()));
        if (!dynamic_cast<const Exception*>(&failure))
            lack = std::current_exception();
        if (const auto oldHandle = known->GetImpl().FindBlockingHandle())
            OpenAfterRelease(id, *oldHandle);
        return nullptr;
    }
}

void ProducerImpl::OpenAfterRelease(const std::string& id, const OpenModule::Observer& oldHandle)
{
    LoggerWrapper::LoggingWarning("Interface with ID = " + id +
                                  " is back, but can't be opened until the images from before its removal are released.");
    // The update is forced because the interface is already on the producer's list, which may have
    // no change to report by then. The step uses `this`, which is why StopEvents() stops
    // m_releases.
    m_releases.Add(id, oldHandle, ReleaseWatcher::Meanwhile::Try, [this] {
        const auto changing = m_interfaces.LockChanges();
        UpdateInternalInterfaceList(true);
    });
}

/// Clients hear of the interface first, then of its cameras.
void ProducerImpl::Announce(const SharedInterface& interface)
{
    m_arrivals->FireUserCallbacks(ListChange::Arrival, PtrInternal<InterfacePtr>(interface));
    interface->GetImpl().AnnounceCameras(m_deviceHandlers);
}

bool ProducerImpl::RemoveInterface(const std::string& id)
{
    // Out of the present list before it is closed, so that Find() doesn't give a closed interface.
    // The published list keeps its share until the next Publish().
    const SharedInterface interface = m_interfaces.Remove(id);
    if (!interface)
        return false;
    interface->GetImpl().Close(CameraBaseImpl::Departure::Unplugged);
    // The handle keeps the interface alive until clients have heard of its removal, and the share
    // of m_arrivals lets the step do without `this`.
    interface->GetImpl().AfterRemovals([arrivals = m_arrivals, handle = PtrInternal<InterfacePtr>(interface)] {
        arrivals->FireUserCallbacks(ListChange::Removal, handle);
    });
    return true;
}

// What clients see

InterfaceList ProducerImpl::GetInterfaces(bool update)
{
    // Without an update, clients get the list as last published, even if events have brought or
    // taken interfaces since.
    if (update)
        UpdateInterfaceList();
    InterfaceList interfaces;
    for (const SharedInterface& interface : m_interfaces.GetPublished())
        interfaces.Add(PtrInternal<InterfacePtr>(interface));
    return interfaces;
}

bool ProducerImpl::UpdateInterfaceList()
{
    const auto changing = m_interfaces.LockChangesUnlessAwaited(); // also waits for a removal to finish
    const auto before = m_interfaces.GetPublished();
    bool isChanged = false;
    // A failure waits until the lost cameras are noted below: the list is published by then, and a
    // later call would no longer see what has left.
    const std::exception_ptr failure = Os::FailureOf([&] {
        // On an awaited thread, or with the system closed, the producer isn't asked, but what
        // events have changed is still published.
        isChanged = m_interfaces.PublishAfter([&] {
            if (changing.lock && m_system.IsOpen() && (!m_hasArrivalEvents || m_interfaces.isOutdated))
                UpdateInternalInterfaceList(false);
        });
    });
    const auto interfaces = m_interfaces.GetPublished();
    // The cameras of an interface that has left are no longer searched, so their loss has to be
    // noted here. If A and B were published, only A is now, and B had 2 cameras, the cameras have
    // changed. An interface that left and came back is the same object and doesn't count.
    const bool haveLeft = std::ranges::any_of(before, [&](const SharedInterface& interface) { // cameras, with their interface
        return std::ranges::count(interfaces, interface) == 0 && interface->GetImpl().GetCameras(false).GetSize() > 0;
    });
    if (haveLeft)
        m_haveCamerasChanged = true;
    if (failure)
        std::rethrow_exception(failure);
    return isChanged;
}

CameraList ProducerImpl::GetCameras(bool updateInterfaces, bool updateCameras)
{
    if (updateCameras)
        UpdateCameras(updateInterfaces, std::launch::async);
    else if (updateInterfaces)
        UpdateInterfaceList();
    CameraList cameras;
    for (const SharedInterface& interface : m_interfaces.GetPublished())
        cameras.Append(interface->GetImpl().GetCameras(false));
    // One camera on any interface is enough to return the list; refusals are raised only when
    // there is nothing to give.
    if (updateCameras && cameras.GetSize() == 0)
        RaiseRefusal();
    return cameras;
}

bool ProducerImpl::UpdateCameras(bool updateInterfaces, std::launch polling)
{
    // If the search throws, a change it has found stays noted in m_haveCamerasChanged.
    SearchCameras(updateInterfaces, polling);
    return TakeCameraChange();
}

void ProducerImpl::SearchCameras(bool updateInterfaces, std::launch polling)
{
    if (updateInterfaces)
        UpdateInterfaceList();
    // Owns the interfaces that the tasks refer to. It is declared before `updates` and so
    // destroyed after it, and the futures of std::async wait for their running tasks when
    // destroyed.
    const auto interfaces = m_interfaces.GetPublished();
    std::vector<std::future<void>> updates;
    for (const SharedInterface& interface : interfaces) {
        InterfaceImpl& impl = interface->GetImpl();
        const bool takesTime = !impl.IsKeptCurrent() && !AwaitedThread::IsThis(); // it has to poll the producer
        // A deferred task runs on this thread, inside get(). With std::launch::async added, the
        // standard library may start a thread instead, so that slow interfaces can be polled side
        // by side. An awaited thread does all the work itself.
        const auto thread = takesTime ? polling | std::launch::deferred : std::launch::deferred;
        updates.push_back(std::async(thread, [this, &impl] {
            if (impl.UpdateCameras())
                m_haveCamerasChanged = true;
        }));
    }
    // Deferred tasks wouldn't run at all without get(). A failure on one interface doesn't keep
    // the others from being updated.
    ForAll(updates, [](std::future<void>& update) { update.get(); });
}

void ProducerImpl::RaiseRefusal() const
{
    for (const SharedInterface& interface : m_interfaces.GetPublished())
        interface->GetImpl().RaiseRefusal();
}

bool ProducerImpl::IsInterfaceInUse()
{
    const auto changing = m_interfaces.LockChangesUnlessAwaited();
    // An interface that is present, published and known has 3 shares in the library, and 3 > 1 + 1
    // + 1 is false; a fourth share means that it is in use.
    return !m_interfaces.GetInUse(1).empty(); // the 1 is the share of m_known
}

bool ProducerImpl::IsCameraInUse()
{
    const auto interfaces = m_interfaces.GetPresent();
    return std::any_of(interfaces.begin(), interfaces.end(),
                       [](const SharedInterface& interface) { return interface->GetImpl().IsCameraInUse(); });
}

void ProducerImpl::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                                     bool requestResults, uint32_t* resultCount, ActionCommandResult* results)
{
    // On entry `resultCount` gives the room in `results`, on return the number of answers. Null or
    // 0 asks for no answers, but the command is still sent on every present interface.
    const uint32_t room = resultCount ? *resultCount : 0;
    if (room > 0 && !results)
        Raise(here.At("SendActionCommand"), VEXMORA_ERR_INVALID_PARAMETER,
              "ActionCommandStatus array cannot be NULL when piResultSize is set.");
    std::vector<ActionCommandResult> answers(room);
    uint32_t total = 0;
    for (const SharedInterface& interface : m_interfaces.GetPresent()) {
        uint32_t count = room;
        interface->GetImpl().SendActionCommand(deviceKey, groupKey, groupMask, actionTime, requestResults, &count,
                                               answers.data());
        if (room == 0)
            continue;
        // With room for 5, a first interface with 3 answers and a second with 4, the second adds
        // min(4, 5 - 3) = 2 entries from results + 3. The total becomes 7, so it can exceed the
        // entries that were filled.
        if (total < room)
            std::copy_n(answers.begin(), std::min(count, room - total), results + total);
        total += count;
    }
    if (resultCount)
        *resultCount = total;
}

// Clients' handlers

/// Whether the producer has events for interfaces. Without them, a handler that isn't optional is refused.
bool ProducerImpl::HasArrivals(const Site& site, bool isOptional) const
{
    if (!m_arrivals->IsRegistered() && !isOptional)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED,
              "Interface arrival/removal event is not supported for this producer with ID = " + GetProducerID() + ".");
    return m_arrivals->IsRegistered();
}

void ProducerImpl::RegisterEventHandler(EventHandler& handler, bool updateInterfaces, bool isOptional)
{
    const Site site = here.At("RegisterEventHandler");
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL:
        // An optional handler is passed over silently where the producer has no such events.
        if (HasArrivals(site, isOptional))
            m_arrivals->RegisterEventHandler(handler);
        return;
    case VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL:
        // Runs before the handler is registered, so cameras announced by this update go only to
        // the handlers that were there already.
        if (updateInterfaces)
            UpdateInterfaceList();
        return m_deviceHandlers.Register(handler);
    default:
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be registered on producer.",
                                                  "evtHandlerToRegister"));
    }
}

void ProducerImpl::UnregisterEventHandler(EventHandler& handler, bool isOptional)
{
    const Site site = here.At("UnregisterEventHandler");
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL:
        if (HasArrivals(site, isOptional))
            m_arrivals->UnregisterEventHandler(handler);
        return;
    case VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL:
        return m_deviceHandlers.Unregister(handler);
    default:
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be unregistered on producer. ",
                                                  "evtHandlerToUnregister"));
    }
}

// Log messages

void ProducerImpl::RegisterLoggingEventHandler(LoggingEventHandler& handler)
{
    // Messages of the library itself arrive through the callback below in either case.
    if (IsOwn())
        GenTL().GCRegisterLoggingCallback(DeliverProducerMessage);
    else
        InterfaceImpl::RegisterLoggingEventHandler(handler);
    CPPLogger::GetLoggerInstance(LOGGER_LIBRARY).RegisterLoggingCallback(DeliverLibraryMessage);
    ProducerLoggingHandlers().Register(handler);
}

void ProducerImpl::UnregisterLoggingEventHandler(LoggingEventHandler& handler)
{
    if (!IsOwn())
        InterfaceImpl::UnregisterLoggingEventHandler(handler);
    ProducerLoggingHandlers().Unregister(handler);
    // The handlers are shared by all producers, so the callbacks stay until the last handler has
    // gone.
    if (!ProducerLoggingHandlers().IsEmpty())
        return;
    if (IsOwn())
        GenTL().GCUnregisterLoggingCallback(DeliverProducerMessage);
    CPPLogger::ClearLoggingCallbacks();
}

void ProducerImpl::UnregisterAllLoggingEventHandlers()
{
    ProducerLoggingHandlers().UnregisterAll(); // first: it may be refused
    if (IsOwn())
        GenTL().GCUnregisterAllLoggingCallback();
    else
        InterfaceImpl::UnregisterAllLoggingEventHandlers();
    CPPLogger::ClearLoggingCallbacks();
}

void ProducerImpl::SetLoggingCallbackPriorityLevel(VexmoraLogLevel level)
{
    // Without IsOwn() the level is ignored, and GetLoggingCallbackPriorityLevel() gives
    // VEXMORA_LOG_LEVEL_NOTSET whatever was set here.
    if (IsOwn())
        GenTL().GCSetLoggingCallbackPriorityLevel(level);
}

VexmoraLogLevel ProducerImpl::GetLoggingCallbackPriorityLevel() const
{
    int32_t level = VEXMORA_LOG_LEVEL_NOTSET;
    if (IsOwn())
        GenTL().GCGetLoggingCallbackPriorityLevel(&level);
    return VexmoraLogLevel(level);
}

} // namespace Vexmora

/*
 * Keeps the simulated interfaces and cameras, plugged in or not, beside the tree of modules that a
 * client has opened, and carries changes of the hardware over into that tree. Plugging in and
 * unplugging first change the hardware's entry, then the open modules that belong to it, and last
 * tell the client by an event. Unplugged entries stay known until a reset forgets the added ones,
 * so a camera that comes back keeps its serial number. Restarted cameras return when a later call
 * finds their time has come. Closing first takes the tree apart and then waits for streams that
 * are still writing, which can release the lock.
 */
#include <simulator/modules/Producer.h>

#include <simulator/base/Habits.h>
#include <simulator/base/Lifetime.h>
#include <simulator/base/Numbers.h>
#include <simulator/hardware/StereoFeatures.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <span>
#include <utility>

namespace Simulator {
namespace {

constexpr const char* defaultIdentity = "Vexmora GenTL Producer";

/// What is plugged in at the start, with one camera each.
struct DefaultInterface
{
    std::string_view id;
    Transport transport;
};

/// None where the environment says that made-up cameras have no business among real ones.
std::span<const DefaultInterface> DefaultInterfaces()
{
    static constexpr DefaultInterface interfaces[] = {{"SimGEV", Transport::GigEVision}, {"SimU3V", Transport::Usb3Vision}};
    const char* const wanted = std::getenv("VEXMORA_SIMULATED_CAMERAS");
    // Nothing but the exact text 0 switches the cameras off; unset or "00" leaves both interfaces
    // in.
    return wanted && std::string_view(wanted) == "0" ? std::span<const DefaultInterface>() : interfaces;
}

constexpr const char* defaultCamera = "/Cam0";
constexpr const char* stereoCamera = "SimGEV/Stereo"; ///< plugged in when a client asks for it

std::string_view FirstPart(std::string_view path) { return path.substr(0, path.find('/')); }

/// The path of the camera that a longer path belongs to.
std::string_view CameraPart(std::string_view path)
{
    const size_t slash = path.find('/');
    // Cuts before the second slash: "SimGEV/Cam0/x" gives "SimGEV/Cam0". A path with one slash
    // comes back whole, since the search then yields npos.
    return slash == path.npos ? path : path.substr(0, path.find('/', slash + 1));
}

std::string ListChange(const std::string& id, bool arrived)
{
    const LIST_CHANGE_DATA head{arrived, 0};
    std::string data(sizeof head, '\0');
    std::memcpy(data.data(), &head, sizeof head);
    const std::string given = Habits::GivenId(id);
    // The text follows the head directly, and the added 1 takes its terminating zero along: an
    // identifier of 6 characters adds 7 bytes.
    return data.append(given.c_str(), given.size() + 1);
}

OpenModule* FindBelow(OpenModule* module, const Port& port)
{
    // A module that is gone doesn't match even if its port does. A client may still hold the old
    // handle of a camera that was plugged in again and opened anew, and the search has to reach
    // the new module.
    if (!module || (&module->ThePort() == &port && !module->isGone))
        return module;
    for (OpenModule* child : module->children) {
        if (OpenModule* found = FindBelow(child, port))
            return found;
    }
    return nullptr;
}

void LeaveAll(OpenModule& module)
{
    // Children go first, because a stream that lets go still takes itself off its device's list
    // and wakes the device's other streams.
    for (OpenModule* child : module.children)
        LeaveAll(*child);
    module.Leave();
}

} // namespace

Producer& Producer::Get()
{
    // The constructor hands `this` to callbacks of the registers and cameras, so the object has to
    // stay at the address where it was built.
    static Producer& producer = Lifetime::UntilUnload([] { return Producer(); });
    return producer;
}

Producer::Producer()
    : identity(defaultIdentity)
    , m_system({"sys", defaultIdentity, "TLSystem", "SystemPort", "Simulator", "Mixed"},
               ModuleFeatures(ModuleKind::System, Transport::GigEVision, HotPlug::Event), false)
{
    SetSystemModule();
    PlugDefaults();
}

void Producer::SetSystemModule()
{
    Registers& registers = m_system.registers;
    registers.Compute("TLID", [this] { return identity; });
    registers.React("SimulatorPlugStereoCamera", [this] {
        const std::string id(FirstPart(stereoCamera));
        if (!FindInterface(id))
            Plug({id, TransportOf(id), HotPlug::Event});
        // Looked up only now, because plugging in may just have created the interface. A camera
        // that is plugged in already is left as it is, so the command can be repeated.
        const Interface::Place* place = RequireKnown(id).Find(stereoCamera);
        if (!place || !place->isPlugged)
            Plug(stereoCamera, {}, StereoFeatures::allStreams);
    });
    // The highest index, not the count: two interfaces give 1. With none, the signed subtraction
    // gives -1, which is raised to 0; in size_t it would wrap to a huge number.
    registers.Compute("InterfaceSelectorLimit", [this] { return std::max<int64_t>(int64_t(PluggedInterfaces().size()) - 1, 0); });
    for (const char* feature : {"InterfaceID", "InterfaceDisplayName"}) {
        registers.Compute(feature, [this, feature] {
            const std::vector<std::string> interfaces = PluggedInterfaces();
            // The selector can point past the end after an interface was unplugged, and a negative
            // value turns into a huge one here. Both answer with an empty text.
            const auto selected = size_t(m_system.registers.Integer("InterfaceSelector"));
            return selected < interfaces.size() ? FindInterface(interfaces[selected])->ThePort().registers.Text(feature)
                                                : std::string();
        });
    }
}

Lock Producer::EnterOpen()
{
    Lock lock = Enter();
    if (!m_isOpen)
        Refuse(GC_ERR_NOT_INITIALIZED, "The producer isn't initialised");
    // No thread brings restarted cameras back; each call that enters here does it first, so it
    // already sees those whose time is up.
    EndRestarts();
    return lock;
}

void Producer::Open()
{
    if (m_isOpen)
        Refuse(GC_ERR_RESOURCE_IN_USE, "The producer is initialised already");
    m_isOpen = true;
    Lifetime::SetInUse(true);
}

void Producer::Close(Lock& lock)
{
    // Cleared before the modules are closed: closing can release the lock, and calls that enter
    // through EnterOpen meanwhile must be refused.
    m_isOpen = false;
    logCallbacks.clear();
    if (openSystem)
        CloseModule(*openSystem, lock);
    Lifetime::SetInUse(m_isOpen); // another thread may have opened it again while the modules were closed
}

void Producer::CloseModule(OpenModule& closing, Lock& lock)
{
    if (closing.parent)
        std::erase(closing.parent->children, &closing);
    if (&closing == openSystem)
        openSystem = nullptr;
    // Keeps the modules alive once their handles are gone. Finish can release the lock, so it runs
    // after the whole tree is disconnected, and no other thread meets a half-closed one.
    std::vector<std::shared_ptr<OpenModule>> closed;
    Disconnect(closing, closed);
    for (const std::shared_ptr<OpenModule>& module : closed) {
        if (auto* stream = dynamic_cast<OpenStream*>(module.get()))
            stream->Finish(lock);
    }
}

/// For a module and everything below it: removes the handles, ends the waits and lets go of the hardware.
void Producer::Disconnect(OpenModule& module, std::vector<std::shared_ptr<OpenModule>>& closed)
{
    closed.push_back(Share(module));
    Remove(module);
    for (OpenModule* child : std::exchange(module.children, {}))
        Disconnect(*child, closed);
    // An event and its module hold shared pointers to each other. Emptying the map breaks that
    // circle; otherwise neither would ever be freed.
    for (const auto& [type, event] : std::exchange(module.events, {})) {
        event->Close();
        Remove(*event);
    }
    if (const auto* stream = dynamic_cast<OpenStream*>(&module)) {
        // This takes away only the handles. The memory stays with the stream, because a call may
        // still be writing into it until Finish returns.
        for (const std::shared_ptr<Buffer>& buffer : stream->Announced())
            Remove(*buffer);
    }
    module.Leave();
}

std::vector<std::string> Producer::PluggedInterfaces() const
{
    std::vector<std::string> ids;
    for (const std::shared_ptr<Interface>& interface_ : m_interfaces) {
        if (interface_->isPlugged)
            ids.push_back(interface_->About().id);
    }
    return ids;
}

std::shared_ptr<Interface> Producer::FindKnown(std::string_view id) const
{
    const auto found = std::ranges::find_if(m_interfaces, [id](const auto& one) { return one->About().id == id; });
    return found == m_interfaces.end() ? nullptr : *found;
}

Interface& Producer::RequireKnown(std::string_view id) const
{
    const std::shared_ptr<Interface> known = FindKnown(id);
    if (!known)
        Refuse(GC_ERR_INVALID_ID, "No such interface: " + std::string(id));
    return *known;
}

std::shared_ptr<Interface> Producer::FindInterface(std::string_view id) const
{
    const std::shared_ptr<Interface> known = FindKnown(id);
    return known && known->isPlugged ? known : nullptr;
}

Transport Producer::TransportOf(std::string_view id) const
{
    const std::shared_ptr<Interface> known = FindKnown(id);
    return known ? known->About().transport : Transport::GigEVision;
}

Camera& Producer::FindCamera(std::string_view path) const
{
    // Finds unplugged cameras too, as long as their place is known; Restart relies on this right
    // after unplugging one.
    const Interface::Place* place = RequireKnown(FirstPart(path)).Find(CameraPart(path));
    if (!place)
        Refuse(GC_ERR_INVALID_ID, "No such camera: " + std::string(path));
    return *place->camera;
}

Port& Producer::FindPort(std::string_view path)
{
    if (path == "sys")
        return m_system;
    if (path.find('/') == path.npos)
        return RequireKnown(path).ThePort();
    Camera& camera = FindCamera(path);
    if (camera.Device().About().path == path)
        return camera.Device();
    if (camera.Remote().About().path == path)
        return camera.Remote();
    for (size_t i = 0; i < camera.StreamCount(); ++i) {
        if (camera.StreamPort(i).About().path == path)
            return camera.StreamPort(i);
    }
    Refuse(GC_ERR_INVALID_ID, "No such module: " + std::string(path));
}

OpenModule* Producer::FindOpen(const Port& port) const { return FindBelow(openSystem, port); }

void Producer::PlugDefaults()
{
    for (const auto& [id, transport] : DefaultInterfaces()) {
        const Interface::Model model{std::string(id), transport, HotPlug::Event};
        const std::string camera = model.id + defaultCamera;
        std::shared_ptr<Interface> present = FindInterface(model.id);
        // An interface that a command has plugged in with other properties under a default name
        // makes way for the default one.
        if (present && present->About() != model) {
            Unplug(model.id);
            present = nullptr;
        }
        if (!present)
            Plug(model);
        Interface& interface_ = RequireKnown(model.id);
        const Interface::Place* place = interface_.Find(camera);
        const auto isOther = [&](const Camera::Model& about) { return about.transport != model.transport || about.streams != 1; };
        // Unplug clears the flag but keeps the entry, so `place` stays valid and the next
        // condition plugs the camera in again with the default properties.
        if (place && place->isPlugged && isOther(place->camera->About()))
            Unplug(camera);
        if (!place || !place->isPlugged)
            Plug(camera, model.transport, 1);
        interface_.ThePort().Reset();
        FindCamera(camera).Reset();
    }
}

void Producer::Reset()
{
    identity = defaultIdentity;
    logLevel = allLogLevels;
    // Must be emptied before interfaces are forgotten, because EndRestarts raises Failure for a
    // camera whose interface is no longer known.
    m_restarting.clear();
    m_system.Reset();
    // Goes through a copy, since ForgetAdditions erases from the list. The copy also keeps an
    // erased interface alive while its identifier is still in use.
    for (const std::shared_ptr<Interface>& interface_ : std::vector(m_interfaces))
        ForgetAdditions(*interface_);
    // The default cameras keep their places and serial numbers, so counting goes on behind them:
    // with two of them, the next new camera gets 23010003.
    m_cameras = int(DefaultInterfaces().size());
    PlugDefaults();
}

/// Unplugs what commands have added. Whatever is plugged in under these names later is new.
void Producer::ForgetAdditions(Interface& interface_)
{
    const std::string& id = interface_.About().id;
    const bool stays = std::ranges::count(DefaultInterfaces(), id, &DefaultInterface::id) > 0;
    const auto isAdded = [&](const std::string& camera) { return !stays || camera != id + defaultCamera; };
    for (const std::string& camera : interface_.PluggedCameras()) {
        if (isAdded(camera))
            Unplug(camera);
    }
    std::erase_if(interface_.places, [&](const Interface::Place& place) { return isAdded(place.camera->About().path); });
    if (stays)
        return;
    if (interface_.isPlugged)
        Unplug(id);
    std::erase(m_interfaces, FindKnown(id));
}

void Producer::Plug(const Interface::Model& model)
{
    if (FindInterface(model.id))
        Refuse(GC_ERR_RESOURCE_IN_USE, model.id + " is plugged in already");
    const std::shared_ptr<Interface> old = FindKnown(model.id);
    // The same properties bring back the same object with its state. Other properties need a new
    // one, which takes over the places and the old position in the list.
    const std::shared_ptr<Interface> interface_ = old && old->About() == model ? old : std::make_shared<Interface>(model);
    if (!old) {
        m_interfaces.push_back(interface_);
    } else if (interface_ != old) {
        interface_->places = old->places;
        std::ranges::replace(m_interfaces, old, interface_);
    }
    interface_->isPlugged = true;
    for (OpenModule* child : openSystem ? openSystem->children : std::vector<OpenModule*>()) {
        auto& open = dynamic_cast<OpenInterface&>(*child);
        if (open.source->About().id == model.id) { // a client that still has it open goes on with it
            open.source = interface_;
            open.isGone = false;
            open.devices.isChanged = true;
        }
    }
    TellInterfaceChange(model.id, true);
}

void Producer::Plug(const std::string& path, std::optional<Transport> transport, std::optional<int> streams)
{
    Interface& interface_ = RequireKnown(FirstPart(path));
    Interface::Place* place = interface_.Find(path);
    if (place && place->isPlugged)
        Refuse(GC_ERR_RESOURCE_IN_USE, path + " is plugged in already");
    constexpr int firstSerial = 23010001;
    // What the caller leaves open comes from the camera last known under this path, or else from
    // the interface, with one stream. The serial number is kept even if the properties change and
    // a new Camera is made.
    Camera::Model model{path, place ? place->camera->About().serial : std::to_string(firstSerial + m_cameras),
                        transport.value_or(place ? place->camera->About().transport : interface_.About().transport),
                        streams.value_or(place ? place->camera->About().streams : 1)};
    if (!place) {
        ++m_cameras;
        place = &interface_.places.emplace_back();
    }
    if (!place->camera || place->camera->About() != model)
        place->camera = std::make_shared<Camera>(std::move(model));
    place->camera->onRestart = [this, path] { Restart(path); };
    place->isPlugged = true;
    TellDeviceChange(interface_, path, true);
}

void Producer::Restart(const std::string& camera)
{
    constexpr std::chrono::milliseconds duration(500);
    Unplug(camera);
    FindCamera(camera).SwitchOn();
    m_restarting.emplace_back(Clock::now() + duration, camera);
}

void Producer::EndRestarts()
{
    // Every restart lasts equally long, so the list is in order of time and a look at its front is
    // enough.
    while (!m_restarting.empty() && m_restarting.front().first <= Clock::now()) {
        const std::string camera = std::move(m_restarting.front().second);
        m_restarting.pop_front();
        const Interface::Place* place = RequireKnown(FirstPart(camera)).Find(camera);
        if (place && !place->isPlugged) // a command may have plugged it in already
            Plug(camera, {}, {});
    }
}

void Producer::Unplug(std::string_view path)
{
    Interface& interface_ = RequireKnown(FirstPart(path));
    if (path.find('/') == path.npos) {
        if (!interface_.isPlugged)
            Refuse(GC_ERR_INVALID_ID, std::string(path) + " isn't plugged in");
        // The cameras' own flags stay set, so they are there again as soon as the interface is
        // plugged in.
        interface_.isPlugged = false;
        for (const Interface::Place& place : interface_.places)
            place.camera->StopSending();
        if (OpenModule* open = FindOpen(interface_.ThePort()))
            LeaveAll(*open);
        return TellInterfaceChange(interface_.About().id, false);
    }
    Interface::Place* place = interface_.Find(path);
    if (!place || !place->isPlugged)
        Refuse(GC_ERR_INVALID_ID, std::string(path) + " isn't plugged in");
    place->isPlugged = false;
    place->camera->StopSending();
    if (OpenModule* open = FindOpen(place->camera->Device()))
        LeaveAll(*open);
    TellDeviceChange(interface_, std::string(path), false);
}

void Producer::TellInterfaceChange(const std::string& id, bool arrived)
{
    if (!openSystem)
        return;
    openSystem->interfaces.isChanged = true;
    openSystem->Fire(EVENT_VEXMORA_INTERFACE_CHANGE, ListChange(id, arrived));
}

void Producer::TellDeviceChange(Interface& interface_, const std::string& path, bool arrived)
{
    auto* open = dynamic_cast<OpenInterface*>(FindOpen(interface_.ThePort()));
    if (!open)
        return;
    open->devices.isChanged = true;
    const HotPlug hotPlug = interface_.About().hotPlug;
    // The first kind of event names the camera. The second carries just a number, and only if
    // notification is switched on, so the client has to fetch the list again. With any other kind
    // nothing is sent and only the mark on the list tells of the change.
    if (hotPlug == HotPlug::Event)
        open->Fire(EVENT_VEXMORA_DEVICE_CHANGE, ListChange(path, arrived));
    else if (hotPlug == HotPlug::ModuleEvent && interface_.ThePort().registers.Integer("EventNotification"))
        open->Fire(EVENT_MODULE, NumberBytes(deviceListChangedEvent, 8, false));
}

} // namespace Simulator

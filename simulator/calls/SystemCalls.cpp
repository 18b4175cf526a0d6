/*
 * Opens and closes the library, the system, its interfaces and their devices, and answers
 * questions about them. A client works downwards: it updates a list, reads identifiers from it by
 * index, and opens a module by identifier, which yields the handle for the next level. The lists
 * are snapshots kept in the open module above, while lookups by identifier go to the interfaces
 * and cameras themselves. Opening refuses what is open already, and an open module holds its
 * parent. Identifiers pass through Habits on their way out and back in.
 */
#include <simulator/base/Habits.h>
#include <simulator/calls/Calls.h>

#include <thread>

namespace Simulator::Calls {
namespace {

// Serves both GCGetInfo, which needs no open system, and TLGetInfo. It takes no lock itself; its
// callers hold it.
void TellAboutSystem(int32_t cmd, Answer answer)
{
    Producer& producer = Producer::Get();
    const Registers& registers = producer.System().registers;
    switch (cmd) {
    case TL_INFO_ID:
        return answer.Text(producer.identity);
    case TL_INFO_VENDOR:
        return answer.Text(registers.Text("TLVendorName"));
    case TL_INFO_MODEL:
        return answer.Text(registers.Text("TLModelName"));
    case TL_INFO_VERSION:
        return answer.Text(registers.Text("TLVersion"));
    case TL_INFO_TLTYPE:
        return answer.Text("Mixed");
    case TL_INFO_NAME:
    case TL_INFO_PATHNAME:
        return answer.Text(registers.Text("TLFileName"));
    case TL_INFO_DISPLAYNAME:
        return answer.Text(registers.Text("TLDisplayName"));
    case TL_INFO_CHAR_ENCODING:
        return answer.Int32(1);
    case TL_INFO_GENTL_VER_MAJOR:
        return answer.Int32(registers.Integer("GenTLVersionMajor"));
    case TL_INFO_GENTL_VER_MINOR:
        return answer.Int32(registers.Integer("GenTLVersionMinor"));
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of a system");
    }
}

// Takes the interface itself, not an open module, so it also works for one that is known just by
// its identifier.
void TellAboutInterface(Interface& interface_, int32_t cmd, Answer answer)
{
    switch (cmd) {
    case INTERFACE_INFO_ID:
        return answer.Text(Habits::GivenId(interface_.About().id));
    case INTERFACE_INFO_DISPLAYNAME:
        return answer.Text(interface_.ThePort().registers.Text("InterfaceDisplayName"));
    case INTERFACE_INFO_TLTYPE:
        return answer.Text(ShortName(interface_.About().transport));
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of an interface");
    }
}

// Takes the camera, so IFGetDeviceInfo can ask before the device is opened and DevGetInfo
// afterwards, with the same answers.
void TellAboutDevice(Camera& camera, int32_t cmd, Answer answer)
{
    const Registers& registers = camera.Device().registers;
    switch (cmd) {
    case DEVICE_INFO_ID:
        return answer.Text(Habits::GivenId(camera.About().path));
    case DEVICE_INFO_VENDOR:
        return answer.Text(registers.Text("DeviceVendorName"));
    case DEVICE_INFO_MODEL:
        return answer.Text(registers.Text("DeviceModelName"));
    case DEVICE_INFO_TLTYPE:
        return answer.Text(ShortName(camera.About().transport));
    case DEVICE_INFO_DISPLAYNAME:
        return answer.Text(registers.Text("DeviceDisplayName"));
    case DEVICE_INFO_ACCESS_STATUS:
        return answer.Int32(registers.Integer("DeviceAccessStatus"));
    case DEVICE_INFO_USER_DEFINED_NAME:
        return answer.Text(registers.Text("DeviceUserID"));
    case DEVICE_INFO_SERIAL_NUMBER:
        return answer.Text(registers.Text("DeviceSerialNumber"));
    case DEVICE_INFO_VERSION:
        return answer.Text(registers.Text("DeviceVersion"));
    case DEVICE_INFO_TIMESTAMP_FREQUENCY:
        // Must use the same divisor as BUFFER_INFO_TIMESTAMP, or clients would turn timestamps
        // into wrong times. If a tick were 8 ns, this would be 125,000,000 per second; without
        // ticks it is 1,000,000,000.
        return answer.Uint64(1'000'000'000 / (Habits::Has(Habits::Ticks) ? Habits::nanosecondsPerTick : 1));
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of a device");
    }
}

/// Looking for modules takes some producers a while. They give up when that is longer than the client wants to wait.
void Search(uint64_t timeoutMs)
{
    constexpr uint64_t neededMs = 50;
    if (!Habits::Has(Habits::SlowUpdate))
        return;
    // Waits for the shorter of the two times. A timeout of 20 ms waits 20 ms and is then refused;
    // one of 50 ms or more waits 50 ms and succeeds.
    std::this_thread::sleep_for(std::chrono::milliseconds(std::min(timeoutMs, neededMs)));
    if (timeoutMs < neededMs)
        Refuse(GC_ERR_TIMEOUT, "The search isn't finished");
}

/// Brings a list up to date and answers whether it has changed.
void Update(ModuleList& list, std::vector<std::string> ids, bool8_t* changed)
{
    // The flag has to be read before it is cleared below. A client that passes null doesn't learn
    // of the change, and the next update won't report it either.
    if (changed)
        *changed = list.isChanged;
    list.ids = std::move(ids);
    list.isChanged = false;
}

// The reference points into the list, so use it while the lock is held and before the next update
// replaces the identifiers.
const std::string& At(const ModuleList& list, uint32_t index)
{
    if (index >= list.ids.size())
        Refuse(GC_ERR_INVALID_INDEX, "There are only " + std::to_string(list.ids.size()));
    return list.ids[index];
}

// For calls that need the interface to be there. Closing it, asking about it and asking for its
// parent enter plainly, so they don't refuse an unplugged interface.
Entered<OpenInterface> EnterPresent(IF_HANDLE handle)
{
    Entered<OpenInterface> entered = Enter<OpenInterface>(handle);
    if (entered.object.isGone)
        Refuse(GC_ERR_IO, "The interface is unplugged");
    return entered;
}

// Answers a shared pointer, so TLOpenInterface can pass the interface on to the module it opens.
std::shared_ptr<Interface> FindPluggedInterface(const char* id)
{
    std::shared_ptr<Interface> found = Producer::Get().FindInterface(Habits::OwnId(id ? id : ""));
    if (!found)
        Refuse(GC_ERR_INVALID_ID, "No such interface");
    return found;
}

std::shared_ptr<Camera> FindPluggedCamera(OpenInterface& interface_, const char* id)
{
    const Interface::Place* place = id ? interface_.source->Find(Habits::OwnId(id)) : nullptr;
    // An interface also keeps places whose camera is unplugged, so finding the place isn't enough.
    if (!place || !place->isPlugged)
        Refuse(GC_ERR_INVALID_ID, "No such device on this interface");
    return place->camera;
}

} // namespace

void GCGetInfo(int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const Lock lock = Producer::Get().EnterOpen();
    TellAboutSystem(cmd, {type, buffer, size});
}

void GCInitLib()
{
    // Uses Enter where other calls use EnterOpen, because this is the call that opens the library.
    const Lock lock = Producer::Get().Enter();
    Producer::Get().Open();
}

void GCCloseLib()
{
    Lock lock = Producer::Get().EnterOpen();
    Producer::Get().Close(lock);
}

void TLOpen(TL_HANDLE* system)
{
    Producer& producer = Producer::Get();
    const Lock lock = producer.EnterOpen();
    RequirePlace(system);
    // One system can be open at a time, and openSystem being set is the sign of it.
    if (producer.openSystem)
        Refuse(GC_ERR_RESOURCE_IN_USE, "The system is open already");
    // openSystem is a plain pointer and keeps nothing alive; the system has to be held by the
    // producer it was added to.
    producer.openSystem = producer.Add(std::make_shared<OpenSystem>(producer.System())).get();
    *system = producer.openSystem->handle;
}

void TLClose(TL_HANDLE system)
{
    auto [lock, open] = Enter<OpenSystem>(system);
    Producer::Get().CloseModule(open, lock);
}

void TLGetInfo(TL_HANDLE system, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto entered = Enter<OpenSystem>(system);
    TellAboutSystem(cmd, {type, buffer, size});
}

void TLUpdateInterfaceList(TL_HANDLE system, bool8_t* changed, uint64_t timeoutMs)
{
    // Waits before entering, so the lock is free meanwhile and other threads can go on. It also
    // means that a timeout is reported before the handle is looked at.
    Search(timeoutMs);
    const auto [lock, open] = Enter<OpenSystem>(system);
    Update(open.interfaces, Producer::Get().PluggedInterfaces(), changed);
}

void TLGetNumInterfaces(TL_HANDLE system, uint32_t* count)
{
    // Counts the list as of the last update, not what is plugged in now. Indexes thus keep their
    // meaning until the client updates again.
    const auto [lock, open] = Enter<OpenSystem>(system);
    RequirePlace(count);
    *count = uint32_t(open.interfaces.ids.size());
}

void TLGetInterfaceID(TL_HANDLE system, uint32_t index, char* id, size_t* size)
{
    const auto [lock, open] = Enter<OpenSystem>(system);
    Answer(id, size).Text(Habits::GivenId(At(open.interfaces, index)));
}

void TLGetInterfaceInfo(TL_HANDLE system, const char* id, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto entered = Enter<OpenSystem>(system);
    // Looks the interface up by its identifier, not in the system's list, so it doesn't depend on
    // an earlier update.
    TellAboutInterface(*FindPluggedInterface(id), cmd, {type, buffer, size});
}

void TLOpenInterface(TL_HANDLE system, const char* id, IF_HANDLE* interface_)
{
    const auto [lock, open] = Enter<OpenSystem>(system);
    RequirePlace(interface_);
    std::shared_ptr<Interface> source = FindPluggedInterface(id);
    // Has to come before the new module is made, since that takes over source and leaves it empty.
    if (Producer::Get().FindOpen(source->ThePort()))
        Refuse(GC_ERR_RESOURCE_IN_USE, "The interface is open already");
    *interface_ = Producer::Get().Add(std::make_shared<OpenInterface>(std::move(source), Share(open)))->handle;
}

void IFClose(IF_HANDLE interface_)
{
    auto [lock, open] = Enter<OpenInterface>(interface_);
    Producer::Get().CloseModule(open, lock);
}

void IFGetInfo(IF_HANDLE interface_, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = Enter<OpenInterface>(interface_);
    TellAboutInterface(*open.source, cmd, {type, buffer, size});
}

void IFGetParentTL(IF_HANDLE interface_, TL_HANDLE* system)
{
    const auto [lock, open] = Enter<OpenInterface>(interface_);
    RequirePlace(system);
    *system = open.parent->handle;
}

void IFUpdateDeviceList(IF_HANDLE interface_, bool8_t* changed, uint64_t timeoutMs)
{
    // As in TLUpdateInterfaceList, the wait happens without the lock. Whether the interface is
    // still plugged in is tested afterwards, so unplugging during the wait is noticed.
    Search(timeoutMs);
    const auto [lock, open] = EnterPresent(interface_);
    Update(open.devices, open.source->PluggedCameras(), changed);
}

void IFGetNumDevices(IF_HANDLE interface_, uint32_t* count)
{
    const auto [lock, open] = EnterPresent(interface_);
    RequirePlace(count);
    *count = uint32_t(open.devices.ids.size());
}

void IFGetDeviceID(IF_HANDLE interface_, uint32_t index, char* id, size_t* size)
{
    const auto [lock, open] = EnterPresent(interface_);
    Answer(id, size).Text(Habits::GivenId(At(open.devices, index)));
}

void IFGetDeviceInfo(IF_HANDLE interface_, const char* id, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = EnterPresent(interface_);
    TellAboutDevice(*FindPluggedCamera(open, id), cmd, {type, buffer, size});
}

void IFOpenDevice(IF_HANDLE interface_, const char* id, int32_t access, DEV_HANDLE* device)
{
    const auto [lock, open] = EnterPresent(interface_);
    RequirePlace(device);
    std::shared_ptr<Camera> camera = FindPluggedCamera(open, id);
    // A range check: a number outside NONE to EXCLUSIVE is refused before the device is tested for
    // being in use.
    if (access < DEVICE_ACCESS_NONE || access > DEVICE_ACCESS_EXCLUSIVE)
        Refuse(GC_ERR_INVALID_PARAMETER, "Unknown access flags");
    // There are two ways to be in use: the camera's own register says that it is busy, or this
    // producer has it open. Both give the client the same code.
    const bool isBusy = camera->Device().registers.Integer("DeviceAccessStatus") == DEVICE_ACCESS_STATUS_BUSY;
    if (isBusy || Producer::Get().FindOpen(camera->Device()))
        Refuse(GC_ERR_RESOURCE_IN_USE, "The device is open already");
    *device = Producer::Get().Add(std::make_shared<OpenDevice>(std::move(camera), Share(open), access))->handle;
}

/// Triggers every camera whose keys and mask fit the action command, and collects their answers.
void IFSendActionCommand(IF_HANDLE interface_, uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t, bool8_t flag,
                         uint32_t* piResultSize, ActionCommandResult* results)
{
    const auto [lock, open] = EnterPresent(interface_);
    // If either pointer is null there is no room, so nothing is written to results, though the
    // cameras are still triggered.
    const uint32_t room = piResultSize && results ? *piResultSize : 0;
    uint32_t answers = 0;
    for (const Interface::Place& place : open.source->places) {
        Camera& camera = *place.camera;
        // Action commands reach just plugged cameras on GigE Vision; others on the interface are
        // passed over without an error.
        const bool canHear = place.isPlugged && camera.About().transport == Transport::GigEVision;
        if (!canHear || !camera.AcceptsAction(deviceKey, groupKey, groupMask))
            continue;
        // Happens whether or not answers are wanted; flag decides only about the results.
        camera.Trigger(Clock::now(), "Action0");
        if (flag && answers < room)
            results[answers] = {uint32_t(camera.Remote().registers.Integer("GevCurrentIPAddress")), GC_ERR_SUCCESS};
        // Counts past the room too. With room for 1 and three cameras triggered, one result is
        // written and the count is 3. Without the flag it stays 0.
        answers += flag != 0;
    }
    if (piResultSize)
        *piResultSize = answers;
}

void DevClose(DEV_HANDLE device)
{
    auto [lock, open] = Enter<OpenDevice>(device);
    Producer::Get().CloseModule(open, lock);
}

void DevGetInfo(DEV_HANDLE device, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = Enter<OpenDevice>(device);
    TellAboutDevice(*open.source, cmd, {type, buffer, size});
}

void DevGetParentIF(DEV_HANDLE device, IF_HANDLE* interface_)
{
    const auto [lock, open] = Enter<OpenDevice>(device);
    RequirePlace(interface_);
    *interface_ = open.parent->handle;
}

void DevGetPort(DEV_HANDLE device, PORT_HANDLE* remote)
{
    const auto [lock, open] = Enter<OpenDevice>(device);
    RequirePlace(remote);
    if (open.access == DEVICE_ACCESS_NONE)
        Refuse(GC_ERR_ACCESS_DENIED, "The device was opened without access to the camera");
    // The remote module is made on the first request and its handle kept, so later requests get
    // the same handle instead of a second module.
    if (!open.remote)
        open.remote = Producer::Get().Add(std::make_shared<OpenRemote>(Share(open)))->handle;
    *remote = open.remote;
}

} // namespace Simulator::Calls

/*
 * Connects what a client has opened with the simulated hardware behind it. Events travel from the
 * hardware through Fire into the queue of a registered event, whose waiting calls are then woken.
 * Frames are not pushed by a timer: a caller lets time pass, the device asks its camera which
 * frames are due and hands each one to its open streams. Leave cuts the link to the hardware,
 * after which a device delivers nothing more.
 */
#include <simulator/modules/OpenModules.h>

#include <simulator/base/Habits.h>
#include <simulator/modules/OpenStream.h>
#include <simulator/modules/Producer.h>

#include <algorithm>
#include <utility>

namespace Simulator {

void Event::Push(std::string data)
{
    queue.push_back(std::move(data));
    ++fired;
    wake.notify_all();
}

void Event::Kill()
{
    // Without a waiting call the kill is kept as a flag, not counted, so two kills in a row before
    // the next wait leave the same state as one.
    if (waiting > 0)
        ++kills;
    else
        killNext = true;
    wake.notify_all();
}

void Event::Close()
{
    if (waiting > 0)
        Habits::NoteBreach("an event was unregistered while a call waited for it");
    isClosed = true;
    wake.notify_all();
}

bool OpenModule::Offers(int32_t eventType) const { return std::ranges::find(m_kinds, eventType) != m_kinds.end(); }

void OpenModule::Fire(int32_t eventType, std::string data)
{
    // An event that the client hasn't registered is dropped here and isn't kept for a later
    // registration.
    const auto event = events.find(eventType);
    if (event != events.end())
        event->second->Push(std::move(data));
}

void OpenModule::Wake()
{
    for (const auto& [type, event] : events)
        event->wake.notify_all();
}

void OpenModule::Leave()
{
    // Unplugging and closing can both come here for the same module. The flag is set before
    // Release runs, so the hardware is let go once.
    if (!std::exchange(isGone, true))
        Release();
}

OpenSystem::OpenSystem(Port& port)
    : OpenModule(nullptr, {EVENT_ERROR, EVENT_MODULE, EVENT_VEXMORA_INTERFACE_CHANGE})
    , m_port(port)
{}

OpenInterface::OpenInterface(std::shared_ptr<Interface> source, std::shared_ptr<OpenModule> system)
    : OpenModule(std::move(system), {EVENT_ERROR, EVENT_MODULE, EVENT_VEXMORA_DEVICE_CHANGE})
    , source(std::move(source))
{}

bool OpenInterface::Offers(int32_t eventType) const
{
    const bool tellsOfDevices = source->About().hotPlug == HotPlug::Event;
    return OpenModule::Offers(eventType) && (eventType != EVENT_VEXMORA_DEVICE_CHANGE || tellsOfDevices);
}

void OpenInterface::LetTimePass(TimePoint) { Producer::Get().EndRestarts(); }

std::optional<TimePoint> OpenInterface::NextTime(int32_t) const { return Producer::Get().NextRestart(); }

OpenDevice::OpenDevice(std::shared_ptr<Camera> camera, std::shared_ptr<OpenModule> interface_, int32_t access)
    : OpenModule(std::move(interface_), {EVENT_ERROR, EVENT_REMOTE_DEVICE, EVENT_MODULE})
    , source(std::move(camera))
    , access(access)
{
    constexpr int64_t openReadWrite = DEVICE_ACCESS_STATUS_OPEN_READWRITE, openReadOnly = DEVICE_ACCESS_STATUS_OPEN_READONLY;
    // The GenTL access values are ordered: read-only is 2, control 3 and exclusive 4. So exclusive
    // access counts as read and write too.
    source->accessStatus = access >= DEVICE_ACCESS_CONTROL ? openReadWrite : openReadOnly;
    // Both callbacks hold a bare pointer to this object, so Release has to clear them before the
    // object goes away.
    source->onEvent = [this](std::string message) { Fire(EVENT_REMOTE_DEVICE, std::move(message)); };
    source->onWake = [this] {
        for (OpenModule* child : children)
            child->Wake();
        Wake();
    };
}

void OpenDevice::LetTimePass(TimePoint now)
{
    if (isGone) // the camera may have been plugged in again, and its frames belong to whoever has opened it since
        return;
    // Catches up on all that was missed: if three frames have fallen due since the last call, the
    // streams get three.
    while (const std::optional<FrameClock::Frame> frame = source->NextDue(now))
        SendToStreams(*frame);
}

void OpenDevice::ExposeIfReady(TimePoint now)
{
    // One exposure serves all streams, so a single stream without room holds the camera up for the
    // others as well.
    if (std::ranges::any_of(streams, &OpenStream::HoldsUpCamera))
        return;
    if (const std::optional<FrameClock::Frame> frame = source->NextFree(now))
        SendToStreams(*frame);
}

void OpenDevice::SendToStreams(const FrameClock::Frame& frame)
{
    for (OpenStream* stream : streams)
        stream->Receive(frame);
}

std::optional<TimePoint> OpenDevice::NextTime(int32_t eventType) const
{
    const bool comesWithFrames = eventType == EVENT_REMOTE_DEVICE && source->SendsEvents();
    return comesWithFrames && !isGone ? source->NextTime() : std::nullopt;
}

/// Detaches the camera from this client. It stops sending if the client controlled it.
void OpenDevice::Release()
{
    source->accessStatus = DEVICE_ACCESS_STATUS_READWRITE;
    source->onEvent = {};
    source->onWake = {};
    if (access >= DEVICE_ACCESS_CONTROL)
        source->StopSending();
}

OpenRemote::OpenRemote(const std::shared_ptr<OpenDevice>& device)
    : OpenModule(device, {})
    , m_device(*device)
{
    isReadOnly = device->access < DEVICE_ACCESS_CONTROL;
}

} // namespace Simulator

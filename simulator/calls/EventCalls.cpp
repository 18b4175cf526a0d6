/*
 * Registers events on modules, lets clients wait for their data and interprets that data, and
 * keeps the list of logging callbacks. Calls take the producer's lock through Enter or EnterOpen.
 * A wait gives it up while it sleeps, so other threads can deliver, kill or unregister meanwhile.
 * Most kinds of event deliver bytes from the event's queue, but new-buffer events also take filled
 * frames from their stream, which is why counting, flushing and unregistering treat streams
 * separately.
 */
#include <simulator/base/Habits.h>
#include <simulator/base/Numbers.h>
#include <simulator/calls/Calls.h>

#include <algorithm>
#include <utility>

namespace Simulator::Calls {
namespace {

/// Counts a waiting call for as long as it waits, so that EventKill knows whether there is a wait to end.
class Waiting
{
public:
    explicit Waiting(Event& event)
        : m_event(event)
        , m_kills(event.kills)
    {
        ++m_event.waiting;
    }
    ~Waiting() { --m_event.waiting; }
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;

    // Comparing with the count at the start ends every wait that was under way: a kill that raises
    // it from 3 to 4 ends those that began at 3, but none that begins at 4.
    bool IsKilled() const { return m_event.isClosed || m_event.kills != m_kills; }

private:
    Event& m_event;
    uint64_t m_kills;
};

TimePoint Deadline(TimePoint now, uint64_t milliseconds)
{
    // Adding a huge timeout, such as the largest 64-bit number, would overflow the time point.
    // From this limit on, the deadline is the latest time there is, which Sleep takes as none.
    const auto longest = uint64_t(std::chrono::floor<std::chrono::milliseconds>(TimePoint::max() - now).count());
    return milliseconds >= longest ? TimePoint::max() : now + std::chrono::milliseconds(milliseconds);
}

void Sleep(Event& event, Lock& lock, TimePoint until)
{
    // Waking at the module's next time, if it gives one, lets the loop in Wait look again even
    // when nobody notifies it.
    if (const std::optional<TimePoint> next = event.module->NextTime(event.type))
        until = std::min(until, *next);
    if (until == TimePoint::max())
        event.wake.wait(lock);
    else
        event.wake.wait_until(lock, until);
}

/// Tells the size that is needed when there isn't room enough.
void RequireRoom(size_t& room, size_t size)
{
    // The old room is compared after the larger number has been stored. Room 8 for 16 bytes
    // becomes 16 and is refused; room 64 stays 64, so that later checks still see the buffer's
    // real size.
    if (std::exchange(room, std::max(room, size)) < size)
        Refuse(GC_ERR_BUFFER_TOO_SMALL, "The event has " + std::to_string(size) + " bytes");
}

OpenStream* StreamOf(const Event& event)
{
    return event.type == EVENT_NEW_BUFFER ? dynamic_cast<OpenStream*>(event.module.get()) : nullptr;
}

void LetTimePass(Event& event, TimePoint now)
{
    if (OpenStream* stream = StreamOf(event))
        stream->LookForFrame(now);
    else
        event.module->LetTimePass(now);
}

/// The next event's data, as soon as there is one. It stays in its queue when there isn't room for it.
std::string Wait(Event& event, Lock& lock, size_t& room, uint64_t timeoutMs)
{
    // Reading the flag clears it, so it ends one wait only. Queued data isn't touched.
    if (std::exchange(event.killNext, false))
        Refuse(GC_ERR_ABORT, "The wait was ended");
    OpenStream* stream = StreamOf(event);
    // A frame's data has a fixed size, so its room is checked before a frame is taken from the
    // stream. Other events are checked once their data is known.
    RequireRoom(room, stream ? sizeof(EVENT_NEW_BUFFER_DATA) : 0);
    TimePoint now = Clock::now();
    const TimePoint deadline = Deadline(now, timeoutMs);
    // The counter lives in the loop's head, so each return and each Failure takes the wait off the
    // count. The deadline is checked after the queue and the stream: a timeout of 0 still looks
    // once, and what arrives just before the deadline is delivered.
    for (const Waiting waiting(event);;) {
        if (waiting.IsKilled())
            Refuse(GC_ERR_ABORT, "The wait was ended");
        LetTimePass(event, now);
        if (!event.queue.empty()) {
            RequireRoom(room, event.queue.front().size());
            std::string data = std::move(event.queue.front());
            event.queue.pop_front();
            return data;
        }
        if (Buffer* buffer = stream ? stream->Take(lock) : nullptr) {
            event.killNext |= waiting.IsKilled(); // a kill that came while the frame was written ends the next wait
            const EVENT_NEW_BUFFER_DATA data{buffer->handle, buffer->user};
            return {reinterpret_cast<const char*>(&data), sizeof data};
        }
        if (now >= deadline)
            Refuse(GC_ERR_TIMEOUT, "Nothing happened in time");
        Sleep(event, lock, deadline);
        now = Clock::now();
    }
}

uint64_t Number(std::string_view bytes, bool bigEndian = false)
{
    return GetNumber({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, bigEndian);
}

/// Number of the event in a camera's message.
uint64_t DeviceEventId(const Event& event, std::string_view message)
{
    const bool bigEndian = event.module->ThePort().About().transportType == "GEV";
    // The number is in the third and fourth byte, in the camera's byte order: 01 02 is 258 for a
    // GigE Vision camera and 513 for others. A shorter message gives 0.
    return message.size() < 4 ? 0 : Number(message.substr(2, 2), bigEndian);
}

} // namespace

void GCRegisterEvent(void* module, int32_t eventType, EVENT_HANDLE* event)
{
    const auto [lock, open] = Enter<OpenModule>(module);
    RequirePlace(event);
    if (!open.Offers(eventType))
        Refuse(GC_ERR_NOT_IMPLEMENTED, "This module has no such event");
    std::shared_ptr<Event>& registered = open.events[eventType];
    if (registered)
        Refuse(GC_ERR_RESOURCE_IN_USE, "The event is registered already");
    registered = Producer::Get().Add(std::make_shared<Event>(eventType, Share(open)));
    *event = registered->handle;
}

void GCUnregisterEvent(void* module, int32_t eventType)
{
    const auto [lock, open] = Enter<OpenModule>(module);
    const auto registered = open.events.find(eventType);
    if (registered == open.events.end())
        Refuse(GC_ERR_NOT_INITIALIZED, "The event isn't registered");
    // This share keeps the event alive after the erasure, for Close and Remove.
    const std::shared_ptr<Event> event = registered->second;
    const auto* stream = eventType == EVENT_NEW_BUFFER ? dynamic_cast<OpenStream*>(&open) : nullptr;
    if (stream && stream->IsGrabbing() && !stream->isGone)
        Habits::NoteBreach("the new-buffer event was unregistered while the stream ran");
    open.events.erase(registered);
    event->Close();
    Producer::Get().Remove(*event);
    if (eventType == EVENT_NEW_BUFFER)
        dynamic_cast<OpenStream&>(open).RecycleFilled();
}

void EventGetData(EVENT_HANDLE event, void* buffer, size_t* size, uint64_t timeoutMs)
{
    auto [lock, found] = Enter<Event>(event);
    RequirePlace(buffer);
    RequirePlace(size);
    // The wait releases the lock, and another thread may then unregister the event. This share
    // keeps it alive until the wait has ended.
    const std::shared_ptr<Event> kept = Share(found);
    // The size argument serves twice: Wait checks it as room and raises it if that is too small,
    // and Bytes then replaces it with the size of the data.
    Answer(nullptr, buffer, size).Bytes(Wait(found, lock, *size, timeoutMs));
}

void EventGetDataInfo(EVENT_HANDLE event, const void* data, size_t dataSize, int32_t cmd, INFO_DATATYPE* type, void* buffer,
                      size_t* size)
{
    const auto [lock, found] = Enter<Event>(event);
    RequirePlace(data);
    Answer answer(type, buffer, size);
    const std::string_view bytes(static_cast<const char*>(data), dataSize);
    const bool isDeviceEvent = found.type == EVENT_REMOTE_DEVICE, isError = found.type == EVENT_ERROR;
    // An error's data starts with a code of 4 bytes, that of other events with 8 bytes. The limits
    // to the size of the data let shorter data through, with an empty value.
    const size_t head = isError ? sizeof(int32_t) : sizeof(uint64_t);
    const uint64_t id = isDeviceEvent ? DeviceEventId(found, bytes) : Number(bytes.substr(0, std::min(head, bytes.size())));
    const std::string_view value = bytes.substr(std::min(head, bytes.size()));
    const bool inBytes = Habits::Has(Habits::EventBytes) && !isError;
    switch (cmd) {
    case EVENT_DATA_ID:
        if (inBytes)
            return answer.Bytes(Hex(id));
        return isError ? answer.Int32(int32_t(id)) : answer.Text(Hex(id));
    case EVENT_DATA_VALUE:
        if (inBytes && isDeviceEvent)
            return answer.Bytes(bytes);
        // The client gets its own pointer back, not a copy, so the value is valid only as long as
        // its buffer is.
        if (isDeviceEvent)
            return answer.Pointer(data);
        return isError ? answer.Text(value.substr(0, value.find('\0'))) : answer.Bytes(value);
    case EVENT_DATA_NUMID:
        if (inBytes)
            Refuse(GC_ERR_NOT_AVAILABLE, "The event has no number");
        return answer.Uint64(id);
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of an event's data");
    }
}

void EventGetInfo(EVENT_HANDLE event, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const size_t largest = Habits::Has(Habits::LargeEvents) ? 8 : 1024;
    const auto [lock, found] = Enter<Event>(event);
    Answer answer(type, buffer, size);
    const OpenStream* stream = StreamOf(found);
    // Time must pass first, so that the numbers below include what is due by now.
    LetTimePass(found, Clock::now());
    switch (cmd) {
    case EVENT_EVENT_TYPE:
        return answer.Int32(found.type);
    case EVENT_NUM_IN_QUEUE:
        return answer.Size(found.queue.size() + (stream ? stream->FilledCount() : 0));
    case EVENT_NUM_FIRED:
        return answer.Uint64(found.fired + (stream ? stream->Counts().Received() : 0));
    case EVENT_SIZE_MAX:
    case EVENT_INFO_DATA_SIZE_MAX:
        return answer.Size(stream ? sizeof(EVENT_NEW_BUFFER_DATA) : largest);
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of an event");
    }
}

void EventFlush(EVENT_HANDLE event)
{
    const auto [lock, found] = Enter<Event>(event);
    found.queue.clear();
    // Filled frames wait in the stream and not in the queue, so clearing the queue alone would
    // leave them to be delivered.
    if (found.type == EVENT_NEW_BUFFER)
        dynamic_cast<OpenStream&>(*found.module).RecycleFilled();
}

void EventKill(EVENT_HANDLE event)
{
    const auto [lock, found] = Enter<Event>(event);
    found.Kill();
}

void GCRegisterLoggingCallback(GenTLLogCallback callback)
{
    const Lock lock = Producer::Get().EnterOpen();
    RequirePlace(reinterpret_cast<const void*>(callback));
    std::vector<GenTLLogCallback>& callbacks = Producer::Get().logCallbacks;
    // A callback is listed once however often it is registered, so a single unregistration removes
    // it.
    if (std::ranges::find(callbacks, callback) == callbacks.end())
        callbacks.push_back(callback);
}

void GCUnregisterLoggingCallback(GenTLLogCallback callback)
{
    const Lock lock = Producer::Get().EnterOpen();
    std::erase(Producer::Get().logCallbacks, callback);
}

void GCUnregisterAllLoggingCallback()
{
    const Lock lock = Producer::Get().EnterOpen();
    Producer::Get().logCallbacks.clear();
}

void GCSetLoggingCallbackPriorityLevel(int32_t level)
{
    const Lock lock = Producer::Get().EnterOpen();
    Producer::Get().logLevel = level;
}

void GCGetLoggingCallbackPriorityLevel(int32_t* level)
{
    const Lock lock = Producer::Get().EnterOpen();
    RequirePlace(level);
    *level = Producer::Get().logLevel;
}

} // namespace Simulator::Calls

#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/ImageList.h>

#include <cstddef>
#include <cstdint>
#include <memory>

namespace Vexmora {

class EventImpl;
struct LoggingEventRecord;

// To hear events, derive from one of the handlers below, override its callback and register the object. The library keeps a
// reference: unregister the handler before it is destroyed. Callbacks run on threads of the library, and what they throw is
// logged. Unregistering waits for the handler's callbacks, except inside one of them. Each arrival and each removal has a thread
// of its own: callbacks of changes that follow each other closely may overlap, and IsValid tells how things stand. A callback
// never waits for a thread that may be calling the library.
//
// One rule holds for all callbacks, those of features included: a call into the library either works, or is refused at once with
// VEXMORA_ERR_BUSY and a message that says why, and then nothing has changed. Leave a refused call to another thread.
// - Handlers of images, image lists, arrivals and removals are refused nothing.
// - Handlers of device events and log messages, and feature callbacks, get lists of cameras and interfaces without asking the
//   producer, and can't release the system. A call that needs a camera to itself (Init, DeInit, BeginAcquisition, EndAcquisition,
//   GetGuiXml) is refused while another thread opens or closes that camera.
// - Some of these run while the library holds locks: PostInsideLock callbacks, callbacks of chunk features, callbacks that Init,
//   DeInit, a start or a stop fires, and logging handlers for what a producer or a stream's thread logs. They can't initialise,
//   de-initialise, start or stop a camera or unregister a handler of images. Other handlers they can unregister unless one of
//   their callbacks is under way. They can't wait for an image either, except PostInsideLock callbacks where the camera has one
//   stream and sends no chunks.
//
// A callback may end its thread by pthread_exit, as Python's do when a script is over. What that thread would have delivered
// comes no more: images to this handler, device events. A logging handler's thread sleeps for good, as does whoever waits for it.

/// What all handlers have. A copy of a handler isn't registered; one that is assigned to stays registered as it was.
class VEXMORA_API EventHandler
{
public:
    virtual ~EventHandler();
    EventHandler(const EventHandler& other);
    EventHandler& operator=(const EventHandler&) { return *this; }

    /// The type decides where a handler can be registered. The bases below set it.
    EventType GetEventType();
    void SetEventType(EventType type);

    /// The bytes that came with a device event, valid during the callback.
    const uint8_t* GetEventPayloadData();
    uint64_t GetEventPayloadDataSize();

protected:
    EventHandler();
    void SetEventPayload(const uint8_t* data, uint64_t size);

    friend class EventHandlerInternal; // the library's way to the record
    std::shared_ptr<EventImpl> m_impl; // stands for this object alone
};

struct VEXMORA_API IDeviceArrivalEventHandler : virtual EventHandler
{
    virtual void OnDeviceArrival(CameraPtr camera) = 0;
};

struct VEXMORA_API IDeviceRemovalEventHandler : virtual EventHandler
{
    virtual void OnDeviceRemoval(CameraPtr camera) = 0;
};

struct VEXMORA_API IInterfaceEventHandler : virtual IDeviceArrivalEventHandler, virtual IDeviceRemovalEventHandler
{};

struct VEXMORA_API IInterfaceArrivalEventHandler : virtual EventHandler
{
    virtual void OnInterfaceArrival(InterfacePtr interface) = 0;
};

struct VEXMORA_API IInterfaceRemovalEventHandler : virtual EventHandler
{
    virtual void OnInterfaceRemoval(InterfacePtr interface) = 0;
};

struct VEXMORA_API ISystemEventHandler : virtual IInterfaceArrivalEventHandler, virtual IInterfaceRemovalEventHandler
{};

struct VEXMORA_API IImageEventHandler : virtual EventHandler
{
    virtual void OnImageEvent(ImagePtr image) = 0;
};

struct VEXMORA_API IImageListEventHandler : virtual EventHandler
{
    virtual void OnImageListEvent(ImageList images) = 0;
};

struct VEXMORA_API ILoggingEventHandler : virtual EventHandler
{
    virtual void OnLoggingEvent(LoggingEventDataPtr event) = 0;
};

struct VEXMORA_API IDeviceEventHandler : virtual EventHandler
{
    virtual void OnDeviceEvent(gcstring eventName) = 0;
    virtual uint64_t GetDeviceEventId() const = 0;
    virtual gcstring GetDeviceEventName() const = 0;
};

// For ISystem, IProducer and IInterface: cameras that come and go.

struct VEXMORA_API DeviceArrivalEventHandler : IDeviceArrivalEventHandler
{
    DeviceArrivalEventHandler();
};

struct VEXMORA_API DeviceRemovalEventHandler : IDeviceRemovalEventHandler
{
    DeviceRemovalEventHandler();
};

/// Cameras that come and go. Where a producer has no events for that, they are announced when the client updates the list.
struct VEXMORA_API InterfaceEventHandler : IInterfaceEventHandler
{
    InterfaceEventHandler();
};

// For ISystem and IProducer: interfaces that come and go.

struct VEXMORA_API InterfaceArrivalEventHandler : IInterfaceArrivalEventHandler
{
    InterfaceArrivalEventHandler();
};

struct VEXMORA_API InterfaceRemovalEventHandler : IInterfaceRemovalEventHandler
{
    InterfaceRemovalEventHandler();
};

/// Interfaces that come and interfaces that go.
struct VEXMORA_API SystemEventHandler : ISystemEventHandler
{
    SystemEventHandler();
};

// For cameras.

/// Every image, in place of GetNextImage. One that keeps its images keeps the camera's buffers, and gets no more when it has them
/// all: keep copies (Image::Create). With several handlers, each can release its image without harm to the others. A handler
/// of several streams is called by several threads at once.
struct VEXMORA_API ImageEventHandler : IImageEventHandler
{
    ImageEventHandler();
};

/// Every set of images that the camera's streams took at the same time, in place of GetNextImageSync.
struct VEXMORA_API ImageListEventHandler : IImageListEventHandler
{
    ImageListEventHandler();
};

/// Told when an image lets go of the memory that it was given.
struct VEXMORA_API ImageReleaseEvent : virtual EventHandler
{
    virtual void OnImageReleaseEvent(void* buffer) = 0;
};

/// Events that the camera itself sends, for example the end of an exposure. Switch them on with EventSelector and
/// EventNotification.
struct VEXMORA_API DeviceEventHandler : IDeviceEventHandler
{
    DeviceEventHandler();
    uint64_t GetDeviceEventId() const override;
    gcstring GetDeviceEventName() const override;
};

/// Log messages. For cameras, interfaces, producers and the system.
///
/// It is called on the thread that logs: for the library's messages before the operation that wrote them returns, for those of a
/// producer or of the library's own threads in the middle of their work. It hears nothing of what its own calls log, nor of what
/// a forked child logs.
struct VEXMORA_API LoggingEventHandler : ILoggingEventHandler
{
    LoggingEventHandler();
};

/// One log message. Its texts are valid as long as it is held.
class VEXMORA_API LoggingEventData
{
public:
    ~LoggingEventData();

    const char* GetCategoryName();
    const char* GetLogMessage();
    const char* GetNDC();
    int GetPriority(); ///< a VexmoraLogLevel
    const char* GetPriorityName();
    const char* GetThreadName();
    const char* GetTimestamp(); ///< local time as "2026-01-31 23:59:59,999"

protected:
    explicit LoggingEventData(const LoggingEventRecord* record);

private:
    const LoggingEventRecord* m_record; // its maker's
};

struct DeviceEventExposureEndData
{
    uint64_t frameId;
};

struct DeviceEventInferenceData
{
    uint32_t result;
    float confidence; ///< 0 to 1
    uint64_t frameId;
};

/// Reads the payload of device events: give it EventHandler::GetEventPayloadData and GetEventPayloadDataSize.
class VEXMORA_API DeviceEventUtility
{
public:
    /// @throws Exception VEXMORA_ERR_INVALID_VALUE: the payload hasn't the size of this event
    static void ParseDeviceEventExposureEnd(const uint8_t* data, size_t size, DeviceEventExposureEndData& out);
    static void ParseDeviceEventInference(const uint8_t* data, size_t size, DeviceEventInferenceData& out);
};

} // namespace Vexmora

/*
 * Checks what clients derive from or call when events arrive. One handler per base class is made
 * and copied to compare the type numbers, then a device event handler is given a payload, two
 * payload parsers are fed right and wrong sizes, and a logging event is read over a record that
 * changes beneath it. No producer or camera takes part: the tests call the classes directly.
 */
#include <tests/gentl/Modules.h>

#include <core/LoggingEventRecord.h>
#include <vexmora/EventHandlers.h>

using namespace Vexmora;

namespace {

// One body serves every base: a method overrides where the base declares it virtual and is a plain
// extra where not. Hence no override keywords, which would fail to compile for most bases.
template <class Base>
struct Handler : Base
{
    void OnDeviceArrival(CameraPtr) {}
    void OnDeviceRemoval(CameraPtr) {}
    void OnInterfaceArrival(InterfacePtr) {}
    void OnInterfaceRemoval(InterfacePtr) {}
    void OnImageEvent(ImagePtr) {}
    void OnImageListEvent(ImageList) {}
    void OnLoggingEvent(LoggingEventDataPtr) {}
    void OnDeviceEvent(gcstring) {}
    using Base::SetEventPayload;
};

/// Copied as by clients who write the copy constructor themselves: the virtual base is constructed anew.
template <class Base>
struct OwnCopy : Handler<Base>
{
    OwnCopy() = default;
    OwnCopy(const OwnCopy& other)
        : EventHandler()
        , Handler<Base>(other)
    {}
};

// The copy's EventHandler part is default constructed, so an equal type shows that it doesn't
// depend on copying that base.
template <class Base>
int TypeOf()
{
    OwnCopy<Base> handler, copy(handler);
    EXPECT_EQ(copy.GetEventType(), handler.GetEventType());
    return handler.GetEventType();
}

TEST(EventHandlers, KnowTheirType)
{
    // The number names a group, not a callback: arrival and removal share one.
    EXPECT_EQ(TypeOf<DeviceArrivalEventHandler>(), 0);
    EXPECT_EQ(TypeOf<DeviceRemovalEventHandler>(), 0);
    EXPECT_EQ(TypeOf<InterfaceEventHandler>(), 0);
    EXPECT_EQ(TypeOf<DeviceEventHandler>(), 1);
    EXPECT_EQ(TypeOf<ImageEventHandler>(), 3);
    EXPECT_EQ(TypeOf<ImageListEventHandler>(), 4);
    EXPECT_EQ(TypeOf<LoggingEventHandler>(), 5);
    EXPECT_EQ(TypeOf<InterfaceArrivalEventHandler>(), 6);
    EXPECT_EQ(TypeOf<InterfaceRemovalEventHandler>(), 6);
    EXPECT_EQ(TypeOf<SystemEventHandler>(), 6);
}

TEST(EventHandlers, HoldThePayloadThatIsSet)
{
    Handler<DeviceEventHandler> handler;
    EXPECT_EQ(handler.GetEventPayloadData(), nullptr);
    EXPECT_EQ(handler.GetEventPayloadDataSize(), 0u);
    const uint8_t bytes[12] = {};
    handler.SetEventPayload(bytes, sizeof bytes);
    Handler<DeviceEventHandler> copy(handler);
    // The very address that was set: the handler and its copy hold a pointer, so the bytes must
    // outlive both.
    EXPECT_EQ(copy.GetEventPayloadData(), bytes);
    EXPECT_EQ(copy.GetEventPayloadDataSize(), 12u);
    // Without data the size counts as 0, whatever was passed.
    handler.SetEventPayload(nullptr, 12);
    EXPECT_EQ(handler.GetEventPayloadDataSize(), 0u);
}

TEST(DeviceEventUtility, ReadsPayloadsOfTheRightSizeAlone)
{
    const uint8_t bytes[17] = {1, 2, 0, 0, 0xFF, 0xFF, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0x80};
    DeviceEventExposureEndData exposure{7};
    DeviceEventInferenceData inference{7, 7, 7};
    // Wrong for both parsers; 8 and 16 are left out because each suits one of them.
    for (const size_t size : {0, 7, 9, 15, 17}) {
        EXPECT_EQ(GetFailure([&] { DeviceEventUtility::ParseDeviceEventExposureEnd(bytes, size, exposure); }),
                  "-1019 EventExposureEnd payload data cannot be parsed.");
        EXPECT_EQ(GetFailure([&] { DeviceEventUtility::ParseDeviceEventInference(bytes, size, inference); }),
                  "-1019 EventInference payload data cannot be parsed.");
    }
    EXPECT_EQ(Caught([&] { DeviceEventUtility::ParseDeviceEventExposureEnd(nullptr, 8, exposure); }).GetError(), -1019);
    // 7 + 7: a refused payload leaves the output as it was.
    EXPECT_EQ(exposure.frameId + inference.frameId, 14u);

    DeviceEventUtility::ParseDeviceEventExposureEnd(bytes, 8, exposure);
    // Little-endian: 01 02 00 00 FF FF 00 00.
    EXPECT_EQ(exposure.frameId, 0x0000FFFF'00000201u);
    DeviceEventUtility::ParseDeviceEventInference(bytes, 16, inference);
    EXPECT_EQ(inference.result, 0x201u);
    // Bytes 4 to 7 hold 0xFFFF, which stands for full confidence.
    EXPECT_EQ(inference.confidence, 1.0f);
    EXPECT_EQ(inference.frameId, 0x80000000'00000003u);
}

TEST(LoggingEventData, NamesItsPriority)
{
    struct Event : LoggingEventData
    {
        explicit Event(const LoggingEventRecord* record)
            : LoggingEventData(record)
        {}
    };
    LoggingEventRecord record{};
    Event event(&record);
    const std::pair<int, const char*> cases[] = {{-200, "NOTSET"}, {-1, "OFF"},    {0, "FATAL"},    {300, "ERROR"}, {400, "WARN"},
                                                 {600, "INFO"},    {700, "DEBUG"}, {800, "NOTSET"}, {900, "NOTSET"}};
    for (const auto& [priority, name] : cases) {
        // Changed after the event was made: the event reads the record through its pointer, so the
        // record must outlive it.
        record.priority = priority;
        EXPECT_STREQ(event.GetPriorityName(), name) << priority;
    }
    Event none(nullptr);
    EXPECT_EQ(none.GetPriorityName(), nullptr);
    EXPECT_EQ(none.GetLogMessage(), nullptr);
    EXPECT_EQ(none.GetPriority(), 0);
}

} // namespace

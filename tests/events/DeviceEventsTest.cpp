/*
 * Checks the path of a camera's own messages: the simulated producer delivers bytes, DeviceEvents
 * updates the features of the attached node map and then calls the client's handlers. A handler
 * asks its own getters for name, number and payload during the callback and records them as one
 * line. Tests send messages by hand or through the camera's features and compare the lines, in
 * sorted order since callbacks may overlap. A handler has to be unregistered before it is
 * destroyed, unless it ends its own registration.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <GenApi/Features.h>
#include <events/DeviceEvents.h>
#include <gentl/XmlFileUtils.h>
#include <vexmora/GenApi/NodeCallback.h>

#include <atomic>
#include <optional>
#include <thread>

using namespace Vexmora;

namespace {

/// Tells what its getters answer in the callback.
struct Handler : DeviceEventHandler
{
    // The function runs inside the callback and by default does nothing.
    explicit Handler(
        Heard<std::string>& heard, std::function<void()> call = [] {})
        : heard(heard)
        , call(std::move(call))
    {}
    void OnDeviceEvent(gcstring name) override
    {
        // Runs before the line is added, so a function that throws leaves no line behind.
        call();
        EXPECT_EQ(name, GetDeviceEventName());
        // The payload is taken with its size and not as a C string, because it may contain zero
        // bytes.
        heard.Add(std::string(name.c_str()) + " " + std::to_string(GetDeviceEventId()) + " " +
                  std::string(reinterpret_cast<const char*>(GetEventPayloadData()), GetEventPayloadDataSize()));
    }
    Heard<std::string>& heard;
    const std::function<void()> call;
};

struct OpenedCamera
{
    // The node map has to be filled before it can be attached. The events are started first, so
    // messages may already arrive while there are no names for them.
    OpenedCamera(const ModuleHandle& device, const ModuleHandle& camera)
        : events(device)
    {
        XmlFileUtils::ConnectXmlToNodemap(camera, nodeMap, port);
        events.Start();
        events.AttachNodeMap(*nodeMap);
    }
    int64_t Read(const char* feature) const { return GenApi::Read<GenApi::IInteger>(nodeMap.get(), feature).value_or(-1); }

    // Members are destroyed from the last to the first: the events end before the node map they
    // write to, and that goes before its port.
    std::shared_ptr<Port> port;
    std::shared_ptr<GenApi::NodeMap> nodeMap;
    DeviceEvents events;
};

struct DeviceEventsTest : ModulesTest
{
    std::unique_ptr<OpenedCamera> Open(const std::string& id)
    {
        const ModuleHandle device = OpenDevice(id);
        return std::make_unique<OpenedCamera>(device, OpenCamera(device));
    }

    /// A message of the GigE Vision camera: its number in front, then a time stamp.
    int32_t Send(const std::string& number, const std::string& payload = "")
    {
        // Two zero bytes, two bytes of number with the highest first and twelve zero bytes make a
        // head of 16 bytes. The payload follows as two digits per character, so t, which is 0x74,
        // becomes 74.
        std::string bytes = "0000" + number + std::string(24, '0');
        for (const char ch : payload)
            bytes += "0123456789abcdef"[ch >> 4], bytes += "0123456789abcdef"[ch & 15];
        return simulate("event SimGEV/Cam0 4 " + bytes);
    }

    Heard<std::string> heard;
};

// The expected lines show these in decimal: 0x9001 is 36865.
constexpr int test = 0x9001, exposureEnd = 0x9003;

TEST_F(DeviceEventsTest, ReachFeaturesFirstAndThenTheirHandlers)
{
    for (const char* const id : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        SCOPED_TRACE(id);
        const auto camera = Open(id);
        std::atomic<int64_t> frame = 0;
        // Reads the feature from within the callback. It can only have the new frame ID if the
        // node map was updated before the handlers were called.
        Handler all(heard, [&] { frame = camera->Read("EventExposureEndFrameID"); });
        Handler named(heard);
        camera->events.RegisterEventHandler(all);
        camera->events.RegisterEventHandler(named, "EventTest");
        GenApi::Execute(camera->nodeMap.get(), "TestEventGenerate");
        const std::string line = "EventTest " + std::to_string(test) + " ";
        // One message gives two equal lines, one from the handler for all events and one from the
        // handler for this name.
        EXPECT_EQ(heard.Take(2), (Lines{line, line}));

        GenApi::Find<GenApi::IEnumeration>(camera->nodeMap.get(), "EventSelector")->FromString("ExposureEnd");
        GenApi::Find<GenApi::IEnumeration>(camera->nodeMap.get(), "EventNotification")->FromString("On");
        GenApi::Execute(camera->nodeMap.get(), "AcquisitionStart");
        const Lines ends = heard.Take(1);
        ASSERT_FALSE(ends.empty());
        // The first frame has the ID 1, sent as eight bytes with the lowest first. The length is
        // given explicitly because the literal contains zero bytes.
        EXPECT_EQ(ends[0], "EventExposureEnd " + std::to_string(exposureEnd) + " " + std::string("\1\0\0\0\0\0\0\0", 8));
        // At least 1 and not exactly 1, as the camera goes on and later frames may have been
        // reported by now.
        EXPECT_GE(frame, 1);
        GenApi::Execute(camera->nodeMap.get(), "AcquisitionStop");
        camera->events.UnregisterEventHandler(all);
        camera->events.UnregisterEventHandler(named);
        // Comes after both handlers are unregistered, so that no late line of this camera is taken
        // for one of the next.
        heard.Take(0);
    }
}

TEST_F(DeviceEventsTest, EachCallbackHasTheDataOfItsOwnEvent)
{
    const auto first = Open("SimGEV/Cam0"), second = Open("SimU3V/Cam0");
    // Yielding between the start of the callback and the use of the getters gives other callbacks
    // the chance to get in between. One handler serves both cameras, so data kept per handler
    // instead of per callback would get mixed up.
    Handler handler(heard, [] { std::this_thread::yield(); });
    first->events.RegisterEventHandler(handler);
    second->events.RegisterEventHandler(handler);
    Lines expected;
    constexpr int count = 200;
    for (int i = 0; i < count; ++i) {
        const std::string text = std::to_string(1000 + i);
        Send("9001", text);
        expected.push_back("EventTest 36865 " + text);
        // This camera has a shorter head: two zero bytes, the number as 02 90 for 0x9002, which is
        // 36866, and eight bytes of zeros. Then comes the payload, 41 00.
        simulate("event SimU3V/Cam0 4 0000029000000000000000004100"); // least significant byte first
        // The 19 characters include the final zero byte, which belongs to the payload.
        expected.push_back(std::string("EventError 36866 A\0", 19));
    }
    // The order between two cameras isn't fixed, so both sides are compared sorted.
    std::sort(expected.begin(), expected.end());
    EXPECT_EQ(heard.Take(2 * count), expected);
    first->events.UnregisterEventHandler(handler);
    second->events.UnregisterEventHandler(handler);
}

/// Some producers give the number as bytes and copy the message, and announce too small a size.
TEST_F(DeviceEventsTest, ArriveInWhateverFormTheProducerHas)
{
    simulate("plain event-bytes large-events");
    const auto camera = Open("SimGEV/Cam0");
    Handler handler(heard);
    camera->events.RegisterEventHandler(handler, "EventTest");
    // Long enough to go beyond a size announced too small, so the payload must arrive whole and
    // not be cut.
    const std::string text(5000, 'x');
    for (const std::string& payload : {std::string("text"), text}) {
        Send("9001", payload);
        EXPECT_EQ(heard.Take(1), Lines{"EventTest 36865 " + payload});
    }
    camera->events.UnregisterEventHandler(handler);
}

/// Copies aren't registered, an assignment changes no registration.
TEST_F(DeviceEventsTest, AreHeardByTheHandlerThatIsRegistered)
{
    struct Counter : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override { events.Add(1); }
        // Copies and assigns nothing, which makes the handler copyable while each copy counts only
        // the events it hears itself.
        struct Numbers : Heard<int>
        {
            Numbers() = default;
            Numbers(const Numbers&) {}
            Numbers& operator=(const Numbers&) { return *this; }
        } events;
    };
    const auto camera = Open("SimGEV/Cam0");
    Counter counter;
    camera->events.RegisterEventHandler(counter, "EventTest");
    std::optional<Counter> copy(counter);
    // The original is registered, but its copy isn't and can't be used to unregister it.
    EXPECT_EQ(GetFailure([&] { camera->events.UnregisterEventHandler(*copy); }), "-1014 EventHandler is not registered");
    EXPECT_EQ(GetFailure([&] { camera->events.RegisterEventHandler(*copy, "EventTest"); }), "");
    // Overwriting the registered handler with a fresh one must not end its registration, as the
    // following count shows.
    counter = Counter();
    Send("9001");
    EXPECT_EQ(counter.events.Take(1).size(), 1u);
    EXPECT_EQ(copy->events.Take(1).size(), 1u);
    copy.reset(); // without being unregistered: its events end, and those of the original go on
    Send("9001");
    EXPECT_EQ(counter.events.Take(1).size(), 1u);
    EXPECT_EQ(GetFailure([&] { camera->events.UnregisterEventHandler(counter); }), "");
}

TEST_F(DeviceEventsTest, UnknownAndCutMessagesDoNoHarm)
{
    const auto camera = Open("SimGEV/Cam0");
    Handler handler(heard);
    camera->events.RegisterEventHandler(handler);
    // Four bytes contain the number and nothing else, so the name is found and the payload is
    // empty. The next message has no bytes at all and gives the number 0 without a name.
    simulate("event SimGEV/Cam0 4 00009001");
    simulate("event SimGEV/Cam0 4");
    // 0x1234 is 4660. The camera has no feature for it, so the name stays empty, but number and
    // payload still reach the handler.
    Send("1234", "what");
    EXPECT_EQ(heard.Take(3), (Lines{" 0 ", " 4660 what", "EventTest 36865 "}));
    camera->events.UnregisterEventHandler(handler);
}

TEST_F(DeviceEventsTest, NamesAreThoseOfTheCamera)
{
    const auto camera = Open("SimGEV/Cam0");
    DeviceEvents& events = camera->events;
    Handler handler(heard);
    const auto failureOf = [&](const char* name) { return GetFailure([&] { events.RegisterEventHandler(handler, name); }); };
    const std::string otherType = "-1004 EventHandler of different type is already registered with this processor";

    // Names are given in full, with the Event in front, as in EventTest.
    EXPECT_EQ(failureOf("Test"), "-1014 Unable to register event. Event 'Test' not found.");
    // The second round shows that unregistering frees the handler completely, so it can be
    // registered and named again.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(failureOf("EventExposureEnd"), "");
        EXPECT_EQ(handler.GetEventType(), VEXMORA_EVENT_DEVICE_EVENT_NAMED);
        EXPECT_EQ(handler.GetDeviceEventName(), "EventExposureEnd");
        // The number is known from the node map on registration, before any such event has
        // arrived.
        EXPECT_EQ(handler.GetDeviceEventId(), uint64_t(exposureEnd));
        EXPECT_EQ(failureOf("EventTest"), otherType) << "it has its name";
        events.UnregisterEventHandler(handler);
    }
    struct Images : ImageEventHandler
    {
        void OnImageEvent(ImagePtr) override {}
    } images;
    // A handler for images is refused by its type, with the same message as one that already has a
    // name.
    EXPECT_EQ(GetFailure([&] { events.RegisterEventHandler(images); }), otherType);

    EXPECT_EQ(GetFailure([&] { events.AttachNodeMap(*camera->nodeMap); }),
              "-1004 Parameter is already set. NodeMap was expected to be NULL.");
    events.DetachNodeMap();
    EXPECT_EQ(GetFailure([&] { events.DetachNodeMap(); }), "-1001 Nodemap was not attached.");
    // Nothing can be looked up, so any name is accepted, and the handler then hears an event
    // whatever its number. The line below has neither a name nor the payload that was sent.
    EXPECT_EQ(failureOf("Anything"), "") << "without a node map there are no names";
    Send("9001", "text");
    EXPECT_EQ(heard.Take(1), Lines{" 36865 "});
    events.UnregisterEventHandler(handler);
}

TEST_F(DeviceEventsTest, CallbacksMayThrowAndUnregister)
{
    const auto camera = Open("SimGEV/Cam0");
    DeviceEvents& events = camera->events;
    const LogLines log;
    Handler throwing(heard, [] { throw std::runtime_error("client"); });
    // Unregisters itself while it is running and the throwing handler as well, and adds its line
    // only afterwards.
    Handler leaving(heard, [&] {
        events.UnregisterEventHandler(leaving);
        events.UnregisterEventHandler(throwing);
    });
    Handler staying(heard);
    // All three are registered before the first message, so each of them gets that one.
    for (Handler* const handler : {&throwing, &leaving, &staying})
        events.RegisterEventHandler(*handler);
    for (const char* const text : {"1", "2", "3"})
        Send("9001", text);
    // The first message is heard by leaving and staying, the other two by staying alone: four
    // lines. The throwing handler adds none, and its exception is logged once because it is gone
    // before the second message.
    EXPECT_EQ(heard.Take(4), (Lines{"EventTest 36865 1", "EventTest 36865 1", "EventTest 36865 2", "EventTest 36865 3"}));
    EXPECT_EQ(log.Count("User callback exception caught"), 1);
    events.UnregisterEventHandler(staying);
}

TEST_F(DeviceEventsTest, AFeatureCallbackMayCloseTheCamera)
{
    struct Closing
    {
        void OnChange(GenApi::INode*)
        {
            // Destroys the events whose message is being handled at this moment. Doing so must
            // neither wait for itself nor touch them afterwards.
            camera.reset();
            heard.Add("closed");
        }
        std::unique_ptr<OpenedCamera> camera;
        Heard<std::string>& heard;
    } closing{Open("SimGEV/Cam0"), heard};
    // Keeps the node map alive beyond the camera, since the callback belongs to one of its nodes.
    const std::shared_ptr<GenApi::NodeMap> nodeMap = closing.camera->nodeMap;
    // Called after the change and outside the lock of the node map, so closing the camera here
    // doesn't happen with that lock held.
    GenApi::Register(nodeMap->GetNode("EventTest"), closing, &Closing::OnChange, GenApi::PostOutsideLock);
    Send("9001");
    EXPECT_EQ(heard.Take(1), Lines{"closed"});
    // The map has outlived the camera and its port, so it is told that there is no port any more.
    nodeMap->Connect(nullptr);
}

} // namespace

/*
 * Tests the events of the simulator's modules: cameras and interfaces that come and go, events of
 * the camera itself, waits that are killed, and events made up by a control command. A test
 * registers an event on a module's handle, causes something through a feature or a command, and
 * takes the result with Received, which removes one event from the queue. The order of the
 * Received objects is thus the order in which the events are checked. Registration has to precede
 * the cause, or there is no queue to collect it.
 */
#include <platform/features/Events.h>
#include <tests/simulator/Client.h>

#include <cstring>
#include <future>

using namespace GenApi_3_0;
using namespace std::chrono_literals;

namespace {

/// Waits for one event; its data, or the code when there is none.
struct Received
{
    // Offers 1024 bytes and then shrinks the data to what came. After a failure the data is empty,
    // so the code has to be a success before Arrived or Id is used.
    Received(Simulation& library, EVENT_HANDLE event, uint64_t timeoutMs = 5000)
        : data(1024)
    {
        size_t size = data.size();
        code = library.EventGetData(event, data.data(), &size, timeoutMs);
        data.resize(code ? 0 : size);
    }

    uint32_t Arrived() const
    {
        uint32_t flag = 0;
        // Copied rather than cast, because the bytes of a vector of char promise no alignment for
        // a number.
        std::memcpy(&flag, data.data(), sizeof flag);
        return flag;
    }
    // The name follows the fixed structure directly and ends with a zero byte, which the string's
    // constructor relies on.
    std::string Id() const { return data.data() + sizeof(LIST_CHANGE_DATA); }

    std::vector<char> data;
    GC_ERROR code;
};

} // namespace

TEST_F(SimulatorTest, ARestartedCameraLeavesAndComesBack)
{
    // A camera can be restarted by its own feature or by that of the local device module. Both
    // rounds expect the same course of events; the Camera closes its interface at the end of each.
    for (const bool throughItsModule : {false, true}) {
        Camera camera(library, system, "SimGEV/Cam0");
        EVENT_HANDLE devices = nullptr;
        ASSERT_EQ(library.GCRegisterEvent(camera.interface_, EVENT_VEXMORA_DEVICE_CHANGE, &devices), GC_ERR_SUCCESS);
        camera.features->Set("Gain", 6);
        // Lets the camera's clock run ahead. The comparison at the end holds as long as the
        // restarted camera is asked within about the time that it had been running before.
        std::this_thread::sleep_for(1s);
        const int64_t before = camera.features->Integer("Timestamp");
        throughItsModule ? Features(library, camera.device).Run("DeviceReset") : camera.features->Run("DeviceReset");
        // The old connection is dead from the moment of the reset, even before the departure has
        // been read from the queue.
        EXPECT_THROW(camera.features->Integer("Width"), GenICam_3_0::RuntimeException);
        // First the departure, flag 0, then the return, flag 1, both under the same name.
        for (const uint32_t arrived : {0, 1}) {
            const Received event(library, devices);
            EXPECT_EQ(event.Arrived(), arrived);
            EXPECT_EQ(event.Id(), "SimGEV/Cam0");
        }
        DEV_HANDLE device = nullptr;
        PORT_HANDLE remote = nullptr;
        // The old handle does not come back to life with the camera. It is closed first, as it
        // still holds the device with control access.
        EXPECT_EQ(library.DevClose(camera.device), GC_ERR_SUCCESS);
        ASSERT_EQ(library.IFOpenDevice(camera.interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
        ASSERT_EQ(library.DevGetPort(device, &remote), GC_ERR_SUCCESS);
        const Features features(library, remote);
        // The gain was 6 before the restart, so 0 shows that settings are lost with it.
        EXPECT_EQ(features["Gain"], "0");
        EXPECT_LT(features.Integer("Timestamp"), before) << "its clock begins anew";
    }
}

TEST_F(SimulatorTest, TellsOfArrivalsAndRemovals)
{
    EVENT_HANDLE interfaces = nullptr, devices = nullptr;
    IF_HANDLE interface_ = nullptr;
    ASSERT_EQ(library.GCRegisterEvent(system, EVENT_VEXMORA_INTERFACE_CHANGE, &interfaces), GC_ERR_SUCCESS);
    ASSERT_EQ(library.TLOpenInterface(system, "SimGEV", &interface_), GC_ERR_SUCCESS);
    ASSERT_EQ(library.GCRegisterEvent(interface_, EVENT_VEXMORA_DEVICE_CHANGE, &devices), GC_ERR_SUCCESS);

    const auto updated = [&] {
        // Starts as neither true nor false, so that a call which leaves it alone is not taken for
        // an answer.
        bool8_t changed = 2;
        EXPECT_EQ(library.IFUpdateDeviceList(interface_, &changed, 0), GC_ERR_SUCCESS);
        return changed;
    };
    // The first update finds cameras that this client has not seen yet; the second finds nothing
    // new.
    EXPECT_EQ(updated(), 1);
    EXPECT_EQ(updated(), 0);
    EXPECT_EQ(Control("unplug SimGEV/Cam0"), 0);
    EXPECT_EQ(Control("plug SimGEV/Cam7"), 0);
    for (const auto& [arrived, id] :
         std::initializer_list<std::pair<uint32_t, std::string>>{{0, "SimGEV/Cam0"}, {1, "SimGEV/Cam7"}}) {
        const Received event(library, devices);
        EXPECT_EQ(event.Arrived(), arrived);
        EXPECT_EQ(event.Id(), id);
    }
    // The events alone do not renew the list: the update still reports a change, and only after it
    // does the count follow. One camera left and one came, which makes one.
    EXPECT_EQ(updated(), 1);
    uint32_t count = 0;
    EXPECT_EQ(library.IFGetNumDevices(interface_, &count), GC_ERR_SUCCESS);
    EXPECT_EQ(count, 1u);

    EXPECT_EQ(Control("unplug SimGEV"), 0);
    // While the interface is unplugged its handle stays open, but the calls fail with an
    // input/output error instead of an invalid handle.
    EXPECT_EQ(library.IFUpdateDeviceList(interface_, nullptr, 0), GC_ERR_IO);
    EXPECT_EQ(Control("plug SimGEV"), 0);
    EXPECT_EQ(updated(), 1) << "a client that kept the interface open goes on with it";
    // Each line takes an event of its own: the first sees the departure, the second the name in
    // the return.
    EXPECT_EQ(Received(library, interfaces).Arrived(), 0u);
    EXPECT_EQ(Received(library, interfaces).Id(), "SimGEV");
}

TEST_F(SimulatorTest, InterfacesTellOfDevicesInTheirOwnWay)
{
    // Two more interfaces without the device change event. One tells of its devices through an
    // event of the module and a feature, the other not at all, so that a client has to ask it for
    // its list.
    EXPECT_EQ(Control("plug Modules hotplug=module"), 0);
    EXPECT_EQ(Control("plug Silent hotplug=poll"), 0);
    IF_HANDLE modules = nullptr, silent = nullptr;
    EVENT_HANDLE event = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, "Modules", &modules), GC_ERR_SUCCESS);
    ASSERT_EQ(library.TLOpenInterface(system, "Silent", &silent), GC_ERR_SUCCESS);
    EXPECT_EQ(library.GCRegisterEvent(modules, EVENT_VEXMORA_DEVICE_CHANGE, &event), GC_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(library.GCRegisterEvent(silent, EVENT_VEXMORA_DEVICE_CHANGE, &event), GC_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(Features(library, silent).map->GetNode("EventDeviceListChanged"), nullptr);

    Features features(library, modules);
    EXPECT_EQ(features.Get<IInteger>("EventDeviceListChanged")->GetAccessMode(), RO);
    ASSERT_EQ(library.GCRegisterEvent(modules, EVENT_MODULE, &event), GC_ERR_SUCCESS);
    // The notification has to be on before the camera is plugged in. The selector comes first
    // because it decides which event the switch belongs to.
    features.Set("EventSelector", "DeviceListChanged");
    features.Set("EventNotification", "On");
    EXPECT_EQ(Control("plug Modules/Cam0"), 0);
    const Received received(library, event);
    char id[32];
    size_t size = sizeof id;
    INFO_DATATYPE type = 0;
    ASSERT_EQ(library.EventGetDataInfo(event, received.data.data(), received.data.size(), EVENT_DATA_ID, &type, id, &size),
              GC_ERR_SUCCESS);
    // The event carries its identifier as text. Equality with the node's own event identifier is
    // what lets a client find the feature that belongs to it.
    EXPECT_EQ(features.Get<INode>("EventDeviceListChanged")->GetEventID(), id);
}

TEST_F(SimulatorTest, CameraEventsReachTheirFeatures)
{
    for (const char* path : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        SCOPED_TRACE(path);
        Camera camera(library, system, path);
        Features& features = *camera.features;
        EVENT_HANDLE event = nullptr;
        ASSERT_EQ(library.GCRegisterEvent(camera.device, EVENT_REMOTE_DEVICE, &event), GC_ERR_SUCCESS);
        CEventAdapterGeneric adapter(features.map.Share().get());
        // Passes one event on to the node map, as a client would. The assertion leaves just this
        // function when no event comes; the checks after the call still run.
        const auto deliver = [&] {
            Received received(library, event);
            ASSERT_EQ(received.code, GC_ERR_SUCCESS);
            uint64_t id = 0;
            const char* value = nullptr;
            size_t size = sizeof id;
            INFO_DATATYPE type = 0;
            const size_t length = received.data.size();
            EXPECT_EQ(library.EventGetDataInfo(event, received.data.data(), length, EVENT_DATA_NUMID, &type, &id, &size), 0);
            EXPECT_EQ(library.EventGetDataInfo(event, received.data.data(), length, EVENT_DATA_VALUE, &type, &value, &size), 0);
            // For events of the camera the value is a pointer into the data handed in, not a copy.
            // The received data therefore has to live until the adapter has read it.
            EXPECT_EQ(value, received.data.data());
            adapter.DeliverMessage(reinterpret_cast<const uint8_t*>(value), uint32_t(length), id);
        };
        // This event is sent without its notification being switched on, and is delivered before
        // the others are enabled, so it does not mix with them.
        features.Run("TestEventGenerate");
        deliver();
        EXPECT_EQ(features.Integer("EventTest"), 0x9001);
        EXPECT_GT(features.Integer("EventTestTimestamp"), 0);

        node_vector entries;
        features.Get<IEnumeration>("EventSelector")->GetEntries(entries);
        int offered = 0;
        for (INode* entry : entries) {
            // The selector also lists entries that this camera does not implement. Leaving them
            // out makes the count equal to the number of events to wait for below.
            if (entry->GetAccessMode() == NI)
                continue;
            ++offered;
            features.Set("EventSelector", CPointer<IEnumEntry>(entry)->GetSymbolic().str());
            features.Set("EventNotification", "On");
        }
        features.Set("SimulatorUnpaced", 0);
        // A single frame takes the camera from start to end by itself, so the events of both ends
        // occur without a stop command.
        features.Set("AcquisitionMode", "SingleFrame");
        features.Run("AcquisitionStart");
        for (int i = 0; i < offered; ++i) // each of them happens, and is heard of
            deliver();
        EXPECT_GT(features.Integer("EventAcquisitionStartTimestamp"), 0);
        // The first frame has the number 1. The values come from the delivered messages, so they
        // show that the adapter reached the right features.
        EXPECT_EQ(features.Integer("EventExposureEndFrameID"), 1);
        EXPECT_EQ(features.Integer("EventAcquisitionEndFrameID"), 1);
    }
}

TEST_F(SimulatorTest, KillEndsWaitsInProgressOrTheNextOne)
{
    Camera camera(library, system, "SimGEV/Cam0");
    // Nobody is waiting yet. The kill is kept for the next wait and used up by it: the first one
    // aborts, the second, with no time to wait, merely times out.
    EXPECT_EQ(library.EventKill(camera.newBuffer), GC_ERR_SUCCESS);
    EXPECT_EQ(Received(library, camera.newBuffer).code, GC_ERR_ABORT);
    EXPECT_EQ(Received(library, camera.newBuffer, 0).code, GC_ERR_TIMEOUT);

    const auto waitForEver = [&] { return Received(library, camera.newBuffer, GENTL_INFINITE).code; };
    const auto isWaiting = [&](int calls) {
        // Asks the simulator how many such calls it has counted, so that the kill meets a wait in
        // progress instead of being kept for a later one.
        while (Control("count EventGetData:1") < calls)
            std::this_thread::sleep_for(1ms);
    };
    std::future<GC_ERROR> killed = std::async(std::launch::async, waitForEver);
    // Two waits have been counted above, so the third is the one in the other thread.
    isWaiting(3);
    EXPECT_EQ(library.EventKill(camera.newBuffer), GC_ERR_SUCCESS);
    EXPECT_EQ(killed.get(), GC_ERR_ABORT);

    std::future<GC_ERROR> closed = std::async(std::launch::async, waitForEver);
    isWaiting(4);
    std::this_thread::sleep_for(5ms); // counted calls may not have entered yet
    // Closing the device has to wake the thread that waits on its stream. The wait has no time
    // limit, so without the abort the test would hang here instead of failing.
    EXPECT_EQ(library.DevClose(camera.device), GC_ERR_SUCCESS);
    EXPECT_EQ(closed.get(), GC_ERR_ABORT);
    // The stream went with its device, and its handle is now refused.
    EXPECT_EQ(library.DSStopAcquisition(camera.stream, 0), GC_ERR_INVALID_HANDLE);
}

TEST_F(SimulatorTest, UnregisteringGivesFilledBuffersBack)
{
    Camera camera(library, system, "SimGEV/Cam0", 2);
    const Features stream(library, camera.stream);
    camera.features->Set("ExposureTime", "10");
    // Set before the start, because a camera that runs freely would fill the buffers without being
    // triggered.
    camera.features->Set("TriggerMode", "On");
    camera.Start();
    camera.Trigger();
    camera.Trigger();
    // Both buffers have to be filled and waiting for a client before the event goes: 0 in the
    // input queue and 2 in the output. Unregistering turns this round to 2 and 0.
    while (stream.Integer("StreamOutputBufferCount") < 2)
        std::this_thread::sleep_for(1ms);
    EXPECT_EQ(stream.Integer("StreamInputBufferCount"), 0);
    EXPECT_EQ(library.GCUnregisterEvent(camera.stream, EVENT_NEW_BUFFER), GC_ERR_SUCCESS);
    EXPECT_EQ(stream.Integer("StreamInputBufferCount"), 2);
    EXPECT_EQ(stream.Integer("StreamOutputBufferCount"), 0);
}

TEST_F(SimulatorTest, ModulesOfferTheirOwnEventsAlone)
{
    const Camera camera(library, system, "SimGEV/Cam0");
    // The Camera has registered this event already, and a second registration would be refused
    // with another code than the one for events that a module lacks.
    ASSERT_EQ(library.GCUnregisterEvent(camera.stream, EVENT_NEW_BUFFER), GC_ERR_SUCCESS);
    const std::pair<void*, std::vector<int32_t>> modules[] = {
        {system, {EVENT_ERROR, EVENT_MODULE, EVENT_VEXMORA_INTERFACE_CHANGE}},
        {camera.interface_, {EVENT_ERROR, EVENT_MODULE, EVENT_VEXMORA_DEVICE_CHANGE}},
        {camera.device, {EVENT_ERROR, EVENT_REMOTE_DEVICE, EVENT_MODULE}},
        {camera.stream, {EVENT_ERROR, EVENT_NEW_BUFFER, EVENT_MODULE}}};
    for (const auto& [module, expected] : modules) {
        std::vector<int32_t> offered;
        // Goes upwards, and the vectors are compared in order, so the expected types have to be
        // listed by rising number as well. Some numbers here belong to no module in the table.
        for (const int32_t type : {0, 1, 2, 3, 4, 5, 6, 1000, 1001, 1002, 1003, 1004}) {
            EVENT_HANDLE event = nullptr;
            const GC_ERROR code = library.GCRegisterEvent(module, type, &event);
            if (code == GC_ERR_SUCCESS)
                offered.push_back(type);
            else
                EXPECT_EQ(code, GC_ERR_NOT_IMPLEMENTED) << type;
        }
        EXPECT_EQ(offered, expected);
    }
}

TEST_F(SimulatorTest, CommandsSendAnyEvent)
{
    Camera camera(library, system, "SimGEV/Cam0");
    const std::pair<void*, std::string> modules[] = {
        {system, "sys"}, {camera.interface_, "SimGEV"}, {camera.device, "SimGEV/Cam0"}, {camera.stream, "SimGEV/Cam0/Stream0"}};
    for (const auto& [module, name] : modules) {
        SCOPED_TRACE(name);
        EVENT_HANDLE event = nullptr;
        ASSERT_EQ(library.GCRegisterEvent(module, EVENT_ERROR, &event), GC_ERR_SUCCESS);
        // The command takes the module's name, the type of the event and its data in hexadecimal.
        // For an error event the data is split into a code and a text, which are asked for
        // separately below.
        EXPECT_EQ(Control("event " + name + " 0 0efcffff686f7400"), 0);
        const Received received(library, event);
        int32_t code = 0;
        char text[16];
        INFO_DATATYPE type = 0;
        size_t size = sizeof code;
        EXPECT_EQ(library.EventGetDataInfo(event, received.data.data(), received.data.size(), EVENT_DATA_ID, &type, &code, &size),
                  0);
        EXPECT_EQ(code, GC_ERR_IO);
        // The size tells the call how much room there is, so it has to be set again for the text:
        // it still holds that of the code.
        size = sizeof text;
        EXPECT_EQ(
            library.EventGetDataInfo(event, received.data.data(), received.data.size(), EVENT_DATA_VALUE, &type, text, &size), 0);
        EXPECT_STREQ(text, "hot");
    }

    EVENT_HANDLE devices = nullptr;
    ASSERT_EQ(library.GCRegisterEvent(camera.interface_, EVENT_VEXMORA_DEVICE_CHANGE, &devices), GC_ERR_SUCCESS);
    EXPECT_EQ(Control("event SimGEV 1001 0200"), 0);
    // Data is passed on as it was given, byte for byte, even when it is shorter than the structure
    // that belongs to this type.
    EXPECT_EQ(Received(library, devices).data, (std::vector<char>{2, 0})) << "cut short on purpose";

    EXPECT_EQ(Control("event SimGEV/Cam0/Stream0 1 11000000000000002200000000000000"), 0);
    // Next reads the first eight bytes as the handle, which gives 0x11. There is no memory behind
    // it, so it must not be handed to Info, Bytes or Queue.
    EXPECT_EQ(camera.Next(), reinterpret_cast<BUFFER_HANDLE>(0x11)) << "no buffer that anybody queued";
}

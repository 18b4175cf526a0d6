/*
 * Exercises the library on a complete simulated camera: values of several kinds, categories,
 * selectors, callbacks, locks, polling, and the transfer of writes or settings to a second camera.
 * The fixture opens the first camera and brings the producer to a known state for each test, and
 * the tests count on its defaults, such as a size of 640 by 480. Nodes are looked up by name, and
 * results are checked through the nodes, through the raw port or on the other camera.
 */
#include <tests/GenApi/Fixture.h>
#include <tests/GenApi/SimulatedCamera.h>

#include <set>
#include <sstream>
#include <thread>
#include <vexmora/GenApi/Persistence.h>
#include <vexmora/GenApi/PortNode.h>
#include <vexmora/GenApi/PortWriteList.h>
#include <vexmora/GenApi/SelectorSet.h>

namespace {

/// The library's nodes over a whole camera: some three thousand of them. A second camera of the same model is plugged in.
class SimulatedCameras : public testing::Test
{
protected:
    SimulatedCameras()
    {
        // The member `camera` is initialised before this body, so the reset reaches a camera that
        // is already open. It clears what an earlier test left in the shared producer, and must
        // come before the second camera is plugged in.
        SimulatedProducer::Get()("reset");
        SimulatedProducer::Get()("plug SimGEV/Cam1");
    }

    // The camera is a parameter so that tests can address the second one too. The reference points
    // into that camera's map and must not outlive it.
    template <class Interface>
    static Interface& Get(const SimulatedCamera& camera, const char* name)
    {
        return *CPointer<Interface>(camera.map.GetNode(name));
    }
    template <class Interface>
    Interface& Get(const char* name) const
    {
        return Get<Interface>(camera, name);
    }

    SimulatedCamera camera{"SimGEV/Cam0"};
};

void CollectFeatures(const CCategoryPtr& category, std::set<INode*>& found)
{
    // A category is recorded itself as well as its contents. The set keeps a feature once even if
    // several categories list it.
    found.insert(category);
    value_vector features;
    category->GetFeatures(features);
    for (IValue* feature : features) {
        // The pointer is null when the feature is no category, which ends the descent on this
        // branch.
        if (const CCategoryPtr inner = feature)
            CollectFeatures(inner, found);
        else
            found.insert(feature);
    }
}

} // namespace

TEST_F(SimulatedCameras, TakeAndGiveValuesOfEveryKind)
{
    IInteger& width = Get<IInteger>("Width");
    // One increment below the maximum is a valid value that differs from the limit itself.
    width = width.GetMax() - width.GetInc();
    EXPECT_EQ(width.GetValue(true, true), width.GetMax() - width.GetInc());
    // One increment above the maximum still fits the step, so only the range can be the reason for
    // the refusal.
    ExpectFailure(VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "Width", [&] { width.SetValue(width.GetMax() + width.GetInc()); });

    Get<IFloat>("ExposureTime").SetValue(1234.5);
    EXPECT_EQ(Get<IFloat>("ExposureTime").GetValue(false, true), 1234.5);
    EXPECT_STREQ(Get<IFloat>("ExposureTime").GetUnit(), "us");
    Get<IString>("DeviceUserID") = "größtes Auge";
    EXPECT_STREQ(Get<IString>("DeviceUserID").GetValue(false, true), "größtes Auge");
    Get<IBoolean>("ReverseX") = true;
    EXPECT_TRUE(Get<IBoolean>("ReverseX")());

    IEnumeration& format = Get<IEnumeration>("PixelFormat");
    format = "Mono16";
    EXPECT_STREQ(*format, "Mono16");
    EXPECT_EQ(format.GetCurrentEntry(), format.GetEntryByName("Mono16"));
    EXPECT_EQ(format.GetCurrentEntry()->GetValue(), 0x01100007);

    IRegister& table = Get<IRegister>("LUTValueAll");
    // The second buffer starts as zeros, so it can equal the first only if the table was really
    // read back.
    std::vector<uint8_t> bytes(size_t(table.GetLength()), 0xA5), back(bytes.size());
    table.Set(bytes.data(), table.GetLength());
    table.Get(back.data(), table.GetLength(), false, true);
    EXPECT_EQ(back, bytes);

    ICommand& latch = Get<ICommand>("TimestampLatch");
    latch.Execute();
    EXPECT_TRUE(latch.IsDone());
    EXPECT_GT(Get<IInteger>("TimestampLatchValue").GetValue(false, true), 0);

    // Reads the register through the port, past the Width node, to show that the value reached the
    // camera. The bytes arrive big endian and are swapped for a little-endian host.
    uint32_t bigEndian = 0;
    const int64_t address = CPointer<IRegister>(camera.map.GetNode("WidthReg"))->GetAddress();
    CPointer<IPort>(camera.map.GetNode("Device"))->Read(&bigEndian, address, sizeof bigEndian);
    EXPECT_EQ(__builtin_bswap32(bigEndian), width.GetValue());
}

TEST_F(SimulatedCameras, ListEachFeatureInACategory)
{
    std::set<INode*> listed, features;
    CollectFeatures(camera.map.GetNode("Root"), listed);
    node_vector nodes;
    camera.map.GetNodes(nodes);
    EXPECT_EQ(nodes.size(), camera.map.GetNumNodes());
    for (INode* node : nodes) {
        if (node && node->IsFeature())
            features.insert(node);
    }
    // Keeps the comparison below from passing on two nearly empty sets.
    EXPECT_GT(features.size(), 936u);
    // Root is where the collection starts and needs no category above it, so it is taken out of
    // both sets. Comparing them then finds features without a category as well as listed nodes
    // that are no features.
    listed.erase(camera.map.GetNode("Root"));
    features.erase(camera.map.GetNode("Root"));
    EXPECT_EQ(listed, features);
}

TEST_F(SimulatedCameras, KeepAValueForEachSettingOfASelector)
{
    IEnumeration& selector = Get<IEnumeration>("CounterSelector");
    IInteger& duration = Get<IInteger>("CounterDuration");
    value_vector selecting;
    duration.GetSelectingFeatures(selecting);
    EXPECT_EQ(NamesOf(selecting), std::vector<std::string>{"CounterSelector"});

    CSelectorSet counters(&duration);
    int count = 0;
    // Walks through the selector's settings and gives each its own value: Counter0 gets 10,
    // Counter1 gets 20 and so on.
    for (bool more = counters.SetFirst(); more; more = counters.SetNext())
        duration.SetValue(10 * ++count);
    // Puts the selector back to where it stood before the walk, which the next check expects to be
    // Counter0.
    counters.Restore();
    EXPECT_STREQ(*selector, "Counter0");
    // With a single counter, the test could not tell separate values from a shared one.
    EXPECT_GT(count, 1);
    EXPECT_EQ(duration.GetValue(), 10);
    selector = "Counter1";
    EXPECT_EQ(duration.GetValue(), 20);
}

TEST_F(SimulatedCameras, TellWhatAWriteChangesAndWhatForbidsIt)
{
    struct Watcher
    {
        std::vector<int64_t> sizes;
        void OnPayloadSize(INode* node) { sizes.push_back(CIntegerPtr(node)->GetValue()); }
    } watcher;
    const int64_t handle = Register(camera.map.GetNode("PayloadSize"), watcher, &Watcher::OnPayloadSize);
    Get<IInteger>("Width").SetValue(320);
    // The callback ran once and already saw the new size: 320 * 480 = 153600, at one byte a pixel.
    EXPECT_EQ(watcher.sizes, std::vector<int64_t>{320 * 480});
    EXPECT_TRUE(camera.map.GetNode("PayloadSize")->DeregisterCallback(handle));

    node_vector locks;
    camera.map.GetNode("Width")->GetLockNodes(locks);
    EXPECT_EQ(NamesOf(locks), std::vector<std::string>{"TLParamsLocked"});
    Get<IInteger>("TLParamsLocked").SetValue(1);
    EXPECT_EQ(camera.map.GetNode("Width")->GetAccessMode(), RO);
    ExpectFailure(VEXMORA_ERR_GENICAM_ACCESS, "Width", [&] { Get<IInteger>("Width").SetValue(640); });
    // Neither the lock nor the refused write adds a call; the callback was removed above.
    EXPECT_EQ(watcher.sizes.size(), 1u);
}

TEST_F(SimulatedCameras, AreWatchedByPolling)
{
    struct Watcher
    {
        // Atomic because the polling thread writes it while the test reads it.
        std::atomic<double> temperature{0};
        void OnChange(INode* node) { temperature = CFloatPtr(node)->GetValue(); }
    } watcher;
    const int64_t address = CPointer<IRegister>(camera.map.GetNode("DeviceTemperature"))->GetAddress();
    NodeMap polled; // of a client that knows this one register
    polled.LoadXMLFromString(Describe("<Port Name=\"Device\"/><FloatReg Name=\"Temperature\"><Address>" +
                                      std::to_string(address) +
                                      "</Address><Length>8</Length><AccessMode>RO</AccessMode><pPort>Device</pPort>"
                                      "<PollingTime>2</PollingTime><Endianess>BigEndian</Endianess></FloatReg>")
                                 .c_str());
    polled.Connect(&camera);
    Register(polled.GetNode("Temperature"), watcher, &Watcher::OnChange);
    polled.EnableAutoPoll(1);
    // The value changes inside the simulation, not through a node, so polling is what lets the
    // small map notice it.
    SimulatedProducer::Get()("set SimGEV/Cam0/remote DeviceTemperature 55.5");
    // Waits at least five seconds before giving up. 55.5 has an exact binary form, so comparing
    // for equality is sound.
    for (int i = 0; i < 5000 && watcher.temperature != 55.5; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    polled.DisableAutoPoll();
    EXPECT_EQ(watcher.temperature, 55.5);
}

TEST_F(SimulatedCameras, RepeatWhatAnotherOneWasTold)
{
    SimulatedCamera second("SimGEV/Cam1");
    CPortWriteList list;
    PortRecorder recorder;
    recorder.SetReference(CPointer<IPort>(camera.map.GetNode("Device")));
    // The recorder needs its port before it starts, and only writes between start and stop enter
    // the list. Height is set after the stop, so the second camera must keep 480.
    recorder.StartRecording(&list);
    Get<IInteger>("Width").SetValue(800);
    Get<IEnumeration>("TriggerMode") = "On";
    recorder.StopRecording();
    Get<IInteger>("Height").SetValue(100);

    EXPECT_EQ(Get<IInteger>(second, "Width").GetValue(), 640);
    PortReplay replay;
    replay.SetReference(CPointer<IPort>(second.map.GetNode("Device")));
    replay.Replay(&list);
    EXPECT_EQ(Get<IInteger>(second, "Width").GetValue(), 800);
    EXPECT_STREQ(*Get<IEnumeration>(second, "TriggerMode"), "On");
    EXPECT_EQ(Get<IInteger>(second, "Height").GetValue(), 480);
}

TEST_F(SimulatedCameras, TakeOverAConfiguration)
{
    // Stays in scope to the end, so that both writing and reading the text happen under it.
    const DecimalCommas locale;
    Get<IFloat>("ExposureTime").SetValue(1234.5);
    Get<IEnumeration>("PixelFormat") = "Mono16";
    Get<IInteger>("Width").SetValue(1600);
    Get<IString>("DeviceUserID") = "left eye";
    // The duration belongs to the selected counter, so the transfer has to carry the selector's
    // settings along with the values.
    Get<IEnumeration>("CounterSelector") = "Counter1";
    Get<IInteger>("CounterDuration").SetValue(17);

    CFeatureBag saved, read, back;
    EXPECT_GT(saved.StoreToBag(&camera.map), 300);
    std::stringstream file;
    file << saved;
    // Loading from a second bag makes sure that the values have passed through the text.
    file >> read;
    SimulatedCamera second("SimGEV/Cam1");
    gcstring_vector errors;
    EXPECT_TRUE(read.LoadFromBag(&second.map, true, &errors)) << errors.front();
    back.StoreToBag(&second.map);
    // Compared with the first bag, so a loss in the text or in the second camera shows up here.
    EXPECT_EQ(back, saved);
    EXPECT_EQ(Get<IFloat>(second, "ExposureTime").GetValue(), 1234.5);
}

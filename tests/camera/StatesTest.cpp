/*
 * Checks which calls a camera takes in which state, and with what reason it refuses the others. A
 * table leads one camera through a whole session, and each call runs through GetFailure, which
 * gives the failure as text, or an empty text on success. Other tests set up a fault with a
 * simulate command before the call that is to meet it, then compare the text or look for a warning
 * in the log. The rest look at what lasts beyond a call or a session: feature values, node
 * addresses, access to the device, registers and memory.
 */
#include <tests/support/CameraTest.h>

#include <malloc.h>

namespace {

// A call with its name for the messages. It gets the camera as an argument, since these constants
// are built before a test has one.
struct Step
{
    const char* name;
    std::function<void(CameraPtr&)> call;
};

const Step init{"Init", [](CameraPtr& camera) { camera->Init(); }};
const Step deInit{"DeInit", [](CameraPtr& camera) { camera->DeInit(); }};
const Step begin{"BeginAcquisition", [](CameraPtr& camera) { camera->BeginAcquisition(); }};
const Step end{"EndAcquisition", [](CameraPtr& camera) { camera->EndAcquisition(); }};
const Step grab{"GetNextImage", [](CameraPtr& camera) { camera->GetNextImage(30000); }};
const Step grabSync{"GetNextImageSync", [](CameraPtr& camera) { camera->GetNextImageSync(30000); }};
const Step nodeMap{"GetNodeMap", [](CameraPtr& camera) { camera->GetNodeMap(); }};
const Step guiXml{"GetGuiXml", [](CameraPtr& camera) { camera->GetGuiXml(); }};

// The expected texts have the form that GetFailure gives: the error code, a space and the message.
const std::string notInitialised = "-1002 Camera is not initialized";
const std::string notStarted = "-1010 Stream is not started";
const std::string noNodeMap = "-1002 Parameter is not initialized. NodeMap is NULL.";
const std::string noGuiXml = "-1002 Parameter is not initialized. GUI XML is NULL.";
const std::string streaming = "-1004 Can't de-initialize camera. Camera is still streaming.";

} // namespace

/// A session from start to end, twice. In every state all other calls are tried: they are refused and disturb nothing.
TEST_F(CameraTest, RefusesWhatIsOutOfOrder)
{
    // The step that enters the state, what the camera must then say of itself, and the calls to
    // try there, each with its failure. An empty text means that the call is taken, but it must
    // leave the state as it is.
    struct State
    {
        Step enter;
        bool isInitialised, isStreaming;
        std::vector<std::pair<Step, std::string>> calls;
    };
    // The first step is a DeInit, which has to succeed on a camera that wasn't initialised as well
    // as on one that has just stopped. Init is also taken twice, even while streaming, and changes
    // nothing then.
    const std::vector<State> session = {
        {deInit,
         false,
         false,
         {{begin, notInitialised},
          {end, notInitialised},
          {grab, notInitialised},
          {grabSync, notInitialised},
          {guiXml, noGuiXml},
          {deInit, ""}}},
        {init,
         true,
         false,
         {{end, "-1010 Camera has not started streaming"},
          {grab, notStarted},
          {grabSync, notStarted},
          {nodeMap, ""},
          {guiXml, ""},
          {init, ""}}},
        {begin,
         true,
         true,
         {{begin, "-1004 Camera is already streaming"}, {deInit, streaming}, {init, ""}, {grab, ""}, {grabSync, ""}}},
        {end, true, false, {{end, "-1010 Camera has not started streaming"}, {grab, notStarted}}},
    };
    // Asked before the first Init, and therefore outside the table, whose expectations have to
    // hold in both rounds.
    EXPECT_EQ(GetFailure([&] { camera->GetNodeMap(); }), noNodeMap);
    for (int round = 0; round < 2; ++round) {
        for (const State& state : session) {
            EXPECT_EQ(GetFailure([&] { state.enter.call(camera); }), "") << state.enter.name;
            for (const auto& [step, failure] : state.calls) {
                // The init-capture gives the lambda a variable of its own, as not every compiler
                // lets it capture a structured binding directly.
                EXPECT_EQ(GetFailure([&, step = step] { step.call(camera); }), failure)
                    << step.name << " after " << state.enter.name;
                // Compared after each call and not just once per state, so a refused call that
                // changes the state is found by its name.
                EXPECT_EQ(camera->IsInitialized(), state.isInitialised) << step.name << " after " << state.enter.name;
                EXPECT_EQ(camera->IsStreaming(), state.isStreaming) << step.name << " after " << state.enter.name;
            }
        }
    }
}

TEST_F(CameraTest, KeepsItsFeaturesFromOneSessionToTheNext)
{
    camera->Init();
    GenApi::INodeMap& nodeMap = camera->GetNodeMap();
    GenApi::INode* const width = nodeMap.GetNode("Width");
    camera->Width->SetValue(128);
    camera->DeInit();
    // Between sessions the feature can't be accessed, but its node stays. Pointers that a client
    // took in the first session are good in the second.
    EXPECT_EQ(camera->Width->GetAccessMode(), GenApi::NA);
    camera->Init();
    EXPECT_EQ(&camera->GetNodeMap(), &nodeMap);
    EXPECT_EQ(nodeMap.GetNode("Width"), width);
    EXPECT_EQ(camera->Width->GetValue(), 128);
}

/// What keeps a camera from being initialised, each with the reason that helps.
TEST_F(CameraTest, TellsWhyItCannotBeInitialised)
{
    const struct
    {
        const char* command;
        const char* failure;
    } cases[] = {
        {"set SimGEV/Cam0 GevDeviceIsWrongSubnet 1", "-1015 Camera is on a wrong subnet."},
        {"set SimGEV GevInterfaceIsIPConflict 1", "-1023 Camera is on an adapter with conflicting IP and subnet address range."},
        {"set SimGEV/Cam0 DeviceIsUpdater 1",
         "-1015 Camera is in golden image mode. Power cycle or update the device firmware to fix this issue."},
        {"set SimGEV/Cam0 DeviceU3VProtocol 0", "-1015 Camera is not communicating in U3V protocol."},
        {"set SimGEV/Cam0 GenICamXMLLocation 1", "-1009 Empty GenICam XML Path."},
        {"fail IFOpenDevice:3 -1005 0",
         "-1005 Unable to set \"DeviceAccessStatus\" to Read/Write; The camera may be open by another application."},
    };
    // Each fault is taken back before the next, so that every failure has a single reason. The
    // same camera object must initialise at the end, whatever the refused tries had begun.
    for (const auto& [command, failure] : cases) {
        simulate(command);
        EXPECT_EQ(GetFailure([&] { camera->Init(); }), failure);
        EXPECT_FALSE(camera->IsInitialized());
        simulate("reset");
    }
    camera->Init();
    EXPECT_TRUE(camera->IsInitialized());
}

/// A device that couldn't be opened at all is closed; that makes no other reason for the next try.
TEST_F(CameraTest, TellsTheSameOfACameraThatStaysTaken)
{
    simulate("fail IFOpenDevice -1005 0");
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(GetFailure([&] { camera->Init(); }),
                  "-1005 Unable to set \"DeviceAccessStatus\" to Read/Write; The camera may be open by another application.");
    simulate("reset");
    EXPECT_EQ(GetFailure([&] { camera->Init(); }), "");
}

TEST_F(CameraTest, IsLeftToOthersWhenInitFails)
{
    // The access mode before any Init, which a failed one has to restore.
    const GenApi::_EAccessMode withoutControl = camera->GetAccessMode();
    simulate("fail GCWritePort:GevGVCPPendingAck -1011");
    // The first five characters are the error code, and the message is left open.
    EXPECT_EQ(GetFailure([&] { camera->Init(); }).substr(0, 5), "-1011");
    EXPECT_EQ(camera->GetAccessMode(), withoutControl);
    // The second argument passes by the cache, so the read has to reach the device, which is no
    // longer open for it.
    EXPECT_NE(GetFailure([&] { GenApi::Find<GenApi::IInteger>(&camera->GetNodeMap(), "Width")->GetValue(false, true); }), "");
    // The fault was met once, so the next try goes through and gains control.
    EXPECT_EQ(GetFailure([&] { camera->Init(); }), "");
    EXPECT_NE(camera->GetAccessMode(), withoutControl);
}

TEST_F(CameraTest, WarnsOfANetworkThatIsTooNarrow)
{
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    // The speed is in bits per second, and the message cuts it to two decimals: 1999999 shows as
    // 1.99, where rounding would give 2.00.
    simulate("set SimGEV GevInterfaceReceiveLinkSpeed 1999999");
    camera->Init();
    EXPECT_EQ(log.Count("The cameras max throughput: 1000.00 Mbps is greater than the interface link speed: 1.99 Mbps."), 1);

    EXPECT_EQ(camera->DiscoverMaxPacketSize(), 9000u);
    // The limit is lowered after the packet size was chosen. At the start the camera still sends
    // 1400 bytes where 1000 can be received, which is worth a warning but no failure.
    simulate("set SimGEV/Cam0 GevDeviceMaximumPacketSize 1000");
    camera->BeginAcquisition();
    EXPECT_EQ(log.Count("Device Packet Size: 1400, Maximum Packet Size to Receive: 1000."), 1);
}

TEST_F(CameraTest, KeepsAFrameGrabberInStep)
{
    Plug("SimGEV/Grabbed", "tl=CXP");
    camera->Init();
    const GenApi::INodeMap* const grabber = &camera->GetTLDeviceNodeMap();
    camera->Width->SetValue(128);
    // The grabber has a Width of its own in the device node map, which follows the camera's
    // without a call by the client.
    EXPECT_EQ(GenApi::Read<GenApi::IInteger>(grabber, "Width"), 128);

    simulate("fail GCWritePort:ResyncWithRemoteDevice -1010");
    EXPECT_EQ(GetFailure([&] { camera->Width->SetValue(192); }), "") << "the camera has taken it";

    // With the automatic step off, the new width reaches the camera alone.
    GenApi::Find<GenApi::IEnumeration>(grabber, "ResyncWithRemoteDeviceAuto")->FromString("Off");
    camera->Width->SetValue(256);
    EXPECT_NE(GenApi::Read<GenApi::IInteger>(grabber, "Width"), 256);
}

TEST_F(CameraTest, TakesAnAddressThatFits)
{
    simulate("set SimGEV/Cam0 GevDeviceIsWrongSubnet 1");
    // Takes away the reason for the refusal, so Init succeeds without a reset of the simulation.
    camera->ForceIP();
    EXPECT_EQ(GetFailure([&] { camera->Init(); }), "");
}

/// GigE Vision cameras send words with the high byte first, and clients see numbers.
TEST_F(CameraTest, ReadsAndWritesRegisters)
{
    constexpr uint64_t widthAddress = 0x1010;
    for (const char* id : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        const CameraPtr each = GetCamera(id);
        each->Init();
        uint32_t width = 0;
        each->ReadPort(widthAddress, &width, sizeof width);
        // 640 is 0x00000280. Taken without swapping the bytes, the word of the GigE camera would
        // read as 0x80020000 on a little-endian machine.
        EXPECT_EQ(width, 640u) << id;
        width = 320;
        // Swapping has to happen in a copy: done in place, it would leave the client with a
        // changed number.
        each->WritePort(widthAddress, &width, sizeof width);
        EXPECT_EQ(width, 320u) << "the client's buffer stays as it is";
        // A write to the port goes past the node map, which may still hold the old Width in its
        // cache.
        each->GetNodeMap().InvalidateNodes();
        EXPECT_EQ(each->Width->GetValue(), 320) << id;
        // The address is 16 below the end of the 64-bit range, so four bytes fit without overflow,
        // and the refusal comes from the device.
        EXPECT_EQ(GetFailure([&] { each->ReadPort(~uint64_t(15), &width, sizeof width); }),
                  "-1015 Could not read remote Port on device");
        each->DeInit();
    }
}

TEST_F(CameraTest, OnUsbHasNoAddressAndNoPacketSize)
{
    camera = GetCamera("SimU3V/Cam0");
    camera->Init();
    // The two calls differ without a network: ForceIP fails, while DiscoverMaxPacketSize answers
    // with 576.
    EXPECT_EQ(GetFailure([&] { camera->ForceIP(); }), "-1002 Error retreiving GevDeviceAutoForceIP");
    EXPECT_EQ(camera->DiscoverMaxPacketSize(), 576u);
}

TEST_F(CameraTest, RefusesItsGuiXmlWhenItIsUnplugged)
{
    const Folder host; // a description in which nothing has to be asked of the camera on the way to the manifest
    // The manifest's address is a constant here, so reading the manifest is the first thing that
    // needs the unplugged camera.
    host.Write("camera.xml", R"(<RegisterDescription ModelName="M" VendorName="V">
        <Integer Name="GuiXmlManifestAddress"><Value>4096</Value></Integer><Port Name="Device"/></RegisterDescription>)");
    simulate("set SimGEV/Cam0 GenICamXMLLocation Host");
    simulate("set SimGEV/Cam0 GenICamXMLPath " + host.Path("camera.xml"));
    camera->Init();
    camera->GetTLDeviceNodeMap().GetNode("GUIXMLLocation")->ImposeAccessMode(GenApi::NA);
    Unplug();
    EXPECT_EQ(GetFailure([&] { camera->GetGuiXml(); }), "-1024 Camera has been removed from the list and is no longer valid.");
}

TEST_F(CameraTest, KeepsNoMemoryOfAnInitialisation)
{
    const auto cycle = [&](int times) {
        for (int i = 0; i < times; ++i) {
            camera->Init();
            camera->DeInit();
        }
        // Signed, because the heap may also shrink between two calls, and the difference is then
        // negative.
        return int64_t(mallinfo2().uordblks); // always 0 under the sanitisers
    };
    if (cycle(1) == 0)
        return;
    const int64_t before = cycle(50); // the allocator's caches fill first
    // Allows 300 bytes a cycle, 60,000 in all, for what the allocator itself moves about. Anything
    // that each Init left behind beyond that would show.
    EXPECT_LT(cycle(200) - before, 200 * 300);
}

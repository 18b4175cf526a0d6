/*
 * Steers a simulated GenTL producer with text commands and checks through its ordinary C functions
 * that it behaves as told. Control answers with a negative number when it refuses a command,
 * otherwise with 0 or a count, and the effect shows in later calls on library. A test typically
 * sends commands, opens interface, device and stream in that order, then compares codes and
 * values. Where a second producer is needed, a Simulation is loaded from a file of its own. What
 * commands change stays in the producer between calls, so the order of commands and calls within a
 * test matters.
 */
#include <tests/simulator/Client.h>
#include <tests/support/Folder.h>

#include <filesystem>

using namespace GenApi_3_0;

// A told failure has a code, a number of failing calls and a number of calls let through first.
// With "-1022 2 1" the four calls give success, busy, busy, success.
TEST_F(SimulatorTest, CallsFailExactlyAsTold)
{
    const auto list = [&] { return library.TLUpdateInterfaceList(system, nullptr, 0); };
    EXPECT_EQ(Control("fail TLUpdateInterfaceList -1022 2 1"), 0);
    EXPECT_EQ(list(), GC_ERR_SUCCESS);
    EXPECT_EQ(list(), GC_ERR_BUSY);
    EXPECT_EQ(list(), GC_ERR_BUSY);
    EXPECT_EQ(list(), GC_ERR_SUCCESS);
    // Failed calls are counted as well: one let through, two busy and one after them make 4.
    EXPECT_EQ(Control("count TLUpdateInterfaceList"), 4);
    // A number of 0 means no end: the failure lasts until reset, so three calls in a row still get
    // -1010, GC_ERR_IO.
    EXPECT_EQ(Control("fail TLUpdateInterfaceList -1010 0"), 0);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(list(), GC_ERR_IO);
    // Reset clears the counters along with the failure, hence a count of 1 after one further call.
    Control("reset");
    EXPECT_EQ(list(), GC_ERR_SUCCESS);
    EXPECT_EQ(Control("count TLUpdateInterfaceList"), 1);
}

TEST_F(SimulatorTest, CallsAreToldByWhatTheyAskFor)
{
    // What follows the colon narrows a failure to calls that ask for one thing: a feature's
    // register, an info command (9 is STREAM_INFO_DEFINES_PAYLOADSIZE), access flags (2 is
    // DEVICE_ACCESS_READONLY) or an event type (1 is EVENT_NEW_BUFFER). Where no number of calls
    // is given, as in the last two, a single call fails.
    EXPECT_EQ(Control("fail GCReadPort:Width -1010 0"), 0);
    EXPECT_EQ(Control("fail DSGetInfo:9 0 0"), 0);
    EXPECT_EQ(Control("fail IFOpenDevice:2 -1005"), 0);
    EXPECT_EQ(Control("fail EventGetData:1 -1010"), 0);
    Camera camera(library, system, "SimGEV/Cam0");
    EXPECT_THROW(camera.features->Integer("Width"), GenICam_3_0::RuntimeException);
    // Height is read through the same GCReadPort as Width, so this shows that the failure is tied
    // to the feature and not to the function.
    EXPECT_EQ(camera.features->Integer("Height"), 480);
    EXPECT_EQ(Control("count GCReadPort:Height"), 1);

    // Both start at 1, so that a size of 0 afterwards must have been written by the call, which
    // reports success but delivers no bytes.
    bool8_t definesSize = 1;
    size_t size = 1;
    INFO_DATATYPE type = 0;
    EXPECT_EQ(library.DSGetInfo(camera.stream, STREAM_INFO_DEFINES_PAYLOADSIZE, &type, &definesSize, &size), GC_ERR_SUCCESS);
    EXPECT_EQ(size, 0u) << "success without a result";

    camera.Start();
    // The failure told for new buffer events is used up by the first wait; the second one gets a
    // frame.
    EXPECT_EQ(camera.Next(), nullptr);
    EXPECT_EQ(camera.lastCode, GC_ERR_IO);
    EXPECT_NE(camera.Next(), nullptr);
    DEV_HANDLE device = nullptr;
    // The device is given back before it is opened again. The failure told for read-only access is
    // still unspent after Camera opened the device, so the first read-only open is denied and the
    // second succeeds.
    EXPECT_EQ(library.DevClose(camera.device), GC_ERR_SUCCESS);
    EXPECT_EQ(library.IFOpenDevice(camera.interface_, "SimGEV/Cam0", DEVICE_ACCESS_READONLY, &device), GC_ERR_ACCESS_DENIED);
    EXPECT_EQ(library.IFOpenDevice(camera.interface_, "SimGEV/Cam0", DEVICE_ACCESS_READONLY, &device), GC_ERR_SUCCESS);
}

TEST_F(SimulatorTest, AccessFlagsLimitWhatCanBeReached)
{
    IF_HANDLE interface_ = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, "SimGEV", &interface_), GC_ERR_SUCCESS);
    DEV_HANDLE device = nullptr;
    PORT_HANDLE remote = nullptr;
    // Starts at a value the call cannot leave by chance: the 0 expected below has to be written by
    // DevGetNumDataStreams.
    uint32_t streams = 9;
    // A device opened without access can still be asked for its streams, but it has none to offer
    // and withholds its remote port.
    ASSERT_EQ(library.IFOpenDevice(interface_, "SimGEV/Cam0", DEVICE_ACCESS_NONE, &device), GC_ERR_SUCCESS);
    EXPECT_EQ(library.DevGetPort(device, &remote), GC_ERR_ACCESS_DENIED);
    EXPECT_EQ(library.DevGetNumDataStreams(device, &streams), GC_ERR_SUCCESS);
    EXPECT_EQ(streams, 0u);
    ASSERT_EQ(library.DevClose(device), GC_ERR_SUCCESS);

    ASSERT_EQ(library.IFOpenDevice(interface_, "SimGEV/Cam0", DEVICE_ACCESS_READONLY, &device), GC_ERR_SUCCESS);
    ASSERT_EQ(library.DevGetPort(device, &remote), GC_ERR_SUCCESS);
    Features features(library, remote);
    EXPECT_EQ(features.Integer("Width"), 640);
    // Read-only access lets the 640 be read but turns the write into an exception.
    EXPECT_THROW(features.Set("Width", 320), GenICam_3_0::RuntimeException);
    ASSERT_EQ(library.DevClose(device), GC_ERR_SUCCESS);

    EXPECT_EQ(Control("set SimGEV/Cam0 DeviceAccessStatus Busy"), 0);
    // The status set by the command decides the outcome: the handle opened above is already
    // closed, so nothing else holds the camera.
    EXPECT_EQ(library.IFOpenDevice(interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device), GC_ERR_RESOURCE_IN_USE);
}

// An unplugged camera fails register access at once, while its stream merely runs into timeouts.
// Plugging in a camera of the same name does not revive the old handles; a client has to open it
// anew.
TEST_F(SimulatorTest, UnpluggedCamerasFallSilentAndComeBack)
{
    Camera camera(library, system, "SimGEV/Cam0");
    camera.Start();
    EXPECT_NE(camera.Next(), nullptr);
    EXPECT_EQ(Control("unplug SimGEV/Cam0"), 0);
    EXPECT_THROW(camera.features->Set("Gain", 1), GenICam_3_0::RuntimeException);
    EXPECT_EQ(camera.Next(20), nullptr);
    EXPECT_EQ(camera.lastCode, GC_ERR_TIMEOUT);

    EXPECT_EQ(Control("plug SimGEV/Cam0 streams=2"), 0);
    EXPECT_THROW(camera.features->Set("Gain", 1), GenICam_3_0::RuntimeException) << "the old handle stays dead";
    DEV_HANDLE device = nullptr;
    uint32_t streams = 0;
    // Opening for control succeeds although camera.device is not closed yet: a dead handle does
    // not keep the new camera in use.
    EXPECT_EQ(library.IFOpenDevice(camera.interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
    EXPECT_EQ(library.DevGetNumDataStreams(device, &streams), GC_ERR_SUCCESS);
    EXPECT_EQ(streams, 2u);
    // A dead handle can still be closed, and must be closable for a client to clean up.
    EXPECT_EQ(library.DevClose(camera.device), GC_ERR_SUCCESS);
}

TEST_F(SimulatorTest, CommandsChangeOnlyFramesThatAreStillToCome)
{
    Camera camera(library, system, "SimGEV/Cam0");
    // With the trigger on, frames come only when asked for, so each command falls between two
    // known frames.
    camera.features->Set("TriggerMode", "On");
    camera.Start();
    camera.Trigger();
    EXPECT_EQ(Control("set SimGEV/Cam0/remote Width 320"), 0);
    camera.Trigger();
    // Overrides one buffer info of the next frame, by its number, without touching the camera's
    // Width.
    EXPECT_EQ(Control("frame SimGEV/Cam0/Stream0 " + std::to_string(BUFFER_INFO_WIDTH) + "=160"), 0);
    camera.Trigger();
    // The frames are fetched only after all commands. The first still reports 640 and the second
    // 320, so the values were fixed when each frame was made and not when it was read.
    for (const uint64_t width : {640, 320, 160})
        EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_WIDTH), width);
}

TEST_F(SimulatorTest, CommandsChangeTheDescription)
{
    // The description is altered before the device is opened, because Features reads it when it is
    // built. The new entry JPEG12 also has to exist before PixelFormat is set to it.
    EXPECT_EQ(Control("xml SimGEV/Cam0/remote PayloadSize hide"), 0);
    EXPECT_EQ(Control("xml SimGEV/Cam0/remote Gain RO"), 0);
    EXPECT_EQ(Control("xml SimGEV/Cam0/remote PixelFormat entries=Mono8,JPEG12"), 0);
    EXPECT_EQ(Control("set SimGEV/Cam0/remote PixelFormat JPEG12"), 0);
    IF_HANDLE interface_ = nullptr;
    DEV_HANDLE device = nullptr;
    PORT_HANDLE remote = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, "SimGEV", &interface_), GC_ERR_SUCCESS);
    ASSERT_EQ(library.IFOpenDevice(interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
    ASSERT_EQ(library.DevGetPort(device, &remote), GC_ERR_SUCCESS);
    {
        const Features features(library, remote);
        EXPECT_EQ(features.map->GetNode("PayloadSize"), nullptr);
        EXPECT_EQ(features.Get<IFloat>("Gain")->GetAccessMode(), RO);
        EXPECT_EQ(features["PixelFormat"], "JPEG12");
    }
    // The text is handed out as it stands, even if it is no valid URL, which lets clients be
    // tested with a broken one.
    EXPECT_EQ(Control("url SimGEV/Cam0/remote nonsense"), 0);
    char url[64];
    size_t size = sizeof url;
    EXPECT_EQ(library.GCGetPortURL(remote, url, &size), GC_ERR_SUCCESS);
    EXPECT_STREQ(url, "nonsense");
}

TEST_F(SimulatorTest, ACopyOfTheFileIsAProducerOfItsOwn)
{
    const Folder folder;
    const std::string file = folder.Path("copy.cti");
    // The dynamic loader gives the same library, with the same globals, when one file is loaded
    // twice. A copied file is a library of its own, whose state can differ from that of library.
    std::filesystem::copy_file(SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", file);
    for (int round = 0; round < 2; ++round) { // unloaded in between, it begins anew
        Simulation copy(file);
        char id[64];
        size_t size = sizeof id;
        INFO_DATATYPE type = 0;
        EXPECT_EQ(copy.GCGetInfo(TL_INFO_ID, &type, id, &size), GC_ERR_NOT_INITIALIZED);
        EXPECT_EQ(copy.GCInitLib(), GC_ERR_SUCCESS);
        EXPECT_EQ(copy.GCGetInfo(TL_INFO_ID, &type, id, &size), GC_ERR_SUCCESS);
        EXPECT_STREQ(id, "Vexmora GenTL Producer");
        // Renames only the copy: library, asked next, keeps its name, and the second round finds
        // the old name in the copy again.
        EXPECT_EQ(copy.control("identity Other Pendrake2"), 0);
        // The call before left the length of its answer in size, so the full capacity is put back
        // within the argument; an assignment yields the variable itself, whose address can be
        // taken.
        EXPECT_EQ(library.GCGetInfo(TL_INFO_ID, &type, id, &(size = sizeof id)), GC_ERR_SUCCESS);
        EXPECT_STREQ(id, "Vexmora GenTL Producer");
        EXPECT_EQ(copy.GCCloseLib(), GC_ERR_SUCCESS);
    }
}

TEST_F(SimulatorTest, TheEnvironmentKeepsMadeUpCamerasAway)
{
    const Folder folder;
    const std::string file = folder.Path("copy.cti");
    std::filesystem::copy_file(simulatorFile, file);
    // The variable is in place before the copy is loaded and goes only after the inner block has
    // destroyed it, so it holds for the copy's whole life.
    setenv("VEXMORA_SIMULATED_CAMERAS", "0", 1);
    {
        Simulation copy(file);
        TL_HANDLE opened = nullptr;
        ASSERT_EQ(copy.GCInitLib(), GC_ERR_SUCCESS);
        ASSERT_EQ(copy.TLOpen(&opened), GC_ERR_SUCCESS);
        // Updates the list before counting, as GenTL reports the interfaces found by the last
        // update.
        const auto interfaces = [&] {
            uint32_t count = 9;
            EXPECT_EQ(copy.TLUpdateInterfaceList(opened, nullptr, 0), GC_ERR_SUCCESS);
            EXPECT_EQ(copy.TLGetNumInterfaces(opened, &count), GC_ERR_SUCCESS);
            return count;
        };
        EXPECT_EQ(interfaces(), 0u);
        copy("plug SimGEV");
        copy("plug SimGEV/Cam0");
        EXPECT_EQ(interfaces(), 1u);
        // Reset returns to the state the environment asks for, here no interfaces, and not to the
        // usual two.
        copy("reset");
        EXPECT_EQ(interfaces(), 0u);
        copy("set sys SimulatorPlugStereoCamera 1"); // a program that wants one all the same
        EXPECT_EQ(interfaces(), 1u);
        copy("unplug SimGEV/Stereo");
        EXPECT_EQ(copy.GCCloseLib(), GC_ERR_SUCCESS);
    }
    unsetenv("VEXMORA_SIMULATED_CAMERAS");
}

TEST_F(SimulatorTest, ActionCommandsReachTheCamerasThatFit)
{
    EXPECT_EQ(Control("plug SimGEV/Cam1"), 0);
    for (const char* setting : {"Cam0/remote ActionDeviceKey 5", "Cam1/remote ActionDeviceKey 5", "Cam0/remote ActionGroupMask 1",
                                "Cam1/remote ActionGroupMask 3"})
        EXPECT_EQ(Control("set SimGEV/" + std::string(setting)), 0);
    IF_HANDLE interface_ = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, "SimGEV", &interface_), GC_ERR_SUCCESS);
    // Returns how many cameras answered. count goes in as the room in results and comes back as
    // the number of answers, which may be larger, so it must not be used as a bound for reading
    // results.
    const auto answers = [&](uint32_t deviceKey, uint32_t mask) {
        ActionCommandResult results[1]{};
        uint32_t count = 1;
        EXPECT_EQ(library.IFSendActionCommand(interface_, deviceKey, 0, mask, 0, 1, &count, results), GC_ERR_SUCCESS);
        return count;
    };
    // A camera answers if its device key is equal and its group mask shares a bit with the one
    // sent. Mask 1 meets 1 and 3, so both answer; mask 2 meets only the 3 of Cam1; key 6 fits
    // neither. No answer is still a success.
    EXPECT_EQ(answers(5, 1), 2u) << "more answers than there was room for";
    EXPECT_EQ(answers(5, 2), 1u);
    EXPECT_EQ(answers(6, 1), 0u);
}

namespace {

// Global because the logging callback is a plain function without a context argument. It keeps its
// contents between tests, so a test that uses it clears it first.
std::vector<std::string> logged;
// Copies the text, so that the log holds no pointer into the producer's record.
void KeepLog(const GenTLLogRecord* record) { logged.emplace_back(record->message); }

} // namespace

TEST_F(SimulatorTest, LogRecordsReachEachCallbackOnce)
{
    logged.clear();
    EXPECT_EQ(library.GCRegisterLoggingCallback(KeepLog), GC_ERR_SUCCESS);
    // Registering the same function again succeeds but adds no second delivery, as the single
    // entry at the end shows.
    EXPECT_EQ(library.GCRegisterLoggingCallback(KeepLog), GC_ERR_SUCCESS);
    int32_t level = 0;
    EXPECT_EQ(library.GCGetLoggingCallbackPriorityLevel(&level), GC_ERR_SUCCESS);
    EXPECT_EQ(level, 800) << "everything is heard until a level is set";
    // The answer tells how many callbacks heard the record. 400 is within the initial level of
    // 800, but not within the 300 set next, where the answer becomes 0.
    EXPECT_EQ(Control("log 400 two words"), 1);
    EXPECT_EQ(library.GCSetLoggingCallbackPriorityLevel(300), GC_ERR_SUCCESS);
    EXPECT_EQ(Control("log 400 unheard"), 0);
    EXPECT_EQ(logged, std::vector<std::string>{"two words"});
}

TEST_F(SimulatorTest, BadCommandsAreRefusedAndChangeNothing)
{
    // Covers empty and unknown commands, names already taken or not found, values that do not fit,
    // unreadable files and unknown functions. Each has to give a negative answer.
    const char* commands[] = {"",
                              "explode",
                              "plug",
                              "plug SimGEV",
                              "plug SimGEV/Cam0",
                              "plug Nowhere/Cam0",
                              "plug New tl=XYZ",
                              "unplug SimGEV/Cam9",
                              "set SimGEV/Cam0/remote Nothing 1",
                              "set SimGEV/Cam0/remote Width many",
                              "set SimGEV/Cam0/Stream7 StreamMode 1",
                              "xml SimGEV/Cam0 DeviceID turn",
                              "mem sys 0x10 /does/not/exist",
                              "fail NoFunction -1001",
                              "fail GCReadPort",
                              "frame SimGEV/Cam0 7=1",
                              "frame SimGEV/Cam0/Stream0 Width=5",
                              "event SimGEV/Cam0 4 00"};
    for (const char* command : commands)
        EXPECT_LT(Control(command), 0) << command;
    // A refused "plug New tl=XYZ" must not leave a half-made interface behind: there are still
    // two.
    uint32_t count = 0;
    EXPECT_EQ(library.TLUpdateInterfaceList(system, nullptr, 0), GC_ERR_SUCCESS);
    EXPECT_EQ(library.TLGetNumInterfaces(system, &count), GC_ERR_SUCCESS);
    EXPECT_EQ(count, 2u);
}

TEST_F(SimulatorTest, CamerasThatCameBackDontCareForOldHandles)
{
    Camera old(library, system, "SimGEV/Cam0");
    old.Start();
    const BUFFER_HANDLE held = old.Next();
    // A copy to compare with once the camera is gone. The iterators come from two calls of Bytes,
    // which works only because both view the same memory.
    const std::vector<uint8_t> image(old.Bytes(held).begin(), old.Bytes(held).end());
    EXPECT_EQ(Control("unplug SimGEV/Cam0"), 0);
    EXPECT_EQ(Control("plug SimGEV/Cam0"), 0);

    Simulation& tl = library;
    DEV_HANDLE device = nullptr;
    DS_HANDLE stream = nullptr;
    EVENT_HANDLE event = nullptr;
    BUFFER_HANDLE buffer = nullptr;
    ASSERT_EQ(tl.IFOpenDevice(old.interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
    ASSERT_EQ(tl.DevOpenDataStream(device, "Stream0", &stream), GC_ERR_SUCCESS);
    ASSERT_EQ(tl.GCRegisterEvent(stream, EVENT_NEW_BUFFER, &event), GC_ERR_SUCCESS);
    ASSERT_EQ(tl.DSAllocAndAnnounceBuffer(stream, 640 * 480, nullptr, &buffer), GC_ERR_SUCCESS);
    // The single buffer is queued and the acquisition running before the trigger is sent, so the
    // one frame it brings has a place to go.
    ASSERT_EQ(tl.DSStartAcquisition(stream, 0, GENTL_INFINITE), GC_ERR_SUCCESS);
    ASSERT_EQ(tl.DSQueueBuffer(stream, buffer), GC_ERR_SUCCESS);
    // The trigger mode comes first: a camera started without it would send frames of its own
    // accord, and the wait below could not be tied to one trigger.
    for (const char* setting : {"TriggerMode On", "AcquisitionStart 1", "TriggerSoftware 1"})
        ASSERT_EQ(Control(std::string("set SimGEV/Cam0/remote ") + setting), 0);
    // Runs while the new camera's frame is due. If the old stream could take it, the wait on the
    // new event would find nothing.
    EXPECT_EQ(old.Next(20), nullptr);
    EVENT_NEW_BUFFER_DATA data{};
    size_t size = sizeof data;
    ASSERT_EQ(tl.EventGetData(event, &data, &size, 5000), GC_ERR_SUCCESS) << "a wait on the old stream takes no frame away";

    EXPECT_TRUE(std::ranges::equal(old.Bytes(held), image)) << "the old stream's memory stays until it is closed";
    EXPECT_EQ(tl.DevClose(old.device), GC_ERR_SUCCESS);
    // Closing the old device must not revoke the new stream's buffer, although both belong to
    // cameras of the same name.
    EXPECT_EQ(Features(tl, stream).Integer("StreamAnnouncedBufferCount"), 1);
    // The stream has one buffer, so it has to go back into the queue before another frame can
    // arrive.
    ASSERT_EQ(tl.DSQueueBuffer(stream, buffer), GC_ERR_SUCCESS);
    ASSERT_EQ(Control("set SimGEV/Cam0/remote TriggerSoftware 1"), 0);
    EXPECT_EQ(tl.EventGetData(event, &data, &size, 5000), GC_ERR_SUCCESS) << "the camera sends on";
}

TEST_F(SimulatorTest, DescriptionsCanBeReplaced)
{
    const Folder folder;
    folder.Write("broken.xml", "broken");
    IF_HANDLE interface_ = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, "SimGEV", &interface_), GC_ERR_SUCCESS);
    // Gives the URL, or the error code as text, so that one comparison covers both outcomes.
    const auto url = [&] {
        char text[128];
        size_t size = sizeof text;
        const GC_ERROR code = library.GCGetPortURL(interface_, text, &size);
        return code ? std::to_string(code) : std::string(text);
    };
    const std::string original = url();
    EXPECT_EQ(Control("xml SimGEV HostAdapterName hide"), 0);
    // Compares only the part before the first semicolon, the file name. A changed address or
    // length alone would not keep a client from using its stored copy of the old description.
    EXPECT_NE(url().substr(0, url().find(';')), original.substr(0, original.find(';'))) << "clients keep files by their names";

    // Puts the file's six bytes at an address the URL then names; the URL writes address and
    // length in hexadecimal without a prefix.
    EXPECT_EQ(Control("mem SimGEV 0x70000000 " + folder.Path("broken.xml")), 0);
    EXPECT_EQ(Control("url SimGEV Local:broken.xml;70000000;6"), 0);
    EXPECT_EQ(url(), "Local:broken.xml;70000000;6");
    char bytes[6];
    // size is passed by value and overwritten by the call, so the string has as many characters as
    // were delivered, not as were asked for.
    const auto read = [&](size_t size) {
        EXPECT_EQ(library.GCReadPort(interface_, 0x70000000, bytes, &size), GC_ERR_SUCCESS);
        return std::string(bytes, size);
    };
    EXPECT_EQ(read(6), "broken");
    // Code 0 is a success that delivers nothing: the read reports no error, yet its size becomes
    // 0.
    EXPECT_EQ(Control("fail GCReadPort 0"), 0);
    EXPECT_EQ(read(6), "");
    EXPECT_EQ(Control("fail GCGetPortURL -1003"), 0);
    EXPECT_EQ(url(), "-1003");
}

TEST_F(SimulatorTest, OtherMakersProducersLackOurOwnFunctions)
{
    Simulation standard(SIMULATOR_FOLDER "/standard/Vexmora_GenTL_v140.cti");
    std::string missing, extra;
// Collects the names of absent functions, so that a failure lists them all instead of stopping at
// the first.
#define MISSING(name, params, args) missing += standard.name ? "" : #name " ";
    GENTL_REQUIRED(MISSING)
#undef MISSING
#define EXTRA(name, params, args) extra += standard.name ? #name " " : "";
    GENTL_OPTIONAL(EXTRA)
#undef EXTRA
    EXPECT_EQ(missing, "");
    EXPECT_EQ(extra, "");
}

TEST_F(SimulatorTest, ResetBringsTheFirstCamerasBack)
{
    // Undoes and replaces as much of the initial state as possible. The order matters, since
    // plugging in a name that is present is refused: SimGEV has to go before it can come back with
    // other settings.
    for (const char* command :
         {"identity Other", "unplug SimU3V", "unplug SimGEV/Cam0", "unplug SimGEV", "plug SimCXP tl=CXP", "plug SimCXP/Cam0",
          "plug SimGEV hotplug=poll", "plug SimGEV/Cam0 tl=CXP streams=3", "plug SimGEV/Cam1", "set SimGEV/Cam0/remote Width 320",
          "xml SimGEV/Cam0/remote Height hide", "fail TLOpenInterface -1001 0"})
        EXPECT_EQ(Control(command), 0) << command;
    EXPECT_EQ(Control("reset"), 0);

    char text[64];
    size_t size = sizeof text;
    INFO_DATATYPE type = 0;
    EXPECT_EQ(library.GCGetInfo(TL_INFO_ID, &type, text, &size), GC_ERR_SUCCESS);
    EXPECT_STREQ(text, "Vexmora GenTL Producer");
    uint32_t count = 0;
    EXPECT_EQ(library.TLUpdateInterfaceList(system, nullptr, 0), GC_ERR_SUCCESS);
    EXPECT_EQ(library.TLGetNumInterfaces(system, &count), GC_ERR_SUCCESS);
    EXPECT_EQ(count, 2u);
    // Opening it already shows that the lasting failure of TLOpenInterface is gone. The checks
    // below take back the other commands one by one: Cam1, the three streams, the CXP type, the
    // width of 320 and the hidden Height.
    const Camera camera(library, system, "SimGEV/Cam0");
    EXPECT_EQ(library.IFUpdateDeviceList(camera.interface_, nullptr, 0), GC_ERR_SUCCESS);
    EXPECT_EQ(library.IFGetNumDevices(camera.interface_, &count), GC_ERR_SUCCESS);
    EXPECT_EQ(count, 1u);
    EXPECT_EQ(library.DevGetNumDataStreams(camera.device, &count), GC_ERR_SUCCESS);
    EXPECT_EQ(count, 1u);
    EXPECT_EQ(camera.features->Info(PORT_INFO_TLTYPE), "GEV");
    EXPECT_EQ(camera.features->Integer("Width"), 640);
    EXPECT_EQ(camera.features->Integer("Height"), 480);
    EVENT_HANDLE event = nullptr;
    // SimGEV had been replaced by one with hotplug=poll; the interface that reset brought back
    // accepts the device change event.
    EXPECT_EQ(library.GCRegisterEvent(camera.interface_, EVENT_VEXMORA_DEVICE_CHANGE, &event), GC_ERR_SUCCESS);
}

TEST_F(SimulatorTest, ResetLeavesNothingOfOtherCameras)
{
    std::vector<std::string> serials;
    for (const char* plug : {"plug Extra/Cam0 streams=3", "plug Extra/Cam0"}) {
        // In the second round this succeeds only because reset removed the interface, as a name in
        // use is refused.
        ASSERT_EQ(Control("plug Extra"), 0);
        ASSERT_EQ(Control(plug), 0);
        const Camera camera(library, system, "Extra/Cam0");
        // serials is empty in the first round only, the one that plugs the camera in with three
        // streams.
        EXPECT_EQ(camera.features->Integer("DeviceStreamChannelCount"), serials.empty() ? 3 : 1);
        EXPECT_EQ(camera.features->Integer("Width"), 640);
        camera.features->Set("Width", 320);
        serials.push_back((*camera.features)["DeviceSerialNumber"]);
        // The camera is still open here; its destructor runs after the reset and has to cope with
        // handles to something that is gone.
        EXPECT_EQ(Control("reset"), 0);
    }
    // The serial number depends neither on the number of streams nor on how many cameras were
    // plugged in before.
    EXPECT_EQ(serials[0], serials[1]);
}

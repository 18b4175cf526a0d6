/*
 * Follows the system through its life: shared, refused and repeated releases, a new start after a
 * failure, producers loaded beside its own, and what handlers, action commands and late calls
 * meet. The simulate object of the fixture steers the very library file that the system has
 * loaded, and changes may arrive through events, which is why many checks wait with Eventually.
 * Further producers are copies of that file in a folder of the test, each steered by a Simulation
 * of its own.
 */
#include <platform/os/Files.h>
#include <tests/support/SystemTest.h>

#include <filesystem>
#include <fstream>
#include <latch>
#include <optional>

using namespace Vexmora;
using namespace std::chrono_literals;

namespace {

// Keeps the order of the list, so comparing the result checks the order as well. Only strings are
// returned: a temporary list passed in is gone after the statement and can't block a later
// release.
std::vector<std::string> GetIDs(const CameraList& cameras)
{
    std::vector<std::string> ids;
    for (unsigned i = 0; i < cameras.GetSize(); ++i)
        ids.push_back(cameras.GetByIndex(i)->GetDeviceID().c_str());
    return ids;
}

const std::vector<std::string> bothCameras = {"SimGEV/Cam0", "SimU3V/Cam0"};

/// Whether a file is mapped into this process.
bool IsLoaded(const std::string& path)
{
    // Linux names the file behind each mapping here. A path counts as loaded as long as one of its
    // mappings is left.
    std::ifstream maps("/proc/self/maps");
    std::string line;
    while (std::getline(maps, line))
        if (line.find(path) != std::string::npos)
            return true;
    return false;
}

/// A folder of the test's own, whose producers the library takes.
struct ProducerFolder
{
    ProducerFolder() { std::filesystem::create_directories(path); }
    std::string Add(const std::string& name, const std::filesystem::path& file) const
    {
        // A real copy, because the loader recognises a file it has already loaded and would hand
        // out the same library with the same state. An existing target makes copy_file throw, so
        // names have to differ within a folder.
        std::filesystem::copy_file(file, path / name);
        return (path / name).string();
    }
    // Has to stand before path, which is initialised from it: members are set up in the order of
    // their declaration.
    const Folder parent;
    const std::filesystem::path path = parent.Path("Pendrake2");
};

} // namespace

TEST_F(SystemTest, ARefusedReleaseNamesWhatIsHeldAndLeavesAWorkingSystem)
{
    // Three kinds of object are held at once. The release names the camera first, then the
    // interface, then the producer, so each one is let go only after its own message has been
    // seen.
    CameraPtr camera = GetCamera("SimGEV/Cam0");
    InterfacePtr interface = system->GetInterfaces().GetByInterfaceID("SimU3V");
    ProducerPtr producer = camera->GetProducer();
    EXPECT_TRUE(system->IsInUse());

    const auto release = [&] { system->ReleaseInstance(); };
    EXPECT_EQ(GetFailure(release), "-1004 Can't clear a camera because something still holds a reference to the camera");
    EXPECT_EQ(GetFailure([&] { producer->StopInternalEventHandler(); }),
              "-1004 Can't Clear a InterfaceList because something still holds a reference to it");
    camera = nullptr;
    EXPECT_EQ(GetFailure(release), "-1004 Can't clear a interface because something still holds a reference to the interface");
    interface = nullptr;
    EXPECT_EQ(GetFailure(release), "-1004 Can't clear a producer because something still holds a reference to the producer");
    producer = nullptr;
    EXPECT_FALSE(system->IsInUse());

    // The refused attempts must not have closed anything half-way: the cameras are still listed,
    // and a newly plugged one still turns up.
    EXPECT_EQ(GetIDs(system->GetCameras()), bothCameras);
    simulate("plug SimGEV/Cam1");
    EXPECT_TRUE(Eventually([&] { return system->GetCameras().GetSize() == 3; })) << "events no longer arrive";

    release();
    release(); // nothing to let go of any more
    // After the release the pointer still leads to an object. What needs the open system is
    // refused with -1002, while the version can still be read.
    EXPECT_EQ(GetFailure([&] { system->GetCameras(); }), "-1002 System instance has not been initialized.");
    EXPECT_EQ(system->GetLibraryVersion().build, 190);
}

TEST_F(SystemTest, LivesAsLongAsItsLastUser)
{
    SystemPtr second = System::GetInstance();
    CameraList held = second->GetCameras();
    system->ReleaseInstance(); // not the last: nothing is tested, nothing is closed
    EXPECT_EQ(GetIDs(second->GetCameras()), bothCameras);

    // An object that goes without its release can't report the refusal. The system stays for the next one.
    second = SystemPtr();
    EXPECT_TRUE(held.GetByIndex(0)->IsValid());
    // Joins the system that stayed open. Equal addresses show that the held list and the new one
    // share their camera objects.
    system = System::GetInstance();
    EXPECT_TRUE(held.GetByIndex(0).get() == system->GetCameras().GetByIndex(0).get());
    held.Clear();
}

TEST_F(SystemTest, SaysWhatItLacksAndTriesAgain)
{
    system->ReleaseInstance();
    // The failure applies to one call. The caller gets -1012 and advice about the environment
    // variable instead of the producer's -1020, and the next GetInstance succeeds because nothing
    // of the failed attempt is kept.
    simulate("fail GCInitLib -1020");
    EXPECT_EQ(GetFailure([] { System::GetInstance(); }),
              "-1012 System instance cannot be acquired.\nCould not load producer. Make sure that the environment variable "
              "VEXMORA_GENTL64_CTI_VS140 exists, and points to the location of the file Vexmora_GenTL_v140.cti");
    system = System::GetInstance();
    EXPECT_EQ(GetIDs(system->GetCameras()), bothCameras);
}

TEST_F(SystemTest, RefusedProducersAreNotLeftLoaded)
{
    const ProducerFolder folder;
    struct Case
    {
        const char* name;
        // Copied into the folder under the name of the case.
        std::string file;
        const char* fault; // of the simulated producer
        const char* reason;
    };
    // The temporary stream closes at the end of the statement, so the text is complete before it
    // is copied.
    std::ofstream(folder.path / "text") << "no library";
    const std::string producer = SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti";
    // Each case gets a little further than a plain text: a library without the GenTL functions
    // (the one that holds zlibVersion), a producer whose identity is foreign or can't be read, one
    // that won't initialise, one that won't open. The last one gives no reason of its own to
    // compare, only the general message with its path.
    const Case cases[] = {
        {"text.cti", (folder.path / "text").string(), nullptr, "Unable to load "},
        {"other.cti", Os::ModulePath(::dlsym(RTLD_DEFAULT, "zlibVersion")), nullptr,
         "Unable to load one or more GenTL functions at "},
        {"stranger.cti", producer, "identity Somebody's GenTL Producer", "Unsupported producer"},
        {"mute.cti", producer, "fail GCGetInfo -1001", "Unsupported producer"},
        {"closed.cti", producer, "fail GCInitLib -1004", "Could not initialize GenTL"},
        {"busy.cti", producer, "fail TLOpen -1004", "Could not initialize System"},
        {"torn.cti", producer, "url sys local:gone.xml;0;0", ""},
    };

    struct Warnings : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr event) override { text += event->GetLogMessage(); }
        std::string text;
    } warnings;
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_WARN);
    system->RegisterLoggingEventHandler(warnings);
    for (const Case& refused : cases) {
        const std::string path = folder.Add(refused.name, refused.file);
        // Two cases share the reason "Unsupported producer", so text from the case before could
        // hide that a message didn't come.
        warnings.text.clear();
        {
            // Opens the same copy that the system is about to load, so the fault is in place
            // beforehand. The inner block ends its life before IsLoaded looks, since its handle
            // would keep the file mapped. Cases without a fault get none: their files have no
            // SimControl to call.
            std::optional<Simulation> copy;
            if (refused.fault)
                copy.emplace(path)(refused.fault);
            EXPECT_FALSE(system->UpdateProducers(path.c_str())) << path;
        }
        EXPECT_NE(warnings.text.find("Unable to load producer with path = " + path), std::string::npos) << warnings.text;
        EXPECT_NE(warnings.text.find(refused.reason), std::string::npos) << warnings.text;
        EXPECT_FALSE(IsLoaded(path)) << path;
    }
    EXPECT_FALSE(system->UpdateProducers(producer.c_str())) << "only one family of other producers is taken";
    // The handler is a local of this test and has to be unregistered before it goes.
    system->UnregisterLoggingEventHandler(warnings);
}

TEST_F(SystemTest, TakesTheProducersOfTheSearchPathBesideItsOwn)
{
    const ProducerFolder folder;
    const std::string path = folder.Add("second.cti", SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti");
    // The ending counts with its case: only two producers are expected below, so this copy is not
    // taken.
    folder.Add("second.CTI", SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti");
    // Empty entries and a folder that doesn't exist have to be passed over on the way to the one
    // that counts.
    setenv("GENICAM_GENTL64_PATH", (":/no/such/folder;;" + folder.path.string() + ";").c_str(), 1);
    const Simulation second(path);
    second("identity Pendrake2 GenTL");
    EXPECT_TRUE(system->UpdateProducers());
    EXPECT_FALSE(system->UpdateProducers()) << "it is loaded already";
    // Later tests would load from here too, as the environment is set up only once for the whole
    // suite.
    unsetenv("GENICAM_GENTL64_PATH");

    ProducerList producers = system->GetProducers();
    ASSERT_EQ(producers.GetSize(), 2u);
    EXPECT_STREQ(producers[0]->GetProducerFilePath().c_str(), "Vexmora_GenTL_v140.cti");
    EXPECT_STREQ(producers.GetByProducerID("Pendrake2 GenTL")->GetProducerFilePath().c_str(), path.c_str());
    EXPECT_EQ(producers[1]->systemView.TLID->GetValue(), "Pendrake2 GenTL");
    EXPECT_FALSE(producers.GetByProducerID("Pendrake2").IsValid());
    // IDs are unique only within a producer. Both sets are listed, those of the system's own
    // producer first.
    EXPECT_EQ(GetIDs(system->GetCameras()),
              (std::vector<std::string>{"SimGEV/Cam0", "SimU3V/Cam0", "SimGEV/Cam0", "SimU3V/Cam0"}));

    // It sends no events, so it has to be asked for what has changed.
    second("unplug SimGEV/Cam0");
    second("plug SimNew");
    EXPECT_EQ(GetIDs(system->GetCameras()), (std::vector<std::string>{"SimGEV/Cam0", "SimU3V/Cam0", "SimU3V/Cam0"}));
    EXPECT_TRUE(producers[1]->GetInterfaces().GetByInterfaceID("SimNew").IsValid());

    // A camera that the first one can't open changes nothing for the others.
    for (const char* command : {"unplug SimGEV", "plug SimGEV/Busy", "set SimGEV/Busy DeviceAccessStatus 4", "plug SimGEV"})
        simulate(command);
    // The second producer had one camera left and gets the other one back, which makes two of the
    // four.
    second("plug SimGEV/Cam0");
    EXPECT_TRUE(Eventually([&] { return system->GetCameras().GetSize() == 4; }));
}

TEST_F(SystemTest, AProducerThatFailsKeepsTheCamerasOfOthersToBeTold)
{
    const ProducerFolder folder;
    const std::string path = folder.Add("second.cti", simulatorFile);
    const Simulation second(path);
    second("identity Pendrake2 GenTL");
    ASSERT_TRUE(system->UpdateProducers(path.c_str()));
    const CameraPtr camera = GetCamera("SimU3V/Cam0");
    // Both calls refresh the cameras, and neither may lose a change when it fails.
    const std::function<void()> calls[] = {[&] { system->UpdateCameras(); }, [&] { system->GetCameras(); }};
    for (const auto& call : calls) {
        // Nothing is pending at the start of a round, so the true at its end can only come from
        // the change made in between.
        EXPECT_FALSE(system->UpdateCameras());
        const bool wasThere = camera->IsValid();
        // The first round finds the camera and unplugs it, the second finds it gone and plugs it
        // in again.
        simulate(wasThere ? "unplug SimU3V/Cam0" : "plug SimU3V/Cam0");
        // The first producer's change has to be known before the second one fails; otherwise the
        // last check could pass by finding it only then.
        ASSERT_TRUE(Eventually([&] { return camera->IsValid() != wasThere; }));
        second("fail TLUpdateInterfaceList -1001");
        EXPECT_EQ(GetFailure(call).substr(0, 5), "-1001");
        // The failed call has noticed the change but told nobody. Had it marked the change as
        // reported, this would be false.
        EXPECT_TRUE(system->UpdateCameras());
    }
}

TEST_F(SystemTest, HandlersOfOtherKindsAreRefused)
{
    struct : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override {}
    } handler;
    const ProducerPtr producer = system->GetProducers().GetByIndex(0);
    const InterfacePtr interface = system->GetInterfaces().GetByIndex(0);
    // Messages are compared to the letter, spaces included: "on system. " and the ending give two
    // spaces in a row, "on producer." and the ending only one.
    const std::string start = "-1009 The event handler type is invalid to be ";
    const std::string end = " Invalid parameter evtHandlerToRegister.",
                      unregisterEnd = " Invalid parameter evtHandlerToUnregister.";
    EXPECT_EQ(GetFailure([&] { system->RegisterEventHandler(handler); }), start + "registered on system. " + end);
    EXPECT_EQ(GetFailure([&] { system->UnregisterEventHandler(handler); }), start + "unregistered on system. " + unregisterEnd);
    EXPECT_EQ(GetFailure([&] { producer->RegisterEventHandler(handler); }), start + "registered on producer." + end);
    EXPECT_EQ(GetFailure([&] { producer->UnregisterEventHandler(handler); }),
              start + "unregistered on producer. " + unregisterEnd);
    EXPECT_EQ(GetFailure([&] { interface->RegisterEventHandler(handler); }), start + "registered on interface." + end);
    EXPECT_EQ(GetFailure([&] { interface->UnregisterEventHandler(handler); }),
              start + "unregistered on interface." + unregisterEnd);
}

TEST_F(SystemTest, ActionCommandsReachEveryCameraThatFeelsAddressed)
{
    simulate("plug SimGEV/Cam1");
    simulate("plug SimNet tl=GEV");
    simulate("plug SimNet/Cam0");
    // A camera feels addressed when device key and group key are equal and the masks share a bit.
    // The commands below send 7, 8 and mask 1, and 1 & 3 is 1, so these three answer.
    for (const char* camera : {"SimGEV/Cam0", "SimGEV/Cam1", "SimNet/Cam0"})
        for (const char* feature : {" ActionDeviceKey 7", " ActionGroupKey 8", " ActionGroupMask 3"})
            simulate(std::string("set ") + camera + "/remote" + feature);
    ASSERT_TRUE(Eventually([&] { return system->GetInterfaces().GetSize() == 3; }));
    // The new instance has to find the interfaces for the command by itself.
    system->ReleaseInstance();
    system = System::GetInstance(); // a client that has never asked for a list

    // The entries start with 1 to show which of them are written. There is room for two while
    // three cameras answer: count rises to 3, the second entry becomes 0 and the third keeps its
    // 1.
    Vexmora::ActionCommandResult results[3] = {{1, 1}, {1, 1}, {1, 1}};
    uint32_t count = 2;
    system->SendActionCommand(7, 8, 1, 0, true, &count, results);
    EXPECT_EQ(count, 3u);
    EXPECT_EQ(results[1].status, 0);
    EXPECT_EQ(results[2].status, 1) << "written beyond the room that was given";
    system->SendActionCommand(7, 8, 1);
    EXPECT_EQ(GetFailure([&] { system->SendActionCommand(7, 8, 1, 0, true, &count, nullptr); }),
              "-1009 ActionCommandStatus array cannot be NULL when piResultSize is set.");
}

TEST_F(SystemTest, LogMessagesOfLibraryAndProducerReachTheSystemsHandlers)
{
    struct : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr event) override
        {
            text += std::string(event->GetCategoryName()) + "|" + event->GetLogMessage() + "|" + event->GetPriorityName() + "\n";
        }
        std::string text;
    } handler;
    system->RegisterLoggingEventHandler(handler);
    // Registered twice on purpose: each message still comes once, and a single unregistering below
    // ends it.
    system->RegisterLoggingEventHandler(handler);
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_INFO);
    EXPECT_EQ(system->GetLoggingEventPriorityLevel(), VEXMORA_LOG_LEVEL_INFO);

    // The message is delivered within the call, so the text can be compared at once.
    EXPECT_EQ(simulate("log 300 cable loose"), 1);
    EXPECT_EQ(handler.text, "Simulator|cable loose|ERROR\n");
    handler.text.clear();
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_DEBUG);
    system->GetInterfaces(false);
    // The same position from the front and from the back means that the message is there exactly
    // once.
    const size_t first = handler.text.find("Vexmora: GetInterface()");
    EXPECT_NE(first, std::string::npos) << handler.text;
    EXPECT_EQ(handler.text.rfind("Vexmora: GetInterface()"), first) << "told twice";

    system->UnregisterLoggingEventHandler(handler);
    handler.text.clear();
    EXPECT_EQ(simulate("log 300 cable loose"), 0);
    system->GetInterfaces(false);
    EXPECT_EQ(handler.text, "");
}

TEST_F(SystemTest, AUserWhoComesWhileTheLastOneGoesGetsCamerasThatWork)
{
    // The order of events: the handler is entered and waits, another thread releases the system
    // and gets stuck in the clean-up, the handler is let go, and GetInstance comes while the
    // clean-up is still under way.
    struct : LoggingEventHandler // holds the clean-up back, after it has found nothing in use
    {
        void OnLoggingEvent(LoggingEventDataPtr) override
        {
            // The latch starts at 1 and must not go below zero, so the handler may be called only
            // once.
            inside.count_down();
            nextUserComes.wait();
            std::this_thread::sleep_for(100ms); // that user's wait in GetInstance can't be seen from outside
        }
        std::latch inside{1}, nextUserComes{1};
    } slow;
    system->GetInterfaces()[0]->RegisterEventHandler(slow);
    simulate("event SimGEV 0 07000000");
    slow.inside.wait();
    // The number of these calls tells from outside that the release has reached its clean-up.
    const auto countCleanUps = [&] { return simulate("count GCUnregisterAllLoggingCallback"); };
    const int before = countCleanUps();
    // Needs its own thread, since the release can't end while the handler waits. The thread has
    // its own copy of the pointer.
    std::thread last([leaving = system] { leaving->ReleaseInstance(); });
    EXPECT_TRUE(Eventually([&] { return countCleanUps() > before; }));
    slow.nextUserComes.count_down();
    const SystemPtr next = System::GetInstance();
    const CameraPtr camera = next->GetCameras()[0];
    // Only after the old clean-up has ended does a valid camera prove that it left the new user's
    // camera alone.
    last.join();
    EXPECT_TRUE(camera->IsValid());
    next->GetInterfaces()[0]->UnregisterEventHandler(slow);
}

TEST_F(SystemTest, FeaturesOfWhatIsClosedAreRefused)
{
    const InterfacePtr interface = system->GetInterfaces().GetByInterfaceID("SimGEV");
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    // Opens the camera, so that Width, a feature of the device itself, can be tried after the
    // closing too.
    camera->Init();
    simulate("unplug SimGEV");
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    system->ReleaseInstance(); // what has vanished isn't in use

    // The second argument asks GenApi to ignore its cache, so a remembered value can't answer. The
    // pointers keep the objects alive, but each access from here on has to end in an exception of
    // the library instead of reaching a closed producer.
    EXPECT_NE(GetFailure([&] { system->systemView.TLID->GetValue(false, true); }), "");
    EXPECT_NE(GetFailure([&] { interface->interfaceView.InterfaceID->GetValue(false, true); }), "");
    EXPECT_NE(GetFailure([&] { interface->GetProducer(); }), "");
    EXPECT_NE(GetFailure([&] { camera->deviceView.DeviceID->GetValue(false, true); }), "");
    EXPECT_NE(GetFailure([&] { camera->Width->GetValue(false, true); }), "");
}

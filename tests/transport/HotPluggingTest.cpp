/*
 * Plugs and unplugs simulated interfaces and cameras by text commands and checks what a client
 * then sees: its lists, the pointers it still holds, its callbacks and its errors. The library may
 * notice a change later and on another thread, so tests wait with Eventually or Journal::Take
 * before they check. Handlers write to a Journal that they hold by reference, so it is declared
 * before them and outlives them. Faults given to simulate make a named producer call fail, by
 * default once. The last test mixes plugging, clients and handlers at random.
 */
#include <tests/support/SystemTest.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <future>
#include <map>
#include <mutex>
#include <pthread.h>
#include <random>
#include <system_error>
#include <thread>

using namespace Vexmora;

namespace {

/// What clients are told, in the order of their callbacks: "+SimGEV/Cam0", "-SimGEV".
class Journal
{
public:
    // Callbacks for different modules can come on different threads at once, hence the lock.
    void Write(const char* sign, const gcstring& id)
    {
        std::lock_guard lock(m_mutex);
        m_entries.push_back(sign + std::string(id.c_str()));
    }

    /// Waits for as many as are expected.
    std::vector<std::string> Take(size_t count)
    {
        // The lock is taken anew for each look, so that callbacks can write in between. The result
        // of the wait is ignored: if too few entries come, the caller's comparison shows which
        // ones did.
        Eventually([&] {
            std::lock_guard lock(m_mutex);
            return m_entries.size() >= count;
        });
        std::lock_guard lock(m_mutex);
        // Hands over whatever is there, even more than count, and leaves the journal empty for the
        // next call. Take(0) therefore asks for what has been told so far.
        return std::exchange(m_entries, {});
    }

private:
    std::mutex m_mutex;
    std::vector<std::string> m_entries;
};

struct Cameras : InterfaceEventHandler
{
    explicit Cameras(Journal& journal)
        : journal(journal)
    {}
    void OnDeviceArrival(CameraPtr camera) override { journal.Write("+", camera->GetDeviceID()); }
    // The camera has gone by now, but its ID must still be readable from the object.
    void OnDeviceRemoval(CameraPtr camera) override { journal.Write("-", camera->GetDeviceID()); }
    Journal& journal;
};

struct Interfaces : SystemEventHandler
{
    explicit Interfaces(Journal& journal)
        : journal(journal)
    {}
    void OnInterfaceArrival(InterfacePtr interface) override
    {
        journal.Write("+", interface->interfaceView.InterfaceID->GetValue());
    }
    void OnInterfaceRemoval(InterfacePtr interface) override
    {
        // Read from the node map of an interface that has left, which has to keep working for
        // this.
        journal.Write("-", interface->interfaceView.InterfaceID->GetValue());
    }
    Journal& journal;
};

using Entries = std::vector<std::string>;

/// As in a service that has used up its threads: there is no room for the stack of another one.
class NoMoreThreads
{
public:
    // The default attributes belong to the whole process: threads that are already running keep
    // their stacks, while new ones started with default attributes can't be created until the
    // destructor restores the old values.
    NoMoreThreads()
    {
        ::pthread_getattr_default_np(&m_before);
        // A copy in which the stack size alone is changed. 2^47 bytes are 128 TiB, as much as the
        // usual x86-64 user address space, so the stack can't be mapped and std::thread throws
        // std::system_error. What the copy shares with m_before is released once, by the
        // destructor.
        pthread_attr_t attributes = m_before;
        ::pthread_attr_setstacksize(&attributes, size_t(1) << 47);
        ::pthread_setattr_default_np(&attributes);
    }
    ~NoMoreThreads()
    {
        ::pthread_setattr_default_np(&m_before);
        ::pthread_attr_destroy(&m_before);
    }
    // A copy would restore and destroy the same attributes a second time.
    NoMoreThreads(const NoMoreThreads&) = delete;
    NoMoreThreads& operator=(const NoMoreThreads&) = delete;

private:
    pthread_attr_t m_before;
};

// Linux lists one directory here for each thread of the process, the caller's included. The empty
// braces make the end iterator.
auto CountThreads() { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}); }

} // namespace

class HotPluggingTest : public SystemTest
{
protected:
    bool IsThere(const std::string& id) { return GetCamera(id).IsValid(); }

    /// An interface that isn't plugged in, so that its cameras can be prepared while nobody looks.
    void AddUnplugged(const std::string& interface, const std::string& telling = "event")
    {
        // Searches afresh at each call, so it serves for both waits. Callers go on to plug cameras
        // into the absent interface and then plug the interface itself, whereupon they turn up
        // together.
        const auto isThere = [&] { return system->GetInterfaces().GetByInterfaceID(interface.c_str()).IsValid(); };
        simulate("plug " + interface + " hotplug=" + telling);
        EXPECT_TRUE(Eventually(isThere));
        simulate("unplug " + interface);
        EXPECT_TRUE(Eventually([&] { return !isThere(); })); // or its removal would come in the midst of what follows
    }
};

/// By how the producer tells of devices.
class ReturningCamera : public HotPluggingTest, public testing::WithParamInterface<const char*>
{};

TEST_P(ReturningCamera, IsTheSameObjectWithItsFeatures)
{
    simulate(std::string("plug SimNew hotplug=") + GetParam());
    simulate("plug SimNew/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimNew/Cam0"); }));
    CameraPtr camera = GetCamera("SimNew/Cam0");
    camera->Init();
    camera->BeginAcquisition();
    // Held over the removal, to be released when its camera has gone.
    ImagePtr image = camera->GetNextImage(5000);

    simulate("unplug SimNew/Cam0");
    ASSERT_TRUE(Eventually([&] { return !IsThere("SimNew/Cam0"); }));
    EXPECT_FALSE(camera->IsValid());
    EXPECT_FALSE(camera->IsStreaming());
    // Must fail at once, as a stream that has gone can't deliver.
    EXPECT_NE(GetFailure([&] { camera->GetNextImage(0); }), "");
    image->Release();

    simulate("plug SimNew/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimNew/Cam0"); }));
    // The pointers are equal, so a client needn't look the camera up again: the one it has kept
    // works once more.
    EXPECT_TRUE(GetCamera("SimNew/Cam0") == camera);
    EXPECT_TRUE(camera->IsValid());
    // Holds without a second Init. The acquisition isn't resumed, however, and has to be begun
    // again below.
    EXPECT_TRUE(camera->IsInitialized());
    // Shows that the old feature nodes reach the returned device: the image below has to be 64
    // wide.
    camera->Width->SetValue(64);
    camera->BeginAcquisition();
    EXPECT_EQ(camera->GetNextImage(5000)->GetWidth(), 64u);
    camera->EndAcquisition();
    camera->DeInit();
}

TEST_P(ReturningCamera, MayHaveBeenAwayForAMomentOnly)
{
    simulate(std::string("plug SimNew hotplug=") + GetParam());
    simulate("plug SimNew/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimNew/Cam0"); }));
    CameraPtr camera = GetCamera("SimNew/Cam0");
    camera->Init();
    simulate("unplug SimNew/Cam0");
    simulate("plug SimNew/Cam0"); // before anybody has looked
    // GetCameras makes the library look. Until it has opened the device again the read may fail,
    // which just leads to another attempt.
    EXPECT_TRUE(Eventually([&] {
        system->GetCameras();
        // The second argument of GetValue bypasses the cache, so the value has to come from the
        // device and an old one can't hide a dead connection.
        return GetFailure([&] { camera->Gain->GetValue(false, true); }) == "";
    }));
    camera->DeInit();
}

// Each way of telling gets a readable test name, such as By_poll for "poll". Test names may hold
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(HotPlugging, ReturningCamera, testing::Values("event", "module", "poll"),
                         [](const auto& info) { return std::string("By_") + info.param; });

TEST_F(HotPluggingTest, ClientsHearOfEveryChangeOnce)
{
    Journal journal;
    Cameras cameras(journal);
    Interfaces interfaces(journal);
    system->RegisterEventHandler(cameras);
    system->RegisterEventHandler(interfaces);

    simulate("plug SimGEV/Cam1");
    EXPECT_EQ(journal.Take(1), Entries{"+SimGEV/Cam1"});
    simulate("unplug SimGEV/Cam1");
    EXPECT_EQ(journal.Take(1), Entries{"-SimGEV/Cam1"});

    // A new interface, and a camera that comes to it
    simulate("plug SimNew");
    EXPECT_EQ(journal.Take(1), Entries{"+SimNew"});
    simulate("plug SimNew/Cam0");
    EXPECT_EQ(journal.Take(1), Entries{"+SimNew/Cam0"});
    simulate("unplug SimNew");
    // Both removals follow from one command, and their order is checked here, unlike that of the
    // two arrivals below.
    EXPECT_EQ(journal.Take(2), (Entries{"-SimNew/Cam0", "-SimNew"})) << "the cameras go first";
    simulate("plug SimNew"); // with its camera
    Entries both = journal.Take(2);
    std::sort(both.begin(), both.end()); // each on a thread of its own
    EXPECT_EQ(both, (Entries{"+SimNew", "+SimNew/Cam0"}));

    system->UnregisterEventHandler(cameras);
    system->UnregisterEventHandler(interfaces);
    simulate("unplug SimGEV/Cam0");
    // Waits until the library has noticed the removal, or the empty journal below would prove
    // nothing.
    EXPECT_TRUE(Eventually([&] { return !IsThere("SimGEV/Cam0"); }));
    EXPECT_EQ(journal.Take(0), Entries{});
}

TEST_F(HotPluggingTest, CamerasWithoutFeaturesOfTheirDeviceStayWhileOthersCome)
{
    simulate("plug SimNew hotplug=poll");
    // SimGEV and SimU3V are there from the start, so the new one is the third.
    ASSERT_TRUE(Eventually([&] { return system->GetInterfaces().GetSize() == 3; }));
    simulate("plug SimNew/Cam0");
    simulate("fail GCGetPortURL -1006"); // the device module is no port
    const CameraPtr camera = GetCamera("SimNew/Cam0");
    camera->Init();
    camera->BeginAcquisition();
    simulate("plug SimNew/Cam1");
    // The lookup itself makes the library poll the interface, so this needs no wait. It is also
    // the search that might wrongly give up the first camera.
    EXPECT_TRUE(IsThere("SimNew/Cam1"));
    // Had the search taken the camera for another one and closed it, the acquisition would have
    // ended.
    EXPECT_TRUE(camera->IsStreaming());
}

TEST_F(HotPluggingTest, ACameraWhoseSerialNumberCannotBeReadStaysWhileOthersCome)
{
    int count = 0;
    for (const std::string telling : {"poll", "module"}) {
        for (const bool hasSerialNumber : {true, false}) {
            // A fresh interface for each of the four cases, so that none inherits a camera or
            // fault: Sim1 and Sim2 are polled, with and without a readable serial number, and Sim3
            // and Sim4 tell by module.
            const std::string interface = "Sim" + std::to_string(++count), id = interface + "/First";
            // The camera's features are changed while its interface is away, so the library
            // doesn't see the camera before it has lost its serial number.
            AddUnplugged(interface, telling);
            simulate("plug " + id);
            if (!hasSerialNumber)
                simulate("xml " + id + " DeviceSerialNumber WO");
            simulate("plug " + interface + " hotplug=" + telling);
            ASSERT_TRUE(Eventually([&] { return IsThere(id); }));
            const CameraPtr camera = GetCamera(id);
            camera->Init();
            camera->BeginAcquisition();

            // Here the number could be read when the camera was found, and the reading fails at
            // the next search. In the other case it couldn't be read from the beginning.
            if (hasSerialNumber)
                simulate("fail GCReadPort:DeviceSerialNumber -1010");
            simulate("plug " + interface + "/Second");
            EXPECT_TRUE(Eventually([&] { return IsThere(interface + "/Second"); }));
            EXPECT_TRUE(camera->IsStreaming()) << telling << ", " << hasSerialNumber;
        }
    }
}

TEST_F(HotPluggingTest, ARemovalIsAnnouncedThoughNoWaitCanBeEnded)
{
    Journal journal;
    Cameras handler(journal);
    system->RegisterEventHandler(handler);
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    // The 0 at the end makes a fault last until the reset. The second round therefore runs with
    // both faults.
    for (const char* const fault : {"fail EventKill -1010 0", "fail GCUnregisterEvent -1010 0"}) { // the first stays
        camera->BeginAcquisition();
        // Waits for images without a time limit, so it is normally blocked when the camera goes.
        // It stops as soon as the camera is invalid.
        std::jthread client([&] {
            while (camera->IsValid())
                GetFailure([&] { camera->GetNextImage(); });
        });
        simulate(fault);
        simulate("unplug SimGEV/Cam0");
        EXPECT_EQ(journal.Take(1), Entries{"-SimGEV/Cam0"}) << fault;
        EXPECT_FALSE(IsThere("SimGEV/Cam0"));
        // Has to come before the camera is plugged in again, since the loop would find it valid
        // and carry on.
        client.join();
        simulate("plug SimGEV/Cam0");
        EXPECT_EQ(journal.Take(1), Entries{"+SimGEV/Cam0"}) << fault;
    }
    system->UnregisterEventHandler(handler);
    // Takes back the lasting faults before the fixture is torn down.
    simulate("reset");
}

TEST_F(HotPluggingTest, ClientsLearnWhatHasLeft)
{
    Journal journal;
    Interfaces handler(journal);
    system->RegisterEventHandler(handler);
    for (const char* interface : {"plug SimA", "plug SimB", "plug SimC"})
        simulate(interface);
    // The three come close together, so their number is checked and not their order.
    EXPECT_EQ(journal.Take(3).size(), 3u);
    InterfaceList interfaces = system->GetInterfaces();
    CameraList cameras = system->GetCameras();
    CameraPtr camera = cameras[0];
    simulate("unplug SimA");
    // Sent without waiting, so that a change which comes during a search isn't lost.
    simulate("unplug SimB"); // while the library looks after the first
    EXPECT_EQ(journal.Take(2).size(), 2u);
    simulate("unplug SimC");
    EXPECT_EQ(journal.Take(1), Entries{"-SimC"});
    system->UnregisterEventHandler(handler);

    // Lists that the client has kept
    EXPECT_TRUE(interfaces.GetByInterfaceID("SimC").IsValid());
    simulate("unplug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    // The list is a snapshot: it still finds the camera by its serial number after it has gone,
    // and hands out the same object.
    EXPECT_TRUE(cameras.GetBySerial(camera->GetDeviceSerialNumber().c_str()) == camera);
    cameras.Remove(camera);
    // There were two at the start, one on each interface, and one was removed.
    EXPECT_EQ(cameras.GetSize(), 1u);
}

TEST_F(HotPluggingTest, AnInterfaceComesBackWithItsCameras)
{
    InterfacePtr interface = system->GetInterfaces().GetByInterfaceID("SimGEV");
    CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();

    simulate("unplug SimGEV");
    ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
    EXPECT_FALSE(interface->IsValid());
    // Asking an absent interface for its cameras gives an empty list and no error, while a command
    // sent to it fails.
    EXPECT_EQ(interface->GetCameras().GetSize(), 0u);
    EXPECT_EQ(GetFailure([&] { interface->SendActionCommand(1, 1, 1); }),
              "-1002 Interface has been removed from the list and is no longer valid.");

    simulate("plug SimGEV");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimGEV/Cam0"); }));
    EXPECT_TRUE(system->GetInterfaces().GetByInterfaceID("SimGEV") == interface);
    EXPECT_TRUE(interface->IsValid());
    EXPECT_TRUE(GetCamera("SimGEV/Cam0") == camera);
    // Read without another Init, through the pointer from before the interface left.
    EXPECT_GT(camera->Width->GetValue(), 0);
    camera->DeInit();
}

/// Clients hold the features of an interface, and have callbacks on them, while it is away.
TEST_F(HotPluggingTest, AnInterfaceComesBackWithItsFeatures)
{
    // The count is atomic because the callback may come from a thread of the library.
    struct Callback
    {
        void OnChange(GenApi::INode*) { ++calls; }
        std::atomic<int> calls = 0;
    } callback;
    const InterfaceList interfaces = system->GetInterfaces();
    const InterfacePtr interface = interfaces.GetByInterfaceID("SimGEV");
    // A bare pointer into the interface's node map. It is used again after five rounds, so the map
    // must not be rebuilt when the interface returns.
    GenApi::INode* const feature = interface->GetTLNodeMap().GetNode("DeviceSelector");
    ASSERT_NE(feature, nullptr);
    const int64_t handle = GenApi::Register(feature, callback, &Callback::OnChange);

    std::atomic<bool> isDone = false;
    // Reads the kept list on another thread, which involves the interface that is changing though
    // it asks for another one. The first failure ends the loop and is handed to the test.
    auto search = std::async(std::launch::async, [&] { // while the interface comes back
        std::string failure;
        while (!isDone && failure.empty())
            failure = GetFailure([&] { interfaces.GetByInterfaceID("SimU3V"); });
        return failure;
    });
    for (int round = 0; round < 5; ++round) {
        simulate("unplug SimGEV");
        ASSERT_TRUE(Eventually([&] { return !interface->IsValid(); }));
        simulate("plug SimGEV");
        ASSERT_TRUE(Eventually([&] { return interface->IsValid() && IsThere("SimGEV/Cam0"); }));
    }
    // Must be set before get(), which waits for the loop to end.
    isDone = true;
    EXPECT_EQ(search.get(), "");
    EXPECT_EQ(interface->GetTLNodeMap().GetNode("DeviceSelector"), feature);
    // Coming and going may have caused callbacks of its own, so just the increase from here on
    // counts.
    const int before = callback.calls;
    GenApi::CIntegerPtr(feature)->SetValue(0);
    EXPECT_GT(callback.calls, before);
    // The node would otherwise keep a reference to a local object that is about to be destroyed.
    GenApi::Deregister(handle);
}

TEST_F(HotPluggingTest, ATakenCameraIsNamedWhenThereIsNoOtherAndFoundOnceItIsFree)
{
    const auto isListed = [&](const std::string& id) { return system->GetCameras(false, false).GetByDeviceID(id).IsValid(); };
    // With the cameras of these two still there, GetCameras would have something to return and
    // wouldn't fail.
    for (const char* command : {"unplug SimGEV", "unplug SimU3V"})
        simulate(command);
    for (const std::string telling : {"event", "module", "poll"}) {
        SCOPED_TRACE(telling);
        const std::string interface = "Sim" + telling, taken = interface + "/Taken", free = interface + "/Free";
        AddUnplugged(interface, telling);
        simulate("plug " + taken);
        // With this status the camera can't be had, and since it is the sole one, GetCameras fails
        // with -1004 and names it. Status 1 further down makes it available.
        simulate("set " + taken + " DeviceAccessStatus 4");
        simulate("plug " + interface + " hotplug=" + telling);
        std::string failure;
        // Keeps the text of the last attempt, so that the checks below can look at it. A success
        // gives an empty text and another try.
        ASSERT_TRUE(Eventually([&] { return (failure = GetFailure([&] { system->GetCameras(); })) != ""; }));
        EXPECT_EQ(failure.substr(0, 5), "-1004");
        EXPECT_NE(failure.find(taken), std::string::npos) << failure;

        simulate("plug " + free);
        // UpdateCameras returns true once for a change, and the list is looked at just then.
        EXPECT_TRUE(Eventually([&] { return system->UpdateCameras() && isListed(free); }));
        // The taken camera is left out without an error, now that there is another one.
        EXPECT_EQ(system->GetCameras().GetSize(), 1U);
        // Nothing has changed since, and a camera that is still taken doesn't count as news.
        EXPECT_FALSE(system->UpdateCameras());
        simulate("set " + taken + " DeviceAccessStatus 1");
        // No device has arrived, so the update has to ask for the access status again to find
        // this.
        EXPECT_TRUE(system->UpdateCameras());
        EXPECT_TRUE(isListed(taken));
        simulate("unplug " + interface);
        // The next round needs an empty system, or its first GetCameras would succeed with what is
        // left of this one.
        ASSERT_TRUE(Eventually([&] { return system->GetCameras().GetSize() == 0; }));
    }
}

TEST_F(HotPluggingTest, AnUpdateThatFailsKeepsTheChangesForTheNextOne)
{
    Journal journal;
    Cameras handler(journal);
    system->RegisterEventHandler(handler);
    simulate("plug SimNew hotplug=poll");
    ASSERT_TRUE(Eventually([&] { return system->GetInterfaces().GetByInterfaceID("SimNew").IsValid(); }));
    // Brings the library's knowledge up to date, so that the update below has the new camera alone
    // to tell of.
    system->GetCameras();
    simulate("plug SimU3V/Cam1");
    EXPECT_EQ(journal.Take(1), Entries{"+SimU3V/Cam1"});
    // Fails once. The camera on SimU3V is known by then, so the first update fails with its news
    // still untold and the second has to deliver it.
    simulate("fail IFUpdateDeviceList -1001"); // for the interface that has to be polled
    EXPECT_EQ(GetFailure([&] { system->UpdateCameras(); }).substr(0, 5), "-1001");
    EXPECT_TRUE(system->UpdateCameras()) << "another interface has a new camera";
    system->UnregisterEventHandler(handler);
}

#ifndef __SANITIZE_THREAD__ // the order of these locks would be wrong if another thread were searching
TEST_F(HotPluggingTest, AThreadMayUpdateWhileItHoldsACamerasLock)
{
    simulate("plug SimNew hotplug=poll");
    simulate("plug SimNew/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimNew/Cam0"); }));
    const CameraPtr camera = GetCamera("SimNew/Cam0");
    // The lock of the camera's node map, which this thread holds during the whole search. If
    // UpdateCameras waited for another thread that needs it, neither would get any further.
    GenApi::CLock& lock = camera->GetTLDeviceNodeMap().GetLock();
    lock.Lock();
    simulate("plug SimNew/Cam1");
    EXPECT_TRUE(system->UpdateCameras());
    lock.Unlock();
}
#endif

TEST_F(HotPluggingTest, ACameraIsNotJustMissingWhenThereAreNoThreadsForIt)
{
    try {
        const NoMoreThreads limit;
        // A trial: the constructor should throw, which ends the scope of the limit and leads to
        // the catch. The skip below is reached where threads can be started in spite of it.
        std::thread([] {}).join();
        GTEST_SKIP() << "a sanitiser gives threads stacks of its own size";
    } catch (const std::system_error&) { // as it should be
    }
    AddUnplugged("SimNew");
    simulate("plug SimNew/Cam0");
    // What is plugged in and the camera that comes with it: a camera on a known interface, and a
    // new interface that brings along the one prepared above.
    const std::pair<std::string, const char*> cases[] = {{"SimGEV/Cam1", "SimGEV/Cam1"}, {"SimNew", "SimNew/Cam0"}};
    for (const auto& [arrival, camera] : cases) {
        SCOPED_TRACE(arrival);
        {
            // Ends with this block, so the checks after it run with threads available again.
            const NoMoreThreads limit;
            simulate("plug " + arrival);
            std::string failure;
            // A list that silently lacked the camera would mislead the client, so the call has to
            // fail until threads can be had.
            EXPECT_TRUE(Eventually([&] { return (failure = GetFailure([&] { system->GetCameras(); })) != ""; }));
            EXPECT_EQ(failure.substr(0, 5), "-1020") << failure;
        }
        // Nothing is plugged in again: the next search by itself must make up for what failed.
        EXPECT_EQ(GetFailure([&] { system->GetCameras(); }), "");
        EXPECT_TRUE(IsThere(camera));
    }
    system->ReleaseInstance();
    // Starting the library needs threads as well, and has to fail with an error of its own. The
    // limit is lifted before the fixture is torn down.
    const NoMoreThreads limit;
    EXPECT_EQ(GetFailure([] { System::GetInstance(); }).substr(0, 5), "-1012");
}

TEST_F(HotPluggingTest, WhatArrivesWhileTheProducerFailsIsFoundLater)
{
    // Spoils one search. There is no second arrival to set off another, so the interface must turn
    // up through later ones.
    simulate("fail TLUpdateInterfaceList -1001");
    simulate("plug SimNew");
    EXPECT_TRUE(Eventually([&] { return system->GetInterfaces().GetByInterfaceID("SimNew").IsValid(); }));
    simulate("fail IFUpdateDeviceList -1001");
    simulate("plug SimGEV/Cam1");
    EXPECT_TRUE(Eventually([&] { return IsThere("SimGEV/Cam1"); }));
}

TEST_F(HotPluggingTest, AnUpdateTellsOfCamerasThatCameOrWentWithTheirInterface)
{
    // Whatever was found before counts as shown, so the update that follows has nothing to tell.
    system->GetCameras();
    EXPECT_FALSE(system->UpdateCameras());
    simulate("unplug SimGEV");
    // The removal may not have been noticed yet, so the update is repeated until it tells of it.
    // The next one must be false, as a change is told once.
    EXPECT_TRUE(Eventually([&] { return system->UpdateCameras(); }));
    EXPECT_FALSE(system->UpdateCameras());
    simulate("plug SimGEV");
    EXPECT_TRUE(Eventually([&] { return system->UpdateCameras(); }));
    EXPECT_FALSE(system->UpdateCameras());
}

TEST_F(HotPluggingTest, AnUpdateTellsOfCamerasThatLeftWithTheirInterfaceUnlessAListHasShownIt)
{
    const auto update = [&] { system->UpdateCameras(); };
    const auto getList = [&] { system->GetCameras(); };
    // In each case something happens between the removal and the next update: fails says whether
    // that call gives an error, isTold whether the update still has news afterwards. A call that
    // fails must not use up the news, but a list without the camera does.
    const struct
    {
        const char* meanwhile;
        std::function<void()> call;
        bool fails, isTold;
    } cases[] = {
        {"an update fails", update, true, true},
        {"a list fails", getList, true, true},
        {"only the interfaces are updated", [&] { system->UpdateInterfaceList(); }, false, true},
        {"a list shows it", getList, false, false},
    };
    for (const auto& [meanwhile, call, fails, isTold] : cases) {
        SCOPED_TRACE(meanwhile);
        const CameraPtr camera = GetCamera("SimGEV/Cam0");
        // The lookup above has shown the camera's return, so each round starts with nothing left
        // to tell.
        ASSERT_FALSE(system->UpdateCameras());
        if (fails)
            simulate("fail TLGetNumInterfaces -1001 2"); // for the removal's event, and for the call
        simulate("unplug SimGEV");
        ASSERT_TRUE(Eventually([&] { return !camera->IsValid(); }));
        // GetFailure gives an empty text for success, and the first five characters of that are
        // empty too.
        EXPECT_EQ(GetFailure(call).substr(0, 5), fails ? "-1001" : "");
        EXPECT_EQ(system->UpdateCameras(), isTold);
        EXPECT_FALSE(system->UpdateCameras());
        simulate("plug SimGEV");
        ASSERT_TRUE(Eventually([&] { return IsThere("SimGEV/Cam0"); }));
    }
}

TEST_F(HotPluggingTest, AHandlerCanBeDestroyedOnceItIsUnregistered)
{
    Journal journal;
    Cameras cameras(journal);
    system->RegisterEventHandler(cameras);
    InterfaceList interfaces = system->GetInterfaces();
    // The system had registered the handler with its interfaces. One of them lacks it now, and the
    // removal through the system must still cope with that and clear the others.
    interfaces[0]->UnregisterEventHandler(cameras); // from one of them alone
    EXPECT_EQ(GetFailure([&] { system->UnregisterEventHandler(cameras); }), "");
    // Nothing is left to remove, and this is how a client can tell.
    EXPECT_EQ(GetFailure([&] { system->UnregisterEventHandler(cameras); }), "-1014 No event is registered");
    simulate("plug SimU3V/Cam1");
    EXPECT_TRUE(Eventually([&] { return IsThere("SimU3V/Cam1"); }));
    EXPECT_EQ(journal.Take(0), Entries{});
}

TEST_F(HotPluggingTest, AVanishedCameraOutlivesTheSystem)
{
    CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    camera->BeginAcquisition();
    ImagePtr image = camera->GetNextImage(5000);
    simulate("unplug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return !IsThere("SimGEV/Cam0"); }));
    // The client still holds the camera and an image of it, which must not keep the system from
    // being released.
    system->ReleaseInstance(); // what has vanished isn't in use

    EXPECT_FALSE(camera->IsValid());
    EXPECT_EQ(GetFailure([&] { camera->Init(); }), "-1002 Camera has been removed from the list and is no longer valid.");
    image->Release();
    // The ID must come from the object itself, as the system behind it has been released.
    EXPECT_STREQ(camera->GetDeviceID().c_str(), "SimGEV/Cam0");
}

/// Cameras and interfaces come and go while clients use them. PLUGGING_ROUNDS sets how often.
TEST_F(HotPluggingTest, ClientsSurviveRandomPlugging)
{
    const char* const wanted = std::getenv("PLUGGING_ROUNDS");
    // Text that isn't a number gives 0: the plugging is then left out and the checks after it
    // still run.
    const int rounds = wanted ? std::atoi(wanted) : 30;
    // Shown with a failure, so that the same choice of modules can be set up again. The timing of
    // the threads still differs from run to run.
    const unsigned seed = std::random_device()();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);

    std::map<std::string, bool> isPlugged;
    const auto toggle = [&](const std::string& module) {
        // A name that isn't in the map yet starts as false, so its first toggle plugs it in. Those
        // that exist from the start are set to true below, without a command.
        bool& isThere = isPlugged[module];
        isThere = !isThere;
        const char* const telling = module == "SimModule" ? " hotplug=module" : module == "SimPolled" ? " hotplug=poll" : "";
        simulate(isThere ? "plug " + module + telling : "unplug " + module);
    };
    for (const char* const module : {"SimGEV", "SimGEV/Cam0", "SimU3V", "SimU3V/Cam0"})
        isPlugged[module] = true;
    for (const char* const module : {"SimGEV/Cam1", "SimU3V/Cam1", "SimModule", "SimModule/Cam0", "SimModule/Cam1", "SimPolled",
                                     "SimPolled/Cam0", "SimPolled/Cam1"})
        toggle(module);
    system->ReleaseInstance();
    // The new instance finds 4 interfaces and 8 cameras, so the thread count taken next covers the
    // library with everything plugged in.
    system = System::GetInstance(); // has all of them from the start
    const auto threads = CountThreads();

    std::atomic<bool> isStopping = false;
    std::atomic<int> images = 0;
    // Adds up to 3 complete images to the common count. A failure while waiting for them is
    // swallowed here, so the camera is still stopped and closed, but the other calls may throw,
    // which the clients and the handler guard against with GetFailure.
    const auto grab = [&](CameraPtr camera) {
        camera->Init();
        camera->BeginAcquisition();
        try {
            for (int i = 0; i < 3; ++i)
                images += !camera->GetNextImage(1000)->IsIncomplete();
        } catch (const Exception&) {
            // it has gone, or another client has stopped it
        }
        camera->EndAcquisition();
        camera->DeInit();
    };
    const auto client = [&](unsigned number) {
        // Each client has a generator of its own, since a shared one would be a data race.
        std::minstd_rand choice(number);
        while (!isStopping)
            GetFailure([&] { // the same
                CameraList cameras = system->GetCameras();
                if (cameras.GetSize() > 0)
                    grab(cameras.GetByIndex(choice() % cameras.GetSize()));
            });
    };
    // Uses the library from within its callbacks. A local struct can't see the test's variables,
    // so it gets what it needs through members.
    struct Busy : InterfaceEventHandler
    {
        void OnDeviceArrival(CameraPtr camera) override
        {
            GetFailure([&] { grab(camera); });
            // Reached even if the grabbing failed. A camera that leaves and returns adds 1 and
            // takes it away again, so the sum is 0 when everything is back.
            --missing;
        }
        void OnDeviceRemoval(CameraPtr) override
        {
            GetFailure([&] { system->GetCameras(); });
            ++missing;
        }
        std::atomic<int> missing = 0;
        std::function<void(CameraPtr)> grab;
        SystemPtr system;
    } handler;
    handler.grab = grab;
    handler.system = system;
    system->RegisterEventHandler(handler);
    std::vector<std::thread> clients;
    for (unsigned i = 0; i < 4; ++i)
        clients.emplace_back(client, seed + i);

    // Plugging starts when the clients are known to be at work, otherwise even many rounds might
    // disturb nobody.
    EXPECT_TRUE(Eventually([&] { return images > 0; }));

    for (int round = 0; round < rounds; ++round) {
        // Picks one of the 12 entries. The key is already there, so toggling changes its value and
        // leaves the map's structure alone.
        toggle(std::next(isPlugged.begin(), random() % isPlugged.size())->first);
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 50));
    }
    isStopping = true;
    // From here on no client takes a camera away or adds images, which the exact count below
    // depends on.
    for (std::thread& each : clients)
        each.join();

    // Brings back whatever is out. The map is sorted, so an interface such as SimGEV comes before
    // its SimGEV/Cam0.
    for (const auto& [module, isThere] : isPlugged)
        if (!isThere)
            toggle(module);
    const auto works = [&](const CameraPtr& camera) {
        const int before = images;
        grab(camera);
        // Exactly three complete images. If a handler is still grabbing, the sum can be off or the
        // camera busy, and a later attempt has to succeed.
        return images == before + 3;
    };
    EXPECT_TRUE(Eventually([&] { // the last changes may still be on their way
        CameraList cameras = system->GetCameras();
        unsigned working = 0;
        // Stops at the first camera that doesn't deliver. 8 is reached when both cameras of all 4
        // interfaces work.
        while (working < cameras.GetSize() && works(cameras.GetByIndex(working)))
            ++working;
        return working == 8;
    })) << system->GetCameras().GetSize();
    EXPECT_TRUE(Eventually([&] { return handler.missing == 0; })) << "each that has left has come back: " << handler.missing;
    system->UnregisterEventHandler(handler);
    // The clients are joined and the handler is gone, so any surplus would be threads that the
    // library left behind. Some may still be ending, hence the wait.
    EXPECT_TRUE(Eventually([&] { return CountThreads() <= threads; })) << CountThreads() << " threads in place of " << threads;
}

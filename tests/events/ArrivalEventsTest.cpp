/*
 * Checks how arrivals and removals travel from a simulated producer to the owner of the events,
 * and from there to the client's handlers. The two halves are tested apart: plugging makes the
 * owner's function run, while client callbacks are fired by hand. Callbacks run on threads of
 * their own, so the tests collect lines in a Heard and wait for a number of them instead of
 * looking at once. Much of the rest is about lifetime: a handler may be destroyed only after it is
 * unregistered or its callback has been waited for.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <core/PtrInternal.h>
#include <events/ArrivalEvents.h>

#include <atomic>
#include <future>
#include <optional>
#include <thread>

using namespace Vexmora;
using namespace std::chrono_literals;

namespace {

// Hears both kinds of change, and marks its lines so that they can be told from those of the
// handlers below.
struct Both : InterfaceEventHandler
{
    explicit Both(Heard<std::string>& heard)
        : heard(heard)
    {}
    void OnDeviceArrival(CameraPtr) override { heard.Add("both: arrival"); }
    void OnDeviceRemoval(CameraPtr) override { heard.Add("both: removal"); }
    Heard<std::string>& heard;
};

// Runs any function on arrival, which lets a test throw, block or unregister from inside the
// callback.
struct Arrivals : DeviceArrivalEventHandler
{
    explicit Arrivals(std::function<void()> call)
        : call(std::move(call))
    {}
    void OnDeviceArrival(CameraPtr) override { call(); }
    std::function<void()> call;
};

struct Removals : DeviceRemovalEventHandler
{
    explicit Removals(Heard<std::string>& heard)
        : heard(heard)
    {}
    void OnDeviceRemoval(CameraPtr) override { heard.Add("removal"); }
    Heard<std::string>& heard;
};

struct ArrivalEventsTest : ModulesTest
{
    // The owner's function writes each change as a sign and an ID, for example +SimGEV/Cam1.
    ArrivalEventsTest()
        : interface_(OpenInterface("SimGEV"))
        , events(interface_, [this](ListChange change, const std::string& id) {
            changes.Add((change == ListChange::Arrival ? "+" : "-") + id);
        })
    {}

    // Declared before events and thus destroyed after it, since the function given to events
    // writes here.
    Heard<std::string> changes, heard;
    const ModuleHandle interface_;
    DeviceArrivalEvents events;
};

TEST_F(ArrivalEventsTest, TellTheOwnerWhatComesAndGoes)
{
    // Interfaces are announced by the system and cameras by their interface, so it takes two event
    // objects to hear all three changes.
    InterfaceArrivalEvents interfaces(system, [this](ListChange change, const std::string& id) {
        changes.Add((change == ListChange::Arrival ? "+" : "-") + id);
    });
    interfaces.Start();
    events.Start();
    EXPECT_TRUE(events.IsLive());
    simulate("unplug SimGEV/Cam0");
    simulate("plug SimGEV/Cam1");
    simulate("plug Another");
    // The expected lines are in sorted order, not in the order of the calls, because the two
    // sources are independent. A plus sorts before a minus.
    EXPECT_EQ(changes.Take(3), (Lines{"+Another", "+SimGEV/Cam1", "-SimGEV/Cam0"}));
}

TEST_F(ArrivalEventsTest, FalseDataIsLoggedAndTheNextEventComes)
{
    const LogLines log;
    events.Start();
    // The data is an eight-byte number, lowest byte first, and then the ID. The first has the
    // number 2, which is neither arrival nor removal. The others are cut short, lack an ID or are
    // empty, and account for the three lines about callback info. Together that makes four failed
    // events.
    for (const char* const data : {"0200000000000000414200", "01000000", "0100000000000000", ""})
        EXPECT_EQ(simulate("event SimGEV 1001 " + std::string(data)), 0);
    // A good event after the bad ones proves that the thread is still listening. The number 1 is
    // an arrival, and 41 42 is AB.
    simulate("event SimGEV 1001 01000000000000004142"); // without the NUL
    EXPECT_EQ(changes.Take(1), Lines{"+AB"});
    EXPECT_EQ(log.Count("Invalid enum EVENT_BUS_ARRIVAL_REMOVAL = 2 Expected range from 0 to 1."), 1);
    EXPECT_EQ(log.Count("Couldn't get callback info"), 3);
    EXPECT_EQ(log.Count("Error Firing EventHandler Callback!"), 4);
}

TEST_F(ArrivalEventsTest, ClientsHearWhatTheyAskedFor)
{
    Both both(heard);
    Arrivals arrivals([&] { heard.Add("arrival"); }), throwing([] { throw 42; });
    Removals removals(heard);
    EXPECT_FALSE(events.HasUserCallbacks());
    // The throwing handler comes first, so the others only hear something if its exception stays
    // within its own callback. One handler is registered twice.
    for (EventHandler* handler : std::initializer_list<EventHandler*>{&throwing, &both, &arrivals, &removals, &removals})
        events.RegisterEventHandler(*handler);
    const LogLines log;
    events.FireUserCallbacks(ListChange::Arrival, {});
    EXPECT_EQ(heard.Take(2), (Lines{"arrival", "both: arrival"}));
    events.FireUserCallbacks(ListChange::Removal, {});
    EXPECT_EQ(heard.Take(3), (Lines{"both: removal", "removal", "removal"})) << "twice for what is registered twice";

    Callback::WaitFor(&throwing); // its thread may not have begun yet
    events.UnregisterEventHandler(throwing);
    EXPECT_EQ(log.Count("User callback exception caught"), 1);
    // One call removes both registrations of this handler, as the next line fails.
    events.UnregisterEventHandler(removals);
    EXPECT_EQ(GetFailure([&] { events.UnregisterEventHandler(removals); }), "-1014 EventHandler is not registered");
    events.UnregisterEventHandler(both);
    events.UnregisterEventHandler(arrivals);
    // The text differs from the one above because no handler at all is left now.
    EXPECT_EQ(GetFailure([&] { events.UnregisterEventHandler(arrivals); }), "-1014 No event is registered");
    EXPECT_FALSE(events.HasUserCallbacks());
}

/// A handle to a camera that nobody may use.
CameraPtr ShareAs(const std::shared_ptr<int>& object)
{
    // The aliasing constructor shares the count of the int but points to something that is no
    // camera. The handle may be passed on and counted, never dereferenced.
    return PtrInternal<CameraPtr>(std::shared_ptr<ICameraBase>(object, reinterpret_cast<ICameraBase*>(object.get())));
}

TEST_F(ArrivalEventsTest, UnregisteringWaitsUntilHandlerAndCameraAreLeft)
{
    std::promise<void> entered;
    std::atomic<bool> hasLeft = false;
    Arrivals slow([&] {
        // A promise can be fulfilled only once, so this handler must be fired only once.
        entered.set_value();
        std::this_thread::sleep_for(50ms);
        hasLeft = true;
    });
    const auto camera = std::make_shared<int>();
    {
        DeviceArrivalEvents shortLived(interface_, [](ListChange, const std::string&) {});
        shortLived.RegisterEventHandler(slow);
        // Registered with a second object too, because the first has gone by the time the handler
        // is unregistered.
        events.RegisterEventHandler(slow);
        shortLived.FireUserCallbacks(ListChange::Arrival, ShareAs(camera));
    } // its interface has gone: the callback goes on
    entered.get_future().wait();
    // Must wait for the running callback even though it was started by the other object. Otherwise
    // slow could be destroyed while still in use.
    events.UnregisterEventHandler(slow);
    EXPECT_TRUE(hasLeft);
    EXPECT_EQ(camera.use_count(), 1) << "else the system couldn't be released now";
}

TEST_F(ArrivalEventsTest, CallbacksMayUnregisterThemselvesAndOthers)
{
    // An optional lets the first handler destroy the second from within its callback, which is
    // allowed as soon as unregistering has returned.
    std::optional<Arrivals> second;
    Arrivals first([&] {
        events.UnregisterEventHandler(first);
        events.UnregisterEventHandler(*second);
        second.reset();
        heard.Add("done");
    });
    second.emplace([&] { heard.Add("second"); });
    events.RegisterEventHandler(first);
    events.RegisterEventHandler(*second);
    events.FireUserCallbacks(ListChange::Arrival, {});
    const Lines lines = heard.Take(1);
    // The second callback may have run before it was unregistered or not at all, so both outcomes
    // pass. Any other line would make the counts differ.
    EXPECT_EQ(std::count(lines.begin(), lines.end(), "done") + std::count(lines.begin(), lines.end(), "second"),
              std::ssize(lines));
    // The handler unregistered itself from inside its callback, which can't wait for its own end.
    // It has to be waited for before it leaves the scope.
    Callback::WaitFor(&first);
    EXPECT_FALSE(events.HasUserCallbacks());
}

TEST_F(ArrivalEventsTest, WhatFollowsRemovalsWaitsForTheirCallbacks)
{
    const auto step = [&](const char* name) { return [this, name] { heard.Add(name); }; };
    // With no removal callback under way there is nothing to wait for.
    events.AfterRemovals(step("at once"));
    EXPECT_EQ(heard.Take(1), Lines{"at once"});

    std::promise<void> removed;
    struct Slow : DeviceRemovalEventHandler
    {
        // Holds the callback until the test fulfils the promise, so the order is forced without
        // any sleeping.
        void OnDeviceRemoval(CameraPtr) override { removed.wait(); }
        std::future<void> removed;
    } slow;
    slow.removed = removed.get_future();
    events.RegisterEventHandler(slow);
    events.FireUserCallbacks(ListChange::Removal, {});
    events.AfterRemovals(step("after"));
    heard.Add("before");
    // If the step hadn't waited, its line would be here as well.
    EXPECT_EQ(heard.Take(1), Lines{"before"});
    removed.set_value();
    EXPECT_EQ(heard.Take(1), Lines{"after"});
    events.UnregisterEventHandler(slow);
}

TEST_F(ArrivalEventsTest, ProducersMayHaveNone)
{
    simulate("plug Silent hotplug=poll");
    const auto ignore = [](ListChange, const std::string&) {};
    DeviceArrivalEvents silent(OpenInterface("Silent"), ignore);
    const std::string text = "Could not register event. Unsupported event type for this producer ID = ";
    EXPECT_EQ(GetFailure([&] { silent.Start(); }), "-1003 " + text + "Vexmora GenTL Producer.");
    // A Start that fails must not leave the object looking registered.
    EXPECT_FALSE(silent.IsRegistered());

    producerId = "Some Pendrake2 Producer";
    DeviceArrivalEvents cameras(Module(interface_.handle), ignore);
    cameras.Start();
    EXPECT_TRUE(cameras.IsRegistered());
    // Start succeeds for cameras with this producer, yet its events aren't enough to keep the list
    // current. For interfaces the same producer makes Start fail.
    EXPECT_FALSE(cameras.IsLive()) << "the list has to be asked for";
    InterfaceArrivalEvents interfaces(Module(system.handle), ignore);
    EXPECT_EQ(GetFailure([&] { interfaces.Start(); }), "-1003 " + text + producerId + ".");
}

} // namespace

/*
 * Takes a node map through its whole life: empty, loaded, connected, polled, destroyed and loaded
 * again. Nodes, locks and pointers obtained earlier are kept across these steps, to see which of
 * them work again and which only report that they are unbound. The last tests concern automatic
 * polling, which runs beside the test's own thread. They switch it from inside callbacks, where
 * waiting for the poll at the wrong moment would block both sides for good.
 */
#include <tests/GenApi/Fixture.h>
#include <tests/support/Folder.h>

#include <chrono>
#include <future>
#include <thread>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/Lock.h>

using namespace std::chrono_literals;

TEST(NodeMap, WithoutADescriptionEverythingIsRefused)
{
    NodeMap map;
    // One entry to begin with, so that the check below can tell that the refused GetNodes didn't
    // touch the list.
    node_vector nodes(1);
    const std::function<void()> calls[] = {
        [&] { map.GetNode("Width"); }, [&] { map.GetNodes(nodes); }, [&] { map.InvalidateNodes(); },
        [&] { map.Connect(nullptr); }, [&] { map.GetDeviceName(); }, [&] { map.Poll(1); },
        [&] { map.GetLock(); },        [&] { map.GetNumNodes(); },   [&] { map.GetModelName(); },
    };
    for (const auto& call : calls)
        ExpectFailure(VEXMORA_ERR_GENICAM_ACCESS, "GenICam::AccessException= Feature not present (reference not valid)", call);
    EXPECT_EQ(nodes.size(), 1u);
    EXPECT_EQ(map.GetNodeMapHandle(), nullptr);
    // The exception names GetNode as its function, even though the call was Connect.
    const Vexmora::Exception refusal = Caught([&] { map.Connect(nullptr); });
    EXPECT_NE(std::string(refusal.GetFunctionName()).find("GetNode"), std::string::npos) << refusal.GetFunctionName();
    map.Destroy();
}

TEST(NodeMap, ADescriptionThatCantBeReadLeavesTheMapAsItWas)
{
    NodeMap map;
    const std::function<void()> loaders[] = {
        [&] { map.LoadXMLFromString("<RegisterDescription>"); },
        [&] { map.LoadXMLFromFile("/nowhere/camera.xml"); },
        [&] { map.LoadXMLFromZIPFile("/nowhere/camera.zip"); },
        [&] { map.LoadXMLFromZIPData("PK", 2); },
    };
    // All four failures hit the same map, so each one must leave it empty. Otherwise the next
    // would be refused because a node map exists already.
    for (const auto& load : loaders)
        ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "GenICam::RuntimeException= ", load);

    map.LoadXMLFromString(Describe(CameraElements()).c_str());
    // A second description is refused before it replaces anything, and the nodes of the first
    // remain.
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "Node map already created", [&] { map.LoadXMLFromString(Describe("").c_str()); });
    EXPECT_NE(map.GetNode("Width"), nullptr);
}

TEST(NodeMap, TellsWhatTheDescriptionSaysAboutItself)
{
    const Folder folder;
    folder.Write("camera.xml", Describe(CameraElements()));
    const std::string file = folder.Path("camera.xml");
    NodeMap map("Left");
    map.LoadXMLFromFile(file.c_str());
    EXPECT_STREQ(map.GetDeviceName(), "Left");
    EXPECT_STREQ(map.GetModelName(), "Memory");
    EXPECT_STREQ(map.GetVendorName(), "Works");
    EXPECT_STREQ(map.GetStandardNameSpace(), "None");
    GenICam::Version_t version{};
    map.GetDeviceVersion(version);
    EXPECT_EQ(version.SubMinor, 3);
    gcstring_vector schemas;
    map.GetSupportedSchemaVersions(schemas);
    EXPECT_FALSE(schemas.empty());

    map.Destroy(); // and forgets the name that it was given
    map.LoadXMLFromFile(file.c_str());
    // The name from the constructor lasts only until Destroy. The next description gets the
    // default name.
    EXPECT_STREQ(map.GetDeviceName(), "Device");
}

TEST(NodeMap, TakesInASecondDescription)
{
    const std::string more = Describe(R"(<Integer Name="Zoom"><Value>2</Value></Integer>)");
    const Folder folder;
    folder.Write("first.xml", Describe(CameraElements()));
    folder.Write("second.xml", more);
    NodeMap fromTexts, fromFiles;
    fromTexts.LoadXMLFromStringInject(Describe(CameraElements()).c_str(), more.c_str());
    fromFiles.LoadXMLFromFileInject(folder.Path("first.xml").c_str(), folder.Path("second.xml").c_str());
    for (const NodeMap* map : {&fromTexts, &fromFiles}) {
        // Zoom comes from the second description and Width from the first, so finding both shows
        // that the two were merged.
        EXPECT_EQ(CIntegerPtr(map->GetNode("Zoom"))->GetValue(), 2);
        EXPECT_NE(map->GetNode("Width"), nullptr);
    }
}

TEST(NodeMap, FindsNodesByTheirNames)
{
    Camera camera;
    // The prefix names the namespace of custom features. With or without it, the same node is
    // found.
    EXPECT_EQ(camera.map.GetNode("Cust::Width"), camera.map.GetNode("Width"));
    EXPECT_EQ(camera.map.GetNode("Wdth"), nullptr);
    EXPECT_EQ(camera.map.GetNode("Remark"), nullptr); // nothing that a user could do with it

    node_vector nodes;
    camera.map.GetNodes(nodes);
    EXPECT_EQ(nodes.size(), camera.map.GetNumNodes());
    EXPECT_EQ(nodes[0], camera.map.GetNode("Root"));
    // The last entry is null because Remark, the last node of the description, isn't offered to
    // users. It keeps its place, so the size of the list agrees with GetNumNodes.
    EXPECT_EQ(nodes[nodes.size() - 1], nullptr);
}

TEST(NodeMap, NodesComeBackToLifeWithTheNextDescription)
{
    Camera camera;
    auto& width = camera.Get<IInteger>("Width");
    auto& offset = camera.Get<IInteger>("Offset");
    // Kept to show that the lock survives a reload: code that holds its address may go on using
    // it.
    CLock* const lock = &camera.map.GetLock();
    IntegerNode member;
    member.SetReference(&width);

    camera.map.Destroy();
    EXPECT_EQ(width.GetAccessMode(), NI);
    EXPECT_EQ(member.GetAccessMode(), NI);
    EXPECT_EQ(member.GetNodeMap(), nullptr);
    // An unbound wrapper still answers questions about its access, but asking for a value fails.
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "IntegerNode", [&] { member.GetValue(); });

    // "Offset" is a text now, and "Width" is missing
    camera.map.LoadXMLFromString(Describe(R"(<String Name="Offset"><Value>far</Value></String>)").c_str());
    EXPECT_EQ(width.GetAccessMode(), NI);
    // The name exists again, yet this object is an integer and can't stand for a text. The text
    // gets an object of its own, which the next line finds.
    EXPECT_EQ(offset.GetAccessMode(), NI);
    EXPECT_STREQ(camera.Get<IString>("Offset").GetValue(), "far");

    camera.map.Destroy();
    camera.map.LoadXMLFromString(Describe(CameraElements()).c_str());
    camera.map.Connect(&camera.device);
    // The object from before is used again when name and type match, so references kept by an
    // application become usable without asking for the node anew.
    EXPECT_EQ(&camera.Get<IInteger>("Width"), &width);
    width.SetValue(32);
    EXPECT_EQ(offset.GetAccessMode(), RW);
    EXPECT_EQ(member.GetAccessMode(), NI); // bound to the old description until it is bound anew
    EXPECT_EQ(&camera.map.GetLock(), lock);
}

TEST(NodeMap, MayBeDestroyedBeforeWhatIsBoundToIt)
{
    // Both are declared outside the block and outlive the camera. One is a wrapper with a
    // reference, the other a pointer straight to a node of the map.
    IntegerNode bound;
    CIntegerPtr held;
    {
        Camera camera;
        held = camera.map.GetNode("Offset");
        bound.SetReference(camera.map.GetNode("Width"));
        bound.SetValue(32);
    }
    const auto expectUnbound = [](IInteger& node) {
        EXPECT_EQ(node.GetAccessMode(), NI);
        EXPECT_EQ(node.GetNodeMap(), nullptr);
        ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Node", [&] { node.GetName(); });
        // Unlike GetName, this question doesn't throw on an unbound node.
        EXPECT_FALSE(node.IsValueUpdated());
    };
    expectUnbound(bound);
    bound.SetReference(nullptr); // the last share of the description
    // The pointer is checked again now that the wrapper has let go of the description, as it must
    // not depend on anyone else keeping that alive.
    expectUnbound(*held);
}

TEST(NodeMap, MayReachItsDeviceThroughThePortOfAnother)
{
    Camera camera;
    const CPointer<IPort> port = camera.map.GetNode("Device");
    NodeMap second;
    second.LoadXMLFromString(Describe(CameraElements()).c_str());
    EXPECT_TRUE(second.Connect(port));
    ASSERT_EQ(CNodePtr(port)->GetNodeMap(), &camera.map);
    // The value goes from the second map through the port of the first into the camera's memory,
    // where the camera then reads it.
    CIntegerPtr(second.GetNode("Width"))->SetValue(48);
    EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(), 48);
    // A map whose port led back to the same map would never arrive at a device.
    ExpectFailure(VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "itself", [&] { camera.map.Connect(port); });
}

TEST(NodeMap, AnotherPortTakesThePlaceOfTheFirst)
{
    Camera camera;
    camera.Get<IInteger>("Width").SetValue(32);
    {
        MemoryDevice other;
        // Byte 0 is the lowest byte of the width register, so the other device has a width of 48.
        other.memory[0] = 48;
        EXPECT_TRUE(camera.map.Connect(&other));
        // Connecting has to discard what was cached, or the 32 of the first device would still be
        // shown.
        EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(), 48);
        // The first device is connected again before `other` goes out of scope, so the map isn't
        // left with a port that no longer exists.
        EXPECT_TRUE(camera.map.Connect(&camera.device, "Device"));
    }
    EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(), 32);
    EXPECT_FALSE(camera.map.Connect(&camera.device, "Nowhere"));
    // Connecting nothing is allowed and takes the device away: the node stays, but it can't be
    // accessed.
    EXPECT_TRUE(camera.map.Connect(nullptr));
    EXPECT_EQ(camera.Get<IInteger>("Width").GetAccessMode(), NA);
}

TEST(NodeMap, PollsByItselfAcrossReloads)
{
    Camera camera;
    auto& temperature = camera.Get<IInteger>("Temperature");
    // Reading puts the value in the cache. Without this the next read would go to the memory and
    // show the 40 with no poll at all.
    temperature.GetValue();
    camera.device.memory[0x60] = 40;
    EXPECT_EQ(temperature.GetValue(), 0); // cached
    // The interval is far longer than the test, so a new value can only come from a poll that is
    // made right away.
    camera.map.EnableAutoPoll(100000000);
    EXPECT_TRUE(Eventually([&] { return temperature.GetValue() == 40; })) << "the first poll comes at once";
    // Enabling again while polling is on changes the interval.
    camera.map.EnableAutoPoll(10);
    camera.device.memory[0x60] = 45;
    EXPECT_TRUE(Eventually([&] { return temperature.GetValue() == 45; }));

    camera.map.Destroy();
    std::this_thread::sleep_for(5ms);
    // Polling isn't enabled again after this. The setting has to last through the time without a
    // description and apply to the new one.
    camera.map.LoadXMLFromString(Describe(CameraElements()).c_str());
    camera.map.Connect(&camera.device);
    temperature.GetValue();
    camera.device.memory[0x60] = 50;
    EXPECT_TRUE(Eventually([&] { return temperature.GetValue() == 50; }));

    camera.map.DisableAutoPoll();
    camera.map.DisableAutoPoll();
    temperature.GetValue();
    camera.device.memory[0x60] = 60;
    // Longer than the polling time of 100 in the description, so a poll that was still running
    // would have brought in the 60.
    std::this_thread::sleep_for(110ms);
    EXPECT_EQ(temperature.GetValue(), 50);
}

TEST(NodeMap, APolledCallbackMayEndThePolling)
{
    struct Watcher
    {
        NodeMap& map;
        std::atomic<int> calls{0};
        void OnChange(INode*)
        {
            ++calls;
            // This runs within the poll itself, so it must not wait for the poll to finish: it
            // would be waiting for its own return.
            map.DisableAutoPoll();
        }
    };
    Camera camera;
    Watcher watcher{camera.map};
    Register(camera.map.GetNode("Temperature"), watcher, &Watcher::OnChange);
    camera.map.EnableAutoPoll(100);
    EXPECT_TRUE(Eventually([&] { return watcher.calls == 1; }));
    // Longer than the interval, so a second poll would have shown up in the count.
    std::this_thread::sleep_for(120ms);
    EXPECT_EQ(watcher.calls, 1);
    camera.map.DisableAutoPoll(); // waits until the callback has left the watcher
}

/// The poll's own callback waits for the one that ends the polling.
TEST(NodeMap, ACallbackOutsideTheLockNeverWaitsForAPoll)
{
    struct Watcher
    {
        NodeMap& map;
        std::promise<void> isPolling, hasEnded;
        void OnPoll(INode*)
        {
            // A promise can be fulfilled only once, so there may be only one poll. The huge
            // interval below sees to that.
            isPolling.set_value();
            // The time limit turns a deadlock into a failed test. If OnWidth waited for this poll,
            // neither of the two could go on.
            EXPECT_EQ(hasEnded.get_future().wait_for(10s), std::future_status::ready);
        }
        void OnWidth(INode*)
        {
            map.DisableAutoPoll();
            hasEnded.set_value();
        }
    };
    Camera camera;
    Watcher watcher{camera.map, {}, {}};
    // Both callbacks have to run outside the lock. Otherwise the waiting poll would keep the lock,
    // and Width couldn't be set at all.
    Register(camera.map.GetNode("Temperature"), watcher, &Watcher::OnPoll, PostOutsideLock);
    Register(camera.map.GetNode("Width"), watcher, &Watcher::OnWidth, PostOutsideLock);
    camera.map.EnableAutoPoll(100000000);
    // Width is set only once the poll is known to be inside its callback, so the two are sure to
    // meet.
    watcher.isPolling.get_future().wait();
    camera.Get<IInteger>("Width").SetValue(32);
    // Here waiting is right: the watcher is destroyed next, and the poll has to be out of it by
    // then.
    camera.map.DisableAutoPoll();
}

TEST(NodeMap, PollingMayBeSwitchedWhileAPollWaitsForTheLock)
{
    struct Watcher
    {
        NodeMap& map;
        // Atomic because the polls count it while the test's own thread reads it.
        std::atomic<int> polls{0};
        void OnPoll(INode*) { ++polls; }
        void OnWidth(INode*)
        {
            map.EnableAutoPoll(100);
            // The first poll comes at once and needs the lock, which is held during this callback.
            // The pause gives it time to get that far, so that switching off meets a poll that
            // waits for this very thread.
            std::this_thread::sleep_for(5ms);
            map.DisableAutoPoll();
            map.EnableAutoPoll(100);
        }
    };
    Camera camera;
    Watcher watcher{camera.map};
    Register(camera.map.GetNode("Temperature"), watcher, &Watcher::OnPoll);
    Register(camera.map.GetNode("Width"), watcher, &Watcher::OnWidth);
    camera.Get<IInteger>("Width").SetValue(32);
    // Polls that keep coming show that the last switch, which turned polling on, is the one in
    // force.
    EXPECT_TRUE(Eventually([&] { return watcher.polls >= 3; }));
    camera.map.DisableAutoPoll();
}

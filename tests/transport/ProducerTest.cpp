/*
 * Works with a single producer: what its updates report, what it counts as in use and which
 * logging handlers it serves. Devices change through simulate, and the tests then compare the
 * answers of the producer with those of its interfaces.
 */
#include <tests/support/SystemTest.h>

using namespace Vexmora;

/// A client who works with one producer and its interfaces in place of the system.
class ProducerTest : public SystemTest
{
protected:
    // Initialised after the base class, so system is already there. It is also destroyed before
    // the base destructor runs, which matters because a held producer makes the release fail.
    ProducerPtr producer = system->GetProducers().GetByIndex(0);
};

TEST_F(ProducerTest, UpdatesFindWhatWasPluggedIn)
{
    // Takes up whatever is still unreported from the start, so that the next update has nothing to
    // tell.
    producer->UpdateCameras();
    EXPECT_FALSE(producer->UpdateCameras());

    simulate("plug Polled hotplug=poll");
    InterfacePtr polled;
    ASSERT_TRUE(Eventually([&] {
        // Asked anew on each try. The assignment keeps the interface for the steps that follow.
        producer->UpdateInterfaceList();
        return (polled = producer->GetInterfaces(false).GetByInterfaceID("Polled")).IsValid();
    }));
    EXPECT_STREQ(GenApi::CStringPtr(polled->GetTLNodeMap().GetNode("InterfaceID"))->GetValue(), "Polled");

    simulate("plug Polled/Cam0");
    EXPECT_TRUE(producer->UpdateCameras());
    // The two cameras from the start and Polled/Cam0.
    EXPECT_EQ(producer->GetCameras(false, false).GetSize(), 3u);

    simulate("plug Polled/Cam1");
    // The interface reports its own change, once. It counts only its own two cameras.
    EXPECT_TRUE(polled->UpdateCameras());
    EXPECT_FALSE(polled->UpdateCameras());
    EXPECT_EQ(polled->GetCameras(false).GetSize(), 2u);
}

TEST_F(ProducerTest, KnowsWhatTheClientStillHolds)
{
    // Holding the producer itself doesn't count as using an interface, but a list of interfaces
    // does.
    EXPECT_FALSE(producer->IsInterfaceInUse());
    InterfaceList interfaces = producer->GetInterfaces();
    EXPECT_TRUE(producer->IsInterfaceInUse());
    EXPECT_FALSE(producer->IsCameraInUse());

    CameraPtr camera = GetCamera("SimGEV/Cam0");
    EXPECT_TRUE(producer->IsCameraInUse());
    EXPECT_TRUE(interfaces.GetByInterfaceID("SimGEV")->IsCameraInUse());
    // Use is told for each interface: the camera held is on SimGEV.
    EXPECT_FALSE(interfaces.GetByInterfaceID("SimU3V")->IsCameraInUse());

    camera = CameraPtr();
    interfaces.Clear();
    EXPECT_FALSE(producer->IsCameraInUse());
    EXPECT_FALSE(producer->IsInterfaceInUse());
}

TEST_F(ProducerTest, ItsLoggingHandlersHearItUntilTheyAreUnregistered)
{
    struct : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr event) override { messages.Add(event->GetLogMessage()); }
        Heard<std::string> messages;
    } first, second;
    producer->RegisterLoggingEventHandler(first);
    producer->RegisterLoggingEventHandler(second);
    // A larger number is less severe: 600 is held back at this level, 300 passes.
    producer->SetLoggingCallbackPriorityLevel(VEXMORA_LOG_LEVEL_WARN);
    EXPECT_EQ(producer->GetLoggingCallbackPriorityLevel(), VEXMORA_LOG_LEVEL_WARN);

    simulate("log 600 below the level");
    simulate("log 300 for both");
    // Only the first one goes, so it ends with one message and the second with two.
    producer->UnregisterLoggingEventHandler(first);
    simulate("log 300 for the second");
    producer->UnregisterAllLoggingEventHandlers();
    EXPECT_EQ(simulate("log 300 for nobody"), 0);

    EXPECT_EQ(first.messages.WaitFor(0), Lines{"for both"});
    EXPECT_EQ(second.messages.WaitFor(0), (Lines{"for both", "for the second"}));
}

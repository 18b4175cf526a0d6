// What clients' handlers may do in their callbacks, and what may happen to them meanwhile.
#include <tests/support/SystemTest.h>
#include <tests/transport/Handlers.h>

#include <atomic>
#include <latch>
#include <memory>

using namespace Vexmora;

namespace {

// An empty list has no element 0, so the library reports an error, and the tests rely on its
// message reaching logging handlers on the calling thread even at the FATAL threshold.
void LogAFailure()
{
    GetFailure([] { CameraList().GetByIndex(0); });
}

} // namespace

class HandlersTest : public SystemTest
{
protected:
    // DEBUG lets a logging handler hear ordinary work too. Tests that need an exact number of
    // messages raise the threshold to FATAL before they register.
    HandlersTest() { system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_DEBUG); }

    bool IsThere(const std::string& id) { return GetCamera(id).IsValid(); }
};

TEST_F(HandlersTest, TwoMayUnregisterEachOtherAtTheSameTime)
{
    OnArrival arrival;
    OnMessage message;
    // Neither callback goes on until both have begun, so each handler is removed while it is
    // running. The second latch tells the test's thread when both removals have returned.
    std::latch inside(2), done(2);
    const auto removeWhenBothAreInside = [&](const Call& remove) {
        inside.arrive_and_wait();
        remove();
        done.count_down();
    };
    arrival.call = [&] { removeWhenBothAreInside([&] { system->UnregisterLoggingEventHandler(message); }); };
    message.call = [&] { removeWhenBothAreInside([&] { system->UnregisterEventHandler(arrival); }); };
    // At DEBUG further messages could enter the callback, and a third arrival would take the latch
    // for two below zero, which std::latch doesn't allow.
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_FATAL);
    system->RegisterEventHandler(arrival);
    system->RegisterLoggingEventHandler(message);
    simulate("plug SimGEV/Cam1");
    LogAFailure();
    // The callbacks use the latches and handlers on this stack, so the test mustn't leave before
    // they are through.
    done.wait();
    // The message's callback has already removed this one, so a second removal has to find
    // nothing.
    EXPECT_EQ(GetFailure([&] { system->UnregisterEventHandler(arrival); }), "-1014 No event is registered");
}

TEST_F(HandlersTest, ALoggingHandlerMayUnregisterItselfOnTwoThreads)
{
    OnMessage handler;
    std::latch inside(2);
    handler.call = [&] {
        inside.arrive_and_wait();
        // Both threads are inside the callback by now, so one of these calls comes after the other
        // has removed the handler.
        system->UnregisterLoggingEventHandler(handler);
    };
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_FATAL);
    system->RegisterLoggingEventHandler(handler);
    // Declared after the handler and the latch, so its destructor joins the thread before they are
    // destroyed.
    std::jthread other(LogAFailure);
    LogAFailure();
}

/// Messages come from the middle of the library's work, with its locks held and on threads that it waits for.
TEST_F(HandlersTest, ALoggingHandlerMayUseTheLibrary)
{
    simulate("plug SimPolled hotplug=poll");
    simulate("plug SimPolled/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimPolled/Cam0"); }));
    const CameraPtr camera = GetCamera("SimPolled/Cam0");
    std::atomic<int> messages = 0;
    OnArrival passing;
    // Does nothing, but has to be set: arrivals do reach this handler, and an empty function would
    // throw.
    passing.call = [] {};
    OnMessage handler;
    handler.call = [&] {
        System::GetInstance()->GetProducers();
        system->RegisterEventHandler(passing);
        system->GetCameras();
        system->IsInUse();
        GetFailure([&] { system->UnregisterEventHandler(passing); }); // refused under locks while it hears of an arrival
        GetFailure([&] { camera->IsInitialized(); });
        camera->IsStreaming();
        // Counted last, so a callback that hangs or throws on the way isn't counted.
        ++messages;
    };
    system->RegisterLoggingEventHandler(handler);
    camera->Init();
    camera->BeginAcquisition();
    // First the camera goes alone, then its interface takes it along and brings it back.
    for (const std::string module : {"SimPolled/Cam0", "SimPolled"}) {
        simulate("unplug " + module);
        EXPECT_TRUE(Eventually([&] { return !IsThere("SimPolled/Cam0"); }));
        simulate("plug " + module + " hotplug=poll");
        EXPECT_TRUE(Eventually([&] { return IsThere("SimPolled/Cam0"); }));
    }
    camera->DeInit();
    system->UnregisterLoggingEventHandler(handler);
    // The last removal inside a callback may have been refused, which would leave this handler
    // registered when it goes out of scope.
    GetFailure([&] { system->UnregisterEventHandler(passing); });
    EXPECT_GT(messages, 0);
}

TEST_F(HandlersTest, AnErrorHandlerMayWaitForACameraThatIsBeingClosed)
{
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    // Makes sure that the callback is running before the camera is unplugged.
    std::latch inside(1);
    OnMessage handler;
    handler.call = [&] {
        inside.count_down();
        Eventually([&] { return !camera->IsValid(); });
        GetFailure([&] { camera->GetGuiXml(); }); // waits for whoever closes it, who waits for this thread
    };
    camera->RegisterEventHandler(handler);
    simulate("event SimGEV/Cam0 0 07000000");
    inside.wait();
    simulate("unplug SimGEV/Cam0");
    camera->UnregisterEventHandler(handler);
    EXPECT_FALSE(IsThere("SimGEV/Cam0"));
}

TEST_F(HandlersTest, OneForANamedEventCanBeRegisteredAgainWhenItsCameraIsBack)
{
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    std::atomic<int> events = 0;
    OnEvent handler;
    handler.call = [&] { ++events; };
    camera->RegisterEventHandler(handler, "EventTest");
    simulate("unplug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return !IsThere("SimGEV/Cam0"); }));
    simulate("plug SimGEV/Cam0");
    ASSERT_TRUE(Eventually([&] { return IsThere("SimGEV/Cam0"); }));

    // The client hasn't unregistered it in between, so what is left of the first registration
    // mustn't stand in the way of the second.
    ASSERT_EQ(GetFailure([&] { camera->RegisterEventHandler(handler, "EventTest"); }), "");
    camera->TestEventGenerate->Execute();
    EXPECT_TRUE(Eventually([&] { return events == 1; }));
    camera->UnregisterEventHandler(handler);
    camera->DeInit();
}

TEST_F(HandlersTest, ThoseThatWereDestroyedWhileRegisteredAreLeftAlone)
{
    const CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    std::atomic<int> events = 0;
    OnArrival arrival;
    OnEvent event;
    arrival.call = event.call = [&] { ++events; };
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_FATAL);
    // The temporary owner dies at the end of the statement, so the library is left with the
    // address of a handler that no longer exists. The next two lines do the same for arrivals and
    // device events.
    system->RegisterLoggingEventHandler(*std::make_unique<OnMessage>());
    system->RegisterEventHandler(*std::make_unique<OnArrival>());
    camera->RegisterEventHandler(*std::make_unique<OnEvent>());
    system->RegisterEventHandler(arrival);
    camera->RegisterEventHandler(event);

    LogAFailure();
    simulate("plug SimNew");
    simulate("plug SimNew/Cam0");
    camera->TestEventGenerate->Execute();
    // One arrival, of SimNew/Cam0, and one device event make 2. The interface's own arrival isn't
    // told to a device handler.
    EXPECT_TRUE(Eventually([&] { return events == 2; }));
    system->UnregisterEventHandler(arrival);
    camera->UnregisterEventHandler(event);

    OnImage image;
    image.call = arrival.call;
    camera->RegisterEventHandler(*std::make_unique<OnImage>());
    camera->RegisterEventHandler(image);
    camera->BeginAcquisition();
    // The count stood at 2 and the other two handlers are gone, so more than 3 means at least two
    // images.
    EXPECT_TRUE(Eventually([&] { return events > 3; }));
    camera->EndAcquisition();
    camera->UnregisterEventHandler(image);
}

TEST_F(HandlersTest, ALogMessageMayBeKept)
{
    struct : LoggingEventHandler
    {
        // Keeps the pointer beyond the callback, which is what the test is about.
        void OnLoggingEvent(LoggingEventDataPtr event) override { kept = event; }
        LoggingEventDataPtr kept;
    } handler;
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_ERROR);
    system->RegisterLoggingEventHandler(handler);
    simulate("log 300 the cable of the second camera is loose");
    system->UnregisterLoggingEventHandler(handler);
    // There is no wait before this, so the message must have been delivered by the time simulate
    // returned. Its text is read after the callback has ended and the handler is unregistered.
    EXPECT_STREQ(handler.kept->GetLogMessage(), "the cable of the second camera is loose");
}

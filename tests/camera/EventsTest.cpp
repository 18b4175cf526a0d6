/*
 * Checks which handlers a camera calls for images, image lists, device events and module errors,
 * and when it refuses to register or take back one. The handlers store what they hear in a Heard,
 * where the test's own thread waits for it with WaitFor, which gives up after five seconds.
 * Refusals are compared as text: GetFailure turns an exception into a string, which is empty when
 * nothing was thrown.
 */
#include <tests/support/CameraTest.h>

#include <optional>

namespace {

struct Events : DeviceEventHandler
{
    void OnDeviceEvent(gcstring name) override { names.Add(name.c_str()); }
    Heard<std::string> names;
};

struct Errors : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr event) override
    {
        // Category and message become one string, such as "Stream0: Foo (GC_ERROR: 0)", so a
        // single comparison checks both which module spoke and what it said.
        messages.Add(std::string(event->GetCategoryName()) + ": " + event->GetLogMessage());
    }
    Heard<std::string> messages;
};

const std::vector<uint64_t> threeFrames = {1, 2, 3};

} // namespace

TEST_F(CameraTest, HandsImagesToEveryHandler)
{
    InitWithTrigger();
    Images first, second;
    ImageLists lists;
    camera->RegisterEventHandler(first);
    camera->RegisterEventHandler(second, 0);
    camera->RegisterEventHandler(lists);
    // The refused duplicate must leave the first registration as it was: below, this handler still
    // gets each frame once.
    EXPECT_EQ(GetFailure([&] { camera->RegisterEventHandler(first); }),
              "-1009 This event handler is already registered on the stream");
    camera->BeginAcquisition();
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0); }), "-1004 Stream is configured for event driven acquisition.");
    Trigger(3);
    EXPECT_EQ(first.frames.WaitFor(3), threeFrames);
    EXPECT_EQ(second.frames.WaitFor(3), threeFrames);
    EXPECT_EQ(lists.frames.WaitFor(3), threeFrames);
    // Polled, because WaitFor can return while the last callback is still running and holds its
    // image.
    EXPECT_TRUE(Eventually([&] { return camera->GetNumImagesInUse() == 0; }));

    camera->UnregisterEventHandler(first);
    // Two other handlers are still registered here, so the message speaks of this handler alone.
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(first); }), "-1009 No events are registered.");
    camera->UnregisterEventHandler(second);
    Trigger();
    // Waiting for frame 4 before the last handler goes keeps that frame from being the one that
    // GetNextImage fetches below.
    EXPECT_EQ(lists.frames.WaitFor(4).size(), 4u);
    camera->UnregisterEventHandler(lists);
    Trigger();
    // Three frames, then one for the list handler, then this one: the numbering goes on to 5
    // within one acquisition.
    EXPECT_EQ(camera->GetNextImage(1000)->GetFrameID(), 5u) << "images can be fetched again";
}

TEST_F(CameraTest, LetsHandlersComeAndGoBetweenImages)
{
    InitWithTrigger();
    // Without the trigger, frames keep coming while the loop below registers and unregisters.
    camera->TriggerMode->SetValue(TriggerMode_Off);
    SetUnpaced();
    Images stays, goes;
    camera->RegisterEventHandler(stays);
    camera->BeginAcquisition();
    for (int i = 0; i < 300; ++i) {
        camera->RegisterEventHandler(goes);
        camera->UnregisterEventHandler(goes);
    }
    // This is a copy of what has been heard so far, so frames that arrive later don't disturb the
    // comparison.
    const std::vector<uint64_t> frames = stays.frames.WaitFor(1);
    camera->EndAcquisition();
    camera->UnregisterEventHandler(stays);
    // Must end the test here, as back() of an empty vector is undefined.
    ASSERT_FALSE(frames.empty());
    // Frames count from 1, so the size equals the last number if none is lost or doubled: {1, 2,
    // 3} gives 3 and 3, but {1, 3} gives 2 and 3.
    EXPECT_EQ(frames.size(), frames.back()) << "every frame once";
}

/// Callbacks may end what they are part of.
TEST_F(CameraTest, EndsFromInsideACallback)
{
    InitWithTrigger();
    Images images;
    ImageLists lists;
    const std::function<void()> endings[] = {
        [&] { camera->EndAcquisition(); },
        [&] { camera->UnregisterEventHandler(images); },
        [&] { camera->UnregisterEventHandler(lists); },
    };
    for (const auto& ending : endings) {
        // Each ending runs once from the image handler and once from the list handler, which makes
        // six rounds.
        for (const bool hasLists : {false, true}) {
            std::atomic<bool> hasEnded = false;
            const auto endOnce = [&] {
                if (!hasEnded) {
                    GetFailure(ending);
                    // Set only after the ending has returned, so a call that blocks inside its own
                    // callback shows up as a flag that stays false.
                    hasEnded = true;
                }
            };
            (hasLists ? lists.then : images.then) = endOnce;
            camera->RegisterEventHandler(images);
            camera->RegisterEventHandler(lists);
            camera->BeginAcquisition();
            Trigger(5);
            EXPECT_TRUE(Eventually([&] { return hasEnded.load(); }));
            // The callback has already done one of these three steps, so a failure here is
            // expected and dropped.
            GetFailure([&] { camera->EndAcquisition(); });
            GetFailure([&] { camera->UnregisterEventHandler(images); });
            GetFailure([&] { camera->UnregisterEventHandler(lists); });
            // The functions refer to this round's hasEnded and must not outlive it. They are
            // cleared after both handlers were taken back.
            images.then = lists.then = nullptr;
        }
    }
}

TEST_F(CameraTest, GoesOnAfterHandlersThatThrow)
{
    InitWithTrigger();
    Log log(system, VEXMORA_LOG_LEVEL_ERROR);
    Images images;
    ImageLists lists;
    // An int is no std::exception, so only a catch of everything can stop it.
    images.then = lists.then = [] { throw 7; };
    camera->RegisterEventHandler(images);
    camera->RegisterEventHandler(lists);
    camera->BeginAcquisition();
    Trigger(3);
    EXPECT_EQ(images.frames.WaitFor(3), threeFrames);
    EXPECT_EQ(lists.frames.WaitFor(3), threeFrames);
    // An image must be given back even when the callback that received it threw.
    EXPECT_TRUE(Eventually([&] { return camera->GetNumImagesInUse() == 0; }));
    camera->UnregisterEventHandler(images);
    camera->UnregisterEventHandler(lists);
    EXPECT_EQ(log.Count("User image callback exception caught"), 3);
    EXPECT_EQ(log.Count("User image list callback exception caught"), 3);
}

/// As when an exception leaves the scope of a handler: the next one has the same address.
TEST_F(CameraTest, CallsNoHandlerThatWasDestroyed)
{
    InitWithTrigger();
    std::optional<Images> images(std::in_place);
    camera->RegisterEventHandler(*images);
    images.emplace();
    // Must not be refused as a duplicate, although the address is that of the handler registered
    // before.
    camera->RegisterEventHandler(*images);
    camera->BeginAcquisition();
    Trigger(3);
    images->frames.WaitFor(3);
    // Once no image is in use the deliveries are over, so a frame that came twice would be a
    // fourth value in the next comparison.
    EXPECT_TRUE(Eventually([&] { return camera->GetNumImagesInUse() == 0; }));
    EXPECT_EQ(images->frames.WaitFor(3), threeFrames) << "each once";
    camera->UnregisterEventHandler(*images);
}

/// The stream's own thread logs that its wait was ended, while the stop waits for that thread.
TEST_F(CameraTest, AnswersTheLogWhileItStops)
{
    // Calls the camera from inside the log callback. If the stopping thread held a lock that this
    // call needs, while waiting for the logging thread, neither could go on.
    struct Asking : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr) override { camera->GetNumImagesInUse(); }
        CameraPtr camera;
    } asking;
    asking.camera = camera;
    InitWithTrigger();
    Images images;
    camera->RegisterEventHandler(images);
    const Log log(system, VEXMORA_LOG_LEVEL_DEBUG);
    system->RegisterLoggingEventHandler(asking);
    for (size_t round = 1; round <= 5; ++round) {
        camera->BeginAcquisition();
        Trigger();
        // The handler keeps its values over the restarts, and each round adds one frame: in round
        // 3 there are three.
        EXPECT_EQ(images.frames.WaitFor(round).size(), round);
        camera->EndAcquisition();
    }
    system->UnregisterLoggingEventHandler(asking);
    camera->UnregisterEventHandler(images);
}

TEST_F(CameraTest, TellsOfDeviceEvents)
{
    camera->Init();
    Events all, test;
    // Registered without a name, this handler hears the event as well as the one that asked for
    // "EventTest".
    camera->RegisterEventHandler(all);
    camera->RegisterEventHandler(test, "EventTest");
    // Only the error code is compared, the first five characters of the text.
    EXPECT_EQ(GetFailure([&] { camera->RegisterEventHandler(test, "EventNone"); }).substr(0, 5), "-1004")
        << "it has a name already";
    // The refused DeInit must leave the camera initialised, since the next line still executes a
    // feature.
    EXPECT_EQ(GetFailure([&] { camera->DeInit(); }), "-1004 DeInit() was called without unregistering events from the camera!");
    camera->TestEventGenerate->Execute();
    EXPECT_EQ(all.names.WaitFor(1), std::vector<std::string>{"EventTest"});
    EXPECT_EQ(test.names.WaitFor(1), std::vector<std::string>{"EventTest"});
    camera->UnregisterEventHandler(all);
    camera->UnregisterEventHandler(test);

    // Handlers of a camera that has gone can be taken back, and then destroyed.
    camera->RegisterEventHandler(all);
    Unplug();
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(all); }), "");
}

TEST_F(CameraTest, TellsOfErrorsOfItsModules)
{
    camera->Init();
    Errors errors;
    camera->RegisterEventHandler(errors);
    // A second registration of the same logging handler doesn't throw, unlike that of an image
    // handler, and the test still expects one message for each event.
    camera->RegisterEventHandler(errors);
    simulate("event SimGEV/Cam0 0 0dfcffff48656c6c6f00");
    simulate("event SimGEV/Cam0/Stream0 0 00000000466f6f00");
    auto messages = errors.messages.WaitFor(2);
    // The two events come from different modules and may arrive in either order. Sorted,
    // "SimGEV/Cam0" precedes "Stream0".
    std::sort(messages.begin(), messages.end());
    EXPECT_EQ(messages, (std::vector<std::string>{"SimGEV/Cam0: Hello (GC_ERROR: -1011)", "Stream0: Foo (GC_ERROR: 0)"}));
    camera->UnregisterAllLoggingEventHandlers();
    // The handler went with all the others in the line before. Taking it back again must not
    // throw.
    camera->UnregisterEventHandler(errors);
}

TEST_F(CameraTest, RefusesHandlersThatBelongElsewhere)
{
    struct : DeviceArrivalEventHandler
    {
        void OnDeviceArrival(CameraPtr) override {}
    } arrival;
    Images images;
    // Image handlers need an initialised camera, so this check has to come before Init().
    EXPECT_EQ(GetFailure([&] { camera->RegisterEventHandler(images); }), "-1002 Camera is not initialized");
    camera->Init();
    EXPECT_EQ(GetFailure([&] { camera->RegisterEventHandler(arrival); }),
              "-1009 The event handler type is invalid to be registered on device. Invalid parameter evtHandlerToRegister.");
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(arrival); }),
              "-1009 The event handler type is invalid to be unregistered on device. Invalid parameter evtHandlerToUnregister.");
    // The camera has one stream, with index 0. Index 1 is answered with a standard exception, so
    // the type is checked and not a text.
    EXPECT_THROW(camera->RegisterEventHandler(images, 1), std::out_of_range);
}

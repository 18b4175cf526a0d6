/*
 * Checks that logging handlers may call back into the library, that the log gives the reason for a
 * failure, and that a forked child can still log. A Reaction waits for a certain message and makes
 * its call inside the callback, on the thread that logs. A lock wrongly held while logging would
 * therefore show as a hang or a failure.
 */
#include <events/ClientWork.h>
#include <tests/support/CameraTest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <future>
#include <sstream>

namespace {

/// Answers the first message that contains a text with a call.
struct Reaction : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr event) override
    {
        // The text is compared first, so other messages don't use up the one shot. The flag falls
        // before the call is made, so messages that the call itself causes don't start it again.
        if (std::string(event->GetLogMessage()).find(text) != std::string::npos && isArmed.exchange(false))
            failure = GetFailure(call);
    }
    const char* text = "";
    std::function<void()> call;
    std::atomic<bool> isArmed = true;
    // Stays like this if the message never comes, so comparing with an empty string proves both
    // that the call was made and that it succeeded.
    std::string failure = "not called";
};

} // namespace

/// These messages are written with the lock held that the handler's call needs.
TEST_F(CameraTest, ALoggingHandlerMayUseTheCameraThatHasFailed)
{
    using Call = std::function<void()>;
    // The second argument passes over the cached value, so that the read reaches the port, where
    // the fault is set.
    const auto read = [&] { camera->Width->GetValue(false, true); };
    // The order matters: the second reaction ends the acquisition before the third case closes the
    // camera, and the third reaction opens it again, which the last check of the test relies on.
    const struct
    {
        const char* fault;
        Call operation;
        const char* message;
        Call reaction;
    } cases[] = {
        {"fail GCReadPort:Width -1010", read, "Error reading from", read},
        {nullptr, [&] { camera->GetNextImage(1); }, "Failed waiting", [&] { camera->EndAcquisition(); }},
        {nullptr, [&] { camera->DeInit(); }, "Get event data aborted", [&] { camera->Init(); }},
    };
    InitWithTrigger();
    // Nothing is triggered, so GetNextImage(1) in the second case runs into its timeout.
    camera->BeginAcquisition();
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_DEBUG);
    for (const auto& step : cases) {
        Reaction handler;
        handler.text = step.message;
        handler.call = step.reaction;
        system->RegisterLoggingEventHandler(handler);
        if (step.fault)
            simulate(step.fault);
        // The operation may fail, as that is what brings the message. Only the outcome of the
        // reaction counts.
        GetFailure(step.operation);
        system->UnregisterLoggingEventHandler(handler);
        EXPECT_EQ(handler.failure, "") << step.message;
    }
    EXPECT_TRUE(camera->IsInitialized());
}

TEST_F(CameraTest, ALoggingHandlerThatHearsOfARemovalMayWaitForAThreadThatUpdatesTheLists)
{
    Reaction handler;
    handler.text = "The camera has gone";
    // get() keeps the callback waiting until the other thread has been through GetCameras(), which
    // can't happen if the logging thread holds the lock on the lists.
    handler.call = [&] { std::async(std::launch::async, [&] { system->GetCameras(); }).get(); };
    system->RegisterLoggingEventHandler(handler);
    Unplug();
    EXPECT_TRUE(Eventually([&] { return !handler.isArmed; }));
    system->UnregisterLoggingEventHandler(handler);
    EXPECT_EQ(handler.failure, "");
}

/// The exceptions say only what couldn't be done.
TEST_F(CameraTest, TheLogSaysWhySomethingFailed)
{
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    const std::string serialNumber = std::string("[SN:") + camera->GetDeviceSerialNumber().c_str() + "] ";
    // Lives outside the cases, so the image fetched in one of them is still held when a later one
    // closes the camera and expects "Images are still in use".
    ImagePtr image;
    // Each case starts from the state that the one before has left: closed, initialised,
    // streaming, closed again, unplugged.
    const struct
    {
        std::function<void()> cause;
        std::string reason;
    } cases[] = {
        {[&] {
             simulate("fail IFOpenDevice:3 -1010 1"); // it can't be reached
             EXPECT_NE(GetFailure([&] { camera->Init(); }), "");
         },
         "Access to the camera was refused. Error Code = VEXMORA_ERR_IO (-1010)"},
        {[&] {
             camera->Init();
             // The width is far too large for the camera. Loading only returns false, and the log
             // names the feature.
             std::istringstream file("# {05D8C294-F295-4dfb-9D01-096BD04049F4}\nWidth\t7000000\n");
             GenApi::CFeatureBag bag;
             file >> bag;
             EXPECT_FALSE(bag.LoadFromBag(&camera->GetNodeMap()));
         },
         "Not loaded: Width: "},
        {[&] {
             camera->BeginAcquisition();
             image = camera->GetNextImage(std::chrono::milliseconds(patience).count());
             // /dev/null is a file, so no path can lead through it, whoever runs the test.
             EXPECT_NE(GetFailure([&] { image->Save("/dev/null/image.png"); }), "");
         },
         "Can't write /dev/null/image.png: Not a directory"},
        {[&] {
             camera->EndAcquisition();
             camera->DeInit();
         },
         serialNumber + "Images are still in use"},
        {[&] { Unplug(); }, serialNumber + "The camera has gone"},
    };
    for (const auto& trouble : cases) {
        // None before and exactly one after: the message comes from this cause and isn't repeated.
        EXPECT_EQ(log.Count(trouble.reason), 0) << trouble.reason;
        trouble.cause();
        EXPECT_TRUE(Eventually([&] { return log.Count(trouble.reason) == 1; })) << trouble.reason; // another thread may tell it
    }
}

// The sanitisers don't follow a fork of several threads.
#if !defined(__SANITIZE_THREAD__) && !defined(__SANITIZE_ADDRESS__)
/// The parent is forked at a moment when its callbacks begin and end: the lock for that is taken for ever in the child.
TEST_F(CameraTest, AForkedChildCanLogWhateverTheHandlersOfItsParentDo)
{
    const Log log(system, VEXMORA_LOG_LEVEL_ERROR);
    // Differs from 0 from the start, so the test can't pass without a child that was waited for.
    int status = -1;
    ClientWork::RunWhenIdle({}, patience, [&] {
        const pid_t child = fork();
        if (child == 0) {
            // If the child hangs on a lock, the alarm's signal kills it. waitpid then returns with
            // a status other than 0 and the parent doesn't hang too.
            alarm(unsigned(patience.count()));
            GetFailure([] { ImageProcessor().Convert(nullptr, PixelFormat_Mono8); });
            // Leaves without running the destructors and exit handlers that the child has
            // inherited from the test program.
            _exit(0);
        }
        waitpid(child, &status, 0);
    });
    EXPECT_EQ(status, 0);
}
#endif

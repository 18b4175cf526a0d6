/*
 * Checks that a process ends properly through std::exit while the library is still at work: frames
 * streaming, callbacks running, threads waiting. Each scenario runs in the child process of a
 * death test, which is judged by its exit code and its text on stderr. Much rests on the order of
 * the end: static objects and atexit functions go in reverse order of their making, so whatever a
 * test sets up before Start outlives what the library sets up after it. An alarm turns a hang into
 * a failure.
 */
#include <tests/support/SystemTest.h>
#include <tests/transport/Handlers.h>

#include <latch>
#include <mutex>
#include <sys/wait.h>
#include <unistd.h>

using namespace Vexmora;

namespace {

/// What a careless client leaves behind: the library destroys it, or finds it destroyed, when the process ends.
struct Remains
{
    SystemPtr system;
    CameraPtr camera;
    ImagePtr image;
};

/// The library loads the producer here, so that it ends before the remains do.
Remains& Start()
{
    // Constructed ahead of the loading below, and therefore destroyed after whatever the producer
    // registers for the end.
    static Remains remains;
    alarm(120);                  // a process that hangs is ended and fails the test
    const Simulation simulation; // the library takes the copy that is loaded, not one that is installed
    remains.system = System::GetInstance();
    remains.camera = remains.system->GetCameras().GetByIndex(0);
    remains.camera->Init();
    return remains;
}

/// Steers the producer that the library has loaded.
void Simulate(const char* command) { Simulation()(command); }

/// A careful client's global object, which is destroyed after the library has closed the system.
struct Machine : Remains
{
    // Takes hold of one of everything, handlers included, so that the destructor has all of it to
    // give back.
    void Start()
    {
        alarm(120);
        const Simulation simulation;
        system = System::GetInstance();
        cameras = system->GetCameras();
        camera = cameras.GetByIndex(0);
        camera->Init();
        system->RegisterEventHandler(arrivals);
        camera->RegisterEventHandler(events);
        camera->BeginAcquisition();
        image = camera->GetNextImage(30000);
    }
    // Gives back in the reverse order of use: the image before its acquisition ends, the handlers
    // before they are destroyed as members, and every camera reference before the system. The text
    // at the end is what tests look for, as it proves that the destructor ran through without a
    // throw or a hang.
    ~Machine()
    {
        image->Release();
        camera->EndAcquisition();
        camera->UnregisterEventHandler(events);
        system->UnregisterEventHandler(arrivals);
        camera->DeInit();
        // Has to be asked before the camera pointer is emptied below.
        const bool isDone = !camera->IsStreaming() && !camera->IsInitialized();
        camera = CameraPtr();
        cameras.Clear();
        system->ReleaseInstance();
        std::fputs(isDone ? "has let go;" : "still running;", stderr);
    }

    // The list refers to cameras too, so it is cleared before the system is released.
    CameraList cameras;
    OnArrival arrivals;
    OnEvent events;
};

// For threads that must neither return nor go on. The loop is needed because pause returns after a
// handled signal.
void WaitForTheEnd()
{
    for (;;)
        pause();
}

// Each handler type gets one static object, which stays valid when the registering function has
// returned. It calls std::exit on the very thread that delivers the event.
template <class Handler>
Handler& Exiting()
{
    static Handler handler;
    handler.call = [] { std::exit(0); };
    return handler;
}

} // namespace

/// The process may end at any moment, with everything still in use.
class ExitTest : public testing::Test
{
protected:
    ExitTest()
    {
        // Each child then starts the program afresh and runs the test's body up to the death test
        // again, so objects made ahead of it, such as a Folder, exist once in each process.
        testing::FLAGS_gtest_death_test_style = "threadsafe";
        if (!testing::internal::InDeathTestChild()) // which inherits it, and may end without removing a folder
            SetUpEnvironment();
    }
};

// Variadic, because commas inside a block would otherwise split it into several arguments.
#define EXPECT_GOOD_END(...) EXPECT_EXIT(__VA_ARGS__, testing::ExitedWithCode(0), "")

TEST_F(ExitTest, WithoutLettingGo)
{
    EXPECT_GOOD_END({
        Remains& remains = Start();
        remains.camera->BeginAcquisition();
        remains.image = remains.camera->GetNextImage(5000);
        std::exit(0);
    });
}

TEST_F(ExitTest, AGlobalObjectLetsGoInItsDestructor)
{
    // An exit code of 0 alone wouldn't show that the destructor got to its end, hence the text.
    const auto run = [] {
        static Machine machine;
        machine.Start();
        std::exit(0);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "has let go;");
}

TEST_F(ExitTest, AForkedChildEndsAndLeavesTheCameraToItsParent)
{
    const auto run = [] {
#ifdef __SANITIZE_ADDRESS__ // the search for leaks can't see what the parent's threads hold, so the child ends ahead of it
        // Registered before the machine is made, so the child still destroys its machine before it
        // leaves here.
        static const pid_t parent = getpid();
        std::atexit([] {
            if (getpid() != parent)
                _exit(5);
        });
#endif
        static Machine machine;
        machine.Start();
        const pid_t child = fork();
        if (child == 0) {
            // A child doesn't inherit the pending alarm of its parent.
            alarm(60);
            try {
                machine.camera->GetNextImage();
            } catch (const Exception& refusal) {
                // Puts the word "forked" on stderr, which the expected text begins with.
                std::fputs(refusal.GetErrorMessage(), stderr);
            }
            std::exit(5);
        }
        // The child is gone before the parent goes on, which fixes the order of the two "has let
        // go;". A further image then shows that the child's clean-up hasn't stopped the parent's
        // stream. The parent passes on the child's 5, or 1 if a signal killed it.
        int status = 0;
        waitpid(child, &status, 0);
        machine.camera->GetNextImage(30000);
        std::exit(WIFEXITED(status) ? WEXITSTATUS(status) : 1);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(5), "forked.*has let go;has let go;");
}

TEST_F(ExitTest, WhileAnotherThreadWaitsForAnImage)
{
    EXPECT_GOOD_END({
        Remains& remains = Start();
        remains.camera->TriggerMode->SetValue(TriggerMode_On);
        remains.camera->BeginAcquisition();
        std::thread([&remains] {
            // No trigger comes, so this waits until the process ends. An exception that left the
            // thread would terminate the process, so it is caught and the thread is parked.
            try {
                remains.camera->GetNextImage();
            } catch (const Exception&) {
            }
            WaitForTheEnd();
        }).detach();
        sleep(1);
        std::exit(0);
    });
}

TEST_F(ExitTest, WithALogThatCantBeMade)
{
    const Folder folder;
    folder.Write("log4cpp.vexmora.property", "log4cpp.appender.file.fileName=$(VEXMORA_TEST_MISSING)/vexmora.log\n");
    const auto run = [&] {
        std::filesystem::current_path(folder.Path());
        System::GetInstance(); // and lets go of it
        static const SystemPtr kept = System::GetInstance();
        // std::exit doesn't unwind the stack, so the destructor of the folder won't run in this
        // process.
        std::filesystem::remove_all(folder.Path()); // this process's own
        std::exit(0);
    };
    EXPECT_GOOD_END(run());
}

/// The log is made once per process, so this needs a process of its own.
TEST_F(ExitTest, AfterARemovalWithALogThatCantBeMade)
{
    const Folder folder;
    folder.Write("log4cpp.vexmora.property", "log4cpp.appender.file.fileName=$(VEXMORA_TEST_MISSING)/vexmora.log\n");
    const auto run = [&] {
        std::filesystem::current_path(folder.Path());
        Start().system->RegisterEventHandler(Exiting<OnRemoval>());
        // Comes before the unplugging, as the handler may end the process at any time after that.
        std::filesystem::remove_all(folder.Path()); // this process's own
        Simulate("unplug SimGEV/Cam0");
        WaitForTheEnd();
    };
    EXPECT_GOOD_END(run());
}

TEST_F(ExitTest, InACallback)
{
    // Each entry registers a handler that exits and then provokes its event. If the event never
    // came, the alarm would kill the child and the exit code wouldn't be 0.
    const std::pair<const char*, void (*)(Remains&)> callbacks[] = {
        {"image",
         [](Remains& remains) {
             remains.camera->RegisterEventHandler(Exiting<OnImage>());
             remains.camera->BeginAcquisition();
         }},
        {"device event",
         [](Remains& remains) {
             remains.camera->RegisterEventHandler(Exiting<OnEvent>());
             remains.camera->TestEventGenerate->Execute();
         }},
        {"arrival",
         [](Remains& remains) {
             remains.system->RegisterEventHandler(Exiting<OnArrival>());
             Simulate("plug SimGEV/Cam1");
         }},
        {"removal",
         [](Remains& remains) {
             remains.system->RegisterEventHandler(Exiting<OnRemoval>());
             Simulate("unplug SimGEV");
         }},
        {"error",
         [](Remains& remains) {
             remains.camera->RegisterEventHandler(Exiting<OnMessage>());
             Simulate("event SimGEV/Cam0 0 07000000");
         }},
        {"message of an event thread",
         [](Remains& remains) {
             // The level is set first, since the first message that reaches the handler ends the
             // process.
             remains.system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_DEBUG);
             remains.system->RegisterLoggingEventHandler(Exiting<OnMessage>());
             Simulate("plug SimGEV/Cam1");
         }},
    };
    for (const auto& callback : callbacks)
        EXPECT_GOOD_END({
            callback.second(Start());
            WaitForTheEnd();
        }) << callback.first;
}

TEST_F(ExitTest, WhileAnotherCallbackWaitsForThisOne)
{
    // The callback blocks on a mutex that the exiting thread holds and never releases, as
    // std::exit leaves local objects alone. The end must come nevertheless, with its code 7 and
    // with all the usual steps.
    const auto end = [] {
        std::atexit([] { std::fputs("the client's own end;", stderr); }); // runs after the library's
        static std::mutex mutex;
        static std::latch inside(1);
        static OnMessage waiting;
        waiting.call = [] {
            inside.count_down();
            std::lock_guard never(mutex);
        };
        std::lock_guard lock(mutex);
        Start().camera->RegisterEventHandler(waiting);
        Simulate("event SimGEV/Cam0 0 07000000");
        // Makes sure that the callback has been entered before the process ends.
        inside.wait();
        // The stream is flushed only after the atexit functions, so "last words" behind "own end;"
        // proves that the end ran to its last step.
        std::fputs("last words", ::fdopen(STDERR_FILENO, "w")); // wait in its buffer
        std::exit(7);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(7), "own end;.*last words");
}

TEST_F(ExitTest, WaitsForAnImageHandlerBeforeGlobalObjectsAreDestroyed)
{
    // The handler returns only 100 ms after the acquisition was stopped, which the exit itself
    // brings about. The atexit function was registered before the library started and so runs
    // after its end: it prints "has returned" only if the library waited for the handler.
    const auto end = [] {
        static Simulation simulate;
        static std::atomic<bool> isInside = false;
        std::atexit([] { std::fputs(isInside ? "still inside" : "has returned", stderr); });
        static OnImage slow;
        slow.call = [] {
            isInside = true;
            isInside.notify_all();
            Eventually([] { return simulate("count DSStopAcquisition") > 0; });
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            isInside = false;
        };
        const CameraPtr camera = Start().camera;
        camera->RegisterEventHandler(slow);
        camera->BeginAcquisition();
        // Blocks while the value is false, so the exit begins with the handler inside.
        isInside.wait(false);
        std::exit(0);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "has returned");
}

TEST_F(ExitTest, StopsTheCameraAlthoughItsImageHandlerNeverReturns)
{
    // The count is read after the library's end. The simulation is made before the atexit function
    // is registered, so it is still loaded then.
    const auto end = [] {
        static Simulation simulate;
        std::atexit([] { std::fputs(simulate("count DSStopAcquisition") > 0 ? "stopped" : "still streaming", stderr); });
        static std::latch inside(1);
        static OnImage stuck;
        stuck.call = [] {
            inside.count_down();
            WaitForTheEnd();
        };
        const CameraPtr camera = Start().camera;
        camera->RegisterEventHandler(stuck);
        camera->BeginAcquisition();
        inside.wait();
        std::exit(0);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "stopped");
}

/// The camera can't be closed then: that needs the lock.
TEST_F(ExitTest, InsideTheLockOfTheFeatures)
{
    // SetValue calls this on its own thread before it returns, so the exit and the machine's
    // destructor run inside that call. The code 3 shows that the end began here.
    struct Quitter
    {
        void OnChange(GenApi::INode*) { std::exit(3); }
    };
    const auto end = [] {
        static Machine machine;
        static Quitter quitter;
        machine.Start();
        GenApi::Register(machine.camera->GetNodeMap().GetNode("Gain"), quitter, &Quitter::OnChange);
        machine.camera->Gain->SetValue(1);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(3), "has let go;");
}

#include <tests/support/CameraTest.h>

namespace {

/// Answers the first message that contains a text with a call.
struct Reaction : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr event) override
    {
        if (std::string(event->GetLogMessage()).find(text) != std::string::npos && isArmed.exchange(false))
            failure = GetFailure(call);
    }
    const char* text = "";
    std::function<void()> call;
    std::atomic<bool> isArmed = true;
    std::string failure = "not called";
};

} // namespace

/// These messages are written with the lock held that the handler's call needs.
TEST_F(CameraTest, ALoggingHandlerMayUseTheCameraThatHasFailed)
{
    using Call = std::function<void()>;
    const auto read = [&] { camera->Width->GetValue(false, true); };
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
    camera->BeginAcquisition();
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_DEBUG);
    for (const auto& step : cases) {
        Reaction handler;
        handler.text = step.message;
        handler.call = step.reaction;
        system->RegisterLoggingEventHandler(handler);
        if (step.fault)
            simulate(step.fault);
        GetFailure(step.operation);
        system->UnregisterLoggingEventHandler(handler);
        EXPECT_EQ(handler.failure, "") << step.message;
    }
    EXPECT_TRUE(camera->IsInitialized());
}

/*
 * Makes calls fail, catches the logged trace, and opens the source file at the line that the trace
 * names. That line must contain the text expected there, so a trace that points to some other
 * place is found.
 */
#include <tests/support/CameraTest.h>

#include <cstdio>
#include <fstream>

namespace {

/// The source line that a trace names, when its file is in this room.
std::string ReadTracedLine(const std::string& trace, const std::string& room)
{
    char file[100];
    int number = 0;
    if (std::sscanf(trace.substr(trace.find("Vexo")).c_str(), "Vexo Trace: %99[^,], line %d", file, &number) != 2)
        return "no trace: " + trace;
    std::ifstream source(TEST_DATA "/../../src/" + room + "/" + file);
    std::string line;
    // Reads on until the wanted line is the last one read. A file that can't be opened leaves the
    // line empty, and the comparison fails.
    while (number-- > 0)
        std::getline(source, line);
    return line;
}

struct Traces : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr event) override { lines.Add(event->GetLogMessage()); }
    Heard<std::string> lines;
};

} // namespace

TEST_F(CameraTest, ATraceLeadsToTheLineThatFailed)
{
    const struct
    {
        const char* fault;
        std::function<void()> call;
        const char* room;
        const char* lineHas;
    } cases[] = {
        {nullptr, [&] { camera->EndAcquisition(); }, "camera", "Camera has not started streaming"},
        {nullptr, [&] { camera->GetNextImage(0, 7); }, "camera", "RefuseStreamIndex("},
        {"fail DSQueueBuffer -1010", [&] { camera->BeginAcquisition(); }, "stream", "RequireQueued("},
    };
    InitWithTrigger();
    system->SetLoggingEventPriorityLevel(VEXMORA_LOG_LEVEL_ERROR);
    for (const auto& [fault, call, room, lineHas] : cases) {
        Traces traces;
        system->RegisterLoggingEventHandler(traces);
        if (fault)
            simulate(fault);
        EXPECT_NE(GetFailure(call), "");
        system->UnregisterLoggingEventHandler(traces);
        // Each case has a new handler, so the first line heard is its own.
        const std::string trace = traces.lines.WaitFor(1).at(0);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, lineHas, ReadTracedLine(trace, room)) << trace;
    }
}

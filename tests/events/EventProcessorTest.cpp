/*
 * Runs an event processor against a simulated GenTL producer whose calls can be told to fail.
 * Start registers for error events, a thread of the processor waits for them and hands each to the
 * callback, and Stop ends that. The callback's texts are collected in a thread-safe list, on which
 * the tests wait.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <events/EventProcessor.h>

#include <optional>
#include <thread>

using namespace Vexmora;
using namespace std::chrono_literals;

namespace {

struct EventProcessorTest : ModulesTest
{
    EventProcessorTest()
        : processor(system, EVENT_ERROR, [this](const EventData& data) { heard.Add(data.GetErrorText()); })
    {}

    /// An error of the system with code 0.
    void Send(const std::string& text)
    {
        // Four zero bytes are the code; each character follows as two hex digits, so "A" adds
        // "41".
        std::string bytes = "00000000";
        for (const char ch : text) {
            char digits[3];
            std::snprintf(digits, sizeof digits, "%02x", ch);
            bytes += digits;
        }
        EXPECT_EQ(simulate("event sys 0 " + bytes), 0);
    }

    // Declared before the processor, so destroyed after it: a late callback still finds the list.
    Heard<std::string> heard;
    EventProcessor processor;
};

TEST_F(EventProcessorTest, CanBeStartedAgain)
{
    for (const char* const text : {"first", "second"}) {
        processor.Start();
        // A second Start changes nothing, and one Stop is enough afterwards.
        processor.Start();
        EXPECT_TRUE(processor.IsRunning());
        Send(text);
        EXPECT_EQ(heard.Take(1), Lines{text});
        processor.Stop();
        EXPECT_FALSE(processor.IsRunning());
        EXPECT_LT(simulate.control("event sys 0 00"), 0) << "nobody listens";
    }
}

TEST_F(EventProcessorTest, SaysWhyItCantStart)
{
    // A fault names a producer call and the code it answers. Even the answer 0 can fail the start,
    // then with -1006.
    const struct
    {
        const char* fault;
        std::string failure;
    } cases[] = {
        {"GCRegisterEvent:0 -1003",
         "-1003 Could not register event. Unsupported event type for this producer ID = Vexmora GenTL Producer."},
        {"GCRegisterEvent:0 -1009", "-1009 Could not register event due to invalid parameter"},
        {"GCRegisterEvent:0 -1020", "-1020 Could not register event"},
        {"GCRegisterEvent:0 0", "-1006 Could not register event"},
        {"EventGetInfo:3 -1010", "-1010 Could not read max event size!"},
    };
    for (const auto& each : cases) {
        simulate("fail " + std::string(each.fault));
        EXPECT_EQ(GetFailure([&] { processor.Start(); }), each.failure) << each.fault;
        EXPECT_FALSE(processor.IsRunning());
    }
    // EventGetInfo needs a registered event, so the last fault struck halfway through a start.
    // This start shows that nothing of it remains in the way.
    processor.Start();
    Send("works all the same");
    EXPECT_EQ(heard.Take(1).size(), 1u);
}

TEST_F(EventProcessorTest, WhatCantBeReadIsLoggedAndTheNextEventComes)
{
    const LogLines log;
    // Set before Start, so that the thread's first reads meet it.
    simulate("fail EventGetData:0 -1010 3");
    processor.Start();
    simulate("fail EventGetDataInfo:1 -1010");
    Send("lost");
    Send("next");
    EXPECT_EQ(heard.Take(1), Lines{"next"});
    EXPECT_EQ(log.Count("Could not get event data"), 1) << "the same failure again is no news";
    EXPECT_EQ(log.Count("Couldn't get callback info"), 1);
    EXPECT_EQ(log.Count("Error Firing EventHandler Callback!"), 1);
}

TEST_F(EventProcessorTest, StopsWhateverTheProducerAnswers)
{
    const ModuleHandle interface_ = OpenInterface("SimU3V");
    EventProcessor gone(interface_, EVENT_ERROR, [](const EventData&) {});
    gone.Start();
    simulate("unplug SimU3V");
    // Gives the thread time to meet the loss of its interface before Stop.
    std::this_thread::sleep_for(20ms);
    gone.Stop();

    // Counted before Start; a higher count means that the new thread has reached its wait, which
    // is where the kill must find it.
    const int waits = simulate("count EventGetData:0");
    processor.Start();
    while (simulate("count EventGetData:0") == waits)
        std::this_thread::sleep_for(1ms);
    // The kill reports success without effect, so a Stop that killed once and then waited would
    // hang.
    simulate("fail EventKill:0 0");
    simulate("fail EventFlush -1010");
    simulate("fail GCUnregisterEvent -1010");
    const LogLines log;
    processor.Stop(); // the first kill is lost
    EXPECT_EQ(log.Count("Could not flush events"), 1);
    EXPECT_EQ(log.Count("Could not unregister event"), 1);
}

TEST_F(EventProcessorTest, ADeliveryMayEndIt)
{
    std::optional<EventProcessor> ending;
    ending.emplace(OpenInterface("SimU3V"), EVENT_ERROR, [&](const EventData&) {
        // Runs on the processor's own thread, which can't wait for itself. The callback uses its
        // captures after this, so it has to outlive the processor object.
        ending.reset();
        heard.Add("ended");
    });
    ending->Start();
    simulate("event SimU3V 0 00000000");
    EXPECT_EQ(heard.Take(1), Lines{"ended"});
    EXPECT_LT(simulate.control("event SimU3V 0 00000000"), 0);
}

} // namespace

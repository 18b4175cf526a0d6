/*
 * Tests that waits for a producer's event can be ended while other threads are inside them.
 * StartWaits sends threads into endless waits and returns once the simulator has counted their
 * calls; EndWaits or Unregister then has to bring them back with GC_ERR_ABORT. After EndWaits, new
 * waits are refused until AllowWaits is called.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <gentl/ProducerEvent.h>

#include <array>
#include <future>

using namespace Vexmora;

namespace {

struct ProducerEventTest : ModulesTest
{
    ProducerEventTest()
        : event(system, EVENT_ERROR)
    {
        EXPECT_EQ(event.Register(), GC_ERR_SUCCESS);
    }

    // The buffer and its size are local, so threads that wait at the same time share only the
    // event.
    GC_ERROR Wait(uint64_t timeoutMs)
    {
        std::array<std::byte, 1024> data{};
        size_t size = data.size();
        return event.Wait(data.data(), size, timeoutMs);
    }

    /// Threads that are inside the producer.
    std::vector<std::future<GC_ERROR>> StartWaits(int threads)
    {
        // The simulator's count goes on from earlier rounds, so only the increase tells that the
        // new threads have arrived.
        const int before = simulate("count EventGetData:0");
        // A future from std::async blocks in its destructor until the thread is done, so a wait
        // that isn't ended would hang the test.
        std::vector<std::future<GC_ERROR>> waits;
        for (int i = 0; i < threads; ++i)
            waits.push_back(std::async(std::launch::async, [this] { return Wait(GENTL_INFINITE); }));
        EXPECT_TRUE(Eventually([&] { return simulate("count EventGetData:0") >= before + threads; }));
        return waits;
    }

    ProducerEvent event;
};

TEST_F(ProducerEventTest, EndsEveryWaitBeforeItIsUnregistered)
{
    // The first command only reads a counter, which makes it the case without a fault. In the
    // third, EventKill keeps failing and EndWaits passes its code on, yet the waits have to end
    // all the same.
    const struct
    {
        const char* fault;
        GC_ERROR code;
    } cases[] = {
        {"count EventKill", GC_ERR_SUCCESS},
        {"fail EventKill 0 2", GC_ERR_SUCCESS}, // lost
        {"fail EventKill -1003 0", GC_ERR_NOT_IMPLEMENTED},
    };
    for (const auto& each : cases) {
        auto waits = StartWaits(3);
        simulate(each.fault);
        EXPECT_EQ(event.EndWaits(), each.code) << each.fault;
        EXPECT_EQ(simulate("count GCUnregisterEvent"), 0) << each.fault;
        for (auto& wait : waits)
            EXPECT_EQ(wait.get(), GC_ERR_ABORT) << each.fault;
        EXPECT_EQ(Wait(GENTL_INFINITE), GC_ERR_ABORT) << "not allowed";
        event.AllowWaits();
    }
    // The fault of the last case still holds. 200 ms now take at least three calls of
    // EventGetData, so a thread comes back between them and can notice that it should stop.
    const int before = simulate("count EventGetData:0");
    EXPECT_EQ(Wait(200), GC_ERR_TIMEOUT);
    EXPECT_GT(simulate("count EventGetData:0") - before, 2) << "waits that can't be ended are short";

    simulate("plain writer"); // it minds
    auto waits = StartWaits(3);
    // The threads are still waiting here, so Unregister has to end the waits itself before the
    // producer may forget the event.
    EXPECT_EQ(event.Unregister(), GC_ERR_SUCCESS);
    EXPECT_EQ(simulate("breaches"), 0) << "see stderr";
    for (auto& wait : waits)
        EXPECT_EQ(wait.get(), GC_ERR_ABORT);
}

TEST_F(ProducerEventTest, TakesAnEarlyTimeoutForAFailure)
{
    // The code is that of a timeout, but it comes at once and not after 3000 ms. Wait has to pass
    // it on after this one call instead of asking again for the remaining time.
    simulate("fail EventGetData:0 -1011 0");
    EXPECT_EQ(Wait(3000), GC_ERR_TIMEOUT);
    EXPECT_EQ(simulate("count EventGetData:0"), 1);
}

} // namespace

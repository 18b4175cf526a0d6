#include <kernels/OwnThreads.h>
#include <tests/support/Sharing.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cfenv>
#include <csignal>
#include <filesystem>
#include <numeric>
#include <sched.h>
#include <stdexcept>
#include <string>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>
#include <vector>

using namespace Vexmora::Kernels;

namespace {

class SharedRows : public testing::Test
{
    const SharingFrom always{std::chrono::seconds(0)};
};

TEST_F(SharedRows, AreEachFilledOnce)
{
    for (int height : {0, 1, 15, 16, 17, 33, 100, 2049})
        for (int threads : {-1, 0, 1, 3, 256, allCores}) {
            std::vector<int> rows(size_t(height), 0);
            const auto fill = [&](int first, int end) {
                for (int y = first; y < end; ++y)
                    ++rows.at(size_t(y));
            };
            ShareRows(height, fill, threads);
            EXPECT_EQ(std::accumulate(rows.begin(), rows.end(), 0), height);
            EXPECT_EQ(std::ranges::count(rows, 1), height) << threads << " threads";
        }
}

TEST_F(SharedRows, StayWithTheCallerWhileTheyAreFew)
{
    const SharingFrom longerWork(std::chrono::seconds(10));
    const auto caller = std::this_thread::get_id();
    ShareRows(1000, [&](int, int) { EXPECT_EQ(std::this_thread::get_id(), caller); });
}

TEST_F(SharedRows, PassOnAFailureWhenNobodyFillsAnyMore)
{
    for (int round = 0; round < 100; ++round) {
        std::atomic<int> filling = 0;
        const auto fill = [&](int, int end) {
            ++filling;
            std::this_thread::sleep_for(std::chrono::microseconds(20));
            --filling;
            if (end > 300)
                throw std::out_of_range("row");
        };
        EXPECT_THROW(ShareRows(1000, fill), std::out_of_range);
        EXPECT_EQ(filling, 0);
    }
}

TEST_F(SharedRows, PassOnTheFirstOfSeveralFailures)
{
    std::atomic<int> failures = 0;
    const auto fail = [&](int first, int) {
        if (first == 0)
            return;
        const int number = ++failures;
        std::this_thread::sleep_for(std::chrono::milliseconds(number == 1 ? 20 : 100)); // the others have begun by then
        throw number;
    };
    try {
        ShareRows(1000, fail);
        FAIL();
    } catch (int number) {
        EXPECT_EQ(number, 1);
    }
}

/// Helpers on a single core only take turns, and those of one real-time thread would keep all others from working.
TEST_F(SharedRows, StayWithACallerWhoseHelpersWouldDoHarm)
{
    const auto bindToACore = [] {
        cpu_set_t one = {};
        CPU_SET(sched_getcpu(), &one);
        return sched_setaffinity(0, sizeof(one), &one);
    };
    const auto becomeRealTime = [] {
        const sched_param lowest = {.sched_priority = 1};
        return sched_setscheduler(0, SCHED_FIFO, &lowest);
    };
    for (const std::function<int()>& change : {std::function<int()>(bindToACore), std::function<int()>(becomeRealTime)})
        std::thread([&] {
            if (change() != 0)
                return; // only some users may have real-time threads
            ShareRows(1000, [caller = gettid()](int, int) {
                EXPECT_EQ(gettid(), caller);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            });
        }).join();
}

TEST_F(SharedRows, AreFilledForCallersThatComeAtTheSameTime)
{
    std::atomic<int> rows = 0;
    {
        std::vector<std::jthread> callers;
        for (int i = 0; i < 6; ++i)
            callers.emplace_back([&] {
                for (int round = 0; round < 300; ++round)
                    ShareRows(100, [&](int first, int end) {
                        ShareRows(end - first, [&](int one, int other) { rows += other - one; }); // a caller may be a helper
                    });
            });
    }
    EXPECT_EQ(rows, 6 * 300 * 100);
}

/// What the library's threads are to the application that they help.
class Helpers : public SharedRows
{
protected:
    void SetUp() override
    {
        if (GetScheduling().threads == 1)
            GTEST_SKIP() << "there are none on a single core";
    }

    /// What a helper finds who fills rows with the calling thread. That one waits for it.
    static int Ask(const std::function<int()>& look)
    {
        std::atomic<int> found = -1;
        ShareRows(1000, [&, caller = gettid()](int first, int) {
            if (gettid() != caller)
                found = look();
            for (int waits = 0; first > 0 && found < 0 && waits < 60000; ++waits)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        });
        return found;
    }
};

/// A thread that grabs may have cores of its own, and one that saves a low priority. Their helpers must neither disturb others
/// nor be kept waiting by them, whoever calls first. None may take a signal that a service waits for.
TEST_F(Helpers, HaveTheCoresAndThePriorityOfTheirCaller)
{
    struct Thread
    {
        cpu_set_t cores = {};
        int policy = sched_getscheduler(0);
        int nice = getpriority(PRIO_PROCESS, 0);
        sigset_t blocked = {};

        Thread()
        {
            sched_getaffinity(0, sizeof(cores), &cores);
            pthread_sigmask(SIG_BLOCK, nullptr, &blocked);
        }
    };
    const auto keepTwoCores = [] {
        cpu_set_t cores;
        sched_getaffinity(0, sizeof(cores), &cores);
        for (int core = 0; CPU_COUNT(&cores) > 2; ++core)
            CPU_CLR(core, &cores);
        sched_setaffinity(0, sizeof(cores), &cores);
    };
    const auto becomeNicer = [] { setpriority(PRIO_PROCESS, 0, getpriority(PRIO_PROCESS, 0) + 1); };
    for (const std::function<void()>& change : {std::function<void()>(becomeNicer), {}, std::function<void()>(keepTwoCores), {}})
        std::thread([&] {
            if (change)
                change();
            const Thread caller;
            EXPECT_EQ(Ask([&] {
                          const Thread helper;
                          return !CPU_EQUAL(&helper.cores, &caller.cores) + (helper.policy != caller.policy) * 2 +
                                 (helper.nice != caller.nice) * 4 + !sigismember(&helper.blocked, SIGTERM) * 8 +
                                 sigismember(&helper.blocked, SIGSEGV) * 16;
                      }),
                      0);
        }).join();
}

TEST_F(Helpers, RoundAsTheirCallerDoes)
{
    for (const int rounding : {FE_UPWARD, FE_TONEAREST}) {
        std::fesetround(rounding);
        EXPECT_EQ(Ask(std::fegetround), rounding);
    }
}

/// An administrator lowers all threads of a program and raises its main thread again, or ties all to some cores for a while.
TEST_F(Helpers, AreReplacedWhenTheirPriorityChanges)
{
    const int nice = getpriority(PRIO_PROCESS, 0);
    ASSERT_GT(Ask(gettid), 0);
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
        if (const int id = std::stoi(thread.path().filename()); id != gettid())
            setpriority(PRIO_PROCESS, id_t(id), nice + 1);
    std::atomic<bool> isHelped = false;
    for (int call = 0; call < 3000 && !isHelped; ++call)
        ShareRows(1000, [&, caller = gettid()](int, int) {
            if (gettid() != caller && getpriority(PRIO_PROCESS, 0) == nice)
                isHelped = true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        });
    EXPECT_TRUE(isHelped);
}

/// A thread whose cores change again and again would gather helpers for each set of them.
TEST_F(Helpers, LeaveSoonAfterTheLastCall)
{
    const std::string helper = "/proc/self/task/" + std::to_string(Ask(gettid));
    ASSERT_TRUE(std::filesystem::exists(helper));
    for (int waits = 0; waits < 300 && std::filesystem::exists(helper); ++waits)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_FALSE(std::filesystem::exists(helper));
}

/// Threads that a client leaves behind when `main` returns.
TEST_F(SharedRows, DoNotDisturbTheEndOfTheProcess)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto endAtWork = [](int delay) {
        for (int i = 0; i < 3; ++i)
            std::thread([] {
                for (;;)
                    ShareRows(500, [](int first, int end) {
                        for (volatile int i = 1000 * (end - first); i > 0;)
                            i = i - 1;
                    });
            }).detach();
        std::this_thread::sleep_for(std::chrono::microseconds(delay));
        std::exit(0);
    };
    for (int round = 0; round < 20; ++round)
        EXPECT_EXIT(endAtWork(137 * round), testing::ExitedWithCode(0), "");
}

} // namespace

#include <kernels/OwnThreads.h>
#include <tests/support/Sharing.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cfenv>
#include <csignal>
#include <numeric>
#include <sched.h>
#include <stdexcept>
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

/// Such a caller and the helpers would keep each other waiting.
TEST_F(SharedRows, StayWithACallerWhosePriorityIsLower)
{
    std::thread([] {
        setpriority(PRIO_PROCESS, 0, getpriority(PRIO_PROCESS, 0) + 1);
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
        if (std::thread::hardware_concurrency() == 1)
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

/// A thread that grabs is often bound to a core, one that saves has a low priority, and none may take a signal that a service
/// waits for. The first of them to convert must not bring up the helpers of all.
TEST_F(Helpers, RunAsTheProcessWasStartedWhoeverNeedsThemFirst)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe"; // a process in which nobody has shared rows yet
    const auto meet = [] {
        cpu_set_t all, one = {};
        sched_getaffinity(0, sizeof(all), &all);
        CPU_SET(sched_getcpu(), &one);
        sched_setaffinity(0, sizeof(one), &one);
        std::thread([] {
            const sched_param none = {};
            sched_setscheduler(0, SCHED_IDLE, &none);
            ShareRows(1000, [caller = gettid()](int, int) {
                if (gettid() != caller)
                    std::_Exit(1);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            });
        }).join();
        std::_Exit(Ask([&] {
            cpu_set_t cores;
            sigset_t blocked;
            sched_getaffinity(0, sizeof(cores), &cores);
            pthread_sigmask(SIG_BLOCK, nullptr, &blocked);
            return !CPU_EQUAL(&cores, &all) * 2 + (sched_getscheduler(0) != sched_getscheduler(getpid())) * 4 +
                   !sigismember(&blocked, SIGTERM) * 8 + sigismember(&blocked, SIGSEGV) * 16;
        }));
    };
    EXPECT_EXIT(meet(), testing::ExitedWithCode(0), "");
}

/// Only a thread with more rights may raise a priority again, so this takes a process of its own.
TEST_F(Helpers, KeepToTheMainThreadsPriority)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto lower = [] {
        const auto isAnother = [] { return int(getpriority(PRIO_PROCESS, 0) != getpriority(PRIO_PROCESS, getpid())); };
        const auto lowerMainThread = [] { setpriority(PRIO_PROCESS, getpid(), getpriority(PRIO_PROCESS, getpid()) + 1); };
        Ask(isAnother); // the helpers start before the change
        lowerMainThread();
        for (int round = 0; Ask(isAnother) != 0; ++round) // helpers that were on their way still have the old one
            if (round == 100)
                std::_Exit(1);
        std::thread([&] {
            lowerMainThread();
            if (!StartThread([&] { std::_Exit(isAnother() * 2); }))
                std::_Exit(3);
            pause();
        }).join();
    };
    EXPECT_EXIT(lower(), testing::ExitedWithCode(0), "");
}

/// When an administrator lowers a program for a while, the helpers may follow the main thread, but not come back.
TEST_F(Helpers, AreReplacedWhenTheyMayNotRiseAgain)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto lowerOneByOne = [] {
        if (geteuid() == 0 && setuid(65534) != 0) // root's threads may rise
            std::_Exit(2);
        std::atomic<int> lowered = 0;
        for (int round = 0; round < 1000 && lowered <= 2 * CountCores(); ++round)
            ShareRows(1000, [&, caller = gettid()](int, int) {
                const sched_param none = {};
                if (gettid() != caller && sched_getscheduler(0) != SCHED_IDLE && sched_setscheduler(0, SCHED_IDLE, &none) == 0)
                    ++lowered;
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            });
        std::_Exit(lowered <= 2 * CountCores());
    };
    EXPECT_EXIT(lowerOneByOne(), testing::ExitedWithCode(0), "");
}

TEST_F(Helpers, RoundAsTheirCallerDoes)
{
    for (const int rounding : {FE_UPWARD, FE_TONEAREST}) {
        std::fesetround(rounding);
        EXPECT_EQ(Ask(std::fegetround), rounding);
    }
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

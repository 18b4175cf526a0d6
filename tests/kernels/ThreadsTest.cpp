#include <tests/support/Sharing.h>

#include <gtest/gtest.h>
#include <oneapi/tbb/parallel_for.h>

#include <atomic>
#include <numeric>
#include <stdexcept>
#include <thread>
#include <vector>

using namespace Vexmora::Kernels;

namespace {

// The thread sanitiser doesn't see how TBB's threads wait for each other.
#ifdef __SANITIZE_THREAD__
constexpr bool canUseTBB = false;
#else
constexpr bool canUseTBB = true;
#endif

class SharedRows : public testing::Test
{
    const SharingFrom always{std::chrono::seconds(0)};
};

} // namespace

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

/// A caller that waits for the last rows must not begin another task of the client: it may hold locks.
TEST_F(SharedRows, KeepOutTheTasksOfAClientThatUsesTheSameThreads)
{
    if (!canUseTBB)
        GTEST_SKIP();
    const auto fill = [](int, int) { std::this_thread::sleep_for(std::chrono::microseconds(20)); };
    oneapi::tbb::parallel_for(0, 200, [&](int) {
        thread_local bool isCalling = false;
        EXPECT_FALSE(std::exchange(isCalling, true));
        ShareRows(200, fill);
        isCalling = false;
    });
}

TEST_F(SharedRows, AreFilledThoughTheClientGivesUpItsTasks)
{
    if (!canUseTBB)
        GTEST_SKIP();
    oneapi::tbb::task_group_context tasks;
    const auto call = [&](int) {
        tasks.cancel_group_execution();
        std::atomic<int> rows = 0;
        ShareRows(1000, [&](int first, int end) { rows += end - first; });
        EXPECT_EQ(rows, 1000);
    };
    oneapi::tbb::parallel_for(0, 10, call, tasks);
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

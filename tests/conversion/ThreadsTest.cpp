// Conversions beside each other, and in forked children.

#include <tests/conversion/Images.h>

#include <kernels/OwnThreads.h>
#include <tests/support/Sharing.h>
#include <tests/support/ThreadList.h>
#include <tests/support/Waiting.h>

#include <atomic>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sched.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>

namespace {

/// Conversions that use all of the converter's threads and its scratch memory.
class Work
{
public:
    explicit Work(unsigned seed)
        : m_sources{NoiseImage(256, 256, PixelFormat_BayerRG12p, seed),
                    CompressWithoutLoss(NoiseImage(256, 256, PixelFormat_BayerRG8, seed))}
    {
        for (const ImagePtr& source : m_sources)
            m_expected.push_back(BytesOf(ImageProcessor().Convert(source, PixelFormat_BGRa8)));
    }

    bool Do(const ImageProcessor& processor = {}) const
    {
        return std::ranges::equal(m_sources, m_expected, [&](const ImagePtr& source, const Bytes& expected) {
            return BytesOf(processor.Convert(source, PixelFormat_BGRa8)) == expected;
        });
    }

private:
    std::vector<ImagePtr> m_sources;
    std::vector<Bytes> m_expected;
};

/// Whether a forked child does this and ends by itself.
bool SucceedsInChild(const std::function<bool()>& work)
{
    const pid_t child = fork();
    if (child == 0) {
        alarm(unsigned(patience.count()));
        _exit(work() ? 0 : 1);
    }
    int status = -1;
    return waitpid(child, &status, 0) == child && status == 0;
}

/// From now on the process ends when it changes a priority or the cores of a thread, as hardened services do.
bool ForbidChangesOfThreads()
{
    std::vector<sock_filter> filter = {BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr))};
    for (const unsigned call : {SYS_sched_setaffinity, SYS_sched_setattr, SYS_sched_setscheduler, SYS_setpriority}) {
        filter.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, call, 0, 1));
        filter.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS));
    }
    filter.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW));
    const sock_fprog program = {static_cast<unsigned short>(filter.size()), filter.data()};
    return prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
           syscall(SYS_seccomp, SECCOMP_SET_MODE_FILTER, SECCOMP_FILTER_FLAG_TSYNC, &program) == 0;
}

// The sanitisers don't follow a fork of several threads: one refuses new threads, the other leaves its allocator locked.
#if defined(__SANITIZE_THREAD__) || defined(__SANITIZE_ADDRESS__)
constexpr bool canFork = false;
#else
constexpr bool canFork = true;
#endif

} // namespace

TEST(ConversionThreads, EachCallerGetsItsOwnPicture)
{
    const Work shared(9);
    std::vector<std::jthread> threads;
    for (unsigned seed = 1; seed <= 4; ++seed) {
        threads.emplace_back([&shared, seed] {
            const Work own(seed);
            for (int round = 0; round < 5; ++round)
                EXPECT_TRUE(own.Do() && shared.Do());
        });
    }
}

TEST(ConversionThreads, TwoImagesConvertIntoEachOtherWithoutDeadlock)
{
    const ImageProcessor processor;
    const auto convert = [&](ImagePtr from, ImagePtr to, PixelFormatEnums format) {
        for (int round = 0; round < 2000; ++round)
            processor.Convert(from, to, format);
    };
    const ImagePtr a = ImageOf(8, 8, PixelFormat_RGB8), b = ImageOf(8, 8, PixelFormat_BGR8);
    std::jthread other(convert, a, b, PixelFormat_BGR8);
    convert(b, a, PixelFormat_RGB8);
    other.join();
    EXPECT_EQ(BytesOf(a), BytesOf(b));
}

TEST(ConversionThreads, AForkedChildConvertsWhateverItsParentWasDoing)
{
    if (!canFork)
        GTEST_SKIP();
    const SharingFrom always(std::chrono::seconds(0));
    const Work work(1), parentsWork(2);
    const std::jthread busy([&](const std::stop_token& stop) {
        while (!stop.stop_requested())
            EXPECT_TRUE(parentsWork.Do());
    });
    for (int round = 0; round < 5; ++round)
        EXPECT_TRUE(SucceedsInChild([&] { return work.Do(); }));

    std::optional<ImageProcessor> inherited(std::in_place);
    for (int round = 0; round < 5; ++round) {
        EXPECT_TRUE(SucceedsInChild([&] {
            const bool isDone = work.Do(*inherited);
            inherited.reset();
            return isDone;
        }));
    }
}

/// A service that goes into the background is such a child, and may lower its priority.
TEST(ConversionThreads, AForkedChildStartsHelpersOfItsOwn)
{
    if (!canFork || Kernels::GetScheduling().threads == 1)
        GTEST_SKIP();
    const SharingFrom always(std::chrono::seconds(0));
    const Work work(1);
    const auto startsHelpers = [&] {
        setpriority(PRIO_PROCESS, 0, getpriority(PRIO_PROCESS, 0) + 1);
        const ThreadList before;
        return work.Do() && before.CountNewOnes() > 0;
    };
    EXPECT_TRUE(SucceedsInChild([&] { return startsHelpers() && SucceedsInChild(startsHelpers); }));
}

/// Also after an administrator has given the service's main thread other cores than the rest.
TEST(ConversionThreads, WorkInAHardenedService)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto serve = [] {
        const SharingFrom always(std::chrono::seconds(0));
        const ImagePtr mosaic = NoiseImage(1024, 1024, PixelFormat_BayerRG8, 1); // its picture's memory is kept for the next
        const auto convert = [&] { ImageProcessor().Convert(mosaic, PixelFormat_BGR8); };
        std::thread(convert).join();
        cpu_set_t cores;
        sched_getaffinity(0, sizeof(cores), &cores);
        CPU_CLR(sched_getcpu(), &cores);
        sched_setaffinity(0, sizeof(cores), &cores);
        if (!ForbidChangesOfThreads())
            std::_Exit(2);
        convert();
        std::thread(convert).join();
        std::_Exit(0);
    };
    EXPECT_EXIT(serve(), testing::ExitedWithCode(0), "");
}

// The memory of images as the whole process uses it.

#include <tests/image/Support.h>

#include <image/PixelMemory.h>
#include <kernels/OwnThreads.h>
#include <tests/support/Waiting.h>

#include <atomic>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <optional>
#include <sched.h>
#include <string>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__) // with them a process uses its memory otherwise

namespace {

constexpr uint64_t megabyte = 1 << 20;

uint64_t GetResidentSize()
{
    uint64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * uint64_t(sysconf(_SC_PAGESIZE));
}

/// What the system takes from this process when it needs memory.
uint64_t GetReclaimableSize()
{
    std::ifstream sizes("/proc/self/smaps_rollup");
    std::string word;
    while (sizes >> word && word != "LazyFree:")
        ;
    uint64_t kilobytes = 0;
    sizes >> kilobytes;
    return kilobytes * 1024;
}

/// An image of this size whose pixels were all written.
ImagePtr MakePicture(uint64_t size, uint8_t grey)
{
    ImagePtr image = Image::Create(megabyte, size / megabyte, 0, 0, PixelFormat_Mono8, nullptr);
    std::memset(image->GetData(), grey, size);
    return image;
}

} // namespace

TEST(PixelMemory, StaysFlatWithNewImagesAndFallsAfterThem)
{
    constexpr uint64_t size = 32 * megabyte;
    const uint64_t before = GetResidentSize();
    ImagePtr picture, copy;
    for (int frame = 0; frame < 20; ++frame) {
        picture = MakePicture(size, uint8_t(frame));
        copy = Image::Create(picture);
        ASSERT_LT(GetResidentSize(), before + 5 * size);
    }
    std::vector<ImagePtr> many;
    for (int i = 0; i < 30; ++i)
        many.push_back(MakePicture(size, 1));
    many.clear();
    EXPECT_LT(GetResidentSize(), before + 20 * size); // only the last ones are kept for a while
    picture = copy = nullptr;
    EXPECT_TRUE(Eventually([&] { return GetResidentSize() < before + size; }));
}

/// A program under a memory limit would be ended although its pictures fit.
TEST(PixelMemory, IsTheSystemsWhenNewImagesHaveNoUseForIt)
{
    std::vector<PixelMemory> others;
    EXPECT_TRUE(Eventually([&] {
        MakePicture(16 * megabyte, 1);
        others.push_back(TakePixelMemory(2 * megabyte));
        return GetReclaimableSize() > 15 * megabyte;
    }));
}

/// Some boards have pages of 64 KiB, and a kernel takes no part of one back.
TEST(PixelMemory, IsMadeOfWholePagesOnEveryKernel)
{
    EXPECT_EQ(TakePixelMemory(megabyte + 1).get_deleter().capacity % 65536, 0u);
}

TEST(PixelMemory, ImagesAliveNeverShareTheirMemory)
{
    std::vector<std::jthread> threads;
    std::atomic<bool> areMixed = false;
    for (uint8_t seed = 1; seed <= 4; ++seed) {
        threads.emplace_back([&areMixed, seed] {
            std::vector<ImagePtr> images(3);
            for (unsigned round = 0; round < 300; ++round) {
                const uint64_t size = (1 + (round * seed) % 5) * megabyte;
                images[round % 3] = MakePicture(size, seed);
                for (const ImagePtr& image : images)
                    if (image) {
                        const auto* pixels = static_cast<const uint8_t*>(image->GetData());
                        areMixed = areMixed || pixels[0] != seed || pixels[image->GetImageSize() - 1] != seed;
                    }
            }
        });
    }
    threads.clear();
    EXPECT_FALSE(areMixed);
}

/// The thread that frees the memory has the affinity and the priority of one that lets images go, and may never run.
TEST(PixelMemory, GoesBackWhileARealTimeThreadKeepsACoreBusy)
{
    if (Kernels::GetScheduling().threads == 1)
        GTEST_SKIP() << "such a thread would stop all others, this test's too";
    testing::FLAGS_gtest_death_test_style = "threadsafe"; // a process that has kept no memory yet
    const auto letGo = [] {
        std::atomic<bool> isBusy = false;
        std::thread([&] {
            cpu_set_t one = {};
            CPU_SET(sched_getcpu(), &one);
            sched_setaffinity(0, sizeof(one), &one);
            const sched_param lowest = {.sched_priority = 1};
            sched_setscheduler(0, SCHED_FIFO, &lowest); // only some users may do this
            MakePicture(2 * megabyte, 1);
            for (isBusy = true;;)
                ;
        }).detach();
        const uint64_t before = GetResidentSize();
        EXPECT_TRUE(Eventually([&] { return isBusy.load(); }));
        MakePicture(64 * megabyte, 1);
        std::_Exit(!Eventually([&] { return GetResidentSize() < before + 32 * megabyte; }));
    };
    EXPECT_EXIT(letGo(), testing::ExitedWithCode(0), "");
}

TEST(PixelMemory, CanBeLetGoWhenThereIsNoOtherLeft)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto letGo = [] {
        std::optional<ImagePtr> picture = MakePicture(2 * megabyte, 1);
        const rlimit nothingMore = {};
        setrlimit(RLIMIT_AS, &nothingMore);
        void* volatile memory = nullptr; // the compiler leaves out what nobody uses
        for (size_t size = 4096; size > 0; size -= 16)
            do
                memory = std::malloc(size);
            while (memory);
        picture.reset();
        std::_Exit(0);
    };
    EXPECT_EXIT(letGo(), testing::ExitedWithCode(0), "");
}

TEST(PixelMemory, AForkedChildMakesImagesWhileItsParentDoes)
{
    std::atomic<bool> isOver = false;
    std::jthread busy([&] {
        while (!isOver)
            MakePicture(2 * megabyte, 1);
    });
    for (int round = 0; round < 30; ++round) {
        const ImagePtr parents = MakePicture(3 * megabyte, 2);
        const pid_t child = fork();
        if (child == 0) {
            alarm(unsigned(patience.count()));
            for (int i = 0; i < 3; ++i)
                MakePicture(2 * megabyte, 3);
            _exit(*static_cast<const uint8_t*>(parents->GetData()) == 2 ? 0 : 1);
        }
        int status = -1;
        EXPECT_EQ(waitpid(child, &status, 0), child);
        ASSERT_EQ(status, 0);
    }
    isOver = true;
}

#endif

// What the library adds to each frame, beside the bare loop over the C interface that every client needs. Both take turns, so
// that whatever else the machine does hits them alike, and the medians of their rounds are compared.

#include <bench/BareLoop.h>
#include <tests/support/Folder.h>

#include <vexmora/Vexmora.h>

#include <benchmark/benchmark.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <new>
#include <thread>
#include <vector>

using namespace Vexmora;
using Clock = std::chrono::steady_clock;

namespace {

std::atomic<uint64_t> allocatedBytes;

double Seconds(Clock::time_point since) { return std::chrono::duration<double>(Clock::now() - since).count(); }

/// The mono camera, sending frames of one size as fast as they are fetched.
class Grabbing
{
public:
    Grabbing(int width, int height, bool sendsChunks)
    {
        setenv("VEXMORA_GENTL64_CTI_VS140", SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", 1);
        setenv("XDG_CACHE_HOME", m_cache.Path().c_str(), 1);
        SendFullSpeed(m_library.control, width, height);
        m_system = System::GetInstance();
        camera = m_system->GetCameras().GetByDeviceID("SimGEV/Cam0");
        const Clock::time_point start = Clock::now();
        camera->Init();
        initTime = Seconds(start);
        camera->ChunkModeActive->SetValue(sendsChunks);
    }
    ~Grabbing()
    {
        camera->DeInit();
        camera = nullptr;
        m_system->ReleaseInstance();
    }
    Grabbing(const Grabbing&) = delete;
    Grabbing& operator=(const Grabbing&) = delete;

    CameraPtr camera;
    double initTime; ///< seconds, with nothing cached

private:
    Folder m_cache;
    Simulation m_library;
    SystemPtr m_system;
};

double Median(std::vector<double>& times)
{
    const auto middle = times.begin() + std::ptrdiff_t(times.size() / 2);
    std::nth_element(times.begin(), middle, times.end());
    return *middle;
}

/// Times rounds of `frames` frames, the library's and the bare loop's in turns.
template <class Round>
void Compare(benchmark::State& state, BareLoop&& bareLoop, int frames, Round&& round)
{
    std::vector<double> times, bareTimes;
    uint64_t bytes = 0;
    round(); // The simulator paints its scene for the first frame.
    for (auto _ : state) {
        const uint64_t bytesBefore = allocatedBytes;
        Clock::time_point start = Clock::now();
        round();
        times.push_back(Seconds(start));
        bytes += allocatedBytes - bytesBefore;
        state.SetIterationTime(times.back());

        start = Clock::now();
        for (int i = 0; i < frames; ++i)
            bareLoop.Grab([](const uint8_t*) {});
        bareTimes.push_back(Seconds(start));
    }
    const double time = Median(times), bareTime = Median(bareTimes);
    state.counters["fps"] = frames / time;
    state.counters["rate"] = bareTime / time;
    state.counters["added_us"] = (time - bareTime) / frames * 1e6;
    state.counters["bytes"] = double(bytes) / double(frames * int(times.size()));
}

/// Lets somebody wait for a number of frames.
struct Countdown : ImageEventHandler
{
    void OnImageEvent(ImagePtr) override
    {
        if (--left == 0)
            left.notify_one();
    }
    void WaitFor(int frames)
    {
        left = frames;
        for (int now = left; now > 0; now = left)
            left.wait(now);
    }
    std::atomic<int> left = 0;
};

} // namespace

// Not inlined, or the compiler takes the halves of a pair for strangers.
[[gnu::noinline]] void* operator new(size_t size)
{
    allocatedBytes += size;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

/// rate: the library's frame rate by the bare loop's. added_us: time per frame that the library adds. bytes: allocated per frame.
static void GetNextImage(benchmark::State& state)
{
    constexpr size_t buffers = 10; // as the library has
    const int width = int(state.range(0)), height = int(state.range(1)), frames = width > 1000 ? 10 : 200;
    const Grabbing grabbing(width, height, state.range(2));
    const CameraPtr& camera = grabbing.camera;
    camera->BeginAcquisition();
    Compare(state, BareLoop(width, height, buffers, state.range(2)), frames, [&] {
        for (int i = 0; i < frames; ++i)
            camera->GetNextImage(1000);
    });
    camera->EndAcquisition();
}
BENCHMARK(GetNextImage)
    ->ArgNames({"width", "height", "chunks"})
    ->Args({2448, 2048, 0})
    ->Args({2448, 2048, 1})
    ->Args({64, 64, 0})
    ->Args({64, 64, 1})
    ->UseManualTime()
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

static void ImageHandler(benchmark::State& state)
{
    constexpr int size = 64, count = 200;
    const Grabbing grabbing(size, size, false);
    const CameraPtr& camera = grabbing.camera;
    Countdown frames;
    camera->RegisterEventHandler(frames);
    camera->BeginAcquisition();
    Compare(state, BareLoop(size, size), count, [&] { frames.WaitFor(count); });
    camera->EndAcquisition();
    camera->UnregisterEventHandler(frames);
}
BENCHMARK(ImageHandler)->UseManualTime()->Iterations(300)->Unit(benchmark::kMillisecond);

/// From a trigger until a sleeping client has the image: in its handler, or on its own thread that waits in GetNextImage. The
/// difference is the time that the machine takes to wake one more thread.
static void TriggeredImage(benchmark::State& state)
{
    const bool hasHandler = state.range(0);
    const Grabbing grabbing(64, 64, false);
    const CameraPtr& camera = grabbing.camera;
    camera->ExposureTime->SetValue(camera->ExposureTime->GetMin());
    camera->TriggerMode->SetValue(TriggerMode_On);
    Countdown frames;
    if (hasHandler)
        camera->RegisterEventHandler(frames);
    camera->BeginAcquisition();
    std::jthread fetcher([&] {
        for (int64_t i = 0; !hasHandler && i < state.max_iterations; ++i)
            frames.OnImageEvent(camera->GetNextImage());
    });
    std::vector<double> times;
    for (auto _ : state) {
        frames.left = 1;
        const Clock::time_point start = Clock::now();
        camera->TriggerSoftware->Execute();
        while (frames.left > 0) // awake, so that only the way of the image is timed
            std::this_thread::yield();
        times.push_back(Seconds(start));
        state.SetIterationTime(times.back());
    }
    state.counters["median_us"] = Median(times) * 1e6;
    camera->EndAcquisition();
    if (hasHandler)
        camera->UnregisterEventHandler(frames);
}
BENCHMARK(TriggeredImage)->ArgName("handler")->Arg(0)->Arg(1)->UseManualTime()->Iterations(3000)->Unit(benchmark::kMicrosecond);

/// The first one of a new system, which reads the description from the camera and binds every member.
static void Init(benchmark::State& state)
{
    std::vector<double> times;
    for (auto _ : state) {
        times.push_back(Grabbing(640, 480, false).initTime);
        state.SetIterationTime(times.back());
    }
    state.counters["median_ms"] = Median(times) * 1e3;
    state.counters["longest_ms"] = *std::ranges::max_element(times) * 1e3;
}
BENCHMARK(Init)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();

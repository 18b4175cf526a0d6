// How fast the library finds cameras and passes events on. Take the medians of several repetitions:
// bench_transport --benchmark_repetitions=9 --benchmark_report_aggregates_only
#include <vexmora/Vexmora.h>

#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <string>

using namespace Vexmora;
using Clock = std::chrono::steady_clock;

namespace {

constexpr const char* producerFile = SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti";

void Simulate(const std::string& command)
{
    static void* const library = dlopen(producerFile, RTLD_NOW | RTLD_LOCAL);
    static const auto control = reinterpret_cast<int32_t (*)(const char*)>(dlsym(library, "SimControl"));
    if (control(command.c_str()) < 0)
        throw std::runtime_error(command);
}

SystemPtr GetSystem()
{
    setenv("VEXMORA_GENTL64_CTI_VS140", producerFile, 1);
    Simulate("reset");
    return System::GetInstance();
}

/// The moment of a client's callback.
class Callback
{
public:
    void Mark() { m_time = Clock::now().time_since_epoch().count(); }
    /// Waits for it, and gives the seconds since `start`.
    double Since(Clock::time_point start)
    {
        Clock::rep time;
        while ((time = m_time.exchange(0)) == 0) {
        }
        return std::chrono::duration<double>(Clock::duration(time) - start.time_since_epoch()).count();
    }

private:
    std::atomic<Clock::rep> m_time = 0;
};

void GetKnownCameras(benchmark::State& state)
{
    SystemPtr system = GetSystem();
    for (const char* interface : {"SimGEV", "SimU3V"})
        for (int i = 1; i < 8; ++i)
            Simulate(std::string("plug ") + interface + "/Cam" + std::to_string(i));
    while (system->GetCameras().GetSize() < 16) {
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(system->GetCameras());
    system->ReleaseInstance();
}
BENCHMARK(GetKnownCameras)->Unit(benchmark::kMicrosecond)->UseRealTime();

/// From the moment in which a new camera is plugged in until the client has it.
void DiscoverCamera(benchmark::State& state)
{
    struct : DeviceArrivalEventHandler
    {
        void OnDeviceArrival(CameraPtr) override { arrival.Mark(); }
        Callback arrival;
    } handler;
    SystemPtr system = GetSystem();
    system->RegisterEventHandler(handler);
    for (auto _ : state) {
        const auto start = Clock::now();
        Simulate("plug SimGEV/Cam1");
        state.SetIterationTime(handler.arrival.Since(start));
        Simulate("unplug SimGEV/Cam1");
        while (system->GetCameras().GetSize() > 1 + 1) {
        }
    }
    system->UnregisterEventHandler(handler);
    system->ReleaseInstance();
}
BENCHMARK(DiscoverCamera)->Unit(benchmark::kMillisecond)->UseManualTime();

/// From the producer's event to the client's callback.
void HearEvent(benchmark::State& state)
{
    struct : LoggingEventHandler
    {
        void OnLoggingEvent(LoggingEventDataPtr) override { callback.Mark(); }
        Callback callback;
    } handler;
    SystemPtr system = GetSystem();
    system->GetInterfaces().GetByInterfaceID("SimGEV")->RegisterEventHandler(handler);
    for (auto _ : state) {
        const auto start = Clock::now();
        Simulate("event SimGEV 0 07000000");
        state.SetIterationTime(handler.callback.Since(start));
    }
    system->GetInterfaces().GetByInterfaceID("SimGEV")->UnregisterEventHandler(handler);
    system->ReleaseInstance();
}
BENCHMARK(HearEvent)->Unit(benchmark::kMicrosecond)->UseManualTime();

} // namespace

BENCHMARK_MAIN();

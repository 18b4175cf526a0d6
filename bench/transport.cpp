// How fast the library finds cameras and passes events on. Take the medians of several repetitions:
// bench_transport --benchmark_repetitions=9 --benchmark_report_aggregates_only
#include <tests/support/Folder.h>
#include <tests/support/Simulation.h>
#include <vexmora/Vexmora.h>

#include <benchmark/benchmark.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <thread>

using namespace Vexmora;
using Clock = std::chrono::steady_clock;

namespace {

void Simulate(const std::string& command)
{
    static const Simulation simulate;
    simulate(command);
}

SystemPtr GetSystem()
{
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

/// Sixteen cameras on two interfaces.
/// @param hotplug how the interfaces tell of changes
void GetKnownCameras(benchmark::State& state, const std::string& hotplug)
{
    Simulate("reset");
    Simulate("unplug SimGEV");
    Simulate("unplug SimU3V");
    for (const std::string interface : {"SimA", "SimB"}) {
        Simulate("plug " + interface + " hotplug=" + hotplug);
        for (int i = 0; i < 8; ++i)
            Simulate("plug " + interface + "/Cam" + std::to_string(i));
    }
    SystemPtr system = System::GetInstance();
    if (system->GetCameras().GetSize() != 16)
        state.SkipWithError("cameras are missing");
    for (auto _ : state)
        benchmark::DoNotOptimize(system->GetCameras());
    system->ReleaseInstance();
}
BENCHMARK_CAPTURE(GetKnownCameras, WithEvents, "event")->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK_CAPTURE(GetKnownCameras, Polled, "poll")->Unit(benchmark::kMicrosecond)->UseRealTime();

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
        while (system->GetCameras().GetSize() > 2) {
        }
    }
    system->UnregisterEventHandler(handler);
    system->ReleaseInstance();
}
BENCHMARK(DiscoverCamera)->Unit(benchmark::kMillisecond)->UseManualTime();

/// From an error that the producer reports to the client's callback, on the thread that waits for it.
void HearError(benchmark::State& state)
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
BENCHMARK(HearError)->Unit(benchmark::kMicrosecond)->UseManualTime();

/// From a camera's event through its features to the client's callback, on a second thread.
void HearDeviceEvent(benchmark::State& state)
{
    struct : DeviceEventHandler
    {
        void OnDeviceEvent(gcstring) override { callback.Mark(); }
        Callback callback;
    } handler;
    SystemPtr system = GetSystem();
    CameraPtr camera = system->GetCameras().GetByDeviceID("SimGEV/Cam0");
    camera->Init();
    camera->RegisterEventHandler(handler);
    const std::string exposureEnd = "event SimGEV/Cam0 4 00009003" + std::string(40, '0');
    for (auto _ : state) {
        std::this_thread::sleep_for(std::chrono::microseconds(200)); // until the library's threads sleep
        const auto start = Clock::now();
        Simulate(exposureEnd);
        state.SetIterationTime(handler.callback.Since(start));
    }
    camera->UnregisterEventHandler(handler);
    camera->DeInit();
    camera = nullptr;
    system->ReleaseInstance();
}
BENCHMARK(HearDeviceEvent)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(2000);

} // namespace

int main(int count, char** arguments)
{
    const Folder cache;
    setenv("XDG_CACHE_HOME", cache.Path().c_str(), 1);
    setenv("VEXMORA_GENTL64_CTI_VS140", simulatorFile, 1);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}

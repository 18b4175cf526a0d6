#include <tests/generated/CameraStandIn.h>
#include <tests/generated/Description.h>

#include <benchmark/benchmark.h>
#include <vexmora/GenApi/NodeMap.h>

using namespace Vexmora;

// What a camera's 936 feature members cost when it is found and when it is initialised.

static void FindAllFeaturesByName(benchmark::State& state) // for comparison: what binding can't do without
{
    GenApi::NodeMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    for (auto _ : state)
        for (const Feature& feature : FeaturesOf("Camera"))
            benchmark::DoNotOptimize(device.GetNode(feature.name.c_str()));
}
BENCHMARK(FindAllFeaturesByName)->Unit(benchmark::kMillisecond);

static void ConstructCamera(benchmark::State& state)
{
    GenApi::NodeMap device;
    for (auto _ : state)
        CameraStandIn camera(device);
}
BENCHMARK(ConstructCamera)->Unit(benchmark::kMillisecond);

static void BindAllMembers(benchmark::State& state)
{
    GenApi::NodeMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    CameraStandIn camera(device);
    for (auto _ : state)
        camera.Init();
}
BENCHMARK(BindAllMembers)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();

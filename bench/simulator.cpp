// How fast the simulated cameras send. Each frame takes turns with a plain copy of as many bytes into as many buffers; "ratio" is
// the copy's time by the frame's, so 1 is the speed of memory.

#include <bench/BareLoop.h>

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstring>

namespace {

template <class Work>
double Measure(Work&& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double Median(std::vector<double>& times)
{
    const auto middle = times.begin() + std::ptrdiff_t(times.size() / 2);
    std::ranges::nth_element(times, middle);
    return *middle;
}

void Grab(benchmark::State& state)
{
    constexpr size_t buffers = 10;
    const auto width = int(state.range(0)), height = int(state.range(1));
    BareLoop loop(width, height, buffers);
    const std::vector<uint8_t> picture(size_t(width) * size_t(height), 1);
    std::vector<std::vector<uint8_t>> copies(buffers, picture);
    std::vector<double> frames, plain;
    for (auto _ : state) {
        frames.push_back(Measure([&] { loop.Grab([](const uint8_t* bytes) { benchmark::DoNotOptimize(*bytes); }); }));
        state.SetIterationTime(frames.back());
        std::vector<uint8_t>& copy = copies[frames.size() % buffers];
        plain.push_back(Measure([&] {
            std::memcpy(copy.data(), picture.data(), picture.size());
            benchmark::DoNotOptimize(copy.data());
        }));
    }
    const double frame = Median(frames);
    state.counters["frames/s"] = 1 / frame;
    state.counters["GB/s"] = double(picture.size()) / frame / 1e9;
    state.counters["ratio"] = Median(plain) / frame;
}
BENCHMARK(Grab)->ArgNames({"width", "height"})->Args({640, 480})->Args({2448, 2048})->UseManualTime();

} // namespace

BENCHMARK_MAIN();

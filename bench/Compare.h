#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>

/// Seconds on the clock.
inline double Measure(const std::function<void()>& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Lets two ways of working on as many pixels take turns, in a benchmark with manual time. "ratio" is the other one's time by
/// ours. It compares the fastest runs: whatever else the machine does only makes runs slower.
inline void Compare(benchmark::State& state, double pixels, const std::function<void()>& ours, const std::function<void()>& other)
{
    ours();
    other();
    double fastest = 1e9, fastestOther = 1e9;
    for (auto _ : state) {
        const double time = Measure(ours);
        state.SetIterationTime(time);
        fastest = std::min(fastest, time);
        fastestOther = std::min(fastestOther, Measure(other));
    }
    state.counters["ratio"] = fastestOther / fastest;
    state.counters["Mpix/s"] = pixels / fastest / 1e6;
}

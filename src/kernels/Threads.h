#pragma once

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <limits>

namespace Vexmora::Kernels {

/// Another thread helps for each such piece of work; what takes less stays with the caller. Tests share all work, or none.
inline std::chrono::nanoseconds workPerHelper = std::chrono::microseconds(100);

inline constexpr int allCores = std::numeric_limits<int>::max();

/// Calls `fill(first, end)` for bands of rows until all are done. The caller fills the first band. What is left after it is
/// shared with threads like the caller, on the cores that it may use, if it is worth that. Calls that come at the same time
/// divide the cores: with many of them each caller fills all its rows itself. So does one that is bound to a single core, and a
/// real-time thread in an ordinary program.
///
/// `fill` runs on several threads at once and takes no locks but its own: the caller waits for it with all that he holds. Its
/// first exception is passed on, when no thread fills any more.
/// @param threads with 1, all rows are one band
void ShareRows(std::int64_t height, const std::function<void(std::int64_t first, std::int64_t end)>& fill,
               int threads = allCores);

/// The same for samples or pixels without rows: calls `work(first, count)` for parts that begin at multiples of 1024, so that
/// groups of packed pixels stay together.
template <class Work>
void ShareRun(std::size_t size, const Work& work, int threads = allCores)
{
    constexpr std::size_t piece = 1024;
    const auto fill = [&](std::size_t first, std::size_t end) {
        work(first * piece, std::min(end * piece, size) - first * piece);
    };
    ShareRows(std::int64_t((size + piece - 1) / piece), fill, threads);
}

} // namespace Vexmora::Kernels

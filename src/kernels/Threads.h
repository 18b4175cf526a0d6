#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <limits>

namespace Vexmora::Kernels {

/// Work that is done sooner stays on the caller's thread: the others need about 0.1 ms to wake up. Tests share all work.
inline std::chrono::microseconds worthSharing{150};

inline constexpr int allCores = std::numeric_limits<int>::max();

/// Calls `fill(first, end)` for bands of rows until all are done. The caller fills the first band. What is left after it is
/// shared with the other cores if it is worth that; calls that come at the same time share them. With as many calls as cores, in
/// a forked child and while the process ends, the caller fills all rows itself.
///
/// `fill` runs on several threads at once and takes no locks. Its first exception is passed on, when no thread fills any more.
/// The cores are those that the process may use; `tbb::global_control` and a surrounding `tbb::task_arena` lower their number.
void ShareRows(std::int64_t height, const std::function<void(std::int64_t first, std::int64_t end)>& fill,
               int threads = allCores);

} // namespace Vexmora::Kernels

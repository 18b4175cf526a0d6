#pragma once

#include <algorithm>
#include <cstdint>
#include <exception>
#include <omp.h>
#include <unistd.h>

namespace Vexmora::Kernels {

// The thread sanitiser doesn't see how OpenMP's threads wait for each other, and reports races where there are none.
#ifdef __SANITIZE_THREAD__
constexpr bool canShare = false;
#else
constexpr bool canShare = true;
#endif

/// The process that loaded the library.
inline const pid_t firstProcess = getpid();

/// A forked child has none of its parent's threads, but OpenMP's runtime would wait for them for ever.
inline bool IsForkedChild() { return getpid() != firstProcess; }

/// Up to `threads` of OpenMP's threads call `fill(first, end)` for bands of rows until all are done: several bands for each
/// thread, so that nobody waits long for one that was held up. Passes on an exception at the end. With one thread or none, and in
/// a forked child, the caller fills all rows itself.
template <class Fill>
void ShareRows(int height, const Fill& fill, int threads = omp_get_max_threads())
{
    if (!canShare || threads <= 1 || IsForkedChild()) {
        fill(0, height);
        return;
    }
    constexpr int smallest = 16; // some algorithms look at several rows beyond their band
    const std::int64_t bands = std::clamp<std::int64_t>(height / smallest, 1, 4 * std::int64_t(threads));
    std::exception_ptr failure;
    threads = int(std::min<std::int64_t>(threads, bands));
#pragma omp parallel for schedule(dynamic) num_threads(threads)
    for (std::int64_t band = 0; band < bands; ++band) {
        try {
            fill(int(height * band / bands), int(height * (band + 1) / bands));
        } catch (...) {
#pragma omp critical(KernelFailure)
            failure = std::current_exception();
        }
    }
    if (failure)
        std::rethrow_exception(failure);
}

} // namespace Vexmora::Kernels

#pragma once

#include <algorithm>
#include <cstdint>
#include <exception>
#include <omp.h>

namespace Vexmora::Kernels {

// The thread sanitiser doesn't see how OpenMP's threads wait for each other, and reports races where there are none.
#ifdef __SANITIZE_THREAD__
constexpr bool canShare = false;
#else
constexpr bool canShare = true;
#endif

/// OpenMP's threads call `fill` for bands of rows until all are done: several for each thread, so that nobody waits long for one
/// that was held up. Passes on an exception at the end.
template <class Fill>
void ShareRows(int height, const Fill& fill)
{
    constexpr int smallest = 16; // some algorithms look at several rows beyond their band
    const std::int64_t bands = std::clamp(height / smallest, 1, 4 * omp_get_max_threads());
    std::exception_ptr failure;
#pragma omp parallel for schedule(dynamic) if (canShare)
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

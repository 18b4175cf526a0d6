#pragma once
// Threads for the library's own work. They are guests in the application's process: each has the affinity and the priority of
// the thread that starts it, and leaves all signals to the application. The library never sets either: a hardened service may
// not, and is ended when it tries.

#include <sched.h>

#include <cstdint>
#include <functional>

namespace Vexmora::Kernels {

/// A thread's affinity, scheduling policy and priority, as the kernel hands them on to the threads that it starts.
struct Scheduling
{
    cpu_set_t affinity = {};
    std::uint32_t policy = 0;
    std::int32_t nice = 0;
    std::uint32_t priority = 0; ///< of real-time threads

    /// How many threads like this one can work at the same time. 1 for a real-time thread, unless the whole program is real-time:
    /// several would keep ordinary threads off all cores, a camera's among them.
    int threads = 1;

    bool operator==(const Scheduling& other) const;
};

/// The calling thread's, which the program or an administrator may change at any time.
Scheduling GetScheduling();

/// Starts a thread that ends with its work.
/// @returns false when there is none to be had
bool StartThread(const std::function<void()>& work);

} // namespace Vexmora::Kernels

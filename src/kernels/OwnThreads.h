#pragma once
// Threads for the library's own work. They are guests in the application's process: each has the cores and the priority of the
// thread that starts it, and leaves all signals to the application. The library never sets cores or priorities: a hardened
// service may not, and is ended when it tries.

#include <sched.h>

#include <cstdint>
#include <functional>

namespace Vexmora::Kernels {

/// Where and when a thread runs, as the kernel hands it on to the threads that it starts.
struct Standing
{
    cpu_set_t cores = {};
    std::uint32_t policy = 0;
    std::int32_t nice = 0;
    std::uint32_t urgency = 0; ///< of real-time threads

    /// How many threads like this one can work at the same time. 1 for a real-time thread, unless the whole program is real-time:
    /// several would keep ordinary threads off all cores, a camera's among them.
    int threads = 1;

    bool operator==(const Standing& other) const;
};

/// The calling thread's, which the program or an administrator may change at any time.
Standing GetStanding();

/// Starts a thread that ends with its work.
/// @returns false when there is none to be had
bool StartThread(const std::function<void()>& work);

} // namespace Vexmora::Kernels

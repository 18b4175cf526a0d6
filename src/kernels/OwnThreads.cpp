#include <kernels/OwnThreads.h>

#include <sched.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdint>
#include <exception>
#include <thread>
#include <tuple>

namespace Vexmora::Kernels {

namespace {

/// What the kernel says about a thread's turn: its `sched_attr`, which glibc 2.36 doesn't declare.
struct Priority
{
    uint32_t size, policy;
    uint64_t flags;
    int32_t nice;
    uint32_t level; ///< with the real-time policies
    uint64_t runtime, deadline, period;

    bool operator==(const Priority& other) const { return policy == other.policy && nice == other.nice && level == other.level; }

    /// Grows with the priority: a thread may always lower others, but not raise them.
    auto Rank() const { return std::tuple(level, policy != SCHED_IDLE, -nice); }
};

/// @param thread 0 for the calling one
Priority PriorityOf(pid_t thread)
{
    Priority found = {};
    syscall(SYS_sched_getattr, thread, &found, sizeof(found), 0); // where this is forbidden, all threads are taken for alike
    return found;
}

struct Cores
{
    cpu_set_t set = {};
    int count = 0;
};

/// A program may tie its main thread to one core as soon as it runs, so the first call comes while the library is loaded.
const Cores& GetCores()
{
    static const Cores cores = [] {
        Cores found;
        if (sched_getaffinity(getpid(), sizeof(found.set), &found.set) == 0)
            found.count = CPU_COUNT(&found.set);
        else // there are more than a set can hold
            found.count = int(std::thread::hardware_concurrency());
        return found;
    }();
    return cores;
}

[[maybe_unused]] const Cores& coresAtStart = GetCores();

} // namespace

int CountCores() { return GetCores().count; }

bool HasMainThreadsPriority() { return PriorityOf(0) == PriorityOf(getpid()); }

bool TakeMainThreadsPriority()
{
    Priority wanted = PriorityOf(getpid());
    return PriorityOf(0) == wanted || syscall(SYS_sched_setattr, 0, &wanted, 0) == 0;
}

bool StartThread(const std::function<void()>& work)
{
    if (PriorityOf(0).Rank() < PriorityOf(getpid()).Rank())
        return false;
    sigset_t signals, callersSignals;
    sigfillset(&signals);
    for (const int fault : {SIGSEGV, SIGBUS, SIGFPE, SIGILL}) // these go to the thread that causes them
        sigdelset(&signals, fault);
    pthread_sigmask(SIG_BLOCK, &signals, &callersSignals); // a new thread inherits the mask
    bool isStarted = true;
    try {
        std::thread([work] {
            sched_setaffinity(0, sizeof(cpu_set_t), &GetCores().set); // the caller may be bound to one
            TakeMainThreadsPriority();
            work();
        }).detach();
    } catch (const std::exception&) { // there are too many threads, or there is no memory
        isStarted = false;
    }
    pthread_sigmask(SIG_SETMASK, &callersSignals, nullptr);
    return isStarted;
}

} // namespace Vexmora::Kernels

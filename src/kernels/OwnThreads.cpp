#include <kernels/OwnThreads.h>

#include <pthread.h>
#include <sched.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdint>
#include <exception>
#include <mutex>
#include <new>
#include <thread>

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
};

/// @param thread 0 for the calling one
Priority PriorityOf(pid_t thread)
{
    Priority found = {};
    syscall(SYS_sched_getattr, thread, &found, sizeof(found), 0); // where this is forbidden, all threads are taken for alike
    return found;
}

struct MainThread
{
    cpu_set_t cores = {};
    int coreCount = 0;
    Priority priority = {};
};

constinit std::once_flag isKnown;
constinit MainThread mainThread;

const MainThread& GetMainThread()
{
    std::call_once(isKnown, [] {
        if (sched_getaffinity(getpid(), sizeof(mainThread.cores), &mainThread.cores) == 0)
            mainThread.coreCount = CPU_COUNT(&mainThread.cores);
        else // there are more than a set can hold
            mainThread.coreCount = int(std::thread::hardware_concurrency());
        mainThread.priority = PriorityOf(getpid());
    });
    return mainThread;
}

/// A forked child has another main thread.
[[maybe_unused]] const int forkHandler = pthread_atfork(nullptr, nullptr, [] { new (&isKnown) std::once_flag; });

} // namespace

int CountCores() { return GetMainThread().coreCount; }

bool HasMainThreadsPriority() { return PriorityOf(0) == GetMainThread().priority; }

bool StartThread(const std::function<void()>& work)
{
    if (!HasMainThreadsPriority())
        return false;
    sigset_t signals, callersSignals;
    sigfillset(&signals);
    for (const int fault : {SIGSEGV, SIGBUS, SIGFPE, SIGILL}) // these go to the thread that causes them
        sigdelset(&signals, fault);
    pthread_sigmask(SIG_BLOCK, &signals, &callersSignals); // a new thread inherits the mask
    bool isStarted = true;
    try {
        std::thread([work] {
            const cpu_set_t& cores = GetMainThread().cores; // the caller may be bound to one
            sched_setaffinity(0, sizeof(cores), &cores);
            work();
        }).detach();
    } catch (const std::exception&) { // there are too many threads, or there is no memory
        isStarted = false;
    }
    pthread_sigmask(SIG_SETMASK, &callersSignals, nullptr);
    return isStarted;
}

} // namespace Vexmora::Kernels

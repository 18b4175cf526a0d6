#include <kernels/OwnThreads.h>

#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <exception>
#include <thread>

namespace Vexmora::Kernels {

namespace {

/// The kernel's `sched_attr` of a thread, which glibc 2.36 doesn't declare.
struct SchedAttr
{
    std::uint32_t size, policy;
    std::uint64_t flags;
    std::int32_t nice;
    std::uint32_t priority; ///< of real-time threads
    std::uint64_t runtime, deadline, period;

    bool IsOrdinary() const { return policy == SCHED_OTHER || policy == SCHED_BATCH || policy == SCHED_IDLE; }

    /// Whether threads that it starts are real-time threads too.
    bool HandsOnRealTimePriority() const
    {
        constexpr std::uint64_t resetOnFork = 1;
        return priority > 0 && !(flags & resetOnFork);
    }
};

/// @param thread 0 for the calling one
SchedAttr GetSchedAttr(pid_t thread)
{
    SchedAttr attr = {};
    syscall(SYS_sched_getattr, thread, &attr, sizeof(attr), 0); // where this is forbidden, all threads are taken for alike
    return attr;
}

} // namespace

bool Scheduling::operator==(const Scheduling& other) const
{
    return CPU_EQUAL(&affinity, &other.affinity) && policy == other.policy && nice == other.nice && priority == other.priority;
}

Scheduling GetScheduling()
{
    const SchedAttr attr = GetSchedAttr(0);
    Scheduling scheduling = {.policy = attr.policy, .nice = attr.nice, .priority = attr.priority};
    if (sched_getaffinity(0, sizeof(scheduling.affinity), &scheduling.affinity) == 0)
        scheduling.threads = CPU_COUNT(&scheduling.affinity);
    else // there are more cores than a set can hold
        scheduling.threads = int(std::thread::hardware_concurrency());
    if (!attr.IsOrdinary() && !(attr.HandsOnRealTimePriority() && GetSchedAttr(getpid()).HandsOnRealTimePriority()))
        scheduling.threads = 1;
    return scheduling;
}

bool StartThread(const std::function<void()>& work)
{
    sigset_t signals, callersSignals;
    sigfillset(&signals);
    for (const int fault : {SIGSEGV, SIGBUS, SIGFPE, SIGILL}) // these go to the thread that causes them
        sigdelset(&signals, fault);
    pthread_sigmask(SIG_BLOCK, &signals, &callersSignals); // a new thread inherits the mask
    bool isStarted = true;
    try {
        std::thread(work).detach();
    } catch (const std::exception&) { // there are too many threads, or there is no memory
        isStarted = false;
    }
    pthread_sigmask(SIG_SETMASK, &callersSignals, nullptr);
    return isStarted;
}

} // namespace Vexmora::Kernels

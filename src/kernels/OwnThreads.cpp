#include <kernels/OwnThreads.h>

#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <exception>
#include <thread>

namespace Vexmora::Kernels {

namespace {

/// What the kernel says about a thread's turn: its `sched_attr`, which glibc 2.36 doesn't declare.
struct Turn
{
    std::uint32_t size, policy;
    std::uint64_t flags;
    std::int32_t nice;
    std::uint32_t urgency;
    std::uint64_t runtime, deadline, period;

    bool IsOrdinary() const { return policy == SCHED_OTHER || policy == SCHED_BATCH || policy == SCHED_IDLE; }

    /// Whether threads that it starts are real-time threads too.
    bool HandsOnUrgency() const
    {
        constexpr std::uint64_t resetOnFork = 1;
        return urgency > 0 && !(flags & resetOnFork);
    }
};

/// @param thread 0 for the calling one
Turn GetTurn(pid_t thread)
{
    Turn turn = {};
    syscall(SYS_sched_getattr, thread, &turn, sizeof(turn), 0); // where this is forbidden, all threads are taken for alike
    return turn;
}

} // namespace

bool Standing::operator==(const Standing& other) const
{
    return CPU_EQUAL(&cores, &other.cores) && policy == other.policy && nice == other.nice && urgency == other.urgency;
}

Standing GetStanding()
{
    const Turn turn = GetTurn(0);
    Standing standing = {.policy = turn.policy, .nice = turn.nice, .urgency = turn.urgency};
    if (sched_getaffinity(0, sizeof(standing.cores), &standing.cores) == 0)
        standing.threads = CPU_COUNT(&standing.cores);
    else // there are more cores than a set can hold
        standing.threads = int(std::thread::hardware_concurrency());
    if (!turn.IsOrdinary() && !(turn.HandsOnUrgency() && GetTurn(getpid()).HandsOnUrgency()))
        standing.threads = 1;
    return standing;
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

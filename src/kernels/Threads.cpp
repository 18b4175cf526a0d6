#include <kernels/Threads.h>

#include <kernels/OwnThreads.h>

#include <linux/futex.h>
#include <pthread.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cfenv>
#include <ctime>
#include <exception>
#include <memory>
#include <mutex>
#include <new>

namespace Vexmora::Kernels {

namespace {

using Clock = std::chrono::steady_clock;
using Fill = std::function<void(std::int64_t first, std::int64_t end)>;

constexpr int smallestBand = 16; // some algorithms look at several rows beyond their band

/// Rows that several threads fill, band by band. The bands get smaller, so that all threads are done at about the same time.
class SharedRows
{
public:
    SharedRows(std::int64_t first, std::int64_t end, const Fill& fill, int threads)
        : m_fill(fill)
        , m_end(end)
        , m_threads(threads)
        , m_next(first)
    {
        std::fegetenv(&m_rounding);
    }

    bool AreAllBegun() const { return m_next >= m_end; }

    /// For other threads than the caller's: they round as that one does.
    void HelpToFillBands()
    {
        std::fesetenv(&m_rounding);
        FillBands();
    }

    void FillBands()
    {
        try {
            for (std::int64_t first = m_next; first < m_end; first = m_next) {
                const std::int64_t half = (m_end - first) / (2 * m_threads); // of what would be a fair share
                const std::int64_t end = std::min(first + std::max<std::int64_t>(half, smallestBand), m_end);
                if (m_next.compare_exchange_strong(first, end))
                    m_fill(first, end);
            }
        } catch (...) {
            if (m_next.exchange(failed) != failed)
                m_failure = std::current_exception();
        }
    }

    void RethrowFailure() const
    {
        if (m_failure)
            std::rethrow_exception(m_failure);
    }

private:
    static constexpr std::int64_t failed = std::numeric_limits<std::int64_t>::max(); ///< beyond all rows

    const Fill& m_fill;
    const std::int64_t m_end;
    const int m_threads;
    std::fenv_t m_rounding;
    std::atomic<std::int64_t> m_next;
    std::exception_ptr m_failure; ///< the first one
};

/// Something that happens again and again, and that threads wait for.
class Event
{
public:
    /// How often it happened, to be asked before the look at what it changes.
    std::uint32_t Count() const { return m_count; }

    /// Wakes so many of those that sleep.
    void Happen(int threads)
    {
        ++m_count;
        syscall(SYS_futex, &m_count, FUTEX_WAKE_PRIVATE, threads, nullptr, nullptr, 0);
    }

    /// Waits until it has happened more often.
    /// @param awake what will happen sooner is awaited without falling asleep
    void WaitBeyond(std::uint32_t count, std::chrono::microseconds awake)
    {
        for (const Clock::time_point asleep = Clock::now() + awake; m_count == count;)
            if (Clock::now() >= asleep)
                Sleep(count, nullptr);
    }

    /// Sleeps until it happens the next time; may wake up before.
    /// @returns false when it didn't happen for so long
    bool Sleep(std::uint32_t count, const timespec* longest)
    {
        return syscall(SYS_futex, &m_count, FUTEX_WAIT_PRIVATE, count, longest, nullptr, 0) == 0 || errno != ETIMEDOUT;
    }

private:
    std::atomic<std::uint32_t> m_count = 0;
};

/// Threads that help callers with one affinity and priority, which are theirs too: such a caller has started them. They sleep
/// between the calls.
class Helpers
{
public:
    Helpers(const Scheduling& scheduling, Helpers* next)
        : m_scheduling(scheduling)
        , m_next(next)
    {}

    /// Those for callers like this one. They are never destroyed: some may help while the process ends.
    static Helpers& For(const Scheduling& caller)
    {
        Helpers* first = s_first;
        for (;;) {
            for (Helpers* helpers = first; helpers; helpers = helpers->m_next)
                if (helpers->m_scheduling == caller)
                    return *helpers;
            auto added = std::make_unique<Helpers>(caller, first);
            if (s_first.compare_exchange_strong(first, added.get()))
                return *added.release();
        }
    }

    /// For a forked child: it has none of its parent's threads, and one of them may have held a lock.
    static void StartAnew()
    {
        for (Helpers* helpers = s_first; helpers; helpers = helpers->m_next)
            new (helpers) Helpers(Scheduling(helpers->m_scheduling), helpers->m_next);
    }

    /// Fills rows on so many threads at most, the caller's included.
    void Fill(std::int64_t first, std::int64_t end, const Kernels::Fill& fill, int threads)
    {
        const Calling calling(m_callers);
        const int callers = m_callers;
        if (callers >= m_scheduling.threads)
            return fill(first, end);

        SharedRows rows(first, end, fill, std::min(threads, m_scheduling.threads / callers));
        Call call = {.rows = rows, .wanted = threads - 1};
        if (const int free = Begin(call); free > 0)
            m_called.Happen(free);
        rows.FillBands();
        End(call);
        for (std::uint32_t count = m_helped.Count(); call.helpers > 0; count = m_helped.Count())
            m_helped.WaitBeyond(count, std::chrono::microseconds(50)); // the last bands are about to be done
        rows.RethrowFailure();
    }

private:
    /// Counts a call for as long as it lives.
    class Calling
    {
    public:
        explicit Calling(std::atomic<int>& callers)
            : m_callers(callers)
        {
            ++m_callers;
        }
        ~Calling() { --m_callers; }
        Calling(const Calling&) = delete;
        Calling& operator=(const Calling&) = delete;

    private:
        std::atomic<int>& m_callers;
    };

    struct Call
    {
        SharedRows& rows;
        int wanted; ///< helpers that may still come
        std::atomic<int> helpers = 0;
        Call* next = nullptr;
    };

    /// Returns how many helpers can come at once. Others may when they have helped elsewhere.
    int Begin(Call& call)
    {
        const std::lock_guard lock(m_mutex);
        call.next = m_calls;
        m_calls = &call;
        const int free = std::min(call.wanted, FreeCores());
        for (int missing = m_helping + free - m_threads; missing > 0 && StartThread([this] { Help(); }); --missing)
            ++m_threads;
        return free;
    }

    int FreeCores() const { return m_scheduling.threads - m_callers - m_helping; }

    void End(const Call& call)
    {
        const std::lock_guard lock(m_mutex);
        Call** link = &m_calls;
        while (*link != &call)
            link = &(*link)->next;
        *link = call.next;
    }

    /// A call that wants one more helper, or null.
    Call* Join()
    {
        const std::lock_guard lock(m_mutex);
        if (FreeCores() <= 0)
            return nullptr;
        Call* call = m_calls;
        while (call && (call->wanted == 0 || call->rows.AreAllBegun()))
            call = call->next;
        if (call) {
            --call->wanted;
            ++call->helpers;
            ++m_helping;
        }
        return call;
    }

    void Leave(Call& call)
    {
        {
            const std::lock_guard lock(m_mutex);
            --m_helping;
        }
        if (--call.helpers == 0) // from here on the call may be gone
            m_helped.Happen(std::numeric_limits<int>::max());
    }

    /// Until nobody has called for a while, or somebody has changed this thread's affinity or priority: it could keep callers
    /// waiting. Then the next one starts others. The end takes no lock: the thread may hardly get a core any more.
    void Help()
    {
        constexpr timespec longestIdle = {.tv_sec = 3, .tv_nsec = 0};
        const Scheduling atStart = GetScheduling();
        for (bool isNeeded = true; isNeeded && GetScheduling() == atStart;) {
            const std::uint32_t count = m_called.Count();
            if (Call* const call = Join()) {
                call->rows.HelpToFillBands();
                Leave(*call);
            } else {
                isNeeded = m_called.Sleep(count, &longestIdle);
            }
        }
        --m_threads;
    }

    static inline constinit std::atomic<Helpers*> s_first = nullptr;

    const Scheduling m_scheduling;
    Helpers* const m_next;
    std::atomic<int> m_callers = 0; ///< calls under way

    std::mutex m_mutex; ///< guards the calls, what they want, and how many threads help
    Call* m_calls = nullptr;
    int m_helping = 0;
    std::atomic<int> m_threads = 0;
    Event m_called;
    Event m_helped;
};

[[maybe_unused]] const int forkHandler = pthread_atfork(nullptr, nullptr, Helpers::StartAnew);

} // namespace

void ShareRows(std::int64_t height, const Fill& fill, int threads)
{
    if (threads <= 1 || height <= smallestBand)
        return fill(0, height);

    const Clock::time_point start = Clock::now();
    fill(0, smallestBand);
    const Clock::duration rest = (Clock::now() - start) * (height - smallestBand) / smallestBand;
    const std::int64_t worthwhile = 1 + rest / std::max(workPerHelper, std::chrono::nanoseconds(1));
    threads = int(std::min<std::int64_t>(threads, worthwhile));
    if (threads <= 1)
        return fill(smallestBand, height);

    const Scheduling caller = GetScheduling();
    if (caller.threads <= 1)
        return fill(smallestBand, height);
    Helpers::For(caller).Fill(smallestBand, height, fill, threads);
}

} // namespace Vexmora::Kernels

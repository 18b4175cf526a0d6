#include <kernels/Threads.h>

#include <kernels/OwnThreads.h>

#include <linux/futex.h>
#include <pthread.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cfenv>
#include <exception>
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
    void WaitBeyond(std::uint32_t count, std::chrono::microseconds awake = {})
    {
        for (const Clock::time_point asleep = Clock::now() + awake; m_count == count;)
            if (Clock::now() >= asleep)
                syscall(SYS_futex, &m_count, FUTEX_WAIT_PRIVATE, count, nullptr, nullptr, 0);
    }

private:
    std::atomic<std::uint32_t> m_count = 0;
};

/// Calls under way that are worth sharing.
std::atomic<int> callers = 0;

/// Counts a call for as long as it lives.
struct Calling
{
    Calling() { ++callers; }
    ~Calling() { --callers; }
    Calling(const Calling&) = delete;
    Calling& operator=(const Calling&) = delete;
};

/// Threads that help callers, and sleep between the calls. There is no destructor: some may help while the process ends.
class Helpers
{
public:
    /// Fills the rows together with up to so many helpers.
    void Fill(SharedRows& rows, int wanted)
    {
        Call call = {.rows = rows, .wanted = wanted};
        if (const int free = Begin(call); free > 0)
            m_called.Happen(free);
        rows.FillBands();
        End(call);
        for (std::uint32_t count = m_helped.Count(); call.helpers > 0; count = m_helped.Count())
            m_helped.WaitBeyond(count, std::chrono::microseconds(50)); // the last bands are about to be done
    }

private:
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
        while (m_threads < m_helping + free && StartThread([this] { Help(); }))
            ++m_threads;
        return free;
    }

    int FreeCores() const { return CountCores() - callers - m_helping; }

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

    /// Until it may not take the main thread's priority any more. The next callers start others, which have it from them.
    void Help()
    {
        for (std::uint32_t count = m_called.Count(); TakeMainThreadsPriority(); count = m_called.Count()) {
            if (Call* const call = Join()) {
                call->rows.HelpToFillBands();
                Leave(*call);
            } else {
                m_called.WaitBeyond(count);
            }
        }
        const std::lock_guard lock(m_mutex);
        --m_threads;
    }

    std::mutex m_mutex; ///< guards the calls, what they want, and the numbers of threads
    Call* m_calls = nullptr;
    int m_threads = 0;
    int m_helping = 0;
    Event m_called;
    Event m_helped;
};

constinit Helpers helpers;

/// A forked child has none of its parent's threads, and one of them may have held the lock.
[[maybe_unused]] const int forkHandler = pthread_atfork(nullptr, nullptr, [] {
    new (&helpers) Helpers;
    callers = 0;
});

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
    if (threads <= 1 || !HasMainThreadsPriority())
        return fill(smallestBand, height);

    const Calling calling;
    const int cores = CountCores(), calls = callers;
    if (calls >= cores)
        return fill(smallestBand, height);

    SharedRows rows(smallestBand, height, fill, std::min(threads, cores / calls));
    helpers.Fill(rows, threads - 1);
    rows.RethrowFailure();
}

} // namespace Vexmora::Kernels

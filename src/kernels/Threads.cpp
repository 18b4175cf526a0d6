#include <kernels/Threads.h>

#include <linux/futex.h>
#include <pthread.h>
#include <sched.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

namespace Vexmora::Kernels {

namespace {

using Clock = std::chrono::steady_clock;
using Fill = std::function<void(std::int64_t first, std::int64_t end)>;

constexpr int smallestBand = 16; // some algorithms look at several rows beyond their band

/// A child has none of its parent's threads.
bool isForked = false;
[[maybe_unused]] const int forkHandler = pthread_atfork(nullptr, nullptr, [] { isForked = true; });

/// The cores that the process may use.
struct Cores
{
    cpu_set_t set = {};
    int count = 0;
};

const Cores& ProcessCores()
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

/// Rows that several threads fill, band by band: several bands for each, so that nobody waits long for one that was held up.
class SharedRows
{
public:
    SharedRows(std::int64_t first, std::int64_t end, const Fill& fill, int threads)
        : m_fill(fill)
        , m_first(first)
        , m_rows(end - first)
        , m_bands(std::clamp<std::int64_t>(m_rows / smallestBand, 1, 4 * std::int64_t(threads)))
    {}

    bool AreAllBegun() const { return m_next >= m_bands; }

    void FillBands()
    {
        try {
            for (std::int64_t band = m_next++; band < m_bands; band = m_next++)
                m_fill(m_first + m_rows * band / m_bands, m_first + m_rows * (band + 1) / m_bands);
        } catch (...) {
            m_next = m_bands;
            const std::lock_guard lock(m_failing);
            m_failure = std::current_exception();
        }
    }

    void RethrowFailure() const
    {
        if (m_failure)
            std::rethrow_exception(m_failure);
    }

private:
    const Fill& m_fill;
    const std::int64_t m_first;
    const std::int64_t m_rows;
    const std::int64_t m_bands;
    std::atomic<std::int64_t> m_next = 0;
    std::mutex m_failing; ///< guards the failure while threads fill
    std::exception_ptr m_failure;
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

    /// Waits until it has happened more often. To fall asleep and be woken costs more than to stay awake for a moment.
    void WaitBeyond(std::uint32_t count, std::chrono::microseconds awake)
    {
        for (const Clock::time_point asleep = Clock::now() + awake; m_count == count;)
            if (Clock::now() >= asleep)
                syscall(SYS_futex, &m_count, FUTEX_WAIT_PRIVATE, count, nullptr, nullptr, 0);
    }

private:
    std::atomic<std::uint32_t> m_count = 0;
};

/// Threads that help callers, and sleep between the calls. There is no destructor: some may help while the process ends.
class Helpers
{
public:
    /// Fills the rows together with up to so many helpers.
    void Fill(SharedRows& rows, int wanted)
    {
        Call call = {.rows = rows, .wanted = wanted};
        Begin(call);
        m_called.Happen(wanted);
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

    void Begin(Call& call)
    {
        const std::lock_guard lock(m_mutex);
        call.next = m_calls;
        m_calls = &call;
        try {
            for (int i = 0; i < call.wanted && m_threads < ProcessCores().count - 1; ++i) {
                std::thread([this] { Help(); }).detach();
                ++m_threads;
            }
        } catch (const std::exception&) { // there are too many threads: those that are there do the work
        }
    }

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
        Call* call = m_calls;
        while (call && (call->wanted == 0 || call->rows.AreAllBegun()))
            call = call->next;
        if (call) {
            --call->wanted;
            ++call->helpers;
        }
        return call;
    }

    [[noreturn]] void Help()
    {
        const Cores& cores = ProcessCores(); // the caller who needed this thread may be bound to one
        sched_setaffinity(0, sizeof(cores.set), &cores.set);
        for (;;) {
            const std::uint32_t count = m_called.Count();
            if (Call* const call = Join()) {
                call->rows.FillBands();
                if (--call->helpers == 0) // from here on the call may be gone
                    m_helped.Happen(std::numeric_limits<int>::max());
            } else {
                m_called.WaitBeyond(count, std::chrono::microseconds(20)); // some work takes several rounds
            }
        }
    }

    std::mutex m_mutex; ///< guards the calls, what they want, and the number of threads
    Call* m_calls = nullptr;
    int m_threads = 0;
    Event m_called;
    Event m_helped;
};

constinit Helpers helpers;

/// Calls under way.
std::atomic<int> callers = 0;

/// Counts a call for as long as it lives.
struct Calling
{
    Calling() { ++callers; }
    ~Calling() { --callers; }
    Calling(const Calling&) = delete;
    Calling& operator=(const Calling&) = delete;
};

} // namespace

void ShareRows(std::int64_t height, const Fill& fill, int threads)
{
    if (threads <= 1 || height <= smallestBand || isForked)
        return fill(0, height);

    const Calling calling;
    const Clock::time_point start = Clock::now();
    fill(0, smallestBand);
    const Clock::duration rest = (Clock::now() - start) * (height - smallestBand) / smallestBand;
    const std::int64_t worthwhile = 1 + rest / std::max(workPerHelper, std::chrono::nanoseconds(1));
    threads = int(std::min<std::int64_t>({threads, worthwhile, ProcessCores().count / callers}));
    if (threads <= 1)
        return fill(smallestBand, height);

    SharedRows rows(smallestBand, height, fill, threads);
    helpers.Fill(rows, threads - 1);
    rows.RethrowFailure();
}

} // namespace Vexmora::Kernels

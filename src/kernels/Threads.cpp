#include <kernels/Threads.h>

#include <oneapi/tbb/global_control.h>
#include <oneapi/tbb/parallel_for.h>
#include <oneapi/tbb/task_arena.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>
#include <unistd.h>

namespace Vexmora::Kernels {

namespace {

using Clock = std::chrono::steady_clock;
using Fill = std::function<void(std::int64_t first, std::int64_t end)>;

// The thread sanitiser doesn't see how TBB's threads wait for each other, and reports races where there are none.
#ifdef __SANITIZE_THREAD__
constexpr bool canShare = false;
#else
constexpr bool canShare = true;
#endif

constexpr int smallestBand = 16; // some algorithms look at several rows beyond their band

/// The process that loaded the library. A forked child has none of its parent's threads.
const pid_t firstProcess = getpid();

/// Adds one to a number for as long as it lives.
class Count
{
public:
    explicit Count(std::atomic<int>& number)
        : m_number(number)
    {
        ++m_number;
    }
    ~Count() { --m_number; }
    Count(const Count&) = delete;
    Count& operator=(const Count&) = delete;

private:
    std::atomic<int>& m_number;
};

std::atomic<int> callers = 0;

/// Calls that use TBB's threads. The end of the process destroys the scheduler next, and nobody may be using it then.
struct Sharers
{
    std::atomic<int> count = 0;
    std::atomic<bool> mayShare = true;

    Sharers() = default;
    Sharers(const Sharers&) = delete;
    Sharers& operator=(const Sharers&) = delete;
    ~Sharers()
    {
        mayShare = false;
        while (count > 0 && getpid() == firstProcess)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
} sharers;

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

/// Lets TBB's threads help. It does less than all when memory runs out, or when the caller is a task that its client gave up.
void GetHelp(SharedRows& rows, int threads)
{
    namespace tbb = oneapi::tbb;
    try {
        // While the caller waits for the last bands it would else begin any task of a client that uses TBB itself.
        tbb::this_task_arena::isolate([&] {
            tbb::parallel_for(
                0, threads, [&](int) { rows.FillBands(); }, tbb::simple_partitioner());
        });
    } catch (const std::exception&) {
    }
}

/// False: there is nobody to share with.
bool FillTogether(std::int64_t first, std::int64_t end, const Fill& fill, int threads)
{
    const Count sharing(sharers.count);
    if (!sharers.mayShare || getpid() != firstProcess)
        return false;
    using Control = oneapi::tbb::global_control;
    const int cores = int(Control::active_value(Control::max_allowed_parallelism));
    threads = std::min(threads, cores / std::max(1, callers.load()));
    if (threads <= 1)
        return false;
    SharedRows rows(first, end, fill, threads);
    GetHelp(rows, threads);
    rows.FillBands();
    rows.RethrowFailure();
    return true;
}

} // namespace

void ShareRows(std::int64_t height, const Fill& fill, int threads)
{
    if (!canShare || threads <= 1 || height <= smallestBand)
        return fill(0, height);

    const Count calling(callers);
    const Clock::time_point start = Clock::now();
    fill(0, smallestBand);
    const bool isWorthSharing = (Clock::now() - start) * (height - smallestBand) / smallestBand >= worthSharing;
    if (!isWorthSharing || !FillTogether(smallestBand, height, fill, threads))
        fill(smallestBand, height);
}

} // namespace Vexmora::Kernels

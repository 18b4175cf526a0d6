#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <system_error>
#include <thread>
#include <utility>

namespace Vexmora {

/// Images with fewer pixels are finished before a sleeping thread has woken up.
constexpr uint64_t pixelsWorthAThread = 64 * 1024;

/// A thread that takes one job at a time. It starts with the first job and is joined when the worker is destroyed.
template <class Job>
class Worker
{
public:
    /// `loop` is the body of the thread: it calls NextJob until there is none.
    explicit Worker(std::function<void()> loop)
        : m_loop(std::move(loop))
    {}

    ~Worker()
    {
        {
            const std::lock_guard lock(m_mutex);
            m_isStopping = true;
        }
        m_changed.notify_one();
        if (m_thread.joinable())
            m_thread.join();
    }

    /// Hands a job over; the one before must have been done. False when no thread can be started: the job is then the caller's.
    bool Offer(const Job& job)
    {
        {
            const std::lock_guard lock(m_mutex);
            try {
                if (!m_thread.joinable())
                    m_thread = std::thread(m_loop);
            } catch (const std::system_error&) {
                return false;
            }
            m_job = job;
        }
        m_changed.notify_one();
        return true;
    }

    /// True when the thread hadn't begun the job that was handed over: it is then the caller's again.
    bool TakeBack()
    {
        const std::lock_guard lock(m_mutex);
        return std::exchange(m_job, std::nullopt).has_value();
    }

    /// For the thread: waits for a job. Nothing when the worker is being destroyed.
    std::optional<Job> NextJob()
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait(lock, [&] { return m_job || m_isStopping; });
        return std::exchange(m_job, std::nullopt);
    }

private:
    const std::function<void()> m_loop;
    std::mutex m_mutex; ///< guards the job, the flag and the start of the thread
    std::condition_variable m_changed;
    std::optional<Job> m_job;
    bool m_isStopping = false;
    std::thread m_thread;
};

} // namespace Vexmora

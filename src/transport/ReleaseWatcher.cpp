/*
 * Keeps postponed steps in a map by ID and runs them on one polling thread. Add starts that thread
 * when none is watching; Watch takes out a due step and runs it with the mutex free; Stop empties
 * the map, which ends the loop.
 */
#include <transport/ReleaseWatcher.h>

#include <platform/os/FailureOf.h>
#include <platform/os/Finally.h>

#include <algorithm>
#include <utility>

namespace Vexmora {

void ReleaseWatcher::Add(const std::string& id, OpenModule::Observer module, Meanwhile meanwhile, std::function<void()> step)
{
    std::lock_guard lock(m_mutex);
    if (m_isStopped)
        return;
    m_tasks.insert_or_assign(id, Task{std::move(module), meanwhile, std::move(step)});
    if (m_isWatching)
        return;
    // The old thread has left its loop but is still joinable, and assigning over a joinable
    // std::thread ends the process.
    if (m_thread.joinable())
        m_thread.join();
    m_thread = std::thread([this] { Watch(); });
    m_isWatching = true;
}

void ReleaseWatcher::Start()
{
    std::lock_guard lock(m_mutex);
    m_isStopped = false;
}

void ReleaseWatcher::Stop()
{
    std::unique_lock lock(m_mutex);
    m_isStopped = true;
    m_tasks.clear();
    m_stopped.notify_all();
    // Joined only after the unlock, as Watch needs the mutex to finish.
    std::thread thread = std::move(m_thread);
    lock.unlock();
    if (thread.get_id() == std::this_thread::get_id()) // a logging handler ends the process
        thread.detach();
    else if (thread.joinable())
        thread.join();
}

void ReleaseWatcher::Watch()
{
    constexpr std::chrono::milliseconds period(20);
    std::unique_lock lock(m_mutex);
    const Os::Finally end([&] {
        if (!lock) // a callback has ended the thread
            lock.lock();
        m_isWatching = false;
    });
    while (!m_stopped.wait_for(lock, period, [this] { return m_tasks.empty(); })) {
        const auto due = std::ranges::find_if(m_tasks, [](const auto& each) { return each.second.IsDue(); });
        if (due == m_tasks.end())
            continue;
        const auto done = m_tasks.extract(due);
        lock.unlock();
        Os::FailureOf(done.mapped().step); // it is in the log already
        lock.lock();
        // A step added again meanwhile starts with a pause of 1 second; doubling the old one
        // instead gives 1, 2, 4 seconds.
        if (const auto again = m_tasks.find(done.key()); again != m_tasks.end())
            again->second.pause = 2 * done.mapped().pause;
    }
}

} // namespace Vexmora

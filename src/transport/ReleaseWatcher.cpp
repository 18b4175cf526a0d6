#include <transport/ReleaseWatcher.h>

#include <chrono>
#include <utility>

namespace Vexmora {

void ReleaseWatcher::Add(const std::string& id, OpenModule::Observer module, std::function<void()> step)
{
    std::lock_guard lock(m_mutex);
    if (m_isStopped)
        return;
    m_tasks[id] = {std::move(module), std::move(step)};
    if (m_isWatching)
        return;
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
    while (!m_stopped.wait_for(lock, period, [this] { return m_tasks.empty(); })) {
        for (auto task = m_tasks.begin(); task != m_tasks.end();) {
            if (task->second.module.IsPinned()) {
                ++task;
                continue;
            }
            const std::function<void()> step = std::move(m_tasks.extract(task).mapped().step);
            lock.unlock();
            try {
                step();
            } catch (const std::exception&) {
                // in the log already
            }
            lock.lock();
            break; // the step may have added itself again
        }
    }
    m_isWatching = false;
}

} // namespace Vexmora

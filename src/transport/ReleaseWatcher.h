#pragma once

#include <gentl/OpenModule.h>

#include <chrono>
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>

namespace Vexmora {

/// Does what has to wait until clients have released the images that keep a module open.
///
/// An image may be released anywhere, with any lock held, so the steps run on a thread of the watcher's. It exists only while a
/// step waits.
class ReleaseWatcher
{
public:
    ~ReleaseWatcher() { Stop(); }

    enum class Meanwhile {
        Wait,
        Try ///< also runs the step from time to time while the module is pinned: perhaps the images weren't the reason
    };

    /// Runs `step` once the module isn't pinned any more, in place of a step that waits under the same ID. What it throws is
    /// dropped. A step that still can't do its work adds itself again. Ignored from Stop until Start.
    void Add(const std::string& id, OpenModule::Observer module, Meanwhile meanwhile, std::function<void()> step);
    void Start();
    /// Drops the steps that wait, and waits for the one that runs.
    void Stop();

private:
    using Clock = std::chrono::steady_clock;

    struct Task
    {
        bool IsDue() const { return !module.IsPinned() || (meanwhile == Meanwhile::Try && Clock::now() >= added + pause); }

        OpenModule::Observer module;
        Meanwhile meanwhile;
        std::function<void()> step;
        Clock::time_point added = Clock::now();
        Clock::duration pause = std::chrono::seconds(1); // doubled with each try
    };

    void Watch();

    std::mutex m_mutex; // guards what follows; not held while a step runs
    std::condition_variable m_stopped;
    std::map<std::string, Task> m_tasks;
    bool m_isStopped = true;
    bool m_isWatching = false; // the thread hasn't left its loop
    std::thread m_thread;
};

} // namespace Vexmora

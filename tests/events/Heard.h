#pragma once

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <string>
#include <vector>

namespace Vexmora {

/// What callbacks on other threads report.
class Heard
{
public:
    void Add(std::string line)
    {
        std::lock_guard lock(m_mutex);
        m_lines.push_back(std::move(line));
        m_changed.notify_all();
    }

    /// Takes this many lines, sorted; fewer when no more come within a minute.
    std::vector<std::string> Take(size_t count)
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait_for(lock, std::chrono::seconds(60), [&] { return m_lines.size() >= count; });
        std::vector<std::string> taken;
        taken.swap(m_lines);
        std::sort(taken.begin(), taken.end());
        return taken;
    }

private:
    std::mutex m_mutex; // guards the lines
    std::condition_variable m_changed;
    std::vector<std::string> m_lines;
};

using Lines = std::vector<std::string>;

} // namespace Vexmora

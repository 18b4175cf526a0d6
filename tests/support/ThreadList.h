#pragma once

#include <algorithm>
#include <filesystem>
#include <set>

/// The threads that the process has at one moment.
class ThreadList
{
public:
    /// How many threads there are now that weren't there then. One that was joined can be counted for a moment longer.
    long CountNewOnes() const
    {
        return std::ranges::count_if(ThreadList().m_threads, [&](const auto& thread) { return !m_threads.contains(thread); });
    }

private:
    std::set<std::filesystem::path> m_threads =
        std::set<std::filesystem::path>(std::filesystem::directory_iterator("/proc/self/task"), {});
};

#pragma once

#include <tests/support/Failures.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

/// How long a test waits for another thread. Only a failing test waits that long.
inline constexpr std::chrono::seconds patience{60};

/// Gives whether the condition came true in time. While devices come and go, asking may fail: that counts as "not yet".
inline bool Eventually(const std::function<bool()>& condition, std::chrono::seconds limit = patience)
{
    const auto end = std::chrono::steady_clock::now() + limit;
    for (;;) {
        bool isTrue = false;
        GetFailure([&] { isTrue = condition(); });
        if (isTrue || std::chrono::steady_clock::now() > end)
            return isTrue;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

/// What callbacks on other threads report, for the test that waits for it.
template <class Value>
class Heard
{
public:
    void Add(Value value)
    {
        std::lock_guard lock(m_mutex);
        m_values.push_back(std::move(value));
        m_added.notify_all();
    }

    /// Waits for this many values and gives all so far, in the order of their arrival. They stay.
    std::vector<Value> WaitFor(size_t count)
    {
        const auto lock = LockWhenThereAre(count);
        return m_values;
    }

    /// Waits for this many values and takes all so far away. They come sorted, as threads report in any order.
    std::vector<Value> Take(size_t count)
    {
        const auto lock = LockWhenThereAre(count);
        std::ranges::sort(m_values);
        return std::exchange(m_values, {});
    }

private:
    std::unique_lock<std::mutex> LockWhenThereAre(size_t count)
    {
        std::unique_lock lock(m_mutex);
        m_added.wait_for(lock, patience, [&] { return m_values.size() >= count; });
        return lock;
    }

    std::mutex m_mutex; // guards the values
    std::condition_variable m_added;
    std::vector<Value> m_values;
};

using Lines = std::vector<std::string>;

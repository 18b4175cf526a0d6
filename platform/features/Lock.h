#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>

namespace GenApi_3_0 {

/// The recursive lock of a node map. Also works with the standard guards: `std::lock_guard guard(nodeMap.GetLock());`
class CLock
{
public:
    void Lock()
    {
        m_mutex.lock();
        Count(+1);
    }
    bool TryLock()
    {
        if (!m_mutex.try_lock())
            return false;
        Count(+1);
        return true;
    }
    void Unlock()
    {
        Count(-1);
        m_mutex.unlock();
    }

    void lock() { Lock(); }
    bool try_lock() { return TryLock(); }
    void unlock() { Unlock(); }

    /// How many times the owning thread holds the lock; 0 when it is free.
    int64_t GetRecursionCount() const { return m_count.load(std::memory_order_relaxed); }
    int64_t GetLockCount() const { return GetRecursionCount(); }

private:
    // Only the owner writes, so a plain load and store are enough; atomic because other threads may look.
    void Count(int64_t step) { m_count.store(m_count.load(std::memory_order_relaxed) + step, std::memory_order_relaxed); }

    std::recursive_mutex m_mutex;
    std::atomic<int64_t> m_count{0};
};

/// Every lock can tell its counters.
using CLockEx = CLock;

} // namespace GenApi_3_0

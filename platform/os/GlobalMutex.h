#pragma once

#include <pthread.h>

#include <atomic>
#include <memory>
#include <string>

namespace Os {

/// A recursive mutex in memory that processes share under a name. It survives owners that end without releasing it.
///
/// The kernel's list of the mutexes that a thread holds points into that memory, so the memory stays mapped while the mutex may
/// be held. A named mutex may be held through other objects, so its memory stays mapped until the process ends.
class GlobalMutex
{
public:
    /// An empty name makes a mutex that nobody shares. Gives null when the shared memory can't be had.
    static std::unique_ptr<GlobalMutex> Open(const std::string& name);
    ~GlobalMutex();

    /// Waits for at most so many milliseconds; all bits set: for ever.
    bool Lock(unsigned milliseconds);
    void Unlock();

private:
    struct Shared
    {
        pthread_mutex_t mutex;
        std::atomic<bool> ready; // set once the mutex is initialised
    };

    GlobalMutex(Shared* shared, bool isNamed)
        : m_shared(shared)
        , m_isNamed(isNamed)
    {}

    static Shared* Map(int memory);
    static Shared* MapNamed(const std::string& name);

    Shared* const m_shared;
    const bool m_isNamed;
    std::atomic<int> m_taken{0}; // times that the mutex is held through this object
};

} // namespace Os

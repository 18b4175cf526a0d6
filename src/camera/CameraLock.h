#pragma once

#include <core/AwaitedThread.h>

#include <condition_variable>
#include <mutex>
#include <thread>

namespace Vexmora {

/// Lets one thread at a time change the state of a camera. A thread may take it again.
///
/// Unlike a mutex it knows what its holder does, and so whether the holder may be waiting for a callback that asks for the lock.
class CameraLock
{
public:
    enum class Work {
        Using,           ///< starting, stopping, reading: waits only for threads that hold locks
        OpeningOrClosing ///< waits for callbacks and event threads too
    };
    enum class Caller {
        Library, ///< always waits for the lock
        Client   ///< doesn't get it when the holder may be waiting for this thread
    };

    class Guard
    {
    public:
        Guard(CameraLock& lock, Work work, Caller caller = Caller::Library)
            : m_lock(lock)
            , m_work(work)
            , m_depth(lock.Acquire(work, caller))
            , m_awaited(m_depth > 0 ? AwaitedThread::Reason::LibraryWork : AwaitedThread::Reason::None)
        {}
        ~Guard()
        {
            if (IsHeld())
                m_lock.Release(m_work);
        }
        Guard(const Guard&) = delete;
        Guard& operator=(const Guard&) = delete;

        bool IsHeld() const { return m_depth > 0; }
        bool IsOutermost() const { return m_depth == 1; }

    private:
        CameraLock& m_lock;
        const Work m_work;
        const int m_depth; // guards of this thread, with this one; 0 without the lock
        const AwaitedThread m_awaited;
    };

private:
    int Acquire(Work work, Caller caller);
    void Release(Work work);

    std::mutex m_mutex; // guards what follows
    std::condition_variable m_changed;
    std::thread::id m_holder;
    int m_depth = 0;
    int m_openingsAndClosings = 0; // among the holder's guards
};

} // namespace Vexmora

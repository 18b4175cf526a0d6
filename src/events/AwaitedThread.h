#pragma once

#include <mutex>

namespace Vexmora {

/// While it exists, the library may be waiting for this thread with the lists of producers, interfaces or cameras held. Client
/// code runs on such threads: logging handlers wherever something is logged, callbacks of features where events arrive. When it
/// asks for these lists it has to make do with what is known.
class AwaitedThread
{
public:
    AwaitedThread() { ++s_marks; }
    ~AwaitedThread() { --s_marks; }
    AwaitedThread(const AwaitedThread&) = delete;
    AwaitedThread& operator=(const AwaitedThread&) = delete;

    static bool IsThis() { return s_marks > 0; }

private:
    inline static thread_local int s_marks = 0;
};

/// Owns nothing on a thread that the holder of the mutex may be waiting for.
template <class Mutex>
[[nodiscard]] std::unique_lock<Mutex> LockUnlessAwaited(Mutex& mutex)
{
    return AwaitedThread::IsThis() ? std::unique_lock<Mutex>() : std::unique_lock(mutex);
}

} // namespace Vexmora

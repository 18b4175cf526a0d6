#pragma once

#include <core/Failure.h>

#include <algorithm>
#include <mutex>
#include <string_view>
#include <utility>

namespace Vexmora {

/// Marks a thread that other threads of the library may be waiting for, as long as the mark exists.
///
/// Clients' callbacks run on such threads and call the library. An operation that would wait in turn looks at the mark first: it
/// does without waiting, or refuses.
class AwaitedThread
{
public:
    /// Why the thread may be waited for. Each reason includes those before it.
    enum class Reason {
        None,
        Callback,    ///< it runs a callback or delivers events: whoever opens or closes a module waits for that
        FeatureLock, ///< it runs a callback inside the lock of a node map: whoever uses a feature waits for that
        LibraryWork  ///< it holds locks of cameras or lists, or makes images: whoever starts or stops waits for that
    };

    explicit AwaitedThread(Reason reason)
        : m_outer(std::exchange(s_reason, std::max(s_reason, reason)))
    {}
    ~AwaitedThread() { s_reason = m_outer; }
    AwaitedThread(const AwaitedThread&) = delete;
    AwaitedThread& operator=(const AwaitedThread&) = delete;

    static Reason GetReason() { return s_reason; }
    static bool IsThis() { return s_reason != Reason::None; }
    static bool HoldsLocks() { return s_reason >= Reason::FeatureLock; }

    /// Refuses an operation that a client has called from a callback, and says why it isn't possible there.
    /// @throws Exception VEXMORA_ERR_BUSY
    [[noreturn]] static void Refuse(const Site& site, std::string_view serial = {});

private:
    inline static constinit thread_local Reason s_reason = Reason::None;
    const Reason m_outer;
};

/// Locks the mutex, except on an awaited thread: the mutex's holder may be waiting for that one.
template <class Mutex>
[[nodiscard]] std::unique_lock<Mutex> LockUnlessAwaited(Mutex& mutex)
{
    return AwaitedThread::IsThis() ? std::unique_lock<Mutex>() : std::unique_lock(mutex);
}

} // namespace Vexmora

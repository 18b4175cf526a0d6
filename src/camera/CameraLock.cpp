#include <camera/CameraLock.h>

namespace Vexmora {

/// Gives how often this thread holds the lock now.
int CameraLock::Acquire(Work work, Caller caller)
{
    const auto isFree = [this] { return m_depth == 0 || m_holder == std::this_thread::get_id(); };
    const auto isAwaited = [this] {
        return AwaitedThread::HoldsLocks() || (AwaitedThread::IsThis() && m_openingsAndClosings > 0);
    };
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [&] { return isFree() || (caller == Caller::Client && isAwaited()); });
    if (!isFree())
        return 0;
    m_holder = std::this_thread::get_id();
    if (work == Work::OpeningOrClosing && m_openingsAndClosings++ == 0)
        m_changed.notify_all();
    return ++m_depth;
}

void CameraLock::Release(Work work)
{
    std::lock_guard lock(m_mutex);
    if (work == Work::OpeningOrClosing)
        --m_openingsAndClosings;
    if (--m_depth == 0)
        m_changed.notify_all();
}

} // namespace Vexmora

#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <optional>
#include <thread>

namespace Vexmora {

/// What the library knows about the end of its process.
///
/// While exit() has the system closed, waits for clients' callbacks are limited, so that one that never returns doesn't keep the
/// other cameras open. A process is cut off from its producers for good in two cases:
/// - It is ending and the library has closed the system. The producers' static objects are destroyed next, while those of the
///   client may still hold cameras and images.
/// - It was forked while a producer was loaded. The devices are the parent's, and none of the threads exist that serve them.
///
/// In a process that is cut off no producer is called, and the calls by which a client lets go return at once.
class ProcessEnd
{
public:
    /// The calling thread is inside exit(). Callbacks that are under way have so much time left, all together.
    static void Begin(std::chrono::milliseconds forCallbacks);
    /// How long a wait for callbacks may still take; no value while the process isn't ending.
    static std::optional<std::chrono::milliseconds> GetTimeLeft();
    /// Whether this thread has called exit(): a callback that it runs will never return.
    static bool IsExiting(std::thread::id thread);

    static bool IsCutOff() { return s_isCutOff.load(std::memory_order_relaxed); }
    static void CutOff() { s_isCutOff = true; }

    /// Keeps an object from ever being destroyed: its destructor would wait for locks and threads that are out of reach.
    static void Abandon(std::shared_ptr<void> object);

private:
    inline static std::atomic<bool> s_isCutOff = false;
};

} // namespace Vexmora

#pragma once

#include <atomic>
#include <memory>

namespace Vexmora {

/// Whether the producers are still within reach. A process is cut off from them for good in two cases:
/// - It is ending and the library has closed the system. The producers' static objects are destroyed next, while those of the
///   client may still hold cameras and images.
/// - It was forked while a producer was loaded. The devices are the parent's, and none of the threads exist that serve them.
///
/// In a process that is cut off no producer is called, and the calls by which a client lets go return at once.
class ProcessEnd
{
public:
    static bool IsCutOff() { return s_isCutOff.load(std::memory_order_relaxed); }
    static void CutOff() { s_isCutOff = true; }

    /// Keeps an object from ever being destroyed: its destructor would wait for locks and threads that are out of reach.
    static void Abandon(std::shared_ptr<void> object);

private:
    inline static std::atomic<bool> s_isCutOff = false;
};

} // namespace Vexmora

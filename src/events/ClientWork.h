#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <list>
#include <optional>
#include <vector>

namespace Vexmora {

/// How long to wait for client code; without a value, as long as it takes.
using Patience = std::optional<std::chrono::milliseconds>;

/// Client code that runs or is about to, and whose end others may wait for: one callback, or the thread of a worker. All of it
/// stands in one table with those who wait, so that no chain of waits leads back to its start.
class ClientWork
{
public:
    enum class WaitResult {
        Ended,
        Skipped, ///< some of the work is the caller's own, waits for the caller's, or has called exit()
        TimedOut
    };

    /// @param subject by which the work is found: a handler, a worker
    explicit ClientWork(const void* subject);
    ClientWork(ClientWork&& other) noexcept;
    ~ClientWork();

    /// The work runs on the calling thread from now on.
    void Begin() const;
    /// Begins unless the flag is set, and gives whether it has. No step of RunWhenIdle comes between the test and the beginning.
    bool BeginUnless(const std::atomic<bool>& isCancelled) const;

    /// Waits for the work of a subject that exists now. When the process ends, the patience is limited (ProcessEnd).
    static WaitResult WaitFor(const void* subject, Patience patience);
    /// Runs `step` at a moment when no work of these subjects runs that WaitFor would wait for; none begins during the step.
    /// Gives false when no such moment has come in time. The step must not start or end any work.
    static bool RunWhenIdle(const std::vector<const void*>& subjects, std::chrono::milliseconds patience,
                            const std::function<void()>& step);

private:
    struct Entry;
    struct Table;

    std::list<Entry>::iterator m_entry;
    bool m_isMoved = false;
};

} // namespace Vexmora

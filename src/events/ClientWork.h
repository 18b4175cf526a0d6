#pragma once

#include <chrono>
#include <list>
#include <optional>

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

    /// Waits for the work of a subject that exists now. When the process ends, the patience is limited (ProcessEnd).
    static WaitResult WaitFor(const void* subject, Patience patience);

private:
    struct Entry;
    struct Table;

    std::list<Entry>::iterator m_entry;
    bool m_isMoved = false;
};

} // namespace Vexmora

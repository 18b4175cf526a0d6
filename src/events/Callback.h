#pragma once

#include <events/ClientWork.h>
#include <events/EventImpl.h>

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

namespace Vexmora {

/// Runs client code on a thread of the library. What it throws is logged with this text and goes no further. Once the
/// process is ending nothing is run: the handlers are about to be destroyed.
void CallClient(const char* complaint, const std::function<void()>& call);
/// For the end of the process: waits for every CallClient that is under way, as long as ProcessEnd allows.
void WaitForAllClientCalls();

/// A client's handler in one list.
struct Registration
{
    /// False once the handler was unregistered, or destroyed without that.
    bool IsActive() const { return !isRemoved && !record.expired(); }

    const EventHandler* handler; ///< to tell handlers apart, never called
    std::weak_ptr<EventImpl> record;
    std::atomic<bool> isRemoved = false;
};

/// A callback of a client's handler, from its announcement to its end. Whoever unregisters the handler waits for it: the client
/// may destroy the handler then.
class Callback
{
public:
    explicit Callback(std::shared_ptr<const Registration> registration);

    /// Does nothing when the handler isn't registered any more.
    /// @param event what the handler's getters answer meanwhile on this thread
    void Run(const std::function<void()>& call, const std::shared_ptr<const DeviceEvent>& event = {}) const;

    /// Runs a callback on a thread of its own. Only whoever unregisters the handler waits for that thread.
    static void Start(std::shared_ptr<const Registration> registration, std::function<void()> call);

    /// Returns when the callbacks of a handler that are under way now have ended. Inside one of them it returns at once, and it
    /// doesn't wait for one that is itself waiting for the caller's: handlers may unregister each other.
    static void WaitFor(const EventHandler* handler);
    /// Unregisters handlers: `drop` takes them out of their list, and afterwards none of their callbacks runs, as with WaitFor.
    /// A thread that holds locks can't wait for a callback, which may need them: it drops the handlers between two callbacks.
    /// @throws Exception VEXMORA_ERR_BUSY: this thread holds locks and a callback is under way; `drop` wasn't called
    static void Unregister(const std::vector<const EventHandler*>& handlers, const std::function<void()>& drop);

    /// The event that this thread's callback of the handler is about; null outside.
    static const DeviceEvent* GetEvent(const EventImpl& handler);

private:
    std::shared_ptr<const Registration> m_registration;
    ClientWork m_work;
};

} // namespace Vexmora

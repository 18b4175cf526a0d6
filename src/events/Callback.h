#pragma once

#include "EventImpl.h"

#include <functional>
#include <memory>

namespace Vexmora {

/// Runs client code on a thread of the library. What it throws is logged with this text and goes no further.
void CallClient(const char* complaint, const std::function<void()>& call);

/// A callback of a client's handler, from its announcement to its end. Whoever unregisters the handler waits for it: the client
/// may destroy the handler then.
class Callback
{
public:
    explicit Callback(std::shared_ptr<EventImpl> handler);
    Callback(Callback&&) = default;
    ~Callback();

    /// @param event what the handler's getters answer meanwhile on this thread
    void Run(const std::function<void()>& call, const DeviceEvent* event = nullptr) const;

    /// Runs it on a thread of its own, which nobody waits for but whoever unregisters the handler.
    static void Start(const std::shared_ptr<EventImpl>& handler, std::function<void()> call);

    /// Whether this thread runs a callback of the handler.
    static bool IsInside(const EventImpl& handler);
    /// The event that the callback is about; null outside.
    static const DeviceEvent* GetEvent(const EventImpl& handler);

private:
    std::shared_ptr<EventImpl> m_handler; // null when moved from
};

} // namespace Vexmora

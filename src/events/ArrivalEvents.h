#pragma once

#include <events/ClientHandlers.h>
#include <events/EventProcessor.h>

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

namespace Vexmora {

enum class ListChange { Arrival, Removal };

/// A producer's events for cameras or interfaces that come and go, and the clients' handlers for them. The owner is told first;
/// it finds the object behind the ID and fires the clients' callbacks with it.
template <class Kind>
class ArrivalEvents
{
public:
    using Handle = typename Kind::Handle;
    /// Called for one change after another, on a thread that does nothing else.
    using OnChange = std::function<void(ListChange change, const std::string& id)>;

    /// The callbacks that a handler has.
    struct Target
    {
        typename Kind::ArrivalHandler* arrival; // null when the handler has no such callback
        typename Kind::RemovalHandler* removal;
    };
    using Clients = ClientHandlers<Target>;

    ArrivalEvents(const ModuleHandle& module, OnChange onChange);

    /// The first change may be told before this returns.
    /// @throws Exception with the producer's code: it has no such events
    void Start();
    void Stop() { m_processor.Stop(); }

    /// Whether clients can register. "Pendrake2" producers take handlers for cameras, but send no events.
    bool IsRegistered() const { return m_isRegistered; }
    /// Whether the producer sends an event for every change. Else it has to be polled.
    bool IsLive() const { return m_processor.IsRunning(); }

    static Target TargetOf(EventHandler& handler);
    Clients& GetClients() { return m_clients; }
    void RegisterEventHandler(EventHandler& handler) { m_clients.Add(handler, TargetOf(handler)); }
    /// Returns when no callback of the handler is under way, unless it is called by one. Call it without a lock.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered
    void UnregisterEventHandler(EventHandler& handler) { m_clients.Remove(handler); }
    bool HasUserCallbacks() const { return !m_clients.IsEmpty(); }

    /// Calls each handler on a thread of its own and doesn't wait for them.
    void FireUserCallbacks(ListChange change, const Handle& object);

    /// Runs a step once every handler that was fired for a removal has returned: here, or on the thread of the last one. It may
    /// run when this object has gone.
    void AfterRemovals(std::function<void()> step);

private:
    struct Removals;

    const std::string m_producerId;
    std::atomic<bool> m_isRegistered = false;
    Clients m_clients;
    std::mutex m_mutex;                   // guards the pointer
    std::shared_ptr<Removals> m_removals; // shared by the callbacks under way
    EventProcessor m_processor;
};

struct DeviceArrivals
{
    using ArrivalHandler = IDeviceArrivalEventHandler;
    using RemovalHandler = IDeviceRemovalEventHandler;
    using Handle = CameraPtr;
    static constexpr auto onArrival = &ArrivalHandler::OnDeviceArrival;
    static constexpr auto onRemoval = &RemovalHandler::OnDeviceRemoval;
};

struct InterfaceArrivals
{
    using ArrivalHandler = IInterfaceArrivalEventHandler;
    using RemovalHandler = IInterfaceRemovalEventHandler;
    using Handle = InterfacePtr;
    static constexpr auto onArrival = &ArrivalHandler::OnInterfaceArrival;
    static constexpr auto onRemoval = &RemovalHandler::OnInterfaceRemoval;
};

/// Cameras on an interface.
using DeviceArrivalEvents = ArrivalEvents<DeviceArrivals>;
/// Interfaces of a producer.
using InterfaceArrivalEvents = ArrivalEvents<InterfaceArrivals>;

extern template class ArrivalEvents<DeviceArrivals>;
extern template class ArrivalEvents<InterfaceArrivals>;

} // namespace Vexmora

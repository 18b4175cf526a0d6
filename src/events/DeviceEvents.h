#pragma once

#include <events/EventProcessor.h>

#include <vexmora/EventHandlers.h>
#include <vexmora/GenApi/NodeMap.h>

#include <memory>
#include <string>

namespace Vexmora {

/// The events that a camera sends. They bring the features of the attached node map up to date; then the clients' handlers are
/// told, one after another on one thread.
class DeviceEvents
{
public:
    /// @param device the device module
    explicit DeviceEvents(const ModuleHandle& device);
    /// Handlers that are still registered are unregistered.
    ~DeviceEvents();

    /// @throws Exception with the producer's code: it doesn't offer device events
    void Start() { m_processor.Start(); }
    /// No more events: the device is about to be closed. Handlers stay registered until they are unregistered.
    void Stop() { m_processor.Stop(); }

    /// Attaches the camera's own features, which also name its events. Disconnect the node map before its port is destroyed: an
    /// event may still be on its way into it.
    /// @throws Exception: one is attached already
    void AttachNodeMap(GenApi::INodeMap& nodeMap);
    /// @throws Exception: none is attached
    void DetachNodeMap();

    /// Registers a DeviceEventHandler for every event, or for the one of this name ("EventExposureEnd"). Without a node map names
    /// mean nothing.
    /// @throws Exception: it is no DeviceEventHandler, has a name already, or there is no such event
    void RegisterEventHandler(EventHandler& handler, const std::string& eventName = {});
    /// Returns when no callback of the handler is under way, unless it is called by one. Call it without a lock.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: it isn't registered
    void UnregisterEventHandler(EventHandler& handler);
    bool HasUserCallbacks() const;

private:
    struct Delivery;

    const std::shared_ptr<Delivery> m_delivery; // shared with the processor: a callback may destroy this object
    EventProcessor m_processor;
};

} // namespace Vexmora

#include <events/DeviceEvents.h>

#include <events/CallbackWorker.h>
#include <events/ClientHandlers.h>

#include <GenApi/Features.h>
#include <core/AwaitedThread.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <vexmora/GenApi/EventAdapter.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>
#include <optional>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

using GenApi::INodeMap;

namespace {

/// What a camera's node map tells about its events.
struct Features
{
    explicit Features(INodeMap& nodeMap);

    GenApi::CEventAdapterGeneric adapter;
    size_t headSize;                       // of an event message, before its payload
    std::map<uint64_t, std::string> names; // by the number of the event
};

size_t HeadSizeOf(const INodeMap& nodeMap)
{
    const bool isGigEVision = GenApi::Find<GenApi::IInteger>(&nodeMap, "GevCurrentIPAddress");
    return isGigEVision ? 16 : 12;
}

std::map<uint64_t, std::string> NamesIn(const INodeMap& nodeMap)
{
    std::map<uint64_t, std::string> names;
    const auto selector = GenApi::Find<GenApi::IEnumeration>(&nodeMap, "EventSelector");
    if (!selector)
        return names;
    GenICam::gcstring_vector events;
    selector->GetSymbolics(events);
    events.push_back("Test"); // every camera can send it, none lists it
    for (const gcstring& event : events) {
        const GenApi::INode* port = nodeMap.GetNode("Event" + event + "Port");
        if (!port)
            port = nodeMap.GetNode("event" + event + "Port");
        if (port)
            names[std::strtoull(port->GetEventID().c_str(), nullptr, 16)] = ("Event" + event).c_str();
    }
    return names;
}

Features::Features(INodeMap& nodeMap)
    : adapter(&nodeMap)
    , headSize(HeadSizeOf(nodeMap))
    , names(NamesIn(nodeMap))
{}

struct Target
{
    IDeviceEventHandler* handler;
    std::optional<uint64_t> eventId; // set when the handler wants this event alone
};

using Clients = ClientHandlers<Target>;

/// Resets the type of a handler that was registered for one named event, so that it can be registered again.
void ForgetName(EventImpl& handler)
{
    if (handler.GetEventType() == VEXMORA_EVENT_DEVICE_EVENT_NAMED)
        handler.SetEventType(VEXMORA_EVENT_DEVICE_EVENT);
}

} // namespace

struct DeviceEvents::Delivery
{
    /// One handler that is to be told of one event.
    struct Task
    {
        std::shared_ptr<Clients::Entry> client;
        std::shared_ptr<const DeviceEvent> event;
    };

    void Deliver(const EventData& data);
    static void Call(const Task& task);

    std::shared_ptr<Features> GetFeatures() const
    {
        std::lock_guard lock(mutex);
        return features;
    }

    mutable std::mutex mutex;           // guards the pointer
    std::shared_ptr<Features> features; // null while no node map is attached
    Clients clients;
    CallbackWorker<Task> worker{Call};
};

void DeviceEvents::Delivery::Deliver(const EventData& data)
{
    const std::vector<uint8_t> message = data.GetMessage();
    const auto event = std::make_shared<DeviceEvent>();
    event->id = data.GetNumber();
    if (const std::shared_ptr<Features> attached = GetFeatures()) {
        if (const auto name = attached->names.find(event->id); name != attached->names.end())
            event->name = name->second;
        event->payload.assign(message.begin() + ptrdiff_t(std::min(attached->headSize, message.size())), message.end());
        DeliverSafely([&] { attached->adapter.DeliverMessage(message.data(), unsigned(message.size()), event->id); });
    }
    for (const auto all = clients.GetAll(); const auto& client : *all)
        if (client->target.eventId.value_or(event->id) == event->id)
            worker.Push({client, event});
}

void DeviceEvents::Delivery::Call(const Task& task)
{
    const AwaitedThread awaited(AwaitedThread::Reason::Callback); // closing the device waits for the worker
    Callback(task.client).Run([&] { task.client->target.handler->OnDeviceEvent(task.event->name.c_str()); }, task.event);
}

DeviceEvents::DeviceEvents(const ModuleHandle& device)
    : m_delivery(std::make_shared<Delivery>())
    , m_processor(
          device, EVENT_REMOTE_DEVICE, [delivery = m_delivery](const EventData& data) { delivery->Deliver(data); },
          EventProcessor::AtStop::GiveUp)
{}

DeviceEvents::~DeviceEvents()
{
    for (const auto clients = m_delivery->clients.GetAll(); const auto& client : *clients) {
        m_delivery->clients.Drop(client->handler);
        if (const auto record = client->record.lock())
            ForgetName(*record);
    }
}

void DeviceEvents::AttachNodeMap(INodeMap& nodeMap)
{
    auto features = std::make_shared<Features>(nodeMap);
    std::lock_guard lock(m_delivery->mutex);
    if (m_delivery->features)
        Raise(here.At("AttachNodeMap"), VEXMORA_ERR_RESOURCE_IN_USE, ErrorMessages::ParameterAlreadySet("NodeMap"));
    m_delivery->features = std::move(features);
}

void DeviceEvents::DetachNodeMap()
{
    std::shared_ptr<Features> features;
    {
        std::lock_guard lock(m_delivery->mutex);
        features.swap(m_delivery->features);
    }
    if (!features)
        Raise(here.At("DetachNodeMap"), VEXMORA_ERR_ERROR, "Nodemap was not attached.");
}

void DeviceEvents::RegisterEventHandler(EventHandler& handler, const std::string& eventName)
{
    m_processor.Start(); // the start may have failed when the device was opened
    const Site site = here.At("RegisterEventHandler");
    auto* const deviceHandler = dynamic_cast<IDeviceEventHandler*>(&handler);
    if (!deviceHandler || handler.GetEventType() != VEXMORA_EVENT_DEVICE_EVENT)
        Raise(site, VEXMORA_ERR_RESOURCE_IN_USE, "EventHandler of different type is already registered with this processor");

    Target target{deviceHandler, std::nullopt};
    const std::shared_ptr<Features> features = m_delivery->GetFeatures();
    if (features && !eventName.empty()) {
        const auto named = std::find_if(features->names.begin(), features->names.end(),
                                        [&](const auto& each) { return each.second == eventName; });
        if (named == features->names.end())
            Raise(site, VEXMORA_ERR_NOT_AVAILABLE, "Unable to register event. Event '" + eventName + "' not found.");
        target.eventId = named->first;
        handler.SetEventType(VEXMORA_EVENT_DEVICE_EVENT_NAMED);
        EventHandlerInternal::GetImpl(handler)->SetEvent(std::make_shared<DeviceEvent>(DeviceEvent{named->first, eventName, {}}));
    }
    m_delivery->clients.Add(handler, target);
}

void DeviceEvents::UnregisterEventHandler(EventHandler& handler)
{
    m_delivery->clients.Remove(handler);
    ForgetName(*EventHandlerInternal::GetImpl(handler));
}

bool DeviceEvents::HasUserCallbacks() const { return !m_delivery->clients.IsEmpty(); }

} // namespace Vexmora

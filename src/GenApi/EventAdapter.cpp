#include <vexmora/GenApi/EventAdapter.h>

#include <GenApi/Forwarder.h>
#include <platform/features/Events.h>

namespace Vexmora::GenApi {

namespace {

constexpr Forwarder<Gc::CEventAdapter> base{"event adapter", "GenApi\\EventAdapter.cpp", "Vexmora::GenApi::CEventAdapter::"};
constexpr Forwarder<Gc::CEventAdapterGeneric> generic{"CEventAdapterGeneric", "GenApi\\EventAdapterGeneric.cpp",
                                                      "Vexmora::GenApi::CEventAdapterGeneric::"};
constexpr Forwarder<Gc::CEventAdapterGEV> gev{"CEventAdapterGEV", "GenApi\\EventAdapterGEV.cpp",
                                              "Vexmora::GenApi::CEventAdapterGEV::"};
constexpr Forwarder<Gc::CEventAdapterU3V> u3v{"CEventAdapterU3V", "GenApi\\EventAdapterU3V.cpp",
                                              "Vexmora::GenApi::CEventAdapterU3V::"};
constexpr Forwarder<Gc::CEventAdapter1394> ieee1394{"CEventAdapter1394", "GenApi\\EventAdapter1394.cpp",
                                                    "Vexmora::GenApi::CEventAdapter1394::"};

template <class Adapter>
std::shared_ptr<Adapter> MakeAdapter(const Forwarder<Adapter>& forwarder, Operation constructor, const INodeMap* nodeMap)
{
    return Translate(forwarder.At(constructor), [&] { return std::make_shared<Adapter>(LayerOf(nodeMap).get()); });
}

template <class Adapter, class... Args>
void Deliver(const Forwarder<Adapter>& forwarder, const std::shared_ptr<Gc::CEventAdapter>& adapter, Operation operation,
             Args... args)
{
    forwarder.Run(adapter, operation, [&](Adapter& target, const auto&) { target.DeliverMessage(args...); });
}

template <class Adapter, class... Args>
void DeliverRecord(const Forwarder<Adapter>& forwarder, const std::shared_ptr<Gc::CEventAdapter>& adapter, Args... args)
{
    forwarder.Run(adapter, "DeliverEventMessage", [&](Adapter& target, const auto&) { target.DeliverEventMessage(args...); });
}

} // namespace

void CEventAdapter::AttachNodeMap(INodeMap* nodeMap)
{
    base.Call(m_adapter, "AttachNodeMap", &Gc::CEventAdapter::AttachNodeMap, LayerOf(nodeMap).get());
}

void CEventAdapter::DetachNodeMap() { base.Call(m_adapter, "DetachNodeMap", &Gc::CEventAdapter::DetachNodeMap); }

void CEventAdapter::DeliverMessage(const unsigned char* message, unsigned int length)
{
    Deliver(base, m_adapter, "DeliverMessage", message, length);
}

CEventAdapterGeneric::CEventAdapterGeneric(INodeMap* nodeMap)
{
    m_adapter = MakeAdapter(generic, "CEventAdapterGeneric", nodeMap);
}

void CEventAdapterGeneric::DeliverMessage(const unsigned char* message, unsigned int length)
{
    Deliver(generic, m_adapter, "DeliverMessage", message, length);
}

void CEventAdapterGeneric::DeliverMessage(const unsigned char* message, unsigned int length, unsigned long long eventId)
{
    Deliver(generic, m_adapter, "DeliverMessage", message, length, uint64_t(eventId));
}

void CEventAdapterGeneric::DeliverMessage(const unsigned char* message, unsigned int length, const gcstring& eventId)
{
    Deliver(generic, m_adapter, "DeliverMessage", message, length, ToLayer(eventId));
}

CEventAdapterGEV::CEventAdapterGEV(INodeMap* nodeMap) { m_adapter = MakeAdapter(gev, "CEventAdapterGEV", nodeMap); }

void CEventAdapterGEV::DeliverMessage(const unsigned char* message, unsigned int length)
{
    Deliver(gev, m_adapter, "DeliverMessage", message, length);
}

void CEventAdapterGEV::DeliverEventMessage(const GVCP_EVENT_REQUEST* message) { DeliverRecord(gev, m_adapter, message); }

void CEventAdapterGEV::DeliverEventMessage(const GVCP_EVENTDATA_REQUEST* message) { DeliverRecord(gev, m_adapter, message); }

CEventAdapterU3V::CEventAdapterU3V(INodeMap* nodeMap) { m_adapter = MakeAdapter(u3v, "CEventAdapterU3V", nodeMap); }

void CEventAdapterU3V::DeliverMessage(const unsigned char* message, unsigned int length)
{
    Deliver(u3v, m_adapter, "DeliverMessage", message, length);
}

void CEventAdapterU3V::DeliverEventMessage(const U3V_EVENT_MESSAGE* message) { DeliverRecord(u3v, m_adapter, message); }

CEventAdapter1394::CEventAdapter1394(INodeMap* nodeMap) { m_adapter = MakeAdapter(ieee1394, "CEventAdapter1394", nodeMap); }

void CEventAdapter1394::DeliverMessage(const unsigned char* message, unsigned int length)
{
    Deliver(ieee1394, m_adapter, "DeliverMessage", message, length);
}

void CEventAdapter1394::DeliverEventMessage(EventData1394& event, unsigned int length)
{
    DeliverRecord(ieee1394, m_adapter, event, length);
}

} // namespace Vexmora::GenApi

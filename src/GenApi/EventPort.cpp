#include <vexmora/GenApi/EventPort.h>

#include <GenApi/Forwarder.h>
#include <platform/features/Events.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::CEventPort> port{"CEventPort", "GenApi\\EventPort.cpp", "Vexmora::GenApi::CEventPort::"};

CEventPort::CEventPort(INode* node)
{
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(node);
    m_event = Translate(port.At("CEventPort"), [&] { return std::make_shared<Gc::CEventPort>(InterfaceOf<Gc::INode>(bound)); });
}

_EAccessMode CEventPort::GetAccessMode() const { return port.Call(m_event, "GetAccessMode", &Gc::CEventPort::GetAccessMode); }

_EInterfaceType CEventPort::GetPrincipalInterfaceType() const
{
    return port.Call(m_event, "GetPrincipalInterfaceType", &Gc::CEventPort::GetPrincipalInterfaceType);
}

void CEventPort::Read(void* buffer, int64_t address, int64_t length)
{
    port.Call(m_event, "Read", &Gc::CEventPort::Read, buffer, address, length);
}

void CEventPort::Write(const void* buffer, int64_t address, int64_t length)
{
    port.Call(m_event, "Write", &Gc::CEventPort::Write, buffer, address, length);
}

void CEventPort::SetPortImpl(IPort*)
{
    Raise(port.At("SetPortImpl"), VEXMORA_ERR_INVALID_HANDLE, ErrorMessages::ParameterAlreadySet("CEventPort"));
}

void CEventPort::InvalidateNode() { port.Call(m_event, "InvalidateNode", &Gc::CEventPort::InvalidateNode); }

bool CEventPort::AttachNode(INode* node)
{
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(node);
    return port.Call(m_event, "AttachNode", &Gc::CEventPort::AttachNode, InterfaceOf<Gc::INode>(bound));
}

void CEventPort::DetachNode() { port.Call(m_event, "DetachNode", &Gc::CEventPort::DetachNode); }

void CEventPort::AttachEvent(uint8_t* data, int64_t length)
{
    port.Call(m_event, "AttachEvent", &Gc::CEventPort::AttachEvent, data, length);
}

void CEventPort::DetachEvent() { port.Call(m_event, "DetachEvent", &Gc::CEventPort::DetachEvent); }

int CEventPort::GetEventIDLength() { return port.Call(m_event, "GetEventIDLength", &Gc::CEventPort::GetEventIDLength); }

bool CEventPort::CheckEventID(uint8_t* id, int length)
{
    return port.Run(m_event, "CheckEventID",
                    [&](Gc::CEventPort& target, const auto&) { return target.CheckEventID(id, length); });
}

bool CEventPort::CheckEventID(uint64_t id)
{
    return port.Run(m_event, "CheckEventID", [&](Gc::CEventPort& target, const auto&) { return target.CheckEventID(id); });
}

} // namespace Vexmora::GenApi

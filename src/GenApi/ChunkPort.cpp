/*
 * Forwards to a GenICam chunk port, which m_chunk holds, and connects it to a port of the node
 * map. m_hasNode remembers whether the port last given is also a node, since the questions about
 * access mode and interface type need one. SetPortImpl makes a new chunk port, whereas AttachPort
 * keeps the present one and connects it to another port.
 */
#include <vexmora/GenApi/ChunkPort.h>

#include <GenApi/Forwarder.h>
#include <platform/features/Chunks.h>

namespace Vexmora::GenApi {

namespace {

constexpr Forwarder<Gc::CChunkPort> port{"Port", "GenApi\\ChunkPort.cpp", "Vexmora::GenApi::CChunkPort::"};

// False for null as well, since the cast of a null pointer gives null.
bool IsNode(IPort* port) { return dynamic_cast<INode*>(port) != nullptr; }

} // namespace

CChunkPort::CChunkPort(IPort* attached) { SetPortImpl(attached); }

void CChunkPort::RequireNode(const char* operation) const
{
    if (!m_hasNode)
        port.RaiseUnbound(operation);
}

_EAccessMode CChunkPort::GetAccessMode() const
{
    RequireNode("GetAccessMode");
    return port.Call(m_chunk, "GetAccessMode", &Gc::CChunkPort::GetAccessMode);
}

_EInterfaceType CChunkPort::GetPrincipalInterfaceType() const
{
    RequireNode("GetPrincipalInterfaceType");
    return port.Call(m_chunk, "GetPrincipalInterfaceType", &Gc::CChunkPort::GetPrincipalInterfaceType);
}

void CChunkPort::Read(void* buffer, int64_t address, int64_t length)
{
    port.Call(m_chunk, "Read", &Gc::CChunkPort::Read, buffer, address, length);
}

void CChunkPort::Write(const void* buffer, int64_t address, int64_t length)
{
    port.Call(m_chunk, "Write", &Gc::CChunkPort::Write, buffer, address, length);
}

void CChunkPort::SetPortImpl(IPort* attached)
{
    // With a node attached the call is refused, until DetachPort clears the flag.
    if (m_hasNode)
        port.RaiseUnbound("SetPortImpl");
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(attached);
    // The old chunk port is replaced, and a chunk attached to it is not carried over. `bound`
    // keeps the node alive during the construction.
    m_chunk = Translate(port.At("SetPortImpl"), [&] { return std::make_shared<Gc::CChunkPort>(InterfaceOf<Gc::IPort>(bound)); });
    // Judged by the client's object and not by `bound`, so a node that is unbound counts too.
    m_hasNode = IsNode(attached);
}

void CChunkPort::InvalidateNode() { port.Call(m_chunk, "InvalidateNode", &Gc::CChunkPort::InvalidateNode); }

bool CChunkPort::AttachPort(IPort* attached)
{
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(attached);
    // Null leaves the flag as it was.
    if (attached)
        m_hasNode = IsNode(attached); // also when it is refused
    return port.Call(m_chunk, "AttachPort", &Gc::CChunkPort::AttachPort, InterfaceOf<Gc::IPort>(bound));
}

void CChunkPort::DetachPort()
{
    port.Call(m_chunk, "DetachPort", &Gc::CChunkPort::DetachPort);
    // Cleared after the call, so the flag stays set if detaching throws.
    m_hasNode = false;
}

void CChunkPort::AttachChunk(uint8_t* buffer, int64_t offset, int64_t length, bool cache)
{
    port.Call(m_chunk, "AttachChunk", &Gc::CChunkPort::AttachChunk, buffer, offset, length, cache);
}

void CChunkPort::DetachChunk() { port.Call(m_chunk, "DetachChunk", &Gc::CChunkPort::DetachChunk); }
void CChunkPort::UpdateBuffer(uint8_t* buffer) { port.Call(m_chunk, "UpdateBuffer", &Gc::CChunkPort::UpdateBuffer, buffer); }
void CChunkPort::ClearCache() { port.Call(m_chunk, "ClearCache", &Gc::CChunkPort::ClearCache); }
int CChunkPort::GetChunkIDLength() { return port.Call(m_chunk, "GetChunkIDLength", &Gc::CChunkPort::GetChunkIDLength); }

bool CChunkPort::CheckChunkID(uint8_t* id, int length)
{
    // CheckChunkID is overloaded for bytes and for a number, so a plain member pointer would be
    // ambiguous; the lambda lets the arguments choose.
    return port.Run(m_chunk, "CheckChunkID",
                    [&](Gc::CChunkPort& target, const auto&) { return target.CheckChunkID(id, length); });
}

bool CChunkPort::CheckChunkID(uint64_t id)
{
    return port.Run(m_chunk, "CheckChunkID", [&](Gc::CChunkPort& target, const auto&) { return target.CheckChunkID(id); });
}

} // namespace Vexmora::GenApi

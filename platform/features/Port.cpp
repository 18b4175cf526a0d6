/*
 * Passes reads and writes from the feature tree to a connected port and can record the writes in a
 * list. The public Read and Write take the map's lock and then use ReadBytes and WriteBytes, which
 * expect it to be held. These two and OwnMode call the port inside a PortCall, so that changes the
 * port makes to the map in turn are settled with the client's operation.
 */
#include <platform/features/Port.h>

#include <platform/features/Loader.h>
#include <platform/features/Numbers.h>

#include <cstring>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::RuntimeException;

void PortNode::Read(void* buffer, int64_t address, int64_t length)
{
    Map().Read([&] { ReadBytes(buffer, address, length); });
}

void PortNode::Write(const void* buffer, int64_t address, int64_t length)
{
    Map().Change([&] {
        WriteBytes(buffer, address, length);
        // The write went past the registers, whose caches may still hold the old bytes.
        Map().ForgetBytes(address, length);
    });
}

void PortNode::SetPortImpl(IPort* port)
{
    // Each access would otherwise call itself without end.
    if (port == this)
        Throw<InvalidArgumentException>("Port ", Name(), " can't be connected to itself");
    Map().Read([&] {
        // Null is allowed and disconnects the node: Connected then throws.
        m_port = port;
        Map().InvalidateQuietly(*this);
        // A port learns here which node it serves. Another port node has its own port and mustn't lose it.
        auto* const construct = dynamic_cast<IPortConstruct*>(port);
        if (construct && !dynamic_cast<PortNode*>(port))
            construct->SetPortImpl(this);
    });
}

_EYesNo PortNode::GetSwapEndianess() { return m_swapsEndianess ? _EYesNo::Yes : _EYesNo::No; }

gcstring PortNode::GetChunkID() const
{
    // Without a linked node the ID is the description's own text; otherwise it is the node's
    // current value in hexadecimal.
    if (!m_chunkId)
        return Property("ChunkID");
    return Map().Read([&] { return FormatInteger(m_chunkId->Integer(), _ERepresentation::HexNumber); });
}

_EYesNo PortNode::CacheChunkData() const
{
    return std::strcmp(Property("CacheChunkData"), "Yes") == 0 ? _EYesNo::Yes : _EYesNo::No;
}

void PortNode::Replay(IPortWriteList* list, bool invalidate)
{
    if (!list)
        Throw<InvalidArgumentException>("Port ", Name(), " got no write list to replay");
    Map().Change([&] {
        if (invalidate)
            MarkInvalid(); // also when the replay fails half-way
        // The list gets the connected port, not this node, so replayed writes bypass WriteBytes
        // and this node doesn't record them.
        list->Replay(&Connected());
    });
}

void PortNode::StartRecording(IPortWriteList* list)
{
    Map().Read([&] {
        if (!list || m_recording)
            Throw<RuntimeException>("Port ", Name(), list ? " is recording already" : " got no write list to record into");
        // A plain pointer: the list must live until StopRecording or Disconnect clears it.
        m_recording = list;
    });
}

void PortNode::StopRecording()
{
    Map().Read([&] { m_recording = nullptr; });
}

IPort& PortNode::Connected() const
{
    if (!m_port)
        Throw<AccessException>("Port ", Name(), " is not connected");
    return *m_port;
}

void PortNode::Disconnect()
{
    m_port = nullptr;
    m_recording = nullptr;
}

void PortNode::ReadBytes(void* buffer, int64_t address, int64_t length)
{
    // Comes before the length check, so even an empty read throws when nothing is connected.
    IPort& port = Connected();
    if (length == 0) // devices refuse to read nothing
        return;
    const NodeMap::PortCall call(Map());
    port.Read(buffer, address, length);
}

void PortNode::WriteBytes(const void* buffer, int64_t address, int64_t length)
{
    {
        IPort& port = Connected();
        const NodeMap::PortCall call(Map());
        port.Write(buffer, address, length);
    }
    // Reached once the port has taken the write; if it throws, nothing is recorded.
    if (m_recording)
        m_recording->Write(buffer, address, length);
}

_EAccessMode PortNode::OwnMode(bool)
{
    const NodeMap::PortCall call(Map());
    const _EAccessMode mode = m_port ? m_port->GetAccessMode() : NA;
    // Remember sees the raised count and doesn't keep the result, so the next query asks the port
    // again.
    if (mode == NI || mode == NA)
        Map().TouchUncached(); // a port doesn't tell when it becomes available again
    return mode;
}

void PortNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    // A Read link, because GetChunkID takes its value from that node.
    if (name == "pChunkID")
        m_chunkId = loader.Link(*this, element.child_value(), LinkKind::Read);
    else if (name == "SwapEndianess")
        m_swapsEndianess = std::strcmp(element.child_value(), "Yes") == 0;
    else
        Node::Load(name, element, loader);
}

void PortNode::Finish(Loader& loader) { loader.AddPort(*this); }

} // namespace GenApi_3_0

/*
 * Forwards port operations to the GenApi layer through constant Forwarder objects, which carry the
 * interface and the class name to report under. Calls go through m_port, a handle kept beside the
 * node's own m_handle, so that SetPortImpl can point the port at another node's target.
 * SetReference binds the port and then the base node. Write lists are unwrapped to the layer's own
 * list before use, and recording is started and stopped through the bound node's map.
 */
#include <vexmora/GenApi/PortNode.h>

#include <GenApi/Forwarder.h>

namespace Vexmora::GenApi {

namespace {

template <class Interface>
constexpr Forwarder<Interface> port{"PortNode", "GenApi\\PortNode.cpp", "Vexmora::GenApi::PortNode::"};
constexpr Forwarder<Gc::IPortReplay> replay{"PortReplay", "GenApi\\PortReplay.cpp", "Vexmora::GenApi::PortReplay::"};
constexpr Forwarder<Gc::IPortRecorder> recorder{"PortRecorder", "GenApi\\PortRecorder.cpp", "Vexmora::GenApi::PortRecorder::"};

using Handle = std::shared_ptr<Node::NodeImpl>;

template <class Interface>
std::shared_ptr<Gc::IPortWriteList> RequireList(const Forwarder<Interface>& forwarder, Operation operation,
                                                const IPortWriteList* list)
{
    // Null comes back both for a null list and for a list that isn't the library's own
    // CPortWriteList; the two are reported alike.
    std::shared_ptr<Gc::IPortWriteList> layer = LayerOf(list);
    if (!layer)
        forwarder.RaiseUnbound(operation);
    return layer;
}

// The three classes do these alike, each under its own name.

void ReplayAs(const Forwarder<Gc::IPortReplay>& forwarder, const Handle& handle, IPortWriteList* list, bool invalidate)
{
    // The list is unwrapped before the call starts, and the temporary shared pointer keeps it
    // alive until Replay returns.
    forwarder.Call(handle, "Replay", &Gc::IPortReplay::Replay, RequireList(forwarder, "Replay", list).get(), invalidate);
}

void StartRecordingAs(const Forwarder<Gc::IPortRecorder>& forwarder, const Handle& handle, IPortWriteList* list)
{
    forwarder.Run(handle, "StartRecording", [&](Gc::IPortRecorder& target, const BoundNode& bound) {
        // Hands over the shared pointer itself, not a raw one as Replay does, because recording
        // goes on after this call has returned.
        bound.Map().StartRecording(target, RequireList(forwarder, "StartRecording", list));
    });
}

void StopRecordingAs(const Forwarder<Gc::IPortRecorder>& forwarder, const Handle& handle)
{
    forwarder.Run(handle, "StopRecording",
                  [](Gc::IPortRecorder& target, const BoundNode& bound) { bound.Map().StopRecording(target); });
}

} // namespace

PortNode::PortNode()
    : m_port(std::make_shared<NodeImpl>())
{}

// Here the port and the node share one handle, so binding either is seen by both; the default
// constructor gives the port a handle of its own.
PortNode::PortNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
    , m_port(m_handle)
{}

void PortNode::Read(void* buffer, int64_t address, int64_t length)
{
    port<Gc::IPort>.Call(m_port, "Read", &Gc::IPort::Read, buffer, address, length);
}

void PortNode::Write(const void* buffer, int64_t address, int64_t length)
{
    port<Gc::IPort>.Call(m_port, "Write", &Gc::IPort::Write, buffer, address, length);
}

_EYesNo PortNode::GetSwapEndianess()
{
    return port<Gc::IPortConstruct>.Call(m_port, "GetSwapEndianess", &Gc::IPortConstruct::GetSwapEndianess);
}

gcstring PortNode::GetChunkID() const { return port<Gc::IChunkPort>.Call(m_port, "GetChunkID", &Gc::IChunkPort::GetChunkID); }

_EYesNo PortNode::CacheChunkData() const
{
    return port<Gc::IChunkPort>.Call(m_port, "CacheChunkData", &Gc::IChunkPort::CacheChunkData);
}

void PortNode::Replay(IPortWriteList* list, bool invalidate)
{
    // A null list is ignored here, and with it the request to invalidate. PortReplay::Replay has
    // no such check, so there a null list raises an error.
    if (list)
        ReplayAs(port<Gc::IPortReplay>, m_port, list, invalidate);
}

void PortNode::StartRecording(IPortWriteList* list) { StartRecordingAs(port<Gc::IPortRecorder>, m_port, list); }

void PortNode::StopRecording() { StopRecordingAs(port<Gc::IPortRecorder>, m_port); }

void PortNode::SetPortImpl(IPort* other)
{
    // The cast also gives null for a null argument, so a missing port and a foreign one both raise
    // the error.
    const auto* node = dynamic_cast<PortNode*>(other);
    if (!node)
        port<Gc::IPort>.RaiseUnbound("SetPortImpl");
    // Takes what the other port's handle is bound to now, which need not be the node that the
    // other wrapper itself refers to.
    m_port->Replace(node->m_port->Get());
}

void PortNode::SetReference(INode* node)
{
    m_port->Bind(BoundNodeOf(node));
    Node::SetReference(node);
}

// A port that isn't a node as well becomes null here, and is then handled like a null reference.
void PortNode::SetReference(IPort* other) { SetReference(dynamic_cast<INode*>(other)); }
void PortNode::SetReference(IChunkPort* other) { SetReference(static_cast<IPort*>(other)); }

void PortReplay::SetReference(IPort* other)
{
    // Null leaves the present binding as it is, unlike PortNode::SetReference, which passes null
    // on.
    if (!other)
        return;
    const auto* node = dynamic_cast<PortNode*>(other);
    if (!node)
        replay.RaiseUnbound("SetReference");
    std::shared_ptr<const BoundNode> target = node->GetPortHandle()->Get(); // SetPortImpl may have bound the port to another node
    // This binds m_port to the node itself, so the target has to be fetched before and bound again
    // after. That order also keeps the target when other is this very object.
    PortNode::SetReference(other);
    m_port->Bind(std::move(target));
}

void PortReplay::Replay(IPortWriteList* list, bool invalidate) { ReplayAs(replay, m_port, list, invalidate); }

// The void pointer holds a Gc::IPortReplay pointer, so it must be cast back to exactly that type.
void* PortReplay::GetPortReplayHandle() const { return InterfaceOf<Gc::IPortReplay>(m_port->Get()); }

_EAccessMode PortRecorder::GetAccessMode() const
{
    // The body is empty on purpose: Run is used only to resolve the port as a recorder, before the
    // base class is asked for the mode.
    recorder.Run(m_port, "GetAccessMode", [](Gc::IPortRecorder&, const BoundNode&) {});
    return PortReplay::GetAccessMode();
}

void PortRecorder::StartRecording(IPortWriteList* list) { StartRecordingAs(recorder, m_port, list); }

void PortRecorder::StopRecording() { StopRecordingAs(recorder, m_port); }

} // namespace Vexmora::GenApi

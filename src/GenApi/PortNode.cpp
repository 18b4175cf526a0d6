#include <vexmora/GenApi/PortNode.h>

#include <GenApi/Frame.h>
#include <vexmora/GenApi/PortWriteList.h>

namespace Vexmora::GenApi {

namespace {

template <class Face>
constexpr Frame<Face> port{"PortNode", "GenApi\\PortNode.cpp", "Vexmora::GenApi::PortNode::"};
constexpr Frame<Gc::IPortReplay> replay{"PortReplay", "GenApi\\PortReplay.cpp", "Vexmora::GenApi::PortReplay::"};
constexpr Frame<Gc::IPortRecorder> recorder{"PortRecorder", "GenApi\\PortRecorder.cpp", "Vexmora::GenApi::PortRecorder::"};

/// The layer's list behind one of the library's; null for lists of other makes.
Gc::IPortWriteList* LayerListOf(IPortWriteList* list)
{
    const auto* own = dynamic_cast<CPortWriteList*>(list);
    return own ? static_cast<Gc::IPortWriteList*>(own->GetPortWriteListHandle()) : nullptr;
}

template <class Face>
void ReplayThrough(const Frame<Face>& frame, const std::shared_ptr<Node::NodeImpl>& handle, IPortWriteList* list, bool invalidate)
{
    frame.Run(handle, "Replay", [&](Face& face, const BoundNode&) {
        if (!list)
            return;
        if (!LayerListOf(list))
            frame.RaiseUnbound("Replay");
        face.Replay(LayerListOf(list), invalidate);
    });
}

void RecordThrough(const Frame<Gc::IPortRecorder>& frame, const std::shared_ptr<Node::NodeImpl>& handle, IPortWriteList* list)
{
    frame.Run(handle, "StartRecording", [&](Gc::IPortRecorder& face, const BoundNode&) {
        if (!LayerListOf(list))
            frame.RaiseUnbound("StartRecording");
        face.StartRecording(LayerListOf(list));
    });
}

} // namespace

PortNode::PortNode()
    : m_port(std::make_shared<NodeImpl>())
{}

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
    if (list)
        ReplayThrough(port<Gc::IPortReplay>, m_port, list, invalidate);
}

void PortNode::StartRecording(IPortWriteList* list) { RecordThrough(port<Gc::IPortRecorder>, m_port, list); }

void PortNode::StopRecording() { port<Gc::IPortRecorder>.Call(m_port, "StopRecording", &Gc::IPortRecorder::StopRecording); }

void PortNode::SetPortImpl(IPort* other)
{
    const auto* node = dynamic_cast<PortNode*>(other);
    if (!node)
        port<Gc::IPort>.RaiseUnbound("SetPortImpl");
    m_port->Bind(node->m_port->Get());
}

void PortNode::SetReference(INode* node)
{
    m_port->Bind(BoundNodeOf(node));
    Node::SetReference(node);
}

void PortNode::SetReference(IPort* other) { SetReference(dynamic_cast<INode*>(other)); }
void PortNode::SetReference(IChunkPort* other) { SetReference(static_cast<IPort*>(other)); }

void PortReplay::SetReference(IPort* other)
{
    if (!other)
        return;
    if (!dynamic_cast<PortNode*>(other))
        replay.RaiseUnbound("SetReference");
    PortNode::SetReference(other);
}

void PortReplay::Replay(IPortWriteList* list, bool invalidate) { ReplayThrough(replay, m_port, list, invalidate); }

void* PortReplay::GetPortReplayHandle() const { return FaceOf<Gc::IPortReplay>(m_port->Get()); }

_EAccessMode PortRecorder::GetAccessMode() const
{
    recorder.Run(m_port, "GetAccessMode", [](Gc::IPortRecorder&, const BoundNode&) {});
    return PortReplay::GetAccessMode();
}

void PortRecorder::StartRecording(IPortWriteList* list) { RecordThrough(recorder, m_port, list); }

void PortRecorder::StopRecording() { recorder.Call(m_port, "StopRecording", &Gc::IPortRecorder::StopRecording); }

} // namespace Vexmora::GenApi

#pragma once

#include <vexmora/GenApi/IPort.h>
#include <vexmora/GenApi/Node.h>

namespace Vexmora::GenApi {

/// The node through which a node map's registers reach the device, a chunk or an event.
class VEXMORA_API PortNode : virtual public IPortConstruct,
                             virtual public IChunkPort,
                             virtual public IPortRecorder,
                             virtual public Node
{
public:
    PortNode();
    explicit PortNode(std::shared_ptr<NodeImpl> handle);
    PortNode(const PortNode& other) = default;
    PortNode& operator=(const PortNode& other) = default;

    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// Takes another port node's port. Only the port operations change, unless the node comes from a node map: then all do but
    /// GetNodeMap(). Throws Exception for a port that is no port node.
    void SetPortImpl(IPort* port) override;
    _EYesNo GetSwapEndianess() override;
    GenICam::gcstring GetChunkID() const override;
    _EYesNo CacheChunkData() const override;

    /// Lists are CPortWriteList objects: others make these throw Exception. With null nothing is replayed.
    void Replay(IPortWriteList* list, bool invalidate = true) override;
    void StartRecording(IPortWriteList* list) override;
    void StopRecording() override;

    using Node::SetReference;
    void SetReference(INode* node) override;
    /// A port that is no node unbinds.
    virtual void SetReference(IChunkPort* port);
    virtual void SetReference(IPort* port);

    /// The binding of the port operations. Never null.
    std::shared_ptr<NodeImpl> GetPortHandle() const { return m_port; }

protected:
    std::shared_ptr<NodeImpl> m_port; // what the port operations go to; a node map's port nodes share it with the node part
};

/// Sends recorded writes to the port node that it is bound to with SetReference().
class VEXMORA_API PortReplay : public PortNode
{
public:
    using PortNode::SetReference;
    /// Null changes nothing. Throws Exception for a port that is no port node.
    void SetReference(IPort* port) override;
    void SetReference(PortNode* port) { SetReference(static_cast<IPort*>(port)); }
    void SetReference(std::nullptr_t) {}

    /// Throws Exception while unbound, and when the list is null or no CPortWriteList.
    void Replay(IPortWriteList* list, bool invalidate = true) override;

    /// The GenApi layer's interface behind the port; null while unbound.
    void* GetPortReplayHandle() const;
};

/// Records the writes of the port node that it is bound to with SetReference():
///
///     PortRecorder recorder;
///     recorder.SetReference(dynamic_cast<IPort*>(nodeMap.GetNode("Device")));
///     CPortWriteList list;
///     recorder.StartRecording(&list);
class VEXMORA_API PortRecorder : public PortReplay
{
public:
    /// Throws Exception while unbound.
    _EAccessMode GetAccessMode() const override;

    void StartRecording(IPortWriteList* list) override;
    void StopRecording() override;
};

} // namespace Vexmora::GenApi

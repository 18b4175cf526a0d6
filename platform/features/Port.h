#pragma once

#include <platform/features/Node.h>

namespace GenApi_3_0 {

/// The node through which registers reach a device, a chunk or an event. It forwards to the port that is connected to it;
/// registers behind a port node without one are not available.
class PortNode final : public Node, public IPortConstruct, public IChunkPort, public IPortRecorder
{
public:
    using Node::Node;

    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;
    /// Connects a port, as INodeMap::Connect does; null disconnects. The port must stay alive until it is replaced.
    void SetPortImpl(IPort* port) override;
    _EYesNo GetSwapEndianess() override;
    gcstring GetChunkID() const override;
    _EYesNo CacheChunkData() const override;
    void Replay(IPortWriteList* list, bool invalidate = true) override;
    void StartRecording(IPortWriteList* list) override;
    void StopRecording() override;

    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IPort; }

    // Evaluation, with the node map's lock held.

    void ReadBytes(void* buffer, int64_t address, int64_t length);
    void WriteBytes(const void* buffer, int64_t address, int64_t length);
    IPort* ConnectedPort() const { return m_port; }
    /// Connects the port unless it is connected: another one may have taken its place meanwhile.
    void Reconnect(IPort& port)
    {
        if (m_port != &port)
            SetPortImpl(&port);
    }
    bool IsForChunks() const { return *Property("ChunkID") || *Property("pChunkID"); }
    bool IsForEvents() const { return *Property("EventID"); }
    /// False while the node that tells the chunk ID can't be read: the camera doesn't have that chunk.
    bool HasChunkID() const { return !m_chunkId || m_chunkId->IsReadable(); }
    bool SwapsEndianess() const { return m_swapsEndianess; }

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader& loader) override;

protected:
    _EAccessMode OwnMode(bool locks) override;

private:
    friend class NodeMap;
    void Disconnect();
    IPort& Connected() const;

    IPort* m_port = nullptr;               // connected, not owned
    IPortWriteList* m_recording = nullptr; // gets a copy of every write
    Node* m_chunkId = nullptr;
    bool m_swapsEndianess = false;
};

} // namespace GenApi_3_0

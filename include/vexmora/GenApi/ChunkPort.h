#pragma once

#include <vexmora/GenApi/INode.h>
#include <vexmora/GenApi/IPort.h>

#include <memory>

namespace GenApi_3_0 {
class CChunkPort;
}

namespace Vexmora::GenApi {

/// A port whose memory is a chunk of an image buffer. Attached to a port node, it lets the features behind that node read the
/// chunk. Use it from one thread at a time. Copies share their chunk.
class VEXMORA_API CChunkPort : public IPortConstruct
{
public:
    explicit CChunkPort(IPort* port = nullptr);

    /// RO with a chunk, NA without. These two throw Exception unless the port last given is a node.
    _EAccessMode GetAccessMode() const override;
    virtual _EInterfaceType GetPrincipalInterfaceType() const;
    /// Address 0 is the chunk's first byte. Throws Exception beyond its end, and for every write.
    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// Begins anew at another port. Refused once a port node was given, until DetachPort.
    void SetPortImpl(IPort* port) override;
    _EYesNo GetSwapEndianess() override { return No; }
    /// Lets the features behind the port node be read anew.
    void InvalidateNode();

    /// False unless the port is a node with a chunk ID. The port node from before stays attached then.
    bool AttachPort(IPort* port);
    void DetachPort();

    /// With cache the bytes are copied; otherwise the buffer must stay valid until the chunk is detached.
    void AttachChunk(uint8_t* buffer, int64_t offset, int64_t length, bool cache);
    void DetachChunk();
    /// Reads the same chunk from another buffer.
    void UpdateBuffer(uint8_t* buffer);
    void ClearCache();

    /// In bytes, 0 without an ID.
    int GetChunkIDLength();
    /// Whether the port node has this ID; of its bytes the most significant comes first.
    bool CheckChunkID(uint8_t* id, int length);
    bool CheckChunkID(uint64_t id);

private:
    void RequireNode(const char* operation) const;

    bool m_hasNode = false; // whether the port last given is a node
    std::shared_ptr<GenApi_3_0::CChunkPort> m_chunk;
};

} // namespace Vexmora::GenApi

#pragma once

#include <platform/features/MemoryPort.h>

#include <vexmora/GenApi/AdapterRecords.h>

#include <cstdint>

namespace GenApi_3_0 {

using Vexmora::GenApi::AttachStatistics_t;
using Vexmora::GenApi::SingleChunkData_t;
using Vexmora::GenApi::SingleChunkDataStr_t;

class ChunkLink;

/// A port over one chunk of a buffer, for clients that attach chunks themselves.
class CChunkPort final : public PluggedPort
{
public:
    explicit CChunkPort(IPort* port = nullptr) { AttachPort(port); }
    ~CChunkPort() override { Unplug(); }

    /// Serves the port node that the port is or stands for. False, and nothing changes, unless that node has a chunk ID.
    bool AttachPort(IPort* port) { return TryPlug(port, &PortNode::IsForChunks); }
    void DetachPort() { Unplug(); }

    /// Address 0 is the first byte of the chunk. With `cache` the bytes are copied; otherwise the buffer must stay valid.
    void AttachChunk(uint8_t* buffer, int64_t offset, int64_t length, bool cache);
    void DetachChunk();
    void UpdateBuffer(uint8_t* buffer);
    void ClearCache();

    /// The length of the node's chunk ID in bytes, 0 without one.
    int GetChunkIDLength() const;
    bool CheckChunkID(const uint8_t* id, int length) const;
    bool CheckChunkID(uint64_t id) const;

private:
    gcstring ChunkID() const;
};

/// Lets the chunk features of a node map read the chunks of one buffer after another. Features whose chunk isn't in the
/// present buffer aren't available. The buffer must stay valid until the next one is attached or it is detached.
class CChunkAdapter
{
public:
    virtual ~CChunkAdapter();
    CChunkAdapter(const CChunkAdapter&) = delete;
    CChunkAdapter& operator=(const CChunkAdapter&) = delete;

    /// Whether the buffer ends in a complete list of chunks.
    virtual bool CheckBufferLayout(uint8_t* buffer, int64_t length) = 0;
    /// Raises RuntimeException, with everything detached, when the buffer's chunks don't add up.
    virtual void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) = 0;

    void AttachNodeMap(INodeMap* nodeMap);
    void DetachNodeMap() { m_link.Close(); }
    /// Reads the same chunks from another buffer.
    void UpdateBuffer(uint8_t* buffer);
    void DetachBuffer();
    /// Frees the copies of chunks whose ports ask for one; these are read from the buffer again.
    void ClearCaches();

protected:
    /// The cache size limits the bytes copied per buffer; -1 for no limit.
    CChunkAdapter(INodeMap* nodeMap, int64_t cacheSize);

    /// Detaches all chunks, then lets `attach(link)` attach those of a new buffer. AccessException without a node map.
    template <class Call>
    void Replace(AttachStatistics_t* statistics, Call&& attach);

private:
    template <class Call>
    void ChangePorts(Call&& call);

    const int64_t m_cacheSize;
    Connection<ChunkLink> m_link;
};

/// A layout in which every chunk is followed by its ID and length, so that it is read from the end.
class TrailerChunkAdapter : public CChunkAdapter
{
public:
    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;

protected:
    struct Trailer
    {
        DataId id;
        uint32_t length = 0;
        bool isValid = true;
    };
    struct Layout
    {
        int64_t trailerSize;
        Trailer (*read)(const uint8_t* trailer);
    };
    TrailerChunkAdapter(Layout layout, INodeMap* nodeMap, int64_t cacheSize);

private:
    template <class Found>
    bool Walk(const uint8_t* buffer, int64_t length, Found&& found) const;

    const Layout m_layout;
};

/// GigE Vision: ID and length of 32 bits each, big endian.
class CChunkAdapterGEV final : public TrailerChunkAdapter
{
public:
    explicit CChunkAdapterGEV(INodeMap* nodeMap = nullptr, int64_t cacheSize = -1);
};

/// USB3 Vision, and the chunk part of a GenDC container: the same in little endian.
class CChunkAdapterU3V final : public TrailerChunkAdapter
{
public:
    explicit CChunkAdapterU3V(INodeMap* nodeMap = nullptr, int64_t cacheSize = -1);
};

/// DCAM: an ID of 16 bytes, the length and its complement, little endian. Its buffers carry no checksum that is known here.
class CChunkAdapterDcam final : public TrailerChunkAdapter
{
public:
    explicit CChunkAdapterDcam(INodeMap* nodeMap = nullptr, int64_t cacheSize = -1);

    bool HasCRC(uint8_t* buffer, int64_t length) const;
    bool CheckCRC(uint8_t* buffer, int64_t length) const;
};

/// Buffers whose chunks are listed by the transport layer. The caller checks the entries against the buffer's size.
class CChunkAdapterGeneric final : public CChunkAdapter
{
public:
    explicit CChunkAdapterGeneric(INodeMap* nodeMap = nullptr, int64_t cacheSize = -1)
        : CChunkAdapter(nodeMap, cacheSize)
    {}

    /// Without a list no layout is known: false, and an exception.
    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;

    void AttachBuffer(uint8_t* buffer, const SingleChunkData_t* chunks, int64_t count, AttachStatistics_t* statistics = nullptr);
    void AttachBuffer(uint8_t* buffer, const SingleChunkDataStr_t* chunks, int64_t count,
                      AttachStatistics_t* statistics = nullptr);

private:
    template <class Chunk, class ReadId>
    void AttachList(const uint8_t* buffer, const Chunk* chunks, int64_t count, AttachStatistics_t* statistics, ReadId&& readId);
};

/// A GUID of a DCAM chunk.
struct Guid
{
    uint32_t Data1;
    uint16_t Data2;
    uint16_t Data3;
    uint8_t Data4[8];
};
void SET_GUID(Guid& guid, uint32_t data1, uint16_t data2, uint16_t data3, uint8_t b0, uint8_t b1, uint8_t b2, uint8_t b3,
              uint8_t b4, uint8_t b5, uint8_t b6, uint8_t b7);

} // namespace GenApi_3_0

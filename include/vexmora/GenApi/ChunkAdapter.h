#pragma once

#include <vexmora/GenApi/AdapterRecords.h>
#include <vexmora/GenApi/INodeMap.h>

#include <memory>

namespace GenApi_3_0 {
class CChunkAdapter;
}

/// Four fields of 16 bytes in all.
struct _VEXO_GUID
{
    uint32_t Data1;
    uint16_t Data2;
    uint16_t Data3;
    uint8_t Data4[8];
};

namespace Vexmora::GenApi {

/// Lets the chunk features of a node map read the data that came with an image. A feature whose data isn't in the buffer isn't
/// available. The buffer must stay valid until another one is attached or it is detached. Copies share their buffer.
class VEXMORA_API CChunkAdapter
{
public:
    virtual ~CChunkAdapter() = default;

    /// Whether the buffer ends in chunks of the adapter's layout. Lengths are in bytes.
    virtual bool CheckBufferLayout(uint8_t* buffer, int64_t length) = 0;
    /// Throws Exception, with everything detached, when the buffer's chunks don't add up. The statistics may be null.
    virtual void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) = 0;

    /// Serves another node map. Throws Exception when it is null or has no description.
    void AttachNodeMap(INodeMap* nodeMap);
    void DetachNodeMap();
    /// Reads the same chunks from another buffer.
    void UpdateBuffer(uint8_t* buffer);
    /// The buffer may be freed afterwards.
    void DetachBuffer();
    /// Drops the copies of chunks: features read the buffer itself again.
    void ClearCaches();

protected:
    explicit CChunkAdapter(INodeMap* = nullptr, int64_t = -1) {}

    std::shared_ptr<GenApi_3_0::CChunkAdapter> m_adapter; // null when made without a node map
};

// The layouts. The maximum cache size limits the bytes copied from each buffer; -1 for no limit.

/// DCAM. Throws Exception without a node map.
class VEXMORA_API CChunkAdapterDcam : public CChunkAdapter
{
public:
    explicit CChunkAdapterDcam(INodeMap* nodeMap = nullptr, int64_t maxChunkCacheSize = -1);

    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;
    /// Whether the buffer carries a checksum, and whether that is right.
    bool HasCRC(uint8_t* buffer, int64_t length);
    bool CheckCRC(uint8_t* buffer, int64_t length);
};

/// GigE Vision. Made without a node map, it throws Exception from every operation.
class VEXMORA_API CChunkAdapterGEV : public CChunkAdapter
{
public:
    explicit CChunkAdapterGEV(INodeMap* nodeMap = nullptr, int64_t maxChunkCacheSize = -1);

    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;
};

/// USB3 Vision, and the chunk part of a GenDC container. Made without a node map, it throws Exception from every operation.
class VEXMORA_API CChunkAdapterU3V : public CChunkAdapter
{
public:
    explicit CChunkAdapterU3V(INodeMap* nodeMap = nullptr, int64_t maxChunkCacheSize = -1);

    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;
};

/// Buffers whose chunks the transport layer lists. The entries must lie within the buffer. Throws Exception without a node map.
class VEXMORA_API CChunkAdapterGeneric : public CChunkAdapter
{
public:
    explicit CChunkAdapterGeneric(INodeMap* nodeMap = nullptr, int64_t maxChunkCacheSize = -1);

    bool CheckBufferLayout(uint8_t* buffer, int64_t length) override;
    void AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics = nullptr) override;
    virtual void AttachBuffer(uint8_t* buffer, SingleChunkDataStr_t* chunks, int64_t count,
                              AttachStatistics_t* statistics = nullptr);
    virtual void AttachBuffer(uint8_t* buffer, SingleChunkData_t* chunks, int64_t count,
                              AttachStatistics_t* statistics = nullptr);
};

/// Fills a GUID from its parts.
VEXMORA_API void SET_GUID(_VEXO_GUID& guid, uint32_t data1, uint16_t data2, uint16_t data3, uint8_t b0, uint8_t b1, uint8_t b2,
                          uint8_t b3, uint8_t b4, uint8_t b5, uint8_t b6, uint8_t b7);

} // namespace Vexmora::GenApi

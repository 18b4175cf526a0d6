/*
 * Wraps the GenICam adapters that make the chunk data in a buffer readable through a node map. A
 * constructor makes the GenICam adapter for its buffer layout and keeps it in m_adapter.
 * Operations common to the layouts go through the base forwarder, while layout checks and
 * attaching go through the forwarder of the particular class. A node map comes first, then
 * AttachBuffer, and DetachBuffer when the buffer is given up.
 */
#include <vexmora/GenApi/ChunkAdapter.h>

#include <GenApi/Forwarder.h>
#include <platform/features/Chunks.h>

namespace Vexmora::GenApi {

namespace {

// A failure is reported under the class whose forwarder made the call, so DetachBuffer on a Dcam
// adapter is reported as the base class's.
constexpr Forwarder<Gc::CChunkAdapter> base{"CChunkAdapter", "GenApi\\ChunkAdapter.cpp", "Vexmora::GenApi::CChunkAdapter::"};
constexpr Forwarder<Gc::CChunkAdapterDcam> dcam{"CChunkAdapterDcam", "GenApi\\ChunkAdapterDcam.cpp",
                                                "Vexmora::GenApi::CChunkAdapterDcam::"};
constexpr Forwarder<Gc::CChunkAdapterGEV> gev{"CChunkAdapterGEV", "GenApi\\ChunkAdapterGEV.cpp",
                                              "Vexmora::GenApi::CChunkAdapterGEV::"};
constexpr Forwarder<Gc::CChunkAdapterU3V> u3v{"CChunkAdapterU3V", "GenApi\\ChunkAdapterU3V.cpp",
                                              "Vexmora::GenApi::CChunkAdapterU3V::"};
constexpr Forwarder<Gc::CChunkAdapterGeneric> generic{"CChunkAdapterGeneric", "GenApi\\ChunkAdapterGeneric.cpp",
                                                      "Vexmora::GenApi::CChunkAdapterGeneric::"};

// Null gives an empty handle. A node map with nothing loaded still gives an adapter, made with a
// null GenICam map.
template <class Adapter>
std::shared_ptr<Adapter> MakeAdapter(const INodeMap* nodeMap, int64_t cacheSize)
{
    return nodeMap ? std::make_shared<Adapter>(LayerOf(nodeMap).get(), cacheSize) : nullptr;
}

template <class Adapter>
std::shared_ptr<Adapter> RequireAdapter(const Forwarder<Adapter>& forwarder, Operation constructor, const INodeMap* nodeMap,
                                        int64_t cacheSize)
{
    // Checked before MakeAdapter, which would turn null into an empty handle without a word. The
    // error names the constructor.
    if (!nodeMap)
        Raise(forwarder.At(constructor), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("INodeMap"));
    return MakeAdapter<Adapter>(nodeMap, cacheSize);
}

using Handle = std::shared_ptr<Gc::CChunkAdapter>;

// The handle has the base type, so the forwarder's type says which adapter is expected; it must
// match what the constructor made.
template <class Adapter>
bool CheckLayout(const Forwarder<Adapter>& forwarder, const Handle& adapter, uint8_t* buffer, int64_t length)
{
    return forwarder.Call(adapter, "CheckBufferLayout", &Adapter::CheckBufferLayout, buffer, length);
}

// 4 + 2 + 2 + 8 bytes. This compares sizes, not the order of the fields.
static_assert(sizeof(_VEXO_GUID) == sizeof(Gc::Guid) && sizeof(_VEXO_GUID) == 16);

// The statistics come first here because the deduced pack has to be last, and go back to the end
// in the call: (buffer, chunks, count) becomes AttachBuffer(buffer, chunks, count, statistics). A
// lambda is used since a pointer to the overloaded AttachBuffer would be ambiguous.
template <class Adapter, class... Args>
void Attach(const Forwarder<Adapter>& forwarder, const Handle& adapter, AttachStatistics_t* statistics, Args... args)
{
    forwarder.Run(adapter, "AttachBuffer", [&](Adapter& target, const auto&) { target.AttachBuffer(args..., statistics); });
}

} // namespace

void CChunkAdapter::AttachNodeMap(INodeMap* nodeMap)
{
    // LayerOf gives null while nothing is loaded, and GenICam's AttachNodeMap then gets null.
    base.Call(m_adapter, "AttachNodeMap", &Gc::CChunkAdapter::AttachNodeMap, LayerOf(nodeMap).get());
}

void CChunkAdapter::DetachNodeMap() { base.Call(m_adapter, "DetachNodeMap", &Gc::CChunkAdapter::DetachNodeMap); }
void CChunkAdapter::UpdateBuffer(uint8_t* buffer)
{
    base.Call(m_adapter, "UpdateBuffer", &Gc::CChunkAdapter::UpdateBuffer, buffer);
}
void CChunkAdapter::DetachBuffer() { base.Call(m_adapter, "DetachBuffer", &Gc::CChunkAdapter::DetachBuffer); }
void CChunkAdapter::ClearCaches() { base.Call(m_adapter, "ClearCaches", &Gc::CChunkAdapter::ClearCaches); }

CChunkAdapterDcam::CChunkAdapterDcam(INodeMap* nodeMap, int64_t maxChunkCacheSize)
{
    m_adapter = RequireAdapter(dcam, "CChunkAdapterDcam", nodeMap, maxChunkCacheSize);
}

bool CChunkAdapterDcam::CheckBufferLayout(uint8_t* buffer, int64_t length)
{
    return CheckLayout(dcam, m_adapter, buffer, length);
}

void CChunkAdapterDcam::AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics)
{
    Attach(dcam, m_adapter, statistics, buffer, length);
}

bool CChunkAdapterDcam::HasCRC(uint8_t* buffer, int64_t length)
{
    return dcam.Call(m_adapter, "HasCRC", &Gc::CChunkAdapterDcam::HasCRC, buffer, length);
}

bool CChunkAdapterDcam::CheckCRC(uint8_t* buffer, int64_t length)
{
    return dcam.Call(m_adapter, "CheckCRC", &Gc::CChunkAdapterDcam::CheckCRC, buffer, length);
}

CChunkAdapterGEV::CChunkAdapterGEV(INodeMap* nodeMap, int64_t maxChunkCacheSize)
{
    // Unlike the Dcam and generic adapters, this one accepts null and leaves the handle empty.
    // AttachNodeMap doesn't make an adapter later, so such an object has to be constructed anew.
    // The same holds for U3V.
    m_adapter = MakeAdapter<Gc::CChunkAdapterGEV>(nodeMap, maxChunkCacheSize);
}

bool CChunkAdapterGEV::CheckBufferLayout(uint8_t* buffer, int64_t length) { return CheckLayout(gev, m_adapter, buffer, length); }

void CChunkAdapterGEV::AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics)
{
    Attach(gev, m_adapter, statistics, buffer, length);
}

CChunkAdapterU3V::CChunkAdapterU3V(INodeMap* nodeMap, int64_t maxChunkCacheSize)
{
    m_adapter = MakeAdapter<Gc::CChunkAdapterU3V>(nodeMap, maxChunkCacheSize);
}

bool CChunkAdapterU3V::CheckBufferLayout(uint8_t* buffer, int64_t length) { return CheckLayout(u3v, m_adapter, buffer, length); }

void CChunkAdapterU3V::AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics)
{
    Attach(u3v, m_adapter, statistics, buffer, length);
}

CChunkAdapterGeneric::CChunkAdapterGeneric(INodeMap* nodeMap, int64_t maxChunkCacheSize)
{
    m_adapter = RequireAdapter(generic, "CChunkAdapterGeneric", nodeMap, maxChunkCacheSize);
}

bool CChunkAdapterGeneric::CheckBufferLayout(uint8_t* buffer, int64_t length)
{
    return CheckLayout(generic, m_adapter, buffer, length);
}

void CChunkAdapterGeneric::AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics)
{
    Attach(generic, m_adapter, statistics, buffer, length);
}

// The caller lists the chunks instead of giving the buffer's length, so `count` must be the number
// of entries in `chunks`.
void CChunkAdapterGeneric::AttachBuffer(uint8_t* buffer, SingleChunkDataStr_t* chunks, int64_t count,
                                        AttachStatistics_t* statistics)
{
    Attach(generic, m_adapter, statistics, buffer, chunks, count);
}

void CChunkAdapterGeneric::AttachBuffer(uint8_t* buffer, SingleChunkData_t* chunks, int64_t count, AttachStatistics_t* statistics)
{
    Attach(generic, m_adapter, statistics, buffer, chunks, count);
}

void SET_GUID(_VEXO_GUID& guid, uint32_t data1, uint16_t data2, uint16_t data3, uint8_t b0, uint8_t b1, uint8_t b2, uint8_t b3,
              uint8_t b4, uint8_t b5, uint8_t b6, uint8_t b7)
{
    // The first three fields are stored as numbers in the machine's byte order, the last eight as
    // single bytes in the order given: on a little-endian machine 0x01020304 lies in memory as 04
    // 03 02 01.
    guid = {data1, data2, data3, {b0, b1, b2, b3, b4, b5, b6, b7}};
}

} // namespace Vexmora::GenApi

#include <platform/features/Chunks.h>

#include <platform/features/ByteOrder.h>

#include <algorithm>
#include <deque>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::RuntimeException;

void CChunkPort::AttachChunk(uint8_t* buffer, int64_t offset, int64_t length, bool cache)
{
    Change([&] { AttachData(buffer, offset, length, cache); });
}

void CChunkPort::DetachChunk()
{
    Change([&] { DetachData(); });
}

void CChunkPort::UpdateBuffer(uint8_t* buffer)
{
    Change([&] { MoveToBuffer(buffer); });
}

void CChunkPort::ClearCache()
{
    Change([&] { DropCopy(); });
}

gcstring CChunkPort::ChunkID() const
{
    const auto node = Target();
    return node ? node->GetChunkID() : gcstring();
}

int CChunkPort::GetChunkIDLength() const { return DataId::LengthOf(ChunkID()); }

bool CChunkPort::CheckChunkID(const uint8_t* id, int length) const
{
    const auto wanted = DataId::FromBytes(id, length);
    return wanted && wanted == DataId::FromText(ChunkID());
}

bool CChunkPort::CheckChunkID(uint64_t id) const { return DataId::FromText(ChunkID()) == DataId{0, id}; }

/// Connects a memory port to each chunk port node of a node map and finds them by chunk ID. The node map's lock guards them.
class ChunkLink
{
public:
    ChunkLink(NodeMap& map, int64_t cacheSize);

    /// Runs a call that changes the ports' data and invalidates all features behind them. When it fails, nothing is attached.
    /// False when the node map has gone.
    template <class Call>
    bool Change(Call&& call);

    // To be called inside Change.

    /// Begins a new buffer: the features read these ports again, even when another adapter has served them meanwhile.
    void Begin();
    void DetachAll();
    void Attach(const DataId& id, const uint8_t* buffer, int64_t offset, int64_t length);
    const AttachStatistics_t& Statistics() const { return m_statistics; }
    template <class Call>
    void ForEachPort(Call&& call)
    {
        for (Slot& slot : m_slots)
            call(slot.port);
    }

private:
    struct Slot
    {
        explicit Slot(PortNode& node)
            : node(node)
            , isCached(node.CacheChunkData() == _EYesNo::Yes)
            , port(node)
        {}
        PortNode& node;
        const bool isCached;
        PluggedPort port;
    };
    struct Key
    {
        DataId id;
        Slot* slot;
    };
    void ReadIds();

    const std::weak_ptr<NodeMap> m_map;
    const int64_t m_cacheSize;
    std::deque<Slot> m_slots;
    std::vector<Node*> m_nodes;
    std::vector<Key> m_keys;  // sorted by ID
    bool m_idsChange = false; // some IDs are values of other nodes
    int64_t m_cachedBytes = 0;
    AttachStatistics_t m_statistics{};
};

ChunkLink::ChunkLink(NodeMap& map, int64_t cacheSize)
    : m_map(map.weak_from_this())
    , m_cacheSize(cacheSize)
{
    for (PortNode* node : map.ChunkPorts()) {
        gcstring name, attribute;
        m_idsChange |= node->GetProperty("pChunkID", name, attribute);
        m_slots.emplace_back(*node);
        m_nodes.push_back(node);
    }
    if (!m_idsChange)
        ReadIds();
}

template <class Call>
bool ChunkLink::Change(Call&& call)
{
    const auto map = m_map.lock();
    if (!map || !map->IsAlive())
        return false;
    map->Change([&] {
        try {
            call();
        } catch (...) {
            DetachAll();
            map->Invalidate(m_nodes);
            throw;
        }
        map->Invalidate(m_nodes);
    });
    return true;
}

void ChunkLink::Begin()
{
    for (Slot& slot : m_slots)
        slot.node.Reconnect(slot.port);
    DetachAll();
    if (m_idsChange)
        ReadIds();
    m_cachedBytes = 0;
    m_statistics = {uint32_t(m_slots.size()), 0, 0};
}

void ChunkLink::DetachAll()
{
    for (Slot& slot : m_slots)
        slot.port.DetachData();
}

void ChunkLink::ReadIds()
{
    m_keys.clear();
    for (Slot& slot : m_slots)
        if (const std::optional<DataId> id = slot.node.HasChunkID() ? DataId::FromText(slot.node.GetChunkID()) : std::nullopt)
            m_keys.push_back({*id, &slot});
    std::ranges::sort(m_keys, {}, &Key::id);
}

void ChunkLink::Attach(const DataId& id, const uint8_t* buffer, int64_t offset, int64_t length)
{
    MemoryPort::RequirePart(buffer, offset, length);
    ++m_statistics.NumChunks;
    for (auto key = std::ranges::lower_bound(m_keys, id, {}, &Key::id); key != m_keys.end() && key->id == id; ++key) {
        const bool copy = key->slot->isCached && (m_cacheSize < 0 || length <= m_cacheSize - m_cachedBytes);
        key->slot->port.AttachData(buffer, offset, length, copy);
        m_cachedBytes += copy ? length : 0;
        ++m_statistics.NumAttachedChunks;
    }
}

CChunkAdapter::CChunkAdapter(INodeMap* nodeMap, int64_t cacheSize)
    : m_cacheSize(cacheSize)
{
    if (nodeMap)
        AttachNodeMap(nodeMap);
}

CChunkAdapter::~CChunkAdapter() = default;

void CChunkAdapter::AttachNodeMap(INodeMap* nodeMap) { m_link.Open(nodeMap, m_cacheSize); }

template <class Call>
void CChunkAdapter::Replace(AttachStatistics_t* statistics, Call&& attach)
{
    const auto link = m_link.Get();
    const bool isDone = link && link->Change([&] {
        link->Begin();
        attach(*link);
        if (statistics)
            *statistics = link->Statistics();
    });
    if (!isDone)
        Throw<AccessException>("The chunk adapter has no node map");
}

template <class Call>
void CChunkAdapter::ChangePorts(Call&& call)
{
    if (const auto link = m_link.Get())
        link->Change([&] { link->ForEachPort(call); });
}

void CChunkAdapter::UpdateBuffer(uint8_t* buffer)
{
    ChangePorts([&](MemoryPort& port) { port.MoveToBuffer(buffer); });
}

void CChunkAdapter::DetachBuffer()
{
    ChangePorts([](MemoryPort& port) { port.DetachData(); });
}

void CChunkAdapter::ClearCaches()
{
    ChangePorts([](MemoryPort& port) { port.DropCopy(); });
}

TrailerChunkAdapter::TrailerChunkAdapter(Layout layout, INodeMap* nodeMap, int64_t cacheSize)
    : CChunkAdapter(nodeMap, cacheSize)
    , m_layout(layout)
{}

/// Calls `found(id, offset, length)` for every chunk, the last one first. False when the lengths don't add up to the buffer's.
template <class Found>
bool TrailerChunkAdapter::Walk(const uint8_t* buffer, int64_t length, Found&& found) const
{
    constexpr int maxChunks = 1 << 16; // empty chunks could go on as long as the buffer
    if (!buffer || length <= 0)
        return false;
    int64_t end = length;
    for (int count = 0; end > 0; ++count) {
        if (end < m_layout.trailerSize || count == maxChunks)
            return false;
        end -= m_layout.trailerSize;
        const Trailer trailer = m_layout.read(buffer + end);
        if (!trailer.isValid || trailer.length > end)
            return false;
        end -= trailer.length;
        found(trailer.id, end, trailer.length);
    }
    return true;
}

bool TrailerChunkAdapter::CheckBufferLayout(uint8_t* buffer, int64_t length)
{
    return Walk(buffer, length, [](const DataId&, int64_t, int64_t) {});
}

void TrailerChunkAdapter::AttachBuffer(uint8_t* buffer, int64_t length, AttachStatistics_t* statistics)
{
    Replace(statistics, [&](ChunkLink& link) {
        const auto attach = [&](const DataId& id, int64_t offset, int64_t size) { link.Attach(id, buffer, offset, size); };
        if (!Walk(buffer, length, attach))
            Throw<RuntimeException>("The chunks of the buffer don't add up to its ", length, " bytes");
    });
}

CChunkAdapterGEV::CChunkAdapterGEV(INodeMap* nodeMap, int64_t cacheSize)
    : TrailerChunkAdapter({8,
                           [](const uint8_t* trailer) {
                               return Trailer{{0, LoadBig<uint32_t>(trailer)}, LoadBig<uint32_t>(trailer + 4)};
                           }},
                          nodeMap, cacheSize)
{}

CChunkAdapterU3V::CChunkAdapterU3V(INodeMap* nodeMap, int64_t cacheSize)
    : TrailerChunkAdapter({8,
                           [](const uint8_t* trailer) {
                               return Trailer{{0, LoadLittle<uint32_t>(trailer)}, LoadLittle<uint32_t>(trailer + 4)};
                           }},
                          nodeMap, cacheSize)
{}

CChunkAdapterDcam::CChunkAdapterDcam(INodeMap* nodeMap, int64_t cacheSize)
    : TrailerChunkAdapter(
          {24,
           [](const uint8_t* trailer) {
               const auto length = LoadLittle<uint32_t>(trailer + 16);
               return Trailer{*DataId::FromBytes(trailer, 16), length, LoadLittle<uint32_t>(trailer + 20) == ~length};
           }},
          nodeMap, cacheSize)
{}

bool CChunkAdapterDcam::HasCRC(uint8_t*, int64_t) const { return false; }

bool CChunkAdapterDcam::CheckCRC(uint8_t*, int64_t) const { Throw<RuntimeException>("The buffer has no checksum"); }

bool CChunkAdapterGeneric::CheckBufferLayout(uint8_t*, int64_t) { return false; }

void CChunkAdapterGeneric::AttachBuffer(uint8_t*, int64_t, AttachStatistics_t*)
{
    Throw<RuntimeException>("The chunks of this buffer can only be found with the list from the transport layer");
}

void CChunkAdapterGeneric::AttachBuffer(uint8_t* buffer, const SingleChunkData_t* chunks, int64_t count,
                                        AttachStatistics_t* statistics)
{
    AttachList(buffer, chunks, count, statistics, [](uint64_t id) { return DataId{0, id}; });
}

void CChunkAdapterGeneric::AttachBuffer(uint8_t* buffer, const SingleChunkDataStr_t* chunks, int64_t count,
                                        AttachStatistics_t* statistics)
{
    AttachList(buffer, chunks, count, statistics, [](const char* id) { return DataId::FromText(id ? id : ""); });
}

template <class Chunk, class ReadId>
void CChunkAdapterGeneric::AttachList(const uint8_t* buffer, const Chunk* chunks, int64_t count, AttachStatistics_t* statistics,
                                      ReadId&& readId)
{
    if (count < 0 || (count > 0 && !chunks))
        Throw<InvalidArgumentException>("The chunk list has ", count, " entries");
    Replace(statistics, [&](ChunkLink& link) {
        for (const Chunk* chunk = chunks; chunk != chunks + count; ++chunk)
            if (const std::optional<DataId> id = readId(chunk->ChunkID))
                link.Attach(*id, buffer, chunk->ChunkOffset, int64_t(chunk->ChunkLength));
    });
}

void SET_GUID(Guid& guid, uint32_t data1, uint16_t data2, uint16_t data3, uint8_t b0, uint8_t b1, uint8_t b2, uint8_t b3,
              uint8_t b4, uint8_t b5, uint8_t b6, uint8_t b7)
{
    guid = {data1, data2, data3, {b0, b1, b2, b3, b4, b5, b6, b7}};
}

} // namespace GenApi_3_0

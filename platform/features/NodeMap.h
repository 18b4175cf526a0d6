#pragma once

#include <platform/features/Node.h>
#include <platform/features/Xml.h>
#include <platform/os/FailureOf.h>

#include <atomic>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

namespace GenApi_3_0 {

class FloatNode;
class PortNode;

/// A callback on a node. Shared with the firings in progress, so that it can be ended from anywhere, itself included;
/// the client's object is destroyed when the last of them lets go.
class Registration
{
public:
    explicit Registration(CNodeCallback* callback);
    ~Registration() { m_callback->Destroy(); }
    Registration(const Registration&) = delete;
    Registration& operator=(const Registration&) = delete;

    int64_t Handle() const { return m_handle; }
    void Fire(_ECallbackType type);
    /// From now on the client isn't called. With `mayWait`, also waits until calls in progress on other threads have returned.
    void End(bool mayWait);

private:
    class Call;

    const int64_t m_handle; // never used again, not even by another node map
    CNodeCallback* const m_callback;
    std::atomic<bool> m_isEnded{false};
    std::atomic<int> m_running{0};
};
using Registrations = std::vector<std::shared_ptr<Registration>>;

/// Finds nodes by name: an open-addressing table, written only while the map is made. With the standard library's table a large
/// description takes a tenth longer to load, and a look-up half as long again.
class NameTable
{
public:
    /// False when the name is taken.
    bool Insert(Node& node);
    Node* Find(std::string_view name) const noexcept;

private:
    struct Slot
    {
        std::size_t hash = 0;
        Node* node = nullptr;
    };
    void Grow();

    std::vector<Slot> m_slots;
    std::size_t m_count = 0;
};

/// A float node whose value is on its way to the device. An integer node behind it rounds within its limits.
struct FloatWrite
{
    FloatNode* node;
    const FloatWrite* outer; // through which this one is written
};

/// A feature tree. It is always held by shared pointers: whoever keeps a plain pointer to a node keeps a share as well, or a
/// weak one that is locked for each use. After Release the nodes stay valid memory and every operation raises AccessException.
///
/// One recursive lock guards everything, device access included. Clients' operations go through Read or Change. Ports may call
/// them too, from inside an access: such a call is part of the client's operation that has led to the port.
class NodeMap final : public INodeMap, public IDeviceInfo, public std::enable_shared_from_this<NodeMap>
{
public:
    /// Builds the tree. Nodes that miss something which they need are not implemented; the others work.
    NodeMap(Description description, const gcstring& deviceName, std::shared_ptr<CLock> lock);
    ~NodeMap();

    void GetNodes(node_vector& nodes) const override;
    INode* GetNode(const gcstring& name) const override;
    void InvalidateNodes() const override;
    bool Connect(IPort* port, const gcstring& portName) const override;
    gcstring GetDeviceName() const override { return m_deviceName; }
    void Poll(int64_t elapsedMilliseconds) override;
    CLock& GetLock() const override { return *m_lock; }
    uint64_t GetNumNodes() const override { return m_nodes.size(); }

    gcstring GetModelName() override;
    gcstring GetVendorName() override;
    gcstring GetToolTip() override;
    gcstring GetStandardNameSpace() override;
    void GetGenApiVersion(Version_t& version, uint16_t& build) override;
    void GetSchemaVersion(Version_t& version) override;
    void GetDeviceVersion(Version_t& version) override;
    gcstring GetProductGuid() override;
    gcstring GetVersionGuid() override;

    /// Cuts every connection and ends every callback. Safe beside running calls.
    void Release();
    bool IsAlive() const { return !m_isReleased.load(std::memory_order_acquire); }

    /// The port nodes with a chunk ID, and all nodes with an event ID, in the order of the description.
    std::span<PortNode* const> ChunkPorts() const { return m_chunkPorts; }
    std::span<Node* const> EventNodes() const { return m_eventNodes; }

    /// Makes these nodes and all that depends on them invalid, values and access modes, and fires their callbacks.
    /// Without callbacks it allocates nothing, so it may run for every image.
    void Invalidate(std::span<Node* const> nodes);

    /// Runs a call under the lock: one that reads nodes, or a series of clients' operations that no other thread may come
    /// between. Callbacks that are still due at its end fire then: those that run outside the lock, and those for changes that a
    /// read found.
    template <class Call>
    auto Read(Call&& call)
    {
        bool areCallbacksDue = false;
        auto result = [&] {
            const Session session(*this);
            auto value = call();
            areCallbacksDue = AreCallbacksDue() && session.IsOutermost();
            return value;
        }();
        if (areCallbacksDue) [[unlikely]]
            FireDueCallbacks();
        return result;
    }
    template <class Call>
    requires std::is_void_v<std::invoke_result_t<Call>>
    void Read(Call&& call)
    {
        Read([&] {
            call();
            return true;
        });
    }

    /// Runs a call that writes nodes, under the lock; then makes all that depends on them invalid and fires callbacks.
    /// When the call fails, no callback fires, but what it may have changed is invalid all the same.
    template <class Call>
    void Change(Call&& call)
    {
        std::exception_ptr failure;
        Registrations outside;
        {
            Session session(*this);
            const bool isInner = std::exchange(m_isChanging, true); // an inner change is settled with the outer one
            failure = Os::FailureOf(call);
            m_isChanging = isInner;
            if (m_portCalls > 0)
                SpreadInsidePort();
            else if (!isInner)
                Settle(failure);
            if (session.IsOutermost())
                outside.swap(m_outside);
        }
        if (failure || !outside.empty())
            Leave(outside, failure);
    }

    /// Exists while a port is called.
    class PortCall
    {
    public:
        explicit PortCall(NodeMap& map)
            : m_map(map)
            , m_floats(std::exchange(map.m_floats, nullptr))
        {
            ++m_map.m_portCalls;
        }
        ~PortCall()
        {
            --m_map.m_portCalls;
            m_map.m_floats = m_floats;
        }
        PortCall(const PortCall&) = delete;
        PortCall& operator=(const PortCall&) = delete;

    private:
        NodeMap& m_map;
        const FloatWrite* const m_floats;
    };

    /// Gives the remembered result, or else that of the call. The new one is remembered unless an uncached read went into it.
    template <class Value, class Call>
    Value Remember(Remembered<Value>& result, bool fresh, Call&& call)
    {
        if (result.generation == m_generation && !fresh)
            return result.value;
        const uint64_t generation = m_generation;
        const uint64_t uncached = m_uncached;
        const Value value = call();
        if (uncached == m_uncached)
            result = {value, generation};
        return value;
    }
    /// Keeps the result in progress from being remembered.
    void TouchUncached() { ++m_uncached; }
    /// Drops all remembered results: something has changed that wasn't written through a node.
    void TouchChanged() { ++m_generation; }
    /// Makes a node and all that depends on it invalid; no callback fires.
    void InvalidateQuietly(Node& node);
    /// Empties the caches of all registers that overlap these addresses.
    void ForgetBytes(int64_t address, int64_t length);
    /// To be called before a register caches so many bytes. When long registers hold too much together, their caches are freed.
    void MakeRoom(std::size_t length);

private:
    friend class FloatNode;
    friend class Loader;
    friend class Node;

    /// What the call in progress has cost so far. Evaluations that get too deep or too long are given up.
    struct Effort
    {
        int depth = 0;
        int nodes = 0;      // evaluated, each as often as it was
        int conditions = 0; // access modes being worked out, one inside the other
    };

    /// Holds the lock for one operation and gives it a fresh budget of nodes. Raises AccessException after Release.
    class Session
    {
    public:
        explicit Session(NodeMap& map)
            : m_lock(*map.m_lock)
            , m_map(map)
            , m_outer(map.m_effort)
            , m_wasChanging(map.m_isChanging)
        {
            if (!map.IsAlive())
                RefuseReleased();
            map.m_effort.nodes = 0;
            ++map.m_sessions;
        }
        ~Session()
        {
            --m_map.m_sessions;
            m_map.m_effort = m_outer;
            m_map.m_isChanging = m_wasChanging; // a thread that has ended inside a change leaves it set
        }
        Session(const Session&) = delete;
        Session& operator=(const Session&) = delete;
        bool IsOutermost() const { return m_map.m_sessions == 1; }

    private:
        std::lock_guard<CLock> m_lock;
        NodeMap& m_map;
        const Effort m_outer;
        const bool m_wasChanging;
    };

    struct Polled
    {
        Node* node;
        Node* isBlocked;
        int64_t period;
        int64_t elapsed;
    };

    class Firing;

    [[noreturn]] static void RefuseReleased();
    void FireDueCallbacks();
    /// Makes the dependants of what a port has changed invalid at once; callbacks fire when the client's operation ends.
    void SpreadInsidePort();
    /// Invalidates what depends on the changed nodes, fires callbacks inside the lock and queues them for outside it.
    void Settle(std::exception_ptr& failure);
    /// Makes all dependants invalid and adds them to the nodes.
    void Spread(std::vector<Node*>& nodes);
    static void Fire(const Registrations& registrations, _ECallbackType type, std::exception_ptr& failure);
    /// Ends a change after the lock is released: fires the queued callbacks, then throws the first failure.
    void Leave(const Registrations& outside, std::exception_ptr failure);
    bool AreCallbacksDue() const { return !(m_changed.empty() && m_outside.empty()); }

    void MarkChanged(Node& node);
    void MarkInvalid(Node& node);
    static void Forget(Node& node);
    /// Calls `visit(dependant, isStale)`. A dependant is stale when it doesn't read the node: only the device knows its new
    /// value.
    template <class Visit>
    static void ForEachDependant(const Node& node, Visit&& visit);
    /// Extends the list by all nodes that `next(node, reach)` reaches, each once, the nearest first.
    template <class Next>
    void Walk(std::vector<Node*>& nodes, Next&& next);

    gcstring RootText(const char* attribute) const;
    Version_t RootVersion(const char* prefix) const;

    const std::shared_ptr<CLock> m_lock; // guards everything below, except what only changes while the map is made
    std::atomic<bool> m_isReleased{false};
    const Description m_description;
    const gcstring m_deviceName;
    std::deque<std::string> m_madeNames; // of nodes that have none of their own in the description
    std::deque<Cell> m_cells;
    std::vector<std::unique_ptr<Node>> m_nodes;
    NameTable m_byName;
    std::vector<PortNode*> m_ports;
    std::vector<PortNode*> m_chunkPorts;
    std::vector<Node*> m_eventNodes;
    std::vector<Polled> m_polled;

    int m_sessions = 0; // calls in progress, one inside the other
    Effort m_effort;
    uint64_t m_generation = 1;   // grows with every change; results remembered under an older one are void
    uint64_t m_uncached = 0;     // counts the reads that no cache may answer; results that needed one aren't remembered
    uint64_t m_visit = 0;        // number of the current walk through the nodes
    std::size_t m_keptBytes = 0; // upper bound of what the caches of long registers hold
    bool m_isChanging = false;
    int m_portCalls = 0;                  // in progress, one inside the other
    const FloatWrite* m_floats = nullptr; // being written, the innermost first
    std::vector<Node*> m_changed;
    std::size_t m_callbacks = 0;
    Registrations m_outside; // to be called once the lock is free
};

template <class Visit>
void NodeMap::ForEachDependant(const Node& node, Visit&& visit)
{
    for (const Link& link : node.m_backLinks)
        if (link.kind <= LinkKind::Read || link.kind == LinkKind::Invalidator)
            visit(*link.node, link.kind == LinkKind::Invalidator);
    for (const Link& link : node.m_links)
        if (link.kind == LinkKind::Selected)
            visit(*link.node, true);
}

template <class Next>
void NodeMap::Walk(std::vector<Node*>& nodes, Next&& next)
{
    const uint64_t visit = ++m_visit;
    const auto isNew = [visit](Node& node) { return std::exchange(node.m_visit, visit) != visit; };
    std::erase_if(nodes, [&](Node* node) { return !isNew(*node); });
    for (std::size_t i = 0; i < nodes.size(); ++i)
        next(*nodes[i], [&](Node& node) {
            if (isNew(node))
                nodes.push_back(&node);
        });
}

} // namespace GenApi_3_0

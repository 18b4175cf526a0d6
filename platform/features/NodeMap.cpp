/*
 * Holds a map of named nodes together: lookup by name, the spreading of changes to dependants, and
 * the callbacks that tell clients of them. Changed nodes queue in m_changed under the lock. Settle
 * drains that queue, drops the cached bytes of dependants, calls callbacks with the lock held and
 * keeps them in m_outside for a second call without it, which Leave makes. Reads made by callbacks
 * may queue new changes, so both stages work in limited rounds. Release ends the registrations and
 * cuts the ports off, after which lookups throw.
 */
#include <platform/features/NodeMap.h>

#include <platform/features/Loader.h>
#include <platform/features/Numbers.h>
#include <platform/features/Port.h>

#include <algorithm>
#include <functional>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;

namespace {

// Raised before use, so the first handle is 1. The counter serves the whole process, so two maps
// don't give out the same handle.
std::atomic<int64_t> lastHandle{0};

// So many times callbacks are called for what their own reads have found. A port may report a change with every read.
constexpr int maxRounds = 4;

} // namespace

/// Marks a callback as running on this thread.
class Registration::Call
{
public:
    // The calls of a thread form a linked list through m_outer, with the innermost first.
    // m_running, in contrast, counts the calls of all threads.
    explicit Call(Registration& registration)
        : m_registration(registration)
        , m_outer(std::exchange(innermost, this))
    {
        ++m_registration.m_running;
    }
    ~Call()
    {
        innermost = m_outer;
        // The count must fall before the waiters are notified: a waiter that still finds the old
        // number goes back to sleep.
        --m_registration.m_running;
        m_registration.m_running.notify_all();
    }
    Call(const Call&) = delete;
    Call& operator=(const Call&) = delete;

    /// How many times this thread is inside the callback.
    static int CountOf(const Registration& registration)
    {
        int count = 0;
        for (const Call* call = innermost; call; call = call->m_outer)
            count += &call->m_registration == &registration;
        return count;
    }

    static thread_local const Call* innermost; // of this thread

private:
    Registration& m_registration;
    const Call* const m_outer;
};
thread_local const Registration::Call* Registration::Call::innermost = nullptr;

Registration::Registration(CNodeCallback* callback)
    : m_handle(++lastHandle)
    , m_callback(callback)
{}

void Registration::Fire(_ECallbackType type)
{
    // What a callback sets often changes the feature that it was called for. The callback is then called once more from inside
    // itself, but no deeper: that would never end.
    if (Call::CountOf(*this) > 1)
        return;
    // The call is counted before m_isEnded is read, while End sets m_isEnded before it reads the
    // count. So either this call sees the flag, or End sees this call and can wait for it. In the
    // other order, End could return just before the callback starts.
    const Call call(*this);
    if (!m_isEnded)
        (*m_callback)(type);
}

void Registration::End(bool mayWait)
{
    m_isEnded = true;
    // A callback that ends another one doesn't wait for it: that one may be waiting for this one.
    if (!mayWait || Call::innermost)
        return;
    // Waiting ends at any change of the count, for example from 2 to 1, so the loop looks again
    // until it is 0.
    while (const int running = m_running)
        m_running.wait(running);
}

// Names.

bool NameTable::Insert(Node& node)
{
    // Keeps at least half of the slots empty, so that probing always meets an empty one and ends.
    // With 64 slots the 33rd name makes the table grow, as 2 * 33 = 66 exceeds 64.
    if (2 * (m_count + 1) > m_slots.size())
        Grow();
    const std::size_t hash = std::hash<std::string_view>()(node.Name());
    // The mask replaces a modulo, which works because Grow keeps the number of slots a power of
    // two: 64, then doubled.
    std::size_t at = hash & (m_slots.size() - 1);
    for (; m_slots[at].node; at = (at + 1) & (m_slots.size() - 1))
        if (m_slots[at].hash == hash && m_slots[at].node->Name() == node.Name())
            return false;
    m_slots[at] = {hash, &node};
    ++m_count;
    return true;
}

Node* NameTable::Find(std::string_view name) const noexcept
{
    // Without slots the mask would be the largest std::size_t and the first probe would read
    // outside the vector.
    if (m_slots.empty())
        return nullptr;
    const std::size_t hash = std::hash<std::string_view>()(name);
    for (std::size_t at = hash & (m_slots.size() - 1); m_slots[at].node; at = (at + 1) & (m_slots.size() - 1))
        if (m_slots[at].hash == hash && m_slots[at].node->Name() == name)
            return m_slots[at].node;
    return nullptr;
}

void NameTable::Grow()
{
    std::vector<Slot> slots(std::max<std::size_t>(64, 2 * m_slots.size()));
    for (const Slot& slot : m_slots) {
        if (!slot.node)
            continue;
        // Places depend on the number of slots, so they are worked out anew from the stored
        // hashes. Names needn't be compared, since Insert has let no duplicate in.
        std::size_t at = slot.hash & (slots.size() - 1);
        while (slots[at].node)
            at = (at + 1) & (slots.size() - 1);
        slots[at] = slot;
    }
    m_slots.swap(slots);
}

// Life.

NodeMap::NodeMap(Description description, const gcstring& deviceName, std::shared_ptr<CLock> lock)
    : m_lock(std::move(lock))
    , m_description(std::move(description))
    , m_deviceName(deviceName)
{
    Loader(*this).Run();
}

NodeMap::~NodeMap() { Release(); }

// May run before the destructor calls it again: the second run finds no registrations left. The
// nodes themselves stay in m_nodes.
void NodeMap::Release()
{
    Registrations registrations;
    bool mayWait = false;
    {
        const std::lock_guard lock(*m_lock);
        m_isReleased.store(true, std::memory_order_release);
        for (PortNode* port : m_ports)
            port->Disconnect();
        for (const auto& node : m_nodes) {
            std::move(node->m_registrations.begin(), node->m_registrations.end(), std::back_inserter(registrations));
            node->m_registrations.clear();
        }
        std::ranges::move(std::exchange(m_outside, {}), std::back_inserter(registrations));
        m_callbacks = 0;
        // A count above 1 means that this thread still holds the lock after the block. A callback
        // on another thread may need that lock to finish, so waiting for it could last forever.
        // For the same reason End is called after the block.
        mayWait = m_lock->GetRecursionCount() == 1;
    }
    for (const auto& registration : registrations)
        registration->End(mayWait);
}

void NodeMap::RefuseReleased() { Throw<AccessException>("Feature not present (reference not valid)"); }

// Changes.

void NodeMap::MarkChanged(Node& node)
{
    // Outdates every Remembered result, which counts just for the generation it was made in.
    ++m_generation;
    m_changed.push_back(&node);
}

void NodeMap::Forget(Node& node)
{
    node.m_isStale = true;
    if (node.m_cell)
        node.m_cell->isValid = false;
}

void NodeMap::MarkInvalid(Node& node)
{
    Forget(node);
    MarkChanged(node);
}

void NodeMap::ForgetBytes(int64_t address, int64_t length)
{
    // One unsigned comparison checks both bounds, since an address before the range wraps to a
    // huge number. From 100 with 4 bytes, 103 gives 3 and is inside, while 99 gives 2^64 - 1 and
    // is not.
    const auto isWithin = [](int64_t at, int64_t first, uint64_t count) { return uint64_t(at) - uint64_t(first) < count; };
    for (Cell& cell : m_cells)
        if (isWithin(cell.address, address, uint64_t(length)) || isWithin(address, cell.address, cell.bytes.size()))
            cell.isValid = false;
    ++m_generation;
}

void NodeMap::MakeRoom(std::size_t length)
{
    constexpr std::size_t room = 64 << 20, numberSize = 8;
    // Cells of up to 8 bytes are neither counted nor emptied. With 60 MiB counted, another 8 MiB
    // exceed the 64 MiB, so the long cells are emptied and the count starts again at 8 MiB.
    if (length <= numberSize || (m_keptBytes += length) <= room)
        return;
    for (Cell& cell : m_cells)
        if (cell.bytes.size() > numberSize) {
            // Swapping with an empty string gives the memory back, whereas clear() may keep the
            // capacity.
            std::string().swap(cell.bytes);
            cell.isValid = false;
        }
    m_keptBytes = length;
}

void NodeMap::Spread(std::vector<Node*>& nodes)
{
    ++m_generation;
    Walk(nodes, [](Node& node, auto&& reach) {
        ForEachDependant(node, [&](Node& dependant, bool isStale) {
            // A stale dependant must also read past the caches of its registers next time. For the
            // others it is enough that their own bytes no longer count.
            if (isStale)
                Forget(dependant);
            else if (dependant.m_cell)
                dependant.m_cell->isValid = false;
            reach(dependant);
        });
    });
}

void NodeMap::SpreadInsidePort()
{
    // Works on a copy, so m_changed still holds the marked nodes when Settle comes to call their
    // callbacks.
    std::vector<Node*> nodes = m_changed;
    Spread(nodes);
}

void NodeMap::Settle(std::exception_ptr& failure)
{
    for (int round = 0; !m_changed.empty(); ++round) { // the reads of a callback may find further changes
        Spread(m_changed);
        Registrations registrations; // a copy: callbacks may end each other and themselves
        // After four rounds, or once something has failed, changes are still spread but no
        // callbacks are called, so the loop runs out of new changes.
        if (m_callbacks && !failure && round < maxRounds)
            for (const Node* node : m_changed)
                registrations.insert(registrations.end(), node->m_registrations.begin(), node->m_registrations.end());
        // Emptied before the callbacks run, so that what they mark is left for the next round and
        // not lost.
        m_changed.clear();
        Fire(registrations, _ECallbackType::InsideLock, failure);
        m_outside.insert(m_outside.end(), registrations.begin(), registrations.end());
    }
}

/// Exists while a thread calls a map's callbacks without its lock. What their reads find is due when they have returned.
class NodeMap::Firing
{
public:
    explicit Firing(const NodeMap& map)
        : m_outer(std::exchange(current, &map))
    {}
    ~Firing() { current = m_outer; }
    Firing(const Firing&) = delete;
    Firing& operator=(const Firing&) = delete;

    static thread_local const NodeMap* current; // of this thread

private:
    const NodeMap* const m_outer;
};
thread_local const NodeMap* NodeMap::Firing::current = nullptr;

void NodeMap::FireDueCallbacks()
{
    // This thread is already calling callbacks of this map. Leave or the loop below, further out,
    // asks again when they have returned.
    if (Firing::current == this)
        return;
    const Firing firing(*this);
    bool areDue = true;
    for (int round = 0; areDue && round < maxRounds; ++round) {
        Change([] {});
        const std::lock_guard lock(*m_lock);
        areDue = AreCallbacksDue();
    }
}

// Doesn't touch m_changed, so Settle has no callbacks to call for this node or its dependants.
void NodeMap::InvalidateQuietly(Node& node)
{
    Forget(node);
    std::vector<Node*> nodes{&node};
    Spread(nodes);
}

void NodeMap::Fire(const Registrations& registrations, _ECallbackType type, std::exception_ptr& failure)
{
    if (Os::isThreadEnding) // a callback that ended the thread once more would abort the process
        return;
    for (const auto& registration : registrations)
        if (const auto latest = Os::FailureOf([&] { registration->Fire(type); }); latest && !failure)
            failure = latest; // the others are still called, then the writer hears of the first failure
}

void NodeMap::Leave(const Registrations& outside, std::exception_ptr failure)
{
    {
        // The block ends before FireDueCallbacks is called, which would return at once while this
        // map is still marked as firing.
        const Firing firing(*this);
        Fire(outside, _ECallbackType::OutsideLock, failure);
    }
    if (failure)
        std::rethrow_exception(failure);
    bool areDue = false;
    {
        const std::lock_guard lock(*m_lock);
        areDue = AreCallbacksDue() && m_sessions == 0 && IsAlive();
    }
    if (areDue)
        FireDueCallbacks();
}

void NodeMap::Invalidate(std::span<Node* const> nodes)
{
    Change([&] {
        for (Node* node : nodes)
            MarkInvalid(*node);
    });
}

void NodeMap::Poll(int64_t elapsedMilliseconds)
{
    Change([&] {
        for (Polled& polled : m_polled) {
            // Adds no more than what is missing to the period, and nothing for a negative time.
            // With a period of 1000 and 900 elapsed, 300 more give 1000. This keeps elapsed within
            // the period, which clamp needs for its bounds.
            polled.elapsed += std::clamp<int64_t>(elapsedMilliseconds, 0, polled.period - polled.elapsed);
            if (polled.elapsed < polled.period)
                continue;
            // While blocked, elapsed stays at the full period, so the node is polled at the first
            // call after the block ends. An unreadable isBlocked doesn't block.
            if (polled.isBlocked && polled.isBlocked->IsReadable() && polled.isBlocked->Integer() != 0)
                continue;
            polled.elapsed = 0;
            polled.node->Poll();
        }
    });
}

// Empties the caches without marking nodes as changed, so it queues no callbacks.
void NodeMap::InvalidateNodes() const
{
    const std::lock_guard lock(*m_lock);
    auto& map = const_cast<NodeMap&>(*this);
    for (Cell& cell : map.m_cells)
        cell.isValid = false;
    ++map.m_generation;
}

// Lookup.

void NodeMap::GetNodes(node_vector& nodes) const
{
    nodes.clear();
    nodes.reserve(m_nodes.size());
    for (const auto& node : m_nodes)
        nodes.push_back(node.get());
}

INode* NodeMap::GetNode(const gcstring& name) const
{
    if (!IsAlive())
        RefuseReleased();
    std::string_view plain = name;
    // The prefixes are tried once each in this order: "Std::Cust::X" becomes "X", but
    // "Cust::Std::X" becomes "Std::X". An unknown name gives null.
    for (const std::string_view nameSpace : {"Std::", "Cust::"})
        if (plain.starts_with(nameSpace))
            plain.remove_prefix(nameSpace.size());
    return m_byName.Find(plain);
}

bool NodeMap::Connect(IPort* port, const gcstring& portName) const
{
    // The cast gives null both for an unknown name and for a node that isn't a port, so either
    // returns false. After Release, GetNode throws instead.
    auto* const node = dynamic_cast<PortNode*>(GetNode(portName));
    if (node)
        node->SetPortImpl(port);
    return node;
}

// The device: attributes of the description's root.

gcstring NodeMap::RootText(const char* attribute) const { return m_description.root.attribute(attribute).value(); }

Version_t NodeMap::RootVersion(const char* prefix) const
{
    const auto part = [&](const char* name) {
        // The prefix "Schema" reads "SchemaMajorVersion", an empty one "MajorVersion". Text that
        // doesn't parse counts as 0, and larger numbers are cut to 16 bits: 65537 becomes 1.
        return uint16_t(ParseInteger(RootText((std::string(prefix) + name).c_str())).value_or(0));
    };
    return {part("MajorVersion"), part("MinorVersion"), part("SubMinorVersion")};
}

gcstring NodeMap::GetModelName() { return RootText("ModelName"); }
gcstring NodeMap::GetVendorName() { return RootText("VendorName"); }
gcstring NodeMap::GetToolTip() { return RootText("ToolTip"); }
gcstring NodeMap::GetStandardNameSpace() { return RootText("StandardNameSpace"); }
gcstring NodeMap::GetProductGuid() { return RootText("ProductGuid"); }
gcstring NodeMap::GetVersionGuid() { return RootText("VersionGuid"); }
void NodeMap::GetSchemaVersion(Version_t& version) { version = RootVersion("Schema"); }
void NodeMap::GetDeviceVersion(Version_t& version) { version = RootVersion(""); }

void NodeMap::GetGenApiVersion(Version_t& version, uint16_t& build)
{
    version = {3, 0, 0};
    build = 0;
}

} // namespace GenApi_3_0

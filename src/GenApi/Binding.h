#pragma once

#include <platform/features/Interfaces.h>
#include <vexmora/GenApi/Node.h>

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

namespace Vexmora::GenApi {

namespace Gc = GenApi_3_0;

class IEnumEntry;
class IPort;
class IPortWriteList;
class LoadedMap;
class PortAdapter;

/// The interface that each kind of node is mainly used through.
template <class Interface>
inline constexpr auto principalType = static_cast<Gc::_EInterfaceType>(-1);
// clang-format off
template <> inline constexpr auto principalType<Gc::IInteger> = Gc::_EInterfaceType::IInteger;
template <> inline constexpr auto principalType<Gc::IBoolean> = Gc::_EInterfaceType::IBoolean;
template <> inline constexpr auto principalType<Gc::ICommand> = Gc::_EInterfaceType::ICommand;
template <> inline constexpr auto principalType<Gc::IFloat> = Gc::_EInterfaceType::IFloat;
template <> inline constexpr auto principalType<Gc::IString> = Gc::_EInterfaceType::IString;
template <> inline constexpr auto principalType<Gc::ICategory> = Gc::_EInterfaceType::ICategory;
template <> inline constexpr auto principalType<Gc::IEnumeration> = Gc::_EInterfaceType::IEnumeration;
template <> inline constexpr auto principalType<Gc::IEnumEntry> = Gc::_EInterfaceType::IEnumEntry;
template <> inline constexpr auto principalType<Gc::IPort> = Gc::_EInterfaceType::IPort;
// clang-format on

/// A GenICam node as wrappers are bound to it. The interfaces are found once, since a run-time cast costs more than a cached
/// read.
class BoundNode
{
public:
    BoundNode(const LoadedMap& map, Gc::INode& node);

    /// Null when the node doesn't have the interface.
    template <class Interface>
    Interface* As() const
    {
        if constexpr (std::is_same_v<Interface, Gc::INode>)
            return &m_node;
        else if constexpr (std::is_same_v<Interface, Gc::IValue>)
            return m_value;
        else if constexpr (std::is_same_v<Interface, Gc::IRegister>)
            return m_register;
        else
            return m_type == principalType<Interface> ? static_cast<Interface*>(m_principal) : dynamic_cast<Interface*>(&m_node);
    }

    const LoadedMap& Map() const { return m_map; }
    Gc::_EInterfaceType Type() const { return m_type; }

    std::shared_ptr<Node> wrapper; ///< the one that the node map hands out; set once while the map is being made

private:
    const LoadedMap& m_map;
    Gc::INode& m_node;
    Gc::IValue* m_value;
    Gc::IRegister* m_register;
    Gc::_EInterfaceType m_type;
    void* m_principal; // the interface that m_type names
};

/// One loading of a device description: the GenICam node map and what the library adds to it. Every binding to one of its nodes
/// holds a share, so the nodes and their wrappers stay valid memory however long a client keeps a binding. The wrappers hold
/// shares too, which makes a cycle; the node map breaks it by unbinding them when it releases the description.
class LoadedMap : public std::enable_shared_from_this<LoadedMap>
{
public:
    LoadedMap(INodeMap& owner, std::shared_ptr<Gc::INodeMap> nodes);
    ~LoadedMap();

    /// The node map that hands out the wrappers; null once it has let go of this description, which unbinds everything at once.
    INodeMap* Owner() const { return m_owner.load(std::memory_order_acquire); }
    void Release() { m_owner.store(nullptr, std::memory_order_release); }

    Gc::INodeMap& Nodes() const { return *m_nodes; }

    /// Called for every node while the map is being made.
    BoundNode& Add(Gc::INode& node) { return m_bound.try_emplace(&node, *this, node).first->second; }
    std::shared_ptr<const BoundNode> Share(const BoundNode& node) const { return {shared_from_this(), &node}; }

    /// The wrapper of a node; null for no node and for a node without one.
    INode* WrapperOf(const Gc::INode* node) const;
    IEnumEntry* WrapperOf(Gc::IEnumEntry* entry) const;
    void AppendWrappers(const Gc::node_vector& nodes, node_vector& wrappers) const;
    /// A node that is no value gives null.
    void AppendWrappers(const Gc::value_vector& values, value_vector& wrappers) const;

    /// The wrapper of the node that a name leads to, with or without a name space.
    INode* Find(const GenICam_3_0::gcstring& name) const { return WrapperOf(m_nodes->GetNode(name)); }

    /// Puts a port behind the port node of that name.
    bool Connect(IPort* port, const GenICam::gcstring& portName) const;

    /// Lets a port record into a list, which stays alive as long as it does.
    void StartRecording(Gc::IPortRecorder& port, std::shared_ptr<Gc::IPortWriteList> list) const;
    void StopRecording(Gc::IPortRecorder& port) const;

private:
    std::atomic<INodeMap*> m_owner;
    mutable std::mutex m_portsMutex;                                     // guards m_ports
    mutable std::map<std::string, std::unique_ptr<PortAdapter>> m_ports; // outlive the node map, which calls them
    mutable std::map<Gc::IPortRecorder*, std::shared_ptr<Gc::IPortWriteList>> m_recordings; // under the node map's lock
    const std::shared_ptr<Gc::INodeMap> m_nodes;
    std::unordered_map<const Gc::INode*, BoundNode> m_bound;
};

/// What stands behind one of the library's own nodes; null for an unbound one, and for objects that are no nodes of the library.
std::shared_ptr<const BoundNode> BoundNodeOf(const IBase* node);

/// The GenApi layer's side of a node map; null while it has nothing loaded, and for node maps that aren't the library's.
std::shared_ptr<Gc::INodeMap> LayerOf(const INodeMap* nodeMap);
/// The same for a write list.
std::shared_ptr<Gc::IPortWriteList> LayerOf(const IPortWriteList* list);

/// Ends a node's callbacks as its destructor would. The owner of a node calls it when it gives the node up: clients may keep the
/// node alive, even from inside one of these callbacks.
void EndCallbacks(Node& node);

/// What a wrapper and its copies share: the node that they stand for.
struct Node::NodeImpl
{
public:
    NodeImpl() = default;
    explicit NodeImpl(std::shared_ptr<const BoundNode> node)
        : m_node(std::move(node))
    {}

    /// The node, alive as long as the result is held; null when unbound.
    std::shared_ptr<const BoundNode> Get() const
    {
        std::shared_ptr<const BoundNode> node;
        {
            std::lock_guard lock(m_mutex);
            node = m_node;
        }
        if (node && !node->Map().Owner())
            node.reset();
        return node;
    }

    void Bind(std::shared_ptr<const BoundNode> node)
    {
        std::shared_ptr<const BoundNode> own;
        std::lock_guard lock(m_mutex);
        m_node.swap(node); // the old ones are destroyed after unlocking: they may be the last shares of their node map
        m_own.swap(own);
    }

    /// Lets another node answer, until the next Bind, but not for the node map: that stays this one's own.
    void Replace(std::shared_ptr<const BoundNode> node)
    {
        std::lock_guard lock(m_mutex);
        if (!m_own)
            m_own = m_node;
        m_node.swap(node);
    }

    INodeMap* GetNodeMap() const
    {
        std::lock_guard lock(m_mutex);
        const BoundNode* const node = (m_own ? m_own : m_node).get();
        return node ? node->Map().Owner() : nullptr;
    }

private:
    mutable std::mutex m_mutex; // guards the pointers; never held during a call
    std::shared_ptr<const BoundNode> m_node;
    std::shared_ptr<const BoundNode> m_own; // while another one answers
};

} // namespace Vexmora::GenApi

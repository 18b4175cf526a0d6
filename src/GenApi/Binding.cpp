/*
 * Turns GenICam nodes into the library's wrappers and ties ports and write lists to a loaded
 * description. A BoundNode looks up its interfaces once, and LoadedMap finds it again by the
 * address of the GenICam node, so that results from GenICam can be handed out as wrappers. These
 * lookups take no lock and count on the table being filled before use. Ports go through adapters
 * that LoadedMap owns, and recordings through a table that holds a share of their list.
 */
#include <GenApi/Binding.h>

#include <GenApi/Conversion.h>
#include <GenApi/PortAdapter.h>
#include <platform/features/Exceptions.h>
#include <vexmora/GenApi/IEnumEntry.h>

namespace Vexmora::GenApi {

namespace {

// The cast must come before the pointer becomes void*: As() casts it back with static_cast, and an
// interface can lie at another address than the INode.
template <class Interface>
void* InterfaceOf(Gc::INode& node)
{
    return dynamic_cast<Interface*>(&node);
}

void* PrincipalInterface(Gc::INode& node, Gc::_EInterfaceType type)
{
    switch (type) {
    case principalType<Gc::IInteger>:
        return InterfaceOf<Gc::IInteger>(node);
    case principalType<Gc::IBoolean>:
        return InterfaceOf<Gc::IBoolean>(node);
    case principalType<Gc::ICommand>:
        return InterfaceOf<Gc::ICommand>(node);
    case principalType<Gc::IFloat>:
        return InterfaceOf<Gc::IFloat>(node);
    case principalType<Gc::IString>:
        return InterfaceOf<Gc::IString>(node);
    case principalType<Gc::ICategory>:
        return InterfaceOf<Gc::ICategory>(node);
    case principalType<Gc::IEnumeration>:
        return InterfaceOf<Gc::IEnumeration>(node);
    case principalType<Gc::IEnumEntry>:
        return InterfaceOf<Gc::IEnumEntry>(node);
    case principalType<Gc::IPort>:
        return InterfaceOf<Gc::IPort>(node);
    default:
        return nullptr;
    }
}

} // namespace

// m_principal is computed from m_type, so m_type has to stay declared before it.
BoundNode::BoundNode(const LoadedMap& map, Gc::INode& node)
    : m_map(map)
    , m_node(node)
    , m_value(dynamic_cast<Gc::IValue*>(&node))
    , m_register(dynamic_cast<Gc::IRegister*>(&node))
    , m_type(node.GetPrincipalInterfaceType())
    , m_principal(PrincipalInterface(node, m_type))
{}

LoadedMap::LoadedMap(INodeMap& owner, std::shared_ptr<Gc::INodeMap> nodes)
    : m_owner(&owner)
    , m_nodes(std::move(nodes))
{}

// Defined here because PortAdapter is incomplete in the header. Members go in reverse order:
// m_nodes drops its share before m_ports destroys the adapters.
LoadedMap::~LoadedMap() = default;

INode* LoadedMap::WrapperOf(const Gc::INode* node) const
{
    const auto found = m_bound.find(node);
    return found == m_bound.end() ? nullptr : found->second.wrapper.get();
}

IEnumEntry* LoadedMap::WrapperOf(Gc::IEnumEntry* entry) const
{
    return entry ? dynamic_cast<IEnumEntry*>(WrapperOf(entry->GetNode())) : nullptr;
}

void LoadedMap::AppendWrappers(const Gc::node_vector& nodes, node_vector& wrappers) const
{
    // A node without a wrapper adds null, so positions still match those in `nodes`.
    for (const Gc::INode* node : nodes)
        wrappers.push_back(WrapperOf(node));
}

void LoadedMap::AppendWrappers(const Gc::value_vector& values, value_vector& wrappers) const
{
    for (Gc::IValue* value : values)
        wrappers.push_back(dynamic_cast<IValue*>(WrapperOf(value->GetNode())));
}

bool LoadedMap::Connect(IPort* port, const gcstring& portName) const
{
    INode* const node = Find(ToLayer(portName));
    // The first test matters: with no such node and a port that is no node, both pointers are null
    // and would compare equal.
    if (node && node == dynamic_cast<INode*>(port))
        GenICam_3_0::Throw<GenICam_3_0::InvalidArgumentException>("Port ", portName.c_str(), " can't be connected to itself");
    PortAdapter* adapter;
    {
        std::lock_guard lock(m_portsMutex);
        // A second Connect under the same name reuses the adapter, so a pointer that GenICam got
        // earlier stays valid.
        std::unique_ptr<PortAdapter>& kept = m_ports[portName.c_str()];
        if (!kept)
            kept = std::make_unique<PortAdapter>(nullptr, nullptr);
        adapter = kept.get();
    }
    adapter->SetPort(port, node);
    return m_nodes->Connect(adapter, ToLayer(portName));
}

void LoadedMap::StartRecording(Gc::IPortRecorder& port, std::shared_ptr<Gc::IPortWriteList> list) const
{
    std::lock_guard lock(m_nodes->GetLock());
    // The entry is made before recording starts, so running out of memory can't leave the port
    // with an unkept list. The previous list is let go after the port has switched.
    std::shared_ptr<Gc::IPortWriteList>& kept = m_recordings[&port];
    port.StartRecording(list.get());
    kept = std::move(list);
}

void LoadedMap::StopRecording(Gc::IPortRecorder& port) const
{
    std::lock_guard lock(m_nodes->GetLock());
    port.StopRecording();
    m_recordings.erase(&port);
}

std::shared_ptr<const BoundNode> BoundNodeOf(const IBase* node)
{
    const auto* wrapper = dynamic_cast<const Node*>(node);
    return wrapper ? wrapper->GetNodeHandle()->Get() : nullptr;
}

} // namespace Vexmora::GenApi

/*
 * Gives clients one lasting node map over GenICam descriptions that can be loaded, released and
 * loaded again. The LoadXML methods go through Impl::Load, which fills the GenICam reference and
 * has Publish bind the client-side wrappers to the new nodes and set the shared pointer `loaded`.
 * Run and Ask serve the queries: they copy that pointer, fail when it is null and otherwise call
 * GenICam under Translate. Destroy goes the other way: it takes the pointer out, unbinds the
 * wrappers and only then frees the reference for the next load.
 */
#include <vexmora/GenApi/NodeMap.h>

#include <GenApi/Binding.h>
#include <GenApi/Conversion.h>
#include <GenApi/Operation.h>
#include <core/Failure.h>
#include <platform/features/NodeMapRef.h>
#include <vexmora/GenApi/AutoPollController.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CategoryNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/EnumEntryNode.h>
#include <vexmora/GenApi/EnumNode.h>
#include <vexmora/GenApi/Lock.h>
#include <vexmora/GenApi/PortNode.h>
#include <vexmora/GenApi/RegisterNode.h>

#include <functional>
#include <tuple>

namespace Vexmora::GenApi {

namespace {

constexpr Place here{"GenApi\\NodeMap.cpp", "Vexmora::GenApi::NodeMap::"};

/// Makes the wrapper for one kind of node.
using MakeWrapper = std::shared_ptr<Node> (*)(std::shared_ptr<Node::NodeImpl>);

template <class Wrapper>
std::shared_ptr<Node> Make(std::shared_ptr<Node::NodeImpl> handle)
{
    return std::make_shared<Wrapper>(std::move(handle));
}

/// Null for nodes that users have nothing to do with.
MakeWrapper WrapperFor(const BoundNode& node)
{
    // Type() gives a single kind, so a register that holds a number or a string shows up as that
    // kind. The second question tells them apart: an IFloat with a register interface gets
    // FloatRegNode, one without gets FloatNode.
    const bool isRegister = node.As<Gc::IRegister>() != nullptr;
    switch (node.Type()) {
    case Gc::_EInterfaceType::IValue:
        return Make<ValueNode>;
    case Gc::_EInterfaceType::IInteger:
        return isRegister ? Make<IntRegNode> : Make<IntegerNode>;
    case Gc::_EInterfaceType::IBoolean:
        return Make<BooleanNode>;
    case Gc::_EInterfaceType::ICommand:
        return Make<CommandNode>;
    case Gc::_EInterfaceType::IFloat:
        return isRegister ? Make<FloatRegNode> : Make<FloatNode>;
    case Gc::_EInterfaceType::IString:
        return isRegister ? Make<StringRegNode> : Make<StringNode>;
    case Gc::_EInterfaceType::IRegister:
        return Make<RegisterNode>;
    case Gc::_EInterfaceType::ICategory:
        return Make<CategoryNode>;
    case Gc::_EInterfaceType::IEnumeration:
        return Make<EnumNode>;
    case Gc::_EInterfaceType::IEnumEntry:
        return Make<EnumEntryNode>;
    case Gc::_EInterfaceType::IPort:
        return Make<PortNode>;
    default:
        return nullptr;
    }
}

} // namespace

/// Loading, releasing and using may run on several threads at once. A description is published in one step when it is complete.
/// The thread that takes it out again releases it: so each is released once, and no other can be loaded before that.
struct NodeMap::Impl
{
    Impl(NodeMap& owner, const gcstring& deviceName)
        : owner(owner)
        , reference(ToLayer(deviceName))
        , polling(owner)
    {}

    template <class Function, class... Args>
    void Load(Operation operation, Function load, const Args&... args);
    void Publish();
    void Release();

    // The mutex is held just for the copy, not while nodes are used. The caller's copy keeps the
    // LoadedMap object in existence even if another thread swaps it out meanwhile.
    std::shared_ptr<LoadedMap> Loaded() const
    {
        std::lock_guard lock(mutex);
        return loaded;
    }

    /// Calls the GenICam node map, or fails as that does when there is none.
    template <class Function>
    auto Run(Operation operation, Function&& function) const
    {
        return Translate(here.At(operation.name, operation.line), [&] {
            const std::shared_ptr<const LoadedMap> held = Loaded();
            if (!held)
                GenICam_3_0::Throw<GenICam_3_0::AccessException>("Feature not present (reference not valid)");
            return function(*held);
        });
    }

    /// Asks the description about itself.
    template <class Function, class... Args>
    auto Ask(Operation operation, Function function, Args&... args) const
    {
        // The arguments are taken by non-const reference, because some functions answer through
        // them, as GetGenApiVersion does with version and build. A node map without IDeviceInfo
        // makes the cast throw within Run's Translate.
        return Run(operation, [&](const LoadedMap& map) {
            return std::invoke(function, dynamic_cast<Gc::IDeviceInfo&>(map.Nodes()), args...);
        });
    }

    NodeMap& owner;
    // Declared before `lock`, which is built on this reference's lock, so that it is destroyed
    // after it.
    Gc::CNodeMapRef reference;

    /// All wrappers that were ever handed out, by the kind and name of their nodes. Clients may hold them across reloads: they
    /// come back to life with their node. Only a thread that has just loaded or taken a description touches them.
    std::map<std::tuple<Gc::_EInterfaceType, bool, std::string>, std::shared_ptr<Node>> wrappers;

    mutable std::mutex mutex; // guards the pointers
    std::shared_ptr<LoadedMap> loaded;
    std::unique_ptr<CLock> lock; // made when first asked for

    AutoPollController polling;
};

template <class Function, class... Args>
void NodeMap::Impl::Load(Operation operation, Function load, const Args&... args)
{
    Translate(here.At(operation.name, operation.line), [&] {
        std::invoke(load, reference, args...);
        // Publish sets `loaded` last, so after a failure Release would find nothing to take and
        // return early. The reference is therefore freed here, or it would stay occupied and block
        // the next load.
        try {
            Publish();
        } catch (...) {
            reference.Release();
            throw;
        }
    });
}

void NodeMap::Impl::Publish()
{
    auto next = std::make_shared<LoadedMap>(owner, reference.Share());
    Gc::node_vector nodes;
    next->Nodes().GetNodes(nodes);
    // Bindings are collected first and made after the loop, so a node that fails to be added
    // leaves no wrapper pointing into a half-built description. The bare pointers rely on
    // `wrappers` keeping each Node and on `Add` leaving earlier bound nodes in place.
    std::vector<std::pair<Node*, const BoundNode*>> bindings;
    for (Gc::INode* node : nodes) {
        BoundNode& bound = next->Add(*node);
        const MakeWrapper make = WrapperFor(bound);
        if (!make)
            continue;
        // The kind is part of the key because a wrapper's class is fixed. If "Gain" is a plain
        // IFloat in one description and a float register in the next, the keys differ in the
        // second field: a FloatRegNode is made and the old FloatNode stays unbound until a plain
        // "Gain" comes back.
        std::shared_ptr<Node>& wrapper =
            wrappers[{bound.Type(), bound.As<Gc::IRegister>() != nullptr, node->GetName(false).str()}];
        if (!wrapper)
            wrapper = make(std::make_shared<Node::NodeImpl>());
        bound.wrapper = wrapper;
        bindings.emplace_back(wrapper.get(), &bound);
    }
    for (const auto& [wrapper, bound] : bindings) // comes last: clients that have kept a wrapper can use it from here on
        wrapper->GetNodeHandle()->Bind(next->Share(*bound));
    std::lock_guard guard(mutex);
    loaded = std::move(next);
}

void NodeMap::Impl::Release()
{
    // Swapping under the mutex settles which thread releases: if two call at once, one gets the
    // description and the other gets null and returns.
    std::shared_ptr<LoadedMap> taken;
    {
        std::lock_guard guard(mutex);
        taken.swap(loaded);
    }
    if (!taken)
        return;
    taken->Release();
    for (const auto& [key, wrapper] : wrappers)
        wrapper->GetNodeHandle()->Bind(nullptr);
    // Comes after the loop over `wrappers`: once the reference is free, another thread can load
    // and enter Publish, which changes that same map without a lock.
    reference.Release();
}

NodeMap::NodeMap(gcstring deviceName)
    : m_impl(std::make_unique<Impl>(*this, deviceName))
{}

NodeMap::~NodeMap()
{
    // The controller works on this node map, so it is stopped before the description is taken
    // away.
    m_impl->polling.Stop();
    try {
        Destroy();
    } catch (const Exception&) {
        // logged where it was raised
    }
    for (const auto& [key, wrapper] : m_impl->wrappers)
        EndCallbacks(*wrapper);
}

void NodeMap::LoadXMLFromFile(gcstring fileName)
{
    m_impl->Load("LoadXMLFromFile", &Gc::CNodeMapRef::LoadXMLFromFile, ToLayer(fileName));
}

void NodeMap::LoadXMLFromFileInject(gcstring fileName, gcstring injectFileName)
{
    m_impl->Load("LoadXMLFromFileInject", &Gc::CNodeMapRef::LoadXMLFromFileInject, ToLayer(fileName), ToLayer(injectFileName));
}

void NodeMap::LoadXMLFromString(const gcstring& xml)
{
    m_impl->Load("LoadXMLFromString", &Gc::CNodeMapRef::LoadXMLFromString, ToLayer(xml));
}

void NodeMap::LoadXMLFromStringInject(const gcstring& xml, const gcstring& injectXml)
{
    m_impl->Load("LoadXMLFromStringInject", &Gc::CNodeMapRef::LoadXMLFromStringInject, ToLayer(xml), ToLayer(injectXml));
}

void NodeMap::LoadXMLFromZIPData(const void* data, uint64_t size)
{
    m_impl->Load("LoadXMLFromZIPData", &Gc::CNodeMapRef::LoadXMLFromZIPData, data, size);
}

void NodeMap::LoadXMLFromZIPFile(gcstring fileName)
{
    m_impl->Load("LoadXMLFromZIPFile", &Gc::CNodeMapRef::LoadXMLFromZIPFile, ToLayer(fileName));
}

void NodeMap::Destroy()
{
    Translate(here.At("Destroy"), [&] { m_impl->Release(); });
}

void NodeMap::GetNodes(node_vector& nodes) const
{
    m_impl->Run("GetNodes", [&](const LoadedMap& map) {
        Gc::node_vector found;
        map.Nodes().GetNodes(found);
        // Cleared only after GenICam has answered, so a failure up to then leaves the caller's
        // list as it was.
        nodes.clear();
        map.AppendWrappers(found, nodes);
    });
}

INode* NodeMap::GetNode(const gcstring& name) const
{
    return m_impl->Run("GetNode", [&](const LoadedMap& map) { return map.Find(ToLayer(name)); });
}

void NodeMap::InvalidateNodes() const
{
    m_impl->Run("InvalidateNodes", [](const LoadedMap& map) { map.Nodes().InvalidateNodes(); });
}

bool NodeMap::Connect(IPort* port) const { return Connect(port, "Device"); }

bool NodeMap::Connect(IPort* port, const gcstring& portName) const
{
    m_impl->Run("GetNode", [](const LoadedMap&) {}); // without a description there is no port node to look up
    return m_impl->Run("Connect", [&](const LoadedMap& map) { return map.Connect(port, portName); });
}

gcstring NodeMap::GetDeviceName()
{
    return m_impl->Run("GetDeviceName", [](const LoadedMap& map) { return FromLayer(map.Nodes().GetDeviceName()); });
}

void NodeMap::Poll(int64_t elapsedTime)
{
    m_impl->Run("Poll", [&](const LoadedMap& map) { map.Nodes().Poll(elapsedTime); });
}

void NodeMap::EnableAutoPoll(int64_t period) { m_impl->polling.Start(period); }
void NodeMap::DisableAutoPoll() { m_impl->polling.Stop(); }

CLock& NodeMap::GetLock() const
{
    // Run comes first and has let go of the mutex before the guard takes it: one thread can't lock
    // a std::mutex twice. The CLock is never replaced, so the reference given out stays good
    // across reloads, until the node map is destroyed.
    m_impl->Run("GetLock", [](const LoadedMap&) {});
    std::lock_guard guard(m_impl->mutex);
    if (!m_impl->lock)
        m_impl->lock = std::make_unique<CLock>(&m_impl->reference.GetLock()); // the same for every description
    return *m_impl->lock;
}

uint64_t NodeMap::GetNumNodes() const
{
    return m_impl->Run("GetNumNodes", [](const LoadedMap& map) { return map.Nodes().GetNumNodes(); });
}

gcstring NodeMap::GetModelName() { return FromLayer(m_impl->Ask("GetModelName", &Gc::IDeviceInfo::GetModelName)); }
gcstring NodeMap::GetVendorName() { return FromLayer(m_impl->Ask("GetVendorName", &Gc::IDeviceInfo::GetVendorName)); }
gcstring NodeMap::GetToolTip() { return FromLayer(m_impl->Ask("GetToolTip", &Gc::IDeviceInfo::GetToolTip)); }
gcstring NodeMap::GetProductGuid() { return FromLayer(m_impl->Ask("GetProductGuid", &Gc::IDeviceInfo::GetProductGuid)); }
gcstring NodeMap::GetVersionGuid() { return FromLayer(m_impl->Ask("GetVersionGuid", &Gc::IDeviceInfo::GetVersionGuid)); }

gcstring NodeMap::GetStandardNameSpace()
{
    return FromLayer(m_impl->Ask("GetStandardNameSpace", &Gc::IDeviceInfo::GetStandardNameSpace));
}

void NodeMap::GetGenApiVersion(GenICam::Version_t& version, uint16_t& build)
{
    Gc::Version_t found;
    m_impl->Ask("GetGenApiVersion", &Gc::IDeviceInfo::GetGenApiVersion, found, build);
    GCConversionUtil::ConvertToVexoVersion_t(found, version);
}

void NodeMap::GetSchemaVersion(GenICam::Version_t& version)
{
    Gc::Version_t found;
    m_impl->Ask("GetSchemaVersion", &Gc::IDeviceInfo::GetSchemaVersion, found);
    GCConversionUtil::ConvertToVexoVersion_t(found, version);
}

void NodeMap::GetDeviceVersion(GenICam::Version_t& version)
{
    Gc::Version_t found;
    m_impl->Ask("GetDeviceVersion", &Gc::IDeviceInfo::GetDeviceVersion, found);
    GCConversionUtil::ConvertToVexoVersion_t(found, version);
}

void NodeMap::GetSupportedSchemaVersions(gcstring_vector& versions)
{
    // Answered by a static function, so it needs no loaded description and goes without Run.
    Translate(here.At("GetSupportedSchemaVersions"), [&] {
        Gc::gcstring_vector found;
        Gc::CNodeMapRef::GetSupportedSchemaVersions(found);
        GCConversionUtil::ConvertToVexoGCStringVector(found, versions);
    });
}

void* NodeMap::GetNodeMapHandle() const
{
    // Gives null instead of failing when nothing is loaded. This copy ends with the call, so the
    // returned pointer doesn't keep the description: it is good only as long as that stays loaded.
    const std::shared_ptr<LoadedMap> held = m_impl->Loaded();
    return held ? &held->Nodes() : nullptr;
}

bool NodeMap::ClearXMLCache() { return Gc::CNodeMapFactory::ClearCache(); }

std::shared_ptr<Gc::INodeMap> LayerOf(const INodeMap* nodeMap)
{
    const auto* own = dynamic_cast<const NodeMap*>(nodeMap);
    const std::shared_ptr<LoadedMap> held = own ? own->m_impl->Loaded() : nullptr;
    // The aliasing constructor yields a pointer to the GenICam node map that shares ownership of
    // the whole LoadedMap, which thus exists as long as the caller holds the result. Null comes
    // back for a null argument, for another class of node map and when nothing is loaded.
    return held ? std::shared_ptr<Gc::INodeMap>(held, &held->Nodes()) : nullptr;
}

} // namespace Vexmora::GenApi

#include <GenApi/Forwarder.h>
#include <GenApi/LockNodes.h>

#include <algorithm>

namespace Vexmora::GenApi {

namespace {

constexpr Forwarder<Gc::INode> node{"Node", "GenApi\\Node.cpp", "Vexmora::GenApi::Node::"};
constexpr Forwarder<Gc::ISelector> selector{"Selector", "GenApi\\Node.cpp", "Vexmora::GenApi::Node::"};

/// Runs a body with the node's selector interface. An unbound node is reported as one, not as a missing selector.
template <class Body>
auto WithSelector(const std::shared_ptr<Node::NodeImpl>& handle, Operation operation, Body&& body)
{
    return node.Run(handle, operation, [&](Gc::INode&, const BoundNode& bound) {
        auto* target = bound.As<Gc::ISelector>();
        if (!target)
            selector.RaiseUnbound(operation);
        return body(*target, bound.Map());
    });
}

/// Nodes are compared with 0 alone.
void RequireNull(Operation operation, int nMustBeNull)
{
    if (nMustBeNull != 0)
        Raise(node.At(operation), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterExpected(operation.name, "nMustBeNull", nMustBeNull, 0));
}

} // namespace

Node::Node()
    : m_handle(std::make_shared<NodeImpl>())
{}

Node::Node(std::shared_ptr<NodeImpl> handle)
    : m_handle(handle ? std::move(handle) : std::make_shared<NodeImpl>())
{}

Node::Node(const Node& other)
    : enable_shared_from_this(other)
    , m_handle(other.m_handle)
    , m_nodeMap(other.m_nodeMap.load())
    , m_callbacks(other.GetCallbacks())
{}

Node& Node::operator=(const Node& other)
{
    ReplaceCallbacks(other.GetCallbacks());
    m_handle = other.m_handle;
    m_nodeMap = other.m_nodeMap.load();
    return *this;
}

Node::~Node() { EndCallbacks(*this); }

std::shared_ptr<Node::NodeImpl> Node::GetNodeHandle() const { return m_handle; }

void Node::SetNodeHandle(std::shared_ptr<NodeImpl> handle)
{
    if (!handle || !m_handle->Get())
        node.RaiseUnbound("SetNodeHandle");
    m_handle = std::move(handle);
}

void Node::SetReference(INode* other)
{
    const auto* wrapper = dynamic_cast<const Node*>(other);
    m_handle->Bind(wrapper ? wrapper->m_handle->Get() : nullptr);
    m_nodeMap = wrapper ? wrapper->m_nodeMap.load() : nullptr;
}

void Node::SetReference(ISelector* other) { SetReference(dynamic_cast<INode*>(other)); }

bool Node::operator==(int nMustBeNull) const
{
    RequireNull("operator ==", nMustBeNull);
    return !m_handle->Get();
}

bool Node::operator!=(int nMustBeNull) const
{
    RequireNull("operator !=", nMustBeNull);
    return m_handle->Get() != nullptr;
}

// Attributes

_EAccessMode Node::GetAccessMode() const
{
    const std::shared_ptr<const BoundNode> bound = m_handle->Get();
    if (!bound)
        return NI;
    try {
        return FromLayer(bound->As<Gc::INode>()->GetAccessMode());
    } catch (const GenICam_3_0::GenericException& caught) {
        if (HasGone(bound))
            return NI;
        RaiseTranslated(node.At("GetAccessMode"), caught);
    }
}

gcstring Node::GetName(bool fullyQualified) const { return node.Call(m_handle, "GetName", &Gc::INode::GetName, fullyQualified); }
_ENameSpace Node::GetNameSpace() const { return node.Call(m_handle, "GetNameSpace", &Gc::INode::GetNameSpace); }
_EVisibility Node::GetVisibility() const { return node.Call(m_handle, "GetVisibility", &Gc::INode::GetVisibility); }
void Node::InvalidateNode() { node.Call(m_handle, "InvalidateNode", &Gc::INode::InvalidateNode); }
bool Node::IsCachable() const { return node.Call(m_handle, "IsCachable", &Gc::INode::IsCachable); }
_EYesNo Node::IsAccessModeCacheable() const
{
    return node.Call(m_handle, "IsAccessModeCacheable", &Gc::INode::IsAccessModeCacheable);
}
_ECachingMode Node::GetCachingMode() const { return node.Call(m_handle, "GetCachingMode", &Gc::INode::GetCachingMode); }
int64_t Node::GetPollingTime() const { return node.Call(m_handle, "GetPollingTime", &Gc::INode::GetPollingTime); }
gcstring Node::GetToolTip() const { return node.Call(m_handle, "GetToolTip", &Gc::INode::GetToolTip); }
gcstring Node::GetDescription() const { return node.Call(m_handle, "GetDescription", &Gc::INode::GetDescription); }
gcstring Node::GetDisplayName() const { return node.Call(m_handle, "GetDisplayName", &Gc::INode::GetDisplayName); }
gcstring Node::GetDeviceName() const { return node.Call(m_handle, "GetDeviceName", &Gc::INode::GetDeviceName); }
gcstring Node::GetEventID() const { return node.Call(m_handle, "GetEventID", &Gc::INode::GetEventID); }
bool Node::IsStreamable() const { return node.Call(m_handle, "IsStreamable", &Gc::INode::IsStreamable); }
gcstring Node::GetDocuURL() const { return node.Call(m_handle, "GetDocuURL", &Gc::INode::GetDocuURL); }
bool Node::IsDeprecated() const { return node.Call(m_handle, "IsDeprecated", &Gc::INode::IsDeprecated); }
bool Node::IsFeature() const { return node.Call(m_handle, "IsFeature", &Gc::INode::IsFeature); }

_EInterfaceType Node::GetPrincipalInterfaceType() const
{
    return node.Call(m_handle, "GetPrincipalInterfaceType", &Gc::INode::GetPrincipalInterfaceType);
}

void Node::ImposeAccessMode(_EAccessMode accessMode)
{
    node.Call(m_handle, "ImposeAccessMode", &Gc::INode::ImposeAccessMode, accessMode);
}

void Node::ImposeVisibility(_EVisibility visibility)
{
    node.Call(m_handle, "ImposeVisibility", &Gc::INode::ImposeVisibility, visibility);
}

void Node::GetPropertyNames(gcstring_vector& names) const
{
    node.Run(m_handle, "GetPropertyNames", [&](Gc::INode& target, const BoundNode&) {
        Gc::gcstring_vector found;
        target.GetPropertyNames(found);
        GCConversionUtil::ConvertToVexoGCStringVector(found, names);
    });
}

bool Node::GetProperty(const gcstring& name, gcstring& value, gcstring& attribute)
{
    return node.Run(m_handle, "GetProperty", [&](Gc::INode& target, const BoundNode&) {
        Gc::gcstring foundValue, foundAttribute;
        const bool exists = target.GetProperty(ToLayer(name), foundValue, foundAttribute);
        value = FromLayer(foundValue);
        attribute = FromLayer(foundAttribute);
        return exists;
    });
}

// Other nodes: always the node map's own wrappers

INodeMap* Node::GetNodeMap() const
{
    INodeMap* const given = m_nodeMap;
    return given ? given : m_handle->GetNodeMap();
}

void Node::GetChildren(node_vector& children, _ELinkType linkType) const
{
    node.Run(m_handle, "GetChildren", [&](Gc::INode& target, const BoundNode& bound) {
        children.clear();
        Gc::node_vector found;
        target.GetChildren(found, ToLayer(linkType));
        bound.Map().AppendWrappers(found, children);
    });
}

void Node::GetParents(node_vector& parents) const
{
    node.Run(m_handle, "GetParents", [&](Gc::INode& target, const BoundNode& bound) {
        parents.clear();
        Gc::node_vector found;
        target.GetParents(found);
        bound.Map().AppendWrappers(found, parents);
    });
}

void Node::GetLockNodes(node_vector& lockNodes) const
{
    node.Run(m_handle, "GetLockNodes", [&](Gc::INode& target, const BoundNode& bound) {
        lockNodes.clear();
        Gc::gcstring lock, attribute;
        target.GetProperty("pIsLocked", lock, attribute);
        for (INode* found : FindLockNodes(bound.Map(), lock.c_str()))
            lockNodes.push_back(found);
    });
}

INode* Node::GetAlias() const
{
    return node.Run(m_handle, "GetAlias",
                    [](Gc::INode& target, const BoundNode& bound) { return bound.Map().WrapperOf(target.GetAlias()); });
}

INode* Node::GetCastAlias() const
{
    return node.Run(m_handle, "GetCastAlias",
                    [](Gc::INode& target, const BoundNode& bound) { return bound.Map().WrapperOf(target.GetCastAlias()); });
}

bool Node::IsSelector() const
{
    return WithSelector(m_handle, "IsSelector", [](Gc::ISelector& target, const LoadedMap&) { return target.IsSelector(); });
}

void Node::GetSelectedFeatures(value_vector& features) const
{
    WithSelector(m_handle, "GetSelectedFeatures", [&](Gc::ISelector& target, const LoadedMap& map) {
        features.clear();
        Gc::value_vector found, wanted;
        target.GetSelectedFeatures(found);
        for (Gc::IValue* value : found) {
            if (value->GetNode()->IsFeature() && std::find(wanted.begin(), wanted.end(), value) == wanted.end())
                wanted.push_back(value);
        }
        map.AppendWrappers(wanted, features);
    });
}

void Node::GetSelectingFeatures(value_vector& features) const
{
    WithSelector(m_handle, "GetSelectingFeatures", [&](Gc::ISelector& target, const LoadedMap& map) {
        features.clear();
        Gc::value_vector found;
        target.GetSelectingFeatures(found);
        map.AppendWrappers(found, features);
    });
}

} // namespace Vexmora::GenApi

/*
 * Forwards conversion to and from text, and the cache query, to the layer's IValue through the
 * node's handle.
 */
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/ValueNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IValue> value{"Value", "GenApi\\ValueNode.cpp", "Vexmora::GenApi::ValueNode::"};

ValueNode::ValueNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

INode* ValueNode::GetNode()
{
    // Returns this wrapper, not the layer's node; Run is there to resolve the handle as a value
    // first.
    return value.Run(m_handle, "GetNode", [this](Gc::IValue&, const BoundNode&) -> INode* { return this; });
}

gcstring ValueNode::ToString(bool verify, bool ignoreCache)
{
    return value.Call(m_handle, "ToString", &Gc::IValue::ToString, verify, ignoreCache);
}

void ValueNode::FromString(const gcstring& text, bool verify)
{
    value.Call(m_handle, "FromString", &Gc::IValue::FromString, text, verify);
}

bool ValueNode::IsValueCacheValid() const { return value.Call(m_handle, "IsValueCacheValid", &Gc::IValue::IsValueCacheValid); }

// Nothing is remembered at this level to compare with, so the value counts as updated each time.
bool ValueNode::IsValueUpdated() { return true; }

} // namespace Vexmora::GenApi

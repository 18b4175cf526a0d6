/*
 * Forwards a boolean feature to its GenICam node. Values read pass through m_read, which
 * IsValueUpdated asks about changes.
 */
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/BooleanNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IBoolean> boolean{"BooleanNode", "GenApi\\BooleanNode.cpp", "Vexmora::GenApi::BooleanNode::"};

BooleanNode::BooleanNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void BooleanNode::SetValue(bool value, bool verify)
{
    boolean.Call(m_handle, "SetValue", &Gc::IBoolean::SetValue, value, verify);
}

bool BooleanNode::GetValue(bool verify, bool ignoreCache)
{
    return m_read.Note(boolean.Call(m_handle, "GetValue", &Gc::IBoolean::GetValue, verify, ignoreCache));
}

bool BooleanNode::IsValueUpdated()
{
    // Reads through GetValue, so this reading is noted as well; it skips verification and lets the
    // cache answer.
    return m_read.IsUpdated([this] { GetValue(false, false); });
}

} // namespace Vexmora::GenApi

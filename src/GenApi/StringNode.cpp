/*
 * Forwards string access to the layer's IString through the node's handle. GetValue notes each
 * value it returns in m_read, and IsValueUpdated uses that memory to tell whether the value has
 * changed.
 */
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/StringNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IString> text{"String", "GenApi\\StringNode.cpp", "Vexmora::GenApi::StringNode::"};

StringNode::StringNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void StringNode::SetValue(const gcstring& value, bool verify)
{
    text.Call(m_handle, "SetValue", &Gc::IString::SetValue, value, verify);
}

IString& StringNode::operator=(const gcstring& value)
{
    // Needs Run with a lambda, because the layer's assignment operator is applied to the converted
    // string.
    text.Run(m_handle, "operator =", [&](Gc::IString& target, const BoundNode&) { target = ToLayer(value); });
    return *this;
}

gcstring StringNode::GetValue(bool verify, bool ignoreCache)
{
    return m_read.Note(text.Call(m_handle, "GetValue", &Gc::IString::GetValue, verify, ignoreCache));
}

// Reads without noting the value, as operator* does, so neither affects what IsValueUpdated
// compares against.
gcstring StringNode::operator()() { return text.Call(m_handle, "operator ()", &Gc::IString::GetValue, false, false); }
gcstring StringNode::operator*() { return text.Call(m_handle, "operator *", &Gc::IString::GetValue, false, false); }
int64_t StringNode::GetMaxLength() { return text.Call(m_handle, "GetMaxLength", &Gc::IString::GetMaxLength); }

bool StringNode::IsValueUpdated()
{
    return m_read.IsUpdated([this] { GetValue(false, false); });
}

} // namespace Vexmora::GenApi

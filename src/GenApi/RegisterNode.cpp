/*
 * Forwards reads and writes of raw registers, with their length and address, to the layer's
 * IRegister through the node's handle. The integer, float and string register nodes add only their
 * constructors here, which pass the handle to Node.
 */
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/RegisterNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IRegister> memory{"RegisterNode", "GenApi\\RegisterNode.cpp", "Vexmora::GenApi::RegisterNode::"};

RegisterNode::RegisterNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

IntRegNode::IntRegNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}
FloatRegNode::FloatRegNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}
StringRegNode::StringRegNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void RegisterNode::Set(const uint8_t* buffer, int64_t length, bool verify)
{
    memory.Call(m_handle, "Set", &Gc::IRegister::Set, buffer, length, verify);
}

void RegisterNode::Get(uint8_t* buffer, int64_t length, bool verify, bool ignoreCache)
{
    // The caller provides the buffer and states its length in bytes; GetLength tells how long the
    // register is.
    memory.Call(m_handle, "Get", &Gc::IRegister::Get, buffer, length, verify, ignoreCache);
}

int64_t RegisterNode::GetLength() { return memory.Call(m_handle, "GetLength", &Gc::IRegister::GetLength); }
int64_t RegisterNode::GetAddress() { return memory.Call(m_handle, "GetAddress", &Gc::IRegister::GetAddress); }

} // namespace Vexmora::GenApi

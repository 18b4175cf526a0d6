/*
 * Gives byte access to a feature's register, alone or joined with a number or text interface.
 * StringRegNode, for one, reaches Node through both bases yet holds it once, since the inheritance
 * is virtual, so text and byte operations share one m_handle. The using declarations keep
 * assignment from a plain value visible, which each class's own operator= would hide.
 */
#pragma once

#include <vexmora/GenApi/FloatNode.h>
#include <vexmora/GenApi/IRegister.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/StringNode.h>

namespace Vexmora::GenApi {

class VEXMORA_API RegisterNode : virtual public IRegister, virtual public ValueNode
{
public:
    RegisterNode() = default;
    explicit RegisterNode(std::shared_ptr<NodeImpl> handle);

    void Set(const uint8_t* buffer, int64_t length, bool verify = true) override;
    void Get(uint8_t* buffer, int64_t length, bool verify = false, bool ignoreCache = false) override;
    int64_t GetLength() override;
    int64_t GetAddress() override;
};

// Numbers and texts that lie in a register of their own offer its bytes as well.

class VEXMORA_API IntRegNode : public IntegerNode, public RegisterNode
{
public:
    IntRegNode() = default;
    explicit IntRegNode(std::shared_ptr<NodeImpl> handle);

    using IntegerNode::operator=;
    bool IsValueUpdated() override { return IntegerNode::IsValueUpdated(); }
};

class VEXMORA_API FloatRegNode : public FloatNode, public RegisterNode
{
public:
    FloatRegNode() = default;
    explicit FloatRegNode(std::shared_ptr<NodeImpl> handle);

    using FloatNode::operator=;
    bool IsValueUpdated() override { return FloatNode::IsValueUpdated(); }
};

class VEXMORA_API StringRegNode : public StringNode, public RegisterNode
{
public:
    StringRegNode() = default;
    explicit StringRegNode(std::shared_ptr<NodeImpl> handle);

    using StringNode::operator=;
    // Goes by the text that StringNode tracks in m_read; RegisterNode has no field to remember
    // bytes in.
    bool IsValueUpdated() override { return StringNode::IsValueUpdated(); }
};

} // namespace Vexmora::GenApi

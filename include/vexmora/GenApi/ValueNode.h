/*
 * Joins the value interface to Node, so that a value can be handled as text whatever its kind.
 */
#pragma once

#include <vexmora/GenApi/IValue.h>
#include <vexmora/GenApi/Node.h>

namespace Vexmora::GenApi {

class VEXMORA_API ValueNode : virtual public IValue, virtual public Node
{
public:
    ValueNode() = default;
    // Node is a virtual base: a most derived class must pass it the handle itself.
    explicit ValueNode(std::shared_ptr<NodeImpl> handle);
    ValueNode(const ValueNode& other) = default;
    ValueNode& operator=(const ValueNode& other) = default;

    INode* GetNode() override;
    GenICam::gcstring ToString(bool verify = false, bool ignoreCache = false) override;
    void FromString(const GenICam::gcstring& value, bool verify = true) override;
    bool IsValueCacheValid() const override;
    bool IsValueUpdated() override;
};

} // namespace Vexmora::GenApi

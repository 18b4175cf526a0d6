/*
 * Gives a boolean feature its node class, with writes by assignment passing through SetValue.
 */
#pragma once

#include <vexmora/GenApi/IBoolean.h>
#include <vexmora/GenApi/ValueNode.h>
#include <vexmora/GenApi/ValueTracking.h>

namespace Vexmora::GenApi {

class VEXMORA_API BooleanNode : virtual public IBoolean, virtual public ValueNode
{
public:
    BooleanNode() = default;
    explicit BooleanNode(std::shared_ptr<NodeImpl> handle);

    void SetValue(bool value, bool verify = true) override;
    // Always verifies; call SetValue(value, false) to skip that. Returns nothing, so assignments
    // can't be chained.
    void operator=(bool value) override { SetValue(value, true); }
    bool GetValue(bool verify = false, bool ignoreCache = false) override;

    bool IsValueUpdated() override;

private:
    ValueTracking<bool> m_read;
};

} // namespace Vexmora::GenApi

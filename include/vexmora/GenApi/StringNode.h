/*
 * Offers a node's value as text, on top of the binding that Node holds, and remembers the last
 * text read through this object.
 */
#pragma once

#include <vexmora/GenApi/IString.h>
#include <vexmora/GenApi/ValueNode.h>
#include <vexmora/GenApi/ValueTracking.h>

namespace Vexmora::GenApi {

class VEXMORA_API StringNode : virtual public IString, virtual public ValueNode
{
public:
    StringNode() = default;
    explicit StringNode(std::shared_ptr<NodeImpl> handle);

    void SetValue(const GenICam::gcstring& value, bool verify = true) override;
    IString& operator=(const GenICam::gcstring& value) override;
    GenICam::gcstring GetValue(bool verify = false, bool ignoreCache = false) override;
    GenICam::gcstring operator()() override;
    GenICam::gcstring operator*() override;
    int64_t GetMaxLength() override;

    bool IsValueUpdated() override;

private:
    // The first read noted counts as changed; reading "a", "a", "b" gives true, false, true.
    ValueTracking<GenICam::gcstring> m_read;
};

} // namespace Vexmora::GenApi

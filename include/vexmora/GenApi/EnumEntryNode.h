/*
 * Describes one choice of an enumeration by its integer value, its symbolic name and a
 * floating-point number, with read tracking typed for the integer rather than the double.
 */
#pragma once

#include <vexmora/GenApi/IEnumEntry.h>
#include <vexmora/GenApi/ValueNode.h>
#include <vexmora/GenApi/ValueTracking.h>

namespace Vexmora::GenApi {

class VEXMORA_API EnumEntryNode : virtual public IEnumEntry, virtual public ValueNode
{
public:
    EnumEntryNode() = default;
    explicit EnumEntryNode(std::shared_ptr<NodeImpl> handle);

    int64_t GetValue() override;
    GenICam::gcstring GetSymbolic() const override;
    double GetNumericValue() override;
    bool IsSelfClearing() override;

    bool IsValueUpdated() override;

private:
    ValueTracking<int64_t> m_read;
};

} // namespace Vexmora::GenApi

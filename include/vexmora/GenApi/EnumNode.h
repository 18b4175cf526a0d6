/*
 * Lets an enumeration be set and read by symbolic name or by integer, and hands out its entries as
 * nodes. CEnumerationTRef derives from it to add access by a C++ enum type.
 */
#pragma once

#include <vexmora/GenApi/IEnumeration.h>
#include <vexmora/GenApi/ValueNode.h>

namespace Vexmora::GenApi {

class VEXMORA_API EnumNode : virtual public IEnumeration, virtual public ValueNode
{
public:
    EnumNode() = default;
    explicit EnumNode(std::shared_ptr<NodeImpl> handle);
    EnumNode(const EnumNode& other) = default;
    EnumNode& operator=(const EnumNode& other) = default;

    void GetSymbolics(GenICam::gcstring_vector& symbolics) override;
    void GetEntries(node_vector& entries) override;
    // Returns the interface, not EnumNode, so whatever is chained after it goes through
    // IEnumeration.
    IEnumeration& operator=(const GenICam::gcstring& symbolic) override;
    void SetIntValue(int64_t value, bool verify = true) override;
    GenICam::gcstring operator*() override;
    int64_t GetIntValue(bool verify = false, bool ignoreCache = false) override;
    IEnumEntry* GetEntryByName(const GenICam::gcstring& symbolic) override;
    IEnumEntry* GetEntry(int64_t value) override;
    IEnumEntry* GetCurrentEntry(bool verify = false, bool ignoreCache = false) override;
};

} // namespace Vexmora::GenApi

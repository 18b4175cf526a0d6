#pragma once

#include <vexmora/GenApi/EnumNode.h>
#include <vexmora/GenApi/IEnumerationT.h>

namespace Vexmora::GenApi {

class EnumeratorTable;

/// The node class behind IEnumerationT. The library has it for the enumerations of its feature classes, those of GenApi, and int.
///
/// Clients that make one themselves bind it with SetReference(), then SetNumEnums(), then SetEnumReference() for each value.
/// Copies share the binding and the entries; once one of them is destroyed, the others can no longer be used by enumerator.
template <class EnumT>
class VEXMORA_API CEnumerationTRef : virtual public IEnumerationT<EnumT>, virtual public EnumNode
{
public:
    CEnumerationTRef(); ///< unbound
    explicit CEnumerationTRef(std::shared_ptr<Node::NodeImpl> handle);
    CEnumerationTRef(const CEnumerationTRef& other) = default;
    CEnumerationTRef& operator=(const CEnumerationTRef& other) = default;
    ~CEnumerationTRef() override;

    void SetValue(EnumT value, bool verify = true) override;
    IEnumeration& operator=(EnumT value) override;
    IEnumeration& operator=(const GenICam::gcstring& symbolic) override;
    EnumT GetValue(bool verify = false, bool ignoreCache = false) override;
    EnumT operator()() override;
    IEnumEntry* GetEntry(EnumT value) override;
    IEnumEntry* GetEntry(int64_t value) override;
    IEnumEntry* GetCurrentEntry(bool verify = false, bool ignoreCache = false) override;

    void SetEnumReference(int index, GenICam::gcstring name) override;
    void SetNumEnums(int count) override;

private:
    std::shared_ptr<EnumeratorTable> m_table; // never null
};

} // namespace Vexmora::GenApi

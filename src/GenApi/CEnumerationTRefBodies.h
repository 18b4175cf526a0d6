/*
 * Implements a typed view of an enumeration node. The template merely converts between EnumT and
 * integers; an EnumeratorTable, made for the type's typeid, does the work on the node behind
 * m_handle and is told which public operation was called.
 */
#pragma once

#include <GenApi/EnumeratorTable.h>
#include <vexmora/GenApi/CEnumerationTRef.h>

/// For the source files that instantiate the template; clients link against the instances.
namespace Vexmora::GenApi {

template <class EnumT>
CEnumerationTRef<EnumT>::CEnumerationTRef()
    : m_table(std::make_shared<EnumeratorTable>(typeid(EnumT)))
{}

template <class EnumT>
CEnumerationTRef<EnumT>::CEnumerationTRef(std::shared_ptr<Node::NodeImpl> handle)
    : Node(std::move(handle))
    , m_table(std::make_shared<EnumeratorTable>(typeid(EnumT)))
{}

template <class EnumT>
CEnumerationTRef<EnumT>::~CEnumerationTRef()
{
    // The table is shared and may outlive this object, so it is detached before the Node part is
    // destroyed.
    m_table->Detach();
}

template <class EnumT>
void CEnumerationTRef<EnumT>::SetValue(EnumT value, bool verify)
{
    m_table->SetIndex(m_handle, "SetValue", value, verify);
}

template <class EnumT>
IEnumeration& CEnumerationTRef<EnumT>::operator=(EnumT value)
{
    // Assignment verifies, like SetValue(value, true).
    m_table->SetIndex(m_handle, "operator =", value, true);
    return *this;
}

template <class EnumT>
IEnumeration& CEnumerationTRef<EnumT>::operator=(const gcstring& symbolic)
{
    m_table->SetSymbolic(m_handle, "operator =", symbolic);
    return *this;
}

template <class EnumT>
EnumT CEnumerationTRef<EnumT>::GetValue(bool verify, bool ignoreCache)
{
    return static_cast<EnumT>(m_table->GetIndex(m_handle, "GetValue", verify, ignoreCache));
}

template <class EnumT>
EnumT CEnumerationTRef<EnumT>::operator()()
{
    return static_cast<EnumT>(m_table->GetIndex(m_handle, "operator ()", false, false));
}

template <class EnumT>
IEnumEntry* CEnumerationTRef<EnumT>::GetEntry(EnumT value)
{
    // Takes the enumerator as an index, unlike the int64_t overload, which uses another lookup.
    // The argument's type decides: GetEntry(2) goes by index in the instance for int, but by the
    // int64_t lookup in those for enumerations.
    return m_table->GetEntryOfIndex(m_handle, "GetEntry", value);
}

template <class EnumT>
IEnumEntry* CEnumerationTRef<EnumT>::GetEntry(int64_t value)
{
    return m_table->GetEntry(m_handle, "GetEntry", value);
}

template <class EnumT>
IEnumEntry* CEnumerationTRef<EnumT>::GetCurrentEntry(bool verify, bool ignoreCache)
{
    return m_table->GetCurrentEntry(m_handle, "GetCurrentEntry", verify, ignoreCache);
}

template <class EnumT>
void CEnumerationTRef<EnumT>::SetEnumReference(int index, gcstring name)
{
    m_table->SetEntry(m_handle, "SetEnumReference", index, name);
}

template <class EnumT>
void CEnumerationTRef<EnumT>::SetNumEnums(int count)
{
    // Gets no handle, so it concerns the table alone, not the node.
    m_table->Resize("SetNumEnums", count);
}

} // namespace Vexmora::GenApi

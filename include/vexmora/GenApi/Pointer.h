#pragma once

#include <vexmora/Exception.h>
#include <vexmora/GenApi/GenApi.h>

#include <type_traits>

namespace Vexmora::GenApi {

/// A plain pointer to one interface of a node: `CIntegerPtr width = camera->GetNodeMap().GetNode("Width");`
///
/// It is null when there is no such node or the node is of another kind; using it then throws Exception. It owns nothing.
template <class T, class B = IBase>
class CPointer
{
public:
    CPointer() = default;
    CPointer(B* base)
        : m_pointer(Cast(base))
    {}
    virtual ~CPointer() = default;

    bool IsValid() const noexcept { return m_pointer != nullptr; }
    operator T*() const noexcept { return m_pointer; }

    T* operator->() const
    {
        if (!m_pointer)
            throw Exception(__LINE__, "GenApi\\Pointer.h", "Vexmora::GenApi::CPointer::operator ->",
                            "LogicalErrorException NULL pointer dereferenced", VEXMORA_ERR_GENICAM_LOGICAL);
        return m_pointer;
    }
    T& operator*() const { return *operator->(); }

private:
    static T* Cast(B* base)
    {
        if constexpr (std::is_convertible_v<B*, T*>)
            return base;
        else
            return dynamic_cast<T*>(base);
    }

    T* m_pointer = nullptr;
};

using CNodePtr = CPointer<INode>;
using CValuePtr = CPointer<IValue>;
using CIntegerPtr = CPointer<IInteger>;
using CFloatPtr = CPointer<IFloat>;
using CStringPtr = CPointer<IString>;
using CBooleanPtr = CPointer<IBoolean>;
using CCommandPtr = CPointer<ICommand>;
using CCategoryPtr = CPointer<ICategory>;
using CEnumerationPtr = CPointer<IEnumeration>;
using CEnumEntryPtr = CPointer<IEnumEntry>;
using CRegisterPtr = CPointer<IRegister>;

} // namespace Vexmora::GenApi

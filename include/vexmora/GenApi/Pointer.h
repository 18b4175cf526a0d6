#pragma once

#include <vexmora/Exception.h>
#include <vexmora/GenApi/GenApi.h>

#include <memory>
#include <type_traits>

namespace Vexmora::GenApi {

/// A pointer to one interface of a node: `CIntegerPtr width = camera->GetNodeMap().GetNode("Width");`
///
/// It is null when there is no such node or the node is of another kind; using it then throws Exception.
///
/// It is the safe way to keep a node of a node map or a feature member of a camera: a plain pointer is valid only as long as
/// these live, whereas here the node stays behind them, unbound. Nodes that the client has made itself remain the client's to
/// keep alive.
template <class T, class B = IBase>
class CPointer
{
public:
    CPointer() = default;
    CPointer(B* base)
        : m_pointer(Cast(base))
        , m_share(m_pointer ? static_cast<const IBase*>(base)->Share() : nullptr)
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
    std::shared_ptr<const void> m_share;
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

#pragma once

#include <platform/features/Exceptions.h>
#include <platform/features/Interfaces.h>

namespace GenApi_3_0 {

/// A non-owning pointer to one interface of a node: `CPointer<IInteger> width(nodeMap.GetNode("Width"));`
/// Null when the node lacks that interface.
template <class T, class B = IBase>
class CPointer
{
public:
    CPointer() = default;
    CPointer(B* base)
        : m_face(dynamic_cast<T*>(base))
    {}

    bool IsValid() const noexcept { return m_face != nullptr; }
    explicit operator bool() const noexcept { return IsValid(); }
    operator T*() const noexcept { return m_face; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!m_face)
            GenICam_3_0::Throw<GenICam_3_0::LogicalErrorException>("NULL pointer dereferenced");
        return *m_face;
    }

private:
    T* m_face = nullptr;
};

} // namespace GenApi_3_0

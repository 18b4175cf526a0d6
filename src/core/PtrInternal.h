#pragma once

#include <vexmora/BasePtr.h>

#include <memory>
#include <utility>

namespace Vexmora {

/// Converts between handles and the objects that they share: `PtrInternal<CameraPtr>(camera)` makes a handle.
template <class Handle>
class PtrInternal : public Handle
{
public:
    template <class Object>
    explicit PtrInternal(std::shared_ptr<Object> object)
    {
        this->m_holder->object = std::move(object);
    }

    /// The object behind a handle, null behind an empty one.
    static auto Share(const Handle& handle) { return PtrInternal(handle).m_holder->object; }

private:
    explicit PtrInternal(const Handle& handle)
        : Handle(handle)
    {}
};

} // namespace Vexmora

#pragma once

#include <vexmora/Export.h>

#include <cstddef>
#include <memory>
#include <type_traits>

namespace Vexmora {

/// What a handle keeps: a share of the object. Every handle has a holder of its own.
template <class B>
struct BasePtrHolder
{
    std::shared_ptr<B> object;
};

/// The reference-counted handle to the library's long-lived objects: copies share the object, which lives until the last share
/// is released.
///
/// Using a handle without an object raises VEXMORA_ERR_INVALID_ADDRESS; `IsValid` and comparisons with nullptr never raise.
/// Numbers other than 0, assigned or compared, raise VEXMORA_ERR_INVALID_PARAMETER. Handles to one object may be used on
/// different threads; one handle must not be changed while another thread uses it.
///
/// T is what the handle hands out, B the part of the object that it owns.
template <class T, class B>
class VEXMORA_API BasePtr
{
public:
    BasePtr();
    BasePtr(const BasePtr& other);

    virtual ~BasePtr();
    // The derived handles hide these on purpose: `camera = nullptr` assigns an empty handle, which can be used again.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Woverloaded-virtual"
    virtual BasePtr& operator=(std::nullptr_t); ///< from now on only nullptr can be assigned or compared
    virtual BasePtr& operator=(long null);      ///< 0 releases the object
    virtual BasePtr& operator=(int null);
    virtual BasePtr& operator=(const BasePtr& other);
#pragma GCC diagnostic pop
    virtual operator T*() const;
    virtual T* operator->() const;
    virtual operator bool() const;
    virtual bool IsValid() const;
    virtual bool operator==(long null) const;
    virtual bool operator==(int null) const;
    virtual bool operator==(std::nullptr_t) const;
    virtual bool operator==(const BasePtr& other) const; ///< the same object, or both without one
    virtual bool operator!=(long null) const;
    virtual bool operator!=(int null) const;
    virtual bool operator!=(std::nullptr_t) const;
    virtual bool operator!=(const BasePtr& other) const;
    virtual T* get() const;

    // Templates, so that 0 isn't taken for nullptr.
    template <class Null, std::enable_if_t<std::is_null_pointer_v<Null>, int> = 0>
    friend bool operator==(Null null, const BasePtr& handle)
    {
        return handle.operator==(null);
    }
    template <class Null, std::enable_if_t<std::is_null_pointer_v<Null>, int> = 0>
    friend bool operator!=(Null null, const BasePtr& handle)
    {
        return handle.operator!=(null);
    }

protected:
    BasePtrHolder<B>* m_holder; ///< null after nullptr was assigned
};

// Marked here as well: an instance is only as visible as the types that it is made of.
class VEXMORA_API Camera;
class VEXMORA_API ICameraBase;
class VEXMORA_API IImage;
class VEXMORA_API IInterface;
class VEXMORA_API IProducer;
class VEXMORA_API ISystem;
class VEXMORA_API LoggingEventData;

extern template class BasePtr<Camera, ICameraBase>;
extern template class BasePtr<ICameraBase, ICameraBase>;
extern template class BasePtr<IImage, IImage>;
extern template class BasePtr<IInterface, IInterface>;
extern template class BasePtr<IProducer, IProducer>;
extern template class BasePtr<ISystem, ISystem>;
extern template class BasePtr<LoggingEventData, LoggingEventData>;

} // namespace Vexmora

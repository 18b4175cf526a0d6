/*
 * Manages handles that each own a heap-allocated holder, which in turn keeps the object. A handle
 * is thus in one of three states: a holder with an object, a holder without one (after default
 * construction or assigning 0), or no holder (after assigning nullptr). Tests for truth or against
 * nullptr accept all three. Access to the object, comparisons with numbers and copy assignment go
 * through Refusal, which raises a failure that names the handle's types and the operation.
 */
#include <vexmora/BasePtr.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>

#include <utility>

namespace Vexmora {

namespace {

/// The conversion of a handle to a plain pointer, as failures name it.
template <class T>
constexpr std::string_view conversionTo;
// Each handle type instantiated at the end needs its specialization: the primary template is an
// empty view, on which the substr in NameOf would throw.
template <>
constexpr std::string_view conversionTo<Camera> = "operator class Vexmora::Camera *";
template <>
constexpr std::string_view conversionTo<ICameraBase> = "operator class Vexmora::ICameraBase *";
template <>
constexpr std::string_view conversionTo<IImage> = "operator class Vexmora::IImage *";
template <>
constexpr std::string_view conversionTo<IInterface> = "operator class Vexmora::IInterface *";
template <>
constexpr std::string_view conversionTo<IProducer> = "operator class Vexmora::IProducer *";
template <>
constexpr std::string_view conversionTo<ISystem> = "operator class Vexmora::ISystem *";
template <>
constexpr std::string_view conversionTo<LoggingEventData> = "operator class Vexmora::LoggingEventData *";

/// "class Vexmora::Camera"
template <class T>
std::string NameOf()
{
    // For IImage the name has 32 characters; taking 9 off the front and 2 off the end leaves the
    // 21 of "class Vexmora::IImage".
    constexpr std::string_view before = "operator ", after = " *", name = conversionTo<T>;
    return std::string(name.substr(before.size(), name.size() - before.size() - after.size()));
}

/// Raises the failures of one kind of handle, with that kind's name in the trace.
template <class T, class B>
struct Refusal
{
    [[noreturn]] static void Raise(const char* operation, int line, Error code, const std::string& message)
    {
        // The scope stays a named local because Place gets only its c_str(), which must live until
        // the failure is raised.
        const std::string scope = "Vexmora::BasePtr<" + NameOf<T>() + "," + NameOf<B>() + ">::";
        const Place here{"Public\\BasePtr.cpp", scope.c_str()};
        Vexmora::Raise(here.At(operation, line), code, message, {}, Priority::Fatal);
    }

    /// Nothing but 0 may be assigned or compared as a number.
    static void UnlessNull(long value, const char* operation, int line = __builtin_LINE())
    {
        if (value != 0)
            Raise(operation, line, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterAlreadySet("argument"));
    }

    // The default for line is evaluated where the call stands, so the failure carries the line of
    // the calling operator. Object passes its own line on for the same reason.
    static void IfMissing(const void* pointer, const char* operation, int line = __builtin_LINE())
    {
        if (!pointer)
            Raise(operation, line, VEXMORA_ERR_INVALID_ADDRESS, ErrorMessages::NullPointerDereferenced());
    }

    /// The object behind a handle. Its base class B stands at its start, so both have the same address.
    static T* Object(const BasePtrHolder<B>* holder, const char* operation, int line = __builtin_LINE())
    {
        // The holder is tested first, since the second test already reads through it.
        IfMissing(holder, operation, line);
        IfMissing(holder->object.get(), operation, line);
        return reinterpret_cast<T*>(holder->object.get());
    }
};

} // namespace

template <class T, class B>
BasePtr<T, B>::BasePtr()
    : m_holder(new BasePtrHolder<B>)
{}

// The new handle gets a holder of its own even when the other has none, so copying a handle that
// was set to nullptr gives an empty one instead of a failure.
template <class T, class B>
BasePtr<T, B>::BasePtr(const BasePtr& other)
    : m_holder(other.m_holder ? new BasePtrHolder<B>(*other.m_holder) : new BasePtrHolder<B>)
{}

template <class T, class B>
BasePtr<T, B>::~BasePtr()
{
    delete m_holder;
}

template <class T, class B>
BasePtr<T, B>& BasePtr<T, B>::operator=(std::nullptr_t)
{
    delete std::exchange(m_holder, nullptr); // the object's destructor may already look at this handle
    return *this;
}

template <class T, class B>
BasePtr<T, B>& BasePtr<T, B>::operator=(long null)
{
    // The number is tested before the holder, so assigning 5 raises the invalid parameter failure
    // even on a handle without a holder.
    Refusal<T, B>::UnlessNull(null, "operator =");
    Refusal<T, B>::IfMissing(m_holder, "operator =");
    // The old object moves to a local that lives until the return, so whatever its release sets
    // off finds this handle already empty.
    const auto released = std::exchange(m_holder->object, nullptr);
    return *this;
}

template <class T, class B>
BasePtr<T, B>& BasePtr<T, B>::operator=(int null)
{
    return BasePtr::operator=(long(null));
}

template <class T, class B>
BasePtr<T, B>& BasePtr<T, B>::operator=(const BasePtr& other)
{
    // Self-assignment ends before the holder tests and so raises nothing, even without a holder.
    if (&other == this)
        return *this;
    Refusal<T, B>::IfMissing(m_holder, "operator =");
    Refusal<T, B>::IfMissing(other.m_holder, "operator =");
    const auto released = std::exchange(m_holder->object, other.m_holder->object);
    return *this;
}

template <class T, class B>
BasePtr<T, B>::operator T*() const
{
    return Refusal<T, B>::Object(m_holder, conversionTo<T>.data());
}

template <class T, class B>
T* BasePtr<T, B>::operator->() const
{
    return Refusal<T, B>::Object(m_holder, "operator ->");
}

template <class T, class B>
T* BasePtr<T, B>::get() const
{
    return Refusal<T, B>::Object(m_holder, "get");
}

template <class T, class B>
BasePtr<T, B>::operator bool() const
{
    return m_holder && m_holder->object;
}

template <class T, class B>
bool BasePtr<T, B>::IsValid() const
{
    return m_holder && m_holder->object;
}

template <class T, class B>
bool BasePtr<T, B>::operator==(long null) const
{
    Refusal<T, B>::UnlessNull(null, "operator ==");
    Refusal<T, B>::IfMissing(m_holder, "operator ==");
    return !m_holder->object;
}

template <class T, class B>
bool BasePtr<T, B>::operator!=(long null) const
{
    Refusal<T, B>::UnlessNull(null, "operator !=");
    Refusal<T, B>::IfMissing(m_holder, "operator !=");
    return m_holder->object != nullptr;
}

template <class T, class B>
bool BasePtr<T, B>::operator==(const BasePtr& other) const
{
    Refusal<T, B>::IfMissing(m_holder, "operator ==");
    Refusal<T, B>::IfMissing(other.m_holder, "operator ==");
    return m_holder->object == other.m_holder->object;
}

template <class T, class B>
bool BasePtr<T, B>::operator!=(const BasePtr& other) const
{
    Refusal<T, B>::IfMissing(m_holder, "operator !=");
    Refusal<T, B>::IfMissing(other.m_holder, "operator !=");
    return m_holder->object != other.m_holder->object;
}

// clang-format off
template <class T, class B> bool BasePtr<T, B>::operator==(int null) const       { return BasePtr::operator==(long(null)); }
template <class T, class B> bool BasePtr<T, B>::operator!=(int null) const       { return BasePtr::operator!=(long(null)); }
// These two never raise: a handle without a holder equals nullptr, while comparing it with 0 is a
// failure.
template <class T, class B> bool BasePtr<T, B>::operator==(std::nullptr_t) const { return !BasePtr::IsValid(); }
template <class T, class B> bool BasePtr<T, B>::operator!=(std::nullptr_t) const { return BasePtr::IsValid(); }
// clang-format on

template class BasePtr<Camera, ICameraBase>;
// The member definitions are in this source file, so other sources can link only to the types
// instantiated here. In these pairs T is B itself.
template class BasePtr<ICameraBase, ICameraBase>;
template class BasePtr<IImage, IImage>;
template class BasePtr<IInterface, IInterface>;
template class BasePtr<IProducer, IProducer>;
template class BasePtr<ISystem, ISystem>;
template class BasePtr<LoggingEventData, LoggingEventData>;

} // namespace Vexmora

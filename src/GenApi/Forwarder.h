#pragma once

#include <GenApi/Binding.h>
#include <GenApi/Conversion.h>
#include <GenApi/Operation.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>

#include <functional>

namespace Vexmora::GenApi {

/// Keeps the target of a wrapper alive during a call. A node needs a share of its own, since another thread may bind the wrapper
/// anew; any other object of the GenApi layer lives as long as its wrapper.
inline std::shared_ptr<const BoundNode> KeepAlive(const std::shared_ptr<Node::NodeImpl>& handle) { return handle->Get(); }
template <class T>
const std::shared_ptr<T>& KeepAlive(const std::shared_ptr<T>& object)
{
    return object;
}

template <class Interface>
Interface* InterfaceOf(const std::shared_ptr<const BoundNode>& node)
{
    return node ? node->As<Interface>() : nullptr;
}
template <class Interface, class T>
Interface* InterfaceOf(const std::shared_ptr<T>& object)
{
    if constexpr (std::is_same_v<Interface, T>)
        return object.get();
    else // an assignment through the base class can put an adapter of another layout there
        return dynamic_cast<Interface*>(object.get());
}

inline bool HasGone(const std::shared_ptr<const BoundNode>& node) { return !node->Map().Owner(); }
template <class T>
bool HasGone(const std::shared_ptr<T>&)
{
    return false;
}

/// Forwards the operations of one wrapper class to the GenApi layer: finds the interface behind the wrapper, refuses when there
/// is none and reports what the layer throws. A wrapper operation is one line:
///
///     int64_t IntegerNode::GetMin() { return integer.Call(m_handle, "GetMin", &Gc::IInteger::GetMin); }
template <class Interface>
class Forwarder
{
public:
    /// kind names the class in "Invalid handle of type …", file and scope are texts of traces.
    constexpr Forwarder(const char* kind, const char* file, const char* scope)
        : m_kind(kind)
        , m_place{file, scope}
    {}

    /// Calls one of the interface's operations. Texts, lists and enumerations are converted.
    template <class Handle, class Function, class... Args>
    auto Call(const Handle& handle, Operation operation, Function function, const Args&... args) const
    {
        return Run(handle, operation, [&](Interface& target, const auto&) {
            if constexpr (std::is_void_v<decltype(std::invoke(function, target, ToLayer(args)...))>)
                std::invoke(function, target, ToLayer(args)...);
            else
                return FromLayer(std::invoke(function, target, ToLayer(args)...));
        });
    }

    /// Runs `body(target, object)`: the interface, and the bound node or object of the layer that offers it.
    template <class Handle, class Body>
    auto Run(const Handle& handle, Operation operation, Body&& body) const
    {
        const LogEventHold logEvents;
        const auto& held = KeepAlive(handle);
        Interface& target = Require(held, operation);
        try {
            return body(target, *held);
        } catch (const GenICam_3_0::GenericException& caught) {
            if (HasGone(held)) // the description was released while the call was under way
                RaiseUnbound(operation);
            RaiseTranslated(At(operation), caught);
        }
    }

    /// The same for the few operations that let the GenApi layer's exceptions out.
    template <class Handle, class Body>
    auto RunUntranslated(const Handle& handle, Operation operation, Body&& body) const
    {
        const LogEventHold logEvents;
        const auto& held = KeepAlive(handle);
        Interface& target = Require(held, operation);
        return body(target, *held);
    }

    [[noreturn]] void RaiseUnbound(Operation operation) const
    {
        Raise(At(operation), VEXMORA_ERR_INVALID_HANDLE, ErrorMessages::InvalidHandle(m_kind));
    }

    Site At(Operation operation) const { return m_place.At(operation.name, operation.line); }

private:
    template <class Held>
    Interface& Require(const Held& held, Operation operation) const
    {
        Interface* const target = InterfaceOf<Interface>(held);
        if (!target)
            RaiseUnbound(operation);
        return *target;
    }

    const char* m_kind;
    Place m_place;
};

} // namespace Vexmora::GenApi

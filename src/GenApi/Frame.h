#pragma once

#include <GenApi/Binding.h>
#include <GenApi/Conversion.h>
#include <GenApi/Operation.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>

#include <functional>

namespace Vexmora::GenApi {

/// What the calls of a wrapper go to, alive while they run. An object of the GenICam layer lives as long as its wrapper.
inline std::shared_ptr<const BoundNode> Hold(const std::shared_ptr<Node::NodeImpl>& handle) { return handle->Get(); }
template <class T>
const std::shared_ptr<T>& Hold(const std::shared_ptr<T>& object)
{
    return object;
}

template <class Face>
Face* FaceOf(const std::shared_ptr<const BoundNode>& node)
{
    return node ? node->As<Face>() : nullptr;
}
template <class Face, class T>
Face* FaceOf(const std::shared_ptr<T>& object)
{
    if constexpr (std::is_same_v<Face, T>)
        return object.get();
    else // an assignment through the base class can put an adapter of another layout there
        return dynamic_cast<Face*>(object.get());
}

inline bool HasGone(const std::shared_ptr<const BoundNode>& node) { return !node->Map().Owner(); }
template <class T>
bool HasGone(const std::shared_ptr<T>&)
{
    return false;
}

/// The frame of every operation of one wrapper class: finds the GenICam interface behind the wrapper, refuses when there is none
/// and reports what the GenICam layer throws. A wrapper operation is one line:
///
///     int64_t IntegerNode::GetMin() { return integer.Call(m_handle, "GetMin", &Gc::IInteger::GetMin); }
template <class Face>
class Frame
{
public:
    /// kind names the class in "Invalid handle of type …", file and scope are texts of traces.
    constexpr Frame(const char* kind, const char* file, const char* scope)
        : m_kind(kind)
        , m_place{file, scope}
    {}

    /// Calls one of the interface's operations. Texts, lists and enumerations are converted.
    template <class Target, class Function, class... Args>
    auto Call(const Target& target, Operation operation, Function function, const Args&... args) const
    {
        return Run(target, operation, [&](Face& face, const auto&) {
            if constexpr (std::is_void_v<decltype(std::invoke(function, face, ToLayer(args)...))>)
                std::invoke(function, face, ToLayer(args)...);
            else
                return FromLayer(std::invoke(function, face, ToLayer(args)...));
        });
    }

    /// Runs a body that is given the interface and what was held for it.
    template <class Target, class Body>
    auto Run(const Target& target, Operation operation, Body&& body) const
    {
        const LogEventHold logEvents;
        const auto& held = Hold(target);
        Face& face = Require(held, operation);
        try {
            return body(face, *held);
        } catch (const GenICam_3_0::GenericException& caught) {
            if (HasGone(held)) // while the call was under way
                RaiseUnbound(operation);
            RaiseTranslated(At(operation), caught);
        }
    }

    /// The same for the few operations that let the GenICam layer's exceptions out.
    template <class Target, class Body>
    auto RunUntranslated(const Target& target, Operation operation, Body&& body) const
    {
        const LogEventHold logEvents;
        const auto& held = Hold(target);
        Face& face = Require(held, operation);
        return body(face, *held);
    }

    [[noreturn]] void RaiseUnbound(Operation operation) const
    {
        Raise(At(operation), VEXMORA_ERR_INVALID_HANDLE, ErrorMessages::InvalidHandle(m_kind));
    }

    Site At(Operation operation) const { return m_place.At(operation.name, operation.line); }

private:
    template <class Held>
    Face& Require(const Held& held, Operation operation) const
    {
        Face* const face = FaceOf<Face>(held);
        if (!face)
            RaiseUnbound(operation);
        return *face;
    }

    const char* m_kind;
    Place m_place;
};

} // namespace Vexmora::GenApi

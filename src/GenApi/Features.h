#pragma once

#include <GenApi/Access.h>
#include <vexmora/GenApi/GenApi.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenApi/Pointer.h>

#include <optional>

/// Features by name, for steps that are skipped when a module lacks them: a feature is used when it exists, is of the kind asked
/// for and can be read or written now. What the device answers then is the caller's to know: failures pass.
///
///     if (Read<IBoolean>(nodeMap, "GevDeviceIsWrongSubnet").value_or(false)) …
///
/// Find<IInteger>(nodeMap, "TLParamsLocked")->SetValue(1) is for those that must exist: it throws when there is none.
namespace Vexmora::GenApi {

template <class Interface>
CPointer<Interface> Find(const INodeMap* nodeMap, const char* name)
{
    return nodeMap ? nodeMap->GetNode(name) : nullptr;
}

/// The value of a feature; of an enumeration, the number of its entry.
template <class Interface>
auto Read(const INodeMap* nodeMap, const char* name)
{
    const CPointer<Interface> feature = Find<Interface>(nodeMap, name);
    const auto value = [&] {
        if constexpr (std::is_same_v<Interface, IEnumeration>)
            return feature->GetIntValue();
        else
            return feature->GetValue();
    };
    return IsReadable(feature) ? std::optional(value()) : std::nullopt;
}

/// Gives whether the feature could be written.
template <class Interface, class Value>
bool Write(const INodeMap* nodeMap, const char* name, const Value& value)
{
    const CPointer<Interface> feature = Find<Interface>(nodeMap, name);
    if (!IsWritable(feature))
        return false;
    if constexpr (std::is_same_v<Interface, IEnumeration>)
        feature->SetIntValue(value);
    else
        feature->SetValue(value);
    return true;
}

/// Sets a feature that clients can only read, if there is one. No other thread comes between the steps, and callbacks follow the
/// last one.
void WriteReadOnly(const INodeMap* nodeMap, const char* name, int64_t value);

/// Gives whether there is such a command to execute now.
inline bool Execute(const INodeMap* nodeMap, const char* name)
{
    const CPointer<ICommand> command = Find<ICommand>(nodeMap, name);
    if (!IsWritable(command))
        return false;
    command->Execute();
    return true;
}

} // namespace Vexmora::GenApi

#pragma once

#include <vexmora/GenApi/IEnumReference.h>
#include <vexmora/GenApi/IEnumeration.h>

namespace Vexmora::GenApi {

/// An enumeration feature whose entries are the values of a C++ enumeration: `camera->TriggerMode->SetValue(TriggerMode_On)`.
///
/// The values are the library's own numbers. GetIntValue() and SetIntValue() use those of the device, which may differ.
template <class EnumT>
class VEXMORA_API IEnumerationT : virtual public IEnumeration, virtual public IEnumReference
{
public:
    using IEnumeration::operator=;
    using IEnumeration::GetEntry;

    /// Chooses an entry. Throws Exception when the device hasn't got the feature or the entry, or when it can't be chosen now.
    virtual void SetValue(EnumT value, bool verify = true) = 0;
    virtual IEnumeration& operator=(EnumT value) = 0;

    /// The present entry. Throws Exception when EnumT has no value for it; ToString() then still tells its name.
    virtual EnumT GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual EnumT operator()() = 0;

    /// Null when the device hasn't got the entry.
    virtual IEnumEntry* GetEntry(EnumT value) = 0;

    IEnumeration& operator=(const IEnumeration&) = delete;

protected:
    IEnumerationT& operator=(const IEnumerationT&) = default; // see IValue
};

} // namespace Vexmora::GenApi

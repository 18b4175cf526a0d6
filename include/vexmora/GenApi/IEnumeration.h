#pragma once

#include <vexmora/GenApi/IEnumEntry.h>

namespace Vexmora::GenApi {

/// A feature with a choice of named settings, such as "ExposureMode".
class VEXMORA_API IEnumeration : virtual public IValue
{
public:
    /// Adds the names of all entries to the list.
    virtual void GetSymbolics(GenICam::gcstring_vector& symbolics) = 0;
    /// Replaces the list's contents with all entries, available or not.
    virtual void GetEntries(node_vector& entries) = 0;

    /// Chooses an entry by its name. Throws Exception, and changes nothing, when there is no such entry or it can't be chosen
    /// now.
    virtual IEnumeration& operator=(const GenICam::gcstring& symbolic) = 0;
    /// Chooses an entry by its number. verify tests first that there is one and that it can be chosen now.
    virtual void SetIntValue(int64_t value, bool verify = true) = 0;

    /// The name of the present entry. A refusal arrives as an exception of the GenApi layer, which only catch (...) catches;
    /// ToString() gives the same name and throws Exception.
    virtual GenICam::gcstring operator*() = 0;
    /// The number of the present entry.
    virtual int64_t GetIntValue(bool verify = false, bool ignoreCache = false) = 0;

    /// Null when there is no such entry.
    virtual IEnumEntry* GetEntryByName(const GenICam::gcstring& symbolic) = 0;
    /// Throws Exception when no entry has this number.
    virtual IEnumEntry* GetEntry(int64_t value) = 0;
    /// Throws Exception when the device's value belongs to no entry.
    virtual IEnumEntry* GetCurrentEntry(bool verify = false, bool ignoreCache = false) = 0;

protected:
    IEnumeration& operator=(const IEnumeration&) = default; // see IValue
};

} // namespace Vexmora::GenApi

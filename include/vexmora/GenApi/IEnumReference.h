#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCString.h>

namespace Vexmora::GenApi {

/// An enumeration whose entries are known by fixed numbers of the library's own.
class VEXMORA_API IEnumReference
{
public:
    /// Ties a number to the entry of that name; without such an entry the number stays unused.
    virtual void SetEnumReference(int index, GenICam::gcstring name) = 0;
    /// Sets how many numbers there are and unties them all.
    virtual void SetNumEnums(int count) = 0;
};

} // namespace Vexmora::GenApi

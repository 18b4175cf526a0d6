#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// One of the settings of an enumeration. Its access mode tells whether it can be chosen now.
class VEXMORA_API IEnumEntry : virtual public IValue
{
public:
    /// The number that stands for the entry in the device.
    virtual int64_t GetValue() = 0;
    /// The entry's name within its enumeration ("Timed").
    virtual GenICam::gcstring GetSymbolic() const = 0;
    /// The quantity that the entry stands for, such as 2.0 for the gain "x2".
    virtual double GetNumericValue() = 0;
    /// Whether the device itself leaves the setting again.
    virtual bool IsSelfClearing() = 0;

protected:
    IEnumEntry& operator=(const IEnumEntry&) = default; // see IValue
};

} // namespace Vexmora::GenApi

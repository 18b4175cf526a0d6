#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature with an integer value, such as "Width".
class VEXMORA_API IInteger : virtual public IValue
{
public:
    /// verify tests access, limits and increment first; without it the device decides.
    virtual void SetValue(int64_t value, bool verify = true) = 0;
    virtual IInteger& operator=(int64_t value) = 0;

    virtual int64_t GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual int64_t operator()() = 0;
    virtual int64_t operator*() = 0;

    /// The limits of the moment, both included; they may depend on other features.
    virtual int64_t GetMin() = 0;
    virtual int64_t GetMax() = 0;
    virtual _EIncMode GetIncMode() = 0;
    /// The step between valid values, counted from the minimum.
    virtual int64_t GetInc() = 0;
    /// The only valid values, when there is a list of them; bounded leaves out those beyond the limits.
    virtual int64_autovector_t GetListOfValidValues(bool bounded = true) = 0;
    virtual _ERepresentation GetRepresentation() = 0;
    /// Empty when the description names none.
    virtual GenICam::gcstring GetUnit() = 0;

    /// Narrows the limits; they can't become wider than the device's. Increments still count from the device's minimum.
    virtual void ImposeMin(int64_t value) = 0;
    virtual void ImposeMax(int64_t value) = 0;

protected:
    IInteger& operator=(const IInteger&) = default; // see IValue
};

} // namespace Vexmora::GenApi

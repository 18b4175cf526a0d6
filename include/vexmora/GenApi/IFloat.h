#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature with a floating-point value, such as "ExposureTime". GetUnit() names its unit.
class VEXMORA_API IFloat : virtual public IValue
{
public:
    /// verify tests access, limits and increment first; without it the device decides.
    virtual void SetValue(double value, bool verify = true) = 0;
    virtual IFloat& operator=(double value) = 0;

    virtual double GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual double operator()() = 0;
    virtual double operator*() = 0;

    /// The limits of the moment, both included; they may depend on other features.
    virtual double GetMin() = 0;
    virtual double GetMax() = 0;
    /// Whether the valid values go in steps.
    virtual bool HasInc() = 0;
    virtual _EIncMode GetIncMode() = 0;
    /// The step between valid values, counted from the minimum.
    virtual double GetInc() = 0;
    /// The only valid values, when there is a list of them; bounded leaves out those beyond the limits.
    virtual double_autovector_t GetListOfValidValues(bool bounded = true) = 0;
    virtual _ERepresentation GetRepresentation() = 0;
    virtual GenICam::gcstring GetUnit() const = 0;
    virtual _EDisplayNotation GetDisplayNotation() const = 0;
    /// Digits to show.
    virtual int64_t GetDisplayPrecision() const = 0;

    /// Narrows the limits; they can't become wider than the device's.
    virtual void ImposeMin(double value) = 0;
    virtual void ImposeMax(double value) = 0;

protected:
    IFloat& operator=(const IFloat&) = default; // see IValue
};

} // namespace Vexmora::GenApi

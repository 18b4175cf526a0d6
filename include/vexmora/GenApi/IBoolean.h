#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature that is on or off, such as "ReverseX".
class VEXMORA_API IBoolean : virtual public IValue
{
public:
    virtual void SetValue(bool value, bool verify = true) = 0;
    virtual void operator=(bool value) { SetValue(value, true); }

    virtual bool GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual bool operator()() { return GetValue(false, false); }

protected:
    IBoolean& operator=(const IBoolean&) = default; // see IValue
};

} // namespace Vexmora::GenApi

#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature that is a block of the device's memory.
class VEXMORA_API IRegister : virtual public IValue
{
public:
    /// The length must be the register's own.
    virtual void Set(const uint8_t* buffer, int64_t length, bool verify = true) = 0;
    /// Reads the register's first bytes, at most GetLength() of them.
    virtual void Get(uint8_t* buffer, int64_t length, bool verify = false, bool ignoreCache = false) = 0;

    /// In bytes.
    virtual int64_t GetLength() = 0;
    /// In the memory of the register's port; it may depend on selectors.
    virtual int64_t GetAddress() = 0;

protected:
    IRegister& operator=(const IRegister&) = default; // see IValue
};

} // namespace Vexmora::GenApi

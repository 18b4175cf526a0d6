#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature with a text value, such as "DeviceUserID".
class VEXMORA_API IString : virtual public IValue
{
public:
    /// The text is UTF-8. Throws Exception when it is longer than GetMaxLength().
    virtual void SetValue(const GenICam::gcstring& value, bool verify = true) = 0;
    virtual IString& operator=(const GenICam::gcstring& value) = 0;

    virtual GenICam::gcstring GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual GenICam::gcstring operator()() = 0;
    virtual GenICam::gcstring operator*() = 0;

    /// The longest text that fits, in bytes.
    virtual int64_t GetMaxLength() = 0;

protected:
    IString& operator=(const IString&) = default; // see IValue
};

} // namespace Vexmora::GenApi

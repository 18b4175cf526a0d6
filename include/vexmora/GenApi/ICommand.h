#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A feature that starts something, such as "TriggerSoftware".
class VEXMORA_API ICommand : virtual public IValue
{
public:
    /// Starts the command and returns without waiting for its end. Throws Exception when it is not available or locked.
    virtual void Execute(bool verify = true) = 0;
    /// The same, but a refusal arrives as an exception of the GenApi layer, which only catch (...) catches. Prefer Execute().
    virtual void operator()() = 0;

    /// Whether the command has ended; asks the device each time.
    virtual bool IsDone(bool verify = true) = 0;

protected:
    ICommand& operator=(const ICommand&) = default; // see IValue
};

} // namespace Vexmora::GenApi

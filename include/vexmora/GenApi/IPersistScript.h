#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// Takes the features of a configuration that is being saved.
class VEXMORA_API IPersistScript
{
public:
    /// A remark that goes with the configuration.
    virtual void SetInfo(GenICam::gcstring& info) = 0;
    /// Adds a feature with its present value.
    virtual void PersistFeature(IValue& item) = 0;
    virtual ~IPersistScript() = default;
};

} // namespace Vexmora::GenApi

#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// Takes the features of a configuration that is being saved.
class VEXMORA_API IPersistScript
{
public:
    virtual void SetInfo(GenICam::gcstring& info) = 0;
    virtual void PersistFeature(IValue& item) = 0;
    virtual ~IPersistScript() = default;
};

} // namespace Vexmora::GenApi

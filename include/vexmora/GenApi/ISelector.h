#pragma once

#include <vexmora/GenApi/Containers.h>
#include <vexmora/GenApi/IBase.h>

namespace Vexmora::GenApi {

/// The relations between a selector ("GainSelector") and the features whose meaning it decides ("Gain").
class VEXMORA_API ISelector : virtual public IBase
{
public:
    /// Whether this feature selects others.
    virtual bool IsSelector() const = 0;

    /// Replaces the list's contents with the features that this one selects, each once.
    virtual void GetSelectedFeatures(value_vector& features) const = 0;

    /// Replaces the list's contents with the features that select this one.
    virtual void GetSelectingFeatures(value_vector& features) const = 0;
};

} // namespace Vexmora::GenApi

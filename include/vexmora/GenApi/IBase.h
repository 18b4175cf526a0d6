#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenApi/Enumerations.h>

namespace Vexmora::GenApi {

/// What every node and port has. Objects are never deleted through a node interface: their node map owns them.
class VEXMORA_API IBase
{
public:
    /// Whether the feature can be read and written now. A feature that the device lacks answers NI.
    virtual _EAccessMode GetAccessMode() const = 0;
};

} // namespace Vexmora::GenApi

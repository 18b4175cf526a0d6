#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenApi/Enumerations.h>

#include <memory>

namespace Vexmora::GenApi {

/// What every node and port has. Objects are never deleted through a node interface: their node map owns them.
class VEXMORA_API IBase
{
public:
    /// Whether the feature can be read and written now. A feature that the device lacks answers NI.
    virtual _EAccessMode GetAccessMode() const = 0;

private:
    template <class T, class B>
    friend class CPointer;

    /// Keeps one of the library's nodes in memory; empty for objects that the client owns.
    virtual std::shared_ptr<const void> Share() const { return nullptr; }
};

} // namespace Vexmora::GenApi

#pragma once

#include <vexmora/Export.h>

namespace Vexmora::GenApi {

class INode;

/// An object that stands for a node of a node map.
class VEXMORA_API IReference
{
public:
    /// Binds the object to another node; null unbinds it.
    virtual void SetReference(INode* node) = 0;
};

} // namespace Vexmora::GenApi

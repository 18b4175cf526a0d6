/*
 * Presents a category as a node that puts its features, as IValue pointers, into a list the caller
 * supplies.
 */
#pragma once

#include <vexmora/GenApi/ICategory.h>
#include <vexmora/GenApi/ValueNode.h>

namespace Vexmora::GenApi {

class VEXMORA_API CategoryNode : virtual public ICategory, virtual public ValueNode
{
public:
    CategoryNode() = default;
    explicit CategoryNode(std::shared_ptr<NodeImpl> handle);

    void GetFeatures(value_vector& features) const override;
};

} // namespace Vexmora::GenApi

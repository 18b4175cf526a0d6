/*
 * Lists a category's features as wrappers, translating what GenICam returns through the
 * description that the node belongs to.
 */
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/CategoryNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::ICategory> category{"selector", "GenApi\\CategoryNode.cpp", "Vexmora::GenApi::CategoryNode::"};

CategoryNode::CategoryNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void CategoryNode::GetFeatures(value_vector& features) const
{
    category.Run(m_handle, "GetFeatures", [&](Gc::ICategory& target, const BoundNode& bound) {
        // AppendWrappers doesn't clear its target, so a reused vector would keep its old features.
        features.clear();
        Gc::value_vector found;
        target.GetFeatures(found);
        bound.Map().AppendWrappers(found, features);
    });
}

} // namespace Vexmora::GenApi

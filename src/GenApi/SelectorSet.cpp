/*
 * Steps through the selector values of a feature by forwarding to the layer's CSelectorSet, which
 * is created once in the constructor. The feature is also kept as a node reference, because
 * GetSelectorList needs its node map to turn the layer's values into the library's wrappers.
 */
#include <vexmora/GenApi/SelectorSet.h>

#include <GenApi/Forwarder.h>
#include <platform/features/SelectorSet.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::CSelectorSet> selectors{"Node", "GenApi\\SelectorSet.cpp", "Vexmora::GenApi::CSelectorSet::"};

CSelectorSet::CSelectorSet(IBase* feature)
    : m_hasFeature(feature != nullptr)
{
    m_feature.SetReference(dynamic_cast<INode*>(feature));
    // Holding the binding in a local keeps the node alive while the layer's set is built from it.
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(&m_feature);
    m_selectors = Translate(selectors.At("CSelectorSet"),
                            [&] { return std::make_shared<Gc::CSelectorSet>(InterfaceOf<Gc::INode>(bound)); });
}

bool CSelectorSet::SetFirst() { return selectors.Call(m_selectors, "SetFirst", &Gc::CSelectorSet::SetFirst); }
bool CSelectorSet::SetNext(bool step) { return selectors.Call(m_selectors, "SetNext", &Gc::CSelectorSet::SetNext, step); }
void CSelectorSet::Restore() { selectors.Call(m_selectors, "Restore", &Gc::CSelectorSet::Restore); }
gcstring CSelectorSet::ToString() { return selectors.Call(m_selectors, "ToString", &Gc::CSelectorSet::ToString); }
bool CSelectorSet::IsEmpty() const { return selectors.Call(m_selectors, "IsEmpty", &Gc::CSelectorSet::IsEmpty); }

void CSelectorSet::GetSelectorList(value_vector& list, bool onlyChanged)
{
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(&m_feature);
    // A null feature always raises. A feature without a binding raises only if the set has
    // selectors, since wrapping them would need the map.
    if (!m_hasFeature || (!bound && !IsEmpty()))
        selectors.RaiseUnbound("GetSelectorList");
    selectors.Run(m_selectors, "GetSelectorList", [&](Gc::CSelectorSet& target, const auto&) {
        list.clear();
        Gc::value_vector found;
        target.GetSelectorList(found, onlyChanged);
        // Without a binding the set was found empty above, so the cleared list is already the
        // right answer.
        if (bound)
            bound->Map().AppendWrappers(found, list);
    });
}

} // namespace Vexmora::GenApi

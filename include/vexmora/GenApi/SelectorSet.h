#pragma once

#include <vexmora/GenApi/Node.h>

namespace GenApi_3_0 {
class CSelectorSet;
}

namespace Vexmora::GenApi {

/// Steps through all settings of the selectors that govern a feature:
///
///     CSelectorSet selectors(gain);
///     for (bool more = selectors.SetFirst(); more; more = selectors.SetNext())
///         …
///     selectors.Restore();
///
/// A feature without selectors has one round in which nothing is selected. Copies step together. Steps throw Exception when the
/// device refuses a setting or the node map has gone.
class VEXMORA_API CSelectorSet : virtual public Node
{
public:
    /// Null, a node that is unbound and a feature without selectors give an empty set.
    explicit CSelectorSet(IBase* feature);

    /// Remembers the present settings and chooses the first ones.
    virtual bool SetFirst();
    /// False after the last setting. Without a step it only tells whether a setting is chosen.
    virtual bool SetNext(bool step = true);
    /// Sets the selectors as they were before SetFirst().
    virtual void Restore();
    /// The present setting, as "GainSelector=Red".
    virtual GenICam::gcstring ToString();
    /// Replaces the list's contents with the selectors, or with those that the last step has changed. Throws Exception when
    /// the set was made from null.
    virtual void GetSelectorList(value_vector& selectors, bool onlyChanged = false);
    /// Whether there are no selectors.
    bool IsEmpty() const;

private:
    bool m_hasFeature;
    Node m_feature; // keeps the selectors in memory
    std::shared_ptr<GenApi_3_0::CSelectorSet> m_selectors;
};

} // namespace Vexmora::GenApi

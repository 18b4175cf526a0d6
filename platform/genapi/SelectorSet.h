#pragma once

#include <platform/genapi/Interfaces.h>

#include <cstddef>
#include <vector>

namespace GenApi_3_0 {

/// The features that select this one, directly or through other selectors; outer selectors first.
value_vector SelectorsOf(IBase* feature);

/// Walks through all settings of the selectors that govern a feature, like the digits of a counter:
///     for (bool more = set.SetFirst(); more; more = set.SetNext()) …
///     set.Restore();
/// A selector that can't be written at the moment, and an integer one with more than 65536 values, stays as it is.
class CSelectorSet
{
public:
    /// Null, or a feature without selectors, gives an empty set: one round in which nothing is selected.
    explicit CSelectorSet(IBase* feature);

    /// Remembers the present settings and takes the first combination; false when there is none.
    bool SetFirst();
    /// Takes the next combination; false after the last one. Without a step it only tells whether a combination is set.
    bool SetNext(bool step = true);
    /// Writes the remembered settings back.
    void Restore();

    /// The present setting, as "GainSelector=Red, ChannelSelector=1".
    gcstring ToString() const;
    /// The selectors, outer ones first; optionally only those that the last step has set.
    void GetSelectorList(value_vector& selectors, bool onlyChanged = false) const;
    bool IsEmpty() const { return m_digits.empty(); }

private:
    struct Digit
    {
        IValue* selector = nullptr;
        int64_t remembered = 0;
        bool isRemembered = false;
        bool isFixed = false;        ///< not writable under the present setting of the outer selectors
        std::vector<int64_t> values; ///< possible ones under that setting
        std::size_t position = 0;
        bool changed = false;
    };

    bool Settle(std::size_t index);
    bool StepBefore(std::size_t& index);
    void Take(Digit& digit, std::size_t position);

    std::vector<Digit> m_digits;
    std::size_t m_steps = 0;
    bool m_isSet = false;
};

} // namespace GenApi_3_0

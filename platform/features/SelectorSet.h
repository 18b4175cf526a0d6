#pragma once

#include <platform/features/Interfaces.h>

#include <cstddef>
#include <functional>
#include <optional>
#include <vector>

namespace GenApi_3_0 {

/// The features that select this one, directly or through other selectors; outer selectors first.
value_vector SelectorsOf(IBase* feature);

/// Where a selector stands, to put it back there.
class SelectorPosition
{
public:
    /// Whether the selector can be moved at the moment.
    static bool CanMove(IValue& selector);

    explicit SelectorPosition(IValue& selector);
    /// Moves the selector back unless it stands there. The device decides whether that is still possible: a selector may stand
    /// on an entry that has gone.
    void Restore() const;

private:
    IValue* m_selector;
    int64_t m_value;
};

/// Walks through all settings of the selectors that govern a feature, like the digits of a counter:
///     for (bool more = set.SetFirst(); more; more = set.SetNext()) …
///     set.Restore();
/// A selector that can't be written under any setting of the others, and an integer one with more than 65536 values, stays as it
/// is. Before an outer selector is moved, the inner ones are put back: they may have a setting of their own under each of its.
class CSelectorSet
{
public:
    /// Null, or a feature without selectors, gives an empty set: one round in which nothing is selected.
    explicit CSelectorSet(IBase* feature);

    /// Remembers the present settings and takes the first combination. There is always one.
    bool SetFirst();
    /// Takes the next combination; false after the last one. Without a move it only tells whether a combination is set.
    /// After a move that has failed, the next one goes on behind it.
    bool SetNext(bool move = true);
    /// Puts the selectors back to the remembered settings.
    void Restore();

    /// The function is called whenever a selector has been moved or put back.
    void OnMove(std::function<void(IValue& selector)> function) { m_onMove = std::move(function); }

    /// The present setting, as "GainSelector=Red, ChannelSelector=1".
    gcstring ToString() const;
    /// The selectors, outer ones first; optionally only those that the last move has set.
    void GetSelectorList(value_vector& selectors, bool onlyChanged = false) const;
    bool IsEmpty() const { return m_digits.empty(); }

private:
    struct Digit
    {
        IValue* selector = nullptr;
        std::optional<SelectorPosition> stood; ///< under the present setting of the outer selectors; none when it can't be moved
        std::vector<int64_t> values;           ///< possible ones under that setting
        std::size_t position = 0;
        bool isTaken = false;
        bool changed = false;
    };

    void Settle();
    bool Advance();
    Digit& NextDigit();
    void Take(Digit& digit, std::size_t position);
    void PutBackInnermost();

    std::vector<Digit> m_digits;
    std::vector<Digit*> m_taken; // those that have been set, the outermost first
    std::vector<SelectorPosition> m_remembered;
    std::size_t m_moves = 0;
    bool m_isSet = false;
    std::function<void(IValue&)> m_onMove;
};

} // namespace GenApi_3_0

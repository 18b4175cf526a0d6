/*
 * Walks through the combinations of values that a feature's selectors can take, like a counter
 * with one digit per selector. SetFirst() remembers the positions and takes a first value for each
 * digit; SetNext() moves the innermost digit that has a further value and fills in those inside it
 * anew, because their values may depend on it. The digits in force form a stack with the outermost
 * at the bottom. Restore() ends a walk and brings the selectors back to where SetFirst() found
 * them.
 */
#include <platform/features/SelectorSet.h>

#include <platform/features/Exceptions.h>
#include <platform/features/Steps.h>
#include <platform/os/FailureOf.h>

#include <algorithm>

namespace GenApi_3_0 {

using GenICam_3_0::RuntimeException;
using GenICam_3_0::Throw;

namespace {

// Descriptions come from outside: these limits are far above what real cameras need.
constexpr std::size_t maxSelectors = 32;
// An integer with more than 65536 values stays at its present one. A walk of more than 524288
// moves ends with an exception.
constexpr uint64_t maxValues = 1 << 16;
constexpr std::size_t maxMoves = 1 << 19;

void CollectSelectors(IBase* feature, value_vector& found, value_vector& open)
{
    auto* selected = dynamic_cast<ISelector*>(feature);
    if (!selected)
        return;
    value_vector selectors;
    selected->GetSelectingFeatures(selectors);
    for (IValue* selector : selectors) {
        const auto isSelector = [&](const value_vector& list) { return std::count(list.begin(), list.end(), selector) > 0; };
        if (!selector || isSelector(found) || isSelector(open) || found.size() + open.size() >= maxSelectors)
            continue;
        // The list of open ones is the path being followed, which stops circles. A selector is
        // added to the found ones after its own selectors, so outer ones come first: a gain
        // selected by a channel, itself selected by a unit, gives unit, channel.
        open.push_back(selector);
        CollectSelectors(selector, found, open);
        open.pop_back();
        found.push_back(selector);
    }
}

// A boolean reads as 0 or 1. For a selector of another kind the cast to a reference throws, so
// CanMove() has to be asked first.
int64_t Read(IValue& selector)
{
    if (auto* enumeration = dynamic_cast<IEnumeration*>(&selector))
        return enumeration->GetIntValue();
    if (auto* integer = dynamic_cast<IInteger*>(&selector))
        return integer->GetValue();
    return dynamic_cast<IBoolean&>(selector).GetValue();
}

void Write(IValue& selector, int64_t value, bool verify)
{
    if (auto* enumeration = dynamic_cast<IEnumeration*>(&selector))
        enumeration->SetIntValue(value, verify);
    else if (auto* integer = dynamic_cast<IInteger*>(&selector))
        integer->SetValue(value, verify);
    else
        dynamic_cast<IBoolean&>(selector).SetValue(value != 0, verify);
}

/// Moves a selector. When it has moved all the same, a failure is that of a client's callback and doesn't matter here. Otherwise
/// the write may have got lost: it is repeated once.
void Move(IValue& selector, int64_t value, bool verify)
{
    const std::exception_ptr failure = Os::FailureOf([&] { Write(selector, value, verify); });
    // This second attempt isn't guarded: its failure reaches the caller.
    if (failure && Read(selector) != value)
        Write(selector, value, verify);
}

std::vector<int64_t> AvailableEntries(IEnumeration& enumeration)
{
    node_vector entries;
    enumeration.GetEntries(entries);
    std::vector<int64_t> values;
    // Access modes ascend as NI, NA, WO, RO, RW, so this keeps the entries that are RO or RW.
    for (INode* node : entries)
        if (auto* entry = dynamic_cast<IEnumEntry*>(node); entry && entry->GetAccessMode() >= RO)
            values.push_back(entry->GetValue());
    return values;
}

std::vector<int64_t> IntegerValues(IInteger& integer)
{
    if (auto values = integer.GetListOfValidValues(); !values.empty())
        return values;
    const Steps steps = Steps::Of(integer);
    const std::optional<int64_t> first = steps.AtOrAbove(steps.min);
    if (!first)
        return {};
    // The index of the last value: 0 to 10 in steps of 4 gives 2, hence 0, 4 and 8. The unsigned
    // difference can't overflow, even over the whole range of int64_t.
    const uint64_t last = (uint64_t(steps.max) - uint64_t(*first)) / uint64_t(steps.increment);
    if (last >= maxValues)
        return {integer.GetValue()};
    std::vector<int64_t> values(last + 1);
    for (uint64_t i = 0; i <= last; ++i)
        values[i] = int64_t(uint64_t(*first) + i * uint64_t(steps.increment));
    return values;
}

std::vector<int64_t> PossibleValues(IValue& selector)
{
    if (auto* enumeration = dynamic_cast<IEnumeration*>(&selector))
        return AvailableEntries(*enumeration);
    if (auto* integer = dynamic_cast<IInteger*>(&selector))
        return IntegerValues(*integer);
    return {0, 1};
}

} // namespace

value_vector SelectorsOf(IBase* feature)
{
    value_vector found, open{dynamic_cast<IValue*>(feature)}; // a selector that is being followed isn't entered again
    CollectSelectors(feature, found, open);
    return found;
}

// Positions.

bool SelectorPosition::CanMove(IValue& selector)
{
    // Needs both directions: the position is read to be remembered and written to be restored. The
    // three kinds are those that Read() and Write() handle.
    return selector.GetAccessMode() == RW &&
           (dynamic_cast<IEnumeration*>(&selector) || dynamic_cast<IInteger*>(&selector) || dynamic_cast<IBoolean*>(&selector));
}

SelectorPosition::SelectorPosition(IValue& selector)
    : m_selector(&selector)
    , m_value(Read(selector))
{}

void SelectorPosition::Restore() const
{
    // A selector that is in place already isn't written again.
    if (Read(*m_selector) != m_value)
        Move(*m_selector, m_value, false);
}

// Walks.

CSelectorSet::CSelectorSet(IBase* feature)
{
    for (IValue* selector : SelectorsOf(feature))
        m_digits.emplace_back().selector = selector;
}

// Call Restore() before starting over, as the positions found here replace the remembered ones.
// Without selectors there is still one combination, so the result is true and the next SetNext()
// returns false.
bool CSelectorSet::SetFirst()
{
    m_taken.clear();
    m_moves = 0;
    m_isSet = false;
    m_remembered.clear();
    for (Digit& digit : m_digits) {
        digit.isTaken = false;
        if (SelectorPosition::CanMove(*digit.selector))
            m_remembered.emplace_back(*digit.selector);
    }
    Settle();
    return m_isSet = true;
}

bool CSelectorSet::SetNext(bool move)
{
    // Without a move this only tells whether a combination is set.
    if (!move)
        return m_isSet;
    // Two digits of two values go 00, 01, 10, 11. The step from 01 to 10 marks both as changed,
    // the one before only the inner.
    for (Digit& digit : m_digits)
        digit.changed = false;
    m_isSet = false;
    if (!Advance())
        return false;
    Settle();
    return m_isSet = true;
}

void CSelectorSet::Restore()
{
    m_isSet = false;
    // Innermost first: each digit goes back while the outer ones stand as they did when its
    // position was read.
    while (!m_taken.empty())
        PutBackInnermost();
    for (const SelectorPosition& position : m_remembered)
        position.Restore();
}

/// Takes the first value of every further digit. One that can't be moved has a single value, which isn't set.
void CSelectorSet::Settle()
{
    while (m_taken.size() < m_digits.size()) {
        Digit& digit = NextDigit();
        digit.stood.reset();
        // Asked only now, with the outer digits in place, because their values may decide what
        // this one can take.
        digit.values = SelectorPosition::CanMove(*digit.selector) ? PossibleValues(*digit.selector) : std::vector<int64_t>();
        if (digit.values.empty())
            digit.values.assign(1, 0);
        else
            digit.stood.emplace(*digit.selector);
        // On the stack before it moves, so that it is put back even when the move fails.
        m_taken.push_back(&digit);
        digit.isTaken = true;
        Take(digit, 0);
    }
}

/// The outermost digit that isn't taken. One that can't be moved comes last: it may depend on the others.
CSelectorSet::Digit& CSelectorSet::NextDigit()
{
    // Settle() calls this only while a digit is open; otherwise the second search would find
    // nothing to return.
    const auto isOpen = [](const Digit& digit) { return !digit.isTaken; };
    const auto found = std::ranges::find_if(
        m_digits, [&](const Digit& digit) { return isOpen(digit) && SelectorPosition::CanMove(*digit.selector); });
    return found == m_digits.end() ? *std::ranges::find_if(m_digits, isOpen) : *found;
}

/// Moves the innermost digit that has a further value; those inside it are no longer taken.
bool CSelectorSet::Advance()
{
    while (!m_taken.empty()) {
        Digit& digit = *m_taken.back();
        if (digit.position + 1 < digit.values.size()) {
            Take(digit, digit.position + 1);
            return true;
        }
        PutBackInnermost();
    }
    return false;
}

void CSelectorSet::Take(Digit& digit, std::size_t position)
{
    if (m_moves >= maxMoves) {
        // Puts the selectors back before the exception leaves, so that none stays in the middle of
        // the walk.
        while (!m_taken.empty())
            PutBackInnermost();
        Throw<RuntimeException>("The selectors ", ToString(), " have too many combinations");
    }
    ++m_moves;
    digit.position = position; // comes first: after a refusal the next value is tried
    digit.changed = digit.stood.has_value();
    if (!digit.stood)
        return;
    Move(*digit.selector, digit.values[position], true);
    // Called once the selector has moved; a move that throws skips it.
    if (m_onMove)
        m_onMove(*digit.selector);
}

void CSelectorSet::PutBackInnermost()
{
    Digit& digit = *m_taken.back();
    // Off the stack before anything can fail, so the loops that empty it come to an end.
    m_taken.pop_back();
    digit.isTaken = false;
    if (!digit.stood)
        return;
    Os::FailureOf([&] { // it may have no such setting of its own here; Restore() makes sure of all at the end
        digit.stood->Restore();
        if (m_onMove)
            m_onMove(*digit.selector);
    });
}

gcstring CSelectorSet::ToString() const
{
    gcstring text;
    // Tells the values at the time of the call, not those at the start of the walk.
    for (const Digit& digit : m_digits) {
        if (!text.empty())
            text += ", ";
        text += digit.selector->GetNode()->GetName();
        text += "=";
        text += digit.selector->ToString();
    }
    return text;
}

void CSelectorSet::GetSelectorList(value_vector& selectors, bool onlyChanged) const
{
    selectors.clear();
    for (const Digit& digit : m_digits)
        if (digit.changed || !onlyChanged)
            selectors.push_back(digit.selector);
}

} // namespace GenApi_3_0

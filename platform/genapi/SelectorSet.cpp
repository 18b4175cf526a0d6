/*
 * Finds the features that select a given one and steps them through combinations of their possible
 * values, like a counter whose last digit turns fastest. Selectors are gathered depth-first and
 * each becomes a digit. A digit's access and values are asked anew after an outer one moves, since
 * one selector's setting can change what another allows. Writes during the walk go through Take,
 * which also limits its length. SetFirst has to come before SetNext, and Restore writes back what
 * SetFirst has read.
 */
#include <platform/genapi/SelectorSet.h>

#include <platform/genapi/Exceptions.h>
#include <platform/genapi/Steps.h>

#include <algorithm>

namespace GenApi_3_0 {

using GenICam_3_0::RuntimeException;
using GenICam_3_0::Throw;

namespace {

// Descriptions come from outside: these limits are far above what real cameras need.
constexpr std::size_t maxSelectors = 32;
constexpr uint64_t maxValues = 1 << 16;
constexpr std::size_t maxSteps = 1 << 18;

void CollectSelectors(IBase* feature, value_vector& found, value_vector& open)
{
    auto* selected = dynamic_cast<ISelector*>(feature);
    if (!selected)
        return;
    value_vector selectors;
    selected->GetSelectingFeatures(selectors);
    for (IValue* selector : selectors) {
        const auto isSelector = [&](const value_vector& list) { return std::count(list.begin(), list.end(), selector) > 0; };
        if (!selector || isSelector(found) || isSelector(open))
            continue;
        if (found.size() + open.size() >= maxSelectors)
            Throw<RuntimeException>("A feature has more than ", maxSelectors, " selectors");
        open.push_back(selector);
        CollectSelectors(selector, found, open);
        open.pop_back();
        // Added only after its own selectors, which puts outer ones first: when A selects B and B
        // selects the feature, B is opened first but A is found first.
        found.push_back(selector);
    }
}

int64_t Read(IValue& selector)
{
    if (auto* enumeration = dynamic_cast<IEnumeration*>(&selector))
        return enumeration->GetIntValue();
    if (auto* integer = dynamic_cast<IInteger*>(&selector))
        return integer->GetValue();
    return dynamic_cast<IBoolean&>(selector).GetValue();
}

void Write(IValue& selector, int64_t value)
{
    if (auto* enumeration = dynamic_cast<IEnumeration*>(&selector))
        enumeration->SetIntValue(value);
    else if (auto* integer = dynamic_cast<IInteger*>(&selector))
        integer->SetValue(value);
    else
        dynamic_cast<IBoolean&>(selector).SetValue(value != 0);
}

bool CanStep(IValue& selector)
{
    return selector.GetAccessMode() == RW &&
           (dynamic_cast<IEnumeration*>(&selector) || dynamic_cast<IInteger*>(&selector) || dynamic_cast<IBoolean*>(&selector));
}

std::vector<int64_t> AvailableEntries(IEnumeration& enumeration)
{
    node_vector entries;
    enumeration.GetEntries(entries);
    std::vector<int64_t> values;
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
    // Index of the last value, in unsigned arithmetic because max - first can exceed the int64_t
    // range. From 1 to 8 by 3: 7 / 3 = 2, giving 1, 4 and 7.
    const uint64_t last = (uint64_t(steps.max) - uint64_t(*first)) / uint64_t(steps.increment);
    // A single value leaves the counter nothing to step to, so the selector keeps its setting.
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

CSelectorSet::CSelectorSet(IBase* feature)
{
    for (IValue* selector : SelectorsOf(feature))
        m_digits.emplace_back().selector = selector;
}

bool CSelectorSet::SetFirst()
{
    // All settings are read before Settle writes the first one, because writing an outer selector
    // may change what an inner one reads.
    for (Digit& digit : m_digits)
        if ((digit.isRemembered = CanStep(*digit.selector)))
            digit.remembered = Read(*digit.selector);
    m_steps = 0;
    return m_isSet = Settle(0);
}

bool CSelectorSet::SetNext(bool step)
{
    if (!step || !m_isSet)
        return m_isSet;
    for (Digit& digit : m_digits)
        digit.changed = false;
    std::size_t index = m_digits.size();
    // With A in {0, 1}, B in {0, 1, 2} and A=0, B=2 set, StepBefore passes over B, takes A=1 and
    // leaves index at 1; Settle then takes B=0.
    return m_isSet = StepBefore(index) && Settle(index);
}

void CSelectorSet::Restore()
{
    // Outer ones first again, as an inner value may be valid only under its outer setting. m_isSet
    // isn't tested, so settings are also written back after an exception in mid-walk.
    for (Digit& digit : m_digits)
        if (digit.isRemembered)
            Write(*digit.selector, digit.remembered);
    m_isSet = false;
}

/// Takes the first value of every digit from `index` on. Where a digit has none under the outer ones' setting, these step on.
bool CSelectorSet::Settle(std::size_t index)
{
    while (index < m_digits.size()) {
        Digit& digit = m_digits[index];
        digit.isFixed = !CanStep(*digit.selector);
        // A fixed digit gets one placeholder, which Take never writes; an empty list would count
        // as a dead end.
        digit.values = digit.isFixed ? std::vector<int64_t>(1) : PossibleValues(*digit.selector);
        // On an empty list, StepBefore moves an outer digit and sets index just behind it, so the
        // digits from there on are filled again.
        if (!digit.values.empty()) {
            Take(digit, 0);
            ++index;
        } else if (!StepBefore(index)) {
            return false;
        }
    }
    return true;
}

/// Steps the innermost digit before `index` that has a further value; `index` then stands behind it.
bool CSelectorSet::StepBefore(std::size_t& index)
{
    for (; index > 0; --index) {
        Digit& digit = m_digits[index - 1];
        if (digit.position + 1 < digit.values.size()) {
            Take(digit, digit.position + 1);
            return true;
        }
    }
    return false;
}

void CSelectorSet::Take(Digit& digit, std::size_t position)
{
    // Counts over the whole walk, so settings that lead to dead ends use up the limit too.
    if (++m_steps > maxSteps)
        Throw<RuntimeException>("The selectors ", ToString(), " have too many combinations");
    digit.position = position;
    // Marks a digit that is written, even when its value stays the same.
    digit.changed = !digit.isFixed;
    if (!digit.isFixed)
        Write(*digit.selector, digit.values[position]);
}

gcstring CSelectorSet::ToString() const
{
    gcstring text;
    // Asks the selectors themselves, so fixed ones appear too, with their present text.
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

/*
 * Gives nodes their typed values: numbers, Booleans, commands, strings and categories. Most public
 * calls enter through Map().Read or Map().Change, and the inner methods then do the work. An
 * Operand is a number of its own or a link to another node; a Source chooses one operand by an
 * index and writes copies along with it. NumberNode combines limits from its kind, its description
 * and its user, and checks new values against them. Float nodes also record their running writes
 * in the map, so that integer nodes behind them can round to a value that all of them accept.
 */
#include <platform/features/Values.h>

#include <platform/features/NodeMap.h>
#include <platform/features/Numbers.h>

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <limits>

namespace GenApi_3_0 {

using GenICam_3_0::GenericException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::OutOfRangeException;
using GenICam_3_0::RuntimeException;

namespace {

// For a double this is -DBL_MAX; min() would be the smallest positive normal number.
template <class Number>
constexpr Number lowest = std::numeric_limits<Number>::lowest();
template <class Number>
constexpr Number highest = std::numeric_limits<Number>::max();

/// A limit as a whole number inside the range.
int64_t InnerLimit(double limit, Aspect aspect) { return ToInteger(IsMinimum(aspect) ? std::ceil(limit) : std::floor(limit)); }

/// Whether all integers up to this size survive the way through a double.
bool IsExactAsFloat(double number) { return std::abs(number) < 0x1p53; }

template <class To, class From>
std::vector<To> ConvertAll(std::vector<From> numbers)
{
    // Numbers of the same type are handed on untouched: integers sent through a double would lose
    // digits beyond 2^53.
    if constexpr (std::is_same_v<To, From>) {
        return numbers;
    } else {
        std::vector<To> converted;
        converted.reserve(numbers.size());
        for (const From number : numbers)
            converted.push_back(std::is_same_v<To, double> ? To(number) : To(ToInteger(double(number))));
        return converted;
    }
}

} // namespace

bool IsUnbounded(int64_t limit) { return limit == lowest<int64_t> || limit == highest<int64_t>; }
// Limits at the end of the single precision range count as open too. An infinite limit does not.
bool IsUnbounded(double limit) { return std::abs(limit) == DBL_MAX || std::abs(limit) == FLT_MAX; }

// An empty list means that there is no list, so callers then fall back on the increment. It is
// also the result for a null node, for a node of another type and at the greatest depth. The casts
// rely on the interface type tested before.
template <class Number>
std::vector<Number> ValidValuesOf(Node* node, int depth)
{
    constexpr int maxDepth = 100; // ends circles
    const auto type = node && depth < maxDepth ? node->GetPrincipalInterfaceType() : _EInterfaceType::IBase;
    if (type == _EInterfaceType::IInteger)
        return ConvertAll<Number>(static_cast<IntegerNode*>(node)->ValidValues(depth));
    if (type == _EInterfaceType::IFloat)
        return ConvertAll<Number>(static_cast<FloatNode*>(node)->ValidValues(depth));
    return {};
}

// Operands and sources.

template <class Number>
void Operand<Number>::Load(const pugi::xml_node& element, Loader& loader, Node& owner, LinkKind kind)
{
    m_isGiven = true;
    // The first letter of the element name decides: "pMin" names a node, "Min" holds the number
    // itself.
    if (element.name()[0] == 'p')
        m_node = loader.Need(owner, element.child_value(), kind);
    else
        m_number = Loader::NumberOf<Number>(owner, element);
    // Only an integer node that refers to an enumeration takes the way through floats, here and in
    // Set.
    m_isNumericValue = m_node && m_node->GetPrincipalInterfaceType() == _EInterfaceType::IEnumeration &&
                       owner.GetPrincipalInterfaceType() == _EInterfaceType::IInteger;
}

/// An enumeration tells its numeric values when it is asked for floats.
template <class Number>
Number Operand<Number>::AskNumericValue(Aspect aspect, bool fresh) const
{
    // A double below 2^53 is exact and can be converted. Beyond that it may have lost digits: 2^53
    // + 1 arrives as 2^53, fails the test, and the integer is asked for instead.
    const double number = m_node->Float(aspect, fresh);
    return Number(IsExactAsFloat(number) ? ToInteger(number) : m_node->Integer(aspect));
}

// A linked node gets the number, an enumeration as a float where that is exact. Only a number kept
// here is stored directly, and then the owner must be marked as changed.
template <class Number>
void Operand<Number>::Set(Number number, Node& owner)
{
    if (m_isNumericValue && IsExactAsFloat(double(number)))
        return m_node->SetFloat(double(number));
    if (m_node)
        return Put(*m_node, number);
    m_number = number;
    owner.MarkChanged();
}

// Returns false for an element that doesn't belong to a source, so that the calling node can pass
// it on to its base class. An index that is no number counts as 0.
template <class Number>
bool Source<Number>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader, Node& owner)
{
    if (name == "Value" || name == "pValue" || name == "ValueDefault" || name == "pValueDefault")
        m_value.Load(element, loader, owner, LinkKind::Value);
    else if (name == "pIndex")
        m_index = loader.Need(owner, element.child_value(), LinkKind::Variable);
    else if (name == "ValueIndexed" || name == "pValueIndexed")
        m_cases[ParseInteger(element.attribute("Index").value()).value_or(0)].Load(element, loader, owner, LinkKind::Value);
    else if (name == "pValueCopy")
        m_copies.emplace_back().Load(element, loader, owner, LinkKind::Copy);
    else
        return false;
    return true;
}

template <class Number>
void Source<Number>::Finish(Node& owner)
{
    // An index or copies alone are not enough: there must be a value or at least one case.
    if (!m_value.IsGiven() && m_cases.empty())
        Loader::Spoil(owner, "it has no value");
}

// The index is read at each call, so the operand may change between two of them. With cases for 0
// and 1, an index of 2 selects the general value.
template <class Number>
Operand<Number>& Source<Number>::Current(bool fresh)
{
    if (!m_index)
        return m_value;
    const auto found = m_cases.find(m_index->Integer(Aspect::Value, fresh));
    return found == m_cases.end() ? m_value : found->second;
}

template <class Number>
void Source<Number>::Write(Number number, Node& owner)
{
    // The current operand comes first: when it refuses the number with an exception, no copy is
    // written.
    Current().Set(number, owner);
    for (Operand<Number>& copy : m_copies)
        copy.Set(number, owner);
}

template <class Number>
_EAccessMode Source<Number>::Mode(bool locks)
{
    // Without a readable index nobody can tell which operand applies. A source that keeps its own
    // number has no target and can be read and written.
    if (m_index && !m_index->IsReadable())
        return NA;
    Node* const target = Target();
    return target ? target->Mode(locks) : RW;
}

// Values as texts.

gcstring ValueNode::ToString(bool verify, bool ignoreCache)
{
    return Map().Read([&] {
        gcstring text = Text(ignoreCache);
        if (verify)
            CheckValue();
        return text;
    });
}

void ValueNode::FromString(const gcstring& text, bool verify)
{
    Map().Change([&] { SetText(text, verify); });
}

bool ValueNode::IsValueCacheValid() const
{
    return Map().Read([&] { return IsCached(); });
}

// Numbers.

template <class Number, class Interface>
void NumberNode<Number, Interface>::SetValue(Number value, bool verify)
{
    // The node must be writable even without verification. With it, the number written may differ
    // slightly from the one given, since CheckNewValue returns the exact limit or list entry that
    // was meant.
    Map().Change([&] {
        RequireWritable();
        Put(*this, verify ? CheckNewValue(value) : value);
    });
}

template <class Number, class Interface>
Number NumberNode<Number, Interface>::GetValue(bool verify, bool ignoreCache)
{
    return Map().Read([&] {
        const Number value = Ask<Number>(*this, Aspect::Value, ignoreCache);
        // The check can only throw; its corrected result is dropped, so the caller gets the value
        // as it was read.
        if (verify)
            CheckRange(value);
        return value;
    });
}

template <class Number, class Interface>
Number NumberNode<Number, Interface>::GetMin()
{
    return Map().Read([&] { return Ask<Number>(*this, Aspect::Min, false); });
}

template <class Number, class Interface>
Number NumberNode<Number, Interface>::GetMax()
{
    return Map().Read([&] { return Ask<Number>(*this, Aspect::Max, false); });
}

template <class Number, class Interface>
Number NumberNode<Number, Interface>::GetInc()
{
    return Map().Read([&] { return Ask<Number>(*this, Aspect::Inc, false); });
}

template <class Number, class Interface>
_EIncMode NumberNode<Number, Interface>::GetIncMode()
{
    return Map().Read([&] {
        // A list of valid values goes before an increment, in the same order as in CheckNewValue.
        // An increment of 0 means none.
        if (!ValidValues().empty())
            return _EIncMode::List;
        return Ask<Number>(*this, Aspect::Inc, false) != 0 ? _EIncMode::Fixed : _EIncMode::None;
    });
}

// With bounded set, entries outside the present limits are left out. An empty result can then mean
// either that there is no list or that no entry lies within the limits.
template <class Number, class Interface>
std::vector<Number> NumberNode<Number, Interface>::GetListOfValidValues(bool bounded)
{
    return Map().Read([&] {
        std::vector<Number> values = ValidValues();
        if (bounded && !values.empty()) {
            const Number min = Ask<Number>(*this, Aspect::Min, false);
            const Number max = Ask<Number>(*this, Aspect::Max, false);
            std::erase_if(values, [&](Number value) { return value < min || value > max; });
        }
        return values;
    });
}

template <class Number, class Interface>
_ERepresentation NumberNode<Number, Interface>::GetRepresentation()
{
    return EnumeratorOf(InheritedProperty("Representation"),
                        {"Linear", "Logarithmic", "Boolean", "PureNumber", "HexNumber", "IPV4Address", "MACAddress"},
                        _ERepresentation::PureNumber);
}

template <class Number, class Interface>
void NumberNode<Number, Interface>::ImposeMin(Number value)
{
    // The imposed limit is kept apart from the described one, and Evaluate lets it narrow the
    // range but not widen it.
    Map().Read([&] {
        m_imposedMin = value;
        Map().TouchChanged(); // formulas may refer to it
    });
}

template <class Number, class Interface>
void NumberNode<Number, Interface>::ImposeMax(Number value)
{
    Map().Read([&] {
        m_imposedMax = value;
        Map().TouchChanged();
    });
}

template <class Number, class Interface>
void NumberNode<Number, Interface>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "Min" || name == "pMin")
        m_min.Load(element, loader, *this);
    else if (name == "Max" || name == "pMax")
        m_max.Load(element, loader, *this);
    else if (name == "Inc" || name == "pInc")
        m_inc.Load(element, loader, *this);
    else if (name != "ValidValueSet")
        ValueNode::Load(name, element, loader);
    else
        for (std::string_view rest = element.child_value(); !rest.empty();) {
            // Without a further semicolon the piece reaches to the end, and the cap below keeps
            // the removal inside the text. "1;2;5" yields 1, 2 and 5; pieces that are no numbers
            // are skipped.
            const std::size_t end = std::min(rest.find(';'), rest.size());
            if (const auto value = Parse<Number>(rest.substr(0, end)))
                m_validValues.push_back(*value);
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
}

// Starts from the limit of the kind, which may come from a source, and lets the node's own and the
// imposed limit tighten it: with minima of 0, 10 and 5 the result is 10. An increment isn't
// combined: the node's own replaces that of the kind.
template <class Number, class Interface>
Number NumberNode<Number, Interface>::Evaluate(Aspect aspect, bool fresh)
{
    if (aspect == Aspect::Value)
        return ReadNumber(fresh);
    if (aspect == Aspect::Inc)
        return m_inc.IsGiven() ? m_inc.Get(fresh) : KindAspect(aspect);
    const bool isMin = IsMinimum(aspect);
    const auto tighter = [isMin](Number a, Number b) { return isMin ? std::max(a, b) : std::min(a, b); };
    Number limit = KindAspect(aspect);
    if (const Operand<Number>& own = isMin ? m_min : m_max; own.IsGiven())
        limit = tighter(limit, own.Get(fresh));
    // The described minimum leaves the imposed one out, because steps are counted from it. With a
    // minimum of 0, an increment of 4 and an imposed minimum of 6, the valid values stay 8, 12 and
    // so on; they don't become 6, 10.
    if (const std::optional<Number>& imposed = isMin ? m_imposedMin : m_imposedMax; imposed && aspect != Aspect::DescribedMin)
        limit = tighter(limit, *imposed);
    return limit;
}

// Returns the value, or the limit itself when the value misses it only by a rounding error.
// Integers have no such tolerance.
template <class Number, class Interface>
Number NumberNode<Number, Interface>::CheckRange(Number value)
{
    // The negated comparison also catches NaN, which is neither above nor below anything and is
    // then refused.
    if (const Number min = Ask<Number>(*this, Aspect::Min, false); !(value >= min)) {
        if (!DiffersByRounding(value, min))
            Throw<OutOfRangeException>("Value ", value, " of ", Name(), " is below the minimum ", min);
        return min;
    }
    if (const Number max = Ask<Number>(*this, Aspect::Max, false); !(value <= max)) {
        if (!DiffersByRounding(value, max))
            Throw<OutOfRangeException>("Value ", value, " of ", Name(), " is above the maximum ", max);
        return max;
    }
    return value;
}

// The range comes first, then the list; the increment matters only where there is no list. The
// result is the number to write, which is the list's own entry when the value matches it within
// rounding.
template <class Number, class Interface>
Number NumberNode<Number, Interface>::CheckNewValue(Number value)
{
    value = CheckRange(value);
    if (const std::vector<Number> values = ValidValues(); !values.empty()) {
        const auto found =
            std::ranges::find_if(values, [&](Number valid) { return valid == value || DiffersByRounding(value, valid); });
        if (found == values.end())
            Throw<OutOfRangeException>("Value ", value, " of ", Name(), " is not in the list of valid values");
        return *found;
    }
    if (const Number increment = Ask<Number>(*this, Aspect::Inc, false); !IsStep(value, increment))
        Throw<OutOfRangeException>("Value ", value, " of ", Name(), " doesn't fit the increment ", increment);
    return value;
}

template <class Number, class Interface>
Number NumberNode<Number, Interface>::StepOrigin()
{
    const Number min = Ask<Number>(*this, Aspect::DescribedMin, false);
    // An open minimum is no useful start: 2^63 is not a multiple of 3, so with an increment of 3,
    // steps counted from the lowest integer would miss 0.
    return IsUnbounded(min) ? 0 : min;
}

template <class Number, class Interface>
bool NumberNode<Number, Interface>::IsStep(Number value, Number increment)
{
    if constexpr (std::is_same_v<Number, double>) {
        if (increment <= 0)
            return true;
        const double origin = StepOrigin();
        // Looks for the nearest step and compares with a tolerance. For 0.3 with origin 0 and
        // increment 0.1 the step comes out as 0.30000000000000004, which still counts as equal.
        const double step = origin + std::nearbyint((value - origin) / increment) * increment;
        return std::abs(value - step) < 1e-6 * increment ||
               DiffersByRounding(value, step); // decimal increments have no exact form
    } else {
        // Only origin and increment are filled in, since Excess ignores the limits.
        return increment <= 1 || Steps{StepOrigin(), increment}.Excess(value) == 0;
    }
}

template <class Number, class Interface>
bool NumberNode<Number, Interface>::DiffersByRounding(Number a, Number b)
{
    // The tolerance is relative to the second number, so next to a limit of 0 only 0 itself
    // passes. Infinite differences and NaN never do.
    if constexpr (std::is_same_v<Number, double>)
        return std::isfinite(a - b) && std::abs(a - b) <= RoundingError() * std::abs(b);
    else
        return false;
}

// Integers.

int64_t IntegerNode::DoInteger(Aspect aspect, bool fresh)
{
    const int64_t number = Evaluate(aspect, fresh);
    return aspect == Aspect::Inc ? std::max<int64_t>(number, 1) : number; // a float behind it may have none; clients divide by it
}

std::string IntegerNode::DoText(bool fresh) { return FormatInteger(ReadNumber(fresh), GetRepresentation()); }

void IntegerNode::DoSetText(std::string_view text, bool verify)
{
    const auto value = ParseInteger(text);
    // An empty optional compares as less than 0, so this test sees both a text that gave no number
    // and one that turned negative as bits. It stands before the next one so that a number that is
    // too large gets the fitting message.
    if (!(value >= 0) && IsBeyondInteger(text) && !(value && TakesAsBits(text)))
        Throw<OutOfRangeException>("Value ", Trim(text), " of ", Name(), " doesn't fit into 64 bits with a sign");
    if (!value)
        Throw<InvalidArgumentException>("Node ", Name(), " takes an integer, not ", text);
    // The limits of a 64-bit number without a sign can only be told for 63 of its bits.
    const bool isBeyondLimits =
        *value < 0 && IsBeyondInteger(text) && Integer(Aspect::Min) >= 0 && IsUnbounded(Integer(Aspect::Max));
    // Taken with its sign, a number from 2^63 on would lie below a minimum of 0 and be refused. It
    // is therefore written without the check of limits, list and increment.
    WriteNumber(verify && !isBeyondLimits ? CheckNewValue(*value) : *value);
}

/// Whether a number from 2^63 on is meant as the bits of a negative one. That is so where ToString writes negative numbers like
/// that, and for a register of 64 bits that is given a mask or has no sign.
bool IntegerNode::TakesAsBits(std::string_view text)
{
    if (IsHex(text) && GetRepresentation() == _ERepresentation::HexNumber)
        return true;
    // With an open maximum, a hexadecimal text is always taken. A decimal one, such as
    // 9223372036854775808, also needs a minimum of at least 0.
    return IsUnbounded(Integer(Aspect::Max)) && (IsHex(text) || Integer(Aspect::Min) >= 0);
}

/// The nearest step, since a device refuses what lies between two of them. A value inside the limits stays inside them, also
/// inside those of the float nodes through which it is written.
int64_t IntegerNode::NearestInteger(double value)
{
    const double increment = Float(Aspect::Inc);
    // With an increment of 1 each integer is a step, so no origin is needed.
    const double origin = increment == 1 ? 0 : double(StepOrigin());
    const double nearest = increment == 1 ? std::nearbyint(value) : origin + std::round((value - origin) / increment) * increment;
    if (nearest == value || IsAllowed(nearest))
        return ToInteger(nearest);
    // Tries the step on the other side. With origin 0, increment 4 and maximum 10, a value of 10
    // rounds to 12, which is not allowed, and 8 is taken. If neither is allowed, the nearest one
    // is returned all the same.
    const double other = nearest > value ? nearest - increment : nearest + increment;
    return ToInteger(IsAllowed(other) ? other : nearest);
}

bool IntegerNode::IsAllowed(double value)
{
    // Besides its own limits, this asks the float nodes whose writes are under way; DoSetFloat
    // records them.
    return value >= Float(Aspect::Min) && value <= Float(Aspect::Max) && FloatNode::AllAllow(Map(), value);
}

int64_t IntegerNode::KindAspect(Aspect aspect)
{
    return aspect == Aspect::Inc ? 1 : IsMinimum(aspect) ? lowest<int64_t> : highest<int64_t>;
}

// Floats.

_EDisplayNotation FloatNode::GetDisplayNotation() const
{
    return EnumeratorOf(InheritedProperty("DisplayNotation"), {"Automatic", "Fixed", "Scientific"}, _EDisplayNotation::Automatic);
}

// Empty when no precision is described. TextOf needs that difference, while GetDisplayPrecision
// reports the usual 6.
std::optional<int64_t> FloatNode::DescribedPrecision() const { return ParseInteger(InheritedProperty("DisplayPrecision")); }

int64_t FloatNode::GetDisplayPrecision() const
{
    constexpr int64_t usual = 6;
    return DescribedPrecision().value_or(usual);
}

int64_t FloatNode::DoInteger(Aspect aspect, bool fresh)
{
    const double number = Evaluate(aspect, fresh);
    // Limits are rounded inwards, so that no integer inside them lies outside the real ones: 0.5
    // to 9.7 becomes 1 to 9.
    return IsMinimum(aspect) || aspect == Aspect::Max ? InnerLimit(number, aspect) : ToInteger(number);
}

gcstring FloatNode::ToString(bool verify, bool ignoreCache)
{
    return Map().Read([&] {
        const double value = Float(Aspect::Value, ignoreCache); // finished before the limits are asked: they may depend on it
        if (verify)
            CheckRange(value);
        return gcstring(TextOf(value));
    });
}

// The result is raised before each check, so an exception leaves the last stage reached. TextOf
// compares the results by size, so the order of the enumerators matters.
FloatNode::Fit FloatNode::FitOf(double value)
{
    Fit fit = Fit::OutOfRange;
    try {
        CheckRange(value);
        fit = Fit::BetweenSteps;
        CheckNewValue(value);
        return Fit::Valid;
    } catch (const GenericException&) { // also when the limits can't be read: all texts are then equally good
        return fit;
    }
}

/// The text has the display precision, and more digits where rounding would make a value of it that the node refuses.
std::string FloatNode::TextOf(double value)
{
    const _EDisplayNotation notation = GetDisplayNotation();
    const int64_t precision = DescribedPrecision().value_or(-1);
    for (int more = 0; precision >= 0 && more < DBL_DECIMAL_DIG; ++more) {
        // Adds one digit at a time. With a maximum of 9.96, a precision of 1 and fixed notation,
        // 9.96 would become "10.0", which is out of range; the next round gives "9.96".
        std::string text = FormatFloat(value, notation, std::min<int64_t>(precision, INT32_MAX) + more);
        const double rounded = ParseFloat(text).value_or(value);
        if (rounded == value)
            return text;
        // A value that the node itself would refuse needs no better text: it is enough when the
        // rounded one fits equally well.
        if (const Fit fit = FitOf(rounded); fit == Fit::Valid || fit >= FitOf(value))
            return text;
    }
    return FormatFloat(value, notation);
}

// Goes from the innermost running write outwards, each node working on the number that the
// previous one has made of it. A number between two steps passes; only the range counts here.
bool FloatNode::AllAllow(const NodeMap& map, double number)
{
    for (const FloatWrite* write = map.m_floats; write; write = write->outer) {
        number = write->node->ValueFor(number);
        if (write->node->FitOf(number) == Fit::OutOfRange)
            return false;
    }
    return true;
}

void FloatNode::DoSetFloat(double value)
{
    // The record lives on the stack and is linked into the map for the time of this write, so
    // nested writes form a chain. The destructor unlinks it even when WriteNumber throws;
    // otherwise the map would keep a pointer to a dead record.
    const FloatWrite write{this, Map().m_floats};
    struct Restored
    {
        ~Restored() { map.m_floats = outer; }
        NodeMap& map;
        const FloatWrite* outer;
    } const restored{Map(), write.outer};
    Map().m_floats = &write;
    WriteNumber(value);
}

void FloatNode::DoSetText(std::string_view text, bool verify)
{
    const auto value = ParseFloat(text);
    if (!value)
        Throw<InvalidArgumentException>("Node ", Name(), " takes a number, not ", text);
    // Goes through DoSetFloat rather than WriteNumber, so that a write from text is recorded in
    // the map too.
    DoSetFloat(verify ? CheckNewValue(*value) : *value);
}

double FloatNode::KindAspect(Aspect aspect)
{
    // An increment of 0 makes IsStep accept each value.
    return aspect == Aspect::Inc ? 0 : IsMinimum(aspect) ? lowest<double> : highest<double>;
}

// Integer and Float.

template <class Number, class Base>
void SourcedNode<Number, Base>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (!m_source.Load(name, element, loader, *this))
        Base::Load(name, element, loader);
}

template <class Number, class Base>
Number SourcedNode<Number, Base>::KindAspect(Aspect aspect)
{
    // Limits follow the operand selected at present, so they can change with the index. Without a
    // target the kind's own limits apply.
    const Operand<Number>& source = m_source.Current();
    Node* const target = source.Target();
    // A float node may stand for an integer register: what is between two steps is rounded, not refused.
    const bool isRounded = std::is_same_v<Number, double> && aspect == Aspect::Inc && target &&
                           target->GetPrincipalInterfaceType() != _EInterfaceType::IFloat;
    return target && !isRounded ? source.AskTarget(aspect) : Base::KindAspect(aspect);
}

// Booleans.

void BooleanNode::SetValue(bool value, bool)
{
    Map().Change([&] { SetInteger(value); });
}

bool BooleanNode::GetValue(bool, bool ignoreCache)
{
    return Map().Read([&] { return Integer(Aspect::Value, ignoreCache) != 0; });
}

void BooleanNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "OnValue")
        m_on = Loader::NumberOf<int64_t>(*this, element);
    else if (name == "OffValue")
        m_off = Loader::NumberOf<int64_t>(*this, element);
    else if (!m_source.Load(name, element, loader, *this))
        ValueNode::Load(name, element, loader);
}

int64_t BooleanNode::DoInteger(Aspect aspect, bool fresh)
{
    // Each value other than the off value counts as on, not just the on value: with an off value
    // of 0, a 5 reads as 1.
    return aspect == Aspect::Value ? m_source.Read(fresh) != m_off : ValueNode::DoInteger(aspect, fresh);
}

void BooleanNode::DoSetText(std::string_view text, bool)
{
    const bool isOn = text == "1" || text == "true" || text == "True";
    if (!isOn && text != "0" && text != "false" && text != "False")
        Throw<InvalidArgumentException>("Node ", Name(), " takes 1 or 0, not ", text);
    DoSetInteger(isOn);
}

// Commands.

void CommandNode::Execute(bool)
{
    Map().Change([&] { SetInteger(m_command.Get()); });
}

bool CommandNode::IsDone(bool)
{
    bool isDone = false;
    // Runs as a change although it only asks, because IsRunning may mark the command as finished.
    Map().Change([&] { isDone = !IsRunning(); });
    return isDone;
}

void CommandNode::Poll()
{
    MarkInvalid();
    // The target is asked only while an executed command is still awaited.
    if (m_isPending)
        IsRunning();
}

// A command runs as long as its target still reads as the command value, always read afresh. A
// target that is missing or can't be read counts as done. The pending mark is cleared before
// MarkFinished is called, so the end of an execution is reported once.
bool CommandNode::IsRunning()
{
    Node* const target = m_source.Target();
    const bool canAsk = target && CanRead(ImposedMode()) && target->IsReadable();
    if (canAsk && target->Integer(Aspect::Value, true) == m_command.Get())
        return true;
    if (std::exchange(m_isPending, false))
        MarkFinished();
    return false;
}

void CommandNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "CommandValue" || name == "pCommandValue")
        m_command.Load(element, loader, *this);
    else if (!m_source.Load(name, element, loader, *this))
        ValueNode::Load(name, element, loader);
}

int64_t CommandNode::DoInteger(Aspect aspect, bool fresh)
{
    return aspect == Aspect::Value ? m_source.Read(fresh) : ValueNode::DoInteger(aspect, fresh);
}

std::string CommandNode::DoText(bool) { return IsRunning() ? "1" : "0"; }

void CommandNode::DoSetInteger(int64_t value)
{
    m_source.Write(value, *this);
    // Set after the write, so a write that throws doesn't leave a command pending that never
    // began.
    m_isPending = true;
}

void CommandNode::DoSetText(std::string_view text, bool)
{
    if (text != "1" && text != "true" && text != "0" && text != "false")
        Throw<InvalidArgumentException>("Node ", Name(), " takes 1 to execute, not ", text);
    // A "0" is accepted without effect: it is the text that DoText gives for an idle command.
    if (text == "1" || text == "true")
        DoSetInteger(m_command.Get());
}

// Strings.

IString& StringNode::operator=(const gcstring& value)
{
    FromString(value);
    return *this;
}

int64_t StringVariable::GetMaxLength()
{
    // The first terminal node sets the length if it is a register; otherwise there is no limit.
    node_vector ends;
    GetChildren(ends, _ELinkType::Terminal);
    auto* const bytes = ends.empty() ? nullptr : dynamic_cast<IRegister*>(ends.front());
    return bytes ? bytes->GetLength() : highest<int64_t>;
}

void StringVariable::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "Value")
        m_text = element.child_value();
    else if (name == "pValue")
        m_target = loader.Need(*this, element.child_value(), LinkKind::Value);
    else
        StringNode::Load(name, element, loader);
}

void StringVariable::DoSetText(std::string_view text, bool verify)
{
    // The target does its own checking. Only a text kept here is stored and marks this node as
    // changed.
    if (m_target)
        return m_target->SetText(text, verify);
    m_text = text;
    MarkChanged();
}

// Categories.

void CategoryNode::GetFeatures(value_vector& features) const
{
    node_vector nodes;
    GetChildren(nodes);
    // The list is replaced, not extended. Linked nodes that hold no value are left out.
    features.clear();
    for (INode* node : nodes)
        if (auto* const value = dynamic_cast<IValue*>(node))
            features.push_back(value);
}

void CategoryNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "pFeature")
        loader.Link(*this, element.child_value(), LinkKind::Feature);
    else
        ValueNode::Load(name, element, loader);
}

// The templates are defined in this source file, so other files can only link against these two
// number types. The instantiations must follow the definitions, since a member defined later would
// be left out.
template std::vector<int64_t> ValidValuesOf(Node*, int);
template std::vector<double> ValidValuesOf(Node*, int);
template class Operand<int64_t>;
template class Operand<double>;
template class Source<int64_t>;
template class Source<double>;
template class NumberNode<int64_t, IInteger>;
template class NumberNode<double, IFloat>;
template class SourcedNode<int64_t, IntegerNode>;
template class SourcedNode<double, FloatNode>;

} // namespace GenApi_3_0

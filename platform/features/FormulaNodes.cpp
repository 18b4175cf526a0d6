#include <platform/features/FormulaNodes.h>

#include <platform/features/Enumeration.h>
#include <platform/features/Numbers.h>

#include <algorithm>
#include <cmath>
#include <limits>

namespace GenApi_3_0 {

using GenICam_3_0::GenericException;
using GenICam_3_0::RuntimeException;

namespace {

template <class Number>
constexpr auto numbersOf = std::is_same_v<Number, double> ? Formula::Numbers::Float : Formula::Numbers::Integer;

} // namespace

bool Variables::Load(std::string_view name, const pugi::xml_node& element, Loader& loader, Node& owner)
{
    const char* const defined = element.attribute("Name").value();
    if (name == "pVariable") {
        if (Node* const node = loader.Need(owner, element.child_value(), LinkKind::Variable))
            m_names[defined].node = node;
    } else if (name == "Constant")
        m_names[defined].symbol = {Symbol::Kind::Constant, 0, element.child_value()};
    else if (name == "Expression")
        m_names[defined].symbol = {Symbol::Kind::Expression, 0, element.child_value()};
    else
        return false;
    return true;
}

std::optional<Formula> Variables::Compile(std::string_view text, Formula::Numbers numbers, Loader& loader, Node& owner,
                                          std::string_view input)
{
    const auto find = [&](std::string_view name) {
        return !input.empty() && name == input ? Symbol{Symbol::Kind::Variable, 0, {}} : Find(name, numbers);
    };
    try {
        if (m_variables.empty())
            m_variables.push_back({nullptr, Aspect::Value});
        return Formula(text, find, numbers, loader.FormulaAllowance());
    } catch (const GenericException& wrong) {
        Loader::Spoil(owner, wrong.what());
        return std::nullopt;
    }
}

std::vector<Node*> Variables::NeededBy(const Formula& formula) const
{
    std::vector<Node*> nodes;
    for (const int index : formula.NeededVariables())
        if (const Variable& variable = m_variables[std::size_t(index)]; variable.aspect == Aspect::Value)
            nodes.push_back(variable.node);
    std::ranges::sort(nodes);
    nodes.erase(std::unique(nodes.begin(), nodes.end()), nodes.end());
    return nodes;
}

/// Looks a name up as it was defined, or with an ending such as ".Max" that asks for another number of the same node.
std::optional<Symbol> Variables::Find(std::string_view name, Formula::Numbers numbers)
{
    const auto whole = m_names.find(name);
    if (whole != m_names.end() && !whole->second.node)
        return whole->second.symbol;
    const std::size_t dot = std::min(name.find('.'), name.size());
    const auto found = whole != m_names.end() ? whole : m_names.find(name.substr(0, dot));
    if (found == m_names.end() || !found->second.node)
        return std::nullopt;
    const auto symbol = Use(found->second, name.substr(dot), numbers);
    return symbol || whole == m_names.end() ? symbol : Use(whole->second, {}, numbers); // the dot is just a part of the name
}

std::optional<Symbol> Variables::Use(Meaning& meaning, std::string_view ending, Formula::Numbers numbers)
{
    constexpr std::string_view entryEnding = ".Entry.";
    if (ending.starts_with(entryEnding)) {
        const auto* const enumeration = dynamic_cast<EnumerationNode*>(meaning.node);
        const auto* const entry = enumeration ? enumeration->FindByName(ending.substr(entryEnding.size())) : nullptr;
        if (!entry)
            return std::nullopt;
        return Symbol{Symbol::Kind::Constant, 0, entry->ValueText(numbers == Formula::Numbers::Float)};
    }
    constexpr auto none = static_cast<Aspect>(-1);
    const Aspect aspect = ending.empty() ? Aspect::Value : EnumeratorOf(ending, {".Value", ".Min", ".Max", ".Inc"}, none);
    if (aspect == none)
        return std::nullopt;
    int& index = meaning.indexes[int(aspect)];
    if (!index) {
        index = int(m_variables.size());
        m_variables.push_back({meaning.node, aspect});
    }
    return Symbol{Symbol::Kind::Variable, index, {}};
}

template <class Number>
Number Variables::Evaluate(const Formula& formula, bool fresh, Number input) const
{
    struct Reader final : VariableReader<Number>
    {
        const std::vector<Variable>& variables;
        bool fresh;
        Number input;

        Reader(const std::vector<Variable>& variables, bool fresh, Number input)
            : variables(variables)
            , fresh(fresh)
            , input(input)
        {}
        Number Read(int index) override
        {
            const Variable& variable = variables[std::size_t(index)];
            return variable.node ? Ask<Number>(*variable.node, variable.aspect, fresh) : input;
        }
    };
    Reader reader(m_variables, fresh, input);
    return formula.Evaluate<Number>(reader);
}

template <class Number>
Number Variables::Evaluate(const std::optional<Formula>& formula, bool fresh, const Node& owner, Number input) const
{
    try {
        return Evaluate(*formula, fresh, input);
    } catch (const DivisionByZero&) {
        Throw<RuntimeException>("The formula of ", owner.Name(), " divides by zero");
    }
}

template <class Number, class Base>
void FormulaNode<Number, Base>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (!m_variables.Load(name, element, loader, *this))
        Base::Load(name, element, loader);
}

template <class Number, class Base>
void FormulaNode<Number, Base>::Finish(Loader& loader)
{
    m_formula = m_variables.Compile(this->Property("Formula"), numbersOf<Number>, loader, *this);
    if (m_formula)
        m_needed = m_variables.NeededBy(*m_formula);
}

/// A formula is available while the variables that it always needs can be read.
template <class Number, class Base>
_EAccessMode FormulaNode<Number, Base>::OwnMode(bool)
{
    return std::ranges::all_of(m_needed, [](Node* node) { return node->IsReadable(); }) ? RO : NA;
}

template <class Number, class Base>
Number FormulaNode<Number, Base>::ReadNumber(bool fresh)
{
    return this->Map().Remember(m_value, fresh, [&] { return m_variables.Evaluate<Number>(m_formula, fresh, *this); });
}

template <class Number, class Base>
void ConverterNode<Number, Base>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "pValue")
        m_target.Load(element, loader, *this, LinkKind::Value);
    else if (name == "Slope")
        m_slope = EnumeratorOf(element.child_value(), {"Increasing", "Decreasing", "Varying", "Automatic"}, m_slope);
    else if (!m_variables.Load(name, element, loader, *this))
        Base::Load(name, element, loader);
}

template <class Number, class Base>
void ConverterNode<Number, Base>::Finish(Loader& loader)
{
    if (!m_target.Target())
        Loader::Spoil(*this, "it has no pValue");
    m_toTarget = m_variables.Compile(this->Property("FormulaTo"), numbersOf<Number>, loader, *this, "FROM");
    m_fromTarget = m_variables.Compile(this->Property("FormulaFrom"), numbersOf<Number>, loader, *this, "TO");
}

template <class Number, class Base>
Number ConverterNode<Number, Base>::ReadNumber(bool fresh)
{
    return m_variables.Evaluate<Number>(m_fromTarget, fresh, *this, m_target.Get(fresh));
}

template <class Number, class Base>
void ConverterNode<Number, Base>::WriteNumber(Number value)
{
    m_target.Set(m_variables.Evaluate<Number>(m_toTarget, false, *this, value), *this);
}

template <class Number, class Base>
std::optional<Number> ConverterNode<Number, Base>::Convert(Number raw)
{
    try {
        const Number number = m_variables.Evaluate<Number>(*m_fromTarget, false, raw);
        return std::isfinite(double(number)) ? std::optional<Number>(number) : std::nullopt;
    } catch (const DivisionByZero&) { // a reciprocal, for instance, has no limit where the raw value may be 0
        return std::nullopt;
    }
}

template <class Number, class Base>
std::optional<Number> ConverterNode<Number, Base>::ConvertLimit(Aspect aspect)
{
    const Number raw = m_target.AskTarget(aspect);
    return IsUnbounded(raw) ? std::nullopt : Convert(raw);
}

template <class Number, class Base>
std::vector<Number> ConverterNode<Number, Base>::InheritedValues(int depth)
{
    std::vector<Number> values;
    for (const Number raw : ValidValuesOf<Number>(m_fromTarget ? m_target.Target() : nullptr, depth))
        if (const std::optional<Number> value = Convert(raw))
            values.push_back(*value);
    std::ranges::sort(values);
    values.erase(std::unique(values.begin(), values.end()), values.end());
    return values;
}

template <class Number, class Base>
double ConverterNode<Number, Base>::OwnRoundingError()
{
    return 4 * std::numeric_limits<Number>::epsilon(); // of a formula with a few operations; none with integers
}

template <class Number, class Base>
Number ConverterNode<Number, Base>::KindAspect(Aspect aspect)
{
    const Number none = Base::KindAspect(aspect);
    if (aspect == Aspect::Inc || m_slope == _ESlope::Varying || !m_target.Target() || !m_fromTarget)
        return none;
    const bool isMin = IsMinimum(aspect);
    const Aspect targetMin = isMin ? aspect : Aspect::Min;
    if (m_slope == _ESlope::Automatic) {
        const auto one = ConvertLimit(targetMin);
        const auto other = ConvertLimit(Aspect::Max);
        if (!one || !other)
            return none;
        return isMin ? std::min(*one, *other) : std::max(*one, *other);
    }
    const bool isSwapped = m_slope == _ESlope::Decreasing;
    return ConvertLimit(isMin != isSwapped ? targetMin : Aspect::Max).value_or(none);
}

template <class Number, class Base>
_EAccessMode ConverterNode<Number, Base>::OwnMode(bool locks)
{
    return m_target.Target()->Mode(locks);
}

template int64_t Variables::Evaluate(const std::optional<Formula>&, bool, const Node&, int64_t) const;
template double Variables::Evaluate(const std::optional<Formula>&, bool, const Node&, double) const;
template class FormulaNode<int64_t, IntegerNode>;
template class FormulaNode<double, FloatNode>;
template class ConverterNode<int64_t, IntegerNode>;
template class ConverterNode<double, FloatNode>;

} // namespace GenApi_3_0

#pragma once

#include <platform/features/Formula.h>
#include <platform/features/NodeMap.h>
#include <platform/features/Values.h>

#include <map>

namespace GenApi_3_0 {

/// The names that a node's formulas know, and the formulas bound to them.
class Variables
{
public:
    /// Takes over an element when it defines a name.
    bool Load(std::string_view name, const pugi::xml_node& element, Loader& loader, Node& owner);
    /// Compiles a formula; `input` names the number that a converter hands in. A wrong formula spoils the owner.
    std::optional<Formula> Compile(std::string_view text, Formula::Numbers numbers, Loader& loader, Node& owner,
                                   std::string_view input = {});
    /// The nodes whose values every evaluation reads.
    std::vector<Node*> NeededBy(const Formula& formula) const;

    template <class Number>
    Number Evaluate(const Formula& formula, bool fresh, Number input = 0) const;
    /// The same, but a division by zero raises a RuntimeException that names the owner.
    template <class Number>
    Number Evaluate(const std::optional<Formula>& formula, bool fresh, const Node& owner, Number input = 0) const;

private:
    struct Variable
    {
        Node* node;
        Aspect aspect;
    };
    struct Meaning
    {
        Node* node = nullptr;
        int indexes[4] = {}; // of the node's variables, by aspect; 0 while there is none
        Symbol symbol{};     // without a node
    };
    std::optional<Symbol> Find(std::string_view name, Formula::Numbers numbers);
    std::optional<Symbol> Use(Meaning& meaning, std::string_view ending, Formula::Numbers numbers);

    std::map<std::string, Meaning, std::less<>> m_names;
    std::vector<Variable> m_variables; // 0 is the number to convert
};

/// The elements SwissKnife and IntSwissKnife: a number worked out from others.
template <class Number, class Base>
class FormulaNode final : public Base
{
public:
    using Base::Base;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader& loader) override;

protected:
    Number ReadNumber(bool fresh) override;
    void WriteNumber(Number) override {} // never: it can only be read
    _EAccessMode OwnMode(bool locks) override;

private:
    Variables m_variables;
    std::optional<Formula> m_formula;
    std::vector<Node*> m_needed;
    Remembered<Number> m_value;
};
using IntegerFormula = FormulaNode<int64_t, IntegerNode>;
using FloatFormula = FormulaNode<double, FloatNode>;

/// The elements Converter and IntConverter: another node's number in other units.
template <class Number, class Base>
class ConverterNode final : public Base
{
public:
    using Base::Base;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader& loader) override;
    Node* ValueTarget() override { return m_target.Target(); }

protected:
    Number ReadNumber(bool fresh) override;
    void WriteNumber(Number value) override;
    std::vector<Number> InheritedValues(int depth) override;
    double OwnRoundingError() override;
    Number KindAspect(Aspect aspect) override;
    Number ValueFor(Number behind) override { return m_variables.Evaluate<Number>(m_fromTarget, false, *this, behind); }
    _EAccessMode OwnMode(bool locks) override;

private:
    /// A number of the target in this node's units; nothing where the formula has no finite result.
    std::optional<Number> Convert(Number raw);
    std::optional<Number> ConvertLimit(Aspect aspect);

    Variables m_variables;
    std::optional<Formula> m_toTarget;
    std::optional<Formula> m_fromTarget;
    Operand<Number> m_target;
    _ESlope m_slope = _ESlope::Automatic;
};
using IntegerConverter = ConverterNode<int64_t, IntegerNode>;
using FloatConverter = ConverterNode<double, FloatNode>;

} // namespace GenApi_3_0

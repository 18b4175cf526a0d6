#pragma once

#include <platform/features/Loader.h>
#include <platform/features/Node.h>
#include <platform/features/Steps.h>

#include <map>
#include <optional>

/// Nodes with a value, and the pieces they are made of.
namespace GenApi_3_0 {

template <class Number>
Number Ask(Node& node, Aspect aspect, bool fresh)
{
    if constexpr (std::is_same_v<Number, double>)
        return node.Float(aspect, fresh);
    else
        return node.Integer(aspect, fresh);
}

inline void Put(Node& node, int64_t number) { node.SetInteger(number); }
inline void Put(Node& node, double number) { node.SetFloat(number); }

/// Whether a limit is only the end of what its type can hold.
bool IsUnbounded(int64_t limit);
bool IsUnbounded(double limit);

/// The list of valid values of a node of any kind; empty without one. `depth` counts the nodes that have passed the question on.
template <class Number>
std::vector<Number> ValidValuesOf(Node* node, int depth);

/// A number that the description gives ("Min") or that another node tells ("pMin").
template <class Number>
class Operand
{
public:
    void Load(const pugi::xml_node& element, Loader& loader, Node& owner, LinkKind kind = LinkKind::Read);
    bool IsGiven() const { return m_isGiven; }
    Node* Target() const { return m_node; }
    Number Get(bool fresh = false) const { return m_node ? AskTarget(Aspect::Value, fresh) : m_number; }
    /// Needs a target.
    Number AskTarget(Aspect aspect, bool fresh = false) const
    {
        return m_isNumericValue ? AskNumericValue(aspect, fresh) : Ask<Number>(*m_node, aspect, fresh);
    }
    void Set(Number number, Node& owner);

private:
    Number AskNumericValue(Aspect aspect, bool fresh) const;

    Node* m_node = nullptr;
    Number m_number{};
    bool m_isGiven = false;
    bool m_isNumericValue = false; // an integer node refers to an enumeration: it means the numeric values of the entries
};

/// Where a node's number comes from and goes to: a variable of its own, or other nodes, which an index may choose.
template <class Number>
class Source
{
public:
    /// Takes over an element when it is one of a source.
    bool Load(std::string_view name, const pugi::xml_node& element, Loader& loader, Node& owner);
    void Finish(Node& owner);

    Number Read(bool fresh) { return Current(fresh).Get(fresh); }
    void Write(Number number, Node& owner);
    _EAccessMode Mode(bool locks);
    /// The node behind the value; null when it is a variable.
    Node* Target() { return Current().Target(); }
    /// The operand that the index chooses at present.
    Operand<Number>& Current(bool fresh = false);

private:
    Operand<Number> m_value;
    Node* m_index = nullptr;
    std::map<int64_t, Operand<Number>> m_cases; // by index
    std::vector<Operand<Number>> m_copies;
};

/// What all nodes with a value share: the text form.
class ValueNode : public Node, public virtual IValue
{
public:
    using Node::Node;

    INode* GetNode() override { return this; }
    gcstring ToString(bool verify = false, bool ignoreCache = false) override;
    void FromString(const gcstring& text, bool verify = true) override;
    bool IsValueCacheValid() const override;

protected:
    /// Raises OutOfRangeException when the present value is outside the limits.
    virtual void CheckValue() {}
};

/// What integer and float nodes share: limits, increments and checked writing. Interface is the interface, IInteger or IFloat.
template <class Number, class Interface>
class NumberNode : public ValueNode, public Interface
{
public:
    using ValueNode::ValueNode;

    void SetValue(Number value, bool verify = true) override;
    Number GetValue(bool verify = false, bool ignoreCache = false) override;
    Number GetMin() override;
    Number GetMax() override;
    Number GetInc() override;
    _EIncMode GetIncMode() override;
    std::vector<Number> GetListOfValidValues(bool bounded = true) override;
    _ERepresentation GetRepresentation() override;
    void ImposeMin(Number value) override;
    void ImposeMax(Number value) override;

    /// The node's own list of valid values, or else the one that it inherits. For `depth` see ValidValuesOf.
    std::vector<Number> ValidValues(int depth = 0) { return m_validValues.empty() ? InheritedValues(depth + 1) : m_validValues; }

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    virtual Number ReadNumber(bool fresh) = 0;
    virtual void WriteNumber(Number value) = 0;
    /// Limits and increment that come from the kind of node or the node behind it. An increment of 0 is none.
    virtual Number KindAspect(Aspect aspect) = 0;
    /// This node's value for a number of the node behind it.
    virtual Number ValueFor(Number behind) { return behind; }
    /// The valid values of the node behind this one, in this one's units.
    virtual std::vector<Number> InheritedValues(int depth) { return ValidValuesOf<Number>(ValueTarget(), depth); }

    Number Evaluate(Aspect aspect, bool fresh);
    void CheckValue() override { CheckRange(ReadNumber(false)); }

    // The checks raise OutOfRangeException. A float that misses a limit or a valid value only by rounding is accepted, and that
    // limit or valid value is returned in its place.

    Number CheckRange(Number value);
    Number CheckNewValue(Number value);

    /// The value from which increments count: the described minimum, or 0 without one.
    Number StepOrigin();

private:
    bool IsStep(Number value, Number increment);
    bool DiffersByRounding(Number a, Number b);

    Operand<Number> m_min;
    Operand<Number> m_max;
    Operand<Number> m_inc;
    std::vector<Number> m_validValues;
    std::optional<Number> m_imposedMin;
    std::optional<Number> m_imposedMax;
};

class IntegerNode : public NumberNode<int64_t, IInteger>
{
public:
    using NumberNode::NumberNode;
    gcstring GetUnit() override { return InheritedProperty("Unit"); }
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IInteger; }

    Steps PresentSteps() { return {StepOrigin(), Integer(Aspect::Inc), Integer(Aspect::Min), Integer(Aspect::Max)}; }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override { WriteNumber(value); }
    void DoSetText(std::string_view text, bool verify) override;
    int64_t NearestInteger(double value) override;
    int64_t KindAspect(Aspect aspect) override;

private:
    bool IsAllowed(double value);
    bool TakesAsBits(std::string_view text);
};

class FloatNode : public NumberNode<double, IFloat>
{
public:
    using NumberNode::NumberNode;
    gcstring ToString(bool verify = false, bool ignoreCache = false) override;
    bool HasInc() override { return GetInc() != 0; }
    gcstring GetUnit() const override { return InheritedProperty("Unit"); }
    _EDisplayNotation GetDisplayNotation() const override;
    int64_t GetDisplayPrecision() const override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IFloat; }

    /// Whether all float nodes that are being written stay within their limits when the node behind them takes this number.
    static bool AllAllow(const NodeMap& map, double number);

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    double DoFloat(Aspect aspect, bool fresh) override { return Evaluate(aspect, fresh); }
    std::string DoText(bool fresh) override { return TextOf(ReadNumber(fresh)); }
    void DoSetInteger(int64_t value) override { DoSetFloat(double(value)); }
    void DoSetFloat(double value) override;
    void DoSetText(std::string_view text, bool verify) override;
    double KindAspect(Aspect aspect) override;

private:
    /// How well a value suits the node, from worst to best.
    enum class Fit { OutOfRange, BetweenSteps, Valid };

    Fit FitOf(double value);
    std::string TextOf(double value);
    std::optional<int64_t> DescribedPrecision() const;
};

/// The elements Integer and Float: a variable, or the number of another node under its own limits.
template <class Number, class Base>
class SourcedNode final : public Base
{
public:
    using Base::Base;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader&) override { m_source.Finish(*this); }
    Node* ValueTarget() override { return m_source.Target(); }

protected:
    Number ReadNumber(bool fresh) override { return m_source.Read(fresh); }
    void WriteNumber(Number value) override { m_source.Write(value, *this); }
    Number KindAspect(Aspect aspect) override;
    _EAccessMode OwnMode(bool locks) override { return m_source.Mode(locks); }

private:
    Source<Number> m_source;
};
using IntegerVariable = SourcedNode<int64_t, IntegerNode>;
using FloatVariable = SourcedNode<double, FloatNode>;

class BooleanNode final : public ValueNode, public IBoolean
{
public:
    using ValueNode::ValueNode;
    void SetValue(bool value, bool verify = true) override;
    bool GetValue(bool verify = false, bool ignoreCache = false) override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IBoolean; }

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader&) override { m_source.Finish(*this); }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool fresh) override { return DoInteger(Aspect::Value, fresh) ? "1" : "0"; }
    void DoSetInteger(int64_t value) override { m_source.Write(value ? m_on : m_off, *this); }
    void DoSetText(std::string_view text, bool verify) override;
    _EAccessMode OwnMode(bool locks) override { return m_source.Mode(locks); }

private:
    Source<int64_t> m_source;
    int64_t m_on = 1;
    int64_t m_off = 0;
};

class CommandNode final : public ValueNode, public ICommand
{
public:
    using ValueNode::ValueNode;
    void Execute(bool verify = true) override;
    void operator()() override { Execute(); }
    bool IsDone(bool verify = true) override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::ICommand; }

    void Poll() override;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader&) override { m_source.Finish(*this); }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override;
    void DoSetText(std::string_view text, bool verify) override;
    _EAccessMode OwnMode(bool locks) override { return m_source.Mode(locks); }

private:
    /// Asks the device whether the command is still running. Its end invalidates what depends on it.
    bool IsRunning();

    Source<int64_t> m_source;
    Operand<int64_t> m_command;
    bool m_isPending = false; // executed and not yet seen to be done
};

/// What string nodes share.
class StringNode : public ValueNode, public IString
{
public:
    using ValueNode::ValueNode;
    void SetValue(const gcstring& value, bool verify = true) override { FromString(value, verify); }
    IString& operator=(const gcstring& value) override;
    gcstring GetValue(bool verify = false, bool ignoreCache = false) override { return ToString(verify, ignoreCache); }
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IString; }
};

/// The element String: a text of its own or of another node.
class StringVariable final : public StringNode
{
public:
    using StringNode::StringNode;
    int64_t GetMaxLength() override;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    std::string DoText(bool fresh) override { return m_target ? m_target->Text(fresh) : m_text; }
    void DoSetText(std::string_view text, bool verify) override;
    _EAccessMode OwnMode(bool locks) override { return m_target ? m_target->Mode(locks) : RW; }

private:
    Node* m_target = nullptr;
    std::string m_text;
};

class CategoryNode final : public ValueNode, public ICategory
{
public:
    using ValueNode::ValueNode;
    void GetFeatures(value_vector& features) const override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::ICategory; }
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    std::string DoText(bool) override { return {}; }
};

} // namespace GenApi_3_0

#pragma once

#include "Loader.h"
#include "Node.h"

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

/// A number that the description gives ("Min") or that another node tells ("pMin").
template <class Number>
class Operand
{
public:
    void Load(const pugi::xml_node& element, Loader& loader, Node& owner, LinkKind kind = LinkKind::Read);
    bool IsGiven() const { return m_isGiven; }
    Node* Target() const { return m_node; }
    Number Get(bool fresh = false) const { return m_node ? Ask<Number>(*m_node, Aspect::Value, fresh) : m_number; }
    void Set(Number number, Node& owner);

private:
    Node* m_node = nullptr;
    Number m_number{};
    bool m_isGiven = false;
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

private:
    Operand<Number>& Current(bool fresh = false);

    Operand<Number> m_value;
    Node* m_index = nullptr;
    std::map<int64_t, Operand<Number>> m_cases; // by index
    std::vector<Node*> m_copies;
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

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    virtual Number ReadNumber(bool fresh) = 0;
    virtual void WriteNumber(Number value) = 0;
    /// Limits and increment that come from the kind of node or the node behind it. An increment of 0 is none.
    virtual Number KindAspect(Aspect aspect) = 0;
    /// The node whose list of valid values counts when this one has none.
    virtual Node* Behind() { return nullptr; }

    Number Evaluate(Aspect aspect, bool fresh);
    void CheckValue() override { CheckRange(ReadNumber(false)); }
    void CheckNewValue(Number value);

private:
    void CheckRange(Number value);
    const std::vector<Number>& ValidValues();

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

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override { WriteNumber(value); }
    void DoSetText(std::string_view text, bool verify) override;
    int64_t NearestInteger(double value) override;
    int64_t KindAspect(Aspect aspect) override;
};

class FloatNode : public NumberNode<double, IFloat>
{
public:
    using NumberNode::NumberNode;
    bool HasInc() override { return GetInc() != 0; }
    gcstring GetUnit() const override { return InheritedProperty("Unit"); }
    _EDisplayNotation GetDisplayNotation() const override;
    int64_t GetDisplayPrecision() const override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IFloat; }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    double DoFloat(Aspect aspect, bool fresh) override { return Evaluate(aspect, fresh); }
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override { WriteNumber(static_cast<double>(value)); }
    void DoSetFloat(double value) override { WriteNumber(value); }
    void DoSetText(std::string_view text, bool verify) override;
    double KindAspect(Aspect aspect) override;

private:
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

protected:
    Number ReadNumber(bool fresh) override { return m_source.Read(fresh); }
    void WriteNumber(Number value) override { m_source.Write(value, *this); }
    Number KindAspect(Aspect aspect) override;
    Node* Behind() override { return m_source.Target(); }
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

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader&) override { m_source.Finish(*this); }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override;
    void DoSetText(std::string_view text, bool verify) override;
    _EAccessMode OwnMode(bool locks) override { return m_source.Mode(locks); }

private:
    bool IsRunning();

    Source<int64_t> m_source;
    Operand<int64_t> m_command;
    bool m_isRunning = false; // executed and not yet seen to be done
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

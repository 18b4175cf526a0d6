#pragma once

#include <platform/features/FormulaNodes.h>
#include <platform/features/Port.h>

namespace GenApi_3_0 {

/// Where a register is, and its bytes: the address is a sum of parts, of which other nodes may tell some.
class Register
{
public:
    explicit Register(Node& owner)
        : m_owner(owner)
    {}

    /// Takes over an element when it is one of a register.
    bool Load(std::string_view name, const pugi::xml_node& element, Loader& loader);
    /// Finds the cell that caches the register's bytes; null when the description lacks its port or length.
    Cell* Finish(Loader& loader);

    _EAccessMode Mode() const;
    _ECachingMode CachingMode() const { return m_caching; }
    int64_t Address() const;
    int64_t Length() const;
    /// The order that the description tells; it also decides from which end bits are counted.
    bool IsBigEndian() const { return m_isBigEndian; }
    /// The order in which the port delivers the bytes.
    bool ArrivesBigEndian() const { return m_isBigEndian != m_port->SwapsEndianess(); }

    /// All bytes, from the cache if possible. They stay valid until the register is used again.
    std::string_view Read(bool fresh);
    /// The first bytes, straight into the caller's memory where no cache is involved.
    void Read(uint8_t* buffer, int64_t length, bool fresh);
    void Write(std::string_view bytes);
    /// The bytes from which a write of only some bits takes the other ones.
    std::string BytesToChange();

private:
    struct IndexedOffset
    {
        Node* index;
        std::optional<int64_t> offset; // per step of the index; the register's length when nothing tells it
        Node* offsetNode;
    };
    struct Expression
    {
        pugi::xml_node element;
        Variables variables;
        std::optional<Formula> formula;
    };

    void LoadIndex(const pugi::xml_node& element, Loader& loader);
    void LoadExpression(const pugi::xml_node& element, Loader& loader);
    bool IsCached() const { return m_caching != _ECachingMode::NoCache; }
    /// Whether the device can't tell what was written here.
    bool IsWriteOnly() const { return m_lastWritten && !m_cell->isReadWrite; }
    void Keep(Cell& cell, std::string bytes, int64_t address, bool isValid);
    std::string Place() const;

    Node& m_owner;
    PortNode* m_port = nullptr;
    Cell* m_cell = nullptr;
    Cell* m_lastWritten = nullptr; // of a write-only register: its address may show a status when it is read
    int64_t m_address = 0;
    std::vector<Node*> m_addressNodes;
    std::vector<IndexedOffset> m_indexes;
    std::vector<Expression> m_expressions;
    Operand<int64_t> m_length;
    _EAccessMode m_accessMode = RO;
    _ECachingMode m_caching = _ECachingMode::WriteThrough;
    bool m_isReadWrite = false; // the register, or the structure that it is an entry of
    bool m_isBigEndian = false;
};

/// Adds the register to a kind of value node.
template <class Base>
class RegisterNode : public Base, public IRegister
{
public:
    using Base::Base;

    void Set(const uint8_t* buffer, int64_t length, bool verify = true) override;
    void Get(uint8_t* buffer, int64_t length, bool verify = false, bool ignoreCache = false) override;
    int64_t GetLength() override;
    int64_t GetAddress() override;

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader& loader) override;

protected:
    _EAccessMode OwnMode(bool) override { return m_register.Mode(); }
    Register m_register{*this};
};

/// The elements IntReg, MaskedIntReg and StructEntry.
class IntegerRegister final : public RegisterNode<IntegerNode>
{
public:
    using RegisterNode::RegisterNode;
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    int64_t ReadNumber(bool fresh) override;
    void WriteNumber(int64_t value) override;
    int64_t KindAspect(Aspect aspect) override;

private:
    /// The bits that hold the number, counted from the lowest one of the whole register.
    struct Bits
    {
        int first;
        int count;
    };
    Bits Field(int64_t length) const;

    std::optional<int64_t> m_leastBit;
    std::optional<int64_t> m_mostBit;
    bool m_isSigned = false;
};

/// The element FloatReg.
class FloatRegister final : public RegisterNode<FloatNode>
{
public:
    using RegisterNode::RegisterNode;

protected:
    double ReadNumber(bool fresh) override;
    void WriteNumber(double value) override;
    double KindAspect(Aspect aspect) override;
    double OwnRoundingError() override;

private:
    bool IsSingle();
};

/// The element StringReg.
class StringRegister final : public RegisterNode<StringNode>
{
public:
    using RegisterNode::RegisterNode;
    int64_t GetMaxLength() override { return GetLength(); }

protected:
    std::string DoText(bool fresh) override;
    void DoSetText(std::string_view text, bool verify) override;
};

/// The element Register.
class BytesRegister final : public RegisterNode<ValueNode>
{
public:
    using RegisterNode::RegisterNode;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IRegister; }

protected:
    std::string DoText(bool fresh) override;
    void DoSetText(std::string_view text, bool verify) override;
};

} // namespace GenApi_3_0

#pragma once

#include <platform/features/Values.h>

namespace GenApi_3_0 {

class EnumEntryNode final : public ValueNode, public IEnumEntry
{
public:
    EnumEntryNode(NodeMap& map, std::string_view name, const pugi::xml_node& element);
    int64_t GetValue() override { return m_value; }
    gcstring GetSymbolic() const override { return gcstring(m_symbolic); }
    double GetNumericValue() override { return m_numericValue.value_or(double(m_value)); }
    bool IsSelfClearing() override { return m_isSelfClearing; }
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IEnumEntry; }

    int64_t Value() const { return m_value; }
    const char* ValueText(bool asFloat) const { return Property(asFloat && m_numericValue ? "NumericValue" : "Value"); }
    std::string_view Symbolic() const { return m_symbolic; }
    /// Whether the name is the entry's symbolic one, its name in the description or the name of its node.
    bool IsCalled(std::string_view name) const { return name == m_symbolic || name == m_givenName || name == Name(); }
    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    std::string DoText(bool) override { return std::string(m_symbolic); }

private:
    std::string_view m_givenName; // in the description
    std::string_view m_symbolic;  // the given name, unless the description has a "Symbolic"
    int64_t m_value = 0;
    std::optional<double> m_numericValue;
    bool m_isSelfClearing = false;
};

class EnumerationNode final : public ValueNode, public IEnumeration
{
public:
    using ValueNode::ValueNode;
    void GetSymbolics(gcstring_vector& symbolics) override;
    void GetEntries(node_vector& entries) override;
    IEnumeration& operator=(const gcstring& symbolic) override;
    void SetIntValue(int64_t value, bool verify = true) override;
    gcstring operator*() override { return ToString(); }
    int64_t GetIntValue(bool verify = false, bool ignoreCache = false) override;
    IEnumEntry* GetEntryByName(const gcstring& name) override { return FindByName(name); }
    IEnumEntry* GetEntry(int64_t value) override;
    IEnumEntry* GetCurrentEntry(bool verify = false, bool ignoreCache = false) override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IEnumeration; }

    void AddEntry(EnumEntryNode& entry);
    /// Called when all entries have been loaded.
    void FinishEntries();
    /// The entry that is called so; null when there is none.
    EnumEntryNode* FindByName(std::string_view name) const;

    void Load(std::string_view name, const pugi::xml_node& element, Loader& loader) override;
    void Finish(Loader&) override { m_source.Finish(*this); }

protected:
    int64_t DoInteger(Aspect aspect, bool fresh) override;
    /// As a float, an enumeration is the numeric value of its entry.
    double DoFloat(Aspect aspect, bool fresh) override;
    int64_t NearestInteger(double value) override;
    std::string DoText(bool fresh) override;
    void DoSetInteger(int64_t value) override;
    void DoSetText(std::string_view text, bool verify) override;
    _EAccessMode OwnMode(bool locks) override;

private:
    int64_t ReadValue(bool fresh) { return m_hasSelfClearing ? ReadSelfClearing(fresh) : m_source.Read(fresh); }
    int64_t ReadSelfClearing(bool fresh);
    bool IsSelfClearing(int64_t value) const;
    /// RW when an entry is available, NI when none is implemented, else NA.
    _EAccessMode ModeOfEntries() const;
    /// Null when no entry has the value.
    EnumEntryNode* FindByValue(int64_t value) const;
    /// Of several entries with one value an available one counts, else an implemented one.
    EnumEntryNode* ChooseByValue(int64_t value) const;
    EnumEntryNode& RequireEntry(int64_t value) const;
    void CheckEntry(EnumEntryNode& entry) const;
    /// The available entry for which `rank(numeric value)` is least.
    template <class Rank>
    EnumEntryNode& BestEntry(Rank&& rank) const;

    Source<int64_t> m_source;
    std::vector<EnumEntryNode*> m_entries;
    bool m_hasSharedValues = false; // some entries have the same value
    bool m_hasSelfClearing = false;
};

} // namespace GenApi_3_0

#pragma once

#include <simulator/features/FeatureSet.h>

#include <functional>
#include <map>
#include <span>
#include <string>
#include <variant>
#include <vector>

namespace Simulator {

using Value = std::variant<int64_t, double, std::string>;

/// The registers of one module: the bytes a client reads and writes, in the module's byte order, and what the module does about
/// it. Not locked by itself.
class Registers
{
public:
    Registers(std::shared_ptr<const FeatureSet> features, bool bigEndian);

    // The module's own access to its features. No access mode or limit is checked, and no reaction runs.
    int64_t Integer(std::string_view feature) const;
    double Float(std::string_view feature) const;
    std::string Text(std::string_view feature) const;
    void Set(std::string_view feature, const Value& value);

    /// Values of selectors by their names.
    using Selection = std::initializer_list<std::pair<std::string_view, int64_t>>;
    /// The value that a selected feature has while its selectors hold these values.
    int64_t IntegerFor(std::string_view feature, Selection selection) const;
    double FloatFor(std::string_view feature, Selection selection) const;
    void SetFor(std::string_view feature, Selection selection, const Value& value);

    /// The value is worked out whenever it is read.
    void Compute(std::string_view feature, std::function<Value()> value);
    /// Called after a client has written the feature.
    void React(std::string_view feature, std::function<void()> reaction);

    /// Sets a value for the command `set`. It replaces a computed value until Unpin, and no access mode or limit is checked.
    void Pin(std::string_view feature, std::string_view text);

    // A client's access by address. Both raise Failure.
    void Read(uint64_t address, std::span<uint8_t> bytes);
    void Write(uint64_t address, std::span<const uint8_t> bytes);

    /// Name of the feature at an address, empty when there is none.
    std::string_view NameAt(uint64_t address) const;

    /// Grows with every change of a value that isn't worked out.
    uint64_t Version() const { return m_version; }

    const FeatureSet& Features() const { return *m_features; }
    std::shared_ptr<const FeatureSet> SharedFeatures() const { return m_features; }
    /// Replaces the description of the features; the registers stay.
    void Describe(std::shared_ptr<const FeatureSet> features) { m_features = std::move(features); }

    /// All values, to be restored later.
    struct Snapshot
    {
        std::vector<uint8_t> memory;
        std::map<std::pair<size_t, std::vector<int64_t>>, std::vector<uint8_t>> banks;
    };
    Snapshot Save() const { return {m_memory, m_banks}; }
    void Restore(const Snapshot& snapshot);
    void Unpin();

    bool IsBigEndian() const { return m_bigEndian; }

private:
    struct Behaviour
    {
        std::function<Value()> compute;
        std::function<void()> react;
        bool pinned = false;
    };

    size_t Index(std::string_view feature) const;
    std::span<uint8_t> Bytes(size_t index);
    std::span<const uint8_t> Bytes(size_t index) const;
    void Store(size_t index, const Value& value);
    void Refresh(size_t index);
    void Check(const Feature& feature, std::span<const uint8_t> bytes);
    /// Writes a feature's value to the other one that it shows.
    void WriteShown(const Feature& feature, std::span<const uint8_t> bytes);
    std::vector<int64_t> SelectorValues(size_t index) const;
    std::vector<int64_t> SelectorValues(size_t index, Selection selection) const;
    void SwitchBanks(const Feature& selector, const std::function<void()>& change);
    std::span<const uint8_t> BytesFor(size_t index, Selection selection) const;
    int64_t DecodeInteger(const Feature& feature, std::span<const uint8_t> bytes) const;
    double DecodeFloat(const Feature& feature, std::span<const uint8_t> bytes) const;

    std::shared_ptr<const FeatureSet> m_features;
    bool m_bigEndian;
    uint64_t m_version = 0;
    std::vector<uint8_t> m_memory;
    std::vector<uint8_t> m_initial;
    std::vector<Behaviour> m_behaviour;
    std::vector<std::vector<size_t>> m_selectors;                                    ///< for each feature those that select it
    std::map<std::pair<size_t, std::vector<int64_t>>, std::vector<uint8_t>> m_banks; ///< values of features now not selected
};

/// All entries of an enumeration.
const std::vector<Entry>& EntriesOf(const Registers& registers, std::string_view feature);

/// The value of an enumeration's entry; -1 if it has no entry of this name.
int64_t EntryValue(const Registers& registers, std::string_view feature, std::string_view entry);

/// The entry that an enumeration stands on; empty if its value is none of them.
std::string_view EntryName(const Registers& registers, std::string_view feature);

/// Writes a value as the feature's register holds it.
void PutValue(std::span<uint8_t> bytes, const Feature& feature, const Value& value, bool bigEndian);

/// Reads what fits the feature: a number, the name of an entry, "true" or "false", a text, bytes. A bad text raises Failure.
Value ParseValue(const Feature& feature, std::string_view text);

} // namespace Simulator

/*
 * Keeps the feature values of a module as bytes in one memory, and applies the rules of the
 * feature set to what clients write. A client's Write is checked, stored with a switch of banks
 * where the feature selects others, and followed by the reaction. Read first brings computed
 * values into the memory and then copies from it. The module's own access by name goes past the
 * checks. Behaviours, selectors and banks are all found by a feature's index, so a set passed to
 * Describe must keep the order, addresses and lengths of the one before.
 */
#include <simulator/features/Registers.h>

#include <simulator/base/Failure.h>
#include <simulator/base/Numbers.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace Simulator {
namespace {

using Kind = Feature::Kind;

// Halves go away from zero: 2.5 gives 3 and -2.5 gives -3. A text gives 0.
int64_t Rounded(const Value& value)
{
    if (const double* number = std::get_if<double>(&value))
        return std::llround(*number);
    const int64_t* number = std::get_if<int64_t>(&value);
    return number ? *number : 0;
}

double AsFloat(const Value& value)
{
    const double* number = std::get_if<double>(&value);
    return number ? *number : double(Rounded(value));
}

} // namespace

// The feature must exist: the result of Find is used without a check, unlike in Index.
const std::vector<Entry>& EntriesOf(const Registers& registers, std::string_view feature)
{
    return registers.Features().Find(feature)->entries;
}

int64_t EntryValue(const Registers& registers, std::string_view feature, std::string_view entry)
{
    const std::vector<Entry>& entries = EntriesOf(registers, feature);
    const auto found = std::ranges::find(entries, entry, &Entry::name);
    return found == entries.end() ? -1 : found->value;
}

// Goes through Integer, so a computed value is named as well as a stored one.
std::string_view EntryName(const Registers& registers, std::string_view feature)
{
    const std::vector<Entry>& entries = EntriesOf(registers, feature);
    const auto found = std::ranges::find(entries, registers.Integer(feature), &Entry::value);
    return found == entries.end() ? std::string_view() : found->name;
}

// A text is cut to the register's length and the rest is filled with zeros: "abc" in 8 bytes
// leaves 5 zeros, and a text of 8 or more leaves no zero at the end. A value that isn't a text
// clears a text register. Floats are stored as the bits of a double.
void PutValue(std::span<uint8_t> bytes, const Feature& feature, const Value& value, bool bigEndian)
{
    if (!feature.IsNumber()) {
        const std::string* text = std::get_if<std::string>(&value);
        const size_t used = text ? std::min(text->size(), bytes.size()) : 0;
        std::fill(std::copy_n(text ? text->data() : "", used, bytes.begin()), bytes.end(), uint8_t{0});
    } else if (feature.kind == Kind::Float) {
        PutNumber(bytes, std::bit_cast<uint64_t>(AsFloat(value)), bigEndian);
    } else {
        PutNumber(bytes, uint64_t(Rounded(value)), bigEndian);
    }
}

Value ParseValue(const Feature& feature, std::string_view text)
{
    switch (feature.kind) {
    case Kind::String:
        return std::string(text);
    case Kind::Register:
        return ParseBytes(text);
    case Kind::Float:
        return ParseFloat(text);
    default:
        break;
    }
    // Names of entries come before numbers, so an entry called "1" wins over the number 1.
    const auto entry = std::ranges::find(feature.entries, text, &Entry::name);
    if (entry != feature.entries.end())
        return entry->value;
    if (text == "true" || text == "false")
        return int64_t{text == "true"};
    return ParseInteger(text);
}

// The memory spans the addresses from firstAddress to the end of the set, so an offset in it is an
// address less firstAddress.
Registers::Registers(std::shared_ptr<const FeatureSet> features, bool bigEndian)
    : m_features(std::move(features))
    , m_bigEndian(bigEndian)
    , m_memory(m_features->End() - FeatureSet::firstAddress)
    , m_behaviour(m_features->All().size())
    , m_selectors(m_features->All().size())
{
    for (size_t i = 0; i < m_features->All().size(); ++i) {
        const Feature& feature = m_features->All()[i];
        Store(i, feature.IsNumber() ? Value(feature.initial) : Value(feature.initialText));
        // The set lists what each selector selects; this turns it round. Selectors are added in
        // the order of their indexes, and the keys of the banks hold their values in that same
        // order.
        for (const std::string& selected : feature.selected)
            m_selectors[Index(selected)].push_back(i);
        // The function holds this, so the object must stay where it was built. With 1000 steps, a
        // shown value of 2.5 reads as 2500.
        if (!feature.shows.empty())
            m_behaviour[i].compute = [this, shown = feature.shows, steps = feature.steps] { return Float(shown) * steps; };
    }
    // Taken after all initial values are stored. It supplies the value of a selected feature whose
    // bank was never written, and Restore leaves it alone.
    m_initial = m_memory;
}

size_t Registers::Index(std::string_view name) const
{
    const Feature* feature = m_features->Find(name);
    if (!feature)
        Refuse(GC_ERR_INVALID_ID, "No such feature: " + std::string(name));
    return m_features->IndexOf(*feature);
}

// Empty for a feature that doesn't lie in the memory.
std::span<uint8_t> Registers::Bytes(size_t index)
{
    const Feature& feature = m_features->All()[index];
    if (feature.place != Feature::Place::Memory)
        return {};
    return std::span(m_memory).subspan(feature.address - FeatureSet::firstAddress, feature.length);
}

// The cast does no harm, as the other overload only forms a span and changes nothing.
std::span<const uint8_t> Registers::Bytes(size_t index) const { return const_cast<Registers*>(this)->Bytes(index); }

// Writes in place, without switching banks or running a reaction. Pin therefore wraps it in
// SwitchBanks.
void Registers::Store(size_t index, const Value& value)
{
    PutValue(Bytes(index), m_features->All()[index], value, m_bigEndian);
    ++m_version;
}

// A float register holds the bits of a double, which have to be turned back before rounding.
int64_t Registers::DecodeInteger(const Feature& feature, std::span<const uint8_t> bytes) const
{
    const uint64_t bits = GetNumber(bytes, m_bigEndian);
    return feature.kind == Kind::Float ? std::llround(std::bit_cast<double>(bits)) : int64_t(bits);
}

double Registers::DecodeFloat(const Feature& feature, std::span<const uint8_t> bytes) const
{
    const uint64_t bits = GetNumber(bytes, m_bigEndian);
    return feature.kind == Kind::Float ? std::bit_cast<double>(bits) : double(bits);
}

// A computed value wins over the stored one unless Pin has fixed the feature; then the bytes in
// the memory count.
int64_t Registers::Integer(std::string_view feature) const
{
    const size_t index = Index(feature);
    const Behaviour& behaviour = m_behaviour[index];
    return behaviour.compute && !behaviour.pinned ? Rounded(behaviour.compute())
                                                  : DecodeInteger(m_features->All()[index], Bytes(index));
}

double Registers::Float(std::string_view feature) const
{
    const size_t index = Index(feature);
    const Behaviour& behaviour = m_behaviour[index];
    return behaviour.compute && !behaviour.pinned ? AsFloat(behaviour.compute())
                                                  : DecodeFloat(m_features->All()[index], Bytes(index));
}

std::string Registers::Text(std::string_view feature) const
{
    const size_t index = Index(feature);
    const Behaviour& behaviour = m_behaviour[index];
    // The function of a text feature must yield a text, or std::get throws.
    if (behaviour.compute && !behaviour.pinned)
        return std::get<std::string>(behaviour.compute());
    const std::span<const uint8_t> bytes = Bytes(index);
    const bool isText = m_features->All()[index].kind == Kind::String;
    // A text ends at its first zero, or at the end of the register if there is none. Other kinds
    // give all their bytes, zeros included.
    return {bytes.begin(), isText ? std::ranges::find(bytes, uint8_t{0}) : bytes.end()};
}

void Registers::Set(std::string_view feature, const Value& value) { Store(Index(feature), value); }

// The values that the selectors hold in the memory now; together with the index they form the key
// of a bank.
std::vector<int64_t> Registers::SelectorValues(size_t index) const
{
    std::vector<int64_t> values;
    for (size_t selector : m_selectors[index])
        values.push_back(DecodeInteger(m_features->All()[selector], Bytes(selector)));
    return values;
}

// The same key for a selection given by name, in the order of m_selectors and not of the caller. A
// selector left out counts as 0: with selectors A and B, naming only B as 2 gives {0, 2}.
std::vector<int64_t> Registers::SelectorValues(size_t index, Selection selection) const
{
    std::vector<int64_t> values;
    for (size_t selector : m_selectors[index]) {
        const auto named = std::ranges::find(selection, m_features->All()[selector].name, &Selection::value_type::first);
        values.push_back(named == selection.end() ? 0 : named->second);
    }
    return values;
}

std::span<const uint8_t> Registers::BytesFor(size_t index, Selection selection) const
{
    const std::vector<int64_t> selectors = SelectorValues(index, selection);
    const auto bank = m_banks.find({index, selectors});
    // The selected value lies in the memory, and a bank under the same key may be older, so the
    // memory goes first. Otherwise the bank is used, or the initial bytes if nothing was ever kept
    // for these selectors.
    if (selectors == SelectorValues(index))
        return Bytes(index);
    const size_t position = m_features->All()[index].address - FeatureSet::firstAddress;
    return bank == m_banks.end() ? std::span(m_initial).subspan(position, Bytes(index).size()) : std::span(bank->second);
}

int64_t Registers::IntegerFor(std::string_view name, Selection selection) const
{
    const size_t index = Index(name);
    return DecodeInteger(m_features->All()[index], BytesFor(index, selection));
}

double Registers::FloatFor(std::string_view name, Selection selection) const
{
    const size_t index = Index(name);
    return DecodeFloat(m_features->All()[index], BytesFor(index, selection));
}

void Registers::SetFor(std::string_view name, Selection selection, const Value& value)
{
    const size_t index = Index(name);
    const std::vector<int64_t> selectors = SelectorValues(index, selection);
    if (selectors == SelectorValues(index))
        return Store(index, value);
    // Makes the bank if there is none. PutValue fills just the span it gets, so a new bank needs
    // its size first.
    std::vector<uint8_t>& bank = m_banks[{index, selectors}];
    bank.resize(Bytes(index).size());
    PutValue(bank, m_features->All()[index], value, m_bigEndian);
    ++m_version;
}

void Registers::Compute(std::string_view feature, std::function<Value()> value)
{
    m_behaviour[Index(feature)].compute = std::move(value);
}

void Registers::React(std::string_view feature, std::function<void()> reaction)
{
    m_behaviour[Index(feature)].react = std::move(reaction);
}

void Registers::Pin(std::string_view name, std::string_view text)
{
    const size_t index = Index(name);
    // Parsed before anything changes, so a bad text leaves the feature as it was.
    const Value value = ParseValue(m_features->All()[index], text);
    SwitchBanks(m_features->All()[index], [&] { Store(index, value); });
    // Set before the reaction runs, so that a reaction reading this feature gets the pinned value
    // and not the computed one.
    m_behaviour[index].pinned = true;
    if (m_behaviour[index].react)
        m_behaviour[index].react();
}

// Puts a computed value into the memory, where Read copies it from. The version stays, since it
// counts only values that aren't worked out.
void Registers::Refresh(size_t index)
{
    const Behaviour& behaviour = m_behaviour[index];
    if (behaviour.compute && !behaviour.pinned)
        PutValue(Bytes(index), m_features->All()[index], behaviour.compute(), m_bigEndian);
}

void Registers::Read(uint64_t address, std::span<uint8_t> bytes)
{
    const uint64_t end = address + bytes.size();
    // The middle test catches an end that wrapped round past the largest address.
    if (address < FeatureSet::firstAddress || end < address || end > m_features->End())
        Refuse(GC_ERR_INVALID_ADDRESS, "No register at this address");
    // Goes in words of 8 bytes and refreshes a feature at the word where it begins, so a text of
    // 128 bytes is worked out once and not 16 times. An unaligned read also refreshes the feature
    // that its first word lies in. This counts on features beginning at multiples of 8.
    for (uint64_t at = address / 8 * 8; at < end; at += 8) {
        const std::optional<size_t> index = m_features->IndexAt(at);
        if (index && (m_features->All()[*index].address == at || at < address))
            Refresh(*index);
    }
    std::copy_n(m_memory.begin() + ptrdiff_t(address - FeatureSet::firstAddress), bytes.size(), bytes.begin());
}

/// Refuses a value that the feature doesn't allow, as a real device does: not every client consults the description first.
void Registers::Check(const Feature& feature, std::span<const uint8_t> bytes)
{
    if (feature.access == Access::ReadOnly)
        Refuse(GC_ERR_ACCESS_DENIED, feature.name + " can't be written");
    // Any value but 0 in the locking feature locks this one.
    if (!feature.lockedBy.empty() && Integer(feature.lockedBy))
        Refuse(GC_ERR_ACCESS_DENIED, feature.name + " is locked by " + feature.lockedBy);
    if (!feature.IsNumber())
        return;
    // A number must be written whole. Texts and registers have returned above, so they can be
    // written in parts.
    if (bytes.size() != feature.length)
        Refuse(GC_ERR_INVALID_PARAMETER, feature.name + " has another length");

    const uint64_t bits = GetNumber(bytes, m_bigEndian);
    const double value = feature.kind == Kind::Float ? std::bit_cast<double>(bits) : double(bits);
    const auto isEntry = [bits](const Entry& entry) { return entry.implemented && uint64_t(entry.value) == bits; };
    // A maximum taken from another feature goes before the fixed one, and a missing limit leaves
    // that side open.
    const double highest = !feature.maximumFrom.empty() ? Float(feature.maximumFrom) : feature.maximum.value_or(HUGE_VAL);
    const double lowest = feature.minimum.value_or(-HUGE_VAL);
    // A float that is not a number fails both comparisons and is refused.
    const bool isInRange = value >= lowest && value <= highest;
    // Steps count from the minimum: with minimum 16 and increment 8, 24 passes, but 28 leaves a
    // rest of 4 and is refused. An increment of 0 allows every value.
    const bool isStep = feature.increment == 0 || std::fmod(value - feature.minimum.value_or(0), feature.increment) == 0;
    if (!isInRange || !isStep || (feature.kind == Kind::Enumeration && std::ranges::none_of(feature.entries, isEntry)))
        Refuse(GC_ERR_INVALID_VALUE, "Value out of range for " + feature.name);
}

void Registers::Write(uint64_t address, std::span<const uint8_t> bytes)
{
    const std::optional<size_t> index = m_features->IndexAt(address);
    if (!index)
        Refuse(GC_ERR_INVALID_ADDRESS, "No register at this address");
    const Feature& feature = m_features->All()[*index];
    const uint64_t offset = address - feature.address;
    // Compares with the room left after the offset, so no sum can overflow.
    if (bytes.size() > feature.length - offset)
        Refuse(GC_ERR_INVALID_ADDRESS, "Write beyond the end of " + feature.name);
    Check(feature, bytes);
    // The value belongs to the shown feature, so nothing is stored here and this feature's own
    // reaction doesn't run.
    if (!feature.shows.empty())
        return WriteShown(feature, bytes);
    // For a feature that selects nothing, this is just the copy.
    SwitchBanks(feature, [&] { std::ranges::copy(bytes, Bytes(*index).begin() + ptrdiff_t(offset)); });
    ++m_version;
    if (m_behaviour[*index].react)
        m_behaviour[*index].react();
    // A command falls back to 0 only after its reaction, which can still read what was written.
    if (feature.kind == Kind::Command)
        Store(*index, int64_t{0});
}

// Divides by the steps, the reverse of the function set in the constructor: 2500 with 1000 steps
// writes 2.5. Going through Write gives the shown feature its own check, switch of banks and
// reaction.
void Registers::WriteShown(const Feature& feature, std::span<const uint8_t> bytes)
{
    const Feature& shown = *m_features->Find(feature.shows);
    std::vector<uint8_t> value(shown.length);
    PutValue(value, shown, DecodeFloat(feature, bytes) / feature.steps, m_bigEndian);
    Write(shown.address, value);
}

/// A selected feature has one value for each value of its selectors. Only the selected one lies in the memory.
void Registers::SwitchBanks(const Feature& selector, const std::function<void()>& change)
{
    std::vector<size_t> selected;
    for (const std::string& name : selector.selected)
        selected.push_back(Index(name));
    // Must come before the change, because the key is read from the selectors in the memory. When
    // a selector goes from 0 to 1, the present value is kept under 0 here, and the one under 1 is
    // fetched below.
    for (size_t index : selected)
        m_banks[{index, SelectorValues(index)}].assign(Bytes(index).begin(), Bytes(index).end());
    change();
    for (size_t index : selected) {
        const auto bank = m_banks.find({index, SelectorValues(index)});
        const auto initial = m_initial.begin() + ptrdiff_t(m_features->All()[index].address - FeatureSet::firstAddress);
        // A value never used under these selectors starts from its initial bytes.
        if (bank == m_banks.end())
            std::copy_n(initial, Bytes(index).size(), Bytes(index).begin());
        else
            std::ranges::copy(bank->second, Bytes(index).begin());
    }
}

std::string_view Registers::NameAt(uint64_t address) const
{
    const std::optional<size_t> index = m_features->IndexAt(address);
    return index ? std::string_view(m_features->All()[*index].name) : std::string_view();
}

// The snapshot must come from registers of the same layout, as the memory is replaced whole. No
// reaction runs and pins stay. The version still goes up, so the restored state doesn't pass for
// the earlier one.
void Registers::Restore(const Snapshot& snapshot)
{
    m_memory = snapshot.memory;
    m_banks = snapshot.banks;
    ++m_version;
}

void Registers::Unpin()
{
    for (Behaviour& behaviour : m_behaviour)
        behaviour.pinned = false;
}

} // namespace Simulator

#include <platform/features/Enumeration.h>

#include <platform/features/NodeMap.h>

#include <algorithm>
#include <cmath>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::OutOfRangeException;
using GenICam_3_0::RuntimeException;

EnumEntryNode::EnumEntryNode(NodeMap& map, std::string_view name, const pugi::xml_node& element)
    : ValueNode(map, name, element)
    , m_givenName(element.attribute("Name").value())
    , m_symbolic(m_givenName)
{
    if (const char* const symbolic = Property("Symbolic"); *symbolic)
        m_symbolic = symbolic;
}

void EnumEntryNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "Value")
        m_value = Loader::NumberOf<int64_t>(*this, element);
    else if (name == "NumericValue")
        m_numericValue = Loader::NumberOf<double>(*this, element);
    else if (name == "IsSelfClearing")
        m_isSelfClearing = std::string_view(element.child_value()) == "Yes";
    else
        ValueNode::Load(name, element, loader);
}

int64_t EnumEntryNode::DoInteger(Aspect aspect, bool fresh)
{
    return aspect == Aspect::Value ? m_value : ValueNode::DoInteger(aspect, fresh);
}

void EnumerationNode::GetSymbolics(gcstring_vector& symbolics)
{
    symbolics.clear();
    for (const EnumEntryNode* entry : m_entries)
        symbolics.push_back(entry->GetSymbolic());
}

void EnumerationNode::GetEntries(node_vector& entries) { entries.assign(m_entries.begin(), m_entries.end()); }

IEnumeration& EnumerationNode::operator=(const gcstring& symbolic)
{
    FromString(symbolic);
    return *this;
}

void EnumerationNode::SetIntValue(int64_t value, bool verify)
{
    Map().Change([&] {
        RequireWritable();
        if (verify)
            CheckEntry(RequireEntry(value));
        SetInteger(value);
    });
}

int64_t EnumerationNode::GetIntValue(bool verify, bool ignoreCache)
{
    return Map().Read([&] {
        const int64_t value = Integer(Aspect::Value, ignoreCache);
        if (verify)
            RequireEntry(value);
        return value;
    });
}

IEnumEntry* EnumerationNode::GetEntry(int64_t value)
{
    return m_hasSharedValues ? Map().Read([&] { return FindByValue(value); }) : FindByValue(value);
}

IEnumEntry* EnumerationNode::GetCurrentEntry(bool verify, bool ignoreCache) { return GetEntry(GetIntValue(verify, ignoreCache)); }

void EnumerationNode::AddEntry(EnumEntryNode& entry)
{
    m_entries.push_back(&entry);
    Loader::Link(*this, entry, LinkKind::Read);
}

void EnumerationNode::FinishEntries()
{
    m_hasSelfClearing = std::ranges::any_of(m_entries, &EnumEntryNode::IsSelfClearing);
    const auto isNotRising = [](const EnumEntryNode* a, const EnumEntryNode* b) { return a->Value() >= b->Value(); };
    if (std::ranges::adjacent_find(m_entries, isNotRising) == m_entries.end())
        return;
    std::vector<EnumEntryNode*> sorted = m_entries;
    std::ranges::sort(sorted, {}, &EnumEntryNode::Value);
    m_hasSharedValues = std::ranges::adjacent_find(sorted, isNotRising) != sorted.end();
}

EnumEntryNode* EnumerationNode::FindByName(std::string_view name) const
{
    const auto found = std::ranges::find_if(m_entries, [&](const EnumEntryNode* entry) { return entry->IsCalled(name); });
    return found == m_entries.end() ? nullptr : *found;
}

EnumEntryNode* EnumerationNode::FindByValue(int64_t value) const
{
    if (m_hasSharedValues)
        return ChooseByValue(value);
    for (EnumEntryNode* entry : m_entries)
        if (entry->Value() == value)
            return entry;
    return nullptr;
}

EnumEntryNode* EnumerationNode::ChooseByValue(int64_t value) const
{
    EnumEntryNode* best = nullptr;
    for (EnumEntryNode* entry : m_entries) {
        if (entry->Value() != value)
            continue;
        if (entry->IsReadable())
            return entry;
        if (!best || (best->Mode(false) == NI && entry->Mode(false) != NI))
            best = entry;
    }
    return best;
}

_EAccessMode EnumerationNode::OwnMode(bool locks)
{
    const _EAccessMode mode = m_source.Mode(locks);
    return locks || mode == NI ? mode : Intersect(mode, ModeOfEntries()); // the entries have counted before locks are asked for
}

_EAccessMode EnumerationNode::ModeOfEntries() const
{
    _EAccessMode mode = NI;
    for (const bool hasConditions : {false, true}) // entries without conditions first: they need no device
        for (EnumEntryNode* entry : m_entries) {
            const _EAccessMode entryMode = entry->HasConditions() == hasConditions ? entry->Mode(false) : NI;
            if (CanRead(entryMode))
                return RW;
            if (entryMode != NI)
                mode = NA;
        }
    return mode;
}

bool EnumerationNode::IsSelfClearing(int64_t value) const
{
    EnumEntryNode* const entry = m_hasSelfClearing ? FindByValue(value) : nullptr;
    return entry && entry->IsSelfClearing();
}

/// While the value is that of a self-clearing entry, every read asks the device.
int64_t EnumerationNode::ReadSelfClearing(bool fresh)
{
    const int64_t value = m_source.Read(fresh || m_isTransient);
    const bool wasTransient = std::exchange(m_isTransient, IsSelfClearing(value));
    if (m_isTransient)
        Map().TouchUncached();
    else if (wasTransient)
        MarkFinished();
    return value;
}

EnumEntryNode& EnumerationNode::RequireEntry(int64_t value) const
{
    EnumEntryNode* const entry = FindByValue(value);
    if (!entry)
        Throw<OutOfRangeException>("Enumeration ", Name(), " has no entry with the value ", value);
    return *entry;
}

void EnumerationNode::CheckEntry(EnumEntryNode& entry) const
{
    if (!entry.IsReadable())
        Throw<AccessException>("Entry ", entry.Symbolic(), " of ", Name(), " is not available");
}

void EnumerationNode::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (!m_source.Load(name, element, loader, *this))
        ValueNode::Load(name, element, loader);
}

int64_t EnumerationNode::DoInteger(Aspect aspect, bool fresh)
{
    return aspect == Aspect::Value ? ReadValue(fresh) : ValueNode::DoInteger(aspect, fresh);
}

template <class Rank>
EnumEntryNode& EnumerationNode::BestEntry(Rank&& rank) const
{
    EnumEntryNode* best = nullptr;
    for (EnumEntryNode* entry : m_entries)
        if (entry->IsReadable() && (!best || rank(entry->GetNumericValue()) < rank(best->GetNumericValue())))
            best = entry;
    if (!best)
        Throw<AccessException>("Enumeration ", Name(), " has no entry that is available");
    return *best;
}

double EnumerationNode::DoFloat(Aspect aspect, bool fresh)
{
    if (aspect == Aspect::Inc)
        return 0;
    if (aspect != Aspect::Value)
        return BestEntry([aspect](double number) { return IsMinimum(aspect) ? number : -number; }).GetNumericValue();
    const int64_t value = ReadValue(fresh);
    EnumEntryNode* const entry = FindByValue(value);
    return entry ? entry->GetNumericValue() : double(value);
}

int64_t EnumerationNode::NearestInteger(double value)
{
    return BestEntry([value](double number) { return std::abs(number - value); }).Value();
}

std::string EnumerationNode::DoText(bool fresh)
{
    const int64_t value = ReadValue(fresh);
    const EnumEntryNode* const entry = FindByValue(value);
    if (!entry)
        Throw<RuntimeException>("Enumeration ", Name(), " has no entry for its present value ", value);
    return std::string(entry->Symbolic());
}

void EnumerationNode::DoSetInteger(int64_t value)
{
    m_source.Write(value, *this);
    m_isTransient = IsSelfClearing(value);
}

void EnumerationNode::DoSetText(std::string_view text, bool verify)
{
    EnumEntryNode* const entry = FindByName(text);
    if (!entry)
        Throw<InvalidArgumentException>("Enumeration ", Name(), " has no entry ", text);
    if (verify)
        CheckEntry(*entry);
    DoSetInteger(entry->Value());
}

} // namespace GenApi_3_0

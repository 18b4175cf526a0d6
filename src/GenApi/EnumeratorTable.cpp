#include <GenApi/EnumeratorTable.h>

#include <GenApi/Access.h>

#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>

namespace Vexmora::GenApi {
namespace {

using GenICam_3_0::AccessException;
using GenICam_3_0::Throw;

/// "Vexmora::GenApi::CEnumerationTRef<enum Vexmora::TriggerModeEnums>::"
std::string ScopeOf(const std::type_info& type)
{
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           std::free);
    const std::string keyword = type == typeid(int) ? "" : "enum ";
    return "Vexmora::GenApi::CEnumerationTRef<" + keyword + (name ? name.get() : type.name()) + ">::";
}

/// The names of a failed operation. They depend on the type, so they are put together only when something has gone wrong.
class Failed
{
public:
    Failed(const std::type_info& type, Operation operation)
        : m_scope(ScopeOf(type))
        , m_operation(operation)
    {}
    Site At() const { return m_place.At(m_operation.name, m_operation.line); }

private:
    std::string m_scope;
    Place m_place{"GenApi\\EnumNodeT", m_scope.c_str()};
    Operation m_operation;
};

/// The device's enumeration behind a typed one, alive as long as this object.
class Bound
{
public:
    explicit Bound(const EnumeratorTable::Handle& handle)
        : m_node(handle->Get())
        , m_enumeration(InterfaceOf<Gc::IEnumeration>(m_node))
    {}

    explicit operator bool() const { return m_enumeration; }
    Gc::IEnumeration& operator*() const
    {
        if (!m_enumeration)
            Throw<AccessException>("Feature not present (reference not valid)");
        return *m_enumeration;
    }
    Gc::IEnumeration* operator->() const { return &**this; }
    IEnumEntry* WrapperOf(Gc::IEnumEntry* entry) const { return m_node->Map().WrapperOf(entry); }

private:
    std::shared_ptr<const BoundNode> m_node;
    Gc::IEnumeration* m_enumeration;
};

/// The device's entries with a value that can be chosen now.
std::vector<const Gc::IEnumEntry*> FindAvailable(Gc::IEnumeration& enumeration, int64_t value)
{
    Gc::node_vector nodes;
    enumeration.GetEntries(nodes);
    std::vector<const Gc::IEnumEntry*> available;
    for (Gc::INode* const node : nodes)
        if (auto* const entry = dynamic_cast<Gc::IEnumEntry*>(node);
            entry && entry->GetValue() == value && IsReadable(FromLayer(entry->GetAccessMode())))
            available.push_back(entry);
    return available;
}

} // namespace

template <class Body>
auto EnumeratorTable::Run(Operation operation, Body&& body) const
{
    const LogEventHold hold;
    if (m_detached)
        Raise(Failed(m_type, operation).At(), VEXMORA_ERR_INVALID_HANDLE, ErrorMessages::InvalidHandle("CEnumerationTRef"));
    try {
        return body();
    } catch (const GenICam_3_0::GenericException& caught) {
        RaiseTranslated(Failed(m_type, operation).At(), caught);
    }
}

void EnumeratorTable::Resize(Operation operation, int count)
{
    Run(operation, [&] {
        std::vector<Entry> entries(size_t(std::max(count, 0)));
        std::vector<const Gc::IEnumEntry*> nodes(entries.size());
        std::lock_guard lock(m_mutex);
        m_entries.swap(entries);
        m_nodes.swap(nodes);
    });
}

void EnumeratorTable::SetEntry(const Handle& handle, Operation operation, int index, const gcstring& name)
{
    Run(operation, [&] {
        const Bound bound(handle);
        Gc::IEnumEntry* const entry = bound ? bound->GetEntryByName(ToLayer(name)) : nullptr;
        if (!entry)
            return;
        const int64_t value = entry->GetValue(); // a failure here leaves the enumerator as it was
        std::lock_guard lock(m_mutex);
        if (index < 0 || size_t(index) >= m_entries.size())
            return;
        if (std::ranges::find(m_entries, value) != m_entries.end())
            m_hasSharedValues = true;
        m_entries[index] = value;
        m_nodes[index] = entry;
    });
}

void EnumeratorTable::SetIndex(const Handle& handle, Operation operation, int index, bool verify) const
{
    Run(operation, [&] {
        const Bound bound(handle);
        Gc::IEnumeration& enumeration = *bound;
        const Entry entry = Find(index);
        if (!entry)
            Throw<AccessException>("EnumEntry ", index, " not present");
        enumeration.SetIntValue(*entry, verify);
    });
}

int EnumeratorTable::GetIndex(const Handle& handle, Operation operation, bool verify, bool ignoreCache) const
{
    return Run(operation, [&] {
        const Bound bound(handle);
        const int64_t value = bound->GetIntValue(verify, ignoreCache);
        return IndexOf(value, m_hasSharedValues ? FindAvailable(*bound, value) : std::vector<const Gc::IEnumEntry*>());
    });
}

/// The lowest enumerator with the value that stands for a preferred entry, or else for any.
int EnumeratorTable::IndexOf(int64_t value, const std::vector<const Gc::IEnumEntry*>& preferred) const
{
    std::lock_guard lock(m_mutex);
    for (size_t i = 0; !preferred.empty() && i < m_nodes.size(); ++i)
        if (m_entries[i] == value && std::ranges::count(preferred, m_nodes[i]) > 0)
            return int(i);
    const auto found = std::find(m_entries.begin(), m_entries.end(), value);
    if (found == m_entries.end())
        Throw<AccessException>("Unknown IntValue ", value);
    return int(found - m_entries.begin());
}

IEnumEntry* EnumeratorTable::GetEntryOfIndex(const Handle& handle, Operation operation, int index) const
{
    return Run(operation, [&]() -> IEnumEntry* {
        const Bound bound(handle);
        Gc::IEnumeration& enumeration = *bound;
        const Entry entry = Find(index);
        return entry ? bound.WrapperOf(enumeration.GetEntry(*entry)) : nullptr;
    });
}

void EnumeratorTable::SetSymbolic(const Handle& handle, Operation operation, const gcstring& symbolic) const
{
    Run(operation, [&] { *Bound(handle) = ToLayer(symbolic); });
}

IEnumEntry* EnumeratorTable::GetEntry(const Handle& handle, Operation operation, int64_t value) const
{
    return Run(operation, [&] {
        const Bound bound(handle);
        return bound.WrapperOf(bound->GetEntry(value));
    });
}

IEnumEntry* EnumeratorTable::GetCurrentEntry(const Handle& handle, Operation operation, bool verify, bool ignoreCache) const
{
    return Run(operation, [&] {
        const Bound bound(handle);
        return bound.WrapperOf(bound->GetCurrentEntry(verify, ignoreCache));
    });
}

EnumeratorTable::Entry EnumeratorTable::Find(int index) const
{
    std::lock_guard lock(m_mutex);
    return index >= 0 && size_t(index) < m_entries.size() ? m_entries[index] : std::nullopt;
}

} // namespace Vexmora::GenApi

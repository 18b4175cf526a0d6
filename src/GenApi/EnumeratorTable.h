#pragma once

#include <GenApi/Binding.h>
#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/IEnumEntry.h>

#include <atomic>
#include <mutex>
#include <optional>
#include <typeinfo>
#include <vector>

namespace Vexmora::GenApi {

/// What a typed enumeration adds to an EnumNode: which entry of the device each enumerator stands for. Enumerators are plain
/// indices here, so that the code exists once for all types. Copies of a typed enumeration share the table.
class EnumeratorTable
{
public:
    using Handle = std::shared_ptr<Node::NodeImpl>; // of the typed enumeration that is used

    explicit EnumeratorTable(const std::type_info& type)
        : m_type(type)
    {}

    /// Sets the number of enumerators; none of them stands for an entry then.
    void Resize(Operation operation, int count);
    /// Ties an enumerator to the entry of that name, if there are both.
    void SetEntry(const Handle& handle, Operation operation, int index, const gcstring& name);
    /// Called when the typed enumeration is destroyed: from now on every operation of its copies refuses.
    void Detach() { m_detached = true; }

    void SetIndex(const Handle& handle, Operation operation, int index, bool verify) const;
    int GetIndex(const Handle& handle, Operation operation, bool verify, bool ignoreCache) const;
    IEnumEntry* GetEntryOfIndex(const Handle& handle, Operation operation, int index) const;

    // These need no table, but fail as the others do. No entry is null, not a failure.
    void SetSymbolic(const Handle& handle, Operation operation, const gcstring& symbolic) const;
    IEnumEntry* GetEntry(const Handle& handle, Operation operation, int64_t value) const;
    IEnumEntry* GetCurrentEntry(const Handle& handle, Operation operation, bool verify, bool ignoreCache) const;

private:
    using Entry = std::optional<int64_t>; // its value; none when the device hasn't got the entry

    template <class Body>
    auto Run(Operation operation, Body&& body) const;
    Entry Find(int index) const;
    int IndexOf(int64_t value, const std::vector<const Gc::IEnumEntry*>& preferred) const;

    const std::type_info& m_type;
    std::atomic<bool> m_detached = false;
    std::atomic<bool> m_hasSharedValues = false;
    mutable std::mutex m_mutex; // guards the two lists; never held during a call
    std::vector<Entry> m_entries;
    std::vector<const Gc::IEnumEntry*> m_nodes; // of the entries; only compared, to tell apart those with the same value
};

} // namespace Vexmora::GenApi

#pragma once

#include <GenApi/Access.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <vexmora/GenApi/IString.h>

#include <memory>
#include <string>
#include <vector>

namespace Vexmora {

/// What a feature that identifies a module says now. What is known of the module already counts when it has gone, and when it
/// doesn't have this feature.
template <class Object>
std::string ReadIdentity(Object& module, GenApi::IString* feature, const std::string& known)
{
    try {
        return module.IsValid() && GenApi::IsReadable(feature) ? feature->ToString().c_str() : known;
    } catch (const Exception&) {
        return known;
    }
}

/// Shared cameras, interfaces or producers in order. A list belongs to one thread at a time.
///
/// `Kind` names the entries: their type `Object`, and in failures `here`, `name` ("camera") and `isNull`.
/// Entries are told apart by a text that is read from them anew for each search; empty entries match nothing.
template <class Kind>
class ObjectList
{
public:
    using Object = typename Kind::Object;
    using Entry = std::shared_ptr<Object>;
    using Key = std::string (*)(Object&);

    unsigned GetSize() const { return unsigned(m_entries.size()); }
    void Clear() { m_entries.clear(); }
    void Add(Entry entry) { m_entries.push_back(std::move(entry)); }

    void Append(const ObjectList& other)
    {
        const std::vector<Entry> added = other.m_entries; // the other list may be this one
        m_entries.insert(m_entries.end(), added.begin(), added.end());
    }

    Entry GetByIndex(unsigned index) const
    {
        static constexpr Place header{"ObjectList.h", Kind::here.scope};
        if (index >= m_entries.size())
            Raise(header.At("GetByIndex"), VEXMORA_ERR_INVALID_PARAMETER,
                  "Index is out of range, list error = invalid vector<T> subscript");
        return m_entries[index];
    }

protected:
    /// The first entry with this text, or an empty one.
    Entry Find(const Site& site, const char* what, Key key, const std::string& text) const
    {
        return Guard(site, std::string("Error getting ") + Kind::name + " by " + what + ", error message = ", [&] {
            const size_t index = IndexOf(key, text);
            return index < m_entries.size() ? m_entries[index] : Entry();
        });
    }

    /// Removes every entry that has its text in common with the given object.
    void RemoveAll(const Site& site, const Entry& object, Key key)
    {
        if (!object)
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, Kind::isNull);
        Guard(site, RemovalFailure(), [&] {
            const std::string text = key(*object);
            std::vector<Entry> others;
            for (const Entry& entry : m_entries)
                if (!entry || key(*entry) != text)
                    others.push_back(entry);
            if (others.size() == m_entries.size())
                RaiseNotFound(site, "pointer",
                              std::string(Kind::name) + " object pointed to by the " + Kind::name + " pointer not found.");
            m_entries = std::move(others);
        });
    }

    /// Removes the first entry with this text.
    void RemoveFirst(const Site& site, const char* by, const char* what, Key key, const std::string& text)
    {
        Guard(site, RemovalFailure(), [&] {
            const size_t index = IndexOf(key, text);
            if (index >= m_entries.size())
                RaiseNotFound(site, by, std::string(what) + " \"" + text + "\" not found.");
            m_entries.erase(m_entries.begin() + index);
        });
    }

    std::vector<Entry> m_entries;

private:
    static std::string RemovalFailure() { return std::string("Error removing ") + Kind::name + ", list error = "; }

    /// What goes wrong inside reaches the caller as one failure of the list.
    template <class Call>
    static auto Guard(const Site& site, const std::string& message, Call&& call) -> decltype(call())
    {
        try {
            return call();
        } catch (const std::exception& failure) {
            Raise(site, VEXMORA_ERR_INVALID_PARAMETER, message + failure.what());
        }
    }

    [[noreturn]] static void RaiseNotFound(const Site& site, const char* by, const std::string& message)
    {
        Raise(site, VEXMORA_ERR_NOT_AVAILABLE,
              std::string("Error removing ") + Kind::name + " by " + by + ", list error = " + message);
    }

    size_t IndexOf(Key key, const std::string& text) const
    {
        size_t index = 0;
        while (index < m_entries.size() && !(m_entries[index] && key(*m_entries[index]) == text))
            ++index;
        return index;
    }
};

} // namespace Vexmora

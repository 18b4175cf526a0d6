#pragma once

#include <GenApi/Features.h>
#include <events/AwaitedThread.h>

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace Vexmora {

/// Modules that come and go: the interfaces of a producer, the cameras on an interface. `Object` has GetID().
///
/// Clients see those that were there when they asked last.
template <class Object>
class ModuleList
{
public:
    using Pointer = std::shared_ptr<Object>;
    using Pointers = std::vector<Pointer>;

    // Changing what is there. It takes as long as modules take to open and close; whoever does it holds the list meanwhile.

    struct Holder
    {
        std::unique_lock<std::recursive_mutex> lock;
        AwaitedThread awaited{};
    };
    /// A thread can hold it again.
    [[nodiscard]] Holder Hold() { return {std::unique_lock(m_changing)}; }
    /// For a client's question, which can be answered without: the holder's lock tells.
    [[nodiscard]] Holder HoldUnlessAwaited() { return {LockUnlessAwaited(m_changing)}; }

    /// Whether changes may have been missed: the producer has to be asked for its list, whatever tells of changes otherwise.
    std::atomic<bool> isOutdated = true;

    /// Follows the list of the producer. `leave` gets the ID of each module that isn't in it any more, or doesn't answer; `enter`
    /// gets the ID of each new one and gives the module, or null when it can't be had. Gives the new ones.
    template <class Answers, class Leave, class Enter>
    Pointers Follow(const std::vector<std::string>& ids, Answers&& answers, Leave&& leave, Enter&& enter)
    {
        for (const Pointer& module : GetPresent())
            if (std::find(ids.begin(), ids.end(), module->GetID()) == ids.end() || !answers(*module))
                leave(module->GetID());
        Pointers present, entered;
        for (const std::string& id : ids) {
            if (Pointer known = Find(id))
                present.push_back(known);
            else if (Pointer module = enter(id))
                present.push_back(entered.emplace_back(module));
        }
        std::lock_guard lock(m_mutex);
        m_present.swap(present);
        m_isChanged |= !entered.empty();
        return entered;
    }

    /// Takes a module out. Null when it isn't there.
    Pointer Remove(const std::string& id)
    {
        std::lock_guard lock(m_mutex);
        const auto found = FindIn(m_present, id);
        if (found == m_present.end())
            return nullptr;
        const Pointer removed = *found;
        m_present.erase(found);
        m_isChanged = true;
        return removed;
    }

    void Clear()
    {
        Pointers present, shown; // go after the lock, as in Show()
        std::lock_guard lock(m_mutex);
        present.swap(m_present);
        shown.swap(m_shown);
    }

    /// Show() will tell of a change, even if nothing has come or gone.
    void SetChanged()
    {
        std::lock_guard lock(m_mutex);
        m_isChanged = true;
    }

    // At any time

    Pointer Find(const std::string& id) const
    {
        std::lock_guard lock(m_mutex);
        const auto found = FindIn(m_present, id);
        return found == m_present.end() ? nullptr : *found;
    }

    Pointers GetPresent() const
    {
        std::lock_guard lock(m_mutex);
        return m_present;
    }

    Pointers GetShown() const
    {
        std::lock_guard lock(m_mutex);
        return m_shown;
    }

    /// Shows clients what is there now. Gives whether anything has changed since the last time.
    bool Show()
    {
        Pointers old; // goes after the lock: the last share of a module closes it
        std::lock_guard lock(m_mutex);
        old.swap(m_shown);
        m_shown = m_present;
        return std::exchange(m_isChanged, false);
    }

    /// Those that are there and that clients hold. To be asked while the list is held: changes share what they change.
    /// @param ownShares that the library has beside this list's
    Pointers GetInUse(long ownShares = 0) const
    {
        Pointers used;
        std::lock_guard lock(m_mutex);
        std::copy_if(m_present.begin(), m_present.end(), std::back_inserter(used), [&](const Pointer& module) {
            return module.use_count() > 1 + std::count(m_shown.begin(), m_shown.end(), module) + ownShares;
        });
        return used;
    }

private:
    static auto FindIn(const Pointers& modules, const std::string& id)
    {
        return std::find_if(modules.begin(), modules.end(), [&](const Pointer& module) { return module->GetID() == id; });
    }

    std::recursive_mutex m_changing; ///< serialises changes of what is there

    mutable std::mutex m_mutex; ///< guards what follows; nothing is called while it is held
    Pointers m_present;
    Pointers m_shown;
    bool m_isChanged = false;
};

/// Whether a module can still be read. One that has left and come back since the last look is in the producer's list as before,
/// but what is open of it is dead. One without the feature can't be asked, and counts as answering.
inline bool IsAnswering(const GenApi::INodeMap* nodeMap, const char* feature)
{
    try {
        if (const auto text = GenApi::Find<GenApi::IString>(nodeMap, feature))
            text->GetValue(false, true);
        return true;
    } catch (const Exception&) {
        return false;
    }
}

/// The IDs that a producer reports.
/// @param longest with its end; `getCount` and `getID` call the producer and throw when it fails
template <class GetCount, class GetID>
std::vector<std::string> ReadModuleIDs(size_t longest, GetCount&& getCount, GetID&& getID)
{
    uint32_t count = 0;
    getCount(&count);
    std::vector<std::string> ids;
    for (uint32_t index = 0; index < count; ++index) {
        std::string id(longest, '\0'); // one more NUL stands behind it
        size_t size = longest;
        getID(index, id.data(), &size);
        ids.emplace_back(id.c_str());
    }
    return ids;
}

} // namespace Vexmora

#pragma once

#include <GenApi/Features.h>
#include <core/AwaitedThread.h>
#include <core/LogEventHold.h>

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace Vexmora {

/// Modules that come and go: the interfaces of a producer, the cameras on an interface. `Object` has GetID().
///
/// It keeps two lists: the modules that are present now, and those that were published when a client last asked for an update.
template <class Object>
class ModuleList
{
public:
    using Pointer = std::shared_ptr<Object>;
    using Pointers = std::vector<Pointer>;

    // Changing the present modules takes as long as they take to open and close. Whoever does it holds a ChangeLock.

    struct ChangeLock
    {
        LogEventHold hold{}; // a logging handler may wait for another thread that asks for the lists
        std::unique_lock<std::recursive_mutex> lock;
        AwaitedThread awaited{AwaitedThread::Reason::LibraryWork};
    };
    /// A thread may lock again.
    [[nodiscard]] ChangeLock LockChanges() { return {.lock = std::unique_lock(m_changing)}; }
    /// For a client's question. On an awaited thread `lock` owns nothing, and the question is answered from what is known.
    [[nodiscard]] ChangeLock LockChangesUnlessAwaited() { return {.lock = LockUnlessAwaited(m_changing)}; }

    /// Whether changes may have been missed. The next update reads the producer's list then, even where events report changes.
    std::atomic<bool> isOutdated = true;

    /// Makes the present modules those of `ids`. `leave` gets the ID of each module that isn't among them, or doesn't answer;
    /// `enter` gets the ID of each new one and gives the module, or null when it can't be had. Gives the new ones.
    template <class Answers, class Leave, class Enter>
    Pointers Reconcile(const std::vector<std::string>& ids, Answers&& answers, Leave&& leave, Enter&& enter)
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
        Pointer removed = *found;
        m_present.erase(found);
        m_isChanged = true;
        return removed;
    }

    void Clear()
    {
        Pointers present, published; // destroyed after the lock, as in Publish()
        std::lock_guard lock(m_mutex);
        present.swap(m_present);
        published.swap(m_published);
    }

    /// Publish() will tell of a change, even if nothing has come or gone.
    void SetChanged()
    {
        std::lock_guard lock(m_mutex);
        m_isChanged = true;
    }

    // Without a ChangeLock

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

    Pointers GetPublished() const
    {
        std::lock_guard lock(m_mutex);
        return m_published;
    }

    /// Publishes the modules that are present now. Gives whether anything has changed since the last time.
    bool Publish()
    {
        Pointers old; // destroyed after the lock: dropping the last share of a module closes it
        std::lock_guard lock(m_mutex);
        old.swap(m_published);
        m_published = m_present;
        return std::exchange(m_isChanged, false);
    }

    /// Publishes what is present after an update, also when that has failed: the others are there. The next call tells of the
    /// change then.
    template <class Update>
    bool PublishAfter(Update&& update)
    {
        try {
            update();
        } catch (...) {
            if (Publish())
                SetChanged();
            throw;
        }
        return Publish();
    }

    /// The present modules that clients hold. Ask under a ChangeLock: a thread that changes a module has a share of it too.
    /// @param ownShares of each module that the library has outside this list
    Pointers GetInUse(long ownShares = 0) const
    {
        Pointers used;
        std::lock_guard lock(m_mutex);
        std::copy_if(m_present.begin(), m_present.end(), std::back_inserter(used), [&](const Pointer& module) {
            return module.use_count() > 1 + std::count(m_published.begin(), m_published.end(), module) + ownShares;
        });
        return used;
    }

private:
    static auto FindIn(const Pointers& modules, const std::string& id)
    {
        return std::find_if(modules.begin(), modules.end(), [&](const Pointer& module) { return module->GetID() == id; });
    }

    std::recursive_mutex m_changing; ///< the mutex of every ChangeLock

    mutable std::mutex m_mutex; ///< guards what follows; nothing is called while it is held
    Pointers m_present;
    Pointers m_published;
    bool m_isChanged = false;
};

/// Does a step for each of several things, whatever becomes of the others, and then throws the first failure.
template <class Things, class Step>
void ForAll(Things&& things, Step&& step)
{
    std::exception_ptr failure;
    for (auto& thing : things) {
        try {
            step(thing);
        } catch (const std::exception&) {
            if (!failure)
                failure = std::current_exception();
        }
    }
    if (failure)
        std::rethrow_exception(failure);
}

/// Whether a module can still be read. One that has left and come back since the last look is in the producer's list as before,
/// but its handle is dead. A read may fail once on a healthy module too: it counts as dead only when every one of these features
/// that can be read fails twice.
inline bool IsAnswering(const GenApi::INodeMap* nodeMap, std::initializer_list<const char*> features)
{
    bool hasFailed = false;
    for (int attempt = 0; attempt < 2; ++attempt) {
        for (const char* const feature : features) {
            try {
                const auto text = GenApi::Find<GenApi::IString>(nodeMap, feature);
                if (!IsReadable(text))
                    continue;
                text->GetValue(false, true);
                return true;
            } catch (const Exception&) {
                hasFailed = true;
            }
        }
    }
    return !hasFailed;
}

/// Asks a producer to look for modules that have come or gone. One that can't do so at once gets the time it needs.
/// @param update gets the time limit in milliseconds
template <class Update>
GC_ERROR UpdateModuleList(Update&& update)
{
    constexpr uint64_t patienceMs = 5000;
    const GC_ERROR code = update(0);
    return code == GC_ERR_TIMEOUT ? update(patienceMs) : code;
}

/// The IDs that a producer reports.
/// `getCount` and `getID` call the producer and throw when it fails.
template <class GetCount, class GetID>
std::vector<std::string> ReadModuleIDs(GetCount&& getCount, GetID&& getID)
{
    uint32_t count = 0;
    getCount(&count);
    std::vector<std::string> ids;
    for (uint32_t index = 0; index < count; ++index)
        getID(index, ids.emplace_back());
    return ids;
}

} // namespace Vexmora

#include <platform/genapi/FeatureBag.h>

#include <platform/genapi/Commands.h>
#include <platform/genapi/Exceptions.h>
#include <platform/genapi/NodeMap.h>
#include <platform/genapi/Numbers.h>
#include <platform/genapi/Pointer.h>
#include <platform/genapi/SelectorSet.h>

#include <algorithm>
#include <cmath>
#include <exception>
#include <optional>
#include <set>
#include <unordered_map>

namespace GenApi_3_0 {

using GenICam_3_0::GenericException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::RuntimeException;
using GenICam_3_0::Throw;

namespace {

/// Floats in full, whatever the display precision: a saved exposure time must not come back rounded.
gcstring ValueText(IValue& feature, bool ignoreCache = false)
{
    if (auto* number = dynamic_cast<IFloat*>(&feature))
        return FormatFloat(number->GetValue(false, ignoreCache));
    return feature.ToString(false, ignoreCache);
}

/// Runs `work`, and then `cleanUp` in any case. When both fail, the first failure is the one to tell.
template <class Work, class CleanUp>
void DoAndCleanUp(Work&& work, CleanUp&& cleanUp)
{
    try {
        work();
    } catch (...) {
        const auto failure = std::current_exception();
        try {
            cleanUp();
        } catch (...) {
        }
        std::rethrow_exception(failure);
    }
    cleanUp();
}

/// Runs pieces of work of which some may fail, and gives up when the device doesn't answer any more.
class Attempts
{
public:
    /// What went wrong; empty when nothing did. The work may also answer a problem itself.
    template <class Work>
    gcstring ProblemOf(Work&& work)
    {
        constexpr int maxPortFailures = 8; // in a row: each may cost a time-out
        try {
            gcstring problem = work();
            m_portFailures = 0;
            return problem;
        } catch (const GenericException& refused) {
            return refused.what();
        } catch (const std::exception& failed) { // the device refused the register, or it has gone
            if (++m_portFailures >= maxPortFailures)
                throw;
            return failed.what();
        }
    }

private:
    int m_portFailures = 0;
};

/// Executes a command with which some cameras prepare or end the saving or loading of features. False without one.
bool ExecuteIfPresent(INodeMap& nodeMap, const char* name)
{
    constexpr std::chrono::seconds patience(10);
    const CPointer<ICommand> command(nodeMap.GetNode(name));
    if (!command || !CanWrite(command->GetAccessMode()))
        return false;
    ExecuteAndWait(*command, patience);
    return true;
}

NodeMap& Required(INodeMap* nodeMap)
{
    auto* const map = dynamic_cast<NodeMap*>(nodeMap);
    if (!map)
        Throw<InvalidArgumentException>("A feature bag needs a node map to store or load");
    return *map;
}

bool IsAvailable(const IValue& feature)
{
    try {
        return feature.GetAccessMode() >= WO;
    } catch (...) { // nobody knows
        return true;
    }
}

/// The text of a selector, if the camera would take it.
std::optional<gcstring> SettingOf(IValue& selector)
{
    if (selector.GetAccessMode() != RW)
        return std::nullopt;
    try {
        return ValueText(selector);
    } catch (const GenericException&) { // after switching on, some stand on a value that is none of their entries
        return std::nullopt;
    }
}

/// Whether two texts stand for the same value of a feature.
bool IsSameValue(IValue& feature, const gcstring& left, const gcstring& right)
{
    if (left == right)
        return true;
    if (!dynamic_cast<IFloat*>(&feature)) {
        const auto number = ParseInteger(left);
        return number && number == ParseInteger(right);
    }
    const auto a = ParseFloat(left), b = ParseFloat(right);
    constexpr double precision = 1e-6; // of a 32-bit register
    return a && b && std::abs(*a - *b) <= precision * std::max(std::abs(*a), std::abs(*b));
}

/// Sets the entries of a bag in a node map and remembers what failed. The caller holds the node map's lock during each call.
class Loading
{
public:
    Loading(INodeMap& nodeMap, const gcstring_vector& names, const gcstring_vector& values, bool verify)
        : m_verify(verify)
    {
        const size_t count = std::min(names.size(), values.size());
        m_entries.reserve(count);
        for (size_t i = 0; i < count; ++i)
            m_entries.push_back({FeatureNamed(nodeMap, names[i]), values[i]});
        MarkOverwritten();
    }

    /// Notes where the selectors stand before anything is loaded.
    void Begin()
    {
        for (auto& [name, feature] : m_features)
            if (feature.isSelector)
                m_attempts.ProblemOf([&, &feature = feature] {
                    if (SelectorPosition::CanMove(*feature.value)) {
                        feature.stood.emplace(*feature.value);
                        feature.stoodAs = ValueText(*feature.value);
                    }
                    return gcstring();
                });
    }

    /// Writes all entries, then those that aren't as saved, until that changes nothing or the rounds are used up.
    void Run()
    {
        constexpr int maxRounds = 10; // two entries may undo each other for ever
        gcstring_vector before;
        for (int round = 0; round < maxRounds; ++round) {
            RunPass(round == 0 ? Pass::WriteAll : Pass::WriteFailed);
            Verify();
            gcstring_vector problems = Problems();
            if (problems.empty() || problems == before)
                return;
            before = std::move(problems);
        }
    }

    void Verify()
    {
        if (m_verify)
            RunPass(Pass::Compare);
    }

    /// Puts back the selectors that don't stand on a setting of the bag; after a failure all of them.
    void End(bool hasFailed)
    {
        std::vector<SelectorPosition> positions;
        for (const auto& [name, feature] : m_features)
            if (feature.stood &&
                (hasFailed || m_passedSelectors.contains(feature.value) || m_unsetSelectors.contains(feature.value)))
                positions.push_back(*feature.stood);
        Restore(positions);
    }

    /// One message for each thing that has failed.
    gcstring_vector Problems() const
    {
        gcstring_vector problems;
        std::set<gcstring> known; // a selector has many entries
        for (const Entry& entry : m_entries) {
            if (entry.problem.empty() || (entry.isOverwritten && !entry.feature.isSelector))
                continue;
            if (const auto [text, isNew] = known.insert(entry.feature.name.str() + ": " + entry.problem.str()); isNew)
                problems.push_back(*text);
        }
        return problems;
    }

private:
    enum class Pass { WriteAll, WriteFailed, Compare };

    struct Feature
    {
        const gcstring& name;
        IValue* value = nullptr; // null when the camera has no such setting
        bool isSelector = false;
        bool hasSeveralEntries = false;
        value_vector selectors{};
        // Of a selector:
        std::optional<SelectorPosition> stood{}; // before loading
        gcstring stoodAs{};
    };

    struct Entry
    {
        Feature& feature;
        const gcstring& text;
        bool isOverwritten = false; // a later entry sets the same feature under the same selectors
        bool isRefused = false;     // its last write failed
        gcstring problem{};         // empty when all is well
    };

    Feature& FeatureNamed(INodeMap& nodeMap, const gcstring& name)
    {
        const auto [place, isNew] = m_features.try_emplace(name, Feature{name});
        Feature& feature = place->second;
        feature.hasSeveralEntries = !isNew;
        auto* const node = isNew ? static_cast<Node*>(nodeMap.GetNode(name)) : nullptr;
        if (node && node->GetPrincipalInterfaceType() != _EInterfaceType::ICommand) {
            feature.value = dynamic_cast<IValue*>(node);
            feature.isSelector = feature.value && node->IsSelector();
            feature.selectors = SelectorsOf(node);
        }
        return feature;
    }

    void MarkOverwritten()
    {
        std::unordered_map<const IValue*, std::string_view> selected; // the text of each selector's latest entry
        std::unordered_map<std::string, Entry*> latest;               // by the feature's name and the texts of its selectors
        for (Entry& entry : m_entries) {
            const Feature& feature = entry.feature;
            if (feature.isSelector) {
                selected[feature.value] = entry.text;
                m_passedSelectors.erase(feature.value);
            } else {
                m_passedSelectors.insert(feature.selectors.begin(), feature.selectors.end());
            }
            if (!feature.hasSeveralEntries)
                continue;
            std::string key = feature.name.str();
            for (const IValue* selector : feature.isSelector ? value_vector() : feature.selectors)
                (key += '\t') += selected[selector];
            if (Entry* const earlier = std::exchange(latest[std::move(key)], &entry))
                earlier->isOverwritten = true;
        }
    }

    /// Every pass goes through the selectors' entries, so that it meets the other features as they were met when they were saved.
    void RunPass(Pass pass)
    {
        m_unsetSelectors.clear();
        const auto end = m_entries.end();
        for (auto entry = m_entries.begin(); entry != end;) {
            const auto next = std::find_if(entry, end, [](const Entry& each) { return !each.feature.isSelector; });
            if (next != entry)
                Select({entry, next}, pass);
            else if (pass == Pass::WriteAll || (!entry->isOverwritten && (pass == Pass::Compare || !entry->problem.empty())))
                Treat(*entry, pass);
            entry = next == entry ? entry + 1 : next;
        }
    }

    /// Goes through successive entries of selectors. One may be available only under a setting of another that comes later.
    void Select(std::span<Entry> entries, Pass pass)
    {
        for (std::ptrdiff_t failures = std::ssize(entries), before = failures + 1; failures > 0 && failures < before;) {
            before = failures;
            for (Entry& entry : entries) {
                Treat(entry, pass);
                if (entry.problem.empty())
                    m_unsetSelectors.erase(entry.feature.value);
                else
                    m_unsetSelectors.insert(entry.feature.value);
            }
            failures = std::ranges::count_if(entries, [](const Entry& entry) { return !entry.problem.empty(); });
        }
    }

    void Treat(Entry& entry, Pass pass)
    {
        IValue* const unset = UnsetSelectorOf(entry.feature);
        if (!entry.feature.value)
            entry.problem = "The camera has no such setting";
        else if (unset && IsAvailable(*unset)) // the value would go to another place than it was saved from
            entry.problem = ProblemUnder(*unset);
        else
            SetOrCompare(entry, pass);
        if (unset && !entry.feature.isSelector && entry.problem.empty()) // it may become available with one of the next entries
            entry.problem = ProblemUnder(*unset);
    }

    static gcstring ProblemUnder(IValue& selector)
    {
        return "Its selector " + selector.GetNode()->GetName().str() + " couldn't be set";
    }

    /// The selector that keeps a feature from being set under the right setting; null when there is none.
    IValue* UnsetSelectorOf(const Feature& feature) const
    {
        IValue* unset = nullptr;
        for (IValue* selector : feature.selectors)
            if (m_unsetSelectors.contains(selector) && (!unset || IsAvailable(*selector)))
                unset = selector;
        return unset;
    }

    void SetOrCompare(Entry& entry, Pass pass)
    {
        const bool isSelector = entry.feature.isSelector;
        if (pass == Pass::Compare && !isSelector)
            return Compare(entry);
        const bool isSure = pass != Pass::Compare || !entry.isOverwritten;
        if (m_verify && ReadsAsSaved(entry, isSure)) {
            entry.problem.clear();
            return;
        }
        Write(entry);
        if (m_verify && isSelector) // the next entries rely on it
            Compare(entry);
    }

    void Write(Entry& entry)
    {
        const Feature& feature = entry.feature;
        entry.problem = m_attempts.ProblemOf([&] {
            try {
                feature.value->FromString(entry.text);
            } catch (const GenericException&) {
                if (!feature.stood || feature.stoodAs != entry.text)
                    throw;
                feature.stood->Restore(); // where a selector has stood it may stand again
            }
            return gcstring();
        });
        entry.isRefused = !entry.problem.empty();
    }

    /// A feature that reads as saved is in order even when it has refused the write: it may be locked. One that can't be read is
    /// judged by its write.
    void Compare(Entry& entry)
    {
        gcstring problem = m_attempts.ProblemOf([&] { return Difference(entry).value_or(entry.problem); });
        const bool hasRefusal = entry.isRefused && !entry.problem.empty(); // it tells more than the difference that it leaves
        if (problem.empty() || !hasRefusal)
            entry.problem = std::move(problem);
    }

    /// How the feature differs from its entry: empty when it doesn't, nothing when it can't be read.
    static std::optional<gcstring> Difference(const Entry& entry)
    {
        if (!CanRead(entry.feature.value->GetAccessMode()))
            return std::nullopt;
        const gcstring actual = ValueText(*entry.feature.value, true);
        if (IsSameValue(*entry.feature.value, actual, entry.text))
            return gcstring();
        return "It was set to " + entry.text.str() + " and reads " + actual.str();
    }

    /// Whether there is nothing to write. To be sure, the device is asked what the cache says.
    static bool ReadsAsSaved(const Entry& entry, bool isSure)
    {
        IValue& value = *entry.feature.value;
        try {
            if (!CanRead(value.GetAccessMode()))
                return false;
            const bool isCached = value.IsValueCacheValid();
            return ValueText(value) == entry.text && (!isCached || !isSure || ValueText(value, true) == entry.text);
        } catch (...) { // it may take a value all the same
            return false;
        }
    }

    const bool m_verify;
    std::unordered_map<std::string_view, Feature> m_features; // by name
    std::vector<Entry> m_entries;
    std::set<IValue*> m_passedSelectors; // their last entry only leads to other features
    std::set<IValue*> m_unsetSelectors;  // those whose latest entry in this pass has failed
    Attempts m_attempts;
};

} // namespace

void CFeatureBag::Add(gcstring name, gcstring value)
{
    constexpr std::size_t maxBytes = 1 << 28; // a description can make endless combinations of selectors
    m_bytes += name.size() + value.size() + 2 * sizeof(gcstring);
    if (m_bytes > maxBytes)
        Throw<RuntimeException>("The camera has too many settings to be stored");
    m_names.push_back(std::move(name));
    m_values.push_back(std::move(value));
}

/// Adds one feature to a bag, under all settings of its selectors.
class CFeatureBag::Storing
{
public:
    Storing(CFeatureBag& bag, IValue& feature, std::size_t moveLimit)
        : m_bag(bag)
        , m_feature(feature)
        , m_first(bag.m_names.size())
        , m_set(&feature, moveLimit)
    {
        m_set.GetSelectorList(m_selectors);
        m_set.OnMove([this](IValue& selector) { AddSelector(selector); });
    }

    /// Each piece of the work goes through `attempt`, which may keep its failure: the others are done all the same.
    template <class Attempt>
    void Run(Attempt&& attempt)
    {
        const auto walk = [&] {
            attempt([&] { AddMissingSelectors(); });
            bool hasMore = true;
            attempt([&] { hasMore = AddValue(m_set.SetFirst()); });
            while (hasMore)
                attempt([&] { hasMore = AddValue(m_set.SetNext()); });
        };
        DoAndCleanUp(walk, [&] { attempt([&] { m_set.Restore(); }); });
        if (m_hasValues) {
            attempt([&] { AddMissingSelectors(); });
        } else { // the selectors have moved for nothing
            m_bag.m_names.resize(m_first);
            m_bag.m_values.resize(m_first);
        }
    }

    std::size_t MoveCount() const { return m_set.MoveCount(); }

private:
    bool AddValue(bool isSet)
    {
        if (isSet && m_feature.GetAccessMode() == RW) {
            m_bag.Add(m_feature.GetNode()->GetName(), ValueText(m_feature));
            m_hasValues = true;
            m_known.clear();
        }
        return isSet;
    }

    void AddSelector(IValue& selector)
    {
        const std::optional<gcstring> text = SettingOf(selector);
        if (!text)
            return;
        gcstring name = selector.GetNode()->GetName();
        if (m_bag.m_names.size() > m_first && m_bag.m_names.back() == name) // it has only passed its last setting
            m_bag.m_values.back() = *text;
        else
            m_bag.Add(std::move(name), *text);
        m_known[&selector] = *text;
    }

    void AddMissingSelectors()
    {
        for (IValue* selector : m_selectors)
            if (const auto known = m_known.find(selector); known == m_known.end() || known->second != SettingOf(*selector))
                AddSelector(*selector);
    }

    CFeatureBag& m_bag;
    IValue& m_feature;
    const std::size_t m_first; // entry
    bool m_hasValues = false;
    CSelectorSet m_set;
    value_vector m_selectors;
    std::unordered_map<IValue*, gcstring> m_known; // what the bag tells about the selectors behind the feature's last value
};

void CFeatureBag::PersistFeature(IValue& feature)
{
    Storing(*this, feature, CSelectorSet::maxMoves).Run([](auto&& work) { work(); });
}

int64_t CFeatureBag::StoreToBag(INodeMap* nodeMap, int limit, gcstring_vector* errors)
{
    NodeMap& map = Required(nodeMap);
    m_names.clear();
    m_values.clear();
    m_bytes = 0;
    const auto isFull = [&] { return limit >= 0 && m_names.size() >= std::size_t(limit); };

    Attempts attempts;
    std::size_t movesLeft = CSelectorSet::maxMoves;
    const auto storeFeature = [&](IValue& feature) {
        gcstring firstProblem; // it may have one under each setting
        const auto attempt = [&](auto&& work) {
            const gcstring problem = attempts.ProblemOf([&] {
                work();
                return gcstring();
            });
            if (firstProblem.empty())
                firstProblem = problem;
        };
        attempt([&] {
            Storing storing(*this, feature, movesLeft);
            storing.Run(attempt);
            movesLeft -= storing.MoveCount();
        });
        if (!firstProblem.empty() && errors)
            errors->push_back(feature.GetNode()->GetName().str() + ": " + firstProblem.str());
    };
    const auto store = [&] {
        node_vector nodes;
        map.GetNodes(nodes);
        for (INode* node : nodes) {
            auto* feature = dynamic_cast<IValue*>(node);
            if (!isFull() && feature && node->IsStreamable() && !dynamic_cast<ICommand*>(node))
                map.Read([&] { storeFeature(*feature); }); // nobody else sees the selectors move
        }
    };
    ExecuteIfPresent(map, "DeviceFeaturePersistenceStart");
    DoAndCleanUp(store, [&] { ExecuteIfPresent(map, "DeviceFeaturePersistenceEnd"); });

    if (isFull()) {
        m_names.resize(std::size_t(limit));
        m_values.resize(std::size_t(limit));
    }
    return int64_t(m_names.size());
}

bool CFeatureBag::LoadFromBag(INodeMap* nodeMap, bool verify, gcstring_vector* errors)
{
    NodeMap& map = Required(nodeMap);
    Loading loading(map, m_names, m_values, verify);
    bool isLoaded = false;
    const auto load = [&] {
        bool hasEndCommand = false;
        ExecuteIfPresent(map, "DeviceRegistersStreamingStart");
        DoAndCleanUp([&] { map.Read([&] { loading.Run(); }); }, // nobody else moves a selector between two entries
                     [&] { hasEndCommand = ExecuteIfPresent(map, "DeviceRegistersStreamingEnd"); });
        if (hasEndCommand) // the camera checks the new values only now, and may change them
            map.Read([&] { loading.Verify(); });
        isLoaded = true;
    };
    map.Read([&] { loading.Begin(); });
    DoAndCleanUp(load, [&] { map.Read([&] { loading.End(!isLoaded); }); });

    const gcstring_vector problems = loading.Problems();
    if (errors)
        errors->insert(errors->end(), problems.begin(), problems.end());
    return problems.empty();
}

} // namespace GenApi_3_0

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
    };

    struct Entry
    {
        const Feature& feature;
        const gcstring& text;
        bool isOverwritten = false; // a later entry sets the same feature under the same selectors
        bool isRefused = false;     // its last write failed
        gcstring problem{};         // empty when all is well
    };

    const Feature& FeatureNamed(INodeMap& nodeMap, const gcstring& name)
    {
        const auto [place, isNew] = m_features.try_emplace(name, Feature{name});
        Feature& feature = place->second;
        feature.hasSeveralEntries = !isNew;
        auto* const node = isNew ? static_cast<Node*>(nodeMap.GetNode(name)) : nullptr;
        if (node && node->GetPrincipalInterfaceType() != _EInterfaceType::ICommand) {
            feature.value = dynamic_cast<IValue*>(node);
            feature.isSelector = node->IsSelector();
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
            if (feature.isSelector)
                selected[feature.value] = entry.text;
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
        for (Entry& entry : m_entries) {
            const bool isSelector = entry.feature.isSelector;
            if (!isSelector && pass != Pass::WriteAll &&
                (entry.isOverwritten || (pass == Pass::WriteFailed && entry.problem.empty())))
                continue;
            if (gcstring obstacle = Obstacle(entry.feature); !obstacle.empty())
                entry.problem = std::move(obstacle);
            else if (isSelector)
                Select(entry, pass);
            else if (pass == Pass::Compare)
                Compare(entry);
            else
                Write(entry);
            if (isSelector && entry.problem.empty())
                m_unsetSelectors.erase(entry.feature.value);
            else if (isSelector)
                m_unsetSelectors.insert(entry.feature.value);
        }
    }

    /// Why a feature must not be touched now; empty when it may.
    gcstring Obstacle(const Feature& feature) const
    {
        if (!feature.value)
            return "The camera has no such setting";
        for (IValue* selector : feature.selectors)
            if (m_unsetSelectors.contains(selector)) // the value would go to another place than it was saved from
                return "Its selector " + selector->GetNode()->GetName().str() + " couldn't be set";
        return {};
    }

    /// Moves a selector and makes sure of it at once, since the next entries rely on it.
    void Select(Entry& entry, Pass pass)
    {
        const auto difference = [&] { return Difference(entry, !entry.isOverwritten).value_or("It can't be read"); };
        if (pass == Pass::Compare && entry.problem.empty() && ProblemOf(difference).empty())
            return;
        Write(entry);
        if (m_verify)
            Compare(entry);
    }

    void Write(Entry& entry)
    {
        entry.problem = ProblemOf([&] {
            entry.feature.value->FromString(entry.text);
            return gcstring();
        });
        entry.isRefused = !entry.problem.empty();
    }

    /// A feature that reads as saved is in order even when it has refused the write: it may be locked. One that can't be read is
    /// judged by its write.
    void Compare(Entry& entry)
    {
        gcstring problem = ProblemOf([&] { return Difference(entry, true).value_or(entry.problem); });
        const bool hasRefusal = entry.isRefused && !entry.problem.empty(); // it tells more than the difference that it leaves
        if (problem.empty() || !hasRefusal)
            entry.problem = std::move(problem);
    }

    /// How the feature differs from its entry: empty when it doesn't, nothing when it can't be read.
    static std::optional<gcstring> Difference(const Entry& entry, bool ignoreCache)
    {
        if (!CanRead(entry.feature.value->GetAccessMode()))
            return std::nullopt;
        const gcstring actual = ValueText(*entry.feature.value, ignoreCache);
        if (IsSameValue(*entry.feature.value, actual, entry.text))
            return gcstring();
        return "It was set to " + entry.text.str() + " and reads " + actual.str();
    }

    /// Runs a step that answers its problem; a failure of the step is answered in the same way.
    template <class Step>
    gcstring ProblemOf(Step&& step)
    {
        constexpr int maxPortFailures = 8; // in a row: each may cost a time-out
        try {
            gcstring problem = step();
            m_portFailures = 0;
            return problem;
        } catch (const GenericException& refused) {
            return refused.what();
        } catch (const std::exception& failed) { // the device refused the register, or it has gone
            if (++m_portFailures == maxPortFailures)
                throw;
            return failed.what();
        }
    }

    const bool m_verify;
    std::unordered_map<std::string_view, Feature> m_features; // by name
    std::vector<Entry> m_entries;
    std::set<IValue*> m_unsetSelectors; // those whose latest entry in this pass has failed
    int m_portFailures = 0;
};

} // namespace

void CFeatureBag::Add(IValue& feature)
{
    constexpr std::size_t maxBytes = 1 << 28; // a description can make endless combinations of selectors
    gcstring name = feature.GetNode()->GetName(), value = ValueText(feature);
    m_bytes += name.size() + value.size() + 2 * sizeof(gcstring);
    if (m_bytes > maxBytes)
        Throw<RuntimeException>("The camera has too many settings to be stored");
    m_names.push_back(std::move(name));
    m_values.push_back(std::move(value));
}

void CFeatureBag::PersistFeature(IValue& feature)
{
    CSelectorSet set(&feature);
    value_vector selectors;
    set.GetSelectorList(selectors);
    const auto addAll = [&] {
        for (bool more = set.SetFirst(); more; more = set.SetNext()) {
            if (feature.GetAccessMode() != RW)
                continue;
            AddPresent(selectors);
            Add(feature);
        }
    };
    DoAndCleanUp(addAll, [&] { set.Restore(); });
}

void CFeatureBag::AddPresent(const value_vector& selectors)
{
    for (IValue* selector : selectors)
        if (selector->GetAccessMode() == RW)
            Add(*selector);
}

int64_t CFeatureBag::StoreToBag(INodeMap* nodeMap, int limit)
{
    NodeMap& map = Required(nodeMap);
    m_names.clear();
    m_values.clear();
    m_bytes = 0;
    const auto isFull = [&] { return limit >= 0 && m_names.size() >= std::size_t(limit); };

    const auto store = [&] {
        node_vector nodes;
        map.GetNodes(nodes);
        value_vector selectors;
        for (INode* node : nodes) {
            auto* feature = dynamic_cast<IValue*>(node);
            if (isFull() || !feature || !node->IsStreamable() || dynamic_cast<ICommand*>(node))
                continue;
            map.Read([&] { PersistFeature(*feature); }); // nobody else sees the selectors move
            for (IValue* selector : SelectorsOf(feature))
                if (std::ranges::count(selectors, selector) == 0)
                    selectors.push_back(selector);
        }
        AddPresent(selectors); // loading moves them as well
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
    bool hasEndCommand = false;
    ExecuteIfPresent(map, "DeviceRegistersStreamingStart");
    DoAndCleanUp([&] { map.Read([&] { loading.Run(); }); }, // nobody else moves a selector between two entries
                 [&] { hasEndCommand = ExecuteIfPresent(map, "DeviceRegistersStreamingEnd"); });
    if (hasEndCommand) // the camera checks the new values only now, and may change them
        map.Read([&] { loading.Verify(); });

    const gcstring_vector problems = loading.Problems();
    if (errors)
        errors->insert(errors->end(), problems.begin(), problems.end());
    return problems.empty();
}

} // namespace GenApi_3_0

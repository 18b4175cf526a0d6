#include "FeatureBag.h"

#include "Commands.h"
#include "Exceptions.h"
#include "Numbers.h"
#include "Pointer.h"
#include "SelectorSet.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <mutex>
#include <set>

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

/// Executes a command with which some cameras prepare or end the saving or loading of features.
void ExecuteIfPresent(INodeMap& nodeMap, const char* name)
{
    constexpr std::chrono::seconds patience(10);
    const CPointer<ICommand> command(nodeMap.GetNode(name));
    if (const auto mode = command ? command->GetAccessMode() : NI; mode == WO || mode == RW)
        ExecuteAndWait(*command, patience);
}

INodeMap& Required(INodeMap* nodeMap)
{
    if (!nodeMap)
        Throw<InvalidArgumentException>("A feature bag needs a node map to store or load");
    return *nodeMap;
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

/// Sets the entries of a bag in a node map and remembers what failed.
class Loading
{
public:
    Loading(INodeMap& nodeMap, const gcstring_vector& names, const gcstring_vector& values, bool verify)
        : m_nodeMap(nodeMap)
        , m_names(names)
        , m_values(values)
        , m_verify(verify)
        , m_problems(std::min(names.size(), values.size()))
    {}

    /// One round over all entries; a repeated one sets only what failed, and the selectors again on which that depends.
    void Run(bool isRepeated)
    {
        m_unsetSelectors.clear();
        for (std::size_t i = 0; i < m_problems.size(); ++i) {
            const CPointer<ISelector> selector(m_nodeMap.GetNode(m_names[i]));
            if (!isRepeated || !m_problems[i].empty() || (selector && selector->IsSelector()))
                m_problems[i] = Set(m_names[i], m_values[i]);
        }
    }

    bool HasProblems() const
    {
        return std::ranges::any_of(m_problems, [](const gcstring& problem) { return !problem.empty(); });
    }

    void Report(gcstring_vector& errors) const
    {
        std::set<gcstring> reported; // selectors stand there many times
        for (std::size_t i = 0; i < m_problems.size(); ++i)
            if (!m_problems[i].empty())
                if (const auto [text, isNew] = reported.insert(m_names[i].str() + ": " + m_problems[i].str()); isNew)
                    errors.push_back(*text);
    }

private:
    /// Answers what went wrong, nothing when all is well.
    gcstring Set(const gcstring& name, const gcstring& value)
    {
        const CPointer<IValue> feature(m_nodeMap.GetNode(name));
        if (!feature || dynamic_cast<ICommand*>(feature.operator->()))
            return "The camera has no such setting";
        gcstring problem = SelectorProblem(*feature);
        if (problem.empty())
            problem = Write(*feature, value);
        if (problem.empty())
            m_unsetSelectors.erase(feature);
        else
            m_unsetSelectors.insert(feature);
        return problem;
    }

    /// Under a selector that couldn't be set, the value would go to another feature than it was saved from.
    gcstring SelectorProblem(IValue& feature) const
    {
        for (IValue* selector : m_unsetSelectors.empty() ? value_vector() : SelectorsOf(&feature))
            if (m_unsetSelectors.contains(selector))
                return "Its selector " + selector->GetNode()->GetName().str() + " couldn't be set";
        return {};
    }

    gcstring Write(IValue& feature, const gcstring& value)
    {
        gcstring problem;
        try {
            feature.FromString(value);
            m_portFailures = 0;
            if (m_verify && feature.GetAccessMode() >= RO)
                if (const gcstring actual = ValueText(feature, true); !IsSameValue(feature, actual, value))
                    problem = "It was set to " + value.str() + " and reads " + actual.str();
        } catch (const GenericException& refused) {
            problem = refused.what();
        } catch (const std::exception& failed) { // the device refused the register, or it has gone
            if (++m_portFailures == maxPortFailures)
                throw;
            problem = failed.what();
        }
        return problem;
    }

    static constexpr int maxPortFailures = 8; // in a row: each may cost a time-out

    INodeMap& m_nodeMap;
    const gcstring_vector& m_names;
    const gcstring_vector& m_values;
    const bool m_verify;
    gcstring_vector m_problems;         // one per entry, empty when it was set
    std::set<IValue*> m_unsetSelectors; // and other features, which select nothing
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
    INodeMap& map = Required(nodeMap);
    m_names.clear();
    m_values.clear();
    m_bytes = 0;
    const auto isFull = [&] { return limit >= 0 && m_names.size() >= static_cast<std::size_t>(limit); };

    const auto store = [&] {
        node_vector nodes;
        map.GetNodes(nodes);
        value_vector selectors;
        for (INode* node : nodes) {
            auto* feature = dynamic_cast<IValue*>(node);
            if (isFull() || !feature || !node->IsStreamable() || dynamic_cast<ICommand*>(node))
                continue;
            std::lock_guard guard(map.GetLock()); // nobody else sees the selectors move
            PersistFeature(*feature);
            for (IValue* selector : SelectorsOf(feature))
                if (std::ranges::count(selectors, selector) == 0)
                    selectors.push_back(selector);
        }
        AddPresent(selectors); // loading moves them as well
    };
    ExecuteIfPresent(map, "DeviceFeaturePersistenceStart");
    DoAndCleanUp(store, [&] { ExecuteIfPresent(map, "DeviceFeaturePersistenceEnd"); });

    if (isFull()) {
        m_names.resize(static_cast<std::size_t>(limit));
        m_values.resize(static_cast<std::size_t>(limit));
    }
    return static_cast<int64_t>(m_names.size());
}

bool CFeatureBag::LoadFromBag(INodeMap* nodeMap, bool verify, gcstring_vector* errors)
{
    INodeMap& map = Required(nodeMap);
    Loading loading(map, m_names, m_values, verify);
    const auto load = [&] {
        std::lock_guard guard(map.GetLock()); // nobody else moves a selector between two entries
        loading.Run(false);
        if (loading.HasProblems())
            loading.Run(true);
    };
    ExecuteIfPresent(map, "DeviceRegistersStreamingStart");
    DoAndCleanUp(load, [&] { ExecuteIfPresent(map, "DeviceRegistersStreamingEnd"); });
    if (errors)
        loading.Report(*errors);
    return !loading.HasProblems();
}

} // namespace GenApi_3_0

#include <platform/features/FeatureBag.h>

#include <platform/features/Device.h>
#include <platform/features/Numbers.h>
#include <platform/features/SelectorSet.h>
#include <platform/features/Settings.h>

#include <algorithm>
#include <cmath>
#include <list>
#include <map>
#include <optional>
#include <set>
#include <utility>

namespace GenApi_3_0 {

namespace {

struct Feature
{
    IValue* value = nullptr; // null when the camera has no such setting
    std::vector<Feature*> selectors{};

    // What selectors have beside it:
    bool isSelector = false;
    std::optional<SelectorPosition> stood{}; // before loading
    gcstring stoodAs{};
    std::string_view selected{}; // the text of the latest entry
    bool isUnset = false;        // the latest entry has failed
    bool isPassed = false;       // the latest entry has failed or only leads to other features
};

/// One line of a bag.
struct Entry
{
    Feature& feature;
    const gcstring& name;
    const gcstring& text;
    gcstring problem = "It wasn't set"; // empty when all is well
    bool isOverwritten = false;         // a later one sets the same feature under the same selectors
};

/// Whether two texts stand for the same value of a feature.
bool IsSameValue(IValue& feature, const gcstring& left, const gcstring& right)
{
    if (dynamic_cast<IInteger*>(&feature))
        return ParseInteger(left) == ParseInteger(right);
    if (left == right || !dynamic_cast<IFloat*>(&feature))
        return left == right;
    const auto a = ParseFloat(left), b = ParseFloat(right);
    constexpr double precision = 1e-6; // of a 32-bit register
    return a && b && (*a == *b || std::abs(*a - *b) < precision * std::max(std::abs(*a), std::abs(*b)));
}

/// Sets the entries of a bag and remembers what failed.
class Loading
{
public:
    Loading(const Device& device, const INodeMap& nodeMap, const CFeatureBag& bag, bool verify)
        : m_device(device)
        , m_verify(verify)
    {
        const std::size_t count = std::min(bag.Names().size(), bag.Values().size());
        std::map<std::string, Entry*> latest; // values by the feature's name and the texts of its selectors
        for (std::size_t i = 0; i < count; ++i) {
            const gcstring& name = bag.Names()[i];
            Entry& entry = m_entries.emplace_back(Entry{FeatureOf(nodeMap.GetNode(name)), name, bag.Values()[i]});
            if (entry.feature.isSelector) {
                entry.feature.selected = entry.text;
                continue;
            }
            std::string place = name.str();
            for (const Feature* selector : entry.feature.selectors)
                (place += '\t') += selector->selected;
            if (Entry* const earlier = std::exchange(latest[place], &entry))
                earlier->isOverwritten = true;
        }
    }

    /// Sets all values, then those that aren't as saved, until that changes nothing or the rounds are used up.
    void Run()
    {
        constexpr int maxRounds = 10; // two values may undo each other for ever
        gcstring_vector before;
        for (int round = 0; round < maxRounds; ++round) {
            bool hasWritten = false;
            ForEachValue([&](Entry& entry) { hasWritten |= !entry.problem.empty() && Set(entry); });
            m_entries.remove_if([](const Entry& entry) { return entry.isOverwritten; });
            if (m_verify && hasWritten)
                CompareAll();
            gcstring_vector problems = Problems();
            if (problems.empty() || problems == before)
                return;
            before = std::move(problems);
        }
    }

    void CompareAll()
    {
        ForEachValue([&](Entry& entry) { Compare(entry); });
    }

    /// Puts back the selectors that couldn't be set, and those that were only moved to reach other features.
    void PutBackSelectors()
    {
        for (const auto& entry : m_features)
            if (const Feature& feature = entry.second; feature.stood && feature.isPassed)
                m_device.ProblemOf([&] { feature.stood->Restore(); }); // under the new settings it may be unavailable
    }

    /// One message for each thing that has failed.
    gcstring_vector Problems() const
    {
        gcstring_vector problems;
        std::set<gcstring> known; // a selector has many entries
        for (const Entry& entry : m_entries) {
            const gcstring text = entry.name.str() + ": " + entry.problem.str();
            if (!entry.problem.empty() && known.insert(text).second)
                problems.push_back(text);
        }
        return problems;
    }

private:
    Feature& FeatureOf(INode* node)
    {
        const auto [place, isNew] = m_features.try_emplace(node);
        Feature& feature = place->second;
        if (!isNew || !node || dynamic_cast<ICommand*>(node))
            return feature;
        feature.value = dynamic_cast<IValue*>(node);
        feature.isSelector = feature.value && dynamic_cast<ISelector*>(node)->IsSelector();
        for (IValue* selector : SelectorsOf(node))
            feature.selectors.push_back(&FeatureOf(selector->GetNode()));
        if (feature.isSelector)
            m_device.ProblemOf([&] {
                if (SelectorPosition::CanMove(*feature.value))
                    feature.stood.emplace(*feature.value);
                feature.stoodAs = SettingOf(*feature.value);
            });
        return feature;
    }

    /// Moves the selectors in the order of the entries and visits the values that can be reached.
    template <class Visit>
    void ForEachValue(Visit&& visit)
    {
        for (Entry& entry : m_entries)
            if (entry.feature.isSelector)
                Move(entry);
            else if (IsInReach(entry))
                visit(entry);
    }

    void Move(Entry& entry)
    {
        Set(entry);
        if (m_verify || !entry.problem.empty()) // the next entries rely on it
            Compare(entry);
        entry.feature.isUnset = entry.feature.isPassed = !entry.problem.empty();
    }

    /// Whether a value can be set: the camera has the feature, and its selectors stand where they stood when it was saved. Its
    /// problem tells what is missing.
    bool IsInReach(Entry& entry)
    {
        const Feature* unset = nullptr;
        for (Feature* selector : entry.feature.selectors) {
            selector->isPassed = true;
            if (selector->isUnset)
                unset = selector;
        }
        if (!entry.feature.value)
            entry.problem = "The camera has no such setting";
        else if (unset)
            entry.problem = "Its selector " + unset->value->GetNode()->GetName().str() + " couldn't be set";
        return entry.feature.value && !unset;
    }

    /// Writes an entry, unless its feature reads as saved. False when there was nothing to write.
    bool Set(Entry& entry)
    {
        const Feature& feature = entry.feature;
        std::optional<gcstring> present; // nothing when it can't be read: it may take a value all the same
        if (m_verify)
            m_device.ProblemOf([&] { present = SettingOf(*feature.value); });
        entry.problem.clear();
        if (present == entry.text)
            return false;
        const bool hasStoodThere = feature.stood && feature.stoodAs == entry.text; // it may again, whatever its limits say
        const auto write = [&] { feature.value->FromString(entry.text, !hasStoodThere); };
        entry.problem = m_device.ProblemOf(write);
        if (!entry.problem.empty()) // it may have got lost on its way
            entry.problem = m_device.ProblemOf(write);
        return true;
    }

    /// Judges an entry by what the feature reads; one that can't be read, by its last write.
    void Compare(Entry& entry)
    {
        IValue& feature = *entry.feature.value;
        std::optional<gcstring> actual;
        const gcstring refusal = m_device.ProblemOf([&] {
            if (CanRead(feature.GetAccessMode()))
                actual = SettingOf(feature, true);
        });
        if (actual && IsSameValue(feature, *actual, entry.text))
            entry.problem.clear(); // also when it has refused the write: it may be locked
        else if (entry.problem.empty())
            entry.problem = actual ? "It was set to " + entry.text.str() + " and reads " + actual->str() : refusal;
    }

    const Device& m_device;
    const bool m_verify;
    std::map<INode*, Feature> m_features;
    std::list<Entry> m_entries;
};

} // namespace

bool CFeatureBag::LoadFromBag(INodeMap* nodeMap, bool verify, gcstring_vector* errors)
{
    const CFeatureBag bag = *this; // callbacks may fill this one anew
    const Device device(nodeMap);
    gcstring_vector problems;
    Loading loading(device, *nodeMap, bag, verify);
    device.Execute("DeviceRegistersStreamingStart", problems);
    device.DoAlone([&] { loading.Run(); });
    if (device.Execute("DeviceRegistersStreamingEnd", problems) && verify) // the device may change values only now
        device.DoAlone([&] { loading.CompareAll(); });
    device.DoAlone([&] { loading.PutBackSelectors(); });
    device.Ask(); // the features of a device that has gone may only look unavailable

    for (const gcstring& problem : loading.Problems())
        problems.push_back(problem);
    if (errors)
        errors->insert(errors->end(), problems.begin(), problems.end());
    return problems.empty();
}

} // namespace GenApi_3_0

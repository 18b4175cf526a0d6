#include <platform/features/FeatureBag.h>

#include <platform/features/Device.h>
#include <platform/features/Numbers.h>
#include <platform/features/SelectorSet.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>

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
};

/// A value, and the moves of selectors that lead to it.
struct Setting
{
    std::vector<Entry> moves{};
    std::optional<Entry> value{}; // none behind the last moves
    bool isOverwritten = false;   // a later one sets the same feature under the same selectors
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
    return a && b && std::abs(*a - *b) <= precision * std::max(std::abs(*a), std::abs(*b));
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
        std::map<std::string, std::size_t> latest; // settings by the feature's name and the texts of its selectors
        for (std::size_t i = 0; i < count; ++i) {
            Feature& feature = FeatureOf(nodeMap.GetNode(bag.Names()[i]));
            const Entry entry{feature, bag.Names()[i], bag.Values()[i]};
            if (m_settings.empty() || m_settings.back().value)
                m_settings.emplace_back();
            if (feature.isSelector) {
                feature.selected = entry.text;
                m_settings.back().moves.push_back(entry);
                continue;
            }
            std::string place = entry.name.str();
            for (const Feature* selector : feature.selectors)
                (place += '\t') += selector->selected;
            const auto [earlier, isFirst] = latest.try_emplace(std::move(place));
            if (!isFirst)
                m_settings[earlier->second].isOverwritten = true;
            earlier->second = m_settings.size() - 1;
            m_settings.back().value.emplace(entry);
        }
    }

    /// Sets all values, then those that aren't as saved, until that changes nothing or the rounds are used up.
    void Run()
    {
        constexpr int maxRounds = 10; // two values may undo each other for ever
        gcstring_vector before;
        for (int round = 0; round < maxRounds; ++round) {
            const bool hasWritten = SetAll();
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
        for (Setting& setting : m_settings)
            if (Reach(setting))
                Compare(*setting.value);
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
        const auto add = [&](const Entry& entry) {
            const gcstring text = entry.name.str() + ": " + entry.problem.str();
            if (!entry.problem.empty() && known.insert(text).second)
                problems.push_back(text);
        };
        for (const Setting& setting : m_settings) {
            std::ranges::for_each(setting.moves, add);
            if (setting.value)
                add(*setting.value);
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

    /// Sets the values that aren't known to be as saved. False when there was nothing to write.
    bool SetAll()
    {
        bool hasWritten = false;
        for (Setting& setting : m_settings) {
            if (Reach(setting) && !setting.value->problem.empty())
                hasWritten |= Set(*setting.value);
            if (setting.isOverwritten)
                setting.value.reset();
        }
        return hasWritten;
    }

    /// Moves the selectors that lead to a value. False when there is none, or when it can't be set.
    bool Reach(Setting& setting)
    {
        for (Entry& move : setting.moves) {
            Set(move);
            if (m_verify || !move.problem.empty()) // the next entries rely on it
                Compare(move);
            move.feature.isUnset = move.feature.isPassed = !move.problem.empty();
        }
        if (!setting.value)
            return false;
        const Feature& feature = setting.value->feature;
        const Feature* unset = nullptr;
        for (Feature* selector : feature.selectors) {
            selector->isPassed = true;
            if (selector->isUnset)
                unset = selector;
        }
        if (!feature.value)
            setting.value->problem = "The camera has no such setting";
        else if (unset) // the value would go to another place than it was saved from
            setting.value->problem = "Its selector " + unset->value->GetNode()->GetName().str() + " couldn't be set";
        return feature.value && !unset;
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
        entry.problem = m_device.ProblemOf([&] { feature.value->FromString(entry.text, !hasStoodThere); });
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
    std::vector<Setting> m_settings;
};

} // namespace

bool CFeatureBag::LoadFromBag(INodeMap* nodeMap, bool verify, gcstring_vector* errors)
{
    const Device device(nodeMap);
    gcstring_vector problems;
    Loading loading(device, *nodeMap, *this, verify);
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

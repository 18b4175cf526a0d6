#include <platform/features/FeatureBag.h>

#include <platform/features/Device.h>
#include <platform/features/SelectorSet.h>
#include <platform/features/Settings.h>

#include <algorithm>
#include <iterator>

namespace GenApi_3_0 {

using GenICam_3_0::RuntimeException;

void CFeatureBag::PersistFeature(IValue& feature)
{
    m_bytes = 0;
    const gcstring problem = Save(feature, Device(feature.GetNode()->GetNodeMap()));
    if (!problem.empty())
        Throw<RuntimeException>(problem.str());
}

int64_t CFeatureBag::StoreToBag(INodeMap* nodeMap, int limit, gcstring_vector* errors)
{
    const Device device(nodeMap);
    const value_vector settings = SettingsOf(*nodeMap);
    CFeatureBag bag;
    gcstring_vector problems;
    if (settings.empty())
        problems.emplace_back("The camera marks no feature as a setting");
    device.Execute("DeviceFeaturePersistenceStart", problems);
    for (IValue* feature : settings) {
        const gcstring problem = bag.Save(*feature, device);
        if (!problem.empty() && feature->GetNode()->IsStreamable())
            problems.push_back(feature->GetNode()->GetName().str() + ": " + problem.str());
    }
    if (const std::string locked = LockedWhileStreaming(device, *nodeMap, settings); !locked.empty())
        problems.push_back(locked + ": The camera has locked them while it streams");
    device.Execute("DeviceFeaturePersistenceEnd", problems);
    device.Ask(); // the features of a device that has gone may only look unavailable

    const std::size_t count = std::min(bag.m_names.size(), std::size_t(limit)); // a negative limit is none
    bag.m_names.resize(count);
    bag.m_values.resize(count);
    m_names.swap(bag.m_names);
    m_values.swap(bag.m_values);
    if (errors)
        errors->insert(errors->end(), problems.begin(), problems.end());
    return int64_t(count);
}

/// Adds a feature under every setting of its selectors, with all their moves. Returns what went wrong, or an empty text; the rest
/// is added all the same.
gcstring CFeatureBag::Save(IValue& feature, const Device& device)
{
    CSelectorSet selectors(&feature);
    // A description can make endless combinations of selectors. Features without any have some room of their own.
    const std::size_t maxBytes = selectors.IsEmpty() ? 1 << 28 : 1 << 27;
    CFeatureBag entries;
    gcstring problem;
    bool hasValues = false;
    selectors.OnMove([&](IValue& selector) { entries.Add(selector); });
    const auto walk = [&] {
        entries = CFeatureBag();
        entries.m_bytes = m_bytes;
        problem.clear();
        hasValues = false;
        bool hasMore = true;
        for (bool isFirst = true; hasMore; isFirst = false) {
            const gcstring failure = device.ProblemOf([&] {
                hasMore = entries.m_bytes < maxBytes && (isFirst ? selectors.SetFirst() : selectors.SetNext());
                if (!hasMore)
                    return selectors.Restore();
                if (feature.GetAccessMode() != RW)
                    return;
                entries.Add(feature);
                hasValues = true;
            });
            if (problem.empty())
                problem = failure;
        }
        value_vector all;
        selectors.GetSelectorList(all);
        for (IValue* selector : all) // the last entry of each tells where it stands, unless that is on no entry
            device.ProblemOf([&] { selector->GetAccessMode() == RW ? entries.Add(*selector) : void(); });
    };
    device.DoAlone([&] {
        walk();
        if (!problem.empty() && device.ProblemOf([&] { selectors.Restore(); }).empty()) // an answer may have got lost
            walk();
    });
    m_bytes = entries.m_bytes;
    if (m_bytes >= maxBytes)
        return "It has too many values to be saved";
    if (hasValues) {
        std::ranges::move(entries.m_names, std::back_inserter(m_names));
        std::ranges::move(entries.m_values, std::back_inserter(m_values));
    }
    return problem;
}

/// Adds the present value of a feature. Of successive entries for a selector only the last counts: it has passed the others.
void CFeatureBag::Add(IValue& feature)
{
    gcstring name = feature.GetNode()->GetName();
    gcstring value = SettingOf(feature);
    m_bytes += name.size() + value.size() + 2 * sizeof(gcstring);
    if (m_names.empty() || m_names.back() != name) {
        m_names.push_back(std::move(name));
        m_values.emplace_back();
    }
    m_values.back() = std::move(value);
}

} // namespace GenApi_3_0

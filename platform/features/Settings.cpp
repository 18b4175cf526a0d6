/*
 * Gathers the features that hold settings, names those locked while images are sent, and turns a
 * setting into text that can be read back. SettingsOf supplies the ordered list that
 * LockedWhileStreaming can then filter; SettingOf works on one feature at a time.
 */
#include <platform/features/Settings.h>

#include <platform/features/Device.h>
#include <platform/features/Numbers.h>
#include <platform/features/Pointer.h>
#include <platform/features/SelectorSet.h>

#include <algorithm>
#include <iterator>
#include <set>

namespace GenApi_3_0 {

value_vector SettingsOf(const INodeMap& nodeMap)
{
    value_vector selectors, features;
    node_vector nodes;
    nodeMap.GetNodes(nodes);
    for (INode* node : nodes) {
        auto* const feature = dynamic_cast<IValue*>(node);
        if (!feature || !node->IsStreamable() || dynamic_cast<ICommand*>(node))
            continue;
        // Selectors are collected apart from the features, so that they all come first. A feature
        // that is a selector too ends up in both lists.
        features.push_back(feature);
        std::ranges::copy(SelectorsOf(node), std::back_inserter(selectors));
    }
    selectors.insert(selectors.end(), features.begin(), features.end());
    std::set<IValue*> known;
    // Keeps the first occurrence, so a selector of several features stays in the front part.
    std::erase_if(selectors, [&](IValue* feature) { return !known.insert(feature).second; });
    return selectors;
}

std::string LockedWhileStreaming(const Device& device, const INodeMap& nodeMap, const value_vector& settings)
{
    const CPointer<IInteger> lock(nodeMap.GetNode("TLParamsLocked"));
    bool isStreaming = false;
    device.ProblemOf([&] { isStreaming = lock && lock->GetValue() != 0; });
    std::string names;
    for (IValue* feature : settings)
        device.ProblemOf([&] {
            auto& node = dynamic_cast<Node&>(*feature);
            // The lock is dereferenced only when streaming was found, which implies that it
            // exists.
            if (isStreaming && node.IsStreamable() && node.IsLockedBy(lock->GetNode()))
                names += (names.empty() ? "" : ", ") + node.GetName().str();
        });
    return names;
}

gcstring SettingOf(IValue& feature, bool ignoreCache)
{
    if (auto* const number = dynamic_cast<IFloat*>(&feature))
        return FormatFloat(number->GetValue(false, ignoreCache));
    const gcstring text = feature.ToString(false, ignoreCache);
    auto* const integer = text.str().starts_with('-') ? dynamic_cast<IInteger*>(&feature) : nullptr;
    const bool hasNoSign = integer && integer->GetMin() >= 0; // but 64 bits
    // A value with the top bit set prints as negative: "-1" becomes "18446744073709551615".
    return hasNoSign ? std::to_string(uint64_t(*ParseInteger(text))) : text;
}

} // namespace GenApi_3_0

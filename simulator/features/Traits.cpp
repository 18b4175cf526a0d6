/*
 * Builds features from rows of the feature table and fills them in from lists of traits and
 * selections. MakeFeature sets the kind, length and entries; Apply adds values, limits and links
 * to other features, all by name. A name that the table knows but the given set lacks is skipped,
 * so one list can serve modules with different features. A name found in neither stops the
 * process.
 */
#include <simulator/features/Traits.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace Simulator {

/// An entry of a list that ends in "*" stands for every name that begins so.
static bool StandsFor(std::string_view entry, std::string_view name)
{
    // A lone "*" leaves an empty beginning and so stands for every name.
    return entry.ends_with('*') ? name.starts_with(entry.substr(0, entry.size() - 1)) : name == entry;
}

// The set is asked as well as the table, since it may hold features made without a row. A name
// ending in "*" passes if at least one row begins so.
static void CheckName(std::string_view name, const FeatureSet& features)
{
    const auto isMeant = [name](const FeatureRow& row) { return StandsFor(name, row.name); };
    if (features.Find(name) || std::ranges::any_of(FeatureTable(), isMeant))
        return;
    std::fprintf(stderr, "Simulated producer: no feature is called \"%s\"\n", std::string(name).c_str());
    std::abort(); // whoever misspelt it notices at once
}

void CheckNames(std::string_view names, const FeatureSet& features)
{
    for (std::string_view name : SplitNames(names))
        CheckName(name, features);
}

NameList::NameList(std::string_view names)
    : m_names(SplitNames(names))
{
    CheckNames(names);
}

bool NameList::Holds(std::string_view name) const
{
    return std::ranges::any_of(m_names, [name](std::string_view entry) { return StandsFor(entry, name); });
}

Feature MakeFeature(const FeatureRow& row)
{
    using Kind = Feature::Kind;
    static constexpr struct
    {
        std::string_view interface_;
        Kind kind;
        uint32_t length;
    } kinds[] = {{"IInteger", Kind::Integer, 4},    {"IFloat", Kind::Float, 8},     {"IBoolean", Kind::Boolean, 4},
                 {"ICommand", Kind::Command, 4},    {"IString", Kind::String, 128}, {"IEnumerationT", Kind::Enumeration, 4},
                 {"IRegister", Kind::Register, 512}};

    // The row's interface must be one of those above: the result of the search is used without a
    // check.
    const auto& kind = *std::ranges::find(kinds, row.interface_, &std::decay_t<decltype(kinds[0])>::interface_);
    Feature feature;
    feature.name = row.name;
    feature.toolTip = row.comment;
    feature.kind = kind.kind;
    feature.length = kind.length;
    if (kind.kind == Kind::Command)
        feature.access = Access::WriteOnly;
    // For a feature PixelFormat, "EnumEntry_PixelFormat_Mono8" becomes "Mono8"; a name without
    // this beginning stays whole.
    const std::string nodePrefix = "EnumEntry_" + feature.name + "_";
    for (const EntryRow& entry : EntriesOf(row.enumeration)) {
        const bool isNodeName = entry.name.starts_with(nodePrefix);
        feature.entries.push_back({std::string(entry.name.substr(isNodeName ? nodePrefix.size() : 0)), entry.value});
    }
    return feature;
}

Feature MakeFeature(std::string name, std::string category, Feature::Kind kind, Access access)
{
    Feature feature;
    feature.name = std::move(name);
    feature.category = std::move(category);
    feature.visibility = "Expert";
    feature.kind = kind;
    feature.access = access;
    // Fits numbers only: 8 bytes for the bits of a double, 4 for the rest. A text or register
    // needs its length set afterwards.
    feature.length = kind == Feature::Kind::Float ? 8 : 4;
    return feature;
}

// Read-only binds clients alone; the module can still set or compute the limit, as its own access
// checks no mode.
Feature LimitRegister(std::string name, std::string_view changedBy)
{
    Feature limit = MakeFeature(std::move(name), {}, Feature::Kind::Integer, Access::ReadOnly);
    limit.isFeature = false;
    limit.volatile_ = true;
    for (std::string_view cause : SplitNames(changedBy))
        limit.changedBy.emplace_back(cause);
    return limit;
}

namespace {

/// Two features on one value: each change of one is a change of the other.
void Tie(Feature& feature, Feature& shown, const Trait& trait)
{
    // Limits of an integer must be whole: 0.0156 with 1000 steps gives 15.6 and becomes 16.
    const auto inSteps = [&](double value) {
        return feature.kind == Feature::Kind::Integer ? std::round(value * trait.steps) : value * trait.steps;
    };
    feature.shows = shown.name;
    feature.steps = trait.steps;
    // Where the shown feature has no limit, the one from the trait stays.
    if (shown.minimum)
        feature.minimum = inSteps(*shown.minimum);
    if (shown.maximum)
        feature.maximum = inSteps(*shown.maximum);
    feature.increment = shown.increment * trait.steps;
    feature.lockedBy = shown.lockedBy;
    feature.volatile_ = true;
    // Each names the other, so a change of either marks both as changed.
    feature.changedBy.push_back(shown.name);
    shown.changedBy.push_back(feature.name);
}

} // namespace

void Apply(std::span<const Trait> traits, FeatureSet& features)
{
    for (const Trait& trait : traits) {
        CheckNames(trait.name, features);
        Feature* feature = features.Find(trait.name);
        if (!feature)
            continue;
        CheckNames(trait.changedBy, features);
        for (std::string_view name : {trait.maximumFrom, trait.shows, trait.lockedBy}) { // one at most
            if (!name.empty())
                CheckName(name, features);
        }
        // These replace what an earlier trait set, even with empty values, while changedBy below
        // only grows.
        feature->initial = trait.initial;
        feature->initialText = trait.text;
        feature->minimum = trait.minimum;
        feature->maximum = trait.maximum;
        feature->maximumFrom = trait.maximumFrom;
        feature->increment = trait.increment;
        feature->unit = trait.unit;
        feature->lockedBy = trait.lockedBy;
        feature->volatile_ = trait.volatile_;
        for (std::string_view name : SplitNames(trait.changedBy))
            feature->changedBy.emplace_back(name);
        // Comes last because Tie overrides limits and the lock set above. It copies them from the
        // shown feature as they stand, so the trait of that feature must come earlier in the list.
        if (Feature* shown = features.Find(trait.shows))
            Tie(*feature, *shown, trait);
    }
}

void Apply(std::span<const Selection> selections, FeatureSet& features)
{
    for (const Selection& selection : selections) {
        CheckNames(selection.selector, features);
        CheckNames(selection.features, features);
        Feature* selector = features.Find(selection.selector);
        if (!selector)
            continue;
        for (std::string_view name : SplitNames(selection.features)) {
            // Leaves out features that this module lacks, because the constructor of Registers
            // refuses a selected name it can't find.
            if (features.Find(name))
                selector->selected.emplace_back(name);
        }
    }
}

} // namespace Simulator

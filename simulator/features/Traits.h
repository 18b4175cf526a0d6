#pragma once

#include <simulator/base/Numbers.h>
#include <simulator/features/FeatureSet.h>

#include <span>

namespace Simulator {

/// What the tables of data/ leave open about a feature: its initial value, limits, unit and what changes it.
struct Trait
{
    std::string_view name;
    double initial = 0;
    std::string_view text{};
    std::optional<double> minimum{}, maximum{};
    std::string_view maximumFrom{};
    double increment = 0;
    std::string_view unit{};
    std::string_view changedBy{}; ///< names, with blanks between them
    std::string_view shows{};     ///< a feature of an earlier trait: if there is one, both have the same value and limits
    double steps = 1;             ///< of this one in a unit of the other
    std::string_view lockedBy{};
    bool volatile_ = false;
};

/// A selector and the features that it selects.
struct Selection
{
    std::string_view selector, features;
};

/// The feature of a table's row, its entries included.
Feature MakeFeature(const FeatureRow& row);

/// A feature that the tables lack.
Feature MakeFeature(std::string name, std::string category, Feature::Kind kind, Access access = Access::ReadWrite);

/// A register that holds the present maximum of a feature.
Feature LimitRegister(std::string name, std::string_view changedBy = {});

/// Ends the process when a list names a feature that neither the module nor the tables have: it's misspelt.
void CheckNames(std::string_view names, const FeatureSet& features = {});

/// Finds features in a list of names. Entries that end in "*" stand for every name that begins so.
class NameList
{
public:
    explicit NameList(std::string_view names);
    bool Holds(std::string_view name) const;

private:
    std::vector<std::string_view> m_names;
};

void Apply(std::span<const Trait> traits, FeatureSet& features);
void Apply(std::span<const Selection> selections, FeatureSet& features);

} // namespace Simulator

#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

/// The project's tables, and device descriptions made from them.

struct Feature
{
    std::string name, interface, enumeration;
    size_t position = 0; ///< in the order in which the features of its class are bound
};

/// The features of "Camera", "TransportLayerDevice", …
const std::vector<Feature>& FeaturesOf(const std::string& className);

/// The entries of an enumeration, in the order of its enumerators.
const std::vector<std::string>& EntriesOf(const std::string& enumeration);

/// Decides what a device has. The entry is empty for the feature itself.
using Has = std::function<bool(const Feature& feature, const std::string& entry)>;

/// The GenICam description of a device with the features of a class. The values of its entries aren't those of the enumerators,
/// and its commands write their positions to "LastCommand".
std::string Describe(
    const std::string& className, const Has& has = [](const Feature&, const std::string&) { return true; });

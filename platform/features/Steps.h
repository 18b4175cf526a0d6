#pragma once

#include <platform/features/Interfaces.h>

#include <cstdint>
#include <optional>

namespace GenApi_3_0 {

/// The values of an integer feature: those inside its limits that are a whole number of increments away from the origin.
struct Steps
{
    /// The present steps of a node.
    static Steps Of(IInteger& feature);

    /// How far the value lies above a step; 0 when it is one. The limits don't matter here.
    int64_t Excess(int64_t value) const;
    /// The nearest value of the feature on that side; nothing when there is none.
    std::optional<int64_t> AtOrBelow(int64_t value) const;
    std::optional<int64_t> AtOrAbove(int64_t value) const;

    int64_t origin;
    int64_t increment; ///< at least 1
    int64_t min = INT64_MIN;
    int64_t max = INT64_MAX;
};

} // namespace GenApi_3_0

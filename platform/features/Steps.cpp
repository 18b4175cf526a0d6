/*
 * Finds the nearest allowed integers around a value, working on unsigned distances so that limits
 * at both ends of the 64-bit range don't overflow.
 */
#include <platform/features/Steps.h>

#include <platform/features/Values.h>

#include <algorithm>

namespace GenApi_3_0 {

namespace {

uint64_t Distance(int64_t low, int64_t high) { return uint64_t(high) - uint64_t(low); }

} // namespace

Steps Steps::Of(IInteger& feature)
{
    auto& node = dynamic_cast<IntegerNode&>(feature);
    return node.Map().Read([&] { return node.PresentSteps(); });
}

int64_t Steps::Excess(int64_t value) const
{
    // Below the origin the remainder counts upwards to the next step: with origin 0 and increment
    // 4, -3 lacks 3 and so has an excess of 1 over -4.
    if (value >= origin)
        return int64_t(Distance(origin, value) % uint64_t(increment));
    const auto lack = int64_t(Distance(value, origin) % uint64_t(increment));
    return lack == 0 ? 0 : increment - lack;
}

std::optional<int64_t> Steps::AtOrBelow(int64_t value) const
{
    value = std::min(value, max);
    const int64_t excess = Excess(value);
    // Compares distances, since value - excess could overflow.
    if (value < min || Distance(min, value) < uint64_t(excess))
        return std::nullopt;
    return value - excess;
}

std::optional<int64_t> Steps::AtOrAbove(int64_t value) const
{
    value = std::max(value, min);
    const int64_t lack = (increment - Excess(value)) % increment;
    if (value > max || Distance(value, max) < uint64_t(lack))
        return std::nullopt;
    return value + lack;
}

} // namespace GenApi_3_0

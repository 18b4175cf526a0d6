/*
 * Decides whether a call is to fail, and counts the calls. Add and FollowHabits fill two lists of
 * patterns with error codes; Meet counts a call, then asks the added faults and after them the
 * habits, and an empty result means no error. The mutex guards both lists and the counts by
 * feature, while the counters by number are atomic and are raised without it.
 */
#include <simulator/steering/Faults.h>

#include <simulator/base/Failure.h>
#include <simulator/base/Habits.h>
#include <simulator/base/Lifetime.h>
#include <simulator/base/Numbers.h>

#include <algorithm>
#include <charconv>
#include <numeric>

namespace Simulator {
namespace {

// The place of a name here is cast to Function, so both must follow the same order.
constexpr std::string_view functionNames[] = {
#define SIMULATOR_NAME(name, params, args) #name,
    GENTL_REQUIRED(SIMULATOR_NAME) GENTL_OPTIONAL(SIMULATOR_NAME)
#undef SIMULATOR_NAME
};

Function FindFunction(std::string_view name)
{
    const auto found = std::ranges::find(functionNames, name);
    if (found == std::end(functionNames))
        Refuse(GC_ERR_INVALID_PARAMETER, "No such function: " + std::string(name));
    return static_cast<Function>(found - std::begin(functionNames));
}

} // namespace

Faults& Faults::Get()
{
    static Faults& faults = Lifetime::UntilUnload([] { return Faults(); });
    return faults;
}

// Reads "Name", "Name:5", "Name:3-6" or "Name:Width": any call, one number, a range with both ends
// included, or a feature. What doesn't parse wholly as a number or range is taken as a feature.
Faults::Pattern::Pattern(std::string_view text)
    : function(FindFunction(text.substr(0, text.find(':'))))
{
    if (text.find(':') == text.npos)
        return;
    const std::string_view argument = text.substr(text.find(':') + 1);
    int32_t value = 0;
    const char* end = argument.data() + argument.size();
    const char* behind = std::from_chars(argument.data(), end, value).ptr;
    last = value;
    if (behind != end && behind != argument.data() && *behind == '-')
        behind = std::from_chars(behind + 1, end, last).ptr;
    if (behind == end)
        number = value;
    else
        feature = argument;
}

bool Faults::Pattern::Fits(const Call& call) const
{
    // A call without a number never fits a pattern that has one.
    const bool hasNumber = !number || (call.number && *call.number >= *number && *call.number <= last);
    return call.function == function && hasNumber && (feature.empty() || call.feature == feature);
}

/// The counter for a call's number. The standard's numbers are small and the maker's begin at 1000; all others share one counter.
size_t Faults::Slot(std::optional<int32_t> number)
{
    constexpr int32_t own = 1000, ownSlot = 48;
    if (number && *number >= 0 && *number < ownSlot)
        return size_t(*number);
    // With own numbers from slot 48 on, 1003 gets slot 51. The bound keeps the last slot free for
    // all other numbers and for calls without one.
    if (number && *number >= own && *number < own + int32_t(numbers) - ownSlot - 1)
        return size_t(*number - own + ownSlot);
    return numbers - 1;
}

std::optional<GC_ERROR> Faults::Meet(const Call& call)
{
    m_counts[size_t(call.function)][Slot(call.number)].fetch_add(1, std::memory_order_relaxed);
    // Most of the work is skipped here without locking, but a call with a feature must go on to be
    // counted.
    if (call.feature.empty() && !m_hasFaults)
        return {};
    const std::lock_guard lock(m_mutex);
    if (!call.feature.empty())
        ++m_features[{call.function, call.feature}];
    for (Fault& fault : m_faults) {
        // An empty `left` isn't equal to 0, so a fault without a limit never runs out.
        if (!fault.calls.Fits(call) || fault.left == 0)
            continue;
        if (fault.skip > 0) {
            // A skipped call may still meet a later fault or a habit. With skip 2 and count 1,
            // only the third fitting call gets this code.
            --fault.skip;
            continue;
        }
        if (fault.left)
            --*fault.left;
        return fault.code;
    }
    const auto refused = std::ranges::find_if(m_habits, [&](const auto& habit) { return habit.first.Fits(call); });
    return refused == m_habits.end() ? std::nullopt : std::optional(refused->second);
}

void Faults::FollowHabits(GC_ERROR absent)
{
    const std::lock_guard lock(m_mutex);
    m_habits.clear();
    for (const Habits::Row& row : Habits::All()) {
        for (std::string_view calls : SplitNames(Habits::Has(row.habit) ? row.refused : std::string_view()))
            m_habits.emplace_back(Pattern(calls), row.code ? row.code : absent);
    }
    // Faults from Add stay in force when the habits change, so both lists count.
    m_hasFaults = !m_faults.empty() || !m_habits.empty();
}

void Faults::Add(std::string_view call, GC_ERROR code, uint64_t count, uint64_t skip)
{
    const std::lock_guard lock(m_mutex);
    // A count of 0 is stored as no limit. An unknown name is refused before the list changes.
    m_faults.push_back({Pattern(call), code, skip, count ? std::optional(count) : std::nullopt});
    m_hasFaults = true;
}

int64_t Faults::Count(std::string_view call) const
{
    const Pattern pattern(call);
    if (!pattern.feature.empty()) {
        const std::lock_guard lock(m_mutex);
        const auto found = m_features.find({pattern.function, pattern.feature});
        return found == m_features.end() ? 0 : found->second;
    }
    const auto& counts = m_counts[size_t(pattern.function)];
    return pattern.number ? int64_t{counts[Slot(pattern.number)]} : std::accumulate(counts.begin(), counts.end(), int64_t{0});
}

void Faults::Reset()
{
    const std::lock_guard lock(m_mutex);
    m_faults.clear();
    m_habits.clear();
    m_features.clear();
    m_hasFaults = false;
    for (auto& counts : m_counts)
        std::ranges::fill(counts, 0u);
}

} // namespace Simulator

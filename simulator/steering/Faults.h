#pragma once

#include <platform/gentl/GenTL.h>

#include <array>
#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Simulator {

/// The exported functions, as commands name them.
enum class Function : uint8_t {
#define SIMULATOR_NAME(name, params, args) name,
    GENTL_REQUIRED(SIMULATOR_NAME) GENTL_OPTIONAL(SIMULATOR_NAME)
#undef SIMULATOR_NAME
        Count
};

/// A call as far as commands can tell it from others: the function, and a number (information, event type, access, ...) or the
/// name of a feature.
struct Call
{
    Function function;
    std::optional<int32_t> number;
    std::string feature;
};

/// Counts calls and answers those that a command wants to fail. Has a lock of its own: calls come here before they enter the
/// producer.
class Faults
{
public:
    static Faults& Get();

    /// Counts the call. Answers the code that it is told to fail with, or none if it is to run.
    std::optional<GC_ERROR> Meet(const Call& call);

    /// The next `count` calls after `skip` others answer `code`; count 0: all.
    void Add(std::string_view call, GC_ERROR code, uint64_t count, uint64_t skip);
    int64_t Count(std::string_view call) const;
    void Reset();

    /// Refuses the calls that the present habits name. `absent` answers those for what isn't there.
    void FollowHabits(GC_ERROR absent);

private:
    /// Which calls a command speaks of: "GCReadPort", "GCReadPort:Width", "DSGetInfo:9", "DSGetInfo:9-13".
    struct Pattern
    {
        explicit Pattern(std::string_view text);
        bool Fits(const Call& call) const;

        Function function;
        std::optional<int32_t> number; ///< the first one of a range
        int32_t last = 0;
        std::string feature;
    };
    struct Fault
    {
        Pattern calls;
        GC_ERROR code;
        uint64_t skip;
        std::optional<uint64_t> left; ///< how many more calls fail; none if all do
    };
    static constexpr size_t numbers = 96, functions = size_t(Function::Count);

    static size_t Slot(std::optional<int32_t> number);

    std::array<std::array<std::atomic<uint32_t>, numbers>, functions> m_counts{};
    std::atomic<bool> m_hasFaults = false; ///< lets calls skip the lock while no fault is set
    mutable std::mutex m_mutex;            ///< guards what follows
    std::vector<Fault> m_faults;
    std::vector<std::pair<Pattern, GC_ERROR>> m_habits; ///< what the present habits refuse, unless a fault says otherwise
    std::map<std::pair<Function, std::string>, int64_t> m_features; ///< counts of port calls by feature
};

} // namespace Simulator

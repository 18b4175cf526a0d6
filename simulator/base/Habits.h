#pragma once

#include <platform/gentl/GenTL.h>

#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Ways in which other makers' producers lawfully differ from this one. None is on until a command asks for it.
namespace Simulator::Habits {

enum Habit : uint32_t {
    BufferInfo = 1 << 0,
    BareBuffers = 1 << 1,
    Parts = 1 << 2,
    StreamInfo = 1 << 3,
    StreamFeatures = 1 << 4,
    NoLock = 1 << 5,
    BufferLimits = 1 << 6,
    StartFlags = 1 << 7,
    LongIds = 1 << 8,
    SlowUpdate = 1 << 9,
    ControlOnly = 1 << 10,
    NoSerial = 1 << 11,
    PortInfo = 1 << 12,
    StubbornStop = 1 << 13,
    Writer = 1 << 14,
    EventBytes = 1 << 15,
    LargeEvents = 1 << 16,
    Ticks = 1 << 17,
    OwnEvents = 1 << 18,
    FewEvents = 1 << 19,
};

struct Row
{
    std::string_view word; ///< names the habit in a command
    Habit habit;
    std::string_view refused{};          ///< calls that are refused, as the command `fail` names them
    GC_ERROR code = 0;                   ///< their answer; 0: the one that the command has chosen for what isn't there
    std::string_view module{}, absent{}; ///< features that descriptions of this kind of module lack
    bool isUsual = true;                 ///< false: only on when a command names it
};
std::span<const Row> All();

bool Has(Habit habit);
/// Replaces the habits.
void Set(uint32_t habits);

/// Those that are on and make features absent. A description made under others is out of date.
uint32_t ThatHideFeatures();
std::vector<std::string_view> AbsentFeatures(std::string_view module);

/// An ID as clients see it, and the module's own name in it.
std::string GivenId(std::string_view id);
std::string_view OwnId(std::string_view given);

inline constexpr size_t fewestBuffers = 12, mostBuffers = 13;
inline constexpr uint64_t nanosecondsPerTick = 8;

/// A client did what breaks producers with a thread of their own. Counted while the habit Writer is on, and told on stderr.
void NoteBreach(const char* what);
int32_t BreachCount();
void ForgetBreaches();

} // namespace Simulator::Habits

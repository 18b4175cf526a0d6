/*
 * Keeps the simulator's switchable deviations as bits of one atomic word, and a constant table
 * that tells what they refuse or hide. Set replaces the whole word, and the queries combine it
 * with the rows. GivenId pads an ID and OwnId cuts it back, so both must agree on the filling
 * character. Breaches are counted apart from the bits and outlast a change of them until
 * ForgetBreaches.
 */
#include <simulator/base/Habits.h>

#include <simulator/base/Numbers.h>

#include <algorithm>
#include <atomic>
#include <cstdio>

namespace Simulator::Habits {
namespace {

constexpr Row rows[] = {
    {.word = "buffer-info",
     .habit = BufferInfo,
     .refused = "DSGetBufferInfo:4-6 DSGetBufferInfo:8-9 DSGetBufferInfo:12-15 DSGetBufferInfo:17-18 DSGetBufferInfo:22-26 "
                "DSGetBufferInfo:29-1009"},
    {.word = "bare-buffers", .habit = BareBuffers, .refused = "DSGetBufferInfo:2-1009", .isUsual = false},
    {.word = "parts", .habit = Parts, .refused = "DSGetBufferInfo:10-15 DSGetBufferInfo:20-22", .isUsual = false},
    {.word = "stream-info", .habit = StreamInfo, .refused = "DSGetInfo:6-7 DSGetInfo:9-11 DSGetInfo:13"},
    {.word = "stream-features",
     .habit = StreamFeatures,
     .module = "TLDataStream",
     .absent = "StreamBufferCountResult StreamBufferHandlingMode"},
    {.word = "no-lock", .habit = NoLock, .module = "Device", .absent = "TLParamsLocked"},
    {.word = "buffer-limits", .habit = BufferLimits},
    {.word = "start-flags", .habit = StartFlags, .refused = "DSStartAcquisition:1-999999", .code = GC_ERR_INVALID_PARAMETER},
    {.word = "long-ids", .habit = LongIds},
    {.word = "slow-update", .habit = SlowUpdate},
    {.word = "control-only", .habit = ControlOnly, .refused = "IFOpenDevice:1-2", .code = GC_ERR_INVALID_PARAMETER},
    {.word = "no-serial", .habit = NoSerial, .module = "TLDevice", .absent = "DeviceSerialNumber"},
    {.word = "port-info", .habit = PortInfo, .refused = "GCGetPortInfo:7-12"},
    {.word = "stubborn-stop", .habit = StubbornStop, .refused = "DSStopAcquisition:0", .code = GC_ERR_BUSY},
    {.word = "writer", .habit = Writer},
    {.word = "event-bytes", .habit = EventBytes},
    {.word = "large-events", .habit = LargeEvents},
    {.word = "ticks", .habit = Ticks, .refused = "DSGetBufferInfo:28"},
    {.word = "own-events",
     .habit = OwnEvents,
     .refused = "GCRegisterEvent:1001 GCRegisterEvent:1003",
     .code = GC_ERR_NOT_IMPLEMENTED},
    {.word = "few-events", .habit = FewEvents, .refused = "GCRegisterEvent:0 GCRegisterEvent:2-1003", .isUsual = false},
};

constexpr size_t longIdSize = 300;
constexpr char filling = '~'; ///< no module's own name has it

std::atomic<uint32_t> habits;
std::atomic<int32_t> breaches;

} // namespace

std::span<const Row> All() { return rows; }

// The rows are constant, so a reader depends on nothing but this word and the load can be relaxed.
bool Has(Habit habit) { return (habits.load(std::memory_order_relaxed) & habit) != 0; }
void Set(uint32_t wanted) { habits = wanted; }

uint32_t ThatHideFeatures()
{
    // The mask is collected from the rows, so a new row with absent features counts without a
    // change here. With NoLock and Ticks on, the result is NoLock's bit alone, 32.
    uint32_t hiding = 0;
    for (const Row& row : rows) {
        if (!row.absent.empty())
            hiding |= row.habit;
    }
    return habits & hiding;
}

std::vector<std::string_view> AbsentFeatures(std::string_view module)
{
    std::vector<std::string_view> absent;
    for (const Row& row : rows) {
        if (Has(row.habit) && row.module == module) {
            const std::vector<std::string_view> features = SplitNames(row.absent);
            absent.insert(absent.end(), features.begin(), features.end());
        }
    }
    return absent;
}

std::string GivenId(std::string_view id)
{
    std::string given(id);
    // Taking the larger size keeps an ID of more than 300 characters whole, as resize would cut
    // it. One of 20 characters gets 280 fillings.
    if (Has(LongIds))
        given.resize(std::max(longIdSize, given.size()), filling);
    return given;
}

// An ID without filling comes back whole, because find then gives npos. The result is a view into
// the argument and lives no longer than that.
std::string_view OwnId(std::string_view given) { return given.substr(0, given.find(filling)); }

void NoteBreach(const char* what)
{
    if (!Has(Writer))
        return;
    ++breaches;
    std::fprintf(stderr, "Simulated producer: %s\n", what);
}

int32_t BreachCount() { return breaches; }
void ForgetBreaches() { breaches = 0; }

} // namespace Simulator::Habits

/*
 * Keeps the camera's counters entirely in its registers: nothing is stored between calls, and Read
 * derives a counter's status anew from source, value and duration. Count is meant to be called
 * once per exposure and raises the active counters; AreOn tells whether there are any.
 */
#include <simulator/hardware/Counters.h>

#include <algorithm>

namespace Simulator::Counters {
namespace {

enum Status : int64_t { Idle, TriggerWait, Active, Completed };

struct Counter
{
    int64_t value = 0;
    Status status = Idle;
};

// Only the two exposure events count as a source; with another the counter is Idle. A duration of
// 0 sets no end. With a duration of 3, the values 0 to 2 are Active and 3 is Completed, where the
// counter rests.
Counter Read(const Registers& registers, Registers::Selection selection)
{
    const int64_t source = registers.IntegerFor("CounterEventSource", selection);
    const int64_t value = registers.IntegerFor("CounterValue", selection);
    const int64_t duration = registers.IntegerFor("CounterDuration", selection);
    if (source != EntryValue(registers, "CounterEventSource", "ExposureStart") &&
        source != EntryValue(registers, "CounterEventSource", "ExposureEnd"))
        return {value, Idle};
    return {value, duration > 0 && value >= duration ? Completed : Active};
}

} // namespace

void Connect(Registers& registers)
{
    registers.Compute("CounterStatus", [&registers] {
        return int64_t{Read(registers, {{"CounterSelector", registers.Integer("CounterSelector")}}).status};
    });
    registers.React("CounterReset", [&registers] {
        // The old value must be saved before it is cleared. Clearing also makes a completed
        // counter active again.
        registers.Set("CounterValueAtReset", registers.Integer("CounterValue"));
        registers.Set("CounterValue", int64_t{0});
    });
}

bool AreOn(const Registers& registers)
{
    return std::ranges::any_of(EntriesOf(registers, "CounterSelector"), [&](const Entry& counter) {
        return Read(registers, {{"CounterSelector", counter.value}}).status == Active;
    });
}

void Count(Registers& registers)
{
    for (const Entry& entry : EntriesOf(registers, "CounterSelector")) {
        const Registers::Selection selection = {{"CounterSelector", entry.value}};
        const Counter counter = Read(registers, selection);
        if (counter.status == Active)
            registers.SetFor("CounterValue", selection, counter.value + 1);
    }
}

} // namespace Simulator::Counters

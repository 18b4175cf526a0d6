/*
 * Works out the levels of the camera's lines and keeps two views of the user outputs in step: one
 * value per output, and all of them as bits. The levels are computed from mode, source and
 * inverter. A write to either view ends in `follow`, which renews the bits and reports the outputs
 * that went high.
 */
#include <simulator/hardware/Lines.h>

#include <algorithm>

namespace Simulator::Lines {
namespace {

bool IsHigh(const Registers& registers, int64_t line, const std::function<bool(std::string_view)>& hasSignal)
{
    const Registers::Selection selection = {{"LineSelector", line}};
    const bool isInverted = registers.IntegerFor("LineInverter", selection) != 0;
    // An input is low, so only its inverter can make it read as high.
    if (registers.IntegerFor("LineMode", selection) != EntryValue(registers, "LineMode", "Output"))
        return isInverted;
    const std::vector<Entry>& sources = EntriesOf(registers, "LineSource");
    const std::string& source = std::ranges::find(sources, registers.IntegerFor("LineSource", selection), &Entry::value)->name;
    // A source that is also an entry of "UserOutputSelector" is a user's signal. For the others
    // the value is negative, and the camera is asked.
    const int64_t userOutput = EntryValue(registers, "UserOutputSelector", source);
    const bool isHigh =
        userOutput < 0 ? hasSignal(source) : registers.IntegerFor("UserOutputValue", {{"UserOutputSelector", userOutput}}) != 0;
    return isHigh != isInverted;
}

/// One bit for each entry of a selector.
template <class IsSet>
int64_t Bits(const Registers& registers, std::string_view selector, IsSet&& isSet)
{
    // The position of a bit is the entry's value, not its place in the list: entries 0 and 2 alone
    // give 1 + 4 = 5.
    int64_t bits = 0;
    for (const Entry& entry : EntriesOf(registers, selector))
        bits |= int64_t{isSet(entry.value)} << entry.value;
    return bits;
}

} // namespace

void Connect(Registers& registers, std::function<bool(std::string_view)> hasSignal,
             std::function<void(std::string_view)> onSwitchedOn)
{
    const auto isHigh = [&registers, hasSignal = std::move(hasSignal)](int64_t line) {
        return IsHigh(registers, line, hasSignal);
    };
    registers.Compute("LineStatus", [&registers, isHigh] { return int64_t{isHigh(registers.Integer("LineSelector"))}; });
    registers.Compute("LineStatusAll", [&registers, isHigh] { return Bits(registers, "LineSelector", isHigh); });

    const auto outputs = [&registers] {
        return Bits(registers, "UserOutputSelector", [&registers](int64_t output) {
            return registers.IntegerFor("UserOutputValue", {{"UserOutputSelector", output}}) != 0;
        });
    };
    const auto follow = [&registers, outputs, onSwitchedOn = std::move(onSwitchedOn)](int64_t before) {
        const int64_t now = outputs();
        registers.Set("UserOutputValueAll", now);
        for (const Entry& output : EntriesOf(registers, "UserOutputSelector")) {
            // Keeps the bits that are set now and weren't before: from 0101 to 0110, only bit 1 is
            // reported.
            if ((now & ~before) >> output.value & 1)
                onSwitchedOn(output.name);
        }
    };
    // The register with all bits still holds the state before this write, as only `follow` renews
    // it.
    registers.React("UserOutputValue", [&registers, follow] { follow(registers.Integer("UserOutputValueAll")); });
    registers.React("UserOutputValueAll", [&registers, outputs, follow] {
        // Here that register already holds the wanted bits, so the old state must be gathered from
        // the single outputs before the loop changes them.
        const int64_t before = outputs();
        const int64_t wanted = registers.Integer("UserOutputValueAll"), mask = registers.Integer("UserOutputValueAllMask");
        for (const Entry& output : EntriesOf(registers, "UserOutputSelector")) {
            // Outputs outside the mask keep their value: 0011 with wanted 0100 and mask 0110
            // becomes 0101, which `follow` then writes back as the true state.
            if (mask >> output.value & 1)
                registers.SetFor("UserOutputValue", {{"UserOutputSelector", output.value}}, wanted >> output.value & 1);
        }
        follow(before);
    });
}

} // namespace Simulator::Lines

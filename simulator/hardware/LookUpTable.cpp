/*
 * Holds a table of 256 bytes as the text of "LUTValueAll" and shows the entry at "LUTIndex" as
 * "LUTValue". Handlers carry a change of either view to the other.
 */
#include <simulator/hardware/LookUpTable.h>

#include <numeric>

namespace Simulator::LookUpTable {
namespace {

// The remainder keeps the index inside the table.
size_t Selected(const Registers& registers) { return size_t(registers.Integer("LUTIndex")) % size; }

} // namespace

void Connect(Registers& registers)
{
    std::string entries(size, '\0');
    std::iota(entries.begin(), entries.end(), '\0');
    registers.Set("LUTValueAll", entries);

    const auto show = [&registers] {
        // Without uint8_t, a byte of 200 would show as -56 where char is signed.
        registers.Set("LUTValue", int64_t{uint8_t(registers.Text("LUTValueAll")[Selected(registers)])});
    };
    registers.React("LUTIndex", show);
    registers.React("LUTValueAll", show);
    registers.React("LUTValue", [&registers] {
        std::string changed = registers.Text("LUTValueAll");
        changed[Selected(registers)] = char(registers.Integer("LUTValue"));
        registers.Set("LUTValueAll", changed);
    });
}

std::string Entries(const Registers& registers)
{
    return registers.Integer("LUTEnable") ? registers.Text("LUTValueAll") : std::string();
}

} // namespace Simulator::LookUpTable

// Whole descriptions in the manners of different makers, listed and used as a feature browser does.

#include <tests/features/Fixture.h>

#include <platform/features/Chunks.h>
#include <platform/features/Events.h>
#include <platform/features/NodeMapRef.h>
#include <platform/features/Numbers.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// Gives nothing for a node without this interface, so the caller can try integer and float in turn
// and join the results.
template <class Interface>
std::string UnitAndLimits(INode* node)
{
    const CPointer<Interface> number(node);
    if (!number)
        return {};
    std::string text = number->GetUnit().empty() ? "" : " " + number->GetUnit().str();
    // Limits matter only where a value can be set, so a node that is just readable shows its unit
    // alone.
    if (number->GetAccessMode() != RW)
        return text;
    const auto format = [](auto value) { return FormatFloat(double(value)); };
    text += " [" + format(number->GetMin()) + ", " + format(number->GetMax()) + "]";
    // Steps of 0 or 1 are not worth a mention: "by 8" for Width, nothing for BinningHorizontal.
    return number->GetInc() == 0 || number->GetInc() == 1 ? text : text + " by " + format(number->GetInc());
}

std::string AvailableEntries(INode* node)
{
    // Stays empty for a node that is no enumeration, and so does the text.
    node_vector entries;
    if (const CPointer<IEnumeration> enumeration(node); enumeration)
        enumeration->GetEntries(entries);
    std::string text;
    // An entry can't be written, so RO is the mode of one that is available.
    for (INode* entry : entries)
        if (entry->GetAccessMode() == RO)
            text += " |" + CPointer<IEnumEntry>(entry)->GetSymbolic().str();
    return text;
}

/// One line for each feature under this node.
std::string List(INode* node)
{
    // A category has no line of its own; its features are listed in order, to any depth.
    if (const CPointer<ICategory> category(node); category) {
        value_vector features;
        category->GetFeatures(features);
        std::string text;
        for (IValue* feature : features)
            text += List(feature->GetNode());
        return text;
    }
    // Indexed by the access mode, so the order must be that of the enumeration. The last two end
    // in a space because a value follows.
    constexpr const char* modes[] = {" NI", " NA", " WO", " RO ", " RW "};
    const _EAccessMode mode = node->GetAccessMode();
    // The break comes first, which matches expected texts that open with an empty line.
    std::string line = "\n" + node->GetName().str() + modes[int(mode)];
    // Other modes can't be read, so ToString is not tried on them.
    if (mode == RO || mode == RW)
        line += CPointer<IValue>(node)->ToString().str() + UnitAndLimits<IInteger>(node) + UnitAndLimits<IFloat>(node) +
                AvailableEntries(node);
    return line;
}

struct Cameras : testing::Test
{
    void Open(const std::string& file)
    {
        map.LoadXMLFromFile(TEST_DATA "/descriptions/" + file);
        // The port named "Device" in the description is bound to the memory; without it no
        // register could be read.
        map->Connect(&device, "Device");
    }
    // Hex digits in the order of the bytes in memory; they must be well formed, as the result of
    // parsing is used unchecked.
    void Put(std::size_t address, const char* hex) { std::ranges::copy(*ParseBytes(hex), &device.memory[address]); }
    std::string Bytes(std::size_t address, std::size_t length) const
    {
        return FormatBytes({reinterpret_cast<const char*>(&device.memory[address]), length});
    }
    void Set(const char* name, const char* text) { CPointer<IValue>(map->GetNode(name))->FromString(text); }
    // Cuts off the leading line break. It suits a feature, not an empty category, where there
    // would be none to cut.
    std::string Line(const char* name) { return List(map->GetNode(name)).substr(1); }

    // Declared before the map that is connected to it, so it is destroyed later.
    MemoryDevice device;
    CNodeMapRef map;
};

TEST_F(Cameras, WithAHandWrittenDescriptionWork)
{
    // The device memory is filled before the description is opened. Numbers are big-endian here:
    // 00000064 at 0x31C is the GainRaw of 100.
    Put(0x008, "0000003053010203");
    Put(0x024, "c0a80102");
    Put(0x068, "4865726f6e363430");
    Put(0x0E8, "6c656674");
    Put(0x100, "00000f60");
    Put(0x200, "00400280c0000000010c000680000000");
    Put(0x31C, "00000064");
    Put(0x400, "447a000000009c40");
    Put(0x948, "0000000100000000");
    Put(0xD44, "400005dc");
    Open("gige.xml");
    EXPECT_EQ(List(map->GetNode("Root")), R"(
DeviceModelName RO Heron640
DeviceUserID RW left
DeviceTemperature RO -10 °C
DeviceReset WO
Width RW 640 [16, 1216] by 8
OffsetX RW 64 [0, 640] by 2
PixelFormat RW Mono12Packed |Mono8 |Mono12Packed |Raw
PixelSize RO Bpp12 |Bpp8 |Bpp12
ReverseX RW 1
BinningHorizontal RW 2 [1, 4]
GainSelector RW Tap1 |All |Tap1
GainRaw RW 100 [10, 1000]
Gain RW 20 dB [0, 40]
GainAuto RW Off |Off |Once
ExposureTimeAbs RW 1000 us [20, 1e+06]
AcquisitionFrameRateAbs RW 25 Hz [0.5, 100]
TriggerDelay NA
PayloadSize RO 460800
GevMACAddress RO 00:30:53:01:02:03
GevCurrentIPAddress RO 192.168.1.2
GevTimestampValue RO 4294967296
GevSCPSPacketSize RW 1500 [220, 9000] by 4
BalanceRatio NI)");
    EXPECT_EQ(map->GetNode("DeviceControl")->GetToolTip(), "Who <I> am");

    // 1216 is 0x4c0, seen in the first four bytes below. The room for OffsetX shrinks by the same
    // 576 pixels, from 640 to 64.
    Set("Width", "1216");
    Set("PixelFormat", "Raw");
    EXPECT_EQ(Bytes(0x200, 12), "0x004004c0c000000081080001");
    EXPECT_EQ(Line("OffsetX"), "OffsetX RW 64 [0, 64] by 2");
    EXPECT_EQ(Line("PayloadSize"), "PayloadSize RO 583680");
    Set("GainSelector", "All");
    // The gain is 20 * log10(raw / 10), so 6 dB gives 19.95, rounded to 20 or 0x14. It goes to the
    // register of "All" at 0x318; that of Tap1 behind it keeps its 0x64.
    Set("Gain", "6");
    EXPECT_EQ(Bytes(0x318, 8), "0x0000001400000064");
    // While the automatic runs, both it and the gain can be read but not set.
    Set("GainAuto", "Once");
    EXPECT_EQ(Line("GainAuto"), "GainAuto RO Once |Off |Once");
    EXPECT_EQ(map->GetNode("Gain")->GetAccessMode(), RO);
    Set("DeviceReset", "1");
    EXPECT_EQ(Bytes(0x104, 4), "0x80000000");
}

TEST_F(Cameras, WithAGeneratedDescriptionWork)
{
    // This camera is little-endian: 80841e at 0x804 is 0x1e8480, the clock frequency of 2000000.
    Put(0x144, "57313233");
    Put(0x1D8, "0008");
    Put(0x804, "80841e");
    // d007 is 2000, in steps of half a microsecond: an exposure time of 1000.
    Put(0x500, "d007000000000000ff");
    Put(0x510, "000000000000e03f");
    Put(0x520, "02");
    Put(0x538, "04");
    Put(0x550, "0e05");
    // Two table entries of two bytes, 0x0001 and 0x03ff; index 1 shows the second.
    Put(0x600, "0100ff03");
    Open("usb.xml");
    EXPECT_EQ(List(map->GetNode("Root")), R"(
DeviceFamilyName RO Garden birds
DeviceSerialNumber RO W123
DeviceClockFrequency RO 2.00e+06 Hz
ExposureTime RW 1000 µs [10, 1e+06] by 0.5
ExposureAuto RW Off |Off |Once
ExposureMiddle RO 500005.5
Gamma RW 0.500 [0.25, 4]
LineSelector RW Line1 |Line0 |Line1 |Line2
LineInverter RW 1
LineDebouncerTime RW 1.5 [0, 100]
LineSource RW ExposureActive |Off |ExposureActive
Decimation RW 2 [1, 4]
AnalogGain RW 2.5 [1, 2.5]
BlackLevel RW 250 [0, 255]
Sharpness RW -2 [-8, 7]
LUTIndex RW 1 [0, 3]
LUTValue RW 0x3ff [0, 65535]
LUTValueAll RW 0x0100ff0300000000
UserSetLoad RW 0
TestPending RW -5 [-9223372036854775808, 9223372036854775808]
ChunkFrameID NA
ChunkCRC NA
ChunkBlob NA
EventExposureEndTimestamp NA)");

    // 10.5 is 21 steps of 0.5, or 0x15, and the same number appears in the next four bytes too.
    Set("ExposureTime", "10.5");
    EXPECT_EQ(Bytes(0x500, 8), "0x1500000015000000");
    // The gain is backed by an enumeration, so 1.2 ends at the entry "Low".
    Set("AnalogGain", "1.2");
    EXPECT_EQ(Line("N17"), "N17 RW Low |Low |High");
    // The same feature depends on the selected line: Line1 has an inverter, Line2 has none
    // available.
    Set("LineSelector", "Line2");
    EXPECT_EQ(Line("LineInverter"), "LineInverter NA");

    // Twelve bytes of data, then the chunk's ID a5a5a5a5 and its length 0c, which is 12. As the
    // length stands last, the buffer is read from its end, and its exact size matters.
    std::string image = *ParseBytes("070000000900000011000000a5a5a5a50c000000");
    CChunkAdapterU3V chunks(map.Share().get());
    chunks.AttachBuffer(reinterpret_cast<uint8_t*>(image.data()), std::ssize(image));
    EXPECT_EQ(Line("ChunkFrameID"), "ChunkFrameID RO 7");
    EXPECT_EQ(Line("ChunkCRC"), "ChunkCRC RO 17");
    EXPECT_EQ(Line("ChunkBlob"), "ChunkBlob RO 0x070000000900000011000000");

    // The length 0c00 counts the 12 bytes after the header: two reserved, the event ID 0x9001 in
    // two, and the timestamp 0x2a, or 42, in eight.
    const std::string message = *ParseBytes("553356450000000c0c000000000001902a00000000000000");
    CEventAdapterU3V events(map.Share().get());
    events.DeliverMessage(reinterpret_cast<const uint8_t*>(message.data()), uint32_t(message.size()));
    EXPECT_EQ(Line("EventExposureEndTimestamp"), "EventExposureEndTimestamp RO 42");
}

} // namespace

/*
 * Checks how register nodes turn device bytes into values and back, find their address, and use
 * the cache. Each test builds a node tree from a short description over a MemoryDevice, works
 * through the nodes, and compares the result with the device's memory and its counts of reads and
 * writes. Setting the memory directly bypasses the nodes, so a cached value stays old until it is
 * invalidated or the cache is ignored. The order of steps therefore matters: an earlier read or
 * write decides what a later one finds in the cache.
 */
#include <tests/features/Fixture.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// Places the register at 0x10 whatever its kind, which is why the tests prepare and inspect device
// memory from that offset. Further elements passed in more are inserted last, just before the
// closing tag.
std::string Register(const std::string& kind, const std::string& name, int length, const std::string& more = {})
{
    return "<" + kind + " Name=\"" + name + "\"><Address>0x10</Address><Length>" + std::to_string(length) +
           "</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>" + more + "</" + kind + ">";
}

constexpr const char* port = "<Port Name=\"Device\"/>";

// Converts without verification. With ignoreCache set, the text comes from the device even if a
// cached value is valid.
std::string Text(INode* node, bool ignoreCache = false) { return CPointer<IValue>(node)->ToString(false, ignoreCache).str(); }

/// Every kind of register: what the device's bytes read as, and which bytes a text becomes. The device begins with 0x80 81 82 …
TEST(Registers, TurnBytesIntoValuesAndBack)
{
    struct Case
    {
        std::string element;
        const char* reads;
        const char* written;
        // Holds the whole register after the write, so its size must equal the register's length;
        // the check of the following byte relies on that.
        std::vector<uint8_t> bytes;
    };
    const auto little = std::string("<Endianess>LittleEndian</Endianess>");
    const auto big = std::string("<Endianess>BigEndian</Endianess>");
    const auto sign = std::string("<Sign>Signed</Sign>");
    // The masked cases depend on how bits are numbered. Little-endian bytes 80 81 form 0x8180,
    // whose bits 7 to 9 are 011, so 3; writing 0 leaves 0x8000. Big-endian bytes form 0x8081 and
    // bit 0 is the most significant, so bits 7 to 9 are found by shifting right by 6, which gives
    // 2; writing 7 sets 0x1C0 and leaves 0x81C1. LSB and MSB may come in either order.
    const Case cases[] = {
        {Register("IntReg", "A", 1), "128", "255", {0xFF}},
        {Register("IntReg", "A", 1, sign), "-128", "-2", {0xFE}},
        {Register("IntReg", "A", 2, little), "33152", "258", {2, 1}},
        {Register("IntReg", "A", 2, big), "32897", "258", {1, 2}},
        {Register("IntReg", "A", 3, big + sign), "-8355454", "-2", {0xFF, 0xFF, 0xFE}},
        {Register("IntReg", "A", 8, big + "<Representation>HexNumber</Representation>"),
         "0x8081828384858687",
         "0x1",
         {0, 0, 0, 0, 0, 0, 0, 1}},
        {Register("IntReg", "A", 4, big + "<Representation>IPV4Address</Representation>"),
         "128.129.130.131",
         "10.0.0.1",
         {10, 0, 0, 1}},
        {Register("IntReg", "A", 6, big + "<Representation>MACAddress</Representation>"),
         "80:81:82:83:84:85",
         "00:1A:2b:03:04:05",
         {0, 0x1A, 0x2B, 3, 4, 5}},
        {Register("MaskedIntReg", "A", 2, little + "<LSB>7</LSB><MSB>9</MSB>"), "3", "0", {0, 0x80}},
        {Register("MaskedIntReg", "A", 2, little + "<LSB>9</LSB><MSB>7</MSB>" + sign), "3", "-1", {0x80, 0x83}},
        {Register("MaskedIntReg", "A", 2, big + "<LSB>9</LSB><MSB>7</MSB>"), "2", "7", {0x81, 0xC1}},
        {Register("MaskedIntReg", "A", 4, big + "<Bit>0</Bit>"), "1", "0", {0, 0x81, 0x82, 0x83}},
        {Register("MaskedIntReg", "A", 4, little + "<Bit>0</Bit>"), "0", "1", {0x81, 0x81, 0x82, 0x83}},
        {Register("FloatReg", "A", 4, big), "-1.1893597787372423e-38", "1.5", {0x3F, 0xC0, 0, 0}},
        {Register("FloatReg", "A", 8, little),
         "-2.081576000531694e-272",
         "-0.1",
         {0x9A, 0x99, 0x99, 0x99, 0x99, 0x99, 0xB9, 0xBF}},
        {Register("StringReg", "A", 4), "\x80\x81\x82\x83", "ab", {'a', 'b', 0, 0}},
        {Register("Register", "A", 3), "0x808182", "0xA0ff01", {0xA0, 0xFF, 1}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.element);
        MemoryDevice device;
        // Sixteen known bytes reach beyond the longest register, which has eight, so the byte
        // after each register has a predictable value too.
        for (int i = 0; i < 16; ++i)
            device.memory[0x10 + i] = uint8_t(0x80 + i);
        const Tree tree(port + each.element, &device);
        EXPECT_EQ(Text(tree["A"]), each.reads);
        CPointer<IValue>(tree["A"])->FromString(each.written);
        EXPECT_EQ(std::vector<uint8_t>(device.memory.begin() + 0x10, device.memory.begin() + 0x10 + each.bytes.size()),
                  each.bytes);
        // The byte just behind the register must keep its initial value, or the write was too
        // long.
        EXPECT_EQ(device.memory[0x10 + each.bytes.size()], 0x80 + each.bytes.size());
        // Counted after the write, so that only the next conversion is measured. The forced read
        // that follows must give the same text, which proves that the cache and the device agree.
        const int reads = device.reads;
        const std::string cached = Text(tree["A"]);
        EXPECT_EQ(device.reads, reads) << "a write fills the cache";
        EXPECT_EQ(Text(tree["A"], true), cached);
    }
}

TEST(Registers, RefuseWhatDoesNotFitAndLeaveTheDeviceAlone)
{
    struct Case
    {
        std::string element;
        const char* text;
    };
    // Each text just misses what its register can take: 256 exceeds one unsigned byte, 4 needs
    // three bits where bits 4 and 5 offer two, and bit 32 lies outside four bytes, which end at
    // bit 31. Lengths of 9 for an integer and 5 for a float fail whatever the text, and 1e39 is
    // beyond the range of a 4-byte float.
    const Case cases[] = {
        {Register("IntReg", "A", 1), "256"},
        {Register("IntReg", "A", 1, "<Sign>Signed</Sign>"), "-129"},
        {Register("MaskedIntReg", "A", 4, "<LSB>4</LSB><MSB>5</MSB>"), "4"},
        {Register("MaskedIntReg", "A", 4, "<Bit>32</Bit>"), "1"},
        {Register("IntReg", "A", 9), "1"},
        {Register("FloatReg", "A", 4), "1e39"},
        {Register("FloatReg", "A", 5), "1"},
        {Register("StringReg", "A", 4), "abcde"},
        {Register("Register", "A", 4), "0x0102"},
        {Register("Register", "A", 4), "0x0102030x"},
        {Register("IntReg", "A", 4), "12a"},
        {Register("FloatReg", "A", 4), "1,5"},
    };
    // The refusal must not depend on verify: a value that cannot be stored is rejected with
    // verification off as well.
    for (const Case& each : cases)
        for (const bool verify : {true, false}) {
            MemoryDevice device;
            const Tree tree(port + each.element, &device);
            EXPECT_THROW(CPointer<IValue>(tree["A"])->FromString(each.text, verify), GenericException)
                << each.element << each.text;
            // The exception alone isn't enough; it has to come before anything is sent to the
            // device.
            EXPECT_EQ(device.writes, 0);
        }

    MemoryDevice device;
    const Tree tree(port + Register("Register", "A", 4) + Register("Register", "Huge", 1 << 30), &device);
    const CPointer<IRegister> bytes(tree["A"]);
    uint8_t buffer[8] = {1, 2, 3, 4, 5};
    EXPECT_THROW(bytes->Set(buffer, 5), OutOfRangeException);
    // Set insists on exactly the register's length, so 3 bytes fail as 5 do, whereas Get accepts a
    // shorter buffer and refuses only a longer one.
    EXPECT_THROW(bytes->Set(buffer, 3), OutOfRangeException);
    EXPECT_THROW(bytes->Get(buffer, 5), OutOfRangeException);
    bytes->Set(buffer, 4);
    // Filling with 9 makes visible which bytes Get touches: asked for 2, it must leave the third
    // and fourth alone.
    std::fill(std::begin(buffer), std::end(buffer), 9);
    bytes->Get(buffer, 2);
    EXPECT_EQ(std::vector<uint8_t>(buffer, buffer + 4), (std::vector<uint8_t>{1, 2, 9, 9}));
    // The register is 1 GiB long, and even a request for its first 4 bytes must end in an
    // exception.
    EXPECT_THROW(CPointer<IRegister>(tree["Huge"])->Get(buffer, 4), RuntimeException);
}

TEST(Registers, OfChangingLengthMayBeEmpty)
{
    MemoryDevice device;
    const Tree tree(port + std::string(R"(<Integer Name="Count"><Value>0</Value></Integer>
        <Register Name="Data"><Address>0</Address><pLength>Count</pLength><pPort>Device</pPort></Register>
        <IntReg Name="Number"><Address>0</Address><pLength>Count</pLength><pPort>Device</pPort></IntReg>)"),
                    &device);
    // A length of zero is valid for raw bytes, which read as a bare 0x prefix, but an integer
    // can't be made from no bytes. The tree is still built; the error appears only when the number
    // is read.
    EXPECT_EQ(CPointer<IRegister>(tree["Data"])->GetLength(), 0);
    EXPECT_EQ(Text(tree["Data"]), "0x");
    EXPECT_THROW(Text(tree["Number"]), RuntimeException);
}

TEST(Registers, ThatAreHugeAreNotAllKept)
{
    // Six registers of about 15 MiB come to some 90 MiB. They all start at 0x10, so adding i to
    // the length keeps any two from covering the same range.
    constexpr int length = 15 << 20, count = 6;
    std::string elements = port;
    for (int i = 0; i < count; ++i)
        elements += Register("StringReg", "A" + std::to_string(i), length + i);
    MemoryDevice device(2 * length);
    const Tree tree(elements, &device);
    for (int i = 0; i < count; ++i)
        Text(tree[("A" + std::to_string(i)).c_str()]);
    // Only the first and the last register read are checked: the oldest content must have been
    // dropped and the newest kept. How many of those between survive is left open.
    EXPECT_FALSE(CPointer<IValue>(tree["A0"])->IsValueCacheValid());
    EXPECT_TRUE(CPointer<IValue>(tree["A5"])->IsValueCacheValid());
}

TEST(Registers, OfAPortThatSwapsBytesKeepTheirBitNumbers)
{
    MemoryDevice device;
    device.Set<uint16_t>(0x10, 0x8001); // a big-endian device says 0x8001, the transport has turned it round
    const Tree tree("<Port Name=\"Device\"><SwapEndianess>Yes</SwapEndianess></Port>" +
                        Register("IntReg", "Whole", 2, "<Endianess>BigEndian</Endianess>") +
                        Register("MaskedIntReg", "TopBit", 2, "<Endianess>BigEndian</Endianess><Bit>0</Bit>"),
                    &device);
    EXPECT_EQ(Text(tree["Whole"]), "32769");
    // In a big-endian register bit 0 is the most significant, and it stays so although the port
    // swaps the bytes. Clearing it turns 0x8001 into 1; numbering from the other end would leave
    // 0x8000.
    CPointer<IInteger>(tree["TopBit"])->SetValue(0);
    EXPECT_EQ(device.Get<uint16_t>(0x10), 1);
}

TEST(Registers, FindTheirAddress)
{
    MemoryDevice device;
    const std::string common = "<Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>";
    const Tree tree(port + std::string(R"(
        <Integer Name="Base"><Value>0x100</Value></Integer>
        <Integer Name="Selector"><Value>2</Value></Integer>
        <Integer Name="Stride"><Value>0x20</Value></Integer>
        <IntReg Name="Sum"><Address>0x10</Address><Address>0x4</Address><pAddress>Base</pAddress>)") +
                        common + R"(</IntReg>
        <IntReg Name="Indexed"><Address>0x10</Address><pIndex>Selector</pIndex>)" +
                        common + R"(</IntReg>
        <IntReg Name="Strided"><Address>0x10</Address><pIndex pOffset="Stride">Selector</pIndex><pIndex Offset="3">Selector</pIndex>)" +
                        common + R"(</IntReg>
        <IntReg Name="Formula"><Address>0x10</Address><IntSwissKnife><pVariable Name="S">Selector</pVariable><Formula>S * 0x40 + 4</Formula>
            </IntSwissKnife>)" +
                        common + R"(</IntReg>)",
                    &device);
    const auto address = [&](const char* name) { return CPointer<IRegister>(tree[name])->GetAddress(); };
    // Plain addresses and pAddress add up: 0x10 + 0x4 + 0x100. An index without an offset steps by
    // the register's length, 0x10 + 2 * 4. With offsets, each index adds its own product: 0x10 + 2
    // * 0x20 + 2 * 3 = 0x56. The formula's result is added too: 0x10 + 2 * 0x40 + 4 = 0x94.
    EXPECT_EQ(address("Sum"), 0x114);
    EXPECT_EQ(address("Indexed"), 0x18);
    EXPECT_EQ(address("Strided"), 0x56);
    EXPECT_EQ(address("Formula"), 0x94);

    CPointer<IInteger>(tree["Indexed"])->SetValue(5);
    // Moves the register from 0x18 to 0x1C, where the memory is still 0; going back to 2 must find
    // the 5 again.
    CPointer<IInteger>(tree["Selector"])->SetValue(3);
    EXPECT_EQ(Text(tree["Indexed"]), "0") << "the cache belongs to the old address";
    CPointer<IInteger>(tree["Selector"])->SetValue(2);
    EXPECT_EQ(Text(tree["Indexed"]), "5");
}

TEST(Registers, AreCachedAsDescribed)
{
    struct Case
    {
        const char* caching;
        // Both counts are running totals of device reads: this one after the first GetValue
        // following the write, the next after a second GetValue.
        int readsAfterWrite;
        int readsAgain;
    };
    for (const Case& each : {Case{"WriteThrough", 0, 0}, Case{"WriteAround", 1, 1}, Case{"NoCache", 1, 2}}) {
        SCOPED_TRACE(each.caching);
        MemoryDevice device;
        const Tree tree(port + Register("IntReg", "A", 4, "<Cachable>" + std::string(each.caching) + "</Cachable>"), &device);
        const CPointer<IInteger> a(tree["A"]);
        a->SetValue(7);
        EXPECT_EQ(a->IsValueCacheValid(), each.readsAfterWrite == 0);
        EXPECT_EQ(a->GetValue(), 7);
        EXPECT_EQ(device.reads, each.readsAfterWrite);
        // Changes the device behind the node's back. Only NoCache sees the 8 at once; the other
        // two still answer 7 until the cache is ignored or invalidated.
        device.Set<int32_t>(0x10, 8);
        EXPECT_EQ(a->GetValue(), each.readsAgain == 2 ? 8 : 7);
        EXPECT_EQ(device.reads, each.readsAgain);
        EXPECT_EQ(a->GetValue(false, true), 8);
        device.Set<int32_t>(0x10, 9);
        // Without this call the cached modes would still return the 8 fetched by the forced read.
        tree.Map()->InvalidateNodes();
        EXPECT_EQ(a->GetValue(), 9);
    }
}

/// A register full of flags, one of which the device clears by itself, and a write-only register behind the address of a status.
constexpr const char* flags = R"(
    <StructReg Comment="Flags"><Address>0x10</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>
        <StructEntry Name="Enable"><Bit>0</Bit></StructEntry>
        <StructEntry Name="Start"><Bit>1</Bit><Cachable>NoCache</Cachable></StructEntry>
        <StructEntry Name="Level"><LSB>8</LSB><MSB>15</MSB><ToolTip>Own tip</ToolTip></StructEntry>
    </StructReg>
    <MaskedIntReg Name="Control"><Address>0x20</Address><Length>4</Length><AccessMode>WO</AccessMode><pPort>Device</pPort><Bit>4</Bit></MaskedIntReg>
    <MaskedIntReg Name="Mode"><Address>0x20</Address><Length>4</Length><AccessMode>WO</AccessMode><pPort>Device</pPort><Bit>5</Bit></MaskedIntReg>
    <IntReg Name="Status"><Address>0x20</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>)";

TEST(Registers, FullOfFlagsAreReadOnceAndChangedBitByBit)
{
    MemoryDevice device;
    device.Set<uint32_t>(0x10, 0xFF0503);
    const Tree tree(std::string(port) + flags, &device);
    const CPointer<IInteger> enable(tree["Enable"]), start(tree["Start"]), level(tree["Level"]);
    EXPECT_EQ(enable->GetValue(), 1);
    EXPECT_EQ(level->GetValue(), 5);
    // Enable and Level are parts of one register, so the read for the first also serves the
    // second.
    EXPECT_EQ(device.reads, 1);
    EXPECT_EQ(tree["Level"]->GetToolTip(), "Own tip");

    start->SetValue(1);
    device.Set<uint32_t>(0x10, 0xFF0501); // the device has started
    // Start isn't cachable, so the neighbouring bits must be fetched afresh before Level is merged
    // in. Old bits would give 0xFF0603 instead of 0xFF0601; the upper 0xFF has to survive in
    // either case.
    level->SetValue(6);
    EXPECT_EQ(device.Get<uint32_t>(0x10), 0xFF0601u) << "an old flag written back would start it again";
    EXPECT_EQ(start->GetValue(), 0);
}

TEST(Registers, ThatCannotBeReadRememberTheirOtherBits)
{
    MemoryDevice device;
    device.Set<uint32_t>(0x20, 0xFFFF);
    const Tree tree(std::string(port) + flags, &device);
    // Reading Status first brings 0xFFFF from the same address into play, so the following writes
    // show whether its bits leak into the write-only register.
    EXPECT_EQ(Text(tree["Status"]), "65535");
    const int reads = device.reads;
    CPointer<IInteger>(tree["Control"])->SetValue(1);
    EXPECT_EQ(device.Get<uint32_t>(0x20), 0x10u) << "the status isn't what was written";
    // The other bits come from what was last written, not from the device: Control left 0x10, and
    // bit 5 adds 0x20 to make 0x30. With nothing written before, they count as 0.
    CPointer<IInteger>(tree["Mode"])->SetValue(1);
    EXPECT_EQ(device.Get<uint32_t>(0x20), 0x30u);
    EXPECT_EQ(device.reads, reads);
    EXPECT_THROW(CPointer<IInteger>(tree["Mode"])->GetValue(), AccessException);
}

} // namespace

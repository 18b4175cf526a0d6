/*
 * Saves the settings of simulated cameras in a CFeatureBag, loads them into the same or another
 * camera, and compares registers, return values and error lines. A typical test fills a
 * MemoryDevice, builds a Tree of XML elements on it, calls StoreToBag, and then LoadFromBag on a
 * Tree with a device of its own. The hooks onRead and onWrite play the camera's part: they refuse
 * an access or change registers behind the node map. A bag is two parallel lists, names and
 * values, in which a selector's entry must precede the settings it leads to.
 */
#include <tests/features/Fixture.h>

#include <platform/features/FeatureBag.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>
#include <locale>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

/// A camera: gain per channel, a width that leaves room for the offset, an exposure time shown with one digit.
/// The offset comes before the width on which its limit depends.
std::string Camera(int maxWidth, const char* channels)
{
    // GainRegister adds its formula to its address, so the gains stand at 100, 108 and 116 for the
    // channels 0, 1 and 2. Its pInvalidator drops the cached gain when the selector moves; without
    // it the value of one channel could be taken for that of the next. Temperature is read-only
    // and Reset is a command: both are marked Streamable, yet neither can be loaded as a setting.
    return R"(
    <Port Name="Device"/>
    <Enumeration Name="GainSelector"><Streamable>Yes</Streamable>)" +
           std::string(channels) + R"(<pValue>GainSelectorRegister</pValue><pSelected>Gain</pSelected></Enumeration>
    <IntReg Name="GainSelectorRegister"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Float Name="Gain"><Streamable>Yes</Streamable><pValue>GainRegister</pValue></Float>
    <FloatReg Name="GainRegister"><Address>100</Address><IntSwissKnife Name="GainAddress">
        <pVariable Name="CHANNEL">GainSelectorRegister</pVariable><Formula>CHANNEL * 8</Formula></IntSwissKnife>
        <Length>8</Length><AccessMode>RW</AccessMode><pPort>Device</pPort><pInvalidator>GainSelector</pInvalidator></FloatReg>
    <Integer Name="OffsetX"><Streamable>Yes</Streamable><pValue>OffsetRegister</pValue><Min>0</Min><pMax>OffsetMax</pMax></Integer>
    <IntReg Name="OffsetRegister"><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <IntSwissKnife Name="OffsetMax"><pVariable Name="WIDTH">WidthRegister</pVariable><Formula>1000 - WIDTH</Formula></IntSwissKnife>
    <Integer Name="Width"><Streamable>Yes</Streamable><pValue>WidthRegister</pValue><Min>1</Min><Max>)" +
           std::to_string(maxWidth) + R"(</Max></Integer>
    <IntReg Name="WidthRegister"><Address>12</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Float Name="ExposureTime"><Streamable>Yes</Streamable><pValue>ExposureRegister</pValue>
        <DisplayNotation>Fixed</DisplayNotation><DisplayPrecision>1</DisplayPrecision></Float>
    <FloatReg Name="ExposureRegister"><Address>16</Address><Length>8</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></FloatReg>
    <StringReg Name="UserName"><Streamable>Yes</Streamable><Address>32</Address><Length>32</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></StringReg>
    <IntReg Name="Temperature"><Streamable>Yes</Streamable><Address>64</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <Command Name="Reset"><Streamable>Yes</Streamable><pValue>ResetRegister</pValue><CommandValue>1</CommandValue></Command>
    <IntReg Name="ResetRegister"><Address>68</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>)";
}

// The entry values are the CHANNEL of the address formula: Green is 1, so its gain stands at 100 +
// 1 * 8 = 108.
constexpr const char* allChannels =
    R"(<EnumEntry Name="Red"><Value>0</Value></EnumEntry><EnumEntry Name="Green"><Value>1</Value></EnumEntry>
    <EnumEntry Name="Blue"><Value>2</Value></EnumEntry>)";
// Blue keeps the value 2 although Green is missing, so its gain is still at 116 and the place at
// 108 can't be selected.
constexpr const char* twoChannels =
    R"(<EnumEntry Name="Red"><Value>0</Value></EnumEntry><EnumEntry Name="Blue"><Value>2</Value></EnumEntry>)";

// Under this facet a stream writes 12345.5 as 12.345,5. Numbers in a bag must neither be written
// nor read that way, or a bag saved under one locale would fail under another.
struct CommaDecimals : std::numpunct<char>
{
    char do_decimal_point() const override { return ','; }
    char do_thousands_sep() const override { return '.'; }
    std::string do_grouping() const override { return "\3"; }
};

// The source camera has distinct values in its settings, and the target differs from it, so equal
// memories after loading show that the values really went across.
struct FeatureBags : testing::Test
{
    FeatureBags()
    {
        // The selector starts on neither the first nor the last channel, so a walk through the
        // channels that doesn't return to the start is noticed.
        source.Set<int32_t>(0, 1); // Green
        // 900 is the highest offset that a width of 100 allows, as OffsetMax is 1000 - 100.
        source.Set<int32_t>(8, 900);
        source.Set<int32_t>(12, 100);
        // The feature displays one digit after the point, which would make 12345.7 of this. The
        // bag has to keep enough digits to give back the same double.
        source.Set(16, 12345.678901234567);
        // The comma and the point would show if text were treated like a number under another
        // locale. With its terminator it takes 10 of the 32 bytes of the register.
        std::strcpy(reinterpret_cast<char*>(&source.memory[32]), "left, 1.5");
        // Red gets 0.1 at 100, Green 1.1 at 108 and Blue 2.1 at 116.
        for (int channel = 0; channel < 3; ++channel)
            source.Set(100 + 8 * channel, 0.1 + channel);
        // OffsetX comes first in the bag, and its limit here is 1000 - 1000 = 0, so 900 can't be
        // set until Width has become 100. Loading has to come back to the offset after the width.
        target.Set<int32_t>(12, 1000); // leaves no room for an offset
    }
    // The global locale belongs to the whole process, so a test that changes it would otherwise
    // influence those that run after it.
    ~FeatureBags() override { std::locale::global(std::locale::classic()); }

    // The devices are declared before the tree because it keeps a plain pointer to its device;
    // members are destroyed in reverse order, so the tree goes first.
    MemoryDevice source{256}, target{256};
    Tree camera{Camera(1000, allChannels), &source};
};

// A round trip through two cameras: the bag of the first is loaded into the second, and a bag
// saved from the second must equal it.
TEST_F(FeatureBags, GiveASecondCameraTheSameSettingsUnderAnyLocale)
{
    // The locale takes ownership of the facet, so nothing here deletes it.
    std::locale::global(std::locale(std::locale::classic(), new CommaDecimals));
    // Saving moves GainSelector on the camera itself to reach the three gains. The copy shows
    // whether the register at 0 is 1 again and whether the Reset register at 68 is still 0.
    const auto before = source.memory;
    CFeatureBag bag;
    EXPECT_EQ(bag.StoreToBag(camera.Map()), 12);
    EXPECT_EQ(source.memory, before) << "selectors are back where they were, nothing was executed";

    Tree second(Camera(1000, allChannels), &target);
    gcstring_vector errors;
    // The message is evaluated only when the expectation fails, so at(0) isn't reached with an
    // empty list after a success.
    EXPECT_TRUE(bag.LoadFromBag(second.Map(), true, &errors)) << errors.at(0).str();
    EXPECT_EQ(target.memory, source.memory);

    CFeatureBag again;
    again.StoreToBag(second.Map());
    EXPECT_TRUE(again == bag);
    // The second argument limits the number of entries. The bag was full before this call, so a
    // size of 3 also shows that storing replaces the old content instead of adding to it.
    EXPECT_EQ(again.StoreToBag(second.Map(), 3), 3);
    EXPECT_EQ(again.Values().size(), 3u);
    EXPECT_FALSE(again == bag);
}

// Entries that can't be set are reported by name, in the order of the bag, and don't keep the
// others from being loaded.
TEST_F(FeatureBags, NameWhatDoesNotFitAndSetTheRest)
{
    CFeatureBag bag;
    bag.StoreToBag(camera.Map());
    // Names and values belong together by their position, so both lists get three entries at the
    // same place.
    bag.Names().insert(bag.Names().begin(), {"NoSuchFeature", "Reset", "Temperature"});
    bag.Values().insert(bag.Values().begin(), {"1", "1", "20"});

    // Two saved things don't fit this camera: a Width of 100 exceeds the maximum of 50, and Green
    // is no entry of GainSelector.
    Tree second(Camera(50, twoChannels), &target);
    // With a width of 50 the offset may go up to 950, so 900 fits although Width itself fails. The
    // fixture's 1000 would make OffsetX fail too.
    target.Set<int32_t>(12, 50);
    gcstring_vector errors;
    EXPECT_FALSE(bag.LoadFromBag(second.Map(), true, &errors));
    std::vector<std::string> failed;
    // An error line starts with the name of the feature and a colon; the reason after it isn't
    // compared here.
    for (const gcstring& error : errors)
        failed.push_back(error.str().substr(0, error.str().find(':')));
    EXPECT_EQ(failed, (std::vector<std::string>{"NoSuchFeature", "Reset", "Temperature", "GainSelector", "Gain", "Width"}));
    // Once the selector has refused Green it still stands on another channel. Green's 1.1 must be
    // skipped then, or it would overwrite the gain of Red or Blue.
    EXPECT_EQ(target.Get<double>(100), 0.1);
    EXPECT_EQ(target.Get<double>(108), 0.0) << "Green's gain went nowhere";
    EXPECT_EQ(target.Get<double>(116), 2.1);
    EXPECT_EQ(target.Get<int32_t>(8), 900);
    EXPECT_EQ(target.Get<double>(16), source.Get<double>(16));
    EXPECT_EQ(target.Get<int32_t>(68), 0) << "loading executes nothing";
}

// A camera may accept a value and round it. Only a load that verifies notices this; the last line
// loads without verifying and succeeds with the same camera.
TEST_F(FeatureBags, TellWhenTheCameraKeepsAnotherValue)
{
    CFeatureBag bag;
    bag.StoreToBag(camera.Map());
    // The hook runs after the written bytes are in memory, so it replaces them. Set doesn't call
    // the hook again, so there is no recursion.
    target.onWrite = [&](int64_t address) {
        if (address == 16)
            target.Set(16, 12345.0); // the exposure time has steps
    };
    Tree second(Camera(1000, allChannels), &target);
    gcstring_vector errors;
    EXPECT_FALSE(bag.LoadFromBag(second.Map(), true, &errors));
    ASSERT_EQ(errors.size(), 1u);
    // The line gives the saved value with all its digits, not with the single one of
    // DisplayPrecision; otherwise a small difference would be invisible.
    EXPECT_EQ(errors[0], "ExposureTime: It was set to 12345.678901234567 and reads 12345");
    EXPECT_TRUE(bag.LoadFromBag(second.Map(), false));
}

// One refused register costs one setting, but a camera that refuses everything ends the load with
// the exception itself.
TEST_F(FeatureBags, CarryOnAfterARefusedRegisterButNotWithoutACamera)
{
    CFeatureBag bag;
    bag.StoreToBag(camera.Map());
    Tree second(Camera(1000, allChannels), &target);
    gcstring_vector errors;
    target.onWrite = [&](int64_t address) {
        if (address == 12)
            throw std::runtime_error("refused");
    };
    EXPECT_FALSE(bag.LoadFromBag(second.Map(), false, &errors));
    EXPECT_EQ(errors.at(0), "Width: refused");
    // ExposureTime comes after Width in the description, so its value shows that loading went on
    // after the refusal.
    EXPECT_EQ(target.Get<double>(16), source.Get<double>(16));

    // The device counts an access before it calls the hook, so refused accesses are counted as
    // well.
    target.reads = target.writes = 0;
    // One function serves both hooks, so from here on each access to the device throws.
    target.onRead = target.onWrite = [](int64_t) { throw std::runtime_error("gone"); };
    EXPECT_THROW(bag.LoadFromBag(second.Map(), false, &errors), std::runtime_error);
    EXPECT_LT(target.reads + target.writes, 20) << "each may cost a time-out";
    EXPECT_THROW(bag.LoadFromBag(nullptr), InvalidArgumentException);
}

// Keeps the order and repeated names, so a test can set the same feature twice.
CFeatureBag BagOf(std::initializer_list<std::pair<const char*, const char*>> entries)
{
    CFeatureBag bag;
    for (const auto& [name, value] : entries) {
        bag.Names().emplace_back(name);
        bag.Values().emplace_back(value);
    }
    return bag;
}

// Checks that values are compared with the final state of the camera, not right after each write,
// since a later write may change an earlier setting.
TEST(LoadedSettings, AreComparedAfterTheLastWrite)
{
    // The enumerators serve as register addresses, 4 bytes apart.
    enum Address { A = 0, B = 4, End = 8 };
    // In the first case writing B = 20 turns A from 10 into 3, and writing A once more mends it.
    // In the second, 4 - at is the address of the other register, so setting A again spoils B and
    // one of them stays wrong. In the third, the command at the end changes A after the last
    // setting was written, so the comparison has to come after that command.
    const struct
    {
        const char* name;
        void (*react)(MemoryDevice&, int64_t address);
        const char* problem;
    } cases[] = {
        {"B clips A", [](MemoryDevice& device, int64_t at) { at == B ? device.Set(A, 3) : void(); }, ""},
        {"each undoes the other", [](MemoryDevice& device, int64_t at) { at != End ? device.Set(A + B - at, 3) : void(); },
         "B: It was set to 20 and reads 3"},
        {"the end of loading clips A", [](MemoryDevice& device, int64_t at) { at == End ? device.Set(A, 3) : void(); },
         "A: It was set to 10 and reads 3"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        MemoryDevice device;
        device.onWrite = [&](int64_t address) { each.react(device, address); };
        // End can only be written, and it isn't in the bag: it is written because loading executes
        // DeviceRegistersStreamingEnd when it is done.
        const Tree tree(
            "<Port Name='Device'/>" + RegisterAt(A, "A") + RegisterAt(B, "B") +
                RegisterAt(End, "End", "<AccessMode>WO</AccessMode>") +
                "<Command Name='DeviceRegistersStreamingEnd'><pValue>End</pValue><CommandValue>1</CommandValue></Command>",
            &device);
        gcstring_vector errors;
        // A is in the bag twice. The later 10 is the value that counts, as the error line in the
        // third case shows; 5 is only a step on the way.
        const bool isAsSaved = BagOf({{"A", "5"}, {"A", "10"}, {"B", "20"}}).LoadFromBag(tree.Map(), true, &errors);
        EXPECT_EQ(isAsSaved, device.Get<int32_t>(A) == 10 && device.Get<int32_t>(B) == 20);
        // An empty problem stands for no error line at all, not for one empty line.
        EXPECT_EQ(errors, *each.problem ? gcstring_vector{each.problem} : gcstring_vector{});
    }
}

// The comparison goes by value and not by text: 0x10 reads back as 16, and 0.1 in a 4-byte float
// reads back as about 0.1000000015, which is the nearest that the register can hold.
TEST(LoadedSettings, AreTheSameInAnotherNotation)
{
    const std::string fine = "<FloatReg Name='Float'><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode>"
                             "<pPort>Device</pPort></FloatReg>";
    MemoryDevice device;
    const Tree tree("<Port Name='Device'/>" + RegisterAt(0, "Integer") + fine, &device);
    gcstring_vector errors;
    EXPECT_TRUE(BagOf({{"Integer", "0x10"}, {"Float", "0.1"}}).LoadFromBag(tree.Map(), true, &errors)) << errors[0].str();
    EXPECT_EQ(device.Get<int32_t>(0), 16);
    EXPECT_EQ(device.Get<float>(8), 0.1F);
}

// A tolerance that grows with the value read would become infinite here and let 5 pass as equal.
// No second argument is given, so this also shows that loading verifies by default.
TEST(LoadedSettings, DifferFromAnInfiniteValue)
{
    MemoryDevice device;
    device.onWrite = [&](int64_t) { device.Set(0, std::numeric_limits<float>::infinity()); };
    const Tree tree("<Port Name='Device'/>" + RegisterAt(0, "Distance", "", "FloatReg"), &device);
    EXPECT_FALSE(BagOf({{"Distance", "5"}}).LoadFromBag(tree.Map()));
}

// The callback replaces both lists of the bag in the middle of the load. Loading must therefore
// not walk through the bag's own lists, and must go on with the values it had at the start, not
// with the half-loaded ones the callback saves.
TEST_F(FeatureBags, MayBeFilledAnewByACallbackWhileTheyAreLoaded)
{
    CFeatureBag bag;
    bag.StoreToBag(camera.Map());
    Tree second(Camera(1000, allChannels), &target);
    // Inside the lock means in the middle of writing Width, while later entries are still to come.
    OnChange(second["Width"], _ECallbackType::InsideLock, [&] { bag.StoreToBag(second.Map()); });
    EXPECT_TRUE(bag.LoadFromBag(second.Map()));
    EXPECT_EQ(target.memory, source.memory);
}

// The gains are loaded before the exposure time, which then sets Blue's back to 0. To mend it,
// loading has to select Blue again, write 2.1 and leave the selector on Green, as the comparison
// of the whole memory demands.
TEST_F(FeatureBags, MendAFeatureUnderItsOwnSelector)
{
    CFeatureBag bag;
    bag.StoreToBag(camera.Map());
    target.onWrite = [&](int64_t address) {
        if (address == 16)
            target.Set(116, 0.0); // the exposure time resets the blue gain
    };
    Tree second(Camera(1000, allChannels), &target);
    EXPECT_TRUE(bag.LoadFromBag(second.Map()));
    EXPECT_EQ(target.memory, source.memory);
}

/// A setting with one register for each place of its selectors: `places` has the elements that lead there.
std::string Selected(const std::string& name, int address, const std::string& places, const std::string& more = "")
{
    // The elements in more belong to the feature and those in places to its register. Only the
    // feature is marked Streamable, so the register isn't saved a second time.
    return "<Integer Name='" + name + "'><Streamable>Yes</Streamable>" + more + "<pValue>" + name +
           "Register</pValue></Integer>" + RegisterAt(address, name + "Register", places);
}

std::string Selector(const std::string& name, int address, const std::string& entries, const std::string& more = "",
                     const std::string& places = "")
{
    // Unlike Selected, this adds no Streamable mark by itself; a selector that is to be a setting
    // too gets it through more.
    return "<Enumeration Name='" + name + "'>" + more + entries + "<pValue>" + name + "Register</pValue></Enumeration>" +
           RegisterAt(address, name + "Register", places);
}

// These strings are used to initialise strobes and oddCameras below. Globals of one source file
// are initialised in their order, so they have to stay above them.
const std::string red = "<EnumEntry Name='Red'><Value>0</Value></EnumEntry>";
const std::string green = "<EnumEntry Name='Green'><Value>1</Value></EnumEntry>";
const std::string blue = "<EnumEntry Name='Blue'><Value>2</Value></EnumEntry>";
// Adds 4 times the colour to an address: a setting at 32 has Red at 32, Green at 36 and Blue at
// 40. The camera needs a selector named Colour, whose register this refers to.
const std::string byColour = "<pIndex Offset='4'>ColourRegister</pIndex>";

/// A camera may lock a value while it finds it by itself.
TEST(LoadedSettings, SwitchAnAutomaticOnAndOff)
{
    // ExposureTime is locked while ExposureAuto is 1 and comes before it. If the target's
    // automatic is on and the saved one was off, the time can only be set after the automatic has
    // been switched off.
    enum Address { Time = 32, Auto = 36 };
    const std::string elements = "<Port Name='Device'/>" +
                                 Selected("ExposureTime", Time, "", "<pIsLocked>ExposureAuto</pIsLocked>") +
                                 Selected("ExposureAuto", Auto, "");
    for (const bool wasOn : {false, true})
        for (const bool isOn : {false, true})
            for (const bool verify : {false, true}) {
                SCOPED_TRACE(testing::Message() << wasOn << isOn << verify);
                MemoryDevice source, target;
                source.Set<int32_t>(Time, 5000);
                source.Set<int32_t>(Auto, wasOn);
                target.Set<int32_t>(Auto, isOn);
                // With the automatic on, each read of any register raises the time by 1, before
                // the value is handed out. Two reads never agree then, so verifying must not
                // complain about a value that the camera itself controls.
                target.onRead = [&](int64_t) { target.Set(Time, target.Get<int32_t>(Time) + target.Get<int32_t>(Auto)); };
                const Tree from(elements, &source), to(elements, &target);
                CFeatureBag bag;
                gcstring_vector errors;
                bag.StoreToBag(from.Map());
                EXPECT_TRUE(bag.LoadFromBag(to.Map(), verify, &errors)) << errors.at(0).str();
                EXPECT_EQ(target.Get<int32_t>(Auto), wasOn);
                // Only with the automatic off does the time have to be the saved 5000; otherwise
                // the camera chooses it.
                EXPECT_TRUE(wasOn || target.Get<int32_t>(Time) == 5000);
            }
}

/// In the manners of real makers. Selectors stand at the addresses below 32, settings behind them.
struct OddCamera
{
    const char* name;
    std::string elements;
    // The rest of the memory is 0. After loading, the whole memory has to be like this again.
    std::vector<std::pair<int, int>> registers; ///< address and value
    std::vector<const char*> errors = {};       ///< what can't be saved
    // No register stands at -1, so by default none is refused.
    int refused = -1;                           ///< a register that can't be read
};

const std::string strobes =
    Selector("StrobeSelector", 0, red + green, "<pIsAvailable>IsOutput</pIsAvailable><pSelected>LineSelector</pSelected>") +
    Selector("LineSelector", 4, red + green + blue,
             "<Streamable>Yes</Streamable><pSelected>IsOutputFeature</pSelected><pSelected>Duration</pSelected>") +
    Selected("IsOutputFeature", 32, "<pIndex Offset='4'>LineSelectorRegister</pIndex>") +
    Selected("Duration", 64, "<pIndex Offset='8'>LineSelectorRegister</pIndex><pIndex Offset='4'>StrobeSelectorRegister</pIndex>",
             "<pIsAvailable>IsOutput</pIsAvailable>") +
    "<IntSwissKnife Name='IsOutput'><pVariable "
    "Name='OUT'>IsOutputFeatureRegister</pVariable><Formula>OUT</Formula></IntSwissKnife>";

// A selector that starts at 3 with a maximum of 2, or at 7 without such an entry, has to be back
// at that number after saving. The five bits share the refused register at 36 but aren't marked
// Streamable, so no error is expected for them. Offset depends on Colour without being named by
// it, and has its value at 68, under the current Green. In the last camera Bank moves the register
// of Colour from 4 to 8 and adds 16 to Gain: bank 1 with Blue is 32 + 8 + 16 = 56.
const OddCamera oddCameras[] = {
    {"a selector is available only for outputs, and an output is selected", strobes, {{0, 1}, {4, 1}, {36, 1}, {40, 1}, {72, 5}}},
    {"the same, and an input is selected", strobes, {{0, 1}, {4, 0}, {36, 1}, {40, 1}, {72, 5}, {76, 6}}},
    {"the selected entry has gone",
     Selector("Colour", 0, red + "<EnumEntry Name='Green'><pIsAvailable>Two</pIsAvailable><Value>1</Value></EnumEntry>",
              "<Streamable>Yes</Streamable><pSelected>Gain</pSelected>") +
         "<Integer Name='Two'><Value>0</Value></Integer>" + Selected("Gain", 32, byColour) + Selected("Width", 64, ""),
     {{0, 1}, {32, 7}, {36, 8}, {64, 9}}},
    {"the selector stands beyond its limits",
     "<Integer "
     "Name='Colour'><Streamable>Yes</Streamable><pValue>ColourRegister</pValue><Max>2</Max><pSelected>Gain</pSelected></"
     "Integer>" +
         RegisterAt(0, "ColourRegister") + Selected("Gain", 32, byColour),
     {{0, 3}, {32, 7}, {36, 8}, {40, 9}}},
    {"the selector stands on no entry",
     Selector("Colour", 0, red + green, "<pSelected>Gain</pSelected>") + Selected("Gain", 32, byColour),
     {{0, 7}, {32, 7}, {36, 8}}},
    {"a register can't be read",
     Selector("Colour", 0, red + green + blue, "<pSelected>Gain</pSelected>") + Selected("Gain", 32, byColour) +
         Selected("Height", 64, "") + Selected("Width", 68, ""),
     {{0, 1}, {32, 7}, {40, 9}, {68, 5}},
     {"Gain: refused"},
     36},
    {"the first registers are bits of one that can't be read",
     "<StructReg><Address>36</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>"
     "<StructEntry Name='Bit0'><Bit>0</Bit></StructEntry><StructEntry Name='Bit1'><Bit>1</Bit></StructEntry>"
     "<StructEntry Name='Bit2'><Bit>2</Bit></StructEntry><StructEntry Name='Bit3'><Bit>3</Bit></StructEntry>"
     "<StructEntry Name='Bit4'><Bit>4</Bit></StructEntry></StructReg>" +
         Selected("Width", 64, ""),
     {{64, 5}},
     {},
     36},
    {"a setting doesn't name its selector",
     Selector("Colour", 0, red + green + blue, "<pSelected>Gain</pSelected>") + Selected("Gain", 32, byColour) +
         Selected("Offset", 64, byColour),
     {{0, 1}, {32, 7}, {36, 8}, {40, 9}, {68, 2}}},
    {"a selector has a setting of its own under each of another",
     Selector("Bank", 0, red + green, "<pSelected>Colour</pSelected>") +
         Selector("Colour", 4, red + green + blue, "<pSelected>Gain</pSelected>", "<pIndex Offset='4'>BankRegister</pIndex>") +
         Selected("Gain", 32, byColour + "<pIndex Offset='16'>BankRegister</pIndex>"),
     {{0, 1}, {4, 1}, {8, 0}, {32, 1}, {36, 2}, {40, 3}, {48, 4}, {52, 5}, {56, 6}}},
};

// Each camera is saved, loaded unchanged and loaded again after its settings were spoilt; its
// memory must be the same each time.
TEST(SettingsOfOddCameras, AreSavedAndComeBack)
{
    for (const OddCamera& odd : oddCameras) {
        SCOPED_TRACE(odd.name);
        MemoryDevice device(128);
        for (const auto& [address, value] : odd.registers)
            device.Set<int32_t>(address, value);
        const auto before = device.memory;
        device.onRead = [&](int64_t address) {
            if (address == odd.refused)
                throw std::runtime_error("refused");
        };
        const Tree tree("<Port Name='Device'/>" + odd.elements, &device);

        CFeatureBag bag;
        gcstring_vector errors;
        ASSERT_NO_THROW(bag.StoreToBag(tree.Map(), -1, &errors));
        // A Gain that fails under one colour gives one line, while its values under the other
        // colours are still saved.
        EXPECT_EQ(errors, gcstring_vector(odd.errors.begin(), odd.errors.end()));
        EXPECT_EQ(device.memory, before) << "saving has moved something for good";

        // Selectors may move during a load, but a setting that already has the saved value must
        // not be written again.
        device.onWrite = [](int64_t address) { EXPECT_LT(address, 32) << "was written though it was as saved"; };
        errors.clear();
        EXPECT_TRUE(bag.LoadFromBag(tree.Map(), true, &errors)) << errors.at(0).str();
        EXPECT_EQ(device.memory, before);

        device.onWrite = nullptr;
        // The register at 36 is left out: two cameras refuse to read it, and in another it belongs
        // to an entry that isn't available. Registers at 0 are skipped, so an input line of the
        // strobe camera doesn't become an output.
        for (const int address : {32, 40, 48, 56, 64, 68, 72, 76})
            if (device.Get<int32_t>(address) != 0)
                device.Set<int32_t>(address, 99);
        // The 99s went into memory past the node map. Values still cached from the last load would
        // hide them, and the load would find nothing to do.
        tree.Map()->InvalidateNodes();
        EXPECT_TRUE(bag.LoadFromBag(tree.Map(), true, &errors)) << errors.at(0).str();
        EXPECT_EQ(device.memory, before);
    }
}

/// Settings go from one camera to another whose selectors and settings stand elsewhere.
TEST(SettingsOfOddCameras, ComeToACameraThatStandsElsewhere)
{
    using Registers = std::vector<std::pair<int, int>>;
    const std::string colour = Selector("Colour", 0, red + green + blue, "<pSelected>Gain</pSelected>");
    // With 1 at 32 and -5 at 36 the little-endian value is 0xFFFFFFFB00000001. As a signed number
    // that is -21474836479, and it has to survive as text.
    const std::string mask = "<IntReg Name='Mask'><Streamable>Yes</Streamable><Address>32</Address><Length>8</Length>"
                             "<AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>";
    // In the bank camera, Colour can be moved only while Bank is 1, yet the Gain to restore
    // belongs to bank 0, so loading needs both places and ends at 1. Where Offset comes before
    // Colour, the target stands on Blue: written at once, the 2 would land at 72 instead of 68. As
    // a signed number the maximum of the last case is -1, below its minimum of 0, so a signed
    // range check would refuse the value.
    const struct
    {
        const char* name;
        std::string elements;
        // Addresses that aren't in loaded aren't compared. An address may be listed because it
        // must keep the target's own value, like the 3 at 72 for Offset under Blue.
        Registers source, target, loaded;
    } cases[] = {
        {"saved with an input selected, loaded with an output selected",
         strobes,
         {{0, 1}, {4, 0}, {36, 1}, {40, 1}, {72, 5}, {76, 6}},
         {{0, 0}, {4, 1}, {36, 1}, {40, 1}, {72, 7}},
         {{4, 0}, {72, 5}, {76, 6}}},
        {"a selector is available only in one bank, and another comes last",
         Selector("Bank", 0, red + green + blue, "<pSelected>Gain</pSelected>") +
             Selector("Colour", 4, red + green + blue, "<pIsAvailable>IsGreen</pIsAvailable><pSelected>Gain</pSelected>") +
             "<IntSwissKnife Name='IsGreen'><pVariable Name='BANK'>BankRegister</pVariable><Formula>BANK = "
             "1</Formula></IntSwissKnife>" +
             Selected("Gain", 32, "<pIndex Offset='4'>BankRegister</pIndex>"),
         {{0, 1}, {4, 2}, {32, 7}},
         {{0, 1}, {4, 0}},
         {{0, 1}, {4, 2}, {32, 7}}},
        {"a setting stands before the selector that it doesn't name",
         Selected("Offset", 64, byColour) + colour + Selected("Gain", 32, byColour),
         {{0, 1}, {32, 7}, {36, 8}, {40, 9}, {68, 2}},
         {{0, 2}, {72, 3}},
         {{0, 1}, {32, 7}, {36, 8}, {40, 9}, {68, 2}, {72, 3}}},
        {"the selector stands on its last entry",
         colour + Selected("Gain", 32, byColour),
         {{0, 2}, {32, 7}, {36, 8}, {40, 9}},
         {{0, 0}},
         {{0, 2}, {32, 7}, {36, 8}, {40, 9}}},
        {"the highest bit of a 64-bit register", mask, {{32, 1}, {36, -5}}, {{32, 0}}, {{32, 1}, {36, -5}}},
        {"the same under a feature with limits",
         "<Integer "
         "Name='All'><Streamable>Yes</Streamable><pValue>Mask</pValue><Min>0</Min><Max>0xFFFFFFFFFFFFFFFF</Max></Integer>" +
             mask,
         {{32, 1}, {36, -5}},
         {{32, 0}},
         {{32, 1}, {36, -5}}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        MemoryDevice source(128), target(128);
        for (const auto& [address, value] : each.source)
            source.Set<int32_t>(address, value);
        for (const auto& [address, value] : each.target)
            target.Set<int32_t>(address, value);
        const Tree from("<Port Name='Device'/>" + each.elements, &source), to("<Port Name='Device'/>" + each.elements, &target);
        CFeatureBag bag;
        bag.StoreToBag(from.Map());
        gcstring_vector errors;
        bool isAsSaved = false;
        // The result is taken inside the macro, so an exception is reported as a failure and the
        // remaining cases still run.
        EXPECT_NO_THROW(isAsSaved = bag.LoadFromBag(to.Map(), true, &errors));
        EXPECT_TRUE(isAsSaved);
        EXPECT_EQ(errors, gcstring_vector());
        for (const auto& [address, value] : each.loaded)
            EXPECT_EQ(target.Get<int32_t>(address), value) << address;
    }
}

// Selectors with large ranges may be walked through for a table, but saving has to give up on one
// feature, name it and go on when the work gets out of hand.
TEST(SettingsOfOddCameras, MayBeTablesButNoEndlessWork)
{
    // An index has 65536 places. A and B together have 65536 * 65536, more than four thousand
    // million, while Table and Index have 3 * 65536 = 196608.
    const auto index = [](const std::string& name, const std::string& selected) {
        return "<Integer Name='" + name + "'><Value>5</Value><Min>0</Min><Max>65535</Max><pSelected>" + selected +
               "</pSelected></Integer>";
    };
    const auto setting = [](const std::string& name) {
        return "<Integer Name='" + name + "'><Streamable>Yes</Streamable><Value>1</Value></Integer>";
    };
    // No port and no device are needed, since the nodes hold their values themselves.
    const Tree tree(index("A", "B") + index("B", "Endless") + setting("Endless") + "<Enumeration Name='Table'>" + red + green +
                    blue + "<Value>1</Value><pSelected>Index</pSelected></Enumeration>" + index("Index", "Entry") +
                    setting("Entry") + setting("Width"));
    CFeatureBag bag;
    gcstring_vector errors;
    bag.StoreToBag(tree.Map(), -1, &errors);
    EXPECT_EQ(errors, gcstring_vector{"Endless: The selectors A=5, B=5 have too many combinations"});
    EXPECT_EQ(std::ranges::count(bag.Names(), "Entry"), 3 * 65536);
    EXPECT_EQ(bag.Names().back(), "Width");
    // Index was moved through its whole range and has to be back at its start.
    EXPECT_EQ(CPointer<IInteger>(tree["Index"])->GetValue(), 5);

    // Each step to Endless now carries a name of 200 characters, so the amount of text reaches its
    // limit first and the message differs from the one above.
    const std::string longName(200, 'B'); // the way to what can't be saved counts as well
    // Entry has just two places here and is refused as well, since Endless has used up the room.
    // Width has no selector and is still saved.
    const Tree longer(index("A", longName) + index(longName, "Endless") + setting("Endless") + "<Enumeration Name='Table'>" +
                      red + green + "<Value>1</Value><pSelected>Entry</pSelected></Enumeration>" + setting("Entry") +
                      setting("Width"));
    errors.clear();
    bag.StoreToBag(longer.Map(), -1, &errors);
    EXPECT_EQ(errors,
              (gcstring_vector{"Endless: It has too many values to be saved", "Entry: It has too many values to be saved"}));
    EXPECT_EQ(bag.Names().back(), "Width");
}

// Each round saves 64 MiB, 256 MiB in all. The lists are emptied directly, without a call that
// tells the bag, so its limit has to go by what the lists hold now and not by a running total.
TEST(SavedSettings, MayBeManyOneAtATime)
{
    const Tree tree("<String Name='Note'><Value/></String>");
    const CPointer<IString> note(tree["Note"]);
    note->SetValue(std::string(64 << 20, 'x'));
    CFeatureBag bag;
    for (int i = 0; i < 4; ++i) {
        EXPECT_NO_THROW(bag.PersistFeature(*note));
        bag.Names().clear();
        bag.Values().clear();
    }
}

/// What a callback outside the lock can see and do, another thread could as well.
TEST_F(FeatureBags, MoveSelectorsWhileNobodyElseCanUseThem)
{
    // The registers of the ordinary camera below the gains end at 71, so 72 is free for End.
    const Tree tree(
        Camera(1000, allChannels) + RegisterAt(72, "End", "<AccessMode>WO</AccessMode>") +
            "<Command Name='DeviceRegistersStreamingEnd'><pValue>End</pValue><CommandValue>1</CommandValue></Command>",
        &source);
    std::vector<int64_t> lockCounts;
    OnChange(tree["GainSelector"], _ECallbackType::OutsideLock, [&] {
        // A count of 0 means that the lock is fully released when the callback runs. A callback
        // fired from within an outer lock would see a higher number and could meet a selector on
        // its way.
        lockCounts.push_back(tree.Map()->GetLock().GetLockCount());
        EXPECT_EQ(source.Get<int32_t>(0), 1) << "the selector is on its way";
    });
    CFeatureBag bag;
    bag.StoreToBag(tree.Map());
    // The counts before and after loading are kept apart to show that the callback fired in both;
    // without a call the last check would pass with nothing tested.
    const size_t whileStoring = lockCounts.size();
    bag.LoadFromBag(tree.Map());
    EXPECT_GT(whileStoring, 0u);
    EXPECT_GT(lockCounts.size(), whileStoring);
    EXPECT_EQ(std::ranges::count(lockCounts, 0), std::ssize(lockCounts));
}

// A lock during streaming is worth telling, because settings are then missing from the bag; all
// those concerned share one line.
TEST(SavedSettings, LackInOneLineWhatTheCameraKeepsBack)
{
    const auto lockedBy = [](const std::string& lock) { return "<pIsLocked>" + lock + "</pIsLocked>"; };
    // Width is locked directly, Height at its register and through a formula, and both lead back
    // to TLParamsLocked. ExposureTime has a lock of its own and Temperature is read-only, so
    // neither is named.
    const std::string lock = "<Integer Name='TLParamsLocked'><Value>1</Value></Integer>",
                      settings = "<Port Name='Device'/>" + Selected("Width", 64, "", lockedBy("TLParamsLocked")) +
                                 Selected("Height", 68, lockedBy("IsSending")) +
                                 "<IntSwissKnife Name='IsSending'><pVariable Name='LOCK'>TLParamsLocked</pVariable>"
                                 "<Formula>LOCK</Formula></IntSwissKnife>" +
                                 Selected("ExposureTime", 72, "", lockedBy("ExposureAuto")) +
                                 "<Integer Name='ExposureAuto'><Value>1</Value></Integer>" +
                                 Selected("Temperature", 76, "", "<ImposedAccessMode>RO</ImposedAccessMode>");
    const struct
    {
        std::string elements;
        // Without TLParamsLocked in the description there is nothing to report, and a description
        // without a Streamable feature gets a line of its own.
        gcstring_vector errors;
    } cases[] = {{settings + lock, {"Width, Height: The camera has locked them while it streams"}},
                 {settings, {}},
                 {lock, {"The camera marks no feature as a setting"}}};
    for (const auto& each : cases) {
        MemoryDevice device;
        const Tree tree(each.elements, &device);
        gcstring_vector errors;
        CFeatureBag().StoreToBag(tree.Map(), -1, &errors);
        EXPECT_EQ(errors, each.errors);
    }
}

// Whether the camera is streaming matters to each setting, but the failed read is remembered for
// the whole save. Both settings are saved although the lock is unknown.
TEST(SavedSettings, AskOnlyOnceForALockThatCannotBeRead)
{
    enum Address { Width = 0, Height = 4, Lock = 8 };
    MemoryDevice device;
    int refusals = 0;
    device.onRead = [&](int64_t address) {
        // The counter goes up only for the address of the lock and is never 0 after that, so each
        // read of the lock throws.
        if (address == Lock && ++refusals)
            throw std::runtime_error("refused");
    };
    const Tree tree("<Port Name='Device'/>" + Selected("Width", Width, "") + Selected("Height", Height, "") +
                        RegisterAt(Lock, "TLParamsLocked"),
                    &device);
    EXPECT_EQ(CFeatureBag().StoreToBag(tree.Map()), 2);
    EXPECT_EQ(refusals, 1) << "each may cost a time-out";
}

} // namespace

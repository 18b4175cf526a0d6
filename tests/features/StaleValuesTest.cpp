// What a device changes by itself must not stay hidden behind a cache.

#include <tests/features/Fixture.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;

namespace {

const std::string port = "<Port Name='Device'/>";
constexpr int workAddress = 0, resultAddress = 4;

/// The register "Work" holds 1 while the device is busy; at the end "Result" has a new value.
TEST(StaleValues, EndWhenTheDeviceHasFinished)
{
    // The polling time equals the 10 that the poll look passes to the node map, so a single poll
    // is enough to make the command due.
    const std::string command = "<Command Name='Job'><CommandValue>1</CommandValue><PollingTime>10</PollingTime>";
    // IsBusy reads Job and not Work, so the formula case sees the end of the job only through the
    // enumeration.
    const std::string enumeration = R"(<Enumeration Name='Job'><EnumEntry Name='Off'><Value>0</Value></EnumEntry>
        <EnumEntry Name='Once'><Value>1</Value><IsSelfClearing>Yes</IsSelfClearing></EnumEntry><pValue>Work</pValue></Enumeration>
        <IntSwissKnife Name='IsBusy'><pVariable Name='JOB'>Job</pVariable><Formula>JOB</Formula></IntSwissKnife>)";
    using Look = void (*)(const Tree&, bool isBusy);
    const Look isDone = [](const Tree& tree, bool isBusy) { EXPECT_EQ(CPointer<ICommand>(tree["Job"])->IsDone(), !isBusy); };
    // Serves both kinds of node: a running command shows "1", a busy enumeration the name of its
    // entry, "Once".
    const Look text = [](const Tree& tree, bool isBusy) {
        const gcstring text = CPointer<IValue>(tree["Job"])->ToString();
        EXPECT_EQ(text == "1" || text == "Once", isBusy);
    };
    const Look formula = [](const Tree& tree, bool isBusy) { EXPECT_EQ(CPointer<IInteger>(tree["IsBusy"])->GetValue(), isBusy); };
    // Polling shows no state by itself, so this look ignores isBusy; the loop's checks of Result
    // do the work.
    const Look poll = [](const Tree& tree, bool) { tree.Map()->Poll(10); };
    // The invalidator is the node named in Result's pInvalidator. It is either Job itself or the
    // register Work beneath it, and both have to drop Result's cached value although only Job is
    // looked at.
    const struct
    {
        const char* name;
        std::string job;
        const char* start;
        const char* invalidator;
        Look look;
    } cases[] = {
        {"command", command + "<pValue>Work</pValue></Command>", "1", "Work", isDone},
        {"command as text", command + "<pValue>Work</pValue></Command>", "1", "Work", text},
        {"polled command", command + "<pValue>Work</pValue></Command>", "1", "Work", poll},
        {"command through an integer",
         command + "<pValue>Between</pValue></Command><Integer Name='Between'><pValue>Work</pValue></Integer>", "1", "Work",
         isDone},
        {"enumeration", enumeration, "Once", "Job", text},
        {"enumeration's register", enumeration, "Once", "Work", text},
        {"enumeration through a formula", enumeration, "Once", "Job", formula},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        MemoryDevice device;
        const Tree tree(
            port + each.job + RegisterAt(workAddress, "Work") +
                RegisterAt(resultAddress, "Result", "<pInvalidator>" + std::string(each.invalidator) + "</pInvalidator>"),
            &device);
        const CPointer<IInteger> result(tree["Result"]);
        // Starting the job writes 1 to Work, through the command value or through the entry
        // "Once".
        CPointer<IValue>(tree["Job"])->FromString(each.start);
        int64_t announced = 0;
        // The callback reads Result again, so announced becomes 640 only if the change is reported
        // after the old value has been dropped.
        OnChange(tree["Result"], _ECallbackType::OutsideLock, [&] { announced = result->GetValue(); });
        // Reading Result during the job leaves 0 in its cache. Without that, the 640 further down
        // would prove nothing, since it would be a first read.
        for (int i = 0; i < 3; ++i) {
            each.look(tree, true);
            EXPECT_EQ(result->GetValue(), 0);
        }

        // These writes go to the device's memory behind the node map's back, so no node learns of
        // them until the next look.
        device.Set(workAddress, 0);
        device.Set(resultAddress, 640);
        each.look(tree, false);
        EXPECT_EQ(announced, 640);
        EXPECT_EQ(result->GetValue(), 640);
        // With the job over, another look and another read of Result may cost one device read
        // together where a command is asked directly, and none after polling or for an
        // enumeration.
        const int reads = device.reads;
        each.look(tree, false);
        result->GetValue();
        EXPECT_EQ(device.reads - reads, each.look == poll || each.job == enumeration ? 0 : 1) << "the caches answer again";
    }
}

TEST(StaleValues, OfAnEnumerationThatWasFoundBusyEndToo)
{
    MemoryDevice device;
    // Work is set before the tree exists, so the busy state is found by reading and was never
    // written through the enumeration.
    device.Set(workAddress, 1);
    const Tree tree(port + RegisterAt(workAddress, "Work") + R"(<Enumeration Name='Auto'><EnumEntry Name='Off'><Value>0</Value>
        </EnumEntry><EnumEntry Name='Once'><Value>1</Value><IsSelfClearing>Yes</IsSelfClearing></EnumEntry><pValue>Work</pValue></Enumeration>)",
                    &device);
    const CPointer<IEnumeration> automatic(tree["Auto"]);
    EXPECT_EQ(automatic->GetIntValue(), 1);
    // While a self-clearing entry is current, its value must not be kept: the device may go back
    // to 0 at any moment, and the next GetIntValue has to read that.
    EXPECT_FALSE(automatic->IsValueCacheValid());
    device.Set(workAddress, 0);
    EXPECT_EQ(automatic->GetIntValue(), 0);
}

TEST(Commands, ThatMayOnlyBeWrittenAreDoneAtOnce)
{
    // A write-only command can't be read back and so counts as done at once. With no extra
    // elements, Work still holds the command value 1, so the command is running. In the last case
    // Execute makes WORK = 0 false, which takes the command's availability away but must not be
    // mistaken for its end.
    const struct
    {
        const char* elements;
        bool isDone;
    } cases[] = {
        {"<ImposedAccessMode>WO</ImposedAccessMode>", true},
        {"", false},
        {"<pIsAvailable>IsIdle</pIsAvailable>", false}, // not readable only because it is running
    };
    for (const auto& each : cases) {
        MemoryDevice device;
        const Tree tree(port + RegisterAt(workAddress, "Work") + "<Command Name='Start'>" + each.elements +
                            R"(<pValue>Work</pValue><CommandValue>1</CommandValue></Command>
            <IntSwissKnife Name='IsIdle'><pVariable Name='WORK'>Work</pVariable><Formula>WORK = 0</Formula></IntSwissKnife>)",
                        &device);
        const CPointer<ICommand> start(tree["Start"]);
        start->Execute();
        EXPECT_EQ(start->IsDone(), each.isDone) << each.elements;
    }
}

TEST(StaleValues, EndWhenPollingIsNoLongerBlocked)
{
    MemoryDevice device;
    const Tree tree(
        port + "<Integer Name='Blocked'><Value>1</Value></Integer>" +
            RegisterAt(resultAddress, "Result", "<pBlockPolling>Blocked</pBlockPolling><PollingTime>10</PollingTime>"),
        &device);
    const CPointer<IInteger> result(tree["Result"]);
    // Puts 0 into the cache before the device changes to 7.
    result->GetValue();
    device.Set(resultAddress, 7);
    // The poll would be due after 10, but Blocked is 1, so the cached 0 stays.
    tree.Map()->Poll(10);
    EXPECT_EQ(result->GetValue(), 0);
    // Lifting the block has to drop the stale value by itself; there is no second poll before the
    // 7 is expected.
    CPointer<IInteger>(tree["Blocked"])->SetValue(0);
    EXPECT_EQ(result->GetValue(), 7);
}

/// Bit 0 is set through "First", then bit 1 through the write-only "Second".
TEST(WriteOnlyBits, KeepTheirNeighbours)
{
    // The mode belongs to the whole register, while firstMode may override it for "First" alone.
    // "Second" is write-only in every variant.
    const auto structure = [](const std::string& address, const std::string& mode, const std::string& firstMode) {
        return "<StructReg>" + address + "<Length>4</Length><AccessMode>" + mode + "</AccessMode><pPort>Device</pPort>" +
               "<StructEntry Name='First'>" + firstMode + "<Bit>0</Bit></StructEntry>" +
               "<StructEntry Name='Second'><AccessMode>WO</AccessMode><Bit>1</Bit></StructEntry></StructReg>";
    };
    // Both forms lead to address 0; the second one gets there through a formula, so the address
    // isn't a constant in the description.
    const std::string fixed = "<Address>0</Address>", computed = "<IntSwissKnife Name='At'><Formula>0</Formula></IntSwissKnife>";
    // isReadable tells whether the register can be read through at least one of its entries. In
    // the third case the register is WO, but First is RW, and that suffices to fetch the
    // neighbouring bits before Second is written.
    const struct
    {
        std::string elements;
        bool isReadable;
    } cases[] = {
        {structure(fixed, "RW", ""), true},
        {structure(computed, "RW", ""), true},
        {structure(fixed, "WO", "<AccessMode>RW</AccessMode>"), true},
        {RegisterAt(0, "First", "<Bit>0</Bit>", "MaskedIntReg") +
             RegisterAt(0, "Second", "<AccessMode>WO</AccessMode><Bit>1</Bit>", "MaskedIntReg"),
         true},
        {structure(fixed, "WO", ""), false},
        {structure(computed, "WO", ""), false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.elements);
        MemoryDevice device;
        device.Set(0, 0x80); // a bit that the description doesn't name
        const Tree tree(port + each.elements, &device);
        CPointer<IInteger>(tree["First"])->SetValue(1);
        CPointer<IInteger>(tree["Second"])->SetValue(1);
        // If the register is readable, the old 0x80 is kept: 0x80 | 0x01 | 0x02 = 0x83. If it
        // isn't, 0x80 can't be known and is lost, but the bit written through First must survive
        // the write of Second, which gives 0x03.
        EXPECT_EQ(device.Get<int32_t>(0), each.isReadable ? 0x83 : 0x03);
        // A register that is write-only throughout must not be read at all, not even to merge
        // bits.
        EXPECT_EQ(device.reads > 0, each.isReadable);
    }
}

} // namespace

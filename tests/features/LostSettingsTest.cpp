// Settings of cameras that refuse some of them, change them by themselves or go away.

#include <tests/features/Fixture.h>

#include <platform/features/FeatureBag.h>

#include <gtest/gtest.h>

#include <algorithm>

using namespace GenApi_3_0;

namespace {

/// Ten entries of a table, then forty plain settings. What comes with events stands before all registers of the device.
std::string Elements()
{
    // Entry lies at 100 + 4 * Index, so its ten values share one node and are reached by moving
    // the selector. Status is selected too, but it is locked.
    const std::string isStreamable = "<Streamable>Yes</Streamable>", byIndex = "<pIndex Offset='4'>IndexRegister</pIndex>";
    std::string elements = "<Port Name='Event'><EventID>1</EventID></Port><Port Name='Device'/>"
                           "<IntReg Name='EventData'><Address>0</Address><Length>4</Length><pPort>Event</pPort></IntReg>"
                           "<Integer Name='Index'><pValue>IndexRegister</pValue><Min>0</Min><Max>9</Max>"
                           "<pSelected>Status</pSelected><pSelected>Entry</pSelected></Integer>" +
                           RegisterAt(0, "IndexRegister") +
                           RegisterAt(96, "Status", isStreamable + "<pIsLocked>One</pIsLocked>") +
                           "<Integer Name='One'><Value>1</Value></Integer>" + RegisterAt(100, "Entry", isStreamable + byIndex);
    for (int i = 0; i < 40; ++i)
        elements += RegisterAt(200 + 4 * i, "Setting" + std::to_string(i), isStreamable);
    return elements;
}
// Both ranges exclude their end: ten entries of four bytes fill 100 to 139, forty settings fill
// 200 to 359.
constexpr int tableBegin = 100, tableEnd = 140, settingsBegin = 200, settingsEnd = 360;
// The address of Setting10, so the registers from settingsBegin up to here are Setting0 to
// Setting9.
constexpr int tenth = settingsBegin + 40;

struct LostSettings : testing::Test
{
    LostSettings()
    {
        // Each register holds its own address, so a value that is saved from or loaded to the
        // wrong place shows at once.
        for (int address = tableBegin; address < settingsEnd; address += 4)
            device.Set<int32_t>(size_t(address), address);
        // The index starts at 3, neither the first nor the last entry, so a test can tell whether
        // it was put back after the walk through the table.
        device.Set<int32_t>(0, 3);
        tree.Map()->Connect(&event, "Event");
        saved.StoreToBag(tree.Map());
        // Values that the map remembers from this first save would spare later accesses and spoil
        // the counts that the tests rely on.
        tree.Map()->InvalidateNodes();
        device.reads = device.writes = 0;
    }
    static int Count(const CFeatureBag& bag, const char* prefix)
    {
        return int(std::ranges::count_if(bag.Names(), [&](const gcstring& name) { return name.str().starts_with(prefix); }));
    }

    // The devices stand before the tree because its initializer takes the address of one, and
    // because members are destroyed in reverse order.
    MemoryDevice device, event;
    Tree tree{Elements(), &device};
    CFeatureBag saved;
    gcstring_vector errors;
};

TEST_F(LostSettings, AreNeverPassedOverWhenTheCableIsPulled)
{
    EXPECT_EQ(saved.Names().size(), 62U) << "the index and what it selects, and nothing about the status";
    const auto before = device.memory;
    CFeatureBag bag = saved;
    const std::function<void()> works[] = {[&] { bag.StoreToBag(tree.Map()); }, [&] { bag.LoadFromBag(tree.Map()); }};
    // For each number of accesses the work runs twice: first undisturbed, to learn how many
    // accesses it needs, then with the line cut after that many. The loop thus moves the cut
    // through the whole work, and needed starts at 1 just to let the first round begin.
    for (const auto& work : works)
        for (const bool isDisconnected : {false, true})
            for (int accesses = 0, needed = 1; accesses < needed; ++accesses) {
                SCOPED_TRACE(testing::Message() << &work - works << isDisconnected << " after " << accesses);
                // The round before may have stopped in the middle of a load, so memory, connection
                // and hooks are all set up anew.
                device.memory = before;
                device.Set<int32_t>(tenth, 0); // this one will be loaded
                tree.Map()->Connect(&device, "Device");
                device.onRead = device.onWrite = nullptr;
                device.reads = device.writes = 0;
                work();
                needed = device.reads + device.writes;
                // An undisturbed save has just put the zero of Setting10 into the bag. It must
                // equal saved again, or the comparison after the failure would mean nothing.
                bag = saved;

                device.Set<int32_t>(tenth, 0);
                device.reads = device.writes = 0;
                // The counters already include the access that is under way: with accesses = 0 the
                // very first one fails.
                device.onRead = device.onWrite = [&](int64_t) {
                    if (device.reads + device.writes <= accesses)
                        return;
                    if (isDisconnected)
                        tree.Map()->Connect(nullptr, "Device");
                    throw std::runtime_error("gone");
                };
                EXPECT_ANY_THROW(work());
                // The failing access is part of this sum, so at most nine accesses may meet the
                // dead line before the work gives up.
                EXPECT_LT(device.reads + device.writes, accesses + 10) << "each may cost a time-out";
                // A save that fails halfway must leave the former content of the bag alone.
                EXPECT_TRUE(bag == saved);
            }
}

/// The camera answers again a moment later.
TEST_F(LostSettings, AreNeverPassedOverWhenTheNetworkPauses)
{
    const CPointer<IValue> entry(tree["Entry"]);
    CFeatureBag bag, table;
    table.PersistFeature(*entry);
    const auto before = device.memory;
    // The first and last entry and one plain setting are cleared, so loading has to write on both
    // sides of the selector.
    const auto load = [&] {
        for (const int address : {tableBegin, tableEnd - 4, tenth})
            device.Set<int32_t>(size_t(address), 0);
        saved.LoadFromBag(tree.Map(), true, &errors);
    };
    const struct
    {
        const char* name;
        std::function<void()> run;
        CFeatureBag filled;
    } works[] = {{"save all", [&] { bag.StoreToBag(tree.Map(), -1, &errors); }, saved},
                 {"save one", [&] { bag.PersistFeature(*entry); }, table},
                 {"load", load, {}}};
    int firstLost = 0, answersLost = 0;
    // Accesses are numbered from zero here, and those from firstLost up to firstLost + answersLost
    // - 1 go unanswered. With 2 lost after 5, accesses 5 and 6 fail and access 7 works again.
    device.onRead = device.onWrite = [&](int64_t) {
        const int access = device.reads + device.writes - 1;
        if (access >= firstLost && access < firstLost + answersLost)
            throw std::runtime_error("no answer");
    };
    for (const auto& work : works)
        for (answersLost = 0; answersLost <= 8; ++answersLost)
            for (int needed = firstLost = 0; firstLost <= needed; ++firstLost) {
                SCOPED_TRACE(testing::Message() << work.name << ", " << answersLost << " lost after " << firstLost);
                device.memory = before;
                tree.Map()->InvalidateNodes();
                device.reads = device.writes = 0;
                bag = {};
                errors.clear();
                bool isDone = true;
                try {
                    work.run();
                    isDone = errors.empty();
                } catch (const std::exception&) {
                    isDone = false;
                }
                // Repeated accesses are counted as well, so this may grow from round to round, and
                // the loop ends once the gap would begin behind the last access.
                needed = device.reads + device.writes;
                const bool isAtEnd = firstLost >= needed - 1; // where the camera is asked whether it is still there
                EXPECT_TRUE(isDone || answersLost > 1 || isAtEnd) << "a single answer doesn't matter";
                // Whatever was lost, work that reports no failure must have saved or loaded
                // everything and put the index back. Reporting a failure is allowed, a silent loss
                // isn't.
                EXPECT_TRUE(!isDone || (bag == work.filled && device.memory == before));
            }
}

TEST_F(LostSettings, AreNamedWhenTheirSelectorCannotBePutBack)
{
    constexpr int beyondLimits = 12;
    device.Set<int32_t>(0, beyondLimits);
    // The hook runs after the value has reached memory. Moves to 0 to 9 pass, and just the attempt
    // to return to 12 is refused and leaves the index at 9.
    device.onWrite = [&](int64_t) {
        if (device.Get<int32_t>(0) != beyondLimits)
            return;
        device.Set<int32_t>(0, 9);
        throw std::runtime_error("refused");
    };
    saved.StoreToBag(tree.Map(), -1, &errors);
    EXPECT_EQ(errors, gcstring_vector{"Status: refused"});
}

TEST_F(LostSettings, StayReadableWhenTheCableWasPulledBefore)
{
    const CPointer<IInteger> setting(tree["Setting0"]);
    // This read makes the map remember the value, which the last check then gets although the
    // device fails on any read.
    EXPECT_EQ(setting->GetValue(), settingsBegin);
    device.onRead = [](int64_t) { throw std::runtime_error("gone"); };
    EXPECT_ANY_THROW(saved.StoreToBag(tree.Map()));
    EXPECT_EQ(setting->GetValue(), settingsBegin) << "the node map remembers it";
}

TEST_F(LostSettings, AreThoseThatTheCameraRefusesToTell)
{
    // Nine of the ten entries and ten of the forty settings are refused. The nine entries belong
    // to one node and yield one message, which with the ten settings makes 11.
    device.onRead = [](int64_t address) {
        if ((address >= tableBegin && address < tableEnd - 4) || (address >= settingsBegin && address < tenth))
            throw std::runtime_error("refused");
    };
    CFeatureBag bag;
    bag.StoreToBag(tree.Map(), -1, &errors);
    EXPECT_EQ(Count(bag, "Entry"), 1);
    EXPECT_EQ(Count(bag, "Setting"), 30);
    ASSERT_EQ(errors.size(), 11U);
    EXPECT_EQ(errors[0], "Entry: refused");
}

TEST_F(LostSettings, AreThoseThatTheCameraRefusesToTake)
{
    MemoryDevice target;
    const Tree second(Elements(), &target);
    // The value is already in memory when the hook runs, so it is taken back before the refusal.
    target.onWrite = [&](int64_t address) {
        if (address < settingsBegin || address >= tenth)
            return;
        target.Set<int32_t>(size_t(address), 0);
        throw std::runtime_error("refused");
    };
    for (const bool verify : {true, false}) {
        errors.clear();
        EXPECT_FALSE(saved.LoadFromBag(second.Map(), verify, &errors));
        ASSERT_EQ(errors.size(), 10U);
        EXPECT_EQ(errors[9], "Setting9: refused");
        // Everything from Setting10 on has arrived, so a refusal doesn't end the loading of what
        // follows.
        EXPECT_TRUE(std::equal(&target.memory[tenth], &target.memory[settingsEnd], &device.memory[tenth]));
    }
}

TEST_F(LostSettings, AreThoseWhoseSelectorStaysElsewhere)
{
    device.Set<int32_t>(tableBegin + 4 * 7, 0);
    // The device takes 7 without complaint and stands at 6, so nothing but reading the index back
    // reveals the failure.
    device.onWrite = [&](int64_t address) {
        if (address == 0 && device.Get<int32_t>(0) == 7)
            device.Set<int32_t>(0, 6);
    };
    EXPECT_FALSE(saved.LoadFromBag(tree.Map(), true, &errors));
    EXPECT_EQ(errors, (gcstring_vector{"Index: It was set to 7 and reads 6", "Entry: Its selector Index couldn't be set"}));
    // Entry 6 still holds its own 124. Had the load gone on regardless, the 128 of entry 7 would
    // have landed here.
    EXPECT_EQ(device.Get<int32_t>(tableBegin + 4 * 6), tableBegin + 4 * 6);
}

TEST_F(LostSettings, AreNoneWhenOnlyACallbackFails)
{
    for (const auto type : {_ECallbackType::InsideLock, _ECallbackType::OutsideLock})
        OnChange(tree["Index"], type, [] { throw std::logic_error("the client's own"); });
    CFeatureBag bag;
    bag.StoreToBag(tree.Map(), -1, &errors);
    EXPECT_TRUE(bag == saved);
    const auto before = device.memory;
    for (const bool verify : {true, false}) {
        // One entry is made to differ so that there is something to load, and the comparison with
        // before also covers the index.
        device.Set<int32_t>(tableBegin, 0);
        EXPECT_TRUE(bag.LoadFromBag(tree.Map(), verify, &errors));
        EXPECT_EQ(device.memory, before);
    }
    EXPECT_EQ(errors, gcstring_vector());
}

TEST_F(LostSettings, AreNoneWhenTheCameraChangesThemByItself)
{
    const CPointer<IInteger> setting(tree["Setting0"]);
    EXPECT_EQ(setting->GetValue(), settingsBegin);
    // The map still remembers 200, the very value to be loaded. If the load trusted that, it would
    // skip the write and leave 5 in the device.
    device.Set<int32_t>(settingsBegin, 5);
    EXPECT_TRUE(saved.LoadFromBag(tree.Map()));
    EXPECT_EQ(device.Get<int32_t>(settingsBegin), settingsBegin);

    device.Set<int32_t>(settingsBegin, 5);
    CFeatureBag bag;
    bag.StoreToBag(tree.Map());
    // Names and values are parallel lists, so the position of a name gives its value. It must be
    // the 5 from the device, not the remembered 200.
    EXPECT_EQ(bag.Values()[size_t(std::ranges::find(bag.Names(), "Setting0") - bag.Names().begin())], "5");
}

TEST_F(LostSettings, AreNoneWhenEveryMoveOfASelectorIsLostOnce)
{
    int writes = 0, last = device.Get<int32_t>(0);
    // Odd writes are undone and fail, even ones are kept, so each move succeeds at the second
    // attempt. The variable last holds the index that the device really has.
    device.onWrite = [&](int64_t) {
        if (++writes % 2 == 0) {
            last = device.Get<int32_t>(0);
        } else {
            device.Set<int32_t>(0, last);
            throw std::runtime_error("lost");
        }
    };
    CFeatureBag bag;
    bag.StoreToBag(tree.Map(), -1, &errors);
    EXPECT_EQ(errors, gcstring_vector());
    EXPECT_TRUE(bag == saved);
    EXPECT_EQ(device.Get<int32_t>(0), 3);
}

TEST(SavedSettings, DontWaitForACommandThatNeverLooksDone)
{
    // Both commands write 1 to Kept, and nothing in this device ever clears it, so they look busy
    // for good. Kept isn't streamable, which is why the save below counts Width alone.
    std::string elements =
        "<Port Name='Device'/>" + RegisterAt(0, "Kept") + RegisterAt(4, "Width", "<Streamable>Yes</Streamable>");
    for (const char* name : {"DeviceFeaturePersistenceStart", "DeviceRegistersStreamingStart"})
        elements += "<Command Name='" + std::string(name) + "'><pValue>Kept</pValue><CommandValue>1</CommandValue></Command>";
    MemoryDevice device(8);
    device.Set<int32_t>(4, 7);
    const Tree tree(elements, &device);
    CFeatureBag bag;
    gcstring_vector errors;
    EXPECT_EQ(bag.StoreToBag(tree.Map(), -1, &errors), 1);
    device.Set<int32_t>(4, 8);
    EXPECT_TRUE(bag.LoadFromBag(tree.Map(), true, &errors));
    EXPECT_EQ(device.Get<int32_t>(4), 7);
    EXPECT_EQ(errors, gcstring_vector());
}

} // namespace

/*
 * Checks single nodes and the ways they depend on each other. Most tests build a Tree from a short
 * description, often on top of the shared elements in parts, and ask its nodes through their
 * interfaces; a MemoryDevice behind the port shows what really arrives. Covered are access modes,
 * limits and increments, converters, enumerations, commands, texts and links. Descriptions with
 * missing, circular or excessive references are expected to end in a clear exception, not in a
 * hang or a crash.
 */
#include <tests/features/Fixture.h>
#include <tests/support/Failures.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// The order is kept and duplicates stay, since the tests on links compare both.
std::string NamesOf(const std::vector<INode*>& nodes)
{
    std::string names;
    for (INode* node : nodes)
        names += (names.empty() ? "" : " ") + node->GetName().str();
    return names;
}

std::string Children(INode* node, _ELinkType type)
{
    node_vector children;
    node->GetChildren(children, type);
    return NamesOf(children);
}

// The registers are named after the access mode they have. RO gets its mode by leaving AccessMode
// out, and NA would be writable but for its port, which is never connected.
constexpr const char* parts = R"(
    <Port Name="Device"/>
    <Port Name="Unconnected"/>
    <Integer Name="Yes"><Value>1</Value></Integer>
    <Integer Name="No"><Value>0</Value></Integer>
    <IntReg Name="RW"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="RO"><Address>4</Address><Length>4</Length><pPort>Device</pPort></IntReg>
    <IntReg Name="WO"><Address>8</Address><Length>4</Length><AccessMode>WO</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="NA"><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Unconnected</pPort></IntReg>)";

TEST(Nodes, AreAccessibleAsTheirConditionsSay)
{
    struct Case
    {
        const char* elements;
        _EAccessMode expected;
    };
    // The conditions narrow the mode of the value step by step. Locking takes writing away: RW
    // becomes RO, and WO has nothing left and becomes NA. A condition that names a missing node is
    // ignored, while a missing or unreadable value makes the node NI. The last two rows let A be
    // its own condition, which must end without a loop.
    const Case cases[] = {
        {"<Value>1</Value>", RW},
        {"<pValue>RW</pValue>", RW},
        {"<pValue>RO</pValue>", RO},
        {"<pValue>WO</pValue>", WO},
        {"<pValue>NA</pValue>", NA},
        {"<Value>1</Value><pIsImplemented>No</pIsImplemented>", NI},
        {"<Value>1</Value><pIsImplemented>Yes</pIsImplemented><pIsAvailable>No</pIsAvailable>", NA},
        {"<Value>1</Value><pIsAvailable>NA</pIsAvailable>", NA},
        {"<Value>1</Value><pIsLocked>Yes</pIsLocked>", RO},
        {"<Value>1</Value><pIsLocked>No</pIsLocked>", RW},
        {"<pValue>WO</pValue><pIsLocked>Yes</pIsLocked>", NA},
        {"<Value>1</Value><ImposedAccessMode>RO</ImposedAccessMode>", RO},
        {"<pValue>WO</pValue><ImposedAccessMode>RO</ImposedAccessMode>", NA},
        {"<Value>1</Value><pIsLocked>Missing</pIsLocked><pIsAvailable>Missing</pIsAvailable>", RW},
        {"<pValue>Missing</pValue>", NI},
        {"<Value>many</Value>", NI},
        {"", NI},
        {"<Value>1</Value><pIsLocked>A</pIsLocked>", RO},
        {"<Value>1</Value><pIsAvailable>A</pIsAvailable>", RW},
    };
    MemoryDevice device;
    for (const Case& each : cases) {
        // Each case needs a tree of its own because all of them define a node named A.
        const Tree tree(parts + std::string("<Integer Name=\"A\">") + each.elements + "</Integer>", &device);
        EXPECT_EQ(tree["A"]->GetAccessMode(), each.expected) << each.elements;
    }
}

TEST(Nodes, FollowTheirPortAndWhatClientsImpose)
{
    MemoryDevice device;
    const Tree tree(parts + std::string(R"(<Integer Name="A"><pValue>RW</pValue></Integer>
        <Integer Name="Fixed"><Value>1</Value><ImposedAccessMode>RO</ImposedAccessMode></Integer>)"),
                    &device);
    INode* const a = tree["A"];
    EXPECT_EQ(a->GetAccessMode(), RW);
    // What a client imposes narrows the mode until it imposes RW again.
    a->ImposeAccessMode(RO);
    EXPECT_EQ(a->GetAccessMode(), RO);
    // Without verification the limits aren't checked, but the access mode still is.
    EXPECT_EQ(GetFailure<GenericException>([&] { CPointer<IInteger>(a)->SetValue(1, false); }),
              "AccessException: Node A is not writable");
    a->ImposeAccessMode(RW);
    EXPECT_EQ(a->GetAccessMode(), RW);
    tree["Fixed"]->ImposeAccessMode(RW);
    EXPECT_EQ(tree["Fixed"]->GetAccessMode(), RO) << "clients can't lift what the description imposes";

    tree.Map()->Connect(nullptr, "Device");
    EXPECT_EQ(a->GetAccessMode(), NA);
    MemoryDevice other;
    other.mode = NA;
    // A is no port, so the connection is refused and the device stays where it was.
    EXPECT_FALSE(tree.Map()->Connect(&other, "A"));
    EXPECT_TRUE(tree.Map()->Connect(&other, "Device"));
    EXPECT_EQ(a->GetAccessMode(), NA);
    // Nothing tells the map of this change, so a mode that comes from the port has to be asked for
    // again.
    other.mode = RW; // the device comes back without a word
    EXPECT_EQ(a->GetAccessMode(), RW);
    EXPECT_EQ(CPointer<IInteger>(a)->GetValue(), 0);
}

TEST(Nodes, ThatLackSomethingSayWhat)
{
    MemoryDevice device;
    // Four kinds of trouble: names that lead nowhere, a formula that can't be compiled, one that
    // fails when it is worked out, and circles, once through pValue and once through the variables
    // of formulas.
    const Tree tree(parts + std::string(R"(
        <Integer Name="Lost"><pValue>Missing</pValue></Integer>
        <IntSwissKnife Name="Wrong"><pVariable Name="X">Yes</pVariable><Formula>X + </Formula></IntSwissKnife>
        <IntSwissKnife Name="Divided"><pVariable Name="X">No</pVariable><Formula>1 / X</Formula></IntSwissKnife>
        <ConfRom Name="Old"/>
        <IntReg Name="Nowhere"><pIndex>Missing</pIndex><Length>4</Length><pPort>Device</pPort></IntReg>
        <Integer Name="Ring"><pValue>Ring2</pValue></Integer>
        <Integer Name="Ring2"><pValue>Ring</pValue></Integer>
        <IntSwissKnife Name="Sum"><pVariable Name="X">Sum2</pVariable><Formula>X + 1</Formula></IntSwissKnife>
        <IntSwissKnife Name="Sum2"><pVariable Name="X">Sum</pVariable><Formula>X + 1</Formula></IntSwissKnife>)"),
                    &device);
    // Gives the type and the message of the exception in one text, so that both are compared.
    const auto read = [&](const char* name) {
        return GetFailure<GenericException>([&] { CPointer<IInteger>(tree[name])->GetValue(); });
    };
    EXPECT_EQ(read("Lost"), "AccessException: Node Lost is not readable: there is no node Missing");
    EXPECT_EQ(read("Wrong"), "AccessException: Node Wrong is not readable: Formula is wrong at offset 3: missing value");
    EXPECT_EQ(read("Divided"), "RuntimeException: The formula of Divided divides by zero");
    // The message names the node that the client asked, not the one at which the circle was
    // noticed.
    EXPECT_EQ(read("Ring"), "RuntimeException: Node Ring depends on itself");
    EXPECT_EQ(read("Sum2"), "RuntimeException: Node Sum2 depends on itself");
    EXPECT_EQ(tree["Old"]->GetAccessMode(), NI);
    EXPECT_EQ(GetFailure<GenericException>([&] { CPointer<IRegister>(tree["Nowhere"])->GetAddress(); }),
              "AccessException: Node Nowhere is not implemented: there is no node Missing");
    // Writing follows the same circle as reading and must stop there too.
    EXPECT_EQ(GetFailure<GenericException>([&] { CPointer<IInteger>(tree["Ring"])->SetValue(1, false); }),
              "RuntimeException: Node Ring depends on itself");
}

TEST(Nodes, MayBeReadByTheirOwnCondition)
{
    // IsLow needs Level, and Level needs IsLow to be available. This isn't an error like a circle
    // of values: Level gives its 3, and 3 < 5 makes both available.
    const Tree tree(R"(
        <Integer Name="Level"><pIsAvailable>IsLow</pIsAvailable><Value>3</Value></Integer>
        <IntSwissKnife Name="IsLow"><pVariable Name="L">Level</pVariable><Formula>L &lt; 5</Formula></IntSwissKnife>
        <Integer Name="Other"><pIsAvailable>IsLow</pIsAvailable><Value>0</Value></Integer>)");
    // The detour through Other comes first, so an answer found halfway round the circle must not
    // be remembered and spoil the next line.
    EXPECT_EQ(tree["Other"]->GetAccessMode(), RW);
    EXPECT_EQ(CPointer<IInteger>(tree["IsLow"])->GetValue(), 1);
}

/// Chains and trees of a hostile description must neither overflow the stack nor take for ever.
TEST(Nodes, ThatDependOnTooMuchGiveUp)
{
    std::string chain = "<Integer Name=\"C0\"><Value>1</Value></Integer>", tree = parts;
    // C1 takes its value from C0, C2 from C1 and so on. A hundred steps must work, whereas 9999
    // must end in an exception before the stack does.
    for (int i = 1; i < 10'000; ++i)
        chain += "<Integer Name=\"C" + std::to_string(i) + "\"><pValue>C" + std::to_string(i - 1) + "</pValue></Integer>";
    // The register isn't cached, so the sums above it have to be worked out again from the device.
    tree += "<IntReg Name=\"A0\"><Address>0</Address><Length>4</Length><pPort>Device</pPort><Cachable>NoCache</Cachable></IntReg>"
            "<Integer Name=\"B0\"><pValue>A0</pValue></Integer>";
    // A and B of each level both add up A and B of the level below, so the value and the number of
    // paths double: 2^10 = 1024 at level 10, and 2^59 paths at level 59, which nobody can wait
    // for.
    for (int i = 1; i < 60; ++i)
        for (const char name : {'A', 'B'})
            tree += "<IntSwissKnife Name=\"" + std::string(1, name) + std::to_string(i) + "\"><pVariable Name=\"A\">A" +
                    std::to_string(i - 1) + "</pVariable><pVariable Name=\"B\">B" + std::to_string(i - 1) +
                    "</pVariable><Formula>A + B</Formula></IntSwissKnife>";
    const Tree chained(chain);
    EXPECT_EQ(CPointer<IInteger>(chained["C100"])->GetValue(), 1);
    EXPECT_NE(GetFailure<GenericException>([&] { CPointer<IInteger>(chained["C9999"])->GetValue(); }), "");
    MemoryDevice device;
    // With 1 in the register the result equals the number of paths down to it.
    device.Set(0, 1);
    const Tree doubled(tree, &device);
    EXPECT_EQ(CPointer<IInteger>(doubled["A10"])->GetValue(), 1024);
    EXPECT_NE(GetFailure<GenericException>([&] { CPointer<IInteger>(doubled["A59"])->GetValue(); }), "");
}

TEST(Numbers, StayInsideTheTightestLimits)
{
    MemoryDevice device;
    // Width has a maximum of 1000 by its node and of 255 by its one-byte register; the tighter one
    // counts.
    const Tree tree(parts + std::string(R"(
        <IntReg Name="Byte"><Address>0</Address><Length>1</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
        <Integer Name="Width"><pValue>Byte</pValue><Min>16</Min><pMax>WidthMax</pMax><Inc>8</Inc><Unit>px</Unit></Integer>
        <Integer Name="WidthMax"><Value>1000</Value></Integer>
        <Integer Name="Binning"><Value>1</Value><ValidValueSet>1;2;4;8</ValidValueSet><Max>4</Max></Integer>
        <Float Name="Time"><Value>1</Value><Min>0.5</Min><Max>2</Max><Inc>0.1</Inc></Float>
        <Float Name="Rounded"><pValue>Byte</pValue></Float>)"),
                    &device);
    const CPointer<IInteger> width(tree["Width"]), binning(tree["Binning"]);
    const CPointer<IFloat> time(tree["Time"]), rounded(tree["Rounded"]);
    EXPECT_EQ(width->GetMin(), 16);
    EXPECT_EQ(width->GetMax(), 255);
    width->ImposeMax(100);
    EXPECT_EQ(width->GetMax(), 100);
    // A wide limit takes the former one back; the 24 below would pass either way.
    width->ImposeMax(1000);
    EXPECT_EQ(width->GetUnit(), "px");
    EXPECT_NO_THROW(width->SetValue(24));
    // 8 lies below the minimum, 20 is no whole step of 8 from 16, and 256 exceeds the register.
    for (const int64_t value : {8, 20, 256})
        EXPECT_THROW(width->SetValue(value), OutOfRangeException) << value;
    // Without verification the step isn't checked, and the byte accepts 20.
    width->SetValue(20, false);
    EXPECT_EQ(width->GetValue(true), 20) << "the device decides what it takes";

    EXPECT_EQ(binning->GetIncMode(), _EIncMode::List);
    // The 8 is missing because it lies above the maximum of 4; passing false gives the list
    // without regard to the limits.
    EXPECT_EQ(binning->GetListOfValidValues(), (int64_autovector_t{1, 2, 4}));
    EXPECT_EQ(binning->GetListOfValidValues(false).size(), 4u);
    EXPECT_THROW(binning->SetValue(3), OutOfRangeException);

    EXPECT_TRUE(time->HasInc());
    // 1.7 is 0.5 + 12 * 0.1, but these numbers have no exact binary form, so the check of the step
    // needs some tolerance.
    EXPECT_NO_THROW(time->SetValue(1.7));
    // 1.25 lies halfway between two steps. A NaN compares false with any limit, so a check that
    // just looks for values outside would let it pass.
    for (const double value : {0.4, 2.1, 1.25, std::numeric_limits<double>::quiet_NaN()})
        EXPECT_THROW(time->SetValue(value), OutOfRangeException) << value;
    rounded->SetValue(12.7);
    // 12.7 is rounded, not cut to 12.
    EXPECT_EQ(device.memory[0], 13);
    EXPECT_FALSE(rounded->HasInc());
    EXPECT_EQ(rounded->GetMax(), 255);
}

TEST(Numbers, AreConvertedWithTheirLimits)
{
    MemoryDevice device;
    // BY.Entry.Small stands for the value of that entry, which is 1, and not for the 7 that Step
    // holds. RAW.Max and RAW.Now get the maximum and the current value of the same node.
    const Tree tree(parts + std::string(R"(
        <Integer Name="Raw"><Value>10</Value><Min>1</Min><Max>1000</Max></Integer>
        <Converter Name="Rate"><FormulaTo>1000 / FROM</FormulaTo><FormulaFrom>1000 / TO</FormulaFrom><pValue>Raw</pValue>
            <Slope>Decreasing</Slope><Unit>Hz</Unit></Converter>
        <Enumeration Name="Step"><EnumEntry Name="Small"><Value>1</Value></EnumEntry><Value>7</Value></Enumeration>
        <IntConverter Name="Shifted"><pVariable Name="BY">Step</pVariable><FormulaTo>FROM + BY.Entry.Small</FormulaTo>
            <FormulaFrom>TO - BY.Entry.Small</FormulaFrom>
            <pValue>Raw</pValue></IntConverter>
        <SwissKnife Name="Room"><pVariable Name="RAW.Max">Raw</pVariable><pVariable Name="RAW.Now">Raw</pVariable>
            <Constant Name="HALF">0.5</Constant><Expression Name="FREE">RAW.Max - RAW.Now</Expression><Formula>FREE * HALF</Formula></SwissKnife>
        <Float Name="Feature"><pValue>Rate</pValue><Max>500</Max></Float>
        <Integer Name="Whole"><pValue>Rate</pValue></Integer>)"),
                    &device);
    const CPointer<IFloat> rate(tree["Rate"]), room(tree["Room"]), feature(tree["Feature"]);
    const CPointer<IInteger> raw(tree["Raw"]), shifted(tree["Shifted"]);
    // Raw is 10, so Rate is 1000 / 10 = 100.
    EXPECT_EQ(rate->GetValue(), 100);
    // The slope is decreasing, so the limits change places: the maximum of Raw gives 1000 / 1000 =
    // 1 and its minimum gives 1000 / 1 = 1000.
    EXPECT_EQ(rate->GetMin(), 1);
    EXPECT_EQ(rate->GetMax(), 1000);
    // Shifted is Raw - 1, which turns 1 to 1000 into 0 to 999.
    EXPECT_EQ(shifted->GetMin(), 0);
    EXPECT_EQ(shifted->GetMax(), 999);
    // (1000 - 10) * 0.5 is 495.
    EXPECT_EQ(room->GetValue(), 495);

    // The value passes from Feature through Rate to Raw as 1000 / 50 = 20, and all that was
    // derived from Raw has to follow.
    feature->SetValue(50);
    EXPECT_EQ(raw->GetValue(), 20);
    EXPECT_EQ(shifted->GetValue(), 19);
    EXPECT_EQ(room->GetValue(), 490) << "what was worked out before counts no more";
    EXPECT_THROW(feature->SetValue(501), OutOfRangeException);
    EXPECT_EQ(feature->GetUnit(), "Hz");
    EXPECT_EQ(room->GetAccessMode(), RO);
    // The imposed limit also reaches formulas that ask for the maximum: (100 - 20) * 0.5 is 40.
    raw->ImposeMax(100);
    EXPECT_EQ(room->GetValue(), 40);
    EXPECT_EQ(CPointer<IInteger>(tree["Whole"])->GetInc(), 1) << "clients divide by it";
}

TEST(Numbers, ReachTheDeviceInWholeIncrements)
{
    const Tree tree(R"(
        <Integer Name="Ticks"><Value>35</Value><Min>35</Min><Max>1010</Max><Inc>35</Inc></Integer>
        <Converter Name="Time"><FormulaTo>FROM * 10</FormulaTo><FormulaFrom>TO / 10</FormulaFrom><pValue>Ticks</pValue></Converter>
        <Converter Name="Rate"><FormulaTo>1 / FROM</FormulaTo><FormulaFrom>1 / TO</FormulaFrom><pValue>Ticks</pValue></Converter>)");
    const CPointer<IFloat> time(tree["Time"]);
    // Ticks accepts 35, 70, 105 and so on up to 980. 8 asks for 80 ticks and gets 70, the nearest;
    // 9 asks for 90, which is closer to 105. 101 asks for 1010, whose nearest step 1015 lies above
    // the maximum, so 980 is taken.
    for (const auto& [wanted, taken] : {std::pair{8., 7.}, {9., 10.5}, {101., 98.}}) {
        time->SetValue(wanted);
        EXPECT_EQ(time->GetValue(), taken) << wanted;
    }
    EXPECT_THROW(CPointer<IFloat>(tree["Rate"])->SetValue(0, false), RuntimeException) << "it divides by zero";
    // The description gives no display precision, so this is the default.
    EXPECT_EQ(time->GetDisplayPrecision(), 6);
}

TEST(Numbers, ComeFromWhatAnIndexChooses)
{
    const Tree tree(R"(
        <Integer Name="Channel"><Value>1</Value></Integer>
        <Integer Name="Green"><Value>20</Value></Integer>
        <Integer Name="Mirror"><Value>0</Value></Integer>
        <Integer Name="Gain"><pIndex>Channel</pIndex><ValueIndexed Index="0">10</ValueIndexed><pValueIndexed Index="1">Green</pValueIndexed>
            <ValueDefault>-1</ValueDefault><pValueCopy>Mirror</pValueCopy></Integer>)");
    // Channel is 1 at first, so Gain stands for Green.
    const CPointer<IInteger> channel(tree["Channel"]), gain(tree["Gain"]), green(tree["Green"]), mirror(tree["Mirror"]);
    EXPECT_EQ(gain->GetValue(), 20);
    // Writing goes to the chosen node and to the copy, so both hold 21.
    gain->SetValue(21);
    EXPECT_EQ(green->GetValue(), 21);
    EXPECT_EQ(mirror->GetValue(), 21);
    // Index 0 has a fixed number instead of a node.
    channel->SetValue(0);
    EXPECT_EQ(gain->GetValue(), 10);
    // No entry has index 7, so the default is used.
    channel->SetValue(7);
    EXPECT_EQ(gain->GetValue(), -1);
}

TEST(Enumerations, KnowTheirEntries)
{
    MemoryDevice device;
    // The other enumerations have names that begin like entries of Mode, so full entry names such
    // as EnumEntry_Mode_On must be matched as a whole and not by guessing where the name of the
    // enumeration ends.
    const Tree tree(parts + std::string(R"(
        <Enumeration Name="Mode"><EnumEntry Name="Off"><Value>0</Value></EnumEntry><EnumEntry Name="On"><Value>5</Value><NumericValue>0.5</NumericValue>
            </EnumEntry><EnumEntry Name="Auto"><Value>6</Value><pIsAvailable>No</pIsAvailable></EnumEntry><pValue>RW</pValue></Enumeration>
        <Enumeration Name="Mode_On"><EnumEntry Name="Off"><Value>1</Value></EnumEntry><Value>1</Value></Enumeration>
        <Enumeration Name="Mode_"><EnumEntry Name="On_Off"><Value>1</Value></EnumEntry><Value>1</Value></Enumeration>)"),
                    &device);
    const CPointer<IEnumeration> mode(tree["Mode"]);
    gcstring_vector symbolics;
    mode->GetSymbolics(symbolics);
    // Auto is listed although it isn't available.
    EXPECT_EQ(symbolics, (gcstring_vector{"Off", "On", "Auto"}));
    *mode = "On";
    EXPECT_EQ(device.Get<int32_t>(0), 5);
    EXPECT_EQ(mode->GetCurrentEntry()->GetSymbolic(), "On");
    // The numeric value is separate from the integer 5 that goes to the register.
    EXPECT_EQ(mode->GetCurrentEntry()->GetNumericValue(), 0.5);
    EXPECT_EQ(mode->GetEntryByName("EnumEntry_Mode_On"), mode->GetEntry(5));
    EXPECT_EQ(tree["EnumEntry_Mode_On"], mode->GetEntry(5)->GetNode());
    EXPECT_EQ(mode->GetEntryByName("Missing"), nullptr);

    EXPECT_THROW(*mode = "Missing", InvalidArgumentException);
    // An entry that exists but isn't available fails differently from an unknown name.
    EXPECT_THROW(*mode = "Auto", AccessException);
    EXPECT_THROW(mode->SetIntValue(7), OutOfRangeException);
    // Without verification the 7 reaches the register although no entry has it. Afterwards there
    // is no current entry, and asking for its name throws.
    mode->SetIntValue(7, false);
    EXPECT_EQ(mode->GetCurrentEntry(), nullptr);
    EXPECT_THROW(**mode, RuntimeException);
    EXPECT_EQ(mode->GetEntryByName("Auto")->GetAccessMode(), NA);
}

TEST(Commands, AreDoneWhenTheDeviceHasClearedThem)
{
    MemoryDevice device;
    const Tree tree(parts + std::string(R"(
        <Command Name="Start"><pValue>RW</pValue><CommandValue>3</CommandValue></Command>
        <Command Name="Fire"><pValue>WO</pValue><pCommandValue>Yes</pCommandValue></Command>
        <Command Name="Broken"><pValue>RO</pValue><CommandValue>1</CommandValue></Command>
        <IntReg Name="Result"><Address>4</Address><Length>4</Length><pPort>Device</pPort><pInvalidator>Start</pInvalidator></IntReg>)"),
                    &device);
    const CPointer<ICommand> start(tree["Start"]), fire(tree["Fire"]);
    const CPointer<IInteger> result(tree["Result"]);
    // The register holds 0 and not the command value 3, so there is nothing to wait for before the
    // first Execute.
    EXPECT_TRUE(start->IsDone());
    start->Execute();
    EXPECT_EQ(device.Get<int32_t>(0), 3);
    EXPECT_FALSE(start->IsDone());
    // This makes the map remember 0, and the checks below depend on it.
    EXPECT_EQ(result->GetValue(), 0);
    device.Set(0, 0);
    device.Set(4, 8);
    // The question itself finds out that the device has cleared the register, and this has to drop
    // the values that the command invalidates. Otherwise Result would still read 0.
    EXPECT_TRUE(start->IsDone());
    EXPECT_EQ(result->GetValue(), 8) << "the result is there when the command is done";
    (*fire)();
    EXPECT_EQ(device.Get<int32_t>(8), 1);
    // A register that can't be read can't tell when the work is over, so the command counts as
    // done at once.
    EXPECT_TRUE(fire->IsDone());
    // Leaving out the verification doesn't help against a register that can't be written.
    EXPECT_THROW(CPointer<ICommand>(tree["Broken"])->Execute(false), AccessException);
}

TEST(Texts, AndBooleansKeepWhatIsWritten)
{
    MemoryDevice device;
    const Tree tree(parts + std::string(R"(
        <String Name="Note"><Value>none</Value></String>
        <StringReg Name="UserId"><Address>16</Address><Length>8</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></StringReg>
        <String Name="User"><pValue>UserId</pValue></String>
        <String Name="Ring"><pValue>Ring</pValue></String>
        <Boolean Name="Inverted"><pValue>RW</pValue><OnValue>0</OnValue><OffValue>1</OffValue></Boolean>)"),
                    &device);
    const CPointer<IString> note(tree["Note"]), user(tree["User"]);
    EXPECT_EQ(note->GetValue(), "none");
    *note = "new";
    EXPECT_EQ(note->GetValue(), "new");
    EXPECT_EQ(user->GetMaxLength(), 8);
    // Ring takes its value from itself, so the search for a length must notice the circle.
    EXPECT_NO_THROW(CPointer<IString>(tree["Ring"])->GetMaxLength());
    *user = "12345678";
    // Eight characters fill the register without room for a closing zero, and reading must stop at
    // its end.
    EXPECT_EQ(user->GetValue(), "12345678");
    EXPECT_THROW(*user = "123456789", OutOfRangeException);

    const CPointer<IBoolean> inverted(tree["Inverted"]);
    // OnValue is 0, so an empty register reads as true, and writing false stores 1.
    EXPECT_TRUE(inverted->GetValue());
    inverted->SetValue(false);
    EXPECT_EQ(device.Get<int32_t>(0), 1);
    inverted->FromString("true");
    EXPECT_EQ(device.Get<int32_t>(0), 0);
    EXPECT_THROW(inverted->FromString("2"), InvalidArgumentException);
}

TEST(Links, LeadToTheNodesThatMatter)
{
    // Gain has two invalidators with other elements between them, and names Mode in three roles.
    // Selector selects Gain twice, and Root names a node that doesn't exist. This way the checks
    // show where order and duplicates matter.
    const Tree tree(R"(
        <Category Name="Root"><pFeature>Selector</pFeature><pFeature>Gain</pFeature><pFeature>Missing</pFeature></Category>
        <Integer Name="Selector"><Value>1</Value><pSelected>Gain</pSelected><pSelected>Hidden</pSelected><pSelected>Gain</pSelected></Integer>
        <Integer Name="Gain"><pInvalidator>Mode</pInvalidator><pIsLocked>Mode</pIsLocked><pValue>Hidden</pValue><Min>0</Min>
            <pInvalidator>Selector</pInvalidator><pAlias>Mode</pAlias><pVendor Unit="x">1</pVendor><pVendor>2</pVendor></Integer>
        <Integer Name="Hidden"><Value>5</Value></Integer>
        <Integer Name="Mode"><Value>0</Value></Integer>)");
    INode* const gain = tree["Gain"];
    // The missing feature is left out without an error.
    EXPECT_EQ(Children(tree["Root"], _ELinkType::Reading), "Selector Gain");
    // The condition and the value are read, whereas a mere invalidator isn't.
    EXPECT_EQ(Children(gain, _ELinkType::Reading), "Mode Hidden");
    EXPECT_EQ(Children(gain, _ELinkType::Writing), "Hidden");
    // In the order of the description: invalidator, condition, value, second invalidator. Mode
    // appears twice because duplicates are kept here.
    EXPECT_EQ(Children(gain, _ELinkType::Invalidating), "Mode Mode Hidden Selector");
    EXPECT_EQ(Children(gain, _ELinkType::Terminal), "Hidden");
    EXPECT_EQ(Children(tree["Mode"], _ELinkType::Depending), "Gain");
    node_vector parents;
    tree["Hidden"]->GetParents(parents);
    EXPECT_EQ(NamesOf(parents), "Gain");
    // Gain is listed in a category, whereas Hidden is reached just through other nodes.
    EXPECT_TRUE(gain->IsFeature());
    EXPECT_FALSE(tree["Hidden"]->IsFeature());
    EXPECT_EQ(gain->GetAlias(), tree["Mode"]);
    EXPECT_EQ(gain->GetCastAlias(), nullptr);

    const CPointer<ISelector> selector(tree["Selector"]);
    value_vector features;
    selector->GetSelectedFeatures(features);
    // Gain counts twice, as it was selected twice.
    EXPECT_EQ(features.size(), 3u);
    CPointer<ISelector>(gain)->GetSelectingFeatures(features);
    // The vector held three entries before, so it is replaced and not added to. The two are
    // Selector, once for each time it selects Gain.
    EXPECT_EQ(features.size(), 2u);

    // Both texts start with a value so that it shows whether the calls overwrite them, even when
    // they fail.
    gcstring value = "old", attribute = "old";
    EXPECT_TRUE(gain->GetProperty("pInvalidator", value, attribute));
    // Values of elements with the same name are joined by tabs, even if other elements stand
    // between them.
    EXPECT_EQ(value, "Mode\tSelector");
    EXPECT_TRUE(attribute.empty());
    EXPECT_TRUE(gain->GetProperty("pVendor", value, attribute));
    // Once one element has an attribute there is a place for each of them, so the second one,
    // which has none, leaves an empty text behind the tab.
    EXPECT_EQ(value.str() + "," + attribute.str(), "1\t2,x\t");
    EXPECT_FALSE(gain->GetProperty("pMax", value, attribute));
    EXPECT_TRUE(value.empty() && attribute.empty());
    gcstring_vector names;
    gain->GetPropertyNames(names);
    // Each name comes once, at the place where it first appeared, and the Name attribute leads the
    // list.
    EXPECT_EQ(names, (gcstring_vector{"Name", "pInvalidator", "pIsLocked", "pValue", "Min", "pAlias", "pVendor"}));
}

TEST(Floats, OverAnIntegerStayWithinTheirLimits)
{
    // Here the integer itself moves in steps of 100, whereas the converter below gets the same
    // grid by storing a hundredth in the register.
    const std::string steps =
        "<Integer Name='Steps'><pValue>Register</pValue><Inc>100</Inc></Integer>" + RegisterAt(0, "Register");
    const std::string converter =
        "<Converter Name='Converter'><FormulaTo>FROM / 100</FormulaTo><FormulaFrom>TO * 100</FormulaFrom>"
        "<pValue>Register</pValue><Slope>Increasing</Slope></Converter>" +
        RegisterAt(0, "Register");
    const struct
    {
        std::string elements;
        const char* source;
        int highest, lowest; // in the register
    } cases[] = {{steps, "Steps", 4000, 200}, {converter, "Converter", 40, 2}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.source);
        MemoryDevice device;
        // Time sets limits that aren't on the grid, and Inner stands between it and the source, so
        // the grid has to be respected across two levels.
        const Tree tree("<Port Name='Device'/>" + each.elements + "<Float Name='Inner'><pValue>" + each.source +
                            "</pValue></Float><Float Name='Time'><pValue>Inner</pValue><Min>120</Min><Max>4096</Max></Float>",
                        &device);
        const CPointer<IFloat> time(tree["Time"]);
        // The nearest step to 4096 is 4100, which lies outside, so 4000 is written: 4000 in the
        // register of Steps and 40 behind the converter.
        time->SetValue(time->GetMax());
        EXPECT_EQ(device.Get<int32_t>(0), each.highest);
        // A value that was turned into text has to be accepted again when it is read back.
        time->FromString(time->ToString());
        // Likewise 100 would be nearest to 120 but lies below the minimum, so the result is 200.
        time->SetValue(time->GetMin());
        EXPECT_EQ(device.Get<int32_t>(0), each.lowest);
        // Inside the limits the nearest step is taken: 1234 becomes 1200.
        time->SetValue(1234);
        EXPECT_EQ(time->GetValue(), 1200);
    }
}

} // namespace
